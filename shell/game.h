// What the scenes share. One Game lives as long as the application and is passed by reference.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/engine.h"
#include "progress/progress.h"
#include "progress/won.h"
#include "shell/button_lock.h"
#include "shell/intro_card.h"
#include "shell/level_order.h"
#include "shell/palette.h"

namespace campaign {
class LevelData;
}
namespace levelcreator {
class Draft;
}

namespace shell {

class SoundService;
class VideoRewards;
class Texts;

// Asks for a rating with five stars; built by the options.
class RatingPopup {
 public:
  virtual ~RatingPopup() = default;
  virtual void showratingpopup(const engine::Ref<engine::Group>& parent) = 0;  // replaces an open one
  virtual void closeratingpopup() = 0;
};

// The nanite shop, built by the options; every scene opens it over itself.
class Shop {
 public:
  virtual ~Shop() = default;
  virtual void initstore() = 0;
  virtual void openPopup() = 0;
  virtual void restoreFromSettings() = 0;
  virtual void removeShopPopup() = 0;
  virtual void leave() = 0;  // as its own button does: not while the store works on a purchase
  virtual bool isOpen() const = 0;
};

// Where the game is.
struct SceneState {
  std::string nextscene = scene::splash;  // what the relay shows next
  // Target of the back key. "nil": the top level; empty: it does nothing.
  std::string returnTo = "nil";
  Color textColor = rgb(182, 176, 191);  // of the theme
};

// Colours that a theme changes. Families are read whenever something is drawn, never cached.
struct ThemeColors {
  Color GC_levelBG = rgb(22, 22, 23), GC_innerPath = rgb(52, 51, 53), GC_outerPath = rgb(38, 38, 38);
  Color GC_W1_fillBG = GC_levelBG, GC_W1_borderCircle = GC_outerPath;
  Color GC_levelcolor = rgb(0, 122, 255), GC_hudtext = rgb(100, 102, 100), GC_startbtn = rgb(255, 204, 0);
  Color GC_ratebtn = rgb(255, 45, 85), GC_selmaintext = rgb(150, 150, 150);
  Color GC_notsolvedcolor = rgb(66, 63, 68), GC_topguinumber = rgb(255, 255, 255);
  Color GC_wavetimerbar_clickable = rgb(88, 86, 214), GC_wavetimerpoint_val1 = rgb(52, 51, 53);
  Color GC_wacetpointBG = rgb(38, 38, 38);
  Color GC_W1_fillArea_OFF = GC_innerPath, GC_W1_weapontypimg_OFF = GC_innerPath;
};

struct DifficultyLook {
  const char* name;
  const char* icon;
  Color color;
};
inline constexpr DifficultyLook difficultyLooks[3] = {
    {"easy", "images/ordvane/dificon_easy.png", palette::accent[4]},
    {"normal", "images/ordvane/dificon_normal.png", palette::accent[3]},
    {"hard", "images/ordvane/dificon_hard.png", palette::accent[1]}};

// Values that live from one showing of the splash to the next. The reset is an assignment: `run = {}`.
struct RunningGlobals {
  bool downloadallowedatfirststart = true;  // the news are read anew
  bool starrate_shown[3] = {};
  bool showedkeplerreminderforratinggame = false;
  int wonalevelcount = 0, lostthreetimesinarow = 0, showedlostwindowmessagethreetimes = 0;
  int tipsDue = 0;  // after wins

  LevelOrder casual{.mode = Mode::casual};  // chosen last for casual play
  bool theKeplerSystemLevelsareUnlocked = false;
  std::shared_ptr<levelcreator::Draft> levelDraft;                      // on which the level creator works
  std::map<std::string, engine::Ref<engine::Download>> levelDownloads;  // the last one of each file

  bool pointarrowallowed = true;                    // the map points at the star systems
  bool systemchanged = false, worldplayed = false;  // the main menu opens on its map
  int currenttheme = 1;

  struct WonScreenshot {
    bool savedimage = false;
    std::string difficulty;
    std::optional<int> system, world, level;
  } wonScreenshot;

