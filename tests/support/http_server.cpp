#include "support/http_server.h"

// Connections that find the queue full are tried again after seconds, and games open several at
// once.
#define CPPHTTPLIB_LISTEN_BACKLOG 128
#include <httplib.h>

#include <condition_variable>
#include <ctime>
#include <fstream>
#include <map>
#include <mutex>
#include <thread>

#include "platform/files.h"

namespace fs = std::filesystem;

struct HttpServer::Impl {
  // A request may arrive only when the release is over that it should wait for.
  struct Spoilt {
    Fault fault = Fault::none;
    int releases = 0;  // so far
  };

  explicit Impl(fs::path folder) : folder(std::move(folder)) {}

  void serve(const httplib::Request& request, httplib::Response& response);
  void serveSoundly(const httplib::Request& request, httplib::Response& response);
  Spoilt findFault(const std::string& path) const;
  void waitForRelease(int before);
  bool runScript(const std::string& name, const fs::path& place, const httplib::Request& request,
                 httplib::Response& response);

  const fs::path folder;
  httplib::Server server;
  std::thread thread;
  mutable std::mutex mutex;  // guards what follows
  std::condition_variable released;
  int releases = 0;
  int held = -1;  // at this number of them
  std::map<std::string, Reply> replies;
  std::map<std::string, Spoilt> faults;
  std::vector<std::string> asked;
};

HttpServer::Impl::Spoilt HttpServer::Impl::findFault(const std::string& path) const {
  const std::lock_guard lock(mutex);
  const auto own = faults.find(path), all = faults.find("");
  if (own != faults.end()) return own->second;
  return all != faults.end() ? all->second : Spoilt();
}

void HttpServer::Impl::waitForRelease(int before) {
  std::unique_lock lock(mutex);
  released.wait(lock, [&] { return releases != before; });
}

// Half of an answer. One with a length is known to be broken off.
void breakOff(httplib::Response& response, bool hasLength) {
  const std::string half = response.body.substr(0, response.body.size() / 2);
  const size_t length = response.body.size();
  response.body.clear();
  response.set_header("Connection", "close");
  const auto write = [half](size_t offset, httplib::DataSink& sink) {
    return offset == 0 && sink.write(half.data(), half.size());
  };
  if (hasLength)
    response.set_content_provider(
        length, "text/plain",
        [write](size_t offset, size_t, httplib::DataSink& sink) { return write(offset, sink); });
  else
    response.set_content_provider("text/plain", write);
}

void HttpServer::Impl::serve(const httplib::Request& request, httplib::Response& response) {
  const auto [fault, before] = findFault(request.path.substr(1));
  if (fault <= Fault::halved) serveSoundly(request, response);
  switch (fault) {
    case Fault::none: return;
    case Fault::late: return waitForRelease(before);
    case Fault::brokenOff: return breakOff(response, true);
    case Fault::halved: return breakOff(response, false);
    case Fault::notFound: response.status = 404; break;
    case Fault::error: response.status = 500; break;
    case Fault::page: break;
    case Fault::silence: waitForRelease(before); break;
  }
  response.set_content("<!-- Welcome --><html>Log in: 1 2 3 4 5 6 7 8 #</html>", "text/html");
}

void HttpServer::Impl::serveSoundly(const httplib::Request& request, httplib::Response& response) {
  Reply reply;
  {
    std::unique_lock lock(mutex);
    asked.push_back(request.method + " " + request.target.substr(1));
    released.wait(lock, [&, before = held] { return releases != before; });
    const auto found = replies.find(request.path.substr(1));
    if (found != replies.end()) reply = found->second;
  }
  if (reply) return reply(response);
  const fs::path place = (folder / request.path.substr(1)).lexically_normal();
  const std::string inside = place.lexically_relative(folder).string();
  std::string body;
  if (inside.substr(0, 2) == "..") {
    response.status = 403;
  } else if (runScript(place.filename().string(), place.parent_path(), request, response)) {
    return;
  } else if (platform::readFile(place.string(), body) == platform::ReadResult::read) {
    response.set_content(body, "text/plain");
  } else {
    response.status = 404;
    response.set_content("<!DOCTYPE html><html>no such page</html>", "text/html");
  }
}

// An uploaded file. The library's releases have it in different places.
template <class Request>
static auto getUpload(const Request& request) {
  constexpr const char* kField = "mobileFile";
  if constexpr (requires { request.form; })
    return request.form.get_file(kField);
  else
    return request.get_file_value(kField);
}

