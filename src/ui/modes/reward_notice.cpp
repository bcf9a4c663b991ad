#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/save_together.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "platform/log.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/large_figure.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/free_offers.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr XSheetFrame kOK = GetRewardButton(1, 568);
constexpr PVRTVec2 kCentre{568, 320};

// Keys of the level-up notice that tell something else
constexpr int kMarchingPart = 211, kPrizeNotice = 266, kTakenNotice = 267;

void DrawOK(const CXButton& button) {
  DrawSheetButton(button, kOK);
  DrawRewardLabel(button, GameText(kTextButtons, 17), kOK.vPos, 50);
}

void DrawLevels(int level) {
  constexpr XSheetFrame kArrow{ui_battle06, 27, 3, {568, 379}, 0.4f};
  XSheetFrame shadow = kArrow;
  shadow.vPos += PVRTVec2(1, 1);
  DrawSheetFrame(shadow, Shaded(0));
  DrawSheetFrame(kArrow);
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(level), {518, 379}, 40);
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(level + 1), {618, 379}, 55);
}

// The hero who has risen stands beside his levels.
void DrawRisen(const CXGameUIScene& scene) {
  const int card = scene.m_iConfirmLevelUp;
  if (scene.m_pMiniShopSelect == nullptr || CXGameUIBattleMiniShop::IsMiniShopHeroID(card) == 0)
    return;
  XLargeFigure figure;
  figure.iUnit = card - kHeroCards.iFirst;
  figure.vStand = {395, 410};
  figure.fGrown = 0.7f;
  DrawLargeFigure(*scene.m_pMiniShopSelect, figure);
}

}  // namespace

void TellOfMarch(const CXGameUIScene& scene) {
  constexpr int kFirstBare = 197, kLastBare = 199, kLongText = 80;
  const int ship = scene.m_iLastSelectID[kSelectBattleShip];
  const bool bare = ship >= kFirstBare && ship <= kLastBare;
  // A fort with guns stays at home until both are bought in the battle.
  const std::string text = GameText(kTextRefusals, 4) + GameText(kTextRefusals, bare ? 5 : 6);
  CXGameUIPopUp& popup = GetBattleUI()->AddNotice(text);
  if (CXSystemFiles::GetConvertStringLength(text) > kLongText) popup.m_fFontSize *= 0.9f;
}

void OfferReward(CXGameUIScene& scene, int kind, int amount) {
  constexpr int kYourReward = 7;  // m_iGiftType
  XFileGameGift* const place = FindFreeGiftPlace();
  scene.m_iGameRewardOpen = 1;
  scene.m_iGameRewardKind = kind;
  scene.m_iGameRewardBonus = amount;
  scene.m_iGameRewardGift = 0;
  if (place == nullptr) return;
  *place = {};
  place->m_iGiftUse = 1;
  place->m_iGiftKind = kind;
  place->m_iGiftAmount = amount;
  place->m_iGiftType = kYourReward;
  scene.m_iGameRewardGift = static_cast<int>(place - GetGiftPlaces().data()) + 1;
  StoreSave<CXFileIOGameGift>();
}

// A gift stays in its box until it is credited.
void CXGameUIScene::PayReward() {
  if (m_iGameRewardOpen == 0) return;
  platform::log("m_iGameRewardBonus, %d, %d", m_iGameRewardKind, m_iGameRewardBonus);
  const XSaveTogether saves;
  CreditReward(m_iGameRewardKind, m_iGameRewardBonus);
  if (m_iGameRewardGift != 0) {
    GetSave<CXFileIOGameGift>()->m_XFileGameGift[m_iGameRewardGift - 1] = {};
    StoreSave<CXFileIOGameGift>();
  }
  m_iGameRewardOpen = m_iGameRewardKind = m_iGameRewardBonus = m_iGameRewardGift = 0;
}

// Gifts wait in their box; anything else would be lost with the scene.
void CXGameUIScene::KeepReward() {
  if (m_iGameRewardOpen == 0) PayFreeAd(*this);  // nobody has looked yet whether it was watched
  if (m_iGameRewardOpen == 0 || m_iGameRewardGift != 0) return;
  const auto amount = static_cast<float>(m_iGameRewardBonus);
  if (m_iGameRewardKind == GIFT_GOLD) GetSave<CXFileIOGame>()->m_fGold += amount;
  if (m_iGameRewardKind == GIFT_GEMS) GetSave<CXFileIOGame>()->m_fGems += amount;
  if (m_iGameRewardKind == GIFT_BLACKSTONE) GetSave<CXFileIOGameEquip>()->m_fBlackStone += amount;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameEquip>();
}

void CXGameUIScene::OnMoveGameRewardType() {
  if (m_iGameRewardOpen == 0 || GetView()->IsNextView() != 0) return;
  if (!IsClickedOrBack(m_pButtons[kPressReward], kOK)) return;
  PayReward();
  SendNow(kPostCopy);
  GetMouse()->Release();
  CXMusic::OnPlayWave(52);
}

void CXGameUIScene::OnDrawGameRewardType() {
  if (m_iGameRewardOpen == 0 || GetView()->IsNextView() != 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame({ui_battle06, 14, 0, kCentre});
  DrawOK(m_pButtons[kPressReward]);
  DrawRewardIcon(m_iGameRewardKind, {568, 328}, 1.5f);  // as the daily reward
  DrawRewardText(ID_FONT_BOLD, CXSystemFiles::GetComma(m_iGameRewardBonus), {568, 370}, 50);
  DrawRewardText(ID_FONT_BOLD, "REWARDS", {568, 245}, 30);
}

// Answers whether the window was open.
int CXGameUIScene::OnMoveConfirmLevelUp() {
  constexpr int kLobbyBuilt = 8;  // it opens together with this notice, and would stay empty below
  if (m_iConfirmLevelUp == 0) return 0;
  if (m_iConfirmLevelUp == kPrizeNotice && m_iGameModePVPStep != 0 &&
      m_iGameModePVPStep < kLobbyBuilt)
    return 0;
  if (!IsClickedOrBack(m_pButtons[kPressLevelReward], kOK)) return 1;
  CXMusic::OnPlayWave(56);
  if (m_iConfirmLevelUp == kMarchingPart) {
    TellOfMarch(*this);
    m_bBattleShipConfirm = 1;
  }
  if (m_iConfirmLevelUp == kPrizeNotice) GetGameUIStage()->m_iPVPNoticeNext = 1;
  m_iConfirmLevelUp = 0;
  m_fConfirmLevelUp = 0;
  return 1;
}

void CXGameUIScene::OnDrawConfirmLevelUp() {
  if (m_iConfirmLevelUp == 0) return;
  const bool prize = m_iConfirmLevelUp == kPrizeNotice, taken = m_iConfirmLevelUp == kTakenNotice;
  CXRender2D::DrawRectFull({0, 0, 0, 0.7f});
  DrawSheetFrame({ui_battle06, 14, prize || taken ? 8 : 0, kCentre});
  if (prize || taken) {
    DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextFriends, prize ? 17 : 18), kCentre,
                   35);
  } else {
    DrawRisen(*this);
    DrawLevels(static_cast<int>(m_fConfirmLevelUp));
  }
  DrawOK(m_pButtons[kPressLevelReward]);
  DrawRewardText(ID_FONT_REGULAR, prize || taken ? "PVP" : GameText(kTextCaptions, 0), {568, 245},
                 30);
}
