/*
 * Draws alerts, covers and text fields on the stage and routes keys, typed text and fingers to
 * them. DrawnDialogs keeps the stack of covers, the queue of alerts and the one field that is
 * being edited; an alert is a cover with a panel on it. Input goes to the top cover first, then to
 * the edited field, and otherwise back to the caller. A DrawnField leaves its text to EditedLine
 * and measures and places it anew after each change. Answers and field events reach their
 * listeners through a timer, after the state here is settled.
 */
#include "engine/dialogs.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <deque>
#include <memory>
#include <set>
#include <vector>

#include "engine/parts.h"

namespace engine {
namespace {

constexpr Color panelColor = rgb(30, 30, 32), edgeColor = rgb(88, 86, 214), buttonColor = rgb(52, 51, 53);
constexpr Color pressedColor = rgb(88, 86, 214), titleColor = rgb(255, 255, 255),
                textColor = rgb(200, 200, 204);
constexpr Color fieldColor = rgb(226, 226, 230), selectionColor = rgb(124, 112, 255);

// Text that can be edited: UTF-8 with a caret between two characters. What lies between the caret and the
// anchor is selected.
class EditedLine {
 public:
  std::string text;
  size_t caret = 0, anchor = 0;  // bytes, always the first of a character

  bool hasSelection() const { return caret != anchor; }
  size_t selectionStart() const { return std::min(caret, anchor); }
  size_t selectionEnd() const { return std::max(caret, anchor); }
  std::string selection() const { return text.substr(selectionStart(), selectionEnd() - selectionStart()); }
  void selectAll() { caret = 0, anchor = text.size(); }  // the caret decides what is seen: the beginning

  // Leaving the anchor where it is makes or changes a selection; moving it along drops it.
  void moveTo(size_t place, bool selects) {
    caret = place;
    if (!selects) anchor = place;
  }

  // Goes through insert(), so control characters are dropped here too, and the caret ends up
  // behind the text.
  void set(const std::string& newText) {
    text.clear();
    caret = anchor = 0;
    insert(newText);
  }

  void insert(const std::string& typed) {
    std::string line;  // pasted text may hold line ends
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(line),
                 [](unsigned char byte) { return byte >= ' ' && byte != 127; });
    // Text made of control characters alone leaves the selection as it is. Otherwise the selection
    // is replaced: "a\nb" puts "ab" in its place.
    if (line.empty()) return;
    eraseSelection();
    text.insert(caret, line);
    moveTo(caret + line.size(), false);
  }

  size_t startOf(size_t place) const {
    while (place > 0 && isInside(place)) --place;
    return place;
  }
  // In "aé", which is 3 bytes long, before(3) looks at byte 2, finds it inside the "é" and returns
  // 1.
  size_t before(size_t place) const { return place > 0 ? startOf(place - 1) : 0; }
  size_t after(size_t place) const {
    // Steps at least one byte, then on to the next first byte or the end. At the end of the text
    // it returns the place unchanged.
    while (place < text.size() && isInside(++place)) {
    }
    return place;
  }

  // True when the text has changed.
  bool key(const std::string& name, bool selects) {
    if (name == "backspace" || name == "delete") {
      // Moves only the caret, so the neighbouring character becomes the selection that is then
      // erased. At the edge of the text nothing is selected and the key changes nothing.
      if (!hasSelection()) caret = name == "backspace" ? before(caret) : after(caret);
      return eraseSelection();
    }
    // Without shift, an arrow key goes to that edge of the selection and not one character
    // further. Asked before any move, since a move drops the selection.
    const bool leavesSelection = hasSelection() && !selects;
    if (name == "left") moveTo(leavesSelection ? selectionStart() : before(caret), selects);
    if (name == "right") moveTo(leavesSelection ? selectionEnd() : after(caret), selects);
    if (name == "home") moveTo(0, selects);
    if (name == "end") moveTo(text.size(), selects);
    return false;
  }

