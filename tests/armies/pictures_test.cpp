// A sheet that lacks a motion shows its last one instead: nobody is told.

#include "battle/objects/render_camera.h"
#include "data/file_io.h"
#include "data/object_names.h"
#include "real_battle.h"
#include "render/geometry.h"
#include "render/sprite_sheet.h"
#include "support/draws.h"

namespace {

constexpr int kChest = 631;

// Looks through boxes first, then items, and gives null if the field has no chest.
CXPlayer* FindChest(RealBattle& battle) {
  for (const int group : {kGroupBox, kGroupItem})
    for (CXObj* object : battle.manager().m_listType[group])
      if (object->m_iType == kChest) return object->AsPlayer();
  return nullptr;
}

}  // namespace

TEST(PicturesTest, AChestOfAMarchSpillsCoins) {
  constexpr int kCoin = 3;
  RealBattle battle;
  Params().m_iResetGameMode = 0;
  Params().m_iGameMode = MODE_SHARK;
  CXPlayer* chest = nullptr;
  // Each Restart is another try, up to a hundred; the assertion after the loop catches the case
  // that none brought a chest.
  for (int i = 0; i < 100 && chest == nullptr; ++i) {  // not every march has one
    battle.Restart();
    chest = FindChest(battle);
  }
  ASSERT_NE(chest, nullptr);
  // Brought to 400 beyond the own base, with a frame to settle before the camera is read for the
  // tap.
  chest->m_vTransform.x = GetLiveBase(0)->m_vTransform.x + 400;
  battle.game.steps(1);
  const PVRTVec3 at = chest->m_vTransform - GetCamera()->m_vWorld;
  const float depth = chest->m_vTransform.z;
  platform::tap(CXGeometry::PROJ_X(at.x, depth), CXGeometry::PROJ_Y(at.y, depth));
  battle.game.steps(15);
  int coins = 0;
  for (const int group : {kGroupBox, kGroupItem})
    for (const CXObj* object : battle.manager().m_listType[group])
      coins += object->m_XRenderDESC.iCurMotion == kCoin;
  EXPECT_EQ(coins, 15);
}

TEST(PicturesTest, ZombieBombsLeavePuffs) {
  constexpr int kZombieBomb = 242 - 225, kPuff = 3;
  RealBattle battle;
  GetSave<CXFileIOGame>()->m_XFactoryItemIO[kZombieBomb] = {1, 1};
  StoreSave<CXFileIOGame>();
  battle.Restart();
  battle.Put(106, 1, 2500);  // nobody wastes one
  battle.game.steps(2);
  platform::tap(568, 107);  // the only item of the row
  battle.game.steps(90);
  const VXSPRITE* sheet = nullptr;
  // The bomb's sheet is taken from a shot still listed after 90 frames. Puffs are effects that
  // share this sheet object, so without the shot there would be nothing to compare them with.
  for (const CXObj* shot : battle.manager().m_listType[kGroupPlayerShoot])
    if (shot->GetNameID() == objectName("Shoot-ID_SPRITE_ZOMBIEBOMB")) sheet = shot->m_pXSprite;
  ASSERT_NE(sheet, nullptr);
  int puffs = 0;
  for (const CXObj* fx : battle.manager().m_listType[kGroupFx])
    puffs += fx->m_pXSprite == sheet && fx->m_XRenderDESC.iCurMotion == kPuff;
  EXPECT_GT(puffs, 0);
}

// Who is too large for the first walker's cockpit sits in a part of its own.
TEST(PicturesTest, AHeroLooksOutOfHisWalker) {
  constexpr int kWalkerSlot = 4;
  RealBattle battle;
  for (const int walker : {140000, 140001, 140002}) {
    // Every hero slot gets the same walker, so each of the four types below rides it. The save is
    // stored before Restart, once per walker.
    for (auto& hero : GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes])
      hero.iItem[kWalkerSlot] = walker;
    StoreSave<CXFileIOGameEquip>();
    battle.Restart();
    for (const int type : {1, 8, 39, 52}) {
      const CXPlayer& hero = *battle.Put(type, 0, 1500);
      battle.game.steps(2);
      // The hero's own target leads to what he rides; null here means that he came on foot.
      CXPlayer* ridden = hero.m_ppTarget[ID_TARGET_BOX_VEHICLE];
      ASSERT_NE(ridden, nullptr);
      // Records only what the walker draws itself, so the hero's texture in it means that the
      // walker shows him.
      const Draws draws = Trace([&] { ridden->OnRender2D(); });
      // Exactly one draw must use the hero's texture: none would leave the cockpit empty, two
      // would show him twice. This is checked for 3 walkers with 4 heroes each.
      EXPECT_EQ(std::ranges::count(draws, hero.m_pXSprite->pBitmap->pTexture->file(),
                                   &platform::DrawRecord::texture),
                1)
          << type << " in " << walker;
    }
  }
}
