// The first frame of a side's base: its look, its strength, its guns and field buttons, and the
// partner bases of team battles.

#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/structures/ui_button.h"
#include "battle/units/child_ids.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/stage/stage.h"
#include "ui/modes/missions.h"

namespace {

struct Range {
  float fFrom, fTo;
};

// A plain base or one of the two battle-ship models.
struct Ship {
  int iSheet;
  float fSpeed, fScale;
  float fAdvance[5];   // share of the field that it may go ahead, by the chosen distance
  float fWaveAdvance;  // the same in the wave and the zombie mode
  float fZombiesAdvance;
  Range vWeapons[4];
  int iPrice1, iPrice2;
  float fGun1Charge, fGun2Charge, fOrderCharge;
  int iParts;
  PVRTVec2 vParts[4];
};

constexpr Range kPlainWeapons[4] = {{0, 300}, {0, 600}, {0, 440}, {460, 1100}};

const Ship kShips[3] = {
    // clang-format off
    {0, 5, 1.5f, {0.255f, 0.23375f, 0.2125f, 0.17f, 0.1275f}, 0.1275f, 0.255f,
     {kPlainWeapons[0], kPlainWeapons[1], kPlainWeapons[2], kPlainWeapons[3]}, 300, 700,
     600, 1500, 1500, 2, {{644, 590}, {623, 649}}},
    {534, 5, 1.0f, {0.3f, 0.275f, 0.25f, 0.2f, 0.15f}, 0.15f, 0.3f,
     {kPlainWeapons[0], kPlainWeapons[1], kPlainWeapons[2], kPlainWeapons[3]}, 800, 2000,
     1200, 2200, 1000, 4, {{1698, 82}, {1697, 214}, {1852, 233}, {1828, 90}}},
    {535, 6, 1.1f, {0.4f, 0.375f, 0.35f, 0.3f, 0.25f}, 0.25f, 0.4f,
     {{0, 500}, {0, 900}, {0, 600}, {700, 1400}}, 1500, 5000,
     1300, 3000, 1200, 4, {{1790, 55}, {1791, 203}, {1384, 696}, {1693, 689}}},
    // clang-format on
};

const Ship& GetShip(const CXBox& base) {
  return kShips[IsShipModel(base.m_iShipModel) ? base.m_iShipModel - 536 : 0];
}

bool IsOneOf(int value, std::initializer_list<int> values) {
  return std::find(values.begin(), values.end(), value) != values.end();
}

// What the battle allows a base.
struct Rules {
  explicit Rules(const CXBox& base);

  int iMode, iKind, iLevel, iTeams;
  bool bGun1 = true, bGun2 = true, bPartners = true, bShipLook = true;
  bool bShiftButtons, bZombiePartner;
};

Rules::Rules(const CXBox& base) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  iMode = params.m_iGameMode;
  iKind = params.m_iStageKind;
  iLevel = GetPlayedStage();
  iTeams = params.m_iBattleTeamMode;
  if (iMode == MODE_STAGE) {
    bGun1 = iLevel != 0;
    bGun2 = iLevel > 2;
  } else if (iMode == MODE_SHARK) {
    bGun1 = iLevel >= 3;
    bGun2 = iLevel >= 6;
  }
  const bool campaign = iMode == MODE_STAGE || iMode == MODE_COLONY;
  const bool mission = MayHaveExtraTeams(iKind);
  bShiftButtons = IsOneOf(iMode, {MODE_WAVE, MODE_ZOMBIES}) ||
                  (campaign && IsOneOf(iKind, {MISSION_TIME, MISSION_BOSSES, MISSION_MARCH}));
  bZombiePartner = iMode == MODE_ZOMBIES && params.m_iZombiesModeType != 0;
  if (campaign && mission) bPartners = base.m_iBaseIndex != 0;
  if (iMode == MODE_STAGE && mission) bShipLook = base.m_iBaseIndex % 2 == 0;
}

