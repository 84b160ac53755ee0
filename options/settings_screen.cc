/*
 * Builds the settings screen in blocks from top to bottom and writes what is pressed straight into
 * game. A switch or speaker changes its value and then repaints itself, while a new theme clears
 * the sheet and runs addControls again. Settings are saved on entry, on closing and when the save
 * switch is pressed. The callbacks of the controls hold this, so the sheet must not outlive the
 * screen.
 */
#include "options/settings_screen.h"

#include "shell/fit.h"
#include "shell/settings.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace options {

namespace palette = shell::palette;

void SettingsScreen::addContent() {
  // Noted here and not in addControls, because chooseTheme runs that again and would overwrite the
  // state on entry.
  wasMystic_ = game.run.halloweenstatus;
  shell::saveSettings(game);
  addControls();
}

void SettingsScreen::addControls() {
  const bool isWhite = shell::isWhite(game);
  // Both colours must be set before the first control is added, since the helpers below read them.
  label_ = isWhite ? rgb(0, 0, 0) : game.theme.GC_selmaintext;
  link_ = isWhite ? palette::accent[2] : rgb(255, 255, 255);

  // Two blocks at the ends, and two between them that share what room is left.
  constexpr float themesEnd = 112, restoreHeight = 46, linksHeight = 142, switchesHeight = 144;
  // The fixed blocks take 444. A height of 480 leaves 36, so each gap is 12: restore starts at
  // 124, the links at 182 and end at 324, and the switches start at 336.
  const float gap = (height() - themesEnd - restoreHeight - linksHeight - switchesHeight) / 3;
  addLine(game.text("settings.version"), 0, 10, label_, 12);
  addLink("version", game.setting("version"), game.setting("storeAddress"), 0, 24, link_);
  addThemes(44);
  addRestore(themesEnd + gap);
  const float linksTop = themesEnd + restoreHeight + 2 * gap, switchesTop = height() - switchesHeight;
  constexpr float margin = 4;
  // The panels are added before the links and switches so that they lie behind them. This one
  // reaches 4 beyond its block on both sides; the next starts 4 early and therefore ends 4 above
  // the bottom.
  addPanel(linksTop - margin, linksHeight + 2 * margin, game.theme.GC_notsolvedcolor);
  addPanel(switchesTop - margin, switchesHeight, game.theme.GC_notsolvedcolor);
  addLinks(linksTop);
  addSwitches(switchesTop);
}

void SettingsScreen::addSwitches(float y) {
  shell::RunningGlobals& run = game.run;
  const Color mysticTint = rgb(255, 176, 18), saveTint = rgb(255, 204, 0);
  // The callback needs the Switch that addSwitch returns only afterwards. So it captures a shared
  // pointer that is filled on return, before anything can be pressed.
  auto mystic = std::make_shared<Switch>();
  *mystic = addSwitch("halloween", "settings.mystic", y + 16, [this, mystic, mysticTint] {
    game.run.halloweenstatus = !game.run.halloweenstatus;
    show(*mystic, game.run.halloweenstatus, mysticTint);
  });
  show(*mystic, run.halloweenstatus, mysticTint);
  auto save = std::make_shared<Switch>();
  *save = addSwitch("savesettings", "settings.save", y + 48, [this, save, saveTint] {
    game.run.savesettings = !game.run.savesettings;
    show(*save, game.run.savesettings, saveTint);
    // Runs after the flag has changed, so that saveSettings finds the new value, also when saving
    // was just turned off.
    shell::saveSettings(game);
  });
  show(*save, run.savesettings, saveTint);

  addLine(game.text("settings.sounds"), 0, y + 80, label_, 12);
  addSpeaker("voice", "images/quillmere/lautsprecher2.png", -80, y + 118, game.voiceFXOn);
  addSpeaker("music", "images/quillmere/lautsprecher.png", 0, y + 118, game.musicOn);
  addSpeaker("soundfx", "images/quillmere/lautsprecher3.png", 80, y + 118, game.soundFXOn);
}

