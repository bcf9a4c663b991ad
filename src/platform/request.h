#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

struct Response {
  int status = 0;
  bool ok = false;  // the transfer is complete; the status may still be an error
  std::string body;
  std::string error;
  std::string tag;
};

struct Request {
  std::string url;
  std::string tag;
  bool post = false;
  std::vector<std::string> headers;
  std::string body;
  std::function<void(const Response&)> done;  // on the main thread, between frames, exactly once
  bool patient = false;  // one of a list's many files: any other request goes before it
  bool fresh = false;    // waits for uploads into its folder, which may bring what it asks for
};

// Sends a request. Only addresses of the server in the settings are ever contacted; any other, an
// empty one too, fails in the next frame. Without a server the local replies answer.
void send(Request request);

// For a completion that takes long: all other replies wait for the next frame.
void postponeReplies();

// Fetches a page of the server and waits for it, up to a minute.
Response fetchNow(const std::string& url);

// The server's base address, ending with "/". Without a server it is one that can't exist.
std::string serverBase();

// False when every request would fail: there is neither a server nor a folder of local replies.
bool canReply();

// Encodes one name, so that it can't change the address it stands in.
std::string urlPiece(std::string_view name);

// For tests: a canned reply to addresses that end so, and what was sent.
void answer(const std::string& urlEnd, int status, const std::string& body);
const std::vector<Request>& sentRequests();
void forgetRequests();

}  // namespace platform
