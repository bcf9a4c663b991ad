#include <algorithm>
#include <cstring>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/messages.h"
#include "data/play_type.h"
#include "data/sheet_ids.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "net/backup.h"
#include "net/device_list.h"
#include "net/network.h"
#include "net/open_url.h"
#include "net/requests.h"
#include "net/server_update.h"
#include "platform/device.h"
#include "platform/log.h"
#include "render/geometry.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/modes/daily_bonus.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kSuitCount = 27;
constexpr int kMechanicCount = 12;
constexpr int kMechanicSlot = 4;
constexpr int kBasicPackHeroes[] = {50, 51, 52};
constexpr int kReminded = 100;  // of a new release, and never again

// Equipment stands in the order of the tabs: heroes, droids, bugs, devils.
template <class Function>
void ForEachUnit(Function function) {
  for (int family = 0; family < 4; ++family)
    for (int unit = 0; unit < kUnitFamilies[family].iCount; ++unit) function(family, unit);
}

// Each worn suit knows the unit that wears it.
void SetSuitHolders() {
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  ForEachUnit([&](int family, int unit) {
    for (int slot = 0; slot < 3; ++slot) {
      const int id = equip.m_XGameEquipPlayerSlot[family][unit].iItem[slot];
      if (id == 0) continue;
      platform::log("iSuitsID %d, %d, %d, %d", id, slot, unit, family);
      if (id >= kFirstSuit && id < kFirstSuit + kSuitCount)
        equip.m_XGameEquipItems[0][id - kFirstSuit].iWearer =
            kUnitFamilies[family].iFirstCard + unit;
    }
  });
}

// Older saves keep levels and decks of the heroes elsewhere, and ships without their start value.
void MigrateSaves() {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iUnlockAll == 0) options.m_iUnlockAll = options.m_iLevelMigrated != 0 ? 1 : 4;
  if (options.m_iSeasonLimit == 0)
    options.m_iSeasonLimit = options.m_iLevelMigrated != 0 && options.m_iStageSeason != 0 ? 1 : 2;
  platform::log(
      "XFileIO->m_pXFileIOOptionsExt->GetClass()->m_XGameOptionsExt[CXFileIOOptionsExt::ID_"
      "EXTSAVED21].iSaved, %d",
      options.m_iUnlockAll);
  if (options.m_iLevelMigrated == 0) {
    const CXFileIOGame& game = *GetSave<CXFileIOGame>();
    CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
    std::copy(std::begin(game.m_XPlayerLevelIO), std::end(game.m_XPlayerLevelIO),
              units.m_XPlayerLevelIO[kLevelHeroes]);
    std::copy(std::begin(game.m_XBattleSlot), std::end(game.m_XBattleSlot),
              units.m_XBattleSlot[kLevelHeroes]);
    StoreSave<CXFileIOGameExt>();
    options.m_iLevelMigrated = 1;
  }
  if (options.m_iShipMigrated == 0) {
    CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
    ships.m_XShipLevelIO[1].XParts[4].fLV = 1.0f;
    ships.m_XShipLevelIO[2].XParts[4].fLV = 1.0f;
    options.m_iShipMigrated = 1;
    StoreSave<CXFileIOBattleShip>();
  }
  StoreSave<CXFileIOGameEquip>();
  StoreSave<CXFileIOOptionsExt>();
}

XGameServerUpdate AtOnce() {
  XGameServerUpdate update;
  update.m_iSendMode = 1;
  return update;
}

void Send(int id, const XGameServerUpdate& update) {
  if (CCNetwork* network = GetNetwork()) network->OnSend(id, &update);
}

// The first battle view of a run asks the server what there is for this player.
void SendFirstRequests() {
  CCNetwork* network = GetNetwork();
  if (network == nullptr) return;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  const bool begun = options.m_iLobbyProgress != 0;
  if (begun) {
    Send(kGetGameUpdate, XGameServerUpdate());
    Send(kGetPayers, XGameServerUpdate());
    XGameServerUpdate gifts = AtOnce();
    gifts.m_vValue.x = 1;
    Send(kGetGift, gifts);
    if (options.m_iNewGameNotice < kReminded) Send(kGetNewRelease, XGameServerUpdate());
  }
  if (device.m_szGameID[0] == '\0') return;
  if (options.m_iUploaded == 0 && HasProgress() &&
      CXGameInBuy::GetInstPtr()->IsConnectedNetwork() != 0) {
    const XGameServerUpdate update;
    network->OnPost(kPostCopy, &update);
  }
  if (begun) network->AskForOwnScore();
}