// The second and third enemy bases of a mission look alike.
void SetMissionLook(const CXBox& base, const Rules& rules) {
  const int side = base.m_iBaseIndex;
  if (rules.bShipLook || (side != 3 && side != 5)) return;
  CXGameUIParams::GetInstPtr()->m_XGameVSBase[side][0].iShipIndex = 3;
  GetGameUIStage()->SetShip(side, 3);
}

// Those of the base that this one replaces.
void RemoveButtons(const CXBox& base) {
  for (CXObj* obj : base.m_pXObjManager->m_listType[kGroupButton]) {
    auto* button = dynamic_cast<CXUIButton*>(obj);
    if (button == nullptr || button->m_iGroupBase != base.m_iBaseIndex) continue;
    button->m_bEnable = 0;
    button->OnSendMessage(kMessageRelease, nullptr);
  }
}

void StartMarch(CXBox& base) {
  base.SetTargetBase();
  CXRenderCamera* camera = base.m_pXCamera;
  if (camera == nullptr) return;
  for (CXPlayer* anchor : camera->m_pMainCamera) {
    if (anchor != nullptr && anchor != &base) anchor->m_vTransform = base.m_vTransform;
  }
  camera->SetTarget(camera->m_pMainCamera[kCameraMap]);
  const float x = base.m_vTransform.x;
  camera->m_fAreaLeft = x - 1000;
  camera->m_fAreaRight = x + 1000;
  // A base that is built again is in the picture already.
  if (GetBattleState()->m_iBattleTick <= kMarchStartTicks) camera->m_vWorld.x = x + 600;
  platform::log("XGames->m_pXCamera->m_vWorld.x, %.2f", camera->m_vWorld.x);
}

float GetAdvanceShare(const Ship& ship, int mode) {
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  int column = 0;
  if (mode == MODE_VS) column = options.m_iVSAreaStep;
  if (mode == MODE_COMBAT) column = options.m_iCombatRewardStep;
  return ship.fAdvance[std::clamp(column, 0, 4)];
}

void SetShipModel(CXBox& base, const Ship& ship) {
  base.Create2D(GetBattleState()->SetLoadSpriteBattleShip(ship.iSheet));
  base.SetMotion(1);
  base.m_bFly = 1;
  base.m_fFlyHeight = 75.6f;
  base.m_vScale = PVRTVec3(ship.fScale);
  base.m_vCollide = PVRTVec3(516, 246, 300) * ship.fScale;
  if (base.m_iShipModel != 538) return;
  base.CreateAttackType();
  base.SetAttackType(0, 3);
  base.CreateDefenseType();
  base.SetDefenseType(0, 0.3f);
}

void SetLook(CXBox& base, int type, const Rules& rules) {
  if (type == 1 || type == 2) base.m_iShipModel = 536 + type;
  const Ship& ship = GetShip(base);
  if (IsShipModel(base.m_iShipModel)) SetShipModel(base, ship);
  if (IsShipModel(base.m_iShipModel) || IsPlayerBase(base.m_iType)) {
    constexpr float kPlainSpeeds[] = {4, 5, 7};  // of objects 531 to 533
    base.m_fMoveSpeed = base.m_iType >= 531 ? kPlainSpeeds[base.m_iType - 531] : ship.fSpeed;
  }
  const XBattleState& scene = *GetBattleState();
  const float length = scene.m_fStageAreaRight - scene.m_fStageAreaLeft;
  base.m_fAdvanceRange = length > 0 ? length * GetAdvanceShare(ship, rules.iMode) : 500;

  if (base.m_iBaseIndex != 0 && rules.iTeams == 0) return;
  constexpr Range kEnemyLarge[4] = {{0, 400}, {0, 800}, {0, 450}, {550, 1200}};
  const Range* weapons =
      base.m_iShipModel == 538 && base.m_iBaseIndex != 0 ? kEnemyLarge : ship.vWeapons;
  for (int i = 0; i < 4; ++i) {
    base.m_XBattleShipWeapon[i].vRange = {weapons[i].fFrom, weapons[i].fTo};
  }
  base.m_iGunPrice1 = ship.iPrice1;
  base.m_iGunPrice2 = ship.iPrice2;
}

