#include "ui/battle/scene_information.h"

#include <algorithm>
#include <cmath>

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/play_type.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/corner_buttons.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/modes/missions.h"
#include "ui/shop/shop.h"
#include "ui/widgets/popup.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/window_parts.h"

namespace {

constexpr XSheetFrame kSpeed{ui_battle20, 85, 0, {1048, 33}, 0.85f};
constexpr int kSpeedMotionElsewhere = 88;  // off Android
constexpr XSheetFrame kBanner{796, 0, 0, {0, 50}, 0.7f};

constexpr PVRTVec3 kWhite{1, 1, 1};
constexpr PVRTVec3 kHintColour{22 / 255.0f, 56 / 255.0f, 117 / 255.0f};
constexpr PVRTVec3 kScoreColour{1, 0.5f, 0.3f};  // weighs twice in a font: red on the picture
constexpr PVRTVec3 kFullColour{117 / 255.0f, 227 / 255.0f, 29 / 255.0f};

constexpr int kTutorialHint = 3;  // of m_iNewDeckStage
constexpr int kOpaque = 18;       // render modes 5 to 19 are translucent

float CentreX() { return CXSurface::GetSize().x / 2; }

XRenderDESC Mode(int mode, float alpha = 255) {
  XRenderDESC desc;
  desc.m_iRenderMode = mode;
  desc.m_fAlpha = alpha;
  return desc;
}

XRenderDESC Grey() {
  XRenderDESC desc = Mode(kRenderTinted);
  desc.m_vColor = {0.5f, 0.5f, 0.5f, 1};
  return desc;
}

XSheetFrame Shifted(XSheetFrame frame, const PVRTVec3& slide) {
  frame.vPos.x += slide.x;
  return frame;
}

void DrawText(int font, std::string_view text, const PVRTVec2& pos, float size,
              const PVRTVec3& colour, TextHAlignment align = TextHAlignment::center) {
  CXRender2D::DrawString(font, text, pos, size, colour, align, TextVAlignment::center);
}

// "current / maximum" around a point
void DrawPair(const std::string& current, const std::string& maximum, const PVRTVec2& pos,
              float size, const PVRTVec3& colour) {
  DrawText(ID_FONT_BOLD, current + "  ", pos, size, colour, TextHAlignment::right);
  DrawText(ID_FONT_BOLD, "/", pos, size, colour);
  DrawText(ID_FONT_BOLD, "  " + maximum, pos, size, colour, TextHAlignment::left);
}

std::string Whole(float value) {
  return CXSystemFiles::GetComma(static_cast<uint64_t>(std::max(value, 0.0f)));
}

// --- Game speed ---

struct Speeds {
  bool twice, thrice;
  bool unlimited;  // a pack gives both without counting
  int levels;
};

// Takes a second off a timed speed; true when it has run out.
bool CountSpeed(const CXGameUIScene& scene, int& seconds, int level) {
  const bool runs = Options().m_iGameSpeed == level && !IsBattleEnding();
  if (!runs || scene.m_iCurTick % 60 != 0) return false;
  return --seconds <= 0;
}

void EndSpeed(CXGameUIScene& scene, int& seconds) {
  CXFileIOOptionsExt& options = Options();
  seconds = 0;
  options.m_iGameSpeed = std::max(options.m_iGameSpeed - 1, 0);
  StoreSave<CXFileIOOptionsExt>();
  CXGameUIPlayType::GetInstPtr()->SetGameSpeed(options.m_iGameSpeed);
  scene.m_bSpeedEnd = 1;
}

Speeds GetSpeeds() {
  const CXFileIOOptionsExt& options = Options();
  const CXFileIOGameParamsUint64& packs = *GetSave<CXFileIOGameParamsUint64>();
  Speeds speeds{};
  speeds.unlimited = packs.m_uPackDaily[0] != 0 || packs.m_uPackMonthly[0] != 0;
  speeds.twice =
      speeds.unlimited || options.m_iGameSpeed2XBought != 0 || options.m_iGameSpeed2XSeconds != 0;
  speeds.thrice = speeds.unlimited || options.m_iGameSpeed3XSeconds != 0;
  speeds.levels = speeds.thrice ? 3 : 2;
  if (Registry().IsOS_Android() == 0) --speeds.levels;
  speeds.levels = std::max(speeds.levels, 1);
  return speeds;
}

void CountSpeeds(CXGameUIScene& scene) {
  if (GetSpeeds().unlimited) return;
  CXFileIOOptionsExt& options = Options();
  const bool thrice = options.m_iGameSpeed3XSeconds != 0;
  if (!thrice && options.m_iGameSpeed2XBought != 0) return;
  int& seconds = thrice ? options.m_iGameSpeed3XSeconds : options.m_iGameSpeed2XSeconds;
  if (seconds != 0 && CountSpeed(scene, seconds, thrice ? 2 : 1)) EndSpeed(scene, seconds);
}

void OpenSpeedOffer(CXGameUIScene& scene) {
  constexpr int kSpeedProduct = 12;
  CXGameUIShop& shop = *GetBattleUI()->m_pGameUIShop;
  if (shop.m_iShopTab == CXGameUIShop::kClosed) {
    shop.Set(CXGameUIShop::kGamePacks);
    shop.m_iEventPackOpen = 1;
    shop.SetEventCashEnable();
    shop.ResetCashScroll();
    const int index = shop.GetGameEventIndexID(kSpeedProduct);
    shop.m_iEventPackIndex = index;
    shop.m_iEventPackID = c_iGameEventPackIndex[std::clamp(index, 0, ID_GAME_EVENT_PACKS - 1)];
    shop.m_iGamePackPage = index / 4;
    scene.ResetGetColonyBonus();
  }
  if (Params().m_iGameMode != MODE_SHARK) scene.SetUIPause();
}

void MoveSpeedButton(CXGameUIScene& scene, int active) {
  CountSpeeds(scene);
  if (!IsClicked(scene.m_pButtons[kPressSpeed], kSpeed) || active == 0) return;
  scene.m_bSpeedEnd = 0;
  const Speeds speeds = GetSpeeds();
  if (!speeds.twice) {
    if (!IsBattleEnding()) OpenSpeedOffer(scene);
    return;
  }
  int& level = Options().m_iGameSpeed;
  level = (level + 1) % speeds.levels;
  CXGameUIPlayType::GetInstPtr()->SetGameSpeed(level);
  StoreSave<CXFileIOOptionsExt>();
  CXMusic::OnPlayWave(kWaveClick);
}

// --- Automatic battle ---

// The camera stays where the followed unit is; from now on the player drags it. One that he steers
// he keeps.
void FreeCamera() {
  CXRenderCamera* camera = GetCamera();
  CXPlayer* unit = camera != nullptr ? camera->m_pMainCamera[kCameraHero] : nullptr;
  CXPlayer* map = camera != nullptr ? camera->m_pMainCamera[kCameraMap] : nullptr;
  if (unit == nullptr || camera->m_pTarget != unit || camera->m_pSaved == unit || map == nullptr ||
      !unit->IsGroupPlayer() || camera->m_vFixPos.x != 0)
    return;
  map->m_vTransform = unit->m_vTransform;
  camera->SetTarget(map);
}

void MoveAutoButton(CXGameUIScene& scene, int active) {
  if (!IsClicked(scene.m_pButtons[kPressAutomatic], kAutoCorner) || active == 0) return;
  int& automatic = GetSave<CXFileIOGame>()->iAutoControl;
  automatic = (automatic + 1) % 2;
  StoreSave<CXFileIOGame>();
  StoreSave<CXFileIOGameExt>();
  CXMusic::OnPlayWave(kWaveClick);
  if (automatic != 0)
    scene.m_iFlingTick = 0;
  else
    FreeCamera();
}

// --- Pause ---

// In a mission the player is asked whether to leave it. The battle stands still below the question,
// and "no" leaves him in the pause. Nobody leaves a battle that is decided: it still has to pay.
void MovePauseButton(CXGameUIScene& scene, int active) {
  int pressed = IsClicked(scene.m_pButtons[kPressPause], kPauseCorner);
  GetView()->GetBackClicked(pressed);
  if (pressed == 0 || active == 0 || IsBattleEnding()) return;
  if (IsMissionStage() && GetView()->IsNextView() == 0)
    GetBattleUI()->Ask(kPopUpLeaveMission, GameText(kTextHeadings, 28));
  scene.SetUIPause();
  Options().m_iPauseUsed = 1;
  StoreSave<CXFileIOOptionsExt>();
  if (Params().m_iStageKind != MISSION_NONE) {
    scene.m_iTipsTick = 0;
    GetSystemFiles()->ResetGameUIFileTXT(kTextColonyHints);
  }
}

// --- Drawing ---

// Seconds that an effect still runs, in a badge
struct Badge {
  int iElapsed, iDuration;
  int iFrame, iDrawType;  // its flying icon, which arrives first
  float y;
};

int GetSeconds(const Badge& badge) {
  return badge.iElapsed != 0 ? std::max((badge.iDuration - badge.iElapsed) / 30, 0) : 0;
}

// Frames that the newest popup of a look has been there; a large number without one.
int GetIconTick(int drawType) {
  const auto& popups = GetBattleUI()->m_vecPopUp;
  const auto newest = std::find_if(popups.rbegin(), popups.rend(),
                                   CXGameUIPopUpFindDrawType<CXGameUIPopUp>(drawType));
  return newest != popups.rend() ? (*newest)->m_iTick : 1000;
}

void DrawBadges(const CXGameUIScene& scene) {
  int stop = 0;
  for (const int side : {5, 3, 1})
    if (scene.m_XBattleGAS[side].iProduceStopTick2 != 0)
      stop = scene.m_XBattleGAS[side].iProduceStopTick2;
  Badge badges[] = {{stop, scene.m_iWeaponStopLast, 2, 3, 100},
                    {scene.m_iStimpackItemTick, 600, 8, 6, 100},
                    {scene.m_XBattleGAS[0].iCoolTimeItemTick, 420, 4, 4, 480}};
  if (GetSeconds(badges[0]) != 0 && GetIconTick(badges[0].iDrawType) > 29) badges[1].y += 50;
  if (stop == 3 || stop == 6 || stop == 9) CXRender2D::DrawRectFull({1, 1, 1, 1});
  for (const Badge& badge : badges) {
    if (badge.iElapsed == 0 || GetIconTick(badge.iDrawType) <= 49) continue;
    DrawSheetFrame({ui_shop11, 25, badge.iFrame, {1050, badge.y}, 0.7f});
    DrawText(ID_FONT_BOLD, CXSystemFiles::ToString(GetSeconds(badge)), {1103, badge.y}, 60, kWhite);
  }
}

void DrawScore(const CXGameUIScene& scene, const char* label, int score) {
  constexpr int kLong = 10000000;
  const float left = scene.m_XPlayerControllerAction.vLeft.x;
  DrawText(ID_FONT_BOLD, label, {500 + left, 35}, 40, kScoreColour, TextHAlignment::right);
  DrawText(ID_FONT_BOLD, CXSystemFiles::GetComma(static_cast<uint64_t>(std::max(score, 0))),
           {520 + left, 35}, score >= kLong ? 40 : 50, kWhite, TextHAlignment::left);
  if (scene.m_iAutoSavedTick != 0 && scene.m_iAutoSavedTick % 10 > 3)
    DrawText(ID_FONT_BOLD, "AUTO SAVED", {CentreX(), 170}, 40, kWhite);
}

// What the player's team may still spend in a combat battle
void DrawReserve(const CXGameUIScene& scene) {
  constexpr float kScale = 0.8f, y = 25;
  const XBattleGAS& reserve = scene.m_XBattleGASReserve[0];
  const PVRTVec2 size = GetTextureSize(ui_battle27) * kScale;
  DrawSheetFrame({ui_battle10, 19, 0, {CentreX(), y}, kScale});
  if (reserve.fGASMax > 0)
    DrawBar(ui_battle27, {CentreX() - size.x / 2, y - size.y / 2}, reserve.fGAS / reserve.fGASMax,
            kScale);
  DrawPair(Whole(reserve.fGAS), Whole(reserve.fGASMax), {CentreX(), y}, 27, kWhite);
  DrawText(ID_FONT_BOLD, "Limited Minerals", {CentreX(), y + 30}, 27, kWhite);
}

void DrawMissionTime(const CXGameUIScene& scene) {
  const CXGameUIParams& params = Params();
  const bool timed = params.m_iGameMode == MODE_STAGE || params.m_iGameMode == MODE_COLONY ||
                     (params.m_iGameMode == MODE_SHARK && params.m_iBaseDistanceShark != 0);
  if (!timed || params.m_iStageKind != MISSION_TIME || IsBattleEnding() || scene.m_iBattleTick == 0)
    return;
  const float time =
      static_cast<float>(scene.m_iGameTimeOver) * (params.m_iGameMode == MODE_SHARK ? 0.2f : 1.0f);
  DrawText(ID_FONT_BOLD, Whole(time), {CentreX(), 35}, 100, kWhite);
}

void DrawModeInformation(const CXGameUIScene& scene) {
  const CXGameUIParams& params = Params();
  switch (params.m_iGameMode) {
    case MODE_WAVE:
      DrawScore(scene, Registry().m_iSeasonWave == 1 ? "DAMAGE2" : "DAMAGE", params.m_iDamagedWave);
      break;
    case MODE_ZOMBIES: DrawScore(scene, "Z-SCORE", params.m_iDamagedZombies); break;
    case MODE_COMBAT: DrawReserve(scene); break;
    default: DrawMissionTime(scene); break;
  }
}

void DrawPlayerMinerals(CXGameUIScene& scene) {
  if (scene.m_pXBase[0] == nullptr) return;
  const XBattleGAS& gas = scene.m_XBattleGAS[0];
  bool green = false;
  if (scene.m_iMineralItemTick != 0) {
    if (gas.fGAS >= gas.fGASMax) scene.m_bMineralFull = 1;
    green = scene.m_bMineralFull != 0 || scene.m_iCurTick % 6 <= 2;
  }
  DrawMinerals(scene, green ? kFullColour : kWhite);
}

void DrawPauseButton(const CXGameUIScene& scene) {
  XSheetFrame button = Shifted(kPauseCorner, scene.m_XPlayerControllerAction.vLeft);
  button.fScale = 0.8f;
  const bool shown = Options().m_iPauseUsed == 0 && !IsAutoHintShown(scene);
  DrawSheetFrame(button);
  if (shown && scene.m_iCurTick % 40 <= 19) DrawSheetFrame(button, Glowing());
}

void DrawAutoButton(const CXGameUIScene& scene) {
  const PVRTVec3& slide = scene.m_XPlayerControllerAction.vRight;
  const bool automatic = GetSave<CXFileIOGame>()->iAutoControl != 0;
  DrawSheetFrame(Shifted(kAutoCorner, slide), automatic ? XRenderDESC() : Grey());
  if (!IsAutoHintShown(scene)) return;
  const float x = CXSurface::GetSize().x - 55 + slide.x;
  DrawSheetFrame({ui_battle04, 27, 0, {x, 100}, 0.8f});
  constexpr int kFont = ID_FONT_REGULAR_NO_OUTLINE;
  const std::string text = GameText(kTextReminders, 1);
  DrawText(kFont, text, {x - 262, 38}, FitText(kFont, text, 40, 350), kHintColour);
}

void DrawSpeedButton(const CXGameUIScene& scene) {
  const Speeds speeds = GetSpeeds();
  XSheetFrame button = Shifted(kSpeed, scene.m_XPlayerControllerAction.vRight);
  if (Registry().IsOS_Android() == 0) button.iMotion = kSpeedMotionElsewhere;
  button.iFrame = std::max(Options().m_iGameSpeed, 0) % speeds.levels;
  DrawSheetFrame(button, speeds.twice ? XRenderDESC() : Grey());
  if (scene.m_bSpeedEnd != 0 && scene.m_iCurTick % 20 <= 9) DrawSheetFrame(button, Glowing());
}

// The picture of the newest stage shows for a moment, then its sheet goes.
void DrawNewestStage(CXGameUIScene& scene) {
  const VXSPRITE* sheet = scene.m_pXWindowSprite[kSheetNewestStage];
  if (sheet == nullptr) return;
  if (scene.m_iImageTick == 0) {
    scene.ReleaseWindowSheet(kSheetNewestStage);
    return;
  }
  const XRenderDESC desc;
  CXRender2D::DrawSpriteSDF(sheet, {CentreX(), 270, 0}, {0, 0, 0}, {0.5f, 0.5f, 0.5f}, &desc);
  if (++scene.m_iImageTick > 30) scene.m_iImageTick = 0;
}

// --- Tips ---

struct Tip {
  int iTable = 0, iLine = 0;  // table 0: no tip
  XSheetFrame box{ui_battle04, 43, 1, {568, 444}, 1};
};

int MissionLine(int kind) {
  const CXGameUIParams& params = Params();
  const int variant =
      params.m_iGameMode == MODE_SHARK ? params.m_iMissionParams[2] : params.m_iStageValue;
  switch (kind) {
    case MISSION_TIME: return variant == 2 ? 8 : 3;
    case MISSION_BOSSES: return 7;
    case MISSION_MARCH: return 9;
    default: return kind >= 1 && kind <= MISSION_CLOUDS ? kind : 0;
  }
}

// Line of the gameplay tips for each kind of tip, and whether it stands above the field's middle
struct TipKind {
  int iLine, iFrame;
  float y, fScale;
};
constexpr TipKind kTipKinds[9] = {{},
                                  {16, 2, 444, 0.9f},
                                  {17, 3, 220, 0.9f},
                                  {18, 3, 220, 0.9f},
                                  {19, 3, 220, 0.9f},
                                  {15, 2, 444, 1},
                                  {20, 3, 220, 0.9f},
                                  {21, 3, 220, 0.9f},
                                  {22, 3, 220, 0.9f}};

Tip GetTip(const CXGameUIScene& scene) {
  const CXGameUIParams& params = Params();
  Tip tip;
  tip.box.vPos.x = CentreX();
  int kind = params.m_iStageKind;
  if (scene.m_pSelectBuilding != nullptr) {
    kind = scene.m_pSelectBuilding->m_iBattleKind;
    tip.box.vPos.y = 565;
  } else if (scene.m_iBattleTick == 0) {
    return tip;
  } else if (params.m_iGameMode == MODE_SHARK && (params.m_iMissionParams[1] == MISSION_FIRES ||
                                                  params.m_iMissionParams[1] == MISSION_CLOUDS)) {
    kind = params.m_iMissionParams[1];
  }
  tip.iLine = MissionLine(kind);
  tip.iTable = tip.iLine != 0 ? kTextColonyHints : 0;
  if (scene.m_pSelectBuilding == nullptr && scene.m_iTipsKind >= 1 && scene.m_iTipsKind <= 8) {
    const TipKind& row = kTipKinds[scene.m_iTipsKind];
    tip.iTable = kTextOrders;
    tip.iLine = row.iLine;
    tip.box = {ui_battle04, 43, row.iFrame, {CentreX(), row.y}, row.fScale};
  }
  return tip;
}

void CloseTip(CXGameUIScene& scene) {
  scene.m_iTipsTick = scene.m_iTipsClose = scene.m_iTipsKind = 0;
  if (scene.m_iBattleTick != 0) GetSystemFiles()->ResetGameUIFileTXT(kTextColonyHints);
}

float Bob(int tick) { return std::sin(static_cast<float>(tick) * 0.5235988f) * 10; }

void DrawHintBox(const XSheetFrame& box, int mode, const std::string& text) {
  DrawSheetFrame(box, Mode(mode));
  if (mode == 0) DrawText(ID_FONT_REGULAR_NO_OUTLINE, text, box.vPos, 35, kHintColour);
}

}  // namespace

