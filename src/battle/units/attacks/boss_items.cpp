// The boss of a mission stage uses the power-up item that the mission gives it.

#include "app/music.h"
#include "app/surface.h"
#include "battle/random.h"
#include "battle/structures/shot_make.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kBoxes = 6;

// A strike waits firstDelay plus a random part below delays, so 15 and 30 give 15 to 44 ticks and
// the strikes of one item do not land together. Null texts are not logged.
struct Item {
  int id;
  SceneSheet sheet;
  int sound;
  const char* log;
  const char* strikeLog;
  const char* name;
  int strikes;
  float AP, HP;
  int landEffect;
  int firstDelay, delays;
};
// The rows stand in the same order as the functions in UseItem's table, which are picked by row
// number; a new row needs its function in the same place.
constexpr Item kItems[] = {
    {kFactoryMeteor, kSheetMeteorEnemy, 18, "e메테오 아이템 사용.", "eCXItem::ID_TYPE_METEOR, %.2f",
     "eShoot-ID_SPRITE_METEOR", 10, 1000, 100, 1, 1, 50},
    {kFactoryLightning, kSheetLightningEnemy, 19, "e라이트닝 아이템 사용.",
     "eCXItem::ID_TYPE_LIGHTNING, %.2f", "eShoot-ID_SPRITE_LIGHTNING", 10, 20, 10, 0, 15, 30},
    {kFactoryZombieBomb, kSheetZombieBombEnemy, 66, nullptr, nullptr, "eShoot-ID_SPRITE_ZOMBIEBOMB",
     4, 200, 1000, 0, 1, 50},
};

// Ranges from 540 to 659.
float Depth() { return static_cast<float>(600 + RandomBelow(120) - 60); }

// Sets what all items share; the callers then change what their item needs, and must allow for
// null when no shot could be made.
CXShoot* AddStrike(const Item& item, VXSPRITE* sheet, const PVRTVec3& place) {
  CXShoot* shot = CXCreateObj::SetShoot(kEnemyShot);
  if (shot == nullptr) return nullptr;
  shot->Create2D(sheet);
  shot->SetMotion(0);
  shot->m_vScale = {1, 1, 1};
  shot->m_vTransform = place;
  shot->m_fAP = item.AP;
  shot->m_fHP = item.HP;
  shot->SetName(item.name);
  shot->m_iLandEffect = item.landEffect;
  DressItemStrike(*shot, item.firstDelay + RandomBelow(item.delays));
  if (item.strikeLog != nullptr) platform::log(item.strikeLog, shot->m_vScale.x);
  return shot;
}

void FallMeteor(const CXPlayer& boss, const Item& item, VXSPRITE* sheet) {
  // Falls between 549 to the left of the boss and 450 to the right, from a height between 551 and
  // 700.
  const float x = boss.m_vTransform.x + 450 - RandomBelow(1000);
  const float y = 700.0f - RandomBelow(150);
  CXShoot* meteor = AddStrike(item, sheet, {x, y, Depth()});
  if (meteor == nullptr) return;
  // The speed goes where Delay also keeps that of a waiting shot, since the meteor starts after a
  // wait.
  meteor->m_vAppearDelta = {-20, 35, 0};
  meteor->m_bRotateDelta = 1;
  meteor->m_bCollideBox = meteor->m_bBoxCollideShot = 0;
  meteor->m_vCollide = {0, 0, 0};
}

void StrikeLightning(const CXPlayer& boss, const Item& item, VXSPRITE* sheet) {
  // Between 1200 and 1 to the left of the boss, whichever way it faces.
  const float x = boss.m_vTransform.x + RandomBelow(1200) - 1200;
  CXShoot* lightning = AddStrike(item, sheet, {x, boss.m_vTransform.y, Depth()});
  if (lightning != nullptr) lightning->m_iHoldLastFrame = lightning->m_iEndAtLastFrame = 1;
}

void DropZombieBomb(const CXPlayer& boss, const Item& item, VXSPRITE* sheet) {
  // Between 99 to the left and 100 to the right of the boss.
  const float x = boss.m_vTransform.x - (RandomBelow(200) - 100);
  CXShoot* bomb = AddStrike(item, sheet, {x, kFloorLine, Depth()});
  if (bomb == nullptr) return;
  bomb->m_vScale = {2.6f, 2.6f, 2.6f};
  bomb->m_fAPRate = 0.01f;
  bomb->m_iFractionGroup = kBoxes;
  // A thousandth of the health in the table, here 1.
  bomb->m_fHitLoss = item.HP * 0.001f;
  bomb->m_vCollide = {0, 0, 0};
  bomb->m_XRenderDESC.m_iFlip = 1;
}

void UseItem(const CXPlayer& boss) {
  constexpr void (*kStrike[])(const CXPlayer&, const Item&, VXSPRITE*) = {
      FallMeteor, StrikeLightning, DropZombieBomb};
  const XBattleState* scene = GetBattleState();
  if (scene == nullptr) return;
  for (const Item& item : kItems) {
    VXSPRITE* sheet = scene->m_pXWindowSprite[item.sheet];
    // Only the row that the mission names is used, and only if its sheet is loaded.
    if (item.id != CXGameUIParams::GetInstPtr()->m_iMissionParams[3] || sheet == nullptr) continue;
    if (item.log != nullptr) platform::log("%s", item.log);
    CXMusic::OnPlayWave(item.sound);
    for (int i = 0; i < item.strikes; ++i) kStrike[&item - kItems](boss, item, sheet);
  }
}

}  // namespace

void CXPlayer::SetBossAttackFactory() {
  constexpr int kPause = 3600;
  if (m_iEnemyHeroID == 0) return;
  // True on a single tick of each attack, so the chance is taken once per attack and not on every
  // tick.
  const bool begins =
      m_XRenderDESC.iCurMotion == 6 && m_XRenderDESC.iAniCurFrame == 0 && m_iFrameTick == 0;
  // Needs a use left, no wait running and health at 70 percent or less: with 1000 in full, 700
  // still counts. The random test stands last, so it is made only when the rest holds.
  if (begins && m_iBossAttackFactory > 0 && m_iBossItemTick == 0 && m_fHP <= m_fFullHP * 0.7f &&
      !CXSurface::IsRandom(100, 70)) {
    UseItem(*this);
    m_iBossItemTick = 1;
    --m_iBossAttackFactory;
  }
  // The wait set to 1 above already advances in the same call. It returns to 0 once it passes
  // 3600, and 0 is what allows the next item.
  if (m_iBossItemTick != 0 && ++m_iBossItemTick > kPause) m_iBossItemTick = 0;
}
