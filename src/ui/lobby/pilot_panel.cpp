#include <algorithm>

#include "app/mouse.h"
#include "app/music.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/save_together.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/production/unit_power.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/selection_save.h"
#include "ui/lobby/upgrade_screen.h"
#include "ui/lobby/value_panel.h"
#include "ui/shop/shop.h"
#include "ui/widgets/unit_icon.h"

// The pilot who fights on when his machine falls. Each level that is bought here gives him a larger
// part of the HP that he would have alone.

namespace {

constexpr int kHighest = 4;  // level
constexpr XSheetFrame kUpgradeButton{ui_battle06, 30, 1, {568, 470}, 1};

bool OwnsHero(int hero) { return GetUnitLevel(kHeroes, hero).bBuy != 0; }
bool OwnsBoth() { return OwnsHero(kPilotHero) && OwnsHero(kMachineHero); }

float& SavedLevel() { return GetSave<CXFileIOGamePilot>()->m_XPlayerLevelIO[0][kMachineHero].fLV; }

// Saves can hold any number.
int GetLevel() {
  const float saved = SavedLevel();
  return saved > 0 ? static_cast<int>(std::min<float>(saved, kHighest)) : 0;
}

int GetPrice(int level) {
  constexpr float kFirst = 10000, kGrowth = 0.3f;
  return static_cast<int>(kFirst + static_cast<float>(level) * kFirst * kGrowth);
}

// --- Steps ---

void ShowHero(CXGameUIScene& scene, int hero) {
  scene.m_iMiniShopSelectID = kUnitFamilies[kHeroes].iFirstCard + hero;
  RememberSelection(scene, kSelectHero, scene.m_iMiniShopSelectID);
}

void LeaveForMissingHero(CXGameUIScene& scene) {
  const bool ownsMachine = OwnsHero(kMachineHero);
  if (!ownsMachine) GetBattleUI()->AddToast(GameText(kTextRefusals, 0));
  scene.m_iMenuPilot = 0;
  GetMouse()->Release();
  ShowHero(scene, ownsMachine ? kPilotHero : kMachineHero);
}

void BuyLevel() {
  const int level = GetLevel();
  if (level >= kHighest) return;
  float& stones = GetSave<CXFileIOGameEquip>()->m_fBlackStone;
  const auto price = static_cast<float>(GetPrice(level));
  if (!(stones >= price)) {
    GetBattleUI()->m_pGameUIShop->Set(CXGameUIShop::kGold);
    return;
  }
  const XSaveTogether together;  // the level, and the stones
  SavedLevel() = static_cast<float>(level + 1);
  StoreSave<CXFileIOGamePilot>();
  stones -= price;
  StoreSave<CXFileIOGameEquip>();
}

// --- Drawing ---

void DrawFigure(CXGameUIScene& scene) {
  constexpr PVRTVec3 kStand{320, 375, 0};
  constexpr float kSize = 0.6f;
  const XStatePlayer* state = GetUnitState(kHeroes, kPilotHero);
  const float scale = kSize * (state != nullptr ? state->fScale : 1);
  scene.DrawShadowIcon(kStand, {scale, scale, scale});

  XUnitIcon icon;
  icon.iUnit = kPilotHero;
  icon.iTick = scene.m_iCurTick;
  XRenderDESC desc;
  desc.iCurMotion = 1;
  if (!OwnsBoth()) {
    desc.m_iModuleMode = kRenderTinted;
    desc.m_iModulePolicy = 1;
    desc.m_vColor = {0.7f, 0.7f, 0.7f, 1};
  }
  DressPortrait(icon, desc);
  scene.DrawRenderPlayer(kPilotHero, nullptr,
                         kStand + PVRTVec3{0, GetIconPlace(kHeroes, kPilotHero).vOffset.z, 0},
                         {scale, scale, scale}, desc, icon.pSprite);
  const std::string name = GameText(kTextHeroNames, kPilotHero);
  DrawPanelText(name, {320, 400}, name.size() >= 11 ? 35 * 0.9f : 35, g_vColorWhite,
                TextHAlignment::center);
}

void DrawLevel(int level) {
  const std::string share = "x " + CXSystemFiles::ToString(30 + 5 * level) + "%";
  const std::string use = GameText(kTextRefusals, 2);
  DrawPanelText(use, {568, 360}, FitLine(use, 30), kPanelBlue, TextHAlignment::center);
  DrawPanelText(CXSystemFiles::ToString(level + 1), {326, 204}, 35, g_vColorWhite,
                TextHAlignment::center, ID_FONT_BOLD_NO_OUTLINE);
  DrawPanelText(share, {470, 280}, share.size() >= 10 ? 55 * 0.9f : 55, g_vColorWhite,
                TextHAlignment::left, ID_FONT_BOLD);
}

void DrawButton(const CXButton& button, int level) {
  constexpr int kBuy = 1, kPowerUp = 2;
  const bool highest = level >= kHighest, ownsBoth = OwnsBoth();
  XRenderDESC desc;
  if (highest) {
    desc.m_iRenderMode = kRenderShade;
    desc.m_vColor = {0, 0, 0, 0.7f};
  }
  DrawSheetButton(button, kUpgradeButton, desc);
  DrawPanelText(GameText(kTextCaptions, ownsBoth ? kPowerUp : kBuy),
                {568, ownsBoth ? 448.0f : 470.0f}, 40, highest ? g_vColorWhite : PVRTVec3{0, 0, 0},
                TextHAlignment::center);
  if (!ownsBoth) return;
  const std::string price = highest ? "MAX" : CXSystemFiles::GetComma(GetPrice(level));
  DrawPanelText(price, {538, 486}, 45, g_vColorWhite, TextHAlignment::left, ID_FONT_BOLD);
  if (!highest) DrawSheetFrame({ui_battle01, 16, 2, {516, 486}, 0.5f});
}

}  // namespace

void CXGameUIScene::OnMoveMainMenuPilot() {
  if (!MoveUnitPanel(*this, m_iMenuPilot) ||
      !IsClicked(m_pButtons[kPressPilotUpgrade], kUpgradeButton))
    return;
  CXMusic::OnPlayWave(kWaveBack);
  if (OwnsBoth())
    BuyLevel();
  else
    LeaveForMissingHero(*this);
}

void CXGameUIScene::OnDrawMainMenuPilot() {
  if (!IsUnitPanelShown(*this, m_iMenuPilot)) return;
  constexpr int kPlate = 5, kLife = 0;
  const int level = GetLevel();
  CXRender2D::DrawRectFull({0, 0, 0, 0.75f});
  DrawSheetFrame(kPanelBackButton);
  DrawValuePanel({kPlate, kLife});
  DrawValueTitle(GameText(kTextCaptions, 26), "HP");
  DrawLevel(level);
  DrawButton(m_pButtons[kPressPilotUpgrade], level);
  DrawFigure(*this);
}