bool IsAutoHintShown(const CXGameUIScene& scene) {
  constexpr int kLastHintStage = 2;
  const CXGameUIParams& params = Params();
  return scene.m_iBattleTick != 0 && GetView()->IsNextView() == 0 && !IsBattleEnding() &&
         params.m_iGameMode == MODE_STAGE && params.m_iStageKind != MISSION_TIME &&
         GetSave<CXFileIOGame>()->iAutoControl != 0 && params.m_iCurrentStage <= kLastHintStage;
}

void DrawMinerals(const XBattleState& scene, const PVRTVec3& colour) {
  const int mode = Params().m_iGameMode;
  const XBattleGAS& gas = scene.m_XBattleGAS[0];
  float size = mode == MODE_COMBAT || mode == MODE_SHARK ? 50 : 70;
  if (gas.fGASMax >= 10000) size *= 0.95f;
  const float x = (mode == MODE_COMBAT ? 190 : 220) + scene.m_XPlayerControllerAction.vLeft.x;
  DrawPair(Whole(std::min(gas.fGAS, gas.fGASMax)), Whole(gas.fGASMax), {x, 35}, size, colour);
}

void CXGameUIScene::OnMoveUIInfomation(int active) {
  if (Registry().m_iTutorial != 0 || !m_XPlayerControllerAction.IsHome()) return;
  MovePauseButton(*this, active);
  MoveAutoButton(*this, active);
  MoveSpeedButton(*this, active);
}

