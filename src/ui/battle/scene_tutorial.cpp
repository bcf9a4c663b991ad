// The tutorial inside a real battle: it shades the field, shows one button at a time above the
// shade and waits until the player has used it.

#include <algorithm>
#include <cmath>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "battle/objects/obj.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/corner_buttons.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

enum Step {
  kStepMinerals,  // the counter fills; a tap goes on
  kStepUnit,
  kStepMineralButton,
  kStepSkill,
  kStepAuto,
  kStepPause,
  kStepHub,
  kStepLast,
};

constexpr int kReady = 30;  // frames before a step reacts
constexpr int kSkillReady = 60;
constexpr int kLastFrames = 119;
constexpr float kFirstUnitX = 215;

constexpr int kBubble = 21;
constexpr XSheetFrame kSkip{ui_battle04, 37, 0, {730, 50}, 0.6f};
constexpr PVRTVec3 kTextColour{22 / 255.0f, 56 / 255.0f, 117 / 255.0f};

// What the player earns in the first steps, and how much he can hold
struct Feed {
  float fPerFrame, fMaximum;
};
constexpr Feed kFeeds[] = {{1, 40}, {1, 80}, {2, 100}, {5, 300}};

// Pointer bubble and tapping finger of the steps 0 to 5
struct Pointer {
  int iFrom, iFrame;
  PVRTVec2 vPos;
  int iFingerFrom;
  PVRTVec2 vFinger;
  float fAngle;
};
constexpr Pointer kPointers[] = {{30, 4, {380, 160}, 60, {595, 185}, kFromBelow},
                                 {30, 2, {400, 410}, 60, {258, 575}, kFromRight},
                                 {30, 2, {260, 380}, 60, {140, 550}, kFromRight},
                                 {60, 3, {820, 410}, 90, {972, 576}, kFromLeft},
                                 {30, 5, {876, 150}, 60, {1078, 33}, kFromLeft},
                                 {30, 4, {260, 190}, 60, {64, 35}, kFromRight}};

int& Running() { return CXGameUISingletons::GetInstPtr()->m_iTutorial; }
std::string Text(int line) { return GameText(kTextTraining, line); }

bool IsTappedAnywhere() {
  return GetMouse()->IsTouched(ID_TOUCH_BEGAN, {0, 0}, CXSurface::GetSize()) == 1;
}

bool IsReady(const CXGameUIScene& scene) { return scene.m_iUITutorialTick >= kReady; }

void GoTo(CXGameUIScene& scene, int step) {
  scene.m_iUITutorialStep = step;
  scene.m_iUITutorialTick = 0;
}

void SaveAutoControl() {
  GetSave<CXFileIOOptionsExt>()->m_iAutoBeforeTraining = 0;
  GetSave<CXFileIOGame>()->iAutoControl = 1;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  StoreSave<CXFileIOOptionsExt>();
}

void FeedMinerals(CXGameUIScene& scene) {
  XBattleGAS& gas = scene.m_XBattleGAS[0];
  const int step = scene.m_iUITutorialStep;
  if (step <= kStepSkill) {
    const Feed& feed = kFeeds[std::max(step, 0)];
    gas.fGAS += feed.fPerFrame;
    gas.fGASMax = step == kStepSkill ? std::min(gas.fGASMax + 10, feed.fMaximum) : feed.fMaximum;
  }
  gas.fGAS = std::clamp(gas.fGAS, 0.0f, std::max(gas.fGASMax, 0.0f));
}

void MoveMineralStep(CXGameUIScene& scene) {
  const XBattleGAS& gas = scene.m_XBattleGAS[0];
  if (gas.fGAS >= gas.fGASMax && IsReady(scene) && IsTappedAnywhere()) GoTo(scene, kStepUnit);
}

void MoveAutoStep(CXGameUIScene& scene) {
  if (!IsReady(scene) || !IsTapped(kAutoCorner)) return;
  GoTo(scene, kStepPause);
  SaveAutoControl();
}

// The short form ends here, on the heroes screen.
void OpenHeroes(CXGameUIScene& scene) {
  Running() = 0;
  CXGameUISingletons::GetInstPtr()->m_iBattleReserved = 1;  // who loses here has seen it
  scene.m_iUITutorialStep = 0;
  GetSystemFiles()->ResetGameUIFileTXT(kTextTraining);
  scene.m_iMenuHero = 1;
  scene.m_iUpgradeGuideStep = GetSave<CXFileIOOptionsExt>()->m_iUpgradeGuide != 0 ? 2 : 1;
  scene.m_iHeroTab = kHeroes;  // the guide raises one, whichever family fights
  scene.m_iMiniShopSelectID = scene.m_iSelectID[kHeroes];
}

