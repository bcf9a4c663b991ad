#include <cstdint>
#include <memory>
#include <string>

#include "fuzzed_game.h"
#include "net/cloud_save.h"
#include "net/network.h"
#include "net/request_table.h"
#include "net/upload.h"

static std::string WriteSaves() { return CCNetwork::SetGameUploadDatas({}); }

static void ReadPlayer(const std::string& text) {
  static const auto player = std::make_unique<XGameUploadDatas>();
  *player = {};
  CCNetwork::SetUserIDGamePVP(text, *player);
}

static void ReadGifts(const std::string& text) {
  XReply gift;
  gift.strText = text;
  gift.iID = 15;
  GetNetwork()->OnDownloadGameGiftServer(gift);
  gift.iID = 16;
  GetNetwork()->OnDownloadGameGiftPVP(gift);
}

// A refused text changes nothing; one that was taken gives the next device the same progress.
static void Restore(const std::string& text) {
  const std::string before = WriteSaves();
  const bool refused = RestoreProgress(text) == XRestored::kRefused;
  const std::string after = WriteSaves();
  if (refused && after != before) __builtin_trap();
  if (RestoreProgress(after) == XRestored::kRefused || WriteSaves() != after) __builtin_trap();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  RunningGame& game = GetFuzzedGame();
  const std::string text(reinterpret_cast<const char*>(data), size);
  ReadPlayer(text);
  ReadGifts(text);
  Restore(text);
  game.steps(1);
  return 0;
}
