// Downloads to files. http and https only, redirects included.
#pragma once

#include <functional>
#include <string>

#include "engine/files.h"
#include "engine/ref.h"

namespace engine {

struct DownloadResult {
  bool failed = false;
  int status = 0;     // of the HTTP answer, 0 when there was none
  std::string error;  // text for the player when it failed
};

struct DownloadRequest {
  std::string address;
  // POST without a body, else GET. A server that takes no POST (405, 501) is asked again with GET.
  bool post = false;
  Folder folder = Folder::temporary;
  std::string file;
  int mostSeconds = 120;  // for the whole file
};

class Download : public Counted {
 public:
  virtual void cancel() = 0;  // no result after this
};

// A status outside 200 to 299 is an error and leaves the old file alone. Each request writes a temporary file
// of its own and renames it at its end. The listener runs once, on the game thread, in a later frame.
class Network {
 public:
  virtual ~Network() = default;
  virtual Ref<Download> download(const DownloadRequest& request,
                                 std::function<void(const DownloadResult&)> listener) = 0;
};

}  // namespace engine
