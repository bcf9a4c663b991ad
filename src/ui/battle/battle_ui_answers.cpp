#include <algorithm>
#include <cstring>
#include <vector>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/messages.h"
#include "data/save_together.h"
#include "data/totals.h"
#include "net/open_url.h"
#include "net/opponent_record.h"
#include "net/support_mail.h"
#include "platform/clock.h"
#include "platform/log.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/battle/stage/stage_layout.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/missions.h"
#include "ui/shop/shop.h"
#include "ui/social/player_lists.h"
#include "ui/widgets/popup.h"

namespace {

// Follow-ups that an answer asks for.
enum Action {
  kNoAction = 0,
  kAskGems = 1,
  kReviewDone = 9,
  kReviewBonus = 16,
  kVIPGold = 17,
  kVIPGems = 18,
};
enum Result { kWaiting = 0, kYes = 1, kNo = 2 };

constexpr int kBattleView = 3;
constexpr int kFreeGoldElement = 262, kExitBlockingElement = 285;
constexpr float kReviewGems = 1000, kReviewGold = 1000000;

constexpr XMessageTable kBuyGems = {
    {"BUY GEMS", "Not Enough Gems.", "", ""},
    {"젬 구매", "젬이 부족합니다.", "", ""},
    {"BUY GEMS", "Not Enough Gems.", "", ""},
    {"BUY GEMS", "Not Enough Gems.", "", ""},
    {"BUY GEMS", "Không đủ ngọc.", "", ""},
    {"BUY GEMS", "เพชรไม่พอ", "", ""},
    {"BUY GEMS", "No hay suficientes gemas.", "", ""},
    {"BUY GEMS", "Nicht genug Juwelen.", "", ""},
    {"BUY GEMS", "Pas assez de gemmes.", "", ""},
};

constexpr XMessageTable kExitGame = {
    {"EXIT GAME", "Do You Want to Exit This Game?", "", ""},
    {"게임 종료", "게임을 종료하시겠습니까?", "", ""},
    {"ВЫХОД", "Хочешь выйти из игры?", "", ""},
    {"SAIR DO JOGO", "Você quer sair deste jogo?", "", ""},
    {"EXIT GAME", "Bạn có muốn thoát trò chơi này?", "", ""},
    {"EXIT GAME", "คุณต้องการออกจากเกมนี้หรือไม่?", "", ""},
    {"EXIT GAME", "¿Quieres salir de este juego?", "", ""},
    {"EXIT GAME", "Möchtest du das Spiel beenden?", "", ""},
    {"EXIT GAME", "Veux-tu quitter ce jeu ?", "", ""},
};

// Sets a word of a save record and stores the record when that changes it: some answers act in
// every frame in which the question waits.
template <class Record>
void Keep(int& word, int value) {
  if (word == value) return;
  word = value;
  StoreSave<Record>();
}

struct Answer {
  CXRenderBattleUI& root;
  const CXGameUIPopUp& popup;
  int result;
  int& action;

