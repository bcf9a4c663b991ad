#include "data/file_io.h"
#include "data/game_params.h"
#include "data/tokens.h"
#include "net/network.h"
#include "platform/clock.h"
#include "platform/log.h"

namespace {

constexpr std::uint64_t kShortest = 1800;  // seconds that count as time away
constexpr int kUsualLimit = 120;           // x 1000 s

// "20240101 120000"
struct XServerTime {
  explicit XServerTime(const std::string& text) {
    Tokens tokens(text, " \t\n\r\b");
    bRead = !tokens.IsEnd();
    strDate = tokens.Get();
    iDate = tokens.Int();
    strTime = tokens.Get();
    iTime = tokens.Int();
  }
  bool bRead;
  int iDate, iTime;
  std::string strDate, strTime;  // as they came, for the log
};

std::uint64_t GetLongest() {
  const int limit = Params().m_iGameParams[PARAM_TIME_AWAY];
  return 1000 * static_cast<std::uint64_t>(limit > 0 ? limit : kUsualLimit);
}

}  // namespace

// How long the player was away, for the window that pays it. The start moves on only with the
// payment: so short breaks add up, and nothing is lost when the game ends before.
bool CCNetwork::OnDownloadGetCurrentTimer(const std::string& text) {
  const XServerTime server(text);
  if (!server.bRead) return false;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  std::uint64_t& since = GetSave<CXFileIOGameParamsUint64>()->m_ulServerTimeStamp;
  const auto now = static_cast<std::uint64_t>(platform::now());
  if (options.m_iServerDate == 0) options.m_iServerDate = server.iDate;
  if (options.m_iServerTime == 0) options.m_iServerTime = server.iTime;
  if (since == 0) since = now;
  // A clock that was set back makes the longest absence, too.
  const std::uint64_t away = std::min(now - since, GetLongest());
  const bool counts = away >= kShortest && options.m_iLobbyProgress != 0;
  std::uint64_t& granted = Params().m_ulCurrentTime;
  granted = counts ? away : 0;
  platform::log("OnDownloadGetCurrentTimer %s, %s, %s, %llu, %llu, %llu", server.strDate.c_str(),
                server.strTime.c_str(), (server.strDate + server.strTime).c_str(),
                static_cast<unsigned long long>(since), static_cast<unsigned long long>(away),
                static_cast<unsigned long long>(granted));
  if (counts) {
    options.m_iServerDate = server.iDate;
    options.m_iServerTime = server.iTime;
  }
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOGameParamsUint64>();
  return true;
}

bool CCNetwork::OnDownloadGetSetCurrentTimer(const std::string& text) {
  const XServerTime server(text);
  if (!server.bRead) return false;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iServerDate = server.iDate;
  options.m_iServerTime = server.iTime;
  platform::log("OnDownloadGetSetCurrentTimer %s, %s", server.strDate.c_str(),
                server.strTime.c_str());
  StoreSave<CXFileIOOptionsExt>();
  return true;
}

// Nothing keeps the time of the packs' server.
bool CCNetwork::OnDownloadGetGamePackTimer(const std::string& text) {
  return XServerTime(text).bRead;
}
bool CCNetwork::OnDownloadGetSetGamePackTimer(const std::string& text) {
  return XServerTime(text).bRead;
}
