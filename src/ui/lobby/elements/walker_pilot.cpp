#include "ui/lobby/elements/walker_pilot.h"

#include "battle/units/cockpit.h"
#include "data/file_io.h"
#include "data/item_ids.h"
#include "data/play_type.h"
#include "data/unit_families.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/widgets/sheet_button.h"

namespace {

// What can be replaced: pieces by their place in the texture
constexpr PVRTVec2 kHead{8, 6}, kSeat{14, 508};
// Of the first walker, whose cockpit changes with the pilot
constexpr PVRTVec2 kSeatParts[] = {{17, 713},  {238, 518}, {336, 527},
                                   {276, 626}, {139, 628}, {150, 518}};
constexpr PVRTVec2 kCockpit{330, 11}, kCockpitFront{231, 7};

void Hide(XRenderDESC& desc, const PVRTVec2& piece) { desc.AppendModule(piece, nullptr); }

template <class Pieces>
void Hide(XRenderDESC& desc, const Pieces& pieces) {
  for (const PVRTVec2& piece : pieces) Hide(desc, piece);
}

_MyBitmap* FindHeroTexture(int hero) {
  CXGameUIPlayType& sheets = *CXGameUIPlayType::GetInstPtr();
  XRenderDESC look;
  VXSPRITE* costume = nullptr;
  const float worn = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero].XParts[5].fLV;
  sheets.GetBattleCostume(look, 0, hero, worn >= 1 ? 1 : 0, costume);
  return look.m_pBitmap != nullptr ? look.m_pBitmap : sheets.GetPilotTexture(hero);
}

}  // namespace

void SeatPilot(XRenderDESC& desc, int walker, int hero) {
  const bool isHero = hero >= 0 && hero < kUnitFamilies[kHeroes].iCount;
  SeatPilot(desc, walker, hero, isHero ? FindHeroTexture(hero) : nullptr);
}

void SeatPilot(XRenderDESC& desc, int walker, int hero, _MyBitmap* texture) {
  const XCockpit cockpit = GetMechanicCockpit(hero + 1);
  const bool open = walker == 0 && texture != nullptr && cockpit.bOpen;
  desc.AppendModule(open ? kSeat : kHead, texture);
  desc.m_pPartsModule[desc.m_iPartsModuleCount - 1].m_vTexelRect = cockpit.vRect;
  if (walker != 0) return;
  Hide(desc, open ? kHead : kSeat);
  if (!open) Hide(desc, kSeatParts);
  if (open || texture == nullptr) Hide(desc, kCockpitFront);
  if (texture == nullptr) Hide(desc, kCockpit);
}

void DrawRenderPVPMechanic(int side, int hero, int costume, int mechanic, const PVRTVec3& pos,
                           const PVRTVec3& scale, XRenderDESC desc) {
  constexpr int kWalkers = 3;
  const VXSPRITE* sheet = GetBattleState()->m_pXWindowSprite[kSheetMechanicIcons];
  const int walker = mechanic - kFirstMechanic;
  if (sheet == nullptr || hero == 0 || walker < 0 || walker >= kWalkers) return;
  CXGameUIPlayType& sheets = *CXGameUIPlayType::GetInstPtr();
  XRenderDESC look;
  VXSPRITE* worn = nullptr;
  sheets.GetBattleCostume(look, side, hero, costume, worn);
  SeatPilot(desc, walker, hero, costume != 0 ? look.m_pBitmap : sheets.GetPilotTexture(hero));
  desc.iCurMotion = walker;
  desc.iAniCurFrame = GetLoopFrame(sheet, walker, GetBattleState()->m_iCurTick);
  CXRender2D::DrawSpriteSDF(sheet, pos, {0, 0, 0}, scale, &desc);
  desc.Release();
}