  CXGameUIShop& Shop() const { return *root.m_pGameUIShop; }
  CXGameUIScene& Scene() const { return *root.m_pGameUI->m_pXGameUIManager->m_pXGameUIScene; }
  CXGameUIStage& Stage() const { return *root.m_pGameUI->m_pXGameUIManager->m_pXGameUIStage; }
};

void BuyGems(const Answer& answer) {
  if (answer.result == kWaiting) return;
  platform::log("ID_POPUP_BUYGEM: \n");
  answer.Shop().Set(CXGameUIShop::kGems);
}

void BuyGold(const Answer& answer) {
  if (answer.result == kWaiting) return;
  platform::log("ID_POPUP_BUYGOLD: \n");
  answer.Shop().Set(CXGameUIShop::kGold);
}

void EndForShop(const Answer& answer) {
  if (answer.result != kYes) return;
  answer.Stage().OnSetGameOver();
  answer.Stage().SetRenderShop();
}

// Leaving a battle from its pause.
void LeaveBattle(const Answer& answer) {
  if (answer.result != kYes) return;
  CXGameUIParams& params = Params();
  if (params.m_iGameMode == MODE_STAGE && params.m_iMissionStage != 0)
    params.m_iMissionResult = params.m_iMissionStage;
  if (params.m_iGameMode == MODE_VS) {
    AddTo(Options().m_iPVPLeave, 1);
    StoreSave<CXFileIOOptionsExt>();
  }
  if (params.m_iGameMode == MODE_SHARK) BookSharkMarch();
  params.m_iBaseMovementShark = 0;  // the way of a mission counts nowhere
  answer.Stage().OnSetGameOver();
  answer.Stage().SetRenderRetry();
  params.m_iBattleReady = 0;
  params.m_iResetGameMode = 1;
  params.m_iMissionStage = 0;
}

void TutorialAnswer(const Answer& answer) {
  if (answer.result == kYes) answer.root.m_bTutorialAnswer = 1;
}

void InformationAnswer(const Answer& answer) {
  if (answer.result == kYes || answer.result == kNo) answer.root.m_iInfoAnswer = answer.result;
}

void Restriction(const Answer& answer) {
  if (answer.result == kYes) GetView()->m_bExit = 1;  // the frame ends before anything goes
  if (answer.result == kNo) MailPlayerCode();
}

void OpenLink(const Answer& answer, int link) {
  if (answer.result == kYes && answer.root.m_pGameUINetWork != nullptr)
    answer.root.m_pGameUINetWork->SetOpenUrl(link);
}

void RateLater() { Keep<CXFileIOOptions>(GetSave<CXFileIOOptions>()->m_iReviewCount, 0); }

void Rate(const Answer& answer) {
  OpenLink(answer, 1);
  if (answer.result != kYes) RateLater();
}

void Review(const Answer& answer) {
  if (answer.result != kYes) return RateLater();
  OpenLink(answer, 2);
  const XSaveTogether together;
  GetSave<CXFileIOOptions>()->m_bReviewDone = 1;
  StoreSave<CXFileIOOptions>();
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  game.m_fGems += kReviewGems;
  game.m_fGold += kReviewGold;
  StoreSave<CXFileIOGame>();
  platform::log("ID_POPUP_REVIEW: \n");
  answer.action = kReviewDone;
}

void ReviewThanks(const Answer& answer) {
  if (answer.result == kYes) answer.root.AddNotice(g_strAlertBonus);
}

void FreeGold(const Answer& answer) {
  if (answer.result != kYes) return;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  for (const auto& list : answer.Scene().m_pvShopPlayer)
    for (CXGameUIBattleMiniShop* element : list) {
      if (element->m_iID != kFreeGoldElement) continue;
      element->m_bEnabled = 0;
      game.m_fGold += static_cast<float>(element->m_iBonusGoldADS);
    }
  ++Params().m_iVideoCount;
  CXGameInBuy::GetInstPtr()->OnVisibleAdFullView();
  const XSaveTogether together;
  Options().m_iFreeGoldAdTime = static_cast<int>(platform::now());
  ++Options().m_iFreeGoldAdCount;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOOptionsExt>();
  answer.root.AddNotice(g_strAlertCompleted);
}

void NewGame(const Answer& answer) { OpenLink(answer, 7); }
void OpenPage(const Answer& answer) { OpenLink(answer, 8); }

void ExitGame(const Answer& answer) {
  if (answer.result == kYes) GetView()->m_bExit = 1;
  if (answer.result == kYes || answer.result == kNo) CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
}

// Gold for the first three stages, once each, whatever the answer.
void StageBonus(const Answer& answer) {
  const int stage = GetPlayedStage();
  if (stage < 0 || stage >= kBonusStages) return;
  const XSaveTogether together;
  Keep<CXFileIOOptions>(GetSave<CXFileIOOptions>()->m_iReviewBonus[stage], 1);
  if (answer.result != kYes) return;
  GetSave<CXFileIOGame>()->m_fGold += static_cast<float>(GetStageBonus(stage));
  StoreSave<CXFileIOGame>();
  platform::log("ID_POPUP_REVIEW01, %d", stage);
  answer.action = kReviewBonus;
}

void VIPToast(const Answer& answer) {
  if (answer.result == kYes) answer.action = answer.popup.m_iKind;
}

void PressWave(const Answer& answer) {
  if (answer.result == kWaiting) return;
  CXGameUISingletons& registry = *CXGameUISingletons::GetInstPtr();
  registry.m_iPopUpDone = registry.m_iWaveRepress = 1;
}

void CostumeAnswer(const Answer& answer) {
  int* words = answer.root.m_iCostumeLVID;
  if (answer.result == kYes) words[0] = answer.root.m_iCostumeNoticeTick = 1;
  if (answer.result == kNo) words[0] = words[2] = 0;
}

// The game pack that contains what an element sells.
struct PackOfElements {
  int first, last, product;
};
constexpr PackOfElements kPacks[] = {
    {102, 102, 22},       {103, 103, 37},       {104, 106, 22},       {107, 114, 37},
    {116, 119, 37},       {120, 122, 20},       {123, 124, 16},       {131, 132, 18},
    {133, 134, 19},       {135, 135, 17},       {136, 136, 21},       {137, 137, 23},
    {138, 138, 24},       {139, 139, 26},       {140, 140, 27},       {141, 141, 29},
    {142, 142, 30},       {143, 143, 34},       {144, 144, 35},       {145, 151, 36},
    {195, 195, 25},       {196, 196, 28},       {100155, 100155, 17}, {100156, 100156, 21},
    {100157, 100157, 23}, {100158, 100158, 24}, {100159, 100159, 26}, {100160, 100160, 27},
    {100161, 100161, 29}, {100162, 100162, 30}, {100163, 100163, 35}, {100164, 100164, 34},
    {120015, 120015, 13}, {120017, 120017, 13}, {120027, 120027, 13}, {120039, 120039, 13},
};

// Units that are sold in one pack only.
struct UnitPack {
  int kind;
  int first, last, product;
  int place = -1;  // on a card with two packs
};
constexpr UnitPack kUnitPacks[] = {
    {25, 319, 328, 45, 0}, {26, 332, 341, 46, 2}, {27, 345, 352, 15}};

constexpr bool IsPackOnly(int element) {
  return (element >= 102 && element <= 114) || (element >= 116 && element <= 124);
}

void ShowPack(const Answer& answer, int product) {
  CXGameUIShop& shop = answer.Shop();
  if (product != 0)
    shop.ShowGamePack(product);
  else
    shop.Set(CXGameUIShop::kGamePacks);
}

void Refuse(const Answer& answer, bool packOnly) {
  answer.root.m_bSendInApps = packOnly ? 0 : 1;
  if (packOnly) answer.root.m_bEventPackAnswer = 1;
}

// "See the pack" or "buy this one".
void BuyElement(const Answer& answer) {
  const int element = answer.Shop().m_iWaitInAppElementID;
  if (answer.result == kYes) {
    const auto* pack = std::find_if(std::begin(kPacks), std::end(kPacks), [&](const auto& row) {
      return element >= row.first && element <= row.last;
    });
    ShowPack(answer, pack != std::end(kPacks) ? pack->product : 0);
  }
  if (answer.result == kNo && answer.popup.m_iKind == 23) Refuse(answer, IsPackOnly(element));
}

void BuyUnit(const Answer& answer) {
  const int element = answer.Shop().m_iWaitInAppElementID;
  for (const UnitPack& pack : kUnitPacks) {
    if (pack.kind != answer.popup.m_iKind) continue;
    const bool packOnly = element >= pack.first && element <= pack.last;
    if (answer.result == kYes) {
      ShowPack(answer, packOnly ? pack.product : 0);
      if (packOnly && pack.place >= 0) answer.Shop().m_iGameCardIndex = pack.place;
    }
    if (answer.result == kNo) Refuse(answer, packOnly);
  }
}

void OpenHeroes(const Answer& answer) {
  if (answer.result != kYes && answer.result != kNo) return;
  answer.Scene().m_iMenuHero = 1;
  answer.Scene().m_iMenuPowerUp = 0;
  answer.Scene().m_iAnswerFlash = 1;
}

void BuySpecial(const Answer& answer) {
  constexpr int kSpecialOffers = 31;
  if (answer.result == kYes) {
    ShowPack(answer, kSpecialOffers);
    answer.Shop().m_iGameCardFocus = answer.popup.m_iKind == 29 ? 2 : 4;
  }
  if (answer.result == kNo) Refuse(answer, true);
}

void TakeOffSuits(const Answer& answer) {
  if (answer.result == kYes) answer.root.ResetEquipSuits();
}

void TakeOffMechanics(const Answer& answer) {
  if (answer.result == kYes) answer.root.ResetEquipMechanic();
}

// A completed purchase shows in a view that is built anew. That of a running battle goes on: the
// next one has it.
void PurchaseDone(const Answer& answer) {
  if (answer.result != kYes || answer.Scene().IsBattleOn()) return;
  CXViewEntry* view = GetView();
  view->SetNextViewID(view->GetViewID());
  answer.Scene().m_bPause = 0;
  Params().m_iResetGameMode = 1;
}

void RemoveFriend(const Answer& answer) {
  if (answer.result != kYes) return;
  CXFileIOGamePVPFriendList& friends = *GetSave<CXFileIOGamePVPFriendList>();
  const int count = static_cast<int>(std::size(friends.m_XFriendList));
  const int entry = std::clamp(answer.popup.m_iParam1, 0, count - 1);
  const int slot = std::max(answer.popup.m_iParam2, 0);
  std::memset(friends.m_XFriendList[entry].strUserID, 0,
              sizeof friends.m_XFriendList[entry].strUserID);
  StoreSave<CXFileIOGamePVPFriendList>();
  platform::log("2. m_iTotalList, %d", friends.m_iTotalList);
  CXGameUIScene& scene = answer.Scene();
  scene.m_strFriendFocus.clear();
  scene.m_iUIListFriend = 0;
  scene.m_iUIListFriendCall = 1;
  scene.ResetSelectRect();
  scene.ReleaseRanking(2);
  scene.m_pPVPFriendsPick.reset();
  if (slot == 0) return;
  scene.SetBattleVSmodeMatch();
  scene.SetBattleVSmodeEach(slot, -1);
}

void SendGift(const Answer& answer) {
  if (answer.result != kYes) return;
  CXGameUISingletons::GetInstPtr()->AddGameUIGift(GIFT_GOLD, 9999999, 4);
  answer.Scene().OnSetGameGift();
  answer.Scene().m_iGameServerGift = 1;
}

void NoAnswer(const Answer&) {}

// What the answer of each kind does; the place is the popup's kind.
constexpr void (*kAnswers[])(const Answer&) = {
    NoAnswer,           // 0 a notice
    BuyGems,            // 1
    BuyGold,            // 2
    EndForShop,         // 3
    LeaveBattle,        // 4
    TutorialAnswer,     // 5
    InformationAnswer,  // 6
    Restriction,        // 7
    Rate,               // 8
    Review,             // 9
    ReviewThanks,       // 10
    FreeGold,           // 11
    NewGame,            // 12
    NoAnswer,           // 13
    OpenPage,           // 14
    ExitGame,           // 15
    StageBonus,         // 16
    VIPToast,           // 17 gold
    VIPToast,           // 18 gems
    NoAnswer,           // 19 daily V.I.P. gold
    NoAnswer,           // 20 daily V.I.P. gems
    PressWave,          // 21
    CostumeAnswer,      // 22
    BuyElement,         // 23
    BuyElement,         // 24
    BuyUnit,            // 25 droids
    BuyUnit,            // 26 bugs
    BuyUnit,            // 27 devils
    OpenHeroes,         // 28
    BuySpecial,         // 29
    BuySpecial,         // 30
    TakeOffSuits,       // 31
    TakeOffMechanics,   // 32
    PurchaseDone,       // 33
    RemoveFriend,       // 34
    SendGift,           // 35
};

}  // namespace

