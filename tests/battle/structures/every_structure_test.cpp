#include <gtest/gtest.h>

#include <vector>

#include "app/systems.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "data/game_params.h"
#include "platform/files.h"
#include "support/running_game.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"

namespace {

constexpr int kFirst = 427, kLast = 580;
#ifdef __SANITIZE_ADDRESS__
constexpr int kFrames = 1000;  // they take ten times as long
#else
constexpr int kFrames = 10000;
#endif

bool IsBase(int id) { return id >= 528 && id <= 535; }

void PlaceStructures(int round) {
  for (int id = kFirst; id <= kLast; ++id) {
    CXBox* box = IsBase(id) ? nullptr : CXCreateObj::SetBox(id);
    if (box == nullptr) continue;
    box->m_vTransform = {300.0f + 15.0f * static_cast<float>(id - kFirst), kFloorLine - 20, 600};
    box->m_iMapValue = 2000 + id % 3 + 1000 * round;
    box->m_iRegenID = round == 0 ? id % 60 : 1000 + id;
    if (round != 0) box->SetMotion(id % 5);
  }
}

// The units of both sides, a boss among them.
void SendUnits(int frame) {
  const int number = frame / 100;
  for (int id : {1 + number % 53, 106 + number % 30, 206 + number % 5}) {
    CXPlayer* unit = CXCreateObj::SetPlayer(id);
    if (unit == nullptr) continue;
    unit->m_vTransform = {300.0f + static_cast<float>(frame * 7 % 2400), kFloorLine - 100, 600};
    unit->m_fJumpDown = 180;
    unit->SetArmor();
    if (id >= 206) unit->m_iMoveState = 12;
  }
}

void BreakOne(int frame) {
  std::vector<CXObj*> boxes;
  CXObj* unit = nullptr;
  CXObjManager* field = GetObjManager();
  for (CXObj* obj : field->m_listType[kGroupPlayer]) unit = obj;
  for (CXObj* obj : field->m_listType[kGroupBox]) {
    if (!IsBase(obj->m_iType) && !obj->IsDeactive()) boxes.push_back(obj);
  }
  if (!boxes.empty()) boxes[frame % boxes.size()]->OnSendMessage(kMessageRelease, unit);
}

void HealBases() {
  for (CXObj* base : GetGameUIScene()->m_pXBase) {
    if (CXPlayer* unit = base != nullptr ? base->AsPlayer() : nullptr)
      unit->m_fHP = unit->m_fFullHP;
  }
}

}  // namespace

// A battle in which every structure stands at once, among units of both sides.
TEST(EveryStructureTest, StandsAmongFightingUnits) {
  RunningGame game;
  if (!platform::assetExists("state_player.txt")) GTEST_SKIP() << "no assets have been built";
  ASSERT_TRUE(game.loadView());
  CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  params.m_iBattleReady = 1;
  params.m_iGameMode = MODE_STAGE;
  GetView()->SetNextViewID(3);
  game.steps(1);
  ASSERT_TRUE(game.loadView());
  game.steps(60);

  for (int frame = 0; frame < kFrames; ++frame) {
    HealBases();
    if (frame % 500 == 0) PlaceStructures(frame / 500 % 4);
    if (frame % 100 == 0) SendUnits(frame);
    if (frame % 20 == 19) BreakOne(frame);
    ASSERT_TRUE(game.runtime.step());
  }
}
