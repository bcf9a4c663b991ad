#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace platform {

// The app's Java part, reached by method name and signature. On a desktop and in tests functions
// stand in for its methods.
using HostValue = std::variant<std::monostate, bool>;
using HostArg = std::variant<int, std::string>;
using HostArgs = std::vector<HostArg>;

// Nothing when there is no such method.
std::optional<HostValue> callHost(std::string_view method, std::string_view signature,
                                  const HostArgs& arguments = {});

void offer(std::string_view method, std::function<HostValue(const HostArgs&)> answer);
void withdraw(std::string_view method);

struct HostCall {
  std::string method;
  std::string signature;
  HostArgs arguments;
};
const std::vector<HostCall>& hostCalls();
void forgetHostCalls();

// Java VM and class that loaded the library; set by its load function. With them every call goes
// to the real methods.
void useJava(void* vm, void* hostClass);
bool hasJava();

}  // namespace platform
