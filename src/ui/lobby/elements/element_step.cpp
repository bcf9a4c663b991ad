#include "ui/lobby/elements/element_step.h"

#include <algorithm>
#include <iterator>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/layout.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/widgets/shown_screen.h"

namespace {

constexpr PVRTVec4 kCardList = g_vMenuArea01;
constexpr PVRTVec4 kSuitList = g_vMenuArea02;
constexpr PVRTVec4 kItemList = g_vMenuArea04;
constexpr PVRTVec4 kSlotList =
    g_vMenuArea03;  // tools and weapons; other screens show them outside it
constexpr PVRTVec2 kScreen{1136, 640};

// The first row that holds an identifier counts. Elements without a row do nothing.
constexpr XElementKind kKinds[] = {
    // Cards
    {kHeroCards.iFirst, kHeroCards.iLast, &kCardList, StepUnitCard, nullptr, nullptr,
     PressUnitCard},
    {kDroidCards.iFirst, kDroidCards.iLast, &kCardList, StepUnitCard, nullptr, nullptr,
     PressUnitCard},
    {kBugCards.iFirst, kBugCards.iLast, &kCardList, StepUnitCard, nullptr, nullptr, PressUnitCard},
    {kDevilCards.iFirst, kDevilCards.iLast, &kCardList, StepUnitCard, nullptr, nullptr,
     PressUnitCard},
    {kToolCards.iFirst, kToolCards.iLast, &kSlotList, StepTool, nullptr, nullptr, PressItemCard},
    {kShipCards.iFirst, kShipCards.iLast, &kCardList, StepBattleShip, nullptr, nullptr,
     PressItemCard},
    {kWeaponCards.iFirst, kWeaponCards.iLast, &kSlotList, StepWeapon, nullptr, nullptr,
     PressItemCard},
    {kFactoryCards.iFirst, kFactoryCards.iLast, &kItemList, StepFactoryItem, nullptr, nullptr,
     PressItemCard},
    {kSuitCards.iFirst, kSuitCards.iLast, &kSuitList, StepSuit, nullptr, nullptr, PressItemCard},
    {kCostumeCards.iFirst, kCostumeCards.iLast, nullptr, StepCostume, nullptr, nullptr,
     PressItemCard},
    // Fixed above its list, so never cut off
    {kMechanicCards.iFirst, kMechanicCards.iFirst, nullptr, StepMechanic, nullptr, nullptr,
     PressItemCard},
    {kMechanicCards.iFirst + 1, kMechanicCards.iLast, &kCardList, StepMechanic, nullptr, nullptr,
     PressItemCard},
    // Deck slots
    {kDeckSlots[0].iFirst, kDeckSlots[0].iLast, nullptr, StepBaseDeckSlot, nullptr, EditDeckSlot,
     nullptr},
    {kDeckSlots[1].iFirst, kDeckSlots[1].iLast, nullptr, StepBaseDeckSlot, nullptr, EditDeckSlot,
     nullptr},
    {kDeckSlots[2].iFirst, kDeckSlots[2].iLast, nullptr, StepBaseDeckSlot, nullptr, EditDeckSlot,
     nullptr},
    {kDeckSlots[3].iFirst, kDeckSlots[3].iLast, nullptr, StepBaseDeckSlot, nullptr, EditDeckSlot,
     nullptr},
    {kDeckSlots[4].iFirst, kDeckSlots[5].iLast, nullptr, StepNewDeckSlot, nullptr, EditDeckSlot,
     nullptr},
    // Hub
    {kFreeGemButton, kFreeGemButton, nullptr, StepFreeGems, nullptr, nullptr, PressFreeGems},
    {kFreeGemButton2, kFreeGemButton2, nullptr, StepFreeGems, nullptr, nullptr, PressFreeGems},
    {kSettingsButton, kSettingsButton, nullptr, nullptr, nullptr, nullptr, PressSettings},
    {kGuideButton, kGuideButton, nullptr, nullptr, nullptr, nullptr, PressGuide},
    {kRankingsButton, kRankingsButton, nullptr, nullptr, nullptr, nullptr, PressRankings},
    {kVSButton, kVSButton, nullptr, nullptr, RequestVS, nullptr, PressVS},
    {kBattleButton, kBattleButton, nullptr, nullptr, RequestBattle, nullptr, PressBattle},
    {kWaveButton, kWaveButton, nullptr, nullptr, RequestWave, nullptr, PressWave},
    {kCombatButton, kCombatButton, nullptr, nullptr, RequestCombat, nullptr, PressCombat},
    {kColonyButton, kColonyButton, nullptr, nullptr, RequestColony, nullptr, PressColony},
    {kSuitsButton, kBattleShipButton, nullptr, nullptr, nullptr, nullptr, PressScreenButton},
    {kMechanicButton, kMechanicButton, nullptr, nullptr, nullptr, nullptr, PressScreenButton},
    {kEventShopButton, kEventShopButton, nullptr, nullptr, RequestEventShop, nullptr,
     PressEventShop},
    {kZombiesButton, kZombiesButton, nullptr, nullptr, RequestZombies, nullptr, PressZombies},
    {kShowdownButton, kShowdownButton, nullptr, nullptr, RequestShowdown, nullptr, PressShowdown},
    {kGiftBoxButton, kGiftBoxButton, nullptr, nullptr, nullptr, nullptr, PressGiftBox},
    {kSharkButton, kSharkButton, nullptr, nullptr, RequestShark, nullptr, PressShark},
    {kUpdateButton, kUpdateButton, nullptr, nullptr, RequestUpdate, nullptr, PressUpdate},
    // Choice of the stage
    {kStagePanelButton, kStagePanelButton, nullptr, nullptr, RequestStagePanel, nullptr,
     PressStagePanel},
    {kStageDownButton, kStageUpButton, nullptr, nullptr, RequestStageArrow, nullptr,
     PressStageArrow},
    {kPlayLevelButton, kPlayLevelButton, nullptr, nullptr, nullptr, nullptr, PressPlayLevel},
    {kStageModeButton, kStageModeButton, nullptr, nullptr, nullptr, nullptr, PressStageMode},
    // Pause
    {kHomeButton, kHomeButton, nullptr, nullptr, nullptr, nullptr, PressHome},
    {kResumeButton, kResumeButton, nullptr, nullptr, RequestResume, nullptr, PressResume},
    {kPlayTypeButton, kPlayTypeButton, nullptr, nullptr, nullptr, nullptr, PressPlayType},
    {kEventPackButton, kEventPackButton, nullptr, nullptr, nullptr, nullptr, PressEventPack},
    // Headers of the upgrade screens
    {kHeroesHeader, kPowerUpHeader, nullptr, nullptr, RequestPurchase, nullptr, PressPanelHeader},
    {kSuitsHeader, kFactoryHeader, nullptr, nullptr, nullptr, nullptr, PressPanelHeader},
    {kFactoryStoreButton, kFactoryStoreButton, nullptr, nullptr, RequestPurchase, nullptr,
     PressFactoryStore},
    {kBattleShipHeader, kWeaponsHeader, nullptr, nullptr, nullptr, nullptr, PressPanelHeader},
    {kCostumeHeader, kCostumeHeader, nullptr, StepCostumeHeader, RequestCostume, nullptr,
     PressPanelHeader},
    {kGemsBar, kStonesBar, nullptr, StepMoneyBar, nullptr, nullptr, PressMoneyBar},
    {kSuitPanel, kSuitPanel, nullptr, StepSuitPanel, nullptr, nullptr, PressSuitPanel},
    {kMechanicPanel, kMechanicPanel, nullptr, StepMechanicPanel, nullptr, nullptr,
     PressMechanicPanel},
    {kShipSelectButton, kShipSelectButton, nullptr, nullptr, nullptr, nullptr, PressShipSelect},
};

// Saves can hold any float; what isn't an amount counts as nothing.
std::uint64_t Amount(float saved) {
  return saved > 0 ? static_cast<std::uint64_t>(std::min(saved, 1e18f)) : 0;
}

XElementStep BeginStep(CXGameUIBattleMiniShop& element, CXGameUIScene& scene) {
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  XElementStep step{element, scene};
  step.bPause = scene.IsOpenMenuForPause() != 0;
  step.uGold = Amount(game.m_fGold);
  step.uGems = Amount(game.m_fGems);
  step.iClearedStages = Params().GetClearedStages();
  step.pSheet = CXGameUIScene::GetSheet(element.m_iSpriteSheet);
  return step;
}

void MeasureTouchBox(XElementStep& step) {
  const CXGameUIBattleMiniShop& element = step.element;
  PVRTVec4 box{0, 0, 0, 0};
  CXRender2D::GetCollideBox(step.pSheet, element.m_XRenderDESC.iCurMotion,
                            element.m_XRenderDESC.iAniCurFrame, element.m_vScale, box);
  step.vHit = {element.m_vPos.x + box.x - step.vMargin.x, element.m_vPos.y + box.y - step.vMargin.y,
               box.z + 2 * step.vMargin.x, box.w + 2 * step.vMargin.y};
}

bool BeganOutside(const PVRTVec4& area) {
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, kScreen, &touch) != 1) return false;
  return touch.m_vPos.x < area.x || touch.m_vPos.x > area.x + area.z || touch.m_vPos.y < area.y ||
         touch.m_vPos.y > area.y + area.w;
}