void SetStrength(CXBox& base, const XBaseStrength& strength) {
  const int type = GetShipType(base);
  base.m_fLV = GetPartLevel(base, kPartLife);
  base.m_fHP = strength.fHP * (1 + base.m_fLV);
  base.SetAttackBoxBase(strength.fAP, strength.fAPRate);
  CXGameUIPlayer::SetBattleShipLV(base.m_fHP, kPartLife, type);
  CXGameUIPlayer::SetBattleShipLVEX(base.m_fHP, kPartWalls, type, GetPartLevel(base, kPartWalls));
  base.m_fFullHP = base.m_fHP;
}

void LogBase(const CXBox& base, const char* name) {
  platform::log("%s, [%d], (%.2f, %.2f, %.2f)", name, base.m_iBaseIndex + 1, base.m_fLV, base.m_fHP,
                base.m_fFullHP);
}

CXPlayer* CreateShadow(CXBox& base, float scale) {
  CXPlayer* shadow = base.OnCreateID(kChildShadow);
  if (shadow != nullptr) shadow->m_vScale = shadow->m_vScaleBase = PVRTVec3(scale);
  return shadow;
}

// Only a base that can walk takes the orders to advance and to return.
bool CanWalk(const CXBox& base) {
  const VXSPRITE* sheet = base.m_pXSprite;
  return sheet == nullptr || (sheet->nSprCount > 2 && sheet->pVxAni[2].nFrameCount > 1);
}

// Bases that aren't battle ships need a permission: a part of their own, or their opponent's luck.
bool IsAllowedToAdvance(const CXBox& base) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const int side = base.m_iBaseIndex;
  return params.m_XGameVSBase[side][0].iShipValue != 0 ||
         params.m_XGameVSPlayer[side][0].iShipValue != 0;
}

bool MayAdvance(const CXBox& base, const Rules& rules) {
  const bool ship = IsShipModel(base.m_iShipModel);
  const bool own = IsPlayerBase(base.m_iType);
  if (!ship && (!CanWalk(base) || !IsAllowedToAdvance(base))) return false;
  switch (rules.iMode) {
    case MODE_STAGE:
      if (IsOneOf(rules.iKind, {MISSION_TIME, MISSION_ITEMS, MISSION_BOSSES})) return false;
      if (rules.iKind == MISSION_MARCH) return !own && base.m_iShipModel == 538;
      return rules.iLevel > 2 || (ship && !own);
    case MODE_COLONY:
    case MODE_SHARK: return false;
    case MODE_WAVE:
    case MODE_ZOMBIES: return !ship || own;
    default: return true;
  }
}

// In these modes the field ends where the enemies come from.
void SetModeAdvance(CXBox& base, const Rules& rules) {
  constexpr float kLeast = 200;
  const Ship& ship = GetShip(base);
  const float home = base.m_vStartPos.x;
  if (rules.iMode == MODE_WAVE) {
    const float end = CXGameUISingletons::GetInstPtr()->m_iSeasonWave == 1 ? 2200.0f : 2000.0f;
    if (end > home) base.m_fAdvanceRange = (end - home) * ship.fWaveAdvance;
  } else if (rules.iMode == MODE_ZOMBIES && home < 2900) {
    base.m_fAdvanceRange = (2900 - home) * ship.fZombiesAdvance;
  }
  base.m_fAdvanceRange = std::max(base.m_fAdvanceRange, kLeast);
}

void SetParts(CXBox& base) {
  const Ship& ship = GetShip(base);
  base.m_pXPartsModule.clear();
  base.CreateModule(ship.iParts);
  for (int i = 0; i < ship.iParts; ++i) base.m_pXPartsModule[i].m_vPos = ship.vParts[i];
  SetGunLook(base);
  base.m_piPartBlink.assign(ship.iParts, {});
}

