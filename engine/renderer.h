// Draws the display tree with OpenGL ES 3. Everything becomes textured triangles; what follows each other
// with the same texture, blending and masks is one draw call. Edges are smoothed by a seam of half a pixel on
// either side that fades out.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/atlas.h"
#include "engine/display.h"
#include "engine/matrix.h"

namespace engine {

class Glyphs;

class Renderer {
 public:
  explicit Renderer(PictureDecoder& decoder);
  ~Renderer();

  // One picture: begin, draw, end. `view` leads from content units to pixels; nothing is drawn outside of the
  // visible area.
  void begin(int width, int height, const Matrix& view, const Bounds& visible, Color background);
  void draw(Node& node);
  void end();
  Pixels read() const;  // what has been drawn
  int drawCalls() const { return drawCalls_; }

  // In play no frame waits for a picture that can hardly be seen yet, or that is only a little soft without
  // its finer levels: they are loaded over several frames. Otherwise every frame is complete.
  bool isInPlay = false;
  bool isCovered = false;  // see Stage

  // Frees the textures of these pictures, and tidies up when little of the shared ones is in use.
  void collectGarbage(const std::vector<std::shared_ptr<Picture>>& unused, Pictures& used);

  // For the objects, while they are drawn: the way from their own units to pixels, and colours with the alpha
  // and blending of the object.
  const Matrix& matrix() const { return state_.matrix; }
  void setMatrix(const Matrix& matrix) { state_.matrix = matrix; }
  const Matrix& view() const { return view_; }
  uint32_t ink(const Color& color) const;
  // Multiplying with white changes nothing; it is how the game makes invisible areas that take touches.
  bool leavesNoTrace(const Color& color) const;
  bool canShow(const Bounds& box) const;  // false when it lies beside the screen

  // `bend`: eight corner offsets as in Image, or none.
  void picture(Picture& picture, int frame, const Bounds& box, uint32_t ink, const float* bend = nullptr);
  void children(const Group& group);
  void rectangle(const Bounds& box, uint32_t ink);

  // The parts that the above is made of. Places are in pixels, clockwise from the top left.
  struct Quad {
    Point corners[4];
  };
  void quad(const Region& region, const Quad& quad, uint32_t ink);
  const Region* region(Picture& picture, int frame, float widthInPixels);  // null: nothing to see
  struct Vertex {
    float x, y;
    uint16_t u, v;
    uint32_t color;
  };
  // Triangles of one colour, smoothed by the caller: give each vertex its share of the ink.
  class Mesh {
   public:
    uint32_t add(Point place, float coverage = 1);
    void triangle(uint32_t a, uint32_t b, uint32_t c);

   private:
    friend class Renderer;
    Mesh(Renderer& renderer, uint32_t ink);
    Renderer& renderer_;
    const Region spot_;
    const uint32_t ink_;
  };
  Mesh mesh(uint32_t ink) { return Mesh(*this, ink); }

  Atlas atlas;
  std::unique_ptr<Glyphs> glyphs;

 private:
  static constexpr int deepestMask = 3;
  struct Mask {
    Matrix fromPixels;  // to fractions of the region
    Region region;
    Point pixels;  // its size on the screen
  };
  struct Masks {
    int count = 0;
    Mask list[deepestMask];
  };
  struct Command {
    unsigned texture;
    bool multiplies;
    int masks;  // 0: none
    uint32_t first, count;
    bool operator==(const Command& o) const {
      return texture == o.texture && multiplies == o.multiplies && masks == o.masks;
    }
  };
  struct State {
    Matrix matrix;
    float alpha = 1;
    Blend blend = Blend::normal;
    int masks = 0;
  };
  struct Program {
    unsigned name = 0;
    int size, fromPixelsX, fromPixelsY, region, pixels;
  };

  static Program build(int masks);
  bool addMask(Picture* picture, const Bounds& box);
  bool canWait(const Picture& picture);
  void use(unsigned texture);
  uint32_t vertex(Point place, float u, float v, uint32_t color);
  void triangle(uint32_t a, uint32_t b, uint32_t c);
  Quad corners(const Bounds& box) const;
  bool isOutside(const Quad& quad) const;
  void softQuad(const Region& region, const Quad& quad, uint32_t ink);
  void bentQuad(const Region& region, const Bounds& box, const float* corners, uint32_t ink);
  void run(const Command& command);
  void setMasks(const Program& program, const Masks& masks);

  Program programs_[deepestMask + 1];
  unsigned vertexBuffer_ = 0, indexBuffer_ = 0, arrays_ = 0;
  int width_ = 0, height_ = 0, drawCalls_ = 0;
  float loaded_ = 0;  // pixels of pictures in this frame
  Matrix view_;
  State state_;
  std::vector<Vertex> vertices_;
  std::vector<uint32_t> indices_;
  std::vector<Command> commands_;
  std::vector<Masks> masks_;
};

// The ink of a vertex that only a part of a pixel belongs to.
uint32_t thinned(uint32_t ink, float coverage);
// How far the seam reaches beyond the edge of something of this half width: what is thinner than a pixel is
// spread over two, so that it does not flicker when it moves.
inline float seam(float halfWidth) { return halfWidth < 0.5f ? 1 - halfWidth : 0.5f; }

}  // namespace engine
