#include "battle/units/hp_bars.h"

#include <algorithm>

#include "app/systems.h"
#include "app/transform.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/follow_rule.h"
#include "battle/units/hits/infection.h"
#include "battle/units/player.h"
#include "platform/picture.h"
#include "render/render2d.h"
#include "render/sprite.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

const VXSPRITE* GetSheet(int id) {
  const CXGames* games = GetGames();
  return games != nullptr && games->m_pXSprite != nullptr ? games->m_pXSprite->GetAppendSDF(id)
                                                          : nullptr;
}

XRenderDESC GetBarDesc(float depth) {
  XRenderDESC desc;
  desc.m_bProjection = 1;
  desc.m_fProjectionZ = depth;
  return desc;
}

const platform::Texture* GetTexture(const VXSPRITE* sheet) {
  return sheet != nullptr && sheet->pBitmap != nullptr ? sheet->pBitmap->pTexture.get() : nullptr;
}

int GetMainSheet(const CXPlayer& unit, bool enemy) {
  int sheet = enemy ? kBarEnemy : kBarPlayer;
  const bool shielded = unit.m_fShieldHP != 0;
  if (IsInfected(unit) || (unit.m_iBusterTime != 0 && !shielded)) {
    sheet = kBarBuster;
  }
  if (unit.m_iSuitsInvincible != 0 && !shielded) sheet = kBarShield;
  return sheet;
}

bool IsBarWanted(const CXPlayer& unit, const XBattleState& scene) {
  return unit.m_fShieldLifeHP != 0 || unit.m_bFieldDamaged != 0 || scene.m_iHPBarOption == 1 ||
         IsInfected(unit) || unit.m_iBusterTime != 0 || unit.m_iSuitsInvincible != 0 ||
         unit.m_fTeamBar != 0;
}

}  // namespace

void DrawBarFrame(const PVRTVec3& pos, float depth, int frame, const PVRTVec3& scale) {
  XRenderDESC desc = GetBarDesc(depth);
  desc.iAniCurFrame = frame;
  CXRender2D::DrawSpriteSDF(GetSheet(kBarFrames), pos, {0, 0, 0}, scale, &desc);
}

void DrawBarFill(int id, const PVRTVec3& pos, float depth, const PVRTVec3& scale, float value,
                 float full, int renderMode) {
  const VXSPRITE* sheet = GetSheet(id);
  const platform::Texture* texture = GetTexture(sheet);
  if (texture == nullptr) return;
  const float w = static_cast<float>(texture->width());
  const float h = static_cast<float>(texture->height());
  const float shown = std::min(w, w * std::max(value, 0.0f) / std::max(full, 0.1f));
  XRenderDESC desc = GetBarDesc(depth - 1);
  desc.m_pBitmap = sheet->pBitmap;
  desc.m_iRenderMode = renderMode;
  CXRender2D::DrawSprite(pos.x - w * scale.x / 2, pos.y - h * scale.y / 2, shown * scale.x,
                         h * scale.y, 0, 0, shown, h, &desc);
}

void CXPlayer::OnDrawGameUIPlayer() { OnDrawBossHPBar(); }

void CXPlayer::OnDrawBossHPBar() {
  if (m_iBossID == 0 || m_fHP == 0 || m_fFullHP == 0) return;
  if (CXTransform::IsEpsilonCompare(m_fHP, m_fFullHP)) return;
  DrawBarFrame(m_vTransform + PVRTVec3(-38, -120 - m_vCollide.y, 0), m_vTransform.z, 3,
               PVRTVec3(0.8f));

  const VXSPRITE* sheet = GetSheet(kBarEnemy);
  const platform::Texture* texture = GetTexture(sheet);
  if (texture == nullptr) return;
  constexpr float kScale = 0.776f;
  const float w = static_cast<float>(texture->width());
  const float h = static_cast<float>(texture->height());
  const float shown = kScale * w * std::max(m_fHP, 0.0f) / m_fFullHP;
  XRenderDESC desc = GetBarDesc(m_vTransform.z - 1);
  desc.m_pBitmap = sheet->pBitmap;
  CXRender2D::DrawSprite(m_vTransform.x + 5 - w / 11 - w / 2,
                         m_vTransform.y - 113 - m_vCollide.y - h / 2 - h / 4, shown, kScale * h, 0,
                         0, shown, h, &desc);
}

void CXPlayer::OnDrawPlayerHPBar() {
  const XBattleState* scene = GetBattleState();
  const CXBox* box = AsBox();
  const bool armour = box != nullptr && box->m_iBoxType == ID_TYPE_BOX_MECHANIC;
  if (scene == nullptr || m_iBossID != 0 || (!IsGroupPlayer() && !armour)) return;
  if (!armour && !IsBarWanted(*this, *scene)) return;

  PVRTVec3 offset{0, 0, 0};
  int show = 1;
  if (!armour) {
    for (FollowAction action : GetFollowActions(kFollowBar, *this)) {
      if (action == kFollowPlace) {
        SetHPBarPosFromTools(offset, show);
      } else {
        show = action == kFollowShow;
      }
    }
  }

  PVRTVec3 scale = PVRTVec3(0.35f, 0.35f, 1) * 0.85f;
  if (m_iType == 23 || m_iType == 38 || m_iType == 43 || m_iType == 50 || m_iType == 52) {
    scale *= 1.3f;
    offset.y += m_fFlyHeight / 2;
  }
  if (m_fHP != 0 && m_fFullHP != 0) {
    if (m_fShieldFullHP != 0) scale *= 1.3f;
    if (armour) {
      scale *= 1.5f;
      if (m_bFly != 0) offset = {0, m_vCollide.y / 4, 0};
      const int motion = m_XRenderDESC.iCurMotion;
      if (motion >= 6 && motion <= 8) SetHPBarPosFromTools(offset, show);
    }
  }
  if (show == 0) return;

  const PVRTVec3 pos = m_vTransform + offset;
  const float depth = m_vTransform.z;
  const bool team = m_fTeamBar != 0;
  DrawBarFrame(pos + PVRTVec3(0, 12, 0), depth, team ? 10 : 3, team ? scale * 1.2f : scale);

  const PVRTVec3 fill = pos + PVRTVec3(0, 11, 0);
  if (m_iBusterTime != 0 && m_fBusterHP / 2 < m_fHP) {
    const bool shielded = m_fShieldLifeHP != 0;
    DrawBarFill(kBarBuster, fill, depth, scale, shielded ? m_fShieldLifeHP : m_fBusterHP,
                shielded ? m_fShieldLifeHP : m_fFullHP, 11);
  }
  const bool enemy = armour ? box->m_iBaseGroup == kGroupEnemy : m_iGroup == kGroupEnemy;
  const bool full = m_fShieldFullHP != 0;
  DrawBarFill(GetMainSheet(*this, enemy), fill, depth, scale, full ? m_fShieldFullHP : m_fHP,
              full ? m_fShieldFullHP : m_fFullHP);
  if (m_fShieldHP > 0) {
    DrawBarFill(kBarShield, fill, depth, scale, m_fShieldHP, m_fShieldFullHP);
  }
}
