// Where an error came from, for the reports that the game sends.
#pragma once

#include <string>

namespace engine {

// The functions that led from the catcher that asks to the last throw, one a line, innermost first. Empty
// where the system cannot tell.
std::string lastThrowStack();

}  // namespace engine