bool HttpServer::Impl::runScript(const std::string& name, const fs::path& place,
                                 const httplib::Request& request, httplib::Response& response) {
  std::string text;
  if (name == "_Create_File.php" || name == "_Delete_File.php") {
    const auto file = getUpload(request);
    if (!platform::isPlainName(file.filename)) {
      response.status = 400;
      return true;
    }
    if (name == "_Create_File.php") {
      fs::create_directories(place);
      std::ofstream(place / file.filename, std::ios::binary) << file.content;
      text = "stored";
    } else {
      text = fs::remove(place / file.filename) ? "deleted" : "missing";
    }
  } else if (name == "_Read_File.php" || name == "_Read_GamePVP.php") {
    if (fs::is_directory(place))
      for (const auto& entry : fs::directory_iterator(place))
        if (entry.is_regular_file()) text += entry.path().filename().string() + "/";
  } else if (name == "_GetTimer.php" || name == "_GetGamePackTimer.php") {
    char time[32];
    const std::time_t now = std::time(nullptr);
    std::strftime(time, sizeof time, "%Y%m%d %H%M%S", std::localtime(&now));
    text = time;
  } else {
    return false;
  }
  response.set_content(text, "text/plain");
  return true;
}

HttpServer::HttpServer(fs::path folder, int port)
    : m_impl(std::make_unique<Impl>(folder.lexically_normal())) {
  httplib::Server& server = m_impl->server;
  const auto serve = [this](const httplib::Request& request, httplib::Response& response) {
    m_impl->serve(request, response);
  };
  server.Get(".*", serve);
  server.Post(".*", serve);
  server.set_keep_alive_timeout(1);
  const char* const host = "127.0.0.1";
  if (port != 0 ? !server.bind_to_port(host, port) : (port = server.bind_to_any_port(host)) < 0)
    throw std::runtime_error("the port is taken");
  url = "http://127.0.0.1:" + std::to_string(port) + "/";
  m_impl->thread = std::thread([&server] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::yield();
}

HttpServer::~HttpServer() {
  release();
  m_impl->server.stop();
  m_impl->thread.join();
}

void HttpServer::answer(const std::string& path, Reply reply) {
  const std::lock_guard lock(m_impl->mutex);
  m_impl->replies[path] = std::move(reply);
}

void HttpServer::answer(const std::string& path, int status, const std::string& body) {
  answer(path, [=](httplib::Response& response) {
    response.status = status;
    response.set_content(body, "text/plain");
  });
}

void HttpServer::redirect(const std::string& path, const std::string& to) {
  answer(path, [=](httplib::Response& response) { response.set_redirect(to); });
}

void HttpServer::cutOff(const std::string& path) {
  answer(path, [](httplib::Response& response) {
    response.set_content_provider(1000, "text/plain",
                                  [](size_t offset, size_t, httplib::DataSink& sink) {
                                    return offset == 0 && sink.write("1172 1172 #", 11);
                                  });
  });
}

void HttpServer::endless(const std::string& path) {
  answer(path, [](httplib::Response& response) {
    response.set_chunked_content_provider("text/plain", [](size_t, httplib::DataSink& sink) {
      static const std::string numbers(1 << 16, '7');
      return sink.write(numbers.data(), numbers.size());
    });
  });
}

void HttpServer::hold() {
  const std::lock_guard lock(m_impl->mutex);
  m_impl->held = m_impl->releases;
}

void HttpServer::release() {
  const std::lock_guard lock(m_impl->mutex);
  ++m_impl->releases;
  m_impl->released.notify_all();
}

void HttpServer::spoil(Fault fault, const std::string& path) {
  const std::lock_guard lock(m_impl->mutex);
  m_impl->faults[path] = {fault, m_impl->releases};
}

std::vector<std::string> HttpServer::asked() const {
  const std::lock_guard lock(m_impl->mutex);
  return m_impl->asked;
}

void HttpServer::forget() {
  const std::lock_guard lock(m_impl->mutex);
  m_impl->asked.clear();
}

std::ostream& operator<<(std::ostream& out, HttpServer::Fault fault) {
  constexpr const char* kNames[] = {"none",     "late",  "brokenOff", "halved",
                                    "notFound", "error", "page",      "silence"};
  return out << kNames[static_cast<int>(fault)];
}
