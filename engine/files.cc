/*
 * Keeps the game's files in three folders, and its tables there as JSON. Names are checked by
 * staysInside() first; path() answers a refused one with an empty string, which write() turns into
 * false. A save goes from save() to write(), which fills a draft with writeDraft() and renames it
 * over the target. load() goes the other way through read() and parseJson(), and hands what it
 * cannot decode to keepAside(). The constructor has to choose and make the folders before it
 * clears old drafts and locks the documents folder.
 */
#include "engine/files.h"

#include <SDL.h>
#include <fcntl.h>
#include <pwd.h>
#include <signal.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <memory>
#include <nlohmann/json.hpp>
#include <sstream>
#include <stdexcept>
#include <string_view>

#include "engine/parts.h"
#include "engine/resource_folders.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// A file that is being written bears its name, the process and this, until it is renamed.
constexpr std::string_view unfinished = ".unfinished";

// Empty for somebody without a home.
std::string userFolder(const char* variable, const char* underHome) {
  const char* folder = std::getenv(variable);
  if (folder && *folder == '/') return std::string(folder) + "/ordvane";
  const char* home = std::getenv("HOME");
  const passwd* user = home && *home ? nullptr : getpwuid(getuid());
  if (user) home = user->pw_dir;
  return home && *home ? std::string(home) + underHome + "/ordvane" : "";
}

// Counts brackets in a single pass without recursion, so that it can run ahead of the parser. 100
// open levels pass and the 101st ends the count. Whether the brackets match is left to the parser.
bool isNestedTooDeeply(const std::string& json) {
  constexpr int deepest = 100;
  int depth = 0;
  bool isInText = false;
  for (size_t i = 0; i < json.size(); ++i) {
    const char c = json[i];
    if (c == '"') isInText = !isInText;
    if (isInText && c == '\\') ++i;
    if (isInText) continue;
    if ((c == '[' || c == '{') && ++depth > deepest) return true;
    if (c == ']' || c == '}') --depth;
  }
  return false;
}

// Relative, and without a way up.
bool staysInside(const std::string& name) {
  // A zero byte would cut the name short where it is handed to the system as a C string.
  // has_filename() refuses a trailing slash: "saves/one" passes, "saves/" and "saves/../one" do
  // not.
  if (name.empty() || name.find('\0') != std::string::npos) return false;
  fs::path path(name);
  return path.is_relative() && path.has_filename() &&
         std::none_of(path.begin(), path.end(),
                      [](const fs::path& part) { return part == ".." || part == "."; });
}

class OpenFile {
 public:
  OpenFile(const std::string& path, int flags) : handle_(::open(path.c_str(), flags | O_CLOEXEC, 0644)) {}
  ~OpenFile() { close(); }
  bool isOpen() const { return handle_ >= 0; }

