/*
 * Turns track and effect numbers into asset names and hands them to the platform's sound calls.
 * Creating the singleton loads the whole set of effects and destroying it unloads them, while a
 * track is loaded when it is asked for. The static entry points look up the instance and return
 * quietly without one. Effects are then held back by the saved sound option, music only by its
 * volume.
 */
#include "app/music.h"

#include <cstdio>

#include "data/file_io.h"
#include "platform/log.h"
#include "platform/sound.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

// Highest index is 103, which is kWaveClick in ButtonWave, so a new button sound needs a higher
// count here to be loaded.
constexpr int kWaves = 104;

std::string WaveName(int index) {
  char name[32];
  // Files count from 1 and %02d is only a minimum width: index 0 gives wave01, index 103 gives
  // wave104.
  std::snprintf(name, sizeof(name), "wave%02d", index + 1);
  return name;
}

}  // namespace

CXMusic::CXMusic() { OnCreate(); }
CXMusic::~CXMusic() { Release(); }

void CXMusic::OnCreate() { InitialWave(); }

void CXMusic::Release() {
  ReleaseWave();
  ReleaseMusic();
}

void CXMusic::OnPlayMusic(int index) {
  CXMusic* music = GetInstPtr();
  if (!music) return;
  music->ReleaseMusic();
  music->SetMusic(index, 1);
}

void CXMusic::OnPlayWave(int index, eXWaveTypeCount kind) {
  CXMusic* music = GetInstPtr();
  if (!music) return;
  if (kind == kWaveThrottled) {
    XBattleState* scene = GetBattleState();
    // A throttled effect that comes too early is dropped, not queued, and so is one without a
    // battle.
    if (!scene || scene->m_iWaveLimit > 0) return;
    ++scene->m_iWaveLimit;  // the object manager clears it
  }
  music->PlayWave(index);
}

void CXMusic::InitVolume() {
  CXMusic* music = GetInstPtr();
  if (!music) return;
  const auto* options = GetSave<CXFileIOOptions>();
  platform::log("CXMusic::InitVolume %d %d \n", options->m_iMusic, options->m_iSound);
  music->SetVolumeMusic(options->m_iMusic ? kMusicVolume : 0.0f);
  music->SetVolumeFx(options->m_iSound ? 1.0f : 0.0f);
}

void CXMusic::InitialWave() {
  for (int i = 0; i < kWaves; ++i) LoadFx(WaveName(i));
}

void CXMusic::ReleaseWave() {
  for (int i = 0; i < kWaves; ++i) ReleaseFx(WaveName(i));
}

void CXMusic::LoadFx(const std::string& name) {
  if (!name.empty()) platform::loadEffect(name + ".ogg");
}

void CXMusic::ReleaseFx(const std::string& name) {
  if (!name.empty()) platform::unloadEffect(name + ".ogg");
}

void CXMusic::SetMusic(int index, int loop) {
  char name[32];
  std::snprintf(name, sizeof(name), "music%02d", index + 1);
  LoadMusic(name);
  PlayMusic(loop);
}

void CXMusic::LoadMusic(const std::string& name) {
  if (name.empty()) return;
  // Kept because PlayMusic names the file again; it is empty until the first load, and PlayMusic
  // then does nothing.
  m_strMusic = name + ".mp3";
  platform::loadMusic(m_strMusic);
}

void CXMusic::PlayMusic(int loop) {
  if (!m_strMusic.empty()) platform::playMusic(m_strMusic, loop != 0);
}

void CXMusic::PlayWave(int index) {
  if (GetSave<CXFileIOOptions>()->m_iSound) platform::playEffect(WaveName(index) + ".ogg");
}

void CXMusic::StopAllWaves() { platform::stopEffects(); }
void CXMusic::ReleaseMusic() { platform::stopMusic(); }

void CXMusic::PauseMusic(int pause) {
  if (pause)
    platform::pauseMusic();
  else
    platform::resumeMusic();
}

void CXMusic::SetVolumeMusic(float volume) { platform::musicVolume(volume); }
void CXMusic::SetVolumeFx(float volume) { platform::effectVolume(volume); }
