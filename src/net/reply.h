#pragma once

#include <string>

namespace platform {
struct Response;
}

// The text of a sound reply; empty for every kind of failure. Neither files nor scripts answer with
// a web page: it comes from somebody between, like the login page of a hotel.
std::string GetResponseData(const platform::Response& response);
// The HTTP status; 0 when no answer of the server's came: the transfer broke off, or such a page
// did.
int GetResponseStatus(const platform::Response& response);
