#include <algorithm>
#include <cmath>
#include <utility>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/shop/shop.h"
#include "ui/widgets/window_parts.h"

namespace {

using Building = CXCampaignBuildings;

constexpr int kCountdown = 23;
constexpr int kSoundStart = 69;
constexpr float kTopBar = 70;

PVRTVec3 PlaceOf(const Building& building) {
  return CXGameUIScene::m_svCampaignMapPos +
         PVRTVec3(building.m_XInfo.iMapX, building.m_XInfo.iMapY, 0);
}

const VXSPRITE* BuildingSheet(const CXGameUIScene& scene) {
  return scene.m_vCampaignSheets ? scene.m_vCampaignSheets->Find(1) : nullptr;
}

void ForgetTip(CXGameUIScene& scene) { scene.m_iTipsTick = scene.m_iTipsClose = 0; }

void CloseMap(CXGameUIScene& scene) {
  scene.m_iUIBattleCampaign = 0;
  scene.m_pSelectBuilding = nullptr;
  scene.ResetGetColonyBonus();
  scene.ReleaseCampaignVxSprite();
}

// Both the leaves and the opening of the hints that a first visit shows
void CountHint() {
  constexpr int kHintFrames = 600;
  int& tick = GetSave<CXFileIOOptionsExt>()->m_iColonyHintTick;
  if (tick > 0 && tick < kHintFrames) ++tick;
}

// A chosen battle starts when the map has grown dark. Answers whether one is under way.
bool CountDown(CXGameUIScene& scene) {
  if (scene.m_iCampaignBattleStart == 0) return false;
  if (++scene.m_iCampaignBattleStart < kCountdown) return true;
  Params().m_iCampaignPlay = 1;
  scene.m_pLastBuilding = nullptr;
  scene.m_iCampaignBattleStart = 0;
  CloseMap(scene);
  return true;
}

bool IsInside(const PVRTVec2& point, const PVRTVec4& box) {
  return point.x >= box.x && point.x <= box.x + box.z && point.y >= box.y &&
         point.y <= box.y + box.w;
}

bool ClosePanelByTap(CXGameUIScene& scene) {
  XTouchControl touch;
  if (scene.m_pSelectBuilding == nullptr ||
      GetMouse()->IsTouched(ID_TOUCH_ENDED, {0, 0}, {1136, 640}, &touch) != 1 ||
      IsInside(touch.m_vPos, GetTouchBox(kMapPanel)))
    return false;
  scene.m_pSelectBuilding = nullptr;
  ForgetTip(scene);
  CXMusic::OnPlayWave(kWaveBack);
  return true;
}

bool CloseByButton(CXGameUIScene& scene) {
  if (!IsWindowClosed(scene, kMapClose)) return false;
  CXMusic::OnPlayWave(kWaveBack);
  if (scene.m_pSelectBuilding != nullptr) {
    scene.m_pSelectBuilding = nullptr;
    ForgetTip(scene);
    return true;
  }
  if (scene.m_pLastBuilding != nullptr) Params().m_iCampaignState = 1;
  scene.m_pLastBuilding = nullptr;
  CloseMap(scene);
  Params().ResetGetSuits();
  GetMouse()->Release();
  return true;
}

void Drag(CXGameUIScene& scene) {
  constexpr float kGain = 1.65f, kLeast = 5, kFaster = 3;
  scene.m_vCampaignScroll = {0, 0, 0};
  XTouchControl touch;
  if (scene.m_pSelectBuilding != nullptr ||
      GetMouse()->IsTouched(ID_TOUCH_MOVED, {0, kTopBar}, {1136, 640 - kTopBar}, &touch) != 1)
    return;
  const PVRTVec2 way = (touch.m_vPos - touch.m_vPrevPos) * kGain;
  if (std::abs(way.x) > kLeast) scene.m_vCampaignScroll.x = way.x * kFaster;
  if (std::abs(way.y) > kLeast) scene.m_vCampaignScroll.y = way.y * kFaster;
}

void Scroll(CXGameUIScene& scene) {
  PVRTVec3& map = CXGameUIScene::m_svCampaignMapPos;
  map += scene.m_vCampaignScroll;
  map.x = std::clamp(map.x, -600.0f, 1400.0f);
  map.y = std::clamp(map.y, -200.0f, 700.0f);
}

// After a battle or a closed map the last building is marked again.
void FindLastBuilding(CXGameUIScene& scene) {
  CXGameUIParams& params = Params();
  if (params.m_iCampaignState == 0) return;
  params.m_iCampaignState = 0;
  if (scene.m_pLastBuilding != nullptr) return;
  for (const auto& building : scene.m_vCampaignBuildings)
    if (building->m_iBuildIndex == params.m_iCampaignBuilding &&
        building->m_XInfo.iZone == params.m_iCampaignValue02)
      scene.m_pLastBuilding = building.get();
}

void RememberBuilding(const Building& building) {
  CXGameUIParams& params = Params();
  params.m_iCampaignValue01 = 0;
  params.m_iCampaignBuilding = building.m_iBuildIndex;
  params.m_iCampaignValue02 = building.m_XInfo.iZone;
}

void Choose(CXGameUIScene& scene, Building& building) {
  scene.m_pSelectBuilding = scene.m_pLastBuilding = &building;
  RememberBuilding(building);
  ForgetTip(scene);
  scene.m_iTipsTick = 1;
  CXMusic::OnPlayWave(kWaveSelect);
  const XSheetFrame frame = GetBuildingFrame(scene, building, false);
  platform::log("1.XCampaignBuildingInfo, %d, %d, (%d %d)", building.m_iBuildIndex + 1,
                building.m_iEnemyFamily + 1, frame.iMotion + 1, frame.iFrame + 1);
}

// Also right after another building's panel has closed.
bool IsTapped(CXGameUIScene& scene, const Building& building, CXButton& button) {
  constexpr float kRelease = 50, kTooFast = 15;
  const PVRTVec4 box =
      GetTouchBox(GetBuildingFrame(scene, building, &building == scene.m_pSelectBuilding));
  const bool tapped =
      GetMouse()->IsButton(&button, {box.x, box.y}, {box.z, box.w}, 1, kRelease, true) == 1;
  if (glm::length(scene.m_vCampaignScroll) <= kTooFast) return tapped;
  button.Reset();
  return false;
}

bool IsUnderTopBar() { return GetMouse()->IsTouched(ID_TOUCH_ENDED, {0, 0}, {1136, kTopBar}) == 1; }

enum class Tap { kNone, kChosen, kRefused };

// What time did to a building; what it has earned flies to the counters by itself.
void Advance(CXGameUIScene& scene, CXCampaignLedger& ledger, Building& building) {
  constexpr int kSettled = 16;
  CXCampaignFxManager& effects = *scene.m_pCampaignFxManager;
  if (building.GetSaved().bLevelUp != 0 && scene.m_iCurTick >= kSettled) {
    ledger.TakeLevelUp(building);
    effects.ShowLevelUp(building, BuildingSheet(scene));
  }
  ledger.EndProduction(building);
  if (ledger.EndUpgrade(building)) effects.ShowLevelUp(building, BuildingSheet(scene));
}

Tap StepBuildings(CXGameUIScene& scene, CXCampaignLedger& ledger) {
  int flights = 0;
  for (size_t i = 0; i < scene.m_vCampaignBuildings.size(); ++i) {
    Building& building = *scene.m_vCampaignBuildings[i];
    Advance(scene, ledger, building);
    if (IsTapped(scene, building, scene.m_pXBuildingButton[i])) {
      if (scene.m_pSelectBuilding != nullptr || IsUnderTopBar()) return Tap::kRefused;
      Choose(scene, building);
      return Tap::kChosen;
    }
    if (!CXCampaignLedger::IsReady(building)) continue;
    ledger.Collect(building);
    if (flights++ < kMostFlights)
      scene.m_pCampaignFxManager->Fly(building.m_iEarnKind, PlaceOf(building));
  }
  return Tap::kNone;
}

void AskForMoney(int tab) {
  GetBattleUI()->m_pGameUIShop->Set(tab);
  CXMusic::OnPlayWave(kWaveConfirm);
}

bool Upgrade(CXCampaignLedger& ledger, Building& building) {
  if (GetSave<CXFileIOGame>()->m_fGold < static_cast<float>(building.GetUpgradePrice())) {
    AskForMoney(CXGameUIShop::kGold);
    return false;
  }
  ledger.StartUpgrade(building);
  return true;
}

bool FinishUpgrade(CXGameUIScene& scene, CXCampaignLedger& ledger, Building& building) {
  if (GetSave<CXFileIOGame>()->m_fGems < static_cast<float>(building.GetFinishPrice())) {
    AskForMoney(CXGameUIShop::kGems);
    return false;
  }
  ledger.FinishUpgrade(building);
  scene.m_pCampaignFxManager->ShowLevelUp(building, BuildingSheet(scene));
  return true;
}

void CollectByHand(CXGameUIScene& scene, CXCampaignLedger& ledger, const Building& building) {
  constexpr int kFlights = 6;
  ledger.Collect(building);
  for (int i = 0; i < kFlights; ++i)
    scene.m_pCampaignFxManager->Fly(building.m_iEarnKind, PlaceOf(building));
}

// Those who hold out against a siege are more, the stronger their base: 0 alone, 1 two, 2 three.
int GetDefenders(const Building& building) {
  constexpr int kAlone = 49, kTwo = 99;
  return building.m_iBaseLV <= kAlone ? 0 : building.m_iBaseLV <= kTwo ? 1 : 2;
}

void StartBattle(CXGameUIScene& scene, const Building& building) {
  CXGameUIParams& params = Params();
  CXMusic::OnPlayWave(kSoundStart);
  scene.m_iCampaignBattleStart = 1;
  RememberBuilding(building);
  params.m_iStageKind = building.m_iBattleKind;
  std::copy(std::begin(building.m_iEnemyID), std::end(building.m_iEnemyID),
            params.m_iMissionParams);
  params.m_iMissionParams[3] = building.m_iBuildingLV;
  params.m_iMissionParams[4] = Building::kLevels;
  if (building.m_iBattleKind == MISSION_TIME) params.m_iStageValue = GetDefenders(building);
  scene.CreateCampaignPlayer();
  scene.m_pSelectBuilding = nullptr;
}

// Who taps on after an upgrade has begun doesn't mean to pay its end, for which the same button
// takes gems; nor the next upgrade, after its end. Both wait until the taps have ceased for a
// while.
bool IsStillTapping(Building& building, int tick) {
  constexpr int kFrames = 30;
  if (!IsTapped(kMapAction)) return false;
  const int last = std::exchange(building.m_iTapTick, tick);
  return last != 0 && tick - last < kFrames;
}

// The panel's one button. Answers whether it did something.
bool Act(CXGameUIScene& scene, CXCampaignLedger& ledger) {
  const ColonyStep step = GetColonyStep(scene);
  if (step == ColonyStep::kNone) return false;
  Building& building = *scene.m_pSelectBuilding;
  const bool isPaid = step == ColonyStep::kFinish || step == ColonyStep::kUpgrade;
  if (IsStillTapping(building, scene.m_iCurTick) && isPaid) return false;
  if (!IsClicked(scene.m_pButtons[kPressColonyPanel], kMapAction)) return false;
  switch (step) {
    case ColonyStep::kAttack: StartBattle(scene, building); return true;
    case ColonyStep::kFinish: return FinishUpgrade(scene, ledger, building);
    case ColonyStep::kCollect: CollectByHand(scene, ledger, building); return true;
    default: return CXCampaignLedger::CanUpgrade(building) && Upgrade(ledger, building);
  }
}

}  // namespace

