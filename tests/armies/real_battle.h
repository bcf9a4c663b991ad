#pragma once

#include <gtest/gtest.h>

#include <utility>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/player.h"
#include "battle/units/unit_place.h"
#include "data/game_params.h"
#include "data/play_type.h"
#include "platform/clock.h"
#include "platform/input.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/lineup.h"
#include "ui/battle/scene.h"
#include "ui/battle/sides.h"

// Frames of a long fight: all of them in a program without sanitizers, which is several times
// faster.
#ifdef __SANITIZE_ADDRESS__
constexpr int LongFight(int frames) { return frames / 5; }
#else
constexpr int LongFight(int frames) { return frames; }
#endif

// The first battle of a new player, or one against other players' bases (`teams` on each side),
// from a fixed seed, with the sample assets, at the moment from which both sides may move. A small
// picture: most of a frame's time goes into painting it.
class RealBattle {
 public:
  explicit RealBattle(int teams = 0) : game(NoPicture()) {
    platform::seedRandom(1);
    EXPECT_TRUE(game.startStage());
    if (teams != 0) {
      CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
      params.m_iBattleReady = 1;
      params.m_iResetGameMode = 0;
      params.m_iGameMode = MODE_VS;
      params.m_iBattleTeamMode = teams;
      params.m_XGameVSBase[1][0].iShipIndex = 1;  // a battle ship
      GetView()->SetNextViewID(3);
      game.steps(1);
      EXPECT_TRUE(game.loadView());
    }
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    EXPECT_FALSE(IsFightOnHold());
  }

  // Starts the same kind of battle anew, so that it knows what the saves hold now.
  void Restart() {
    Params().m_iBattleReady = 1;
    GetView()->SetNextViewID(3);
    game.steps(1);
    ASSERT_TRUE(game.loadView());
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) game.steps(1);
    StopProduction();
    KeepBases();
  }

  CXObjManager& manager() { return *GetObjManager(); }
  CXGameUIScene& scene() { return *GetGameUIScene(); }

  void StopEnemy() {
    scene().m_vecEnemyUnits.clear();
    scene().m_vecEnemyButtons.clear();
  }
  // From now on only the test makes units, and no base falls.
  void StopProduction() {
    scene().ReleaseBattleUnits();
    scene().m_vecEnemyButtons.clear();
  }
  void KeepBases() {
    for (CXObj* object : manager().m_listType[kGroupBox]) {
      CXBox* box = object->AsBox();
      if (box && box->m_iBoxType == ID_TYPE_BOX_BATTLESHIP) box->m_fHP = box->m_fFullHP = 1e6f;
    }
  }

  // A unit of a side, as its base sends it.
  CXPlayer* Put(int type, int side, float x) {
    LoadSheet(type, side);
    scene().OnLoadWeapons();  // the sheets of what it shoots
    CXObj* made = CXCreateObj::SetGroup(type, side == 0 ? kGroupPlayer : kGroupEnemy);
    CXPlayer* unit = made ? made->AsPlayer() : nullptr;
    if (!unit) return nullptr;
    unit->SetMotion(1);
    unit->m_iSideIndex = side;
    unit->m_iUnitFamily = std::max(GetUnitPlace(type).iFamily, 0);
    if (side != 0 && type <= kLastHero) unit->m_iEnemyHeroID = type;
    unit->m_vTransform = {x, 1728, 570};
    unit->m_fJumpDown = unit->m_bFly == 1 ? 0 : 180;
    if (unit->m_bFly == 1) unit->m_vTransform.y -= unit->m_fFlyHeight;
    unit->m_ppTarget[ID_TARGET_TARGET] = GetLiveBase(1 - side);
    return unit;
  }

  void ClearUnits() {
    for (const int group : {kGroupPlayer, kGroupEnemy})
      for (CXObj* unit : manager().m_listType[group]) unit->OnSendMessage(kMessageRelease, nullptr);
    game.steps(2);
  }

  RunningGame game;

 private:
  void LoadSheet(int type, int side) {
    if (GetUnitPlace(type).iFamily != kFamilyNone) {
      CXGameUIPlayType::GetInstPtr()->CreateBattlePlayer(side, type, 0);
      return;
    }
    if (CXGameUIPlayType::GetInstPtr()->m_vecBattlePlayer[1].Find(type)) return;
    XLineup lineup;
    lineup.XEntry[0].iID = type;
    const XLineup* before = std::exchange(scene().m_pLineup, &lineup);
    scene().OnLoadSpriteEnemies(0);
    scene().m_pLineup = before;
  }
};
