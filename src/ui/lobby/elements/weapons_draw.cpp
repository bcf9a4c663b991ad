#include <algorithm>
#include <cmath>

#include "app/surface.h"
#include "data/item_ids.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

constexpr int kFirstSmallGun = kFirstWeapon + 2;

// How the ship stands in the panel's window, which shows the part with the weapon.
struct ShipPlace {
  float fScale;
  float fShadow;  // times the ship's scale
  float fY;
};
constexpr ShipPlace kShips[6] = {
    {0.4f, 3.6f, 0}, {0.4f, 1.2f, 0}, {0.4f, 1.2f, 0},
    {0.4f, 2.8f, 5}, {0.4f, 3.6f, 0}, {0.3808f, 3.0464f, 5},
};
constexpr ShipPlace kWholeAirShip{0.3f, 1.5f, -10};

const ShipPlace& GetPlace(int ship, int weapon) {
  const bool airShip = ship == 1 || ship == 2;
  return airShip && weapon >= kWeaponAdvance ? kWholeAirShip : kShips[ship];
}

float MiddleOf(int weapon) {
  return weapon < kFirstSmallGun ? 518.0f : weapon < kWeaponAdvance ? 538.0f : 568.0f;
}

}  // namespace

// Weapons have no cards: the buttons of their ship choose them.
bool DrawWeaponPlate(XElementDraw&) { return true; }
bool DrawWeaponCard(XElementDraw&) { return true; }

void DrawWeaponDetails(XElementDraw& draw) {
  constexpr PVRTVec4 kWindow{458, 314, 221, 101};
  constexpr float kDegree = 3.14159f / 180;
  const int weapon = draw.element.m_iID;
  if (draw.scene.m_pXWindowSprite[kSheetBattleShip] == nullptr) return;
  const int ship =
      std::clamp(draw.scene.m_iLastSelectID[kSelectBattleShip] - kShipCards.iFirst, 0, 5);
  const ShipPlace& place = GetPlace(ship, weapon);
  const float scale = place.fScale * 0.8f, shadow = scale * place.fShadow;
  PVRTVec3 pos{MiddleOf(weapon), 400 + place.fY, 0};
  if (weapon == kWeaponAdvance)
    pos.x += 2 * std::sin(5 * static_cast<float>(draw.element.m_iCurTick) * kDegree);
  CXSurface::OnBeginClip(kWindow);
  GetGameUIScene()->DrawShadowIcon(pos, {shadow, shadow, shadow});
  DrawShip(draw, ship, pos, scale);
  CXSurface::OnEndClip({1, 1, 1, 1});
}
