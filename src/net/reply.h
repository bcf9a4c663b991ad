#pragma once

#include <string>

namespace platform {
struct Response;
}

// The text of a sound reply; empty for every kind of failure. `fetched`: a file was asked for, so a
// web page is an error page.
std::string GetResponseData(const platform::Response& response, bool fetched);
