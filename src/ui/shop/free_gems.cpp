#include "app/mouse.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/shop/free_offers.h"
#include "ui/shop/shop.h"
#include "ui/shop/shop_buttons.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr PVRTVec3 kTitleBlue = colour(195, 215, 239);
constexpr PVRTVec3 kGoldYellow = colour(253, 245, 190), kGemPink = colour(255, 174, 248);

PVRTVec2 GetPagePlace(const CXGameUIShop& shop) {
  return {shop.m_vPos.x - 1586, shop.m_vPos.y - 23};
}

PVRTVec2 GetOfferPlace(const CXGameUIShop& shop, int offer) {
  return GetPagePlace(shop) + PVRTVec2{200 * static_cast<float>(offer) - 200, 100};
}

// It switches the reminders off that appear over a battle.
XSheetFrame GetSwitch(const CXGameUIShop& shop) {
  const int frame = GetSave<CXFileIOOptionsExt>()->m_iGameVideoSwitch != 0 ? 3 : 2;
  return {ui_shop14, 8, frame, GetPagePlace(shop) + PVRTVec2{290, -43}, 0.8f};
}

void MoveSwitch(CXGameUIShop& shop) {
  if (IsClicked(shop.m_pXButton[kShopReminders], GetSwitch(shop))) SwitchFreeReminders();
}

// The player closes what lies above before he asks for the next ad.
bool IsCovered() {
  const CXGameUIScene& scene = *GetGameUIScene();
  return !GetBattleUI()->m_vecPopUp.empty() || scene.m_iGameServerGift != 0 ||
         scene.m_iGameRewardOpen != 0;
}

void MoveOffers(CXGameUIShop& shop) {
  for (int offer = 0; offer < kFreeOffers; ++offer) {
    if (!IsFreeOffered(*GetGameUIScene(), offer) || GetFreeWait(offer) != 0 || IsCovered())
      continue;
    const XSheetFrame frame{ui_shop14, 9, offer, GetOfferPlace(shop, offer)};
    if (!IsClicked(shop.m_pXButton[kShopFreeOffer + offer], frame)) continue;
    AskFreeAd(offer);
  }
}

// --- Drawing ---

void Write(int font, const std::string& text, const PVRTVec2& pos, float size,
           const PVRTVec3& tint = g_vColorWhite, TextHAlignment align = TextHAlignment::center) {
  CXRender2D::DrawString(font, text, pos, size, tint, align, TextVAlignment::center);
}

void DrawOffer(const CXGameUIShop& shop, int offer) {
  const PVRTVec2 pos = GetOfferPlace(shop, offer);
  if (!IsFreeOffered(*GetGameUIScene(), offer)) return DrawSheetFrame({ui_shop14, 9, offer, pos});
  const int wait = GetFreeWait(offer);
  const int frame = wait == 0 ? offer : offer + 3;
  if (wait != 0) {
    DrawSheetFrame({ui_shop14, 9, frame, pos}, Shaded(0.55f));
    Write(ID_FONT_REGULAR, GetFreeWaitText(wait), pos + PVRTVec2{0, 28}, 33);
  } else {
    DrawSheetButton(shop.m_pXButton[kShopFreeOffer + offer], {ui_shop14, 9, frame, pos});
    Write(ID_FONT_BOLD, CXSystemFiles::GetComma(GetFreeAmount(offer)), pos + PVRTVec2{0, -84}, 50,
          offer == kFreeGemsOffer ? kGemPink : kGoldYellow);
  }
  DrawSheetFrame({ui_shop14, 8, 0, pos + PVRTVec2{-62, 80}, 0.5f});
  Write(ID_FONT_REGULAR, GameText(kTextShop, 7), pos + PVRTVec2{16, 80}, 40);
}

}  // namespace

void CXGameUIShop::OnMoveFreeGems() {
  if (m_iShopTab != kFreeGems || IsSliding()) return;
  PrepareAds();
  MoveSwitch(*this);
  EndFactoryGoldWait();
  MoveOffers(*this);
  PayFreeAd(*GetGameUIScene());
}

void CXGameUIShop::OnDrawFreeGems() {
  if (m_iShopTab == kGamePacks && !IsSliding()) return;
  const PVRTVec2 page = GetPagePlace(*this);
  DrawSheetFrame({ui_shop14, 9, 6, page + PVRTVec2{0, 75}});
  Write(ID_FONT_BOLD, "FREE GEMS", page + PVRTVec2{-286, -43}, 30, kTitleBlue,
        TextHAlignment::left);
  for (int offer = 0; offer < kFreeOffers; ++offer) DrawOffer(*this, offer);
  DrawSheetFrame(GetSwitch(*this));
  Write(ID_FONT_REGULAR, GameText(kTextReminders, 8), page + PVRTVec2{260, -43}, 30, kTitleBlue,
        TextHAlignment::right);
}
