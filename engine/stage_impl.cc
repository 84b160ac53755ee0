/*
 * Builds the stage and its services, moves its nodes and draws them to the window or into picture
 * files. Nodes enter `moving_` through animate and `removed_` through forget; advance first lets
 * go of the removed ones, then gives the moving ones their step. Drawing and saving share render,
 * which fits the area fixed at construction into the window's present size; fromWindow inverts the
 * same view. Without a display, nodes still move, but drawing does nothing and saving returns
 * false.
 */
#include "engine/stage_impl.h"

#include <SDL_image.h>

#include <algorithm>
#include <cmath>

#include "engine/emitter_designs.h"
#include "engine/matrix.h"
#include "engine/picture_decoder.h"
#include "engine/pictures.h"
#include "engine/renderer.h"
#include "engine/window.h"

namespace engine {
namespace {

// The content stays whole and in the middle; what the screen has beyond it is visible too.
Bounds visibleArea(const Size& screen) {
  // The tighter direction sets the scale and the other gets the margins. Content of 300 by 400 on
  // a screen of 600 by 1000 gives min(2, 2.5) = 2 and marginY = (500 - 400) / 2 = 50.
  const float scale = std::min(screen.width / Stage::contentWidth, screen.height / Stage::contentHeight);
  const float marginX = (screen.width / scale - Stage::contentWidth) / 2;
  const float marginY = (screen.height / scale - Stage::contentHeight) / 2;
  return {-marginX, -marginY, Stage::contentWidth + marginX, Stage::contentHeight + marginY};
}

// A window that has been resized shows the same area as large as it can.
Matrix viewOf(const Bounds& visible, const Size& screen) {
  // An area of 300 by 400 that begins at 0, in a window of 900 by 800, gets the scale min(3, 2) =
  // 2 and is shifted right by 450 - 150 * 2 = 150 pixels.
  const float scale = std::min(screen.width / visible.width(), screen.height / visible.height());
  return {scale,
          0,
          0,
          scale,
          screen.width / 2 - visible.centre().x * scale,
          screen.height / 2 - visible.centre().y * scale};
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

Surface surfaceOf(const Pixels& pixels) {
  // This surface only borrows the pixels. The conversion copies them without their fourth byte, so
  // the result does not depend on `pixels`; if either step fails, the Surface is empty.
  SDL_Surface* whole = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data.get(), pixels.width, pixels.height, 32,
                                                          pixels.width * 4, SDL_PIXELFORMAT_XBGR8888);
  SDL_Surface* solid = whole ? SDL_ConvertSurfaceFormat(whole, SDL_PIXELFORMAT_RGB24, 0) : nullptr;
  SDL_FreeSurface(whole);
  return {solid, SDL_FreeSurface};
}

}  // namespace

StageImpl::StageImpl(const Options& options) {
  Size screen = {float(options.width), float(options.height)};
  visible_ = visibleArea(screen);
  if (options.display != Options::Display::none) {
    const bool isVisible = options.display == Options::Display::window;
    window_ = std::make_unique<Window>(options.title, options.width, options.height, isVisible);
    if (isVisible && !options.icon.empty()) window_->setIcon(options.resources + "/" + options.icon);
    screen = window_->pixels();
  }
  const bool isFine = screen.width / visible_.width() >= 1.5f;
  const ResourceFolders resources = {options.resources, options.moreResources};
  if (window_) decoder_ = std::make_unique<PictureDecoder>();
  pictures_ = std::make_unique<Pictures>(resources, isFine, decoder_.get());
  designs_ = std::make_unique<EmitterDesigns>(resources);
  if (window_) renderer_ = std::make_unique<Renderer>(*decoder_);
  if (renderer_) renderer_->isInPlay = options.display == Options::Display::window;

  root_ = Ref<Group>(new Group(*this));
  behind = root_->group();
  scenes = root_->group();
  top = root_->group();
  native = root_->group();
}

// Nodes are let go while the services still exist, for the members are destroyed only after this
// body.
StageImpl::~StageImpl() {
  root_->remove();
  moving_.clear();
  letGoOfRemoved();
}

// `inMotion_` keeps a node from standing in the list twice, which would move it twice a frame.
void StageImpl::animate(Node& node) {
  if (node.inMotion_ || node.removed_) return;
  node.inMotion_ = true;
  moving_.push_back(Ref<Node>(&node));
}

void StageImpl::forget(Node& node) { removed_.push_back(Ref<Node>(&node)); }

// Letting go of one object can remove further ones.
void StageImpl::letGoOfRemoved() {
  while (!removed_.empty()) {
    // The list is emptied first, so that `forget` can add to it while this batch is walked.
    const auto removed = std::exchange(removed_, {});
    for (const auto& node : removed) node->letGo();
  }
}

// The nearest timeline set on the way up decides. One that is set but empty stops the node; with
// none set, it moves.
bool StageImpl::isStopped(const Node& node) {
  const Node* owner = &node;
  while (owner && !owner->timeline.isSet()) owner = owner->parent_;
  return owner && (!owner->timeline || owner->timeline->isPaused());
}

void StageImpl::advance(double ms) {
  letGoOfRemoved();
  // What begins to move now has its first step in the next frame.
  const size_t count = moving_.size();
  // By index and with a Ref of its own, since a step can call animate, and a growing vector moves
  // its elements.
  for (size_t i = 0; i < count; ++i) {
    const Ref<Node> node = moving_[i];
    if (node && node->isMoving() && !isStopped(*node)) node->advance(ms);
  }
  std::erase_if(moving_, [](const Ref<Node>& node) {
    const bool rests = !node || !node->isMoving();
    if (rests) node->inMotion_ = false;
    return rests;
  });
}

void StageImpl::render(Node& node, const Matrix& parent, Color ground) {
  const Size screen = window_->pixels();
  const Matrix view = viewOf(visible_, screen);
  renderer_->isCovered = isCovered;
  renderer_->begin(int(screen.width), int(screen.height), view, visible_, ground);
  // `parent` brings in the ancestors' placing, so a group drawn alone stands where it does on the
  // stage.
  renderer_->setMatrix(view * parent);
  renderer_->draw(node);
  renderer_->end();
}

void StageImpl::draw() {
  if (!renderer_) return;
  render(*root_, {}, background);
  window_->show();
}

bool StageImpl::savePicture(const std::string& path) {
  if (!renderer_) return false;
  render(*root_, {}, background);
  const Pixels pixels = renderer_->read();
  const Surface surface = surfaceOf(pixels);
  return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

bool StageImpl::capture(const Ref<Group>& group, const std::string& path, float quality) {
  if (!renderer_ || !group || !group->parent_) return false;
  const Group& parent = *group->parent_;
  render(*group, parent.toRoot(), {0, 0, 0, 1});
  const Pixels pixels = renderer_->read();
  const Surface surface = surfaceOf(pixels);
  // SDL_image counts quality up to 100, so 0.85 becomes 85.
  return surface && IMG_SaveJPG(surface.get(), path.c_str(), int(std::lround(quality * 100))) == 0;
}

void StageImpl::collectGarbage() {
  const auto unused = pictures_->takeUnused();
  if (renderer_) renderer_->collectGarbage(unused, *pictures_);
}

Point StageImpl::fromWindow(float x, float y) const {
  if (!window_) return {x, y};
  const Size points = window_->points(), pixels = window_->pixels();
  // SDL reports the mouse in points, and a dense screen has more pixels: 100 of 400 points is
  // pixel 200 of 800.
  const Point pixel = {x * pixels.width / points.width, y * pixels.height / points.height};
  return viewOf(visible_, pixels).inverse()(pixel);
}

}  // namespace engine
