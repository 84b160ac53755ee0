// Plays the real game from a script on the virtual clock:
//
//   drive [--size 640x960] [--insets TOP,BOTTOM] [--language de] [--date 2026-12-24] [--seed N]
//         [--documents DIR] [--server URL] [--kill-in-save N] SCRIPT
//
// A script can bring options along in its first line: "# options: --language de". One command a line, `#` starts a
// comment; the exit status is not 0 when a command fails. Places are in content units, the screen is 320 by 480.
//
//   wait MS · until scene NAME MS · until battle won|failed MS · until shown "TEXT" MS
//   tap X Y · tap "TEXT" · tap CONTROL · press X Y · move X Y · release X Y
//   back · key NAME · type TEXT        {server} in a text is the web server's address
//   choose N                           button N of the open dialog
//   suspend · resume · quit            as the system tells the game
//   restart · kill                     the next start, after a proper end or after none
//   open SCENE [GALAXY SYSTEM WORLD LEVEL]      for example: open level 1 1 2 3
//   play [STRATEGY] [MS]               a battle, to its end or for a while: sensible, nothing, only1 to only7
//   serve FOLDER                       its files are the game's web server
//   store FILE /PLACE/IN/IT VALUE      changes a saved file, for the next start
//   fail store|video · work            makes a service fail; all work again
//   shot FILE.png
//   print state|texts|controls|paths|music|sounds|device      one line of JSON
//   expect MEMBER VALUE                of the state · expect file NAME /PLACE/IN/IT VALUE · expect shown|hidden "TEXT"
#include <cctype>
#include <cstdio>
#include <fstream>
#include <functional>
#include <iomanip>
#include <iostream>
#include <iterator>
#include <map>
#include <nlohmann/json.hpp>
#include <sstream>

#include "game_run.h"
#include "strategist.h"
#include "tests/engine/web_server.h"

namespace {

using engine::Json;
using engine::Node;
using engine::Ref;

struct Failure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

Json box(const Node& node) {
  engine::Bounds bounds = node.stageBounds();
  return {{"x", bounds.left}, {"y", bounds.top}, {"width", bounds.width()}, {"height", bounds.height()}};
}

class Drive {
 public:
  Drive(const engine::Options& options, const std::string& server) : run_(options), server_(server) {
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
        {"suspend", [this](auto&) { run_.engine().system(engine::SystemEvent::suspend); }},
        {"resume", [this](auto&) { run_.engine().system(engine::SystemEvent::resume); }},
        {"quit", [this](auto&) { run_.engine().quit(); }},
        {"restart", [this](auto&) { restart(false); }},
        {"kill", [this](auto&) { restart(true); }},
        {"store", [this](auto& words) { store(words); }},
        {"open", [this](auto& words) { open(words); }},
        {"play", [this](auto& words) { play(words); }},
        {"serve", [this](auto& words) { serve(rest(words)); }},
        {"fail", [this](auto& words) { fail(rest(words)); }},
        {"work", [this](auto&) { setFailing(false, false); }},
        {"shot", [this](auto& words) { shot(rest(words)); }},
        {"print", [this](auto& words) { print(rest(words)); }},
        {"expect", [this](auto& words) { expect(words); }},
    };
  }

  // False when the game has ended.
  bool obey(const std::string& line) {
    std::istringstream words(line);
    std::string command;
    if (!(words >> command) || command[0] == '#') return true;
    auto found = commands_.find(command);
    if (found == commands_.end()) throw Failure("unknown command");
    found->second(words);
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
    if (text.size() > 1 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
    return text;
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
    if (!battle) throw Failure("no battle is being played");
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
      web_->answers["/" + entry.path().lexically_relative(folder).string()] = {WebServer::answer("200 OK", content)};
    }
    server_ = web_->address("");
    useServer();
  }

  void until(Words& words) {
    std::string what, value;
    words >> what >> std::ws;
    words.peek() == '"' ? words >> std::quoted(value) : words >> value;
    auto reached = [&] {
      if (what == "scene") return run_.isShown(value);
      if (what == "shown") return bool(findText(value));
      return state()["result"] == value;
    };
    if (!run_.waitUntil(reached, number(words))) throw Failure("not within this time: " + state().dump());
  }

