#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

namespace platform {

// How purchases are answered. `practice` grants every purchase at once; the desktop program sets
// it, an app with a real store never does.
enum class Store { closed, practice };

// Everything that main or a test decides before the game starts.
struct Settings {
  std::string assets;               // folder of pictures, tables, sounds, fonts; empty: the build's
  std::string saves;                // writable folder
  std::string server;               // base address; empty: nobody is contacted
  std::string replies = "server";   // folder of local replies below `assets`, used without a server
  std::string errorPageMarker;      // empty: replies are not searched for one
  int requestMilliseconds = 60000;  // a request that takes longer has failed
  std::string supportMail;
  std::array<std::string, 9> links;         // pages the game can open; empty: nothing opens
  std::array<std::string, 9> leaderboards;  // identifiers of the games service
  Store store = Store::closed;
  int width = 1136;  // 0: nothing is drawn, pictures only have a size
  int height = 640;
  bool hidden = false;               // neither display nor sound device
  std::optional<int64_t> startTime;  // set: the clock moves only with the frames
};

// Reads lines "name = value" into the settings; unknown names are told to the log.
void readSettings(const std::string& file, Settings& settings);

// The settings of the running game; defaults while there is none.
const Settings& settings();

}  // namespace platform
