#include "ui/battle/scene.h"

#include <algorithm>
#include <iterator>

#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/sharing.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "battle/structures/box.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "net/opponent_record.h"
#include "render/font_manager.h"
#include "render/sprite.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/joystick.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/shop/shop.h"

PVRTVec3 XCampaignState::m_svCampaignMapPos{568, 320, 0};

namespace {

constexpr float kParked = 400;  // where the HUD groups wait outside the screen
constexpr int kWaveUnitLimit = 60;
constexpr int kZombiesUnitLimit = 20;
constexpr int kCoolTimeItemTicks = 420;

// Timers that others start by setting them to 1. `companion` goes back to 0 with its timer.
struct DisplayTimer {
  int CXGameUIScene::*timer;
  int limit;
  int CXGameUIScene::*companion;
};
constexpr DisplayTimer kDisplayTimers[] = {
    {&CXGameUIScene::m_iPlayerBaseHit, 90, nullptr},
    {&CXGameUIScene::m_iEnemyBaseHit, 90, nullptr},
    {&CXGameUIScene::m_iHealItemTick, 150, &CXGameUIScene::m_bHealItem},
    {&CXGameUIScene::m_iMineralItemTick, 150, &CXGameUIScene::m_bMineralFull},
    {&CXGameUIScene::m_iDeckAlertBlink, 90, nullptr},
    {&CXGameUIScene::m_iHeroLabelBlink, 90, nullptr},
    {&CXGameUIScene::m_iSuitsEquipState, 40, nullptr},
    {&CXGameUIScene::m_iMechanicEquipState, 40, nullptr},
    {&CXGameUIScene::m_bSpeedEnd, 5400, nullptr},
    {&CXGameUIScene::m_iStimpackItemTick, 600, nullptr},
};

// Shark battles: the enemy bases lose HP by the way marched. HP is held just below each mark until
// the base has passed that stage itself.
struct HPBand {
  int remaining;  // percent of the march
  int percent;    // of the base's HP
  int CXBox::*passed;
};

// A shark's march goes on below the windows; other battles show none.
bool GoesOnBelowWindows(const CXGameUIScene& scene) {
  return Params().m_iGameMode == MODE_SHARK && scene.IsBattleRunning();
}

// While the HUD is away, and in the training, the windows rest unseen.
bool IsMenuOverBattle(const CXGameUIScene& scene) {
  return GoesOnBelowWindows(scene) && scene.m_XPlayerControllerAction.IsHome() &&
         Registry().m_iTutorial == 0 && scene.IsMenuOpen();
}

bool IsShopOpen() {
  const CXRenderBattleUI* root = GetBattleUI();
  return root != nullptr && root->m_pGameUIShop && root->m_pGameUIShop->IsOpen();
}

void ReleaseSheets(std::vector<VXSPRITE*>& sheets) {
  for (VXSPRITE* sheet : sheets) FreeOwnSheet(sheet);
  sheets.clear();
}

bool IsBoosted(const CXGameUIBattleCreateButton& button) {
  return button.IsUnit() && button.m_bProduceEnabled != 0 && button.m_iBoostUnits != 0;
}

}  // namespace

CXGameUIScene::CXGameUIScene() {
  m_pButtons = std::make_unique<CXButton[]>(kButtons);
  m_pXGameUIItemManager = std::make_unique<CXGameUIItemManager>();
  m_pXGameUIItemCoolTimeManager = std::make_unique<CXGameUIItemCoolTimeManager>();
  XGameUISharing::SetGameStartTick(0);
  SetModeStageArea();
}

CXGameUIScene::~CXGameUIScene() {
  PayDailyReward();
  KeepReward();
  CloseAllWindows();
  m_pXGameUIItemManager.reset();
  m_pXGameUIItemCoolTimeManager.reset();
  m_pCampaignFxManager.reset();
  ReleaseBattleCreateButton();
  ReleaseBattleMiniShop();
  ReleaseBattleVxSprite();
  ReleaseSuitsVxSprite();
  ReleaseBattleShipVxSprite();
  ReleasePlayerVxSprite();
  ReleaseShopCostumeVxSprite();
  ReleaseRanking();
  if (CXFontManager* fonts = GetFontManager()) fonts->ReleaseSprite();
  for (int slot = 0; slot < kSheets; ++slot) ReleaseWindowSheet(slot);
}

