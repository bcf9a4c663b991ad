#include "battle/structures/ui_button.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/base.h"
#include "data/file_io.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "render/geometry.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kReadyTick = 15;  // of the battle
constexpr int kBlinkTicks = 80;

bool IsGunButton(const CXUIButton& button) {
  return button.m_iButtonKind == kButtonWeapon1 || button.m_iButtonKind == kButtonWeapon2;
}

CXBox* GetShip(const CXUIButton& button) {
  CXPlayer* ship = button.m_ppTarget[ID_TARGET_PARENT];
  return ship != nullptr ? ship->AsBox() : nullptr;
}

XBattleGAS* GetGAS(int side) {
  XBattleState* scene = GetBattleState();
  return scene != nullptr && side >= 0 && side < kBattleSides ? &scene->m_XBattleGAS[side]
                                                              : nullptr;
}

bool IsSilenced(int side) {
  const XBattleGAS* gas = GetGAS(side);
  return gas == nullptr || gas->IsSilenced();
}

bool IsTutorial() {
  const CXGameUISingletons* registry = CXGameUISingletons::GetInstPtr();
  return registry != nullptr && registry->m_iTutorial != 0;
}

// The parts of the ship that a gun button fires off.
template <class Function>
void ForEachPart(const CXBox& ship, int kind, Function function) {
  const int count = static_cast<int>(ship.m_pXPartsModule.size());
  for (int part = 0; part < count; ++part) {
    const int gun = ship.m_iShipModel == 538 ? part / 2 : part == 1;
    const bool more = part >= 2 && ship.m_iShipModel == 0;  // the plain base has two
    if (!more && gun == kind - kButtonWeapon1) function(part);
  }
}

// The button goes with the parts that it fires.
bool AreGunsGone(const CXBox& ship, int kind) {
  if (ship.m_pXPartsModule.empty()) return false;
  bool gone = true;
  ForEachPart(ship, kind, [&](int part) {
    const bool main = ship.m_iShipModel == 538 || part <= 1;
    if (main && ship.m_pXPartsModule[part].m_vPos != PVRTVec2(0, 0)) gone = false;
  });
  return gone;
}

bool IsOrderVain(CXUIButton& button, const CXBox& ship) {
  if (IsGunButton(button)) return false;
  const float x = ship.m_vTransform.x, facing = ship.GetRotateY();
  const bool vain = button.m_iButtonKind == kButtonAdvance ? (x - ship.m_vStartPos.x) * facing > 0
                                                           : (x - GetAdvanceEnd(ship)) * facing < 0;
  return vain || button.GetBattleGunCount() != 0;
}

// ---- How computer sides, and the player's guns on their own, decide

struct XGunRule {
  int iRate, iFactor;  // places in the play type
  int iWeapon;         // of the ship, with the targets in its range
};

// Guns are held back while the player's ship is well or has nobody in range.
bool MayFire(const CXBox& ship, int kind, const XBattlePlayType& play) {
  const XGunRule rule = kind == kButtonWeapon1 ? XGunRule{103, 101, 2} : XGunRule{104, 102, 3};
  if (!CXSurface::IsRandom(100, play[rule.iRate])) return true;
  return ship.m_XBattleShipWeapon[rule.iWeapon].iCount != 0 &&
         ship.m_fHP < ship.m_fFullHP * play[rule.iFactor];
}

bool MayOrder(const CXBox& ship, int kind, int tick, const XBattlePlayType& play) {
  constexpr int kOrderRate = 105;
  const float share = ship.m_fFullHP != 0 ? ship.m_fHP / ship.m_fFullHP : 0;
  if (!CXSurface::IsRandom(100, play[kOrderRate])) return false;
  if (kind == kButtonAdvance) return share >= 0.3f && tick % (share < 0.5f ? 100 : 70) == 0;
  return share < 0.3f || tick % (share < 0.6f ? 30 : 60) == 0;
}

bool MayPress(const CXUIButton& button) {
  const CXBox* own = GetSideBase(0);
  XBattlePlayType play;
  CXGameUIPlayType::GetInstPtr()->OnSetPlayType(button.m_iGroupBase, play);
  return IsGunButton(button) ? MayFire(*own, button.m_iButtonKind, play)
                             : MayOrder(*own, button.m_iButtonKind, button.m_iCurTick, play);
}

// ---- Drawing

XRenderDESC Look(int motion, int frame, float depth) {
  XRenderDESC desc;
  desc.iCurMotion = motion;
  desc.iAniCurFrame = frame;
  desc.m_bProjection = 1;
  desc.m_fProjectionZ = depth;
  return desc;
}

