#include "menu/share_mail.h"

namespace menu {
namespace {

std::string fill(std::string text, const std::string& name, const std::string& value) {
  if (size_t place = text.find(name); place != std::string::npos) text.replace(place, name.size(), value);
  return text;
}

// Nothing before the first win since the splash.
std::string lastWin(const shell::Game& game) {
  const auto& won = game.run.wonScreenshot;
  if (!won.world) return "";
  constexpr int kepler = 2;
  bool isTutorial = *won.world == 1 && won.system != kepler;
  int shownWorld = won.system == kepler ? *won.world : *won.world - 1;
  std::string text = game.text(*won.world == 0 ? "mail.random" : isTutorial ? "mail.tutorial" : "mail.world");
  text = fill(text, "{world}", std::to_string(shownWorld));
  text = fill(text, "{level}", std::to_string(won.level.value_or(0)));
  return fill(text, "{difficulty}", won.difficulty);
}

}  // namespace

engine::Mail shareMail(const shell::Game& game) {
  engine::Mail mail;
  mail.subject = game.text("mail.subject");
  mail.body = "<html><body>" + lastWin(game) + game.text("mail.invitation") + game.setting("storeAddress") +
              "<br><br></body></html>";
  mail.html = true;
  using engine::Folder;
  const char* ownPicture = "OVScreenshot.jpg";
  if (game.run.wonScreenshot.savedimage && game.engine.files->exists(Folder::temporary, ownPicture)) {
    mail.attachments.push_back({Folder::temporary, ownPicture, "image/jpg"});
  } else {
    mail.attachments.push_back({Folder::resources, "OVScreenshot.png", "image/png"});
  }
  mail.attachments.push_back({Folder::resources, "Icon-xxxhdpi.png", "image/png"});
  return mail;
}

}  // namespace menu
