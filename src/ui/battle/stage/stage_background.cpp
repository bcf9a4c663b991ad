#include <algorithm>

#include "app/system_basic.h"
#include "battle/objects/back_gnd.h"
#include "battle/objects/create_obj.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "data/game_params.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"

namespace {

constexpr int kTiles = 6;
constexpr int kSkyGroup = 13;

// The rows of tiles behind the battle, by kind of background.
struct Backdrop {
  float farY, farZ, nearY;
  int farOdd;      // sheet of the odd far tiles; the even ones are 584
  int nearOdd;     // the same for the near row and 585
  float farWidth;  // 0: the tile's own
  bool front;      // a third row lies between
};
constexpr Backdrop kBackdrops[14] = {
    {1728, 750, 1728, 586, 585, 1023, false}, {1890, 800, 1728, 586, 585, 1023, false},
    {1728, 750, 1728, 584, 585, 0, false},    {1728, 750, 1728, 584, 585, 0, false},
    {1701, 750, 1728, 586, 585, 1022, false}, {1674, 650, 1728, 584, 587, 0, true},
    {1728, 650, 1728, 584, 587, 0, true},     {1674, 650, 1728, 584, 587, 0, true},
    {1728, 700, 1701, 586, 587, 0, true},     {1620, 650, 1674, 584, 587, 0, true},
    {1674, 650, 1674, 584, 587, 0, true},     {1701, 650, 1674, 584, 587, 0, true},
    {1728, 750, 1728, 584, 585, 0, false},    {1728, 750, 1728, 584, 585, 0, false},
};

// Looks of the shark's props.
struct PropLook {
  float scale, depth;
};
constexpr PropLook kSharkProps[3] = {{1.4f, -20}, {1.3f, -20}, {1.3f, -10}};

struct TilePlace {
  int id;
  int group;
  float y, z;
  float width = 0;
  int motion = 0;
  int flip = 0;
};

void CreateTile(int index, const TilePlace& place) {
  CXObj* made = CXCreateObj::SetGroup(place.id, place.group);
  auto* tile = dynamic_cast<CXBackGnd*>(made);
  if (tile == nullptr) return;
  tile->m_iBackGndIndex = index;
  tile->m_iBackGndMotion = place.motion;
  tile->m_vScale = {1, 1, 1};
  tile->m_XRenderDESC.m_iFlip = place.flip;
  tile->SetSpriteBackGnd();
  tile->SetCollideBox();
  const float width = place.width != 0 ? place.width : tile->m_vCollide.x;
  tile->m_vTransform = {static_cast<float>(index) * width, place.y, place.z};
}

// A prop of a mission: 428 or 430, with the sheet that the battle has loaded for it.
CXPlayer* CreateProp(int id, const PVRTVec3& pos, float scale, int motion) {
  VXSPRITE* sheet = GetBattleState()->GetBattleSheet(id);
  CXPlayer* prop = sheet != nullptr ? CXCreateObj::SetPlayer(id) : nullptr;
  if (prop == nullptr) return nullptr;
  prop->Create2D(sheet);
  prop->m_vScale = {scale, scale, scale};
  prop->SetMotion(motion);
  prop->SetAttack();
  prop->SetCollide();
  prop->m_vTransform = pos;
  return prop;
}

// The ground that a sunken prop stands in.
void CreatePit(float x) {
  auto* pit = dynamic_cast<CXBackGnd*>(CXCreateObj::SetGroup(590, kSkyGroup));
  if (pit == nullptr) return;
  pit->m_vTransform = {x, kFloorLine, 480};
  pit->m_vScale = {1, 1, 1};
  pit->SetCollideBox();
  pit->m_XRenderDESC.m_iRenderMode = 11;
}

void CreateSunkenProp(float x) {
  if (CreateProp(430, {x, 1678, 600}, 1, 0) != nullptr) CreatePit(x);
}

float PropWidth(int id) {
  const VXSPRITE* sheet = GetBattleState()->GetBattleSheet(id);
  PVRTVec4 box{0, 0, 0, 0};
  CXRender2D::GetCollideBox(sheet, 0, 0, {1, 1, 1}, box);
  return box.z;
}

void CreateBlocks(float own, float enemy) {
  const auto block = [](float x, int motion) {
    CreateProp(428, {x, kFloorLine, 580}, 1.4f, motion);
  };
  const float middle = (own + enemy) / 2;
  switch (Params().m_iMissionParams[0]) {
    case 1:
      block(own + 400, 0);
      block(enemy - 400, 0);
      block(middle, 3);
      break;
    case 2:
      block(own + 400, 0);
      block(middle - 160, 3);
      break;
    case 3:
      block(enemy - 400, 0);
      block(middle + 160, 3);
      break;
    case 4: block(middle, 0); break;
    default:
      block(own + 400, 0);
      block(enemy - 400, 0);
      break;
  }
}

void CreateSharkProps(float own) {
  const int kind = Params().m_iMissionParams[1];
  if (kind != MISSION_FIRES && kind != MISSION_CLOUDS) return;
  const float width = PropWidth(kind == MISSION_FIRES ? 428 : 430);
  for (int i = 0; i < 10; ++i) {
    float step = width + static_cast<float>(RandomBelow(1000));
    if (kind == MISSION_FIRES) step = std::max(step, 1.3f * width);
    const float x = own + 1200 + static_cast<float>(i) * step;
    const PropLook& look = kSharkProps[i % 3];
    if (kind == MISSION_FIRES)
      CreateProp(428, {x, kFloorLine, 600 + look.depth}, look.scale, 0);
    else
      CreateSunkenProp(x);
  }
}

}  // namespace

