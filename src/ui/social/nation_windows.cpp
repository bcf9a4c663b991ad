#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_game_server.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_singletons.h"
#include "net/network.h"
#include "net/requests.h"
#include "net/upload_datas.h"
#include "platform/log.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/vs_controls.h"
#include "ui/modes/vs_slots.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/window_parts.h"

// The player's nation is a flag of the sheet: two pages of them.

namespace {

constexpr int kSide = 11, kPageSize = kSide * kSide, kPages = 2;
constexpr int kSelectionPage = 11;  // of m_iUIRanking

int GetNation() { return std::clamp(Options().m_iCurrentNation, 0, kNations - 1); }

PVRTVec2 GetFlagPos(int nation) {
  return {267 + 60 * static_cast<float>(nation % kSide),
          85 + 47 * static_cast<float>(nation / kSide % kSide)};
}

XSheetFrame GetFlag(int nation) { return {ui_shop04, nation, 0, GetFlagPos(nation)}; }

// --- Both windows ---

// Touched flags; one in each row at most.
template <class Pick>
void PickFlags(const CXGameUIScene& scene, Pick pick) {
  const int first = scene.m_iUINationPage * kPageSize;
  const int last = std::min(first + kPageSize, kNations);
  for (int nation = first; nation < last; ++nation) {
    if (!IsTapped(GetFlag(nation))) continue;
    pick(nation);
    const VXSPRITE* sheet = XBattleState::GetSheet(ui_shop04);
    platform::log("Select Nation: %d, %d", nation + 1, sheet != nullptr ? sheet->nSprCount : 0);
    CXMusic::OnPlayWave(kWaveBack);
    nation += kSide - 1 - nation % kSide;
  }
}

struct XPageArrow {
  int iButton, iFrame, iStep;
  float x;
};
constexpr XPageArrow kArrows[] = {{kPressNationLeft, 0, kPages - 1, 120},
                                  {kPressNationRight, 1, 1, 1016}};

XSheetFrame GetArrow(const XPageArrow& arrow, int sheet) {
  return {sheet, 22, arrow.iFrame, {arrow.x, 320}, 0.5f};
}

void TurnPages(CXGameUIScene& scene, int sheet) {
  for (const XPageArrow& arrow : kArrows) {
    if (!IsClicked(scene.m_pButtons[arrow.iButton], GetArrow(arrow, sheet))) continue;
    scene.m_iUINationPage = (scene.m_iUINationPage + arrow.iStep) % kPages;
    CXMusic::OnPlayWave(kWaveBack);
  }
}

void DrawFlags(const CXGameUIScene& scene, bool blinks) {
  constexpr int kBlink = 30, kLit = 15;
  const int nation = GetNation(), first = scene.m_iUINationPage * kPageSize;
  if (nation / kPageSize == scene.m_iUINationPage) {
    const XSheetFrame rim{ui_battle20, 73, 0, GetFlagPos(nation) - PVRTVec2{1, 0}, 0.88f, 1};
    DrawSheetFrame(rim);
    XRenderDESC bright;
    bright.m_iRenderMode = 3;
    bright.m_vColor.w = 255;
    if (blinks && scene.m_iCurTick % kBlink < kLit) DrawSheetFrame(rim, bright);
  }
  for (int flag = first; flag < std::min(first + kPageSize, kNations); ++flag)
    DrawSheetFrame(GetFlag(flag));
}

void DrawWindow(const CXGameUIScene& scene, const XSheetFrame& panel, int arrowSheet, bool blinks) {
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame(panel);
  DrawFlags(scene, blinks);
  for (const XPageArrow& arrow : kArrows)
    DrawSheetButton(scene.m_pButtons[arrow.iButton], GetArrow(arrow, arrowSheet));
  DrawSheetButton(scene.m_pButtons[kPressClose], kCornerCross);
}

// --- The change ---

// The opponents and lists of the VS lobby were those of the old nation.
void TakeNation(CXGameUIScene& scene, int nation) {
  const int tab = Options().m_iPVPFriendsTab;
  if ((tab == 0 || tab == 1) && nation != Options().m_iCurrentNation) {
    CloseOpponentLists(scene);
    scene.SetBattleVSmodeMatch();
    scene.SetBattleVSmodeSwitch(1);
    ForgetOpponents();
  }
  Options().m_iCurrentNation = nation;
  StoreSave<CXFileIOOptionsExt>();
  Registry().m_tGamePVPUploadDatas[0].iNation = nation;
}

// --- The selection ---

bool IsSelecting(CXGameUIScene& scene) {
  return scene.m_iUIRanking == kSelectionPage && scene.IsOpenMenuForPause() == 0;
}

// The lobby begins anew, and waits for no request of before.
void RestartShowdown(CXGameUIScene& scene) {
  scene.OnSetGameServerUpload04();
  scene.m_iUIBattleShowdownMode = 1;
  scene.m_iShowdownStepReady = scene.m_iShowdownStepInfo = 0;
  if (CCNetwork* network = GetNetwork())
    for (XGameNetworkValue& request : network->m_XNetworkValue) request.Reset();
  scene.m_iUIRanking = scene.m_iUIRankingBack = 0;
}

// The ranking lists are by nation.
void FetchRankings(int page) {
  constexpr int kFirstPage = 6, kLastPage = 10;
  if (page < kFirstPage || page > kLastPage) return;
  SendNow(kDBRankingVS + 2 * (page - kFirstPage));
}

void Confirm(CXGameUIScene& scene) {
  constexpr int kSavedNation = 9;
  const bool showdown = scene.m_iUIBattleShowdownMode != 0;
  if (showdown) scene.m_iUIRankingBack = kSelectionPage;
  scene.m_iUIRanking = scene.m_iUIRankingBack;
  const auto& server = *CXSystemBasic::GetInstPtr()->m_pXGameServer;
  if (!showdown && Options().m_iCurrentNation == server.m_XSystemGameServer04.iValues[kSavedNation])
    return;
  StoreSave<CXFileIOOptionsExt>();
  scene.ResetSelectRect();
  scene.ReleaseRanking();
  CloseNameBox();
  scene.OnSetUserInfo();
  FetchRankings(scene.m_iUIRankingBack);
  if (showdown) RestartShowdown(scene);
  CXMusic::OnPlayWave(kWaveSelect);
}

}  // namespace

