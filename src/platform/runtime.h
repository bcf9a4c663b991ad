#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/settings.h"

namespace platform {

class Node;

struct Size {
  int width = 0;
  int height = 0;
};

// The program as the platform sees it.
struct App {
  virtual ~App() = default;
  virtual bool launch() = 0;
  virtual void background() = 0;
  virtual void foreground() = 0;
};

// Window, clock and frame loop. There is one at a time; the free functions of this layer act on it.
//
// One frame: hand-overs from other threads, requests move on, input, their replies, clock, drawing
// of the scene, notices, then the picture is shown and removed nodes are deleted. In the background
// only the first two go on: replies wait for the return.
class Runtime {
 public:
  explicit Runtime(Settings settings);
  ~Runtime();
  Runtime(const Runtime&) = delete;
  Runtime& operator=(const Runtime&) = delete;

  // Why nothing can be drawn; empty when all is well.
  const std::string& error() const;
  // Delivers what was handed over earlier, then launches the app.
  bool launch(App& app);
  // One frame, without waiting; false once the game has ended.
  bool step();
  // Launches the app and runs frames at the game's pace until it ends.
  void run(App& app);

 private:
  struct Impl;
  std::unique_ptr<Impl> m_impl;
};

// The game ends after the running frame.
void end();
bool ended();
// Seconds between frames, from the next frame on.
void frameInterval(double seconds);
double frameInterval();
// The next frame follows at once.
void hurry();
// Size of the frame in pixels; the design size is always 1136 by 640, stretched to fit.
Size frameSize();
// The folder of the running program, with a separator at its end. The build lays the assets there.
std::string programFolder();
// False on a machine where no window can be opened.
bool hasDisplay();
// Replaces the scene.
void setScene(std::unique_ptr<Node> root);
Node* scene();
// The thread that runs the frames
bool isMainThread();
// Runs a task there, before the next frame's input. Any thread may call it, at any time.
void onMainThread(std::function<void()> task);
// What a player does by leaving the app and coming back.
void toBackground();
void toForeground();

inline constexpr float designWidth = 1136.0f;
inline constexpr float designHeight = 640.0f;

}  // namespace platform