  bool write(std::string_view text) {
    while (!text.empty()) {
      ssize_t written = ::write(handle_, text.data(), text.size());
      if (written < 0 && errno == EINTR) continue;
      if (written <= 0) return false;
      text.remove_prefix(written);
    }
    return true;
  }
  bool sync() { return fsync(handle_) == 0; }
  // False when somebody else has it. It is free again when the process ends, however that happens.
  bool lock() { return flock(handle_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; }
  bool close() {
    // The handle is given up before closing, so a second close(), such as the destructor's, does
    // nothing and cannot hit a number that has since gone to another file.
    int handle = std::exchange(handle_, -1);
    return handle < 0 || ::close(handle) == 0;
  }

 private:
  int handle_;
};

// What a game that ended in the middle of a save has left behind. Another running game's files stay.
void removeUnfinished(const std::string& folder) {
  std::error_code ignored;
  std::vector<fs::path> leftovers;
  for (const auto& entry : fs::recursive_directory_iterator(folder, ignored)) {
    std::string name = entry.path().filename();
    if (!name.ends_with(unfinished)) continue;
    name.resize(name.size() - unfinished.size());
    // "a.json.4711.unfinished" is now "a.json.4711", and the part behind the last dot is 4711. A
    // number too large for an int leaves id at 0, and the file is skipped.
    std::string process = name.substr(name.rfind('.') + 1);
    int id = 0;
    const char* end = process.data() + process.size();
    if (std::from_chars(process.data(), end, id).ptr != end || id <= 0) continue;  // somebody else's file
    // Signal 0 only asks whether the process exists; a refusal for lack of rights means that it
    // does. The constructor calls this before the object has written a draft, so a file with the
    // own number stems from an earlier process.
    if (id == getpid() || (kill(id, 0) != 0 && errno == ESRCH)) leftovers.push_back(entry.path());
  }
  for (const auto& path : leftovers) fs::remove(path, ignored);
}

class FolderFiles : public Files {
 public:
  explicit FolderFiles(const Options& options) : killInSave_(options.killInSave) {
    resources_ = {options.resources, options.moreResources};
    folders_[1] =
        options.documents.empty() ? userFolder("XDG_DATA_HOME", "/.local/share") : options.documents;
    if (folders_[1].empty()) {
      throw std::runtime_error("you have no home folder: name one for your progress with --documents FOLDER");
    }
    folders_[2] = options.temporary.empty() ? userFolder("XDG_CACHE_HOME", "/.cache") : options.temporary;
    if (folders_[2].empty()) folders_[2] = folders_[1] + "/temporary";
    for (int i : {1, 2}) {
      std::error_code error;
      fs::create_directories(folders_[i], error);
      if (error) {
        std::cerr << "The folder " << folders_[i] << " cannot be made (" << error.message()
                  << "): nothing will be saved there.\n";
      }
      removeUnfinished(folders_[i]);
    }
    // The lock sits on the directory itself and lasts as long as lock_ holds it open. A folder
    // that cannot be opened does not count as taken, because flock() then fails for another reason
    // than EWOULDBLOCK.
    lock_.emplace(folders_[1], O_RDONLY | O_DIRECTORY);
    isTaken_ = !lock_->lock();
  }

  std::string path(Folder folder, const std::string& name) const override {
    if (!staysInside(name)) return "";
    return folder == Folder::resources ? resources_.path(name)
                                       : folders_[static_cast<int>(folder)] + "/" + name;
  }

  bool exists(Folder folder, const std::string& name) const override {
    std::error_code ignored;
    return staysInside(name) && fs::is_regular_file(path(folder, name), ignored);
  }