void SettingsScreen::closing() {
  // Compared with the state on entry: switching mystic mode on and off again within one visit
  // counts as no change.
  if (game.run.halloweenstatus != wasMystic_) game.run.soundmodechangedetected = true;
  shell::saveSettings(game);
}

void SettingsScreen::addLink(const std::string& name, const std::string& text, const std::string& address,
                             float x, float y, Color color) {
  makeButton(
      addLine(text, x, y, color, 14), name, [this, address] { game.engine.device->openAddress(address); },
      linkPress);
}

void SettingsScreen::addThemes(float y) {
  auto addRule = [&](float ruleY) {
    sheet->image("images/quillmere/line.png", width(), 1.2f)->fill = game.theme.GC_hudtext;
    // The new line is the last child of the sheet, so this must follow directly, before anything
    // else is added.
    sheet->children().back()->y = ruleY;
  };
  constexpr float beside = 244;  // the back button reaches down here
  addLine(game.text("settings.theme"), 0, y, palette::accent[8], 13, beside);
  addRule(y + 10);
  const float buttonY = y + 33;
  // Places the five themes around the middle: index 0 at -92, 2 at 0 and 4 at 92.
  auto xOf = [](int i) { return (i - 2) * 46.f; };
  for (int i = 0; i < 5; ++i) {  // sockets keep dark themes visible
    auto socket = sheet->image("images/ordvane/chooselanguage.png", 41, 41);
    socket->moveTo(xOf(i), buttonY);
    socket->fill = game.theme.GC_notsolvedcolor;
  }
  // Themes count from 1, places from 0: theme 4 marks place 3. A value outside 1 to 5, such as 0
  // or 9, marks the first place and cannot run past the row.
  const int theme = game.run.currenttheme, chosen = theme >= 1 && theme <= 5 ? theme - 1 : 0;
  auto selector = sheet->image("images/ordvane/theme_selector.png", 64, 64);
  selector->setScale(0.65f);
  selector->moveTo(xOf(chosen), buttonY);
  const Color swatches[] = {rgb(75, 72, 77), rgb(255, 255, 255), rgb(0, 0, 0), rgb(40, 25, 90),
                            rgb(60, 66, 0)};
  for (int i = 0; i < 5; ++i) {
    // Each theme has two neighbouring frames in the picture: the first theme starts at frame 1,
    // the second at 3, the fifth at 9. Within its pair, frame 2 shows the chosen state.
    auto button =
        sheet->sprite({"images/ordvane/theme_buttons.png", 64, 64},
                      {{"tbtn" + std::to_string(i + 1), engine::frameRange(2 * i + 1, 2), 1000, 1}});
    button->setScale(0.58f);
    button->moveTo(xOf(i), buttonY);
    button->fill = swatches[i];
    button->setFrame(i == chosen ? 2 : 1);
    makeButton(button, "themebutton" + std::to_string(i + 1), [this, i] { chooseTheme(i + 1); },
               {.closeLock = PressOptions::CloseLock::never,
                .actsOnlyWhileOpen = true,
                .click = PressOptions::Click::onPress});
  }
  addLine(game.text("settings.themeHint"), 0, y + 59, palette::accent[8], 11);
  addRule(y + 68);
}

// The controls are built anew: those of a dark theme could not be read on white. Mystic mode keeps its own
// colours and shows the theme when it ends.
void SettingsScreen::chooseTheme(int theme) {
  // The order matters: the mystic palette goes over the theme, and the old controls are gone
  // before addControls reads the resulting colours. Without the clearing, the new controls would
  // lie on top of the old ones.
  shell::applyTheme(game, theme);
  if (game.run.halloweenstatus) shell::applyMysticPalette(game);
  sheet->removeChildren();
  addControls();
}

void SettingsScreen::addRestore(float y) {
  addLine(game.text("settings.restoreLabel"), 0, y + 6, label_, 12);
  auto button = sheet->group();
  button->moveTo(0, y + 30);
  button->image("images/quillmere/modebutton.png", 128, 30)->fill = rgb(255, 204, 0);
  // A width of 102 on a plate of 128 leaves 13 free at each end, however long the translated word
  // is.
  shell::fitLine(button->text(game.text("settings.restore"), {.size = 18, .color = {0, 0, 0}}), 102);
  makeButton(button, "restore",
             [this] {
               if (game.shop) game.shop->restoreFromSettings();
             },
             {.closeLock = PressOptions::CloseLock::never,
              .actsOnlyWhileOpen = true,
              .click = PressOptions::Click::onPress,
              .leavingCancels = false});
}

