#include "modes/creator_screen.h"

#include <iostream>
#include <nlohmann/json.hpp>

#include "battle/level.h"
#include "campaign/wave_file.h"
#include "shell/fit.h"
#include "shell/theme.h"
#include "widgets/label_button.h"

namespace modes {

using engine::Folder;
namespace palette = shell::palette;

namespace {

using Check = void (*)(const std::string&);

void logRefusal(const std::string& file, const std::string& reason) {
  std::cerr << file << " cannot be played: " << reason << "\n";
}

// The text of a file that a battle can use.
std::optional<std::string> readPlayable(const engine::Files& files, Folder folder, const std::string& file,
                                        Check check) {
  auto text = files.read(folder, file);
  try {
    if (!text) throw std::runtime_error("it is missing");
    check(*text);
  } catch (const std::exception& error) {
    logRefusal(file, error.what());
    return {};
  }
  return text;
}

// Only such a file takes the place of the one before.
bool store(engine::Files& files, const std::string& file, Check check) {
  auto text = readPlayable(files, Folder::temporary, file, check);
  return text && files.write(Folder::documents, file, *text);
}

}  // namespace

void CreatorScreen::addContent() {
  waves_ = {"creeps.json", [](const std::string& text) { campaign::readCreatorWaves(text); }};
  map_ = {"HXMap.json", [](const std::string& text) {
            const battle::MapFile map = battle::readMap(text);
            if (!engine::parseJson(text).contains("height"))
              throw std::runtime_error("the map has no \"height\"");
            if (!map.money || map.reactorHealth.value_or(0) < 1)
              throw std::runtime_error("the map has no layer \"values\" with rings and a reactor");
          }};
  showing_ = std::make_shared<bool>();
  blacklist_.downloadBlacklist();
  // Files of an earlier visit can be played without any typing.
  for (Source* source : {&waves_, &map_})
    source->isValid = game.engine.files->exists(Folder::documents, source->file);

  auto effect = view->emitter(shell::isWhite(game) ? "creatoreffect_opaque.json" : "creatoreffect.json");
  effect->moveTo(160, 240);
  effect->alpha = 0.6f;
  effect->toBack();
  addTitle(game.text("creator.title"));

  // From below upwards what has a fixed height; the explanation gets the rest.
  const float reportY = height() - 50, startY = reportY - 42, mapY = startY - 72, wavesY = mapY - 52;
  constexpr float explanationTop = 48;
  addPanel(explanationTop, wavesY - 8 - explanationTop, game.theme.GC_notsolvedcolor);
  addExplanation(explanationTop + 6, wavesY - 14);
  addField(waves_, "creator.waves", wavesY);
  addField(map_, "creator.map", mapY);
  addStartButton(startY);
  addLine(game.text("creator.reportCaption"), 0, reportY + 6, captionColor(), 11);
  auto link = addLine(game.text("creator.report"), 0, reportY + 26, palette::accent[7], 12);
  makeButton(link, "reportlink", [this] {
    reportLink();
    reopenLater(100);
  });
}

Color CreatorScreen::captionColor() const {
  return shell::isWhite(game) ? Color{0, 0, 0} : ink(game.theme.GC_selmaintext);
}

// One text, interrupted by the link to the creator kit.
void CreatorScreen::addExplanation(float top, float bottom) {
  constexpr float linkHeight = 22;
  auto add = [this](const std::string& key) {
    auto text = sheet->text(game.text(key), {.size = 12, .color = captionColor(), .width = width() - 28});
    text->anchorY = 0;
    return text;
  };
  auto before = add("creator.text1"), after = add("creator.text2");
  const float room = bottom - top - linkHeight,
              share = before->height() / (before->height() + after->height());
  shell::fitBox(before, room * share);
  shell::fitBox(after, room * (1 - share));
  before->y = top;
  const float linkY = top + before->height() * before->yScale + linkHeight / 2;
  auto kit = addLine("ORDVANE CREATOR KIT ZIP", 0, linkY, palette::accent[8], 14);
  makeButton(kit, "creatorkit", [this] {
    const std::string server = game.setting("server");
    game.engine.device->openAddress((server.empty() ? game.setting("webAddress") : server) +
                                    "/CreatorKIT/Ordvane_Creator_KIT_1.zip");
    reopenLater(100);
  });
  after->y = linkY + linkHeight / 2;
}

// `y` is the upper edge of the caption.
void CreatorScreen::addField(Source& source, const std::string& key, float y) {
  addLine(game.text(key), 0, y + 6, captionColor(), 11, width() - 16);
  const engine::Point place = sheet->toStage({0, y + 28});
  source.field = game.engine.dialogs->textField({.x = place.x,
                                                 .y = place.y,
                                                 .width = game.right() - game.left() - 16,
                                                 .height = 24 * sheet->yScale,
                                                 .fontSize = 12,
                                                 .placeholder = "Enter path to file here..."});
  source.field->onInput = [this, &source](engine::TextFieldPhase phase) { onInput(source, phase); };
}

void CreatorScreen::addStartButton(float y) {
  widgets::LabelButtonStyle style = widgets::widerMenuButton;
  style.fontSize = 20;
  auto button = widgets::addLabelButton(sheet, 0, y, game.text("creator.play"), palette::accent[8], style);
  start_ = button.all;
  plate_ = button.plate;
  makeButton(start_, "start", [this] { start(); });

  error_ = sheet->group();
  error_->moveTo(0, y);
  for (auto [key, lineY] : {std::pair{"creator.error", -9.f}, {"creator.hint", 9.f}}) {
    auto line = error_->text(game.text(key), {.size = 14, .color = palette::accent[8]});
    line->y = lineY;
    shell::fitLine(line, width() - 14);
  }
  showStartButton(true);
}

void CreatorScreen::opened() {
  using engine::Property;
  plate_->setScale(0.3f);
  time->to(plate_, {{Property::xScale, 0.4f}},
           {.ms = 950, .delay = 90, .easing = engine::Easing::outElastic});
}

void CreatorScreen::closing() {
  showing_.reset();
  for (Source* source : {&waves_, &map_}) {
    if (source->field) source->field->remove();
    source->field = nullptr;
  }
}

// An address counts when the player presses Enter or leaves the field; not a second time when Enter ends the
// input.
void CreatorScreen::onInput(Source& source, engine::TextFieldPhase phase) {
  using Phase = engine::TextFieldPhase;
  const bool isEntered = phase == Phase::submitted || (phase == Phase::ended && !source.wasSubmitted);
  source.wasSubmitted = phase == Phase::submitted;
  if (isEntered && !source.field->text().empty()) download(source);
}

// Clears what an earlier address has brought. The same one is fetched again: its file may be a better one
// now.
void CreatorScreen::download(Source& source) {
  const std::string address = source.field->text();
  source.isValid = false;
  if (blacklist_.isUrlBlacklisted(address)) {
    logRefusal(source.file, "its address is refused, or the list of refused ones is not there");
    showDownloadError();
    return;
  }
  // A file that arrives after this showing is still stored, and tells nobody.
  std::weak_ptr<bool> showing = showing_;
  game.engine.network->download(
      {.address = address, .post = true, .folder = Folder::temporary, .file = source.file},
      [this, &source, showing, &files = *game.engine.files, file = source.file,
       check = source.check](const engine::DownloadResult& result) {
        if (result.failed) logRefusal(file, result.error);
        const bool isStored = !result.failed && store(files, file, check);
        if (showing.expired()) return;
        source.isValid = isStored;
        if (!isStored) showDownloadError();
      });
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

void CreatorScreen::start() {
  for (Source* source : {&waves_, &map_}) {
    source->isValid =
        source->isValid && readPlayable(*game.engine.files, Folder::documents, source->file, source->check);
  }
  if (!waves_.isValid || !map_.isValid) {
    showDownloadError();
    reopenLater(100);
    return;
  }
  plate_->fill = {0, 1, 1};
  game.play({.mode = shell::Mode::creatorMap});
}

void CreatorScreen::reportLink() {
  game.engine.device->sendMail({.subject = "I want to report a questionable ORDVANE map",
                                .body = "Here is a link to a ORDVANE map with questionable content:",
                                .html = true,
                                .attachments = {{Folder::resources, "Icon-xxxhdpi.png", "image/png"}}});
}

}  // namespace modes
