#include "platform/hostapp.h"

#ifdef GAME_JNI
#include <jni.h>
#endif

#include <map>

#include "platform/utf8.h"

namespace platform {
namespace {

struct Host {
  std::map<std::string, std::function<HostValue(const HostArgs&)>, std::less<>> methods;
  std::vector<HostCall> calls;
  void* vm = nullptr;
  void* hostClass = nullptr;
};

Host& host() {
  static Host instance;
  return instance;
}

#ifdef GAME_JNI
JNIEnv* environment() {
  JNIEnv* env = nullptr;
  auto* vm = static_cast<JavaVM*>(host().vm);
  if (vm->GetEnv(reinterpret_cast<void**>(&env), JNI_VERSION_1_6) == JNI_EDETACHED) {
#ifdef __ANDROID__
    vm->AttachCurrentThread(&env, nullptr);
#else
    vm->AttachCurrentThread(reinterpret_cast<void**>(&env), nullptr);
#endif
  }
  return env;
}

// Java's own UTF-8 writes some characters in another way, so texts go over as UTF-16.
jstring toJava(JNIEnv* env, std::string_view text) {
  std::vector<jchar> units;
  while (!text.empty()) {
    const char32_t letter = takeLetter(text);
    if (letter < 0x10000) {
      units.push_back(static_cast<jchar>(letter));
    } else {
      units.push_back(static_cast<jchar>(0xD7C0 + (letter >> 10)));
      units.push_back(static_cast<jchar>(0xDC00 | (letter & 0x3FF)));
    }
  }
  return env->NewString(units.data(), static_cast<jsize>(units.size()));
}

std::optional<HostValue> callJava(std::string_view method, std::string_view signature,
                                  const HostArgs& arguments) {
  JNIEnv* env = environment();
  auto hostClass = static_cast<jclass>(host().hostClass);
  if (env == nullptr) return std::nullopt;
  const jmethodID id = env->GetStaticMethodID(hostClass, std::string(method).c_str(),
                                              std::string(signature).c_str());
  if (id == nullptr) {
    env->ExceptionClear();
    return std::nullopt;
  }
  std::vector<jvalue> values;
  std::vector<jstring> texts;
  for (const HostArg& argument : arguments) {
    jvalue value{};
    if (const int* number = std::get_if<int>(&argument)) {
      value.i = *number;
    } else {
      texts.push_back(toJava(env, std::get<std::string>(argument)));
      value.l = texts.back();
    }
    values.push_back(value);
  }
  HostValue result;
  if (signature.back() == 'Z')
    result = env->CallStaticBooleanMethodA(hostClass, id, values.data()) == JNI_TRUE;
  else
    env->CallStaticVoidMethodA(hostClass, id, values.data());
  for (const jstring text : texts) env->DeleteLocalRef(text);
  if (env->ExceptionCheck()) {
    env->ExceptionDescribe();
    env->ExceptionClear();
  }
  return result;
}
#endif

}  // namespace

std::optional<HostValue> callHost(std::string_view method, std::string_view signature,
                                  const HostArgs& arguments) {
  Host& h = host();
  h.calls.push_back({std::string(method), std::string(signature), arguments});
  if (h.calls.size() > 1000) h.calls.erase(h.calls.begin(), h.calls.begin() + 500);
#ifdef GAME_JNI
  if (h.vm != nullptr) return callJava(method, signature, arguments);
#endif
  const auto known = h.methods.find(method);
  if (known == h.methods.end()) return std::nullopt;
  return known->second(arguments);
}

void offer(std::string_view method, std::function<HostValue(const HostArgs&)> answer) {
  host().methods[std::string(method)] = std::move(answer);
}

void withdraw(std::string_view method) {
  const auto known = host().methods.find(method);
  if (known != host().methods.end()) host().methods.erase(known);
}

const std::vector<HostCall>& hostCalls() { return host().calls; }
void forgetHostCalls() { host().calls.clear(); }

void useJava(void* vm, void* hostClass) {
  host().vm = vm;
  host().hostClass = hostClass;
}

bool hasJava() { return host().vm != nullptr; }

}  // namespace platform