void DrawGauge(const CXUIButton& button, float share) {
  const PVRTVec3& pos = button.m_vTransform;
  const XRenderDESC frame = Look(13, 1, pos.z);
  CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(ui_battle23), pos, {0, 0, 0}, button.m_vScale,
                            &frame);
  const VXSPRITE* sheet = XBattleState::GetSheet(ui_battle19);
  const platform::Texture* texture =
      sheet != nullptr && sheet->pBitmap != nullptr ? sheet->pBitmap->pTexture.get() : nullptr;
  if (texture == nullptr) return;
  constexpr float kScale = 0.4f;
  const float w = static_cast<float>(texture->width()), h = static_cast<float>(texture->height());
  const float shown = w * std::min(share, 1.0f);
  XRenderDESC desc = Look(0, 0, pos.z - 1);
  desc.m_pBitmap = sheet->pBitmap;
  CXRender2D::DrawSprite(pos.x - w * kScale / 2, pos.y + 27 - h * kScale / 2, shown * kScale,
                         h * kScale, 0, 0, shown, h, &desc);
}

// A lightning over the button fades in and out while its side is silenced.
void DrawSilence(const CXUIButton& button, int tick, int length) {
  XRenderDESC desc = Look(27, 0, button.m_vTransform.z);
  if (tick < 30) {
    desc.m_iRenderMode = std::min(tick / 2 + 5, 19);
  } else if (length != 0 && tick > length - 30) {
    desc.m_iRenderMode = std::max(19 - (tick - length + 30) / 2, 5);
  }
  CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(ui_battle23),
                            button.m_vTransform - PVRTVec3(0, 10, 0), {0, 0, 0},
                            button.m_vScale * 1.1f, &desc);
}

bool IsOrderShown(const CXUIButton& button) {
  const CXBox* ship = GetShip(button);
  const XCoolTimeAttack& charge = button.m_XCoolTimeAttack;
  if (ship == nullptr || IsSilenced(0) || charge.fCharge < charge.fMax) return false;
  switch (ship->m_XRenderDESC.iCurMotion) {
    case 1:
    case 12:
    case 13:
    case 16:
    case 17:
    case 18:
    case 19: return true;
    default: return false;
  }
}

}  // namespace

CXUIButton::CXUIButton() : m_pXButton(std::make_unique<CXButton>()) {}

CXUIButton::~CXUIButton() = default;

void CXUIButton::SetGroupBase(int side) {
  m_iGroupBase = side;
  if (side != 0) m_bGroupBase = 1;
}

void CXUIButton::Initialize() {
  if (m_iCurTick == 0) m_vScaleBase = m_vScale;
}

void CXUIButton::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
}

void CXUIButton::OnMove() {
  const CXPlayer* ship = m_ppTarget[ID_TARGET_PARENT];
  if (ship == nullptr) return;
  for (int axis = 0; axis < 3; ++axis) {
    if (m_vFollow[axis] != 0) m_vTransform[axis] = ship->m_vTransform[axis] + m_vLinkOffset[axis];
  }
}

int CXUIButton::GetBattleGunCount() {
  if (m_pXObjManager == nullptr) return 0;
  int count = 0;
  for (CXObj* obj : m_pXObjManager->m_listType[kGroupButton]) {
    const auto* button = dynamic_cast<const CXUIButton*>(obj);
    if (button != nullptr && !button->IsDeactive() && IsGunButton(*button) &&
        button->m_iGroupBase == m_iGroupBase) {
      ++count;
    }
  }
  return count;
}

void CXUIButton::OnCheck() {
  CXObj::OnCheck();
  CheckReleaseTargetLink();
  const XBattleState* scene = GetBattleState();
  const CXBox* ship = GetShip(*this);
  if (scene == nullptr || ship == nullptr || scene->m_iBattleTick < kReadyTick ||
      IsSilenced(m_iGroupBase) || IsTutorial()) {
    return;
  }
  const int motion = ship->m_XRenderDESC.iCurMotion;
  const bool sinks = motion == 13 || motion == 15;
  if (ship->m_fHP == 0 || IsBattleDecided() || (sinks && m_iButtonKind != kButtonRetreat) ||
      (IsGunButton(*this) && AreGunsGone(*ship, m_iButtonKind))) {
    OnSendMessage(kMessageRelease, nullptr);
    return;
  }

  XCoolTimeAttack& charge = m_XCoolTimeAttack;
  if (IsOrderVain(*this, *ship)) charge.fCharge = 0;
  if (charge.fCharge == 0) m_bCoolTimeFull = 0;
  charge.fCharge = std::min(charge.fCharge + charge.fRate, charge.fMax);
  if (charge.fCharge >= charge.fMax && m_bCoolTimeFull == 0) m_iBlinkTick = m_bCoolTimeFull = 1;
  if (m_iBlinkTick != 0 && ++m_iBlinkTick > kBlinkTicks) m_iBlinkTick = 0;
}

