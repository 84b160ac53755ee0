// Plays the real game from a script on the virtual clock:
//
//   drive [options] SCRIPT                  a file, or "-" for the standard input
//
//   --size 640x960        of the picture in pixels        --seed N          chances; 1 without it
//   --insets TOP,BOTTOM   a notch and the like            --documents DIR   saved files; else a new player's
//   --language de         else English                    --server URL      for news and levels; else none
//   --date 2026-12-24     else a day without a holiday    --kill-in-save N  dies in the Nth save
//   --platform Android    else what it is                 --start old       as an earlier edition started
//
// A script can bring options along in its first line: "# options: --language de". One command a line; a word
// that begins with # begins a comment. Places are in content units, the screen is 320 by 480. The first
// command that fails, or in which the game meets an error, ends it with status 1 and says where; the script's
// end, `quit` and the dialog's "LEAVE" end it with 0.
//
//   wait MS
//   until scene NAME MS                     fully shown and taking input, within this time
//   until battle won MS                     or failed
//   until shown "TEXT" MS
//
//   tap X Y
//   tap "TEXT"                              what shows the text; \n is a line's end
//   tap NAME                                the control of this name
//   press X Y, move X Y, release X Y        a second finger's with its number behind: press X Y 2
//   back
//   key NAME
//   type TEXT                               {server} is the web server's address
//   choose N                                presses button N of the open dialog
//
//   suspend, resume                         no time passes in a suspended game
//   quit
//   restart                                 quits and starts again, with the saved files
//   kill                                    the same without a proper end
//
//   open SCENE [GALAXY SYSTEM WORLD LEVEL]  goes there: open level 1 1 2 3, open textscreen 1 1 2 3
//   play [STRATEGY] [MS]                    plays the battle to its end or for this time; a strategy is
//                                           sensible, nothing, or only1 to only7
//   serve FOLDER                            its files are the game's web server
//   store FILE /PLACE/IN/IT VALUE           changes a saved file, for the next start
//   expect errors                           what the game meets from now on is part of the test
//   price TYPE RINGS [RINGS...]             of a weapon and its first upgrades, whatever the data says
//   fail store, fail video                  from now on
//   work                                    all services work again
//
//   shot FILE.png
//   print state                             all that `expect` knows; outside a battle its part is 0 or empty
//   print texts                             the visible ones, covered ones too
//   print controls                          what takes a touch
//   print paths                             as on the screen
//   print music                             channels 1 to 3
//   print sounds                            effects and voices since the last call
//   print device                            mails, addresses, vibration and analytics since the last call
//
//   expect MEMBER VALUE                     of the state
//   expect file NAME /PLACE/IN/IT VALUE
//   expect shown "TEXT"
//   expect hidden "TEXT"
#include <algorithm>
#include <cctype>
#include <cmath>
#include <fstream>
#include <functional>
#include <iostream>
#include <iterator>
#include <map>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/parts.h"
#include "engine/stage_impl.h"
#include "game_run.h"
#include "shell/sound.h"
#include "strategist.h"
#include "tests/engine/web_server.h"