 private:
  // UTF-8 marks every byte after a character's first with the top bits 10.
  bool isInside(size_t place) const { return place < text.size() && (text[place] & 0xc0) == 0x80; }
  bool eraseSelection() {
    if (!hasSelection()) return false;
    const size_t start = selectionStart();
    text.erase(start, selectionEnd() - start);
    moveTo(start, false);
    return true;
  }
};

class DrawnDialogs;

// An editable line on the stage. It shows only the part of the text that fits, and tells its
// listener of the phases through report().
class DrawnField : public TextField {
 public:
  using Fields = std::vector<DrawnField*>;
  // `fields`: all that exist, in the order in which Tab visits them.
  DrawnField(DrawnDialogs& dialogs, const Ref<Group>& layer, const TextFieldOptions& options,
             const std::shared_ptr<Fields>& fields);
  // The list is shared, so it still exists here even if the dialogs have let go of it.
  ~DrawnField() override {
    std::erase(*fields_, this);
    root_->remove();
  }

  std::string text() const override { return line_.text; }
  // Sends no report: the listener hears of what the player does, not of texts set by the program.
  void setText(const std::string& text) override {
    line_.set(text);
    layOut();
  }
  void endEditing() override;
  void remove() override;
  bool isAlive() const override { return root_->isAlive(); }

  void beginEditing();
  void key(const KeyEvent& event);
  void type(const std::string& text);
  void blink(double time) {
    // Shown for 500 ms, hidden for the next 500, counted from the last change. The caret is
    // therefore visible right after each key.
    caret_->visible = editing_ && static_cast<long>((time - lastChange_) / 500) % 2 == 0;
  }
  bool contains(Point place) const { return root_->isShown() && box_->stageBounds().contains(place); }

 private:
  static constexpr float margin = 6;

  void touch(const TouchEvent& touch);
  void goToNext(bool isBackwards);
  void report(TextFieldPhase phase);
  void changed();
  void layOut();
  size_t placeAt(float x) const;
  float widthOf(size_t from, size_t to) const;
  size_t firstFitting(size_t end) const;
  size_t lastFitting(size_t first) const;

  DrawnDialogs& dialogs_;
  const TextFieldOptions options_;
  const std::shared_ptr<Fields> fields_;
  EditedLine line_;
  size_t firstShown_ = 0;  // a long text moves so that its caret can be seen
  bool editing_ = false, isDragged_ = false;
  double lastChange_ = 0;
  Ref<Group> root_;
  Ref<Shape> box_, selection_, caret_;
  // The ruler is never shown; widthOf() sets pieces of text in it to measure them.
  Ref<Text> shown_, ruler_;
};

class DrawnDialogs : public NativeDialogs {
 public:
  DrawnDialogs(Stage& stage, const Ref<Group>& layer, const Ref<Timeline>& time)
      : stage(stage), time(time), layer_(layer), fieldLayer_(layer->group()) {
    frames_ = time->onFrame([this] {
      if (editing) editing->blink(this->time->now());
    });
  }
  // The listener holds a bare pointer to this object, and the timeline may live longer.
  ~DrawnDialogs() override { frames_->cancel(); }

  // Alerts.

  void alert(const Alert& alert, std::function<void(int)> listener) override {
    // 0 stands for closing without an answer, which an alert's listener does not hear of. One
    // given to ask() does.
    ask(alert, [listener = std::move(listener)](int button) {
      if (button > 0 && listener) listener(button);
    });
  }

  // Only the first in the queue is on the screen; the others wait for choose().
  void ask(const Alert& alert, std::function<void(int)> listener) override {
    alerts_.push_back({alert, std::move(listener)});
    // Without a button the player could not answer, and the button count is also a divisor further
    // on.
    if (alert.buttons.empty()) alerts_.back().alert.buttons = {"OK"};
    if (alerts_.size() == 1) show();
  }

  const Alert* openAlert() const override { return alerts_.empty() ? nullptr : &alerts_.front().alert; }