  bool halloweenstatus = false;  // mystic mode
  bool savesettings = false, hasReadSettings = false;
  bool soundmodechangedetected = false;  // the music is loaded anew although it plays

  // What only older editions change or ask for.
  struct {
    bool playedRandomLevel = false, playedEndlessLevel = false;
    int keplerPages = 0;  // of the campaign map; 0: one for each world, and the last one
  } older;
};

inline constexpr int specialWeaponNanitesCosts = 10;

// What an edition of the game does in its own way from its start on. The defaults are today's.
struct StartRules {
  std::string saves = "prem";  // part of the names of its save files: each edition has its own
  int difficulty = 2;          // of a new player
  bool asksForConsent = true;
  bool asksInDeviceLanguage = false;  // for a rating
  std::string analyticsKey = {};      // else the setting's
  bool testsAds = false;
  bool hasSecondVideos = true;  // from another service, which helps out
};

// Which looks have pictures of their own.
enum class Themed { all, mysticOnly, none };

class Game {
 public:
  // Reads or creates the save files, starts sound and services, registers the shell's scenes.
  // `begin` hops to the splash.
  explicit Game(engine::Engine& engine, StartRules rules = {});
  ~Game();
  void begin();

  engine::Engine& engine;

  SceneState sceneState;
  RunningGlobals run;
  ThemeColors theme;

  // Closed while something else has the player's attention.
  ButtonLock lock;
  // An action of a control holds it until `endAction`, or until the next scene is shown.
  void beginAction() { acting_ = lock.hold(); }
  void endAction() { acting_ = nullptr; }

  // Goes to the card of this level, and from there to its battle.
  void play(LevelOrder order);
  void prepare(LevelOrder order);  // only the order, for whoever knows another way there
  // The same from a battle that is over: its level again, or another one in its place, and after a win the
  // campaign's next colony.
  void playAgain(const std::optional<LevelIdentity>& instead = {});
  void playNext();
  // What is being played, or was played last.
  const LevelOrder& order() const { return order_; }
  void keepForRetry(std::shared_ptr<const battle::Level> level) { order_.again = std::move(level); }
  BattleWays ways;  // the kinds of battles

  const campaign::LevelData& levelData();  // weapons, waves and set-ups, read at first use

  progress::Record record;
  bool saveProgress();
  void saveLastPlayed(const LevelIdentity& level);
  void chooseLanguage(const std::string& code);
  void chooseDifficulty(int chosen);
  void answerConsent(bool allowsTailoredAds);

  // Which levels were won at which difficulty. Loaded and saved whole.
  const progress::WonTable& wonTable() const { return won_; }
  bool saveWonTable(const progress::WonTable& table);

  // The nanite balance has one owner. Never below 0; listeners (the battle's HUD) redraw.
  int nanites() const { return record.nanites(); }
  void setNanites(int balance) { record.setNanites(balance); }
  // From outside a battle: its HUD shows the new balance within a second.
  void changeNanites(int amount) {
    setNanites(progress::balanceAfter(nanites(), amount));
    haveNanitesUpdated = true;
  }
  bool haveNanitesUpdated = false;  // changed outside a battle

  std::string language = "en";
  int difficulty = 2;  // 1 easy, 2 normal, 3 hard
  LevelIdentity lastPlayed = {0, 0, 0, 0};
  bool musicOn = true, soundFXOn = true, voiceFXOn = true;
  bool hasUserConsentValue = true, showConsentScreen = false;
  bool analyticsallowed = false;

  // The text for a key in the player's language, else in English; texts live in "texts/*.json".
  const std::string& text(const std::string& key) const { return textIn(language, key); }
  const std::string& textIn(const std::string& language, const std::string& key) const;
  // The same with the places filled that it leaves open: {{"count", "100"}} replaces "{count}".
  std::string text(const std::string& key,
                   std::initializer_list<std::pair<const char*, std::string>> values) const;

