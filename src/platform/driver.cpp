#include "platform/driver.h"

#include <algorithm>
#include <istream>
#include <ostream>
#include <sstream>
#include <string>
#include <vector>

#include "platform/clock.h"
#include "platform/input.h"
#include "platform/picture.h"
#include "platform/runtime.h"

namespace platform {
namespace {

// The fingers that the driver holds down.
class Hand {
 public:
  void put(const PVRTVec2& at) {
    m_fingers.push_back({++m_count, at});
    press(at.x, at.y, m_count);
  }
  bool pull(const PVRTVec2& to) {
    if (m_fingers.empty()) return false;
    Finger& finger = *nearest(to);
    finger.at = to;
    drag(to.x, to.y, finger.number);
    return true;
  }
  bool lift(const PVRTVec2& at) {
    if (m_fingers.empty()) return false;
    const auto finger = nearest(at);
    release(at.x, at.y, finger->number);
    m_fingers.erase(finger);
    return true;
  }

 private:
  struct Finger {
    int number;
    PVRTVec2 at;
  };
  std::vector<Finger>::iterator nearest(const PVRTVec2& place) {
    const auto distance = [&](const Finger& finger) {
      const PVRTVec2 way = finger.at - place;
      return way.x * way.x + way.y * way.y;
    };
    return std::min_element(
        m_fingers.begin(), m_fingers.end(),
        [&](const Finger& a, const Finger& b) { return distance(a) < distance(b); });
  }

  std::vector<Finger> m_fingers;
  int m_count = 0;
};

class Driver {
 public:
  explicit Driver(Runtime& runtime) : m_runtime(runtime) {}

  // The answer to one command.
  std::string obey(const std::string& line) {
    std::istringstream words(line);
    std::string command;
    words >> command;
    if (command == "press" || command == "move" || command == "release" || command == "tap")
      return touch(command, words);
    if (command == "back") return back(), "ok";
    if (command == "enter") return enter(), "ok";
    if (command == "type" || command == "picture") {
      std::string rest;
      std::getline(words >> std::ws, rest);
      if (command == "type") return type(rest), "ok";
      return writePicture(rest, readFrame()) ? "ok" : "error: " + rest + " was not written";
    }
    int64_t number = 0;
    if (!(words >> number) || number < 0) return "error: unknown or incomplete: " + line;
    if (command == "step") return step(number);
    if (command == "seed") return seedRandom(static_cast<uint32_t>(number)), "ok";
    if (command == "seconds") return addSeconds(number), "ok";
    return "error: unknown: " + line;
  }

 private:
  std::string step(int64_t frames) {
    while (frames-- > 0 && !ended()) {
      m_runtime.step();
      ++m_frames;
    }
    return (ended() ? "ended at frame " : "frame ") + std::to_string(m_frames);
  }

  std::string touch(const std::string& command, std::istream& words) {
    PVRTVec2 at{};
    if (!(words >> at.x >> at.y)) return "error: " + command + " needs X and Y";
    if (command == "tap") return tap(at.x, at.y), "ok";
    if (command == "press") return m_hand.put(at), "ok";
    const bool held = command == "move" ? m_hand.pull(at) : m_hand.lift(at);
    return held ? "ok" : "error: no finger is down";
  }

  Runtime& m_runtime;
  Hand m_hand;
  int64_t m_frames = 0;
};

}  // namespace

void drive(Runtime& runtime, App& app, std::istream& commands, std::ostream& answers) {
  if (!runtime.launch(app)) {
    answers << "error: the game did not start" << std::endl;
    return;
  }
  Driver driver(runtime);
  std::string line;
  while (!ended() && std::getline(commands, line)) {
    if (line == "quit") {
      answers << "ok" << std::endl;
      return;
    }
    if (!line.empty()) answers << driver.obey(line) << std::endl;
  }
}

}  // namespace platform
