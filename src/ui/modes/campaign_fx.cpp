#include <algorithm>
#include <cmath>

#include "app/transform.h"
#include "data/sheet_ids.h"
#include "platform/clock.h"
#include "render/sprite_sheet.h"
#include "ui/lobby/elements/element_catalogue.h"
#include "ui/modes/campaign_buildings.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kLeaving = 3;
constexpr int kLevelUpMotion = 8;

// Of gold, gems and black stones
constexpr LobbyElement kCounters[3] = {kMoneyBar, kGemsBar, kStonesBar};

// Around 0, as far as `reach` to both sides
float Scatter(int reach) { return static_cast<float>(platform::random() % (2 * reach) - reach); }

float AtLeast(float step, float least) {
  if (step > 0) return std::max(step, least);
  return step < 0 ? std::min(step, -least) : 0;
}

}  // namespace

void CXCampaignFx::OnTransform(CXCampaignFxManager& manager) {
  if (m_iKind == ID_CAMPAIGN_FX_LEVELUP) return;
  const float way = glm::length(m_vTarget - m_vPos);
  m_vMove = {0, 0, 0};
  if (m_iCurTick >= m_iDelay) {
    CXTransform::Delta(m_vMove, m_vPos, m_vTarget, way < 200 ? 0.4f : 0.2f);
    m_vMove.x = AtLeast(m_vMove.x, 5);
    m_vMove.y = AtLeast(m_vMove.y, 5);
  }
  m_vPos += m_vMove;
  if (way < 40) manager.OBM_SendDelObjMsg(*this);
}

void CXCampaignFx::OnRender2D(CXCampaignFxManager& manager) {
  if (m_iKind == ID_CAMPAIGN_FX_LEVELUP) {
    if (!DrawLevelUp()) manager.OBM_SendDelObjMsg(*this);
  } else if (m_iCurTick >= m_iDelay) {
    DrawFlight();
  }
  ++m_iCurTick;
}

void CXCampaignFx::DrawFlight() const {
  const float width = m_iKind == ID_CAMPAIGN_FX_STONE ? 0.6f : 0.5f;
  const XSheetFrame icon{ui_battle20, 64, m_iKind, {m_vPos.x, m_vPos.y}, width, 0.5f};
  DrawSheetFrame(icon);
  if (m_iCurTick - m_iDelay > 2) return;
  XRenderDESC flash;
  flash.m_iRenderMode = 3;
  DrawSheetFrame(icon, flash);
}

// Whether the animation still runs
bool CXCampaignFx::DrawLevelUp() const {
  if (m_pVxSprite == nullptr || kLevelUpMotion >= m_pVxSprite->nSprCount) return false;
  const VXSPRITEANI& animation = m_pVxSprite->pVxAni[kLevelUpMotion];
  const int frame = static_cast<int>(static_cast<float>(m_iCurTick) /
                                     (animation.fDelay != 0 ? animation.fDelay : 1));
  if (frame >= animation.nFrameCount) return false;
  const PVRTVec3 pos = XCampaignState::m_svCampaignMapPos + m_vPos;
  DrawSheetFrame({0, kLevelUpMotion, frame, {pos.x, pos.y}, 1, 0, m_pVxSprite});
  return true;
}

CXCampaignFx& CXCampaignFxManager::CreateObj(int kind) {
  m_listAdd.push_back(std::make_unique<CXCampaignFx>());
  m_listAdd.back()->m_iKind = kind;
  return *m_listAdd.back();
}

void CXCampaignFxManager::OnTransform() {
  OBM_ListAddProc();
  for (const auto& fx : m_listObj) fx->OnTransform(*this);
}

void CXCampaignFxManager::OnRender2D() {
  for (const auto& fx : m_listObj) fx->OnRender2D(*this);
  OBM_MessageProc();
}

void CXCampaignFxManager::OBM_SendDelObjMsg(CXCampaignFx& fx) { fx.m_iState = kLeaving; }

void CXCampaignFxManager::OBM_ListAddProc() {
  std::move(m_listAdd.begin(), m_listAdd.end(), std::back_inserter(m_listObj));
  m_listAdd.clear();
}

void CXCampaignFxManager::OBM_MessageProc() {
  std::erase_if(m_listObj, [](const auto& fx) { return fx->m_iState == kLeaving; });
}

void CXCampaignFxManager::Fly(int kind, const PVRTVec3& from) {
  constexpr int kLongestDelay = 15;
  CXCampaignFx& fx = CreateObj(kind);
  fx.m_vPos = from + PVRTVec3(Scatter(20), Scatter(20), 0);
  fx.m_vTarget = GetElementPlace(kCounters[kind]) + PVRTVec3(Scatter(40), Scatter(10), 0);
  fx.m_iDelay = platform::random() % kLongestDelay;
}

void CXCampaignFxManager::ShowLevelUp(const CXCampaignBuildings& building, const VXSPRITE* sheet) {
  if (m_listObj.size() > kMostForLevelUp) return;
  CXCampaignFx& fx = CreateObj(ID_CAMPAIGN_FX_LEVELUP);
  fx.m_pVxSprite = sheet;
  fx.m_vPos = {static_cast<float>(building.m_XInfo.iMapX),
               static_cast<float>(building.m_XInfo.iMapY + 30), 0};
}
