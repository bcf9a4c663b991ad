#include <algorithm>
#include <string>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_files.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/script.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

namespace {

using Button = CXGameUIBattleCreateButton;

constexpr int kFaceNewDeck = 20;
constexpr int kFastStart = 29;  // frames in which the cooling-time item lights everything up
constexpr PVRTVec3 kWhite{1, 1, 1};

void Draw(int sheet, const PVRTVec3& pos, const PVRTVec3& scale, const XRenderDESC& desc) {
  if (const VXSPRITE* sprite = XBattleState::GetSheet(sheet))
    CXRender2D::DrawSpriteSDF(sprite, pos, {0, 0, 0}, scale, &desc);
}

XRenderDESC Look(int motion, int frame = 0) {
  XRenderDESC desc = XRenderDESC::Zero();
  desc.iCurMotion = motion;
  desc.iAniCurFrame = frame;
  return desc;
}

void DrawText(int font, const std::string& text, const PVRTVec3& pos, float size) {
  CXRender2D::DrawString(font, text, {pos.x, pos.y}, size, kWhite, TextHAlignment::center,
                         TextVAlignment::center);
}

PVRTVec3 PressedScale(const Button& button) {
  return button.m_vScale * GetHeldScale(*button.m_pButton);
}

const XBattleGAS& GAS() { return GetBattleState()->m_XBattleGAS[0]; }

bool IsHighestLevel(const Button& button) {
  return button.m_iButtonKind == Button::kMineral &&
         button.m_iPressCount >= button.m_iUnitsPerPress;
}

// A press would come to nothing, whatever the charge says.
bool IsRefused(Button& button) {
  const bool poor = GAS().fGAS < button.GetPrice();
  switch (button.m_iButtonKind) {
    case Button::kMineral: return !IsHighestLevel(button) && (poor || GAS().IsSilenced());
    case Button::kSkill: return GAS().IsSilenced() || GetBattleState()->IsCutScene();
    default: break;
  }
  const bool usable = button.m_bReady && button.m_bUnlocked && button.m_bProduceEnabled &&
                      button.m_bActiveRow && !button.m_iRow;
  return !usable || poor || GAS().IsSilenced() ||
         (button.m_pIconFxFade && button.m_pIconFxFade[0].bShown);
}

// The part of the cover that is left while the button charges, 0 to 1.
float CoverShare(Button& button) {
  if (IsHighestLevel(button)) return 0;
  if (IsRefused(button)) return 1;
  const XCoolTimeAttack& charge = button.m_XCoolTime;
  const int fast = GAS().iCoolTimeItemTick;
  const bool ready = button.m_iBoostUnits || button.m_iUpgradeSteps ||
                     (button.IsUnit() && fast && fast <= kFastStart);
  if (ready || charge.fMax <= 0) return 0;
  const float left = std::clamp(1 - charge.fCharge / charge.fMax, 0.0f, 1.0f);
  // The lower end of a round button hardly shows.
  constexpr float kSeen = 0.25f;
  return left > 0 && button.m_iButtonKind == Button::kSkill ? kSeen + (1 - kSeen) * left : left;
}

struct Cover {
  int sheet;
  float scale;
  PVRTVec3 offset;
};
const Cover& CoverOf(const Button& button) {
  static constexpr Cover kMineral{ui_battle29, 0.8f, {0, -3, 0}};
  static constexpr Cover kUnit{ui_battle30, 1, {-1, -7, 0}};
  static constexpr Cover kSkill{ui_battle32, 0.85f, {0, 0, 0}};
  return button.m_iButtonKind == Button::kMineral ? kMineral
         : button.m_iButtonKind == Button::kSkill ? kSkill
                                                  : kUnit;
}

// The cover goes down from the top as the charge fills.
void DrawCover(Button& button) {
  const float share = CoverShare(button);
  if (share <= 0) return;
  const Cover& cover = CoverOf(button);
  const PVRTVec3 pos = button.m_vPos + cover.offset;
  const PVRTVec3 scale =
      PVRTVec3{cover.scale, cover.scale, cover.scale} * GetHeldScale(*button.m_pButton);
  PVRTVec4 box{-50, -55, 100, 110};
  CXRender2D::GetCollideBox(XBattleState::GetSheet(cover.sheet), 0, 0, scale, box);
  const float height = box.w * share;
  const PVRTVec4 clip{pos.x + box.x, pos.y + box.y + box.w - height, box.z, height};
  CXSurface::OnBeginClip(clip);
  Draw(cover.sheet, pos, scale, Look(0));
  CXSurface::OnEndClip(clip);
}

void DrawFace(const Button& button) {
  const bool newDeck = button.IsUnit() && button.m_iPage != 0;
  XRenderDESC desc = Look(newDeck ? kFaceNewDeck : button.m_XRenderDESC.iCurMotion);
  Draw(ui_battle10, button.m_vPos, PressedScale(button), desc);
  const bool levelsUp = button.m_iButtonKind == Button::kMineral && button.m_iUpgradeSteps;
  if (!levelsUp || GAS().IsSilenced() || button.m_iTick % 20 > 9) return;
  Draw(ui_battle10, button.m_vPos, PressedScale(button), Glowing(desc));
}

// Armours stand in front of the hero that wears them.
void DrawArmour(const Button& button, const PVRTVec3& pos, float grown) {
  struct Place {
    PVRTVec3 offset;
    float scale;
  };
  constexpr Place kPlaces[3] = {{{-10, 24, 0}, 0.33f}, {{-12, 16, 0}, 0.36f}, {{-5, 10, 0}, 0.3f}};
  const int index = std::clamp(button.m_iSpecialID - kFirstMechanic, 0, 2);
  const VXSPRITE* sheet = GetBattleState()->m_pXWindowSprite[kSheetMechanic01 + index];
  if (!sheet) return;
  const float scale = kPlaces[index].scale * grown;
  const XRenderDESC desc = Look(0);
  CXRender2D::DrawSpriteSDF(sheet, pos + kPlaces[index].offset, {0, 0, 0}, {scale, scale, scale},
                            &desc);
}

// Where the figure stands on its button, and how large: only the upper body shows.
XIconPlace PlaceOfFigure(int family, int unit) {
  XIconPlace place = GetFigurePlace(family, unit);
  const PVRTVec3 lift{0, -5, 0};
  switch (family) {
    case kHeroes:
      place.fScale = GetCardPlace(family, unit).fScale;
      place.vOffset += lift;
      return place;
    case kDevils: return GetDevilPlace(unit, 0.55f, {-20, 45, 0});
    default:
      place.fScale *= 1.1f;
      place.vOffset = (place.vOffset + lift) * 1.1f;
      if (unit >= 8) place.vOffset.y += unit == 8 ? 5 : 10;
      return place;
  }
}

void DrawUnit(const Button& button) {
  if (!button.m_bProduceEnabled) return;
  const float grown = GetHeldScale(*button.m_pButton);
  const PVRTVec2 size = PVRTVec2{85, 70} * grown;
  const PVRTVec3& pos = button.m_vPos;
  XUnitIcon icon;
  icon.iFamily = std::clamp(button.m_iFamily, 0, 3);
  icon.iUnit = button.m_iID - kUnitFamilies[icon.iFamily].iFirstObject;
  icon.iTick = button.m_iTick;
  icon.vClip = {pos.x - size.x / 2, pos.y - size.y / 2 - 16, size.x, size.y + 13};
  XRenderDESC desc = Look(1);
  const int fast = GAS().iCoolTimeItemTick;
  if (fast >= 1 && fast <= 11) {
    desc.m_iRenderMode = 3;
    desc.m_fAlpha = static_cast<float>(20 * fast);
  }
  if (icon.iFamily == 0) {
    const int costume =
        static_cast<int>(GetSave<CXFileIOGameExt>()
                             ->m_XPlayerLevelIO[kLevelHeroes][std::clamp(icon.iUnit, 0, 127)]
                             .XParts[ID_PARTS06]
                             .fLV);
    CXGameUIPlayType::GetInstPtr()->GetBattleCostume(desc, 0, icon.iUnit, costume, icon.pSprite);
  }
  const XIconPlace place = PlaceOfFigure(icon.iFamily, icon.iUnit);
  const float scale = place.fScale * grown;
  DrawUnitIcon(icon, pos + place.vOffset, {scale, scale, scale}, desc);
  if (button.m_iSpecialID) DrawArmour(button, pos, grown);
}

void DrawIcon(const Button& button) {
  if (!button.m_bShowIcon) return;
  if (button.IsUnit())
    DrawUnit(button);
  else
    Draw(ui_battle23, button.m_vPos, PressedScale(button), Look(0, button.m_iSlot));
}

void DrawPrice(Button& button) {
  const PVRTVec3& pos = button.m_vPos;
  const int price = static_cast<int>(button.GetPrice());
  if (button.m_iButtonKind == Button::kMineral) {
    if (IsHighestLevel(button)) {
      DrawText(ID_FONT_BOLD, "MAX", pos + PVRTVec3{0, 36, 0}, 34);
      return;
    }
    const auto level = static_cast<uint64_t>(button.m_iPressCount + 1);
    DrawText(ID_FONT_BOLD, "LV " + CXSystemFiles::GetComma(level), pos + PVRTVec3{0, -44, 0}, 30);
    DrawText(ID_FONT_BOLD, CXSystemFiles::ToString(price), pos + PVRTVec3{0, 40, 0}, 34);
  } else if (button.IsUnit() && button.m_bProduceEnabled) {
    const bool full = !button.m_bReady && button.m_iTick % 60 < 30;
    DrawText(ID_FONT_BOLD, full ? "MAX" : CXSystemFiles::ToString(price), pos + PVRTVec3{0, 42, 0},
             price > 9999 ? 28 : 34);
  }
}

void DrawBoost(const Button& button) {
  if (!button.IsUnit() || !button.m_bProduceEnabled) return;
  if (button.m_bDoubleBoost) {
    XRenderDESC desc = Look(19);
    const int pulse = button.m_iTick / 3 % 30;
    desc.m_iRenderMode = pulse <= 14 ? pulse + 5 : 34 - pulse;
    const float grown = GetHeldScale(*button.m_pButton);
    Draw(ui_battle02, button.m_vPos, PVRTVec3{0.45f, 0.55f, 0.5f} * grown, desc);
  }
  if (button.m_iBoostUnits && GAS().iCoolTimeItemTick > kFastStart)
    DrawText(ID_FONT_BOLD, CXSystemFiles::GetComma(static_cast<uint64_t>(button.m_iBoostUnits)),
             button.m_vPos + PVRTVec3{25, -30, 0}, 34);
}

// The mark of a stopped production fades in, stays, and fades out.
void DrawStop(const Button& button) {
  const int tick = GAS().iProduceStopTick2;
  if (!tick) return;
  const int length = GetBattleState()->m_iWeaponStopTime;
  const bool mineral = button.m_iButtonKind == Button::kMineral;
  XRenderDESC desc = mineral ? Look(26, 1) : Look(27);
  if (tick <= 29)
    desc.m_iRenderMode = std::min(tick / 2 + 5, 19);
  else if (length && tick > length - 30)
    desc.m_iRenderMode = std::max(19 - (tick - length + 30) / 2, 5);
  const PVRTVec3 offset{0, button.IsUnit() ? -5.0f : mineral ? 0.0f : -2.0f, 0};
  const float scale = mineral ? 1.6f : button.IsUnit() ? 1.15f : 1.0f;
  Draw(ui_battle23, button.m_vPos + offset, button.m_vScale * scale, desc);
}

// Shows once how deck rows are changed, when no other lesson runs.
void DrawHand(const Button& button) {
  const XBattleState& scene = *GetBattleState();
  const bool taught =
      GetSave<CXFileIOOptionsExt>()->m_iNewDeckStage != 3 || scene.IsButtonTutorial();
  const bool rows = scene.m_iDeckCount[1] || scene.m_iDeckCount[2];
  if (taught || !rows || !scene.m_iBattleTick || !button.IsUnit() || button.m_iRow) return;
  constexpr int kMotion = 16;
  const int frame = GetLoopFrame(ui_battle09, kMotion, button.m_iTick + button.m_iSlot);
  Draw(ui_battle09, button.m_vPos + PVRTVec3{0, -50, 0}, {1, 1, 0}, Look(kMotion, frame));
}

void Rank(XBattleState& scene) {
  const auto weaker = [](const Button* a, const Button* b) {
    return a->m_fAttackPower < b->m_fAttackPower;
  };
  int rank = 0;
  std::stable_sort(scene.m_vecPlayerUnits.begin(), scene.m_vecPlayerUnits.end(), weaker);
  for (Button* button : scene.m_vecPlayerUnits) scene.OnSetSortAttackPowerPlayer(button, rank);
  rank = 0;
  std::stable_sort(scene.m_vecEnemyUnits.begin(), scene.m_vecEnemyUnits.end(), weaker);
  for (Button* button : scene.m_vecEnemyUnits) scene.OnSetSortAttackPowerEnemy(button, rank);
}

// The rows lie behind each other: the front one is drawn last.
void DrawRows(XBattleState& scene) {
  for (int row = 2; row >= 0; --row) {
    for (auto& deck : scene.m_vecDeckButtons) {
      for (Button* button : deck) {
        if (button->m_iRow != row) continue;
        const float x = button->m_vPos.x;
        button->m_vPos.x += static_cast<float>(button->m_iSwipeStep);
        button->OnRender2D();
        button->m_vPos.x = x;
      }
    }
  }
}

bool IsRowHidden(XBattleState& scene) {
  constexpr int kStart = 1;  // the cards are still empty
  if (IsEconomyClosed() || GetGameUIScript()->m_bShow || scene.m_iBattleTick <= kStart) return true;
  return CXGameUIParams::GetInstPtr()->m_iGameMode == MODE_SHARK && scene.IsOpenBattleMenuWindow();
}

}  // namespace

