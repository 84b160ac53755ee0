// What opens over the planet map.
#pragma once

#include "shell/game.h"

namespace dormant {

using engine::Group;
using engine::Ref;

// Thanks for testing the unfinished game; `then` runs when the player has pressed the button.
void thankForTesting(shell::Game& game, const Ref<engine::Timeline>& time, engine::Callback then);
// The end of the test, with ways to the makers; a new one takes the place of an older one.
void showEndPoster(shell::Game& game, const Ref<Group>& view);
// How the planet map works; any touch closes it.
void showHelpSheet(shell::Game& game, const Ref<Group>& view);
void tellNoAccess(shell::Game& game);

}  // namespace dormant