namespace {

using engine::Json;
using engine::Node;
using engine::Ref;

struct Failure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Hundredths are fine enough to read.
double rounded(double value) { return std::round(value * 100) / 100; }

Json box(const Node& node) {
  const engine::Bounds bounds = node.stageBounds();
  return {{"x", rounded(bounds.left)},
          {"y", rounded(bounds.top)},
          {"width", rounded(bounds.width())},
          {"height", rounded(bounds.height())}};
}

// A `#` that begins a word begins a comment, but not inside quotes.
std::string withoutComment(std::string line) {
  bool isQuoted = false, isBetweenWords = true;
  size_t end = 0;
  for (; end < line.size() && !(line[end] == '#' && isBetweenWords && !isQuoted); ++end) {
    if (line[end] == '"') isQuoted = !isQuoted;
    isBetweenWords = std::isspace(static_cast<unsigned char>(line[end]));
  }
  while (end > 0 && std::isspace(static_cast<unsigned char>(line[end - 1]))) --end;
  line.resize(end);
  return line;
}

class Drive {
 public:
  Drive(const engine::Options& options, bool isOlder, const std::string& server)
      : run_(options, isOlder), server_(server) {
    useServer();
    commands_ = {
        {"wait", [this](auto& words) { run_.wait(number(words)); }},
        {"until", [this](auto& words) { until(words); }},
        {"tap", [this](auto& words) { tap(words); }},
        {"press", [this](auto& words) { touch(engine::TouchPhase::began, words); }},
        {"move", [this](auto& words) { touch(engine::TouchPhase::moved, words); }},
        {"release", [this](auto& words) { touch(engine::TouchPhase::ended, words); }},
        {"back", [this](auto&) { key("back"); }},
        {"key", [this](auto& words) { key(rest(words)); }},
        {"type", [this](auto& words) { type(rest(words)); }},
        {"choose", [this](auto& words) { choose(static_cast<int>(number(words))); }},
        {"suspend", [this](auto&) { run_.setSuspended(true); }},
        {"resume", [this](auto&) { run_.setSuspended(false); }},
        {"quit", [this](auto&) { run_.engine().quit(); }},
        {"restart", [this](auto&) { restart(false); }},
        {"kill", [this](auto&) { restart(true); }},
        {"store", [this](auto& words) { store(words); }},
        {"open", [this](auto& words) { open(words); }},
        {"play", [this](auto& words) { play(words); }},
        {"serve", [this](auto& words) { serve(rest(words)); }},
        {"price", [this](auto& words) { price(words); }},
        {"fail", [this](auto& words) { fail(rest(words)); }},
        {"work", [this](auto&) { setFailing(false, false); }},
        {"shot", [this](auto& words) { shot(rest(words)); }},
        {"print", [this](auto& words) { print(rest(words)); }},
        {"expect", [this](auto& words) { expect(words); }},
    };
  }

  // False when the game has ended.
  bool obey(const std::string& line) {
    std::istringstream words(withoutComment(line));
    std::string command, surplus;
    if (!(words >> command)) return true;
    const auto found = commands_.find(command);
    if (found == commands_.end()) throw Failure("there is no command \"" + command + "\"");
    found->second(words);
    run_.check();
    if (words >> surplus) throw Failure("\"" + surplus + "\" is too much");
    return run_.engine().isRunning();
  }

 private:
  using Words = std::istringstream;

  static double number(Words& words) {
    double value;
    if (!(words >> value)) throw Failure("a number is missing");
    return value;
  }

  static std::string rest(Words& words) {
    std::string text;
    std::getline(words >> std::ws, text);
    return unquoted(text);
  }

  // Up to the next quote that no backslash precedes.
  static std::string quoted(Words& words) {
    std::string text(1, static_cast<char>(words.get()));
    for (char next; words.get(next) && next != '"';) {
      text += next;
      if (next == '\\' && words.get(next)) text += next;
    }
    return unquoted(text + '"');
  }

  static std::string unquoted(const std::string& text) {
    if (text.size() < 2 || text.front() != '"' || text.back() != '"') return text;
    const Json json = Json::parse(text, nullptr, false);
    return json.is_string() ? json.get<std::string>() : text.substr(1, text.size() - 2);
  }

  void useServer() {
    if (!server_.empty()) run_.game().setSetting("server", server_);
  }

  // {server} stands for the address of the web server.
  void type(std::string text) {
    const std::string place = "{server}";
    if (size_t at = text.find(place); at != std::string::npos) text.replace(at, place.size(), server_);
    run_.engine().type(text);
    run_.wait(20);
  }

  void restart(bool killed) {
    run_.restart(killed);
    useServer();
  }

  void store(Words& words) {
    std::string name, place;
    words >> name >> place;
    Json table = run_.engine().files->load(name).value_or(Json::object());
    table[Json::json_pointer(place)] = value(words);
    if (!run_.engine().files->save(name, table)) throw Failure("the file cannot be saved");
  }

