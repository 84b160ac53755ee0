// Makes the sound effects: short, dry, without harsh treble, for dozens of them play in a second.
#include <functional>
#include <iostream>
#include <string>

#include "sound/space.h"
#include "sound/synth.h"
#include "sound/wave.h"

namespace sound {
namespace {

// --- building blocks ---

// A soft tone whose pitch drops or rises from one frequency to another.
struct Blip {
  // The pitch settles faster than the sound dies, so a short length also means a quick bend.
  double from, to, length;  // the length is how long it takes to die away
  double start = 0;
  float level = 1;
};

Wave blips(double length, std::vector<Blip> list, float overtone = 0.2f) {
  // Two oscillators for each blip, at 2 * i for the tone and 2 * i + 1 for its octave. The lambda
  // is mutable because its own copies carry the phase from sample to sample.
  std::vector<Oscillator> tones(list.size() * 2);
  return record(length, [=](double t) mutable {
    float sum = 0;
    for (std::size_t i = 0; i < list.size(); ++i) {
      const Blip& blip = list[i];
      const double own = t - blip.start;
      // Skipped before its oscillators are asked, so a late blip begins at the start of its wave.
      if (own < 0) continue;
      // The bend takes 0.4 of the length: {520, 130, 0.045} slides from 520 towards 130 Hz with a
      // fall of 0.018 s and then rings out near 130.
      const double pitch = blip.to + (blip.from - blip.to) * fall(own, blip.length * 0.4);
      sum += (tones[2 * i].sine(pitch) +
              overtone * tones[2 * i + 1].sine(2 * pitch) * fall(own, blip.length * 0.5)) *
             rise(own, 0.003) * fall(own, blip.length) * blip.level;
    }
    return sum;
  });
}

// A struck glass tone of a piano key.
Wave chime(double length, std::vector<std::pair<double, double>> startsAndKeys, double ringing,
           double ratio = 2) {
  std::vector<Oscillator> tones(startsAndKeys.size() * 2);
  return record(length, [=](double t) mutable {
    Stereo sum;
    for (std::size_t i = 0; i < startsAndKeys.size(); ++i) {
      const double own = t - startsAndKeys[i].first, pitch = hertz(startsAndKeys[i].second);
      if (own < 0) continue;
      // The second oscillator bends the phase of the first. It dies in 0.35 of the ringing, so the
      // strike is bright and what follows is nearly a pure sine.
      const double bend = tones[2 * i + 1].sine(pitch * ratio) * 0.16 * fall(own, ringing * 0.35);
      // Notes alternate between the two sides, by their place in the list and not by their pitch.
      sum += panned(tones[2 * i].bentSine(pitch, bend) * rise(own, 0.004) * fall(own, ringing),
                    i % 2 ? 0.25f : -0.25f);
    }
    return sum;
  });
}

// An explosion: a crack, a body of dark noise and a falling boom.
struct Blast {
  double length;
  double boomFrom, boomTo;
  double brightness;  // where its noise starts, in hertz
  float boom = 1, noise = 1, debris = 0;
  std::uint32_t seed = 1;
};

Wave blast(Blast b) {
  // Three different seeds keep middle, sides and debris independent of each other. The same seed
  // gives the same blast each time the sounds are made.
  Noise noise(b.seed), air(b.seed + 50), grit(b.seed + 100);
  Filter body, side, crack;
  Oscillator boom;
  float grain = 0;
  return record(b.length, [=](double t) mutable {
    // The decays hang on a fifth of the length, so a longer blast is also a slower one: 0.5 s
    // gives 0.1 s, 2.6 s gives 0.52 s.
    const double tail = b.length / 5;
    // The noise darkens as it fades: a brightness of 1600 opens the filter at 1760 Hz, and it
    // closes towards 160.
    const double colour = 160 + b.brightness * fall(t, tail * 0.9);
    const float middle = body.low(noise.next(), colour, 0.8), wide = side.low(air.next(), colour * 0.8, 0.8);
    const float low =
        boom.sine(b.boomTo + (b.boomFrom - b.boomTo) * fall(t, tail * 0.35)) * fall(t, tail * 1.1);
    // Falling pieces: single grains, fewer and fewer.
    if (grit.next() > 1 - 0.0035 * fall(t, tail * 1.4)) grain = grit.next();
    // Per sample, so a grain is a short click: after 100 samples about 0.22 of it is left.
    grain *= 0.985f;
    const float pieces = crack.band(grain, 1500, 1.2) * b.debris * rise(t - 0.05, 0.1) * fall(t, tail * 1.6);
    const float envelope = rise(t, 0.002) * fall(t, tail);
    auto bent = [](float x) { return std::tanh(x); };
    // The wide noise has opposite signs on the two sides, which spreads the blast while the boom
    // stays in the middle. tanh rounds the peaks off and keeps the sum between -1 and 1, however
    // high boom, noise and debris are set.
    return Stereo(bent(low * b.boom * 1.4f + (middle * 5 + wide * 2) * b.noise * envelope + pieces),
                  bent(low * b.boom * 1.4f + (middle * 5 - wide * 2) * b.noise * envelope - pieces * 0.6f));
  });
}

// Air that rushes past: noise in a band that moves.
Wave whoosh(double length, double from, double top, double to, double peakAt, std::uint32_t seed,
            double width = 1.1) {
  Noise left(seed), right(seed + 1);
  Filter bands[2], tops[2];
  for (Filter& filter : tops) filter.tune(5200);
  return record(length, [=](double t) mutable {
    // peakAt is a share of the length: 0.55 s with 0.18 is highest and loudest at 0.099 s.
    const double middle = length * peakAt;
    const double pitch =
        t < middle ? from + (top - from) * glide(t, 0, middle) : top + (to - top) * glide(t, middle, length);
    const float strength = t < middle ? glide(t, 0, middle) : 1 - glide(t, middle, length);
    // Each side has its own noise, and the right band lies 6 % higher, so the air sounds wide.
    // Squaring the strength makes it swell late and leave early.
    return Stereo(tops[0].low(bands[0].band(left.next(), pitch, width)),
                  tops[1].low(bands[1].band(right.next(), pitch * 1.06, width))) *
           (strength * strength);
  });
}

// Adds b to a from the given second on; the level applies to b alone. The result grows where b
// reaches past the end: 1 s with another 1 s from 0.55 gives 1.55 s. As a is a copy, callers may
// pass the same wave twice.
Wave mixed(Wave a, const Wave& b, float level = 1, double start = 0) {
  const std::size_t offset = samples(start);
  if (a.size() < b.size() + offset) a.resize(b.size() + offset);
  for (std::size_t i = 0; i < b.size(); ++i) a[i + offset] += b[i] * level;
  return a;
}

Wave inRoom(Wave wave, double time, float wet) {
  Room room(time, 0.45f);
  // The silence is added before the loop, so the room is still fed after the sound has ended and
  // can ring out: 1.7 s in a room of 0.9 becomes 2.33 s.
  wave.resize(wave.size() + samples(time * 0.7));
  for (Stereo& sample : wave) sample += room.next(sample) * wet;
  return wave;
}

// --- weapons ---

Wave plasmaShot() {
  Noise noise(3);
  Oscillator tone, body;
  Filter air, dark;
  air.tune(1100, 0.9);
  dark.tune(2600);
  return record(0.16, [=](double t) mutable {
    // The tone drops from 190 + 620 = 810 Hz towards 190 while it fades; that fast drop is what
    // makes it a shot.
    const float shot = tone.triangle(190 + 620 * fall(t, 0.028)) * fall(t, 0.038);
    const float weight = body.sine(95 + 80 * fall(t, 0.02)) * fall(t, 0.045) * 0.7f;
    return dark.low(shot + weight + air.band(noise.next()) * fall(t, 0.012) * 0.6f) * rise(t, 0.0015);
  });
}

Wave gatlingBurst() {
  Noise noise(5);
  Oscillator body;
  Filter air;
  air.tune(900, 0.8);
  constexpr double gap = 0.042;
  return record(0.17, [=](double t) mutable {
    // Held at 2, so there are three shots, at 0, 0.042 and 0.084 s, and the last one rings to the
    // end. Without the limit a fourth would start at 0.126. They get quieter by a fifth of the
    // first: 1, 0.8, 0.6.
    const int number = std::min(static_cast<int>(t / gap), 2);
    const double own = t - number * gap;
    const float thud = body.sine(130 + 170 * fall(own, 0.006)) * fall(own, 0.014);
    return (thud + air.band(noise.next()) * fall(own, 0.008)) * rise(own, 0.001) * (1 - 0.2f * number);
  });
}

Wave rocketLaunch() {
  return mixed(whoosh(0.55, 260, 950, 240, 0.18, 7), blips(0.2, {{210, 70, 0.06}}), 0.5f);
}

Wave rocketHit() {
  return blast({.length = 0.5, .boomFrom = 130, .boomTo = 80, .brightness = 1600, .seed = 9});
}

Wave lightning() {
  Noise noise(11), pace(12);
  Oscillator hum, overtone;
  Filter crackle, dark;
  crackle.tune(1500, 0.8);
  dark.tune(3400);
  float spark = 0;
  return record(0.34, [=](double t) mutable {
    // Sparks come at random moments and fade by 1 % per sample, to about 0.37 after 100. The
    // crackle follows them entirely, while the buzz keeps a floor of 0.4 between them.
    if (pace.next() > 0.993) spark = 1;
    spark *= 0.99f;
    const float buzz = hum.pulse(110, 0.3) * 0.25f + overtone.saw(164.8) * 0.12f;
    return dark.low(crackle.band(noise.next()) * spark * 1.6f + buzz * (0.4f + spark)) * rise(t, 0.002) *
           fall(t, 0.09);
  });
}

Wave shockRing() {
  return mixed(blast({.length = 0.7, .boomFrom = 90, .boomTo = 60, .brightness = 1100, .seed = 13}),
               whoosh(0.6, 300, 1100, 260, 0.25, 14, 0.8), 1.8f);
}

Wave slowRing() {
  Oscillator tone, fifth, wobble;
  Filter dark;
  return record(0.55, [=](double t) mutable {
    // Sinks from 146.8 to 110 Hz in 0.4 s, and the triangle at 1.5 times the pitch stays a fifth
    // above it all the way.
    const double pitch = 146.8 - 36.8 * glide(t, 0, 0.4);
    const float sum = tone.saw(pitch) + 0.5f * fifth.triangle(pitch * 1.5);
    const float tremble = 0.75f + 0.25f * wobble.sine(17);
    return dark.low(sum, 180 + 650 * hump(t, -0.05, 0.5), 1.4) * tremble * hump(t, -0.01, 0.55);
  });
}

// Most of it lies where a phone can play it. Every part of the hum fits into the loop a whole number of
// times, so it has no seam.
Wave laserHum() {
  const double length = wholeGranules(2);
  // A tone numbered n makes 2n turns in the loop, whatever its exact length, so multiples of 0.5
  // are allowed: 440.5 makes 881 turns, the breath at 0.5 makes one. A number like 440.3 would
  // click at the seam.
  const double pitch = 2 / length;  // every tone fits into the loop
  Oscillator tones[7], slow[3], flicker;
  const Wave hum = record(length, [=](double) mutable {
    const auto tone = [&](int number, double hertz) { return tones[number].sine(hertz * pitch); };
    const float breath = slow[0].sine(0.5 * pitch), drift = slow[1].sine(pitch),
                shimmer = slow[2].sine(1.5 * pitch);
    const float low = 0.3f * tone(0, 220) + 0.35f * tone(1, 440.5) * (1 + 0.3f * breath);
    const float high = 0.5f * tone(2, 660) * (1 + 0.4f * drift) + 0.34f * tone(3, 881) * (1 - 0.5f * breath);
    const float edge = 0.2f * tone(4, 1321) * (1 + 0.6f * shimmer) + 0.1f * tone(5, 1762.5) +
                       0.05f * tone(6, 2643) * (1 - 0.6f * shimmer);
    const float beat = 0.88f + 0.12f * flicker.sine(24 * pitch);
    return Stereo(low + high * (1 + 0.3f * drift) + edge, low + high * (1 - 0.3f * drift) + edge) * beat;
  });
  // Air that burns.
  Noise noise(41);
  const Wave air = record(length, [&](double) { return noise.next(); });
  struct Band {
    Filter band;
    Band() { band.tune(2100, 1.4); }
    Stereo next(Stereo in) { return band.band(in.left); }
  };
  // The filter is run around the loop, because one that starts from rest would make the beginning
  // differ from the end.
  return mixed(hum, aroundLoop(air, Band(), 0.1), 0.3f);
}

// Their ratios, 1 : 1.63 : 2.79, are not whole numbers, which is what sounds like metal. Overtone
// 0 keeps blips from adding octaves that would turn it into a note.
Wave deflected() {
  // The tones of a small plate of metal.
  return mixed(blips(0.3, {{620, 612, 0.05}, {1010, 1001, 0.035, 0, 0.6f}, {1730, 1722, 0.02, 0, 0.3f}}, 0),
               whoosh(0.12, 1800, 900, 400, 0.1, 17), 0.5f);
}

// --- battle ---

Wave enemyDies() {
  return mixed(
      blast({.length = 0.3, .boomFrom = 210, .boomTo = 70, .brightness = 1300, .boom = 0.7f, .seed = 19}),
      blips(0.16, {{520, 130, 0.045}}), 0.5f);
}

Wave bossDies() {
  return blast(
      {.length = 1.3, .boomFrom = 120, .boomTo = 40, .brightness = 1700, .debris = 2.5f, .seed = 21});
}

Wave bombHits() {
  return inRoom(blast({.length = 1.7,
                       .boomFrom = 100,
                       .boomTo = 33,
                       .brightness = 1500,
                       .boom = 1.3f,
                       .debris = 2,
                       .seed = 23}),
                0.9, 0.12f);
}

Wave reactorExplodes() {
  Wave first = blast({.length = 2.6,
                      .boomFrom = 85,
                      .boomTo = 30,
                      .brightness = 2000,
                      .boom = 1.4f,
                      .debris = 3,
                      .seed = 25});
  // Two voices a fifth apart fall together, 330 to 55 and 495 to 82 Hz, under the first blast.
  Wave fallingPower = blips(1.4, {{330, 55, 0.8}, {495, 82, 0.7, 0, 0.5f}}, 0.5f);
  // The second blast is mixed in at 0.28 s before the room is added, so that both sound in the
  // same one.
  return inRoom(
      mixed(mixed(first, fallingPower, 0.35f),
            blast({.length = 1.6, .boomFrom = 70, .boomTo = 30, .brightness = 900, .seed = 27}), 0.7f, 0.28),
      1.2, 0.15f);
}

Wave reactorHit() {
  Wave thud = blast({.length = 0.55, .boomFrom = 150, .boomTo = 50, .brightness = 700, .seed = 29});
  // Two notes that rub against each other are heard through any battle, on a phone too.
  return mixed(thud, blips(0.5, {{1046, 523, 0.14}, {1109, 554, 0.14, 0, 0.7f}}, 0.3f), 0.8f);
}

Wave reactorAlarm() {
  Oscillator low, high;
  Filter dark;
  dark.tune(1500);
  return record(0.95, [=](double t) mutable {
    // Calls start at 0, 0.32 and 0.64 s. The sound ends at 0.95, just before a fourth would start
    // at 0.96.
    const double own = std::fmod(t, 0.32);
    const float call = low.pulse(440, 0.4) * 0.5f + high.triangle(587.3);
    return t < 0.94 ? dark.low(call) * hump(own, -0.01, 0.24) : 0.f;
  });
}

// The two low voices fall and the two high ones rise, 440 to 587.3 Hz being a fourth. Their starts
// are staggered up to 0.16 s, so the ring opens upwards.
Wave waveRing() {
  Wave pulse = blips(1.0,
                     {{110, 55, 0.35},
                      {220, 146.8, 0.25, 0.02, 0.6f},
                      {440, 587.3, 0.25, 0.04, 0.8f},
                      {880, 1174.7, 0.2, 0.16, 0.35f}},
                     0.3f);
  return mixed(pulse, whoosh(0.9, 180, 760, 200, 0.2, 31), 0.5f);
}

Wave specialLaunched() {
  Oscillator engine, second;
  Filter dark;
  Wave sinking = record(1.6, [=](double t) mutable {
    // The second tone lies an octave lower but 0.4 % sharp, so the two drift against each other
    // while they sink from 587 to 217 Hz.
    const double pitch = 587 - 370 * glide(t, 0, 1.6);
    return dark.low(engine.triangle(pitch) + 0.4f * second.sine(pitch * 1.004 * 0.5), 1400) *
           hump(t, -0.05, 1.6);
  });
  return mixed(sinking, whoosh(1.6, 300, 1100, 260, 0.35, 33), 0.9f);
}

Wave blackHole() {
  Oscillator low, fifth, turning;
  Filter dark;
  Wave pull = record(2.4, [=](double t) mutable {
    const double pitch = 82.4 - 27 * glide(t, 0, 2.2);
    // The throb quickens as the pitch sinks from 82.4 to 55.4 Hz: from 3 turns a second at the
    // start to 8 at the end.
    const float turn = 0.7f + 0.3f * turning.sine(3 + 5 * t / 2.4);
    return dark.low(low.saw(pitch) + 0.7f * fifth.saw(pitch * 1.498), 120 + 700 * hump(t, -0.2, 2.0), 2) *
           turn * hump(t, -0.02, 2.4);
  });
  return mixed(pull, whoosh(2.2, 900, 300, 120, 0.3, 35, 2), 1.1f);
}

Wave dronePower() {
  Oscillator tones[3];
  Filter dark;
  Wave sweep = record(1.0, [=](double t) mutable {
    // exp2 of 0 to 1 is one octave, 146.8 to 293.6 Hz, in even musical steps. The other two voices
    // are slightly off a fifth and an octave, so they beat.
    const double pitch = 146.8 * std::exp2(glide(t, 0, 0.7));
    const float sum =
        tones[0].saw(pitch) + tones[1].saw(pitch * 1.503) * 0.6f + tones[2].saw(pitch * 1.995) * 0.4f;
    return dark.low(sum, 300 + 1500 * glide(t, 0, 0.7), 1.5) * rise(t, 0.03) * (1 - glide(t, 0.65, 1.0));
  });
  return mixed(sweep, chime(1.0, {{0, 74}, {0.08, 81}}, 0.15), 0.7f, 0.55);
}

Wave weaponBuilt() {
  Wave clamp = mixed(blips(0.2, {{190, 80, 0.05}, {700, 520, 0.012, 0, 0.4f}}),
                     whoosh(0.1, 900, 1300, 500, 0.1, 37), 0.6f);
  // The same clamp sounds again at 0.11 s, a little softer, and the two notes confirm it from 0.16
  // s on.
  return mixed(mixed(clamp, clamp, 0.7f, 0.11), chime(0.35, {{0, 69}, {0.05, 74}}, 0.09), 0.45f, 0.16);
}

Wave weaponSelected() { return blips(0.18, {{440, 440, 0.03}, {660, 660, 0.04, 0.055, 0.9f}}); }

Wave upgradeDone() { return chime(1.0, {{0, 69}, {0.08, 74}, {0.16, 76}, {0.24, 81}}, 0.22); }

Wave targetMarked() {
  return blips(0.34, {{880, 880, 0.03}, {880, 880, 0.03, 0.08}, {1175, 1175, 0.05, 0.16, 0.9f}}, 0.1f);
}

// --- menus ---

Wave click() { return blips(0.07, {{900, 520, 0.012}, {210, 150, 0.012, 0, 0.7f}}, 0.1f); }

Wave swipe() { return whoosh(0.28, 420, 1300, 500, 0.35, 39); }

Wave colonyChosen() { return chime(0.8, {{0, 62}, {0, 69}, {0.1, 74}}, 0.2); }

Wave panelOpens() {
  return mixed(blips(0.2, {{330, 494, 0.05}}), whoosh(0.2, 500, 1400, 900, 0.3, 41), 0.5f);
}

Wave entrySelected() { return blips(0.2, {{587.3, 587.3, 0.05}, {440, 440, 0.03, 0, 0.5f}}); }

Wave messageArrives() { return chime(0.9, {{0, 76}, {0.13, 81}}, 0.22); }

Wave newsArrives() { return chime(1.0, {{0, 69}, {0.12, 76}, {0.24, 74}}, 0.24); }

Wave hyperdrive() {
  Oscillator tones[4];
  Filter dark;
  constexpr double jump = 1.25;
  Wave charge = record(jump, [=](double t) mutable {
    // The square holds the climb back: halfway the pitch is only about 80 Hz, at the jump about
    // 253, which is 2.2 octaves above 55.
    const double pitch = 55 * std::exp2(2.2 * t * t / (jump * jump));
    float sum = 0;
    for (int i = 0; i < 4; ++i) sum += tones[i].saw(pitch * (1 + i * 0.503)) * 0.5f;
    return dark.low(sum, 160 + 2200 * glide(t, 0, jump), 1.3) * glide(t, -0.1, jump);
  });
  // The charge fades out in its last 0.02 s, and the burst below starts at that very moment, 1.23
  // s, so it covers the cut. The whoosh peaks just before, at about 1.2 s.
  fadeEnds(charge, 0, 0.02);
  Wave burst = blast({.length = 1.1, .boomFrom = 160, .boomTo = 36, .brightness = 2600, .seed = 43});
  return mixed(mixed(charge, whoosh(2.3, 200, 2200, 250, 0.52, 45), 1.4f), burst, 0.9f, jump - 0.02);
}

// Far-off fireworks. They ring on over the end of the loop into its start.
Wave fireworks() {
  constexpr double length = 8;
  Wave loop(samples(length));
  Noise chance(47);
  // Folds a wave to one channel, places it between the sides and wraps whatever runs past 8 s
  // round to the start. Starts must not be negative, for they become an index.
  auto add = [&loop](const Wave& wave, double start, float level, float pan) {
    for (std::size_t i = 0; i < wave.size(); ++i) {
      loop[(samples(start) + i) % loop.size()] += panned((wave[i].left + wave[i].right) * 0.5f * level, pan);
    }
  };
  for (int i = 0; i < 11; ++i) {
    // One rocket about every 0.73 s, shifted by chance. The 0.3 outweighs the shift of up to 0.25,
    // so the first one does not start before 0.
    const double start = i * length / 11 + 0.25 * chance.next() + 0.3;
    const float pan = 0.7f * chance.next(), level = 0.75f + 0.25f * chance.next();
    const auto seed = static_cast<std::uint32_t>(60 + i);
    add(blast(
            {.length = 0.9, .boomFrom = 150.0 + 8 * (i % 4), .boomTo = 55, .brightness = 900, .seed = seed}),
        start, level, pan);
    // Every second rocket is heard rising for 0.5 s before it bursts. One whole loop is added so
    // that the start cannot be negative: a burst at 1.0 s gives 8.5, which wraps to 0.5.
    if (i % 2) add(whoosh(0.5, 500, 1500, 1900, 0.7, seed), start - 0.5 + length, 0.25f * level, pan);
    // The glitter after it: small sparks on the notes of the end music.
    constexpr double keys[] = {77, 81, 84, 86, 89};
    for (int spark = 0; spark < 9; ++spark) {
      // Steps two places through the five notes and lifts every other spark by an octave: the
      // first rocket begins 77, 96, 89, 93.
      const double key = keys[(i + spark * 2) % 5] + 12 * (spark % 2);
      const float place = std::clamp(pan + 0.4f * chance.next(), -1.f, 1.f);
      const double late = 0.03 * chance.next();
      add(chime(0.25, {{0, key}}, 0.05), start + 0.2 + 0.09 * spark + late, 0.1f * level * (1 - spark / 10.f),
          place);
    }
  }
  // Only the echo is scaled by 0.2. It too runs around the loop, so the last rockets still echo at
  // the beginning.
  return mixed(loop, aroundLoop(loop, Room(1.6, 0.5f), 2), 0.2f);
}

// --- the list ---

struct Effect {
  // A path below the output folder, without the ending.
  std::string file;
  std::function<Wave()> make;
  double heard;       // how loud it shall be in the game, in LUFS
  // Must equal the volume the game uses, since the file is made louder by just as much as the game
  // turns it down.
  double volume = 1;  // at which the game plays it
  // Only for makers whose end runs on into their start: such a wave is neither trimmed nor faded.
  bool loops = false;
};

const std::vector<Effect> effects = {
    {"Ordvane/weapon_01_02", plasmaShot, -31, 0.2},
    {"SFX/Weapons/GatlingGun/gatlinggun_04b", gatlingBurst, -31, 0.25},
    {"SFX/Weapons/Rocket/rocket_06", rocketLaunch, -29, 0.25},
    {"SFX/Weapons/Rocket/rocket_02", rocketHit, -33, 0.1},
    {"SFX/Weapons/Cannon/cannon_04", lightning, -29, 0.25},
    {"SFX/Weapons/Laser/laser_07_test", laserHum, -31, 0.3, true},
    {"SFX/fire_thrower_06", shockRing, -33.6, 0.06},
    {"Ordvane/weapon_4_01", slowRing, -30},
    {"SFX/LevelSounds/tower_dust_01", deflected, -27},

    {"Ordvane/creep_death_01", enemyDies, -27},
    {"SFX/LevelSounds/vehicle_explosion_01", bossDies, -20},
    {"SFX/LevelSounds/tower_explosion_04_bombhit", bombHits, -16},
    {"SFX/LevelSounds/tower_explosion_01", reactorExplodes, -15},
    {"Ordvane/reactorreached", reactorHit, -20},
    {"Ordvane/reactor_critical_damage_sound_01", reactorAlarm, -21},
    {"Ordvane/normal_enemy_pulse_flash_02b", waveRing, -21},
    {"Ordvane/bombstart", specialLaunched, -22},
    {"SFX/Weapons/ElectricalSlowDownWeapon/ESD_05", blackHole, -19},
    {"SFX/UI/ui_03", dronePower, -21},
    {"Ordvane/sound_22_placeWeapon", weaponBuilt, -23},
    {"Ordvane/sound_32_selectWeapon", weaponSelected, -26},
    {"Ordvane/sound_28_upgradeFinishedSFX", upgradeDone, -23},
    {"SFX/UI/ui_05_markhitarea", targetMarked, -24},

    {"Ordvane/sound_11_normalClick", click, -28},
    {"Ordvane/swipe3", swipe, -28},
    {"Ordvane/sound_4_choosecolony", colonyChosen, -22},
    {"SFX/UI/ui_06_showmainbutton", panelOpens, -26},
    {"SFX/UI/ui_01_worldselection", entrySelected, -25},
    {"SFX/UI/ui_07newMessage", messageArrives, -23},
    {"SFX/UI/ui_10_betaMessage", newsArrives, -23},
    {"SFX/hyperdrive", hyperdrive, -16},
    {"Ordvane/won_fireworks_02", fireworks, -24, 1, true},
};

// Overtones of the bass, for loudspeakers that leave out the bass itself: the ear adds it again.
class Overtones {
 public:
  Stereo next(Stereo in) { return {sides_[0].next(in.left), sides_[1].next(in.right)}; }

