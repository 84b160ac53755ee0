/*
 * Tells a level's story page by page in a box that slides in while the battle is paused. tellStory
 * hands the pages to a StoryPopup; open() draws it and starts the frame listener, show() sets up a
 * page, type() writes it letter by letter and close() resumes the battle. The listener holds the
 * popup until close() has it cancelled. In the level with the default identity, lesson_ also
 * points at parts of the screen.
 */
#include "dormant/story_popup.h"

#include <algorithm>
#include <memory>
#include <nlohmann/json.hpp>

#include "dormant/leftovers.h"
#include "shell/press.h"
#include "shell/sound.h"

namespace dormant {
namespace {

using battle::Battle;
using engine::Easing;
using engine::Property;
using engine::Ref;

// Counted within a button's own frames; the play button has just the first two.
enum Frame { normal = 1, pressed = 2, off = 4 };
constexpr double firstLetter = 1650, nextPage = 120, letterTime = 10;  // ms
constexpr float boxHeight = 128;

// The first `count` letters, however many bytes they take.
std::string beginning(const std::string& text, size_t count) {
  size_t end = 0;
  for (; end < text.size(); ++end) {
    // Bytes of the form 10xxxxxx continue a letter in UTF-8. For "né!" and a count of 2 the loop
    // stops at "!", after 3 bytes.
    const bool startsLetter = (text[end] & 0xC0) != 0x80;
    if (startsLetter && count-- == 0) break;
  }
  return text.substr(0, end);
}

class StoryPopup : public std::enable_shared_from_this<StoryPopup> {
 public:
  StoryPopup(Battle& battle, std::vector<StoryPage> pages, engine::Callback closed)
      : battle_(battle),
        game_(battle.game),
        time_(battle.sceneTime),
        pages_(std::move(pages)),
        closed_(std::move(closed)),
        isTutorial_(battle.level.identity == shell::LevelIdentity{}) {}

  // Needs an object owned by a shared_ptr, because of shared_from_this(). The popup moves on
  // sceneTime, which it uses while the battle is paused.
  void open() {
    all_ = battle_.view->group();
    all_->timeline = time_;
    drawOverlay();
    drawBox();
    battle_.pausegame();
    time_->to(overlay_, {{Property::alpha, 0.7f}}, {.ms = 100, .delay = 1});
    time_->to(box_, {{Property::y, 168 - 0.2f * game_.top() + game_.bheight}},
              {.ms = 520, .delay = 421, .easing = Easing::outQuad});
    game_.sounds->effect("newMessage");
    game_.sounds->effect("VO_newmessage");
    show(1, firstLetter);
    // The listener's copy is what keeps the popup alive once tellStory has returned.
    typing_ = time_->onFrame([popup = shared_from_this()] { popup->type(); });
  }

 private:
  void drawOverlay() {
    const float width = game_.width(), height = game_.height();
    overlay_ = all_->rectangle(width, height, engine::rgb(4, 3, 0));
    overlay_->moveTo(160, 240);
    overlay_->alpha = 0.01f;
    overlay_->onTouch = [this](const engine::TouchEvent&) {
      battle_.touched();
      return true;
    };
    // lesson_, circle_ and hand_ stay empty in other levels, so whatever uses them must depend on
    // isTutorial_.
    if (!isTutorial_) return;
    lesson_ = all_->group();
    lesson_->image("images/tutorialscreen_new.png", 360, 570)->moveTo(160, game_.top() + 285);
    circle_ = lesson_->image("images/enemyselector1.png", 64, 64);
    hand_ = lesson_->image("images/tutorialhand.png", 32, 32);
    pulse();
    lesson_->visible = false;
  }

