// The costumes of other players' heroes, as lists show them. Lists have sheets of their own: those
// of a match go with it.

#include <algorithm>
#include <vector>

#include "data/game_params.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "render/render_desc.h"
#include "render/sprite_sheet.h"
#include "ui/battle/scene.h"
#include "ui/modes/vs_slots.h"

namespace {

VXSPRITE* FindWorn(int hero, int costume) {
  for (const XSheetList& side : CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume)
    if (VXSPRITE* sheet = side.FindCostume(hero, costume)) return sheet;
  return nullptr;
}

bool IsWorn(int slot, int key) {
  const int heroes = kUnitFamilies[kHeroes].iCount;
  const XGameVSPlayer(&army)[128] = Params().m_XGameVSPlayer[slot];
  for (int hero = 0; hero < heroes; ++hero)
    if (army[hero].iLV != 0 &&
        2 * hero + static_cast<int>(army[hero].XParts[ID_PARTS06].fLV) == key)
      return true;
  return false;
}

}  // namespace

void ReleaseOldCostumes() {
  for (int slot = 1; slot < kVSSlots; ++slot) {
    XSheetList& sheets = CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume[slot];
    std::vector<int> old;
    for (const auto& sheet : sheets)
      if (!IsWorn(slot, sheet->iIndex)) old.push_back(sheet->iIndex);
    for (const int key : old) sheets.Erase(key);
  }
}

void CXGameUIScene::CreatePVPCostumeList(int hero, int costume) {
  if (costume == 0) {
    platform::log("Cancel, CreatePVPCostumeList");
    return;
  }
  if (m_vecPVPCostume.FindCostume(hero, costume) == nullptr)
    m_vecPVPCostume.AddCostume(hero, costume);
}

void CXGameUIScene::ReleasePVPCostumeList() { m_vecPVPCostume.Release(); }

// Leaves both alone where the hero shows his own look.
void CXGameUIScene::GetPVPCostumeList(XRenderDESC& desc, int hero, int costume, VXSPRITE*& sheet) {
  if (costume == 0) return;
  VXSPRITE* found = m_vecPVPCostume.FindCostume(hero, costume);
  if (found == nullptr) found = FindWorn(hero, costume);
  if (found == nullptr || found->pBitmap == nullptr) return;
  desc.m_pBitmap = found->pBitmap;
  sheet = found;
}
