/*
 * Loads clips under short names, starts them on free channels, and cross-fades three endless music
 * tracks on channels of their own. Effects, voices and answers test the player's switches and the
 * time since the same name last started, which start notes in lastStart_. Voices, and answers
 * within a level, pass through say, which lines them up by moving silentFrom_ forward and setting
 * timers. init has to come first, or no name is found and nothing sounds; lookupmusic has to load
 * the tracks before the other music methods start them.
 */
#include "shell/sound.h"

#include <algorithm>
#include <limits>

#include "shell/game.h"

namespace shell {
namespace {

struct NamedSound {
  const char* name;
  const char* file;
};

constexpr NamedSound namedSounds[] = {
    {"click", "sfx/Ordvane/sound_11_normalClick.mp3"},
    {"cannonshot1", "sfx/Ordvane/weapon_01_02.mp3"},
    {"fireworks", "sfx/Ordvane/won_fireworks_02.mp3"},
    {"criticalreactor", "sfx/Ordvane/reactor_critical_damage_sound_01.mp3"},
    {"newwaveboss", "sfx/Ordvane/normal_enemy_pulse_flash_02b.mp3"},
    {"traktorray", "sfx/Ordvane/weapon_4_01.mp3"},
    {"bombstart", "sfx/Ordvane/bombstart.mp3"},
    {"explosion1", "sfx/Ordvane/creep_death_01.mp3"},
    {"swipe", "sfx/Ordvane/swipe3.mp3"},
    {"reactorreached", "sfx/Ordvane/reactorreached.mp3"},
    {"build", "sfx/Ordvane/sound_22_placeWeapon.mp3"},
    {"choosecolony", "sfx/Ordvane/sound_4_choosecolony.mp3"},
    {"finishedupgradefx", "sfx/Ordvane/sound_28_upgradeFinishedSFX.mp3"},
    {"selectPlacedWeapon", "sfx/Ordvane/sound_32_selectWeapon.mp3"},
    {"reactorExplosion", "sfx/SFX/LevelSounds/tower_explosion_01.mp3"},
    {"vehicleExplosion", "sfx/SFX/LevelSounds/vehicle_explosion_01.mp3"},
    {"bombhit", "sfx/SFX/LevelSounds/tower_explosion_04_bombhit.mp3"},
    {"resistanceeffect", "sfx/SFX/LevelSounds/tower_dust_01.mp3"},
    {"showMainButton", "sfx/SFX/UI/ui_06_showmainbutton.mp3"},
    {"makeweapnsstrong", "sfx/SFX/UI/ui_03.mp3"},
    {"newMessage", "sfx/SFX/UI/ui_07newMessage.mp3"},
    {"worldSelection", "sfx/SFX/UI/ui_01_worldselection.mp3"},
    {"bettaMessage", "sfx/SFX/UI/ui_10_betaMessage.mp3"},
    {"markhitarea", "sfx/SFX/UI/ui_05_markhitarea.mp3"},
    {"shockwave", "sfx/SFX/fire_thrower_06.mp3"},
    {"hyperdrive", "sfx/SFX/hyperdrive.mp3"},
    {"laser1", "sfx/SFX/Weapons/Laser/laser_07_test.mp3"},
    {"rocket1", "sfx/SFX/Weapons/Rocket/rocket_06.mp3"},
    {"rocket2", "sfx/SFX/Weapons/Rocket/rocket_02.mp3"},
    {"gattlingGun1", "sfx/SFX/Weapons/GatlingGun/gatlinggun_04b.mp3"},
    {"blackhole", "sfx/SFX/Weapons/ElectricalSlowDownWeapon/ESD_05.mp3"},
    {"teslacoil", "sfx/SFX/Weapons/Cannon/cannon_04.mp3"},
    {"notenoughrings", "sfx/mp3_music/VO/not_enough_rings.mp3"},
    {"notenoughnanites", "sfx/mp3_music/VO/not_enough_nanites.mp3"},
    {"VO_lostColony", "sfx/mp3_music/VO/we_have_lost_the_colony.mp3"},
    {"reactorwasdestroyed", "sfx/mp3_music/VO/the_reactor_was_destroyed.mp3"},
    {"VO_newWave", "sfx/mp3_music/VO/a_new_waves_approaching_01.mp3"},
    {"VOCreepsapproaching", "sfx/mp3_music/VO/the_final_waves_approaching_01.mp3"},
    {"VO_savedColony", "sfx/mp3_music/VO/you_have_saved_the_colony.mp3"},
    {"VO_reactorCritical", "sfx/mp3_music/VO/reactor_critical.mp3"},
    {"VO_updateFinished", "sfx/mp3_music/VO/upgrade_finished.mp3"},
    {"destructionfinished", "sfx/mp3_music/VO/destruction_finished.mp3"},
    {"VO_moreNanites", "sfx/mp3_music/VO/you_have_got_more_nanites_02.mp3"},
    {"VO_goodjob", "sfx/mp3_music/VO/good_job_player.mp3"},
    {"VO_areyouthere1", "sfx/mp3_music/VO/are_you_there_player.mp3"},
    {"one", "sfx/mp3_music/VO/1.mp3"},
    {"two", "sfx/mp3_music/VO/2.mp3"},
    {"three", "sfx/mp3_music/VO/3.mp3"},
    {"four", "sfx/mp3_music/VO/4.mp3"},
    {"five", "sfx/mp3_music/VO/5.mp3"},
    {"six", "sfx/mp3_music/VO/6.mp3"},
    {"seven", "sfx/mp3_music/VO/7.mp3"},
    {"eight", "sfx/mp3_music/VO/8.mp3"},
    {"nine", "sfx/mp3_music/VO/9.mp3"},
    {"tutorial", "sfx/mp3_music/VO/tutorial.mp3"},
    {"world", "sfx/mp3_music/VO/level.mp3"},
    {"selected", "sfx/mp3_music/VO/selected.mp3"},
    {"loading", "sfx/mp3_music/VO/loading.mp3"},
    {"thankyou", "sfx/mp3_music/VO/thank_you.mp3"},
    {"mrskullactivated", "sfx/mp3_music/VO/new/mr_skull_activated_1.mp3"},
    {"singularitybombactivated", "sfx/mp3_music/VO/new/singularity_bomb_activated_3.mp3"},
    {"specialweaponready", "sfx/mp3_music/VO/new/special_weapon_ready_2.mp3"},
    {"VO_newmessage", "sfx/VO/new_message_incoming_01.mp3"},
    {"newweaponactivated", "sfx/VO/newweaponactivated.mp3"},
};

// Said so often that one wording would soon be all that is heard: the others take turns with it.
constexpr NamedSound otherWordings[] = {
    {"VO_newWave", "sfx/mp3_music/VO/a_new_waves_approaching_02.mp3"},
    {"VO_newWave", "sfx/mp3_music/VO/a_new_waves_approaching_03.mp3"},
    {"VO_newWave", "sfx/mp3_music/VO/a_new_waves_approaching_04.mp3"},
    {"VO_newWave", "sfx/mp3_music/VO/a_new_waves_approaching_05.mp3"},
    {"VO_newWave", "sfx/mp3_music/VO/a_new_waves_approaching_06.mp3"},
    {"VO_updateFinished", "sfx/mp3_music/VO/upgrade_finished_02.mp3"},
    {"VO_updateFinished", "sfx/mp3_music/VO/upgrade_finished_03.mp3"},
    {"VO_updateFinished", "sfx/mp3_music/VO/upgrade_finished_04.mp3"},
    {"VO_updateFinished", "sfx/mp3_music/VO/upgrade_finished_05.mp3"},
};

// Picks one clip by the device's date: 20 to 31 October, 16 to 26 December, or the whole of
// January; other days, 27 to 31 December among them, get the usual one. It is asked once, in init,
// so a date that changes during the run has no effect.
std::string holidayGreeting(const engine::LocalDate& date) {
  if (date.month == 10 && date.day >= 20) return "sfx/mp3_music/VO/new/happy_halloween_1.mp3";
  if (date.month == 12 && date.day >= 16 && date.day <= 26)
    return "sfx/mp3_music/VO/new/merry_christmas_2.mp3";
  if (date.month == 1) return "sfx/mp3_music/VO/new/happynewyear_2.mp3";
  return "sfx/mp3_music/VO/Vekterragames_01.mp3";
}

}  // namespace

void SoundService::init() {
  // The flag stays set after dispose, so a later call does not bring the sounds back.
  if (isInitialised_) return;
  isInitialised_ = true;
  engine::Audio& audio = *game_.engine.audio;
  for (const NamedSound& sound : namedSounds) sfx_[sound.name] = {audio.load(sound.file)};
  // Has to follow the loop above, which assigns a fresh list to each name and would wipe what is
  // appended here. Afterwards VO_newWave has six wordings and VO_updateFinished five.
  for (const NamedSound& sound : otherWordings) sfx_[sound.name].push_back(audio.load(sound.file));
  sfx_["happyholiday"] = {audio.load(holidayGreeting(game_.engine.device->date()))};
}

int SoundService::start(const std::string& name, float volume, engine::PlayOptions options) {
  engine::Audio& audio = *game_.engine.audio;
  const auto sound = sfx_.find(name);
  options.channel = audio.findFree(firstEffectChannel);
  // Leaves before lastStart_ is touched, so a sound that found no channel may be tried again at
  // once.
  if (sound == sfx_.end() || !options.channel) return 0;
  lastStart_[name] = game_.engine.now();
  audio.setVolume(options.channel, volume);
  auto& wordings = sound->second;
  const int channel = audio.play(wordings.front(), std::move(options));
  // The wording just played goes to the back: A B C becomes B C A. A list of one stays as it is.
  // The lists must not be empty, which init ensures by giving each name a first clip.
  std::rotate(wordings.begin(), wordings.begin() + 1, wordings.end());
  return channel;
}

int SoundService::play(const std::string& name, float volume, bool loop) {
  return start(name, volume, {.endless = loop});
}

double SoundService::pauseOf(const std::string& name) const {
  const auto last = lastStart_.find(name);
  // A name that was never started passes each test for a minimum pause, and effect gives it full
  // volume.
  return last == lastStart_.end() ? std::numeric_limits<double>::infinity()
                                  : game_.engine.now() - last->second;
}

int SoundService::effect(const std::string& name, float volume) {
  constexpr double sameMoment = 30, soon = 300;  // two in the same moment would only be one that is louder
  const double pause = pauseOf(name);
  if ((!game_.soundFXOn && hearsSwitches) || pause < sameMoment) return 0;
  // Many weapons must not drown what the player has to hear.
  return play(name, volume * static_cast<float>(std::min(0.5 + 0.5 * pause / soon, 1.0)));
}

int SoundService::voice(const std::string& name, float volume) {
  constexpr double again = 20000;
  if (!speaks() || pauseOf(name) < again) return 0;
  return say(name, volume, true);  // or a wave that comes exactly then would not be announced
}

int SoundService::answer(const std::string& name) {
  constexpr double said = 1500;  // it does not interrupt itself
  if (!speaks() || pauseOf(name) < said) return 0;
  // Within a level the answer joins the queue of sentences; elsewhere it sounds at once, over
  // whatever is being said.
  return game_.insidelevel ? say(name, 1, false) : play(name);
}

bool SoundService::speaks() const { return game_.voiceFXOn || !hearsSwitches; }

int SoundService::say(const std::string& name, float volume, bool countsFromNow) {
  constexpr double breath = 100;
  const auto sound = sfx_.find(name);
  if (sound == sfx_.end() || !sound->second.front()) return 0;
  // Example: at 1000 with nothing said, a clip of 800 ms plays at once and silentFrom_ becomes
  // 1900. A second one of 600 ms, asked for at 1500, begins at 1900 and moves silentFrom_ to 2600.
  const double now = game_.engine.now(), begin = std::max(now, silentFrom_);
  silentFrom_ = begin + sound->second.front()->ms + breath;
  // Only a sentence that plays at once has a channel to return. One that waits yields 0, the same
  // as one that cannot be played.
  if (begin == now) return play(name, volume);
  lastStart_[name] = now;  // one that waits is not asked for again
  auto turn = game_.engine.time->after(begin - now, [this, name, volume, countsFromNow, now] {
    if (speaks()) play(name, volume);  // a pause may have silenced it meanwhile
    // play has just noted the time of speaking; for voice this puts back the time of asking. Asked
    // at 10000 and spoken at 12000, the name is free again at 30000, not 32000. An answer keeps
    // the time of speaking, so that its 1500 ms run from there.
    if (countsFromNow) lastStart_[name] = now;
  });
  waiting_.push_back({begin, turn});
  return 0;
}

void SoundService::dropWaiting() {
  for (const Waiting& sentence : waiting_) {
    if (!sentence.turn) continue;
    // Gives back the time that was reserved. With sentences due at 1900 and 2600 and silentFrom_
    // at 3300, it returns to 1900, where the sentence being spoken has ended.
    silentFrom_ = std::min(silentFrom_, sentence.begin);
    sentence.turn->cancel();
  }
  waiting_.clear();
}

int SoundService::playlevelvoice(const std::string& name, engine::Callback onComplete) {
  // Goes straight to start, so neither the switches nor the queue count here, and silentFrom_ does
  // not move.
  return start(name, 1, {.onEnd = std::move(onComplete)});
}

// True when the track's channel is silent now.
bool SoundService::renew(Track& track, const std::string& file, bool changed) {
  // A track that plays is left alone, even if another file is wanted by now, unless a change is
  // flagged. Then it is stopped first, because its sound may be disposed of below.
  if (game_.engine.audio->isPlaying(track.channel)) {
    if (!changed) return false;
    game_.engine.audio->stop(track.channel);
  }
  if (!track.sound || track.sound->file != file) {
    if (track.sound) game_.engine.audio->dispose(track.sound);
    track.sound = game_.engine.audio->load(file);
  }
  return true;
}

void SoundService::lookupmusic(const LevelIdentity& place) {
  const bool mystic = game_.run.halloweenstatus, kepler = place.isIn(progress::kepler);
  const bool changed = game_.run.soundmodechangedetected;
  // renew stands before the music switch on purpose: the theme is loaded even with music off, so
  // that handOverToMenuMusic finds it once the player turns music on.
  if (renew(maintheme_,
            mystic   ? "sfx/mp3_music/OV_HalloweenBGM_RMX_02.mp3"
            : kepler ? "sfx/MUSIC/Hexmoor_Main_Menu.mp3"
                     : "sfx/MUSIC/Ordvane_BGM.mp3",
            changed) &&
      game_.musicOn) {
    game_.engine.audio->play(maintheme_.sound, {.channel = menuMusicChannel, .endless = true});
  }
  renew(levelmusic_,
        mystic   ? "sfx/mp3_music/Ordvane_ExtraBGM.mp3"
        : kepler ? "sfx/MUSIC/Hexmoor_Battle.mp3"
                 : "sfx/mp3_music/Ordvane_BGM_2u.mp3",
        changed);
  // The end theme is the same file in all modes, so a flagged change need not interrupt it.
  renew(endleveltheme_, "sfx/mp3_music/Ordvane_BGM_3u.mp3", false);
  // Cleared only here, so that one flagged change reaches both the menu and the level track.
  game_.run.soundmodechangedetected = false;
}

void SoundService::playLevelMusic(bool atOnce) {
  if (!atOnce) return changeMusicTo(levelmusic_, 2000);
  // Comes before the music switch is asked, so the channels fall silent even when no music
  // follows.
  game_.engine.audio->stopFrom(menuMusicChannel);
  changeMusicTo(levelmusic_, 0);
}
void SoundService::playEndMusic() { changeMusicTo(endleveltheme_, 1000); }

void SoundService::changeMusicTo(const Track& track, double inMs) {
  if (!game_.musicOn) return;
  engine::Audio& audio = *game_.engine.audio;
  for (int channel : {menuMusicChannel, levelMusicChannel, endMusicChannel}) {
    if (channel != track.channel) audio.fade(channel, 600, 0);
  }
  // Silence first, or the track would be heard at the channel's old volume before the fade lifts
  // it.
  audio.setVolume(track.channel, 0);
  if (audio.isPlaying(track.channel)) {
    // A track faded out earlier may still be running unheard. It is taken back to its beginning
    // instead of being started a second time.
    audio.rewind(track.channel);
  } else {
    audio.play(track.sound, {.channel = track.channel, .endless = true});
  }
  audio.fade(track.channel, inMs, 1);
}

void SoundService::handOverToMenuMusic(double inMs, double outMs) {
  engine::Audio& audio = *game_.engine.audio;
  audio.fade(levelMusicChannel, outMs, 0);
  audio.fade(endMusicChannel, outMs, 0);
  // The player may have switched music off while the menu theme was playing, so that channel is
  // faded out as well.
  if (!game_.musicOn) {
    audio.fade(menuMusicChannel, outMs, 0);
    return;
  }
  if (!audio.isPlaying(menuMusicChannel)) {
    audio.play(maintheme_.sound, {.channel = menuMusicChannel, .endless = true});
  }
  // At volume 0 the theme was faded out before and starts from its beginning. If it can still be
  // heard, it goes on from where it is and is only raised. The test has to precede the fade, which
  // changes the volume.
  if (audio.volume(menuMusicChannel) == 0) audio.rewind(menuMusicChannel);
  audio.fade(menuMusicChannel, inMs, 1);
}

void SoundService::stopEffects() {
  dropWaiting();
  // dropWaiting goes back only as far as the first waiting sentence. The one being spoken is cut
  // off here too, so the next may begin at once.
  silentFrom_ = 0;
  game_.engine.audio->stopFrom(firstEffectChannel);
}

void SoundService::dispose() {
  // Channels are stopped and timers cancelled before the sounds they would use are freed.
  stopEffects();
  for (const auto& [name, wordings] : sfx_) {
    for (const auto& sound : wordings) game_.engine.audio->dispose(sound);
  }
  // With no names left, start and say find nothing and return 0.
  sfx_.clear();
}

}  // namespace shell