CXUIButton* CreateButton(CXBox& base, FieldButtonKind kind, int icon, const PVRTVec3& place,
                         float charge) {
  auto* button = dynamic_cast<CXUIButton*>(CXCreateObj::SetBox(618));
  if (button == nullptr) return nullptr;
  button->Create2D(ui_battle23);
  button->SetMotion(icon);
  button->SetAttack();
  button->m_ppTarget[ID_TARGET_PARENT] = &base;
  button->m_vLinkOffset = place;
  button->m_iButtonKind = kind;
  button->SetGroupBase(base.m_iBaseIndex);
  button->m_XCoolTimeAttack.fRate = 1;
  button->m_XCoolTimeAttack.fMax = charge;
  return button;
}

PVRTVec3 GetGunPlace(const CXBox& base, FieldButtonKind kind, const Rules& rules) {
  const bool ship = IsShipModel(base.m_iShipModel), first = kind == kButtonWeapon1;
  PVRTVec3 place{-120, first ? -140 : -270, -5};
  if (ship) place = {first ? 60 : -120, base.m_iBaseIndex == 0 ? -35 : 0, -5};
  if (base.m_iBaseIndex != 0 && ship && rules.iTeams >= 2) place.x += 30;
  if (ship && base.m_iBaseIndex == 0) return place;
  if (rules.bShiftButtons) place += PVRTVec3(50, 0, -50);
  if (rules.bZombiePartner) place += PVRTVec3(50, -50, 0);
  return place;
}

void CreateGunButtons(CXBox& base, const Rules& rules) {
  const Ship& ship = GetShip(base);
  if (rules.bGun1) {
    const PVRTVec3 place = GetGunPlace(base, kButtonWeapon1, rules);
    CXUIButton* button = CreateButton(base, kButtonWeapon1, 13, place, ship.fGun1Charge);
    if (button != nullptr) button->m_iButtonPrice = base.m_iGunPrice1;
  }
  if (rules.bGun2) {
    const PVRTVec3 place = GetGunPlace(base, kButtonWeapon2, rules);
    CXUIButton* button = CreateButton(base, kButtonWeapon2, 14, place, ship.fGun2Charge);
    if (button != nullptr) button->m_iButtonPrice = base.m_iGunPrice2;
  }
}

void CreateOrderButtons(CXBox& base) {
  constexpr float kScale = 1.1f;
  float charge = GetShip(base).fOrderCharge;
  PVRTVec3 place{150, IsShipModel(base.m_iShipModel) ? -250 : -340, -5};
  switch (base.m_iType) {
    case 531:
      charge = 2500;
      place.y -= 50;
      break;
    case 532:
      charge = 2700;
      place.y += 50;
      break;
    case 533:
      charge = 3000;
      place += PVRTVec3(50, -50, 0);
      break;
    default: break;
  }
  for (FieldButtonKind kind : {kButtonAdvance, kButtonRetreat}) {
    CXUIButton* button = CreateButton(base, kind, kind == kButtonAdvance ? 28 : 29, place, charge);
    if (button == nullptr) return;
    button->m_vScale = PVRTVec3(kScale);
    button->m_vCollide = {90, 90, 1};
    button->m_XRenderDESC.m_iRenderMode = 17;
  }
}

struct Partner {
  int iSide;
  float fX, fDepth;
};

// False: the side has its base already.
bool CreatePartner(CXBox& base, int type, const Partner& place) {
  CXBox* partner = GetSideBase(place.iSide) == nullptr ? CXCreateObj::SetBox(type) : nullptr;
  if (partner == nullptr) return false;
  partner->m_vTransform = base.m_vTransform;
  partner->m_vTransform.x += place.fX;
  partner->m_vTransform.z = place.fDepth;
  partner->m_XRenderDESC.m_iFlip = base.m_XRenderDESC.m_iFlip;
  partner->m_fJumpDown = 180;
  partner->SetBaseIndex(place.iSide);
  GetBattleState()->m_pXBase[place.iSide] = partner;
  return true;
}

