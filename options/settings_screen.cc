#include "options/settings_screen.h"

#include <algorithm>

#include "shell/settings.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace options {

namespace palette = shell::palette;

void SettingsScreen::addContent() {
  wasMystic_ = game.run.halloweenstatus;
  shell::saveSettings(game);
  const bool isWhite = shell::isWhite(game);
  label_ = isWhite ? rgb(0, 0, 0) : game.theme.GC_hudtext;
  link_ = isWhite ? palette::accent[2] : rgb(255, 255, 255);

  const float top = game.top() + game.topInset;
  addText("version", 160, top + 10, label_, 12);
  addLink("version", game.setting("version"), game.setting("storeAddress"), 160, top + 24, link_);
  addThemes(top + 44);
  addRestore(146 + game.topInset * 0.6f);
  addLinks(194 + game.topInset * 0.4f);

  const float bottom = game.bottom() - (game.hasNotch ? game.bottomInset : 0);
  shell::RunningGlobals& run = game.run;
  const Color mysticTint = rgb(255, 176, 18), saveTint = rgb(255, 204, 0);
  auto mystic = std::make_shared<Switch>();
  *mystic = addSwitch("halloween", "settings.mystic", bottom - 128, [this, mystic, mysticTint] {
    game.run.halloweenstatus = !game.run.halloweenstatus;
    show(*mystic, game.run.halloweenstatus, mysticTint);
  });
  show(*mystic, run.halloweenstatus, mysticTint);
  auto save = std::make_shared<Switch>();
  *save = addSwitch("savesettings", "settings.save", bottom - 96, [this, save, saveTint] {
    game.run.savesettings = !game.run.savesettings;
    show(*save, game.run.savesettings, saveTint);
    shell::saveSettings(game);
  });
  show(*save, run.savesettings, saveTint);

  addText("SOUND SETTINGS", 160, bottom - 64, label_, 12);
  addSpeaker("voice", "images/quillmere/lautsprecher2.png", 80, game.voiceFXOn);
  addSpeaker("music", "images/quillmere/lautsprecher.png", 160, game.musicOn);
  addSpeaker("soundfx", "images/quillmere/lautsprecher3.png", 240, game.soundFXOn);
}

void SettingsScreen::closing() {
  if (game.run.halloweenstatus != wasMystic_) game.run.soundmodechangedetected = true;
  shell::saveSettings(game);
}

Ref<engine::Text> SettingsScreen::addText(const std::string& text, float x, float y, Color color, float size,
                                          float room) {
  auto node = view->text(text, {.size = size, .color = color});
  node->moveTo(x, y);
  if (node->width() > room) node->setScale(room / node->width());
  return node;
}

void SettingsScreen::addLink(const std::string& name, const std::string& text, const std::string& address, float x,
                             float y, Color color) {
  makeButton(addText(text, x, y, color), name, [this, address] { game.engine.device->openAddress(address); },
             linkPress);
}

void SettingsScreen::addThemes(float y) {
  auto addLine = [&](float lineY) {
    view->rectangle(game.right() - game.left(), 1, game.theme.GC_hudtext)->moveTo(160, lineY);
  };
  addText(game.text("settings.theme"), 160, y, palette::accent[8], 13);
  addLine(y + 9);
  selector_ = view->image("images/ordvane/theme_selector.png", 64, 64);
  selector_->setScale(0.65f);
  const Color swatches[] = {rgb(75, 72, 77), rgb(255, 255, 255), rgb(0, 0, 0), rgb(40, 25, 90), rgb(60, 66, 0)};
  for (int i = 0; i < 5; ++i) {
    auto button = view->sprite({"images/ordvane/theme_buttons.png", 64, 64},
                               {{"tbtn" + std::to_string(i + 1), engine::frameRange(2 * i + 1, 2), 1000, 1}});
    button->setScale(0.58f);
    button->moveTo(160 + (i - 2) * 46, y + 33);
    button->fill = swatches[i];
    makeButton(button, "themebutton" + std::to_string(i + 1), [this, i] {
      shell::applyTheme(game, i + 1);
      changethemebuttons(i + 1);
    }, {.closeLock = PressOptions::CloseLock::never, .actsOnlyWhileOpen = true,
        .click = PressOptions::Click::onPress});
    themes_[i] = button;
  }
  addText(game.text("settings.themeHint"), 160, y + 60, palette::accent[8], 11);
  addLine(y + 69);
  changethemebuttons(game.run.currenttheme);
}

