#include "ui/lobby/elements/hub_buttons.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/remaining_time.h"
#include "data/sheet_ids.h"
#include "platform/picture.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_blocks.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/lobby/elements/element_draw.h"
#include "ui/lobby/elements/mini_shop.h"
#include "ui/modes/reward_parts.h"
#include "ui/shop/shop.h"
#include "ui/shop/speed_ads.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr PVRTVec3 kWhite{1, 1, 1};
constexpr PVRTVec3 kPink{254 / 255.0f, 145 / 255.0f, 254 / 255.0f};
constexpr PVRTVec3 kPauseBlue{118 / 255.0f, 199 / 255.0f, 1};
constexpr PVRTVec3 kPauseRed{233 / 255.0f, 206 / 255.0f, 204 / 255.0f};
constexpr float kDimmed = 0.75f;
constexpr int kFaded = 12;  // render mode

// --- Pieces ---

PVRTVec3 At(const XElementDraw& draw, float x, float y) {
  return {draw.vPos.x + x, draw.vPos.y + y, draw.vPos.z};
}

void DrawFace(XElementDraw& draw) {
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), draw.vPos,
                            {0, 0, 0}, draw.vScale, &draw.desc);
}

// Below the label, which stays readable.
void DrawGlow(const XElementDraw& draw) {
  const int id = draw.element.m_iID;
  const XRenderDESC desc = Glowing(draw.desc);
  const int sheet = id == kRankingsButton ? ui_battle20 : draw.element.m_iSpriteSheet;
  CXRender2D::DrawSpriteSDF(CXGameUIScene::GetSheet(sheet), draw.vPos, {0, 0, 0}, draw.vScale,
                            &desc);
}

void DrawFrameAt(const XElementDraw& draw, int sheet, int motion, int frame, float x, float y,
                 float scale) {
  DrawSheetFrame({sheet, motion, frame, {draw.vPos.x + x, draw.vPos.y + y}, scale});
}

void DrawTextAt(const XElementDraw& draw, int font, const std::string& text, float x, float y,
                float size, const PVRTVec3& colour = kWhite,
                TextHAlignment align = TextHAlignment::center) {
  CXRender2D::DrawString(font, text, {draw.vPos.x + x, draw.vPos.y + y}, size, colour, align,
                         TextVAlignment::center);
}

void DrawBadge(XElementDraw& draw, int count, float x = 30, float y = -26, float scale = 0.45f) {
  if (count != 0) draw.element.DrawAlertIcon(At(draw, x, y), {scale, scale, scale}, count);
}

// --- When they hide ---

bool IsNewPlayer() { return Options().m_iLobbyProgress == 0; }
bool IsPaused(const XElementDraw& draw) { return draw.scene.m_bPause != 0; }
bool BeforeFirstBattle(const XElementDraw&) { return IsNewPlayer(); }
bool InPauseOrNew(const XElementDraw& draw) { return IsPaused(draw) || IsNewPlayer(); }

bool HidesGuide(const XElementDraw&) {
  return IsNewPlayer() || GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() == 0;
}

bool HidesUpdate(const XElementDraw&) {
  return GetBattleUI()->m_pGameUIShop->IsNewGameVersion() == 0;
}

bool HidesFreeGems(const XElementDraw&) {
  return AdsAreOff() || GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() == 0;
}

bool HidesFreeGemsInBattle(const XElementDraw& draw) {
  const CXGameUIStage& stage = *GetGameUIStage();
  return HidesFreeGems(draw) || stage.m_iStageClearTick != 0 || stage.m_iGameOverTick != 0 ||
         (Params().m_iGameMode == MODE_STAGE && Params().m_iStageKind != MISSION_NONE) ||
         draw.scene.m_iFreeRewardTick < 30 || draw.scene.m_iFreeRewardTick >= 300;
}

bool HidesScreen(const XElementDraw& draw) {
  return GetGameUIScene()->IsOpenMenuForBattle() != 0 ||
         (Params().m_iGameMode == MODE_STAGE && IsNewPlayer());
}

// Suits, factory and walkers come with the stages.
bool HidesLaterScreen(const XElementDraw& draw) {
  return HidesScreen(draw) || GetGameUIScene()->IsMainMenuUnlocked(draw.element.m_iID) == 0;
}

