#include "modes/blacklist.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace modes {

constexpr const char* file = "blacklist.json";

void Blacklist::downloadBlacklist() {
  list_ = std::make_shared<List>();
  const std::string server = game_.setting("server");
  if (server.empty()) return;
  game_.engine.network->download(
      {.address = server + "/blacklist/blacklistedurls.json",
       .post = true,
       .folder = engine::Folder::documents,
       .file = file},
      [&game = game_, list = list_](const engine::DownloadResult& result) {
        if (result.failed) return;
        const auto text = game.engine.files->read(engine::Folder::documents, file);
        const auto json = engine::Json::parse(text.value_or(""), nullptr, false);
        list->isHeld = json.is_structured() || json.is_string();
        if (!json.is_array()) return;
        for (const engine::Json& entry : json) {
          if (entry.is_object() && entry.contains("url") && entry["url"].is_string()) {
            list->addresses.push_back(entry["url"]);
          }
        }
      });
}

bool Blacklist::isUrlBlacklisted(const std::string& address) const {
  const auto& refused = list_->addresses;
  return !list_->isHeld || std::find(refused.begin(), refused.end(), address) != refused.end();
}

}  // namespace modes
