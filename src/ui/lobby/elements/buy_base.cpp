#include <algorithm>

#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_player.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/buy_blocks.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_step.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/offers.h"
#include "ui/lobby/elements/payment.h"
#include "ui/widgets/popup.h"

namespace {

// Numbers out of range come from damaged or restored saves.
void MendLevels(XItemProgress part) {
  const int most = part.pPrice->iExtraLevels + part.GetStoreLevels();
  const bool tooMany = (part.pWholeExtra != nullptr && *part.pWholeExtra > most) ||
                       (part.pExtra != nullptr && *part.pExtra > static_cast<float>(most));
  if (tooMany) part.SetExtraLevels(most);
  const int level = part.GetLevel(), highest = std::max(part.GetLevelCap() - 1, 0);
  if (level < 0 || level > highest) part.SetLevel(std::clamp(level, 0, highest));
}

bool IsDearShip(int id) { return id == 195 || id == 196; }

// True when the store, or a question before it, takes the purchase over.
bool GoesToStore(XElementStep& step, int id, const XItemProgress& part, const XItemOffer& offer) {
  if (offer.fDollars == 0) return false;
  if (offer.eStep == OfferStep::buy) {
    if (IsDearShip(id) && AskBeforePurchase(step, id, kPopUpBuyElement, offer.fDollars))
      return true;
    if (part.eKind == ItemKind::weapon && step.bPause) {
      GetBattleUI()->AddToast(GameText(kTextRefusals, 1));
      return true;
    }
  }
  SetBuyCashInApp(offer.fDollars);
  return true;
}

// The ship that stands on the field has its new level at once.
void RaiseLivingShip(const XElementStep& step, int ship) {
  const float level = GetSave<CXFileIOBattleShip>()->m_XShipLevelIO[ship].fLV;
  CXGameUIPlayer::ResetBattleShipLV(step.scene.m_pXBase[0], level, ship);
}

void TakeGoods(int id, XItemProgress part, OfferStep bought) {
  if (bought == OfferStep::extraLevel) {
    part.SetExtraLevels(part.GetExtraLevels() + 1);
    return;
  }
  part.SetLevel(part.GetLevel() + 1);  // what is bought starts at level 1
  if (part.eKind == ItemKind::tool) ReportValue(id + 37, part.GetLevel());
  if (bought != OfferStep::buy) return;
  part.Own();
  if (part.eKind == ItemKind::ship) GetSave<CXFileIOBattleShip>()->m_iShipIndex = part.iIndex;
}

}  // namespace

bool BuyBasePart(XElementStep& step, int id, const XItemProgress& part) {
  MendLevels(part);
  const XItemOffer offer = GetItemOffer(part, step.scene.m_iMenuPowerUp);
  if (offer.eStep == OfferStep::none || GoesToStore(step, id, part, offer) ||
      !HasMoney(step, offer))
    return false;
  TakeGoods(id, part, offer.eStep);
  StoreSave<CXFileIOGameExt>();
  if (part.eKind == ItemKind::tool)
    StoreSave<CXFileIOGameMaxLV>();
  else
    StoreSave<CXFileIOBattleShip>();
  Pay(offer);
  if (part.eKind == ItemKind::ship) RaiseLivingShip(step, part.iIndex);
  if (part.eKind == ItemKind::weapon)
    RaiseLivingShip(
        step, std::clamp(step.scene.m_iLastSelectID[kSelectBattleShip] - kShipCards.iFirst, 0, 5));
  return false;
}
