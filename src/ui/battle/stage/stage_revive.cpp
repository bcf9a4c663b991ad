#include <algorithm>
#include <utility>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "battle/units/hits/knock_back.h"
#include "battle/units/mission_targets.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/object_names.h"
#include "data/play_type.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"
#include "ui/modes/missions.h"

namespace {

constexpr int kRebirthLock = 300;
constexpr int kIceTicks = 450;

void DrawButton(const XSheetFrame& button, const CXButton& state, const std::string& label) {
  DrawSheetButton(state, button);
  CXRender2D::DrawString(ID_FONT_REGULAR, label, button.vPos, 45 * GetHeldScale(state), {1, 1, 1},
                         TextHAlignment::center, TextVAlignment::center);
}

// Bosses go on falling while the player's fort lies in ruins; the enemy's takes no harm then.
bool HaveBossesFallen() {
  const auto& bosses = Params().m_llBattleValues;
  return Params().HasMission(MISSION_BOSSES) &&
         std::none_of(std::begin(bosses), std::end(bosses),
                      [](const CXPlayer* boss) { return boss != nullptr; });
}

}  // namespace

// Again, home, where the mission waits, or on without it.
void CXGameUIStage::OnMoveGameOverMissionStage() {
  CXGameUIParams& params = Params();
  const bool rests = m_iGameOverTick < kDefeatButtonsFrom;
  ++m_iGameOverTick;
  bool leaves = false;
  if (++m_iNextCountTick % 60 == 0 && --m_iNextCountDown < 0) {
    m_iNextCountDown = 0;
    leaves = true;
  }
  if (GetView()->IsNextView() != 0) return;
  const bool home = std::exchange(m_bGameOverTouched, 0) != 0 && !rests;
  bool again = false;
  if (!rests) {
    again = IsClicked(m_pXButton[1], kOKButton);
    leaves = IsClicked(m_pXButton[2], kRightButton) || leaves;
  }
  if (!again && !leaves && !home) return;
  params.m_iBattleReady = 1;
  params.m_iBattleResult = 0;
  if (leaves) {
    SetRenderBattle();
    EndMission();
    return;
  }
  SetRenderRetry();
  StoreSave<CXFileIOGame>();
  if (!home) return;
  params.m_iMissionResult = params.m_iMissionStage;
  params.m_iBaseMovementShark = 0;  // the way of a mission counts nowhere
  LeadToHub();
}

void CXGameUIStage::OnDrawGameOverMissionStage() {
  const float alpha =
      std::clamp(static_cast<float>(m_iGameOverTick - kDefeatFrom) * 0.05f, 0.0f, 0.5f);
  CXRender2D::DrawRectFull({0, 0, 0, alpha});
  DrawDefeat(GameText(kTextReports, 6));
  DrawButton(kOKButton, m_pXButton[1], GameText(kTextButtons, 39));
  DrawButton(kRightButton, m_pXButton[2],
             GameText(kTextButtons, 48) + " " +
                 CXSystemFiles::GetComma(static_cast<uint64_t>(m_iNextCountDown)));
}

int CXGameUIStage::GetGameOverContinue() { return m_bContinueEnable != 0 && m_iReviveCount != 0; }

void CXGameUIStage::SetGameOverContinue() {
  m_bContinueOpen = 1;
  m_iContinueState = 1;
}

// The battle goes on: a new base, enemies frozen and nearly dead.
void CXGameUIStage::SetRebirthPlayer() {
  m_iGameOverTick = 0;
  m_iGameOverWaitTick = 0;
  m_bGameOverProceed = 0;
  Params().m_iSharkGameOver = 0;
  OnSetEnemiesDead();
  CXObjManager& field = *GetObjManager();
  for (CXObj* obj : field.m_listType[kGroupEnemy])
    if (CXPlayer* unit = obj->AsPlayer(); unit != nullptr && unit->m_fHP > 0)
      EncaseInIce(*unit, kIceTicks);
  RebuildBase();

  XBattleState& scene = *GetBattleState();
  m_iAreaTime = kRebirthLock;
  m_bContinueOpen = 0;
  m_iContinueState = 2;
  m_iReviveCount = std::max(m_iReviveCount - 1, 0);
  scene.m_XPlayerControllerAction.Reset();
  scene.m_XPlayerControllerAction.bReturn = 1;
  GetGameUIScript()->m_XEnemyRegenState.Reset();
  GetGameUIScript()->m_XEnemyRegenState.bEnemyStop = 0;
  if (scene.m_XGetReadyFight.iStep == 0) scene.m_XGetReadyFight.iStep = 1;
  if (HaveBossesFallen()) m_iStageClearTick = 1;
}

