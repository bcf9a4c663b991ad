// The costumes of other players' heroes, as lists show them. A costume that a side of the match
// wears already is taken from there.

#include "data/play_type.h"
#include "platform/log.h"
#include "render/render_desc.h"
#include "render/sprite_sheet.h"
#include "ui/battle/scene.h"

namespace {

VXSPRITE* FindWorn(int hero, int costume) {
  for (const XSheetList& side : CXGameUIPlayType::GetInstPtr()->m_vecBattleCostume)
    if (VXSPRITE* sheet = side.FindCostume(hero, costume)) return sheet;
  return nullptr;
}

}  // namespace

void CXGameUIScene::CreatePVPCostumeList(int hero, int costume) {
  if (costume == 0) {
    platform::log("Cancel, CreatePVPCostumeList");
    return;
  }
  if (m_vecPVPCostume.FindCostume(hero, costume) != nullptr || FindWorn(hero, costume) != nullptr)
    return;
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
