#include <algorithm>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "data/equipment.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/item_offer.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/lobby/elements/special_units.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/lobby/value_panel.h"

// One value of the selected unit, and what its next power-up adds. Its card draws gain and price
// into the panel, the header buys.

namespace {

constexpr int kSecondAttack = 3, kThirdAttack = 5;  // pages

struct Page {
  XValuePanel panel;
  int iTitle, iNote;  // lines
  int iAttack = -1;   // whose figures it shows
};
const Page kPages[5] = {
    {{5, 0}, 13, 21},    {{0, 1}, 14, 22, 0},
    {{3, 2}, 15, 23, 1}, {{1, 4, false, {item01 + 11, 0, 0, {}, 0.8f}}, 16, 24},
    {{2, 3}, 15, 23, 2},
};

// --- Figures of an attack ---

struct Figures {
  float fRange = 0;
  float fSpeed = 0;
  float fPause = 0;
};

const VXSPRITE* FindSheet(const XOwnUnit& unit) {
  const int type = kUnitFamilies[unit.iFamily].iFirstObject + unit.iUnit;
  return CXGameUIPlayType::GetInstPtr()->m_vecShopPlayer[unit.iFamily].Find(type);
}

float GetMotionDelay(const VXSPRITE& sheet, int motion) {
  return sheet.pVxAni && motion < sheet.nSprCount ? sheet.pVxAni[motion].fDelay : 0;
}

// Suits quicken the first attack, and shorten the pauses of two. A unit without its sheet has none.
Figures GetFigures(const XOwnUnit& unit, int attack) {
  constexpr int kFirstAttack = 6;  // motion
  if (unit.iFamily < 0) return {};
  const XStatePlayer* state = GetUnitState(unit.iFamily, unit.iUnit);
  const VXSPRITE* sheet = FindSheet(unit);
  if (state == nullptr || sheet == nullptr) return {};
  float delay = GetMotionDelay(*sheet, kFirstAttack + attack);
  auto pause = static_cast<float>(state->GetAttack(attack)->iReAttack);
  float none = 0;
  if (attack == 0) Params().SetAttackParams(unit.iFamily, unit.iUnit, delay, pause, none);
  if (attack == 1) Params().SetAttackParams(unit.iFamily, unit.iUnit, none, none, pause);
  return {state->GetAttack(attack)->fMaxDist, delay != 0 ? std::max(100 - 10 * delay, 1.0f) : 0,
          pause};
}

std::string Whole(float value) {
  return CXSystemFiles::GetComma(value > 0 ? static_cast<std::uint64_t>(std::min(value, 1e9f)) : 0);
}

void DrawFigures(const Figures& figures) {
  const std::string values[3] = {Whole(figures.fRange) + " m", Whole(figures.fSpeed) + " m/s",
                                 Whole(figures.fPause) + " " + GameText(kTextAbilities, 10)};
  float y = 330;
  for (int i = 0; i < 3; ++i, y += 20) {
    const auto draw = [y](const std::string& text, float x) {
      CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, text, {x, y}, 32, kPanelBlue,
                             TextHAlignment::left, TextVAlignment::top);
    };
    draw(GameText(kTextAbilities, 6 + i) + ": ", 415);
    draw(values[i], 665);
  }
}

// --- Texts ---

// Only heroes have skills; what the others have is a second attack.
void DrawTitle(const Page& page, int number, bool hero) {
  int title = page.iTitle, note = page.iNote;
  if (number == kSecondAttack && !hero) {
    title = 37;
    note = 22;
  }
  const std::string text = GameText(kTextCaptions, title) + (number == kThirdAttack ? "2" : "");
  DrawValueTitle(text, text);
  DrawValueNote(GameText(kTextCaptions, note), 160, TextVAlignment::center);
}

void DrawSpecialText(int card, int number) {
  const std::string text = GetSpecialText(card, number);
  if (text.empty()) return;
  const int breaks = CXSystemFiles::GetStringCountReturn(text);
  const float y = 150 - 15 * static_cast<float>(std::max(breaks - 1, 0));
  CXRender2D::DrawString(ID_FONT_REGULAR_NO_OUTLINE, text, {630, y}, FitLine(text, 30), kPanelBlue,
                         TextHAlignment::left, TextVAlignment::top);
}

void DrawSelectedCard(const CXGameUIScene& scene, int family) {
  for (CXGameUIBattleMiniShop* card : scene.m_pvShopPlayer[ID_SHOPSELECT_HEROES + family]) {
    if (card->m_iID != scene.m_iMiniShopSelectID) continue;
    card->m_bHideSelect = 1;
    card->OnRender2D();
    card->m_bHideSelect = 0;
  }
}

constexpr int kHeaders[2] = {kPowerUpHeader};

}  // namespace

void CXGameUIScene::OnMoveMainMenuPowerUp() {
  if (MoveUnitPanel(*this, m_iMenuPowerUp)) MoveHeaders(*this, kHeaders);
}

void CXGameUIScene::OnDrawMainMenuPowerUp() {
  if (!IsUnitPanelShown(*this, m_iMenuPowerUp)) return;
  const int number = std::clamp(m_iMenuPowerUp, 1, 5);
  const Page& page = kPages[number - 1];
  const XOwnUnit unit = FindUnitOfCard(m_iMiniShopSelectID);
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame(kPanelBackButton);
  DrawValuePanel(page.panel);
  DrawTitle(page, number, m_iHeroTab == kHeroes);
  DrawSpecialText(m_iMiniShopSelectID, number);
  if (page.iAttack >= 0) DrawFigures(GetFigures(unit, page.iAttack));
  DrawHeaders(*this, kHeaders);
  if (unit.iFamily >= 0) DrawSelectedCard(*this, unit.iFamily);
}
