/*
 * Makes older versions of the main menu out of the present one, by handing it other rules and by
 * wrapping its building and closing. One version also paints the theme in colours of its own while
 * it is being built, then gives the player's theme number back. Another lays an unseen cover over
 * the finished menu, so that it can be looked at but not touched.
 */
#include "dormant/older_main_menus.h"

#include "shell/sound.h"

namespace dormant {

using menu::MenuRules;
using shell::Color;
using shell::rgb;
using shell::ThemeColors;
namespace palette = shell::palette;

namespace {

constexpr menu::LastPage soonWithRandom = {"older.soon", 0.35f, palette::accent[4], true, false, 48};

MenuRules rulesWithoutSystems() {
  return {.startY = 217.4f,
          .rateY = 273.9f,
          .modesY = 0,
          .creatorY = 0,
          .bottomRow = {1, 2, 3, 4, 5},
          .lastPages = {soonWithRandom, soonWithRandom},
          .older = {.hasNews = false,
                    .logoScale = 1.06f,  // as wide as the screen
                    .flags = "images/ordvane/languageflagsheet.png",
                    .shopSparkles = false,
                    .pages = 9,
                    .hasSystems = false,
                    .hasPointer = false}};
}

// Each row names a theme colour by member pointer, with its value for ordinary days and for the
// mystic look. A further colour needs only a row.
constexpr struct {
  Color ThemeColors::*color;
  Color plain, mystic;
} colours[] = {{&ThemeColors::GC_levelBG, rgb(22, 22, 23), rgb(15, 0, 32)},
               {&ThemeColors::GC_levelcolor, rgb(0, 122, 255), rgb(205, 54, 0)},
               {&ThemeColors::GC_hudtext, rgb(100, 102, 100), rgb(255, 151, 29)},
               {&ThemeColors::GC_startbtn, rgb(255, 204, 0), rgb(255, 198, 24)},
               {&ThemeColors::GC_ratebtn, rgb(255, 45, 85), rgb(186, 0, 247)},
               {&ThemeColors::GC_selmaintext, rgb(150, 150, 150), rgb(181, 53, 255)},
               {&ThemeColors::GC_notsolvedcolor, rgb(66, 63, 68), rgb(96, 58, 140)},
               {&ThemeColors::GC_topguinumber, rgb(255, 255, 255), rgb(255, 255, 255)},
               {&ThemeColors::GC_wavetimerbar_clickable, rgb(88, 86, 214), rgb(255, 155, 26)}};

}  // namespace

MenuWithoutSystems::MenuWithoutSystems(shell::Game& game, const std::string& name)
    : MainMenu(game, name, rulesWithoutSystems()) {}

void MenuWithoutSystems::build() {
  MainMenu::build();
  // Relies on applyColours() having run by now, since that is what puts the player's theme into
  // `chosenTheme_`.
  game.run.currenttheme = chosenTheme_;
}

// The player's theme counts again when the menu stands.
void MenuWithoutSystems::applyColours() {
  // Saves the player's theme and sets 1 in one step. It must not run twice before build() gives
  // the theme back, or the second call would save the 1.
  chosenTheme_ = std::exchange(game.run.currenttheme, 1);
  ThemeColors& theme = game.theme;
  const bool isMystic = game.run.halloweenstatus;
  for (const auto& row : colours) theme.*row.color = isMystic ? row.mystic : row.plain;
  // The mystic look borrows two path colours that the table does not set, so they are taken as the
  // theme has them at this moment.
  theme.GC_wavetimerpoint_val1 = isMystic ? theme.GC_innerPath : rgb(52, 51, 53);
  theme.GC_wacetpointBG = isMystic ? theme.GC_outerPath : rgb(38, 38, 38);
  // Has to follow the loop, which sets this colour.
  game.engine.stage->background = theme.GC_levelBG;
  game.ground->fill = {};
}

MenuRules rulesWithoutCreator() {
  MenuRules rules{
      .startY = 176.2f,
      .rateY = 228.7f,
      .modesY = 281.2f,
      .creatorY = 0,
      .bottomRow = {1, 2, 3, 4, 5},
      .older = {.hasNews = false, .hasPointer = false, .praisesKepler = false, .opensKeplerMaps = false}};
  // Only the first of the last pages gets another text; the rest of them keeps the defaults of
  // MenuRules.
  rules.lastPages[0].text = "map.keplerEnd";
  return rules;
}

void BareMenu::build() {
  MainMenu::build();
  game.sceneState.returnTo.clear();
  // Made after the menu, so that it lies above it. Its alpha of 0 would normally let touches
  // through, which is why it is made hit-testable, and its handler returns true to keep them from
  // the buttons below.
  auto cover = view->rectangle(game.width(), game.height());
  cover->moveTo(160, 240);
  cover->alpha = 0;
  cover->hitTestable = true;
  cover->onTouch = [](const engine::TouchEvent&) { return true; };
}

void BareMenu::closed() {
  game.engine.audio->stop(shell::endMusicChannel);
  MainMenu::closed();
}

}  // namespace dormant