void CXRenderBattleUI::SetPopUp(CXGameUIPopUp* popup, int& action) {
  if (popup == nullptr || popup->m_iKind < 1 ||
      popup->m_iKind >= static_cast<int>(std::size(kAnswers)))
    return;
  kAnswers[popup->m_iKind]({*this, *popup, popup->m_iResult, action});
}

// Hands a purchase that an answer asked for to the store. False: nothing was prepared, and the
// answers of this frame wait.
bool CXRenderBattleUI::StartPurchase() {
  if (m_bSendInApps == 0) return true;
  m_bSendInApps = 0;
  if (m_pGameUIShop->m_iWaitInAppIndex < 0) return false;
  m_pGameUIShop->m_iSendInAppIndex = m_pGameUIShop->m_iWaitInAppIndex;
  m_pGameUIShop->OnSetSendInApps();
  return true;
}

void CXRenderBattleUI::OnCheckPopUp() {
  if (!StartPurchase()) return;
  // A copy: answers open further popups.
  std::vector<CXGameUIPopUp*> popups;
  for (const auto& popup : m_vecPopUp) popups.push_back(popup.get());
  // The window closes in the frame in which it is answered.
  if (m_pPopUp->m_iState != 0 || m_pPopUp->m_iResult != kWaiting) popups.push_back(m_pPopUp.get());
  int action = kNoAction;
  for (CXGameUIPopUp* popup : popups) SetPopUp(popup, action);
  for (CXGameUIPopUp* popup : popups) popup->OnCheckResult();
  FollowUp(action);
  OnCheckPopUp(kPopUpExitGame);
  m_pGameUIShop->OnSetCompleteInApps();
}

