#pragma once

#include <string>
#include <string_view>
#include <variant>

#include "platform/hostapp.h"

// Calls of the app's Java part; the signature follows from the arguments. A missing method answers
// 0.

namespace host_call {
inline std::string_view TypeOf(int) { return "I"; }
inline std::string_view TypeOf(const std::string&) { return "Ljava/lang/String;"; }
}  // namespace host_call

// 1 when the method was found and called.
template <class... Args>
int CallHost(std::string_view method, const Args&... args) {
  std::string signature = "(";
  (signature.append(host_call::TypeOf(args)), ...);
  return platform::callHost(method, signature + ")V", {platform::HostArg(args)...}).has_value();
}

// The answer of a yes-or-no question.
inline int AskHost(std::string_view method) {
  const auto answer = platform::callHost(method, "()Z");
  const bool* yes = answer ? std::get_if<bool>(&*answer) : nullptr;
  return yes && *yes;
}
