#include "platform/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <unordered_map>

#include "platform/files.h"
#include "platform/internal.h"
#include "platform/log.h"
#include "platform/runtime.h"

namespace platform {
namespace {

constexpr int kChannels = 32;
constexpr double kApart = 0.08;  // seconds between starts of the same effect

struct Sound {
  bool open = false;
  std::string track;  // file of the loaded track
  std::string trackBytes;
  Mix_Music* music = nullptr;
  std::unordered_map<std::string, Mix_Chunk*> effects;
  std::unordered_map<std::string, double> started;  // when each effect last was
  double now = 0;                                   // seconds of all frames
  int played = 0;
};

Sound& sound() {
  static Sound instance;
  return instance;
}

int driverVolume(float volume) {
  return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME);
}

}  // namespace

void loadMusic(const std::string& file) {
  Sound& s = sound();
  if (!s.open || s.track == file) return;
  stopMusic();
  auto bytes = readAsset(file);
  if (!bytes) return;
  s.trackBytes = std::move(*bytes);
  // From memory: the kind of data is then found by its content, not by the file's name.
  s.music = Mix_LoadMUS_RW(
      SDL_RWFromConstMem(s.trackBytes.data(), static_cast<int>(s.trackBytes.size())), 1);
  if (s.music != nullptr) s.track = file;
}

void playMusic(const std::string& file, bool loop) {
  loadMusic(file);
  if (sound().music != nullptr && sound().track == file)
    Mix_PlayMusic(sound().music, loop ? -1 : 0);
}

void pauseMusic() {
  if (sound().open) Mix_PauseMusic();
}

void resumeMusic() {
  if (sound().open) Mix_ResumeMusic();
}

void stopMusic() {
  Sound& s = sound();
  if (s.music != nullptr) {
    Mix_HaltMusic();
    Mix_FreeMusic(s.music);
  }
  s.music = nullptr;
  s.track.clear();
  s.trackBytes.clear();
}

void musicVolume(float volume) {
  if (sound().open) Mix_VolumeMusic(driverVolume(volume));
}

void loadEffect(const std::string& file) {
  Sound& s = sound();
  if (!s.open || s.effects.count(file) != 0) return;
  Mix_Chunk*& effect = s.effects[file];
  const auto bytes = readAsset(file);
  if (!bytes) return;
  // Closed here: the library forgets to for data that it doesn't know.
  SDL_RWops* source = SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size()));
  effect = Mix_LoadWAV_RW(source, 0);
  if (source != nullptr) SDL_RWclose(source);
  // The library keeps the room in which it converted the sound: several times what that takes.
  if (effect != nullptr && effect->allocated != 0)
    if (void* fitting = SDL_realloc(effect->abuf, std::max<Uint32>(effect->alen, 1)))
      effect->abuf = static_cast<Uint8*>(fitting);
}

void playEffect(const std::string& file) {
  Sound& s = sound();
  if (!s.open) return;
  loadEffect(file);
  if (Mix_Chunk* effect = s.effects[file]) {
    // The same sound twice at once is only a louder one, up to distortion; right after it, a buzz.
    const auto [last, first] = s.started.try_emplace(file, s.now);
    if (!first && s.now - last->second < kApart) return;
    last->second = s.now;
    ++s.played;
    Mix_PlayChannel(-1, effect, 0);
  }
}

void unloadEffect(const std::string& file) {
  Sound& s = sound();
  const auto known = s.effects.find(file);
  if (known == s.effects.end()) return;
  if (known->second != nullptr) Mix_FreeChunk(known->second);
  s.effects.erase(known);
}

void stopEffects() {
  if (sound().open) Mix_HaltChannel(-1);
}

void pauseEffects() {
  if (sound().open) Mix_Pause(-1);
}

void effectVolume(float volume) {
  if (sound().open) Mix_Volume(-1, driverVolume(volume));
}

int playedEffects() { return sound().played; }
bool isMusicPaused() { return sound().open && Mix_PausedMusic() != 0; }

namespace internal {

void beginSounds() { sound().now += frameInterval(); }

void openSound() {
  Sound& s = sound();
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
      Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
    log("no sound: %s", SDL_GetError());
    return;
  }
  Mix_Init(MIX_INIT_OGG | MIX_INIT_MP3);
  Mix_AllocateChannels(kChannels);
  s.open = true;
}

void closeSound() {
  Sound& s = sound();
  if (!s.open) return;
  stopMusic();
  Mix_HaltChannel(-1);
  for (auto& [file, effect] : s.effects)
    if (effect != nullptr) Mix_FreeChunk(effect);
  s = {};
  Mix_CloseAudio();
  Mix_Quit();
}

}  // namespace internal
}  // namespace platform
