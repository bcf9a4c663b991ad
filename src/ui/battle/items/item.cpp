#include "ui/battle/items/item.h"

#include <algorithm>
#include <string>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_files.h"
#include "battle/objects/camera.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item_sides.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"
namespace {

constexpr int kCountDownMotion = 84;
constexpr float kFrameScale = 0.48f;
constexpr int kUseSound = 55;

// Tips that tell why a tapped item can't be used now
enum Tip {
  kNoTip = 0,
  kTipTooDear = 2,
  kTipEnemyFast = 3,
  kTipStopped = 4,
  kTipFull = 6,
  kTipNoEnemy = 7,
  kTipNoUnit = 8
};

// Icons on the frame: their scale, and for the factory's items their frame.
struct Look {
  float scale;
  int factoryFrame;
};
constexpr Look kLooks[15] = {{1, -1},       {0.6804f, -1}, {0.6804f, -1}, {0.7776f, -1},
                             {0.7128f, -1}, {0.6804f, -1}, {0.6804f, -1}, {0.7452f, -1},
                             {0.7452f, -1}, {0.72f, -1},   {0.945f, 0},   {0.945f, 2},
                             {0.945f, 3},   {0.945f, 4},   {0.945f, 5}};

// Items that need the side's first base.
bool NeedsBase(int kind) { return kind == ID_COUNTITEM_NUCLEAR || kind >= ID_COUNTITEM_METEOR; }

void ShowTip(int kind) {
  XBattleState& scene = *GetBattleState();
  scene.m_iTipsKind = kind;
  scene.m_iTipsTick = 1;
  scene.m_iTipsClose = 0;
  CXMusic::OnPlayWave(kWaveConfirm);
}

// Why the player can't use an item of this kind now; kNoTip with `able` false: no word about it.
Tip FindObstacle(int kind, bool tapped, bool& able) {
  const XItemSide side(0);
  const XBattleGAS& gas = side.GAS();
  const CXObjManager& field = *GetObjManager();
  able = false;
  switch (kind) {
    case ID_COUNTITEM_LIGHTNING:
      if (side.OpposingGAS().iCoolTimeItemTick != 0) return kTipEnemyFast;
      break;
    case ID_COUNTITEM_COOLINGTIME:
      if (gas.IsSilenced()) return kTipStopped;
      if (IsFull(gas)) return kTipFull;
      if (tapped && side.HasTooDearUnits()) return kTipTooDear;
      break;
    case ID_COUNTITEM_ZOMBIEBOMB:
      if (field.m_vecUnits[1].empty()) return kTipNoEnemy;
      break;
    case ID_COUNTITEM_STIMPACK:
      if (field.m_vecUnits[0].empty()) return kTipNoUnit;
      break;
    default: break;
  }
  able = !NeedsBase(kind) || side.HasFirstBase();
  return kNoTip;
}

void Draw(const VXSPRITE* sheet, const PVRTVec3& pos, const XRenderDESC& desc, float scale) {
  CXRender2D::DrawSpriteSDF(sheet, pos, {0, 0, 0}, {scale, scale, scale}, &desc);
}

XRenderDESC Frame(int motion, int frame) {
  XRenderDESC desc;
  desc.iCurMotion = motion;
  desc.iAniCurFrame = frame;
  return desc;
}

}  // namespace

CXBox* XItemSide::FindBase(int side) {
  for (int member = side; member < kBattleSides; member += 2)
    if (CXObj* base = GetBattleState()->m_pXBase[member]) return base->AsBox();
  return nullptr;
}

bool XItemSide::HasTooDearUnits() const {
  const XBattleState& scene = *GetBattleState();
  const auto& buttons = iSide == 0 ? scene.m_vecPlayerButtons : scene.m_vecEnemyButtons;
  return std::any_of(buttons.begin(), buttons.end(), [&](const auto& button) {
    return button->m_iTypeBase == iSide &&
           button->m_iButtonKind == CXGameUIBattleCreateButton::kMineral &&
           button->m_fBattleGASMin > GAS().fGASMax;
  });
}

