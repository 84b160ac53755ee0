/*
 * Renders a track, given as text and numbers, into one seamless loop. The read functions turn its
 * chords into one entry a bar and its patterns into events counted in steps. Player walks through
 * the events of each layer, calls the layer's instrument for each key, brings the layer to its
 * loudness and place, and mixes it. Effects run around the loop, so their tails go on at the
 * start. Text that does not fit ends in an exception.
 */
#include "sound/score.h"

#include <iterator>
#include <map>
#include <sstream>
#include <stdexcept>

#include "sound/space.h"

namespace sound {
namespace {

// The name may have a sharp (#) or flat (b) after the letter; takes it off the front of the text.
int takePitch(std::string& text) {
  static const std::map<char, int> letters = {{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5},
                                              {'G', 7}, {'A', 9}, {'B', 11}};
  // An empty text is looked up as a space, which is no letter, so it ends in the same error.
  auto letter = letters.find(text.empty() ? ' ' : text[0]);
  if (letter == letters.end()) throw std::runtime_error("No note: " + text);
  const int sign = text.size() < 2 ? 0 : text[1] == '#' ? 1 : text[1] == 'b' ? -1 : 0;
  text.erase(0, sign ? 2 : 1);
  // Not brought into 0 to 11: Cb gives -1 and B# gives 12. Chords wrap it themselves; in a melody
  // it keeps Cb4 just below C4.
  return letter->second + sign;
}

std::vector<std::string> words(std::string text) {
  std::replace(text.begin(), text.end(), '|', ' ');
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

struct Chord {
  int bass = 0;
  std::vector<int> pitches;  // 0 to 11

  // The chord's notes, upwards from a key; number 1 is the first.
  int upwards(int number, int lowest) const {
    // Ends only if the chord has pitches and number is at least 1. For C, E and G from key 48,
    // numbers 1 to 4 give 48, 52, 55 and 60.
    for (int key = lowest;; ++key) {
      if (std::find(pitches.begin(), pitches.end(), key % 12) != pitches.end() && --number == 0) return key;
    }
  }
  // Every second note an octave higher: open, without notes that rub against each other.
  std::vector<int> spread(int lowest) const {
    // Not sorted: C, E and G from 48 become 48, 64, 55.
    std::vector<int> keys;
    for (int i = 1; i <= static_cast<int>(pitches.size()); ++i)
      keys.push_back(upwards(i, lowest) + (i % 2 ? 0 : 12));
    return keys;
  }
};

// Many layers play a chord's notes, in all octaves. So no two of them are neighbours on the piano, which
// would rub against each other: some chords leave their root to the bass.
Chord readChord(std::string text) {
  // Semitones above the root. In a new entry 11 and 0 would be neighbours too, across the octave.
  static const std::map<std::string, std::vector<int>> kinds = {
      {"", {0, 4, 7}},         {"m", {0, 3, 7}},           {"add9", {0, 2, 4, 7}},
      {"6", {0, 4, 7, 9}},     {"m6", {0, 3, 7, 9}},       {"7", {0, 4, 7, 10}},
      {"m7", {0, 3, 7, 10}},   {"maj7", {4, 7, 11}},       {"m11", {0, 3, 5, 7, 10}},
      {"maj9", {2, 4, 7, 11}}, {"7sus", {0, 5, 7, 10}},    {"9sus", {0, 2, 5, 7, 10}},
      {"7b9", {1, 4, 7, 10}},  {"maj7#11", {2, 4, 6, 11}}, {"m7b5", {0, 3, 6, 10}}};
  const std::string name = text;
  std::string bass;
  if (auto slash = text.find('/'); slash != std::string::npos) {
    bass = text.substr(slash + 1);
    text.resize(slash);
  }
  Chord chord;
  const int root = takePitch(text);
  auto kind = kinds.find(text);
  if (kind == kinds.end()) throw std::runtime_error("No chord: " + name);
  // The 12 keeps a root of -1 from giving a negative remainder. Bbmaj7 has the root 10 and gets 2,
  // 5 and 9.
  for (int interval : kind->second) chord.pitches.push_back((root + interval + 12) % 12);
  chord.bass = ((bass.empty() ? root : takePitch(bass)) + 12) % 12;
  return chord;
}

std::vector<Chord> readChords(const std::string& text) {
  std::vector<Chord> bars;
  for (const std::string& word : words(text)) {
    // A "%" in the first bar has nothing to repeat: the index wraps round to a huge number and at
    // throws.
    bars.push_back(word == "%" ? Chord(bars.at(bars.size() - 1)) : readChord(word));
  }
  return bars;
}

struct Event {
  int length = 0;  // in steps
  char sign = '.';
  int key = 0;  // of a melody
};

std::vector<Event> readLengths(const std::string& text) {
  std::vector<Event> events;
  for (std::string word : words(text)) {
    const auto colon = word.find(':');
    if (colon == std::string::npos) throw std::runtime_error("No length: " + word);
    // The length is read before takePitch shortens the word, which would shift the colon.
    Event event{std::stoi(word.substr(colon + 1)), word[0]};
    if (word[0] >= 'A' && word[0] <= 'G') {
      const int pitch = takePitch(word);
      event.sign = 'm';
      // C4 is key 60, and Bb4 is 10 + 12 * 5 = 70. The octave is a single digit.
      event.key = pitch + 12 * (word.at(0) - '0' + 1);
    }
    events.push_back(event);
  }
  return events;
}

std::vector<Event> readPattern(const std::string& text) {
  if (text.find(':') != std::string::npos) return readLengths(text);
  std::vector<Event> events;
  for (char sign : text) {
    if (sign == ' ' || sign == '|') continue;
    // "*--." gives a chord of three steps and a rest of one. A "-" at the very front has nothing
    // to lengthen and becomes an event that keys rejects once it is to sound.
    if (sign == '-' && !events.empty())
      ++events.back().length;
    else
      events.push_back({1, sign});
  }
  return events;
}

class Player {
 public:
  explicit Player(const Track& track)
      : track_(track),
        bars_(readChords(track.chords)),
        step_(60 / track.beatsPerMinute / track.stepsPerBeat),
        stepsPerBar_(track.stepsPerBeat * track.beatsPerBar),
        steps_(static_cast<int>(bars_.size()) * stepsPerBar_) {
    // Changes the tempo slightly so that the whole loop gets the length wholeGranules returns.
    // Note times and the size of the waves come from this step, so it must be set before play.
    step_ = wholeGranules(steps_ * step_) / steps_;
  }

  Wave play() {
    const Wave silence(samples(steps_ * step_));
    Wave mix = silence, toEcho = silence, toRoom = silence;
    for (const Layer& layer : track_.layers) {
      Wave sound = silence;
      playLayer(layer, sound);
      const Place& place = layer.place;
      if (place.chorus > 0) {
        // It has to be where it was when the loop starts again.
        const double turns = std::round(0.31 * seconds(sound)) / seconds(sound);
        // In a loop of 60 s, 18.6 turns are rounded to 19, a rate of about 0.317 instead of 0.31.
        const Wave wide = aroundLoop(sound, Chorus(turns, 0.004), 0.1);
        for (std::size_t i = 0; i < sound.size(); ++i) sound[i] += wide[i] * place.chorus;
      }
      // Decibels to a factor: a layer 6 dB too quiet is multiplied by about 2. It is one factor
      // for the whole layer, so the differences between its sections stay.
      const float gain = static_cast<float>(std::pow(10, (layer.heard - loudness(sound, 5)) / 20));
      // The near side is never raised: a pan of 0.5 gives 0.5 on the left and 1 on the right.
      const float left = gain * std::min(1 - place.pan, 1.f), right = gain * std::min(1 + place.pan, 1.f);
      for (std::size_t i = 0; i < sound.size(); ++i) {
        const Stereo placed(sound[i].left * left, sound[i].right * right);
        mix[i] += placed;
        toEcho[i] += placed * place.echo;
        toRoom[i] += placed * place.room;
      }
    }
    const Wave echo =
        aroundLoop(toEcho, Echo(track_.echoBeats * 60 / track_.beatsPerMinute, track_.echoFeedback), 8);
    for (std::size_t i = 0; i < mix.size(); ++i) toRoom[i] += echo[i] * 0.3f;
    const Wave room = aroundLoop(toRoom, Room(track_.roomTime, 0.35f), track_.roomTime * 1.5);
    for (std::size_t i = 0; i < mix.size(); ++i) mix[i] += echo[i] + room[i];
    mix = aroundLoop(mix, Polish(), 0.5);
    // Comes after Polish, which changes the loudness.
    setLoudness(mix, track_.heard, seconds(mix));
    // The seam lies between two steps: where a note begins, MP3 is less exact, and the ends would not meet.
    std::rotate(mix.begin(), mix.end() - static_cast<std::ptrdiff_t>(samples(step_ / 2)), mix.end());
    return mix;
  }

 private:
  // More air, and less of what a phone's loudspeaker cannot play, without the sharp treble that only strains.
  class Polish {
   public:
    Stereo next(Stereo in) { return {sides_[0].next(in.left), sides_[1].next(in.right)}; }

   private:
    struct Side {
      Filter rumble, depth, air, sharp;
      Side() {
        rumble.tune(60);
        depth.tune(230, 0.6);
        air.tune(2200);
        sharp.tune(13000, 0.6);
      }
      float next(float in) {
        in = rumble.high(in);
        // Leaves roughly 0.35 of the lows and raises the highs to about 2.5 times, before the last
        // filter takes off the very top.
        return sharp.low(in - 0.65f * depth.low(in) + 1.5f * air.high(in));
      }
    };
    Side sides_[2];
  };

  void playLayer(const Layer& layer, Wave& sound) const {
    const std::vector<Event> pattern = readPattern(layer.pattern);
    int length = 0;
    for (const Event& event : pattern) length += event.length;
    const int sections = static_cast<int>(bars_.size()) / track_.barsPerSection;
    // The pattern must fill the loop a whole number of times, or the walk below would run past the
    // last step: in 128 steps 32 fit, 48 do not.
    if (length == 0 || steps_ % length != 0 || static_cast<int>(layer.sections.size()) != sections) {
      throw std::runtime_error(track_.name + ": a layer does not fit: " + layer.pattern.substr(0, 20));
    }
    // The index of the layer comes from its address, so it must be the element of the track
    // itself, not a copy. Seeds of two layers stay apart as long as a layer plays fewer than 10007
    // notes.
    std::uint32_t seed = static_cast<std::uint32_t>(&layer - track_.layers.data()) * 10007;
    Noise chance(seed + 1);
    for (int at = 0; at < steps_;) {
      for (const Event& event : pattern) {
        // An event takes the loudness of the section it begins in, even if it lasts into the next.
        // In a silent section the steps still count.
        const int section = layer.sections[at / stepsPerBar_ / track_.barsPerSection] - '0';
        if (event.sign != '.' && section > 0) {
          Note note;
          // Odd steps come late by the swing. The random part is 0 to 6 ms, never negative, so no
          // note comes before its step.
          note.start = (at + (at % 2 ? track_.swing : 0)) * step_ + 0.003 * (1 + chance.next());
          note.length = event.length * step_;
          const float accent = at % stepsPerBar_ == 0 ? 1 : at % track_.stepsPerBeat == 0 ? 0.9f : 0.74f;
          // Section 9 gives a factor of 1, section 5 about 0.41.
          note.strength = accent * (1 + 0.07f * chance.next()) * std::pow(section / 9.f, 1.5f);
          // The music opens and closes twice in a loop.
          note.light = 0.5f - 0.4f * static_cast<float>(std::cos(4 * std::numbers::pi * at / steps_));
          for (int key : keys(event, bars_[at / stepsPerBar_], layer.place.lowest)) {
            note.key = key;
            // The notes of a chord share start and strength, but not their seed.
            note.seed = ++seed;
            layer.instrument(sound, note);
          }
        }
        at += event.length;
      }
    }
  }

  static std::vector<int> keys(const Event& event, const Chord& chord, int lowest) {
    if (event.sign == 'm') return {event.key};
    if (event.sign == 'x') return {lowest};
    if (event.sign == '*') return chord.spread(lowest);
    // The first key from lowest upwards with the pitch of the bass: from 40, a C gives 40 + 8 =
    // 48.
    if (event.sign == '0') return {lowest + (chord.bass - lowest % 12 + 12) % 12};
    if (event.sign >= '1' && event.sign <= '9') return {chord.upwards(event.sign - '0', lowest)};
    throw std::runtime_error(std::string("No sign of a pattern: ") + event.sign);
  }

  const Track& track_;
  const std::vector<Chord> bars_;
  double step_;  // in seconds
  // Members are initialised in the order declared here, and steps_ needs bars_ and stepsPerBar_
  // before it.
  const int stepsPerBar_, steps_;
};

}  // namespace

Wave play(const Track& track) { return Player(track).play(); }

}  // namespace sound