// Heroes that came into the bought pack later.
void CompletePack(CXRenderBattleUI& root) {
  if (GetSave<CXFileIOOptionsExt>()->m_iAllHeroesPackCount == 0) return;
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  bool any = false;
  for (const int hero : kBasicPackHeroes) {
    XPlayerLevelIO& unit = units.m_XPlayerLevelIO[kLevelHeroes][hero];
    if (unit.bBuy != 0) continue;
    unit.bBuy = 1;
    any = true;
  }
  if (!any) return;
  StoreSave<CXFileIOGameExt>();
  root.AddNotice(GameText(kTextReports, 17)).m_strTitle = GetAlertText(g_strAlertCompleted, 1);
}

// Flags by the device's language, where the player has not chosen one.
struct LanguageNation {
  platform::Language language;
  int nation;
};
constexpr LanguageNation kNations[] = {
    {platform::Language::chinese, 46},   {platform::Language::french, 77},
    {platform::Language::italian, 103},  {platform::Language::german, 81},
    {platform::Language::spanish, 193},  {platform::Language::russian, 173},
    {platform::Language::korean, 192},   {platform::Language::japanese, 105},
    {platform::Language::hungarian, 94}, {platform::Language::portuguese, 168},
    {platform::Language::arabic, 179},
};

int NationOfDevice() {
  for (const LanguageNation& row : kNations)
    if (row.language == platform::language()) return row.nation - 1;
  return 222 - 1;
}

bool IsOwned(const XUnitFamily& family, int unit) {
  return GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[family.eLevels][unit].bBuy != 0;
}

// A deck slot holds an owned unit or nothing. The decks of one family take only their own.
void CheckDeckSlot(XBattleSlot& slot, const XUnitFamily* only) {
  if (slot.iDeckID <= 0 || slot.bOpen == 0) return;
  const XUnitFamily* family = FamilyOfDeckCode(slot.iDeckID);
  if (only == nullptr && family == nullptr) return;
  const bool fits = family != nullptr && (only == nullptr || only == family);
  if (fits && IsOwned(*family, slot.iDeckID - family->iFirstSlot)) return;
  slot = {0, -1};
}

}  // namespace

CXRenderBattleUI::CXRenderBattleUI() {
  GetFileIO()->LoadForBattleView();
  SetSuitHolders();
  MigrateSaves();
  m_pGameUI = std::make_unique<CXGameUI>();
  m_pGameUIShop = std::make_unique<CXGameUIShop>();
  m_pPopUp = std::make_unique<CXGameUIPopUp>();
  CXGeometry::Reset();
  SetFileGameID();
  SetLoadDeviceID();
  if (!Params().m_pXGameUINetWork) {
    Params().m_pXGameUINetWork = std::make_unique<CXGameUINetWork>();
    SendFirstRequests();
    CompletePack(*this);
  }
  m_pGameUINetWork = Params().m_pXGameUINetWork.get();
  if (CCNetwork* network = GetNetwork()) {
    network->ReleaseContentsType();
    Send(kGetGameVersion, AtOnce());
  }
  CXMusic::InitVolume();
  Registry().SetGameAlertIcon();
  const int family = GetSave<CXFileIOOptionsExt>()->m_iBattleFamily;
  m_pGameUI->m_pXGameUIManager->m_pXGameUIScene->m_iHeroTab = family;
  Params().m_XGameVSPlayer[0][0].iType = family;
}

// The first identifier that the device reports is the player's code for ever.
void CXRenderBattleUI::SetFileGameID() {
  CXFileIODeviceID& device = *GetSave<CXFileIODeviceID>();
  const std::string code = CXGameInBuy::GetInstPtr()->OnDeviceID();
  if (device.m_iGameIDSet != 0 || device.m_szGameID[0] != '\0' || code.empty()) return;
  const size_t length = std::min(code.size(), sizeof device.m_szGameID - 1);
  std::copy_n(code.c_str(), length, device.m_szGameID);
  device.m_szGameID[length] = '\0';
  device.m_iGameIDSet = 1;
  StoreSave<CXFileIODeviceID>();
  platform::log("\n%s \n%s", platform::masked(device.m_szGameID).c_str(),
                platform::masked(code).c_str());
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iCurrentNation = NationOfDevice();
  StoreSave<CXFileIOOptionsExt>();
  platform::log("iCurrentNation, %d", options.m_iCurrentNation);
  for (const int id : {kDBCreateUserInfo, kDBDownloadUserInitialize02, kDBDownloadUserInitialize03})
    Send(id, AtOnce());
}

void CXRenderBattleUI::SetLoadDeviceID() {
  if (GetSave<CXFileIOOptionsExt>()->m_iDeviceGrant != 0) return;
  CXPoweredBy::Create<CXGameDeviceIDLoader>();
  Send(kGetDeviceIDs, AtOnce());
}