void CXGameUIStage::OnCreateBackGnd() {
  const int kind = std::clamp(m_iBackGndStageID, 0, 13);
  const Backdrop& rows = kBackdrops[kind];
  for (int i = 0; i < kTiles; ++i) {
    const bool odd = i % 2 == 1;
    CreateTile(i,
               {odd ? rows.farOdd : 584, kGroupBackGnd, rows.farY - 54, rows.farZ, rows.farWidth});
    const int near = odd ? rows.nearOdd : 585;
    CreateTile(i, {near, kGroupBackGnd, rows.nearY, 600, 0, 0, kind == 7 && near == 587});
    if (rows.front)
      CreateTile(i, {588, kSkyGroup, kFloorLine, 480, 0, kind == 10 || kind == 11 ? i % 2 : 0});
  }
  CreateMissionProps();
}

void CXGameUIStage::CreateMissionProps() {
  const CXGameUIParams& params = Params();
  const XBattleState& scene = *GetBattleState();
  if (scene.m_pXBase[0] == nullptr) return;
  const float own = scene.m_pXBase[0]->m_vTransform.x;
  if (params.m_iGameMode == MODE_SHARK) {
    CreateSharkProps(own);
    GetBattleState()->SetGameModeObjectShark();
    return;
  }
  if (params.m_iGameMode != MODE_STAGE && params.m_iGameMode != MODE_COLONY) return;
  if (scene.m_pXBase[1] == nullptr) return;
  const float enemy = scene.m_pXBase[1]->m_vTransform.x;
  if (params.m_iStageKind == MISSION_FIRES) CreateBlocks(own, enemy);
  if (params.m_iStageKind != MISSION_CLOUDS) return;
  const float width = PropWidth(430);
  for (int i = 0; i < 2; ++i) {
    CreateSunkenProp(own + 100 + static_cast<float>(i) * width);
    CreateSunkenProp(enemy - 100 - static_cast<float>(i) * width);
  }
}

void CXGameUIStage::DrawStageTutorialTitle() {
  if (Params().m_iGameMode != MODE_STAGE || m_bTutorialTitle == 0 || IsGameStageEnd() != 0) return;
  DrawStageTutorialRect({568, 180, 0}, 100);
  CXRender2D::DrawString(ID_FONT_REGULAR, GameText(kTextOrders, 24), {568, 180}, 50, {1, 1, 1},
                         TextHAlignment::center, TextVAlignment::center);
}

void CXGameUIStage::DrawStageTutorialRect(const PVRTVec3& centre, float height) {
  const float top = centre.y - height / 2;
  CXRender2D::DrawRect(0, top, 1136, height, {0, 0, 0, 0.5f});
  CXRender2D::DrawLine(0, top, 1136, top, {1, 1, 1, 1});
  CXRender2D::DrawLine(0, top + height, 1136, top + height, {1, 1, 1, 1});
}
