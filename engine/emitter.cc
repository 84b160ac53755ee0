/*
 * Turns particle design files into particles that are born, moved and drawn. A design is parsed
 * from JSON once and kept by file name, and emitters take their settings from it. In a time step
 * births come before movement, so a particle already ages and moves in the step it is born in.
 * Drawing leaves the particles as they are and works out size, turn and colour from the part of
 * the life that has passed. Particles are simulated only while the emitter is seen; a separate
 * countdown ends the emission, so it lasts equally long without a display.
 */
#include <algorithm>
#include <cmath>
#include <fstream>
#include <iostream>
#include <nlohmann/json.hpp>
#include <numbers>

#include "engine/emitter_designs.h"
#include "engine/renderer.h"
#include "engine/stage_impl.h"

namespace engine {
namespace {

using Json = nlohmann::json;

// The type of the field picks the overload. A key that is absent leaves the default in place,
// while a value of the wrong type throws and so rejects the whole file.
void read(const Json& json, const char* name, float& value) {
  if (json.contains(name)) value = json[name].get<float>();
}
void read(const Json& json, const char* name, int& value) {
  if (json.contains(name)) value = json[name].get<int>();
}
void read(const Json& json, const char* name, Color& value) {
  if (!json.contains(name)) return;
  const Json& parts = json[name];
  // Three parts are required, as at() throws on a shorter array. The fourth, alpha, may be left
  // out and then keeps its default.
  value = {parts.at(0).get<float>(), parts.at(1).get<float>(), parts.at(2).get<float>(),
           parts.size() > 3 ? parts[3].get<float>() : value.a};
}

EmitterDesigns::Entry parsed(const Json& json) {
  EmitterDesigns::Entry entry;
  EmitterDesign& design = entry.design;
  design.texture = json.value("texture", design.texture);
// The name of the field is also the key in the file, so renaming a field changes what the files
// must contain.
#define READ(member) read(json, #member, design.member)
  READ(maxParticles), READ(duration), READ(emissionRate), READ(lifespan), READ(lifespanVariance);
  READ(angle), READ(angleVariance), READ(speed), READ(speedVariance);
  READ(sourceVarianceX), READ(sourceVarianceY), READ(gravityX), READ(gravityY);
  READ(radialAcceleration), READ(radialAccelerationVariance);
  READ(tangentialAcceleration), READ(tangentialAccelerationVariance);
  READ(startSize), READ(startSizeVariance), READ(finishSize), READ(finishSizeVariance);
  READ(startColor), READ(startColorVariance), READ(finishColor), READ(finishColorVariance);
  READ(rotationStart), READ(rotationStartVariance), READ(rotationEnd), READ(rotationEndVariance);
#undef READ
  const std::string blend = json.value("blend", "normal");
  entry.blend = blend == "additive" ? Blend::additive : blend == "multiply" ? Blend::multiply : Blend::normal;
  return entry;
}

// Between -1 and 1. Of its own: what particles do must not change the game's chances.
float chance() {
  // The state must not start at zero, for shifts and xors would keep it there. The upper 24 bits
  // fit a float exactly: 0 gives -1, 1 << 23 gives 0, and the result stays just below 1.
  static uint32_t state = 2463534242u;
  state ^= state << 13, state ^= state >> 17, state ^= state << 5;
  return float(state >> 8) / float(1 << 23) - 1;
}

float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

Color varied(const Color& c, const Color& variance) {
  return {c.r + variance.r * chance(), c.g + variance.g * chance(), c.b + variance.b * chance(),
          c.a + variance.a * chance()};
}

Color between(const Color& from, const Color& to, float part) {
  const auto mix = [part](float a, float b) { return a + (b - a) * part; };
  return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

}  // namespace

const EmitterDesigns::Entry& EmitterDesigns::find(const std::string& file) {
  // The entry goes in before the file is read, so a file that fails is neither tried nor reported
  // again. References into a std::map stay valid when other designs are added.
  const auto [place, isNew] = known_.try_emplace(file);
  if (!isNew) return place->second;
  try {
    std::ifstream stream(folders_.path(file));
    if (!stream) throw std::runtime_error("it is missing");
    place->second = parsed(Json::parse(stream));
  } catch (const std::exception& error) {
    std::cerr << "particle design " << file << ": " << error.what() << "\n";
    // With a limit of zero, emit() gives up before the first birth.
    place->second.design.maxParticles = 0;
  }
  return place->second;
}

struct Emitter::Particles {
  struct Particle {
    Point place, velocity, source;
    float age, life;
    float radial, tangential;
    float startSize, finishSize;
    float startTurn, finishTurn;
    Color startColor, finishColor;
  };
  std::vector<Particle> list;
  double age = 0;        // since the start of the emission
  float due = 0;         // particles that have not been born yet
  double remaining = 0;  // until the last particle is gone for sure
  bool frozen = false;
  std::string texture;
  std::shared_ptr<Picture> picture;

