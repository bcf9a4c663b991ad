#include <algorithm>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/system_files.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/corner_buttons.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/missions.h"
#include "ui/shop/shop.h"
#include "ui/social/leaderboards.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr XSheetFrame kRanking{ui_battle01, 35, 2, {1040, 470}, 1};
constexpr PVRTVec3 kMoneyPos{-180, 12, 0}, kMoneySlots{1, 1, 1};

void DrawTitle() {
  const std::string stage =
      CXSystemFiles::GetMKFont(static_cast<uint64_t>(Params().m_iCurrentShark + 1));
  CXRender2D::DrawString(ID_FONT_BOLD, "SHARK " + stage, {540, 35}, 40, {1, 1, 1},
                         TextHAlignment::right, TextVAlignment::center);
}

void DrawRanking(const CXGameUIScene& scene) {
  DrawSheetButton(scene.m_pButtons[kPressRanking], kRanking);
  CXRender2D::DrawString(ID_FONT_REGULAR, CXSystemFiles::GetMKFont(GetSharkWay()) + "m",
                         {1040, 520}, 32, {0.9f, 0.9f, 0.9f}, TextHAlignment::center,
                         TextVAlignment::center);
}

// The root has moved the popups already. Icons that fly through the picture cover nothing.
bool IsCoveredByPopUp(const CXRenderBattleUI& root) {
  return (root.m_pPopUp->m_iState != 0 && root.m_pPopUp->m_bPassThrough == 0) ||
         std::any_of(root.m_vecPopUp.begin(), root.m_vecPopUp.end(),
                     [](const auto& popup) { return popup->m_bPassThrough == 0; });
}

// A hand at the pause button, until it was pressed once; beside the button for free gems. The count
// of minerals needs its place as soon as it has four digits.
void DrawPauseHint(CXGameUIScene& scene) {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iPauseUsed != 0 || options.m_iLobbyProgress == 0 || scene.m_iBattleTick == 0 ||
      scene.m_XBattleGAS[0].fGAS >= 1000 || Registry().m_iTutorial != 0 ||
      GetGameUIStage()->IsGameStageEnd() != 0 || IsAutoHintShown(scene) ||
      (Params().m_iGameMode == MODE_SHARK && scene.IsOpenBattleMenuWindow() != 0))
    return;
  constexpr float kBesideMinerals = 0.55f;
  const auto& slide = scene.m_XPlayerControllerAction.vLeft;  // comes with the button
  DrawHand({64 + slide.x, 35 + slide.y}, kFromRight, kBesideMinerals, scene.m_iCurTick);
}

}  // namespace

void CXGameUIScene::MoveGameUIInformationMenuMini() {
  if (GetView()->IsNextView() != 0) return;
  if (Params().m_iGameMode == MODE_STAGE)
    for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_VERSION])
      element->OnTransform();
  if (Params().m_iGameMode == MODE_SHARK && m_XPlayerControllerAction.IsHome()) MoveSharkMenu();
}

// The battle goes on below; only its own buttons rest while something is open. The hub's buttons
// wait for the pause: here they would lie above those that make units.
void CXGameUIScene::MoveSharkMenu() {
  CXRenderBattleUI& root = *GetBattleUI();
  if (IsCoveredByPopUp(root) || Registry().m_iTutorial != 0) return;
  if (!IsOpenMenuForBattle() && GetGameUIStage()->m_iStageClearTick != 0 &&
      IsClicked(m_pButtons[kPressRanking], kRanking))
    OpenSharkRankings(*this);
  if (GetBattleUI()->m_pGameUIShop->IsOpen()) {
    root.m_pGameUIShop->OnSetSendInApps();
    root.m_pGameUIShop->OnTransform();
    return;
  }
  if (MoveWindows()) return;
  root.m_pGameUIShop->MoveGameMoneyMini(kMoneyPos, kMoneySlots);
}

void CXGameUIScene::DrawGameUIInformationMenuMini() {
  if (GetView()->IsNextView() != 0) return;
  if (Params().m_iGameMode == MODE_STAGE)
    for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_VERSION])
      element->OnRender2D();
  DrawPauseHint(*this);
  if (Params().m_iGameMode == MODE_SHARK && m_XPlayerControllerAction.IsHome() &&
      CXGameUISingletons::GetInstPtr()->m_iTutorial == 0)
    DrawSharkMenu();
}

void CXGameUIScene::DrawSharkMenu() {
  if (!IsOpenMenuForBattle()) {
    GetBattleUI()->m_pGameUIShop->DrawGameMoneyMini(kMoneyPos, kMoneySlots);
    if (Params().m_iStageKind == MISSION_TIME) {
      DrawGameUITimeAttack2DMap({568, 72, 0});
    } else {
      DrawTitle();
      if (GetGameUIStage()->m_iStageClearTick != 0) DrawRanking(*this);
    }
  }
  DrawWindows();
}
