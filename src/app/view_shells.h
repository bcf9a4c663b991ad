#pragma once

#include "app/view_entry.h"
#include "ui/battle/render_base_ui.h"

class CXGameUIPopUp;

// A view that has no content yet. It loads like any other and then leads back to the battle view.
class CXViewShell : public CXViewEntry {
 public:
  void Initialize() override;
  void Release() override;
  void OnRunning() override;
  void OnTransform() override;
  void OnRender2D() override;
  int OnLoadTexture() override;
  int OnLoadingTexture() override;
  int OnLoadObjects() override;

 protected:
  explicit CXViewShell(int controller) : m_iController(controller) {}

 private:
  int m_iController;  // kind of its screen controller in CXSystems
};

class CXViewLogo : public CXViewShell {
 public:
  CXViewLogo();
};

class CXViewTitle : public CXViewShell {
 public:
  CXViewTitle();
};

class CXViewWorldMap : public CXViewShell {
 public:
  CXViewWorldMap();
};

class CXViewShop : public CXViewShell {
 public:
  CXViewShop();
  void Initialize() override;
};

class CXViewScene : public CXViewShell {
 public:
  CXViewScene();
};

class CXViewSelect : public CXViewShell {
 public:
  CXViewSelect();
};

// Their screen controllers
class CXRenderLogoUI : public CXRenderBaseUI {};
class CXRenderTitleUI : public CXRenderBaseUI {};
class CXRenderWorldMapUI : public CXRenderBaseUI {};
class CXRenderShopUI : public CXRenderBaseUI {
 public:
  // In the list of costume parts
  int m_iSelectMode = 0;  // 1: the selected part blinks, 2: it is marked
  int m_iSelectItem = 0;
  int m_iSelectType[8] = {};  // by item

  CXGameUIPopUp* m_pPopUp = nullptr;  // a link to its message; nobody has given it one yet
};
// That of the running view; null elsewhere.
CXRenderShopUI* GetShopUI();

class CXRenderSceneUI : public CXRenderBaseUI {};
class CXRenderSelectUI : public CXRenderBaseUI {};
