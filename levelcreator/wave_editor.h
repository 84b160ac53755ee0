/*
 * Joins the grid of rows, the windows that change a row, the counters and the buttons into one
 * page. They work on the draft reached through Page, so apart from the clipboards no level data is
 * kept here. The rows and windows exist from addContent until closed, and the methods that use
 * them rely on that.
 */
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "levelcreator/page.h"
#include "levelcreator/wave_popups.h"
#include "levelcreator/wave_rows.h"
#include "modes/path_preview.h"

namespace levelcreator {

// Step 4: the waves, one at a time.
class WaveEditor : public Page {
 public:
  WaveEditor(shell::Game& game, std::shared_ptr<modes::MapPaths> paths)
      : Page(game, scenes::waves, scenes::settings), paths_(std::move(paths)) {}

 protected:
  void addContent() override;
  void opened() override;
  void closed() override;
  void leave() override { saveAndGoOn(scenes::settings); }

 private:
  void prepareLevel();
  void addCounters(float top, float pitch);
  void addActions(float top, float pitch);
  void showCounters();
  void saveAndGoOn(const char* scene);

  // Called by the windows when they open and close. The counters must have been built by then, as
  // counterSheet_ is set in addCounters.
  void cover(bool isCovered) override { counterSheet_->visible = backArrow->visible = !isCovered; }

  // Each of them moves by one when `by` is 1.
  bool changeWaveCount(int by);
  bool changeShownWave(int by);
  bool changeEnemyCount(int by);
  bool changePortal(int by);
  bool changeWaveTime(int by);

  // The first four members describe a button; without conditions it can be pressed at any time and
  // shows no copy. addAction fills in plate and text.
  struct Action {
    const char *name, *caption, *sound;
    engine::Callback act;
    std::function<bool()> isPossible = [] { return true; };
    std::function<bool()> hasCopied = [] { return false; };  // it shows
    Ref<engine::Image> plate = {};
    Ref<engine::Text> text = {};
  };
  void addAction(float x, float y, float height, Action action);
  void showActions();
  void copyValue();
  void pasteValue();
  bool canPasteValue() const;
  void pasteWave();
  void clearWave();
  void replaceWave(const PlayerLevelWave& wave);

  std::shared_ptr<modes::MapPaths> paths_;
  // Declared before popups_, which refers to it: members are destroyed in reverse order.
  std::unique_ptr<WaveRows> rows_;
  std::unique_ptr<WavePopups> popups_;
  Ref<Group> counterSheet_;  // what a window lies over
  std::vector<Ref<engine::Text>> counters_;
  std::vector<Action> actions_;

  // Both are empty whenever the editor is shown.
  struct CopiedValue {
    // The column is kept so that canPasteValue can compare it with the chosen cell's.
    int column, value;
  };
  std::optional<CopiedValue> copiedValue_;
  std::optional<PlayerLevelWave> copiedWave_;
};

}  // namespace levelcreator
