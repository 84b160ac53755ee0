/*
 * Turns a tree of nodes into textured triangles and draws them with OpenGL ES 3. Between begin and
 * end, draw walks the nodes with a state of matrix, alpha, blend mode and masks, while the shape
 * methods only collect vertices, indices and commands. end uploads them and runs the commands in
 * the order of drawing, each with the shader program for its number of masks. Colours are
 * premultiplied throughout, and places are in pixels from the top left once the state's matrix has
 * been applied.
 */
#include "engine/renderer.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <stdexcept>
#include <string>

#include "engine/glyphs.h"

namespace engine {
namespace {

// Turns pixels into OpenGL's range of -1 to 1 and flips y, which points up there. On a screen of
// 800 by 600, the place 200, 150 becomes -0.5, 0.5.
const char* const vertexShader = R"(#version 300 es
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 spot;
layout(location = 2) in vec4 ink;
uniform vec2 size;
out vec2 onSheet;
out vec2 onScreen;
out vec4 tint;
void main() {
  onSheet = spot;
  onScreen = place;
  tint = ink;
  gl_Position = vec4(place.x / size.x * 2.0 - 1.0, 1.0 - place.y / size.y * 2.0, 0.0, 1.0);
})";

// Writes the shader for a fixed number of masks, so that unmasked drawing pays nothing for them.
// In shown, `at` runs from 0 to 1 across the mask. For a mask 100 pixels wide, the edge itself
// gives 0.5, half a pixel inside gives 1 and half a pixel outside gives 0. Of the mask's texture
// only the red channel counts.
std::string fragmentShader(int masks) {
  const std::string count = std::to_string(masks);
  std::string text = R"(#version 300 es
precision highp float;
uniform sampler2D sheet;
in vec2 onSheet;
in vec2 onScreen;
in vec4 tint;
out vec4 result;
)";
  if (masks > 0) {
    text += "uniform vec3 fromPixelsX[" + count + "], fromPixelsY[" + count + "];\n";
    text += "uniform vec4 region[" + count + "];\nuniform vec2 pixels[" + count + "];\n";
    // What lies beyond the mask's edge is hidden; the edge itself is smooth.
    text += R"(float shown(sampler2D mask, vec3 x, vec3 y, vec4 region, vec2 pixels) {
  vec2 at = vec2(dot(x, vec3(onScreen, 1.0)), dot(y, vec3(onScreen, 1.0)));
  vec2 inside = clamp(min(at, 1.0 - at) * pixels + 0.5, 0.0, 1.0);
  return texture(mask, mix(region.xy, region.zw, clamp(at, 0.0, 1.0))).r * inside.x * inside.y;
}
)";
    for (int i = 0; i < masks; ++i) text += "uniform sampler2D mask" + std::to_string(i) + ";\n";
  }
  text += "void main() {\n  result = texture(sheet, onSheet) * tint;\n";
  for (int i = 0; i < masks; ++i) {
    const std::string n = std::to_string(i), at = "[" + n + "]";
    text += "  result *= shown(mask" + n + ", fromPixelsX" + at + ", fromPixelsY" + at + ", region" + at +
            ", pixels" + at + ");\n";
  }
  return text + "}\n";
}

unsigned compile(unsigned kind, const char* text) {
  const unsigned shader = glCreateShader(kind);
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int ok = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
  if (!ok) {
    char reason[500] = "";
    glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
    throw std::runtime_error(std::string("the graphics driver refuses a shader: ") + reason);
  }
  return shader;
}

// Expects values from 0 to 1; larger ones would spill into the next channel. 0.5 becomes 128. Red
// is in the lowest byte, hence first in the memory of a little-endian machine, as the colour
// attribute reads it.
uint32_t packed(float r, float g, float b, float a) {
  const auto part = [](float value) { return uint32_t(value * 255 + 0.5f); };
  return part(r) | part(g) << 8 | part(b) << 16 | part(a) << 24;
}

// 10.02 still counts as whole, 10.05 does not.
bool isWhole(float pixel) { return std::abs(pixel - std::round(pixel)) < 1.f / 32; }

