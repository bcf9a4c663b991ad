#include "ui/lobby/upgrade_screen.h"

#include <algorithm>
#include <cmath>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/shop/shop.h"
#include "ui/widgets/window_parts.h"

namespace {

constexpr float kDragGain = 1.65f;
constexpr float kLeastDrag = 5;
constexpr int kColumns = 3, kVisibleRows = 2;
constexpr int kHeroesWithCostumes = 21;

using Element = CXGameUIBattleMiniShop;

// Runs `act` for an element that is moved along with its list.
template <class Act>
void WithOffset(Element& element, const PVRTVec3& offset, Act act) {
  const PVRTVec3 pos = element.m_vPos, basePos = element.m_vBasePos;
  element.m_vPos += offset;
  element.m_vBasePos += offset;
  act(element);
  element.m_vPos = pos;
  element.m_vBasePos = basePos;
}

int HiddenRows(const CXGameUIScene& scene, const XCardList& list) {
  if (list.iRows >= 0) return list.iRows;
  const auto& cards = scene.m_pvShopPlayer[list.iCards];
  const int open = static_cast<int>(std::count_if(
      cards.begin(), cards.end(), [](const Element* card) { return card->m_bEnabled != 0; }));
  return std::max((open + kColumns - 1) / kColumns - kVisibleRows, 0);
}

void EndScrollTo(const XCardList& list) {
  if (list.pScrollTo.pCount != nullptr) *list.pScrollTo.pCount = *list.pScrollTo.pCard = 0;
}

// A card that was asked for comes into sight by itself, half the way in each frame.
float FollowRequest(const XCardList& list, float offset) {
  constexpr int kLongest = 90;
  const int row = std::max(*list.pScrollTo.pCard / kColumns - 1, 0);
  const float step = 0.5f * (20 - list.fRowHeight * static_cast<float>(row) - offset);
  ++*list.pScrollTo.pCount;
  if (std::abs(step) < 0.5f || *list.pScrollTo.pCount > kLongest) EndScrollTo(list);
  return step;
}

float FingerStep(const XCardList& list) {
  const PVRTVec4& area = list.vDragArea;
  const PVRTVec2 pos{area.x, area.y}, size{area.z, area.w};
  if (GetMouse()->IsTouched(ID_TOUCH_BEGAN, pos, size) == 1) EndScrollTo(list);
  XTouchControl touch;
  if (GetMouse()->IsTouched(ID_TOUCH_MOVED, pos, size, &touch) != 1) return 0;
  const float step = (touch.m_vPos.y - touch.m_vPrevPos.y) * kDragGain;
  if (list.pScrollTo.pCount == nullptr) return step;
  // Lists that follow requests run faster, and pass over a trembling finger.
  if (std::abs(step) <= kLeastDrag) return 0;
  EndScrollTo(list);
  return 3 * step;
}

void CloseScreen(CXGameUIScene& scene, const XUpgradeScreen& screen) {
  scene.*screen.pOpen = 0;
  if (screen.close != nullptr) screen.close(scene);
  if (screen.bRestoresSelect) {
    if (scene.m_bToolsResumeSelect != 0) scene.ResumeMiniShopSelectSave();
    scene.m_bToolsResumeSelect = 0;
  }
  if (screen.bBaseLevels) GetGameUIStage()->SetBaseStatLV();
  for (const auto& text : screen.texts)
    if (text.szName != nullptr) GetSystemFiles()->ResetGameUIFileTXT(text.iTable);
  EndUpgradeScreen();
}

}  // namespace

// --- Pieces ---

void EndUpgradeScreen() {
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  CXMusic::OnPlayWave(kWaveBack);
  GetMouse()->Release();
}

bool RefreshCostumes(CXGameUIScene& scene) {
  if (scene.m_iPreviewReload == 0) return false;
  if (scene.m_iPreviewReload == 1) {
    scene.m_iPreviewReload = 2;
    return true;
  }
  CXGameUIPlayType& play = *CXGameUIPlayType::GetInstPtr();
  // Living heroes are drawn with these sheets: then only missing ones are loaded.
  if (scene.m_iBattleTick == 0) play.ReleaseBattleCostume(0);
  const XPlayerLevelIO* heroes = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes];
  for (int hero = 0; hero < kHeroesWithCostumes; ++hero)
    if (heroes[hero].XParts[ID_PARTS06].fLV >= 1) play.CreateBattleCostume(0, hero, 1);
  scene.m_iPreviewReload = 0;
  if (Params().m_iGameMode != MODE_SHARK)
    scene.OnLoadShopPlayers();
  else if (scene.m_iBattleTick != 0)
    scene.OnLoadShopPlayer(scene.m_iHeroTab, 0);
  return true;
}

float DragCards(CXGameUIScene& scene, const XCardList& list) {
  float step = FingerStep(list);
  PVRTVec3& offset = scene.m_vShopScroll[list.eKind];
  const bool follows = list.pScrollTo.pCount != nullptr;
  if (follows && *list.pScrollTo.pCount != 0) step = FollowRequest(list, offset.y);
  if (list.iOnlyOnMenu >= 0 && scene.m_iMenuList != list.iOnlyOnMenu) return step;
  const float lowest = 20 - list.fRowHeight * static_cast<float>(HiddenRows(scene, list));
  const float wanted = offset.y + step;
  offset.y = wanted > 0 ? 0 : wanted;
  if (offset.y < lowest) offset.y = lowest;
  if (offset.y != wanted) {
    EndScrollTo(list);
    if (follows) step = 0;
  }
  Registry().m_XGameMiniShopPos[list.eKind].vPos = offset;
  return step;
}

