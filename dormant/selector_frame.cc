/*
 * Builds a window in two steps: showBWwindow fades in a veil, and the end of that fade calls
 * createpopup to draw the panel with its controls. The public members hold the latest veil and
 * panel for the caller. The fade's callback uses `this`, so the object must live until the panel
 * stands.
 */
#include "dormant/selector_frame.h"

namespace dormant {

using engine::Property;
using engine::Ref;

void SelectorFrame::showBWwindow(const Ref<engine::Group>& parent, Touch onVeil, Touch onCancel) {
  if (overlayscreen) game_.engine.time->cancel(overlayscreen);
  overlayscreen = parent->rectangle(game_.width(), game_.height(), engine::rgb(4, 3, 0));
  overlayscreen->moveTo(160, 240);
  overlayscreen->alpha = 0;
  overlayscreen->onTouch = std::move(onVeil);
  game_.engine.time->to(overlayscreen, {{Property::alpha, 0.7f}},
                        {.ms = 300, .delay = 2, .done = [this, parent, onCancel = std::move(onCancel)] {
                           createpopup(parent, onCancel);
                         }});
}

void SelectorFrame::createpopup(const Ref<engine::Group>& parent, Touch onCancel) {
  BWpopup = parent->group();
  BWpopup->moveTo(160, 240);
  BWpopup->image("images/weaponselect/weaponselector.png", 297, 256);
  const auto area = [this](const char* name, float x, float y, float height) {
    auto area = BWpopup->rectangle(32, height);
    area->blend = engine::Blend::multiply;  // the panel's picture shows the sign
    area->moveTo(x, y);
    area->name = name;
    return area;
  };
  area("cancel", 128, -118, 32)->onTouch = std::move(onCancel);
  area("left", -110, -50, 76);
  area("right", 110, -50, 76);
  BWpopup->sprite({"images/weaponselect/equipsheet.png", 128, 82}, {{"equip", engine::frameRange(1, 4)}})
      ->moveTo(-0.5f, 104);
  // moveTo closes the chain above, so the sprite is fetched back as the panel's last child;
  // nothing may be added in between.
  BWpopup->children().back()->setScale(0.5f);
  // Four frames each: "shop" has 13 to 16, "watchAD" 9 to 12.
  for (const auto& [name, frame, x] : {std::tuple{"shop", 13, -90.f}, {"watchAD", 9, 90.f}}) {
    auto button =
        BWpopup->sprite({"images/missionEndButtons.png", 64, 64}, {{name, engine::frameRange(frame, 4)}});
    button->moveTo(x, 30);
    button->name = name;
  }
}

}  // namespace dormant
