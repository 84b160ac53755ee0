// The maps are data: these tests hold every file to what battles, cards and players need.
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <numbers>
#include <set>

#include "tests/folders.h"

namespace {

using Json = nlohmann::json;

// Equality is exact, without tolerance. Paths that share a bend or the reactor must therefore have
// the very same numbers in the file.
struct Point {
  double x, y;
  bool operator==(const Point&) const = default;
};
using Path = std::vector<Point>;

// The end of the first path stands for the reactor of the whole map, so a map needs at least one
// path. A test below checks that the other paths end there too.
struct Map {
  std::string name;
  std::vector<Path> paths;
  Point reactor() const { return paths[0].back(); }
};

// The direction matters: from lies on the portal's side and to on the reactor's, and the tests use
// this to tell which road belongs to which.
struct Stretch {
  Point from, to;
};

const std::string folder = folders::source() + "/assets/maps/";
// The number of maps is the number of entries in the folder, so the files must be numbered from 1
// without a gap and nothing else may lie there. The folder's name is declared first because these
// constants are set in order.
const auto randomMaps = std::distance(std::filesystem::directory_iterator(folder + "randommaps"), {});
const double roadWidth = 12, weaponRadius = 9;  // the circle that must fit when a weapon is dropped

Json readJson(const std::string& file) {
  std::ifstream stream(folder + file);
  // A failed EXPECT does not stop anything; it only names the file. Parsing the unopened stream
  // then throws and ends the test.
  EXPECT_TRUE(stream) << file << " is missing";
  return Json::parse(stream);
}

Map readMap(const std::string& name) {
  Json file = readJson(name + ".json");
  EXPECT_TRUE(file.at("height").is_number()) << name;
  Map map{name, {}};
  for (const Json& layer : file.at("layers")) {
    std::string layerName = layer.at("name");
    if (!layerName.starts_with("Waypoints")) continue;
    // The first layer of a path has no number, the next ones are "Waypoints2", "Waypoints3" and so
    // on, and they must stand in that order.
    std::string number = map.paths.empty() ? "" : std::to_string(map.paths.size() + 1);
    EXPECT_EQ(layerName, "Waypoints" + number) << name;
    const Json& objects = layer.at("objects");
    Path path(objects.size());
    std::set<int> ids;
    for (const Json& object : objects) {
      int id = object.at("properties").at(0).at("value");
      ids.insert(id);
      // The id and not the order in the file decides where a point belongs, counting from 1. An id
      // outside the number of objects throws here, and the set finds one used twice. Together this
      // means that each place on the path is filled.
      path.at(id - 1) = {object.at("x"), object.at("y")};
    }
    EXPECT_EQ(ids.size(), objects.size()) << name << ": an id stands twice";
    EXPECT_GE(path.size(), 2u) << name;
    map.paths.push_back(path);
  }
  return map;
}

// The pathCounts are what paths.json says about the nine levels; the levels hold what the map
// files really contain. The first test compares the two.
struct World {
  int system, number;
  std::vector<int> pathCounts;
  std::vector<Map> levels;
};

// The files are read at the first call and kept for the tests that follow. Reading inside a
// function puts a broken file into the report of the test that asked for it.
const std::vector<World>& campaign() {
  static const std::vector<World> worlds = [] {
    std::vector<World> result;
    for (const Json& row : readJson("paths.json")) {
      World world{row.at("system"), row.at("world"), row.at("paths"), {}};
      for (int level = 1; level <= 9; level++)
        world.levels.push_back(readMap("galaxy_1_system_" + std::to_string(world.system) + "_world_" +
                                       std::to_string(world.number) + "_level_" + std::to_string(level)));
      result.push_back(world);
    }
    return result;
  }();
  return worlds;
}

const std::vector<Map>& allMaps() {
  static const std::vector<Map> maps = [] {
    std::vector<Map> result;
    for (const World& world : campaign())
      result.insert(result.end(), world.levels.begin(), world.levels.end());
    for (int number = 1; number <= randomMaps; number++)
      result.push_back(readMap("randommaps/randommap_" + std::to_string(number)));
    return result;
  }();
  return maps;
}

double distance(Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); }

