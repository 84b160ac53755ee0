#include "engine/dialogs.h"

#include <SDL.h>

#include <algorithm>
#include <deque>
#include <set>
#include <vector>

#include "engine/parts.h"

namespace engine {
namespace {

constexpr Color panelColor = rgb(30, 30, 32), edgeColor = rgb(88, 86, 214), buttonColor = rgb(52, 51, 53);
constexpr Color pressedColor = rgb(88, 86, 214), titleColor = rgb(255, 255, 255),
                textColor = rgb(200, 200, 204);
constexpr Color fieldColor = rgb(226, 226, 230), selectionColor = rgb(124, 112, 255);

// Text that can be edited: UTF-8 with a caret between two characters.
class EditedLine {
 public:
  std::string text;
  size_t caret = 0;  // a byte, always the first of a character
  bool allSelected = false;

  void set(const std::string& newText) {
    text.clear();
    caret = 0, allSelected = false;
    insert(newText);
  }

  void insert(const std::string& typed) {
    if (allSelected) erase(0, text.size());
    std::string line;  // pasted text may hold line ends
    std::copy_if(typed.begin(), typed.end(), std::back_inserter(line),
                 [](unsigned char byte) { return byte >= ' ' && byte != 127; });
    text.insert(caret, line);
    caret += line.size();
  }

  size_t before(size_t place) const {
    while (place > 0 && isInside(--place)) {
    }
    return place;
  }
  size_t after(size_t place) const {
    while (place < text.size() && isInside(++place)) {
    }
    return place;
  }

  // True when the text has changed.
  bool key(const std::string& name) {
    const std::string old = text;
    if (name == "backspace" || name == "delete") {
      if (allSelected) {
        erase(0, text.size());
      } else if (name == "backspace") {
        erase(before(caret), caret);
      } else {
        erase(caret, after(caret));
      }
      return text != old;
    }
    if (name == "left") caret = allSelected ? 0 : before(caret);
    if (name == "right") caret = allSelected ? text.size() : after(caret);
    if (name == "home") caret = 0;
    if (name == "end") caret = text.size();
    if (name == "left" || name == "right" || name == "home" || name == "end") allSelected = false;
    return false;
  }

 private:
  bool isInside(size_t place) const { return place < text.size() && (text[place] & 0xc0) == 0x80; }
  void erase(size_t from, size_t to) {
    text.erase(from, to - from);
    caret = from, allSelected = false;
  }
};

class DrawnDialogs;

class DrawnField : public TextField {
 public:
  DrawnField(DrawnDialogs& dialogs, const Ref<Group>& layer, const TextFieldOptions& options);
  ~DrawnField() override { root_->remove(); }

  std::string text() const override { return line_.text; }
  void setText(const std::string& text) override {
    line_.set(text);
    layOut();
  }
  void endEditing() override;
  void remove() override;
  bool isAlive() const override { return root_->isAlive(); }

  void beginEditing();
  void key(const std::string& name);
  void type(const std::string& text);
  void blink(double time) {
    caret_->visible = editing_ && static_cast<long>((time - lastChange_) / 500) % 2 == 0;
  }
  bool contains(Point place) const { return root_->isShown() && box_->stageBounds().contains(place); }

 private:
  static constexpr float margin = 6;

  void report(TextFieldPhase phase);
  void changed();
  void placeCaretAt(float x);
  void layOut();
  float widthOf(size_t from, size_t to) const;

  DrawnDialogs& dialogs_;
  const TextFieldOptions options_;
  EditedLine line_;
  size_t firstShown_ = 0;  // a long text moves so that its caret can be seen
  bool editing_ = false;
  double lastChange_ = 0;
  Ref<Group> root_;
  Ref<Shape> box_, selection_, caret_;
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
  ~DrawnDialogs() override { frames_->cancel(); }

  // Alerts.

  void alert(const Alert& alert, std::function<void(int)> listener) override {
    ask(alert, [listener = std::move(listener)](int button) {
      if (button > 0 && listener) listener(button);
    });
  }

  void ask(const Alert& alert, std::function<void(int)> listener) override {
    alerts_.push_back({alert, std::move(listener)});
    if (alert.buttons.empty()) alerts_.back().alert.buttons = {"OK"};
    if (alerts_.size() == 1) show();
  }