void CXUIButton::OnRender2D() {
  const XBattleState* scene = GetBattleState();
  if (scene == nullptr || scene->m_iBattleTick < kReadyTick || m_bVisible == 0) return;
  if (m_iGroupBase == 0) {
    const CXBox* ship = GetShip(*this);
    const bool order = !IsGunButton(*this);
    if (order && !IsOrderShown(*this)) return;
    if (!order || m_iBlinkTick == 0 || ship->m_iCurTick % 20 > 9) {
      CXPlayer::OnRender2D();
      OnDrawButton();
    }
  }
  OnTouch();
}

void CXUIButton::OnDrawButton() {
  constexpr int kFont = 4;
  constexpr float kGrey = 0.866f;  // a font's colour weighs twice: 0.75 on the picture
  const XBattleGAS* gas = GetGAS(0);
  if (!IsGunButton(*this) || m_bVisible == 0 || gas == nullptr) return;
  const XCoolTimeAttack& charge = m_XCoolTimeAttack;
  const bool charges = charge.fCharge < charge.fMax;
  const bool grey = charges || gas->fGAS < static_cast<float>(m_iButtonPrice) || IsSilenced(0);

  XRenderDESC text;
  text.m_fProjectionZ = m_vTransform.z;
  text.m_bProjection = 0;
  CXRender2D::DrawString(kFont, std::to_string(m_iButtonPrice), {m_vTransform.x, m_vTransform.y},
                         50 * GetHeldScale(*m_pXButton), PVRTVec3(grey ? kGrey : 1.0f),
                         TextHAlignment::center, TextVAlignment::center, &text);
  if (charges) DrawGauge(*this, charge.fCharge / charge.fMax);
  if (gas->iProduceStopTick2 != 0) {
    DrawSilence(*this, gas->iProduceStopTick2, GetBattleState()->m_iWeaponStopTime);
  }
}

void CXUIButton::OnTouch() {
  if (GetSideBase(0) == nullptr || m_bVisible == 0 || IsSilenced(m_iGroupBase) || IsTutorial()) {
    return;
  }
  bool pressed = false;
  if (m_bGroupBase == 0) {
    const PVRTVec3 &at = m_vTransform, &size = m_vCollide;
    const auto project = [&at](float x, float y) {
      return PVRTVec2(CXGeometry::PROJ_X(x, at.z), CXGeometry::PROJ_Y(y, at.z));
    };
    const PVRTVec2 from = project(at.x - size.x / 2, at.y - size.y / 2);
    const PVRTVec2 to = project(at.x + size.x / 2, at.y + size.y / 2);
    CXMouse* mouse = GetMouse();
    pressed = mouse != nullptr && mouse->IsButton(m_pXButton.get(), from, to - from, 1, 0) != 0;
    // The stick lies over the buttons of the own base.
    const CXGameUIJoyStick* stick = GetGameUIJoyStick();
    if (stick != nullptr && stick->IsOnControls(m_pXButton->m_vPressPos)) {
      m_pXButton->Reset();
      pressed = false;
    }
  }
  const bool alone =
      m_bGroupBase != 0 || (IsGunButton(*this) && GetSave<CXFileIOGame>()->iAutoControl != 0);
  if (!pressed && alone) pressed = MayPress(*this);
  if (pressed) Press();
  m_vScale = m_vScaleBase * GetHeldScale(*m_pXButton);
}

void CXUIButton::Press() {
  XBattleGAS* gas = GetGAS(m_iGroupBase);
  CXBox* ship = GetShip(*this);
  const float price = static_cast<float>(m_iButtonPrice);
  const bool unarmed = IsGunButton(*this) && ship != nullptr && ship->m_pXPartsModule.empty();
  if (gas == nullptr || gas->fGAS < price || m_XCoolTimeAttack.fCharge < m_XCoolTimeAttack.fMax ||
      ship == nullptr || ship->m_fHP <= 0 || unarmed) {
    return;
  }
  gas->fGAS -= price;
  m_XCoolTimeAttack.fCharge = 0;
  CXMusic::OnPlayWave(kWaveClick);
  if (IsGunButton(*this)) {
    ForEachPart(*ship, m_iButtonKind, [ship](int part) {
      if (part < static_cast<int>(ship->m_piPartBlink.size())) ship->m_piPartBlink[part].iBlink = 1;
    });
    OnSendMessage(kMessageRelease, nullptr);
    return;
  }
  platform::log("ID_ICON_WEAPON03, ");
  (m_iButtonKind == kButtonAdvance ? ship->m_bBaseAdvance : ship->m_bBaseRetreat) = 1;
}