void CXGameUIScene::OnDrawUIInfomation() {
  const CXGameUIStage& stage = *GetGameUIStage();
  const int mode = Params().m_iGameMode;
  if (Registry().m_iTutorial != 0 || stage.m_bResultShown != 0 || stage.m_bGameOverDone != 0 ||
      stage.m_iGameOverTick != 0)
    return;
  if (mode == MODE_SHARK && IsBattleRunning() && IsOpenBattleMenuWindow()) return;
  const bool scored = mode == MODE_WAVE || mode == MODE_COMBAT || mode == MODE_ZOMBIES;
  if (scored && GetView()->IsNextView() != 0) return;

  DrawBadges(*this);
  if (!IsCutScene()) DrawModeInformation(*this);
  DrawPlayerMinerals(*this);
  DrawPauseButton(*this);
  if (IsOpenMenuForBattle()) return;
  DrawAutoButton(*this);
  DrawSpeedButton(*this);
  DrawNewestStage(*this);
  DrawGameUIInformationTips();
  DrawGameUIInformationTutorial();
}

void CXGameUIScene::DrawGameUIInformationTips() {
  constexpr int kShownTicks = 150, kPressFrom = 10, kGone = 4;
  const CXRenderBattleUI& root = *GetBattleUI();
  if (m_iTipsTick == 0 || root.m_pPopUp->m_iState != 0 || !root.m_vecPopUp.empty() ||
      Options().m_iNewDeckStage == kTutorialHint)
    return;
  Tip tip = GetTip(*this);
  if (tip.iTable == 0) return;

  ++m_iTipsTick;
  if (m_iTipsTick > kShownTicks && m_iTipsClose == 0) m_iTipsClose = 1;
  if (m_iBattleTick != 0 && IsClicked(m_pButtons[kPressTip], tip.box) && m_iTipsTick > kPressFrom &&
      m_iTipsClose == 0)
    m_iTipsClose = 1;
  int mode = m_iTipsTick + 5 > kOpaque ? 0 : m_iTipsTick + 5;
  if (m_iTipsClose != 0) {
    mode = kOpaque - ++m_iTipsClose;
    if (mode <= kGone) {
      CloseTip(*this);
      return;
    }
  }
  if (m_iTipsTick >= 6 && m_iTipsTick <= 29) tip.box.vPos.y += Bob(m_iTipsTick);
  DrawHintBox(tip.box, mode, GameText(tip.iTable, tip.iLine));
}

