// A vehicle that waits for a rider.

#include <algorithm>

#include "battle/objects/collide.h"
#include "battle/objects/fx.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/child_ids.h"
#include "data/state_loader.h"
#include "platform/log.h"

namespace {

// The variants use consecutive sheets, 726 to 730.
constexpr int kFirstSheet = 726, kVariants = 5;

// Returns null when nothing was created or the result is not an effect, so callers test it before
// use.
CXFx* AddSign(CXBox& box, int creation, const char* name) {
  CXPlayer* sign = box.OnCreateID(creation);
  CXFx* fx = sign != nullptr ? sign->AsFx() : nullptr;
  if (fx != nullptr) fx->SetName(name);
  return fx;
}

// m_iRegenID says which vehicle it is: 1000 x its number + variant + 1. There is one vehicle.
void SetUpVehicle(CXBox& box) {
  if (CXStateLoader* states = CXStateLoader::GetInstPtr()) {
    const XStatePlayer* state = states->GetXState(kStatePlayer, 1);
    if (state != nullptr) box.m_vScale = PVRTVec3(state->fScale);
  }
  box.m_vTransform.z = 600.149f;
  // A m_iRegenID of 1003 gives 1003 % 1000 - 1 = 2, so sheet 728. The clamp sends 1000, which
  // gives -1, to the first sheet.
  box.Create2D(kFirstSheet + std::clamp(box.m_iRegenID % 1000 - 1, 0, kVariants - 1));
  box.SetMotion(19);
  box.SetAttack();
  box.SetCollide();
  platform::log("ID_TYPE_BOX_VEHICLE %.2f %.2f \n", box.m_vCollide.x, box.m_vCollide.y);

  // The test also keeps the division below from dividing by 0. At half HP the bar gets half its
  // source width.
  if (box.m_fFullHP != 0) {
    if (CXFx* bar = AddSign(box, kChildHPBar, "FX-ID_CREATE_UI_BATTLE18_RIDING")) {
      bar->m_fBmpWidth = bar->m_fBmpSrcWidth = bar->m_fBmpSrcWidth * box.m_fHP / box.m_fFullHP;
    }
  }
  AddSign(box, kChildPointer, "FX-ID_CREATE_UI_BATTLE12_02_RIDING");
  if (CXFx* prompt = AddSign(box, kChildPrompt, "FX-ID_CREATE_UI_BATTLE11_11_RIDING")) {
    // Starts hidden. The link in ID_TARGET_COMPANION is how RunVehicle finds the prompt again.
    prompt->m_bEnable = 0;
    prompt->m_vLinkFlip = {0, 1, 1};
    box.m_ppTarget[ID_TARGET_COMPANION] = prompt;
  }
}

// The unit must be under the player's control, enabled, open to damage, on the ground, and neither
// carrying a rider nor already riding.
bool MayBoard(const CXBox& box, const CXPlayer& unit) {
  if (unit.m_bControl == 0 || unit.m_bEnable == 0 || unit.m_bDamageEnable == 0 ||
      unit.m_ppTarget[ID_TARGET_RIDER] != nullptr || unit.IsJumping() || unit.IsAnimationRiding()) {
    return false;
  }
  const PVRTVec3 &at = box.m_vTransform, &size = box.m_vCollide;
  const PVRTVec3& body = unit.m_vCollide;
  return CXCollide::IsRect2D(at.x - size.x / 2, at.y - size.y / 2, size.x, size.y,
                             unit.m_vTransform.x - size.x / 2, unit.m_vTransform.y - size.y / 2,
                             body.x, body.y);
}

// Prompts the player while a unit stands where it can get in.
void RunVehicle(CXBox& box) {
  CXPlayer* prompt = box.m_ppTarget[ID_TARGET_COMPANION];
  if (prompt == nullptr || box.m_pXObjManager == nullptr) return;
  // Hidden anew on each run, so the prompt goes out as soon as no living unit passes MayBoard; one
  // that passes is enough to show it.
  prompt->m_bEnable = 0;
  for (CXObj* obj : box.m_pXObjManager->m_listType[kGroupPlayer]) {
    const CXPlayer* unit = obj->AsPlayer();
    if (unit != nullptr && unit->m_fHP != 0 && MayBoard(box, *unit)) prompt->m_bEnable = 1;
  }
}

}  // namespace

// A waiting vehicle has no third rule, the place where weapon crates put their end.
const BoxRules kVehicleBox{SetUpVehicle, RunVehicle, nullptr};
