/*
 * Draws the title screen and runs its motions. The constructor places all parts and lists those
 * that vanish before the campaign map in `fading_`, each with its own times and full alpha;
 * `leave`, `comeBack` and `hide` work through that list. Score and bottom row are not in it and so
 * stay visible. `enter` starts the entrance and the endless motions, which renew themselves from
 * their own end callbacks. Captions, arrow and new badge belong to the hint instead, which has its
 * own tags on the shared timeline so that it can be cancelled separately.
 */
#include "menu/title_screen.h"

#include <algorithm>

#include "menu/far_roads.h"
#include "shell/fit.h"
#include "shell/press.h"
#include "shell/texts.h"
#include "shell/theme.h"

namespace menu {

using engine::Easing;
using engine::Property;
using engine::rgb;
namespace palette = shell::palette;

constexpr float middle = 160, widgetRow = 360;
// The hint's length includes its closing fade, which therefore begins at 4950 ms. The length also
// equals the four caption beats of 1300 ms in `startHint`, so change them together.
constexpr double hintMs = 5200, hintFadeMs = 250;

// `actions` has been moved from once the body runs, so the helpers must read `actions_`. `rules_`
// is a reference, so the caller's rules must outlive this object.
TitleScreen::TitleScreen(shell::Game& game, const Ref<Group>& view, const Ref<engine::Timeline>& time,
                         const MenuRules& rules, Actions actions)
    : game_(game), view_(view), time_(time), rules_(rules), actions_(std::move(actions)) {
  auto roads = addFarRoads(game, view, time);
  fading_.push_back({roads, 300, 1, 60});
  addNewsButton();
  // The button leaves the view but `news_` stays set, so `enter` and `fade` can use it without a
  // test.
  if (!rules.older.hasNews) news_->remove();
  if (game.run.halloweenstatus) shell::addMysticEffect(game, view);
  addWidgets();
  addBottomRow();
  addMainButtons();
  addLogo();

  auto score = view->text(game.text("title.score"), {.size = 10, .color = game.theme.GC_hudtext});
  score->anchorY = 0;
  score->moveTo(middle, game.hasNotch ? game.safeTop() : game.top() + 3);
}

// Main buttons, widgets, news and bottom row share these press options. Only the bottom row passes
// `pressed` and `lifted`, to switch its frames.
void TitleScreen::makeControl(const Ref<engine::Node>& node, const std::string& name, engine::Callback action,
                              engine::Callback pressed, engine::Callback lifted) {
  node->name = name;
  shell::makePressable(game_, node, std::move(action),
                       {.closeLock = shell::PressOptions::CloseLock::never,
                        .actsOnlyWhileOpen = true,
                        .pressed = std::move(pressed),
                        .lifted = std::move(lifted)});
}

// Half way between the score and the first button.
float TitleScreen::logoY() const {
  // With a safe top of 0 and a start button at 200, the space runs from 44 to 182 and the logo is
  // centred at 113.
  const float scoreEnd = game_.safeTop() + 44, buttonsBegin = rules_.startY - 18;
  return (scoreEnd + buttonsBegin) / 2;
}

void TitleScreen::addLogo() {
  const bool mystic = game_.run.halloweenstatus;
  const float y = logoY();
  auto addLight = [&](float x, float lightY, float width, float height, Color color, float alpha) {
    auto light = view_->image("images/look/light.png", width, height);
    light->moveTo(x, lightY);
    // The logo is added after the buttons, so without this its lights would be drawn over them.
    light->toBack();
    light->fill = color;
    light->blend = game_.glow();
    light->alpha = shell::isWhite(game_) ? alpha / 3 : alpha;
    // Takes the alpha after the reduction for the white theme, so that `comeBack` restores that
    // value: a light of 0.3 returns to 0.1 there.
    fading_.push_back({light, 320, 10, 10, light->alpha});
  };
  const Color far = mystic ? rgb(120, 0, 180) : rgb(52, 60, 190);
  addLight(middle, y, 480, 480, far, 0.3f);
  addLight(middle, 300, 520, 520, far, 0.1f);
  addLight(middle, y, 400, 180, mystic ? rgb(186, 0, 247) : rgb(88, 86, 214), 0.45f);
  addLight(46, y, 180, 180, mystic ? rgb(255, 172, 60) : rgb(40, 150, 210), 0.25f);

  logoShadow_ = view_->image("images/ordvane/ordvane_logo_shadow.png", 300, 80);
  logoShadow_->moveTo(middle, y + 4);
  if (mystic) logoShadow_->fill = rgb(255, 0, 0);
  // The mystic look counts as theme 1 whatever theme is set, which gives its red shadow the faint
  // alpha of 0.08.
  int theme = mystic ? 1 : game_.run.currenttheme;
  logoShadow_->alpha = theme == 2 ? 0.35f : theme == 3 ? 0.23f : 0.08f;
  logo_ =
      view_->image(mystic ? "images/ordvane/ordvane_logo_h.png" : "images/ordvane/ordvane_logo.png", 300, 80);
  logo_->moveTo(middle, y);
  for (const auto& part : {logoShadow_, logo_}) part->setScale(rules_.older.logoScale);
  fading_.push_back({logoShadow_, 250, 1, 1, logoShadow_->alpha});
  fading_.push_back({logo_, 320, 10, 10});
}

// The shadow comes back 10 ms before its label, so `labelAfter` must be at least 10 to keep that
// delay from going negative. For the start button the label returns after 40 ms and the shadow
// after 30.
void TitleScreen::fadesWith(const LabelButton& button, double plateAfter, double labelAfter,
                            double shadowOutAfter) {
  fading_.push_back({button.plate, 320, plateAfter, plateAfter});
  fading_.push_back({button.label, 300, labelAfter, labelAfter});
  fading_.push_back({button.shadow, 300, shadowOutAfter, labelAfter - 10, menuButton.shadowAlpha});
}

void TitleScreen::addMainButtons() {
  const auto& theme = game_.theme;
  LabelButtonStyle style = widerMenuButton;
  style.widest = 188;
  std::vector<LabelButton> column = {
      addLabelButton(view_, middle, rules_.rateY, game_.text("title.rate"), theme.GC_ratebtn, style),
      addLabelButton(view_, middle, rules_.startY, game_.text("title.start"), theme.GC_startbtn, style),
      addLabelButton(view_, middle, rules_.modesY, game_.text("title.modes"), palette::accent[4], style),
      addLabelButton(view_, middle, rules_.creatorY, game_.text("title.creator"), palette::accent[6], style)};
  // Widths are settled before the new badge is placed, because its position is reckoned from the
  // creator button's width.
  alignWidths(column);
  rate_ = column[0], start_ = column[1], modes_ = column[2], creator_ = column[3];
  makeControl(start_.all, "start", actions_.start);
  makeControl(rate_.all, "rate", actions_.rate);
  makeControl(modes_.all, "creatorcorner", actions_.modes);
  makeControl(creator_.all, "levelcreator", actions_.levelCreator);
  // With `comesAlive` the plates begin narrower, and the elastic move in `enter` springs them from
  // 0.3 to 0.4. Otherwise they already have their final width.
  for (const LabelButton& button : column) button.plate->xScale = rules_.older.comesAlive ? 0.3f : 0.4f;
  fadesWith(start_, 50, 40, 30);
  fadesWith(rate_, 70, 60, 51);
  fadesWith(modes_, 71, 60, 50);
  fadesWith(creator_, 72, 62, 502);

  newBadge_ = view_->image("images/ordvane/newimg.png", 48, 48);
  newBadge_->moveTo(middle + creator_.width() / 2 + 13, rules_.creatorY - 8);
  newBadge_->setScale(0.6f);
  // A row of 0 in the rules means that the button is not offered. It is built all the same and
  // then taken out of the view, so the animations find every member set. The creator button takes
  // the new badge with it.
  if (!rules_.modesY) modes_.all->remove();
  if (rules_.creatorY) return;
  creator_.all->remove();
  newBadge_->remove();
}

Ref<engine::Image> TitleScreen::addWidget(const std::string& name, engine::Callback action,
                                          const std::string& file, float x, float size, Color tint) {
  auto widget = view_->image(file, size, size);
  widget->moveTo(x, widgetRow);
  widget->fill = tint;
  makeControl(widget, name, std::move(action));
  return widget;
}

// Captions start invisible and go into `captions_`, not `fading_`: only the hint shows them, and
// `comeBack` must not fade them in for good.
void TitleScreen::addCaption(const std::string& key, float x) {
  auto caption = view_->text(game_.text(key), {.size = 11, .color = shell::plainTextColor(game_)});
  caption->moveTo(x, widgetRow - 34);
  shell::fitLine(caption, 78);
  caption->alpha = 0;
  captions_.push_back(caption);
}

void TitleScreen::addWidgets() {
  constexpr float frame = 51, left = 80, right = 240;
  settings_ = addWidget("settings", actions_.settings, "images/quillmere/settingsbutton.png", middle, 52,
                        palette::accent[game_.engine.random(1, 8)]);
  tapArrow_ = view_->image("images/ordvane/taparrow.png", 32, 32);
  tapArrow_->moveTo(179, 379);
  tapArrow_->setScale(0.8f);
  // Hidden through `visible` because the hint goes on changing the arrow's alpha, which would
  // bring it back.
  tapArrow_->visible = !game_.run.halloweenstatus;

  auto difficultyFrame = addWidget("difficulty", actions_.difficulty, "images/ordvane/chooselanguage.png",
                                   right, frame, game_.theme.GC_notsolvedcolor);
  // Difficulties count from 1 and the table from 0, so difficulty 2 reads entry 1; a difficulty of
  // 0 would read before the table.
  const shell::DifficultyLook& difficulty = shell::difficultyLooks[game_.difficulty - 1];
  // The frame below is the control; the icon gets no action of its own. The language sign is built
  // the same way.
  auto icon = view_->image(difficulty.icon, frame, frame);
  icon->moveTo(right, widgetRow);
  icon->fill = difficulty.color;
  auto languageFrame = addWidget("language", actions_.language, "images/ordvane/chooselanguage.png", left,
                                 frame, game_.theme.GC_notsolvedcolor);
  auto language = addLanguage(left);

  addCaption("title.language", left);
  addCaption("title.settings", middle);
  addCaption("title.difficulty", right);
  for (const Ref<engine::Node>& node : {Ref<engine::Node>(languageFrame), Ref<engine::Node>(difficultyFrame),
                                        Ref<engine::Node>(icon), Ref<engine::Node>(language)}) {
    fading_.push_back({node, 300, 60, 60});
  }
  // `fade` hangs its end callback on this entry, so without it `leave` and `comeBack` would never
  // report back. Its 80 ms delay and 320 ms fade put the callback at 400 ms.
  fading_.push_back({settings_, 320, 80, 80});
}

Ref<engine::Node> TitleScreen::addLanguage(float x) {
  if (rules_.older.flags) {
    constexpr auto& order = shell::languages;
    const auto found = std::find(std::begin(order), std::end(order), game_.language);
    auto flag = view_->sprite({rules_.older.flags, 128, 128},
                              {{"flags", engine::frameRange(1, int(std::size(order)))}});
    // Frames count from 1 in the order of `shell::languages`, so the third language shows frame 3.
    // The flag sheet must keep that order. A language not in the list shows the first flag.
    flag->setFrame(found == std::end(order) ? 1 : static_cast<int>(found - order) + 1);
    flag->setScale(0.4f);
    flag->moveTo(x, widgetRow);
    return flag;
  }
  auto name = view_->text(game_.text("language.name"), {.size = 9.5f});
  name->moveTo(x, widgetRow);
  shell::fitLine(name, 42);
  return name;
}

void TitleScreen::addBottomRow() {
  const std::string file = shell::isWhite(game_) ? "images/ordvane/mainmenubuttons_opaque.png"
                                                 : "images/ordvane/mainmenubuttons.png";
  // The row rises by only 0.7 of the bottom inset: an inset of 30 lifts it by 21.
  const float y = game_.bottom() - 37 - 0.7f * game_.bottomInset;
  shopGlow_ = view_->image("images/ordvane/adsbg.png", 128, 128);
  shopGlow_->moveTo(middle, y);
  shopGlow_->fill = shell::isWhite(game_) ? Color{0, 0, 0} : palette::accent[5];
  shopGlow_->alpha = 0;

  // The numbers in `rules_.bottomRow` are places in this table, counted from 1, so its order must
  // not change and a number outside 1 to 5 would read past it. The references point into
  // `actions_`, not into copies.
  const struct {
    int firstFrame;
    const engine::Callback& action;
  } buttons[] = {{1, actions_.gameServices},
                 {4, actions_.shareMail},
                 {19, actions_.webPage},
                 {10, actions_.shop},
                 {13, actions_.moreGames}};
  constexpr int shop = 4;
  float x = 32;
  for (const int number : rules_.bottomRow) {
    const auto& [firstFrame, action] = buttons[number - 1];
    const std::string name = "button" + std::to_string(number);
    // Added before the button so that the sparkles lie beneath it.
    if (number == shop && rules_.older.shopSparkles) view_->emitter("p_moneybg.json")->moveTo(x, y);
    auto button = view_->sprite({file, 128, 128}, {{name, engine::frameRange(firstFrame, 3), 750, 1}});
    button->setScale(number == shop ? 0.6f : 0.55f);
    button->moveTo(x, y);
    makeControl(
        button, name, action, [button] { button->setFrame(2); }, [button] { button->setFrame(1); });
    // The first four places are 32, 96, 160 and 224. The fifth, 288, is where the runner stands.
    x += 64;
  }
  auto runner =
      view_->sprite({"images/quillmere/dreskel.png", 56, 56}, {{"run", engine::frameRange(1, 8), 750, 0}});
  runner->moveTo(288, y);
  runner->setScale(0.55f);
  runner->play();
}

void TitleScreen::addNewsButton() {
  news_ = view_->image("images/ordvane/urlinfobtn.png", 64, 40);
  news_->anchorX = 1;
  // Anchored at its right edge and 64 wide, the button begins just outside the screen; `enter`
  // slides it in by the same 64. The maximum keeps it below the safe top when the logo sits high.
  news_->moveTo(game_.right() + 64, std::max(game_.safeTop() + 22, logoY() - 53));
  makeControl(news_, "vekterraurlinfoscene", actions_.news);
  fading_.push_back({news_, 320, 12, 12});
}

// Meant to run once, since each call would start another set of endless motions. The plates follow
// each other by 1 ms, and the start button's pulse begins only when its own entrance is over, as
// both change the same scales. The tag "newstart" lets `leave` and `hide` pause the entrance.
void TitleScreen::enter() {
  const LabelButton* buttons[] = {&start_, &rate_, &modes_, &creator_};
  double ms = 950, delay = 10;
  for (const LabelButton* button : buttons) {
    bool isStart = button == &start_;
    time_->to(
        button->plate, {{Property::xScale, 0.4f}, {Property::yScale, 0.3f}, {Property::alpha, 1}},
        {.ms = ms, .delay = delay, .easing = Easing::outElastic, .tag = "newstart", .done = [this, isStart] {
           if (isStart) pulseStartButton(false);
         }});
    ms = 940;
    delay += 1;
  }
  time_->to(news_, {{Property::x, news_->x - 64}},
            {.ms = 460, .delay = 120, .easing = Easing::outQuad, .tag = "newstart", .done = [this] {
               nudgeNews(true);
             }});
  // One degree every 42 ms makes a full turn in about 15 seconds. After -359 the angle starts
  // again at 0, which is just one more step, so no jump shows.
  time_->every(42,
               [this] { settings_->rotation = settings_->rotation <= -359 ? 0 : settings_->rotation - 1; });
  wobbleLogo();
  startHint();
  blinkShop(true);
}

void TitleScreen::pulseStartButton(bool large) {
  time_->to(start_.plate,
            {{Property::xScale, large ? 0.43f : 0.4f}, {Property::yScale, large ? 0.32f : 0.3f}},
            {.ms = 1600, .delay = 2, .easing = Easing::inOutQuad, .tag = "startbtn", .done = [this, large] {
               pulseStartButton(!large);
             }});
}

// The target is reckoned from the position at the time of the call, so each step must wait for the
// one before. The button rests for 3 seconds, moves 12 to the right and comes straight back.
void TitleScreen::nudgeNews(bool right) {
  time_->to(news_, {{Property::x, news_->x + (right ? 12 : -12)}},
            {.ms = 300,
             .delay = right ? 3000. : 1.,
             .easing = Easing::inOutQuad,
             .tag = "urlbutton",
             .done = [this, right] { nudgeNews(!right); }});
}

void TitleScreen::blinkShop(bool on) {
  time_->to(shopGlow_, {{Property::alpha, on ? 1.f : 0.f}},
            {.ms = 1500, .delay = 2000, .easing = Easing::inOutQuad, .tag = "nobg", .done = [this, on] {
               blinkShop(!on);
             }});
}

// The corners of the logo drift, those of its shadow the other way.
void TitleScreen::wobbleLogo() {
  // Logo and shadow share one set of offsets, drawn anew for each round. A corner that moves by 5
  // in the logo moves by -5 in the shadow.
  float offset[8];
  for (float& corner : offset) corner = static_cast<float>(game_.engine.random(-7, 8));
  auto drift = [&](const Ref<engine::Image>& image, float sign, engine::Callback done) {
    time_->to(
        image,
        {{Property::corner1X, sign * offset[0]},
         {Property::corner1Y, sign * offset[1]},
         {Property::corner2X, sign * offset[2]},
         {Property::corner2Y, sign * offset[3]},
         {Property::corner3X, sign * offset[4]},
         {Property::corner3Y, sign * offset[5]},
         {Property::corner4X, sign * offset[6]},
         {Property::corner4Y, sign * offset[7]}},
        {.ms = 4000, .delay = 1, .easing = Easing::inOutQuad, .tag = "wobble", .done = std::move(done)});
  };
  // Only the logo's end callback starts the next round. Both moves take equally long, so the
  // shadow keeps step; a callback here too would start two rounds each time.
  drift(logoShadow_, -1, {});
  drift(logo_, 1, [this] { wobbleLogo(); });
}

// Moves up and left while going to the small scale, then back at the large one, without end. The
// arrow goes from 179, 379 to 166, 366 and returns. With a distance of 0, as for the new badge,
// only the size changes. Positions are relative, so a swing cut short leaves the node off its
// place.
void TitleScreen::swing(const Ref<engine::Node>& node, float distance, float smallScale, float largeScale,
                        bool out) {
  float scale = out ? smallScale : largeScale, way = out ? -distance : distance;
  time_->to(node,
            {{Property::x, node->x + way},
             {Property::y, node->y + way},
             {Property::xScale, scale},
             {Property::yScale, scale}},
            {.ms = 900, .delay = 12, .easing = Easing::inOutQuad, .tag = "arrowmove", .done = [=, this] {
               swing(node, distance, smallScale, largeScale, !out);
             }});
}

// For some seconds an arrow points at the settings, the new badge beats and the captions blink.
void TitleScreen::startHint() {
  // Clears an earlier hint first, as two swings on one node would add up. The arrow is then put
  // back because the last swing may have been cut short.
  stopHint();
  tapArrow_->moveTo(179, 379);
  swing(tapArrow_, 13, 0.6f, 0.8f, true);
  swing(newBadge_, 0, 1, 0.6f, true);
  for (const auto& part : {tapArrow_, newBadge_}) fadeHintPart(part, 1, hintFadeMs);
  constexpr double beat = 1300;
  for (const auto& caption : captions_) {
    fadeHintPart(caption, 1, hintFadeMs);
    fadeHintPart(caption, 0, beat - hintFadeMs, hintFadeMs);
    // The first beat is a quick rise and a fall that ends at 1300 ms. The loop then adds a rise to
    // 2600, a fall to 3900 and a last rise, which `fadeHint` cuts off at 4950.
    for (int i = 1; i < 4; ++i) fadeHintPart(caption, i % 2 ? 1.f : 0.f, beat, i * beat);
  }
  hintEnd_ = time_->after(hintMs - hintFadeMs, [this] { fadeHint(); });
}

void TitleScreen::fadeHintPart(const Ref<engine::Node>& part, float alpha, double ms, double delay) {
  time_->to(part, {{Property::alpha, alpha}}, {.ms = ms, .delay = delay, .tag = "textblink"});
}

// Ends the hint softly, called by its timer or early by `leave`. The pending moves are cancelled
// first, since a caption's later rise would otherwise undo the fade.
void TitleScreen::fadeHint() {
  endHintMoves();
  for (const auto& part : {tapArrow_, newBadge_}) fadeHintPart(part, 0, hintFadeMs);
  for (const auto& caption : captions_) fadeHintPart(caption, 0, hintFadeMs);
}

void TitleScreen::endHintMoves() {
  // No timer exists before the first hint, and `startHint` and `hide` both come through here by
  // way of `stopHint`.
  if (hintEnd_) hintEnd_->cancel();
  time_->cancel("textblink");
  time_->cancel("arrowmove");
}

void TitleScreen::stopHint() {
  endHintMoves();
  tapArrow_->alpha = newBadge_->alpha = 0;
  for (const auto& caption : captions_) caption->alpha = 0;
}

// `whenDone` goes to the settings button alone so that it is called once, not once for each part.
// Other parts may still be fading at that moment.
void TitleScreen::fade(bool out, const engine::Callback& whenDone) {
  for (const Fading& part : fading_) {
    time_->to(part.node, {{Property::alpha, out ? 0 : part.alpha}},
              {.ms = part.ms,
               .delay = out ? part.outAfter : part.inAfter,
               .easing = out ? Easing::inQuad : Easing::outQuad,
               .done = part.node == settings_ ? whenDone : engine::Callback()});
  }
}

void TitleScreen::hide() {
  time_->pause("newstart");
  stopHint();
  for (const Fading& part : fading_) part.node->alpha = 0;
  // If `enter` has not run, no entrance widens the plates, and `comeBack` changes only alpha; so
  // the final width is set here.
  for (const LabelButton* button : {&start_, &rate_, &modes_, &creator_}) button->plate->xScale = 0.4f;
}

void TitleScreen::leave(engine::Callback whenGone) {
  // A running entrance drives the plates' alpha to 1 and would work against the fade. It is held
  // until `comeBack` has finished.
  time_->pause("newstart");
  fadeHint();
  fade(true, [this, whenGone = std::move(whenGone)] {
    // The hint's own fade takes 250 ms and this callback comes at 400, so nothing visible is cut
    // off; it leaves the hint at rest before the map takes over.
    stopHint();
    whenGone();
  });
}

void TitleScreen::comeBack(engine::Callback whenBack) {
  fade(false, [this, whenBack = std::move(whenBack)] {
    time_->resume("newstart");
    whenBack();
  });
  startHint();
}

}  // namespace menu
