// The display tree: groups, images, sprites, shapes, texts and particle emitters.
//
//   auto button = view->image("images/btn.png", 64, 32);
//   button->moveTo(160, 400);
//   button->onTouch = [=](const TouchEvent& touch) { ... return true; };
//
// An object is made by its parent, on top of the parent's other children. Removing is idempotent; using a
// removed object is harmless. Other code holds Refs, never raw pointers.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/ref.h"
#include "engine/timeline.h"
#include "engine/touch.h"

namespace engine {

class Group;
class Stage;
class StageImpl;
class Renderer;
struct Matrix;
struct Picture;

enum class Blend { normal, additive, multiply };

class Node : public Counted {
 public:
  // Place of the anchor in the parent's units; rotation in degrees clockwise, unbounded.
  float x = 0, y = 0;
  float rotation = 0;
  float xScale = 1, yScale = 1;
  float alpha = 1;  // multiplies down the tree
  bool visible = true;
  // Takes touches also while it is hidden or has alpha 0 (or lies in such a group).
  bool hitTestable = false;
  float anchorX = 0.5f, anchorY = 0.5f;  // fraction of the size that lies on x, y
  Color fill;                            // tint of images and sprites, colour of shapes and texts; clamped
  Blend blend = Blend::normal;
  std::string name;                 // for listeners that serve several objects, and for the tools
  std::function<bool()> isEnabled;  // for the tools, where the game's button lock alone does not tell it

  TouchListener onTouch;
  TapListener onTap;
  Callback onRemoved;  // runs once when the object is removed, alone or with its group

  // The timeline that drives sprites and emitters here and below; none: the parent's.
  Ref<Timeline> timeline;

  // Mask: nothing shows outside the white of this image, whose centre lies on the object's own centre (for a
  // group: on its origin) moved by maskX, maskY. `file` empty: no mask.
  void setMask(const std::string& file);
  float maskX = 0, maskY = 0, maskScaleX = 1, maskScaleY = 1;

  void moveTo(float newX, float newY) { x = newX, y = newY; }
  void setScale(float scale) { xScale = yScale = scale; }

  // The object's own size, before its scale. A group's is the box around its children, hidden ones included.
  virtual Size size() const = 0;
  float width() const { return size().width; }
  float height() const { return size().height; }

  Group* parent() const { return parent_; }
  void remove();
  bool isAlive() const override { return !removed_; }
  void toFront();
  void toBack();

  // Screen place of a point given in the object's own units (0, 0 is the anchor), and back.
  Point toStage(Point local = {}) const;
  Point fromStage(Point onStage) const;
  Bounds stageBounds() const;
  // Shown at all: visible, alpha above 0, all groups above it too, and on the stage.
  bool isShown() const;

  // Box in the object's own units, with the anchor at 0, 0.
  virtual Bounds localBounds() const;

 protected:
  explicit Node(Stage& stage) : stage_(stage) {}
  friend class Group;
  friend class Stage;
  friend class StageImpl;
  friend class Renderer;
  friend class Clock;
  friend class Touches;
  virtual void draw(Renderer& renderer) = 0;
  // Sprites and emitters, for as long as `isMoving`.
  virtual void advance(double /*ms*/) {}
  virtual bool isMoving() const { return false; }
  // Where a transition finds this number; null when the object has none of the kind.
  virtual float* property(Property property);

  virtual Point maskCentre() const { return localBounds().centre(); }
  virtual void letGo();  // some time after the object has been removed

  Matrix toParent() const;
  Matrix toRoot() const;
  StageImpl& stage() const;
  void markRemoved();

  Stage& stage_;
  Group* parent_ = nullptr;
  bool removed_ = false;
  bool inMotion_ = false;  // the stage calls `advance`
  std::shared_ptr<Picture> mask_;
};

class Image : public Node {
 public:
  Size size() const override { return size_; }
  // Keeps the scale.
  void setSize(float width, float height) { size_ = {width, height}; }
  const std::string& file() const { return file_; }
  // Offsets of the corners, x and y, clockwise from the top left.
  float corners[8] = {};