void CXGameUIScene::OnMoveNationChange() {
  if (m_iNationChange == 0 || GetView()->IsNextView() != 0) return;
  if (m_iNationChange++ == 1) m_iUINationPage = GetNation() / kPageSize;
  if (IsWindowClosed(*this, kCornerCross)) {
    m_iNationChange = 0;
    StoreSave<CXFileIOOptionsExt>();
    SendNow(kPostCopy);
    PostScore(static_cast<float>(Registry().m_tGamePVPSavedID[0].uiPVPScore));
    CXMusic::OnPlayWave(kWaveSelect);
    return;
  }
  PickFlags(*this, [this](int nation) { TakeNation(*this, nation); });
  TurnPages(*this, ui_battle06);
}

void CXGameUIScene::OnDrawNationChange() {
  if (m_iNationChange == 0 || GetView()->IsNextView() != 0) return;
  DrawWindow(*this, {ui_battle06, 21, 0, {568, 320}, 1.15f, 1.42f}, ui_battle06, true);
}

void CXGameUIScene::OnMoveUINation() {
  if (!IsSelecting(*this)) return;
  if (IsWindowClosed(*this, kCornerCross)) return Confirm(*this);
  PickFlags(*this, [](int nation) { Options().m_iCurrentNation = nation; });
  TurnPages(*this, ui_battle20);
}

void CXGameUIScene::OnDrawUINation() {
  if (!IsSelecting(*this)) return;
  DrawWindow(*this, {ui_popup01, 8, 0, {568, 315}, 1.5f, 1.65f}, ui_battle20, false);
}
