#include <string>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/modes/combat_lobby.h"
#include "ui/modes/lobby_painter.h"
#include "ui/modes/match_lobby.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"

namespace {

using Scene = CXGameUIScene;
using Painter = XLobbyPainter;

constexpr PVRTVec2 kCentre = Painter::kCentre;

void DrawBackground(const Scene& scene) {
  constexpr float kCover = 1.03f;
  DrawSheetFrame({ui_shop14, 0, 0, kCentre, kCover, 0, scene.m_pXWindowSprite[kSheetHeroes]});
  DrawSheetFrame(GetLobbyFrame(scene, 0, 0, kCentre, kCover));
}

// Here the families come with the match.
void DrawPlayers(Painter& painter, bool present) {
  painter.DrawOwnPlate();
  painter.DrawOpponentPlate(present);
  for (int side = 1; side < 2 + painter.GetMemberCount(); ++side) {
    if (side > 1) painter.DrawMemberPlate(side);
    painter.WriteFamily(side, Params().m_XGameVSPlayer[side][0].iType);
  }
}

void DrawReward(const Scene& scene) {
  constexpr int kCoin = 3;
  DrawSheetFrame(GetLobbyFrame(scene, 5, 0, {kCentre.x, 133}));
  DrawSheetFrame({ui_shop14, 7, kCoin, {kCentre.x, 115}, 0.9f});
  Painter::Write(ID_FONT_BOLD, CXSystemFiles::GetComma(Params().m_iCombatStep), {kCentre.x, 155},
                 50);
}

void DrawReserve(const Painter& painter) {
  constexpr float kX = 690;
  painter.DrawArrows(kCombatArrows);
  Painter::Write(ID_FONT_REGULAR, GameText(kTextCostumes, 18), {kX, 555}, 40);
  Painter::Write(ID_FONT_BOLD, CXSystemFiles::GetComma(GetCombatReserve()), {kX, 587}, 50);
}

void DrawHint() {
  const int count = GetSave<CXFileIOOptionsExt>()->m_iLobbyHintCount;
  if (count < 1 || count > 4) return;
  Painter::Write(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextReports, 7), {kCentre.x, 460}, 28);
}

}  // namespace

void CXGameUIScene::OnDrawUIBattleCombatmode() {
  if (m_iBattleCombatmode <= kLobbyLoading || m_bPause != 0) return;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  Painter painter(*this, options.m_iCombatTeamSize);
  DrawBackground(*this);
  painter.DrawTitle(GameText(kTextMenus, 5), 2);
  const bool present = painter.DrawArmies() != 0;
  if (!present) Painter::WriteLoading({876, 370});
  DrawPlayers(painter, present);
  DrawSheetFrame(GetLobbyFrame(*this, 1, 0, {kCentre.x, 300}));
  painter.DrawStart();
  DrawReserve(painter);
  painter.DrawRefresh();
  painter.DrawGrade(options.m_iCombatGrade);
  DrawReward(*this);
  DrawHint();
  GetBattleUI()->m_pGameUIShop->OnDrawMiniShop();
}
