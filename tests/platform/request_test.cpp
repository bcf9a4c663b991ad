#include "platform/request.h"

#include <dlfcn.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "support/hidden_game.h"
#include "support/http_server.h"

using namespace platform;
using testing::ElementsAre;
using testing::HasSubstr;

// It stands before the system's, and has no answer for a name of these tests: not before they have
// ended, however slow the machine is.
std::atomic<int> slowLookUps, endedLookUps;
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints,
                           addrinfo** result) {
  if (name != nullptr && std::string_view(name) == "slow.invalid") {
    ++slowLookUps;
    std::this_thread::sleep_for(std::chrono::seconds(60));
    ++endedLookUps;
    return EAI_AGAIN;
  }
  static const auto system =
      reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  return system(name, service, hints, result);
}

namespace {

class RequestTest : public testing::Test {
 protected:
  void start(const std::string& server, int milliseconds = Settings().requestMilliseconds) {
    Settings settings;
    settings.server = server;
    settings.requestMilliseconds = milliseconds;
    settings.assets = files.path("");
    game = std::make_unique<HiddenGame>(settings);
  }

  Response fetch(Request request) {
    Response reply;
    int calls = 0;
    request.done = [&](const Response& response) {
      reply = response;
      ++calls;
    };
    send(std::move(request));
    EXPECT_EQ(calls, 0);  // never within the call
    run([&] { return calls != 0; });
    game->steps(2);
    EXPECT_EQ(calls, 1);
    return reply;
  }
  Response fetch(const std::string& url) { return fetch(Request{url, "tag", false, {}, {}, {}}); }