// The wreck of a base keeps which one it was. Only the player's own is built again: at home, or
// where it fell on a march.
void CXGameUIStage::RebuildBase() {
  XBattleState& scene = *GetBattleState();
  for (CXObj* obj : GetObjManager()->m_listType[kGroupFx]) {
    CXFx* wreck = obj->AsFx();
    if (wreck == nullptr || wreck->IsDeactive() || wreck->GetNameID() != objectName("Fx-Boom-Base"))
      continue;
    const int slot = wreck->m_iBaseSlot, type = wreck->m_iBaseID, value = wreck->m_iBaseWord;
    const PVRTVec3 place = wreck->m_vTransform;
    wreck->OnSendMessage(kMessageRelease, nullptr);
    if (slot != 1) continue;
    CXGameUIPlayType::GetInstPtr()->SetGameSpeed(GetSave<CXFileIOOptionsExt>()->m_iGameSpeed);
    SetBaseStatLV();
    CXBox* base = CXCreateObj::SetBox(type);
    if (base == nullptr) continue;
    base->m_vTransform = place;
    if (m_vBasePos.x != 0 && !Params().IsBaseMarch()) base->m_vTransform.x = m_vBasePos.x;
    base->m_iBaseIndex = 0;
    base->m_iBaseUpgradeLV = value;
    scene.m_pXBase[0] = base;
    CXRenderCamera& camera = *GetCamera();
    camera.SetCamera(base);
    camera.SetMainCamera(base, kCameraHero);
    camera.ResetCamZoom();
    camera.OnMoveCamera();
  }
}

void CXGameUIStage::OnSetEnemiesDead() {
  if (m_bEnemiesSwept != 0) return;
  m_bEnemiesSwept = 1;
  for (CXObj* obj : GetObjManager()->m_listType[kGroupEnemy]) {
    CXPlayer* unit = obj->AsPlayer();
    if (unit != nullptr && unit->m_fHP > 0 && !IsMissionTarget(*unit)) unit->m_fHP = 1;
  }
}

void CXGameUIStage::SetRenderShop() {
  CXMusic::OnPlayWave(kWaveSelect);
  GetMouse()->Release();
  GetView()->SetNextViewID(5);
  GetBattleState()->m_bPause = 0;
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  GetBattleState()->SetBegineNPCTimer();
}

void CXGameUIStage::SetObjectMoveStop(int stop) {
  for (const int group : {kGroupPlayer, kGroupEnemy, kGroupBox})
    for (CXObj* obj : GetObjManager()->m_listType[group])
      if (CXPlayer* unit = obj->AsPlayer()) unit->m_bHold = stop;
}

int CXGameUIStage::IsGameStageEnd() { return m_iStageClearTick != 0 || m_iGameOverTick != 0; }

int CXGameUIStage::IsCameraAreaMax() {
  return m_XAreaPointSet[std::clamp(m_iCurrentArea, 0, 9)].bPass != 0 && m_iAreaPassTick == 0 &&
         m_iAreaMessageTick == 0;
}

void CXGameUIStage::SetGameBaseLV(int side, int level) {
  constexpr int kDivisors[13] = {1, 1, 1, 2, 3, 2, 3, 3, 1, 3, 1, 1, 3};
  constexpr int kCapped = 6;
  const int mode = Params().m_iGameMode;
  for (int part = 0; part < 13; ++part) {
    int value = level / kDivisors[part];
    if (part == kCapped && mode == MODE_WAVE) value = std::min(value, 300);
    if (part == kCapped && mode == MODE_ZOMBIES) value = std::min(value, 1000);
    m_XBaseLevelIO[side][part].fLV = static_cast<float>(value);
  }
}
