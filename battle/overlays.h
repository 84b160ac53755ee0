// What the battle opens over itself. The menus make these windows; they lie in the battle's view and run on
// its scene's time, which a pause does not stop.
#pragma once

#include <functional>
#include <memory>

namespace battle {

class Battle;

enum class Result { won, failed };

// Ends with its battle, whatever is open then, and leaves nothing.
class Overlays {
 public:
  virtual ~Overlays() = default;
  // Scores and saves the result and takes over: its buttons leave the battle.
  virtual void showMissionEndScreen(Result result) = 0;
  // The game may end before that window opens: scores and saves the result now, once only.
  virtual void keepResult(Result) {}
  // These call Battle::pausegame when they open and Battle::resumegame when they close.
  virtual void handleThePauseScreen() = 0;
  virtual void handleTheTutorialScreen() = 0;
  // The battle is paused already; closing resumes it. The "equip" button and the pictures hand their taps to
  // BonusSlot::tap, which answers through this interface.
  virtual void showBWwindow() = 0;
  virtual void deleteBWwindow() = 0;
};

using OverlaysFactory = std::function<std::unique_ptr<Overlays>(Battle&)>;

}  // namespace battle