int GetFamily(int side) {
  return std::clamp(CXGameUIParams::GetInstPtr()->m_XGameVSPlayer[side][0].iType, 0, 3);
}

// The base of a team mate: his battle ship, else his family's.
int GetPartnerType(int side) {
  constexpr int kFamilies[] = {528, 531, 532, 533};
  constexpr int kTypes[] = {0, 528, 528, 531, 532, 533};
  const int type = GetGameUIStage()->GetShip(side);
  return type >= 1 && type <= 5 ? kTypes[type] : kFamilies[GetFamily(side)];
}

void CreateOwnPartners(CXBox& base, const Rules& rules) {
  const auto create = [&base](const Partner& place) {
    CreatePartner(base, GetPartnerType(place.iSide), place);
  };
  if (rules.bPartners && rules.iTeams == 3) {
    base.m_vTransform.z = 525;
    create({2, 10, 600});
    create({4, 20, 675});
  } else if ((rules.bPartners && rules.iTeams == 2) || rules.bZombiePartner) {
    base.m_vTransform.z = 550;
    create({2, 0, 650});
  }
}

void CreateEnemyPartners(CXBox& base, const Rules& rules) {
  constexpr int kEnemyBase = 529;
  if (base.m_iBaseIndex != 1) return;
  if (rules.iTeams == 3) {
    base.m_vTransform.z = 525;
    CreatePartner(base, kEnemyBase, {3, -10, 600});
    CreatePartner(base, kEnemyBase, {5, -20, 675});
  } else if (rules.iTeams == 2) {
    base.m_vTransform.z = 550;
    CreatePartner(base, kEnemyBase, {3, 0, 650});
  }
  if (GetExtraTeams() != 0 && CreatePartner(base, kEnemyBase, {3, 0, 650})) {
    base.m_vTransform.z = 550;
  }
}

XBaseStrength GetStrength(const CXBox& base) {
  if (base.m_iType >= 531) return kBaseStrengths[base.m_iType - 528];
  const XBaseStrength& strength = kBaseStrengths[GetShipType(base)];
  return {strength.fHP, strength.fAP, 0.5f};
}

void SetUpPlayerBase(CXBox& base, const Rules& rules) {
  const bool plainType = base.m_iType == 528;
  SetStrength(base, GetStrength(base));
  LogBase(base, plainType ? "CXIDObject::ID_BOX101" : "CXIDObject::ID_BOX102");
  CXPlayer* shadow = CreateShadow(base, plainType ? 4.0f : 3.0f);
  if (IsShipModel(base.m_iShipModel) && shadow != nullptr) {
    shadow->Create2D(base.m_pXSprite);
    shadow->SetMotion(40);
    shadow->m_vScale = shadow->m_vScaleBase = base.m_vScale;
  }
  if (!plainType && base.m_iBaseIndex != 0) return;
  SetModeAdvance(base, rules);
  SetParts(base);
  if (plainType || !CanWalk(base)) CreateGunButtons(base, rules);
  if (MayAdvance(base, rules)) CreateOrderButtons(base);
  if (base.m_iBaseIndex == 0) CreateOwnPartners(base, rules);
}