void CXRenderBattleUI::OnNetLoadGameDeviceID() {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const CXGameDeviceIDLoader* loader = CXGameDeviceIDLoader::GetInstPtr();
  if (options.m_iDeviceGrant != 0 || loader == nullptr || !loader->m_pXLoad ||
      loader->m_pXLoad->iReady == 0)
    return;
  const std::string code = GetSave<CXFileIODeviceID>()->m_szGameID;
  platform::log("SetGameDeviceID: %s", platform::masked(code).c_str());
  const XGameDeviceIDLoad& list = *loader->m_pXLoad;
  if (std::find(list.strDeviceID.begin(), list.strDeviceID.end(), code) == list.strDeviceID.end())
    return;
  options.m_iDeviceGrant = 1;
  CXFileIOGame& game = *GetSave<CXFileIOGame>();
  game.m_fGems = static_cast<float>(list.uGems);
  game.m_fGold = static_cast<float>(list.uGold);
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOOptionsExt>();
  m_bGamePackBonus = 1;
}

namespace {

void TakeOff(int page, int count, int firstSlot, int lastSlot) {
  CXFileIOGameEquip& equip = *GetSave<CXFileIOGameEquip>();
  for (int item = 0; item < count; ++item) {
    XGameEquipItems& record = equip.m_XGameEquipItems[page][item];
    if (record.bBuy != 0) record.iWearer = record.iSlot = 0;
  }
  ForEachUnit([&](int family, int unit) {
    for (int slot = firstSlot; slot <= lastSlot; ++slot)
      equip.m_XGameEquipPlayerSlot[family][unit].iItem[slot] = 0;
  });
  StoreSave<CXFileIOGameEquip>();
}

}  // namespace

void CXRenderBattleUI::ResetEquipSuits() { TakeOff(0, kSuitCount, 0, 2); }
void CXRenderBattleUI::ResetEquipMechanic() {
  TakeOff(1, kMechanicCount, kMechanicSlot, kMechanicSlot);
}
void CXRenderBattleUI::ResetCostumeLVID() { std::fill_n(m_iCostumeLVID, 3, 0); }

// The first running frame, before anything else of the UI moves.
void CXRenderBattleUI::Initialize() {
  if (m_iCurTick != 0) return;
  platform::log("CXRenderBattleUI::Initialize");
  CXMusic::OnPlayMusic(1);
  Params().SetCurrentLanguage();
  CXGameUIPlayType::GetInstPtr()->SetGameSpeed(0);
  m_pGameUIShop->m_iSpriteIDShop = ui_shop11;
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  if (m_bGamePackBonus != 0) {
    platform::messageBox("Game Pack Bonus", "DUL-VEX");
    m_bGamePackBonus = 0;
  }
  // A view that is about to be built anew leaves the news to the next one.
  const CXViewEntry* view = GetView();
  const bool stays = view == nullptr || view->IsNextView() == 0;
  if (stays) {
    PassDay();
    EndPacks();
    SetGameWaveModeSaved();
    SetGameZombiesModeSaved();
    SetGameModeSeasonStage();
    SetGameModeSeasonWave();
  }
  RepairGems();
  StoreSave<CXFileIOOptionsExt>();
  StoreSave<CXFileIOGameParamsUint64>();
  CheckDecks();
  LoadCostumes();
  if (!stays) return;
  OpenTimeAway();
  ShowForcedAd();
  AskNewRelease();
  TellLateNotices();
}

// Once: gems that could only come from a broken save.
void CXRenderBattleUI::RepairGems() {
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iGemRepair != 0) return;
  LoadSave<CXFileIOGame>();
  float& gems = GetSave<CXFileIOGame>()->m_fGems;
  if (gems >= 1e9f || gems < 0) {
    gems = 1000;
    StoreSave<CXFileIOGame>();
    platform::messageBox("Fixes bug", "DUL-VEX");
  }
  options.m_iGemRepair = 1;
}

void CXRenderBattleUI::CheckDecks() {
  CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  for (const XUnitFamily& family : kUnitFamilies)
    for (XBattleSlot& slot : save.m_XBattleSlot[family.eLevels]) CheckDeckSlot(slot, &family);
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  int* unlocked[2] = {&options.m_iNewDeck01, &options.m_iNewDeck02};
  bool marked = false;
  for (int deck = 0; deck < 2; ++deck) {
    bool used = false;
    for (XBattleSlot& slot : save.m_XBattleSlot[4 + deck]) {
      CheckDeckSlot(slot, nullptr);
      used = used || slot.bOpen != 0;
    }
    if (!used || *unlocked[deck] != 0) continue;
    *unlocked[deck] = 1;
    marked = true;
  }
  if (marked) StoreSave<CXFileIOOptionsExt>();
}

