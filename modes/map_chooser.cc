/*
 * Makes a card for each campaign map but draws only the one in the middle and its neighbours.
 * Touches and arrow presses move the carousel and then call follow(), which compares the
 * carousel's map with map_ and brings the number, the drawings and the owner up to date. The
 * arrows' brightness is set again when the carousel reports an arrival.
 */
#include "modes/map_chooser.h"

#include <algorithm>

#include "shell/sound.h"
#include "shell/theme.h"
#include "widgets/hold_button.h"

namespace modes {

MapChooser::MapChooser(shell::Game& game, const Ref<engine::Timeline>& time, const Ref<Group>& parent,
                       std::shared_ptr<MapPaths> maps, int map, MapChooserOptions options)
    : game_(game),
      time_(time),
      parent_(parent),
      maps_(std::move(maps)),
      options_(std::move(options)),
      carousel_(game, time,
                {.waits = 160,
                 .outMs = 100,
                 .inMs = 105,
                 .centreMs = 50,
                 .alpha = [this](int map) { return canBeSelected(map) ? 1.f : 0.5f; },
                 .whenArrived = [this](int) { showArrows(); },
                 .whenTapped =
                     [this](int map) {
                       // A map whose file cannot be read has no paths, so a tap on it is ignored,
                       // as on a map that may not be selected.
                       if (canBeSelected(map) && !maps_->paths(map).empty()) options_.whenChosen(map);
                     }}),
      map_(map) {
  for (int i = 1; i <= campaignMaps; ++i) addCard();
  carousel_.showFirst(map);
  drawAround(map);
  number_ = parent->text("", {.size = 15, .color = shell::plainTextColor(game)});
  number_->moveTo(0, options_.numberY);
  left_ = addArrow("left", -133, false);
  right_ = addArrow("right", 133, true);
  follow();
  showArrows();
}

void MapChooser::addCard() {
  auto card = parent_->group();
  card->setScale(options_.scale);
  card->moveTo(0, options_.y);
  card->name = "worldgroup";
  card->onTouch = [this](const engine::TouchEvent& touch) {
    carousel_.touch(touch);
    follow();
    return true;
  };
  carousel_.add(card);
  cards_.push_back(card);
}

Ref<engine::Node> MapChooser::addArrow(const std::string& name, float x, bool next) {
  auto arrow = parent_->image("images/ordvane/select_" + name + ".png", 64, 128);
  arrow->setScale(0.6f);
  arrow->moveTo(x, options_.y);
  arrow->fill = game_.theme.GC_notsolvedcolor;
  arrow->name = name;
  constexpr double ms = 100;
  widgets::makeHoldable(game_, time_, arrow, {ms, {{0, 1, ms}}}, [this, next](int, bool isRepeated) {
    // With map 1 in the middle the left arrow ends here, without sound or movement; a held arrow
    // stops the same way.
    if (map_ == (next ? campaignMaps : 1)) return false;
    if (!isRepeated) game_.sounds->effect("swipe");
    next ? carousel_.next() : carousel_.previous();
    follow();
    return true;
  });
  return arrow;
}

// The map's card and its neighbours, which a finger can bring next.
void MapChooser::drawAround(int map) {
  // Clamped to the maps that exist: for map 1 this draws maps 1 and 2.
  for (int i = std::max(1, map - 1); i <= std::min(campaignMaps, map + 1); ++i) {
    const Ref<Group>& card = cards_[i - 1];
    // A card with children is drawn already; a second pass would stack the same picture on it.
    if (!card->children().empty()) continue;
    card->image(options_.ground);
    drawPathPreview(game_, card, maps_->paths(i));
  }
}

void MapChooser::follow() {
  number_->setText(std::to_string(carousel_.current()) + "/" + std::to_string(campaignMaps));
  if (map_ == carousel_.current()) return;
  // Set before the calls below, so that whenMoved finds the new map in map().
  map_ = carousel_.current();
  drawAround(map_);
  if (options_.whenMoved) options_.whenMoved(map_);
}

// This only dims; the refusal to step past an end is in the arrow's own callback.
void MapChooser::showArrows() {
  left_->alpha = map_ > 1 ? 1 : 0.2f;
  right_->alpha = map_ < campaignMaps ? 1 : 0.2f;
}

}  // namespace modes