  void drawBox() {
    const float width = game_.width();
    box_ = all_->group();
    // Wholly above the screen: the box is 128 high, so its lower edge is 64 above the top.
    box_->moveTo(160, game_.top() - boxHeight);
    auto background = box_->image("images/textbox/textpopup.png", width, 2 * boxHeight);
    background->yScale = 0.5f;
    const auto& level = battle_.level.identity;
    portrait_ = box_->sprite(
        {"images/textbox/galaxy_" + std::to_string(level.galaxy) + "_system_" + std::to_string(level.system) +
             "_world_" + std::to_string(level.world) + "_portraits.png",
         256, 320},
        {{"portrait", {1, 2, 3, 4}}});
    portrait_->setScale(0.6f);
    portrait_->anchorX = 0, portrait_->anchorY = 1;
    // Standing on the box's lower left corner, the portrait is 0.6 * 320 = 192 high and rises 64
    // above the box.
    portrait_->moveTo(-width / 2, boxHeight / 2);
    auto field = box_->image("images/textbox/textpopup_namefield.png", 98, 18);
    field->anchorX = field->anchorY = 1;
    field->moveTo(width / 2, -boxHeight / 2);
    name_ = box_->text("", {.size = 10, .embossed = true});
    name_->moveTo(width / 2 - 49, -boxHeight / 2 - 9);
    text_ = box_->text("", {.size = 10, .align = engine::Align::left});
    text_->anchorX = text_->anchorY = 0;
    text_->moveTo(-42, -50);

    back_ = addButton("back", 5, -58, [this] { turn(-1); });
    addButton("cancel", 1, -0.5f, [this] { close(); });
    forward_ = addButton("forward", 9, 58, [this] { turn(1); });
    play_ = all_->sprite({"images/textbox/playbutton.png", 285, 95}, {{"btn", {1, 2}}});
    play_->name = "play";
    play_->setScale(0.6f);
    play_->moveTo(160, 336 + game_.bheight);
    play_->alpha = 0;
    makePressable(play_, [this] { close(); });
  }

  Ref<engine::Sprite> addButton(const char* name, int firstFrame, float x, engine::Callback action) {
    auto button =
        box_->sprite({"images/textbox/boxbuttons.png", 95, 95}, {{name, engine::frameRange(firstFrame, 4)}});
    button->name = name;
    button->setScale(0.5f);
    button->moveTo(x, 95);
    makePressable(button, std::move(action));
    return button;
  }

  void makePressable(const Ref<engine::Sprite>& button, engine::Callback action) {
    shell::PressOptions options;
    options.takesPressOnlyWhileOpen = options.actsOnlyWhileOpen = false;
    options.closeLock = shell::PressOptions::CloseLock::never;
    options.click = shell::PressOptions::Click::never;
    options.drop = 0;
    // Plain pointers, because the button keeps these handlers: a Ref in them would make it hold
    // itself. A button on the `off` frame refuses presses.
    options.allowed = [button = button.get()] { return button->frame() != off; };
    options.pressed = [button = button.get()] { button->setFrame(pressed); };
    options.lifted = [button = button.get()] { button->setFrame(normal); };
    shell::makePressable(game_, button, std::move(action), options);
  }

  // From the last page but one on, the way forward is the play button.
  void turn(int pages) {
    const int last = static_cast<int>(pages_.size());
    // Kept between the first and the last page; without a change of page the text is not typed
    // again.
    const int page = std::clamp(page_ + pages, 1, last);
    if (page != page_) show(page, nextPage);
    const bool isNearEnd = page_ >= last - 1;
    forward_->setFrame(isNearEnd ? off : normal);
    // Turning back can switch forward_ on again, but it does not take play_ away once that has
    // come.
    if (pages < 0 || !isNearEnd) return;
    time_->to(play_, {{Property::alpha, 1}}, {.ms = 620, .delay = 200, .easing = Easing::outQuad});
  }

  void show(int page, double delay) {
    page_ = page;
    const StoryPage& now = pages_[page - 1];
    // The page's text is looked up through the game; in the result # stands for a line break.
    written_ = game_.text(now.text);
    std::replace(written_.begin(), written_.end(), '#', '\n');
    text_->setText("");
    text_->fill = now.color;
    name_->setText(now.name);
    name_->fill = now.nameColor;
    portrait_->setFrame(now.portrait);
    back_->setFrame(page == 1 ? off : normal);
    // Lies in the future by the delay; until then type() writes nothing.
    typesFrom_ = time_->now() + delay;
    if (isTutorial_) showLesson();
  }

  void type() {
    // 250 ms after typesFrom_ that makes 25 letters. The test for less than 0 must precede the
    // cast to an unsigned count.
    const double letters = (time_->now() - typesFrom_) / letterTime;
    if (letters < 0 || text_->text().size() == written_.size()) return;
    text_->setText(beginning(written_, static_cast<size_t>(letters)));
  }