void XBattleState::ReleaseWindowSheet(int slot) {
  VXSPRITE*& sheet = m_pXWindowSprite[slot];
  if (m_bOwnsWindowSprite[slot]) FreeOwnSheet(sheet);
  sheet = nullptr;
  m_bOwnsWindowSprite[slot] = false;
}

VXSPRITE* XBattleState::GetSheet(int id) {
  const CXGames* games = GetGames();
  if (games == nullptr || games->m_pXSprite == nullptr) return nullptr;
  VXSPRITE* sheet = games->m_pXSprite->GetAppendSDF(id);
  return sheet != nullptr && sheet->iID == id ? sheet : nullptr;
}

VXSPRITE* XBattleState::GetBattleSheet(int id) const {
  const auto sheet = std::find_if(m_vecBattleSprite.begin(), m_vecBattleSprite.end(),
                                  [id](const VXSPRITE* entry) { return entry->iIndex == id; });
  return sheet != m_vecBattleSprite.end() ? *sheet : nullptr;
}

void CXGameUIScene::Initialize() {
  if (m_iCurTick == 1) CXGameInBuy::GetInstPtr()->OnVisibleSetOfferwallBalance();
  if (m_iCurTick != 0) return;
  m_XPlayerControllerAction.vLeft.x = -kParked;
  m_XPlayerControllerAction.vRight.x = kParked;
  m_XPlayerControllerAction.bMove = 1;
  CreateBattleButton();
  CreateMiniShop();
  OpenFirstWindows();
  SetModeLimits();
  ResumeSelections();
}

void CXGameUIScene::OpenFirstWindows() {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  if (options.m_iLobbyProgress != 0 && m_iBattleTick == 0 && Params().m_iPremiumPackPopUp != 0) {
    m_iGameEventPremiumPack = 1;
    Params().m_iPremiumPackPopUp = 0;
  }
  if (options.m_iPersonalityAgreed == 0) {
    m_iGamePersonality = 1;
    CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  }
}

void CXGameUIScene::SetModeLimits() {
  const CXGameUIParams& params = Params();
  if (params.m_iGameMode == MODE_STAGE && params.m_iStageKind == MISSION_TIME &&
      params.m_iMissionSelect != 0)
    m_iGameTimeOver = params.m_iMissionSelect;
  if (params.m_iGameMode == MODE_WAVE) m_XBattleGAS[1].iUnitTotal = kWaveUnitLimit;
  if (params.m_iGameMode == MODE_ZOMBIES) m_XBattleGAS[1].iUnitTotal = kZombiesUnitLimit;
}

// The hub opens on the cards that were chosen last. The mechanic's is not kept.
void CXGameUIScene::ResumeSelections() {
  for (int kind = 0; kind < kSelectMechanic; ++kind) {
    const XGameMiniShopPos& saved = Registry().m_XGameMiniShopPos[kind];
    if (saved.iID != 0) {
      m_iSelectID[kind] = saved.iID;
      if (kind <= kSelectDevil) m_iLastSelectID[kind] = saved.iID;
    }
    m_vShopScroll[kind] = saved.vPos;
  }
  const auto find = [](auto& list, int id) {
    return std::find_if(std::begin(list), std::end(list),
                        [id](const auto& element) { return element && element->m_iID == id; });
  };
  const auto unit = [&](int kind, int(&request)[2]) {
    const auto card = find(m_pvShopUnits, m_iSelectID[kind]);
    if (card == m_pvShopUnits.end()) return;
    request[0] = 1;
    request[1] = (*card)->m_iNumber;
  };
  unit(kSelectHero, m_iHeroListScroll);
  unit(kSelectDevil, m_iDevilListScroll);
  const auto item = [&](int kind, int list, int& count, int& number) {
    const auto card = find(m_pvShopPlayer[list], m_iSelectID[kind]);
    if (card == m_pvShopPlayer[list].end()) return;
    count = 1;
    number = (*card)->m_iNumber;
  };
  item(kSelectSuits, ID_SHOPSELECT_SUITS, m_iScrollToCount, m_iScrollToNumber);
}