void CXGameUIScene::DrawGameUIInformationTutorial() {
  const bool decks = (m_iDeckCount[1] != 0 || m_iDeckCount[2] != 0) &&
                     (!m_vecDeckButtons[1].empty() || !m_vecDeckButtons[2].empty());
  if (Options().m_iNewDeckStage != kTutorialHint || m_iBattleTick == 0 || !decks) return;
  const int mode = m_iCurTick + 5 > kOpaque ? 0 : m_iCurTick + 5;
  DrawHintBox({ui_battle04, 43, 2, {CentreX(), 444 + Bob(m_iCurTick)}, 0.9f}, mode,
              GameText(kTextHeadings, 23));
}

void XBattleState::DrawShadowIcon(const PVRTVec3& pos, const PVRTVec3& scale) {
  const XRenderDESC desc = XRenderDESC::Zero();
  CXRender2D::DrawSpriteSDF(GetSheet(fx_particle02), pos, {0, 0, 0}, scale * 0.8f, &desc);
}

// --- Cut-in of a special attack ---

namespace {

constexpr float kBannerStep = 100;

// Slides the banner in, holds it for a moment and slides it out; answers its x.
float MoveBanner(CXGameUIScene& scene, float width) {
  constexpr int kHold = 6;
  if (scene.m_iCutSceneIn != 0) {
    const float x = static_cast<float>(scene.m_iCutSceneIn++) * kBannerStep - width;
    scene.m_iCutSceneOut = 0;
    if (x <= 0) return x;
    if (++scene.m_iCutSceneWait >= kHold) {
      scene.m_iCutSceneIn = 0;
      scene.m_iCutSceneOut = 1;
      scene.m_iCutSceneWait = 0;
    }
    return 0;
  }
  const float x = -static_cast<float>(scene.m_iCutSceneOut++) * kBannerStep;
  if (x < -width) {
    scene.m_iCutSceneOut = 0;
    scene.m_iCutSceneFx = 1;
  }
  return x;
}

void DrawBannerHero(CXGameUIScene& scene, float x) {
  const CXRenderCamera* camera = GetCamera();
  if (camera == nullptr || camera->m_pTarget == nullptr || camera->m_pSaved == nullptr) return;
  const int hero = std::clamp(camera->m_pSaved->m_iType - 1, 0, 127);
  const XPlayerLevelIO& level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
  XPlayerPartsIO parts;
  std::copy_n(level.XParts, std::size(parts.XParts), parts.XParts);
  XRenderDESC desc;
  desc.iCurMotion = 89;
  CXSurface::OnBeginClip({0, kBanner.vPos.y - 70, CXSurface::GetSize().x, 217});
  scene.DrawRenderPlayer(hero, &parts, {x + CentreX(), kBanner.vPos.y + 100, 0}, {1, 1, 1}, desc,
                         camera->m_pSaved->m_pXSprite);
  CXSurface::OnEndClip({0, kBanner.vPos.y - 70, CXSurface::GetSize().x, 217});
}

}  // namespace

void CXGameUIScene::OnDrawUICutScene() {
  if (!IsCutScene()) return;
  XSheetFrame banner = kBanner;
  banner.vPos.x = MoveBanner(*this, GetTextureSize(kBanner.iSheet).x);
  DrawSheetFrame(banner, Mode(3, 127));
  DrawBannerHero(*this, banner.vPos.x);
}

void CXGameUIScene::OnDrawUICutSceneFx() {
  constexpr int kFlashes = 6;
  if (m_iCutSceneFx == 0) return;
  if (m_iCutSceneFx % 2 == 1) CXRender2D::DrawRectFull({1, 1, 1, 1});
  if (++m_iCutSceneFx > kFlashes) m_iCutSceneFx = 0;
}
