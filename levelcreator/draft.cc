/*
 * Moves the level under construction between memory, an autosave and the numbered slots. `saved_`
 * and `taken_` are copies to compare it with: they tell whether it still has to be written and
 * whether replacing it would lose anything.
 */
#include "levelcreator/draft.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace levelcreator {
namespace {

std::string slotFile(int slot) { return "slot_" + std::to_string(slot) + "_level.json"; }

// A file that holds no level is kept aside: the next one would overwrite it.
std::optional<PlayerLevel> load(engine::Files& files, const std::string& file) {
  const auto json = files.load(file);
  if (!json) return {};
  auto level = readLevel(*json);
  if (!level) files.keepAside(file);
  return level;
}

}  // namespace

void Draft::startNew() {
  level = {};
  actualwaveindex = 1;
}

bool Draft::save() {
  finish(level);
  return write();
}

bool Draft::write() {
  if (!files_.save(autosaveFile, writeLevel(level))) return false;
  // Only after a successful write, so that a failed one leaves the level unsaved and `open` tries
  // again.
  saved_ = level;
  return true;
}

void Draft::open() {
  if (!isSaved()) save();
  // Settings without waves do not count as a level: a stored autosave replaces them.
  if (hasLevel()) return;
  if (auto stored = load(files_, autosaveFile)) level = saved_ = *std::move(stored);
}

bool Draft::isFilled(int slot) const { return load(files_, slotFile(slot)).has_value(); }

bool Draft::saveTo(int slot) {
  finish(level);
  return files_.save(slotFile(slot), writeLevel(level));
}

bool Draft::loadFrom(int slot) {
  auto stored = load(files_, slotFile(slot));
  if (!stored) return false;
  finish(*stored);
  take(*std::move(stored));
  return true;
}

void Draft::take(PlayerLevel other) {
  level = taken_ = std::move(other);
  write();
}

bool Draft::isKept() const {
  if (!hasLevel() || level == taken_) return true;
  for (int slot = 1; slot <= slots; ++slot) {
    // An empty slot equals no level.
    if (load(files_, slotFile(slot)) == level) return true;
  }
  return false;
}

// Made at first use.
Draft& draftOf(shell::Game& game) {
  auto& draft = game.run.levelDraft;
  if (!draft) draft = std::make_shared<Draft>(*game.engine.files);
  return *draft;
}

}  // namespace levelcreator