  // Pages 2 to 5 of the first level point at what they are about: buy bar, rings, waves, pause.
  void showLesson() {
    const bool isLesson = page_ >= 2 && page_ <= 5;
    lesson_->visible = isLesson;
    // The veil thins so that the battle shows through behind the lesson.
    overlay_->alpha = isLesson ? 0.06f : 0.7f;
    if (!isLesson) return;
    const float bottom = game_.safeBottom();
    const battle::Point places[] = {{game_.right() - 225, bottom - 34},
                                    {160, game_.top() + game_.bheight + 16},
                                    {game_.left() + 34, bottom - 34},
                                    {game_.right() - 16, game_.top() + game_.bheight + 48}};
    // Page 2 takes the first place and page 5 the last; isLesson keeps the index within the four.
    pointAt(places[page_ - 2]);
  }

  // The hand comes from the middle of the screen.
  void pointAt(battle::Point place) {
    constexpr float fingertip = 20;  // from the hand's middle
    // At (34, 446) right is 1 and down is -1, so the hand stands at (54, 426) and is mirrored
    // upside down.
    const float right = place.x < 240 ? 1 : -1, down = place.y < 240 ? 1 : -1;
    circle_->moveTo(place.x, place.y);
    hand_->xScale = right, hand_->yScale = down;
    hand_->moveTo(place.x + right * fingertip, place.y + down * fingertip);
  }

  void pulse() {
    circle_->setScale(0.5f);
    circle_->alpha = 1;
    // Starts itself again at the end, and goes on while lesson_ is hidden.
    time_->to(circle_, {{Property::alpha, 0}, {Property::xScale, 1}, {Property::yScale, 1}},
              {.ms = 1000, .easing = Easing::inOutQuad, .done = [this] { pulse(); }});
  }

  void close() {
    // The popup stands for another 200 ms after the first press; without this a second one would
    // resume the battle and call closed_ again.
    if (isClosing_) return;
    isClosing_ = true;
    time_->to(all_, {{Property::alpha, 0}}, {.ms = 60, .delay = 1});
    // Leaves time for the fade, which is over after 61 ms, and holds the popup until then. closed_
    // does not wait for it and runs at once.
    time_->after(200, [popup = shared_from_this()] {
      popup->all_->remove();
      popup->typing_->cancel();
    });
    battle_.resumegame();
    closed_();
  }

  Battle& battle_;
  shell::Game& game_;
  const Ref<engine::Timeline> time_;
  const std::vector<StoryPage> pages_;
  const engine::Callback closed_;
  const bool isTutorial_;
  Ref<engine::Group> all_, box_, lesson_;
  Ref<engine::Shape> overlay_;
  Ref<engine::Image> circle_, hand_;
  Ref<engine::Sprite> portrait_, back_, forward_, play_;
  Ref<engine::Text> name_, text_;
  Ref<engine::FrameListener> typing_;
  std::string written_;
  double typesFrom_ = 0;
  int page_ = 1;
  bool isClosing_ = false;
};

}  // namespace

std::vector<StoryPage> storyOf(const shell::Game& game, const shell::LevelIdentity& level) {
  const engine::Json stories = game.engine.files->resource("stories.json");
  const std::string key = std::to_string(level.galaxy) + "." + std::to_string(level.system) + "." +
                          std::to_string(level.world) + "." + std::to_string(level.level);
  std::vector<StoryPage> pages;
  const auto story = stories.find(key);
  // A level without a story is no error: the empty list makes tellStory call closed() at once,
  // without a pause.
  if (story == stories.end()) return pages;
  for (const engine::Json& page : *story) {
    pages.push_back({page.at("text"), page.at("name"), page.at("portrait"), colorFrom(page.at("color")),
                     colorFrom(page.at("nameColor"))});
  }
  return pages;
}

void tellStory(Battle& battle, std::vector<StoryPage> pages, engine::Callback closed) {
  if (pages.empty()) return closed();
  std::make_shared<StoryPopup>(battle, std::move(pages), std::move(closed))->open();
}

}  // namespace dormant
