#include <algorithm>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/item_prices.h"
#include "data/layout.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/modes/match_steps.h"
#include "ui/shop/factory_pack.h"
#include "ui/shop/shop.h"

namespace {

constexpr int kTitle = 1;

// --- Steps ---

XCardList FactoryCards(CXGameUIScene& scene) {
  const auto& cards = scene.m_pvShopPlayer[ID_SHOPSELECT_FACTORY];
  const auto open = std::count_if(cards.begin(), cards.end(),
                                  [](const auto* card) { return card->m_bEnabled != 0; });
  XCardList list;
  list.eKind = kSelectFactory;
  list.vDragArea = g_vMenuArea04;
  list.iCards = ID_SHOPSELECT_FACTORY;
  list.fRowHeight = 82;
  list.iRows = std::max((static_cast<int>(open) + 1) / 3 - 2, 0);
  list.iOnlyOnMenu = kFactoryList;
  return list;
}

// The first visit of a view begins with the dearest item that the player lacks.
void Begin(CXGameUIScene& scene) {
  int& chosen = GetBattleUI()->m_bBuyFactory;
  if (chosen == 0) {
    scene.OnSetFactoryLV();
    GetBattleUI()->m_pGameUIShop->SetBuyFactoryItem();
    scene.m_vShopScroll[kSelectFactory].y = 0;  // where all that is sold can be seen
  }
  chosen = 1;
}

void LoadItems(CXGameUIScene& scene) {
  scene.LoadWindowSheet(kSheetFactory, "ui_battle08_01", "ui_battle08_01");
}

XSheetFrame SwitchFrame() {
  return {ui_battle04, 44, Options().m_iFactoryOff == 0 ? 1 : 0, {630, 115}, 1};
}

constexpr XSheetFrame kShopButton{ui_battle09, 9, 1, {796, 560}, 1};

// In its place stands the price of an item that the store sells.
bool IsShopButtonShown(const CXGameUIScene& scene) {
  const CXGameUIBattleMiniShop* selected = scene.m_pMiniShopSelect;
  return selected == nullptr || selected->m_bEnabled == 0 ||
         selected->m_iID < kFactoryCards.iFirst || selected->m_iID > kFactoryCards.iLast ||
         GetItemPrice(selected->m_iID).fDollars == 0;
}

void OpenFactoryPack(CXGameUIScene& scene) {
  constexpr int kFactoryPack = 14;
  GetBattleUI()->m_pGameUIShop->ShowGamePack(kFactoryPack);
  scene.ResetGetColonyBonus();
  CXMusic::OnPlayWave(kWaveBack);
}

// A battle button has sent the player here. It goes on when its step has grown by one.
bool IsSentByBattleButton(const CXGameUIScene& scene) {
  constexpr int kSent[] = {1, 4, 6, 8, 10};
  return std::find(std::begin(kSent), std::end(kSent), scene.m_iFactoryStep) != std::end(kSent);
}

bool MoveButtons(CXGameUIScene& scene) {
  if (IsClicked(scene.m_pButtons[kPressFactorySwitch], SwitchFrame())) {
    Options().m_iFactoryOff = Options().m_iFactoryOff == 0;
    StoreSave<CXFileIOOptionsExt>();
    CXMusic::OnPlayWave(kWaveBack);
  }
  if (IsShopButtonShown(scene) && IsClicked(scene.m_pButtons[kPressFactoryShop], kShopButton))
    OpenFactoryPack(scene);
  return true;
}

void TakeItemsAlong(CXGameUIScene& scene) { scene.OnSetFactoryLV(); }

// --- Close ---

// The opponent of a match may have what the player has just bought.
void RollOpponentsItems() {
  constexpr int kChances[3] = {0, 8, 12};
  const int base = kChances[std::clamp(Options().m_iAllyRankLevel, 0, 2)];
  const int team = std::clamp(Options().m_iVSTeamSize, 1, 3);
  if (base == 0) return;
  for (int item = kFirstDearItem; item <= kLastFactoryItem; ++item) {
    const int index = item - kFactoryCards.iFirst;
    int& bought = Params().m_XBattleFactoryItem[0][index].bOwned;
    if (bought == 0) continue;
    bought = 0;
    if (!Roll(GetItemChance(item, base, 10 - 2 * team))) continue;
    Params().m_XBattleFactoryItem[1][index].iLV = 1;
    platform::log("iFactoryRate, %d", index + 1);
  }
}

void Close(CXGameUIScene& scene) {
  if (IsSentByBattleButton(scene)) ++scene.m_iFactoryStep;
  scene.ReleaseWindowSheet(kSheetFactory);
  if (scene.m_iBattleVSmodeTeam != 0) RollOpponentsItems();
  scene.ResumeMiniShopSelectSave();
}

// --- Drawing ---

void DrawPanels(const CXGameUIScene&) {
  DrawItemPanels();
  DrawUpgradeTitle(kTitle);
}

void DrawSwitch() {
  const bool on = Options().m_iFactoryOff == 0;
  DrawSheetFrame(SwitchFrame());
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextReminders, 9), {587, 115}, 32,
                         on ? PVRTVec3{1, 1, 1} : PVRTVec3{0.75f, 0.75f, 0.75f},
                         TextHAlignment::right, TextVAlignment::center);
}

void DrawShopButton(const CXGameUIScene& scene) {
  const CXButton& button = scene.m_pButtons[kPressFactoryShop];
  const bool offered = IsFactoryGiftLeft();
  DrawSheetButton(button, kShopButton);
  if (offered) DrawSheetButton(button, {ui_battle01, 10, 0, {746, 560}, 0.4f});
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextReminders, offered ? 12 : 10),
                         {offered ? 814.0f : 796.0f, 560}, offered ? 25.0f : 30.0f, {1, 1, 1},
                         TextHAlignment::center, TextVAlignment::center);
}

// Who wanted to fight finds his battle behind the way back.
void ShowWayToBattle(const CXGameUIScene& scene) {
  constexpr int kLearns = 20;
  if (IsSentByBattleButton(scene) && Params().GetClearedStages() < kLearns)
    DrawHandAtBack(scene.m_iCurTick);
}

void DrawAbove(CXGameUIScene& scene) {
  DrawItemListCovers();
  DrawSwitch();
  if (IsShopButtonShown(scene)) DrawShopButton(scene);
  ShowWayToBattle(scene);
}

const XUpgradeScreen kFactory{
    .pOpen = &CXGameUIScene::m_iMenuFactory,
    .back = kBackButton,
    .iHeaders = {kFactoryHeader, kFactoryStoreButton},
    .bMoneyBar = true,
    .list = FactoryCards,
    .begin = Begin,
    .load = LoadItems,
    .controls = MoveButtons,
    .endFrame = TakeItemsAlong,
    .close = Close,
    .drawPanels = DrawPanels,
    .drawAbove = DrawAbove,
};

}  // namespace

void CXGameUIScene::OnMoveMainMenuFactory() { MoveUpgradeScreen(*this, kFactory); }

void CXGameUIScene::OnDrawMainMenuFactory() { DrawUpgradeScreen(*this, kFactory); }
