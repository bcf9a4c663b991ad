#include <algorithm>
#include <string>
#include <utility>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/messages.h"
#include "data/save_together.h"
#include "net/network.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/shop.h"
#include "ui/widgets/list_scroll.h"
#include "ui/widgets/name_box.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

// The gift box shows what waits in its save. A stage's gift opens it over the paused battle, which
// goes on when it closes.

namespace {

constexpr int kScroll = 2;  // the scene's place for this list
constexpr XSheetFrame kClose{ui_battle06, 19, 2, {975, 70}, 0.7f};
constexpr XListRules kList{{160, 205}, {976, 380}, 1.65f, 2.5f, 102, 200};

// --- Steps ---

// A few frames after gifts came the box opens by itself.
void WaitToOpen(CXGameUIScene& scene) {
  constexpr int kWait = 3;
  if (scene.m_iGameServerGiftWait == 0 || ++scene.m_iGameServerGiftWait <= kWait) return;
  scene.m_iGameServerGiftWait = 0;
  scene.m_iGameServerGift = 1;
}

void Open(CXGameUIScene& scene) {
  scene.m_iGameServerGiftWait = 0;  // else it would open once more
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  FinishNameBox();
  if (scene.m_bGameServerGiftLocal != 0) return;
  SendNow(kGetGift);
}

void TellOfNone(CXGameUIScene& scene) {
  CCNetwork* network = GetNetwork();
  if (scene.m_bGameServerGiftLocal != 0 || network == nullptr) return;
  XGameNetworkValue& request = network->m_XNetworkValue[kGetGift];
  if (request.m_iDone != 0 && CountGifts() == 0)
    CXGameInBuy::GetInstPtr()->DrawTextToast(GameText(kTextButtons, 0));
  request.m_iDone = 0;
}

bool IsClosing(CXGameUIScene& scene) {
  constexpr int kPatience = 900;
  const bool late =
      scene.m_iGameServerGiftAutoClose != 0 && ++scene.m_iGameServerGiftAutoClose > kPatience;
  return IsWindowClosed(scene, kClose) || late || Registry().m_iTutorial != 0;
}

// Players who come back for gifts may be asked for a review.
void AskForReview() {
  constexpr int kVisits = 4, kStages = 4, kReviewPopUp = 9;
  CXFileIOOptions& options = *GetSave<CXFileIOOptions>();
  if (Params().GetClearedStages() < kStages) return;
  ++options.m_iReviewCount;
  if (options.m_bReviewDone != 0 || options.m_iReviewCount < kVisits ||
      GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() == 0)
    return;
  auto popup = std::make_unique<CXGameUIPopUp>();
  popup->m_iState = 4;
  popup->m_iKind = kReviewPopUp;
  popup->SetMessage(g_strAlertReview, 1);
  if (Params().m_iGameMode == MODE_SHARK) popup->m_iAutoTick = 1;
  GetBattleUI()->AddPopUp(std::move(popup));
}

void ResumeBattle(CXGameUIScene& scene) {
  scene.m_iGameServerGiftAutoClose = 0;
  scene.ResetUIPause();
  CXMusic::GetInstPtr()->PauseMusic(0);
}

void Close(CXGameUIScene& scene) {
  scene.m_iGameServerGift = scene.m_bGameServerGiftLocal = 0;
  scene.m_pvListScroll[kScroll] = scene.m_pvListMotion[kScroll] = {0, 0, 0};
  if (scene.m_iGameServerGiftAutoClose != 0) ResumeBattle(scene);
  bool seen = false;
  for (XFileGameGift& gift : GetGiftPlaces()) seen |= std::exchange(gift.bNew, 0) != 0;
  if (seen) AskForReview();
  StoreSave<CXFileIOGameGift>();
  StoreSave<CXFileIOOptions>();
  GetMouse()->Release();
}

void CollectAll() {
  const XSaveTogether saves;  // the money, and that the gifts are gone
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  for (XFileGameGift& gift : GetGiftPlaces()) {
    if (gift.m_iGiftUse != 0 && gift.m_iGiftKind >= GIFT_GOLD &&
        gift.m_iGiftKind <= GIFT_BLACKSTONE)
      shop.AddMoney(gift.m_iGiftKind, static_cast<float>(gift.m_iGiftAmount));
    gift = {};
  }
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameEquip>();
  StoreSave<CXFileIOGameGift>();
  CXMusic::OnPlayWave(kWaveBack);
}

// --- Rows ---

constexpr int kOriginIcons[] = {0, 0, 2, 0, 1, 0, 2, 0};  // by m_iGiftType

XSheetFrame GetCollectButton(float y) { return {ui_battle06, 19, 0, {855, y - 3}, 0.6f, 0.75f}; }

void DrawRow(const XFileGameGift& gift, int row, float y) {
  const int origin = std::clamp(gift.m_iGiftType, 0, 7);
  const std::string amount = CXSystemFiles::GetComma(gift.m_iGiftAmount);
  DrawSheetFrame({ui_battle06, 0, 2 + row % 2, {568, y}});
  DrawSheetFrame({ui_battle06, 29, kOriginIcons[origin], {230, y}, 0.7f});
  DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GetGiftOrigin(gift), {305, y}, 40, g_vColorWhite,
                 TextHAlignment::left);
  DrawRewardIcon(gift.m_iGiftKind, {715, y - 14}, 0.65f);
  DrawRewardText(ID_FONT_BOLD, amount, {715, y + 17}, amount.size() >= 6 ? 28 : 40);
  const XSheetFrame collect = GetCollectButton(y);
  DrawSheetFrame(collect);
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextButtons, 14), collect.vPos, 50);
}

