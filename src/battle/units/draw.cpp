#include <algorithm>

#include "battle/random.h"
#include "battle/units/player.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kModeColour = 2;
constexpr int kModeAlpha = 3;

// An extra drawing of the unit, over it or behind it. What it changes is put back at its end.
class ExtraDrawing {
 public:
  ExtraDrawing(CXPlayer& unit, int mode, int policy)
      : m_unit(unit), m_desc(unit.m_XRenderDESC), m_pos(unit.m_vTransform), m_scale(unit.m_vScale) {
    SetMode(mode, policy);
  }
  ~ExtraDrawing() {
    m_unit.m_XRenderDESC = m_desc;
    m_unit.m_vTransform = m_pos;
    m_unit.m_vScale = m_scale;
  }
  ExtraDrawing(const ExtraDrawing&) = delete;
  ExtraDrawing& operator=(const ExtraDrawing&) = delete;

  void SetMode(int mode, int policy) {
    m_unit.m_XRenderDESC.m_iRenderMode = m_unit.m_XRenderDESC.m_iModuleMode = mode;
    m_unit.m_XRenderDESC.m_iModulePolicy = policy;
  }
  void ResetPlace() {
    m_unit.m_vTransform = m_pos;
    m_unit.m_vScale = m_scale;
  }
  void Draw() { m_unit.DrawSprite(); }

 private:
  CXPlayer& m_unit;
  XRenderDESC m_desc;
  PVRTVec3 m_pos, m_scale;
};

// On a crowded field only the front row shows its extras.
bool IsInCrowd(const CXPlayer& unit) {
  constexpr float kFrontRow = 615;
  return unit.m_vTransform.z > kFrontRow && IsFieldCrowded();
}

}  // namespace

void CXPlayer::OnRender2D() {
  if (IsDeactive() || m_bVisible == 0 || m_bEnable == 0) return;
  if (m_iBlink != 0 && m_iInvincibleTick != 0 && m_iCurTick % 4 < 2) return;

  int silhouette = 0;
  SetDrawSuitsAlpha(silhouette);
  if (silhouette != 0) {
    OnDrawSuitsAlpha();
  } else {
    OnDrawFxBackgound();
    CXObj::OnRender2D();
    OnDrawColoredAlpha();
    OnDrawDuplicate();
  }
  OnDrawGameUIPlayer();
  OnDrawPlayerHPBar();
  if (m_iGroup == kGroupPlayer) OnTouch();
}

void CXPlayer::SetDrawSuitsAlpha(int& mode) {
  if (m_iSuitsAlphaState != 1 || m_iSuitsShadow == 0 || m_iShadowSuitsTime == 0) return;
  if (!IsInCrowd(*this)) mode = 1;
}

// A glow behind the body
void CXPlayer::OnDrawFxBackgound() {
  const int motion = m_XRenderDESC.iCurMotion;
  if (m_iFxBackground == 0 || (IsGroupPlayer() && (motion == 7 || motion == 8))) return;
  if (IsInCrowd(*this)) return;

  constexpr int kBusterFade = 551;  // it fades in the last ticks of the buster
  ExtraDrawing extra(*this, kModeAlpha, 2);
  m_XRenderDESC.m_fAlpha =
      static_cast<float>(m_iBusterTime >= kBusterFade ? std::max(3005 - 5 * m_iBusterTime, 10)
                                                      : std::min(5 * m_iFxBackground, 255));
  m_vScale *= 1.15f;
  m_vTransform.y += 10 * m_vScale.y;
  if (m_iCurTick % 30 <= 11) {
    m_vTransform.x += RandomBelow(10) * 0.5f;
    m_vTransform.y += RandomBelow(10) * 0.5f;
  }
  extra.Draw();
}

void CXPlayer::OnDrawColoredAlpha() {
  if (m_iColoredAlphaMode == 0) return;
  ExtraDrawing extra(*this, m_iColoredAlphaMode, 2);
  m_XRenderDESC.m_vColor = m_vColoredAlpha;
  extra.Draw();
}

// The shadow suit: a dark outline and a grey body.
void CXPlayer::OnDrawSuitsAlpha() {
  ExtraDrawing extra(*this, kModeColour, 3);
  m_XRenderDESC.m_vColor = {0, 0, 0, 0.7f};
  m_vScale *= 1.12f;
  m_vTransform.y += m_vCollide.y * 0.08f * m_vScale.y;
  extra.Draw();
  extra.ResetPlace();
  m_XRenderDESC.m_vColor = {0.7f, 0.7f, 0.7f, 1};
  extra.Draw();
}

// The same body once more in other render modes, for flashes.
void CXPlayer::OnDrawDuplicate() {
  if ((m_iDuplicateMotion01 == 0 && m_iDuplicateMotion02 == 0) || IsFieldCrowded()) return;
  for (int mode : {m_iDuplicateMotion01, m_iDuplicateMotion02}) {
    if (mode == 0) continue;
    ExtraDrawing extra(*this, mode, 2);
    extra.Draw();
  }
}
