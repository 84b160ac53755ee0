// Keeps controls and the back key from acting while something else has the player's attention: a change of
// scenes, a pause, an action that takes a moment. It is open while nobody holds it.
#pragma once

#include <memory>

namespace shell {

class ButtonLock {
 public:
  // Holds the lock for as long as it lives.
  using Hold = std::shared_ptr<const void>;

  [[nodiscard]] Hold hold() const { return holders_; }
  bool isOpen() const { return holders_.use_count() == 1; }

 private:
  const std::shared_ptr<int> holders_ = std::make_shared<int>();
};

}  // namespace shell
