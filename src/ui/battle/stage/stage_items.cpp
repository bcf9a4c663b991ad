#include <algorithm>

#include "app/music.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_sheets.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/production/lineup.h"
#include "ui/battle/scene.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kGuardCharges = 2;  // hits of the opponent that a guard takes

// Items that strike by themselves, with the sheets of their shots: slot of the player's, texture of
// the player's and the enemy's, description of both.
struct StrikeItem {
  int item, kind;
  int slot, texture, enemyTexture, description;
};
constexpr StrikeItem kStrikes[] = {
    {kFactoryMeteor, ID_COUNTITEM_METEOR, kSheetMeteorPlayer, 3, 4, 3},
    {kFactoryLightning, ID_COUNTITEM_LIGHTNING, kSheetLightningPlayer, 5, 6, 5},
    {kFactoryTraining, ID_COUNTITEM_COOLINGTIME, -1, 0, 0, 0},
    {kFactoryZombieBomb, ID_COUNTITEM_ZOMBIEBOMB, kSheetZombieBombPlayer, 7, 8, 7},
    {kFactoryStimpack, ID_COUNTITEM_STIMPACK, -1, 0, 0, 0},
};

bool IsTutorial() { return CXGameUISingletons::GetInstPtr()->m_iTutorial != 0; }

// The battle's level of an item; 0: not in use.
int& ActiveItem(int side, int item) {
  return Params().m_XBattleFactoryItem[side][item - kFirstFactoryItem].iLV;
}

bool IsConsumedAtStart(int item) {
  return (item >= kFirstFactoryItem && item <= kFactoryDoubleGold + 1) || item == kFactoryRadar;
}

// Such a march pays nothing for foes, and its end is final.
bool IsMarchAgainstTime() {
  const CXGameUIParams& params = Params();
  return params.m_iGameMode == MODE_SHARK && params.m_iStageKind == MISSION_TIME &&
         GetExtraTeams() != 0;
}

// Foes leave gold to who fights alone or in a team of three, but a building pays none of it. The
// prize of a match counts, too.
bool IsGoldDoubled() {
  const CXGameUIParams& params = Params();
  if (params.m_iGameMode == MODE_VS && params.m_iVSValue01 != 0) return true;
  const int team = params.m_iBattleTeamMode;
  return params.m_iGameMode != MODE_COLONY && !IsMarchAgainstTime() && (team == 0 || team == 3);
}

void LoadZombieSkins(CXGameUIScene& scene, int side) {
  const CXGameUIParams& params = Params();
  if (scene.m_pLineup != nullptr) {
    for (int slot = 0; slot < XLineup::kEntries; ++slot) scene.SetLoadSpriteStageZombies(slot);
    return;
  }
  for (int other = 1 - side; other < kBattleSides; other += 2)
    for (int unit = 0; unit < kHeroCount; ++unit)
      if (const XGameVSPlayer& entry = params.m_XGameVSPlayer[other][unit]; entry.iLV != 0)
        scene.SetLoadSpriteSuitsZombies(other, entry.iType,
                                        UnitOfType(entry.iType, entry.iObjectID));
}

}  // namespace

// One use of a factory item of the player's.
void CXGameUIStage::ResetFactoryItemsResult(int id) {
  XGameItemStock& stock =
      GetSave<CXFileIOGame>()->m_XFactoryItemIO[std::clamp(id - kFirstFactoryItem, 0, 23)];
  if (IsTutorial() || stock.bOwned == 0) return;
  if ((id == kFactoryDoubleGold || id == kFactoryDoubleGold + 1) && !IsGoldDoubled()) return;
  CXGameUIScene& scene = *GetGameUIScene();
  if (id == kFactoryMinerals) scene.m_iFactoryFxTick = 1;
  if (id == kFactoryRadar) scene.m_iHPBarOption = 1;
  if (--stock.iCount < 1) stock = {};
}

void CXGameUIStage::SetFactoryItemsResult() {
  for (int id = kFirstFactoryItem; id <= kFactoryRadar; ++id)
    if (IsConsumedAtStart(id) && ActiveItem(0, id) != 0) ResetFactoryItemsResult(id);
}

