/*
 * Creates and destroys the parts of a view by kind: CXSystems holds the screens, surface, mouse
 * and CXGames, which in turn holds the sprite, cameras, object managers and loaders. The free
 * getters walk down that chain and give null wherever a link is absent. The sprite is the
 * exception in ownership, since battles share one through a static pointer.
 */
#include "app/systems.h"

#include "app/engine.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/view_shells.h"
#include "battle/objects/obj_manager.h"
#include "battle/objects/render_camera.h"
#include "data/map_loader.h"
#include "data/state_global.h"
#include "render/sprite.h"
#include "ui/battle/battle_ui.h"

CXSprite* CXGames::ms_pXSprite = nullptr;

CXGames::CXGames() { Create(kSprite); }

CXGames::~CXGames() {
  // While a shared sprite is set it must survive for the next CXGames in battle; otherwise the
  // sprite belongs to this object alone.
  if (!ms_pXSprite) delete m_pXSprite;
  m_pXCamera.reset();
  m_pXObjManager.reset();
  m_pXMapLoader.reset();
  m_pXCameraTutorial.reset();
  m_pXObjManagerTutorial.reset();
  m_pXMapLoaderTutorial.reset();
  m_pXStateGlobalLoader.reset();
}

void CXGames::CreateSprite() {
  // Having no view yet counts as not being in battle, so the sprite is then made afresh and not
  // shared.
  const bool battle = GetView() && GetView()->GetViewID() == 3;
  if (!battle) ms_pXSprite = nullptr;
  // A later CXGames in battle takes over the sprite the first one made.
  if (ms_pXSprite) {
    m_pXSprite = ms_pXSprite;
    return;
  }
  m_pXSprite = new CXSprite;
  if (battle) ms_pXSprite = m_pXSprite;
}

// Apart from the sprite, asking again for a kind builds the new object before the old one is
// destroyed, so both exist for a moment.
void CXGames::Create(int kind) {
  switch (kind) {
    case kSprite: CreateSprite(); break;
    case kCamera: m_pXCamera = std::make_unique<CXRenderCamera>(); break;
    case kObjManager: m_pXObjManager = std::make_unique<CXObjManager>(); break;
    case kMapLoader:
      m_pXMapLoader = std::make_unique<CXMapLoader>();
      // The member is set before this call, so GetMapLoader can already find the loader during
      // OnCreate if this CXGames is the current one.
      m_pXMapLoader->OnCreate();
      break;
    case kCameraTutorial:
      m_pXCameraTutorial = std::make_unique<CXRenderCamera>();
      // Set after construction, so the constructor itself cannot tell that it serves the tutorial.
      m_pXCameraTutorial->m_iTypeTutorial = 1;
      break;
    case kObjManagerTutorial:
      m_pXObjManagerTutorial = std::make_unique<CXObjManager>();
      m_pXObjManagerTutorial->m_iTypeTutorial = 1;
      break;
    case kMapLoaderTutorial:
      m_pXMapLoaderTutorial = std::make_unique<CXMapLoader>();
      m_pXMapLoaderTutorial->m_iTutorial = 1;
      break;
    case kStateGlobal: m_pXStateGlobalLoader = std::make_unique<CXStateGlobalLoader>(); break;
    default: break;
  }
}

void CXGames::Delete(int kind) {
  switch (kind) {
    case kCamera: m_pXCamera.reset(); break;
    case kObjManager: m_pXObjManager.reset(); break;
    case kMapLoader: m_pXMapLoader.reset(); break;
    case kCameraTutorial: m_pXCameraTutorial.reset(); break;
    case kObjManagerTutorial: m_pXObjManagerTutorial.reset(); break;
    case kMapLoaderTutorial: m_pXMapLoaderTutorial.reset(); break;
    // The sprite and the global state cannot be dropped singly; they are left to the destructor.
    default: break;
  }
}

CXSystems::CXSystems() = default;

CXSystems::~CXSystems() {
  // Screens go first, while the games, surface and mouse they may still reach exist.
  m_pXRenderBattleUI.reset();
  m_pXRenderShellUI.reset();
  m_pXRenderDebugTest.reset();
  m_pXGames.reset();
  m_pXSurface.reset();
  m_pXMouse.reset();
  // Only stops the track: the CXMusic object is not owned here and keeps its loaded effects.
  if (auto* music = CXMusic::GetInstPtr()) music->ReleaseMusic();
}

void CXSystems::Create(int kind) {
  switch (kind) {
    // Until the constructor returns, GetGames still gives the previous object or null.
    case kGames: m_pXGames = std::make_unique<CXGames>(); break;
    case kSurface: m_pXSurface = std::make_unique<CXSurface>(); break;
    case kMouse: m_pXMouse = std::make_unique<CXMouse>(); break;
    case kBattleUI: m_pXRenderBattleUI = std::make_unique<CXRenderBattleUI>(); break;
    // The shell screens from here to kSelectUI share one pointer, so making one replaces the one
    // before; the battle and debug screens have their own.
    case kTitleUI: m_pXRenderShellUI = std::make_unique<CXRenderTitleUI>(); break;
    case kWorldMapUI: m_pXRenderShellUI = std::make_unique<CXRenderWorldMapUI>(); break;
    case kShopUI: m_pXRenderShellUI = std::make_unique<CXRenderShopUI>(); break;
    case kLogoUI: m_pXRenderShellUI = std::make_unique<CXRenderLogoUI>(); break;
    case kSceneUI: m_pXRenderShellUI = std::make_unique<CXRenderSceneUI>(); break;
    case kSelectUI: m_pXRenderShellUI = std::make_unique<CXRenderSelectUI>(); break;
    case kDebugTest: m_pXRenderDebugTest = std::make_unique<CXRenderDebugTest>(); break;
    default: break;
  }
}

// Null before CXSystems exists and also before Create(kGames), so callers have to test the result.
CXGames* GetGames() {
  auto* systems = CXSystems::GetInstPtr();
  return systems ? systems->m_pXGames.get() : nullptr;
}

CXMouse* GetMouse() {
  auto* systems = CXSystems::GetInstPtr();
  return systems ? systems->m_pXMouse.get() : nullptr;
}

// These getters reach the main set only; the tutorial's camera, object manager and map loader are
// taken from CXGames directly.
CXRenderCamera* GetCamera() { return GetGames() ? GetGames()->m_pXCamera.get() : nullptr; }
CXObjManager* GetObjManager() { return GetGames() ? GetGames()->m_pXObjManager.get() : nullptr; }
CXMapLoader* GetMapLoader() { return GetGames() ? GetGames()->m_pXMapLoader.get() : nullptr; }

CXStateGlobalLoader* GetStateGlobal() {
  return GetGames() ? GetGames()->m_pXStateGlobalLoader.get() : nullptr;
}
