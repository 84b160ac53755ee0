// The game's folders: resources (read only), documents (what is kept) and temporary.
#pragma once

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <vector>

namespace engine {

using Json = nlohmann::json;

// The one way to read JSON that was stored or downloaded. The result `is_discarded()` when the text is broken
// or nested so deeply that copying and writing the value could exhaust a phone's stack.
Json parseJson(const std::string& text);

enum class Folder { resources, documents, temporary };

// Names are relative and may hold subfolders; a name that leads out of its folder is refused.
// Writing goes to a temporary file that is synced and then renamed: a reader finds the old or the new one.
class Files {
 public:
  virtual ~Files() = default;
  virtual std::string path(Folder folder, const std::string& name) const = 0;
  virtual bool exists(Folder folder, const std::string& name) const = 0;
  // Names of the files in a subfolder, in order.
  virtual std::vector<std::string> list(Folder folder, const std::string& subfolder) const = 0;
  virtual std::optional<std::string> read(Folder folder, const std::string& name) const = 0;
  virtual bool write(Folder folder, const std::string& name, const std::string& text) = 0;
  virtual bool remove(Folder folder, const std::string& name) = 0;

  // Another running game has the documents folder: what one of them saves, the other one would overwrite.
  virtual bool isTaken() const = 0;
  // Something could not be saved in the documents folder: it is full, or nobody may write there.
  virtual bool hasLostSaves() const = 0;

  // A table of the documents folder. Nothing when the file is missing; one that cannot be decoded is kept
  // aside under another name first, so that writing defaults loses nothing.
  virtual std::optional<Json> load(const std::string& name) = 0;
  // For a table that can be decoded and still makes no sense.
  virtual void keepAside(const std::string& name) = 0;
  virtual bool save(const std::string& name, const Json& table) = 0;

  // JSON of the resources; throws with the file's name and place when it is missing or broken.
  virtual Json resource(const std::string& name) const = 0;
};

// The folder that belongs to the running program: a built game has it beside itself, an installed one shares
// it.
std::string programsResources();

}  // namespace engine
