// Makes one piece of music. Arguments: its name, the folder for the sounds.
#include <iostream>

#include "sound/score.h"

int main(int, char** arguments) {
  try {
    for (const sound::Track& track : sound::tracks) {
      if (track.name != arguments[1]) continue;
      sound::save(sound::play(track), arguments[2] + ("/" + track.file), sound::Ends::meet);
      return 0;
    }
    std::cerr << "No music of this name: " << arguments[1] << "\n";
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
  }
  return 1;
}
