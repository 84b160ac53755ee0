// Music as data: chords, layers of patterns, and how they come and go.
#pragma once

#include <string>
#include <vector>

#include "sound/synth.h"
#include "sound/wave.h"

namespace sound {

struct Note {
  double start, length;  // in seconds
  double key;            // of the piano
  float strength;        // 0 to 1
  float light;           // 0 to 1: dark to bright
  std::uint32_t seed;    // another one for each note
};

// Plays one note into the loop; what sounds over the end goes on at the start.
using Instrument = void (*)(Wave& loop, const Note& note);

// Pads.
void warmPad(Wave&, const Note&);
void glassPad(Wave&, const Note&);
void choir(Wave&, const Note&);
// Plucked and struck.
void pluck(Wave&, const Note&);
void softKeys(Wave&, const Note&);
void bell(Wave&, const Note&);
void musicBox(Wave&, const Note&);
// Bass and melody.
void roundBass(Wave&, const Note&);
void pulseBass(Wave&, const Note&);
void flute(Wave&, const Note&);
void glassHarp(Wave&, const Note&);
// Drums; the key does not matter.
void kick(Wave&, const Note&);
void brush(Wave&, const Note&);
void shaker(Wave&, const Note&);
void rim(Wave&, const Note&);
void clockTick(Wave&, const Note&);
void deepDrum(Wave&, const Note&);

// Where a layer stands: its lowest note, its side, and how much goes to the effects.
struct Place {
  int lowest = 48;
  float pan = 0, echo = 0, room = 0.2f, chorus = 0;
};

struct Layer {
  Instrument instrument;
  double heard;  // how loud its loudest part is, in LUFS

  // One character a step, spaces and | are for the eye only; the pattern repeats.
  //   .  rest     -  the note before goes on     *  the whole chord     x  a drum
  //   0  the chord's bass     1 to 9  the chord's notes upwards from `lowest`
  // Or with lengths in steps, then also with notes of a melody: "*:16 .:4 A4:6 Bb4:6".
  std::string pattern;
  // Loudness in each section, 0 (silent) to 9.
  std::string sections;
  Place place = {};
};

struct Track {
  std::string name;
  std::string file;
  double beatsPerMinute;
  int stepsPerBeat, beatsPerBar;
  int barsPerSection;
  // One chord a bar, like "Am9" or "F/A"; "%" repeats the one before.
  std::string chords;
  std::vector<Layer> layers;
  double heard;  // loudness in LUFS
  double echoBeats = 0.75;
  float echoFeedback = 0.45f;
  double roomTime = 3.5;
  float swing = 0;  // how late every second step comes, in steps
};

Wave play(const Track& track);

extern const std::vector<Track> tracks;

}  // namespace sound
