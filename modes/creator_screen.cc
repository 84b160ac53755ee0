/*
 * Lets the player try a map and waves of their own. The frame gets two files, each with a check
 * that throws if the text cannot be used, and the fields refer to them by index: 0 for the waves,
 * 1 for the map. The layout is worked out from the bottom upwards, and the explanation is shrunk
 * to the room that remains.
 */
#include "modes/creator_screen.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

#include "battle/level.h"
#include "campaign/wave_file.h"
#include "shell/fit.h"

namespace modes {
namespace {

// The waves themselves are dropped; what counts is whether reading them throws.
void checkWaves(const std::string& text) { campaign::readCreatorWaves(text); }

void checkMap(const std::string& text) {
  const battle::MapFile map = battle::readMap(text);
  if (!engine::parseJson(text).contains("height")) throw std::runtime_error("the map has no \"height\"");
  // A missing reactor counts as health 0 and is refused like one.
  if (!map.money || map.reactorHealth.value_or(0) < 1)
    throw std::runtime_error("the map has no layer \"values\" with rings and a reactor");
}

}  // namespace

void CreatorScreen::addContent() {
  const float bottom = addFrame({{"creeps.json", checkWaves}, {"HXMap.json", checkMap}},
                                {.play = "creator.play",
                                 .error = "creator.error",
                                 .hint = "creator.hint",
                                 .reportCaption = "creator.reportCaption",
                                 .report = "creator.report"});
  // Files of an earlier visit can be played without any typing.
  for (Source& source : sources)
    source.isValid = game.engine.files->exists(engine::Folder::documents, source.file);
  addTitle(game.text("creator.title"));

  // The fields stand above the start button; the explanation gets the rest.
  const float mapY = bottom - 52, wavesY = mapY - 52;
  constexpr float explanationTop = 48;
  // With bottom at 420 the fields stand at 368 and 316, the panel reaches from 48 to 308 and the
  // text from 54 to 302.
  addPanel(explanationTop, wavesY - 8 - explanationTop, game.theme.GC_notsolvedcolor);
  addExplanation(explanationTop + 6, wavesY - 14);
  addField(0, game.text("creator.waves"), wavesY, game.text("creator.field"));
  addField(1, game.text("creator.map"), mapY, game.text("creator.field"));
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
  // The room is shared by the unshrunk heights, so both texts shrink about alike: 150 and 50 in a
  // room of 160 get 120 and 40.
  const float room = bottom - top - linkHeight,
              share = before->height() / (before->height() + after->height());
  shell::fitBox(before, room * share);
  shell::fitBox(after, room * (1 - share));
  // Heights are taken times yScale because the texts may have been shrunk. What is still free goes
  // half above and half below, which centres texts and link as one block.
  const float beforeHeight = before->height() * before->yScale,
              spare = room - beforeHeight - after->height() * after->yScale;
  before->y = top + spare / 2;
  const float linkY = before->y + beforeHeight + linkHeight / 2;
  auto kit = addLine("ORDVANE CREATOR KIT ZIP", 0, linkY, shell::palette::accent[8], 14);
  makeButton(kit, "creatorkit", [this] {
    // Without a server of its own the kit comes from the general web address.
    const std::string server = game.setting("server");
    game.engine.device->openAddress((server.empty() ? game.setting("webAddress") : server) +
                                    "/CreatorKIT/Ordvane_Creator_KIT_1.zip");
    reopenLater(100);
  });
  after->y = linkY + linkHeight / 2;
}

void CreatorScreen::play() { game.play({.mode = shell::Mode::creatorMap}); }

}  // namespace modes
