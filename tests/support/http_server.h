#pragma once

#include <filesystem>
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>
#include <vector>

namespace httplib {
struct Response;
}

// Stands in for the game's server on this machine. It serves the files of a folder, and its scripts
// do there what the real ones do: store and delete the file of a form, list files, tell the time.
class HttpServer {
 public:
  // Port 0: any free one
  explicit HttpServer(std::filesystem::path folder, int port = 0);
  ~HttpServer();

  // Paths stand below the server's address.
  using Reply = std::function<void(httplib::Response&)>;
  void answer(const std::string& path, Reply reply);  // in place of the file
  void answer(const std::string& path, int status, const std::string& body);
  void redirect(const std::string& path, const std::string& to);
  void cutOff(const std::string& path);  // breaks off amid the reply
  void endless(const std::string& path);

  // Until the release no request is answered. It also ends `late` and `silence` wherever they were
  // set before it.
  void hold();
  void release();

  // What a bad connection makes of the answers: to one path, or to all that have no fault of their
  // own. The request reaches the server only with the first four.
  enum class Fault {
    none,
    late,       // the answer waits for the release
    brokenOff,  // half of it comes
    halved,     // the same, but without a length nobody can tell
    notFound,
    error,
    page,     // that of a hotel, which wants a login
    silence,  // until the release
  };
  void spoil(Fault fault, const std::string& path = "");

  std::vector<std::string> asked() const;  // "GET path?query", in the order of arrival
  void forget();

  std::string url;  // ends with "/"

 private:
  struct Impl;
  std::unique_ptr<Impl> m_impl;
};

std::ostream& operator<<(std::ostream& out, HttpServer::Fault fault);
