#pragma once

#include <memory>
#include <vector>

namespace platform {
class Texture;
}

// One screen of the application: its state, the switch to another view with its fades, the back key
// and the exit.
class CXViewEntry {
 public:
  enum State { kLoading = 0, kRunning = 1 };

  CXViewEntry() = default;
  virtual ~CXViewEntry() = default;
  CXViewEntry(const CXViewEntry&) = delete;
  CXViewEntry& operator=(const CXViewEntry&) = delete;

  virtual void Initialize();
  virtual void Release() {}
  virtual void OnLoading();
  virtual void OnRunning();
  virtual void OnTransform() {}
  virtual void OnRender2D() {}
  virtual int OnLoadTexture() { return 1; }
  virtual int OnLoadingTexture() { return 1; }
  virtual void OnLoadParams() {}
  virtual int OnLoadObjects() { return 1; }
  virtual void OnState();

  int GetViewID() const { return m_iViewID; }
  int GetState() const { return m_iViewState; }
  void SetState(int state) { m_iViewState = state; }
  void SetViewID(int id, int change);
  // Asks for another view; the fade-out begins in this frame's last step.
  void SetNextViewID(int id) { m_iNextViewID = id; }
  int IsNextView() const { return m_iNextViewID != 0 || m_bChangeView != 0; }
  void SetSavedNextViewID(int id) { m_iSavedNextViewID = id; }
  int IsSavedNextView() const { return m_iSavedNextViewID != 0; }
  // Writes 1 when the back key waits, and takes it; otherwise leaves `clicked` alone.
  void GetBackClicked(int& clicked);
  void IncCurTick() { ++m_iCurTick; }
  void InitNetwork();
  void OnDrawLoadingAdsView();
  int DrawFade(int kind);

  int m_iViewState = kLoading;
  int m_iViewID = 0;
  int m_iNextViewID = 0;
  int m_iSavedNextViewID = 0;
  int m_bChangeView = 0;  // the next frame builds the view of m_iViewID
  int m_bFade = 1;
  int m_iBlackCount = 0;  // 1: two black frames instead of a fade-out
  int m_bExit = 0;
  int m_bBackClicked = 0;
  int m_bLoadParams = 0;
  int m_bLoadingAds = 0;
  int m_iCurTick = 0;
  int m_iFadeTick = 0;
  // Of the view before, until this one runs: it wants most of them again.
  std::vector<std::shared_ptr<platform::Texture>> m_vecOldTextures;

 private:
  void LoadParams();
};
