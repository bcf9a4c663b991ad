#pragma once

#include <memory>

#include "app/singleton.h"

class CXMapLoader;
class CXMouse;
class CXObjManager;
class CXRenderBaseUI;
class CXRenderBattleUI;
class CXRenderCamera;
class CXRenderDebugTest;
class CXSprite;
class CXStateGlobalLoader;
class CXSurface;

// The world of a view: sheets, camera, objects, map and battle settings, and a second camera,
// manager and map for tutorials and scripted scenes.
class CXGames {
 public:
  enum Kind {
    kSprite = 0,
    kCamera = 1,
    kObjManager = 2,
    kMapLoader = 3,
    kCameraTutorial = 4,
    kObjManagerTutorial = 5,
    kMapLoaderTutorial = 6,
    kStateGlobal = 7,
  };

  CXGames();
  virtual ~CXGames();
  CXGames(const CXGames&) = delete;
  CXGames& operator=(const CXGames&) = delete;

  void Create(int kind);
  void Delete(int kind);

  CXSprite* m_pXSprite = nullptr;  // owned, unless ms_pXSprite keeps it
  std::unique_ptr<CXRenderCamera> m_pXCamera;
  std::unique_ptr<CXObjManager> m_pXObjManager;
  std::unique_ptr<CXMapLoader> m_pXMapLoader;
  std::unique_ptr<CXRenderCamera> m_pXCameraTutorial;
  std::unique_ptr<CXObjManager> m_pXObjManagerTutorial;
  std::unique_ptr<CXMapLoader> m_pXMapLoaderTutorial;
  std::unique_ptr<CXStateGlobalLoader> m_pXStateGlobalLoader;

  // The battle view's sheets while they outlive it, from one battle view to the next.
  static CXSprite* ms_pXSprite;

 private:
  void CreateSprite();
};

// Everything that belongs to one view and dies with it.
class CXSystems : public CXSingleton<CXSystems> {
 public:
  enum Kind {
    kGames = 0,
    kSurface = 1,
    kMouse = 2,
    kBattleUI = 4,
    kTitleUI = 5,
    kWorldMapUI = 6,
    kShopUI = 7,
    kLogoUI = 8,
    kSceneUI = 9,
    kSelectUI = 10,
    kDebugTest = 11,
  };

  CXSystems();
  ~CXSystems() override;

  void Create(int kind);

  std::unique_ptr<CXGames> m_pXGames;
  std::unique_ptr<CXSurface> m_pXSurface;
  std::unique_ptr<CXMouse> m_pXMouse;
  std::unique_ptr<CXRenderBattleUI> m_pXRenderBattleUI;
  std::unique_ptr<CXRenderBaseUI> m_pXRenderShellUI;  // controller of a view without content
  std::unique_ptr<CXRenderDebugTest> m_pXRenderDebugTest;
};

// Short ways to the parts of the running view; null while there is none.
CXGames* GetGames();
CXMouse* GetMouse();
CXRenderCamera* GetCamera();
CXObjManager* GetObjManager();
CXMapLoader* GetMapLoader();
CXStateGlobalLoader* GetStateGlobal();
