// The ranking of the game's database, with the player's own row in a panel below it.

#include <algorithm>
#include <string>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "net/opponent_record.h"
#include "net/requests.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/social/player_rows.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

using Scene = CXGameUIScene;
using Player = CXGameUIGameServer;

constexpr int kStages = 0;  // place in the scene's lists
constexpr PVRTVec4 kArea{227, 80, 680, 440};
constexpr PVRTVec2 kFirstRow{238, 135}, kOwnPanel{238, 540};
constexpr float kPitch = 75, kMargin = 100, kCentreX = 568;
constexpr float kPlaceX = 60, kFlagX = 125, kLeaderX = 190, kNameX = 290, kScoreX = 580;
constexpr int kMedals = 3;

// Where the player himself stands
struct Own {
  const Player* pPlayer = nullptr;
  int iRow = 0;
  int iTopRow = 0;  // the same, if he is among the first 200
};

void Write(int font, const std::string& text, const PVRTVec2& pos, float size, TextHAlignment align,
           const PVRTVec3& tint = {1, 1, 1}) {
  CXRender2D::DrawString(font, text, pos, size, tint, align, TextVAlignment::center);
}

// Here `m_iRank` counts from 0. In one order of the list the rows count instead.
int GetNumber(const Player& player, int row, const Own& own) {
  if (GetSave<CXFileIOOptionsExt>()->m_iShowdownListMode == 0) return player.m_iRank + 1;
  if (own.pPlayer != &player) return row + 1;
  return own.iTopRow != 0 ? own.iTopRow + 1 : player.m_iRank + 1;
}

float GetNumberSize(int number) { return number > 9998 ? 30 : number > 998 ? 33 : 40; }

// The first three have medals, the others a number. `place` counts from 0.
void DrawPlace(const Player& player, int place, int number, const Own& own, const PVRTVec2& pos) {
  const bool unknown = player.m_iRank == 0 && own.iRow != 0;
  DrawSheetFrame({ui_battle04, 7, unknown ? kMedals : std::min(place, kMedals), pos, 0.7f});
  const std::string text = unknown ? "???" : place < kMedals ? "" : CXSystemFiles::GetComma(number);
  Write(ID_FONT_REGULAR, text, pos, GetNumberSize(number), TextHAlignment::center);
}

void DrawPlayer(Scene& scene, const Player& player, const PVRTVec2& pos, const PVRTVec4& area) {
  const PVRTVec2 leader = pos + PVRTVec2{kLeaderX, 0};
  DrawFlag(player.m_iNation, pos + PVRTVec2{kFlagX, 0}, {1, 1});
  DrawLeader(scene, player, leader, area);
  Write(ID_FONT_REGULAR, CXSystemFiles::GetComma(player.m_iBestLevel + 1),
        leader + PVRTVec2{32, -18}, 33, TextHAlignment::left);
}

void DrawRow(Scene& scene, const Player& player, int row, const Own& own) {
  const PVRTVec3& scroll = scene.m_pvListScroll[1];
  const PVRTVec2 pos{kFirstRow.x + scroll.x,
                     kFirstRow.y + kPitch * static_cast<float>(row) + scroll.y};
  if (pos.y < kArea.y - kMargin || pos.y > kArea.y + kArea.w + kMargin) return;
  const int number = GetNumber(player, row, own);
  DrawSheetFrame({ui_battle04, 8, std::min(row, kMedals), {kCentreX, pos.y}, 0.65f});
  DrawPlace(player, row, number, own, pos + PVRTVec2{kPlaceX, 0});
  DrawPlayer(scene, player, pos, kArea);
  Write(ID_FONT_REGULAR_NO_OUTLINE, player.m_strNickName, pos + PVRTVec2{kNameX, 0}, 33,
        TextHAlignment::left, own.pPlayer == &player ? g_vColorYellow : g_vColorWhite);
  Write(ID_FONT_REGULAR, CXSystemFiles::GetComma(GetWholeScore(player.m_fScore)),
        pos + PVRTVec2{kScoreX, 0}, GetNumberSize(number), TextHAlignment::right);
}

// Whoever stands there twice in a row has one.
Own DrawRows(Scene& scene) {
  constexpr int kTop = 200;
  const std::string code = GetSave<CXFileIODeviceID>()->m_szGameID;
  Own own;
  const Player* last = nullptr;
  int row = 0;
  CXSurface::OnBeginClip(kArea);
  for (const auto& player : scene.m_plRanking[kStages]) {
    const std::string& id = player->m_strUserID;
    if (last != nullptr && !id.empty() && id == last->m_strUserID) continue;
    last = player.get();
    if (IsSamePlayer(id, code)) {
      own.pPlayer = last;
      own.iRow = row;
      if (player->m_iRank < kTop) own.iTopRow = row;
    }
    DrawRow(scene, *player, row++, own);
  }
  CXSurface::OnEndClip(kArea);
  scene.m_iRankingCount[kStages] = row;
  return own;
}

void DrawOwnPlayer(Scene& scene, const Own& own) {
  constexpr XSheetFrame kLeft{ui_battle20, 73, 0, {363, 540}, 0.9f, 1},
      kRight{ui_battle20, 73, 1, {585, 540}, 0.7f, 1};
  constexpr PVRTVec4 kScreen{0, 0, 1136, 640};
  const Player& player = *own.pPlayer;
  const bool lit = scene.m_iCurTick % 30 < 20;
  const int number = GetNumber(player, own.iRow, own);
  DrawPlace(player, player.m_iRank, number, own, kOwnPanel + PVRTVec2{kPlaceX, 0});
  if (lit) DrawSheetFrame(kLeft);
  DrawPlayer(scene, player, kOwnPanel, kScreen);
  if (lit) DrawSheetFrame(kRight);
  Write(ID_FONT_REGULAR, player.m_strNickName, kOwnPanel + PVRTVec2{kNameX, 0}, 33,
        TextHAlignment::left, lit ? g_vColorYellow : g_vColorWhite);
  Write(ID_FONT_REGULAR, CXSystemFiles::GetComma(GetWholeScore(player.m_fScore)),
        kOwnPanel + PVRTVec2{kScoreX, 0}, GetNumberSize(number), TextHAlignment::right);
  if (IsNameBoxOpen() && !IsNameEntered()) DrawSheetFrame(kRight);
}

void DrawPanelButton(const Scene& scene, bool loading) {
  DrawSheetButton(scene.m_pButtons[kPressOwnRank], {ui_battle20, 5, 0, {855, 540}, 0.45f},
                  Shaded(loading ? 0.5f : 1));
}

}  // namespace

void CXGameUIScene::OnDrawUIRanking() {
  constexpr int kPages[] = {5, 11};
  if (std::find(std::begin(kPages), std::end(kPages), m_iUIRanking) == std::end(kPages)) return;
  const bool loading = IsBusy(kDBGetUserNickname) || m_plRanking[kStages].empty();
  const Own own = DrawRows(*this);
  DrawSheetFrame({ui_battle04, 9, 0, {kCentreX, kOwnPanel.y}, 0.75f});
  if (loading || own.pPlayer == nullptr)
    Write(ID_FONT_REGULAR, GetLoadingText(m_iCurTick), {510, kOwnPanel.y}, 40,
          TextHAlignment::left);
  else
    DrawOwnPlayer(*this, own);
  DrawPanelButton(*this, loading);
  if (loading)
    Write(ID_FONT_REGULAR, GetLoadingText(m_iCurTick), {455, 320}, 60, TextHAlignment::left);
}