bool LiesOutside(const XElementStep& step, const PVRTVec4& area) {
  const PVRTVec3& pos = step.element.m_vPos;
  const float halfWidth = step.vHit.z / 2, halfHeight = step.vHit.w / 2;
  return pos.x + halfWidth < area.x || pos.x - halfWidth > area.x + area.z ||
         pos.y + halfHeight < area.y || pos.y - halfHeight > area.y + area.w;
}

// A card that was scrolled out of its list takes no touches.
bool IsWithinList(XElementStep& step, const PVRTVec4* area) {
  CXGameUIBattleMiniShop& element = step.element;
  if (area == nullptr || (area == &kSlotList && element.m_bClipTest == 0)) return true;
  if (BeganOutside(*area)) return false;
  if (!LiesOutside(step, *area) && element.m_bTouchable != 0) return true;
  element.m_pButton[0].m_iPress = 0;
  return false;
}

void TakeTap(XElementStep& step) {
  CXGameUIBattleMiniShop& element = step.element;
  const bool tapped = GetMouse()->IsButton(&element.m_pButton[0], {step.vHit.x, step.vHit.y},
                                           {step.vHit.z, step.vHit.w}, 1, 0) != 0;
  step.bPressed = tapped && element.m_bEnabled != 0;
  if (step.bPressed && element.m_iID != kHeroesHeader) GetBattleUI()->m_iCostumeLVID[0] = 0;
}