// An opponent's own look in a team battle: his family's, unless he flies a battle ship.
void SetOpponentLook(CXBox& base, const Rules& rules, CXPlayer* shadow) {
  struct Look {
    int iSheet;
    float fSpeed, fScale;
    PVRTVec2 vSize;
    XBaseStrength vStrength;
  };
  const Look kLooks[] = {
      {528, 5, 1.5f, {300, 300}, {3000, 200, 0.5f}},
      {529, 4, 1.5f, {300, 400}, {3500, 200, 0.5f}},
      {532, 5, 1.25f, {300, 200}, {2500, 400, 0.5f}},
      {533, 7, 1.3f, {300, 360}, {4000, 500, 0.5f}},
  };
  const int type = GetShipType(base);
  const int family = type != 0 ? std::max(type - 2, 0) : GetFamily(base.m_iBaseIndex);
  const Look& look = kLooks[std::clamp(family, 0, 3)];
  const bool guns = IsShipModel(base.m_iShipModel) || !CanWalk(base);
  const bool orders = MayAdvance(base, rules);
  if (!IsShipModel(base.m_iShipModel)) {
    if (&look == kLooks && shadow != nullptr) {
      shadow->m_vScale = shadow->m_vScaleBase = PVRTVec3(4);
    }
    base.Create2D(GetBattleState()->SetLoadSpriteBattleShip(look.iSheet));
    base.SetMotion(1);
    base.m_fMoveSpeed = look.fSpeed;
    base.m_vScale = PVRTVec3(look.fScale);
    base.m_vCollide = {look.vSize.x, look.vSize.y, base.m_vCollide.z};
  }
  SetStrength(base, look.vStrength);
  LogBase(base, "CXIDObject::ID_BOX102");
  if (&look == kLooks) {
    SetParts(base);
    if (guns) CreateGunButtons(base, rules);
  }
  SetModeAdvance(base, rules);
  if (orders) CreateOrderButtons(base);
}

void SetUpEnemyBase(CXBox& base, const Rules& rules) {
  base.SetAvilitiesEnemyBase();
  LogBase(base, "CXIDObject::ID_BOX102");
  base.m_XRenderDESC.m_iFlip = 1;
  CXPlayer* shadow = CreateShadow(base, 3);
  if (rules.iTeams != 0 && rules.bShipLook) SetOpponentLook(base, rules, shadow);
  CreateEnemyPartners(base, rules);
}

// The base that replaces the destroyed one on the last stages.
void SetUpSecondBase(CXBox& base) {
  base.m_fLV = GetRaisedLevel(base, kPartLife);
  base.m_fHP = base.m_fFullHP = (3500 + 3500 * base.m_fLV + 700 * base.m_fLV / 10) * 10;
  const int stage = CXGameUIParams::GetInstPtr()->GetCurrentStage();
  if (stage > 1000) {
    const float share = (static_cast<float>(stage - 1000) / 1000 * 0.1f + 0.2f) * 0.5f;
    base.m_fHP *= std::min(share, 1.0f);
  }
  SetGunPower(base, 0, 2500);
  SetGunPower(base, 1, 7500);
  LogBase(base, "CXIDObject::ID_BOX103");
  GetGameUIStage()->SetShip(base.m_iBaseIndex, 3);
  base.m_XRenderDESC.m_iFlip = 1;
  CreateShadow(base, 3 * 1.334f);
}

}  // namespace

void SetUpBase(CXBox& base) {
  CXGameUIStage* stage = GetGameUIStage();
  const bool hasSide = base.m_iBaseIndex >= 0 && base.m_iBaseIndex < kBattleSides;
  if (base.m_iBoxType != ID_TYPE_BOX_BATTLESHIP || stage == nullptr || !hasSide) return;
  const Rules rules(base);
  SetMissionLook(base, rules);
  if (base.m_iBaseIndex == 0) {
    stage->SetBaseStatLV();
    if (base.m_pXObjManager != nullptr) RemoveButtons(base);
    if (CXGameUIParams::GetInstPtr()->IsBaseMarch()) StartMarch(base);
  }
  base.SetBaseGroup();
  if (base.m_iType == 530) {
    SetUpSecondBase(base);
    return;
  }
  if (!IsSideBase(base.m_iType)) return;
  const int type = GetShipType(base);
  if (type != 1 && type != 2 && base.ResetCreateBase(0)) return;
  SetLook(base, type, rules);
  if (IsPlayerBase(base.m_iType)) {
    SetUpPlayerBase(base, rules);
  } else {
    SetUpEnemyBase(base, rules);
  }
}
