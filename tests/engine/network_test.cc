/*
 * Downloads from a small local web server into one file and checks when that file may change. It
 * holds "old" beforehand, so a test sees from its content whether an answer was stored. Answers
 * are delivered while frames run, never inside the call that asks, so the helper steps the game
 * until its callback has fired. Failure is reported apart from the status, because an answer can
 * begin with 200 and still be incomplete.
 */
#include "engine/network.h"

#include <optional>

#include "tests/engine/services_fixture.h"
#include "tests/engine/web_server.h"

using engine::DownloadRequest;
using engine::DownloadResult;
using engine::Folder;

class NetworkTest : public ServicesTest {
 protected:
  void SetUp() override {
    start();
    game->files->write(Folder::documents, "level.json", "old");
  }

  // The result, after at most 5 s of game time.
  std::optional<DownloadResult> get(const std::string& address, bool post = false, int mostSeconds = 120) {
    std::optional<DownloadResult> result;
    game->network->download({.address = address,
                             .post = post,
                             .folder = Folder::documents,
                             .file = "level.json",
                             .mostSeconds = mostSeconds},
                            [&](const DownloadResult& answer) {
                              EXPECT_FALSE(result) << "answered twice";
                              result = answer;
                            });
    EXPECT_FALSE(result) << "answered inside the call";
    for (double end = game->now() + 5000; !result && game->now() < end;) game->frame();
    // Runs on a little, so that a second answer would still arrive while the callback can notice
    // it.
    wait(50);
    return result;
  }

  // Needs the file to exist, which SetUp sees to. A failed download must not remove it.
  std::string stored() { return *game->files->read(Folder::documents, "level.json"); }

  WebServer server;
};