void MovePauseStep(CXGameUIScene& scene) {
  if (!IsReady(scene)) return;
  int pressed = IsTapped(kPauseCorner);
  // The short form can't be skipped: there the key pauses as in every battle.
  if (scene.m_bUITutorialShort != 0) GetView()->GetBackClicked(pressed);
  if (pressed == 0) return;
  GetSave<CXFileIOOptionsExt>()->m_iPauseUsed = 1;
  StoreSave<CXFileIOOptionsExt>();
  if (scene.m_bUITutorialShort != 0) OpenHeroes(scene);
  GoTo(scene, scene.m_iUITutorialStep + 1);
  scene.SetUIPause();
}

void AskToSkip(const CXGameUIScene& scene) {
  int asked = IsClicked(scene.m_pButtons[kPressSkip], kSkip);
  GetView()->GetBackClicked(asked);
  if (asked == 0 || scene.m_iUITutorialStep == kStepMinerals || !IsReady(scene) ||
      scene.m_bUITutorialShort != 0)
    return;
  GetBattleUI()->Ask(kPopUpSkipTutorial, Text(10));
}

// A new view starts a normal battle.
void EndTutorial(CXGameUIScene& scene) {
  Running() = 0;
  scene.ResetViewBattle();
  Params().m_iResetGameMode = 0;
  Params().m_iBattleReady = 1;
  SaveAutoControl();
  GetSystemFiles()->ResetGameUIFileTXT(kTextTraining);
  GetBattleUI()->m_bTutorialAnswer = 0;
}

// The step in which a button can be pressed, and from which frame; -1: always
struct ButtonStep {
  int iStep, iFrom;
};
ButtonStep GetStep(const CXGameUIBattleCreateButton& button) {
  switch (button.m_iButtonKind) {
    case CXGameUIBattleCreateButton::kPlayerUnit: return {kStepUnit, kReady};
    case CXGameUIBattleCreateButton::kMineral: return {kStepMineralButton, kReady};
    case CXGameUIBattleCreateButton::kSkill:
      if (button.m_iID == 0) return {kStepSkill, kSkillReady};
      [[fallthrough]];
    default: return {-1, 0};
  }
}

void MoveButton(CXGameUIScene& scene, CXGameUIBattleCreateButton& button) {
  const bool isSkill = button.m_iButtonKind == CXGameUIBattleCreateButton::kSkill;
  if (isSkill && button.m_iID == 1) return;
  const ButtonStep own = GetStep(button);
  if (own.iStep < 0) {
    button.OnTransform();
    return;
  }
  if (scene.m_iUITutorialStep != own.iStep) {
    button.m_XCoolTime.fCharge = 0;
    button.OnCheck();
    return;
  }
  const bool isOther = own.iStep == kStepUnit && button.m_vPos.x != kFirstUnitX;
  if (isOther || scene.m_iUITutorialTick < own.iFrom) return;
  button.m_XCoolTime.fCharge = button.m_XCoolTime.fMax;
  if (!isSkill && button.m_bPressed != 0) GoTo(scene, own.iStep + 1);
  button.OnTransform();
}

// --- Drawing ---

void DrawText(int font, const std::string& text, const PVRTVec2& pos, float size,
              const PVRTVec3& colour, TextHAlignment align) {
  CXRender2D::DrawString(font, text, pos, size, colour, align, TextVAlignment::center);
}

void DrawShade(int tick, int from, float darkest) {
  if (tick < from) return;
  CXRender2D::DrawRectFull({0, 0, 0, std::min(darkest, static_cast<float>(tick - from) / 15)});
}

float Bob(int tick) { return std::sin(static_cast<float>(tick) * 0.17453293f) * 5; }

// The bubble fades in; false until it is there.
bool DrawBubble(int tick, int frame, const PVRTVec2& pos, bool fades, int line) {
  const int mode = tick - 25;
  const bool fading = fades && mode < 20;
  XRenderDESC desc;
  desc.m_iRenderMode = fading ? std::max(mode, 5) : 0;
  DrawSheetFrame({ui_battle04, kBubble, frame, pos, 1}, desc);
  if (fading) return false;
  constexpr int kFont = ID_FONT_REGULAR_NO_OUTLINE;
  const std::string text = Text(line);
  DrawText(kFont, text, pos, FitText(kFont, text, 48, 430), kTextColour, TextHAlignment::center);
  return true;
}

