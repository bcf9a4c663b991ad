#pragma once

#include <string>

#include "app/singleton.h"

// Sounds of buttons
enum ButtonWave {
  kWaveSelect = 100,
  kWaveBack = 101,  // closes, turns a page, refuses
  kWaveConfirm = 102,
  kWaveClick = 103,
};

// One looping background track at a time, and the short sound effects.
class CXMusic : public CXSingleton<CXMusic> {
 public:
  enum eXWaveTypeCount {
    kWaveAlways = 0,
    kWaveThrottled = 1,  // units' hits and deaths: at most one every two battle frames
  };

  CXMusic();
  ~CXMusic() override;

  // Tracks and effects are counted from 0. All three do nothing while there is no CXMusic.
  static void OnPlayMusic(int index);
  static void OnPlayWave(int index, eXWaveTypeCount kind = kWaveAlways);
  static void InitVolume();  // sets both volumes as the player's options say

  void OnCreate();
  void Release();
  void InitialWave();
  void ReleaseWave();
  void LoadFx(const std::string& name);
  void ReleaseFx(const std::string& name);
  void SetMusic(int index, int loop);
  void LoadMusic(const std::string& name);
  void PlayMusic(int loop);
  void PlayWave(int index);
  void StopAllWaves();
  void ReleaseMusic();
  void PauseMusic(int pause);  // 1 pauses, 0 resumes
  void SetVolumeMusic(float volume);
  void SetVolumeFx(float volume);

  static constexpr float kMusicVolume = 0.65f;

 private:
  std::string m_strMusic;  // file of the loaded track
};