ColonyStep GetColonyStep(const CXGameUIScene& scene) {
  if (scene.m_pSelectBuilding == nullptr) return ColonyStep::kNone;
  const Building& building = *scene.m_pSelectBuilding;
  if (building.m_bConquered == 0) return ColonyStep::kAttack;
  if (building.GetSaved().bUpgrade != 0) return ColonyStep::kFinish;
  return CXCampaignLedger::IsReady(building) ? ColonyStep::kCollect : ColonyStep::kUpgrade;
}

XSheetFrame GetBuildingFrame(const CXGameUIScene& scene, const CXCampaignBuildings& building,
                             bool lit) {
  constexpr int kOwn = 1, kEnemy = 4;
  const PVRTVec3 pos = PlaceOf(building);
  const bool own = building.m_bConquered != 0;
  const int look = own ? building.m_iBuildingLV : 1 + building.m_iEarnKind;
  XSheetFrame frame{-1, own ? kOwn : kEnemy, look, {pos.x, pos.y}};
  frame.iMotion += lit ? 1 : 0;
  frame.pWindow = BuildingSheet(scene);
  return frame;
}

void CXGameUIScene::OnMoveUIBattleCampaign() {
  if (m_bPause != 0 || m_iUIBattleCampaign == 0 || GetView()->IsNextView() != 0) return;
  if (m_iUIBattleCampaign == 1) Params().m_iCampaignState = 1;
  if (m_iUIBattleCampaign <= kMapFadeFrames) {
    ++m_iUIBattleCampaign;
    return;
  }
  CountHint();
  if (CountDown(*this) || ClosePanelByTap(*this) || CloseByButton(*this)) return;
  Drag(*this);
  FindLastBuilding(*this);
  CXCampaignLedger ledger;
  if (StepBuildings(*this, ledger) == Tap::kChosen || Act(*this, ledger)) return;
  m_pCampaignFxManager->OnTransform();
  if (m_pSelectBuilding == nullptr) GetBattleUI()->m_pGameUIShop->OnMoveMiniShop();
  ++m_iUIBattleCampaign;
  CountColonyMoney(*this);
  Scroll(*this);
}
