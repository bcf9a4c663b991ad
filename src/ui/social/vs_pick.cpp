#include "ui/social/vs_pick.h"

#include <memory>

#include "app/music.h"
#include "data/game_singletons.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "ui/battle/scene.h"
#include "ui/modes/vs_slots.h"
#include "ui/social/player_rows.h"

namespace {

bool IsPicked(const CXGameUIScene& scene, const CXGameUIGameServer& player) {
  const CXGameUIGameServer* pick = scene.m_pPVPFriendsPick.get();
  return pick != nullptr && IsSamePlayer(pick->m_strUserID, player.m_strUserID);
}

}  // namespace

int FindSeat(const std::string& code) {
  for (int seat = 1; seat < kVSSlots; ++seat)
    if (!code.empty() && IsSamePlayer(Registry().m_tGamePVPUploadDatas[seat].strUserID, code))
      return seat;
  return 0;
}

int FindShownSeat(const std::string& code) {
  const int seat = FindSeat(code);
  return seat <= GetLastSlot() ? seat : 0;
}

bool IsTaken(const CXGameUIScene& scene, const CXGameUIGameServer& player) {
  return IsPicked(scene, player) || FindShownSeat(player.m_strUserID) != 0;
}

bool IsOutOfChoice(const CXGameUIScene& scene, const CXGameUIGameServer& player) {
  return scene.m_pPVPFriendsPick != nullptr ? !IsPicked(scene, player)
                                            : FindShownSeat(player.m_strUserID) != 0;
}

bool IsChosen(const CXGameUIScene& scene, const CXGameUIGameServer& player) {
  return scene.m_pPVPFriendsPick != nullptr
             ? IsPicked(scene, player)
             : FindShownSeat(player.m_strUserID) == scene.m_iPVPFriendsSlot;
}

void PressPick(CXGameUIScene& scene, const CXGameUIGameServer& player) {
  const int seat = FindShownSeat(player.m_strUserID);
  const bool letGo = seat == 0 && IsPicked(scene, player);
  const bool picks = seat == 0 && !letGo;
  CXMusic::OnPlayWave(picks ? kWaveSelect : kWaveBack);
  scene.m_pPVPFriendsPick = picks ? std::make_unique<CXGameUIGameServer>(player) : nullptr;
  if (letGo) return;
  const int place = picks ? scene.m_iPVPFriendsSlot : seat;
  scene.SetBattleVSmodeMatch();
  if (const int hidden = FindSeat(player.m_strUserID); picks && hidden != 0)
    scene.SetBattleVSmodeEach(hidden, -1);  // nobody sits twice in a larger match
  scene.SetBattleVSmodeEach(place, kOpponentListing + place);
}

void EmptySeat(CXGameUIScene& scene, int seat) {
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeEach(seat, -1);
}
