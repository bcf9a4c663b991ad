#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/element_draw.h"

namespace {

// What a kind of item adds to the panel: above the common texts, and below them.
struct XDetailsOf {
  ItemKind eKind;
  void (*heading)(XElementDraw& draw);
  void (*own)(XElementDraw& draw);
};
constexpr XDetailsOf kDetails[] = {
    {ItemKind::suit, DrawSuitHeading, nullptr},
    {ItemKind::mechanic, DrawMechanicHeading, nullptr},
    {ItemKind::tool, nullptr, DrawToolDetails},
    {ItemKind::ship, nullptr, DrawShipDetails},
    {ItemKind::weapon, nullptr, DrawWeaponDetails},
};

void Run(XElementDraw& draw, void (*XDetailsOf::*part)(XElementDraw&)) {
  for (const XDetailsOf& row : kDetails)
    if (row.eKind == draw.item.eKind && row.*part != nullptr) (row.*part)(draw);
}

}  // namespace

// The panel of the selected element, piece by piece.
bool DrawDetails(XElementDraw& draw) {
  if (!draw.bDetails) return true;
  Run(draw, &XDetailsOf::heading);
  Run(draw, &XDetailsOf::own);
  return true;
}