// The point is projected onto the road, and share says how far along it lies, from 0 to 1. Beyond
// an end the end itself counts: for a road from (0, 0) to (10, 0) and the point (13, 4), the share
// 1.3 becomes 1 and the distance is 5. The two ends must differ, or the division has no meaning.
double distance(Point point, const Stretch& road) {
  double dx = road.to.x - road.from.x, dy = road.to.y - road.from.y;
  double share = ((point.x - road.from.x) * dx + (point.y - road.from.y) * dy) / (dx * dx + dy * dy);
  share = std::clamp(share, 0.0, 1.0);
  return distance(point, Point{road.from.x + share * dx, road.from.y + share * dy});
}

// The sign tells on which side of the line from a to b the point c lies; 0 means on the line.
double side(Point a, Point b, Point c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// Each road must have its ends on different sides of the other. Roads that only touch, or lie on
// one line, give a product of 0 and do not count as crossing; distance() finds their 0 through the
// ends.
bool cross(const Stretch& a, const Stretch& b) {
  return side(a.from, a.to, b.from) * side(a.from, a.to, b.to) < 0 &&
         side(b.from, b.to, a.from) * side(b.from, b.to, a.to) < 0;
}

double distance(const Stretch& a, const Stretch& b) {
  if (cross(a, b)) return 0;
  // Where two straight roads do not cross, the shortest way between them starts at an end of one,
  // so four distances are enough.
  return std::min({distance(a.from, b), distance(a.to, b), distance(b.from, a), distance(b.to, a)});
}

double length(const Path& path) {
  double sum = 0;
  for (size_t i = 1; i < path.size(); i++) sum += distance(path[i - 1], path[i]);
  return sum;
}

// Every stretch of road once, also where paths share it.
std::vector<Stretch> roads(const Map& map) {
  std::vector<Stretch> result;
  for (const Path& path : map.paths)
    for (size_t i = 1; i < path.size(); i++) {
      // Only the same two ends in the same direction count as known. A shared road that one path
      // divides by an extra bend is listed in its pieces as well.
      bool known = std::any_of(result.begin(), result.end(), [&](const Stretch& road) {
        return road.from == path[i - 1] && road.to == path[i];
      });
      if (!known) result.push_back({path[i - 1], path[i]});
    }
  return result;
}

Path pointsAlong(const Stretch& road) {
  // The points lie at least 6 apart, unless the road itself is shorter, and less than 12. A road
  // of 20 gets 3 steps of about 6.7. Both ends are always included.
  int steps = std::max(1, int(distance(road.from, road.to) / 6));
  Path points;
  for (int i = 0; i <= steps; i++)
    points.push_back({std::lerp(road.from.x, road.to.x, double(i) / steps),
                      std::lerp(road.from.y, road.to.y, double(i) / steps)});
  return points;
}

// The cells that a card of the map shows as road, with the drawing in the middle of the card.
std::set<std::pair<int, int>> cardCells(const Map& map, bool mirrored) {
  Path points;
  for (const Stretch& road : roads(map)) std::ranges::copy(pointsAlong(road), std::back_inserter(points));
  auto [left, right] = std::ranges::minmax_element(points, {}, &Point::x);
  auto [top, bottom] = std::ranges::minmax_element(points, {}, &Point::y);
  // Taking the middle of the drawing makes the cells independent of where the map lies on the
  // screen, and mirroring becomes a change of sign in x.
  Point middle{(left->x + right->x) / 2, (top->y + bottom->y) / 2};
  std::set<std::pair<int, int>> cells;
  // A cell is 6 map units wide. Each point fills a 5 by 5 square without its four corners, 21
  // cells, which joins neighbouring points to a thick line.
  for (Point point : points)
    for (int dx = -2; dx <= 2; dx++)
      for (int dy = -2; dy <= 2; dy++)
        if (dx * dx + dy * dy <= 5)
          cells.insert({int(std::lround((point.x - middle.x) * (mirrored ? -1 : 1) / 6)) + dx,
                        int(std::lround((point.y - middle.y) / 6)) + dy});
  return cells;
}

// Common cells are divided by the cells of either: 60 in common between 100 and 80 give 60 / 120 =
// 0.5. Equal cards give 1.
double likeness(const std::set<std::pair<int, int>>& a, const std::set<std::pair<int, int>>& b) {
  size_t common = std::count_if(a.begin(), a.end(), [&](auto cell) { return b.contains(cell); });
  return double(common) / double(a.size() + b.size() - common);
}

TEST(Maps, hasAllWorldsWithThePathsThatTheirWavesUse) {
  // One row for each world of system 2 and one column for each level: the number of paths that its
  // waves use. Elsewhere one path is enough. A map may have more paths than needed, but just as
  // many as paths.json says.
  const int keplerNeeds[3][9] = {
      {1, 1, 2, 4, 4, 4, 2, 4, 3}, {2, 2, 2, 3, 2, 2, 3, 2, 2}, {2, 4, 2, 1, 1, 2, 2, 2, 1}};
  ASSERT_EQ(campaign().size(), 13u);
  for (const World& world : campaign())
    for (int level = 0; level < 9; level++) {
      const Map& map = world.levels[level];
      EXPECT_EQ(int(map.paths.size()), world.pathCounts.at(level)) << map.name;
      EXPECT_LE(map.paths.size(), 4u) << map.name;
      int needed = world.system == 2 ? keplerNeeds[world.number - 1][level] : 1;
      EXPECT_GE(int(map.paths.size()), needed) << map.name;
    }
}

TEST(Maps, leadsEveryPathToTheReactorAlongTheGroundsThreeDirections) {
  for (const Map& map : allMaps())
    for (const Path& path : map.paths) {
      EXPECT_EQ(path.back(), map.reactor()) << map.name;
      for (size_t i = 1; i < path.size(); i++) {
        double angle = std::atan2(path[i].y - path[i - 1].y, path[i].x - path[i - 1].x);
        // The remainder is the turn away from the nearest multiple of 60 degrees, so 0, 60 and 120
        // degrees and their opposites pass. The tolerance of 0.003 radians allows for about 0.3
        // units sideways on a road of 100.
        EXPECT_LT(std::abs(std::remainder(angle, std::numbers::pi / 3)), 0.003) << map.name << ", bend " << i;
      }
    }
}

TEST(Maps, keepsRoadsPortalsAndReactorClearOfBarsAndButtons) {
  struct Box {
    const char* name;
    double left, top, right, bottom;
  };
  // In map units, which lie 24 below the screen's.
  const Box boxes[] = {{"top bar", -100, -100, 420, 8},  {"buy bar", -100, 374, 420, 500},
                       {"left edge", -100, 0, 0, 480},   {"help button", 0, 8, 32, 40},
                       {"wave button", 287, 8, 320, 40}, {"special weapons", 275, 49, 320, 264},
                       {"bomb", 272, 69, 320, 72},       {"black hole", 272, 139, 320, 142},
                       {"drone", 272, 210, 320, 213},    {"bonus weapon", 283, 331, 318, 366}};
  // Inside the box, and level with one of its sides, the part for that direction is 0. The point
  // (50, 20) is 18 from the help button, whose right edge is at 32.
  auto gap = [](Point point, const Box& box) {
    return std::hypot(std::max({box.left - point.x, 0.0, point.x - box.right}),
                      std::max({box.top - point.y, 0.0, point.y - box.bottom}));
  };
  // Portals are wide, and the taller the screen, the higher stand these buttons beside the map.
  const Box specialWeapons = {"", 275, -100, 320, 264};
  for (const Map& map : allMaps())
    for (const Path& path : map.paths)
      EXPECT_GE(gap(path[0], specialWeapons), 20) << map.name << ": portal at the special weapons";
  for (const Map& map : allMaps())
    for (const Box& box : boxes) {
      // The distances differ with the size of what is drawn: 20 for the reactor, 12 for a portal,
      // 8 for a road. Below the top bar, which ends at 8, a road may begin at 16 and the reactor
      // at 28.
      EXPECT_GE(gap(map.reactor(), box), 20) << map.name << ": reactor at the " << box.name;
      for (const Path& path : map.paths)
        EXPECT_GE(gap(path[0], box), 12) << map.name << ": portal at the " << box.name;
      for (const Stretch& road : roads(map))
        for (Point point : pointsAlong(road))
          EXPECT_GE(gap(point, box), 8) << map.name << ": road at the " << box.name;
    }
}

TEST(Maps, leavesRoomForWeaponsBetweenRoadsThatDoNotMeet) {
  // This makes 12 + 2 * 9 + 4 = 34: the road's width, one weapon across, and a little play.
  const double needed = roadWidth + 2 * weaponRadius + 4;
  for (const Map& map : allMaps()) {
    std::vector<Stretch> all = roads(map);
    for (size_t i = 0; i < all.size(); i++)
      for (size_t j = 0; j < i; j++) {
        double gap = distance(all[i], all[j]);
        // Roads less than 0.2 apart are taken as meeting, which forgives rounded coordinates.
        // Anything between that and 34 would be a gap that looks usable but takes no weapon.
        EXPECT_TRUE(gap < 0.2 || gap >= needed) << map.name << ": two roads " << gap << " apart";
      }
    // Nothing but its own road may touch a portal or the reactor.
    for (const Path& path : map.paths)
      for (const Stretch& road : all) {
        // Exempt are only the roads that start at this portal, and below those that end at the
        // reactor. A road passing by must keep the full distance even if it belongs to the same
        // path.
        EXPECT_TRUE(road.from == path[0] || distance(path[0], road) >= needed) << map.name << ": portal";
        EXPECT_TRUE(road.to == map.reactor() || distance(map.reactor(), road) >= needed)
            << map.name << ": reactor";
      }
  }
}

TEST(Maps, growsShorterFromWorldToWorld) {
  double previous = 0;
  for (const World& world : campaign()) {
    double sum = 0;
    for (const Map& map : world.levels) {
      double levelSum = 0;
      for (const Path& path : map.paths) {
        EXPECT_GE(length(path), 390) << map.name;
        levelSum += length(path);
      }
      // The mean over a map's paths is added, so a map with four paths weighs no more than one
      // with a single path.
      sum += levelSum / map.paths.size();
    }
    // World 1 starts a new system and is compared with nothing. The others must be shorter in sum
    // than the world before, so the order of rows in paths.json matters.
    EXPECT_TRUE(world.number == 1 || sum < previous) << world.levels[0].name;
    previous = sum;
  }
}

TEST(Maps, looksDifferentOnEveryCard) {
  std::vector<std::set<std::pair<int, int>>> cards, mirrored;
  for (const Map& map : allMaps()) {
    cards.push_back(cardCells(map, false));
    mirrored.push_back(cardCells(map, true));
  }
  for (size_t i = 0; i < cards.size(); i++)
    for (size_t j = 0; j < i; j++) {
      // Mirroring one card of the pair is enough, since mirroring both would give the same
      // likeness as mirroring neither.
      double alike = std::max(likeness(cards[i], cards[j]), likeness(cards[i], mirrored[j]));
      EXPECT_LT(alike, 0.66) << allMaps()[i].name << " looks like " << allMaps()[j].name;
    }
}

}  // namespace
