/*
 * Runs the title screen and the campaign map as two parts of one scene and turns what is tapped on
 * them into scene changes or level starts. build() clears what the last battle left, repairs the
 * saved position, sets the colours and only then makes both parts, handing them callbacks into
 * this class. opened() decides which of the two is seen first, by flags in game.run that other
 * scenes and the system window set. closed() drops the parts again.
 */
#include "menu/main_menu.h"

#include "menu/campaign.h"
#include "menu/share_mail.h"
#include "shell/printers.h"
#include "shell/settings.h"
#include "shell/sound.h"
#include "shell/theme.h"

namespace menu {

namespace palette = shell::palette;

// Read with level - 1, so a colony that is announced must have a level from 1 to levelsInWorld.
constexpr const char* numberVoices[progress::levelsInWorld] = {"one", "two",   "three", "four", "five",
                                                               "six", "seven", "eight", "nine"};

void MainMenu::build() {
  appearsSoftly = true;
  forgetLastBattle();
  shell::restoreSettings(game);
  progress::Record& record = game.record;
  // The position may still be that of a level outside the campaign. Any system but Kepler becomes
  // Sol here, before the music is looked up by it, and a level past the end of a world becomes 1.
  if (record.position.system != progress::kepler) record.position.system = progress::sol;
  game.sounds->lookupmusic(record.position);
  if (record.position.level > progress::levelsInWorld) record.position.level = 1;
  if (rules_.older.opensKeplerMaps && isKeplerOpen(record, game.wonTable()))
    game.run.theKeplerSystemLevelsareUnlocked = true;
  game.bheight = game.topInset;
  // Has to come before the parts are made: a colony plate, for one, copies its colours from the
  // theme when it is built.
  applyColours();

  title_ = std::make_unique<TitleScreen>(game, view, time, rules_, titleActions());
  map_ = std::make_unique<WorldMap>(
      game, view, time, rules_,
      WorldMap::Actions{.startColony = [this](const auto& colony, auto color) { startColony(colony, color); },
                        .startRandom = [this] { startGenerated(shell::Mode::random); },
                        .startEndless = [this] { startGenerated(shell::Mode::endlessTest); },
                        .back = [this] { closeMap(); },
                        .chooseDifficulty = [this] { game.relay(shell::scene::difficulty); },
                        .chooseSystem = [this] { openSystemWindow(); }});
  shell::TextPrinter score(game, view, shell::printStyles::menuScore);
  score.print(std::to_string(record.totalGameHighScore), 160,
              game.hasNotch ? game.safeTop() + 2 : game.top() + 7.5f);
}

void MainMenu::applyColours() {
  if (game.run.halloweenstatus) {
    shell::applyMysticPalette(game);
  } else {
    shell::applyTheme(game, game.run.currenttheme);
  }
}

void MainMenu::forgetLastBattle() {
  game.insidelevel = false;
  game.run.casual.endless = false;
  game.haveNanitesUpdated = false;
  game.card.remove();
  if (game.hourglass) game.hourglass->remove();
}

void MainMenu::opened() {
  title_->enter();
  game.sounds->handOverToMenuMusic(2000);
  // The single | is needed: both flags must be cleared on each visit. With || a set worldplayed
  // would leave systemchanged standing, and the map would open once more at a later visit.
  if (std::exchange(game.run.worldplayed, false) | std::exchange(game.run.systemchanged, false)) {
    title_->hide();
    showMap();
  }
}

void MainMenu::closed() {
  if (game.ratingPopup) game.ratingPopup->closeratingpopup();
  // The window goes first, since its callback uses the map.
  systemWindow_.reset();
  title_.reset();
  map_.reset();
}

// The lock taken here is given back in showMap(), when the map has come in, so it spans both
// animations.
void MainMenu::openMap() {
  game.beginAction();
  title_->leave([this] { showMap(); });
}

void MainMenu::showMap() {
  map_->show([this] { game.endAction(); });
}

void MainMenu::askForRating() {
  if (game.ratingPopup) game.ratingPopup->showratingpopup(view);
}

void MainMenu::closeMap() {
  map_->hide([this] { title_->comeBack([this] { game.endAction(); }); });
}

TitleScreen::Actions MainMenu::titleActions() {
  // The lock stays closed, as the screen is being left. The scene's name is copied into the
  // callback, which runs long after this method has returned.
  const auto leadTo = [this](const std::string& scene) -> engine::Callback {
    return [this, scene] {
      game.beginAction();
      if (scene == shell::scene::levelCreator) game.showHourglass(palette::accent[6]);
      game.relay(scene);
    };
  };
  // What stays here closes the lock for a moment.
  const auto stay = [this](engine::Callback act) -> engine::Callback {
    // The lock opens 200 ms after the action has returned, not when a dialog or page that it
    // opened is closed.
    return [this, act = std::move(act)] {
      game.beginAction();
      act();
      reopenLater(200);
    };
  };
  const auto visit = [this](const char* address) { game.engine.device->openAddress(game.setting(address)); };
  return {.start = [this] { openMap(); },
          .rate = [this] { askForRating(); },
          .modes = leadTo(shell::scene::modes),
          .levelCreator = leadTo(shell::scene::levelCreator),
          .language = leadTo(shell::scene::language),
          .settings = leadTo(shell::scene::settings),
          .difficulty = leadTo(shell::scene::difficulty),
          .news = leadTo(shell::scene::news),
          .gameServices = stay([this] {
            game.engine.dialogs->alert({game.text("title.services.title"),
                                        game.text("title.services.text"),
                                        {game.text("title.services.ok")}});
          }),
          .shareMail = stay([this] { game.engine.device->sendMail(shareMail(game)); }),
          .webPage = stay([this, visit] {
            visit("webAddress");
            game.engine.time->after(2, [this] { game.showHelpRate(); });
          }),
          .shop = stay([this] {
            if (game.shop) game.shop->openPopup();
          }),
          .moreGames = stay([visit] { visit("developerAddress"); })};
}

// Starting a level.

void MainMenu::startColony(const shell::LevelIdentity& colony, engine::Color color) {
  game.run.pointarrowallowed = false;
  game.record.position = colony;
  // Remembers the choice in the colony's world; where no such world is served there is nothing to
  // remember.
  if (auto* world = game.record.servedWorld(colony)) {
    world->currentSelectedLevel = colony.level;
  }
  game.sounds->effect("choosecolony");
  announce({.level = colony, .color = color});
}

// "Level", then the card fades in, while the number and "selected" are still heard.
void MainMenu::announce(const shell::LevelOrder& order) {
  const shell::LevelIdentity& colony = order.level;
  // The order is copied, because the caller's is a temporary that is gone when the first voice
  // ends.
  auto sayNumber = [this, order] {
    if (game.voiceFXOn) {
      // This callback holds the game and not the menu, for the menu may be closed by the time the
      // number has been spoken.
      game.sounds->playlevelvoice(numberVoices[order.level.level - 1],
                                  [&game = game] { game.sounds->play("selected"); });
    }
    // Must be set before game.play(), which leaves this scene while the voice is still speaking.
    keepsSounds = true;
    game.play(order);
  };
  auto whenSaid = [this, sayNumber] {
    // The player may have gone elsewhere during the first word; then no level is started.
    if (isShown() && !game.engine.scenes->isChanging()) sayNumber();
  };
  // With voices off the second half is not evaluated, and the level starts at once.
  const bool isSpeaking =
      game.voiceFXOn && game.sounds->playlevelvoice(colony.isTutorial() ? "tutorial" : "world", whenSaid);
  // A voice that cannot play must not hold up the start.
  if (!isSpeaking) sayNumber();
}

void MainMenu::startGenerated(shell::Mode mode) {
  game.sounds->effect("click");
  keepsSounds = true;
  game.startGeneratedLevel(mode);
}

// Changing the star system.

void MainMenu::openSystemWindow() {
  map_->hidePointer();
  // Asked anew at each opening, since it decides both the text and what the window is told about
  // Kepler.
  const bool keplerIsOpen = isKeplerOpen(game.record, game.wonTable());
  const std::string weapons = rules_.older.praisesKepler ? game.text("system.weapons") : "";
  systemWindow_ = std::make_unique<SystemWindow>(
      game, view, time, keplerIsOpen,
      keplerIsOpen ? game.text("system.open") : game.text("system.locked", {{"weapons", weapons}}),
      [this](int system) {
        // The flag makes opened() go straight to the map when the player returns from the
        // hyperdrive scene, so it is set before that scene is called.
        map_->showSystem(system);
        game.prepare({.level = {1, system, 1, 1}});  // its map opens there, whatever was played before
        game.run.systemchanged = true;
        game.relay(shell::scene::hyperdrive);
      },
      [this] { systemWindow_.reset(); });
}

}  // namespace menu