void DrawTutorialMinerals(const CXGameUIScene& scene) {
  const int step = scene.m_iUITutorialStep, tick = scene.m_iUITutorialTick;
  if (step == kStepMineralButton && tick >= 40 && tick % 10 <= 4) return;
  const XBattleGAS& gas = scene.m_XBattleGAS[0];
  const bool green = step == kStepSkill && gas.fGAS < gas.fGASMax && tick % 6 < 3;
  DrawMinerals(scene,
               green ? PVRTVec3(117 / 255.0f, 227 / 255.0f, 29 / 255.0f) : PVRTVec3(1, 1, 1));
}

void DrawPauseButton(const CXGameUIScene& scene) {
  XSheetFrame button = kPauseCorner;
  button.fScale = 0.8f;
  DrawSheetFrame(button);
  if (scene.m_iUITutorialStep == kStepPause && scene.m_iUITutorialTick > kReady &&
      scene.m_iCurTick % 20 < 10)
    DrawSheetFrame(button, Glowing());
}

void DrawAutoButton(const CXGameUIScene& scene) {
  const bool off = GetSave<CXFileIOGame>()->iAutoControl == 0 &&
                   (scene.m_iUITutorialTick <= kReady || scene.m_iCurTick % 20 < 10);
  XRenderDESC desc;
  if (off || (scene.m_iUITutorialStep == kStepPause && scene.m_bUITutorialShort != 0)) {
    desc.m_iRenderMode = kRenderTinted;  // as it looks without the lessons
    desc.m_vColor = {0.5f, 0.5f, 0.5f, 1};
  }
  DrawSheetFrame(kAutoCorner, desc);
}

void DrawPointer(const CXGameUIScene& scene) {
  const int step = scene.m_iUITutorialStep, tick = scene.m_iUITutorialTick;
  if (step < 0 || step >= static_cast<int>(std::size(kPointers))) return;
  const Pointer& pointer = kPointers[step];
  if (tick < pointer.iFrom) return;
  const PVRTVec2 pos = pointer.vPos + PVRTVec2(0, Bob(tick));
  if (!DrawBubble(tick, pointer.iFrame, pos, step != kStepSkill, step)) return;
  if (tick >= pointer.iFingerFrom) DrawHand(pointer.vFinger, pointer.fAngle, 1, tick);
}

void DrawBanner(const CXGameUIScene& scene) {
  DrawSheetFrame({ui_battle04, kBubble, 6, {568, 50}, 0.6f});
  DrawText(ID_FONT_REGULAR_NO_OUTLINE, Text(8), {568, 50}, 46, kTextColour, TextHAlignment::center);
  if (scene.m_iUITutorialStep == kStepMinerals || !IsReady(scene) || scene.m_bUITutorialShort != 0)
    return;
  DrawSheetButton(scene.m_pButtons[kPressSkip], kSkip);
  DrawText(ID_FONT_REGULAR, Text(9), {kSkip.vPos.x - 14, kSkip.vPos.y}, 26, {1, 1, 1},
           TextHAlignment::center);
}

void DrawLastText() {
  const std::string text = Text(7);
  if (text.empty()) return;
  DrawSheetFrame({ui_battle04, kBubble, 1, {568, 270}, 1});
  DrawText(ID_FONT_REGULAR_NO_OUTLINE, text, {568, 270}, 40, kTextColour, TextHAlignment::center);
}

// Money boxes of the hub's panel list, and hub elements that the tutorial leaves out
bool IsMoneyBox(int id) { return id >= 298 && id <= 300; }
bool IsHiddenElement(int id) {
  return (id >= 262 && id <= 265) || (id >= 277 && id <= 279) || (id >= 282 && id <= 284) ||
         id == 287;
}

}  // namespace

// New players steer and produce themselves.
void CXGameUIScene::StartTraining() {
  Running() = 1;
  int& automatic = GetSave<CXFileIOGame>()->iAutoControl;
  GetSave<CXFileIOOptionsExt>()->m_iAutoBeforeTraining = automatic;
  StoreSave<CXFileIOOptionsExt>();
  automatic = 0;
  GetSystemFiles()->LoadFileTXT("context_tutorial03", kTextTraining);
}

// The game was killed, or the battle left.
void CXGameUIScene::DropTraining() {
  Running() = 0;
  if (GetSave<CXFileIOOptionsExt>()->m_iAutoBeforeTraining != 0) SaveAutoControl();
}

// Only the way through the pause to the heroes.
void CXGameUIScene::StartShortTraining() {
  Running() = 1;
  m_iUITutorialStep = kStepPause;
  m_bUITutorialShort = 1;
  GetSystemFiles()->LoadFileTXT("context_tutorial03", kTextTraining);
}

