#include "ui/social/player_rows.h"

#include <strings.h>

#include <algorithm>
#include <set>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/unit_families.h"
#include "net/network.h"
#include "net/opponent_record.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/widgets/list_scroll.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

namespace {

constexpr XListRules kList{{200, 128}, {736, 512}, 5, 7, 75, 300};
constexpr PVRTVec4 kListArea{kList.vPos.x, kList.vPos.y, kList.vSize.x, kList.vSize.y};
constexpr PVRTVec2 kCentre{568, 320}, kFirstRow{568, 170};
constexpr int kFitting = 7;  // rows that need no scrolling

// The scene's marks for all these lists: the wait for a player ends at `kSettled`.
constexpr int kWaitMark = 0, kTouchMark = 1, kSettled = 5;

// Gives everybody his place, and 0 to those who are left out. Answers how many are shown.
int NumberPlayers(CXGameUIScene& scene, const XPlayerWindow& window) {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  constexpr auto isBefore = [](const char* code, const char* other) {
    return strcasecmp(code, other) < 0;
  };
  std::set<const char*, decltype(isBefore)> codes;  // a friend is fetched twice
  int count = 0;
  for (const auto& player : scene.m_plRanking[window.eList]) {
    const std::string& code = player->m_strUserID;
    const bool foreign = window.eList != kFriends && options.m_iPVPFriendsTab == 1 &&
                         player->m_iNation != options.m_iCurrentNation;
    const bool isShown = !code.empty() && !foreign && codes.insert(code.c_str()).second;
    player->m_iRank = isShown ? ++count : 0;
  }
  return count;
}

bool IsInView(const PVRTVec2& pos) {
  constexpr float kMargin = 100;  // rows are high
  return pos.y >= kList.vPos.y - kMargin && pos.y <= kList.vPos.y + kList.vSize.y + kMargin;
}

// Those who are still on their way come, but nothing waits for them any more.
void ForgetDownloads(const XPlayerWindow& window) {
  CCNetwork* network = GetNetwork();
  if (network != nullptr && window.iDownloads >= 0) network->EraseContestsType(window.iDownloads);
}

}  // namespace

uint64_t GetWholeScore(float score) {
  constexpr float kMost = 1e18f;
  return static_cast<uint64_t>(std::clamp(score, 0.0f, kMost));
}

// --- The server ---

bool IsBusy(int request) {
  const CCNetwork* network = GetNetwork();
  return network != nullptr && network->m_XNetworkValue[request].m_iBusy != 0;
}

bool IsFetching(const XPlayerWindow& window) {
  return std::any_of(std::begin(window.iRequests), std::end(window.iRequests), IsBusy) ||
         IsDownloading(window);
}

bool IsDownloading(const XPlayerWindow& window) {
  const CCNetwork* network = GetNetwork();
  return network != nullptr && window.iDownloads >= 0 &&
         !network->m_vecContentsType[window.iDownloads].empty();
}

void StopFetching(const XPlayerWindow& window) {
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return;
  for (const int request : window.iRequests) network->m_XNetworkValue[request].Reset();
  ForgetDownloads(window);
}

// --- Rows ---

std::vector<XPlayerRow> GetPlayerRows(CXGameUIScene& scene, const XPlayerWindow& window) {
  const std::string own = GetSave<CXFileIODeviceID>()->m_szGameID;
  const PVRTVec3& scroll = scene.m_pvListScroll[window.iScroll];
  std::vector<XPlayerRow> rows;
  NumberPlayers(scene, window);
  for (const auto& player : scene.m_plRanking[window.eList]) {
    if (player->m_iRank == 0) continue;
    const PVRTVec2 pos{
        kFirstRow.x + scroll.x,
        kFirstRow.y + scroll.y + kList.fPitch * static_cast<float>(player->m_iRank - 1)};
    if (IsInView(pos)) rows.push_back({*player, pos, IsSamePlayer(player->m_strUserID, own)});
  }
  return rows;
}

