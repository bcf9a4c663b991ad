#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/deck_rows.h"
#include "ui/lobby/elements/deck_stack.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/heroes_screen.h"
#include "ui/shop/shop.h"
#include "ui/widgets/window_parts.h"

// The button beside the decks that leads to a new one: first it turns the rows, so that the player
// sees new deck 1; its owner gets the offer of the second.

namespace {

constexpr XSheetFrame kButton{ui_battle09, 5, 1, {1050, 572}, 0.7f};

bool IsShown() {
  return (Options().m_iNewDeck01 != 0 || Options().m_iNewDeckStage != 0) &&
         Options().m_iNewDeck02 == 0 && GetView()->IsNextView() == 0 &&
         !GetBattleUI()->m_pGameUIShop->IsOpen();
}

// Two rows change places; the second new deck stays below.
void TurnRows(CXGameUIScene& scene) {
  EndDeckDrags(scene);
  for (int row = 0; row <= kNewDeckRow; ++row) {
    const auto& slots = GetDeckSlots(scene, row);
    if (slots.empty()) continue;
    PlaceDeckRow(scene, row, (slots.front()->m_iStackLevel + 1) % 2);
    for (CXGameUIBattleMiniShop* slot : slots) slot->m_iRowEndMark = 5;
  }
}

}  // namespace

void CXGameUIScene::OnMoveBuyBattleNewDeck() {
  if (!IsShown() || m_iDeckBPreview != 0 || !IsClicked(m_pButtons[kPressNewDeck], kButton)) return;
  if (Options().m_iNewDeck01 != 0) {
    m_iDeckBPreview = 1;
    return;
  }
  platform::log("ID_EXTCOUNT26].iCount, %d", Options().m_iNewDeckStage);
  EndNewDeckHint();
  if (Options().m_iNewDeckStage == 2) TurnRows(*this);
}

void CXGameUIScene::MoveBuyBattleNewDeck() {
  constexpr int kProduct = 41;
  if (m_iDeckBPreview == 0 || !IsClicked(m_pButtons[kPressBuyNewDeck02], kBuyNewDeckButton)) return;
  CXMusic::OnPlayWave(kWaveConfirm);
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  shop.m_iInAppPurpose = 2;
  shop.m_iSendInAppIndex = kProduct;
  shop.OnSetSendInApps();
}

void CXGameUIScene::OnDrawBuyBattleNewDeck() {
  if (!IsShown()) return;
  DrawSheetButton(m_pButtons[kPressNewDeck], kButton);
  const std::string label = GameText(kTextHeadings, 41) + (Options().m_iNewDeck01 != 0 ? " 2" : "");
  DrawCentred(label, kButton.vPos, FitText(ID_FONT_REGULAR, label, 30, 126));
}
