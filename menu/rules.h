// What an edition of the main menu shows, and where. The defaults are today's.
#pragma once

#include <string>

#include "shell/game.h"

namespace menu {

// The campaign map's last page, which holds no colonies.
struct LastPage {
  const char* text;  // its key
  float textY;       // share of the screen's height
  shell::Color color;
  bool hasRandom, hasEndless;
  float randomY = 26;  // of its button, below the page's middle
};

struct MenuRules {
  // Title screen. A button without a place does not exist.
  float startY = 168, rateY = 213, modesY = 252.5f, creatorY = 292;
  // From left to right: 1 game services, 2 share mail, 3 web page, 4 shop, 5 more games.
  int bottomRow[5] = {1, 2, 4, 3, 5};

  LastPage lastPages[2] = {{"map.solEnd", 0.35f, shell::palette::accent[4], true, true},
                           {"map.keplerEnd", 0.45f, shell::palette::kepler, false, false}};

  // What only older editions change.
  struct {
    bool hasNews = true;
    float logoScale = 1;
    bool comesAlive = true;       // the main buttons begin small and grow when the menu is shown
    const char* flags = nullptr;  // a sheet that shows the language in place of its name
    bool shopSparkles = true;

    int pages = 0;  // of the campaign map; 0: one for each world of the star system, and the last one
    bool hasSystems = true, hasPointer = true;
    bool praisesKepler = true;    // its new weapons, while it is locked
    bool opensKeplerMaps = true;  // for casual play too, once the star system is open
  } older;
};

}  // namespace menu
