/*
 * Lets the player choose an upgrade level for each allowed weapon type and then start the shown
 * wave. A row of eight pictures stands for each type; a touch writes the level into the draft's
 * `weapon_strength` and moves the mark.
 */
#include "levelcreator/strength_screen.h"

#include <algorithm>

#include "levelcreator/own_battle.h"
#include "shell/fit.h"
#include "shell/theme.h"

namespace levelcreator {

constexpr int upgradeLevels = 8;

void StrengthScreen::addContent() {
  const auto addText = [this](const char* key, float y, float room) {
    auto text = sheet->text(game.text(key),
                            {.size = 14, .color = shell::plainTextColor(game), .width = width() - 24});
    shell::fitBox(text, room);
    text->anchorY = 0;
    text->moveTo(0, y);
  };
  addText("lc.strength.info", 0.12f * height(), 0.21f * height());
  addText("lc.strength.choose", 0.35f * height(), 0.07f * height());

  const int allowed = draft().level.allowedweapons, types = allowed < 6 ? allowed : campaign::weaponTypes;
  // Up to five types get the full 0.08 of the height; with more, rows shrink so that together they
  // fill 0.43 and stay above the button.
  const float rowHeight = std::min(0.08f, 0.43f / types) * height();
  for (int type = 1; type <= types; ++type) {
    addWeapon(type, 0.435f * height() + rowHeight * (type - 0.5f), rowHeight);
  }

  auto start = sheet->group();
  start->moveTo(0, 0.99f * height() - 20);
  start->image("images/ordvane/endlessbutton.png", 140, 40)->fill = engine::rgb(219, 80, 235);
  shell::fitLine(start->text(game.text("lc.strength.start"), {.size = 18}), 112);
  makeButton(start, "startwave", [this] { playShownWave(game); });
}

void StrengthScreen::addWeapon(int type, float y, float rowHeight) {
  constexpr float frame = 26, column = 32;
  // Centres eight columns: level 1 is at -112, level 8 at 112.
  const auto place = [](int level) { return column * (level - (upgradeLevels + 1) / 2.f); };
  // The buttons write through this reference. It must hold 1 to 8, or `at` in `show` throws.
  int& chosen = draft().weapon_strength[type - 1];
  auto selector = sheet->image("images/ordvane/creator_selector.png", 32, 32);
  selector->y = y;
  // Shared, because `show` is copied into the buttons while the list is still being filled; a
  // plain copy would miss later pictures.
  auto pictures = std::make_shared<std::vector<Ref<engine::Sprite>>>();
  // The strong weapons nearly cover the mark behind them.
  const auto show = [&chosen, selector, pictures, place] {
    selector->x = place(chosen);
    for (const auto& picture : *pictures) picture->alpha = 0.6f;
    pictures->at(chosen - 1)->alpha = 1;
  };
  // Level 1 uses frame 1, level 2 frame 10 and level 8 frame 70.
  for (int level = 1; level <= upgradeLevels; ++level) {
    auto weapon = sheet->group();
    weapon->moveTo(place(level), y);
    weapon->rectangle(column, rowHeight, {0, 0, 0, 0});
    // Each from the row of its level on the sheet.
    auto picture = weapon->sprite({"images/weapons" + std::to_string(type) + ".png", frame, frame},
                                  {{"upgrade", {level == 1 ? 1 : 10 * (level - 1)}}});
    picture->fill = shell::palette::weapon[type];
    pictures->push_back(picture);
    makeButton(weapon, "weapon", [&chosen, level, show] {
      chosen = level;
      show();
    });
  }
  // Only now, as the chosen picture must already be in the list.
  show();
}

}  // namespace levelcreator
