/*
 * Puts requests to the player through the device's dialogs, mail and store. Texts come from
 * deviceText, yes-or-no questions go through ask, which runs the given action after "yes" alone,
 * and watchForPlayer works by itself on a timeline once it is started.
 */
#include "dormant/requests.h"

#include <nlohmann/json.hpp>

#include "shell/sound.h"

namespace dormant {

std::string deviceText(const shell::Game& game, const std::string& key, const std::string& language) {
  // The file is asked for anew at each call, and `text` refers into `texts`. An unknown key
  // throws, and so does a text without English when the language is missing.
  const engine::Json texts = game.engine.files->resource("texts/older_menus.json"), &text = texts.at(key);
  return text.at(text.contains(language) ? language : "en");
}

std::string deviceText(const shell::Game& game, const std::string& key) {
  return deviceText(game, key, game.engine.device->language());
}

namespace {

void ask(shell::Game& game, const std::string& key, const std::string& language, engine::Callback whenYes) {
  const auto text = [&](const char* part) { return deviceText(game, key + part, language); };
  game.engine.dialogs->alert({text(".title"), text(".text"), {text(".no"), text(".yes")}},
                             [whenYes = std::move(whenYes)](int button) {
                               // Buttons count from 1 in the order given, so 2 is "yes".
                               if (button == 2) whenYes();
                             });
}

}  // namespace

void askForFeedback(shell::Game& game, const std::string& language) {
  ask(game, "feedback", language, [&game] {
    game.engine.device->openAddress("mailto:" + game.setting("feedbackMail") + "?subject=HexmoorFeedback");
  });
}

void askForCoffee(shell::Game& game, const std::string& language) {
  ask(game, "coffee", language, [&game] {
    const std::string coffee = game.setting("coffeeProduct");
    game.engine.store->consume(coffee);  // the last one has been drunk
    game.engine.store->purchase(coffee);
  });
}

void mailAFriend(shell::Game& game) {
  engine::Mail mail;
  mail.subject = deviceText(game, "friend.subject");
  mail.body = deviceText(game, "friend.text") + game.setting("storeAddress") +
              " #Android #GooglePlay #TowerDefense #indiedev #gamedev #mobilegame";
  mail.html = true;
  mail.attachments = {{engine::Folder::resources, "Icon-167.png", "image/png"}};
  game.engine.device->sendMail(mail);
}

void watchForPlayer(shell::Game& game, const engine::Ref<engine::Timeline>& time) {
  constexpr double pause = 25000;
  constexpr long patience = 280;  // seconds
  // After a touch at 0 s a check at 275 s stays silent and one at 300 s speaks, then again every
  // 25 s until timewithoutpush is renewed.
  time->every(pause, [&game] {
    if (game.engine.device->seconds() > game.timewithoutpush + patience) game.sounds->play("VO_areyouthere1");
  });
}

}  // namespace dormant
