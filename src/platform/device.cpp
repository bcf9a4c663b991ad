#include "platform/device.h"

#include <SDL.h>

#include <algorithm>
#include <deque>
#include <optional>
#include <string_view>

#include "platform/internal.h"
#include "platform/label.h"
#include "platform/log.h"
#include "platform/runtime.h"
#include "platform/settings.h"

namespace platform {
namespace {

constexpr int kToastFrames = 120;

struct Device {
  struct Box {
    std::string text, title;
  };
  std::deque<Box> boxes;
  std::string toast;
  int toastFrames = 0;
  std::optional<Language> language;
  std::vector<std::string> messages, links;
};

Device& device() {
  static Device instance;
  return instance;
}

bool mayOpen(std::string_view url) {
  for (const std::string_view start : {"https://", "http://", "mailto:", "market://"})
    if (url.substr(0, start.size()) == start) return true;
  return false;
}

// Like the game's own windows
constexpr Colour kEdge{42, 33, 56, 255};
void fillFramed(const PVRTVec2& from, const PVRTVec2& to, float rim, Colour frame, Colour inside) {
  constexpr PVRTVec2 kLine{3, 3};
  const PVRTVec2 width{rim, rim};
  fillRect(from - kLine, to + kLine, kEdge);
  fillRect(from, to, frame);
  fillRect(from + width, to - width, inside);
}

void drawText(const std::string& text, const PVRTVec2& position, float size) {
  Label label("", size);
  label.text(text);
  label.position(position);
  label.align(Align::center);
  label.draw();
}

Language systemLanguage() {
  struct Name {
    const char* code;
    Language language;
  };
  constexpr Name kNames[] = {
      {"zh", Language::chinese},   {"fr", Language::french},     {"it", Language::italian},
      {"de", Language::german},    {"es", Language::spanish},    {"nl", Language::dutch},
      {"ru", Language::russian},   {"ko", Language::korean},     {"ja", Language::japanese},
      {"hu", Language::hungarian}, {"pt", Language::portuguese}, {"ar", Language::arabic}};
  SDL_Locale* locales = SDL_GetPreferredLocales();
  Language result = Language::english;
  if (locales != nullptr && locales->language != nullptr)
    for (const Name& name : kNames)
      if (std::string_view(locales->language) == name.code) result = name.language;
  SDL_free(locales);
  return result;
}

}  // namespace

void messageBox(const std::string& text, const std::string& title) {
  device().boxes.push_back({text, title});
  device().messages.push_back(text);
}

void toast(const std::string& text) {
  device().toast = text;
  device().toastFrames = kToastFrames;
}

void copyText(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void openLink(const std::string& url) {
  if (!mayOpen(url)) {
    if (!url.empty()) log("this address is not opened");
    return;
  }
  device().links.push_back(url);
  if (!internal::hidden() && url.compare(0, 7, "market:") != 0) SDL_OpenURL(url.c_str());
}

void vibrate(float) {}

Language language() {
  Device& d = device();
  if (!d.language) d.language = internal::hidden() ? Language::english : systemLanguage();
  return *d.language;
}

void setLanguage(Language language) { device().language = language; }

const std::vector<std::string>& shownMessages() { return device().messages; }
const std::vector<std::string>& openedLinks() { return device().links; }

namespace internal {

bool closeNotice() {
  if (device().boxes.empty()) return false;
  device().boxes.pop_front();
  return true;
}

void closeNotices() {
  device().boxes.clear();
  device().toastFrames = 0;
}

void drawNotices() {
  Device& d = device();
  if (d.boxes.empty() && d.toastFrames == 0) return;
  blend(Factor::srcAlpha, Factor::oneMinusSrcAlpha);
  if (!d.boxes.empty()) {
    fillRect({0, 0}, {designWidth, designHeight}, {0, 0, 0, 120});
    fillFramed({268, 200}, {868, 440}, 6, {92, 130, 214, 255}, {43, 55, 104, 255});
    fillFramed({488, 215}, {648, 265}, 3, kEdge, {92, 172, 224, 255});
    drawText(d.boxes.front().title, {568, 410}, 26);
    drawText(d.boxes.front().text, {568, 330}, 22);
    drawText("OK", {568, 240}, 24);
  }
  if (d.toastFrames > 0) {
    --d.toastFrames;
    constexpr float kSize = 20, kLeast = 250, kMargin = 20;
    Label text("", kSize);
    text.text(d.toast);
    const float half = std::max(kLeast, text.extent().x / 2 + kMargin);
    fillRect({568 - half, 40}, {568 + half, 90}, {20, 20, 20, 235});
    drawText(d.toast, {568, 65}, kSize);
  }
}

}  // namespace internal
}  // namespace platform
