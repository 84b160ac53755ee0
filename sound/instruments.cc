/*
 * Turns notes into sound by adding them, sample by sample, to a shared stereo loop. An instrument
 * sets up its oscillators, filters and noise as local variables, then gives sing a lambda that
 * returns the sample for a time t; sing scales it by the note's strength and adds it to what the
 * loop already holds. The lambda captures those locals by reference and changes them as it runs,
 * so it must be called once a sample and in order.
 */
#include "sound/score.h"

namespace sound {
namespace {

// Calls the function with the time since the note began, for as long as it sounds.
template <typename Function>
void sing(Wave& loop, const Note& note, double length, Function&& at) {
  // The remainder lets a note start beyond the end: at 10 s in a loop of 8 s it begins at 2 s. The
  // loop must not be empty.
  std::size_t place = samples(note.start) % loop.size();
  // A note longer than the loop stops after one round, so it never overlaps itself.
  for (std::size_t i = 0, count = std::min(samples(length), loop.size()); i < count; ++i) {
    loop[place] += Stereo(at(static_cast<double>(i) / sampleRate)) * note.strength;
    if (++place == loop.size()) place = 0;
  }
}

// Comes slowly, stays, and dies away after the end of the note.
class Swell {
 public:
  // The attack takes at most 60% of the length, so a short note still reaches its full level
  // before the release: with 0.9 s asked for, a note of 1 s rises in 0.6 s.
  Swell(double attack, double length, double release)
      : attack_(std::min(attack, length * 0.6)), length_(length), release_(release) {}
  float operator()(double t) const {
    return glide(t, 0, attack_) * (1 - glide(t, length_, length_ + release_));
  }
  // The time to give to sing; with the length alone the release would be cut off.
  double end() const { return length_ + release_; }

 private:
  double attack_, length_, release_;
};

// Filters need not follow each sample.
class Now {
 public:
  // True on the first call, so a filter is tuned before its first sample, then on each 32nd call
  // after it. It counts calls, not time, so call it exactly once a sample.
  bool due() { return count_++ % 32 == 0; }