 protected:
  friend class Group;
  Image(Stage& stage, std::string file, float width, float height);
  void draw(Renderer& renderer) override;
  float* property(Property property) override;
  std::string file_;
  std::shared_ptr<Picture> picture_;
  Size size_;
};

// A named run of frames, counted from 1 as on the sheet.
struct Sequence {
  std::string name;
  std::vector<int> frames;
  double ms = 1000;  // for one pass
  int loops = 0;     // 0: for ever
};
std::vector<int> frameRange(int start, int count);

// Equal frames row by row, `frameWidth` by `frameHeight` content units each.
struct Sheet {
  std::string file;
  float frameWidth = 0, frameHeight = 0;
};

class Sprite : public Node {
 public:
  Size size() const override { return {sheet_.frameWidth, sheet_.frameHeight}; }
  // Shows the first frame of the sequence and stops; an unknown name changes nothing.
  void setSequence(const std::string& name);
  const std::string& sequence() const;
  void setFrame(int index);  // 1 is the first of the sequence
  int frame() const;
  int frameCount() const;
  void play();
  void pause();
  bool isPlaying() const { return playing_; }
  float timeScale = 1;
  Callback onEnded;                        // a sequence with a loop count has played to its end
  void setSheet(const std::string& file);  // the same frames and sequences from another picture
  std::vector<float> corners;              // eight offsets as an image has; empty: none

 protected:
  friend class Group;
  Sprite(Stage& stage, Sheet sheet, std::vector<Sequence> sequences);
  void draw(Renderer& renderer) override;
  void advance(double ms) override;
  bool isMoving() const override { return playing_; }
  void letGo() override;
  Sheet sheet_;
  std::shared_ptr<Picture> picture_;
  std::vector<Sequence> sequences_;
  size_t current_ = 0;
  int index_ = 0, loopsDone_ = 0;
  double elapsed_ = 0;
  bool playing_ = false;
};

// Rectangle, rounded rectangle or circle, with an optional stroke on its edge.
class Shape : public Node {
 public:
  Size size() const override { return size_; }
  void setSize(float width, float height) { size_ = {width, height}; }
  float cornerRadius = 0;
  float strokeWidth = 0;
  Color stroke;

 protected:
  friend class Group;
  Shape(Stage& stage, Size size, float cornerRadius);
  void draw(Renderer& renderer) override;
  Size size_;
};

// A line through points given relative to x, y. A width of 0 shows nothing.
class Line : public Node {
 public:
  Size size() const override;
  Bounds localBounds() const override;
  std::vector<Point> points;
  float strokeWidth = 1;

 protected:
  friend class Group;
  Line(Stage& stage, std::vector<Point> points, float width);
  void draw(Renderer& renderer) override;
};

enum class Align { left, centre, right };

struct TextOptions {
  float size = 12;  // of the font "Rivedoza" in content units
  Color color;
  Align align = Align::centre;  // of the lines among each other
  float width = 0;              // above 0: wraps at this width, and the object is that wide
  float height = 0;             // above 0: the object is that high, longer text is cut at the end
  bool embossed = false;        // light above, shadow below the letters
  bool isBalanced = false;      // the lines of a paragraph are about equally long, and the object as wide as they
};

// Text in all 20 languages, with fallback fonts and shaping. "\n" starts a line. Broken UTF-8 is shown with
// replacement characters.
class Text : public Node {
 public:
  ~Text() override;
  Size size() const override;  // measured; part of the layout
  void setText(const std::string& text);
  const std::string& text() const { return text_; }
  void setOptions(const TextOptions& options);  // size, wrapping, alignment; the colour goes into `fill`
  const TextOptions& options() const { return options_; }

 protected:
  friend class Group;
  Text(Stage& stage, std::string text, const TextOptions& options);
  void draw(Renderer& renderer) override;
  std::string text_;
  TextOptions options_;
  struct Layout;
  mutable std::unique_ptr<Layout> layout_;
};

// What a particle design file says; each member can be changed while the emitter runs.
// Lengths in content units, times in seconds, angles in degrees clockwise.
struct EmitterDesign {
  std::string texture = "images/particles/spark.png";
  int maxParticles = 50;
  float duration = -1;     // seconds of emission, -1 endless
  float emissionRate = 0;  // particles a second; 0: maxParticles / lifespan
  float lifespan = 1, lifespanVariance = 0;
  float angle = 0, angleVariance = 0;
  float speed = 0, speedVariance = 0;
  float sourceVarianceX = 0, sourceVarianceY = 0;
  float gravityX = 0, gravityY = 0;
  float radialAcceleration = 0, radialAccelerationVariance = 0;
  float tangentialAcceleration = 0, tangentialAccelerationVariance = 0;
  float startSize = 8, startSizeVariance = 0;
  float finishSize = 0, finishSizeVariance = 0;
  Color startColor, startColorVariance = {0, 0, 0, 0};
  Color finishColor = {1, 1, 1, 0}, finishColorVariance = {0, 0, 0, 0};
  float rotationStart = 0, rotationStartVariance = 0;
  float rotationEnd = 0, rotationEndVariance = 0;