  // JSON, or a plain word.
  static Json value(Words& words) {
    std::string text;
    std::getline(words >> std::ws, text);
    Json value = Json::parse(text, nullptr, false);
    return value.is_discarded() ? Json(text) : value;
  }

  void play(Words& words) {
    battle::Battle* battle = battle::currentBattle(run_.game());
    if (!battle || battle->phase() == battle::Battle::Phase::left || run_.engine().scenes->isChanging())
      throw Failure("no battle is being played");
    std::string strategy;
    double longest = 3600e3;
    words >> strategy >> longest;
    Strategist(*battle, strategy.empty() ? "sensible" : strategy).play(run_, longest);
  }

  void serve(const std::string& folder) {
    web_ = std::make_unique<WebServer>();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.is_regular_file()) continue;
      std::ifstream file(entry.path(), std::ios::binary);
      const std::string content{std::istreambuf_iterator<char>(file), {}};
      web_->answers["/" + entry.path().lexically_relative(folder).string()] = {
          WebServer::answer("200 OK", content)};
    }
    server_ = web_->address("");
    useServer();
  }

  void until(Words& words) {
    std::string what, value;
    words >> what >> std::ws;
    if (words.peek() == '"') {
      value = quoted(words);
    } else {
      words >> value;
    }
    std::function<bool()> reached;
    if (what == "scene") reached = [&] { return run_.isShown(value); };
    if (what == "shown") reached = [&] { return bool(findText(value)); };
    if (what == "battle" && (value == "won" || value == "failed"))
      reached = [&] { return result() == value; };
    if (!reached) throw Failure("there is nothing like this to wait for");
    if (run_.waitUntil(reached, number(words)) || !run_.engine().isRunning()) return;
    throw Failure("not within this time: " + state().dump());
  }

  void touch(engine::TouchPhase phase, Words& words) {
    float x = static_cast<float>(number(words)), y = static_cast<float>(number(words));
    int finger = 1;
    if (!(words >> std::ws).eof()) finger = static_cast<int>(number(words));
    run_.engine().touch(phase, x, y, finger);
    run_.wait(17);
  }

  void tap(Words& words) {
    const int first = (words >> std::ws).peek();
    if (std::isdigit(first) || first == '-') {
      const float x = static_cast<float>(number(words)), y = static_cast<float>(number(words));
      run_.tap(x, y);
      return;
    }
    const std::string what = rest(words);
    Ref<Node> found = first == '"' ? findText(what) : findControl(what);
    if (!found) throw Failure("it is not on the screen");
    const engine::Point centre = found->stageBounds().centre();
    run_.tap(centre.x, centre.y);
  }

  Ref<Node> findControl(const std::string& name) {
    Ref<Node> found;
    walk([&](const Ref<Node>& node) {
      if (node->name == name && (node->onTouch || node->onTap) && takesTouch(*node)) found = node;
    });
    return found;
  }

  // The topmost one that is shown.
  Ref<Node> findText(const std::string& text) {
    Ref<Node> found;
    walk([&](const Ref<Node>& node) {
      if (auto shown = node.as<engine::Text>(); shown && shown->text() == text && isSeen(*node)) found = node;
    });
    return found;
  }

  void key(const std::string& name) {
    run_.engine().key(name, true);
    run_.wait(50);
    run_.engine().key(name, false);
    run_.wait(20);
  }

  void choose(int button) {
    const engine::Alert* alert = run_.engine().dialogs->openAlert();
    if (!alert) throw Failure("no dialog is open");
    if (button < 1 || button > int(alert->buttons.size())) throw Failure("the dialog has no such button");
    run_.engine().dialogs->choose(button);
    run_.wait(50);
  }

  void open(Words& words) {
    std::string scene;
    if ((words >> std::ws).peek() == '"') {
      scene = quoted(words);
    } else {
      words >> scene;
    }
    shell::LevelIdentity level{0, 0, 0, 0};
    if (!(words >> std::ws).eof()) {
      for (int* part : {&level.galaxy, &level.system, &level.world, &level.level}) *part = int(number(words));
    }
    run_.open(scene, level);
  }

  void price(Words& words) {
    const int type = static_cast<int>(number(words));
    // The game itself never changes its data.
    auto& weapon = const_cast<campaign::WeaponInfo&>(run_.game().levelData().weaponInfo.weapon(type));
    weapon.costs = static_cast<int>(number(words));
    for (int level = 2; !(words >> std::ws).eof(); ++level)
      weapon.levels.at(level - 1).upgradeCosts = static_cast<int>(number(words));
  }

  void fail(const std::string& what) {
    if (what != "store" && what != "video") throw Failure("store or video can fail");
    setFailing(what == "store" || run_.engine().store->failing,
               what == "video" || run_.engine().video->failing);
  }

  void setFailing(bool store, bool video) {
    run_.engine().store->failing = store;
    run_.engine().video->failing = run_.engine().secondVideo->failing = video;
  }

  void shot(const std::string& file) {
    run_.engine().draw();
    if (!run_.engine().savePicture(file)) throw Failure("the picture cannot be saved");
  }

  engine::StageImpl& stage() { return static_cast<engine::StageImpl&>(*run_.engine().stage); }

  // From back to front, the native dialogs last.
  void walk(const std::function<void(const Ref<Node>&)>& visit) { walk(stage().root(), visit); }

  static void walk(const Ref<Node>& node, const std::function<void(const Ref<Node>&)>& visit) {
    visit(node);
    if (const auto group = node.as<engine::Group>()) {
      for (const auto& child : group->children()) walk(child, visit);
    }
  }

  // Some of it lies on the screen, and in the windows that hold it.
  bool isInSight(const Node& node) {
    const auto meet = [](const engine::Bounds& a, const engine::Bounds& b) {
      return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
    };
    const engine::Bounds box = node.stageBounds();
    for (const engine::Group* group = node.parent(); group; group = group->parent()) {
      if (group->clip.width > 0 && !meet(box, group->stageBounds())) return false;
    }
    return meet(box, stage().visible());
  }

  bool isSeen(const Node& node) { return node.isShown() && isInSight(node); }

  bool isInReach(const Node& node) {
    const bool isVisible = node.visible && node.alpha > 0;
    if (!node.parent()) return isVisible && &node == stage().root().get();
    if (!isVisible && node.parent() == stage().scenes.get()) return false;
    return node.hitTestable || (isVisible && isInReach(*node.parent()));
  }

  // A finger finds it, or something that it holds.
  bool takesTouch(const Node& node) {
    const auto* group = dynamic_cast<const engine::Group*>(&node);
    if (!group) return isInReach(node) && isInSight(node);
    const auto& children = group->children();
    return std::any_of(children.begin(), children.end(),
                       [&](const auto& child) { return takesTouch(*child); });
  }

  bool isEnabled(const Node& node) {
    const Node* layer = &node;
    while (layer->parent() && layer->parent() != stage().root().get()) layer = layer->parent();
    if (layer == stage().native.get()) return true;
    if (isCovered()) return false;
    if (node.isEnabled) return node.isEnabled();
    return node.onTap || run_.game().lock.isOpen();
  }

  // By a dialog or a video.
  bool isCovered() { return static_cast<engine::NativeDialogs&>(*run_.engine().dialogs).isCovered(); }

  Json state() {
    shell::Game& game = run_.game();
    const engine::Alert* alert = run_.engine().dialogs->openAlert();
    Json state = {{"time", run_.engine().now()},
                  {"scene", run_.engine().scenes->current()},
                  {"dialog", alert ? Json(alert->title) : Json()},
                  {"money", 0},
                  {"nanites", game.nanites()},
                  {"score", 0},
                  {"reactorHealth", 0},
                  {"wave", 0},
                  {"waves", 0},
                  {"paused", false},
                  {"result", nullptr},
                  {"enemies", Json::array()},
                  {"weapons", Json::array()}};
    if (battle::Battle* battle = battle::currentBattle(game)) addBattle(state, *battle);
    return state;
  }

  Json result() {
    battle::Battle* battle = battle::currentBattle(run_.game());
    return battle ? nameOf(battle::Player(*battle).report().result) : Json();
  }

  static Json nameOf(const std::optional<battle::Result>& result) {
    return result ? Json(*result == battle::Result::won ? "won" : "failed") : Json();
  }

  static void addBattle(Json& state, battle::Battle& battle) {
    battle::Report report = battle::Player(battle).report();
    state["money"] = report.money;
    state["score"] = report.score;
    state["nanites"] = battle.purse.nanites();
    state["reactorHealth"] = report.reactorHealth;
    state["wave"] = report.wave;
    state["waves"] = report.waves;
    state["paused"] = report.paused;
    state["result"] = nameOf(report.result);
    for (const auto& enemy : report.enemies) {
      state["enemies"].push_back({{"kind", enemy.kind},
                                  {"x", rounded(enemy.x)},
                                  {"y", rounded(enemy.y)},
                                  {"hitpoints", rounded(enemy.hitpoints)},
                                  {"speed", rounded(enemy.speed)},
                                  {"attackable", enemy.attackable}});
    }
    for (const auto& weapon : report.weapons) {
      state["weapons"].push_back({{"type", weapon.type},
                                  {"level", weapon.level},
                                  {"x", rounded(weapon.x)},
                                  {"y", rounded(weapon.y)}});
    }
  }

  Json paths() {
    Json list = Json::array();
    battle::Battle* battle = battle::currentBattle(run_.game());
    if (!battle) return list;
    for (const battle::Path& path : battle::Player(*battle).paths()) {
      Json points = Json::array();
      for (const auto& point : path) points.push_back({rounded(point.x), rounded(point.y)});
      list.push_back(points);
    }
    return list;
  }

  Json music() {
    Json list = Json::array();
    const engine::Audio& audio = *run_.engine().audio;
    for (int channel = 1; channel <= 3; ++channel) {
      const auto playing = audio.playing(channel);
      list.push_back({{"channel", channel},
                      {"file", playing.file},
                      {"volume", rounded(audio.volume(channel))},
                      {"loops", playing.endless}});
    }
    return list;
  }

  Json sounds() {
    Json list = Json::array();
    for (const auto& [channel, file] : run_.engine().audio->takeStarted()) {
      if (channel >= shell::firstEffectChannel) list.push_back(file);
    }
    return list;
  }

  Json texts() {
    Json list = Json::array();
    walk([&](const Ref<Node>& node) {
      auto text = node.as<engine::Text>();
      if (!text || text->text().empty() || !isSeen(*node)) return;
      Json entry = box(*node);
      entry["text"] = text->text();
      list.push_back(entry);
    });
    return list;
  }

  Json controls() {
    Json list = Json::array();
    walk([&](const Ref<Node>& node) {
      if (!(node->onTouch || node->onTap) || !takesTouch(*node)) return;
      Json entry = box(*node);
      entry["name"] = node->name;
      entry["enabled"] = isEnabled(*node);
      list.push_back(entry);
    });
    return list;
  }

  void print(const std::string& what) {
    Json answer;
    if (what == "state")
      answer = state();
    else if (what == "texts")
      answer = texts();
    else if (what == "controls")
      answer = controls();
    else if (what == "paths")
      answer = paths();
    else if (what == "music")
      answer = music();
    else if (what == "sounds")
      answer = sounds();
    else if (what == "device")
      answer = run_.engine().device->takeCalls();
    else
      throw Failure("nothing to print of this name");
    std::cout << answer.dump() << std::endl;
  }

  void expect(Words& words) {
    std::string member;
    words >> member;
    if (member == "errors") return run_.expectErrors();
    if (member == "shown" || member == "hidden") {
      const std::string text = rest(words);
      if (bool(findText(text)) != (member == "shown")) throw Failure("it is not " + member);
      return;
    }
    Json found;
    if (member == "file") {
      std::string name, place;
      words >> name >> place;
      auto table = run_.engine().files->load(name);
      if (!table) throw Failure("there is no such file");
      const Json::json_pointer pointer(place);
      if (!table->contains(pointer)) throw Failure("the file has no such member");
      found = table->at(pointer);
    } else {
      const Json all = state();
      if (!all.contains(member)) throw Failure("the state has no such member");
      found = all[member];
    }
    if (found != value(words)) throw Failure("it is " + found.dump());
  }

  std::unique_ptr<WebServer> web_;
  GameRun run_;
  std::string server_;
  std::map<std::string, std::function<void(Words&)>> commands_;
};

