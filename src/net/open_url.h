#pragma once

// Opens the game's pages in the device's browser or store.
class CXGameUINetWork {
 public:
  void SetOpenUrl(int link);
};