  const Alert* openAlert() const override { return alerts_.empty() ? nullptr : &alerts_.front().alert; }

  void choose(int button) override {
    if (alerts_.empty() || button < 0 || button > static_cast<int>(alerts_.front().alert.buttons.size()))
      return;
    time->after(0, [listener = std::move(alerts_.front().listener), button] { listener(button); });
    alerts_.pop_front();
    closeCover(panel_);
    if (!alerts_.empty()) show();
  }

  void closeAlerts() override {
    while (!alerts_.empty()) choose(0);
  }

  // Covers.

  Ref<Group> openCover(std::function<void(const std::string&)> onKey) override {
    if (editing) editing->endEditing();
    auto root = layer_->group();
    auto shade = root->rectangle(4000, 4000, {0, 0, 0, 0.6f});
    shade->moveTo(Stage::contentWidth / 2, Stage::contentHeight / 2);
    shade->onTouch = [](const TouchEvent&) { return true; };
    shade->onTap = [](const TapEvent&) { return true; };
    auto content = root->group();
    covers_.push_back({root, content, std::move(onKey)});
    if (onCovered) onCovered();
    return content;
  }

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
      auto onKey = covers_.back().onKey;
      onKey(event.name);
    } else if (editing) {
      Ref<DrawnField>(editing)->key(event.name);
    } else {
      return false;
    }
    taken_.insert(event.name);
    return true;
  }

  bool type(const std::string& text) override {
    if (isCovered() || !editing) return isCovered();
    Ref<DrawnField>(editing)->type(text);
    return true;
  }

  void fingerDown(float x, float y) override {
    if (editing && !isCovered() && !editing->contains({x, y})) editing->endEditing();
  }

  Ref<TextField> textField(const TextFieldOptions& options) override {
    return make<DrawnField>(*this, fieldLayer_, options);
  }

  Stage& stage;
  Ref<Timeline> time;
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
  Ref<FrameListener> frames_;
  std::vector<Cover> covers_;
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
  if (height > room) height = build(9, 0);
  if (height > room) height = build(9, height - room);  // nobody reads that much, but the buttons must stay
  const float scale = std::min(1.f, room / height);
  panel_->setScale(scale);
  panel_->moveTo(screen.centre().x, screen.centre().y - height * scale / 2);
}