// Ends in the middle of the outermost pixels, so that nothing of the border shines in.
Region withoutBorder(Region region) {
  // The texture side loses one and a half pixels, the part only the border. If a region of 12
  // pixels has a part 1.2 wide and a border of 0.1, then 0.1 / 1.2 of it is one pixel, and u is
  // that times 1.5.
  const Size border = region.border;
  const float u = (region.right - region.left) * border.width / region.part.width() * 1.5f;
  const float v = (region.bottom - region.top) * border.height / region.part.height() * 1.5f;
  region.left += uint16_t(u), region.right -= uint16_t(u), region.top += uint16_t(v),
      region.bottom -= uint16_t(v);
  region.part = {region.part.left + border.width, region.part.top + border.height,
                 region.part.right - border.width, region.part.bottom - border.height};
  region.border = {};
  return region;
}

float length(Point p) { return std::hypot(p.x, p.y); }

}  // namespace

// Scales all four channels alike, as premultiplied colours need. Two channels at a time are
// multiplied in one number, with a free byte above each for the product: white at a coverage of
// 0.5 has part 128 and becomes 0x7f7f7f7f. Coverage below 0 counts as 0.
uint32_t thinned(uint32_t ink, float coverage) {
  if (coverage >= 1) return ink;
  const uint32_t part = uint32_t(std::max(0.f, coverage) * 256);
  return ((ink & 0xff00ff) * part >> 8 & 0xff00ff) | ((ink >> 8 & 0xff00ff) * part & 0xff00ff00);
}

Renderer::Renderer(PictureDecoder& decoder) : atlas(decoder), glyphs(std::make_unique<Glyphs>(atlas)) {
  glGenVertexArrays(1, &arrays_);
  glBindVertexArray(arrays_);
  glGenBuffers(1, &vertexBuffer_);
  glGenBuffers(1, &indexBuffer_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  const auto member = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
  // Each call also records the array buffer bound at that moment, so the buffers must be bound
  // before. The `true` below makes 65535 and 255 arrive in the shader as 1.
  glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), member(offsetof(Vertex, x)));
  glVertexAttribPointer(1, 2, GL_UNSIGNED_SHORT, true, sizeof(Vertex), member(offsetof(Vertex, u)));
  glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), member(offsetof(Vertex, color)));
  for (int i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_DITHER);
  glEnable(GL_BLEND);
}

Renderer::~Renderer() {
  // Programs that were never needed have the name 0, which OpenGL ignores.
  for (const Program& program : programs_) glDeleteProgram(program.name);
  glDeleteBuffers(1, &vertexBuffer_);
  glDeleteBuffers(1, &indexBuffer_);
  glDeleteVertexArrays(1, &arrays_);
}

Renderer::Program Renderer::build(int masks) {
  Program program;
  program.name = glCreateProgram();
  const unsigned shaders[] = {compile(GL_VERTEX_SHADER, vertexShader),
                              compile(GL_FRAGMENT_SHADER, fragmentShader(masks).c_str())};
  for (const unsigned shader : shaders) glAttachShader(program.name, shader);
  glLinkProgram(program.name);
  // Attached shaders live on until their program is deleted, so this only gives up the names.
  for (const unsigned shader : shaders) glDeleteShader(shader);
  const auto find = [&](const char* name) { return glGetUniformLocation(program.name, name); };
  program.size = find("size"), program.fromPixelsX = find("fromPixelsX"),
  program.fromPixelsY = find("fromPixelsY");
  program.region = find("region"), program.pixels = find("pixels");
  glUseProgram(program.name);
  // Unit 0 holds the sheet and unit i + 1 the mask i; run and setMasks bind the textures in the
  // same order. Samplers keep their units, so once for each program is enough.
  glUniform1i(find("sheet"), 0);
  for (int i = 0; i < masks; ++i) glUniform1i(find(("mask" + std::to_string(i)).c_str()), i + 1);
  return program;
}

