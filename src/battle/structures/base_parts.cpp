// The guns of a battle ship are parts of its sheet. A field button fires them off: the part blinks
// and goes, and from then on the ship makes a special attack every few seconds.

#include "battle/structures/base.h"
#include "battle/structures/box.h"
#include "data/game_params.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kBlinkTicks = 90;

bool IsGone(const XPartsModule& part) { return part.m_vPos == PVRTVec2(0, 0); }

// A large ship shows all its parts while it attacks.
void ShowParts(CXBox& base) {
  const int motion = base.m_XRenderDESC.iCurMotion;
  const bool own = IsPlayerBase(base.m_iType);
  const bool attacks = (motion >= 6 && motion <= 9) || (own && motion >= 16 && motion <= 19);
  if (base.m_iShipModel != 538 || !attacks) return;
  for (XPartsModule& part : base.m_pXPartsModule) {
    if (!IsGone(part)) part.m_iRenderMode = own ? 19 : 0;
  }
}

void Blink(XPartsModule& part, int& tick) {
  if (IsGone(part) || tick == 0) return;
  const bool plain = ++tick % 20 < 10;
  part.m_iRenderMode = plain ? 14 : 3;
  if (!plain) part.m_fAlpha = 255;
  if (tick <= kBlinkTicks) return;
  tick = 0;
  part.m_vPos = {0, 0};
}

struct Special {
  int iWeapon;
  int iMotion;  // from standing; two further when damaged
  int iTicks;
  int CXPlayer::*pTimer;
};

void RunSpecial(CXBox& base, size_t index, const Special& special) {
  if (index >= base.m_pXPartsModule.size() || !IsGone(base.m_pXPartsModule[index])) return;
  base.m_pXPartsModule[index].m_iRenderMode = 0;
  int& timer = base.*special.pTimer;
  if (timer == 0 && base.m_XBattleShipWeapon[special.iWeapon].iCount != 0) timer = 1;
  const int motion = base.m_XRenderDESC.iCurMotion;
  if (timer == 1 && (motion == 1 || motion == 12)) {
    base.SetMotion(special.iMotion + (motion == 12 ? 2 : 0));
    base.m_iComboMotion = motion;
  }
  if (timer != 0 && ++timer > special.iTicks) timer = 0;
}

}  // namespace

void SetGunLook(CXBox& base) {
  constexpr int kSolid = 19, kOffered = 14, kUnseen = 5;
  const XBattleState* scene = GetBattleState();
  const bool hub = scene != nullptr && scene->m_iBattleTick == 0;
  for (XPartsModule& part : base.m_pXPartsModule)
    part.m_iRenderMode = hub ? kSolid : base.m_iBaseIndex == 0 ? kOffered : kUnseen;
}

void RunBaseParts(CXBox& base) {
  const bool enemy = IsEnemyBase(base.m_iType);
  if (!IsSideBase(base.m_iType) || base.m_pXPartsModule.empty() ||
      (enemy && CXGameUIParams::GetInstPtr()->m_iBattleTeamMode == 0)) {
    return;
  }
  const XBattleState* scene = GetBattleState();
  if (scene != nullptr && scene->m_iBattleTick == 1) SetGunLook(base);  // it has stood in the hub
  ShowParts(base);
  const size_t blinks = base.m_piPartBlink.size();
  if (blinks == 0) return;
  for (size_t i = 0; i < base.m_pXPartsModule.size() && i < blinks; ++i) {
    Blink(base.m_pXPartsModule[i], base.m_piPartBlink[i].iBlink);
  }
  RunSpecial(base, 0, {2, 16, 90, &CXPlayer::m_iSpecialTimer1});
  RunSpecial(base, base.m_iShipModel == 538 ? 2 : 1, {3, 17, 120, &CXPlayer::m_iSpecialTimer2});
}
