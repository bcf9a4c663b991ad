#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"

namespace {

bool Has(const XElementRange& cards, int id) { return id >= cards.iFirst && id <= cards.iLast; }

}  // namespace

bool FindItemValues(XElementDraw& draw) {
  const bool ofShip = Has(kShipCards, draw.element.m_iID) || Has(kWeaponCards, draw.element.m_iID);
  draw.bDetails = !ofShip || draw.scene.m_pMiniShopSelect != nullptr;
  if (!draw.bDetails || draw.element.m_bEnabled == 0) return true;
  const int ship = draw.scene.m_iLastSelectID[kSelectBattleShip] - kShipCards.iFirst;
  draw.item = FindItem(draw.element.m_iID, ship);
  const int page = draw.item.IsUnit() && draw.item.IsOwned() ? draw.scene.m_iMenuPowerUp : 0;
  draw.offer = GetItemOffer(draw.item, page);
  if (FindPowerUp(draw.item, page) != nullptr) {
    draw.iLevel = page == kHalfCostPage ? 0 : GetPowerUpCount(draw.item, page);
    draw.iLevelCap = GetPowerUpCap(draw.item, page);
  } else {
    draw.iLevel = draw.item.GetLevel();
    draw.iLevelCap = draw.item.GetLevelCap();
  }
  draw.bMaxLevel = draw.iLevel >= draw.iLevelCap - 1 && draw.offer.eStep != OfferStep::extraLevel;
  return true;
}