bool XItemSide::HasFirstBase() const { return GetBattleState()->m_pXBase[iSide] != nullptr; }
XBattleGAS& XItemSide::GAS() const { return GetBattleState()->m_XBattleGAS[iSide]; }
XBattleGAS& XItemSide::OpposingGAS() const { return GetBattleState()->m_XBattleGAS[1 - iSide]; }

bool IsFighting(const CXPlayer& unit) {
  return !unit.IsDeactive() && unit.m_bEnable != 0 && unit.m_fHP != 0;
}

bool IsFightingOrInWalker(const CXPlayer& unit) {
  return IsFighting(unit) || (unit.m_bMechanicMode != 0 && unit.m_fHP != 0 && !unit.IsDeactive());
}

CXPlayer* GetWalker(const CXPlayer& unit) { return unit.m_ppTarget[ID_TARGET_BOX_VEHICLE]; }

CXGameUIItem::CXGameUIItem()
    : m_XRenderDESC(XRenderDESC::Zero()), m_pXButton(std::make_unique<CXButton>()) {}
CXGameUIItem::~CXGameUIItem() = default;

void CXGameUIItem::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
}

void CXGameUIItem::Initialize() {
  if (m_iCountDown == kCountDown) SetStopCamera();
}

// A bomb's countdown holds the view where it is.
void CXGameUIItem::SetStopCamera() {
  CXRenderCamera* camera = GetCamera();
  if (m_iKind != ID_COUNTITEM_NUCLEARCOUNT || camera == nullptr || camera->m_pTarget == nullptr)
    return;
  const PVRTVec3 place = camera->m_pTarget->m_vTransform;
  for (CXObj* object : GetObjManager()->m_listType[kGroupMap])
    if (dynamic_cast<CXCamera*>(object) != nullptr) object->m_vTransform = place;
  camera->m_vVelocity = {0, 0, 0};
  if (camera->m_pMainCamera[kCameraMap] != nullptr)
    camera->m_pTarget = camera->m_pMainCamera[kCameraMap];
  camera->ResetCamZoom();
  camera->ResetCamSaved();
  camera->OnMoveCamera();
}

void CXGameUIItem::OnMove() {
  if (IsBattleEnding()) return;
  if (m_iSide == 0)
    OnMovePlayer();
  else
    OnMoveEnemy();
}

void CXGameUIItem::OnCheck() {
  XBattleState& scene = *GetBattleState();
  if (m_iSide == 0 && m_iKind == ID_COUNTITEM_HEAL) scene.m_bHealItem = 1;
  const bool isVS = CXGameUIParams::GetInstPtr()->m_iGameMode == MODE_VS;
  if (isVS && NeedsBase(m_iKind) && !XItemSide(m_iSide).HasFirstBase())
    scene.m_pXGameUIItemManager->OBM_SendDelObjMsg(this);
  if (m_iCountDown > 0) --m_iCountDown;
  if (m_iWaitTick != 0) ++m_iWaitTick;
}

bool CXGameUIItem::IsTapped() {
  const bool bomb = m_iKind == ID_COUNTITEM_NUCLEARCOUNT;
  XSheetFrame button{ui_battle02, 3, 0, {m_vPos.x, m_vPos.y}, kFrameScale};
  if (bomb) button = {ui_battle20, kCountDownMotion, 0, {m_vPos.x, m_vPos.y}};
  if (!IsClicked(*m_pXButton, button)) return false;
  const PVRTVec4 box = GetTouchBox(button);
  platform::log("CXGameUIItem::OnMovem, %d, %.2f, %.2f, %.2f, %.2f", m_iKind, box.x, box.y, box.z,
                box.w);
  return true;
}