void CXRenderBattleUI::FollowUp(int action) {
  if (action == kAskGems) AddNotice(kBuyGems).m_iKind = kPopUpBuyGems;
  if (action == kReviewDone) {
    CXGameUIPopUp& thanks = AddNotice(g_strAlertCompleted);
    thanks.m_iKind = kPopUpReviewThanks;
    thanks.SetVisibleTick();
  }
  if (action == kReviewBonus) AddNotice(g_strAlertCompleted);
  if (action != kVIPGold && action != kVIPGems) return;
  AddToast(GetAlertText(g_strAlertMail, 2));
}

namespace {

// The hub with nothing open above it.
bool MayAskToExit(const CXRenderBattleUI& root) {
  const CXViewEntry& view = *GetView();
  if (view.GetViewID() != kBattleView || view.GetState() != CXViewEntry::kRunning) return false;
  if (root.m_pPopUp->m_iState != 0 || !root.m_vecPopUp.empty()) return false;
  if (root.m_pGameUIShop->IsOpen()) return false;
  const CXGameUIScene& scene = *root.m_pGameUI->m_pXGameUIManager->m_pXGameUIScene;
  if (scene.m_iBattleTick != 0 || scene.IsWindowOpen(kWindowBlocksExit)) return false;
  for (const auto& list : scene.m_pvShopPlayer)
    for (const CXGameUIBattleMiniShop* element : list)
      if (element->m_iID == kExitBlockingElement && element->m_bPopupOpen != 0) return false;
  return true;
}

}  // namespace

void CXRenderBaseUI::OnCheckPopUp(int kind) {
  CXViewEntry* view = GetView();
  if (view == nullptr || view->m_bBackClicked == 0) return;
  view->m_bBackClicked = 0;
  CXRenderBattleUI* root = GetBattleUI();
  if (root == nullptr || !MayAskToExit(*root)) return;
  root->Ask(kind, kExitGame);
  const bool ads = GetSave<CXFileIOOptions>()->m_iAdsFree == 0 &&
                   Options().m_iPersonalityAgreed != 0 &&
                   root->m_pGameUIShop->IsPlayGameVersion() != 0;
  if (ads) CXGameInBuy::GetInstPtr()->OnVisibleAdView(1);
}