void Renderer::begin(int width, int height, const Matrix& view, const Bounds& visible, Color background) {
  width_ = width, height_ = height;
  view_ = view;
  // Mask set 0 is the empty one that the assignment to masks_ below puts in place.
  state_ = {view, 1, Blend::normal, 0};
  vertices_.clear(), indices_.clear(), commands_.clear();
  masks_.assign(1, {});
  atlas.deleteUnused();
  // The allowance that canWait counts against starts anew with each frame.
  loaded_ = 0;
  glViewport(0, 0, width, height);
  // Clearing obeys the scissor left over from the frame before, and the whole window has to be
  // cleared.
  glDisable(GL_SCISSOR_TEST);
  glClearColor(background.r, background.g, background.b, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  // A window that has another shape than the visible area would show what waits beside it.
  const Bounds area = view.around(visible);
  const int left = int(std::lround(area.left)), right = int(std::lround(area.right));
  const int top = int(std::lround(area.top)), bottom = int(std::lround(area.bottom));
  // The scissor counts from the bottom: in a window 600 high, a lower edge at 550 becomes 50.
  glScissor(left, height - bottom, right - left, bottom - top);
  glEnable(GL_SCISSOR_TEST);
}

void Renderer::draw(Node& node) {
  if (!node.visible || node.alpha <= 0) return;
  // Everything a node changes ends with it: its siblings start from the same state again. Alpha is
  // multiplied down the tree, but the blend mode is simply replaced by the node's own.
  const State before = state_;
  state_.matrix = state_.matrix * node.toParent();
  state_.alpha *= std::min(node.alpha, 1.f);
  state_.blend = node.blend;
  // A matrix without area shows nothing, and it has no inverse for the masks.
  bool canBeSeen = state_.matrix.area() != 0;
  if (canBeSeen && node.mask_ && !node.mask_->path.empty()) {
    const Point centre = node.maskCentre() + Point{node.maskX, node.maskY};
    const Size size = {node.mask_->size.width * node.maskScaleX / 2,
                       node.mask_->size.height * node.maskScaleY / 2};
    // Also false while the mask's picture has yet to be loaded. The node is then left out rather
    // than shown unmasked.
    canBeSeen = addMask(node.mask_.get(), {centre.x - size.width, centre.y - size.height,
                                           centre.x + size.width, centre.y + size.height});
  }
  if (canBeSeen) node.draw(*this);
  state_ = before;
}

void Renderer::children(const Group& group) {
  const Size clip = group.clip;
  if (clip.width > 0 && clip.height > 0) {
    // The clip is centred on the group's origin: 200 by 100 reaches from -100 to 100 and from -50
    // to 50. Being a mask, it turns along with the group. It stays in state_ on return, so the
    // caller has to restore that, as draw does.
    const Bounds box = {-clip.width / 2, -clip.height / 2, clip.width / 2, clip.height / 2};
    if (!addMask(nullptr, box)) return;
  }
  for (const auto& child : group.children()) draw(*child);
}

// False when nothing can be seen through it. Without a picture the whole box is open.
bool Renderer::addMask(Picture* picture, const Bounds& box) {
  const float width = box.width() * state_.matrix.xScale(), height = box.height() * state_.matrix.yScale();
  const Region* region = picture ? this->region(*picture, 0, std::abs(width)) : &atlas.white(0);
  if (!region) return false;
  const Bounds& part = region->part;
  // Takes the unit square to that piece of the box which the region covers. With the state's
  // matrix in front it leads to screen pixels, and the inverse gives the shader its `at` for each
  // pixel.
  const Matrix toBox = {box.width() * part.width(),
                        0,
                        0,
                        box.height() * part.height(),
                        box.left + box.width() * part.left,
                        box.top + box.height() * part.top};
  const Matrix toPixels = state_.matrix * toBox;
  if (toPixels.area() == 0) return false;
  // A copy, since commands already collected refer to the old set by its index. For the same
  // reason sets stay in masks_ until the next begin.
  Masks masks = masks_[state_.masks];
  // More than three within each other: the outermost are the ones that matter least by then.
  if (masks.count == deepestMask)
    std::move(masks.list + 1, masks.list + deepestMask, masks.list), --masks.count;
  masks.list[masks.count++] = {
      toPixels.inverse(), *region, {std::abs(width * part.width()), std::abs(height * part.height())}};
  state_.masks = int(masks_.size());
  masks_.push_back(masks);
  return true;
}

uint32_t Renderer::ink(const Color& color) const {
  const auto clamped = [](float value) { return std::clamp(value, 0.f, 1.f); };
  // Half transparent red in a state with alpha 0.5 gets alpha 0.25, so both red and alpha are
  // packed as 64. Additive drawing keeps the red 64 but has alpha 0.
  const float alpha = clamped(color.a) * state_.alpha;
  // Without alpha the light is added to what lies below.
  return packed(clamped(color.r) * alpha, clamped(color.g) * alpha, clamped(color.b) * alpha,
                state_.blend == Blend::additive ? 0 : alpha);
}

bool Renderer::leavesNoTrace(const Color& color) const {
  // White changes nothing when it multiplies, whatever its alpha: the blend function adds alpha
  // times the ground to (1 - alpha) times the ground.
  return color.a <= 0 || (state_.blend == Blend::multiply && color.r >= 1 && color.g >= 1 && color.b >= 1);
}

// True when the picture should not be loaded in this frame. Waiting is possible only in play, and
// not for a picture without frames that is at least a quarter opaque and not covered. Otherwise it
// waits while it is not ready or when the frame has loaded enough: after 200,000 pixels, one of
// 400 by 200 would make 280,000 and waits. The first load of a frame passes at any size.
bool Renderer::canWait(const Picture& picture) {
  constexpr float mostPixels = 250'000, hardlySeen = 0.25f;
  const float pixels = picture.size.width * picture.size.height * picture.fineness * picture.fineness;
  const bool isMissed = picture.frames.empty() && state_.alpha >= hardlySeen && !isCovered;
  const bool isMuch = loaded_ > 0 && loaded_ + pixels > mostPixels;
  if (isInPlay && !isMissed && (!atlas.isReady(picture) || isMuch)) return true;
  // Reached only when the caller is going to load, so a refusal uses up nothing.
  loaded_ += pixels;
  return false;
}

const Region* Renderer::region(Picture& picture, int frame, float widthInPixels) {
  // Rather a little too sharp than a little too soft.
  int level = 0;
  // Halves the width until it is at most 1.7 times what is needed. A frame of 800 pixels drawn 250
  // wide stops at 400, level 1, because 400 is below 425.
  for (float width = picture.frameSize.width * picture.fineness;
       width > widthInPixels * 1.7f && level < Picture::levels - 1;) {
    width /= 2, ++level;
  }
  if (picture.frames.empty()) {
    // Callers take null as nothing to draw, and ask again in a later frame.
    if (canWait(picture)) return nullptr;
    atlas.load(picture, level);
  } else if ((level < picture.finestLevel || level > picture.coarsestLevel) && !canWait(picture)) {
    atlas.loadAll(picture);  // what grows or shrinks once is likely to go on
  }
  if (frame < 0 || frame >= int(picture.frames.size())) return nullptr;
  const std::vector<Region>& levels = picture.frames[frame].levels;
  if (levels.empty()) return nullptr;
  // The list begins with finestLevel: if that is 2, level 3 is at index 1. Level 0 is clamped to
  // index 0, so the finest one at hand stands in while a finer one has to wait.
  return &levels[std::clamp(level - picture.finestLevel, 0, int(levels.size()) - 1)];
}

void Renderer::picture(Picture& picture, int frame, const Bounds& box, uint32_t ink, const float* bend) {
  const Region* region = this->region(picture, frame, box.width() * state_.matrix.xScale());
  if (!region) return;
  // Eight offsets, an x and a y for each corner. When all are 0 the picture takes the cheaper way
  // with a single quad.
  if (bend && std::any_of(bend, bend + 8, [](float offset) { return offset != 0; })) {
    bentQuad(*region, box, bend, ink);
    return;
  }
  const auto place = [&](const Bounds& part) {
    return corners({box.left + box.width() * part.left, box.top + box.height() * part.top,
                    box.left + box.width() * part.right, box.top + box.height() * part.bottom});
  };
  // The transparent border of a picture with hard edges smooths them, unless its pixels are drawn large.
  const bool isLarge = region->border.width * box.width() * state_.matrix.xScale() > 1.5f ||
                       region->border.height * box.height() * state_.matrix.yScale() > 1.5f;
  // A border of 0.1 on a box 40 pixels wide covers 4 pixels, which would look blurred. It is cut
  // off then, and softQuad's seam smooths the edge instead.
  if (isLarge) {
    const Region inside = withoutBorder(*region);
    softQuad(inside, place(inside.part), ink);
  } else {
    quad(*region, place(region->part), ink);
  }
}

void Renderer::rectangle(const Bounds& box, uint32_t ink) {
  // Asks for white with the last command's texture in mind: if the white lies on that texture, the
  // rectangle can join the command.
  softQuad(atlas.white(commands_.empty() ? 0 : commands_.back().texture), corners(box), ink);
}

Renderer::Quad Renderer::corners(const Bounds& box) const {
  // Clockwise from the top left, before any turning or mirroring. quad, softQuad and bentQuad pair
  // texture corners with this order.
  const Matrix& m = state_.matrix;
  return {{m({box.left, box.top}), m({box.right, box.top}), m({box.right, box.bottom}),
           m({box.left, box.bottom})}};
}

bool Renderer::canShow(const Bounds& box) const { return !isOutside(corners(box)); }

bool Renderer::isOutside(const Quad& quad) const {
  const Point* p = quad.corners;
  const auto all = [&](auto test) { return test(p[0]) && test(p[1]) && test(p[2]) && test(p[3]); };
  // All four corners must lie beyond the same side. A quad that passes diagonally by a corner of
  // the screen may count as visible, which costs only its triangles.
  return all([](Point q) { return q.x < -1; }) || all([](Point q) { return q.y < -1; }) ||
         all([&](Point q) { return q.x > width_ + 1; }) || all([&](Point q) { return q.y > height_ + 1; });
}

void Renderer::quad(const Region& region, const Quad& quad, uint32_t ink) {
  if (isOutside(quad)) return;
  // Has to come before the indices are added, because the new command begins at the current end of
  // indices_.
  use(region.texture);
  const uint32_t first = uint32_t(vertices_.size());
  const Point* p = quad.corners;
  vertices_.insert(vertices_.end(), {{p[0].x, p[0].y, region.left, region.top, ink},
                                     {p[1].x, p[1].y, region.right, region.top, ink},
                                     {p[2].x, p[2].y, region.right, region.bottom, ink},
                                     {p[3].x, p[3].y, region.left, region.bottom, ink}});
  indices_.insert(indices_.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

// A full inside and a seam around it that fades out.
void Renderer::softQuad(const Region& region, const Quad& place, uint32_t ink) {
  const Point* p = place.corners;
  // Edges that fall on whole pixels are sharp without a seam. Both tests are needed: a turned
  // square can have its corners on whole pixels too. Quarter turns count as upright.
  const bool isAligned = std::all_of(p, p + 4, [](Point q) { return isWhole(q.x) && isWhole(q.y); });
  const Point across = p[1] - p[0], down = p[3] - p[0];
  const bool isUpright = (across.y == 0 && down.x == 0) || (across.x == 0 && down.y == 0);
  if (isAligned && isUpright) {
    quad(region, place, ink);
    return;
  }
  const float width = length(across), height = length(down);
  if (width <= 0 || height <= 0 || isOutside(place)) return;
  use(region.texture);
  // Thinner than a pixel: paler instead.
  const uint32_t inside = thinned(ink, std::min(width, 1.f) * std::min(height, 1.f));
  // The full inside ends half a pixel within the edge, or at the middle of what is narrower than a
  // pixel, so that the inner corners never cross over.
  const float insetX = std::min(0.5f, width / 2), insetY = std::min(0.5f, height / 2);
  const float outsetX = seam(width / 2), outsetY = seam(height / 2);
  const Point x = across * (1 / width), y = down * (1 / height);
  // Points from each corner towards the inside, in the order of corners: the top left goes right
  // and down, the bottom right goes left and up.
  const float signX[] = {1, -1, -1, 1}, signY[] = {1, 1, -1, -1};
  uint32_t inner[4], outer[4];
  for (int i = 0; i < 4; ++i) {
    const float u = signX[i] > 0 ? region.left : region.right, v = signY[i] > 0 ? region.top : region.bottom;
    // The texture moves in by the same share as the place, so the picture is not squeezed: half a
    // pixel of 100 is 0.5% of the region.
    const float uInset = signX[i] * insetX / width * (region.right - region.left);
    const float vInset = signY[i] * insetY / height * (region.bottom - region.top);
    inner[i] =
        vertex(p[i] + x * (signX[i] * insetX) + y * (signY[i] * insetY), u + uInset, v + vInset, inside);
    // Ink 0 leaves the ground as it is in every blend mode, so the seam fades from the inside to
    // nothing. The texture is held at its edge.
    outer[i] = vertex(p[i] - x * (signX[i] * outsetX) - y * (signY[i] * outsetY), u, v, 0);
  }
  triangle(inner[0], inner[1], inner[2]);
  triangle(inner[0], inner[2], inner[3]);
  // Each side of the seam is two triangles between the outer and the inner corners; the modulo
  // closes the ring from the last corner to the first.
  for (int i = 0; i < 4; ++i) {
    const int next = (i + 1) % 4;
    triangle(outer[i], outer[next], inner[next]);
    triangle(outer[i], inner[next], inner[i]);
  }
}

// Cut into small quads: two triangles alone would break the picture along their common edge.
void Renderer::bentQuad(const Region& region, const Bounds& box, const float* corners, uint32_t ink) {
  constexpr int steps = 8;
  use(region.texture);
  // The offsets are in the box's own units and are added before the matrix is applied.
  const Point ends[] = {{box.left + corners[0], box.top + corners[1]},
                        {box.right + corners[2], box.top + corners[3]},
                        {box.right + corners[4], box.bottom + corners[5]},
                        {box.left + corners[6], box.bottom + corners[7]}};
  const uint32_t first = uint32_t(vertices_.size());
  for (int row = 0; row <= steps; ++row) {
    for (int column = 0; column <= steps; ++column) {
      const float u = float(column) / steps, v = float(row) / steps;
      // u and v run over the region, x and y over the frame. They differ when transparent margins
      // were cut off, and the bend has to follow the frame.
      const float x = region.part.left + region.part.width() * u,
                  y = region.part.top + region.part.height() * v;
      const Point above = ends[0] * (1 - x) + ends[1] * x, below = ends[3] * (1 - x) + ends[2] * x;
      vertex(state_.matrix(above * (1 - y) + below * y), region.left + (region.right - region.left) * u,
             region.top + (region.bottom - region.top) * v, ink);
    }
  }
  for (int row = 0; row < steps; ++row) {
    for (int column = 0; column < steps; ++column) {
      // A row has 9 vertices, so row 1, column 2 is first + 11. Its neighbour below to the right
      // is 10 further on, at row 2, column 3.
      const uint32_t corner = first + row * (steps + 1) + column;
      triangle(corner, corner + 1, corner + steps + 2);
      triangle(corner, corner + steps + 2, corner + steps + 1);
    }
  }
}

Renderer::Mesh::Mesh(Renderer& renderer, uint32_t ink)
    : renderer_(renderer),
      spot_(renderer.atlas.white(renderer.commands_.empty() ? 0 : renderer.commands_.back().texture)),
      ink_(ink) {
  // The command is chosen once, here. Nothing that changes the texture, the masks or
  // multiplication may be drawn until the mesh has all its triangles, or they would end up in the
  // other command.
  renderer.use(spot_.texture);
}
uint32_t Renderer::Mesh::add(Point place, float coverage) {
  // Every vertex has the same spot of white, so only ink and coverage colour the mesh. A coverage
  // of 0 at the rim gives a soft edge.
  return renderer_.vertex(place, spot_.left, spot_.top, thinned(ink_, coverage));
}
void Renderer::Mesh::triangle(uint32_t a, uint32_t b, uint32_t c) { renderer_.triangle(a, b, c); }

uint32_t Renderer::vertex(Point place, float u, float v, uint32_t color) {
  // Texture places lose their fraction here and must lie between 0 and 65535.
  vertices_.push_back({place.x, place.y, uint16_t(u), uint16_t(v), color});
  return uint32_t(vertices_.size() - 1);
}

void Renderer::triangle(uint32_t a, uint32_t b, uint32_t c) { indices_.insert(indices_.end(), {a, b, c}); }

void Renderer::use(unsigned texture) {
  // Normal and additive drawing are not told apart here, as the alpha in the ink already does
  // that.
  const Command next = {texture, state_.blend == Blend::multiply, state_.masks, uint32_t(indices_.size()), 0};
  if (!commands_.empty() && commands_.back() == next) return;
  // The length is known only when the next command begins: from index 12 to 48 makes a count of
  // 36. end does the same for the last one.
  if (!commands_.empty()) commands_.back().count = next.first - commands_.back().first;
  commands_.push_back(next);
}

void Renderer::end() {
  drawCalls_ = int(commands_.size());
  if (commands_.empty()) return;
  commands_.back().count = uint32_t(indices_.size()) - commands_.back().first;
  // The vertex array also brings back the index buffer, so only the array buffer has to be bound
  // by hand.
  glBindVertexArray(arrays_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBufferData(GL_ARRAY_BUFFER, vertices_.size() * sizeof(Vertex), vertices_.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices_.size() * sizeof(uint32_t), indices_.data(), GL_STREAM_DRAW);
  for (const Command& command : commands_) run(command);
}

void Renderer::run(const Command& command) {
  const Masks& masks = masks_[command.masks];
  Program& program = programs_[masks.count];
  // Compiled when this number of masks first occurs, then kept for all later frames.
  if (!program.name) program = build(masks.count);
  glUseProgram(program.name);
  glUniform2f(program.size, float(width_), float(height_));
  if (masks.count > 0) setMasks(program, masks);
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, command.texture);
  // The ground keeps 1 - alpha of itself. With alpha 0 the ink is purely added, which makes
  // additive drawing. For multiplication the ink is first multiplied by the ground: opaque grey of
  // 0.5 leaves half of it.
  glBlendFunc(command.multiplies ? GL_DST_COLOR : GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  // The start is given in bytes: index 6 is byte 24.
  glDrawElements(GL_TRIANGLES, int(command.count), GL_UNSIGNED_INT,
                 reinterpret_cast<const void*>(size_t(command.first) * sizeof(uint32_t)));
}

void Renderer::setMasks(const Program& program, const Masks& masks) {
  float fromPixelsX[deepestMask][3], fromPixelsY[deepestMask][3], regions[deepestMask][4],
      pixels[deepestMask][2];
  // Each row holds the factors for x and y and the shift, ready for the shader's dot with (x, y,
  // 1). Regions are divided by 65535 here, because OpenGL does not scale uniforms as it does
  // vertex attributes.
  for (int i = 0; i < masks.count; ++i) {
    const auto& [from, region, size] = masks.list[i];
    const auto set = [](float* to, std::initializer_list<float> values) {
      std::copy(values.begin(), values.end(), to);
    };
    set(fromPixelsX[i], {from.a, from.c, from.x});
    set(fromPixelsY[i], {from.b, from.d, from.y});
    set(regions[i],
        {region.left / 65535.f, region.top / 65535.f, region.right / 65535.f, region.bottom / 65535.f});
    set(pixels[i], {size.x, size.y});
    glActiveTexture(GL_TEXTURE1 + i);
    glBindTexture(GL_TEXTURE_2D, region.texture);
  }
  glUniform3fv(program.fromPixelsX, masks.count, fromPixelsX[0]);
  glUniform3fv(program.fromPixelsY, masks.count, fromPixelsY[0]);
  glUniform4fv(program.region, masks.count, regions[0]);
  glUniform2fv(program.pixels, masks.count, pixels[0]);
}

Pixels Renderer::read() const {
  const Pixels pixels = Pixels::unset(width_, height_);
  glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data.get());
  // OpenGL begins at the bottom.
  for (int top = 0, bottom = height_ - 1; top < bottom; ++top, --bottom) {
    std::swap_ranges(&pixels.at(0, top), &pixels.at(0, top) + width_, &pixels.at(0, bottom));
  }
  return pixels;
}

void Renderer::collectGarbage(const std::vector<std::shared_ptr<Picture>>& unused, Pictures& used) {
  for (const auto& picture : unused) atlas.free(*picture);
  // Starts from nothing: even pictures in use give up their places, since the whole atlas is
  // cleared and the glyphs with it.
  if (glyphs->isCrowded()) {
    used.forEach([&](Picture& picture) { atlas.free(picture); });
    atlas.clear();
    glyphs->clear();
    return;
  }
  // One page at a time: its pictures are loaded again when they are drawn next.
  if (const unsigned page = atlas.wastefulPage()) {
    used.forEach([&](Picture& picture) {
      if (picture.isOn(page)) atlas.free(picture);
    });
  }
  // Glyphs on a dropped page must be forgotten with it, or text would be drawn from a texture that
  // is gone.
  for (const unsigned page : atlas.dropEmptyPages()) glyphs->forget(page);
}

}  // namespace engine
