#include "ui/battle/damage_display.h"

#include <algorithm>

#include "battle/units/player.h"
#include "data/layout.h"
#include "data/sheet_ids.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/script.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kBoss = 1, kObject = 3;
constexpr int kLeastTicks = 20;  // no display fades earlier
constexpr int kFadeFrom = 19, kFadeTo = 5;
constexpr int kFillTicks = 60;

constexpr PVRTVec2 kBossBarSize{432, 32};

// The boss bar lies in layers, the last of the HP at the bottom. Each has its share, in percent.
struct Layer {
  PVRTVec3 colour;
  float from, share;
};
constexpr Layer kLayers[] = {
    {{0.85f, 0.12f, 0.1f}, 0, 30}, {{0.95f, 0.6f, 0.1f}, 30, 30}, {{0.35f, 0.8f, 0.2f}, 60, 40}};
constexpr const Layer& kTopLayer = kLayers[2];

void DrawLayer(const Layer& layer, float filled, int fade) {
  const float alpha = fade != 0 ? static_cast<float>(fade - kFadeTo) / 15 : 1;
  const PVRTVec3& colour = layer.colour;
  CXRender2D::DrawRect(g_vDamageBoss02.x, g_vDamageBoss02.y,
                       kBossBarSize.x * std::clamp(filled, 0.0f, 1.0f), kBossBarSize.y,
                       {colour.x, colour.y, colour.z, alpha});
}

}  // namespace

void CXGameUIDamageDisplay::SetHP(CXObj* object) {
  m_pOwner = object != nullptr ? object->AsPlayer() : nullptr;
  if (m_pOwner == nullptr) return;
  const XObjectState& carried = m_pOwner->m_XObjectState;
  m_fMaxValue = m_iKind == kObject ? carried.fFullHP : m_pOwner->m_fFullHP;
  m_fValue = m_iKind == kObject ? carried.fHP : m_pOwner->m_fHP;
}

void CXGameUIDamageDisplay::SetHP(float hp, float maxHp) {
  m_fValue = hp;
  m_fMaxValue = maxHp;
}

void CXGameUIDamageDisplay::OnTransform() {
  Initialize();
  OnDeactive();
}

void CXGameUIDamageDisplay::OnObjectReleased(const CXObj* object) {
  if (m_pOwner == nullptr || m_pOwner != object) return;
  m_fValue = m_iKind == kObject ? m_pOwner->m_XObjectState.fHP : m_pOwner->m_fHP;
  m_iLifeTick = m_iTick != 0 ? m_iTick : kLeastTicks;  // 0 would keep it for ever
  m_pOwner = nullptr;
}

void CXGameUIDamageDisplay::OnDeactive() {
  if (m_pOwner != nullptr) {
    const XObjectState& carried = m_pOwner->m_XObjectState;
    if (m_pOwner->m_fHP <= 0 || (m_iKind == kObject && (carried.fHP <= 0 || carried.iID < 0)))
      OnObjectReleased(m_pOwner);
  }
  if (m_iLifeTick == 0 || m_iTick < kLeastTicks || m_iTick < m_iLifeTick) return;
  m_iFade = std::min(kFadeFrom - (m_iTick - m_iLifeTick), kFadeFrom);
  if (m_iFade >= kFadeTo) return;
  GetGameUIManager()->OBM_SendDelObjMsg(this);
  m_bActive = 0;
}

void CXGameUIDamageDisplay::OnRender2D() {
  OnDraw();
  ++m_iTick;
}

void CXGameUIDamageDisplay::OnDraw() {
  const CXGameUIStage& stage = *GetGameUIStage();
  if (m_bActive == 0 || stage.m_bResultShown != 0 || stage.m_bGameOverDone != 0 ||
      stage.m_iGameOverTick != 0)
    return;
  if (m_iKind == kObject) DrawObject();
  if (m_iKind == kBoss) DrawBoss();
}

void CXGameUIDamageDisplay::DrawBoss() {
  XRenderDESC desc;
  desc.m_iRenderMode = desc.m_iModuleMode = m_iFade;
  CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(ui_battle02), g_vDamageBoss01, {0, 0, 0},
                            {1, 1, 1}, &desc);
  const float maximum = m_pOwner != nullptr ? m_pOwner->m_fFullHP : m_fMaxValue;
  const float value = m_pOwner != nullptr ? m_pOwner->m_fHP : m_fValue;
  if (m_iTick == kFillTicks) {
    int& battleStart = GetBattleState()->m_XGetReadyFight.iStep;
    if (battleStart == 0) battleStart = 1;
    GetGameUIScript()->SetMoveStopPlayers(0);
  }
  if (maximum <= 0) return;
  if (m_iTick <= kFillTicks) {
    const float filling = static_cast<float>(m_iTick) / kFillTicks;
    DrawLayer(kTopLayer, m_iTick < kFillTicks ? filling : value / maximum, m_iFade);
    return;
  }
  const float percent = value * 100 / maximum;
  const Layer* top = &kLayers[percent < 30 ? 0 : percent < 60 ? 1 : 2];
  if (top != kLayers) DrawLayer(*(top - 1), 1, m_iFade);
  DrawLayer(*top, (percent - top->from) / top->share, m_iFade);
}

void CXGameUIDamageDisplay::DrawObject() {
  if (m_pOwner != nullptr && m_pOwner->m_ppTarget[ID_TARGET_BOX_VEHICLE] != nullptr) return;
  const PVRTVec3 slide{GetBattleState()->m_XPlayerControllerAction.vLeft.x, 0, 0};
  const auto draw = [&](int sheet, int motion, const PVRTVec3& pos) {
    XRenderDESC desc;
    desc.iCurMotion = motion;
    desc.m_iRenderMode = desc.m_iModuleMode = m_iFade;
    CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(sheet), pos + slide, {0, 0, 0}, {1, 1, 1},
                              &desc);
  };
  constexpr int kVariants = 3;  // of one carried object
  draw(ui_battle11, 7, g_vDamageObject01);
  const XObjectState* carried = m_pOwner != nullptr ? &m_pOwner->m_XObjectState : nullptr;
  // The icon stays after the unit has gone.
  if (carried != nullptr) m_iIcon = carried->iID < 0 ? -1 : carried->iID / kVariants;
  const float value = carried != nullptr ? carried->fHP : m_fValue;
  const float maximum = carried != nullptr ? carried->fFullHP : m_fMaxValue;
  const PVRTVec3 bar = g_vDamageObject02 + slide;
  if (maximum != 0) DrawBar(ui_battle18, {bar.x, bar.y}, value / maximum, 1, m_iFade);
  if (m_iIcon >= 0) draw(ui_battle19, m_iIcon, g_vDamageObject03);
}
