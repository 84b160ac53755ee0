// What only older forms of the battle change, which `dormant/` plays. The defaults are today's values:
// without those forms this file goes, and with it every branch that asks `rules.older`.
#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "battle/field.h"
#include "campaign/weapons.h"

namespace battle {

struct OlderRules {
  struct Enemies {
    int lastResistance = campaign::weaponTypes;  // later types harm everybody
    int lastBossLight = 25;                      // later bosses share one
    float spin = 300, quickSpin = 0;             // degrees a frame: spin / speed + quickSpin * speed
    bool hidesBeside = true;                     // nobody is a target beside the screen
    bool bodiesStay = false;                     // where they died, on a stain that does not fade
  } enemy;

  struct Weapons {
    int lastColored = campaign::weaponTypes;  // later types leave clouds, names, marks and slots as they are
    int lastColoredDust = campaign::weaponTypes;
    bool isTinted = true, hasOwnPlatform = false;  // hasOwnPlatform: each type but the first
    float scale = 0.8f;
    std::optional<float> rocketReach;      // else by level
    bool rocketsKeepTarget = false;        // else a launcher chooses anew for each rocket
    std::vector<engine::Color> slowRings;  // their colours on the first levels; later ones have today's
    bool slowRingsGrow = true;             // in what they do to enemies
    std::vector<ColorPair> gatlingHits;  // what a hit begins and ends with on the first levels; then as today
    bool turnsWhenOrdered = false;       // an order to attack does not turn it at once
    float laserFlash = 0.6f;             // the light at its barrel, across the beam
    int gatlingFlash = 0;                // the level whose flash a gatling gun always has; 0: its own
    // A click when touched, a voice after an upgrade, nothing after a sale, no slow ring's first pulse.
    bool isPlainlyHeard = false;
    std::vector<int> toolFrames = {1, 2, 3, 4};  // over an upgrade
    double toolTime = 400;
  } weapon;

  struct Bomb {
    bool hitsNewcomers = false;  // enemies that still fade in
    // Panel and target act on the press, and there are no voices, no light and no vibration. Ten frames: to
    // cancel, a turning one to choose it, off.
    std::string plainStatus;
    bool isPlain() const { return !plainStatus.empty(); }
  } bomb;

  struct Bonus {
    // None: the fifth weapon stands in its slot at first. Else what this draws, and a tap on it opens the
    // selector.
    std::function<void(engine::Group& slot)> drawEmptySlot;
    bool appearsLate = true;  // the button
    struct {
      bool isLeft = false;
      float beside = 2, above = 90, scale = 0.55f;  // from the screen's edge and from its lower end
    } button;
    bool speaks = true;                        // the refusal
    std::optional<std::string> language = {};  // of the refusals, else the game's
  } bonus;

  struct RingWave {
    bool startsAtItsPortal = true, isHeard = true, fades = true, glows = true;
  } ringWave;

  struct End {
    bool blowsUp = true;     // the reactor, else it stays
    bool explodes = true;    // a burst over it
    float ringAlpha = 0.4f;  // of the ring that grows from it
    bool roadsStay = false, hudStays = false, vibrates = true;
    bool menuMusic = false;     // after the result; a loss silences the battle's at once
    bool victimsBurst = false;  // in the ring of the lost reactor, and leave a body in place of a stain
    std::string won = "VO_savedColony", wonTutorial = "VO_goodjob";
    std::string lost = "VO_lostColony", lostTutorial = "reactorwasdestroyed";  // empty: silence
  } end;

  struct {  // the sheet, and the key of the text that tells how waves are called
    std::string picture = "images/tutorial_explanation.png", callsWaves = "tutorial.4";
  } help;

  float fingerOffset = 62;   // from the finger up to a dragged weapon
  bool markerStays = false;  // on the chosen creep while a weapon's window is open
  float stopLine = 80;       // above the bottom edge; nothing is built below it
  bool showsStopLine = true;
  std::optional<ColorPair> roads;  // else the theme's
  std::string reactorLight;        // particle design; empty: by world
  std::string reactorNumbers;      // sheet with the reactor's health from 20 down to 0; empty: a text
};

}  // namespace battle
