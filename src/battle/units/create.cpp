#include <array>
#include <iterator>

#include "battle/objects/create_obj.h"
#include "battle/units/children.h"
#include "data/sheet_ids.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kChildren = 82;

enum FxMark {
  kUnitSize = 1,      // as large as the unit, times the row's scale
  kParticleSize = 2,  // the same with its body type
  kLoops = 4,
  kLinked = 8,
  kUpright = 16,  // never mirrored with its master
  kAdditive = 32,
  kNoTurn = 64,
  kStill = 128,
  kOwnSize = 256,  // the size that the factory gives
  kFacing = 512,   // turned like the unit
};

// Effects that are only placed and linked. Heights count upward in bodies of the unit.
struct PlainFx {
  int id;
  int sheet, motion;  // -1: the factory's
  float height, depth;
  PVRTVec3 scale;
  int marks;
  PVRTVec3 link;  // x: height in bodies, y: and in units, z: depth
  const char* name = "";
  int life = 0;  // ticks
  int type = kPlainEffect;
};
constexpr PVRTVec3 kOne{1, 1, 1};
constexpr PlainFx kPlain[] = {
    {13, -1, 0, 1, -0.15f, kOne, kOwnSize | kLinked, {1, 0, -0.1f}, "", 30, 611},
    {14, -1, 0, 0.5f, -0.15f, kOne, kUnitSize, {}, "", 0, 612},
    {15, fx_particle10, 0, 0, 0.1f, {0.7f, 0.7f, 1}, kAdditive, {}},
    {kChildImpact, fx_particle10, 1, 0.5f, -0.15f, {0.5f, 0.5f, 1}, 0, {}},
    {kChildPlainFx, -1, -1, 0, -0.15f, kOne, 0, {}},
    {21,
     611,
     0,
     0,
     -0.15f,
     kOne,
     kUnitSize | kLoops | kLinked,
     {0, 0, 0.101f},
     "Fx-ID_CREATE_FX_PARTICLE14"},
    {kChildJumpDust, fx_particle16, 12, 0, -0.15f, kOne, kParticleSize | kFacing, {}},
    {kChildTakeSpark, fx_particle16, 13, 0, -0.15f, kOne, kUnitSize | kFacing, {}},
    {kChildSlideDust, fx_particle16, 14, 0, -0.15f, kOne, kUnitSize | kFacing, {}},
    {kChildBlast, fx_particle16, 15, 0, -0.15f, kOne, kUnitSize | kFacing, {}},
    {kChildFlame, fx_particle16, 16, 0, -0.15f, kOne, kUnitSize | kFacing, {}},
    {39,
     617,
     0,
     0,
     0,
     {0.7f, 0.7f, 0.7f},
     kUnitSize | kFacing | kLinked | kUpright,
     {1, 20, -0.05f}},
    {41, fx_particle24, 0, 0, 0, kOne, kUnitSize | kFacing, {}},
    {kChildPrompt, ui_battle11, 10, 0, 0, {0.8f, 0.8f, 1}, kLoops | kLinked, {2, 0, -0.5f}},
    {kChildPointer, ui_battle12, 1, 0, 0, kOne, kOwnSize | kLoops | kLinked, {1.5f, 0, -0.5f}},
    {kChildBossMark,
     ui_battle14,
     0,
     0,
     0,
     {0.7f, 0.7f, 0.7f},
     kLoops | kLinked | kUpright,
     {1, 20, -5}},
    {kChildMissileTarget,
     shoot02,
     3,
     0,
     0,
     {3.5f, 3.5f, 3},
     kLinked | kUpright,
     {0.5f, 0, -5},
     "FX-UI_SHOOT02_BAT"},
    {kChildLeaderMark,
     fx_particle18,
     5,
     0,
     -0.15f,
     kOne,
     kLoops | kLinked,
     {1, 50, 0},
     "ID_CREATE_UI_PLAYER_LEADER"},
    {69,
     615,
     5,
     0,
     -0.15f,
     {0.5f, 0.5f, 0.5f},
     kLoops | kLinked,
     {1, 35, 0},
     "ID_CREATE_UI_NPC_LEADER"},
    {70,
     747,
     2,
     0,
     0,
     {1.2f, 1.2f, 1.2f},
     kLoops | kLinked | kNoTurn | kStill,
     {0.5f, 0, -0.1f},
     "ID_CREATE_UI_SHOOT_DIRECT"},
    {78,
     -1,
     0,
     0,
     -0.15f,
     kOne,
     kUnitSize | kLoops | kLinked | kUpright,
     {1, 50, 0.15f},
     "Fx-ID_CREATE_FX_BOMB_COUNT"},
    {79,
     -1,
     0,
     0,
     -0.15f,
     kOne,
     kUnitSize | kLinked | kUpright,
     {1, 0, -0.15f},
     "Fx-ID_CREATE_FX_FONT_DEAD"},
    {kChildHeadShot,
     -1,
     0,
     0,
     -0.15f,
     kOne,
     kUnitSize | kLoops,
     {},
     "Fx-ID_CREATE_FX_FONT_HEAD_SHOT",
     20},
    {81,
     -1,
     0,
     0,
     0,
     kOne,
     kOwnSize | kLinked | kUpright,
     {1, 50, -0.15f},
     "Fx-ID_CREATE_FX_FONT_TESTLV"},
};

