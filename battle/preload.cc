/*
 * Draws a battle's pictures once, one in each frame, so that their loading is spread out. The
 * constructor fills a queue, and frame() empties it from the back, so what is added last comes
 * first: particles, then weapons from the highest type down, then the list below from its end.
 */
#include "battle/preload.h"

#include "battle/weapon_actions.h"

namespace battle {

// Entries with a size are sheets of frames; those with a file alone are plain pictures, which
// frame() tells by the width.
Preload::Preload(const Battle& battle, const engine::Ref<engine::Group>& layer)
    : waiting_{{battle.level.enemySheet, 16, 16},
               {beamFile(battle), beamLength, beamWidth},
               {"images/firingeffects.png", 32, 32},
               {"images/smallbullets.png", 16, 16},
               {"images/ordvane/shockwaveexplosionsheet.png", 64, 64},
               {"images/ordvane/lightningsheet.png", 1, 38},
               {"images/electricHit.png", 16, 16},
               {"images/quillmere/splashs.png", 64, 64},
               {"images/ordvane/shockwave.png"},
               {"images/weaponwave.png"},
               {"images/reactorflash.png"},
               {"images/ordvane/gloweffect.png"},
               {"images/ringwavenext.png"},
               {battle.game.themedFile("images/rangecircle.png")}},
      pictures_(layer->group()) {
  for (int type = 1; type <= campaign::weaponTypes; ++type) {
    waiting_.push_back({"images/weapons" + std::to_string(type) + ".png", 26, 26});
  }
  for (const char* particle : {"blast", "shard", "smoke", "spark", "star"}) {
    waiting_.push_back({std::string("images/particles/") + particle + ".png"});
  }
}

void Preload::frame() {
  if (waiting_.empty()) return;
  const auto& [file, width, height] = waiting_.back();
  if (width > 0) {
    pictures_->sprite({file, width, height}, {{"first", {1}}})->moveTo(160, 240);
  } else {
    pictures_->image(file)->moveTo(160, 240);
  }
  // Last, because the names above refer into this entry.
  waiting_.pop_back();
}

}  // namespace battle