  std::vector<std::string> list(Folder folder, const std::string& subfolder) const override {
    std::vector<std::string> names;
    std::error_code ignored;
    if (!staysInside(subfolder)) return names;
    for (const auto& entry : fs::directory_iterator(path(folder, subfolder), ignored)) {
      if (entry.is_regular_file(ignored)) names.push_back(subfolder + "/" + entry.path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
  }

  std::optional<std::string> read(Folder folder, const std::string& name) const override {
    if (!exists(folder, name)) return {};
    const std::string file = path(folder, name);
    std::error_code error;
    const auto size = fs::file_size(file, error);
    if (error) return {};
    std::string text(size, '\0');
    // A file that shrank after its size was taken reads short and counts as unreadable; an empty
    // one yields an empty text, not nothing.
    if (!std::ifstream(file, std::ios::binary).read(text.data(), std::ssize(text))) return {};
    return text;
  }

  bool write(Folder folder, const std::string& name, const std::string& text) override {
    const std::string target = path(folder, name);
    if (target.empty() || folder == Folder::resources) return false;
    std::error_code ignored;
    const fs::path parent = fs::path(target).parent_path();
    fs::create_directories(parent, ignored);

    // The draft lies beside its target, because a rename replaces in one step only within a file
    // system. The process number keeps the drafts of two games apart, and removeUnfinished() takes
    // the name apart again, so both must change together.
    const std::string draft = target + "." + std::to_string(getpid()) + std::string(unfinished);
    if (!writeDraft(draft, text) || ::rename(draft.c_str(), target.c_str()) != 0) {
      std::cerr << target << " could not be saved.\n";
      fs::remove(draft, ignored);
      hasLostSaves_ |= folder == Folder::documents;
      return false;
    }
    // The new name itself has to reach the disk too.
    OpenFile(parent, O_RDONLY | O_DIRECTORY).sync();
    return true;
  }

  bool remove(Folder folder, const std::string& name) override {
    std::error_code ignored;
    return folder != Folder::resources && exists(folder, name) && fs::remove(path(folder, name), ignored);
  }

  bool isTaken() const override { return isTaken_; }
  bool hasLostSaves() const override { return hasLostSaves_; }

  std::optional<Json> load(const std::string& name) override {
    if (!exists(Folder::documents, name)) return {};
    if (auto text = read(Folder::documents, name)) {
      Json table = parseJson(*text);
      if (!table.is_discarded()) return table;
    }
    keepAside(name);
    return {};
  }

  bool save(const std::string& name, const Json& table) override {
    // Texts from outside may hold broken UTF-8; that must not cost the player the whole file.
    return write(Folder::documents, name, table.dump(-1, ' ', false, Json::error_handler_t::replace));
  }

  void keepAside(const std::string& name) override {
    if (!exists(Folder::documents, name)) return;
    const std::string file = path(Folder::documents, name);
    std::error_code error;
    std::string other;
    // With .damaged1 and .damaged2 present this stops at .damaged3, so earlier copies are kept. An
    // error while looking ends the search too.
    for (int number = 1; fs::exists(other = file + ".damaged" + std::to_string(number), error);) ++number;
    fs::rename(file, other, error);
    std::cerr << file << " cannot be read; " << (error ? "it could not be kept." : "it is kept as " + other)
              << "\n";
  }

  Json resource(const std::string& name) const override {
    auto text = read(Folder::resources, name);
    if (!text) throw std::runtime_error("the resource " + name + " is missing");
    try {
      return Json::parse(*text);
    } catch (const Json::parse_error& error) {
      throw std::runtime_error("the resource " + name + " is broken: " + error.what());
    }
  }

 private:
  bool writeDraft(const std::string& draft, std::string_view text) {
    OpenFile file(draft, O_WRONLY | O_CREAT | O_TRUNC);
    if (!file.isOpen()) return false;
    // Counts the drafts of both folders, not just tables. The first one is number 1, so a
    // killInSave_ of 0 never matches. SIGKILL runs no destructors: the half-written draft stays
    // for removeUnfinished() at a later start.
    if (++saves_ == killInSave_) {
      file.write(text.substr(0, text.size() / 2));
      kill(getpid(), SIGKILL);
    }
    // The data has to be on the disk before write() renames the draft, or a power cut could leave
    // the new name on an incomplete file. close() comes last because it can still report a failed
    // write.
    return file.write(text) && file.sync() && file.close();
  }

  ResourceFolders resources_;
  std::string folders_[3];  // of the other two, in the order of Folder
  const int killInSave_;
  int saves_ = 0;
  std::optional<OpenFile> lock_;  // the documents folder itself
  bool isTaken_ = false, hasLostSaves_ = false;
};

}  // namespace

std::string programsResources() {
  const std::unique_ptr<char, decltype(&SDL_free)> folder(SDL_GetBasePath(), SDL_free);
  const fs::path program = folder ? folder.get() : ".";
  std::error_code ignored;
  const fs::path beside = program / "resources";
  return fs::is_directory(beside, ignored) ? beside : program / "../share/games/ordvane";
}

// The depth is checked before parsing builds the value. Both failures give a discarded value and
// no exception, so callers have one test to make.
Json parseJson(const std::string& text) {
  return isNestedTooDeeply(text) ? Json(Json::value_t::discarded) : Json::parse(text, nullptr, false);
}

std::unique_ptr<Files> makeFiles(const Options& options) { return std::make_unique<FolderFiles>(options); }

}  // namespace engine
