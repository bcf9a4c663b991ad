#include "platform/request.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <map>
#include <thread>

#include "support/hidden_game.h"

using namespace platform;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// A server on the local host: answers each path with fixed bytes, and notes what it was asked.
class SmallServer {
 public:
  explicit SmallServer(std::map<std::string, std::string> replies) : m_replies(std::move(replies)) {
    m_socket = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof(address);
    bind(m_socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
    listen(m_socket, 8);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
    m_thread = std::thread([this] { serve(); });
  }
  ~SmallServer() {
    shutdown(m_socket, SHUT_RDWR);
    m_thread.join();
    close(m_socket);
  }

  std::string url;
  std::vector<std::string> asked;  // read it once the replies are there

 private:
  void serve() {
    for (int peer; (peer = accept(m_socket, nullptr, nullptr)) >= 0; close(peer)) {
      std::string text;
      char bytes[4096];
      while (!isWhole(text)) {
        const ssize_t count = recv(peer, bytes, sizeof(bytes), 0);
        if (count <= 0) break;
        text.append(bytes, static_cast<size_t>(count));
      }
      asked.push_back(text);
      const size_t start = text.find('/') + 1;
      const std::string reply = m_replies[text.substr(start, text.find(' ', start) - start)];
      ::send(peer, reply.data(), reply.size(), MSG_NOSIGNAL);
    }
  }
  static bool isWhole(const std::string& text) {
    const size_t head = text.find("\r\n\r\n");
    if (head == std::string::npos) return false;
    const size_t length = text.find("Content-Length: ");
    return length == std::string::npos ||
           text.size() >= head + 4 + std::strtoul(text.c_str() + length + 16, nullptr, 10);
  }

  std::map<std::string, std::string> m_replies;
  int m_socket;
  std::thread m_thread;
};

std::string page(const std::string& status, const std::string& body, const std::string& more = {}) {
  return "HTTP/1.1 " + status + "\r\nConnection: close\r\n" + more +
         "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
}

class RequestTest : public testing::Test {
 protected:
  void start(const std::string& server) {
    Settings settings;
    settings.server = server;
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
    for (int i = 0; i < 2000 && calls == 0; ++i) {
      game->steps(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    game->steps(2);
    EXPECT_EQ(calls, 1);
    return reply;
  }
  Response fetch(const std::string& url) { return fetch(Request{url, "tag", false, {}, {}, {}}); }

  TempFolder files;
  std::unique_ptr<HiddenGame> game;
};

TEST_F(RequestTest, FetchesAndPostsOverTheNetwork) {
  SmallServer server({{"a.txt", page("200 OK", std::string("one\0two", 7))},
                      {"gone", page("404 Not Found", "no")},
                      {"moved", page("302 Found", "", "Location: /a.txt\r\n")},
                      {"loop", page("302 Found", "x", "Location: /loop\r\n")},
                      {"away", page("302 Found", "x", "Location: http://example.invalid/\r\n")},
                      {"in", page("200 OK", "stored")}});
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

  server.asked.clear();
  EXPECT_EQ(fetch(Request{server.url + "in", "", true, {"X-Mark: 7"}, "text", {}}).body, "stored");
  EXPECT_THAT(server.asked, ElementsAre(AllOf(HasSubstr("POST /in"), HasSubstr("X-Mark: 7"),
                                              HasSubstr("\r\n\r\ntext"))));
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
  EXPECT_EQ(fetch(Request{serverBase() + "ad/version.txt", "", true, {}, "x", {}}).status, 404);
  answer("other.txt", 200, "canned");
  EXPECT_EQ(fetch(serverBase() + "ad/other.txt").body, "canned");
}

TEST(UrlPiece, CannotLeaveItsPlace) {
  EXPECT_EQ(urlPiece("a/../b?c=d&e#f \xC3\xA4"), "a%2F..%2Fb%3Fc%3Dd%26e%23f%20%C3%A4");
}

}  // namespace