 private:
  unsigned count_ = 0;
};

double cents(double number) { return std::exp2(number / 1200); }

// A drum: the same every time but for a small change of colour.
float colour(const Note& note) { return 1 + 0.04f * Noise(note.seed).next(); }

}  // namespace

void warmPad(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  const Swell swell(0.9, note.length, 1.8);
  Noise chance(note.seed);
  Oscillator saws[4], drift;
  for (Oscillator& saw : saws) saw = Oscillator(0.5 + 0.5 * chance.next());
  // The first pair sounds on the left, 11 cents apart, the second on the right, 9 cents apart.
  const double tuning[4] = {cents(-8), cents(3), cents(-2), cents(7)};
  Filter left, right;
  Now now;
  sing(loop, note, swell.end(), [&](double t) {
    // Taken for each sample although the filters use it only now and then: the oscillator moves on
    // with each call, so inside the condition it would run 32 times too slowly.
    const float move = drift.sine(0.13);
    if (now.due()) {
      const double open = 500 + 1900 * note.light * (0.5 + 0.5 * hump(t, 0, swell.end())) + pitch;
      left.tune(open * (1 + 0.15 * move));
      right.tune(open * (1 - 0.15 * move));
    }
    const float l = saws[0].saw(pitch * tuning[0]) + saws[1].saw(pitch * tuning[1]);
    const float r = saws[2].saw(pitch * tuning[2]) + saws[3].saw(pitch * tuning[3]);
    return Stereo(left.low(l + 0.3f * r), right.low(r + 0.3f * l)) * (swell(t) * 0.16f);
  });
}

void glassPad(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  const Swell swell(1.4, note.length, 2.4);
  constexpr int count = 5;
  constexpr double ratios[count] = {1, 2, 3, 4.01, 5.02};
  Oscillator tones[count], breaths[count];
  Noise chance(note.seed);
  double paces[count];
  for (int i = 0; i < count; ++i) {
    breaths[i] = Oscillator(0.5 + 0.5 * chance.next());
    // The steps of 0.09 are wider than the random spread of 0.06, so no two partials breathe at
    // the same pace: the first gets 0.14 to 0.2, the second 0.23 to 0.29.
    paces[i] = 0.17 + 0.09 * i + 0.03 * chance.next();
  }
  sing(loop, note, swell.end(), [&](double t) {
    Stereo sum;
    for (int i = 0; i < count; ++i) {
      const float breath = breaths[i].sine(paces[i]);
      // The first partial has a case of its own, which avoids a division by zero and keeps it
      // independent of light. The others weaken with their number: at a light of 0.5 the second
      // has 0.21, the fifth about 0.05.
      const float loud = (i == 0 ? 0.8f : 0.42f * note.light / i) * (0.6f + 0.4f * breath);
      const float tone = tones[i].sine(pitch * ratios[i]) * loud;
      sum += Stereo(tone * (1 + 0.5f * breath), tone * (1 - 0.5f * breath));
    }
    return sum * (swell(t) * 0.2f);
  });
}

void choir(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  const Swell swell(0.6, note.length, 1.1);
  Noise chance(note.seed), breath(note.seed + 7);
  Oscillator voices[3], vibrato(0.5 + 0.5 * chance.next());
  for (Oscillator& voice : voices) voice = Oscillator(0.5 + 0.5 * chance.next());
  // Between "oo" and "ah".
  Filter vowels[2][3];
  for (auto& side : vowels) {
    side[0].tune(350 + 300 * note.light, 5);
    side[1].tune(780 + 330 * note.light, 7);
    side[2].tune(2500, 8);
  }
  sing(loop, note, swell.end(), [&](double t) {
    const double sway = pitch * (1 + 0.005 * vibrato.sine(4.6) * rise(t - 0.3, 0.8));
    // Both are taken once and shared by the two sides; a second call for the right side would move
    // the oscillator and the noise on twice a sample.
    const float middle = voices[0].saw(sway), air = breath.next() * 0.05f;
    const float l = middle + voices[1].saw(sway * 1.006) + air,
                r = middle + voices[2].saw(sway * 0.995) + air;
    auto spoken = [](Filter* vowel, float in) {
      return vowel[0].band(in) + 0.5f * vowel[1].band(in) + 0.12f * vowel[2].band(in);
    };
    return Stereo(spoken(vowels[0], l), spoken(vowels[1], r)) * (swell(t) * 0.3f);
  });
}

// The length of the note is not used: a pluck dies away by itself within 0.9 s.
void pluck(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  Oscillator saw, pulse;
  Filter dark;
  Now now;
  sing(loop, note, 0.9, [&](double t) {
    // At a pitch of 440 Hz and a light of 0.5 the cutoff falls from 4440 towards 940 Hz, faster
    // than the tone itself fades.
    if (now.due()) dark.tune(pitch + 500 + (1500 + 4000 * note.light) * fall(t, 0.09), 1.1);
    return dark.low(saw.saw(pitch) * 0.5f + pulse.triangle(pitch * 1.002)) * rise(t, 0.003) * fall(t, 0.2) *
           (1 - rise(t - 0.8, 0.1)) * 0.4f;
  });
}

void softKeys(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  Oscillator tone, body, tine, sway;
  const double length = note.length + 0.35;
  sing(loop, note, length, [&](double t) {
    // Two sines bend the phase of the tone. The depth of the first grows with light and strength,
    // from 0.05 to 0.18, so a harder stroke is brighter as well as louder. The second, at seven
    // times the pitch, only colours the start.
    const double bend =
        body.sine(pitch) * (0.05 + 0.13 * note.light * note.strength) * (0.4 + 0.6 * fall(t, 0.5)) +
        tine.sine(pitch * 7) * 0.012 * fall(t, 0.12);
    const float side = 0.25f * sway.sine(1.9);
    return Stereo(1 + side, 1 - side) * (tone.bentSine(pitch, bend) * rise(t, 0.004) * fall(t, 1.5) *
                                         (1 - glide(t, note.length, length)) * 0.34f);
  });
}

void bell(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  Oscillator tone, metal, second;
  // Up to 500 Hz this is 1, at 1000 Hz it is 0.5.
  const double hardness = std::min(1.0, 500 / pitch);  // of high bells the metal would sting
  sing(loop, note, 4, [&](double t) {
    const double bend = metal.sine(pitch * 3.51) * (0.05 + 0.12 * note.light) * hardness * fall(t, 0.5);
    return (tone.bentSine(pitch, bend) + 0.3f * second.sine(pitch * 2.003) * fall(t, 0.5)) * rise(t, 0.004) *
           fall(t, 0.95) * (1 - rise(t - 3.5, 0.5)) * 0.3f;
  });
}

void musicBox(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  Oscillator tone, comb, pin;
  sing(loop, note, 2.4, [&](double t) {
    // The higher a partial, the sooner it fades: 0.55, 0.09 and 0.015 s. The highest is little
    // more than a click.
    return (tone.sine(pitch) * fall(t, 0.55) + 0.3f * comb.sine(pitch * 4.07) * fall(t, 0.09) +
            0.14f * pin.sine(pitch * 9.6) * fall(t, 0.015)) *
           rise(t, 0.0015) * (1 - rise(t - 2, 0.4)) * 0.36f;
  });
}

void roundBass(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  Oscillator tone, edge, overtones[3];
  const double length = note.length + 0.25;
  sing(loop, note, length, [&](double t) {
    // The overtones carry it on small speakers.
    const float soft = 0.6f + 0.4f * fall(t, 0.4);
    // At the start the parts can add up to 2.16; tanh then rounds the peaks off below 1 instead of
    // cutting them.
    const float sum = tone.sine(pitch) * 0.8f + 0.5f * edge.triangle(pitch * 2) * soft +
                      (0.4f * overtones[0].sine(pitch * 4) + 0.3f * overtones[1].sine(pitch * 6) +
                       0.16f * overtones[2].sine(pitch * 8)) *
                          soft;
    return std::tanh(sum) * rise(t, 0.015) * (0.65f + 0.35f * fall(t, 0.6)) *
           (1 - glide(t, note.length * 0.97, length)) * 0.42f;
  });
}

void pulseBass(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  Oscillator saw, low;
  Filter dark;
  Now now;
  const double length = note.length + 0.08;
  sing(loop, note, length, [&](double t) {
    if (now.due()) dark.tune(520 + (700 + 900 * note.light) * fall(t, 0.11), 1.3);
    // The sine goes past the filter, so the fundamental stays while the saw darkens.
    return (dark.low(saw.saw(pitch)) * 1.1f + low.sine(pitch) * 0.2f) * rise(t, 0.004) *
           (0.35f + 0.65f * fall(t, 0.16)) * (1 - glide(t, note.length * 0.9, length)) * 0.5f;
  });
}

void flute(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  const Swell swell(0.09, note.length * 0.96, 0.28);
  Oscillator tones[3], vibrato;
  Noise breath(note.seed);
  Filter air;
  // The breath lies an octave above the note, but stops at 2600 Hz, which a pitch of 1300 Hz
  // reaches.
  air.tune(std::min(pitch * 2, 2600.0), 1.5);
  sing(loop, note, swell.end(), [&](double t) {
    const float sway = vibrato.sine(4.9) * rise(t - 0.25, 0.6);
    // The tone starts 1.2% flat and slides up to its pitch.
    const double now = pitch * (1 + 0.0045 * sway - 0.012 * fall(t, 0.03));
    const float tone = tones[0].sine(now) + 0.4f * tones[1].sine(2 * now) + 0.2f * tones[2].sine(3 * now);
    return (tone * (1 + 0.12f * sway) + air.band(breath.next()) * (0.12f + 0.3f * fall(t, 0.06))) * swell(t) *
           0.3f;
  });
}

void glassHarp(Wave& loop, const Note& note) {
  const double pitch = hertz(note.key);
  const Swell swell(0.22, note.length, 0.7);
  Oscillator tone, overtones[2], vibrato;
  sing(loop, note, swell.end(), [&](double t) {
    const float sway = vibrato.sine(5.3) * rise(t - 0.15, 0.7);
    const double now = pitch * (1 + 0.008 * sway - 0.03 * fall(t, 0.06));
    return (tone.sine(now) + 0.3f * overtones[0].sine(2 * now) + 0.14f * overtones[1].sine(3 * now)) *
           (1 + 0.15f * sway) * swell(t) * 0.3f;
  });
}

void kick(Wave& loop, const Note& note) {
  Oscillator skin, beater;
  const double size = colour(note);
  sing(loop, note, 0.45, [&](double t) {
    // With a size of 1 the pitch drops from 172 towards 52 Hz, which makes the thump.
    const float deep = std::tanh(skin.sine((52 + 120 * fall(t, 0.024)) * size) * 1.5f) * fall(t, 0.09);
    return (deep + 0.5f * beater.sine((380 + 300 * fall(t, 0.01)) * size) * fall(t, 0.022)) * rise(t, 0.002) *
           0.7f;
  });
}

void brush(Wave& loop, const Note& note) {
  Noise left(note.seed), right(note.seed + 3);
  Filter bands[2], dark[2];
  // The colour is drawn anew from the same seed each time, so both bands get the same frequency,
  // between 1440 and 1560 Hz.
  for (Filter& band : bands) band.tune(1500 * colour(note), 0.7);
  for (Filter& filter : dark) filter.tune(4500);
  Oscillator skin;
  sing(loop, note, 0.4, [&](double t) {
    const float body = skin.sine(185 + 60 * fall(t, 0.02)) * fall(t, 0.05) * 0.35f;
    const float loud = rise(t, 0.004) * fall(t, 0.075);
    return Stereo(dark[0].low(bands[0].band(left.next())), dark[1].low(bands[1].band(right.next()))) * loud +
           Stereo(body);
  });
}

void shaker(Wave& loop, const Note& note) {
  Noise noise(note.seed);
  Filter band, dark;
  band.tune(4300 * colour(note), 1);
  dark.tune(7000);
  sing(loop, note, 0.15,
       [&](double t) { return dark.low(band.band(noise.next())) * rise(t, 0.012) * fall(t, 0.026) * 0.5f; });
}

void rim(Wave& loop, const Note& note) {
  Oscillator low, high;
  const double size = colour(note);
  sing(loop, note, 0.12, [&](double t) {
    return (low.sine(540 * size) + 0.5f * high.sine(1270 * size) * fall(t, 0.008)) * rise(t, 0.001) *
           fall(t, 0.016) * 0.5f;
  });
}

void clockTick(Wave& loop, const Note& note) {
  Oscillator wheel, gear;
  Noise noise(note.seed);
  Filter band;
  band.tune(2300, 3);
  // Tick and tock take turns with the loudness.
  const double size = note.strength > 0.8 ? 1 : 0.84;
  sing(loop, note, 0.1, [&](double t) {
    // The noise fades first, then the higher sine, then the lower one.
    return (wheel.sine(1460 * size) * fall(t, 0.009) + 0.4f * gear.sine(760 * size) * fall(t, 0.018) +
            band.band(noise.next()) * fall(t, 0.004)) *
           rise(t, 0.001) * 0.4f;
  });
}

void deepDrum(Wave& loop, const Note& note) {
  Oscillator skin, second;
  Noise noise(note.seed);
  Filter dark;
  dark.tune(380);
  const double size = colour(note);
  sing(loop, note, 1.2, [&](double t) {
    const float tone =
        skin.sine((68 + 30 * fall(t, 0.04)) * size) + 0.4f * second.sine(109 * size) * fall(t, 0.12);
    // The noise is only the stroke; the skin rings on after it.
    return (tone * fall(t, 0.25) + dark.low(noise.next()) * fall(t, 0.05) * 2) * rise(t, 0.002) *
           (1 - rise(t - 1, 0.2)) * 0.5f;
  });
}

}  // namespace sound
