// The device: facts, clock, and the desktop's own programs for web pages and mails.
#include <SDL.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cctype>
#include <cstring>
#include <ctime>
#include <iomanip>
#include <iostream>
#include <sstream>
#include <string_view>

#include "engine/stand_ins.h"

// POSIX leaves this declaration to the program. Started programs get the same environment as this
// one.
extern char** environ;

namespace engine {
namespace {

// Starts a program on its own, with exactly these arguments: no shell reads them.
class ProgramStarter {
 public:
  // True means only that the program has started; how it ends is not reported. The words are taken
  // by value because the argument list points into them and needs writable characters.
  bool start(std::vector<std::string> words) {
    // Collects programs that have ended since the last start, which would otherwise stay as
    // zombies. waitpid gives 0 while one is still running; an id or an error both take it off the
    // list.
    std::erase_if(running_, [](pid_t id) { return waitpid(id, nullptr, WNOHANG) != 0; });
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    // A session of its own keeps the program apart from this one's terminal and its signals.
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // Input and output go nowhere, so the program neither reads from nor writes into this one's
    // terminal.
    for (int stream : {0, 1, 2}) posix_spawn_file_actions_addopen(&actions, stream, "/dev/null", O_RDWR, 0);
    pid_t id = 0;
    // Looks the program up in PATH, and returns the error number itself instead of setting errno.
    const int error = posix_spawnp(&id, arguments[0], &actions, &attributes, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    posix_spawnattr_destroy(&attributes);
    if (error) {
      std::cerr << words[0] << " cannot be started: " << std::strerror(error) << "\n";
      return false;
    }
    running_.push_back(id);
    return true;
  }

 private:
  std::vector<pid_t> running_;
};

// Everything that has no meaning of its own in an address becomes %XX.
std::string encoded(std::string_view text, std::string_view allowed) {
  std::ostringstream result;
  result << std::uppercase << std::hex << std::setfill('0');
  for (unsigned char byte : text) {
    // Bytes from 128 on are parts of UTF-8 characters and are encoded one by one: "ü" becomes
    // %C3%BC.
    if (byte < 128 && (std::isalnum(byte) || allowed.find(byte) != allowed.npos)) {
      result << byte;
    } else {
      // The width holds for one output only and is set again each time, so that a line feed
      // becomes %0A and not %A.
      result << '%' << std::setw(2) << static_cast<int>(byte);
    }
  }
  return result.str();
}

bool mayBeOpened(const std::string& address) {
  std::string scheme = address.substr(0, address.find(':'));
  std::transform(scheme.begin(), scheme.end(), scheme.begin(),
                 [](unsigned char c) { return std::tolower(c); });
  // The size check refuses an address without a colon, where the scheme is the whole text, and one
  // with nothing behind it, such as "http:". Upper case is accepted, as the scheme was lowered
  // before.
  return scheme.size() + 1 < address.size() && (scheme == "http" || scheme == "https" || scheme == "mailto");
}

// Mail programs take a plain text: line breaks stay, other marks go.
std::string plainText(const std::string& html) {
  std::string text;
  for (size_t i = 0; i < html.size(); ++i) {
    // A "<" that no ">" follows is no mark and stays in the text.
    size_t end = html[i] == '<' ? html.find('>', i) : html.npos;
    if (end == html.npos) {
      text += html[i];
    } else {
      if (html.compare(i, 3, "<br") == 0 || html.compare(i, 4, "</p>") == 0) text += '\n';
      i = end;
    }
  }
  // The ampersand comes last: "&amp;lt;" must end as "&lt;", and would become "<" if it were
  // replaced first.
  const std::pair<std::string_view, std::string_view> names[] = {
      {"&lt;", "<"}, {"&gt;", ">"}, {"&quot;", "\""}, {"&nbsp;", " "}, {"&amp;", "&"}};
  for (auto [name, character] : names) {
    // Goes on behind the inserted character, so "&amp;amp;" turns into "&amp;" and is not replaced
    // again.
    for (size_t at = 0; (at = text.find(name, at)) != text.npos; at += character.size()) {
      text.replace(at, name.size(), character);
    }
  }
  return text;
}

// Writes each call it accepts into the record, and starts programs only when the game has a
// window. Holds the files by reference, so they must outlive it.
class Desktop : public Device {
 public:
  Desktop(const Options& options, const Files& files, const Ref<Timeline>& time,
          std::shared_ptr<CallRecord> record)
      : files_(files),
        time_(time),
        record_(std::move(record)),
        language_(options.language.empty() ? systemLanguage() : options.language),
        platform_(options.platform.empty() ? SDL_GetPlatform() : options.platform),
        insets_(options.insets),
        opensPrograms_(options.display == Options::Display::window),
        isRepeatable_(options.seed != 0 || !options.date.empty()),
        start_(options.date.empty() ? std::time(nullptr) : noonOf(options.date)) {}

