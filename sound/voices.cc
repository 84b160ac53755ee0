// Makes the voice of the ship's computer: a speech program speaks, and this gives it its calm sound.
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <map>
#include <stdexcept>
#include <string>

#include "sound/space.h"

namespace sound {
namespace {

struct Phrase {
  // Goes between double quotes in a festival command, so it must not contain a double quote
  // itself.
  std::string text;
  double pause = 0;  // lets the effect that starts with it speak first
};

// The key is the path of the finished file below the output folder, without its .mp3. It also
// names the spoken file in between, so changing a key moves both. A key that is listed twice keeps
// only one of its phrases, without any error.
const std::map<std::string, Phrase> phrases = {
    // Spoken in a chain when a colony is chosen. The level starts after the first word, so that one is short.
    {"mp3_music/VO/tutorial", {"Tutorial"}},
    {"mp3_music/VO/level", {"Level"}},
    {"mp3_music/VO/1", {"One"}},
    {"mp3_music/VO/2", {"Two"}},
    {"mp3_music/VO/3", {"Three"}},
    {"mp3_music/VO/4", {"Four"}},
    {"mp3_music/VO/5", {"Five"}},
    {"mp3_music/VO/6", {"Six"}},
    {"mp3_music/VO/7", {"Seven"}},
    {"mp3_music/VO/8", {"Eight"}},
    {"mp3_music/VO/9", {"Nine"}},
    {"mp3_music/VO/selected", {"Selected"}},
    {"mp3_music/VO/loading", {"Loading"}},

    {"mp3_music/VO/a_new_waves_approaching_01", {"A new wave is approaching.", 0.4}},
    {"mp3_music/VO/a_new_waves_approaching_02", {"Creeps incoming.", 0.4}},
    {"mp3_music/VO/a_new_waves_approaching_03", {"The next wave is here.", 0.4}},
    {"mp3_music/VO/a_new_waves_approaching_04", {"More creeps on their way.", 0.4}},
    {"mp3_music/VO/a_new_waves_approaching_05", {"Here they come.", 0.4}},
    {"mp3_music/VO/a_new_waves_approaching_06", {"Portals are opening.", 0.4}},
    {"mp3_music/VO/the_final_waves_approaching_01", {"The final wave is approaching.", 0.4}},
    {"mp3_music/VO/reactor_critical", {"Reactor critical.", 0.6}},
    {"mp3_music/VO/the_reactor_was_destroyed", {"The reactor was destroyed.", 0.9}},
    {"mp3_music/VO/we_have_lost_the_colony", {"We have lost the colony.", 0.9}},
    {"mp3_music/VO/you_have_saved_the_colony", {"You have saved the colony."}},
    {"mp3_music/VO/good_job_player", {"Good job, player."}},
    {"mp3_music/VO/are_you_there_player", {"Are you there, player?"}},
    {"mp3_music/VO/not_enough_nanites", {"Not enough nanites."}},
    {"mp3_music/VO/not_enough_rings", {"Not enough rings."}},
    {"mp3_music/VO/upgrade_finished", {"Upgrade finished.", 0.35}},
    {"mp3_music/VO/upgrade_finished_02", {"Upgrade complete.", 0.35}},
    {"mp3_music/VO/upgrade_finished_03", {"Weapon ready.", 0.35}},
    {"mp3_music/VO/upgrade_finished_04", {"Firepower increased.", 0.35}},
    {"mp3_music/VO/upgrade_finished_05", {"Back in service.", 0.35}},
    {"mp3_music/VO/destruction_finished", {"Destruction finished.", 0.35}},
    {"mp3_music/VO/new/mr_skull_activated_1", {"Mister Skull, activated.", 0.3}},
    {"mp3_music/VO/new/singularity_bomb_activated_3", {"Singularity bomb activated.", 0.3}},
    {"VO/newweaponactivated", {"New weapon activated.", 0.3}},
    {"mp3_music/VO/new/special_weapon_ready_2", {"Special weapon ready."}},

    {"mp3_music/VO/you_have_got_more_nanites_02", {"You have got more nanites."}},
    {"VO/new_message_incoming_01", {"New message incoming.", 0.3}},
    {"mp3_music/VO/thank_you", {"Thank you."}},
    {"mp3_music/VO/Vekterragames_01", {"Vekterra Games."}},
    {"mp3_music/VO/new/happy_halloween_1", {"Happy Halloween."}},
    {"mp3_music/VO/new/merry_christmas_2", {"Merry Christmas."}},
    {"mp3_music/VO/new/happynewyear_2", {"Happy New Year."}},
};

// In "complete" this voice makes so much of a short first vowel that the rest is lost in a battle.
constexpr const char* voice = R"((voice_cmu_us_slt_arctic_hts)
(set! hts_engine_params (append hts_engine_params '(("-r" 1.0))))
(lex.add.entry '("complete" nil (((k ah m) 0) ((p l iy t) 1))))
(lex.add.entry '("nanites" n (((n ae) 1) ((n ay t s) 1))))
(lex.add.entry '("ordvane" n (((ao r d) 1) ((v ey n) 0))))
(lex.add.entry '("vekterra" n (((v eh k) 0) ((t eh r) 1) ((ax) 0)))))";

// Turns the path into one flat file name, so the folder needs no subfolders:
// "VO/new_message_incoming_01" becomes "VO_new_message_incoming_01.wav". Both speak and main get
// their names here, which keeps writing and loading in step. Two keys that differ only in a slash
// and an underscore would share one file.
std::string spokenFile(const std::string& folder, const std::string& name) {
  std::string file = name;
  std::replace(file.begin(), file.end(), '/', '_');
  return folder + "/" + file + ".wav";
}

// Speaks all phrases into files of this folder.
void speak(const std::string& folder) {
  // festival opens the files itself later on, so the folder has to be there before the first
  // command.
  std::filesystem::create_directories(folder);
  FILE* speaker = popen("festival --pipe", "w");
  // popen starts a shell that runs the command, so null means that the pipe or the process could
  // not be made, not that festival is missing.
  if (!speaker) throw std::runtime_error("Cannot start festival, which speaks the voices.");
  // The voice and its added pronunciations have to come before the first phrase, as each phrase is
  // spoken with what is set by then.
  std::fprintf(speaker, "%s\n", voice);
  for (const auto& [name, phrase] : phrases) {
    std::fprintf(speaker, "(utt.save.wave (utt.synth (Utterance Text \"%s\")) \"%s\" 'riff)\n",
                 phrase.text.c_str(), spokenFile(folder, name).c_str());
  }
  // Closing the pipe ends festival's input, and pclose then waits for it to finish. Until this
  // returns, the files may be missing or half written, so nothing may load them earlier.
  if (pclose(speaker) != 0) throw std::runtime_error("festival, which speaks the voices, has failed.");
}

// Slower and deeper.
Wave lowered(const Wave& wave, double factor) {
  // Each result sample mixes two neighbours, so the last input sample may only serve as the second
  // one. With 101 samples and a factor of 1.045 the result has 104; its last one, 103, falls at
  // about 98.6 and mixes samples 98 and 99. The wave must hold at least one sample, or the size
  // minus one wraps round.
  Wave result(static_cast<std::size_t>(static_cast<double>(wave.size() - 1) * factor));
  for (std::size_t i = 0; i < result.size(); ++i) {
    // Stepping through the input by 1 / factor stretches time and lowers pitch together: 1.045
    // makes the speech 4.5 percent longer and about three quarters of a semitone deeper.
    const double place = static_cast<double>(i) / factor;
    const auto whole = static_cast<std::size_t>(place);
    const float part = static_cast<float>(place - static_cast<double>(whole));
    result[i] = wave[whole] * (1 - part) + wave[whole + 1] * part;
  }
  return result;
}

// Prepares the bare speech first, then runs it through filters, chorus and room sample by sample,
// and sets the level last. The effects are created anew for each phrase, so nothing of one phrase
// rings on into the next.
Wave computerVoice(const Wave& speech, double pause) {
  // The threshold is one percent of the recording's own peak, so quiet and loud recordings are
  // trimmed alike.
  Wave wave = lowered(trimmed(speech, 0.01f * peak(speech)), 1.045);
  // Done before the effects, so that a hard edge left by the trimming does not click and then echo
  // through the room.
  fadeEnds(wave, 0.004, 0.03);
  const std::size_t length = wave.size();
  // Extra time for chorus and room to ring on after the last word; without it they would stop
  // together with the speech.
  wave.resize(length + samples(0.12));
  Chorus shimmer(0.7, 0.0012);
  Room cabin(0.35, 0.4f);
  Filter chest, breath;
  chest.tune(170);
  breath.tune(1700);
  for (Stereo& sample : wave) {
    // Only the left side is read, so the speech is treated as mono. Width comes from the chorus
    // and the room further down.
    const float clear = chest.high(sample.left);
    // Adds 0.8 of what lies above 1700 hertz on top of the voice, which brings out the consonants.
    // It works on the clear signal, so the rumble below 170 hertz is already reduced.
    const Stereo voice = clear + 0.8f * breath.high(clear);
    // The effects return only their own sound, so the voice itself has to be added here. Both get
    // the unchanged voice, not each other's output, so their shares can be set independently.
    sample = voice * 0.8f + shimmer.next(voice) * 0.4f + cabin.next(voice) * 0.14f;
  }
  // The room takes 0.35 seconds to die away but has only 0.12 here, when it is still at about a
  // tenth of its strength. The fade covers this added tail, so the file does not end with a click.
  fadeEnds(wave, 0, 0.12);
  // Comes after everything that changes the level, so the shares above shift the balance of the
  // sound but not the final loudness.
  setLoudness(wave, -17);  // over a battle at its loudest
  // The silence goes in last. Earlier, it would count in the loudness, and the fade at the start
  // would fall on silence instead of speech. A pause of 0 adds nothing.
  wave.insert(wave.begin(), samples(pause), Stereo());
  return wave;
}

}  // namespace
}  // namespace sound

// Arguments: a folder for what is spoken, the folder for the sounds.
int main(int, char** arguments) {
  // Both folders must be given as arguments. The first error ends the run with a message and exit
  // code 1; sound files saved before it stay where they are.
  try {
    // Speaks all phrases in one run of festival, so every spoken file is finished before the loop
    // loads the first.
    sound::speak(arguments[1]);
    for (const auto& [name, phrase] : sound::phrases) {
      const sound::Wave speech = sound::load(sound::spokenFile(arguments[1], name));
      // The brackets make a string of "/" and the name first, as a plain char pointer and a
      // literal cannot be added. "VO/new_message_incoming_01" ends up as
      // "/VO/new_message_incoming_01.mp3" behind the folder, this time with its slashes kept.
      sound::save(sound::computerVoice(speech, phrase.pause), arguments[2] + ("/" + name) + ".mp3");
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