void CXGameUIScene::OnTransform() {
  Initialize();
  OnMove();
  CloseLeftWindows();
  OnCheck();
}

void CXGameUIScene::OnRender2D() {
  OnDraw();
  ++m_iCurTick;
}

void CXGameUIScene::OnMove() {
  MoveGameUIInformationMenuMini();
  const int active = !IsMenuOverBattle(*this);
  if (active == 0) {  // the fingers are busy above the battle
    GetMouse()->Release();
    GetGameUIJoyStick()->LetGo();
  }
  OnMoveUIController(active);
  OnMoveUIInfomation(active);
  if (active != 0) {
    OnMoveUITutorial();
    OnMoveAdInterstitial();
  }
  GetGameUIJoyStick()->OnMoveJoyStick();
}

void CXGameUIScene::OnDraw() {
  OnDrawUIInfomation();
  OnDrawUITutorial();
  OnDrawUIController();
  DrawGameUIInformationMenuMini();
  OnDrawUIControlAuto();
  OnDrawUISpecialStage();
  OnDrawUICutScene();
  OnDrawUICutSceneFx();
  OnDrawUIGetReadyFight();
  OnDrawUITest();
}

void CXGameUIScene::OnCheck() {
  CheckReadyFight();
  CheckControlAuto();
  CheckDisplayTimers();
  CheckIncome();
  if (Params().m_iGameMode == MODE_SHARK) CheckSharkBases();
  CheckCoolTimeItems();
  OnCheckGameTimeOver();
  OnCheckShowdownSaved();
  OnCheckWaveModeSaved();
}

// Counts from the battle's start to the return of the HUD, which lets both sides go.
void CXGameUIScene::CheckReadyFight() {
  if (m_XGetReadyFight.iStep != 0) {
    ++m_XGetReadyFight.iStep;
    if (m_XGetReadyFight.iStep == 2) m_XPlayerControllerAction.bReturn = 1;
    if (m_XGetReadyFight.iStep >= 5) {
      m_XGetReadyFight.Reset();
      m_XGetReadyFight.bFight = 1;
    }
  }
  XPlayerControllerAction& hud = m_XPlayerControllerAction;
  hud.vLeft.x = std::clamp(hud.vLeft.x, -kParked, 0.0f);
  hud.vRight.x = std::clamp(hud.vRight.x, 0.0f, kParked);
}

void CXGameUIScene::CheckControlAuto() {
  const CXGameUIStage* stage = GetGameUIStage();
  if (stage->m_iGameOverTick != 0) ResetControlAuto();
  if (m_iControlAutoTime == 0) return;
  if (m_iCurTick % 30 == 0) --m_iControlAutoTime;
  if (m_iControlAutoTime < 1) ResetControlAuto();
}

void CXGameUIScene::CheckDisplayTimers() {
  for (const DisplayTimer& row : kDisplayTimers) {
    int& timer = this->*row.timer;
    if (timer == 0 || ++timer <= row.limit) continue;
    timer = 0;
    if (row.companion != nullptr) this->*row.companion = 0;
  }
  if (m_iStimpackItemTick != 0 && IsStimpackActive() == 0) m_iStimpackItemTick = 0;
}

void CXGameUIScene::CheckIncome() {
  const int team = Params().m_iBattleTeamMode;
  const int sides = team == 3 ? 6 : team == 2 ? 4 : 2;
  for (int side = 0; side < sides; ++side) OnCheckBattleGAS(side);
}