void CXGameUIScene::OnMoveUITutorial() {
  if (Running() == 0 || GetView()->IsNextView() != 0) return;
  FeedMinerals(*this);
  if (!m_XPlayerControllerAction.IsHome()) return;
  OnMoveUIButtonTutorial();
  bool ended = false;
  switch (m_iUITutorialStep) {
    case kStepMinerals: MoveMineralStep(*this); break;
    case kStepAuto: MoveAutoStep(*this); break;
    case kStepPause: MovePauseStep(*this); break;
    case kStepLast:
      ended = (IsReady(*this) && IsTappedAnywhere()) || m_iUITutorialTick > kLastFrames;
      break;
    default: break;
  }
  if (!ended) AskToSkip(*this);
  if (ended || GetBattleUI()->m_bTutorialAnswer != 0)
    EndTutorial(*this);
  else
    ++m_iUITutorialTick;
}

void CXGameUIScene::OnMoveUIButtonTutorial() {
  constexpr int kSkillMotion = 6;
  const XPlayerControllerAction& hud = m_XPlayerControllerAction;
  if (Running() == 0 || GetView()->IsNextView() != 0 || m_XGetReadyFight.bFight == 0 ||
      (hud.bMove != 0 && hud.bReturn != 0))
    return;
  for (const auto& button : m_vecPlayerButtons) MoveButton(*this, *button);
  if (m_iUITutorialStep == kStepSkill && m_pXBase[0] != nullptr &&
      m_pXBase[0]->m_XRenderDESC.iCurMotion == kSkillMotion)
    GoTo(*this, kStepAuto);
}

void CXGameUIScene::OnDrawUITutorial() {
  if (Running() == 0) return;
  const int step = m_iUITutorialStep;
  DrawShade(m_iUITutorialTick,
            step == kStepLast    ? 0
            : step == kStepSkill ? kSkillReady
                                 : kReady,
            0.65f);
  DrawTutorialMinerals(*this);
  if (step >= kStepPause) DrawPauseButton(*this);
  if (step >= kStepAuto) DrawAutoButton(*this);
}

bool CXGameUIScene::IsButtonTutorial() const {
  return Running() != 0 && m_XPlayerControllerAction.IsHome();
}

void CXGameUIScene::OnDrawUIButtonTutorial() {
  if (!IsButtonTutorial()) return;
  std::sort(m_vecPlayerUnits.begin(), m_vecPlayerUnits.end(),
            [](const auto* a, const auto* b) { return a->m_fAttackPower < b->m_fAttackPower; });
  int rank = 0;
  for (CXGameUIBattleCreateButton* button : m_vecPlayerUnits)
    OnSetSortAttackPowerPlayer(button, rank);
  for (const auto& button : m_vecPlayerButtons) {
    if (button->m_iRow != 0) continue;
    button->OnRender2D();
    OnSetBestAttackPowerPlayer(button.get());
  }
  m_pXGameUIItemManager->OnRender2D();
  m_pXGameUIItemCoolTimeManager->OnRender2D();

  DrawPointer(*this);
  if (m_iUITutorialStep == kStepLast)
    DrawLastText();
  else
    DrawBanner(*this);
}

// The hub shows, but nothing in it reacts.
void CXGameUIScene::OnMoveUIMiniShopTutorial() {
  if (Running() == 0 || MovePopUps()) return;
  if (GetBattleUI()->m_pGameUIShop->IsOpen()) {
    GetBattleUI()->m_pGameUIShop->OnSetSendInApps();
    GetBattleUI()->m_pGameUIShop->OnTransform();
    return;
  }
  for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_HUB]) element->OnCheck();
  for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_PANELS])
    if (IsMoneyBox(element->m_iID)) element->OnCheck();
}

void CXGameUIScene::OnDrawUIMiniShopTutorial() {
  if (Running() == 0) return;
  const bool shown = m_iUITutorialStep == kStepHub && IsReady(*this);
  if (shown && IsTappedAnywhere()) {
    GoTo(*this, kStepLast);
    ResetUIPause();
  }
  ++m_iUITutorialTick;

  const bool menu = IsMenuOpen();
  if (m_iUIBattleCampaign == 0) {
    if (menu) OnDrawUIMiniShopPause();
    for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_PANELS])
      if (!menu && IsMoneyBox(element->m_iID)) element->OnRender2D();
  }
  if (shown) DrawShade(m_iUITutorialTick, kReady, 0.55f);
  if (!menu)
    for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[ID_SHOPSELECT_HUB])
      if (!IsHiddenElement(element->m_iID)) element->OnRender2D();
  DrawWindows();
  const int tick = m_iUITutorialTick;
  if (shown && DrawBubble(tick, 3, {480, 408 - Bob(tick)}, true, kStepHub))
    DrawHand({722, 575}, kFromRight, 1, tick);
}