bool HidesPauseButton(const XElementDraw& draw) {
  return !IsPaused(draw) || draw.scene.m_iGameServerGiftAutoClose != 0;
}

bool OutsidePause(const XElementDraw& draw) { return !IsPaused(draw); }
bool HidesStageDown(const XElementDraw& draw) { return IsPaused(draw) || draw.bPause; }

bool HidesPlayLevel(const XElementDraw& draw) {
  return InPauseOrNew(draw) || draw.bPause || Options().m_iStagePanelTarget == 1;
}

// --- What else they show ---

void MarkFreeGems(XElementDraw& draw) { DrawBadge(draw, draw.scene.m_iFreeRewardCount); }

// In a battle the button makes way for the bars of the unit that the player steers.
void PlaceFreeGems(XElementDraw& draw) {
  const CXRenderCamera* camera = GetCamera();
  const CXPlayer* unit = camera != nullptr ? camera->m_pSaved : nullptr;
  const bool compact = unit != nullptr && unit->m_fHP != 0 && camera->m_bControlView != 0;
  draw.element.m_vPos = compact ? PVRTVec3{355, 95, 0} : PVRTVec3{70, 120, 0};
  const float scale = compact ? 0.8f : 1;
  draw.element.m_vScale = {scale, scale, scale};
  const float size = draw.fTextScale * 1.3f;
  DrawTextAt(draw, ID_FONT_REGULAR, GameText(kTextHeadings, 11), 0,
             26 * size - (compact ? 5.0f : 0.0f), 25 * size);
}

void MarkSettings(XElementDraw& draw) {
  if (Options().m_iPageLinkReward != 0) return;
  DrawTextAt(draw, ID_FONT_BOLD, CXSystemFiles::GetComma(kPageReward), -17, 36, 25,
             {1, 217 / 255.0f, 0}, TextHAlignment::left);
  DrawFrameAt(draw, ui_battle01, 16, 0, -29, 36, 0.35f);
}

void MarkGuide(XElementDraw& draw) { DrawBadge(draw, Options().m_iHubHintStep == 0); }

bool RankingsGlow(const XElementDraw& draw) {
  return !draw.bPause && Options().m_iGameTutorialFirst == 0 && draw.element.m_iCurTick % 30 <= 9;
}

void MarkEventShop(XElementDraw& draw) { DrawBadge(draw, Options().m_iLobbyProgress == 4); }

void MarkGiftBox(XElementDraw& draw) { DrawBadge(draw, CountGifts()); }

void MarkUpdate(XElementDraw& draw) {
  XRenderDESC desc = draw.element.m_XRenderDESC;
  desc.iAniCurFrame = 1;
  CXRender2D::DrawSpriteSDF(
      CXGameUIScene::GetSheet(draw.element.m_iSpriteSheet), At(draw, 0, 10 - 25 * draw.vScale.x),
      {0, 0, static_cast<float>(10 * draw.element.m_iCurTick % 360)}, draw.vScale, &desc);
}

void MarkVS(XElementDraw& draw) {
  if (draw.iClearedStages <= 1 || Options().m_iPVPFriendsUsed != 0 || Params().m_iVSValue02 == 0)
    return;
  DrawTextAt(draw, ID_FONT_REGULAR, CXSystemFiles::GetComma(Params().m_iVSValue02), 40, 38, 33,
             kPink, TextHAlignment::right);
  DrawFrameAt(draw, ui_battle01, 16, 1, -25, 38, 0.4f);
}

void MarkShowdown(XElementDraw& draw) {
  DrawTextAt(draw, ID_FONT_REGULAR, CXSystemFiles::GetComma(Params().m_iVSValue02), 40, 25, 33,
             kPink, TextHAlignment::right);
  DrawFrameAt(draw, ui_battle20, 64, 1, -30, 25, 0.6f);
}

// A new player is shown where to begin.
void DrawPointingHand(XElementDraw& draw) {
  XRenderDESC desc = XRenderDESC::Zero();
  if (GetBattleUI()->m_pGameUIShop->IsPlayGameVersion() == 0)
    desc.AppendModule({1189, 1072}, nullptr);  // leaves out the text below the hand
  DrawHand({draw.vPos.x - 70, draw.vPos.y + 3}, kFromLeft, 1.2f, draw.element.m_iCurTick, desc);
  desc.Release();
}

