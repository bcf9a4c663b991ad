#include "ui/battle/battle_ui.h"

#include <algorithm>

#include "app/systems.h"
#include "data/map_loader.h"
#include "data/play_type.h"
#include "render/sprite.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/joystick.h"
#include "ui/battle/scene.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"

namespace {

constexpr int kSheets = 889;
constexpr int kFirstPopUpTick = 2;
constexpr int kSettleFrames = 3;

}  // namespace

CXRenderBattleUI::~CXRenderBattleUI() {
  m_pGameUI.reset();
  m_pGameUIShop.reset();
  m_pPopUp.reset();
}

// While the root is being built the view's systems don't know it yet.
CXRenderBattleUI* GetBattleUI() {
  CXSystems* systems = CXSystems::GetInstPtr();
  return systems != nullptr ? systems->m_pXRenderBattleUI.get() : nullptr;
}

void CXRenderBattleUI::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
}

void CXRenderBattleUI::OnMove() {
  m_bBattleHeld = 1;
  if (MovePopUps()) {
    HoldControls();
  } else if (m_pGameUIShop->IsOpen()) {
    if (CXGameUIJoyStick* stick = GetGameUIJoyStick()) stick->LetGo();
    m_pGameUIShop->OnSetSendInApps();
    m_pGameUIShop->OnTransform();
  } else {
    m_bBattleHeld = 0;
    m_pGameUI->OnTransform();
  }
}

// True when popups keep the frame for themselves.
bool CXRenderBattleUI::MovePopUps() {
  if (m_iCurTick < kFirstPopUpTick) {
    EraseReleasedPopUp();
    return false;
  }
  if (m_pPopUp->m_iState != 0) {
    m_pPopUp->OnTransform();
    if (m_pPopUp->m_bPassThrough == 0) return true;
  }
  return IsBlockedByPopUps();
}

// A question or a notice takes the player's fingers off the hero. The moment in which a message
// goes doesn't.
void CXRenderBattleUI::HoldControls() {
  const auto asks = [](const CXGameUIPopUp& popup) {
    return popup.m_iState != 0 && popup.m_bPassThrough == 0;
  };
  CXGameUIJoyStick* stick = GetGameUIJoyStick();
  if (stick == nullptr) return;
  if (asks(*m_pPopUp) || std::any_of(m_vecPopUp.begin(), m_vecPopUp.end(),
                                     [&](const auto& popup) { return asks(*popup); }))
    stick->LetGo();
  else
    stick->FollowFingers();
}

// One released popup goes a frame.
void CXRenderBattleUI::EraseReleasedPopUp() {
  const auto released =
      std::find_if(m_vecPopUp.begin(), m_vecPopUp.end(), CXGameUIPopUpFindDelete<CXGameUIPopUp>());
  if (released != m_vecPopUp.end()) m_vecPopUp.erase(released);
}

int CXRenderBattleUI::MovePopUpList() {
  EraseReleasedPopUp();
  // A copy: popups may come while the others move.
  std::vector<CXGameUIPopUp*> newestFirst;
  for (auto popup = m_vecPopUp.rbegin(); popup != m_vecPopUp.rend(); ++popup)
    newestFirst.push_back(popup->get());
  int position = 0;
  for (CXGameUIPopUp* popup : newestFirst) {
    popup->SetCount(position++);
    popup->OnTransform();
  }
  return position;
}

// Runs the popups and tells whether they keep the frame for themselves.
bool CXRenderBattleUI::IsBlockedByPopUps() {
  const int moved = MovePopUpList();
  int passing = 0;
  for (const auto& popup : m_vecPopUp) {
    if (popup->m_bPassThrough != 0) ++passing;
    if (popup->m_bRelease != 0 && m_iPopUpSettle == 0) m_iPopUpSettle = 1;
  }
  if (moved != 0 && passing == 0) return true;
  if (m_iPopUpSettle == 0) return false;
  if (++m_iPopUpSettle >= kSettleFrames) m_iPopUpSettle = 0;
  return true;
}

