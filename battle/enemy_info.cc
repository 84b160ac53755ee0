/*
 * Turns an enemy's kind into a name and into the picture sequences it plays. Names come from a
 * constant table keyed by star system and world, with rules for bosses placed before the lookup.
 * Sequence names are built by one function, which the list of sequences uses too, so that both
 * match by spelling. Apart from that list, which is built once and then shared, nothing here keeps
 * state.
 */
#include "battle/enemy_info.h"

#include <algorithm>
#include <map>
#include <utility>

namespace battle {
namespace {

using System = std::pair<int, int>;  // star system, world

// Kinds 1 to 15 by world; a short list ends with the name of all that follow.
const std::map<System, std::vector<const char*>> names = {
    {{1, 1}, {"Tutorial Creep"}},
    {{1, 2},
     {"Spinning Creep", "Creep Circle", "Creep Square", "Delta Creep", "Sprinter Creep", "Strange Creep",
      "Strange Creep", "Creep Block", "Strange Creep"}},
    {{1, 3},
     {"Spinning Creep", "Creep Circle", "Creep Square", "Delta Creep", "Creep Squares", "Creep Rings",
      "TicToc Creep", "Creep Block", "Ghost Creep", "Strange Creep"}},
    {{1, 4},
     {"Rust Mite", "Ring Creep", "Crate Creep", "Dart Creep", "Sand Runner", "Twin Rings", "Pendulum Creep",
      "Block Creep", "Dust Ghost", "Shell Creep", "Moth Creep", "Needle Creep", "Claw Creep", "Wheel Creep",
      "Star Creep"}},
    {{1, 5},
     {"Rock Mite", "Orbit Creep", "Cube Creep", "Chip Creep", "Gravel Runner", "Belt Ring", "Tumbler Creep",
      "Slab Creep", "Shadow Creep", "Crust Creep", "Moth Creep", "Drill Creep", "Clamp Creep", "Gear Creep",
      "Spark Creep"}},
    {{1, 6},
     {"Frost Mite", "Ice Ring", "Ice Cube", "Ice Splinter", "Slide Creep", "Twin Rings", "Swing Creep",
      "Floe Creep", "Fog Ghost", "Snow Beetle", "Frost Moth", "Icicle Creep", "Frost Claw", "Snow Wheel",
      "Crystal Creep"}},
    {{1, 7},
     {"Lava Mite", "Fire Ring", "Ash Cube", "Flame Dart", "Ember Runner", "Smoke Rings", "Bubble Creep",
      "Cinder Block", "Smoke Ghost", "Magma Beetle", "Ash Moth", "Spark Needle", "Fire Claw", "Fire Wheel",
      "Nova Creep"}},
    {{1, 8},
     {"Hull Mite", "Porthole Creep", "Cargo Creep", "Bolt Creep", "Deck Runner", "Pipe Creep",
      "Clockwork Creep", "Bulkhead Creep", "Stowaway Ghost", "Rivet Beetle", "Lamp Moth", "Antenna Creep",
      "Crane Creep", "Turbine Creep", "Beacon Creep"}},
    {{1, 9},
     {"Phantom Mite", "Halo Creep", "Coffin Creep", "Whisper Dart", "Night Runner", "Echo Rings",
      "Grandfather Clock", "Tomb Creep", "Ghost Creep", "Grave Beetle", "Death's-head Moth", "Bone Needle",
      "Cold Claw", "Madness Wheel", "Dead Star"}},
    {{1, 10},
     {"Gate Mite", "Rift Ring", "Void Cube", "Rift Dart", "Light Runner", "Fold Rings", "Time Creep",
      "Monolith Creep", "Mirror Ghost", "Portal Beetle", "Void Moth", "Ray Creep", "Rift Claw", "Gate Wheel",
      "Quasar Creep"}},
    {{2, 1},
     {"Kepler Mite", "Spore Ring", "Seed Creep", "Thorn Creep", "Grass Runner", "Pollen Rings", "Vine Creep",
      "Trunk Creep", "Mist Ghost", "Leaf Beetle", "Leaf Moth", "Sting Creep", "Root Claw", "Petal Wheel",
      "Bloom Creep"}},
    {{2, 2},
     {"Storm Mite", "Cyclone Creep", "Hail Creep", "Bolt Dart", "Gale Runner", "Thunder Rings", "Vane Creep",
      "Cloud Block", "Haze Ghost", "Thunder Beetle", "Storm Moth", "Rod Creep", "Wind Claw", "Squall Wheel",
      "Flash Creep"}},
    {{2, 3},
     {"Deep Mite", "Reef Ring", "Coral Creep", "Ray Fish Creep", "Current Runner", "Bubble Rings",
      "Anchor Creep", "Wreck Creep", "Jelly Ghost", "Pearl Crab", "Manta Creep", "Urchin Creep",
      "Lobster Creep", "Starfish Creep", "Abyss Star"}},
};

}  // namespace

// Bosses are settled before the table is read. Kind 16 is BOSS 1 in the tutorial and BOSS CREEP
// elsewhere, and kind 17 is BOSS 2 in both.
std::string enemyName(const shell::LevelIdentity& world, int kind) {
  if (kind > 16 || (kind == 16 && world.isTutorial())) return "BOSS " + std::to_string(kind - 15);
  if (kind == 16) return "BOSS CREEP";
  auto found = names.find({world.system, world.world});
  // A kind below 1 has to stop here: for 0 the index below would wrap around to a huge number.
  if (found == names.end() || kind < 1) return "Creep";
  // Kinds are counted from 1, the list from 0. World 2 of system 1 has nine names, so kind 12 is
  // cut to 9 and reads index 8, Strange Creep.
  return found->second[std::min<size_t>(kind, found->second.size()) - 1];
}

// Kinds above 16 share the sequences of 16, so kind 20 gives enemy16.
std::string enemySequence(int kind) { return "enemy" + std::to_string(std::clamp(kind, 1, 16)); }

const std::vector<engine::Sequence>& getEnemySequenceData() {
  // Filled on the first call only; later calls return the same list, so references to it stay
  // good.
  static const std::vector<engine::Sequence> sequences = [] {
    constexpr double timeuntilenemydeadanimfinished = 500;
    std::vector<engine::Sequence> all;
    for (int kind = 1; kind <= 16; ++kind) {
      const std::string name = enemySequence(kind);
      // A kind's frames start eight after those of the kind before: kind 1 walks with 1 to 4, kind
      // 2 with 9 to 12, kind 16 with 121 to 124.
      all.push_back({name, engine::frameRange(8 * kind - 7, 4), 300, 0});
      // Five frames that begin with the last walking one, 4 to 8 for kind 1, so the death takes
      // over from a picture of the walk.
      all.push_back(
          {name + " Death", engine::frameRange(8 * kind - 4, 5), timeuntilenemydeadanimfinished, 1});
    }
    return all;
  }();
  return sequences;
}

}  // namespace battle
