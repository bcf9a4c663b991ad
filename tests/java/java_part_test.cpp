#include <dlfcn.h>
#include <gtest/gtest.h>
#include <jni.h>

#include <cstdlib>
#include <thread>

#include "app/game_in_buy.h"
#include "data/game_params.h"
#include "platform/hostapp.h"
#include "support/running_game.h"

namespace {

// The Java part as far as the test needs it: it reports to the game, and notes what the game asks.
constexpr const char* kJavaPart = R"(
package com.korvanthel.vornadelkastrin;

public class dulvex {
  static String calls = "";

  static native void GetUUID(String id);
  static native void GetLanguage(String code);
  static native void SetFullRewardCompleted(int value);
  static native void SetDisableCountryCode(int value);
  static native void GetUsingVideoAdsID();

  static void load(String library) { System.load(library); }
  static void reportEarly() throws Exception {
    Thread other = new Thread(() -> GetUUID("0123abcd"));
    other.start();
    other.join();
    GetLanguage("ko");
  }
  static void reportLate() {
    SetFullRewardCompleted(1);
    SetDisableCountryCode(0);
    GetUsingVideoAdsID();
  }
  static String takeCalls() { String taken = calls; calls = ""; return taken; }

  static void OnShowBanner(int show) { calls += "OnShowBanner " + show + "\n"; }
  static void OnUsingVideoAdsID(int id) { calls += "OnUsingVideoAdsID " + id + "\n"; }
  static void DrawTextToast(String text) { calls += "DrawTextToast " + text.length() + "\n"; }
  static void PlayGameSetScore(String id, int score) { throw new RuntimeException("no service"); }
  static boolean IsConnectedNetwork() { return true; }
}
)";

class JavaPart {
 public:
  JavaPart() {
    files.write("dulvex.java", kJavaPart);
    const std::string compile =
        "javac --release 11 -Xlint:-options -d " + files.path() + " " + files.path("dulvex.java");
    if (std::system(compile.c_str()) != 0) return;
    std::string classPath = "-Djava.class.path=" + files.path();
    JavaVMOption options[] = {{classPath.data(), nullptr}, {const_cast<char*>("-Xmx64m"), nullptr}};
    JavaVMInitArgs arguments{JNI_VERSION_1_6, 2, options, JNI_FALSE};
    if (JNI_CreateJavaVM(&vm, reinterpret_cast<void**>(&env), &arguments) != JNI_OK) return;
    part = env->FindClass("com/korvanthel/vornadelkastrin/dulvex");
  }
  ~JavaPart() {
    platform::useJava(nullptr, nullptr);
    if (vm) vm->DestroyJavaVM();
  }

  bool load() {
    Dl_info library{};
    dladdr(reinterpret_cast<void*>(&platform::useJava), &library);
    char* path = realpath(library.dli_fname, nullptr);
    env->CallStaticVoidMethod(part, method("load", "(Ljava/lang/String;)V"),
                              env->NewStringUTF(path));
    std::free(path);
    return succeeded();
  }
  bool run(const char* name) {
    env->CallStaticVoidMethod(part, method(name, "()V"));
    return succeeded();
  }
  // As the system's own threads do, whose reports wait for the next frame.
  bool runElsewhere(const char* name) {
    auto shared = static_cast<jclass>(env->NewGlobalRef(part));
    bool done = false;
    std::thread([&] {
      void* own = nullptr;
      if (vm->AttachCurrentThread(&own, nullptr) != JNI_OK) return;
      auto* caller = static_cast<JNIEnv*>(own);
      caller->CallStaticVoidMethod(shared, caller->GetStaticMethodID(shared, name, "()V"));
      done = !caller->ExceptionCheck();
      vm->DetachCurrentThread();
    }).join();
    env->DeleteGlobalRef(shared);
    return done;
  }
  std::string takeCalls() {
    auto text = static_cast<jstring>(
        env->CallStaticObjectMethod(part, method("takeCalls", "()Ljava/lang/String;")));
    const char* bytes = env->GetStringUTFChars(text, nullptr);
    std::string calls = bytes;
    env->ReleaseStringUTFChars(text, bytes);
    return calls;
  }

  TempFolder files;
  JavaVM* vm = nullptr;
  JNIEnv* env = nullptr;
  jclass part = nullptr;

 private:
  jmethodID method(const char* name, const char* signature) {
    return env->GetStaticMethodID(part, name, signature);
  }
  bool succeeded() {
    if (!env->ExceptionCheck()) return true;
    env->ExceptionDescribe();
    env->ExceptionClear();
    return false;
  }
};

struct LaunchWitness : XApplication {
  bool launch() override {
    id = CXGameInBilling::m_strUUID;
    return XApplication::launch();
  }
  std::string id;
};

TEST(JavaPart, TalksWithTheGameInBothDirections) {
  JavaPart java;
  ASSERT_NE(java.part, nullptr);
  ASSERT_TRUE(java.load());
  ASSERT_TRUE(java.run("reportEarly"));

  HiddenGame game;
  LaunchWitness app;
  game.runtime.launch(app);
  EXPECT_EQ(app.id, "0123abcd");
  auto& buy = *CXGameInBuy::GetInstPtr();
  EXPECT_EQ(buy.OnDeviceID(), "0123abcd");
  EXPECT_EQ(buy.OnCountryCode(), "ko");
  EXPECT_EQ(java.takeCalls(), "OnShowBanner 0\n");

  CXGameUIParams::GetInstPtr()->m_iGameParams[PARAM_VIDEO_ADS_ID] = 3;
  ASSERT_TRUE(java.runElsewhere("reportLate"));
  EXPECT_EQ(buy.m_iDisableAds, 1);
  game.steps(1);
  EXPECT_EQ(buy.m_iDisableAds, 0);
  EXPECT_EQ(CXGameInBilling::m_bFullRewardCompleted, 1);
  EXPECT_EQ(java.takeCalls(), "OnUsingVideoAdsID 3\n");

  buy.m_iDisableAds = 1;
  ASSERT_TRUE(java.run("reportLate"));
  EXPECT_EQ(buy.m_iDisableAds, 0);  // the game's own thread is answered at once
  EXPECT_EQ(java.takeCalls(), "OnUsingVideoAdsID 3\n");

  EXPECT_EQ(buy.IsConnectedNetwork(), 1);
  buy.DrawTextToast("\xED\x95\x9C\xF0\x9F\x98\x80");  // one unit, and one of two
  EXPECT_EQ(java.takeCalls(), "DrawTextToast 3\n");
  buy.SetClipboardText("a method that this Java part lacks");
  EXPECT_EQ(platform::callHost("PlayGameSetScore", "(Ljava/lang/String;I)V", {std::string("x"), 1}),
            platform::HostValue{});  // its exception stays there
  EXPECT_EQ(buy.IsConnectedNetwork(), 1);
}

}  // namespace