void SettingsScreen::changethemebuttons(int theme) {
  if (theme < 1 || theme > 5) theme = 1;
  for (int i = 0; i < 5; ++i) themes_[i]->setFrame(i + 1 == theme ? 2 : 1);
  selector_->moveTo(themes_[theme - 1]->x, themes_[theme - 1]->y);
}

void SettingsScreen::addRestore(float y) {
  addText(game.text("settings.restoreLabel"), 160, y - 22, label_, 12);
  auto button = view->group();
  button->moveTo(160, y);
  auto plate = button->image("images/quillmere/modebutton.png", 128, 30);
  plate->fill = rgb(255, 204, 0);
  auto label = button->text(game.text("settings.restore"), {.size = 18, .color = {0, 0, 0}});
  if (label->width() > 110) label->setScale(110 / label->width());
  makeButton(button, "restore", [this] {
    if (game.shop) game.shop->restoreFromSettings();
  }, {.actsOnlyWhileOpen = true, .click = PressOptions::Click::onPress, .leavingCancels = false});
}

void SettingsScreen::addLinks(float y) {
  const std::string mail = game.setting("supportMail");
  addText("support & feedback", 160, y, label_, 12);
  addLink("mail", mail, "mailto:" + mail, 160, y + 14, link_);
  addText("visit the official game website", 160, y + 34, label_, 12);
  addLink("website", game.setting("webAddress"), game.setting("webAddress"), 160, y + 48, palette::accent[4]);
  addText("(upcoming features info, help, press material & more!)", 160, y + 61, label_, 10);
  addText("follow our development blog", 160, y + 80, label_, 12);
  addLink("blog", game.setting("blogAddress"), game.setting("blogAddress"), 160, y + 94, link_);
  for (auto [name, x, color] : {std::tuple{"twitter", 109.f, palette::accent[5]},
                                std::tuple{"facebook", 211.f, palette::accent[6]}}) {
    addText("follow us on", x, y + 114, label_, 12);
    addLink(name, name, game.setting(std::string(name) + "Address"), x, y + 128, color);
  }
}

SettingsScreen::Switch SettingsScreen::addSwitch(const std::string& name, const std::string& key, float y,
                                                 engine::Callback action) {
  constexpr float labelEnd = 192;
  auto label = addText(game.text(key), labelEnd, y, label_, 14, 180);
  label->anchorX = 1;
  auto control = view->group();
  control->moveTo(labelEnd + 40, y);
  Switch made{control->image("images/quillmere/modebutton.png", 64, 28), control->text("", {.size = 16})};
  makeButton(control, name, [this, action = std::move(action)] {
    action();
    reopenLater(200);
  }, {.actsOnlyWhileOpen = true, .click = PressOptions::Click::onPress, .leavingCancels = false});
  return made;
}

void SettingsScreen::show(const Switch& control, bool on, Color tint) {
  control.text->setText(on ? "On" : "Off");
  control.text->fill = on ? Color{} : Color{0.2f, 0.2f, 0.3f};
  control.plate->fill = on ? tint : game.run.currenttheme == 2 ? Color{0, 0, 0} : game.theme.GC_hudtext;
}

void SettingsScreen::addSpeaker(const std::string& name, const std::string& file, float x, bool& value) {
  auto speaker = view->image(file, 42, 42);
  speaker->moveTo(x, game.bottom() - (game.hasNotch ? game.bottomInset : 0) - 25);
  showSpeaker(speaker, value);
  bool isMusic = name == "music";
  makeButton(speaker, name, [this, speaker, isMusic, &value] {
    value = !value;
    showSpeaker(speaker, value);
    if (isMusic) musicSwitched();
    reopenLater(200);
  });
}

void SettingsScreen::showSpeaker(const Ref<Node>& speaker, bool on) {
  speaker->alpha = on ? 1 : 0.5f;
  speaker->fill = on ? palette::accent[7] : game.theme.GC_notsolvedcolor;
}

void SettingsScreen::musicSwitched() {
  engine::Audio& audio = *game.engine.audio;
  if (game.musicOn) {
    audio.fade(shell::menuMusicChannel, 150, 1);
    return;
  }
  for (int channel : {shell::menuMusicChannel, shell::levelMusicChannel, shell::endMusicChannel}) {
    audio.fade(channel, 150, 0);
  }
}

}  // namespace options
