#include "ui/widgets/unit_icon.h"

#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/shop/shop.h"

namespace {

// Heroes whose figure is large
constexpr int kLargeHeroes[] = {7, 22, 37, 38, 42, 48, 49, 51};
constexpr float kHeroScale = 0.5f, kLargeHeroScale = 1 / 3.0f;

constexpr float kDroidScales[] = {0.45f, 0.4f,  0.37f, 0.4f,  0.38f,
                                  0.37f, 0.35f, 0.3f,  0.46f, 0.48f};
constexpr float kBugScales[] = {0.45f, 0.37f, 0.38f, 0.42f, 0.41f,
                                0.25f, 0.25f, 0.3f,  0.46f, 0.48f};
constexpr float kDevilScales[] = {1.9f, 1.7f, 1.5f, 1.3f, 1.3f,  1.1f,  1.3f,
                                  1.0f, 0.8f, 1.1f, 0.7f, 0.55f, 0.55f, 0.55f};

// Units that a button or a card of the battlefield would show empty, cut off or tiny: their own
// sheet is drawn so much elsewhere, larger or smaller.
struct FigureFit {
  int iFamily, iUnit;
  PVRTVec2 vShift;
  float fGrow = 1;
};
constexpr FigureFit kFigureFits[] = {
    {kHeroes, 22, {0, -13}},
    {kHeroes, 38, {8, -10}},
    {kHeroes, 42, {0, -13}},
    {kHeroes, 48, {0, 0}, 1.5f},
    {kHeroes, 49, {12, -38}, 1.2f},
    {kHeroes, 51, {0, -13}},
    {kDroids, 2, {0, 14}},
    {kDroids, 5, {0, 21}},
    {kDroids, 6, {0, 30}},
    {kDroids, 7, {6, 13}},
    {kDroids, 8, {0, -8}},
    {kDroids, 9, {0, -30}},
    {kBugs, 2, {0, -16}},
    {kBugs, 3, {0, 15}},
    {kBugs, 4, {-6, 4}},
    {kBugs, 5, {-5, 16}, 1.4f},
    {kBugs, 6, {0, 0}, 1.4f},
    {kBugs, 7, {0, -6}, 1.2f},
    {kBugs, 8, {-5, -8}},
    {kBugs, 9, {0, -50}, 0.8f},
    {kDevils, 5, {25, 30}},
    {kDevils, 6, {17, -24}},
    {kDevils, 7, {40, -33}},
    {kDevils, 8, {41, -46}},
    {kDevils, 9, {10, -38}},
    {kDevils, 10, {0, -68}},
    {kDevils, 11, {30, -47}},
    {kDevils, 12, {-20, -107}},
    {kDevils, 13, {-30, -105}},
};

// In the lobbies where armies are put together every unit shows its colours.
bool ShowsOwnership() {
  const XBattleState* scene = GetBattleState();
  return scene == nullptr || !scene->IsChoosingArmies();
}

const VXSPRITE* FindSheet(const XUnitIcon& icon) {
  if (icon.pSprite != nullptr) return icon.pSprite;
  const CXGameUIPlayType& sheets = *CXGameUIPlayType::GetInstPtr();
  const int type = kUnitFamilies[icon.iFamily].iFirstObject + icon.iUnit;
  const int side = std::clamp(icon.iSide, 0, CXGameUIPlayType::kSides - 1);
  if (const VXSPRITE* sheet = sheets.m_vecBattlePlayer[side].Find(type)) return sheet;
  return sheets.m_vecShopPlayer[icon.iFamily].Find(type);
}

// Ticks per frame: the unit's own for this motion, else the sheet's.
float FrameDelay(const XStatePlayer* state, const VXSPRITE& sheet, int motion) {
  const bool exists = motion >= 0 && motion < sheet.nSprCount && sheet.pVxAni;
  float delay = exists ? sheet.pVxAni[motion].fDelay : 0;
  if (state == nullptr) return delay;
  for (const XAniFrameDelay& own : state->pAniFrameDelay) {
    if (own.iID - 1 != motion) continue;
    delay = own.fDelay / 100;
    break;
  }
  return delay;
}

int FrameOfTick(const XUnitIcon& icon, const XStatePlayer* state, const VXSPRITE& sheet,
                int motion) {
  const bool exists = motion >= 0 && motion < sheet.nSprCount && sheet.pVxAni;
  const int frames = exists ? std::max(sheet.pVxAni[motion].nFrameCount, 1) : 1;
  float delay = FrameDelay(state, sheet, motion);
  if (icon.fPace != 0) delay *= icon.fPace;
  if (delay == 0) delay = 1;
  return static_cast<int>(static_cast<float>(icon.iTick) / delay) % frames;
}

}  // namespace

void DarkenIcon(XRenderDESC& desc) {
  const CXRenderBattleUI* root = GetBattleUI();
  const bool released = root == nullptr || root->m_pGameUIShop->IsPlayGameVersion() != 0;
  desc.m_iRenderMode = desc.m_iModuleMode = kRenderTinted;
  desc.m_iModulePolicy = 3;
  desc.m_vColor = released ? g_vTintMid : g_vTintDark;
}

