#include "ui/battle/game_ui.h"

#include <algorithm>
#include <utility>

#include "app/engine.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/game_params.h"
#include "net/network.h"
#include "net/requests.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/damage_display.h"
#include "ui/battle/joystick.h"
#include "ui/battle/overlays.h"
#include "ui/battle/scene.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kComboLapse = 50;
constexpr int kLabelPulse = 40;
constexpr int kNumberPulse = 20;
constexpr int kProtectTicks = 150;  // after a tutorial has stopped the battle

// List of each display kind; later lists are drawn on top.
constexpr int kListOfKind[CXGameUIManager::kLists] = {1, 2, 0, 3, 4};

void AdvancePulse(int& pulse, int length) {
  if (pulse != 0 && ++pulse > length) pulse = 0;
}

// Counts one drawn frame of a combo; it lapses when no hit has come for too long.
void AdvanceCombo(XGameUICombo& combo) {
  if (++combo.iTick > kComboLapse) {
    combo = {};
    return;
  }
  AdvancePulse(combo.iLabelPulse, kLabelPulse);
  AdvancePulse(combo.iNumberPulse, kNumberPulse);
}

void AddHit(XGameUICombo& combo) {
  ++combo.iCount;
  combo.iTick = 0;
  if (combo.iLabelPulse == 0) combo.iLabelPulse = 1;
  combo.iNumberPulse = 1;
}

// Motions during which a running skill keeps its combo alive.
bool IsLongSkillMotion(int motion) {
  constexpr int kMotions[] = {149, 150, 151, 161, 198, 200};
  return std::find(std::begin(kMotions), std::end(kMotions), motion) != std::end(kMotions);
}

}  // namespace

CXGameUI::CXGameUI() : m_pXGameUIManager(std::make_unique<CXGameUIManager>()) {}
CXGameUI::~CXGameUI() = default;

void CXGameUI::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
  ++m_iTick;
}

void CXGameUI::OnMove() {
  m_pXGameUIManager->m_pXGameUIStage->OnRealTimeBackGnd();
  m_pXGameUIManager->OnTransform();
  OnMoveCamera();
}

// Ends the frame's input of the button pad.
void CXGameUI::OnCheck() {
  CXGameUIJoyPad& pad = *m_pXGameUIManager->m_pXGameUIJoyPad;
  for (XButtonCommandCombo* combo : {&pad.m_XComboA, &pad.m_XComboB})
    if (combo->m_iTick != 0 && ++combo->m_iTick > 10) combo->Reset();
  for (int i = 0; i < CXGameUIJoyPad::kButtons; ++i) {
    pad.m_pXButton[i].m_iTouch = 0;
    pad.m_pXButton[i].m_iRelease = 0;
  }
  ResetUIEnemyPosition();
  OnSetReceivedNetwork();
}

// Once the database knows the player, the units of his deck go up.
void CXGameUI::OnSetReceivedNetwork() {
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return;
  CXGameUIScene& scene = *m_pXGameUIManager->m_pXGameUIScene;
  const auto take = [network](int id) {
    return std::exchange(network->m_XNetworkValue[id].m_iDone, 0) != 0;
  };
  if (take(kDBGetUserID02)) scene.OnSetGameBattleUpload02();
  if (take(kDBGetUserID03)) scene.OnSetGameBattleUpload03();
}

void CXGameUI::OnRender2D() {
  m_pXGameUIManager->OnRender2D();
  m_pXGameUIManager->OBM_MessageProc();
  OnDrawUI();
  OnAttackCombo();
  OnSkillCombo();
}

void CXGameUI::OnDrawUI() { m_pXGameUIManager->m_pXGameUIStage->DrawStageTutorialTitle(); }

void CXGameUI::OnLoadObjects() { m_pXGameUIManager->m_pXGameUIStage->OnCreateBackGnd(); }

void CXGameUI::SetAttackCombo() { AddHit(m_XAttackCombo); }
void CXGameUI::SetSkillCombo() { AddHit(m_XSkillCombo); }

void CXGameUI::OnAttackCombo() {
  if (m_XAttackCombo.iCount != 0) AdvanceCombo(m_XAttackCombo);
}

void CXGameUI::OnSkillCombo() {
  if (m_XSkillCombo.iCount < 2) return;
  m_XAttackCombo.iTick = 0;  // a running skill combo keeps the attack combo from lapsing
  const CXRenderCamera* camera = GetCamera();
  const CXObj* hero = camera != nullptr ? camera->m_pTarget : nullptr;
  if (hero != nullptr && hero->m_iGroup == 9 && IsLongSkillMotion(hero->m_XRenderDESC.iCurMotion))
    m_XSkillCombo.iTick = 0;
  AdvanceCombo(m_XSkillCombo);
}