bool Runs(ElementBlock block, XElementStep& step) { return block == nullptr || block(step); }

// What another finger tapped in the same frame lies below the screen that has come up.
void Press(const XElementKind& kind, XElementStep& step) {
  const std::uint64_t screen = GetShownScreen();
  Runs(kind.press, step);
  if (GetShownScreen() != screen) GetMouse()->Release();
}

}  // namespace

const XElementKind* FindElementKind(int id) {
  const auto kind = std::find_if(std::begin(kKinds), std::end(kKinds), [id](const auto& row) {
    return id >= row.iFirst && id <= row.iLast;
  });
  return kind != std::end(kKinds) ? kind : nullptr;
}

bool IsPartTapped(XElementStep& step, int button, int sheet, int motion, int frame, float scale,
                  const PVRTVec2& pos) {
  PVRTVec4 box{0, 0, 0, 0};
  CXRender2D::GetCollideBox(CXGameUIScene::GetSheet(sheet), motion, frame, {scale, scale, scale},
                            box);
  return GetMouse()->IsButton(&step.element.m_pButton[button], {pos.x + box.x, pos.y + box.y},
                              {box.z, box.w}, 1, 0) != 0;
}

void CXGameUIBattleMiniShop::OnMove() {
  if (GetView()->IsNextView() != 0 || m_bShown == 0) return;
  XElementStep step = BeginStep(*this, *GetGameUIScene());
  if (step.scene.m_iMiniShopSelectID == m_iID) step.scene.m_pMiniShopSelect = this;
  const XElementKind* kind = FindElementKind(m_iID);
  if (kind == nullptr || !Runs(kind->state, step)) return;
  MeasureTouchBox(step);
  if (!IsWithinList(step, kind->pListArea)) return;
  TakeTap(step);
  if (!Runs(kind->request, step) || !Runs(kind->edit, step)) return;
  if (step.bPressed) Press(*kind, step);
}