void CXGameUIScene::CheckSharkBases() {
  const CXGameUIParams& params = Params();
  const int kind = params.m_iStageKind;
  if (GetExtraTeams() != 0) OnCheckBattleGAS(3);
  // Before the first march is set up there is no way to measure by.
  if ((kind != MISSION_NONE && kind != MISSION_BOSSES) || params.m_iBaseLengthShark == 0) return;
  const int remaining =
      std::max(100 - 100 * params.m_iBaseMovementShark / params.m_iBaseLengthShark, 0);
  constexpr HPBand kBands[] = {
      {20, 19, &CXBox::m_iBaseHP03}, {50, 49, &CXBox::m_iBaseHP02}, {80, 79, &CXBox::m_iBaseHP01}};
  const auto band = std::find_if(std::begin(kBands), std::end(kBands),
                                 [&](const HPBand& row) { return remaining < row.remaining; });
  if (band == std::end(kBands)) return;
  for (const int side : {1, 3, 5}) {
    CXBox* base = m_pXBase[side] != nullptr ? m_pXBase[side]->AsBox() : nullptr;
    if (base != nullptr && base->*band->passed == 0)
      base->m_fHP = base->m_fFullHP * static_cast<float>(band->percent) * 0.01f;
  }
}

// The cooling-time item ends with its time, or once nothing is left to make faster.
void CXGameUIScene::CheckCoolTimeItems() {
  const Buttons* teams[2] = {&m_vecPlayerButtons, &m_vecEnemyButtons};
  for (int side = 0; side < 2; ++side) {
    int& tick = m_XBattleGAS[side].iCoolTimeItemTick;
    if (tick == 0) continue;
    if (++tick > kCoolTimeItemTicks) tick = 0;
    const bool boosted = std::any_of(teams[side]->begin(), teams[side]->end(),
                                     [](const auto& button) { return IsBoosted(*button); });
    if (tick >= 4 && !boosted) tick = 0;
  }
}

int CXGameUIScene::IsOpenMenuForPause() {
  if (m_bPause == 0) return 0;
  if (Params().m_iGameMode != MODE_SHARK) return 1;
  return GetSave<CXFileIOOptionsExt>()->m_iNewDeck01 != 0 || m_iBattleTick == 0;
}

int CXGameUIScene::IsOpenMenuForBattle() {
  return GoesOnBelowWindows(*this) && (IsShopOpen() || IsWindowOpen(kWindowBattleMenu));
}

int CXGameUIScene::IsOpenBattleMenuWindow() {
  return IsShopOpen() || IsWindowOpen(kWindowBattleMenu | kWindowBattleInfo);
}

void CXGameUIScene::ReleaseBattleCreateButton() {
  for (ButtonLinks& deck : m_vecDeckButtons) deck.clear();
  ReleaseBattleUnits();
  m_vecPlayerButtons.clear();
  m_vecEnemyButtons.clear();
}

void CXGameUIScene::ReleaseBattleMiniShop() {
  m_pMiniShopSelect = nullptr;
  m_pSelectedDeckSlot = nullptr;
  for (int list = 0; list < ID_SHOPSELECT_COUNT; ++list) {
    if (list >= ID_SHOPSELECT_DECK_HEROES)
      for (CXGameUIBattleMiniShop* element : m_pvShopPlayer[list]) delete element;
    m_pvShopPlayer[list].clear();
  }
  m_pvShopUnits.clear();
}

void CXGameUIScene::ReleaseBattleVxSprite() { OnReleaseEnemies(); }

void CXGameUIScene::ReleaseSuitsVxSprite() { ReleaseSheets(m_vecZombieSprite); }
void CXGameUIScene::ReleaseBattleShipVxSprite() { ReleaseSheets(m_vecBattleShipSprite); }

void CXGameUIScene::ReleasePlayerVxSprite() {
  CXGameUIPlayType* playType = CXGameUIPlayType::GetInstPtr();
  if (playType == nullptr) return;
  playType->ReleaseBattlePlayer();
  playType->ReleaseShopPlayer();
}
