#include <algorithm>

#include "app/mouse.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/system_files.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_gift.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "data/remaining_time.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/battle/scene_buttons.h"
#include "ui/battle/stage/stage.h"
#include "ui/lobby/elements/draw_parts.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/shop/shop.h"
#include "ui/widgets/window_parts.h"

namespace {

using Building = CXCampaignBuildings;

constexpr PVRTVec3 kWhite{1, 1, 1};
constexpr PVRTVec3 kCurrencyColours[3] = {
    {1, 217 / 255.0f, 0}, {254 / 255.0f, 145 / 255.0f, 254 / 255.0f}, {0.941f, 0.941f, 0.941f}};

// Lines of the general texts and of the colony's own
enum ColonyLine { kMinutes, kYield, kUpgrade, kConquer, kCollect, kFinish, kFirstKind };

// Who holds a building, by family; the last one has a ship.
struct Portrait {
  int iMotion;
  PVRTVec2 vShift;  // on the map only
  float fScale;
  int iTitle;
};
constexpr Portrait kPortraits[5] = {{1, {0, 0}, 1, 3},
                                    {4, {0, 5}, 1, 9},
                                    {5, {8, 0}, 0.9f, 10},
                                    {6, {5, 0}, 1, 17},
                                    {2, {0, -10}, 0.8f, 3}};
const Portrait& PortraitOf(const Building& building) {
  return kPortraits[building.HasShip() ? 4 : std::clamp(building.GetFamily(), 0, 3)];
}

void DrawText(const std::string& text, const PVRTVec2& pos, float size,
              const PVRTVec3& colour = kWhite, TextHAlignment align = TextHAlignment::left) {
  CXRender2D::DrawString(ID_FONT_REGULAR, text, pos, size, colour, align, TextVAlignment::center);
}

void DrawCurrency(int kind, const PVRTVec2& pos, float scale) {
  DrawSheetFrame({ui_battle20, 64, kind, pos, scale});
}

int GetUpgradeRest(const Building& building) {
  return GetRemainTime(building.GetSaved().iUpgradeTime, building.GetUpgradeTime());
}

void DrawUpgradeBar(const Building& building, const PVRTVec3& pos, const PVRTVec3& scale) {
  const int length = building.GetUpgradeTime();
  OnDrawUIBattleCampaignHPBar(pos, scale, static_cast<float>(length - GetUpgradeRest(building)),
                              static_cast<float>(length));
}

XSheetFrame MapFrame(const CXGameUIScene& scene, int sheet, int motion, int frame,
                     const PVRTVec2& pos, float scale = 1) {
  XSheetFrame shown{-1, motion, frame, pos, scale};
  shown.pWindow = scene.m_vCampaignSheets ? scene.m_vCampaignSheets->Find(sheet) : nullptr;
  return shown;
}

// --- Buildings ---

// The enemy's portrait; `pWindow` is null while its sheet is missing.
XSheetFrame PortraitFrame(const CXGameUIScene& scene, const Building& building, PVRTVec2 pos,
                          float scale) {
  constexpr float kBossScale = 0.675f;
  const Portrait& portrait = PortraitOf(building);
  const bool boss = building.m_iBattleKind == MISSION_BOSSES;
  XSheetFrame frame{-1, portrait.iMotion, 0, pos, scale * (boss ? kBossScale : portrait.fScale)};
  frame.pWindow = boss ? scene.m_vCampaignEnemySheets->Find(building.m_iEnemyID[0])
                       : scene.m_pXWindowSprite[kSheetBattleShip];
  frame.iFrame = GetLoopFrame(frame.pWindow, frame.iMotion, scene.m_iCurTick);
  return frame;
}

void DrawBattleKind(const CXGameUIScene& scene, const Building& building, const PVRTVec2& pos,
                    float scale) {
  if (building.m_iBattleKind < 1 || building.m_iBattleKind >= MISSION_BOSSES) return;
  XRenderDESC desc;
  SetBattleColonyMission(building, desc);
  DrawSheetFrame(MapFrame(scene, 2, desc.iCurMotion, 0, pos, scale));
}

bool DrawEnemy(const CXGameUIScene& scene, const Building& building, const PVRTVec2& pos,
               bool lit) {
  constexpr float kSize = 0.27f;
  const PVRTVec2 place = pos + PVRTVec2(0, 10) + PortraitOf(building).vShift;
  const XSheetFrame frame = PortraitFrame(scene, building, place, kSize);
  if (frame.pWindow == nullptr) return false;
  DrawSheetFrame(frame);
  if (lit && scene.m_iCurTick % 30 <= 11) DrawSheetFrame(frame, Glowing());
  return true;
}

void DrawReady(const CXGameUIScene& scene, const Building& building, const XSheetFrame& house) {
  if (!CXCampaignLedger::IsReady(building) &&
      (building.m_bConquered == 0 || scene.m_iGetColonyBonusTick[building.m_iEarnKind] == 0))
    return;
  if (scene.m_iCurTick % 20 <= 7) DrawSheetFrame(house, Glowing());
  const PVRTVec4 box = GetTouchBox(house);
  const float up = std::abs(box.w - (box.y - house.vPos.y)) / 5;
  DrawSheetFrame(MapFrame(scene, 1, 6, 0, house.vPos - PVRTVec2(0, up), 0.4f));
}

// The tag below a building: blue once it is the player's.
void DrawPlate(const CXGameUIScene& scene, const Building& building, const PVRTVec2& pos) {
  DrawSheetFrame(MapFrame(scene, 1, 3, building.m_bConquered != 0 ? 1 : 0, pos));
}

// What it brings stands there, behind the kind of battle that it still takes.
void DrawYield(const CXGameUIScene& scene, const Building& building, PVRTVec2 pos) {
  constexpr float kIcon = 25, kGap = 5, kSize = 28, kScale = 0.42f;
  const bool hasKind = building.m_bConquered == 0 && building.m_iBattleKind >= 1 &&
                       building.m_iBattleKind < MISSION_BOSSES;
  const std::string yield = CXSystemFiles::GetComma(building.GetYield());
  const float width = GetFontManager()->GetWidth(ID_FONT_REGULAR, yield, kSize);
  DrawPlate(scene, building, pos);
  pos.x -= (width + kGap + (hasKind ? kIcon + kGap : 0)) / 2;
  if (hasKind) {
    DrawBattleKind(scene, building, pos, kScale);
    pos.x += kIcon + kGap;
  }
  DrawCurrency(building.m_iEarnKind, pos, kScale);
  DrawText(yield, pos + PVRTVec2(kIcon / 2 + kGap, 0), kSize,
           kCurrencyColours[building.m_iEarnKind]);
}

void DrawWork(const CXGameUIScene& scene, const Building& building, const PVRTVec2& pos) {
  DrawPlate(scene, building, pos);
  DrawUpgradeBar(building, {pos.x, pos.y, 0}, {0.42f, 0.4f, 1});
  XSheetFrame work = MapFrame(scene, 1, 7, 0, pos, 0.7f);
  work.iFrame = GetLoopFrame(work.pWindow, work.iMotion, scene.m_iCurTick);
  DrawSheetFrame(work);
}

// Whole buildings come in over the edges: they reach about so far around their place.
bool IsOnScreen(const PVRTVec2& pos) {
  constexpr float kReach = 90;
  return pos.x > -kReach && pos.x < 1136 + kReach && pos.y > -kReach && pos.y < 640 + kReach;
}

bool DrawBuilding(const CXGameUIScene& scene, const Building& building) {
  constexpr int kWorking = 12;
  const Building* lit =
      scene.m_pSelectBuilding != nullptr ? scene.m_pSelectBuilding : scene.m_pLastBuilding;
  XSheetFrame house = GetBuildingFrame(scene, building, &building == lit);
  if (!IsOnScreen(house.vPos)) return true;
  if (building.HasShip()) house.fScale = 0.91f;
  XRenderDESC desc;
  if (building.GetSaved().bUpgrade != 0) desc.m_iRenderMode = kWorking;
  DrawSheetFrame(house, desc);
  if (building.m_bConquered == 0 && !DrawEnemy(scene, building, house.vPos, &building == lit))
    return false;
  DrawReady(scene, building, house);
  return true;
}

// The tags come last: no neighbour's roof covers them.
void DrawBuildings(const CXGameUIScene& scene) {
  constexpr PVRTVec2 kTag{0, 26};
  for (const auto& building : scene.m_vCampaignBuildings)
    if (!DrawBuilding(scene, *building)) break;
  for (const auto& building : scene.m_vCampaignBuildings) {
    const PVRTVec2 pos = GetBuildingFrame(scene, *building, false).vPos, tag = pos + kTag;
    if (!IsOnScreen(pos)) continue;
    building->GetSaved().bUpgrade != 0 ? DrawWork(scene, *building, tag)
                                       : DrawYield(scene, *building, tag);
  }
}

// --- The panel of the chosen building ---

std::string KindLine(int kind) {
  if (kind < 0 || kind > MISSION_BOSSES || kind == 7) return "";
  return GameText(kTextColony, kFirstKind + std::min(kind, 7));
}

void DrawEnemyInfo(CXGameUIScene& scene, const Building& building) {
  const bool ship = building.HasShip();
  const PVRTVec2 place{405, ship ? 350.0f : 365.0f};
  const XSheetFrame portrait = PortraitFrame(scene, building, place, 0.4f);
  if (portrait.pWindow != nullptr) DrawSheetFrame(portrait);
  const int level = static_cast<int>(building.GetSaved().fEarnLV);
  DrawText(GameText(kTextCaptions, 11) + " " + std::to_string(level), {360, 225}, 40);
  const int kind = building.m_iBattleKind;
  const std::string name = KindLine(kind);
  const bool longName = CXSystemFiles::GetConvertStringLength(name) > 15;
  DrawText(name, {kind == MISSION_NONE || kind == MISSION_BOSSES ? 360.0f : 386.0f, 410},
           longName ? 35 : 40);
  DrawBattleKind(scene, building, {361, 410}, 0.6f);
}

void DrawOwnInfo(const CXGameUIScene& scene, const Building& building) {
  DrawSheetFrame(MapFrame(scene, 1, 1, building.m_iBuildingLV, {410, 355}, 1.1f));
  DrawText(GameText(kTextCaptions, 11) + " " + std::to_string(building.m_iBuildingLV + 1) + "/" +
               std::to_string(Building::kLevels),
           {360, 225}, 40);
}

void DrawTimes(const CXGameUIScene& scene, const Building& building) {
  const XCampaignSaveEntry& saved = building.GetSaved();
  if (saved.bUpgrade != 0) {
    constexpr PVRTVec2 kBar{697, 243};  // right of its caption
    DrawUpgradeBar(building, {kBar.x, kBar.y, 0}, {0.55f, 0.7f, 1});
    DrawCentred(GetMinutesText(GetUpgradeRest(building)), kBar, 32);
  }
  if (saved.iState != CXCampaignLedger::kProducing) return;
  DrawSheetFrame(MapFrame(scene, 1, 9, 0, {360, 410}, 0.6f));
  DrawText(GetMinutesText(GetRemainTime(saved.iStateTime, CXCampaignLedger::kCycle)), {380, 410},
           40);
}

void DrawEarnings(const CXGameUIScene& scene, const Building& building) {
  const int kind = building.m_iEarnKind;
  DrawText(GameText(kTextColony, kYield), {545, 244}, 35);
  DrawSheetFrame(MapFrame(scene, 1, 9, 0, {555, 333}, 0.6f));
  DrawText("30" + GameText(kTextColony, kMinutes), {575, 333}, 40);
  DrawCurrency(kind, {555, 293}, 0.7f);
  DrawText("+" + CXSystemFiles::GetComma(building.GetYield()), {575, 293}, 40,
           kCurrencyColours[kind]);
}

void DrawPrice(int kind, int price) {
  DrawCurrency(kind, {622, 414}, 0.5f);
  DrawText(CXSystemFiles::GetComma(price), {645, 413}, price > 999999 ? 30 : 35,
           kCurrencyColours[kind]);
}

void DrawAction(const CXGameUIScene& scene, const Building& building) {
  const XCampaignSaveEntry& saved = building.GetSaved();
  const bool working = saved.bUpgrade != 0,
             producing = saved.iState == CXCampaignLedger::kProducing;
  if (producing && building.IsFull() && !working) return;
  XSheetFrame button = kMapAction;
  button.iFrame = GetLoopFrame(button.iSheet, button.iMotion, scene.m_iCurTick);
  DrawSheetButton(scene.m_pButtons[kPressColonyPanel], button);
  const bool own = building.m_bConquered != 0;
  const int line = working                                    ? kFinish
                   : saved.iState == CXCampaignLedger::kReady ? kCollect
                   : own                                      ? kUpgrade
                                                              : kConquer;
  DrawCentred(GameText(kTextColony, line), {665, own ? 388.0f : 400.0f}, 37);
  if (working)
    DrawPrice(GIFT_GEMS, building.GetFinishPrice());
  else if (producing)
    DrawPrice(GIFT_GOLD, building.GetUpgradePrice());
}

void DrawPanel(CXGameUIScene& scene, const Building& building) {
  constexpr int kColonyName = 7, kDevils = 17;
  DrawSheetFrame(kMapPanel);
  int title = kColonyName;
  if (building.m_bConquered != 0) {
    DrawOwnInfo(scene, building);
  } else {
    DrawEnemyInfo(scene, building);
    title = building.m_iBattleKind == MISSION_BOSSES
                ? kDevils
                : kPortraits[std::clamp(building.GetFamily(), 0, 3)].iTitle;
    scene.DrawGameUIInformationTips();
  }
  DrawTimes(scene, building);
  DrawCentred(GameText(kTextMenus, title), {568, 158}, 40);
  DrawEarnings(scene, building);
  DrawAction(scene, building);
}

// --- The rest of the screen ---

void DrawHint(const CXGameUIScene& scene) {
  const int tick = GetSave<CXFileIOOptionsExt>()->m_iColonyHintTick;
  if (scene.m_pSelectBuilding != nullptr || tick < 1 || tick >= 300) return;
  CXRender2D::DrawRect(0, 600, CXSurface::GetSize().x, 40, {0, 0, 0, 0.5f});  // over buildings
  DrawCentred(GameText(kTextColonyHints, 0), {568, 620}, 35);
}

void DrawConquered(const CXGameUIScene& scene) {
  const auto& saved = GetSave<CXFileIOCampaignBuildings>()->m_XBuildings[0];
  const auto count = std::count_if(saved, saved + XCampaignState::kBuildings,
                                   [](const XCampaignSaveEntry& e) { return e.iConquered != 0; });
  DrawSheetFrame(MapFrame(scene, 1, 9, 1, {30, 40}, 0.5f));
  CXRender2D::DrawString(ID_FONT_BOLD,
                         CXSystemFiles::GetComma(static_cast<int>(count)) + "/" +
                             CXSystemFiles::GetComma(XCampaignState::kBuildings),
                         {140, 40}, 50, kWhite, TextHAlignment::right, TextVAlignment::center);
}

void DrawFades(int open, int countdown) {
  if (open <= kMapFadeFrames)
    CXRender2D::DrawRectFull({0, 0, 0, static_cast<float>(kMapFadeFrames + 1 - open) / 20});
  if (countdown >= 3) CXRender2D::DrawRectFull({0, 0, 0, static_cast<float>(countdown - 2) / 20});
}

}  // namespace

