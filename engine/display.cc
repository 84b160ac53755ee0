/*
 * Places display objects on the screen, keeps the links between groups and children, and steps
 * sprites through their frames. A place comes from one matrix for each object, multiplied up the
 * chain of parents. Objects enter the tree through `Group::add`, which also hands moving ones to
 * the stage; the stage then drives them with `advance` while they are in motion. Removal unlinks
 * the top object first and then marks everything below it, telling the stage and the listeners on
 * the way.
 */
#include "engine/display.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/matrix.h"
#include "engine/pictures.h"
#include "engine/renderer.h"
#include "engine/stage_impl.h"

namespace engine {

// Node: where it is, and its life.

StageImpl& Node::stage() const { return static_cast<StageImpl&>(stage_); }

// Scales first, then turns, then moves. With rotation 90 and xScale 2 the first pair is about 0,
// 2: one unit to the right in the object becomes two units down in the parent.
Matrix Node::toParent() const {
  if (rotation == 0) return {xScale, 0, 0, yScale, x, y};
  // Rotation may grow without bound, and whole turns are dropped before the conversion to keep the
  // float exact: 765 becomes 45.
  const float angle = std::fmod(rotation, 360.f) * std::numbers::pi_v<float> / 180;
  const float sine = std::sin(angle), cosine = std::cos(angle);
  return {cosine * xScale, sine * xScale, -sine * yScale, cosine * yScale, x, y};
}

Matrix Node::toRoot() const {
  Matrix matrix = toParent();
  for (const Group* group = parent_; group; group = group->parent_) {
    // The parent's matrix goes on the left, so the object's own is applied first.
    matrix = group->toParent() * matrix;
  }
  return matrix;
}

Point Node::toStage(Point local) const { return toRoot()(local); }
Point Node::fromStage(Point onStage) const { return toRoot().inverse()(onStage); }
Bounds Node::stageBounds() const { return toRoot().around(localBounds()); }

Bounds Node::localBounds() const {
  const Size own = size();
  // With anchor 0.5 a width of 64 runs from -32 to 32, with anchor 0 from 0 to 64.
  const float left = -anchorX * own.width, top = -anchorY * own.height;
  return {left, top, left + own.width, top + own.height};
}

bool Node::isShown() const {
  if (removed_) return false;
  const Node* node = this;
  while (node->visible && node->alpha > 0 && node->parent_) node = node->parent_;
  // The walk ends at the first hidden object or at the top of the tree. Ending elsewhere than at
  // the root means hidden or detached; the root itself may be hidden, hence the repeated tests.
  return node == stage().root().get() && node->visible && node->alpha > 0;
}

void Node::setMask(const std::string& file) {
  if (!removed_) mask_ = file.empty() ? nullptr : stage().pictures().find(file);
}

void Node::remove() {
  if (removed_) return;
  // The parent's list may hold the last reference, so this one keeps the object alive until its
  // callbacks are done.
  const Ref<Node> keep(this);
  if (parent_) std::erase(parent_->children_, keep);
  parent_ = nullptr;
  markRemoved();
}

// The callbacks may remove others, this object's group included.
void Node::markRemoved() {
  if (removed_) return;
  // Set before any callback runs, so a listener that removes the object again returns at once and
  // `onRemoved` runs a single time.
  removed_ = true;
  stage().forget(*this);
  if (onRemoved) stage().guard(onRemoved);
  if (auto* group = dynamic_cast<Group*>(this)) {
    // The list is taken out and all parent links are cut before the first child's callback.
    // Callbacks can then remove siblings without disturbing this loop, and the local list keeps
    // the children alive through it.
    const auto children = std::exchange(group->children_, {});
    for (const auto& child : children) child->parent_ = nullptr;
    for (const auto& child : children) child->markRemoved();
  }
}

void Node::toFront() {
  if (parent_) parent_->insert(Ref<Node>(this));
}
void Node::toBack() {
  if (parent_) parent_->insertAt(0, Ref<Node>(this));
}

// Gives the address of the field itself, so it must not be used after the object is gone.
float* Node::property(Property property) {
  switch (property) {
    case Property::x:
      return &x;
    case Property::y:
      return &y;
    case Property::alpha:
      return &alpha;
    case Property::xScale:
      return &xScale;
    case Property::yScale:
      return &yScale;
    case Property::rotation:
      return &rotation;
    case Property::maskX:
      return &maskX;
    case Property::maskY:
      return &maskY;
    case Property::maskScaleX:
      return &maskScaleX;
    case Property::maskScaleY:
      return &maskScaleY;
    default:
      return nullptr;
  }
}

// Listeners often hold the object that they belong to, which would keep both for ever.
void Node::letGo() {
  onTouch = {}, onTap = {}, onRemoved = {}, isEnabled = {};
  timeline = {};
}

// Group.

template <class T, class... Arguments>
Ref<T> Group::add(Arguments&&... arguments) {
  const Ref<T> child(new T(stage_, std::forward<Arguments>(arguments)...));
  // A removed group still returns an object, already marked as removed, so that callers need no
  // null check.
  if (removed_) {
    child->markRemoved();
    return child;
  }
  child->parent_ = this;
  children_.push_back(child);
  if (child->isMoving()) stage().animate(*child);
  return child;
}

Ref<Group> Group::group() { return add<Group>(); }
Ref<Image> Group::image(const std::string& file, float width, float height) {
  return add<Image>(file, width, height);
}
Ref<Sprite> Group::sprite(const Sheet& sheet, std::vector<Sequence> sequences) {
  return add<Sprite>(sheet, std::move(sequences));
}
Ref<Shape> Group::rectangle(float width, float height, Color fill) {
  return roundedRectangle(width, height, 0, fill);
}
Ref<Shape> Group::roundedRectangle(float width, float height, float cornerRadius, Color fill) {
  const auto shape = add<Shape>(Size{width, height}, cornerRadius);
  shape->fill = fill;
  return shape;
}
Ref<Shape> Group::circle(float radius, Color fill) {
  // Radius 20 gives a 40 by 40 square whose corners of radius 20 meet.
  return roundedRectangle(radius * 2, radius * 2, radius, fill);
}
Ref<Line> Group::line(std::vector<Point> points, float width, Color fill) {
  const auto line = add<Line>(std::move(points), width);
  line->fill = fill;
  return line;
}
Ref<Text> Group::text(const std::string& text, const TextOptions& options) {
  return add<Text>(text, options);
}
Ref<Emitter> Group::emitter(const std::string& file) { return add<Emitter>(file); }

void Group::insert(const Ref<Node>& child) { insertAt(children_.size(), child); }

void Group::insertAt(size_t index, const Ref<Node>& child) {
  if (!child || removed_) return;
  for (const Node* node = this; node; node = node->parent_) {
    if (node == child.get()) return;  // nothing can be put into itself
  }
  const Ref<Node> keep = child;  // the caller's may be the very entry that goes
  if (Group* old = keep->parent_) {
    const auto place = std::find(old->children_.begin(), old->children_.end(), keep);
    // Taking the child out shifts later entries down by one. Moving A in A, B, C to index 3
    // becomes index 2 of B, C, which is on top. The place is compared only within the same list.
    if (old == this && size_t(place - children_.begin()) < index) --index;
    old->children_.erase(place);
  }
  children_.insert(children_.begin() + std::min(index, children_.size()), keep);
  keep->parent_ = this;
}

// Looks up the last child afresh each round, because `remove` shortens this list and its callbacks
// may change it too.
void Group::removeChildren() {
  while (!children_.empty()) children_.back()->remove();
}

// In the children's units. What has no size takes no room.
Bounds Group::childrenBounds() const {
  Bounds all;
  bool isFirst = true;
  for (const auto& child : children_) {
    const Bounds own = child->localBounds();
    // Only boxes empty in both directions are skipped; one 100 wide and 0 high still counts.
    if (own.width() <= 0 && own.height() <= 0) continue;
    const Bounds box = child->toParent().around(own);
    all = isFirst ? box
                  : Bounds{std::min(all.left, box.left), std::min(all.top, box.top),
                           std::max(all.right, box.right), std::max(all.bottom, box.bottom)};
    isFirst = false;
  }
  return all;
}

Bounds Group::localBounds() const {
  if (clip.width > 0 && clip.height > 0) {
    return {-clip.width / 2, -clip.height / 2, clip.width / 2, clip.height / 2};
  }
  return childrenBounds();
}

// Node derives its box from the size, a group its size from the box. Both overrides are needed, or
// the two would call each other without end.
Size Group::size() const {
  const Bounds box = localBounds();
  return {box.width(), box.height()};
}

void Group::draw(Renderer& renderer) { renderer.children(*this); }

// Image.

Image::Image(Stage& stage, std::string file, float width, float height)
    : Node(stage),
      file_(std::move(file)),
      picture_(this->stage().pictures().find(file_)),
      size_{width, height} {
  // A single 0 is kept as given; only two take the picture's size.
  if (width == 0 && height == 0) size_ = picture_->size;
}

void Image::draw(Renderer& renderer) {
  renderer.picture(*picture_, 0, localBounds(), renderer.ink(fill), corners);
}

float* Image::property(Property property) {
  // Relies on the corner kinds being the last ones in Property, in the order of `corners`; a kind
  // added behind them would point past the array.
  const int corner = int(property) - int(Property::corner1X);
  return corner >= 0 ? &corners[corner] : Node::property(property);
}

// Sprite.

std::vector<int> frameRange(int start, int count) {
  std::vector<int> frames;
  for (int i = 0; i < count; ++i) frames.push_back(start + i);
  return frames;
}

Sprite::Sprite(Stage& stage, Sheet sheet, std::vector<Sequence> sequences)
    : Node(stage),
      sheet_(std::move(sheet)),
      picture_(this->stage().pictures().find(sheet_.file, {sheet_.frameWidth, sheet_.frameHeight})),
      sequences_(std::move(sequences)) {
  // `advance` divides by the number of frames, so empty sequences must go. The next line keeps
  // `current_` valid by adding an endless run over the whole sheet when none is left.
  std::erase_if(sequences_, [](const Sequence& sequence) { return sequence.frames.empty(); });
  if (sequences_.empty()) sequences_.push_back({"", frameRange(1, picture_->frameCount())});
}

void Sprite::setSequence(const std::string& name) {
  const auto found = std::find_if(sequences_.begin(), sequences_.end(),
                                  [&](const Sequence& sequence) { return sequence.name == name; });
  if (found == sequences_.end()) return;
  current_ = found - sequences_.begin();
  playing_ = false;
  setFrame(1);
}

const std::string& Sprite::sequence() const { return sequences_[current_].name; }
int Sprite::frameCount() const { return int(sequences_[current_].frames.size()); }
int Sprite::frame() const { return index_ + 1; }

void Sprite::setFrame(int index) {
  // Out of range numbers go to the nearest end: 0 gives the first frame, 9 of 6 the sixth. Stored
  // from 0.
  index_ = std::clamp(index, 1, frameCount()) - 1;
  elapsed_ = 0, loopsDone_ = 0;
}

void Sprite::play() {
  if (removed_ || playing_) return;
  const Sequence& sequence = sequences_[current_];
  // A finished run starts over, while a paused one goes on from its frame and elapsed time.
  if (sequence.loops > 0 && loopsDone_ >= sequence.loops) setFrame(1);
  playing_ = true;
  stage().animate(*this);
}

void Sprite::pause() { playing_ = false; }

void Sprite::setSheet(const std::string& file) {
  if (removed_ || file == sheet_.file) return;
  sheet_.file = file;
  picture_ = stage().pictures().find(file, {sheet_.frameWidth, sheet_.frameHeight});
}

void Sprite::advance(double ms) {
  const Sequence& sequence = sequences_[current_];
  const int count = frameCount();
  // The lower limit prevents a division by 0 when a sequence lasts 0 ms.
  const double frameMs = std::max(sequence.ms / count, 0.001);
  elapsed_ += ms * std::max(timeScale, 0.f);
  // Four frames in 1000 ms take 250 each. From index 3, 600 ms make 2 steps and leave 100 for the
  // next call; (3 + 2) / 4 adds one loop, and the index becomes 1.
  const int steps = int(elapsed_ / frameMs);
  elapsed_ -= steps * frameMs;
  loopsDone_ += (index_ + steps) / count;
  if (sequence.loops == 0 || loopsDone_ < sequence.loops) {
    index_ = (index_ + steps) % count;
    return;
  }
  // The last pass stops on its final frame instead of wrapping to the first.
  index_ = count - 1;
  // Cleared before the listener runs, since `play` does nothing while this is set and the listener
  // may want to start again.
  playing_ = false;
  if (onEnded) stage().guard(Callback(onEnded));  // it may set another one
}

void Sprite::letGo() {
  Node::letGo();
  onEnded = {};
}

void Sprite::draw(Renderer& renderer) {
  // Sequences count frames from 1, the renderer from 0. Corners count only when there are exactly
  // eight.
  renderer.picture(*picture_, sequences_[current_].frames[index_] - 1, localBounds(), renderer.ink(fill),
                   corners.size() == 8 ? corners.data() : nullptr);
}

// Stage.

bool Stage::fingerIsOn(const Node& object, float x, float y, float reach) {
  // Uses the centre of the box, as a group's origin need not lie there. A 64 by 32 button centred
  // on 160, 400 with reach 0.5 accepts x from 128 to 192 and y from 384 to 416.
  const Point centre = object.toStage(object.localBounds().centre());
  const Size size = object.size();
  return std::abs(x - centre.x) <= size.width * reach && std::abs(y - centre.y) <= size.height * reach;
}

}  // namespace engine