  void emit(const EmitterDesign& design, float seconds, const Matrix& place);
  void move(const EmitterDesign& design, float seconds);
};

// `place` leads from the emitter to where the particles live.
void Emitter::Particles::emit(const EmitterDesign& design, float seconds, const Matrix& place) {
  // Without a rate of its own, a design is spread so that the limit is about reached after one
  // lifespan: 100 particles that live 2 seconds make 50 a second.
  const float rate =
      design.emissionRate > 0 ? design.emissionRate : design.maxParticles / std::max(design.lifespan, 0.01f);
  due += rate * seconds;
  const float scale = std::sqrt(std::abs(place.area()));
  // The fraction left over waits for the next step: 2.4 due makes two births and keeps 0.4. At the
  // limit the whole backlog is dropped, or else it would burst out once there is room.
  for (; due >= 1; due -= 1) {
    if (int(list.size()) >= design.maxParticles) {
      due = 0;
      return;
    }
    Particle p = {};
    p.source = place({0, 0});
    p.place = place({design.sourceVarianceX * chance(), design.sourceVarianceY * chance()});
    const float angle = radians(design.angle + design.angleVariance * chance());
    const float speed = design.speed + design.speedVariance * chance();
    // A velocity is a direction, not a place. Subtracting the transformed origin takes the shift
    // out again and leaves turn and scale.
    p.velocity = place({std::cos(angle) * speed, std::sin(angle) * speed}) - p.source;
    // A life above zero keeps the division by it in draw() valid.
    p.life = std::max(0.01f, design.lifespan + design.lifespanVariance * chance());
    p.radial = (design.radialAcceleration + design.radialAccelerationVariance * chance()) * scale;
    p.tangential = (design.tangentialAcceleration + design.tangentialAccelerationVariance * chance()) * scale;
    p.startSize = std::max(0.f, design.startSize + design.startSizeVariance * chance()) * scale;
    p.finishSize = std::max(0.f, design.finishSize + design.finishSizeVariance * chance()) * scale;
    p.startTurn = design.rotationStart + design.rotationStartVariance * chance();
    p.finishTurn = design.rotationEnd + design.rotationEndVariance * chance();
    p.startColor = varied(design.startColor, design.startColorVariance);
    p.finishColor = varied(design.finishColor, design.finishColorVariance);
    list.push_back(p);
  }
}

void Emitter::Particles::move(const EmitterDesign& design, float seconds) {
  for (size_t i = 0; i < list.size();) {
    Particle& p = list[i];
    p.age += seconds;
    if (p.age >= p.life) {
      // The last particle fills the gap, which saves moving all the others. The index stays where
      // it is, because the particle now in this slot has not been moved yet.
      p = list.back();
      list.pop_back();
      continue;
    }
    Point pull = {design.gravityX, design.gravityY};
    if (p.radial != 0 || p.tangential != 0) {
      const Point away = p.place - p.source;
      const float distance = std::hypot(away.x, away.y);
      // At its very source a particle has no direction, so neither acceleration acts there.
      // Otherwise the way has length 1: from (3, 4) away it is (0.6, 0.8), and the tangential one
      // is (-0.8, 0.6).
      const Point way = distance > 0 ? away * (1 / distance) : Point{};
      pull = pull + way * p.radial + Point{-way.y, way.x} * p.tangential;
    }
    p.velocity = p.velocity + pull * seconds;
    p.place = p.place + p.velocity * seconds;
    ++i;
  }
}

Emitter::Emitter(Stage& stage, const std::string& file)
    : Node(stage), particles_(std::make_unique<Particles>()) {
  const EmitterDesigns::Entry& entry = this->stage().designs().find(file);
  design = entry.design;
  blend = entry.blend;
}
// The unique_ptr needs the full type of Particles to delete it, and that is known only here.
Emitter::~Emitter() = default;

void Emitter::start() {
  if (removed_) return;
  playing_ = true;
  particles_->frozen = false;
  // Living particles stay in the list; only the clock for the duration and the births begin anew.
  particles_->age = particles_->due = 0;
  stage().animate(*this);
}

// No more births, but the particles that exist live on until the countdown ends. pause() instead
// holds them where they are.
void Emitter::stop() { playing_ = false; }

void Emitter::pause() {
  playing_ = false;
  particles_->frozen = true;
}

bool Emitter::isMoving() const { return !particles_->frozen && (playing_ || particles_->remaining > 0); }

// Without a display nobody counts them one by one.
int Emitter::particleCount() const {
  return std::max(int(particles_->list.size()), particles_->remaining > 0 ? 1 : 0);
}

void Emitter::advance(double ms) {
  Particles& all = *particles_;
  const double seconds = ms / 1000;
  const bool isSeen = stage().renderer() && isShown();
  if (playing_) {
    all.age += seconds;
    // While playing, the countdown is set back to the longest possible life at each step, so it
    // starts to run only after the last birth.
    all.remaining = design.lifespan + std::abs(design.lifespanVariance);
    if (isSeen) all.emit(design, float(seconds), absolute ? toRoot() : Matrix{});
    // Tested after the births, so the final step still emits. A negative duration never ends by
    // itself.
    if (design.duration >= 0 && all.age >= design.duration) playing_ = false;
  } else {
    all.remaining -= seconds;
  }
  if (isSeen) {
    all.move(design, float(seconds));
  } else {
    all.list.clear();
  }
  if (playing_ || all.remaining > 0) return;
  all.list.clear();
  if (removeWhenDone) remove();
}

void Emitter::draw(Renderer& renderer) {
  Particles& all = *particles_;
  if (all.list.empty()) return;
  if (all.texture != design.texture || !all.picture) {
    all.texture = design.texture;
    all.picture = stage().pictures().find(design.texture);
  }
  // Absolute particles already live in root coordinates, so the emitter's own matrix must not be
  // applied a second time.
  if (absolute) renderer.setMatrix(renderer.view());
  const Matrix& matrix = renderer.matrix();
  const float scale = matrix.xScale();
  for (const auto& p : all.list) {
    const float part = p.age / p.life, size = p.startSize + (p.finishSize - p.startSize) * part;
    const Region* region = size > 0 ? renderer.region(*all.picture, 0, size * scale) : nullptr;
    if (!region) continue;
    // The region may cover just a part of the picture, in fractions of its size. Corners are
    // measured from the middle of the whole: at size 10, a left edge of 0.2 lies at -3.
    const Bounds& seen = region->part;
    const float turn = p.startTurn + (p.finishTurn - p.startTurn) * part;
    const float sine = turn == 0 ? 0 : std::sin(radians(turn)),
                cosine = turn == 0 ? 1 : std::cos(radians(turn));
    const auto corner = [&](float x, float y) {
      const Point from = {(x - 0.5f) * size, (y - 0.5f) * size};
      return matrix(p.place + Point{from.x * cosine - from.y * sine, from.x * sine + from.y * cosine});
    };
    renderer.quad(*region,
                  {{corner(seen.left, seen.top), corner(seen.right, seen.top),
                    corner(seen.right, seen.bottom), corner(seen.left, seen.bottom)}},
                  renderer.ink(between(p.startColor, p.finishColor, part)));
  }
}

}  // namespace engine