CXGameUIManager::CXGameUIManager() : m_pXGameUIScene(std::make_unique<CXGameUIScene>()) {
  m_pXGameUIStage = std::make_unique<CXGameUIStage>();
  m_pXGameUIScript = std::make_unique<CXGameUIScript>();
  m_pXGameUIJoyPad = std::make_unique<CXGameUIJoyPad>();
  m_pXGameUIJoyStick = std::make_unique<CXGameUIJoyStick>();
}

// Each part may ask for the others while it goes: they are gone from the tree first.
CXGameUIManager::~CXGameUIManager() {
  m_pXGameUIStage.reset();
  m_pXGameUIScript.reset();
  m_pXGameUIScene.reset();
  m_pXGameUIJoyPad.reset();
  m_pXGameUIJoyStick.reset();
  m_pXGameUIBattleTutorial.reset();
  m_pXGameUIBattleScene.reset();
  Release();
}

void CXGameUIManager::OnTransform() {
  OBM_ListAddProc();
  if (m_pXGameUIBattleTutorial) {
    m_pXGameUIBattleTutorial->OnTransform();
    if (m_pXGameUIBattleTutorial->IsEnable()) return;
  }
  if (m_pXGameUIBattleScene) {
    m_pXGameUIBattleScene->OnTransform();
    m_pXGameUIScript->OnTransform();
    if (m_pXGameUIBattleScene && m_pXGameUIBattleScene->IsEnable()) return;
  }
  m_pXGameUIStage->OnTransform();
  m_pXGameUIScript->OnTransform();
  m_pXGameUIScene->OnTransform();
  OnMoveDamageDisplay();
}

void CXGameUIManager::OnRender2D() {
  if (m_pXGameUIBattleTutorial) {
    m_pXGameUIBattleTutorial->OnRender2D();
    if (m_pXGameUIBattleTutorial->IsEnable()) return;
  }
  if (m_pXGameUIBattleScene) {
    m_pXGameUIBattleScene->OnRender2D();
    m_pXGameUIScript->OnRender2D();
    if (m_pXGameUIBattleScene && m_pXGameUIBattleScene->IsEnable()) return;
  }
  m_pXGameUIStage->OnRender2D();
  m_pXGameUIScript->OnRender2D();
  m_pXGameUIScene->OnRender2D();
  OnDrawDamageDisplay();
  ++m_iTick;
}

CXGameUIDamageDisplay* CXGameUIManager::CreateObj(int kind) {
  auto display = std::make_unique<CXGameUIDamageDisplay>();
  display->m_iKind = kind;
  display->m_iListIndex = kListOfKind[std::clamp(kind, 0, kLists - 1)];
  return Queue(std::move(display));
}

// The whole list goes: units keep a single boss bar and a single object bar by it.
int CXGameUIManager::DeleteObj(CXObj*, int listIndex) {
  for (const auto& display : m_listItem[listIndex]) {
    display->m_bActive = 0;
    OBM_SendDelObjMsg(display.get());
  }
  OBM_MessageProc();
  return 1;
}

// Displays that come during the walk wait in the add queue, released ones in the delete queue.
void CXGameUIManager::OnMoveDamageDisplay() {
  for (auto& list : m_listItem)
    for (const auto& display : list)
      if (!display->IsDeactive()) display->OnTransform();
}

void CXGameUIManager::OnDrawDamageDisplay() {
  if (m_pXGameUIScene->IsCutScene()) return;
  for (auto& list : m_listItem)
    for (const auto& display : list)
      if (!display->IsDeactive()) display->OnRender2D();
}

void CXGameUIManager::OnObjectReleased(const CXObj* object) {
  for (auto& list : m_listItem)
    for (const auto& display : list) display->OnObjectReleased(object);
  for (const auto& display : m_listAdd) display->OnObjectReleased(object);
  m_pXGameUIJoyStick->OnObjectReleased(object);
}

namespace {

void LetBothSidesGo(CXGameUIScript& script) {
  script.m_XEnemyRegenState.bPlayerStop = 0;
  script.m_XEnemyRegenState.bEnemyStop = 0;
}

// The overlay's own camera and objects; earlier ones go first.
void CreateOverlayWorld() {
  CXGames* games = GetGames();
  if (games == nullptr) return;
  for (const int part : {4, 5}) {
    games->Delete(part);
    games->Create(part);
  }
}

void DeleteOverlayWorld() {
  CXGames* games = GetGames();
  if (games == nullptr) return;
  games->Delete(4);
  games->Delete(5);
}

}  // namespace