const CXGameUIGameServer* FindOwnPlace(CXGameUIScene& scene, const XPlayerWindow& window) {
  const std::string own = GetSave<CXFileIODeviceID>()->m_szGameID;
  NumberPlayers(scene, window);
  for (const auto& player : scene.m_plRanking[window.eList])
    if (player->m_iRank != 0 && IsSamePlayer(player->m_strUserID, own)) return player.get();
  return nullptr;
}

// A list that fits the screen stands still, wherever a longer one was left before.
void ScrollPlayers(CXGameUIScene& scene, const XPlayerWindow& window) {
  PVRTVec3 &scroll = scene.m_pvListScroll[window.iScroll],
           &motion = scene.m_pvListMotion[window.iScroll];
  const int rows = NumberPlayers(scene, window);
  if (rows <= kFitting) {
    scroll = motion = {0, 0, 0};
    return;
  }
  const XListScroll list{scroll, motion, scene.m_piListHold[kTouchMark]};
  const bool dragged = DragList(*GetMouse(), kList, list);
  RestList(kList, list, rows);
  if (!dragged) return;
  StopAwaiting(scene);
  ForgetDownloads(window);
}

void AwaitPlayer(CXGameUIScene& scene) { scene.m_piListHold[kWaitMark] = 0; }
void StopAwaiting(CXGameUIScene& scene) { scene.m_piListHold[kWaitMark] = kSettled; }

void ShowAwaited(CXGameUIScene& scene, const XPlayerWindow& window,
                 const CXGameUIGameServer* player) {
  constexpr int kAbove = 3;  // rows that stay in view above his
  if (player == nullptr || scene.m_piListHold[kWaitMark] >= kSettled) return;
  scene.m_pvListScroll[window.iScroll].y =
      -kList.fPitch * static_cast<float>(std::max(player->m_iRank - 1 - kAbove, 0));
  StopAwaiting(scene);
}

bool IsRowReachable(const CXGameUIScene& scene, const XPlayerWindow& window, const PVRTVec2& pos) {
  return pos.y >= kList.vPos.y && pos.y <= kList.vPos.y + kList.vSize.y &&
         scene.m_pvListScroll[window.iScroll].z == 0 && GetBattleUI()->m_vecPopUp.empty();
}

bool IsRowTapped(const CXGameUIScene& scene, const XPlayerWindow& window,
                 const XSheetFrame& button) {
  return IsRowReachable(scene, window, button.vPos) && IsReleased(button);
}

// --- Drawing ---

XSheetFrame GetListTab(const PVRTVec2& pos) { return {ui_shop14, 0, 7, pos, 0.6f}; }

void WriteInList(const std::string& text, const PVRTVec2& pos, float size, TextHAlignment align,
                 float light) {
  CXRender2D::DrawString(ID_FONT_REGULAR, text, pos, size, {light, light, light}, align,
                         TextVAlignment::center);
}

void DrawListFrame(const CXGameUIScene& scene, const std::string& title) {
  DrawSheetFrame({ui_shop14, 0, 0, kCentre, 1.03f});
  DrawSheetButton(scene.m_pButtons[kPressClose], kBackButton);
  WriteInList(title, {85, 40}, 55, TextHAlignment::left);
  DrawSheetFrame({ui_battle04, 52, 0, {kCentre.x, kListTab.y}});
}

void DrawListTab(const PVRTVec2& pos, const std::string& label) {
  constexpr int kLong = 10;
  const bool isLong = CXSystemFiles::GetConvertStringLength(label) > kLong;
  DrawSheetFrame(GetListTab(pos));
  WriteInList(label, pos, isLong ? 35 * 0.9f : 35);
}

void DrawListTabMarker(const PVRTVec2& pos) {
  DrawSheetFrame({ui_shop14, 6, 5, {pos.x, pos.y + 23}, 0.8f});
}

void DrawListLoading(float cover) {
  CXRender2D::DrawRectFull({0, 0, 0, cover});
  WriteInList("Loading", kCentre, 40);
}

void BeginRows() { CXSurface::OnBeginClip(kListArea); }
void EndRows() { CXSurface::OnEndClip({1, 1, 1, 1}); }

