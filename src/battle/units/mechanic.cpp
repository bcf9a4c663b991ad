#include <algorithm>

#include "battle/objects/create_obj.h"
#include "battle/structures/box.h"
#include "battle/units/child_ids.h"
#include "battle/units/cockpit.h"
#include "battle/units/player.h"
#include "battle/units/unit_costume.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/unit_families.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kMechanics = 3;
constexpr int kModules[kMechanics] = {8, 3, 4};  // movable parts beside the cockpit
constexpr int kMechanicSlot = 4;

// The mechanic that the side has given to this hero; 0: none. Other teams come from outside.
int FindMechanic(const CXPlayer& unit) {
  if (unit.m_iUnitFamily != kHeroes || unit.m_iSideIndex < 0 || unit.m_iSideIndex > 5) return 0;
  const int hero = UnitOfType(kHeroes, unit.m_iType);
  const int id =
      unit.m_iSideIndex == 0
          ? GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][hero].iItem[kMechanicSlot]
          : CXGameUIParams::GetInstPtr()->m_XGameGetSuits[unit.m_iSideIndex][hero].iMechanicSlot;
  return id >= kFirstMechanic && id < kFirstMechanic + kMechanics ? id : 0;
}

void SetPilotPicture(CXPlayer& unit, XPartsModule& module, const XCockpit& view) {
  const VXSPRITE* costume = GetCostumeSheet(unit);
  const VXSPRITE* sheet = costume != nullptr ? costume : unit.m_pXSprite;
  module.m_pBitmap = sheet != nullptr ? sheet->pBitmap : nullptr;
  module.m_vTexelRect = view.vRect;
  module.m_vScale = PVRTVec2(unit.m_vScale.x, unit.m_vScale.y) * view.fScale;
}

void SetModules(CXPlayer& unit, CXBox& armour, int mechanic) {
  const XCockpit view = GetMechanicCockpit(unit.m_iType);
  armour.CreateModule(kModules[mechanic] + 1);
  std::vector<XPartsModule>& modules = armour.m_pXPartsModule;
  if (modules.empty()) return;
  modules[0].m_vPos = {8, 6};
  const bool open = view.bOpen && mechanic == 0;
  if (!open) SetPilotPicture(unit, modules[0], view);
  if (mechanic != 0 || modules.size() < 9) return;

  if (open) {
    modules[2].m_vPos = {153, 5};
    SetPilotPicture(unit, modules[2], view);
    modules[3].m_vPos = {347, 101};
    return;
  }
  constexpr PVRTVec2 kParts[] = {{153, 5},   {643, 93},  {442, 4}, {538, 6},
                                 {575, 185}, {443, 188}, {354, 2}};
  for (int i = 0; i < 7; ++i) modules[i + 2].m_vPos = kParts[i];
}

}  // namespace

void CXPlayer::SetCreateMechanicID() {
  m_bMechanicMode = FindMechanic(*this);
  if (m_bMechanicMode == 0) return;
  const int mechanic = m_bMechanicMode - kFirstMechanic;
  const XBattleState* scene = GetBattleState();
  VXSPRITE* sheet =
      scene != nullptr ? scene->m_pXWindowSprite[kSheetMechanic01 + mechanic] : nullptr;
  if (sheet == nullptr) return;

  constexpr int kFirstArmour = 578;
  CXBox* armour = CXCreateObj::SetBox(kFirstArmour + mechanic);
  if (armour == nullptr) return;
  armour->Create2D(sheet);
  armour->m_vTransform = {m_vTransform.x, kFloorLine, m_vTransform.z};
  armour->m_XRenderDESC.m_iFlip = m_XRenderDESC.m_iFlip;
  armour->m_ppTarget[ID_TARGET_LINK] = this;
  armour->m_iBaseIndex = m_iSideIndex;
  armour->SetBaseGroup();
  if (mechanic == 0 && GetMechanicCockpit(m_iType).bOpen) armour->m_vScale *= 1.25f;
  if (armour->m_iBaseGroup == kGroupEnemy) {
    armour->m_iBoxParam = kGroupPlayer;
    armour->m_iHitGroup = kGroupPlayerShoot;
  }
  SetModules(*this, *armour, mechanic);
  armour->m_iBaseGroup = m_iGroup;

  OnCreateID(kChildShadow);
  m_bEnable = 0;
  m_ppTarget[ID_TARGET_BOX_VEHICLE] = armour;
}

void CXPlayer::SetMechanicModeEnable(CXObj* attacker, float& damage) {
  if (m_bMechanicMode != 0 && attacker != nullptr) damage = 0;
}