// Some marks are for some units only.
bool IsPlainWanted(const CXPlayer& unit, int id) {
  switch (id) {
    case kChildLeaderMark: return unit.m_bControl != 0;
    case 69: return unit.m_bControl == 0;
    case 79:  // a normal death of an enemy
      return !IsFieldCrowded() && unit.m_iGroup == kGroupEnemy && IsOddTick(unit) &&
             unit.m_fHP == 0 && !unit.IsStageBoss() && unit.m_iDarkenTick == 0;
    case kChildHeadShot: return unit.m_iGroup == kGroupEnemy;
    case 81: return !unit.IsStageBoss();
    default: return true;
  }
}

CXPlayer* CreatePlain(CXPlayer& unit, const PlainFx& row) {
  if (!IsPlainWanted(unit, row.id)) return nullptr;
  const float body = unit.m_vCollide.y;
  CXFx* fx = MakeChildFx(unit, row.sheet, row.motion, {0, -row.height * body, row.depth}, row.type);
  if (fx == nullptr) return nullptr;
  if ((row.marks & kParticleSize) != 0)
    fx->m_vScale = ParticleScale(unit) * row.scale;
  else if ((row.marks & kUnitSize) != 0)
    fx->m_vScale = unit.m_vScale * row.scale;
  else if ((row.marks & kOwnSize) == 0)
    fx->m_vScale = row.scale;
  if ((row.marks & kFacing) != 0) FaceLike(*fx, unit);
  if ((row.marks & kLoops) != 0) RunOn(*fx);
  if ((row.marks & kLinked) != 0)
    FollowMaster(*fx, &unit, {0, -row.link.x * body - row.link.y, row.link.z});
  if ((row.marks & kUpright) != 0) fx->m_vLinkFlip = {0, 1, 1};
  if ((row.marks & kNoTurn) != 0) fx->m_bLinkNoTurn = 1;
  if ((row.marks & kStill) != 0) fx->m_bAnimation = 0;
  if ((row.marks & kAdditive) != 0) {
    fx->m_XRenderDESC.m_iRenderMode = 3;
    fx->SetDeleteAlpha(3);
  }
  if (row.life != 0) fx->m_iDeleteTick = row.life;
  if (row.name[0] != '\0') fx->SetName(row.name);
  if (row.id == kChildMissileTarget) fx->m_bHoldLastFrame = 1;
  if (row.id == 79) fx->m_bReleaseUnits = 1;
  if (row.id == kChildHeadShot) fx->m_vDelta.y = -10;
  return fx;
}

struct MakerRow {
  int id;
  ChildMaker maker;
  int looks = 1;  // it serves as many ids
};
constexpr MakerRow kMakers[] = {
    {kChildShadow, CreateShadow},
    {kChildTrail, CreateTrail},
    {kChildNumber, CreateNumber},
    {kChildStrongNumber, CreateStrongNumber},
    {kChildCriticalLabel, CreateCriticalLabel},
    {kChildHighestLabel, CreateLabel, 3},
    {kChildHighCriticalLabel, CreateCriticalLabel},
    {kChildSpark, CreateSpark},
    {kChildStun, CreateStun},
    {kChildCrust, CreateStunCrust},
    {kChildRoller, CreateRoller},
    {kChildSpray, CreateSpray, 3},
    {kChildBurst, CreateBurst},
    {kChildSplash, CreateSplash, 2},
    {kChildHitMark, CreateHitMark, 3},
    {kChildDrop, CreateDrop},
    {kChildTeleport, CreateTeleport},
    {kChildBrokenPart, CreateBrokenPart},
    {kChildGuard, CreateGuard},
    {kChildGuardCrush, CreateGuardCrush},
    {kChildCarriedObject, DropCarriedObject},
    {kChildCoin, CreateCoin, 3},
    {kChildCoins, CreateCoins, 6},
    {kChildArrow, CreateArrow},
    {kChildHPBar, CreateBanner},
    {kChildBossBar, ShowBossBar},
    {kChildCarriedBar, ShowCarriedBar, 2},
    {kChildPowerLog, LogAttackPower},
    {kChildEquipment, CreateEquipment},
    {kChildVehicle, BoardVehicle},
    {kChildSkillUse, SetSkillUse, 2},
    {kChildRider, LeaveVehicle},
    {kChildCompanions, CreateCompanions},
};

struct Child {
  ChildMaker maker = nullptr;
  const PlainFx* plain = nullptr;
};

std::array<Child, kChildren> MakeTable() {
  std::array<Child, kChildren> table{};
  for (const MakerRow& row : kMakers)
    for (int look = 0; look < row.looks; ++look) table[row.id + look].maker = row.maker;
  for (const PlainFx& row : kPlain) table[row.id].plain = &row;
  return table;
}

}  // namespace

CXPlayer* CXPlayer::OnCreateID(int id, XAttackDamage* record) {
  static const std::array<Child, kChildren> table = MakeTable();
  if (id < 0 || id >= kChildren) return nullptr;
  if (table[id].plain != nullptr) return CreatePlain(*this, *table[id].plain);
  return table[id].maker != nullptr ? table[id].maker({*this, id, record}) : nullptr;
}

CXFx* MakeChildFx(const CXPlayer& unit, int sheet, int motion, const PVRTVec3& offset, int type) {
  CXFx* fx = CXCreateObj::SetFx(type);
  if (fx == nullptr) return nullptr;
  if (sheet >= 0) fx->Create2D(sheet);
  if (motion >= 0) fx->SetMotion(motion);
  fx->m_vTransform = unit.m_vTransform + offset;
  return fx;
}

void FollowMaster(CXFx& fx, CXPlayer* master, const PVRTVec3& offset) {
  fx.m_ppTarget[ID_TARGET_LINK] = master;
  fx.m_vLinkOffset = offset;
}

void RunOn(CXFx& fx) {
  fx.m_bHoldLastFrame = 0;
  fx.m_bDeleteAnimationEnd = 0;
}
