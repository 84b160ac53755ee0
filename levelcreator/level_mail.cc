/*
 * Mails the level as an attached file. The two public functions only choose the words and, for the
 * makers, the address; `send` does the work for both and reports false, without opening a mail,
 * when the draft cannot be saved.
 */
#include "levelcreator/level_mail.h"

#include "levelcreator/draft.h"

namespace levelcreator {
namespace {

// The mail carries the autosave, which may be older than what the player sees.
bool send(shell::Game& game, engine::Mail mail) {
  Draft& draft = draftOf(game);
  // The attachment is read from the file, not from memory, so an unsaved draft is written first.
  if (!draft.isSaved() && !draft.save()) return false;
  mail.attachments = {{engine::Folder::documents, autosaveFile, "application/json"}};
  game.engine.device->sendMail(mail);
  return true;
}

}  // namespace

bool mailToFriend(shell::Game& game) {
  return send(game, {.subject = "Ordvane - My own level",
                     .body = "Here is the saved level I have created in Ordvane. Get the game at " +
                             game.setting("webAddress")});
}

bool mailToMakers(shell::Game& game) {
  return send(game, {.subject = "A ORDVANE Player Created Level",
                     .body = "I have created a level for Ordvane and want to allow Vekterragames to publish "
                             "the level on their servers for all Ordvane players.",
                     .to = game.setting("supportMail")});
}

}  // namespace levelcreator
