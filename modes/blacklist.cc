/*
 * Downloads the list into a file, reads the addresses from it and compares them exactly. The
 * answer comes later, so isUrlBlacklisted refuses everything from the call of downloadBlacklist
 * until then.
 */
#include "modes/blacklist.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace modes {

namespace {

constexpr const char* file = "blacklist.json";

// Without a list nothing is refused. What is no JSON, or a bare number, is no answer.
std::optional<std::vector<std::string>> readAddresses(const std::string& text) {
  const auto json = engine::parseJson(text);
  // None refuses every address, an empty list refuses nothing. A JSON object or string gives the
  // empty list.
  if (!json.is_structured() && !json.is_string()) return {};
  std::vector<std::string> addresses;
  for (const engine::Json& entry : json.is_array() ? json : engine::Json::array()) {
    // On an entry that is no object, find gives end(), so the entry is skipped.
    const auto address = entry.find("url");
    if (address != entry.end() && address->is_string()) addresses.push_back(*address);
  }
  return addresses;
}

}  // namespace

void Blacklist::downloadBlacklist() {
  refused_ = std::make_shared<List>();
  const std::string server = game_.setting("server");
  // Without a server the list stays none, as after a failed download.
  if (server.empty()) return;
  game_.engine.network->download(
      {.address = server + "/blacklist/blacklistedurls.json",
       .post = true,
       .folder = engine::Folder::documents,
       .file = file},
      [&game = game_, list = refused_](const engine::DownloadResult& result) {
        if (result.failed) return;
        *list = readAddresses(game.engine.files->read(engine::Folder::documents, file).value_or(""));
      });
}

bool Blacklist::isUrlBlacklisted(const std::string& address) const {
  const List& refused = *refused_;
  return !refused || std::find(refused->begin(), refused->end(), address) != refused->end();
}

}  // namespace modes
