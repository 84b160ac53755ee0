// The maps come from a tile-map editor as JSON; downloaded ones too, so every value is checked.
#include <cmath>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "battle/level.h"

namespace battle {
namespace {

using engine::Json;

constexpr const char* layerNames[] = {"Waypoints", "Waypoints2", "Waypoints3", "Waypoints4"};
constexpr size_t mostPoints = 500;
constexpr double farthest = 4000;  // units; far beyond any screen
constexpr double longest = 20000;  // units of one path, which fill a screen with road
constexpr double most = 1e9;       // rings, health

[[noreturn]] void fail(const std::string& what) { throw std::runtime_error("map: " + what); }

// An owner that is no object yields `object.end()` and so meets the same refusal as an object
// without this member. The result refers into `object` and lives no longer than it.
const Json& member(const Json& object, const char* name) {
  auto found = object.is_object() ? object.find(name) : object.end();
  if (found == object.end()) fail(std::string("\"") + name + "\" is missing");
  return *found;
}

double number(const Json& value, const char* name) {
  if (value.is_number()) return value.get<double>();
  if (value.is_string()) {
    const std::string& text = value.get_ref<const std::string&>();
    // Nine digits at most: 999999999 still fits an int, so `stoi` cannot overflow. Signs and
    // points are refused in texts, so "-5" fails where a plain -5 passes.
    if (!text.empty() && text.size() < 10 && text.find_first_not_of("0123456789") == std::string::npos) {
      return std::stoi(text);
    }
  }
  fail(std::string("\"") + name + "\" is no number");
}

// Tile-map editors write the properties of an object as a list of names and values; older ones as an object.
const Json& property(const Json& owner, const char* name) {
  const Json& properties = member(owner, "properties");
  if (!properties.is_array()) return member(properties, name);
  for (const Json& entry : properties) {
    if (entry.is_object() && entry.value("name", Json()) == name) return member(entry, "value");
  }
  fail(std::string("\"") + name + "\" is missing");
}

int wholeNumber(const Json& owner, const char* name) {
  double value = number(property(owner, name), name);
  // The bound keeps the cast below within int. 3.0 passes as 3, while 2.5 is refused.
  if (value != std::floor(value) || std::abs(value) > most)
    fail(std::string("\"") + name + "\" is no whole number up to a thousand million");
  return static_cast<int>(value);
}

// Points stand in the order of their ids, whatever their order in the list.
Path readPath(const Json& layer) {
  const Json& objects = member(layer, "objects");
  if (!objects.is_array() || objects.size() < 2) fail("a path needs two points");
  if (objects.size() > mostPoints) fail("a path has too many points");
  Path path(objects.size());
  std::vector<bool> known(objects.size());
  for (const Json& object : objects) {
    const int id = wholeNumber(object, "id");
    // The range is tested first, for it guards `known[id - 1]`. As there are as many slots as
    // objects, distinct ids within the range fill every slot: of three objects with ids 1, 2 and 2
    // the last is refused, and no point stays unset.
    if (id < 1 || id > static_cast<int>(path.size()) || known[id - 1])
      fail("the ids of a path do not run from 1 on");
    known[id - 1] = true;
    const double x = number(member(object, "x"), "x"), y = number(member(object, "y"), "y");
    if (!(std::abs(x) < farthest && std::abs(y) < farthest)) fail("a point lies too far away");
    path[id - 1] = {static_cast<float>(x), static_cast<float>(y)};
  }
  double length = 0;
  for (size_t i = 1; i < path.size(); ++i) length += getDistance(path[i - 1], path[i]);
  // The bounds of single points do not limit this: 500 points leaping between opposite corners
  // would make over five million units.
  if (length > longest) fail("a path is too long");
  return path;
}

}  // namespace

MapFile readMap(const std::string& text) {
  Json json = engine::parseJson(text);
  if (json.is_discarded()) fail("this is no JSON");
  const Json& layers = member(json, "layers");
  if (!layers.is_array()) fail("\"layers\" is no list");

  std::array<const Json*, 4> pathLayers = {};
  const Json* values = nullptr;
  for (const Json& layer : layers) {
    auto name = layer.is_object() ? layer.find("name") : layer.end();
    if (name == layer.end() || !name->is_string()) continue;
    for (size_t i = 0; i < pathLayers.size(); ++i) {
      // Of several layers with one of these names the last counts, of several "values" the first.
      if (*name == layerNames[i]) pathLayers[i] = &layer;
    }
    if (*name == "values" && !values) values = &layer;
  }
  if (!pathLayers[0]) fail("there is no layer \"Waypoints\"");

  MapFile map;
  for (size_t i = 0; i < pathLayers.size(); ++i) {
    if (!pathLayers[i]) continue;
    // Taken before the push, so it is the index of the path that follows: with only "Waypoints"
    // and "Waypoints3", portals 0 and 2 get paths 0 and 1.
    map.portals[i] = static_cast<int>(map.paths.size());
    map.paths.push_back(readPath(*pathLayers[i]));
  }
  // Without this layer both keep what MapFile begins with; with it, both properties must be there.
  if (values) {
    map.reactorHealth = wholeNumber(*values, "reactor_healthnumber");
    map.money = wholeNumber(*values, "rings_startvalue");
  }
  return map;
}

}  // namespace battle