struct Setting {
  engine::Options options;
  std::string server, script;
  bool isOlder = false;
};

// Reads the whole text; false when it is anything else.
template <class... Numbers>
bool read(const std::string& text, char separator, Numbers&... numbers) {
  std::istringstream stream(text);
  bool isFirst = true;
  const auto next = [&](auto& number) {
    if (!std::exchange(isFirst, false) && stream.get() != separator) return false;
    return bool(stream >> number);
  };
  return (next(numbers) && ...) && stream.peek() == EOF;
}

bool readOption(const std::string& name, const std::string& value, Setting& setting) {
  engine::Options& options = setting.options;
  if (name == "--size")
    return read(value, 'x', options.width, options.height) && options.width > 0 && options.height > 0;
  if (name == "--insets") return read(value, ',', options.insets.top, options.insets.bottom);
  if (name == "--seed") return read(value, ' ', options.seed);
  if (name == "--kill-in-save") return read(value, ' ', options.killInSave);
  if (name == "--start") return setting.isOlder = value == "old";
  std::string* text = name == "--language"    ? &options.language
                      : name == "--platform"  ? &options.platform
                      : name == "--date"      ? &options.date
                      : name == "--documents" ? &options.documents
                      : name == "--server"    ? &setting.server
                                              : nullptr;
  if (text) *text = value;
  return text;
}

