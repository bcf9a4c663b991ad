#include <algorithm>

#include "app/mouse.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "render/render_desc.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

namespace {

struct XDevilPlace {
  float fScale;
  PVRTVec2 vOffset;
};
constexpr XDevilPlace kDevilPlaces[] = {
    {1.8f, {5, 12}}, {1.8f, {5, 12}}, {1.6f, {5, 12}},  {1.6f, {5, 12}},  {1.4f, {5, 12}},
    {1, {0, 5}},     {1.2f, {3, 25}}, {1.1f, {5, 25}},  {0.9f, {0, 20}},  {0.7f, {7, -5}},
    {0.75f, {5, 5}}, {0.7f, {0, 20}}, {0.65f, {-3, 0}}, {0.65f, {-2, 0}},
};
// Small ones are drawn larger.
constexpr float kDroidGrowth[] = {1, 1.1f, 1, 1.1f, 1.3f, 1.3f, 1.6f, 1.5f, 1, 1};
constexpr float kBugGrowth[] = {1.1f, 1.1f, 1, 1.5f, 1, 1.6f, 1.8f, 1.5f, 1, 1};

// Where a unit stands in a button of 55 units whose pictures have this scale.
XIconPlace GetButtonPlace(int family, int unit, float scale) {
  XIconPlace place = GetIconPlace(family, unit);
  place.vOffset = {place.vOffset.x * scale, place.vOffset.y * scale, 0};
  switch (family) {
    case kHeroes:
      place.fScale *= 2 * scale * (unit == 48 ? 1.4f : unit == 49 ? 1.1f : 1);
      place.vOffset += unit == 49 ? PVRTVec3{-5, 27, 0} : PVRTVec3{0, 25, 0};
      break;
    case kDevils: {
      const XDevilPlace& devil = kDevilPlaces[unit];
      place.fScale = 0.73f * scale * devil.fScale;
      place.vOffset += PVRTVec3{devil.vOffset.x - 10, devil.vOffset.y + 20, 0};
      break;
    }
    default:
      place.fScale *= 1.44f * scale * (family == kDroids ? kDroidGrowth : kBugGrowth)[unit];
      place.vOffset.y += family == kDroids ? (unit >= 8 ? 20.0f : 10.0f)
                                           : (unit == 8   ? 25.0f
                                              : unit == 9 ? 30.0f
                                                          : 20.0f);
      break;
  }
  return place;
}

}  // namespace

void CXGameUIScene::OnLoadShopPlayers() {
  for (int family = 0; family < 4; ++family) OnLoadShopPlayer(family, 0);
}

// Loads nothing while the family has any sheet, so that every screen may ask when it opens.
void CXGameUIScene::OnLoadShopPlayer(int family, int count) {
  CXGameUIPlayType& play = *CXGameUIPlayType::GetInstPtr();
  if (family < 0 || family > 3 || play.m_vecShopPlayer[family].size() != 0) return;
  const XUnitFamily& row = kUnitFamilies[family];
  for (int i = 0; i < (count != 0 ? count : row.iCount); ++i)
    play.CreateShopPlayer(family, row.iFirstObject + i);
}

void CXGameUIScene::DrawRenderPlayer(int hero, XPlayerPartsIO* /*parts*/, const PVRTVec3& pos,
                                     const PVRTVec3& scale, const XRenderDESC& desc,
                                     VXSPRITE* sheet) {
  XUnitIcon icon;
  icon.iUnit = hero;
  icon.iTick = m_iCurTick;
  icon.pSprite = sheet;
  DrawUnitIcon(icon, pos, scale, desc);
}

// The unit on the button that leads to the wearer of a suit or walker.
void CXGameUIScene::OnDrawGameEquipPlayerIcon(int family, int index, const PVRTVec3& pos,
                                              const PVRTVec3& /*rotation*/, const PVRTVec3& scale,
                                              const XRenderDESC& desc) {
  if (family < 0 || family > 3) return;
  XUnitIcon icon;
  icon.iFamily = family;
  icon.iUnit = std::clamp(index, 0, kUnitFamilies[family].iCount - 1);
  icon.iTick = m_iCurTick;
  const float size = 55 * GetHeldScale(m_pButtons[kPressWearer]);
  icon.vClip = {pos.x - size / 2, pos.y - size / 2, size, size};

  XRenderDESC own = desc;
  own.iCurMotion = 1;
  DressIcon(icon, own);
  XIconPlace place = GetButtonPlace(family, icon.iUnit, scale.x);
  if (icon.pSprite == nullptr) {
    const int object = kUnitFamilies[family].iFirstObject + icon.iUnit;
    icon.pSprite = GetGameUIStage()->GetSpritePlayerBodyID(object);
    if (icon.pSprite != nullptr) {  // one sheet with a picture for each unit
      own.iCurMotion = icon.iUnit + 1;
      if (family == kDevils) place.fScale *= 2;
    }
  }
  DrawUnitIcon(icon, pos + place.vOffset, {place.fScale, place.fScale, place.fScale}, own);
}
