#include "battle/scene.h"

#include "shell/sound.h"

namespace battle {

using engine::Easing;
using engine::Folder;
using engine::Property;
using shell::LevelIdentity;
using shell::Mode;

namespace {

constexpr double idleCheck = 25000, naniteCheck = 1000;
constexpr long idleSeconds = 280;

}  // namespace

LevelScene::LevelScene(shell::Game& game, std::shared_ptr<Kept> kept, OverlaysFactory overlays)
    : GameScene(game, "level"), kept_(std::move(kept)), overlays_(std::move(overlays)) {}

// Which level, by game mode.

Level LevelScene::findLevel() {
  auto read = [this](Folder folder, const std::string& file) {
    return game.engine.files->read(folder, file);
  };
  auto random = [this](int lowest, int highest) { return game.engine.random(lowest, highest); };
  if (!kept_->data) {
    kept_->data = std::make_unique<campaign::LevelData>(
        [&](const std::string& file) { return read(Folder::resources, file); }, random);
  }

  LevelRequest request;
  request.mode = game.currentMode();
  request.identity = request.mode == Mode::casual ? game.run.casual : game.position();
  request.difficulty = game.difficulty;
  request.endless = game.run.endlesscasual;
  request.casualMoney = game.run.ringsatstartincasualmode;
  request.again = game.WiederholungVonRandomMap;

  game.sceneState.level = request.mode == Mode::random        ? shell::randomLevel
                          : request.mode == Mode::endlessTest ? shell::endlessTestLevel
                                                              : request.identity;

  auto endless = std::static_pointer_cast<EndlessLevel>(game.keptEndlessLevel);
  Level level = LevelSource(*kept_->data, read, random).find(request, kept_->random, endless);
  game.keptEndlessLevel = endless;
  layOut(level, game.top(), game.hasNotch);
  return level;
}

// The battle is built behind the intro card.

void LevelScene::build() {
  game.insidelevel = true;
  game.bheight = game.topInset;
  game.timewithoutpush = game.engine.device->seconds();
  game.record.actualLevel = std::min(game.record.actualLevel, campaign::levelsInWorld);
  game.engine.stage->background = game.theme.GC_levelBG;
  const Mode mode = game.currentMode();
  game.run.didweplayrandomlast = mode == Mode::random;
  const LevelIdentity position = game.position();
  const LevelIdentity& place = mode == Mode::random ? shell::randomLevel : position;
  game.sounds->lookupmusic(place.galaxy, place.system);
  if (mode == Mode::campaign) game.saveLastPlayed(position);

  auto ground =
      view->rectangle(game.right() - game.left(), game.bottom() - game.top(), game.theme.GC_levelBG);
  ground->moveTo(160, 240);

  BattleParts parts;
  parts.overlays = overlays_;
  try {
    parts.level = findLevel();
    parts.rules = rulesFor(mode, game.sceneState.level, position, parts.level.weaponsallowed);
    battle_ = std::make_unique<Battle>(game, *kept_->data, view, time, std::move(parts));
  } catch (const std::exception& problem) {
    view->removeChildren();  // controls of a battle that was built half way
    error(problem.what(), "");
  }

  auto cover = view->rectangle(game.right() - game.left() + 128, game.bottom() - game.top() + 128,
                               game.theme.GC_levelBG);
  cover->moveTo(160, 240);
  topoverlay_ = cover;
}

void LevelScene::opened() {
  // From here on the cover stands for the card's background.
  if (game.card.background) game.card.background->remove();
  if (!battle_) return;
  game.sceneState.buttonsactive = false;
  topoverlay_->name = "start";
  topoverlay_->isEnabled = [] { return true; };
  topoverlay_->onTouch = [this](const engine::TouchEvent& touch) {
    if (touch.phase == engine::TouchPhase::began) {
      game.engine.stage->setFocus(topoverlay_, touch.id);
      tap_ = touch.id;
      battle_->touched();
    } else if (touch.isRelease() && tap_ == touch.id) {
      start();
    }
    return true;
  };
  showTapText();

  // These run on while the battle is paused.
  time->every(idleCheck, [this] {
    if (game.engine.device->seconds() > game.timewithoutpush + idleSeconds)
      game.sounds->voice("VO_areyouthere1");
  });
  time->every(naniteCheck, [this] {
    if (!game.haveNanitesUpdated) return;
    game.haveNanitesUpdated = false;
    battle_->purse.addNanites(0);
  });
}

void LevelScene::showTapText() {
  const shell::IntroCard& card = game.card;
  if (card.hourglass)
    time->to(card.hourglass, {{Property::alpha, 0}}, {.ms = 450, .delay = 5, .easing = Easing::inQuad});
  if (!card.taptostarttext) return;
  time->to(card.taptostarttext, {{Property::alpha, 1}},
           {.ms = 750, .delay = 10, .easing = Easing::inQuad, .done = [this] { blinkTapText(true); }});
}

void LevelScene::blinkTapText(bool out) {
  if (!game.card.taptostarttext) return;
  time->to(
      game.card.taptostarttext, {{Property::alpha, out ? 0 : 1}},
      {.ms = out ? 750. : 950., .delay = out ? 10. : 260., .easing = Easing::inOutQuad, .done = [this, out] {
         blinkTapText(!out);
       }});
}

// The first tap.

void LevelScene::start() {
  if (!topoverlay_->onTouch) return;
  topoverlay_->onTouch = nullptr;
  const shell::IntroCard& card = game.card;
  if (card.textgroup1)
    time->to(card.textgroup1, {{Property::alpha, 0}}, {.ms = 950, .easing = Easing::outQuad});
  if (card.halloweenfx) {
    time->to(card.halloweenfx, {{Property::alpha, 0}}, {.ms = 800, .delay = 2, .easing = Easing::outQuad});
  }
  if (card.textgroup2) {
    time->to(card.textgroup2, {{Property::alpha, 0}},
             {.ms = 1000, .delay = 3, .easing = Easing::outQuad, .done = [this] { game.card.remove(); }});
  }
  time->to(topoverlay_, {{Property::alpha, 0}},
           {.ms = 750, .delay = 1003, .easing = Easing::inQuad, .done = [this] { topoverlay_->remove(); }});
  battle_->hud->fadeIn();
  battle_->field->startMysticEffect();
  battle_->resumegame();
  game.sounds->playLevelMusic();
}

// Leaving, whichever way.

void LevelScene::closing() {
  if (battle_) battle_->leave();
  game.card.remove();
}

void LevelScene::closed() { battle_.reset(); }

bool LevelScene::error(const std::string& message, const std::string& stack) {
  if (game.analyticsallowed) {
    game.engine.analytics->log("level ERROR: " + message + " on device: " + game.engine.device->model() +
                               "with EVENT STACKTRACE: " + stack);
  }
  if (isAlertOpen_) return true;
  isAlertOpen_ = true;
  const std::string text = game.text("battle.error.text", {{"mail", game.setting("supportMail")}});
  game.engine.dialogs->alert({game.text("battle.error.title"), text, {game.text("battle.error.button")}},
                             [this, time = time](int) {
                               if (!time) return;  // the battle has been left meanwhile
                               isAlertOpen_ = false;
                               if (battle_) battle_->leave();
                               time->after(1000, [this] { game.relay("newmainmenu"); });
                             });
  return true;
}

void registerScenes(shell::Game& game, OverlaysFactory overlays) {
  game.engine.scenes->add("level", [&game, overlays, kept = std::make_shared<Kept>()] {
    return std::make_unique<LevelScene>(game, kept, overlays);
  });
}

}  // namespace battle