  std::string language() const override { return language_; }
  std::string platform() const override { return platform_; }
  std::string model() const override { return "Desktop"; }
  Insets insets() const override { return insets_; }

  long seconds() const override {
    // A game that is to be the same every time also needs a clock of its own.
    return isRepeatable_ ? start_ + static_cast<long>(time_->now() / 1000) : std::time(nullptr);
  }

  // Built on seconds(), so it follows a date from the options too. Months and days of the year
  // count from 1 here, where the C library counts from 0.
  LocalDate date() const override {
    const std::time_t now = seconds();
    std::tm local{};
    localtime_r(&now, &local);
    return {local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_yday + 1};
  }

  void vibrate() override { record_->add({{"call", "vibrate"}}); }

  bool openAddress(const std::string& address) override {
    if (!mayBeOpened(address)) return false;
    record_->add({{"call", "openAddress"}, {"address", address}});
    // "%" is allowed through, so an address that is already encoded is not encoded twice. Without
    // a window the call counts as done.
    return !opensPrograms_ || programs_.start({"xdg-open", encoded(address, "-._~:/?#[]@!&*+,;=%")});
  }

  bool sendMail(const Mail& mail) override {
    Json attachments = Json::array();
    std::vector<std::string> words = {"xdg-email", "--utf8"};
    // Leaves out an option whose value is empty, together with its name.
    auto add = [&](const char* option, const std::string& value) {
      if (!value.empty()) words.insert(words.end(), {option, value});
    };
    add("--subject", mail.subject);
    add("--body", mail.html ? plainText(mail.body) : mail.body);
    for (const Attachment& attachment : mail.attachments) {
      // A picture that has gone meanwhile does not stop the mail.
      if (!files_.exists(attachment.folder, attachment.file)) continue;
      attachments.push_back({{"file", attachment.file}, {"type", attachment.type}});
      add("--attach", files_.path(attachment.folder, attachment.file));
    }
    // "?" and "&" are encoded here, so a recipient's text cannot add further fields to the
    // address.
    words.push_back("mailto:" + encoded(mail.to, "-._~@+,"));
    // Recorded before the start, and with the body as it was given, not as plain text.
    record_->add({{"call", "sendMail"},
                  {"subject", mail.subject},
                  {"body", mail.body},
                  {"to", mail.to},
                  {"html", mail.html},
                  {"attachments", attachments}});
    return !opensPrograms_ || programs_.start(std::move(words));
  }

  std::vector<Json> takeCalls() override { return record_->take(); }

 private:
  static std::string systemLanguage() {
    SDL_Locale* locales = SDL_GetPreferredLocales();
    std::string language = locales && locales->language ? locales->language : "en";
    SDL_free(locales);
    // Only two-letter codes are passed on; a three-letter one gives "en".
    return language.size() == 2 ? language : "en";
  }

  static std::time_t noonOf(const std::string& date) {
    std::tm wanted{};
    std::istringstream text(date);
    text >> std::get_time(&wanted, "%Y-%m-%d");
    wanted.tm_hour = 12;
    // Lets mktime find out whether summer time holds on that day.
    wanted.tm_isdst = -1;
    std::tm found = wanted;
    const std::time_t time = std::mktime(&found);
    // mktime turns an impossible day into a real one: 2026-02-30 comes back as 2 March, and the
    // changed day gives it away.
    if (text.fail() || found.tm_mday != wanted.tm_mday) {
      throw std::runtime_error("\"" + date + "\" is no date like 2026-12-24");
    }
    return time;
  }

  const Files& files_;
  Ref<Timeline> time_;
  std::shared_ptr<CallRecord> record_;
  const std::string language_, platform_;
  const Insets insets_;
  const bool opensPrograms_;  // only for a player who sits before the window
  const bool isRepeatable_;
  const std::time_t start_;
  ProgramStarter programs_;
};

}  // namespace

std::unique_ptr<Device> makeDevice(const Options& options, const Files& files, const Ref<Timeline>& time,
                                   const std::shared_ptr<CallRecord>& record) {
  return std::make_unique<Desktop>(options, files, time, record);
}

}  // namespace engine
