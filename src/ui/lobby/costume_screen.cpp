#include <algorithm>
#include <cstdio>

#include "app/engine.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/view_entry.h"
#include "data/constants.h"
#include "data/file_io.h"
#include "data/play_type.h"
#include "data/rosters.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "platform/picture.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/widgets/unit_icon.h"
#include "ui/widgets/window_parts.h"

// A hero's two looks, his own and his costume: what the shown one brings, and what it asks for. The
// two cards choose, the header buys and trains.

namespace {

constexpr int kFirstRun = kUnseenFrames + 1;  // frames since it was opened
constexpr int kHeroesWithCostumes = 21;
constexpr int kHeaders[2] = {kCostumeHeader};

constexpr PVRTVec3 kGrey{0.7f, 0.7f, 0.7f}, kLightGrey{0.9f, 0.9f, 0.9f};
constexpr PVRTVec3 kGold = colour(202, 142, 59), kGreen = colour(52, 224, 0),
                   kPaleBlue = colour(159, 170, 208);

struct Look {
  int iHero;
  int iCostume;  // 0: his own
  const XPlayerLevelIO& hero;
  const XCostumeIO& saved;

  const XGameHeroCostume& GetTerms() const { return g_XHeroCostume[2 * iHero + iCostume]; }
};

int GetHero(const CXGameUIScene& scene) {
  return std::clamp(scene.m_iSelectID[kSelectHero] - kUnitFamilies[kHeroes].iFirstCard, 0,
                    kHeroesWithCostumes - 1);
}

Look GetShownLook(const CXGameUIScene& scene) {
  const int hero = GetHero(scene);
  const int costume = (scene.m_iSelectID[kSelectCostume] - kCostumeCards.iFirst) % 2 != 0 ? 1 : 0;
  return {hero, costume, GetUnitLevel(kHeroes, hero),
          GetSave<CXFileIOCostumeEquip>()->m_XCostumeEquip[0][hero].XCostume[costume]};
}

XSheetFrame GetPanel(const CXGameUIScene& scene) {
  return {0, 0, 0, {568, 320}, 1, 0, scene.m_pXWindowSprite[kSheetCostume]};
}

XCardList GetCostumeCards() {
  XCardList list;
  list.eKind = kSelectCostume;
  list.iCards = ID_SHOPSELECT_COSTUME;
  return list;
}

// --- Steps ---

void Load(CXGameUIScene& scene) {
  const std::string panel = SheetName("ui_battle", 7), icons = SheetName("ui_battle", 24);
  scene.LoadWindowSheet(kSheetCostume, panel, panel);
  scene.LoadWindowSheet(kSheetCostume01, "ui_battle07_01", "");
  scene.LoadWindowSheet(kSheetCostume24, icons, icons);
  scene.m_iMenuList = kCostumesList;
  scene.m_iMenuPowerUp = 0;
  scene.m_iMiniShopSelectID = scene.m_iSelectID[kSelectCostume] =
      scene.m_iLastSelectID[kSelectCostume];
}

// The costume was loaded to be shown. It stays where the hero wears it, and while a battle runs:
// living heroes are drawn with it.
void ReleaseCostume(const CXGameUIScene& scene, int hero) {
  CXGameUIPlayType& play = *CXGameUIPlayType::GetInstPtr();
  if (GetUnitLevel(kHeroes, hero).XParts[5].fLV >= 1)
    play.CreateBattleCostume(0, hero, 1);
  else if (scene.m_iBattleTick == 0)
    play.ResetBattleCostume(0, hero, 1);
}

void Close(CXGameUIScene& scene) {
  scene.m_iMenuCostume = 0;
  scene.m_iMiniShopSelectID = scene.m_iLastSelectID[std::clamp(scene.m_iHeroTab, 0, 3)];
  ReleaseCostume(scene, GetHero(scene));
  for (const int slot : {kSheetCostume, kSheetCostume01, kSheetCostume24})
    scene.ReleaseWindowSheet(slot);
  EndUpgradeScreen();
}

// --- The hero ---

void DrawFigure(CXGameUIScene& scene, const Look& look) {
  constexpr PVRTVec3 kStand{495, 415, 0};
  constexpr int kLargeHero = 7;
  const bool large = look.iHero == kLargeHero;
  const XStatePlayer* state = GetUnitState(kHeroes, look.iHero);
  const float size = 1.5f * (state != nullptr ? state->fScale : 1);
  const float shadow = size * 1.2f * (large ? 1 : 0.8f), scale = size * (large ? 0.85f : 1);
  DrawSheetFrame({fx_particle02, 0, 0, {kStand.x, kStand.y}, shadow});

  XRenderDESC desc;
  desc.iCurMotion = 1;
  VXSPRITE* sheet = nullptr;
  CXGameUIPlayType::GetInstPtr()->GetBattleCostume(desc, 0, look.iHero, look.iCostume, sheet);
  if (sheet == nullptr) {
    sheet = GetGameUIStage()->GetSpritePlayerBodyID(look.iHero + 1);
    if (sheet != nullptr) desc.iCurMotion = look.iHero + 1;
  }
  const PVRTVec3 pos = kStand + PVRTVec3{0, GetIconPlace(kHeroes, look.iHero).vOffset.z, 0};
  scene.DrawRenderPlayer(look.iHero, nullptr, pos, {scale, scale, scale}, desc, sheet);
  if (look.saved.bBuy != 0) return;
  DarkenIcon(desc);  // a shade over the figure
  scene.DrawRenderPlayer(look.iHero, nullptr, pos, {scale, scale, scale}, desc, sheet);
}

// A sheet of another screen may have a picture for each look.
void DrawPicture(const CXGameUIScene& scene, bool costume) {
  if (const VXSPRITE* sheet = scene.m_pXWindowSprite[kSheetHeroes])
    DrawSheetFrame({0, 16, costume ? 0 : 1, {568, 320}, 1, 0, sheet});
}

// --- Texts ---

void DrawLines(const std::string& text, const PVRTVec2& pos, float size, const PVRTVec3& colour) {
  CXRender2D::DrawString(ID_FONT_REGULAR, text, pos, size, colour, TextHAlignment::left,
                         TextVAlignment::top);
}

void DrawHeadings(const Look& look) {
  const bool costume = look.iCostume != 0;
  CXRender2D::DrawRect(735, costume ? 107.5f : 105, 222, costume ? 65.0f : 50, {0, 0, 0, 0.5f});
  DrawPanelText(GameText(kTextCostumes, 10), {170, 108}, 45, kGold, TextHAlignment::left,
                ID_FONT_REGULAR);
  DrawPanelText(GameText(kTextHeroNames, look.iHero), {750, 130}, 40, g_vColorWhite,
                TextHAlignment::left, ID_FONT_REGULAR);
}

// What training has added, up to 100 percent.
void DrawExperience(const CXGameUIScene& scene, float saved) {
  const float percent = saved > 0 ? std::min(saved, 100.0f) : 0;
  const VXSPRITE* bar = scene.m_pXWindowSprite[kSheetCostume01];
  if (bar != nullptr && bar->pBitmap != nullptr && bar->pBitmap->pTexture) {
    const auto& texture = *bar->pBitmap->pTexture;
    const float width = static_cast<float>(texture.width()) * percent / 100;
    const auto height = static_cast<float>(texture.height());
    XRenderDESC desc;
    desc.m_pBitmap = bar->pBitmap;
    CXRender2D::DrawSprite(739, 189, width * 0.99f, height * 0.96f, 0, 0, width, height, &desc);
  }
  char text[16];
  std::snprintf(text, sizeof(text), "%.1f%%", static_cast<double>(percent));
  DrawPanelText(text, {845, 196}, 25, g_vColorWhite, TextHAlignment::center, ID_FONT_BOLD);
}

void DrawWantedLevel(const Look& look) {
  constexpr PVRTVec3 kRed = colour(255, 104, 116);
  const int level = look.GetTerms().m_iLevel;
  if (look.saved.bBuy != 0 || look.hero.fLV >= static_cast<float>(level)) return;
  DrawPanelText(GameText(kTextCostumes, 12) + CXSystemFiles::ToString(level + 1) + " " +
                    GameText(kTextCostumes, 19),
                {495, 440}, 35, kRed, TextHAlignment::center, ID_FONT_REGULAR);
}

void DrawCostumeTexts(const CXGameUIScene& scene, const Look& look) {
  DrawPanelText(look.GetTerms().m_strName, {750, 155}, 33, kGrey, TextHAlignment::left,
                ID_FONT_BOLD);
  DrawPanelText(GameText(kTextCostumes, 8), {935, 215}, 25, kPaleBlue, TextHAlignment::right,
                ID_FONT_REGULAR);
  DrawPanelText(GameText(kTextCostumes, 9), {170, 480}, 27, kLightGrey, TextHAlignment::left,
                ID_FONT_REGULAR);
  DrawExperience(scene, look.saved.fExp);
  DrawWantedLevel(look);
}

// Line by line: names and numbers can have fonts of unlike height.
void DrawBonuses(int hero) {
  constexpr int kKinds = kAbilityShield;
  constexpr float kLine = 21;
  const XSuitsAbility& bonuses = CXGameRosters::GetCostumeBonus(hero, 1);
  const auto count = std::count_if(bonuses.begin(), bonuses.begin() + kKinds,
                                   [](float bonus) { return bonus != 0; });
  float y = 312 - kLine * static_cast<float>(count - 1) / 2;
  for (int kind = 0; kind < kKinds; ++kind) {
    if (bonuses[kind] == 0) continue;
    DrawPanelText(GameText(kTextSuitGains, 2 * kind) + " :", {740, y}, 33, kGold,
                  TextHAlignment::left, ID_FONT_REGULAR);
    DrawPanelText(GameText(kTextSuitGains, 2 * kind + 1) + " " +
                      CXSystemFiles::ToString(static_cast<int>(bonuses[kind] * 100)) + " %",
                  {930, y}, 33, kGreen, TextHAlignment::right, ID_FONT_BOLD);
    y += kLine;
  }
}

void DrawIntroduction() {
  constexpr int kLines = 7;
  std::string text;
  for (int line = 0; line < kLines; ++line) text += GameText(kTextCostumes, line) + "\n";
  DrawLines(text, {740, 260}, 25, kLightGrey);
}

void DrawTexts(const CXGameUIScene& scene, const Look& look) {
  DrawHeadings(look);
  if (look.iCostume != 0)
    DrawCostumeTexts(scene, look);
  else
    DrawLines(GameText(kTextCostumes, 7), {740, 160}, 33, kGrey);
  const bool obtained = look.hero.XParts[5].fValue != 0;
  if (look.iCostume != 0 || obtained)
    DrawBonuses(look.iHero);
  else
    DrawIntroduction();
}

}  // namespace

void CXGameUIScene::OnMoveMainMenuCostume() {
  if (GetView()->IsNextView() != 0 || m_iMenuCostume == 0) return;
  ++m_iMenuCostume;
  if (m_iMenuCostume < kFirstRun) return;
  if (m_iMenuCostume == kFirstRun) Load(*this);
  const bool sentAway = GetBattleUI()->m_iCostumeLVID[0] != 0;  // to raise the hero first
  if (IsWindowClosed(*this, GetPanel(*this)) || sentAway) {
    Close(*this);
    return;
  }
  MoveHeaders(*this, kHeaders);
  MoveCards(*this, GetCostumeCards(), false);
}

void CXGameUIScene::OnDrawMainMenuCostume() {
  if (GetView()->IsNextView() != 0 || m_iMenuCostume < kFirstRun) return;
  const Look look = GetShownLook(*this);
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame(GetPanel(*this));
  DrawFigure(*this, look);
  DrawPicture(*this, look.iCostume != 0);
  DrawHeaders(*this, kHeaders);
  DrawCards(*this, GetCostumeCards());
  DrawTexts(*this, look);
}