  // From now on the texts of "texts/PART.json" are known too.
  void addTexts(const std::string& part);

  // Addresses, keys and ids, from "settings.json"; empty when there is none of this name.
  std::string setting(const std::string& name) const;
  void setSetting(const std::string& name, const std::string& value);

  std::unique_ptr<SoundService> sounds;
  std::unique_ptr<VideoRewards> videos;
  std::unique_ptr<Shop> shop;
  std::unique_ptr<RatingPopup> ratingPopup;

  IntroCard card{*this};
  // Lattice and stars between the background colour and the scenes.
  engine::Ref<engine::Node> ground;

  // Waits on top of everything during a slow scene change; the next scene removes it.
  engine::Ref<engine::Node> hourglass;
  void showHourglass(Color color);

  // Thanks the player and asks for a rating in the store.
  void showHelpRate();
  // A question whose "yes" opens the store page. Its texts are `key` with ".title", ".text", ".no", ".yes".
  void offerStorePage(const std::string& key);

  // Scene changes. `direct` shows the scene with a fade of 1000 ms; `relay` goes through the relay scene,
  // which drops every cached scene (300 ms); `startLevel` the same with 1000 ms. An empty name keeps the
  // target in sceneState.nextscene. All stop every running transition first.
  void direct(const std::string& scene);
  void relay(const std::string& scene = {});
  void startLevel(const std::string& scene);
  // Goes to the card of a new random or endless test level.
  void startGeneratedLevel(Mode mode);
  bool insidelevel = false;  // a battle was shown and the main menu not since
  // Called when the game may end without another word: what has to be kept is written now.
  std::vector<engine::Callback> keepers;

  // Screen layout.
  float left() const { return engine.stage->visible().left; }
  float top() const { return engine.stage->visible().top; }
  float right() const { return engine.stage->visible().right; }
  float bottom() const { return engine.stage->visible().bottom; }
  float width() const { return right() - left(); }
  float height() const { return bottom() - top(); }
  bool hasNotch = false;
  float topInset = 0, bottomInset = 0;  // rounded; 0 without a notch
  float gestureStrip = 0;               // the bottom inset of every device: full windows end above it
  // Controls stay between these.
  float safeTop() const { return top() + topInset; }
  float safeBottom() const { return bottom() - bottomInset; }
  float bheight = 0;  // taken at the top of the screen: topInset in battles and the main menu

  long timewithoutpush = 0;  // wall clock seconds of the last touch

  // "images/x.png" -> the mystic or theme variant of a battle picture, where one exists.
  std::string themedFile(const std::string& file) const;
  Themed themedPictures = Themed::all;  // battles change it while they last
  int pictureTheme() const;             // whose variant that is: 0 mystic mode, else the theme
  // Additive, except on the white theme without mystic mode.
  engine::Blend glow() const;

  // Tells the analytics service of an error that a callback threw.
  void reportError(const std::string& scene, const std::string& message, const std::string& stack = {});

 private:
  friend class RelayScene;
  friend class SplashScene;
  friend class GameScene;
  void loadSaveFiles();
  void changeScene(const std::string& scene, double ms);
  bool onKey(const engine::KeyEvent& event);
  void onSystem(engine::SystemEvent event);
  void askToLeave(const std::string& what, engine::Callback leave);
  void countGarbagePass();
  void tellOfLostSaves();  // once, and not in the middle of a battle

  std::string saveFile(const std::string& name, const std::string& end = ".json") const;

  const StartRules rules_;
  std::unique_ptr<Texts> texts_;
  progress::WonTable won_;
  std::map<std::string, std::string> settings_;
  LevelOrder order_;
  std::unique_ptr<campaign::LevelData> levelData_;
  ButtonLock::Hold changing_, acting_;  // until a scene is shown
  int garbagecountnumber_ = 1;
  bool knowsOfLostSaves_ = false;      // the player
  engine::Ref<engine::Node> loading_;  // until the first scene stands
  mutable std::map<std::string, std::string> themedFiles_;
};

}  // namespace shell