void MoveCards(CXGameUIScene& scene, const XCardList& list, bool moving) {
  const auto cards = scene.m_pvShopPlayer[list.iCards];  // a card may rebuild the lists
  for (Element* card : cards) {
    card->m_bTouchable = moving ? 0 : 1;
    WithOffset(*card, scene.m_vShopScroll[list.eKind], [](Element& e) { e.OnTransform(); });
  }
}

void DrawCards(CXGameUIScene& scene, const XCardList& list) {
  const PVRTVec3& offset = scene.m_vShopScroll[list.eKind];
  for (Element* card : scene.m_pvShopPlayer[list.iCards])
    WithOffset(*card, offset, [](Element& e) { e.OnRender2D(); });
  if (scene.m_pMiniShopSelect != nullptr)
    WithOffset(*scene.m_pMiniShopSelect, offset, [](Element& e) { e.DrawSelectedRect(); });
}

void MoveHeaders(CXGameUIScene& scene, const int (&ids)[2]) {
  const auto headers = scene.m_pvShopPlayer[ID_SHOPSELECT_PANELS];
  for (Element* header : headers)
    if (header->m_iID == ids[0] || header->m_iID == ids[1]) header->OnTransform();
}

void DrawHeaders(CXGameUIScene& scene, const int (&ids)[2]) {
  for (Element* header : scene.m_pvShopPlayer[ID_SHOPSELECT_PANELS])
    if (header->m_iID == ids[0] || header->m_iID == ids[1]) header->OnRender2D();
}

// Over a shark battle the field shows through, but no other screen; no hall is seen in it.
void DrawUpgradeBackground(const CXGameUIScene& scene, bool overScreen, const VXSPRITE* window) {
  constexpr int kSeeThrough = 9, kWithoutHall = 9;
  XRenderDESC desc;
  if (Params().m_iGameMode == MODE_SHARK && scene.IsBattleRunning() && !overScreen) {
    desc.m_iRenderMode = kSeeThrough;
    desc.iAniCurFrame = kWithoutHall;
  }
  CXRender2D::DrawSpriteSDF(window != nullptr ? window : CXGameUIScene::GetSheet(ui_shop14),
                            {568, 320, 1}, {0, 0, 0}, {1.03f, 1.03f, 1}, &desc);
}

void DrawUpgradeTitle(int line) {
  CXRender2D::DrawString(ID_FONT_REGULAR, GameText(kTextMenus, line), {85, 40}, 55, {1, 1, 1},
                         TextHAlignment::left, TextVAlignment::center);
}

void DrawItemPanels() {
  DrawSheetFrame({ui_battle09, 0, 1, {375, 401}, 1.79f, 0.92f});
  DrawSheetFrame({ui_battle09, 8, 0, {880, 350}, 1});
}

void DrawItemListCovers() {
  DrawSheetFrame({ui_battle09, 8, 1, {375, 115}, 1});
  DrawSheetFrame({ui_battle09, 8, 2, {375, 640}, 1});
  CXRender2D::DrawString(ID_FONT_BOLD, "ALL", {147, 110}, 45, {1, 1, 1}, TextHAlignment::center,
                         TextVAlignment::center);
}

void DrawPanelLabel(const char* text, const PVRTVec2& pos) {
  CXRender2D::DrawString(ID_FONT_BOLD_NO_OUTLINE, text, pos, 30, kPanelBlue, TextHAlignment::left,
                         TextVAlignment::center);
}

// --- The frame that all screens share ---

void MoveUpgradeScreen(CXGameUIScene& scene, const XUpgradeScreen& screen) {
  int& open = scene.*screen.pOpen;
  if (GetView()->IsNextView() != 0 || open == 0) return;
  if (screen.bShowsUnits && RefreshCostumes(scene)) return;
  if (open == 1) {
    if (screen.begin != nullptr) screen.begin(scene);
    ++open;
    return;
  }
  if (open == 2) {
    for (const auto& text : screen.texts)
      if (text.szName != nullptr) GetSystemFiles()->LoadFileTXT(text.szName, text.iTable);
    if (screen.load != nullptr) screen.load(scene);
    GetMouse()->Release();  // who touches now still means what lay below
  }
  ++open;
  if (IsWindowClosed(scene, screen.back)) {
    CloseScreen(scene, screen);
    return;
  }
  if (screen.controls != nullptr && !screen.controls(scene)) return;
  if (screen.list != nullptr) {
    const XCardList list = screen.list(scene);
    const float moved = DragCards(scene, list);
    MoveHeaders(scene, screen.iHeaders);
    MoveCards(scene, list, moved != 0);
  }
  if (screen.endFrame != nullptr) screen.endFrame(scene);
  if (screen.bBaseLevels) scene.SetPlayerBaseLV();
  if (screen.bMoneyBar) GetBattleUI()->m_pGameUIShop->OnMoveMiniShop();
}

void DrawUpgradeScreen(CXGameUIScene& scene, const XUpgradeScreen& screen) {
  if (GetView()->IsNextView() != 0 || scene.*screen.pOpen <= kUnseenFrames) return;
  if (screen.bPanel) {
    CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
    DrawSheetFrame(screen.back);
  } else {
    DrawUpgradeBackground(scene, scene.m_iMenuHero != 0);
    DrawSheetButton(scene.m_pButtons[kPressClose], screen.back);
  }
  if (screen.drawPanels != nullptr) screen.drawPanels(scene);
  DrawHeaders(scene, screen.iHeaders);
  if (screen.list != nullptr) DrawCards(scene, screen.list(scene));
  if (screen.drawAbove != nullptr) screen.drawAbove(scene);
  if (screen.bMoneyBar) GetBattleUI()->m_pGameUIShop->OnDrawMiniShop();
}

// The field's base has the levels that are saved now.
void CXGameUIScene::SetPlayerBaseLV() { GetGameUIStage()->SetBaseStatLV(); }