void CXGameUIItem::OnMovePlayer() {
  const CXBox* base = XItemSide(0).OwnBase();
  if (base == nullptr || base->m_fHP == 0) return;
  const bool tapped = IsTapped();
  const bool automatic = GetSave<CXFileIOGame>()->iAutoControl != 0;
  bool use = tapped || automatic;
  if (automatic && !tapped) {
    if (NeedsBase(m_iKind)) return;
    if (m_iKind == ID_COUNTITEM_NUCLEARCOUNT)
      use = false;
    else if (!IsUseful())
      return;
  }
  if (m_iKind == ID_COUNTITEM_NUCLEARCOUNT && m_iCountDown == 0) use = true;
  if (!use) return;
  bool able = false;
  const Tip tip = FindObstacle(m_iKind, tapped, able);
  if (tip != kNoTip && tapped) ShowTip(tip);
  if (!able) return;
  OnUseItem();
  CXMusic::OnPlayWave(kUseSound);
  SpendUse();
}

void CXGameUIItem::OnMoveEnemy() {
  const CXBox* base = XItemSide(1).OwnBase();
  if (base == nullptr || base->m_fHP == 0 || !IsUseful()) return;
  OnUseItem();
  SpendUse();
}

void CXGameUIItem::SpendUse() {
  if (--m_iCount >= 1) return;
  m_iCount = 0;
  GetBattleState()->m_pXGameUIItemManager->OBM_SendDelObjMsg(this);
}

void CXGameUIItem::OnRender2D() {
  if (m_iSide == 0) OnDraw();
  ++m_iTick;
}

bool CXGameUIItem::IsDimmed() const {
  const XItemSide side(0);
  if (m_iKind == ID_COUNTITEM_LIGHTNING) return side.OpposingGAS().iCoolTimeItemTick != 0;
  return m_iKind == ID_COUNTITEM_COOLINGTIME &&
         (IsFull(side.GAS()) || side.GAS().IsSilenced() || !side.HasFirstBase());
}

void CXGameUIItem::OnDraw() {
  if (IsBattleEnding() || m_iKind < 1 || m_iKind > ID_COUNTITEM_STIMPACK) return;
  if (m_bShowInRow != 0 && m_vPos.x == 0) return;  // the row gives it a place in the next frame
  const CXObj* first = GetBattleState()->m_pXBase[0];
  const CXPlayer* base = first != nullptr ? const_cast<CXObj*>(first)->AsPlayer() : nullptr;
  if (NeedsBase(m_iKind) && (base == nullptr || base->m_fHP == 0)) return;

  const float held = GetHeldScale(*m_pXButton);
  const bool bomb = m_iKind == ID_COUNTITEM_NUCLEARCOUNT;
  if (!bomb) Draw(XBattleState::GetSheet(ui_battle02), m_vPos, Frame(3, 4), kFrameScale * held);
  const Look& look = kLooks[m_iKind];
  const VXSPRITE* sheet = m_pXSprite;
  XRenderDESC desc = m_XRenderDESC;
  if (look.factoryFrame >= 0) {
    sheet = XBattleState::GetSheet(ui_battle23);
    desc = Frame(26, look.factoryFrame);
  } else if (bomb && m_bShowInRow == 0) {
    sheet = XBattleState::GetSheet(ui_battle20);
    desc = Frame(kCountDownMotion, GetLoopFrame(ui_battle20, kCountDownMotion, m_iTick));
  }
  Draw(sheet, m_vPos, desc, look.scale * held);
  if (IsDimmed()) {
    desc.m_iRenderMode = desc.m_iModuleMode = kRenderTinted;
    desc.m_vColor = {0.65f, 0.65f, 0.65f, 1};
    Draw(sheet, m_vPos, desc, look.scale * held);
  }
  const auto write = [&](int font, int number, const PVRTVec2& offset, float size) {
    CXRender2D::DrawString(font, CXSystemFiles::GetComma(static_cast<uint64_t>(number)),
                           {m_vPos.x + offset.x, m_vPos.y + offset.y}, size, {1, 1, 1},
                           TextHAlignment::center, TextVAlignment::center);
  };
  if (bomb) write(2, std::max(m_iCountDown / 30, 0), {80, 0}, 90);
  if (m_iCount > 1) write(ID_FONT_BOLD, m_iCount, {35, 15}, 60);
}