void SettingsScreen::addLinks(float y) {
  const std::string mail = game.setting("supportMail");
  addLine(game.text("settings.support"), 0, y + 6, label_, 12);
  addLink("mail", mail, "mailto:" + mail, 0, y + 20, link_);
  addLine(game.text("settings.website"), 0, y + 42, label_, 12);
  addLink("website", game.setting("webAddress"), game.setting("webAddress"), 0, y + 56, palette::accent[4]);
  addLine(game.text("settings.websiteInfo"), 0, y + 69, label_, 10);
  addLine(game.text("settings.blog"), 0, y + 88, label_, 12);
  addLink("blog", game.setting("blogAddress"), game.setting("blogAddress"), 0, y + 102, link_);
  // The name is the shown text, the button's name and the start of the setting's key: "facebook"
  // reads facebookAddress.
  for (auto [name, x, color] :
       {std::tuple{"twitter", -52.f, palette::accent[5]}, std::tuple{"facebook", 52.f, palette::accent[6]}}) {
    addLine(game.text("settings.followUs"), x, y + 122, label_, 12);
    addLink(name, name, game.setting(std::string(name) + "Address"), x, y + 136, color);
  }
}

SettingsScreen::Switch SettingsScreen::addSwitch(const std::string& name, const std::string& key, float y,
                                                 engine::Callback action) {
  constexpr float labelEnd = 32;
  auto label = addLine(game.text(key), labelEnd, y, label_, 14, 180);
  // The label ends at x 32 and grows to the left, so labels of different length line up at the
  // switch. The plate is 64 wide around 72 and starts at 40, 8 further on.
  label->anchorX = 1;
  auto control = sheet->group();
  control->moveTo(labelEnd + 40, y);
  Switch made{control->image("images/quillmere/modebutton.png", 64, 28), control->text("", {.size = 16})};
  makeButton(control, name,
             [this, action = std::move(action)] {
               // The action runs first, so the value and its display are up to date before buttons
               // open again 200 ms later. The theme buttons and restore need no reopening, as they
               // never close the lock.
               action();
               reopenLater(200);
             },
             {.actsOnlyWhileOpen = true, .click = PressOptions::Click::onPress, .leavingCancels = false});
  return made;
}

// Only paints; the caller changes the value first and passes the new one.
void SettingsScreen::show(const Switch& control, bool on, Color tint) {
  control.text->setText(game.text(on ? "settings.on" : "settings.off"));
  control.text->fill = on ? rgb(0, 0, 0) : rgb(255, 255, 255);
  control.plate->fill = on ? tint : game.theme.GC_notsolvedcolor;
}

void SettingsScreen::addSpeaker(const std::string& name, const std::string& file, float x, float y,
                                bool& value) {
  auto speaker = sheet->image(file, 42, 42);
  speaker->moveTo(x, y);
  showSpeaker(speaker, value);
  // Worked out now, since name is a reference that need not last until the press.
  const bool isMusic = name == "music";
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

// Called after musicOn was flipped, so it acts on the new state. Channels that are not playing are
// left alone.
void SettingsScreen::musicSwitched() {
  engine::Audio& audio = *game.engine.audio;
  auto fade = [&audio](int channel, float volume) {
    if (audio.isPlaying(channel)) audio.fade(channel, 150, volume);
  };
  if (game.musicOn) {
    // Nothing plays yet when the game was started without music.
    game.sounds->lookupmusic(game.record.position);
    fade(shell::menuMusicChannel, 1);
    return;
  }
  // The channels are turned down to 0 but not stopped here, so switching on again can raise the
  // menu music where it still plays.
  for (int channel : {shell::menuMusicChannel, shell::levelMusicChannel, shell::endMusicChannel})
    fade(channel, 0);
}

}  // namespace options