void SetBattleColonyMission(const CXCampaignBuildings& building, XRenderDESC& desc) {
  constexpr int kMotions[7] = {3, 4, 5, 0, 1, 2, 2};
  if (building.m_iBattleKind >= 0 && building.m_iBattleKind < 7)
    desc.iCurMotion = kMotions[building.m_iBattleKind];
}

void OnDrawUIBattleCampaignHPBar(const PVRTVec3& pos, const PVRTVec3& scale, float value,
                                 float most) {
  if (value <= 0 || most == 0) return;
  DrawSheetFrame({ui_battle10, 0, 3, {pos.x, pos.y}, scale.x, scale.y});
  const PVRTVec2 size = GetTextureSize(ui_battle17);
  if (size.x == 0) return;
  XRenderDESC desc;
  desc.m_pBitmap = XBattleState::GetSheet(ui_battle17)->pBitmap;
  const float width = size.x * std::min(value / most, 1.0f), height = size.y * scale.y;
  CXRender2D::DrawSprite(pos.x + 1 - size.x * scale.x / 2, pos.y - 1 - height / 2, width * scale.x,
                         height, 0, 0, width, size.y, &desc);
}

void CXGameUIScene::OnDrawUIBattleCampaign() {
  if (m_bPause != 0 || m_iUIBattleCampaign == 0) return;
  const PVRTVec2 map{m_svCampaignMapPos.x, m_svCampaignMapPos.y};
  DrawSheetFrame(MapFrame(*this, 0, 1, 0, map));
  DrawSheetFrame(MapFrame(*this, 0, 0, 0, map));
  DrawBuildings(*this);
  if (m_pSelectBuilding != nullptr) CXRender2D::DrawRectFull({0, 0, 0, 0.5f});
  if (m_iCampaignBattleStart == 0) {
    if (m_pSelectBuilding == nullptr) DrawSheetButton(m_pButtons[kPressClose], kMapClose);
    GetBattleUI()->m_pGameUIShop->OnDrawMiniShop();
  }
  if (m_pCampaignFxManager) m_pCampaignFxManager->OnRender2D();
  DrawHint(*this);
  if (m_pSelectBuilding != nullptr) DrawPanel(*this, *m_pSelectBuilding);
  DrawConquered(*this);
  DrawFades(m_iUIBattleCampaign, m_iCampaignBattleStart);
}

// How far the player's base has marched.
void CXGameUIScene::DrawGameUITimeAttack2DMap(const PVRTVec3& pos) {
  constexpr float kStrip = 165;
  const CXGameUIParams& params = Params();
  const CXObj* base = m_pXBase[0];
  if (params.m_iBaseDistanceShark == 0 || base == nullptr) return;
  DrawSheetFrame({ui_battle03, 10, 2, {pos.x, pos.y}, 0.5f});
  const float share = params.m_iBaseLengthShark == 0
                          ? 0
                          : static_cast<float>(params.m_iBaseMovementShark) /
                                static_cast<float>(params.m_iBaseLengthShark);
  XSheetFrame ship{-1,
                   params.m_iBaseMovementShark == 0 ? 1 : 2,
                   0,
                   {568 + kStrip * share - kStrip / 2, pos.y},
                   0.08f};
  ship.pWindow = base->m_pXSprite;
  if (ship.pWindow == nullptr) return;
  ship.iFrame = GetLoopFrame(ship.pWindow, ship.iMotion, m_iCurTick);
  DrawSheetFrame(ship);
}