bool IsCollected(const CXGameUIScene& scene, float y) {
  if (scene.m_iGameRewardOpen != 0 || scene.m_iGameEventDaily != 0 ||
      scene.m_iGameVideoDaily != 0 || scene.m_pvListScroll[kScroll].z != 0)
    return false;
  const XSheetFrame collect = GetCollectButton(y);
  const PVRTVec4 box = GetTouchBox(collect);
  const float middle = box.y + box.w / 2;
  return middle >= kList.vPos.y && middle <= kList.vPos.y + kList.vSize.y && IsReleased(collect);
}

// The gift waits in the box until the notice has credited it.
void Collect(CXGameUIScene& scene, int place) {
  const XFileGameGift& gift = GetGiftPlaces()[place];
  scene.m_iGameRewardOpen = 1;
  scene.m_iGameRewardKind = gift.m_iGiftKind;
  scene.m_iGameRewardBonus = gift.m_iGiftAmount;
  scene.m_iGameRewardGift = place + 1;
  CXMusic::OnPlayWave(kWaveBack);
}

// The gifts from the top, with their places in the save and on the screen
template <class Function>
void ForEachRow(const CXGameUIScene& scene, Function function) {
  constexpr float kFirst = 260, kTop = 1, kBottom = 789;
  int row = 0;
  const auto places = GetGiftPlaces();
  for (size_t place = 0; place < places.size(); ++place) {
    if (places[place].m_iGiftUse == 0) continue;
    const float y =
        kFirst + kList.fPitch * static_cast<float>(row) + scene.m_pvListScroll[kScroll].y;
    if (y >= kTop && y <= kBottom) function(static_cast<int>(place), row, y);
    ++row;
  }
}

void DrawRows(const CXGameUIScene& scene) {
  CXSurface::OnBeginClip({kList.vPos.x, kList.vPos.y, kList.vSize.x, kList.vSize.y});
  ForEachRow(scene, [](int place, int row, float y) { DrawRow(GetGiftPlaces()[place], row, y); });
  CXSurface::OnEndClip({1, 1, 1, 1});
}

void DrawCollectAll(const CXButton& button, bool empty) {
  DrawSheetButton(button, kAcceptAll, Shaded(empty ? 0.5f : 1));
  DrawRewardText(ID_FONT_REGULAR, GameText(kTextButtons, 37), kAcceptAll.vPos, 50,
                 empty ? PVRTVec3(0.7f, 0.7f, 0.7f) : g_vColorWhite);
}

bool IsFetching(const CXGameUIScene& scene) {
  const CCNetwork* network = GetNetwork();
  return scene.m_iGameServerGift == 1 ||
         (network != nullptr && network->m_XNetworkValue[kGetGift].m_iBusy != 0);
}

std::string GetHint(const CXGameUIScene& scene) {
  if (CountGifts() != 0) return "Pressing Accept All will get all items.";
  if (!IsFetching(scene)) return GameText(kTextButtons, 0);
  return GameText(kTextButtons, 24) +
         std::string(static_cast<size_t>(scene.m_iCurTick / 20 % 3 + 1), '.');
}

}  // namespace

void CXGameUIScene::OnMoveGameServerGift() {
  if (GetView()->IsNextView() != 0) return;
  OnSetGameGift();
  if (m_iGameServerGift == 0) WaitToOpen(*this);
  if (m_iGameServerGift == 0) return;
  if (m_iGameServerGift == 1) Open(*this);
  ++m_iGameServerGift;
  TellOfNone(*this);
  if (IsClosing(*this)) return Close(*this);
  const int gifts = CountGifts();
  if (gifts != 0 && IsClicked(m_pButtons[kPressAcceptAll], kAcceptAll)) CollectAll();
  const XListScroll list{m_pvListScroll[kScroll], m_pvListMotion[kScroll], m_piListHold[kScroll]};
  DragList(*GetMouse(), kList, list);
  RestList(kList, list, std::max(gifts != 0 ? gifts : static_cast<int>(GetGiftPlaces().size()), 3));
  ForEachRow(*this, [this](int place, int, float y) {
    if (IsCollected(*this, y)) Collect(*this, place);
  });
}

void CXGameUIScene::OnDrawGameServerGift() {
  if (m_iGameServerGift == 0 || GetView()->IsNextView() != 0) return;
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame({ui_battle06, 0, 0, {568, 320}});
  DrawRewardText(ID_FONT_REGULAR,
                 m_iGameServerGiftAutoClose != 0 ? "Stage Bonus !!" : GameText(kTextButtons, 1),
                 {568, 83}, 50);
  DrawCollectAll(m_pButtons[kPressAcceptAll], CountGifts() == 0);
  DrawRewardText(ID_FONT_REGULAR_NO_OUTLINE, GetHint(*this), {305, 163}, 35, colour(118, 199, 255),
                 TextHAlignment::left);
  if (CountGifts() == 0) DrawSheetFrame({ui_battle04, 6, 2, {568, 360}});
  DrawRows(*this);
  DrawSheetFrame({ui_battle06, 0, 1, {568, 320}});
  DrawSheetFrame(kClose);  // lies on the rim
}