  // New colours; how transparent particles are stays.
  void tint(const Color& start, const Color& finish) {
    startColor = {start.r, start.g, start.b, startColor.a};
    finishColor = {finish.r, finish.g, finish.b, finishColor.a};
  }
  void tint(const Color& color) { tint(color, color); }
};

class Emitter : public Node {
 public:
  ~Emitter() override;
  EmitterDesign design;  // its blending went into `blend`
  // Particles stay where they are on the screen when the emitter moves.
  bool absolute = false;
  // Removes itself when its emission has ended and its last particle is gone.
  bool removeWhenDone = false;

  Size size() const override { return {}; }
  void start();                                // from the beginning; living particles live on
  void stop();                                 // no new particles; living ones live on
  void pause();                                // freezes everything until `start`
  bool isPlaying() const { return playing_; }  // emitting
  int particleCount() const;

 protected:
  friend class Group;
  Emitter(Stage& stage, const std::string& file);
  void draw(Renderer& renderer) override;
  void advance(double ms) override;
  bool isMoving() const override;
  struct Particles;
  std::unique_ptr<Particles> particles_;
  bool playing_ = true;
};

class Group : public Node {
 public:
  // Above 0: a window of this size, centred on the group's origin, outside which no child shows. The group is
  // that big then.
  Size clip;

  Ref<Group> group();
  // Width and height 0: the file's own size at 1x. The @2x file is taken where the screen is fine enough.
  Ref<Image> image(const std::string& file, float width = 0, float height = 0);
  Ref<Sprite> sprite(const Sheet& sheet, std::vector<Sequence> sequences = {});
  Ref<Shape> rectangle(float width, float height, Color fill = {});
  Ref<Shape> roundedRectangle(float width, float height, float cornerRadius, Color fill = {});
  Ref<Shape> circle(float radius, Color fill = {});
  Ref<Line> line(std::vector<Point> points, float width = 1, Color fill = {});
  Ref<Text> text(const std::string& text, const TextOptions& options = {});
  Ref<Emitter> emitter(const std::string& file);  // plays from the start

  // Moves an object here, on top; its numbers stay. `insertAt` 0 is the back.
  void insert(const Ref<Node>& child);
  void insertAt(size_t index, const Ref<Node>& child);
  const std::vector<Ref<Node>>& children() const { return children_; }
  void removeChildren();

  Size size() const override;
  Bounds localBounds() const override;

 protected:
  friend class Node;
  friend class Stage;
  friend class StageImpl;
  friend class Renderer;
  explicit Group(Stage& stage) : Node(stage) {}
  void draw(Renderer& renderer) override;
  template <class T, class... Arguments>
  Ref<T> add(Arguments&&... arguments);
  Point maskCentre() const override { return {}; }
  Bounds childrenBounds() const;
  std::vector<Ref<Node>> children_;
};

// The root. From back to front: background colour, `behind`, the scenes' views, `top`, native dialogs.
class Stage {
 public:
  virtual ~Stage() = default;

  Color background = rgb(22, 22, 23);
  // Code of the language that the game speaks: "jp", "cn" ... Chinese characters differ with it.
  std::string language;
  Ref<Group> behind;  // under every scene
  Ref<Group> scenes;  // the scene manager's
  Ref<Group> top;     // above every scene, untouched by scene changes: intro card, hourglass, shop popup
  // Something in `top` hides everything behind it, which may therefore come into being bit by bit.
  bool isCovered = false;

  // Content area is 320 by 480; on other screens more is visible around it. The origin is 0 or negative.
  static constexpr float contentWidth = 320, contentHeight = 480;
  Point origin() const { return {visible_.left, visible_.top}; }
  const Bounds& visible() const { return visible_; }

  // All later phases of this touch go to the object alone. Can be handed on during the touch; a removed
  // object gives it up. An empty object releases it.
  virtual void setFocus(const Ref<Node>& object, int touchId) = 0;

  // The box of the object's UNSCALED size, centred on its centre on the screen: the game's test whether a
  // finger has left a button. The edge counts as inside. `reach` is the share of the size to each side.
  static bool fingerIsOn(const Node& object, float x, float y, float reach = 0.5f);

 protected:
  friend class Node;
  friend class Image;
  friend class Text;
  Bounds visible_ = {0, 0, contentWidth, contentHeight};
};

}  // namespace engine
