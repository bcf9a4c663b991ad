#include "app/view_entry.h"

#include <algorithm>

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/system_basic.h"
#include "app/systems.h"
#include "data/file_io.h"
#include "data/play_type.h"
#include "data/state_global.h"
#include "net/network.h"
#include "platform/clock.h"
#include "platform/picture.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "render/sprite.h"

namespace {

enum FadeKind { kFadeIn = 0, kFadeOut = 1 };

void ShowBanner(int show) {
  if (auto* buy = CXGameInBuy::GetInstPtr()) buy->OnVisibleAdView(show);
}

}  // namespace

void CXViewEntry::Initialize() {
  platform::seedRandom(static_cast<uint32_t>(platform::now()));
  InitNetwork();
}

void CXViewEntry::InitNetwork() {
  if (auto* network = GetNetwork()) network->Reset();
}

void CXViewEntry::SetViewID(int id, int change) {
  if (change) m_bChangeView = 1;
  m_iViewID = id;
}

void CXViewEntry::GetBackClicked(int& clicked) {
  if (!m_bBackClicked) return;
  clicked = 1;
  m_bBackClicked = 0;
}

// Once per frame until the three loading steps are done; each may take many frames.
void CXViewEntry::OnLoading() {
  if (m_iViewID > 1) GetFontManager()->DrawLoading();
  if (!m_bLoadParams) {
    LoadParams();
    return;
  }
  OnDrawLoadingAdsView();
  if (!OnLoadTexture()) return;
  if (!OnLoadingTexture()) return;
  if (OnLoadObjects()) {
    m_vecOldTextures.clear();
    platform::expectTextures({});
    GetFontManager()->SetLoadingDone();
    ShowBanner(0);
    SetState(kRunning);
  }
  IncCurTick();
}

void CXViewEntry::LoadParams() {
  if (m_iViewID == 3 || m_iViewID == 5) {
    ShowBanner(0);
    if (!GetSave<CXFileIOOptions>()->m_iAdsFree) ShowBanner(1);
  }
  if (auto* playType = CXGameUIPlayType::GetInstPtr()) playType->SetGameSpeed(2);
  OnLoadParams();
  m_bLoadParams = 1;
}

// Shows the banner once, while there is something to wait for.
void CXViewEntry::OnDrawLoadingAdsView() {
  if (m_bLoadingAds || m_iViewState != kLoading) return;
  if (GetSave<CXFileIOOptions>()->m_iAdsFree) return;
  if (!GetSave<CXFileIOOptionsExt>()->m_iLobbyProgress) return;
  const auto* buy = CXGameInBuy::GetInstPtr();
  if (!buy || buy->m_iInitializeAds != 1 || buy->m_iDisableAds != 0) return;
  const CXSprite* bank = GetGames() ? GetGames()->m_pXSprite : nullptr;
  if (bank && bank->m_pvXSpriteLoading.empty()) return;
  ShowBanner(1);
  m_bLoadingAds = 1;
}

void CXViewEntry::OnRunning() {
  OnTransform();
  OnRender2D();
  OnState();
  IncCurTick();
}

// Fades, and hands over to the next view once the screen is black.
void CXViewEntry::OnState() {
  const FadeKind kind = m_iNextViewID ? kFadeOut : kFadeIn;
  if (kind == kFadeOut) m_bFade = 1;
  if (!m_bFade) return;
  if (m_iBlackCount) {
    CXRender2D::DrawRectFull({0, 0, 0, 1});
    if (m_iBlackCount == 1)
      m_iBlackCount = 2;
    else
      SetViewID(m_iNextViewID, 1);
    return;
  }
  const int done = DrawFade(kind);
  if (kind == kFadeOut && done) SetViewID(m_iNextViewID, 1);
}

int CXViewEntry::DrawFade(int kind) {
  if (!m_iFadeTick) m_iFadeTick = m_iCurTick;
  const auto elapsed = static_cast<float>(m_iCurTick - m_iFadeTick);
  const float length = GetStateGlobal()->m_fFadeLength;
  const bool over = length <= 0 || elapsed > length;
  float alpha = kind == kFadeIn ? 0.0f : 1.0f;
  if (!over) alpha = kind == kFadeIn ? (length - elapsed) / length : elapsed / length;

  if (kind == kFadeIn && over) {
    m_iFadeTick = 0;
    m_bFade = 0;
  }
  if (kind == kFadeOut && GetSave<CXFileIOOptions>()->m_iMusic)
    CXMusic::GetInstPtr()->SetVolumeMusic((1.0f - alpha) * CXMusic::kMusicVolume);

  const PVRTVec2 size = CXSurface::GetSize();
  CXRender2D::DrawRect(0, 0, size.x, size.y, {0, 0, 0, alpha});
  return over;
}