  void touch(engine::TouchPhase phase, Words& words) {
    float x = static_cast<float>(number(words)), y = static_cast<float>(number(words));
    run_.engine().touch(phase, x, y);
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
      if (node->name == name && (node->onTouch || node->onTap) && node->isShown()) found = node;
    });
    return found;
  }

  // The topmost one that is shown.
  Ref<Node> findText(const std::string& text) {
    Ref<Node> found;
    walk([&](const Ref<Node>& node) {
      if (auto shown = node.as<engine::Text>(); shown && node->isShown() && shown->text() == text) found = node;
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
    if (!run_.engine().dialogs->openAlert()) throw Failure("no dialog is open");
    run_.engine().dialogs->choose(button);
    run_.wait(50);
  }

  void open(Words& words) {
    std::string scene;
    words >> scene;
    shell::LevelIdentity level{0, 0, 0, 0};
    words >> level.galaxy >> level.system >> level.world >> level.level;
    run_.open(scene, level);
  }

  void fail(const std::string& what) {
    if (what != "store" && what != "video") throw Failure("store or video can fail");
    setFailing(what == "store" || run_.engine().store->failing, what == "video" || run_.engine().video->failing);
  }

  void setFailing(bool store, bool video) {
    run_.engine().store->failing = store;
    run_.engine().video->failing = run_.engine().secondVideo->failing = video;
  }

  void shot(const std::string& file) {
    run_.engine().draw();
    if (!run_.engine().savePicture(file)) throw Failure("the picture cannot be saved");
  }

  // From back to front.
  void walk(const std::function<void(const Ref<Node>&)>& visit) {
    std::function<void(const Ref<Node>&)> enter = [&](const Ref<Node>& node) {
      visit(node);
      if (auto group = node.as<engine::Group>()) {
        for (const auto& child : group->children()) enter(child);
      }
    };
    auto& stage = *run_.engine().stage;
    for (const auto& layer : {stage.behind, stage.scenes, stage.top}) enter(layer);
  }

  Json state() {
    shell::Game& game = run_.game();
    const engine::Alert* alert = run_.engine().dialogs->openAlert();
    Json state = {{"time", run_.engine().now()},
                  {"scene", run_.engine().scenes->current()},
                  {"dialog", alert ? Json(alert->title) : Json()},
                  {"money", game.sceneState.money},
                  {"nanites", game.nanites()},
                  {"score", game.sceneState.levelscore},
                  {"result", nullptr}};
    if (battle::Battle* battle = battle::currentBattle(game)) addBattle(state, *battle);
    return state;
  }

  static void addBattle(Json& state, battle::Battle& battle) {
    battle::Report report = battle::Player(battle).report();
    state["reactorHealth"] = report.reactorHealth;
    state["wave"] = report.wave;
    state["waves"] = report.waves;
    state["paused"] = report.paused;
    if (report.result) state["result"] = *report.result == battle::Result::won ? "won" : "failed";
    state["enemies"] = Json::array();
    for (const auto& enemy : report.enemies) {
      state["enemies"].push_back({{"kind", enemy.kind}, {"x", enemy.x}, {"y", enemy.y},
                                  {"hitpoints", enemy.hitpoints}, {"speed", enemy.speed},
                                  {"attackable", enemy.attackable}});
    }
    state["weapons"] = Json::array();
    for (const auto& weapon : report.weapons) {
      state["weapons"].push_back({{"type", weapon.type}, {"level", weapon.level}, {"x", weapon.x}, {"y", weapon.y}});
    }
  }

  Json paths() {
    Json list = Json::array();
    battle::Battle* battle = battle::currentBattle(run_.game());
    if (!battle) return list;
    for (const battle::Path& path : battle::Player(*battle).paths()) {
      Json points = Json::array();
      for (const auto& point : path) points.push_back({point.x, point.y});
      list.push_back(points);
    }
    return list;
  }

  Json music() {
    Json list = Json::array();
    const engine::Audio& audio = *run_.engine().audio;
    for (int channel = 1; channel <= 3; ++channel) {
      auto playing = audio.playing(channel);
      if (playing.file.empty()) continue;
      list.push_back({{"channel", channel}, {"file", playing.file}, {"volume", audio.volume(channel)},
                      {"loops", playing.endless}});
    }
    return list;
  }

  Json texts() {
    Json list = Json::array();
    walk([&](const Ref<Node>& node) {
      auto text = node.as<engine::Text>();
      if (!text || !node->isShown() || text->text().empty()) return;
      Json entry = box(*node);
      entry["text"] = text->text();
      list.push_back(entry);
    });
    return list;
  }

  Json controls() {
    Json list = Json::array();
    walk([&](const Ref<Node>& node) {
      if (!(node->onTouch || node->onTap) || (!node->isShown() && !node->hitTestable)) return;
      Json entry = box(*node);
      entry["name"] = node->name;
      entry["enabled"] = run_.game().sceneState.buttonsactive;
      list.push_back(entry);
    });
    return list;
  }

  void print(const std::string& what) {
    Json answer;
    if (what == "state") answer = state();
    else if (what == "texts") answer = texts();
    else if (what == "controls") answer = controls();
    else if (what == "paths") answer = paths();
    else if (what == "music") answer = music();
    else if (what == "sounds") answer = run_.engine().audio->takeStarted();
    else if (what == "device") answer = run_.engine().device->takeCalls();
    else throw Failure("nothing to print of this name");
    std::cout << answer.dump() << std::endl;
  }

  void expect(Words& words) {
    std::string member;
    words >> member;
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
};

// False when an option is not known or has no value.
bool readOptions(const std::vector<std::string>& arguments, Setting& setting) {
  engine::Options& options = setting.options;
  for (size_t i = 0; i < arguments.size(); ++i) {
    const std::string& name = arguments[i];
    if (name.rfind("--", 0) != 0) {
      setting.script = name;
      continue;
    }
    if (++i == arguments.size()) return false;
    const std::string& value = arguments[i];
    if (name == "--size") std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height);
    else if (name == "--insets") std::sscanf(value.c_str(), "%f,%f", &options.insets.top, &options.insets.bottom);
    else if (name == "--language") options.language = value;
    else if (name == "--date") options.date = value;
    else if (name == "--seed") options.seed = static_cast<unsigned>(std::stoul(value));
    else if (name == "--documents") options.documents = value;
    else if (name == "--server") setting.server = value;
    else if (name == "--kill-in-save") options.killInSave = std::stoi(value);
    else return false;
  }
  return true;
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
  setting.options.display = engine::Options::Display::offscreen;
  setting.options.sound = false;
  setting.options.seed = 1;
  setting.options.language = "en";
  setting.options.date = "2026-06-15";
  bool isUnderstood = readOptions(given, setting);
  std::ifstream file(setting.script);
  std::istream& lines = setting.script == "-" ? std::cin : file;
  if (file) isUnderstood = isUnderstood && readOptions(optionsOf(file), setting) && readOptions(given, setting);
  if (!isUnderstood || !lines) {
    std::cerr << "usage: drive [options] SCRIPT\n";
    return 2;
  }

  if (file) file.seekg(0);
  std::string line;
  int number = 0;
  try {
    Drive drive(setting.options, setting.server);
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
