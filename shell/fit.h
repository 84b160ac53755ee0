// Texts that have to fit into their place, however long they are in the player's language.
#pragma once

#include "engine/display.h"

namespace shell {

// A line that is wider is made smaller.
void fitLine(const engine::Ref<engine::Text>& text, float width);
// Wrapped text in which a line would hold a lonely word: those of a paragraph become about equally long.
void balanceLines(const engine::Ref<engine::Text>& text);
// Wrapped text that is higher is set in smaller type, down to `smallest`, and only then made smaller as a
// whole. Its lines are balanced when they are centred.
void fitBox(const engine::Ref<engine::Text>& text, float height, float smallest = 8);

}  // namespace shell