void CXGameUIManager::OnCreateBattleTutorial(int kind) {
  if (CXGameUIParams::GetInstPtr()->m_iBattle != 0) return;
  LetBothSidesGo(*m_pXGameUIScript);
  CreateOverlayWorld();
  m_pXGameUIBattleTutorial = std::make_unique<CXGameUIBattleTutorial>();
  m_pXGameUIBattleTutorial->m_iType = kind;
  m_pXGameUIBattleTutorial->OnCreate();
}

void CXGameUIManager::OnDeleteBattleTutorial() {
  LetBothSidesGo(*m_pXGameUIScript);
  CXRenderCamera* camera = GetCamera();
  CXPlayer* hero = camera != nullptr ? camera->m_pTarget : nullptr;
  if (hero != nullptr && m_pXGameUIBattleTutorial && m_pXGameUIBattleTutorial->m_iType < 6) {
    hero->m_iBlink = hero->m_iInvincibleTick = 1;
    hero->m_iInvincibleTime = kProtectTicks;
    hero->SetAttackMoveStop(0);
    hero->m_bHold = 0;
  }
  m_pXGameUIBattleTutorial.reset();
  DeleteOverlayWorld();
}

void CXGameUIManager::OnCreateBattleScene(int kind) {
  if (CXGameUIParams::GetInstPtr()->m_iBattle != 0) return;
  LetBothSidesGo(*m_pXGameUIScript);
  CreateOverlayWorld();
  m_pXGameUIBattleScene = std::make_unique<CXGameUIBattleScene>();
  m_pXGameUIBattleScene->m_iType = kind;
  m_pXGameUIBattleScene->OnCreate();
}

void CXGameUIManager::OnDeleteBattleScene() {
  m_pXGameUIBattleScene.reset();
  DeleteOverlayWorld();
  LetBothSidesGo(*m_pXGameUIScript);
}

CXGameUI* GetGameUI() {
  CXRenderBattleUI* root = GetBattleUI();
  return root != nullptr ? root->m_pGameUI.get() : nullptr;
}

CXGameUIManager* GetGameUIManager() {
  CXGameUI* ui = GetGameUI();
  return ui != nullptr ? ui->m_pXGameUIManager.get() : nullptr;
}

CXGameUIScene* GetGameUIScene() {
  CXGameUIManager* manager = GetGameUIManager();
  return manager != nullptr ? manager->m_pXGameUIScene.get() : nullptr;
}

XBattleState* GetBattleState() { return GetGameUIScene(); }

CXGameUIStage* GetGameUIStage() {
  CXGameUIManager* manager = GetGameUIManager();
  return manager != nullptr ? manager->m_pXGameUIStage.get() : nullptr;
}

CXGameUIScript* GetGameUIScript() {
  CXGameUIManager* manager = GetGameUIManager();
  return manager != nullptr ? manager->m_pXGameUIScript.get() : nullptr;
}

CXGameUIJoyStick* GetGameUIJoyStick() {
  CXGameUIManager* manager = GetGameUIManager();
  return manager != nullptr ? manager->m_pXGameUIJoyStick.get() : nullptr;
}

CXGameUIJoyPad* GetGameUIJoyPad() {
  CXGameUIManager* manager = GetGameUIManager();
  return manager != nullptr ? manager->m_pXGameUIJoyPad.get() : nullptr;
}

bool IsSideStopped(int side) {
  const CXGameUIScript* script = GetGameUIScript();
  if (script == nullptr) return false;
  const XEnemyRegenState& state = script->m_XEnemyRegenState;
  return side == kGroupEnemy ? state.bEnemyStop != 0 : state.bPlayerStop != 0;
}

bool IsBattleEnding() {
  const CXGameUIStage* stage = GetGameUIStage();
  return stage != nullptr && (stage->m_iStageClearTick != 0 || stage->m_iGameOverTick != 0);
}

bool IsBattleDecided() {
  CXGameUIStage* stage = GetGameUIStage();
  return IsBattleEnding() && (stage->m_iStageClearTick != 0 || stage->GetGameOverContinue() == 0);
}

bool IsFieldCrowded() {
  const CXGameUIScene* scene = GetGameUIScene();
  return scene != nullptr && scene->GetGameTotalUnitCount() != 0;
}
