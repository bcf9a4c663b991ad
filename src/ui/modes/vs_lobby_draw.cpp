#include <cstdint>
#include <iterator>
#include <string>

#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "render/render_desc.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/lobby_painter.h"
#include "ui/modes/match_lobby.h"
#include "ui/modes/vs_slots.h"
#include "ui/shop/shop.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/sheet_button.h"

namespace {

using Scene = CXGameUIScene;
using Painter = XLobbyPainter;

constexpr PVRTVec2 kCentre = Painter::kCentre;

void DrawBackground(const Scene& scene) {
  constexpr float kCover = 1.03f;
  DrawSheetFrame({ui_shop14, 0, 0, kCentre, kCover});
  DrawSheetFrame(GetLobbyFrame(scene, 0, 0, kCentre, kCover));
  for (int side = 0; side < 2; ++side)
    DrawSheetFrame({ui_battle09, 0, 0, {side == 0 ? 260.0f : 876.0f, kCentre.y}});
}

// --- Players ---

void DrawGuideArrow(const Scene& scene, const PVRTVec2& pos) {
  constexpr int kArrow = 35;
  constexpr float kSize = 0.6f;  // the title stands right above
  XRenderDESC desc;
  desc.iCurMotion = kArrow;
  desc.iAniCurFrame = GetLoopFrame(ui_battle04, kArrow, scene.m_iCurTick);
  desc.m_iFlip = 1;
  CXRender2D::DrawSpriteSDF(Scene::GetSheet(ui_battle04), {pos.x, pos.y, 0}, {0, 0, 180},
                            {kSize, kSize, 1}, &desc);
}

void DrawNationGuide(const Painter& painter, const Scene& scene) {
  constexpr int kGlow = 240;
  DrawSheetFrame({ui_shop04, kGlow, 0, kOwnFlag, 0.6f});
  if (painter.IsBlinkOn()) {
    XRenderDESC desc;
    desc.m_iRenderMode = 3;
    DrawSheetFrame({ui_shop04, kGlow, 0, kOwnFlag, 0.66f}, desc);
  }
  DrawGuideArrow(scene, {kOwnFlag.x, 100});
}

// What the player wants this side to be
void DrawFamilyButton(const Painter& painter, const Scene& scene, int side) {
  constexpr int kUnderline = 7;
  const PVRTVec2 pos = painter.GetFamilyPos(side);
  painter.WriteFamily(side, GetSlotFamily(side));
  DrawSheetFrame(GetLobbyFrame(scene, 4, 0, pos + PVRTVec2{30, 0}, 0.4f));
  DrawSheetFrame({ui_shop14, 0, kUnderline, pos, 0.6f});
}

void DrawFriendsButton(const Painter& painter, const Scene& scene, int side) {
  const PVRTVec2 pos = painter.GetFriendsPos(side);
  const bool hinted = Options().m_iPVPGuideStep == kGuideFriends;
  DrawSheetFrame(GetLobbyFrame(scene, 3, 2, pos, 0.7f * (hinted ? painter.GetBlinkScale() : 1)));
  if (hinted && !IsNameBoxOpen()) DrawGuideArrow(scene, {pos.x, 100});
  const std::uint64_t rank = scene.m_XBattleSideInfo[side].uRankValue;
  if (rank != 0) Painter::Write(ID_FONT_BOLD, CXSystemFiles::GetComma(rank), {pos.x, 146}, 30);
}

void DrawPlayers(Painter& painter, const Scene& scene, bool present) {
  painter.DrawOwnPlate();
  if (Options().m_iPVPGuideStep == kGuideNation) DrawNationGuide(painter, scene);
  if (Options().m_iPVPGuideStep == kGuideName) DrawGuideArrow(scene, {200, 98});
  painter.DrawOpponentPlate(present);
  for (int side = 0; side < 2; ++side) DrawFriendsButton(painter, scene, side);
  DrawFamilyButton(painter, scene, 1);
  for (int side = 2; side < 2 + painter.GetMemberCount(); ++side) {
    painter.DrawMemberPlate(side);
    DrawFamilyButton(painter, scene, side);
  }
}

// --- Below the armies ---

void DrawBattlefield() {
  constexpr const char* kLengths[] = {"10,800m", "8,100m", "5,400m", "3,300m", "1,200m", "? ? ?"};
  const int field = Options().m_iVSBattleField;
  if (field < 0 || field >= static_cast<int>(std::size(kLengths))) return;
  Painter::Write(ID_FONT_REGULAR, GameText(kTextDistances, field), {800, 558}, 40);
  Painter::Write(ID_FONT_BOLD, kLengths[field], {800, 587}, 33);
}

// The reward flickers while opponents are fetched and the match is built.
bool IsRewardHidden(const Scene& scene) {
  const bool fetching = scene.m_iBattleVSmodeMatch == 1;
  const int frames = fetching ? scene.m_iBattleVSmodeWait : scene.m_iBattleVSmodeMatch;
  return frames >= 3 && frames <= 89 && frames % 10 <= 2;
}

void DrawReward(const Scene& scene) {
  constexpr int kCoin = 3, kGem = 4;
  constexpr size_t kLong = 10;
  const CXButton& button = scene.m_pButtons[kPressVSReward];
  const int gold = Params().m_iVSValue01, gems = Params().m_iVSValue02;
  DrawSheetButton(button, kLobbyReward);
  DrawSheetButton(button, {ui_shop14, 7, gems != 0 ? kGem : kCoin, {kCentre.x, 555}, 0.7f});
  if (IsRewardHidden(scene)) return;
  const std::string amount = CXSystemFiles::GetComma(gems != 0 ? gems : gold);
  const float size = amount.size() >= kLong ? 36 : 40;
  Painter::Write(ID_FONT_BOLD, amount, {kCentre.x, 585}, size * GetHeldScale(button));
}

}  // namespace

void CXGameUIScene::OnDrawGameModePVP() {
  if (m_iGameModePVPStep <= kLobbyLoading || m_bPause != 0) return;
  Painter painter(*this, Options().m_iVSTeamSize);
  DrawBackground(*this);
  painter.DrawTitle(GameText(kTextMenus, 6), 3);
  const bool present = painter.DrawArmies() != 0;
  if (!present) Painter::WriteLoading({876, 370});
  DrawPlayers(painter, *this, present);
  DrawSheetFrame(GetLobbyFrame(*this, 1, 0, {kCentre.x, 300}));
  painter.DrawStart();
  painter.DrawArrows(kVSArrows);
  DrawBattlefield();
  painter.DrawRefresh();
  DrawSheetButton(m_pButtons[kPressVSListMode], kLobbyListMode);
  painter.DrawGrade(Options().m_iAllyRankLevel);
  DrawReward(*this);
  GetBattleUI()->m_pGameUIShop->OnDrawMiniShop();
}