TEST_F(NetworkTest, onlyACompleteAnswerReplacesTheFile) {
  auto answer = [](auto... parts) { return WebServer::answer(parts...); };
  auto redirect = [&](const std::string& to) {
    return answer("302 Found", "moved", "Location: " + to + "\r\n");
  };
  std::string manyHeaders;
  // A header line has 102 bytes, so one block is 10200 bytes.
  for (int i = 0; i < 100; ++i) manyHeaders += "X-Header: " + std::string(90, 'x') + "\r\n";
  // Sent again and again, all but the first answer are trailers of it.
  const std::string trailers =
      "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n3\r\nnew\r\n0\r\n" + manyHeaders;
  put(folder / "secret", "secret");
  struct Case {
    std::string path;
    WebServer::Answer answer;
    bool failed;
    int status;
  };
  // A status of the 200s counts as success, and a redirect is followed only to a web address.
  // Redirects to file and ftp addresses keep the status 302 and fail. "/cut" promises 100 bytes
  // and sends 18, so it fails in spite of its 200. Where no valid status line arrived, the status
  // is 0. The endless ones have to be broken off by the game.
  const Case cases[] = {
      {"/ok", {answer("200 OK", "new")}, false, 200},
      {"/created", {answer("201 Created", "new")}, false, 201},
      {"/moved", {redirect("/ok")}, false, 200},
      {"/missing", {answer("404 Not Found", "no such page")}, true, 404},
      {"/broken", {answer("500 Internal Server Error", "{}")}, true, 500},
      {"/notmodified", {"HTTP/1.1 304 Not Modified\r\n\r\n"}, true, 304},
      {"/circle", {redirect("/circle")}, true, 302},
      {"/tofile", {redirect("file://" + (folder / "secret").string())}, true, 302},
      {"/toftp", {redirect("ftp://127.0.0.1/secret")}, true, 302},
      {"/cut", {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nonly the beginning"}, true, 200},
      {"/nohttp", {"hello, who is there?\r\n\r\n"}, true, 0},
      {"/silent", {""}, true, 0},
      {"/endless", {"HTTP/1.1 200 OK\r\n\r\n" + std::string(1 << 20, 'x'), false, 40}, true, 200},
      {"/endlessheaders", {"HTTP/1.1 200 OK\r\n" + manyHeaders, false, 4000}, true, 200},
      {"/endlesstrailers", {trailers, false, 4000}, true, 200},
  };
  for (const Case& one : cases) server.answers[one.path] = one.answer;
  for (const Case& one : cases) {
    // An earlier case may have left "new" here, which would hide a failure to store or a wrong
    // replacement.
    game->files->write(Folder::documents, "level.json", "old");
    auto result = get(server.address(one.path));
    ASSERT_TRUE(result) << one.path << " was not answered";
    EXPECT_EQ(result->failed, one.failed) << one.path << ": " << result->error;
    // There is an error text exactly when the download failed.
    EXPECT_EQ(result->error.empty(), !one.failed) << one.path;
    EXPECT_EQ(result->status, one.status) << one.path;
    EXPECT_EQ(stored(), one.failed ? "old" : "new") << one.path;
  }
}

TEST_F(NetworkTest, onlyWebAddressesAreAsked) {
  put(folder / "secret", "secret");
  // The third is the running server without a scheme. It must not be completed to a web address,
  // which the empty request list at the end confirms.
  for (std::string address :
       {std::string(), std::string("what is this"), "127.0.0.1:" + std::to_string(server.port),
        "file://" + (folder / "secret").string(), std::string("http://"), std::string("https:// /"),
        std::string("ftp://127.0.0.1/a")}) {
    auto result = get(address);
    ASSERT_TRUE(result) << address;
    EXPECT_TRUE(result->failed) << address;
    EXPECT_EQ(stored(), "old") << address;
  }
  EXPECT_TRUE(server.requests().empty());
}

TEST_F(NetworkTest, aPostHasNoBody) {
  server.answers["/level"] = {WebServer::answer("200 OK", "new")};
  EXPECT_FALSE(get(server.address("/level"), true)->failed);
  const std::string request = server.requests().at(0);
  // rfind with position 0 looks only at the beginning, so this tests for a prefix.
  EXPECT_EQ(request.rfind("POST /level HTTP/1.1\r\n", 0), 0u);
  EXPECT_NE(request.find("Content-Length: 0\r\n"), std::string::npos);
  EXPECT_EQ(request.find("Content-Type"), std::string::npos);
}

TEST_F(NetworkTest, aServerThatTakesNoPostIsAskedAgain) {
  for (std::string refusal : {"405 Not Allowed", "501 Not Implemented"}) {
    // New for each refusal, so its requests are counted from zero.
    WebServer strict;
    // The body is the refusal's own text, so the stored file shows that this round's answer
    // arrived and not the previous one's.
    strict.answers["/level"] = {WebServer::answer("200 OK", refusal)};
    strict.answers["POST /level"] = strict.answers["POST /missing"] = {WebServer::answer(refusal, "<html>")};
    strict.answers["/missing"] = {WebServer::answer(refusal, "")};
    EXPECT_FALSE(get(strict.address("/level"), true)->failed);
    EXPECT_EQ(stored(), refusal);
    EXPECT_TRUE(get(strict.address("/missing"), true)->failed);
    // Two downloads with two requests each: the POST, then one more without it. "/missing" refuses
    // the second as well, and there it ends.
    EXPECT_EQ(strict.requests().size(), 4u) << "nobody is asked for ever";
  }
}

TEST_F(NetworkTest, aServerThatDripsIsCutOff) {
  // There is no Content-Length, so the body would end only with the connection. Data keeps coming,
  // which means that the limit of one second has to cover the whole download and not just the
  // silence between two pieces.
  server.answers["/drip"] = {"HTTP/1.1 200 OK\r\n\r\n", false, 1000, 20};
  auto result = get(server.address("/drip"), false, 1);
  ASSERT_TRUE(result) << "still waiting";
  EXPECT_TRUE(result->failed);
  EXPECT_EQ(stored(), "old");
}

TEST_F(NetworkTest, withoutANetworkTheGameRunsOn) {
  const std::string address = server.address("/ok");
  server.stop();
  auto result = get(address);
  ASSERT_TRUE(result);
  EXPECT_TRUE(result->failed);
  // No server was reached, so there is no status to report.
  EXPECT_EQ(result->status, 0);
}

TEST_F(NetworkTest, severalDownloadsRunAtOnceAndCanBeCancelled) {
  // Promises 100 bytes and sends 4, so this download cannot finish by itself.
  const std::string half = "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf";
  server.answers["/slow"] = {half, true};
  server.answers["/a"] = {WebServer::answer("200 OK", std::string(200000, 'a'))};
  server.answers["/b"] = {WebServer::answer("200 OK", std::string(300000, 'b'))};
  int answers = 0, slowAnswers = 0;
  auto load = [&](const std::string& path, int& count) {
    return game->network->download(
        {.address = server.address(path), .folder = Folder::documents, .file = "level.json"},
        [&count](const DownloadResult&) { ++count; });
  };
  auto slow = load("/slow", slowAnswers);
  // Two downloads of each page write to the same name at once. Whichever finishes last may win,
  // but the file must hold one page from beginning to end.
  for (int i = 0; i < 4; ++i) load(i % 2 ? "/a" : "/b", answers);
  for (double end = game->now() + 5000; answers < 4 && game->now() < end;) game->frame();
  EXPECT_EQ(answers, 4) << "the slow one holds nobody up";
  const std::string last = stored();
  EXPECT_TRUE(last == std::string(200000, 'a') || last == std::string(300000, 'b')) << "mixed content";

  // Cancelled before the server hangs up. Otherwise the broken connection would count as a failure
  // and be answered.
  slow->cancel();
  server.stop();  // hangs up
  wait(100);
  EXPECT_EQ(slowAnswers, 0);
  EXPECT_EQ(stored(), last);
  load("/slow", slowAnswers);  // the game may end in the middle of a download
}