void DrawPlayerRow(CXGameUIScene& scene, const XPlayerRow& row, const XRowLook& look) {
  const CXGameUIGameServer& player = row.player;
  const float light = look.bGrey ? kGreyText : 1;
  const int pair = (player.m_iRank - 1) / 2 % 2;
  DrawSheetFrame({ui_battle04, 53, look.bLit ? 1 : 0, row.vPos},
                 Shaded(look.bGreyPlate ? kGreyText : 1));
  DrawSheetFrame({ui_battle04, 53, 2 + pair, row.vPos});
  DrawFlag(player.m_iNation, row.vPos + PVRTVec2{-205, 0}, {0.6f, 0.75f},
           Shaded(look.bGrey ? kGreyText : 1));
  DrawLeader(scene, player, row.vPos + PVRTVec2{-272, 0}, kListArea, look.bGrey);
  WriteInList(CXSystemFiles::GetComma(player.m_iBestLevel + 1), row.vPos + PVRTVec2{-238, -22}, 25,
              TextHAlignment::right, light);
  WriteInList(player.m_strNickName, row.vPos + PVRTVec2{-175, 0}, 33, TextHAlignment::left, light);
}

void DrawMedal(const XPlayerRow& row) {
  constexpr int kMedals = 3;
  const int place = row.player.m_iRank;
  if (place <= kMedals)
    DrawSheetFrame({ui_battle04, 51, place - 1, row.vPos + PVRTVec2{-326, 3}});
  else
    WriteInList(CXSystemFiles::GetComma(place), row.vPos + PVRTVec2{-326, 0}, 45);
}

void DrawPlace(const XPlayerRow& row) {
  const PVRTVec2 pos = row.vPos + PVRTVec2{-326, 3};
  DrawSheetFrame({ui_battle04, 51, 0, pos});
  WriteInList(CXSystemFiles::GetComma(row.player.m_iRank), pos, 45);
}

// Nations come from other players. Without the sheet there is no last one to hold them to.
void DrawFlag(int nation, const PVRTVec2& pos, const PVRTVec2& scale, const XRenderDESC& desc) {
  const VXSPRITE* flags = CXGameUIScene::GetSheet(ui_shop04);
  if (flags == nullptr || flags->nSprCount == 0) return;
  DrawSheetFrame({ui_shop04, std::clamp(nation, 0, flags->nSprCount - 1), 0, pos, scale.x, scale.y},
                 desc);
}

void DrawLeader(CXGameUIScene& scene, const CXGameUIGameServer& player, const PVRTVec2& pos,
                const PVRTVec4& list, bool grey) {
  constexpr float kSize = 60, kGreyIcon = 0.9f;
  const float top = std::max(pos.y - kSize / 2, list.y);
  const float bottom = std::min(pos.y + kSize / 2, list.y + list.w);
  if (bottom <= top) return;
  XUnitIcon icon;
  icon.iFamily = std::clamp<int>(player.m_iFamily, kHeroes, kDevils);
  icon.iUnit = std::clamp(player.m_iBestUnit, 0, kUnitFamilies[icon.iFamily].iCount - 1);
  icon.iTick = scene.m_iCurTick;
  icon.bKeepColour = true;
  icon.vClip = {pos.x - kSize / 2, top, kSize, bottom - top};
  XRenderDESC desc = Shaded(grey ? kGreyIcon : 1);
  desc.iCurMotion = 1;
  if (icon.iFamily == kHeroes)
    scene.GetPVPCostumeList(desc, icon.iUnit, player.m_iBestCostume, icon.pSprite);
  const XIconPlace place = GetCardPlace(icon.iFamily, icon.iUnit);
  const float size = place.fScale * (icon.pSprite == nullptr ? TakeLobbySheet(icon, desc) : 1);
  DrawUnitIcon(icon, {pos.x + place.vOffset.x, pos.y + place.vOffset.y, 0}, {size, size, size},
               desc);
  CXSurface::OnBeginClip(list);  // the icon's window has ended it
}
