#pragma once

// Purchases between order and payment. A payment may take days and several runs of the game, and
// other purchases may be asked for meanwhile: the saves know the place of each.

#include <optional>

#include "data/save_records.h"

void RememberPurchase(CXFileIOOptionsExt& options, int product, const XPurchasePlace& place);

// Empty when this product was not asked for.
std::optional<XPurchasePlace> TakePurchase(CXFileIOOptionsExt& options, int product);
