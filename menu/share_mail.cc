/*
 * Builds an HTML mail that recommends the game: a sentence about the last won level if there is
 * one, the invitation and the store address, then a picture and the icon as attachments. Sentence
 * and picture both come from the run's `wonScreenshot`, which is read here and not changed.
 */
#include "menu/share_mail.h"

namespace menu {
namespace {

// Nothing before the first win since the splash.
std::string lastWin(const shell::Game& game) {
  const auto& won = game.run.wonScreenshot;
  if (!won.world) return "";
  const shell::LevelIdentity colony{1, won.system.value_or(progress::sol), *won.world, won.level.value_or(0)};
  // Outside Kepler the shown number is one below the stored world, so world 3 reads as 2; Kepler's
  // worlds are shown as stored.
  const int shownWorld = colony.isIn(progress::kepler) ? colony.world : colony.world - 1;
  return game.text(colony.world == 0     ? "mail.random"
                   : colony.isTutorial() ? "mail.tutorial"
                                         : "mail.world",
                   {{"world", std::to_string(shownWorld)},
                    {"level", std::to_string(colony.level)},
                    {"difficulty", won.difficulty}});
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
  // The flag alone is not enough: the picture lies in the temporary folder and may be gone, so the
  // bundled one stands in.
  if (game.run.wonScreenshot.savedimage && game.engine.files->exists(Folder::temporary, ownPicture)) {
    mail.attachments.push_back({Folder::temporary, ownPicture, "image/jpg"});
  } else {
    mail.attachments.push_back({Folder::resources, "OVScreenshot.png", "image/png"});
  }
  mail.attachments.push_back({Folder::resources, "Icon-xxxhdpi.png", "image/png"});
  return mail;
}

}  // namespace menu