 private:
  // Filters remember earlier samples, so each channel needs its own set.
  struct Side {
    Filter bass, upper, dark;
    Side() {
      bass.tune(260);
      upper.tune(480);
      dark.tune(1500);
    }
    float next(float in) {
      const float low = bass.low(in);
      // tanh adds the odd overtones and the absolute value the even ones. The latter also brings a
      // constant offset, which the high-pass at 480 Hz takes out together with the bass itself;
      // the low-pass at 1500 Hz keeps the result from getting harsh.
      return dark.low(upper.high(std::tanh(7 * low) + 0.5f * std::abs(std::tanh(3 * low))));
    }
  };
  Side sides_[2];
};

// No more overtones than it takes to hear the sound on a phone about as well as its neighbours.
Wave audibleOnPhones(Wave wave, bool loops) {
  constexpr double mostLost = 5;
  const float highest = peak(wave);
  // Brought to a peak of 1 first, because tanh bends by level: a quiet wave would get hardly any
  // overtones, a loud one too many.
  for (Stereo& sample : wave) sample = sample * (1 / highest);
  const Wave overtones = aroundLoop(wave, Overtones(), loops ? 0.1 : 0);
  Wave result = wave;
  // Compares the loudness in full with that on a phone. A sound that loses 5 or less stays as it
  // is; otherwise the level rises by 0.05 a turn, each time mixed afresh from the plain wave so
  // that the overtones do not pile up. Near 2.5 it stops, even if more is still lost.
  for (float level = 0.05f; level < 2.5f && loudness(result) - loudness(onPhone(result)) > mostLost;
       level += 0.05f) {
    result = mixed(wave, overtones, level);
  }
  return result;
}

void make(const Effect& effect, const std::string& folder) {
  Wave wave = audibleOnPhones(effect.make(), effect.loops);
  if (!effect.loops) {
    // Cuts away what lies below 0.3 % of the peak. A loop keeps its length, since a cut or a fade
    // would open the seam.
    wave = trimmed(wave, 0.003f * peak(wave));
    // At most a fifth of the sound is faded: 0.1 s gets 0.02 s, and from 0.25 s on it is the full
    // 0.05.
    fadeEnds(wave, 0, std::min(0.05, seconds(wave) * 0.2));
  }
  // Comes after overtones, trimming and fading, as each of them changes the loudness. For -31 at
  // volume 0.2 the file is set to -31 + 14 = -17.
  setLoudness(wave, effect.heard - 20 * std::log10(effect.volume));
  save(wave, folder + "/" + effect.file + ".mp3", effect.loops ? Ends::meet : Ends::apart);
}

}  // namespace
}  // namespace sound

// Arguments: the folder for the sounds.
int main(int, char** arguments) {
  try {
    // The first failure ends the run with status 1, and the effects after it in the list are not
    // made.
    for (const sound::Effect& effect : sound::effects) sound::make(effect, arguments[1]);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