void CXGameUIStage::SetUseFactoryItems() {
  if (IsTutorial()) return;
  const CXGameUIParams& params = Params();
  SetFactoryItemsResult();
  if (ActiveItem(0, kFactoryMinerals) != 0) ResetFactoryItemsResult(kFactoryMinerals);
  if (IsMarchAgainstTime() || ActiveItem(0, kFactoryRevival) == 0 ||
      params.m_iGameMode == MODE_COMBAT || params.m_iGameMode == MODE_COLONY)
    m_iReviveCount = 0;
  if (params.m_iGameMode == MODE_COMBAT) return;
  for (int side = 0; side < 2; ++side)
    for (const int guard : {kFactoryShieldBreaker, kFactoryThaw})
      if (ActiveItem(side, guard) != 0)
        Params().m_XBattleFactoryItem[side][guard - kFirstFactoryItem].iState = kGuardCharges;
  for (int side = 0; side < 2; ++side)
    for (const StrikeItem& row : kStrikes)
      if (ActiveItem(side, row.item) != 0) AddStrikeItem(side, row.item);
}

void CXGameUIStage::AddStrikeItem(int side, int id) {
  const StrikeItem& row = *std::find_if(std::begin(kStrikes), std::end(kStrikes),
                                        [id](const StrikeItem& entry) { return entry.item == id; });
  CXGameUIScene& scene = *GetGameUIScene();
  CXGameUIItem* item = scene.m_pXGameUIItemManager->Add(side, row.kind, 100);
  if (item != nullptr) item->m_iCount = std::min(ActiveItem(side, id), 2);
  if (row.slot >= 0)
    scene.LoadWindowSheet(row.slot + side,
                          SheetName("shoot", side == 0 ? row.texture : row.enemyTexture),
                          SheetName("shoot", row.description));
  if (row.kind == ID_COUNTITEM_ZOMBIEBOMB) LoadZombieSkins(scene, side);
}

void CXGameUIStage::SetUseSuitsItems() {
  if (IsTutorial()) return;
  CXGameUIScene& scene = *GetGameUIScene();
  scene.SetPlayerSuitsLV();
  scene.SetEnemySuitsLV(1, 6);
  if (m_bSuitSkill != 0)
    scene.LoadWindowSheet(kSheetSuitSkill, SheetName("shoot", 9), SheetName("shoot", 9));
}

// The armours that this battle's heroes may board.
void CXGameUIStage::SetUseMechanicItems() {
  constexpr int kArmours = 3, kMechanicSlot = 4;
  bool used[kArmours] = {};
  const auto use = [&](int id) {
    if (id >= kFirstMechanic && id < kFirstMechanic + kArmours) used[id - kFirstMechanic] = true;
  };
  for (const XGameEquipPlayerSlot& hero : GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[0])
    use(hero.iItem[kMechanicSlot]);
  for (int side = 1; side < kBattleSides; ++side)
    for (const XGameVSPlayer& unit : Params().m_XGameVSPlayer[side]) use(unit.iMechanicID);
  for (int armour = 0; armour < kArmours; ++armour) {
    if (!used[armour]) continue;
    const std::string name = SheetName("mechanic", armour + 1);
    platform::log("mechanic loading, %d, %s", kFirstMechanic + armour, name.c_str());
    GetGameUIScene()->LoadWindowSheet(kSheetMechanic01 + armour, name, name);
  }
}

// The mineral booster's banner: it drops into the corner and fades.
void XBattleState::OnDrawUIFactoryFX() {
  const XPlayerControllerAction& hud = m_XPlayerControllerAction;
  if (m_iFactoryFxTick == 0 || hud.vLeft.x != 0 || hud.vRight.x != 0) return;
  const int tick = m_iFactoryFxTick;
  if (tick == 1) m_fFactoryFxY = 545;
  if (tick >= 45) {
    if (m_fFactoryFxY == 545) CXMusic::OnPlayWave(3);
    m_fFactoryFxY -= tick <= 54 ? 15.0f : 1.5f;
  }
  XRenderDESC desc;
  desc.iCurMotion = 26;
  if (tick >= 56) desc.m_iRenderMode = std::max(74 - tick, 5);
  CXRender2D::DrawSpriteSDF(GetSheet(ui_battle06), {85, m_fFactoryFxY, 0}, {0, 0, 0},
                            {1.2f, 1.2f, 1.2f}, &desc);
  const VXSPRITE* sparks = GetSheet(fx_particle23);
  if (sparks != nullptr && sparks->nSprCount > 5) {
    const VXSPRITEANI& animation = sparks->pVxAni[5];
    const float delay = 1.5f * (animation.fDelay > 0 ? animation.fDelay : 1);
    const int frame = static_cast<int>(static_cast<float>(tick) / delay);
    XRenderDESC spark;
    spark.iCurMotion = 5;
    spark.iAniCurFrame = frame;
    if (frame < animation.nFrameCount)
      CXRender2D::DrawSpriteSDF(sparks, {85, m_fFactoryFxY + 50, 0}, {0, 0, 0}, {1.1f, 1.1f, 1.1f},
                                &spark);
  }
  if (++m_iFactoryFxTick > 68) m_iFactoryFxTick = 0;
}
