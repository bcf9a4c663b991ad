#pragma once

#include <string>

namespace platform {

// One music track and many short effects, from files of the assets folder. Without a sound device,
// and for missing files, there is silence.
void loadMusic(const std::string& file);
void playMusic(const std::string& file, bool loop);  // always from the start
void pauseMusic();
void resumeMusic();
void stopMusic();                // and frees the track
void musicVolume(float volume);  // 0 to 1; at 0 it plays on

void loadEffect(const std::string& file);
void playEffect(const std::string& file);  // the same one twelve times a second at most
void unloadEffect(const std::string& file);
void stopEffects();
void pauseEffects();
void effectVolume(float volume);

// What was started so far, for tests.
int playedEffects();
bool isMusicPaused();

}  // namespace platform
