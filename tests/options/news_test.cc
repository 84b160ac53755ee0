// When the news are fetched anew, and what becomes of a copy when they cannot be.
#include "engine/encoding.h"
#include "options/scenes.h"
#include "tests/engine/web_server.h"
#include "tests/shell/game_fixture.h"

namespace options {
namespace {

// Opens the news screen again and again against a local web server, counts the requests and reads
// the text that becomes visible. A test calls startOn first, which starts the game on a given date
// and shows an empty menu; visit then goes to the news and back, so that the next visit is a new
// showing. Because visit waits for "story" or "failed" on the screen, every text served as news
// has to contain "story". Changing the answer replaces the server and, once a shell exists, its
// address in the settings.
class Menu : public engine::Scene {};

class NewsTest : public GameTest {
 protected:
  NewsTest() { answer("200 OK", "first story"); }

  void answer(const std::string& status, const std::string& text, const std::string& headers = "") {
    // A new server also starts its count of requests at zero, so visit compares only numbers from
    // the same server.
    server = std::make_unique<WebServer>();
    server->answers[path] = {WebServer::answer(status, text, headers)};
    if (shell) shell->setSetting("server", server->address(""));
  }

  void startOn(const std::string& date) {
    // Has to be set before begin, which starts the game with these options.
    options.date = date;
    begin();
    shell->setSetting("server", server->address(""));
    registerScenes(*shell);
    game->scenes->add("newmainmenu", [] { return std::make_unique<Menu>(); });
    visitMenu();
  }
  void visitMenu() {
    game->scenes->goTo("newmainmenu");
    wait(100);
  }

  // What the screen shows at the end; the number of requests it took.
  std::pair<std::string, size_t> visit() {
    const size_t before = server->requests().size();
    game->scenes->goTo("urlscreen");
    wait(100);
    std::string shown;
    auto isDone = [&] {
      // Emptied for each look, or text from earlier frames would pile up.
      shown.clear();
      collect(game->scenes->currentScene()->view, shown);
      return shown.find("story") != std::string::npos || shown.find("failed") != std::string::npos;
    };
    EXPECT_TRUE(waitUntil(isDone, 9000));
    visitMenu();
    return {shown, server->requests().size() - before};
  }

  static void collect(const engine::Ref<engine::Node>& node, std::string& shown) {
    // Only the node's own alpha counts; children of a faded group are still searched.
    if (auto text = node.as<engine::Text>(); text && node->alpha > 0) shown += text->text() + "\n";
    if (auto group = node.as<engine::Group>()) {
      for (const auto& child : group->children()) collect(child, shown);
    }
  }

  static constexpr const char* path = "/downloadnews/newstext";
  std::unique_ptr<WebServer> server;
};

bool has(const std::string& text, const std::string& part) { return text.find(part) != std::string::npos; }

TEST_F(NewsTest, AreFetchedOnceADayAndAfterEachStart) {
  startOn("2026-06-15");
  EXPECT_EQ(visit().second, 1u);
  // The day of the year: 151 days up to the end of May and 15 in June make 166.
  EXPECT_EQ(contentOf(folder / "documents/newstextlastdate.txt"), "166\n");
  auto [shown, requests] = visit();
  EXPECT_EQ(requests, 0u);
  EXPECT_TRUE(has(shown, "first story"));

  std::filesystem::remove(folder / "temporary/newstext");
  EXPECT_EQ(visit().second, 1u) << "the copy has been cleared away";
  // The game runs past midnight.
  put(folder / "documents/newstextlastdate.txt", "165\n");
  EXPECT_EQ(visit().second, 1u);
  // Something that is no number counts as another day. The fetch writes a proper date again, so
  // the visit after it needs no request.
  put(folder / "documents/newstextlastdate.txt", "today");
  EXPECT_EQ(visit().second, 1u);
  EXPECT_EQ(visit().second, 0u);

  startOn("2026-06-15");
  EXPECT_EQ(visit().second, 1u);
}

TEST_F(NewsTest, AFailedDownloadKeepsTheCopy) {
  startOn("2026-06-15");
  visit();
  // Permits another fetch on the same day. It is set once for all cases, since a failed download
  // does not use it up.
  shell->run.downloadallowedatfirststart = true;
  struct Case {
    const char *status, *headers;
  };
  // Redirects to a file on the player's own disk or to another protocol must not be followed. The
  // string is kept here because the case holds only a pointer into it.
  const std::string elsewhere =
      "Location: file://" + (folder / "documents/GameLanguage.json").string() + "\r\n";
  for (const Case& one : {Case{"302 Found", elsewhere.c_str()},
                          {"302 Found", "Location: ftp://127.0.0.1/newstext\r\n"},
                          {"404 Not Found", ""},
                          {"500 Internal Server Error", ""}}) {
    answer(one.status, "<html>oops</html>", one.headers);
    auto [shown, requests] = visit();
    EXPECT_TRUE(has(shown, "Download failed!\n")) << shown;
    EXPECT_EQ(contentOf(folder / "temporary/newstext"), "first story") << one.status << one.headers;
  }
  EXPECT_EQ(visit().second, 1u) << "and is tried again";

  shell->setSetting("server", "");
  EXPECT_TRUE(has(visit().first, "Download failed!\n"));
}

TEST_F(NewsTest, AnyTextCanBeShown) {
  std::string endless = "story ";
  while (endless.size() < 200000) endless += "日本";
  answer("200 OK", endless);
  startOn("2026-06-15");
  const std::string shown = visit().first;
  EXPECT_TRUE(has(shown, "story 日本"));
  // Valid UTF-8 passes through asUtf8 unchanged, so a difference would reveal half a character at
  // the end.
  EXPECT_EQ(engine::asUtf8(shown), shown) << "cut inside a character";

  using namespace std::string_literals;
  // The same text as UTF-8 and as UTF-16, each with its byte order mark. The suffix s keeps the
  // zero bytes, at which a plain literal would end.
  for (const std::string& written :
       {"\xef\xbb\xbf\xe4\xb8\xad story"s, "\xff\xfe\x2d\x4e \0s\0t\0o\0r\0y\0"s}) {
    shell->run.downloadallowedatfirststart = true;
    answer("200 OK", written);
    EXPECT_TRUE(has(visit().first, "中 story\n"));
  }
  shell->run.downloadallowedatfirststart = true;
  // Split in two because the f and e that follow would be read as further digits of \xe4. That
  // byte alone is no UTF-8 and is taken as Latin-1.
  answer("200 OK",
         "story of a K\xe4"
         "fer");
  EXPECT_TRUE(has(visit().first, "story of a Käfer\n"));
  // These four bytes would stand for 0x110000, one past the last Unicode character, so each is
  // converted singly as Latin-1.
  EXPECT_EQ(engine::asUtf8("\xf4\x90\x80\x80"), "ô\xc2\x90\xc2\x80\xc2\x80") << "there is no such character";
}

}  // namespace
}  // namespace options
