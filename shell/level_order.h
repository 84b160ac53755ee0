// What is to be played. A menu makes an order and hands it to Game::play; the card, the battle and the result
// get the same one.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "progress/universe.h"
#include "shell/palette.h"
#include "shell/scene_names.h"

namespace battle {
struct Level;
}

namespace shell {

using progress::LevelIdentity;
// What is no campaign level, as files and looks know it. Downloaded levels count as random ones.
inline constexpr LevelIdentity randomLevel = {99, 99, 99, 99}, endlessTestLevel = {999, 999, 999, 999};

enum class Mode { campaign, random, endlessTest, creatorMap, casual };

struct LevelOrder {
  std::string battle = scene::battle;  // the kind of battle, which bears the name of its scene
  Mode mode = Mode::campaign;
  LevelIdentity level;         // in the campaign, or the map chosen for casual play
  int map = 1;                 // that map's number
  int money = 20;              // rings at the start of casual play
  bool endless = false;        // endless waves in casual play
  std::optional<Color> color;  // of the card; else the theme's
  // A retry plays this very level, whatever was drawn for it.
  std::shared_ptr<const battle::Level> again;
};

// What the intro card tells, in the player's language.
struct CardSubject {
  std::string title, text;
  std::string number;  // large; empty: none
  Color color;         // of the number
  Color titleColor;
  struct Picture {
    std::string file;  // a particle design when it ends with ".json"
    float width = 200, height = 200;
    std::optional<Color> tint, light;  // light: behind it, else in the number's colour
    bool inPortal = false;             // of Sol's last world
  } picture;
};

// The way to a kind of battle: the names of its scenes, and what its card tells.
struct BattleWay {
  std::string card = scene::card, hop = scene::hop;
  std::string returnTo = scene::mainMenu;  // where the back key leads from the card
  std::function<CardSubject(const LevelOrder&)> subject;
  // After these the campaign's map opens on its last page, where they were started.
  std::vector<Mode> startedOnLastPage = {Mode::random};
};
using BattleWays = std::map<std::string, BattleWay>;  // by the name of the battle's scene

}  // namespace shell