void CXRenderBattleUI::OnCheck() {
  OnCheckPopUp();
  if (CXGameUIPlayType* playType = CXGameUIPlayType::GetInstPtr()) playType->OnGameSpeedChange();
}

void CXRenderBattleUI::OnRender2D() { OnDraw(); }

void CXRenderBattleUI::OnDraw() {
  m_pGameUI->OnRender2D();
  // In the hub the scene's windows draw the popups above themselves.
  const CXGameUIScene* scene = m_pGameUI->m_pXGameUIManager->m_pXGameUIScene.get();
  if (scene != nullptr && scene->m_iBattleTick == 0) return;
  DrawPopUpList();
  m_pPopUp->OnRender2D();
}

// Of several windows that wait the newest is seen, and the screen is dimmed once.
void CXRenderBattleUI::DrawPopUpList() const {
  const CXGameUIPopUp *newest = nullptr, *window = nullptr;
  for (const auto& popup : m_vecPopUp) {
    if (popup->m_iState == 0 || popup->m_iVisibleTick != 0) continue;
    newest = popup.get();
    if (popup->HasButtons()) window = popup.get();
  }
  for (const auto& popup : m_vecPopUp)
    if (!popup->HasButtons() || popup.get() == window) popup->OnRender2D(popup.get() == newest);
}

CXGameUIPopUp* CXRenderBattleUI::AddPopUp(std::unique_ptr<CXGameUIPopUp> popup) {
  m_vecPopUp.push_back(std::move(popup));
  return m_vecPopUp.back().get();
}

namespace {

// `text` is a text or a table of messages.
template <class Text>
std::unique_ptr<CXGameUIPopUp> MakeWindow(int kind, int state, const Text& text, int style) {
  auto popup = std::make_unique<CXGameUIPopUp>();
  popup->m_iKind = kind;
  popup->m_iState = state;
  popup->SetMessage(text, style);
  return popup;
}

constexpr int kNoticeState = 3;
constexpr int StateOf(int answers) { return answers == 3 ? 6 : 4; }

}  // namespace

CXGameUIPopUp& CXRenderBattleUI::AddNotice(const std::string& text, int style) {
  return *AddPopUp(MakeWindow(kPopUpNotice, kNoticeState, text, style));
}

CXGameUIPopUp& CXRenderBattleUI::AddNotice(const XMessageRow* table, int style) {
  return *AddPopUp(MakeWindow(kPopUpNotice, kNoticeState, table, style));
}

CXGameUIPopUp& CXRenderBattleUI::Ask(int kind, const std::string& text, int answers) {
  return *AddPopUp(MakeWindow(kind, StateOf(answers), text, 0));
}

CXGameUIPopUp& CXRenderBattleUI::Ask(int kind, const XMessageRow* table, int answers) {
  return *AddPopUp(MakeWindow(kind, StateOf(answers), table, 0));
}

CXGameUIPopUp& CXRenderBattleUI::AddToast(const std::string& text) {
  auto popup = std::make_unique<CXGameUIPopUp>();
  popup->SetDisappear(text, 1);
  return *AddPopUp(std::move(popup));
}

int CXRenderBattleUI::OnLoadingTexture() {
  const CXSprite* bank = GetGames()->m_pXSprite;
  if (bank != nullptr && bank->m_bLoadingDone != 0) return 1;
  return CXRenderBaseUI::OnLoadingTexture(kSheets);
}

int CXRenderBattleUI::OnLoadObjects() {
  SetGameModeSeasonStage();
  SetGameModeSeasonWave();
  GetMapLoader()->SetMap();
  CXGameUIPlayType::GetInstPtr()->ReleaseBattlePlayer();
  CXGameUIScene* scene = m_pGameUI->m_pXGameUIManager->m_pXGameUIScene.get();
  scene->OnLoadBattleObjects();
  scene->OnLoadEnemies();
  m_pGameUI->OnLoadObjects();
  // The ships, for their screens and for the shop, which must open at once.
  scene->LoadWindowSheet(kSheetBattleShip, "ui_base01", "ui_base01");
  return 1;
}