void DressIcon(XUnitIcon& icon, XRenderDESC& desc) {
  if (icon.iFamily != kHeroes) return;
  const XPlayerLevelIO& hero =
      GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][icon.iUnit];
  const int costume = hero.XParts[ID_PARTS06].fLV >= 1 ? 1 : 0;
  CXGameUIPlayType::GetInstPtr()->GetBattleCostume(desc, icon.iSide, icon.iUnit, costume,
                                                   icon.pSprite);
}

float DressPortrait(XUnitIcon& icon, XRenderDESC& desc) {
  DressIcon(icon, desc);
  return icon.pSprite != nullptr ? 1 : TakeLobbySheet(icon, desc);
}

float TakeLobbySheet(XUnitIcon& icon, XRenderDESC& desc) {
  constexpr float kDevilsPortrait = 2;
  icon.pSprite = GetGameUIStage()->GetSpritePlayerBodyID(kUnitFamilies[icon.iFamily].iFirstObject +
                                                         icon.iUnit);
  if (icon.pSprite == nullptr) return 1;
  desc.iCurMotion = icon.iUnit + 1;
  return icon.iFamily == kDevils ? kDevilsPortrait : 1;
}

void DrawUnitIcon(const XUnitIcon& asked, const PVRTVec3& pos, const PVRTVec3& scale,
                  XRenderDESC desc) {
  XUnitIcon icon = asked;
  const XUnitFamily& family = kUnitFamilies[icon.iFamily];
  icon.iUnit = std::clamp(icon.iUnit, 0, family.iCount - 1);
  const CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  if (!icon.bKeepColour && ShowsOwnership() &&
      save.m_XPlayerLevelIO[family.eLevels][icon.iUnit].bBuy == 0)
    DarkenIcon(desc);
  const XStatePlayer* state =
      CXStateLoader::GetInstPtr()->GetXState(family.iStateTable, family.iFirstState + icon.iUnit);
  const VXSPRITE* sheet = FindSheet(icon);
  if (sheet == nullptr || sheet->pBitmap == nullptr) return;
  desc.iAniCurFrame = FrameOfTick(icon, state, *sheet, desc.iCurMotion);
  const bool clipped = icon.vClip.z != 0;
  if (clipped) CXSurface::OnBeginClip(icon.vClip);
  CXRender2D::DrawSpriteSDF(sheet, pos, {0, 0, 0}, scale * (state != nullptr ? state->fScale : 1),
                            &desc);
  if (clipped) CXSurface::OnEndClip({1, 1, 1, 1});
}

XIconPlace GetIconPlace(int family, int unit) {
  const auto at = [unit](const auto& table) {
    return table[std::clamp(unit, 0, static_cast<int>(std::size(table)) - 1)];
  };
  switch (family) {
    case kDroids: return {at(kDroidScales), at(g_vDroidsIconOffset)};
    case kBugs: return {at(kBugScales), at(g_vBugsIconOffset)};
    case kDevils: return {at(kDevilScales), at(g_vDevilsIconOffset)};
    default: break;
  }
  const bool large =
      std::find(std::begin(kLargeHeroes), std::end(kLargeHeroes), unit) != std::end(kLargeHeroes);
  return {large ? kLargeHeroScale : kHeroScale, at(g_vHeroIconOffset)};
}

XIconPlace GetFigurePlace(int family, int unit) {
  XIconPlace place = GetIconPlace(family, unit);
  for (const FigureFit& fit : kFigureFits) {
    if (fit.iFamily != family || fit.iUnit != unit) continue;
    place.fScale *= fit.fGrow;
    place.vOffset += PVRTVec3{fit.vShift.x, fit.vShift.y, 0};
  }
  return place;
}

XIconPlace GetDevilPlace(int unit, float size, const PVRTVec3& shift) {
  XIconPlace place = GetFigurePlace(kDevils, unit);
  place.fScale *= size;
  place.vOffset = place.vOffset * size + shift;
  if (unit == 5) place.vOffset.y -= 15;
  if (unit == 6 || unit == 7) {
    place.vOffset.y += 10;
    place.fScale *= 0.9f;
  }
  return place;
}

XIconPlace GetFacePlace(int family, int unit) {
  return family == kDevils ? GetDevilPlace(unit, 0.5f, {-5, 50, 0}) : GetFigurePlace(family, unit);
}

XIconPlace GetCardPlace(int family, int unit) {
  XIconPlace place = GetIconPlace(family, unit);
  switch (family) {
    case kHeroes:
      place.fScale = unit == 48 ? 0.56f : unit == 49 ? 0.48f : place.fScale * 1.2f;
      place.vOffset.y += 10;
      break;
    case kDevils:
      place.fScale *= unit == 6 || unit == 7 ? 0.5f * 0.9f : 0.5f;
      place.vOffset = place.vOffset * 0.5f + PVRTVec3{-15, unit == 5 ? 40 : 55, 0};
      break;
    default:
      if (unit >= 8) place.vOffset.y += 10;
      break;
  }
  return place;
}
