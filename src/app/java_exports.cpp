// The methods that the app's Java part calls, under the names by which a Java VM finds them. They
// may come on any thread, also before the game starts.
#ifdef GAME_JNI

#include <jni.h>

#include <functional>

#include "app/java_natives.h"
#include "platform/hostapp.h"
#include "platform/runtime.h"

namespace {

std::string ToText(JNIEnv* env, jstring text) {
  if (!text) return {};
  const char* bytes = env->GetStringUTFChars(text, nullptr);
  if (!bytes) return {};
  std::string copy = bytes;
  env->ReleaseStringUTFChars(text, bytes);
  return copy;
}

// On the game's own thread a report counts at once: a question may be answered through it.
void Report(std::function<void()> native) {
  if (platform::isMainThread())
    native();
  else
    platform::onMainThread(std::move(native));
}

}  // namespace

extern "C" {

JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* vm, void*) {
  JNIEnv* env = nullptr;
  if (vm->GetEnv(reinterpret_cast<void**>(&env), JNI_VERSION_1_6) != JNI_OK) return JNI_ERR;
  if (jclass host = env->FindClass("com/korvanthel/vornadelkastrin/dulvex"))
    platform::useJava(vm, env->NewGlobalRef(host));
  else
    env->ExceptionClear();  // a library without its Java part finds no methods
  return JNI_VERSION_1_6;
}

#define NATIVE(name) JNIEXPORT void JNICALL Java_com_korvanthel_vornadelkastrin_dulvex_##name

#define NATIVE_TEXT(name)                                               \
  NATIVE(name)(JNIEnv * env, jclass, jstring text) {                    \
    Report([value = ToText(env, text)] { java_natives::name(value); }); \
  }
#define NATIVE_INT(name)                            \
  NATIVE(name)(JNIEnv*, jclass, jint value) {       \
    Report([value] { java_natives::name(value); }); \
  }
#define NATIVE_VOID(name)                 \
  NATIVE(name)(JNIEnv*, jclass) {         \
    Report([] { java_natives::name(); }); \
  }

NATIVE_TEXT(GetUUID)
NATIVE_TEXT(GetLanguage)
NATIVE_INT(SetVideoCompleted)
NATIVE_INT(SetVideoUse)
NATIVE_INT(SetOfferwallUse)
NATIVE_INT(GetOfferwallEarn)
NATIVE_INT(OnContentShow)
NATIVE_INT(OnContentDismiss)
NATIVE_INT(SetInterstitialUse)
NATIVE_INT(SetFullRewardCompleted)
NATIVE_INT(SetFullRewardUse)
NATIVE_VOID(IsGameTestDebug)
NATIVE_VOID(GetUsingVideoAdsID)
NATIVE_INT(SetInitializeBuildVersionSdk)
NATIVE_INT(SetInitializeAdmobAds)
NATIVE_INT(SetDisableCountryCode)
NATIVE_INT(SetGDPRMessage)

}  // extern "C"

#endif