// Costumes that the decks' heroes wear, and those of the other sides.
void CXRenderBattleUI::LoadCostumes() {
  CXGameUIPlayType& playType = *CXGameUIPlayType::GetInstPtr();
  playType.ReleaseBattleCostume();
  m_pGameUI->m_pXGameUIManager->m_pXGameUIScene->ReleasePVPCostumeList();
  const CXFileIOGameExt& save = *GetSave<CXFileIOGameExt>();
  const CXFileIOCostumeEquip& costumes = *GetSave<CXFileIOCostumeEquip>();
  const XUnitFamily& heroes = kUnitFamilies[0];
  const auto load = [&](const XBattleSlot& slot) {
    if (FamilyOfDeckCode(slot.iDeckID) != &heroes) return;
    const int hero = slot.iDeckID - heroes.iFirstSlot;
    const XPlayerLevelIO& unit = save.m_XPlayerLevelIO[kLevelHeroes][hero];
    const int costume = static_cast<int>(unit.XParts[ID_PARTS06].fLV);
    if (unit.bBuy == 0 || costume <= 0 || costume > 63) return;
    if (costumes.m_XCostumeEquip[0][hero].XCostume[costume].bBuy != 0)
      playType.CreateBattleCostume(0, hero, costume);
  };
  for (const int deck : {static_cast<int>(kLevelHeroes), 4, 5})
    for (const XBattleSlot& slot : save.m_XBattleSlot[deck]) load(slot);
  if (Params().m_iBattleTeamMode == 0) return;
  for (int side = 1; side < kBattleSides; ++side)
    for (int unit = 0; unit < heroes.iCount; ++unit) {
      const XGameVSPlayer& entry = Params().m_XGameVSPlayer[side][unit];
      const int costume = static_cast<int>(entry.XParts[ID_PARTS06].fLV);
      if (entry.iLV != 0 && costume > 0 && costume <= 63)
        playType.CreateBattleCostume(side, unit, costume);
    }
}

void CXRenderBattleUI::OpenTimeAway() {
  const uint64_t away = Params().m_ulCurrentTime;
  CXGameUIScene& scene = *m_pGameUI->m_pXGameUIManager->m_pXGameUIScene;
  const bool unknown = Params().m_iGameCodeAOS == 0;  // the server hasn't told its version yet
  // Without room the time waits for the next hub.
  if (away == 0 || !HasRoomForTheDay(scene) || unknown) return;
  if (away >= 500 && m_pGameUIShop->IsPlayGameVersion() != 0)
    scene.m_iGameVideoTimer = 1;
  else
    EndTimeAway();
}

// Players on the server's list see an ad at the start of most battle views.
void CXRenderBattleUI::ShowForcedAd() {
  CXGameUISingletons& registry = Registry();
  if (registry.m_iAdsFlag == 0 || registry.m_iVIP != 0) return;
  const int turn = registry.m_iFirstBuild[0]++;
  CXGameInBuy& bridge = *CXGameInBuy::GetInstPtr();
  if (turn == 0 || turn % 5 == 4) return;
  if (turn % 5 < 2 && bridge.IsEnableInterstitial() != 0)
    bridge.OnVisibleAdFullView();
  else
    bridge.OnVisibleAdFullReward();
}

void CXRenderBattleUI::AskNewRelease() {
  CXGameUISingletons& registry = Registry();
  if (m_pGameUIShop->IsPlayGameVersion() == 0 || registry.m_iFirstBuild[1] != 0) return;
  registry.m_iFirstBuild[1] = 1;
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  int& reminded = options.m_iNewGameNotice;
  bool show = !Params().m_strNewRelease[1].empty() && Params().m_strNewRelease[3] == "y" &&
              reminded == 0 && options.m_iLobbyProgress != 0;
  if (reminded >= 1 && reminded < kReminded) {
    reminded = (reminded + 1) % 3;
    StoreSave<CXFileIOOptionsExt>();
  }
  if (!show) return;
  static constexpr const char* kEnglish[4] = {"NEW GAME", "Update new version.",
                                              "Would you like to go see the game?", ""};
  static constexpr const char* kKorean[4] = {"새 게임", "새로운 게임이 나왔습니다.",
                                             "게임을 보러 가시겠습니까?", ""};
  m_pGameUI->m_pXGameUIManager->m_pXGameUIScene->LoadWindowSheet(kSheetNewRelease, "ui_shop15",
                                                                 "ui_shop15");
  const auto& text = Params().GetLanguageCode() == LANGUAGE_KOREAN ? kKorean : kEnglish;
  CXGameUIPopUp& question = Ask(kPopUpNewRelease, text[1]);
  question.m_strTitle = text[0];
  question.m_strMessage2 = text[2];
}
