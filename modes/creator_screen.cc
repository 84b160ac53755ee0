#include "modes/creator_screen.h"

#include "battle/level.h"
#include "campaign/wave_file.h"
#include "menu/label_button.h"
#include "shell/theme.h"

namespace modes {

using engine::Folder;
namespace palette = shell::palette;

void CreatorScreen::addContent() {
  waves_ = {"creeps.json", [](const std::string& text) { campaign::readCreatorWaves(text); }};
  map_ = {"HXMap.json", [](const std::string& text) { battle::readMap(text); }};
  showing_ = std::make_shared<bool>();
  blacklist_.downloadBlacklist();

  auto effect = view->emitter(shell::isWhite(game) ? "creatoreffect_opaque.json" : "creatoreffect.json");
  effect->moveTo(160, 240);
  auto title = addTitle(game.text("creator.title"));
  float y = addParagraph("creator.text1", title->y + 18);
  auto kit = view->text("ORDVANE CREATOR KIT ZIP", {.size = 14, .color = palette::accent[8]});
  kit->moveTo(160, y + 9);
  makeButton(kit, "creatorkit", [this] {
    game.engine.device->openAddress(game.setting("creatorKitAddress"));
    reopenLater(100);
  });
  addParagraph("creator.text2", y + 20);
  addField(waves_, "creator.waves", 276);
  addField(map_, "creator.map", 326);
  addStartButton();
  addReport();
}

// Its bottom edge.
float CreatorScreen::addParagraph(const std::string& key, float y) {
  const Color color = shell::isWhite(game) ? Color{0, 0, 0} : game.theme.GC_hudtext;
  auto text = view->text(game.text(key), {.size = 11, .color = color, .width = game.right() - game.left() - 16});
  text->anchorY = 0;
  text->moveTo(160, y);
  if (float room = 256 - y; key == "creator.text2" && text->height() > room) text->setScale(room / text->height());
  return y + text->height();
}

void CreatorScreen::addField(Source& source, const std::string& key, float y) {
  addParagraph(key, y - 16);
  source.field = game.engine.dialogs->textField({.x = 160, .y = y + 12, .width = game.right() - game.left() - 16,
                                                 .height = 24, .fontSize = 12,
                                                 .placeholder = "Enter path to file here..."});
  source.field->onInput = [this, &source](engine::TextFieldPhase phase) {
    if (phase == engine::TextFieldPhase::submitted || phase == engine::TextFieldPhase::ended) entered(source);
  };
}

void CreatorScreen::addStartButton() {
  const float y = 390;
  menu::LabelButtonStyle style = menu::widerMenuButton;
  style.fontSize = 20;
  auto button = menu::addLabelButton(view, 160, y, game.text("creator.play"), palette::accent[8], style);
  start_ = button.all;
  plate_ = button.plate;
  makeButton(start_, "start", [this] { start(); });

  error_ = view->group();
  error_->moveTo(160, y);
  error_->text(game.text("creator.error"), {.size = 14, .color = palette::accent[8]})->y = -9;
  auto hint = error_->text(game.text("creator.hint"), {.size = 14, .color = palette::accent[8]});
  hint->y = 9;
  if (hint->width() > 306) hint->setScale(306 / hint->width());
  showStartButton(true);
}

void CreatorScreen::addReport() {
  addParagraph("creator.reportCaption", 420);
  auto link = view->text(game.text("creator.report"), {.size = 12, .color = palette::accent[7]});
  link->moveTo(160, 444);
  makeButton(link, "reportlink", [this] {
    reportLink();
    reopenLater(100);
  });
}

void CreatorScreen::opened() {
  using engine::Property;
  plate_->setScale(0.3f);
  time->to(plate_, {{Property::xScale, 0.4f}}, {.ms = 950, .delay = 90, .easing = engine::Easing::outElastic});
}

void CreatorScreen::closing() {
  showing_.reset();
  for (Source* source : {&waves_, &map_}) {
    if (source->field) source->field->remove();
    source->field = nullptr;
  }
}

// A new address clears what an earlier one has brought.
void CreatorScreen::entered(Source& source) {
  const std::string address = source.field->text();
  if (address.empty()) return;
  source.isValid = false;
  if (blacklist_.isUrlBlacklisted(address)) {
    showDownloadError();
    return;
  }
  // A download that ends after this showing still stores its file, and tells nobody.
  std::weak_ptr<bool> showing = showing_;
  game.engine.network->download({.address = address, .post = true, .folder = Folder::documents, .file = source.file},
                                [this, &source, showing](const engine::DownloadResult& result) {
                                  if (showing.expired()) return;
                                  result.failed ? showDownloadError() : check(source);
                                });
}

void CreatorScreen::check(Source& source) {
  source.isValid = isPlayable(source);
  if (!source.isValid) showDownloadError();
}

bool CreatorScreen::isPlayable(const Source& source) const {
  auto text = game.engine.files->read(Folder::documents, source.file);
  if (!text) return false;
  try {
    source.check(*text);
    return true;
  } catch (const std::exception&) {
    return false;
  }
}

void CreatorScreen::showStartButton(bool shown) {
  start_->visible = shown;
  error_->visible = !shown;
}

void CreatorScreen::showDownloadError() {
  showStartButton(false);
  if (errorTimer_) errorTimer_->cancel();
  errorTimer_ = time->after(4000, [this] { showStartButton(true); });
}

// Files of an earlier visit can be played without any typing.
void CreatorScreen::start() {
  if (!isPlayable(waves_) || !isPlayable(map_)) {
    showDownloadError();
    reopenLater(100);
    return;
  }
  plate_->fill = {0, 1, 1};
  game.run.playcreatormap = true;
  game.run.endlesscasual = false;  // the level has waves of its own
  game.direct("textscreen", 1);
}

void CreatorScreen::reportLink() {
  game.engine.device->sendMail({.subject = "I want to report a questionable ORDVANE map",
                                .body = "Here is a link to a ORDVANE map with questionable content:",
                                .html = true,
                                .attachments = {{Folder::resources, "Icon-xxxhdpi.png", "image/png"}}});
}

}  // namespace modes