// Throws when an option is not known or its value is none.
void readOptions(const std::vector<std::string>& arguments, Setting& setting) {
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& name = arguments[i];
    if (name.rfind("--", 0) != 0) {
      setting.script = name;
      continue;
    }
    const std::string value = ++i < arguments.size() ? arguments[i] : "";
    if (!readOption(name, value, setting)) throw Failure("\"" + name + " " + value + "\" is no option");
  }
}

// A script can bring options of its own, in a first line "# options: --language de".
std::vector<std::string> optionsOf(std::istream& lines) {
  const std::string mark = "# options:";
  std::string line;
  std::getline(lines, line);
  if (line.rfind(mark, 0) != 0) return {};
  std::istringstream words(line.substr(mark.size()));
  return {std::istream_iterator<std::string>(words), {}};
}

}  // namespace

int main(int count, char** arguments) {
  const std::vector<std::string> given(arguments + 1, arguments + count);
  Setting setting;
  setting.options = plainOptions(engine::Options::Display::offscreen);
  std::ifstream file;
  try {
    readOptions(given, setting);
    if (setting.script.empty()) throw Failure("usage: drive [options] SCRIPT");
    if (setting.script != "-") {
      file.open(setting.script);
      if (!file) throw Failure(setting.script + " cannot be read");
      readOptions(optionsOf(file), setting);
      readOptions(given, setting);  // these count more
      file.clear();
      file.seekg(0);
    }
  } catch (const Failure& failure) {
    std::cerr << failure.what() << "\n";
    return 2;
  }

  std::istream& lines = file.is_open() ? file : std::cin;
  std::string line;
  int number = 0;
  try {
    Drive drive(setting.options, setting.isOlder, setting.server);
    while (std::getline(lines, line)) {
      ++number;
      if (!drive.obey(line)) return 0;
    }
  } catch (const std::exception& error) {
    std::cerr << setting.script << ":" << number << ": " << line << ": " << error.what() << "\n";
    return 1;
  }
  return 0;
}
