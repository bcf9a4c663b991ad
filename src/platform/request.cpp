#include "platform/request.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <deque>
#include <filesystem>
#include <list>
#include <map>
#include <memory>

#include "platform/files.h"
#include "platform/internal.h"
#include "platform/settings.h"

namespace platform {
namespace {

constexpr long kConnectSeconds = 10;
constexpr size_t kLargestReply = 16u << 20;
constexpr int kRedirects = 5;
constexpr size_t kRemembered = 50;  // sent requests
constexpr size_t kAtOnce = 8;       // transfers; the others wait for their turn
constexpr size_t kPerFrame = 20;    // replies; a list of players brings hundreds

using Clock = std::chrono::steady_clock;

struct Waiting {
  Request request;
  Clock::time_point since = Clock::now();
};

struct Transfer {
  Request request;
  Response response;
  int redirects = 0;  // so far
  CURL* handle = nullptr;
  curl_slist* headers = nullptr;
};

// Waits for its frame. A local reply is read in that frame, too.
struct Finished {
  Request request;
  Response response;
  std::string localFile;
};

struct Client {
  CURLM* driver = nullptr;
  std::list<std::unique_ptr<Transfer>> transfers;
  std::list<Waiting> waiting;
  bool silent = false;  // the server let the last transfer's time run out
  std::deque<Finished> finished;
  bool postponed = false;  // until the next frame
  std::map<std::string, std::pair<int, std::string>> canned;
  std::vector<Request> sent;
};

Client& client() {
  static Client instance;
  return instance;
}

bool endsWith(std::string_view text, std::string_view end) {
  return text.size() >= end.size() && text.substr(text.size() - end.size()) == end;
}

std::string_view folder(const Request& request) {
  return std::string_view(request.url).substr(0, request.url.rfind('/'));
}

bool isLocalHost(std::string_view url) {
  for (const std::string_view start : {"http://127.0.0.1", "http://localhost", "http://[::1]"})
    if (url.substr(0, start.size()) == start) {
      const std::string_view rest = url.substr(start.size());
      return rest.empty() || rest[0] == ':' || rest[0] == '/';
    }
  return false;
}

bool isServerAddress(std::string_view url) {
  const std::string base = serverBase();
  return url.substr(0, base.size()) == base;
}

// The one place that decides whether a connection may be opened.
bool mayConnect(std::string_view url) {
  return !settings().server.empty() && isServerAddress(url) &&
         (url.substr(0, 8) == "https://" || isLocalHost(url));
}

void finish(Request request, Response response) {
  response.tag = request.tag;
  client().finished.push_back({std::move(request), std::move(response), {}});
}

void fail(Request request, const std::string& error) {
  Response response;
  response.error = error;
  finish(std::move(request), std::move(response));
}

void reply(Request request, int status, const std::string& body) {
  Response response;
  response.status = status;
  response.ok = true;
  response.body = body;
  finish(std::move(request), std::move(response));
}

const std::pair<int, std::string>* cannedReply(std::string_view path) {
  for (const auto& [end, reply] : client().canned)
    if (endsWith(path, end)) return &reply;
  return nullptr;
}

// A file below the folder of local replies, named like the path of the address. Uploads are
// answered only in the place of a script.
void answerLocally(Request request, const std::string& path) {
  const bool mayExist = !settings().replies.empty() && path.find("..") == std::string::npos &&
                        (!request.post || endsWith(path, ".php"));
  Response response;
  response.tag = request.tag;
  response.ok = true;
  response.status = 404;
  std::string file =
      mayExist ? settings().replies + "/" + path.substr(serverBase().size()) : std::string();
  client().finished.push_back({std::move(request), std::move(response), std::move(file)});
}

void readLocalFile(Finished& reply) {
  if (reply.localFile.empty()) return;
  auto body = readAsset(reply.localFile);
  if (!body) return;
  reply.response.status = 200;
  reply.response.body = std::move(*body);
}

size_t receive(char* bytes, size_t size, size_t count, void* user) {
  std::string& body = static_cast<Transfer*>(user)->response.body;
  if (body.size() + size * count > kLargestReply) return 0;  // ends the transfer
  body.append(bytes, size * count);
  return size * count;
}

// The time of a transfer runs from its turn on. Behind a silent server it began to run with the
// waiting: otherwise the last ones would end minutes after the first.
long getMilliseconds(const Waiting& waiting) {
  const long most = settings().requestMilliseconds;
  const Request& request = waiting.request;
  if (!client().silent || request.post || request.fresh) return most;  // a save is worth the wait
  const auto waited =
      std::chrono::duration_cast<std::chrono::milliseconds>(Clock::now() - waiting.since);
  return std::max(most - static_cast<long>(waited.count()), most / 20 + 1);
}

void open(Transfer& transfer) {
  const Request& asked = transfer.request;
  CURL* handle = transfer.handle = curl_easy_init();
  curl_easy_setopt(handle, CURLOPT_URL, asked.url.c_str());
  curl_easy_setopt(handle, CURLOPT_PRIVATE, &transfer);
  curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, receive);
  curl_easy_setopt(handle, CURLOPT_WRITEDATA, &transfer);
  curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
  // Otherwise the end of a transfer, in the middle of a frame, waits for a name server that doesn't
  // answer.
  curl_easy_setopt(handle, CURLOPT_QUICK_EXIT, 1L);
  curl_easy_setopt(handle, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
  curl_easy_setopt(handle, CURLOPT_TIMEOUT_MS, static_cast<long>(settings().requestMilliseconds));
  curl_easy_setopt(handle, CURLOPT_FOLLOWLOCATION, 0L);  // followed by hand, on the same host only
  curl_easy_setopt(handle, CURLOPT_PROTOCOLS_STR, "http,https");
  for (const std::string& header : asked.headers)
    transfer.headers = curl_slist_append(transfer.headers, header.c_str());
  if (asked.post) {
    transfer.headers = curl_slist_append(transfer.headers, "Expect:");
    curl_easy_setopt(handle, CURLOPT_POST, 1L);
    curl_easy_setopt(handle, CURLOPT_POSTFIELDSIZE_LARGE,
                     static_cast<curl_off_t>(asked.body.size()));
    curl_easy_setopt(handle, CURLOPT_POSTFIELDS, asked.body.data());
  }
  curl_easy_setopt(handle, CURLOPT_HTTPHEADER, transfer.headers);
}

void start(Waiting waiting, int redirects = 0) {
  auto transfer = std::make_unique<Transfer>();
  const long milliseconds = getMilliseconds(waiting);
  transfer->redirects = redirects;
  transfer->request = std::move(waiting.request);
  open(*transfer);
  curl_easy_setopt(transfer->handle, CURLOPT_TIMEOUT_MS, milliseconds);
  curl_multi_add_handle(client().driver, transfer->handle);
  client().transfers.push_back(std::move(transfer));
}

void takeResult(Transfer& transfer, CURLcode result) {
  long status = 0;
  curl_easy_getinfo(transfer.handle, CURLINFO_RESPONSE_CODE, &status);
  transfer.response.status = static_cast<int>(status);
  transfer.response.ok = result == CURLE_OK;
  if (result != CURLE_OK) transfer.response.error = curl_easy_strerror(result);
}

// Uploads into one folder keep their order: an older save must not replace a newer one.
bool mustWait(const Request& request) {
  return (request.post || request.fresh) &&
         std::any_of(
             client().transfers.begin(), client().transfers.end(), [&](const auto& transfer) {
               return transfer->request.post && folder(transfer->request) == folder(request);
             });
}

void startWaiting() {
  Client& c = client();
  for (auto next = c.waiting.begin(); next != c.waiting.end() && c.transfers.size() < kAtOnce;) {
    if (mustWait(next->request)) {
      ++next;
      continue;
    }
    start(std::move(*next));
    next = c.waiting.erase(next);
  }
}

void release(Transfer& transfer) {
  curl_multi_remove_handle(client().driver, transfer.handle);  // nothing for one of its own
  curl_easy_cleanup(transfer.handle);
  curl_slist_free_all(transfer.headers);
}

// A redirect to the same server is asked for again; any other counts as the reply.
bool followRedirect(Transfer& transfer) {
  char* next = nullptr;
  curl_easy_getinfo(transfer.handle, CURLINFO_REDIRECT_URL, &next);
  if (next == nullptr || transfer.request.post || !mayConnect(next) ||
      transfer.redirects == kRedirects)
    return false;
  Request again = std::move(transfer.request);
  again.url = next;
  start({std::move(again)}, transfer.redirects + 1);
  return true;
}

void collect(CURL* handle, CURLcode result) {
  Transfer* transfer = nullptr;
  curl_easy_getinfo(handle, CURLINFO_PRIVATE, &transfer);
  client().silent = result == CURLE_OPERATION_TIMEDOUT;
  const bool followed = result == CURLE_OK && followRedirect(*transfer);
  if (!followed) {
    takeResult(*transfer, result);
    finish(std::move(transfer->request), std::move(transfer->response));
  }
  release(*transfer);
  client().transfers.remove_if([&](const auto& entry) { return entry.get() == transfer; });
}

}  // namespace

std::string serverBase() {
  std::string base = settings().server;
  if (base.empty()) return "https://server.invalid/";
  if (base.back() != '/') base += '/';
  return base;
}

bool canReply() {
  const Settings& s = settings();
  return !s.server.empty() ||
         (!s.replies.empty() && std::filesystem::is_directory(assetPath(s.replies)));
}

std::string urlPiece(std::string_view name) {
  if (name.empty()) return {};  // else its length would be measured
  char* piece = curl_easy_escape(nullptr, name.data(), static_cast<int>(name.size()));
  std::string result = piece != nullptr ? piece : "";
  curl_free(piece);
  return result;
}

void send(Request request) {
  Client& c = client();
  if (!isServerAddress(request.url))
    return fail(std::move(request), "not an address of the server");
  c.sent.push_back({request.url, request.tag, request.post, request.headers, request.body, {}});
  if (c.sent.size() > kRemembered) c.sent.erase(c.sent.begin());
  const std::string path = request.url.substr(0, request.url.find('?'));
  if (const auto* canned = cannedReply(path))
    return reply(std::move(request), canned->first, canned->second);
  if (settings().server.empty()) return answerLocally(std::move(request), path);
  if (!mayConnect(request.url) || c.driver == nullptr)
    return fail(std::move(request), "no safe connection");
  const auto place = request.patient
                         ? c.waiting.end()
                         : std::find_if(c.waiting.begin(), c.waiting.end(),
                                        [](const Waiting& other) { return other.request.patient; });
  c.waiting.insert(place, {std::move(request)});
}

void postponeReplies() { client().postponed = true; }

Response fetchNow(const std::string& url) {
  Transfer transfer;
  transfer.request.url = url;
  if (!mayConnect(url)) return transfer.response;
  open(transfer);
  takeResult(transfer, curl_easy_perform(transfer.handle));
  release(transfer);
  return transfer.response;
}

void answer(const std::string& urlEnd, int status, const std::string& body) {
  client().canned[urlEnd] = {status, body};
}

const std::vector<Request>& sentRequests() { return client().sent; }
void forgetRequests() { client().sent.clear(); }

namespace internal {

void openRequests() {
  curl_global_init(CURL_GLOBAL_DEFAULT);
  client().driver = curl_multi_init();
#if CURL_AT_LEAST_VERSION(8, 20, 0)  // where the driver waits for name servers, not the transfer
  curl_multi_setopt(client().driver, CURLMOPT_QUICK_EXIT, 1L);
#endif
}

void moveRequests() {
  Client& c = client();
  startWaiting();
  if (c.transfers.empty()) return;
  int running = 0, left = 0;
  curl_multi_perform(c.driver, &running);
  while (const CURLMsg* message = curl_multi_info_read(c.driver, &left))
    if (message->msg == CURLMSG_DONE) collect(message->easy_handle, message->data.result);
}

void deliverReplies() {
  Client& c = client();
  // A completion may send again; its reply waits for the next frame.
  c.postponed = false;
  for (size_t due = std::min(c.finished.size(), kPerFrame);
       due > 0 && !c.finished.empty() && !c.postponed; --due) {
    Finished reply = std::move(c.finished.front());
    c.finished.pop_front();
    readLocalFile(reply);
    if (reply.request.done) reply.request.done(reply.response);
  }
}

void closeRequests() {
  Client& c = client();
  for (auto& transfer : c.transfers) release(*transfer);
  if (c.driver != nullptr) curl_multi_cleanup(c.driver);
  c = {};
  curl_global_cleanup();
}

}  // namespace internal
}  // namespace platform