void XBattleState::OnMoveUICreateButton(int active) {
  if (IsEconomyClosed() || IsFightOnHold()) return;
  const auto move = [active](Button& button) {
    if (!active) {
      button.m_bPressed = -1;
      button.m_pButton->m_iPress = 0;
    }
    button.OnTransform();
  };
  const auto isBehind = [](const Button& button) { return button.IsUnit() && button.m_iRow; };
  for (const auto& button : m_vecPlayerButtons)
    if (isBehind(*button)) move(*button);
  for (const auto& button : m_vecPlayerButtons)
    if (!isBehind(*button)) move(*button);
  for (const auto& button : m_vecEnemyButtons) button->OnTransform();
}

void XBattleState::OnDrawUICreateButton() {
  if (!IsRowHidden(*this)) {
    Rank(*this);
    if (IsOpenMenuForBattle())
      for (const auto& button : m_vecPlayerButtons) button->m_pButton->Reset();
    DrawRows(*this);
    for (const auto& button : m_vecPlayerButtons) {
      if (!button->IsUnit()) button->OnRender2D();
      OnSetBestAttackPowerPlayer(button.get());
    }
    for (const auto& button : m_vecEnemyButtons) OnSetBestAttackPowerEnemy(button.get());
  }
  if (IsButtonTutorial()) return;  // it draws the items above its shade
  m_pXGameUIItemManager->OnRender2D();
  m_pXGameUIItemCoolTimeManager->OnRender2D();
}

void CXGameUIBattleCreateButton::OnDrawPlayer() {
  if (!GetBattleState()->m_pXBase[0]) return;
  DrawFace(*this);
  DrawIcon(*this);
  DrawCover(*this);
  DrawPrice(*this);
  DrawBoost(*this);
  DrawStop(*this);
  DrawHand(*this);
}