void MarkBattle(XElementDraw& draw) {
  DrawTextAt(draw, ID_FONT_REGULAR, GameText(kTextMenus, 8), 27, 0, 45 * draw.vScale.x);
  if (IsNewPlayer()) DrawPointingHand(draw);
}

bool BattleGlows(const XElementDraw& draw) {
  return IsNewPlayer() && draw.element.m_iCurTick % 10 <= 4;
}

void MarkCombat(XElementDraw& draw) {
  DrawBadge(draw, Options().m_iLobbyHintCount == 1 && draw.iClearedStages >= 49, 65, -17);
}

bool ColonyGlows(const XElementDraw& draw) {
  const int(&bonus)[3] = draw.scene.m_iGetColonyBonusFlag;
  return std::any_of(std::begin(bonus), std::end(bonus), [](int flag) { return flag != 0; });
}

void MarkColony(XElementDraw& draw) {
  DrawBadge(draw, Options().m_iLobbyHintCount == 0 && draw.iClearedStages >= 29, 65, -17);
}

void DrawScreenBadge(XElementDraw& draw, bool shown) { DrawBadge(draw, shown, 50, -35, 0.6f); }

void MarkSuits(XElementDraw& draw) { DrawScreenBadge(draw, Registry().m_bAlertSuits != 0); }
void MarkFactory(XElementDraw& draw) { DrawScreenBadge(draw, Options().m_iLobbyProgress == 2); }
void MarkMechanic(XElementDraw& draw) { DrawScreenBadge(draw, Options().m_iLobbyProgress == 3); }

void MarkHeroes(XElementDraw& draw) {
  constexpr int kNames[4] = {3, 9, 10, 17};
  const int blink = draw.scene.m_iHeroLabelBlink;
  if (blink == 0 || blink % 8 >= 4 || draw.bPause)
    DrawTextAt(draw, ID_FONT_REGULAR,
               GameText(kTextMenus, kNames[std::clamp(draw.scene.m_iHeroTab, 0, 3)]), 0, 27,
               40 * draw.vScale.x);
  DrawScreenBadge(draw, Registry().m_bAlertHeroes != 0 || Options().m_iLobbyProgress == 1);
}

// Its buttons lie where the fort's hint does.
bool IsStagePanelOpen(const CXGameUIScene& scene) {
  const auto& buttons = scene.m_pvShopPlayer[ID_SHOPSELECT_HUB];
  return std::any_of(buttons.begin(), buttons.end(), [](const CXGameUIBattleMiniShop* button) {
    return button->m_iID == kStagePanelButton && button->m_bPopupOpen != 0;
  });
}

void MarkBattleShip(XElementDraw& draw) {
  DrawScreenBadge(draw, Registry().m_bAlertBattleShip != 0);
  if (Options().m_iWeaponSlotHint != 0 || IsPaused(draw) || Registry().m_iTutorial != 0 ||
      draw.iClearedStages <= 13 || Registry().m_bAlertBattleShipHint == 0 ||
      IsStagePanelOpen(draw.scene))
    return;
  const float angle =
      static_cast<float>(draw.element.m_iCurTick % 36) * 10 * std::numbers::pi_v<float> / 180;
  const float y = -100 + 10 * std::sin(angle);
  DrawFrameAt(draw, ui_battle04, 43, 2, 0, y, 0.8f);
  DrawTextAt(draw, ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextHeadings, 9), 0, y, 35,
             {22 / 255.0f, 56 / 255.0f, 117 / 255.0f});
}

void MarkEventPack(XElementDraw& draw) {
  const int seconds = Options().m_iGameSpeed3XSeconds;
  if (seconds > 0) {
    DrawTextAt(draw, ID_FONT_BOLD, GetHoursText(seconds), 0, 26, 25);
  } else {
    DrawTextAt(draw, ID_FONT_REGULAR, GameText(kTextHeadings, 16), 0, 26, 25 * draw.fTextScale);
  }
  DrawBadge(draw, Options().m_iHubHintStep == 1);
}

int PanelName() { return Options().m_iStagePanelTarget == 1 ? 21 : 8; }

