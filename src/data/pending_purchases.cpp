#include "data/pending_purchases.h"

#include <algorithm>
#include <iterator>

namespace {

// Older saves know only the latest purchase, its product in the word beside.
void AdoptOlderSave(CXFileIOOptionsExt& options) {
  XPendingPurchase& latest = options.m_XPendingPurchases[0];
  if (latest.iOrder == 0 && latest.XPlace.iElement != 0)
    latest.iOrder = options.m_iPendingProduct + 1;
}

XPendingPurchase* Find(CXFileIOOptionsExt& options, int product) {
  return std::find_if(
      std::begin(options.m_XPendingPurchases), std::end(options.m_XPendingPurchases),
      [=](const XPendingPurchase& purchase) { return purchase.iOrder == product + 1; });
}

}  // namespace

void RememberPurchase(CXFileIOOptionsExt& options, int product, const XPurchasePlace& place) {
  AdoptOlderSave(options);
  auto& purchases = options.m_XPendingPurchases;
  // An earlier order of the same product is given up, else a free place or the oldest order.
  XPendingPurchase* const last = std::end(purchases) - 1;
  XPendingPurchase* const replaced = std::min(Find(options, product), last);
  std::move_backward(purchases, replaced, replaced + 1);
  purchases[0] = {.XPlace = place, .iOrder = product + 1};
  options.m_iPendingProduct = product;
}

std::optional<XPurchasePlace> TakePurchase(CXFileIOOptionsExt& options, int product) {
  AdoptOlderSave(options);
  if (options.m_iPendingProduct == product) options.m_iPendingProduct = 0;
  XPendingPurchase* const purchase = Find(options, product);
  if (purchase == std::end(options.m_XPendingPurchases)) return std::nullopt;
  const XPurchasePlace place = purchase->XPlace;
  std::move(purchase + 1, std::end(options.m_XPendingPurchases), purchase);
  std::end(options.m_XPendingPurchases)[-1] = {};
  return place;
}