// Returns the panel's height. The text loses `cut` of its own.
float DrawnDialogs::build(float textSize, float cut) {
  const Alert& alert = alerts_.front().alert;
  panel_->removeChildren();
  buttons_.clear();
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
    buttons_.push_back(
        addButton(labels[i], static_cast<int>(i) + 1, {left, top, left + width, top + buttonHeight}));
    if (inARow) {
      left += slot + gap;
    } else if (i + 1 < labels.size()) {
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
  text->setScale(
      std::min({1.f, (place.width() - gap) / text->width(), (place.height() - 4) / text->height()}));

  button->onTouch = [this, number, shape = button.get()](const TouchEvent& touch) {
    const bool isOn = Stage::fingerIsOn(*shape, touch.x, touch.y);
    if (touch.phase == TouchPhase::began) stage.setFocus(touch.target, touch.id);
    shape->fill = isOn && !touch.isRelease() ? pressedColor : buttonColor;
    if (touch.isRelease()) stage.setFocus({}, touch.id);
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

DrawnField::DrawnField(DrawnDialogs& dialogs, const Ref<Group>& layer, const TextFieldOptions& options)
    : dialogs_(dialogs), options_(options), root_(layer->group()) {
  root_->moveTo(options.x, options.y);
  box_ = root_->roundedRectangle(options.width, options.height, 3, fieldColor);
  box_->name = "textfield";
  if (!options.hasBackground) {
    box_->alpha = 0;
    box_->hitTestable = true;
  }
  box_->onTouch = [this](const TouchEvent& touch) {
    if (touch.phase == TouchPhase::began) {
      beginEditing();
      placeCaretAt(touch.x);
    }
    return true;
  };
  box_->onTap = [this](const TapEvent& tap) {
    line_.allSelected = tap.count == 2 && !line_.text.empty();
    layOut();
    return true;
  };
  const TextOptions style{.size = options.fontSize, .color = options.color, .align = Align::left};
  selection_ = root_->rectangle(0, options.fontSize * 1.3f, selectionColor);
  selection_->alpha = 0.5f;
  shown_ = root_->text("", style);
  ruler_ = root_->text("", style);
  ruler_->visible = false;
  caret_ = root_->rectangle(1.2f, options.fontSize * 1.3f, options.color);
  caret_->visible = false;
  for (const Ref<Node>& node : {Ref<Node>(selection_), Ref<Node>(shown_)}) {
    node->anchorX = 0;
    node->x = margin - options.width / 2;
  }
  setText(options.text);
}

void DrawnField::beginEditing() {
  if (editing_) return;
  if (dialogs_.editing) dialogs_.editing->endEditing();
  editing_ = true;
  dialogs_.editing = Ref<DrawnField>(this);
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StartTextInput();  // shows the keyboard on a phone
  report(TextFieldPhase::began);
  changed();
}

void DrawnField::endEditing() {
  if (!editing_) return;
  Ref<DrawnField> self(this);
  editing_ = false;
  dialogs_.editing = nullptr;
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
  line_.allSelected = false;
  layOut();
  report(TextFieldPhase::ended);
}

void DrawnField::remove() {
  Ref<DrawnField> self(this);
  onInput = nullptr;
  endEditing();
  root_->remove();
}

void DrawnField::key(const std::string& name) {
  const bool command = SDL_GetModState() & (KMOD_CTRL | KMOD_GUI);
  if (name == "return" || name == "keypad enter") {
    report(TextFieldPhase::submitted);
    endEditing();
  } else if (name == "back") {
    endEditing();
  } else if (command && name == "a") {
    line_.allSelected = !line_.text.empty();
    layOut();
  } else if (command && name == "c") {
    SDL_SetClipboardText(line_.text.c_str());
  } else if (command && name == "v") {
    char* pasted = SDL_GetClipboardText();
    type(pasted ? pasted : "");
    SDL_free(pasted);
  } else {
    if (line_.key(name)) report(TextFieldPhase::editing);
    changed();
  }
}

void DrawnField::type(const std::string& text) {
  line_.insert(text);
  report(TextFieldPhase::editing);
  changed();
}

void DrawnField::report(TextFieldPhase phase) {
  dialogs_.time->after(0, [self = Ref<DrawnField>(this), phase] {
    if (auto listener = self->onInput) listener(phase);
  });
}

void DrawnField::changed() {
  lastChange_ = dialogs_.time->now();
  layOut();
}

float DrawnField::widthOf(size_t from, size_t to) const {
  if (from >= to) return 0;
  ruler_->setText(line_.text.substr(from, to - from));
  return ruler_->width();
}

void DrawnField::placeCaretAt(float x) {
  const float wanted = root_->fromStage({x, 0}).x - shown_->x;
  size_t place = firstShown_;
  while (place < line_.text.size() && widthOf(firstShown_, line_.after(place)) <= wanted + 2)
    place = line_.after(place);
  line_.caret = place;
  line_.allSelected = false;
  changed();
}

void DrawnField::layOut() {
  const float room = options_.width - 2 * margin;
  // Only what can be seen is measured: somebody may paste a whole level.
  size_t farthest = editing_ ? line_.caret : 0;
  while (farthest > 0 && widthOf(line_.before(farthest), line_.caret) <= room)
    farthest = line_.before(farthest);
  firstShown_ = std::clamp(firstShown_, farthest, editing_ ? line_.caret : 0);
  size_t last = firstShown_;
  while (last < line_.text.size() && widthOf(firstShown_, line_.after(last)) <= room)
    last = line_.after(last);

  const bool showsPlaceholder = line_.text.empty() && !editing_;
  shown_->setText(showsPlaceholder ? options_.placeholder
                                   : line_.text.substr(firstShown_, last - firstShown_));
  shown_->alpha = showsPlaceholder ? 0.5f : 1;
  if (editing_) caret_->x = shown_->x + widthOf(firstShown_, line_.caret);
  caret_->visible = editing_;
  selection_->visible = line_.allSelected;
  selection_->setSize(widthOf(firstShown_, last), selection_->height());
}

}  // namespace

std::unique_ptr<NativeDialogs> makeDialogs(Stage& stage, const Ref<Group>& layer, const Ref<Timeline>& time) {
  return std::make_unique<DrawnDialogs>(stage, layer, time);
}

}  // namespace engine