void MarkStagePanel(XElementDraw& draw) {
  DrawTextAt(draw, ID_FONT_REGULAR, GameText(kTextMenus, PanelName()), 0, 26, 25 * draw.fTextScale);
  DrawBadge(draw, Options().m_iHubHintStep == 2 && draw.iClearedStages > 10);
}

bool StagePanelGlows(const XElementDraw& draw) {
  return Registry().m_bAlertPlay != 0 && draw.element.m_iCurTick % 30 <= 14;
}

void MarkPlayLevel(XElementDraw& draw) {
  const int level = std::clamp(GetSave<CXFileIOGame>()->m_iPlayLevel, 0, 2);
  DrawFrameAt(draw, draw.element.m_iSpriteSheet, 36, level, 0, -15, 0.7f);
  DrawTextAt(draw, ID_FONT_REGULAR, GameText(kTextReminders, 13 + level), 0, 15, 35);
}

void MarkStageMode(XElementDraw& draw) {
  const bool shark = Options().m_iStagePanelTarget == 1;
  const int stage = (shark ? Params().m_iCurrentShark : Params().m_iCurrentStage) + 1;
  DrawTextAt(draw, ID_FONT_REGULAR, GameText(kTextMenus, PanelName()), 0, -16, 35);
  DrawTextAt(draw, ID_FONT_BOLD, CXSystemFiles::GetComma(stage), 0, 16, stage >= 1000 ? 36 : 40);
}

void MarkPlayType(XElementDraw& draw) {
  DrawTextAt(draw, ID_FONT_REGULAR_NO_OUTLINE,
             GameText(kTextOrders, std::clamp(Options().m_iPlayType, 0, 2) + 5), 0, 62, 33,
             kPauseBlue);
}

constexpr XHubButton kButtons[] = {
    {kFreeGemButton, HubLabel::small, 11, 0, HidesFreeGems, MarkFreeGems},
    {kFreeGemButton2, HubLabel::none, 0, 0, HidesFreeGemsInBattle, PlaceFreeGems},
    {kSettingsButton, HubLabel::none, 0, 0, nullptr, MarkSettings},
    {kGuideButton, HubLabel::small, 14, 0, HidesGuide, MarkGuide},
    {kRankingsButton, HubLabel::small, 12, 0, BeforeFirstBattle, nullptr, RankingsGlow},
    {kEventShopButton, HubLabel::small, 10, 0, nullptr, MarkEventShop},
    {kGiftBoxButton, HubLabel::small, 13, 0, BeforeFirstBattle, MarkGiftBox},
    {kUpdateButton, HubLabel::small, 18, 0, HidesUpdate, MarkUpdate},
    // Game modes. Notices in data/messages.cpp tell when they open, too.
    {kVSButton, HubLabel::mode, 6, 11, InPauseOrNew, MarkVS},
    {kBattleButton, HubLabel::none, 0, 0, IsPaused, MarkBattle, BattleGlows},
    {kWaveButton, HubLabel::mode, 4, 99, InPauseOrNew, nullptr},
    {kCombatButton, HubLabel::mode, 5, 49, InPauseOrNew, MarkCombat},
    {kColonyButton, HubLabel::mode, 7, 29, InPauseOrNew, MarkColony, ColonyGlows},
    {kZombiesButton, HubLabel::mode, 11, 199, InPauseOrNew, nullptr},
    {kShowdownButton, HubLabel::mode, 12, 0, InPauseOrNew, MarkShowdown},
    {kSharkButton, HubLabel::mode, 21, 11, InPauseOrNew, nullptr},
    // Upgrade screens
    {kSuitsButton, HubLabel::menu, 0, 0, HidesLaterScreen, MarkSuits},
    {kFactoryButton, HubLabel::menu, 1, 0, HidesLaterScreen, MarkFactory},
    {kToolsButton, HubLabel::menu, 15, 0, HidesScreen, nullptr},
    {kHeroesButton, HubLabel::none, 0, 0, HidesScreen, MarkHeroes},
    {kBattleShipButton, HubLabel::menu, 2, 0, HidesScreen, MarkBattleShip},
    {kMechanicButton, HubLabel::menu, 22, 0, HidesLaterScreen, MarkMechanic},
    // Pause
    {kHomeButton, HubLabel::pause, 40, 0, HidesPauseButton, nullptr},
    {kResumeButton, HubLabel::pause, 41, 0, HidesPauseButton, nullptr},
    {kPlayTypeButton, HubLabel::none, 0, 0, HidesPauseButton, MarkPlayType},
    {kEventPackButton, HubLabel::none, 0, 0, OutsidePause, MarkEventPack},
    // Choice of the stage
    {kStagePanelButton, HubLabel::none, 0, 0, InPauseOrNew, MarkStagePanel, StagePanelGlows},
    {kStageDownButton, HubLabel::none, 0, 0, HidesStageDown, nullptr},
    {kStageUpButton, HubLabel::none, 0, 0, IsPaused, nullptr},
    {kPlayLevelButton, HubLabel::none, 0, 0, HidesPlayLevel, MarkPlayLevel},
    {kStageModeButton, HubLabel::none, 0, 11, InPauseOrNew, MarkStageMode},
};

