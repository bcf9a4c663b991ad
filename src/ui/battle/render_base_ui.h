#pragma once

#include <string>

class CXViewEntry;

// The screen controller of a view: loads what the view shows, then runs and draws its UI every
// frame. Every view owns one.
class CXRenderBaseUI {
 public:
  CXRenderBaseUI() = default;
  virtual ~CXRenderBaseUI();
  CXRenderBaseUI(const CXRenderBaseUI&) = delete;
  CXRenderBaseUI& operator=(const CXRenderBaseUI&) = delete;

  virtual void OnTransform() {}
  virtual void OnRender2D() {}
  virtual void Initialize() {}
  virtual void Release() {}

  // The three loading steps; each answers 1 when it is done.
  virtual int OnLoadTexture() { return 1; }
  virtual int OnLoadingTexture() { return 1; }
  virtual int OnLoadObjects() { return 1; }

  virtual void IncCurTick() { ++m_iCurTick; }

  int IsEnable() const { return m_bEnable; }
  void SetEnable() { m_bEnable = 1; }

  // Loads the next queued sheet of the view's bank; 1 when all `sheetCount` ids are served.
  int OnLoadingTexture(int sheetCount);
  // Asks whether to leave the game when the back key was pressed; `kind` is the popup's kind.
  void OnCheckPopUp(int kind);
  static int GetPassTextureID(int a, int b) { return a == b ? 1 : 0; }

  int m_iCurTick = 0;  // running frames so far
  int m_bEnable = 0;   // the view's sheets are queued
};

// The debug overlay's place. Nothing is drawn; errors of sheets, lists and box kinds end here.
class CXRenderDebugTest : public CXRenderBaseUI {
 public:
  static void MessageBoxEXC(const std::string& text);
};