  void choose(int button) override {
    if (alerts_.empty() || button < 0 || button > static_cast<int>(alerts_.front().alert.buttons.size()))
      return;
    // Called later, when this alert is gone and the next one stands, so the listener may open or
    // close alerts itself. It is moved out before the entry is removed.
    time->after(0, [listener = std::move(alerts_.front().listener), button] { listener(button); });
    alerts_.pop_front();
    closeCover(panel_);
    if (!alerts_.empty()) show();
  }

  // Every listener gets 0. As they run later, none can add an alert while this loop empties the
  // queue.
  void closeAlerts() override {
    while (!alerts_.empty()) choose(0);
  }

  // Covers.

  Ref<Group> openCover(std::function<void(const std::string&)> onKey) override {
    // Keys go to the cover from now on, so the field must not stay in editing.
    if (editing) editing->endEditing();
    auto root = layer_->group();
    // Larger than the content, and it takes every touch and tap so that nothing below gets them.
    auto shade = root->rectangle(4000, 4000, {0, 0, 0, 0.6f});
    shade->moveTo(Stage::contentWidth / 2, Stage::contentHeight / 2);
    shade->onTouch = [](const TouchEvent&) { return true; };
    shade->onTap = [](const TapEvent&) { return true; };
    // The caller gets only this group. closeCover() finds the cover by it and removes the root,
    // and with it the shade.
    auto content = root->group();
    covers_.push_back({root, content, std::move(onKey)});
    if (onCovered) onCovered();
    return content;
  }

  // Covers may close in any order; a group that is no open cover's content changes nothing.
  void closeCover(const Ref<Group>& content) override {
    std::erase_if(covers_, [&](const Cover& cover) {
      if (!(cover.content == content)) return false;
      cover.root->remove();
      return true;
    });
  }

  bool isCovered() const override { return !covers_.empty(); }

  // Input.

  bool key(const KeyEvent& event) override {
    // A key that was pressed here is also released here, whatever has closed meanwhile.
    if (!event.down) return taken_.erase(event.name) > 0 || isCovered();
    if (isCovered()) {
      // A copy, because the handler may close its own cover and so destroy the function that is
      // running.
      auto onKey = covers_.back().onKey;
      if (!event.details.isRepeat) onKey(event.name);  // a held key may be meant for what was there before
    } else if (editing) {
      // The extra handle keeps the field while it works: ending the editing clears `editing`,
      // which may be the last one.
      Ref<DrawnField>(editing)->key(event);
    } else {
      return false;
    }
    taken_.insert(event.name);
    return true;
  }

  bool type(const std::string& text) override {
    // Under a cover, typed text is swallowed: it reaches neither the field nor the caller.
    if (isCovered() || !editing) return isCovered();
    Ref<DrawnField>(editing)->type(text);
    return true;
  }

  void fingerDown(float x, float y) override {
    if (editing && !isCovered() && !editing->contains({x, y})) editing->endEditing();
  }

  Ref<TextField> textField(const TextFieldOptions& options) override {
    return make<DrawnField>(*this, fieldLayer_, options, fields_);
  }

  Stage& stage;
  Ref<Timeline> time;
  // Set and cleared by the fields themselves in beginEditing() and endEditing(); at most one at a
  // time.
  Ref<DrawnField> editing;

 private:
  struct WaitingAlert {
    Alert alert;
    std::function<void(int)> listener;
  };
  struct Cover {
    Ref<Group> root, content;
    std::function<void(const std::string&)> onKey;
  };

  void show();
  float build(float textSize, float cut);
  float addButtons(const std::vector<std::string>& labels, float top);
  Ref<Shape> addButton(const std::string& label, int number, Bounds place);
  void alertKey(const std::string& name);
  void mark(int button);