// --- Faces and labels ---

// An arrow of the stage choice fades where the way ends.
bool IsAtEnd(const XElementDraw& draw) {
  const bool shark = Options().m_iStagePanelTarget == 1;
  const int stage = shark ? Params().m_iCurrentShark : Params().m_iCurrentStage;
  const int newest = shark ? Options().m_iSharkStagesCleared : draw.iClearedStages;
  return draw.element.m_iID == kStageDownButton
             ? stage == 0
             : draw.element.m_iID == kStageUpButton && stage == newest;
}

void DrawLabel(const XElementDraw& draw, const XHubButton& button, const PVRTVec3& colour) {
  switch (button.eLabel) {
    case HubLabel::none: break;
    case HubLabel::small:
      DrawTextAt(draw, ID_FONT_REGULAR, GameText(kTextHeadings, button.iText), 0, 26,
                 25 * draw.fTextScale);
      break;
    case HubLabel::mode: {
      const std::string text = GameText(kTextMenus, button.iText);
      const bool narrow = (button.iID == kShowdownButton || button.iID == kSharkButton) &&
                          CXSystemFiles::GetConvertStringLength(text) >= 8;
      DrawTextAt(draw, ID_FONT_REGULAR, text, 16, 0, (narrow ? 25.6f : 32) * draw.vScale.x, colour);
      break;
    }
    case HubLabel::menu: {
      const std::string text = GameText(kTextMenus, button.iText);
      const bool narrow =
          button.iID == kMechanicButton && CXSystemFiles::GetConvertStringLength(text) >= 8;
      DrawTextAt(draw, ID_FONT_REGULAR, text, 0, 27, (narrow ? 38 : 40) * draw.vScale.x);
      break;
    }
    case HubLabel::pause:
      DrawTextAt(draw, ID_FONT_REGULAR_NO_OUTLINE, GameText(kTextButtons, button.iText), 0, 62, 33,
                 button.iID == kHomeButton ? kPauseRed : kPauseBlue);
      break;
  }
}

}  // namespace

const XHubButton* FindHubButton(int id) {
  const auto* row = std::find_if(std::begin(kButtons), std::end(kButtons),
                                 [id](const XHubButton& button) { return button.iID == id; });
  return row != std::end(kButtons) ? row : nullptr;
}

int GetOpeningStage(int id) {
  const XHubButton* button = FindHubButton(id);
  return button != nullptr ? button->iOpensAt : 0;
}

bool DrawHubButton(XElementDraw& draw) {
  const XHubButton* button = FindHubButton(draw.element.m_iID);
  if (button == nullptr || (button->isHidden != nullptr && button->isHidden(draw))) return true;
  const bool locked = draw.iClearedStages < button->iOpensAt;
  if (locked) {
    draw.desc.m_iRenderMode = kRenderTinted;
    draw.desc.m_vColor = {kDimmed, kDimmed, kDimmed, 1};
  } else if (IsAtEnd(draw)) {
    draw.desc.m_iRenderMode = kFaded;
  }
  DrawFace(draw);
  if (button->isGlowing != nullptr && button->isGlowing(draw)) DrawGlow(draw);
  DrawLabel(draw, *button, locked ? kWhite * kDimmed : kWhite);
  if (locked && button->eLabel == HubLabel::mode)
    DrawFrameAt(draw, draw.element.m_iSpriteSheet, 24, 0, 65, 15, 0.5f);
  if (button->drawMarks != nullptr) button->drawMarks(draw);
  return true;
}
