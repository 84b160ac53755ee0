/*
 * Holds the game together: it loads and saves the player's data, changes scenes, starts levels and
 * answers the back key and system events. The constructor sets up the services and registers the
 * scenes, and begin then opens the first one. direct goes to a scene itself, while relay and
 * startLevel go to scene::relay and leave the target in sceneState.nextscene. A level starts from
 * order_, which prepare fills and playAgain and playNext reuse. loadSaveFiles writes a default for
 * each missing file except the consent answer.
 */
#include "shell/game.h"

#include <algorithm>
#include <cmath>

#include "campaign/leveldata.h"
#include "progress/stored.h"
#include "shell/scene.h"
#include "shell/settings.h"
#include "shell/sound.h"
#include "shell/start.h"
#include "shell/texts.h"
#include "shell/theme.h"
#include "shell/videos.h"

namespace shell {
namespace {

using engine::Folder;
using engine::Json;
using progress::stored;

// Each edition has its own of these; their names hold a word of the edition's.
constexpr const char *wonFile = "woninfosave", *difficultyFile = "GameDifficulty",
                     *lastPlayedFile = "OVLPinfo", *levelFlagsFile = "wOVLVL",
                     *consentFile = "UserConsentDecision", *progressFile = "JsonCrashInfoFile";

// Devices with these languages are not asked for consent. The codes are the game's own.
bool isAskedForConsent(const std::string& deviceLanguage) {
  const char* exempt[] = {"ru", "jp", "en", "vn", "kr", "tr", "cn", "in"};
  return std::find(std::begin(exempt), std::end(exempt), deviceLanguage) == std::end(exempt);
}

}  // namespace

// The order counts: the settings are needed for the analytics key, and the save files must be
// loaded before the videos are told the player's answer.
Game::Game(engine::Engine& engine, StartRules rules) : engine(engine), rules_(std::move(rules)) {
  engine.stage->background = theme.GC_levelBG;
  texts_ = std::make_unique<Texts>(*engine.files);
  const Json settings = engine.files->resource("settings.json");
  for (const auto& [name, value] : settings.items()) settings_[name] = stored<std::string>(value, "");

  engine::Insets insets = engine.device->insets();
  hasNotch = insets.top > 0;
  // Set on every device, whereas topInset and bottomInset are touched only when there is a notch.
  gestureStrip = std::round(insets.bottom);
  if (hasNotch) {
    topInset = std::round(insets.top);
    bottomInset = gestureStrip;
  }

  ground = addGround(*this, engine.stage->behind);
  auto loading = engine.stage->behind->image("images/txt_loading.png", 72, 24);
  loading->moveTo(160, 480 * 0.4f);
  loading_ = loading;

  sounds = std::make_unique<SoundService>(*this);
  sounds->init();
  // A key in the rules goes before the one in the settings. While analyticsallowed is false,
  // reportError logs nothing.
  engine.analytics->start(rules_.analyticsKey.empty() ? setting("analyticsKey") : rules_.analyticsKey,
                          [this] { analyticsallowed = true; });

  loadSaveFiles();

  engine.video->isInTestMode = engine.secondVideo->isInTestMode = rules_.testsAds;
  videos = std::make_unique<VideoRewards>(*this);
  if (engine.files->exists(Folder::documents, saveFile(consentFile))) videos->applyPlayersAnswer();
  videos->start();

  engine.onSystem = [this](engine::SystemEvent event) { onSystem(event); };
  engine.onKey = [this](const engine::KeyEvent& event) { return onKey(event); };
  registerScenes(*this);
}

Game::~Game() {
  engine.scenes->clear();  // they refer to the game
  // Both handlers hold a pointer to this game and must not be called after its end.
  engine.onSystem = nullptr;
  engine.onKey = nullptr;
}

void Game::begin() {
  // onKey swallows keys while the lock is held, and changing_ keeps it held after this function
  // has returned.
  changing_ = lock.hold();
  engine.time->after(800,
                     [this] { engine.time->after(10, [this] { engine.scenes->goTo(scene::relay, 10); }); });
}

std::string Game::saveFile(const std::string& name, const std::string& end) const {
  // JsonCrashInfoFile, the edition's "prem" and ".json" make JsonCrashInfoFileprem.json, for
  // example.
  return name + rules_.saves + end;
}

void Game::loadSaveFiles() {
  engine::Files& files = *engine.files;

  const std::string deviceLanguage = engine.device->language();
  language = playersLanguage(files, deviceLanguage);
  if (!files.exists(Folder::documents, languageFile)) files.save(languageFile, {{"language", language}});

  engine.stage->language = language;

  // A table that is none of this kind makes as little sense as a broken one, and is kept aside too.
  const auto load = [&](const char* name, Json::value_t kind) {
    auto saved = files.load(saveFile(name));
    if (saved && saved->type() != kind) {
      // The old file is moved out of the way first; the empty result then makes the caller start
      // afresh and write a new one.
      files.keepAside(saveFile(name));
      saved.reset();
    }
    return saved;
  };
  if (auto saved = load(wonFile, Json::value_t::array)) {
    won_ = progress::WonTable::fromJson(*saved);
  } else {
    saveWonTable({});
  }

  difficulty = rules_.difficulty;
  if (auto saved = files.load(saveFile(difficultyFile))) {
    // The rules' value also stands in for a member of the wrong type. The range is the one that
    // WonTable::mark accepts.
    difficulty = std::clamp(stored(*saved, "difficulty", difficulty), 1, 3);
  } else {
    files.save(saveFile(difficultyFile), {{"difficulty", difficulty}});
  }

  auto progress = load(progressFile, Json::value_t::object);

  if (auto saved = files.load(saveFile(lastPlayedFile))) {
    lastPlayed = {stored(*saved, "galaxy", 0), stored(*saved, "system", 0), stored(*saved, "world", 0),
                  stored(*saved, "level", 0)};
  } else {
    // Colonies are numbered from 1, so the zeros name none.
    saveLastPlayed({0, 0, 0, 0});
  }

  record = progress ? progress::Record::fromJson(*progress) : progress::Record::firstStart();
  saveProgress();  // also when nothing is new: the player hears at once when the disk is full

  const std::string levelFlags = saveFile(levelFlagsFile, "data.json");
  // With parentheses this is a list of a thousand zeros; braces would make it the two numbers 1000
  // and 0.
  if (!files.load(levelFlags)) files.save(levelFlags, Json(1000, 0));

  if (!rules_.asksForConsent) return;
  if (auto saved = files.load(saveFile(consentFile))) {
    // Only the text "false" is a refusal. A missing member counts as "true".
    hasUserConsentValue = stored<std::string>(*saved, "shownormalads", "true") != "false";
  } else {
    showConsentScreen = isAskedForConsent(deviceLanguage);
  }
}

bool Game::saveProgress() { return engine.files->save(saveFile(progressFile), record.toJson()); }

void Game::saveLastPlayed(const LevelIdentity& level) {
  lastPlayed = level;
  engine.files->save(
      saveFile(lastPlayedFile),
      {{"galaxy", level.galaxy}, {"system", level.system}, {"world", level.world}, {"level", level.level}});
}

void Game::chooseLanguage(const std::string& code) {
  language = engine.stage->language = code;
  engine.files->save(languageFile, {{"language", code}});
}

void Game::chooseDifficulty(int chosen) {
  difficulty = chosen;
  engine.files->save(saveFile(difficultyFile), {{"difficulty", chosen}});
}

// The new value is set before the videos are told to apply it.
void Game::answerConsent(bool allowsTailoredAds) {
  hasUserConsentValue = allowsTailoredAds;
  engine.files->save(saveFile(consentFile), {{"shownormalads", allowsTailoredAds ? "true" : "false"}});
  videos->applyPlayersAnswer();
}

// The table is taken over before it is written, so wins stay in memory when the disk is full and
// onSystem can write them again.
bool Game::saveWonTable(const progress::WonTable& table) {
  won_ = table;
  return engine.files->save(saveFile(wonFile), table.toJson());
}

// Made at the first call and kept for the later ones.
const campaign::LevelData& Game::levelData() {
  if (!levelData_) {
    levelData_ = std::make_unique<campaign::LevelData>(
        [this](const std::string& file) { return engine.files->read(Folder::resources, file); },
        [this](int lowest, int highest) { return engine.random(lowest, highest); });
  }
  return *levelData_;
}

// The player sees the key of a text that is missing; whoever watches for errors hears of it.
const std::string& Game::textIn(const std::string& language, const std::string& key) const {
  const std::string& text = texts_->find(key, language);
  // For a missing text `find` returns the key itself, which comparing the addresses shows. The
  // result may therefore refer to the caller's key and must not outlive it.
  if (&text == &key && engine.onError) engine.onError("there is no text \"" + key + "\"", {});
  return text;
}

std::string Game::text(const std::string& key,
                       std::initializer_list<std::pair<const char*, std::string>> values) const {
  std::string filled = text(key);
  for (const auto& [name, value] : values) {
    const std::string place = "{" + std::string(name) + "}";
    // Replaces the first occurrence only: "{n} of {n}" with n = 3 becomes "3 of {n}". A name that
    // does not occur is passed over.
    if (const size_t at = filled.find(place); at != filled.npos) filled.replace(at, place.size(), value);
  }
  return filled;
}

void Game::addTexts(const std::string& part) { texts_->add("texts/" + part + ".json"); }

std::string Game::setting(const std::string& name) const {
  const auto found = settings_.find(name);
  return found == settings_.end() ? "" : found->second;
}

void Game::setSetting(const std::string& name, const std::string& value) { settings_[name] = value; }

void Game::showHelpRate() {
  engine.time->after(200, [this] { sounds->answer("thankyou"); });
  offerStorePage("rate");
}

void Game::offerStorePage(const std::string& key) {
  engine.time->after(1, [this, key] {
    const std::string spoken = rules_.asksInDeviceLanguage ? engine.device->language() : language;
    // Returns a copy, which is needed: for a missing text `find` hands back the key, and that is a
    // temporary here.
    const auto text = [&](const char* part) { return texts_->find(key + part, spoken); };
    engine.dialogs->alert({text(".title"), text(".text"), {text(".no"), text(".yes")}}, [this](int button) {
      // Buttons count from 1 in the order of their labels, so 2 is yes.
      if (button == 2) engine.device->openAddress(setting("storeAddress"));
    });
  });
}

// Scene changes.

void Game::changeScene(const std::string& scene, double ms) {
  // Stops running transitions first, so that none from the scene being left goes on into the next.
  engine.cancelAllTransitions();
  engine.time->after(1, [this] { engine.collectGarbage(); });
  engine.scenes->goTo(scene, ms);
}

void Game::direct(const std::string& scene) {
  sceneState.nextscene = scene;
  changeScene(scene, 1000);
}

// An empty name keeps the target that was set before; startLevel does the same with a slower
// change.
void Game::relay(const std::string& scene) {
  if (!scene.empty()) sceneState.nextscene = scene;
  changeScene(scene::relay, 300);
}

void Game::startLevel(const std::string& scene) {
  if (!scene.empty()) sceneState.nextscene = scene;
  changeScene(scene::relay, 1000);
}

// Levels.

void Game::play(LevelOrder order) {
  prepare(std::move(order));
  // Reads order_, since `order` has been moved from.
  direct(ways.at(order_.battle).card);
}

void Game::prepare(LevelOrder order) {
  order_ = std::move(order);
  // Once set, these two stay set. Other modes than the campaign leave record.position alone, so
  // the player's place there is kept.
  run.older.playedRandomLevel |= order_.mode == Mode::random;
  run.older.playedEndlessLevel |= order_.mode == Mode::endlessTest;
  if (order_.mode == Mode::campaign) record.position = order_.level;
}

// Without `instead` the same order runs again, `again` included; a change of level clears that
// member.
void Game::playAgain(const std::optional<LevelIdentity>& instead) {
  if (instead) {
    order_.level = *instead;
    order_.again = nullptr;
  }
  if (order_.mode == Mode::campaign) record.position = order_.level;
  relay(ways.at(order_.battle).card);
}

// The caller must have moved record.position on to the next level before.
void Game::playNext() {
  order_.level = record.position;
  order_.again = nullptr;
  relay(ways.at(order_.battle).card);
}

void Game::startGeneratedLevel(Mode mode) {
  sounds->answer("loading");
  play({.mode = mode,
        .level = mode == Mode::random ? randomLevel : endlessTestLevel,
        .color = palette::accent[7]});
}

void Game::countGarbagePass() {
  if (++garbagecountnumber_ < 3) return;
  engine.collectGarbage();
  // Starting again from 1 makes every second call collect from then on: 2 returns early, 3
  // collects.
  garbagecountnumber_ = 1;
}

// The back key and the application's events.

bool Game::onKey(const engine::KeyEvent& event) {
  if (event.name == "back" && shop && shop->isOpen()) {  // whatever lies below it
    // The shop closes on release, but the press is swallowed too.
    if (!event.down) shop->leave();
    return true;
  }
  // True tells that the key has been dealt with, so nothing else acts on it during a change of
  // scenes or while the lock is held.
  if (!lock.isOpen() || engine.scenes->isChanging()) return true;
  if (event.name != "back" || event.down) return false;
  // The text "nil" asks whether to quit, the main menu asks first when a level is running, and any
  // other name is opened without a question.
  const std::string& target = sceneState.returnTo;
  if (target == "nil") {
    askToLeave("game", [this] { engine.quit(); });
  } else if (target == scene::mainMenu && insidelevel) {
    askToLeave("level", [this] { startLevel(scene::mainMenu); });
  } else if (!target.empty()) {
    direct(target);
  }
  return true;  // also when nothing happens: the phone would close the game
}

void Game::tellOfLostSaves() {
  // The flag is raised only when saves have been lost, as the left side is tested first. After
  // that the message does not come again.
  if (!engine.files->hasLostSaves() || std::exchange(knowsOfLostSaves_, true)) return;
  engine.dialogs->alert({text("saves.title"), text("saves.text")});
}

// asked() and stayed() enclose the question for the scene; after a yes, `leave` runs and stayed()
// is not called. Yes is button 1 here, unlike in offerStorePage.
void Game::askToLeave(const std::string& what, engine::Callback leave) {
  const std::string key = "exit." + what;
  auto* scene = dynamic_cast<GameScene*>(engine.scenes->currentScene());
  if (scene) scene->asked();
  engine.dialogs->ask({text(key + ".title"), text(key + ".text"), {text(key + ".yes"), text(key + ".no")}},
                      [scene, time = scene ? scene->time : nullptr, leave = std::move(leave)](int button) {
                        if (button == 1) {
                          leave();
                        } else if (time) {  // else a card has made room for its battle, which nobody asked
                          scene->stayed();
                        }
                      });
}

void Game::onSystem(engine::SystemEvent event) {
  switch (event) {
    case engine::SystemEvent::exit:
    case engine::SystemEvent::suspend:
      // A phone may end a suspended application without another event, so suspending saves as much
      // as leaving does.
      saveProgress();
      if (engine.files->hasLostSaves()) saveWonTable(won_);  // there may be room again
      if (run.savesettings) saveSettings(*this);
      for (const engine::Callback& keep : keepers) keep();
      break;
    case engine::SystemEvent::resume:
      timewithoutpush = engine.device->seconds();
      break;
    case engine::SystemEvent::start:
      break;
  }
}

void Game::reportError(const std::string& scene, const std::string& message, const std::string& stack) {
  if (!analyticsallowed) return;
  engine.analytics->log(scene + " ERROR: " + message + (stack.empty() ? "" : " " + stack) +
                        " on device: " + engine.device->model());
}

// Look.

void Game::showHourglass(Color color) {
  // Takes away an earlier hourglass, as the reference to it is about to be overwritten.
  if (hourglass) hourglass->remove();
  auto glass = engine.stage->top->image("images/quillmere/waiting.png", 64, 64);
  glass->setScale(0.7f);
  glass->moveTo(160, 240);
  glass->fill = color;
  hourglass = glass;
}

// 0 stands for the Halloween pictures, which go before the chosen theme, and 1 for the plain ones.
// The chosen theme counts only with Themed::all.
int Game::pictureTheme() const {
  if (run.halloweenstatus && themedPictures != Themed::none) return 0;
  return themedPictures == Themed::all ? run.currenttheme : 1;
}

// With theme 3, "a.png" becomes "a_theme3.png" if that file exists and stays "a.png" if not. The
// answer is kept under "a.png_theme3", so the files are asked once for each name and theme.
std::string Game::themedFile(const std::string& file) const {
  const int theme = pictureTheme();
  if (theme == 1) return file;
  const std::string suffix = theme == 0 ? "_h" : "_theme" + std::to_string(theme);
  auto [known, isNew] = themedFiles_.try_emplace(file + suffix);
  if (isNew) {
    std::string variant = file;
    // Without a dot rfind gives npos, and min then puts the suffix at the end.
    variant.insert(std::min(file.rfind('.'), file.size()), suffix);
    known->second = engine.files->exists(Folder::resources, variant) ? variant : file;
  }
  return known->second;
}

// Adding light to white changes nothing, so the normal blend is used there.
engine::Blend Game::glow() const { return isWhite(*this) ? engine::Blend::normal : engine::Blend::additive; }

}  // namespace shell