  // Frames until it holds, for a minute at most
  void run(const std::function<bool()>& isDone) {
    const auto begin = Clock::now();
    while (!isDone() && Clock::now() - begin < std::chrono::minutes(1)) {
      game->steps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  using Clock = std::chrono::steady_clock;
  TempFolder files;
  std::unique_ptr<HiddenGame> game;
};

TEST_F(RequestTest, FetchesAndPostsOverTheNetwork) {
  HttpServer server(files.path(""));
  files.write("a.txt", std::string_view("one\0two", 7));
  server.redirect("moved", "/a.txt");
  server.redirect("loop", "/loop");
  server.redirect("away", "http://example.invalid/");
  server.answer("in", 200, "stored");
  start(server.url);
  const Response reply = fetch(server.url + "a.txt");
  EXPECT_TRUE(reply.ok);
  EXPECT_EQ(reply.status, 200);
  EXPECT_EQ(reply.body, std::string("one\0two", 7));
  EXPECT_EQ(reply.tag, "tag");
  EXPECT_EQ(fetch(server.url + "gone").status, 404);
  EXPECT_EQ(fetch(server.url + "moved").body.size(), 7u);
  EXPECT_EQ(fetch(server.url + "loop").status, 302);
  EXPECT_EQ(fetch(server.url + "away").status, 302);

  server.forget();
  EXPECT_EQ(fetch(Request{server.url + "in", "", true, {"X-Mark: 7"}, "text", {}}).body, "stored");
  EXPECT_THAT(server.asked(), ElementsAre("POST in"));
}

TEST_F(RequestTest, ACutOrEndlessReplyFails) {
  HttpServer server(files.path(""));
  server.cutOff("cut");
  server.endless("endless");
  start(server.url);
  EXPECT_FALSE(fetch(server.url + "cut").ok);
  EXPECT_FALSE(fetch(server.url + "endless").ok);
}

TEST_F(RequestTest, ASilentServerEndsARequestOnceWhenItsTimeIsOver) {
  HttpServer server(files.path(""));
  server.hold();
  start(server.url, 200);
  for (const bool post : {false, true}) {
    const Response reply = fetch(Request{server.url + "a.txt", "", post, {}, "x", {}});
    EXPECT_FALSE(reply.ok);
    EXPECT_EQ(reply.status, 0);
    EXPECT_THAT(reply.error, HasSubstr("imeout"));
  }
  EXPECT_LE(server.asked().size(), 2u);  // neither is asked again
}

TEST_F(RequestTest, NobodyWaitsMuchLongerThanTheOthersForASilentServer) {
  HttpServer server(files.path(""));
  server.hold();
  constexpr int kLimit = 1000;
  start(server.url, kLimit);
  int replies = 0;
  for (int i = 0; i < 24; ++i)
    send(Request{server.url + "a.txt", "", false, {}, {}, [&](const Response&) { ++replies; }});
  const auto begin = Clock::now();
  run([&] { return replies == 24; });
  EXPECT_EQ(replies, 24);
  EXPECT_LT(Clock::now() - begin, std::chrono::milliseconds(3 * kLimit)) << "eight at a time";
}

// It has waited for the upload, not for the server.
TEST_F(RequestTest, WhatCameBehindALostUploadHasItsWholeTime) {
  HttpServer server(files.path(""));
  server.spoil(HttpServer::Fault::silence, "in.php");
  server.answer("a.txt", [](httplib::Response&) {
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
  });
  start(server.url, 3000);
  send(Request{server.url + "in.php", "", true, {}, "x", {}});
  EXPECT_EQ(fetch(Request{server.url + "a.txt", "", false, {}, {}, {}, false, true}).status, 200);
}

TEST_F(RequestTest, NoFrameWaitsForANameServerThatDoesNotAnswer) {
  start("https://slow.invalid/", 500);
  int replies = 0;
  for (int i = 0; i < 3; ++i)
    send(Request{serverBase(), "", false, {}, {}, [&](const Response&) { ++replies; }});
  run([&] { return replies == 3; });
  EXPECT_EQ(replies, 3);
  const int before = slowLookUps;
  send(Request{serverBase(), "", false, {}, {}, {}});
  run([&] { return slowLookUps > before; });
  EXPECT_GT(slowLookUps, before);
  game.reset();  // under way
  EXPECT_EQ(endedLookUps, 0);
}

// Hundreds of files may be asked for at once.
TEST_F(RequestTest, EightTransfersRunAtOnceAndUploadsIntoOneFolderInTheirOrder) {
  HttpServer server(files.path(""));
  files.write("a.txt", "a");
  start(server.url);
  int replies = 0;
  const auto count = [&](const Response& response) { replies += response.ok; };
  server.hold();
  for (int i = 0; i < 20; ++i) send(Request{server.url + "a.txt", "", false, {}, {}, count});
  run([&] { return server.asked().size() >= 8; });
  game->steps(30);
  EXPECT_EQ(server.asked().size(), 8u);
  server.release();
  run([&] { return replies == 20; });
  EXPECT_EQ(replies, 20);

  server.forget();
  server.hold();
  for (const char* path : {"x/1.php", "x/2.php", "y/3.php"})
    send(Request{server.url + path, "", true, {}, "x", count});
  run([&] { return server.asked().size() >= 2; });
  game->steps(30);
  EXPECT_THAT(server.asked(), testing::UnorderedElementsAre("POST x/1.php", "POST y/3.php"));
  server.release();
  run([&] { return replies == 23; });
  EXPECT_EQ(server.asked().back(), "POST x/2.php");
}

TEST_F(RequestTest, TheManyFilesOfAListLetOthersGoFirst) {
  HttpServer server(files.path(""));
  start(server.url);
  server.hold();
  int replies = 0;
  const auto ask = [&](const std::string& file, bool post, bool patient) {
    send(
        Request{server.url + file, "", post, {}, {}, [&](const Response&) { ++replies; }, patient});
  };
  for (int i = 0; i < 16; ++i) ask("list", false, true);
  run([&] { return server.asked().size() == 8; });
  ask("in", true, false);
  ask("backup", false, false);
  server.release();
  server.hold();  // the next eight
  run([&] { return server.asked().size() == 16; });
  const auto asked = server.asked();
  ASSERT_EQ(asked.size(), 16u);
  const std::vector<std::string> next(asked.begin() + 8, asked.end());
  EXPECT_THAT(next, testing::IsSupersetOf({"POST in", "GET backup"}));
  server.release();
  run([&] { return replies == 18; });
  EXPECT_EQ(replies, 18);
}

TEST_F(RequestTest, TransfersGoOnInTheBackgroundAndRepliesWaitForTheReturn) {
  HttpServer server(files.path(""));
  start(server.url);
  int replies = 0;
  for (int i = 0; i < 20; ++i)
    send(Request{server.url + "a.txt", "", false, {}, {}, [&](const Response&) { ++replies; }});
  toBackground();
  run([&] { return server.asked().size() == 20; });
  EXPECT_EQ(server.asked().size(), 20u);
  EXPECT_EQ(replies, 0);
  toForeground();
  run([&] { return replies == 20; });
  EXPECT_EQ(replies, 20);
}

TEST_F(RequestTest, FailsWithoutAServerOrForAnotherHost) {
  start("http://127.0.0.1:1/");
  for (const char* url :
       {"http://127.0.0.1:1/a", "http://127.0.0.1:2/a", "", "file:///etc/passwd"}) {
    const Response reply = fetch(url);
    EXPECT_FALSE(reply.ok) << url;
    EXPECT_LE(reply.status, 0) << url;
    EXPECT_NE(reply.error, "") << url;
  }
}

TEST_F(RequestTest, LocalRepliesStandInForTheServer) {
  files.write("server/ad/version.txt", "1172");
  files.write("secret.txt", "x");
  start("");
  EXPECT_EQ(fetch(serverBase() + "ad/version.txt?id=1").body, "1172");
  EXPECT_EQ(fetch(serverBase() + "ad/other.txt").status, 404);
  EXPECT_EQ(fetch(serverBase() + "ad/../../secret.txt").status, 404);
  // An upload needs a script that takes it.
  files.write("server/lists/_Create_File.php", "stored");
  const auto upload = [&](const char* path) {
    return fetch(Request{serverBase() + path, "", true, {}, "x", {}});
  };
  EXPECT_EQ(upload("ad/version.txt").status, 404);
  EXPECT_EQ(upload("lists/_Create_File.php").body, "stored");
  answer("other.txt", 200, "canned");
  EXPECT_EQ(fetch(serverBase() + "ad/other.txt").body, "canned");
}

TEST(UrlPiece, CannotLeaveItsPlace) {
  EXPECT_EQ(urlPiece("a/../b?c=d&e#f \xC3\xA4"), "a%2F..%2Fb%3Fc%3Dd%26e%23f%20%C3%A4");
}

}  // namespace