  Ref<Group> layer_, fieldLayer_;
  const std::shared_ptr<DrawnField::Fields> fields_ = std::make_shared<DrawnField::Fields>();
  Ref<FrameListener> frames_;
  std::vector<Cover> covers_;
  // Names of the keys whose press was taken here and whose release is still to come.
  std::set<std::string> taken_;
  std::deque<WaitingAlert> alerts_;
  Ref<Group> panel_;
  std::vector<Ref<Shape>> buttons_;
  int marked_ = 0;  // by the keyboard; 0: none
};

// The alert's panel: title, text, and the buttons in a row or, where their texts are too long, in a column.

constexpr float panelWidth = 272, padding = 16, buttonHeight = 38, gap = 8;
constexpr float innerWidth = panelWidth - 2 * padding;

void DrawnDialogs::show() {
  panel_ = openCover([this](const std::string& name) { alertKey(name); });
  marked_ = 0;
  const Bounds& screen = stage.visible();
  const float room = screen.height() - 2 * padding;
  float height = build(12, 0);
  // Tries smaller text first, then cuts it, and scales the whole panel only if it is still too
  // high: 320 in a room of 300 gives 0.9375.
  if (height > room) height = build(9, 0);
  if (height > room) height = build(9, height - room);  // nobody reads that much, but the buttons must stay
  const float scale = std::min(1.f, room / height);
  panel_->setScale(scale);
  // The panel's origin is the middle of its top edge, so it goes up by half its scaled height.
  panel_->moveTo(screen.centre().x, screen.centre().y - height * scale / 2);
}

// Returns the panel's height. The text loses `cut` of its own.
float DrawnDialogs::build(float textSize, float cut) {
  const Alert& alert = alerts_.front().alert;
  // show() may build up to three times, and each time starts from an empty panel.
  panel_->removeChildren();
  buttons_.clear();
  // Created first, as the background of the rest. Its height is not known until the buttons are
  // placed.
  auto back = panel_->roundedRectangle(panelWidth, 10, 6, panelColor);
  back->stroke = edgeColor;
  back->strokeWidth = 1;
  back->anchorY = 0;

  float y = padding;
  auto add = [&](const std::string& text, TextOptions options, float lost) {
    if (text.empty()) return;
    options.width = innerWidth;
    options.isBalanced = true;
    auto node = panel_->text(text, options);
    if (lost > 0) {
      // A cut text keeps at least twice its font size in height, 18 at size 9, so the panel can
      // remain higher than the room.
      options.height = std::max(node->height() - lost, options.size * 2);
      node->setOptions(options);
    }
    node->anchorY = 0;
    node->moveTo(0, y);
    y += node->height() + gap;
  };
  add(alert.title, {.size = 17, .color = titleColor}, 0);
  add(alert.text, {.size = textSize, .color = textColor}, cut);
  y = addButtons(alert.buttons, y + gap) + padding;
  back->setSize(panelWidth, y);
  return y;
}

float DrawnDialogs::addButtons(const std::vector<std::string>& labels, float top) {
  const float count = static_cast<float>(labels.size());
  // With two buttons (240 - 8) / 2 = 116, so a label may be up to 108 wide. A single longer one
  // puts all buttons in a column.
  const float slot = (innerWidth - gap * (count - 1)) / count;
  const bool inARow = std::all_of(labels.begin(), labels.end(), [&](const std::string& label) {
    auto ruler = panel_->text(label, {.size = 13});
    float width = ruler->width();
    ruler->remove();
    return width <= slot - gap;
  });
  float left = -innerWidth / 2;
  for (size_t i = 0; i < labels.size(); ++i) {
    const float width = inARow ? slot : innerWidth;
    // Numbers start at 1, because 0 means that no button was chosen.
    buttons_.push_back(
        addButton(labels[i], static_cast<int>(i) + 1, {left, top, left + width, top + buttonHeight}));
    if (inARow) {
      left += slot + gap;
    } else if (i + 1 < labels.size()) {
      // Not after the last one, so that `top` still is its upper edge for the result.
      top += buttonHeight + gap;
    }
  }
  return top + buttonHeight;
}

Ref<Shape> DrawnDialogs::addButton(const std::string& label, int number, Bounds place) {
  auto button = panel_->roundedRectangle(place.width(), place.height(), 3, buttonColor);
  button->moveTo(place.centre().x, place.centre().y);
  button->name = "alertbutton" + std::to_string(number);
  button->stroke = edgeColor;
  auto text = panel_->text(label, {.size = 13, .color = titleColor});
  text->moveTo(button->x, button->y);
  // Only ever smaller: a label too long even for a whole line shrinks to fit its button.
  text->setScale(
      std::min({1.f, (place.width() - gap) / text->width(), (place.height() - 4) / text->height()}));

  // The function belongs to the shape, so it takes a bare pointer; a counted one would make the
  // shape hold itself.
  button->onTouch = [this, number, shape = button.get()](const TouchEvent& touch) {
    const bool isOn = Stage::fingerIsOn(*shape, touch.x, touch.y);
    if (touch.phase == TouchPhase::began) stage.setFocus(touch.target, touch.id);
    shape->fill = isOn && !touch.isRelease() ? pressedColor : buttonColor;
    if (touch.isRelease()) stage.setFocus({}, touch.id);
    // A finger that has slid off, or a touch that was cancelled, chooses nothing. This comes last
    // because it removes the panel with this button.
    if (touch.phase == TouchPhase::ended && isOn) choose(number);
    return true;
  };
  return button;
}

void DrawnDialogs::alertKey(const std::string& name) {
  const int count = static_cast<int>(buttons_.size());
  const bool accepts = name == "return" || name == "keypad enter" || name == "space";
  if (name == "back") {
    choose(count == 1 ? 1 : 0);  // there is only one answer to a notice
  } else if (accepts && (count == 1 || marked_ > 0)) {
    choose(count == 1 ? 1 : marked_);
  } else if (name == "right" || name == "down" || name == "tab" || accepts) {
    // Goes round: after button 3 of 3 comes 1. With nothing marked, an accepting key also lands
    // here and marks the first instead of answering.
    mark(marked_ % count + 1);
  } else if (name == "left" || name == "up") {
    mark(marked_ <= 1 ? count : marked_ - 1);
  }
}

void DrawnDialogs::mark(int button) {
  marked_ = button;
  for (size_t i = 0; i < buttons_.size(); ++i) {
    buttons_[i]->strokeWidth = static_cast<int>(i) + 1 == button ? 1.5f : 0;
  }
}

// The text field.

DrawnField::DrawnField(DrawnDialogs& dialogs, const Ref<Group>& layer, const TextFieldOptions& options,
                       const std::shared_ptr<Fields>& fields)
    : dialogs_(dialogs), options_(options), fields_(fields), root_(layer->group()) {
  // Tab therefore visits the fields in the order in which they were created.
  fields_->push_back(this);
  root_->moveTo(options.x, options.y);
  box_ = root_->roundedRectangle(options.width, options.height, 3, fieldColor);
  box_->name = "textfield";
  if (!options.hasBackground) {
    // The box is still there for touches: alpha 0 hides it, and hitTestable keeps it within reach.
    box_->alpha = 0;
    box_->hitTestable = true;
  }
  box_->onTouch = [this](const TouchEvent& touch) {
    this->touch(touch);
    return true;
  };
  box_->onTap = [this](const TapEvent& tap) {
    if (tap.count == 2) {
      line_.selectAll();
      changed();
    }
    return true;
  };
  const TextOptions style{.size = options.fontSize, .color = options.color, .align = Align::left};
  selection_ = root_->rectangle(0, options.fontSize * 1.3f, selectionColor);
  selection_->alpha = 0.5f;
  shown_ = root_->text("", style);
  // Must have the same style as the shown text, or caret and selection would stand beside their
  // characters.
  ruler_ = root_->text("", style);
  ruler_->visible = false;
  caret_ = root_->rectangle(1.2f, options.fontSize * 1.3f, options.color);
  caret_->visible = false;
  for (const Ref<Node>& node : {Ref<Node>(selection_), Ref<Node>(shown_)}) {
    node->anchorX = 0;
    // The box is centred on the group, so the text begins at its left edge plus the margin: at -94
    // in a field 200 wide.
    node->x = margin - options.width / 2;
  }
  // Last, because it lays out all the parts made above.
  setText(options.text);
}

void DrawnField::touch(const TouchEvent& touch) {
  constexpr float tremor = 4;  // a finger that hardly moves selects nothing
  if (touch.phase == TouchPhase::began) {
    dialogs_.stage.setFocus(touch.target, touch.id);
    isDragged_ = false;
    // Kept within what is shown, so that a touch on the edge does not move the text.
    line_.moveTo(std::clamp(placeAt(touch.x), firstShown_, lastFitting(firstShown_)), false);
    beginEditing();
    // Needed for a field already in editing, where beginEditing() returns at once.
    changed();
  } else if (touch.isRelease()) {
    dialogs_.stage.setFocus({}, touch.id);
  } else if (editing_) {
    // Once it is a drag it stays one, so the finger can come back to its start and shrink the
    // selection again.
    isDragged_ |= std::abs(touch.x - touch.xStart) > tremor;
    if (!isDragged_) return;
    line_.moveTo(placeAt(touch.x), true);
    changed();
  }
}

void DrawnField::beginEditing() {
  if (editing_) return;
  // Comes before the new field is entered, because endEditing() clears dialogs_.editing. The old
  // field's end is also reported before this one's beginning.
  if (dialogs_.editing) dialogs_.editing->endEditing();
  editing_ = true;
  dialogs_.editing = Ref<DrawnField>(this);
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StartTextInput();  // shows the keyboard on a phone
  report(TextFieldPhase::began);
  changed();
}

void DrawnField::endEditing() {
  if (!editing_) return;
  // dialogs_.editing may be the last handle to this field, and it is cleared below.
  Ref<DrawnField> self(this);
  editing_ = false;
  dialogs_.editing = nullptr;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
  line_.anchor = line_.caret;
  layOut();
  report(TextFieldPhase::ended);
}

void DrawnField::remove() {
  Ref<DrawnField> self(this);
  // Reports look for the listener only when they are delivered, so this also silences those
  // already waiting.
  onInput = nullptr;
  endEditing();
  root_->remove();
}

void DrawnField::key(const KeyEvent& event) {
  const std::string& name = event.name;
  const auto [shift, command, isRepeat] = event.details;
  const bool isEntered = name == "return" || name == "keypad enter";
  if (isEntered || name == "back" || name == "tab") {
    // A held key would otherwise run on through the fields.
    if (isRepeat) return;  // one press leaves one field
    if (name == "tab") return goToNext(shift);
    // The listener hears of the submission first and then of the end. "back" and a finger beside
    // the field end the editing without it.
    if (isEntered) report(TextFieldPhase::submitted);
    endEditing();
  } else if (command && name == "a") {
    line_.selectAll();
    changed();
  } else if (command && (name == "c" || name == "x")) {
    // SDL returns 0 when the clipboard has taken the text. If it has not, nothing is cut, so the
    // text is not lost.
    if (!line_.hasSelection() || SDL_SetClipboardText(line_.selection().c_str()) != 0) return;
    if (name == "x") key({"delete", true});
  } else if (command && name == "v") {
    // SDL allocates this text and the caller frees it. type() takes its own copy, without line
    // ends.
    char* pasted = SDL_GetClipboardText();
    type(pasted ? pasted : "");
    SDL_free(pasted);
  } else {
    // Moving the caret is no change of the text and is not reported, but it still needs a new
    // layout.
    if (line_.key(name, shift)) report(TextFieldPhase::editing);
    changed();
  }
}

// As in every form: round and round, and what stands in the next field is selected.
void DrawnField::goToNext(bool isBackwards) {
  Fields fields = *fields_;
  if (isBackwards) std::reverse(fields.begin(), fields.end());
  // Puts this field first and searches behind it. From B in A, B, C the order is B, C, A;
  // backwards it is B, A, C. Hidden fields are passed over.
  std::rotate(fields.begin(), std::find(fields.begin(), fields.end(), this), fields.end());
  const auto next = std::find_if(fields.begin() + 1, fields.end(),
                                 [](const DrawnField* field) { return field->root_->isShown(); });
  // With no other field to go to, this one stays in editing.
  if (next == fields.end()) return;
  (*next)->line_.selectAll();
  (*next)->beginEditing();
}

void DrawnField::type(const std::string& text) {
  line_.insert(text);
  report(TextFieldPhase::editing);
  changed();
}

void DrawnField::report(TextFieldPhase phase) {
  // Runs in a later frame and holds the field until then. The listener is copied before the call,
  // so it may replace or clear onInput, or remove the field.
  dialogs_.time->after(0, [self = Ref<DrawnField>(this), phase] {
    if (auto listener = self->onInput) listener(phase);
  });
}

void DrawnField::changed() {
  lastChange_ = dialogs_.time->now();
  layOut();
}

float DrawnField::widthOf(size_t from, size_t to) const {
  // An empty or reversed range has no width. layOut() relies on this for a selection that begins
  // left of what is shown.
  if (from >= to) return 0;
  ruler_->setText(line_.text.substr(from, to - from));
  return ruler_->width();
}

// The first character with which all up to `end` fits, and the end of what fits from `first` on. Only what
// can be seen is measured: somebody may paste a whole level.
size_t DrawnField::firstFitting(size_t end) const {
  size_t first = end;
  // A character too wide for the field is not taken in, so the result can be `end` itself.
  while (first > 0 && widthOf(line_.before(first), end) <= options_.width - 2 * margin)
    first = line_.before(first);
  return first;
}

size_t DrawnField::lastFitting(size_t first) const {
  size_t last = first;
  while (last < line_.text.size() && widthOf(first, line_.after(last)) <= options_.width - 2 * margin)
    last = line_.after(last);
  return last;
}

// Also beside the field, where the text goes on unseen.
size_t DrawnField::placeAt(float x) const {
  // Measured from the left edge of the shown text; negative when the finger is left of it, and
  // then the first loop walks back through the hidden part.
  const float wanted = root_->fromStage({x, 0}).x - shown_->x;
  size_t place = firstShown_;
  while (place > 0 && widthOf(place, firstShown_) < -wanted) place = line_.before(place);
  // A tolerance of 2 lets the caret go behind a character before the finger has reached its end:
  // one 7 wide is passed from 5 on.
  while (place < line_.text.size() && widthOf(firstShown_, line_.after(place)) <= wanted + 2)
    place = line_.after(place);
  return place;
}

void DrawnField::layOut() {
  if (editing_) {
    // Moves the text back when it has become shorter, so that no room stays empty at its end. An
    // edit may also have left the old place in the middle of a character.
    firstShown_ = std::min(line_.startOf(firstShown_), firstFitting(line_.text.size()));
    // Then the caret decides: it must lie neither before the first shown character nor beyond what
    // fits.
    firstShown_ = std::clamp(firstShown_, firstFitting(line_.caret), line_.caret);
  } else {
    firstShown_ = 0;
  }
  const size_t last = lastFitting(firstShown_);

  const bool showsPlaceholder = line_.text.empty() && !editing_;
  shown_->setText(showsPlaceholder ? options_.placeholder
                                   : line_.text.substr(firstShown_, last - firstShown_));
  shown_->alpha = showsPlaceholder ? 0.5f : 1;
  if (editing_) caret_->x = shown_->x + widthOf(firstShown_, line_.caret);
  caret_->visible = editing_;
  selection_->visible = line_.hasSelection();
  if (selection_->visible) {
    // 0 when the selection begins in the hidden part, so the bar starts at the text's edge; on the
    // right it is cut at the last shown character.
    const float left = widthOf(firstShown_, line_.selectionStart());
    selection_->x = shown_->x + left;
    selection_->setSize(widthOf(firstShown_, std::min(line_.selectionEnd(), last)) - left,
                        selection_->height());
  }
}

}  // namespace

// The stage is kept by reference and must outlive the dialogs.
std::unique_ptr<NativeDialogs> makeDialogs(Stage& stage, const Ref<Group>& layer, const Ref<Timeline>& time) {
  return std::make_unique<DrawnDialogs>(stage, layer, time);
}

}  // namespace engine
