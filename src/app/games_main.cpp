#include "app/games_main.h"

#include "app/engine.h"
#include "app/game_in_buy.h"
#include "app/mouse.h"
#include "app/music.h"
#include "app/systems.h"
#include "app/view_entry.h"
#include "platform/log.h"
#include "platform/runtime.h"
#include "platform/sound.h"

std::unique_ptr<CCGamesMain> CCGamesMain::Create() {
  auto layer = std::make_unique<CCGamesMain>();
  layer->Initialize();
  platform::log("CCGamesMain::scene, ");
  return layer;
}

CCGamesMain::~CCGamesMain() { CXPoweredBy::Release<CXEngine>(); }

void CCGamesMain::Initialize() {
  auto* engine = CXPoweredBy::Create<CXEngine>();
  engine->SetLayer(this);
  engine->OnCreateNetwork();
  engine->Initialize();
  CXGameInBuy::GetInstPtr()->OnCreateAdView();
  platform::log("CCGamesMain::init, ");
}

void CCGamesMain::draw() {
  if (!GetView()) return;
  if (GetView()->m_bExit) {
    ExitProgram();
    return;
  }
  if (GetView()->m_bChangeView) CXEngine::GetInstPtr()->CreateView(GetView()->GetViewID());
  switch (GetView()->GetState()) {
    case CXViewEntry::kLoading: GetView()->OnLoading(); break;
    case CXViewEntry::kRunning: GetView()->OnRunning(); break;
    default: break;
  }
  GetMouse()->EndFrame();
}

int CCGamesMain::IsEnableTouch() const { return GetView() && !GetView()->IsNextView(); }

void CCGamesMain::touches(platform::TouchPhase phase, const std::vector<platform::Touch>& touches) {
  if (!IsEnableTouch()) return;
  int state = ID_TOUCH_ENDED;  // cancelled touches end too
  if (phase == platform::TouchPhase::began) state = ID_TOUCH_BEGAN;
  if (phase == platform::TouchPhase::moved) state = ID_TOUCH_MOVED;
  for (const platform::Touch& touch : touches) GetMouse()->Set(state, touch.at, touch.before);
}

void CCGamesMain::keyReleased(int key) {
  CXViewEntry* view = GetView();
  if (view && view->GetState() != CXViewEntry::kLoading && key == platform::backKey)
    view->m_bBackClicked = 1;
}

void CCGamesMain::ExitProgram() {
  CXMusic::GetInstPtr()->PauseMusic(1);
  platform::pauseEffects();
  platform::end();
  CXGameInBuy::GetInstPtr()->OnVisibleAdView(0);
  CXPoweredBy::Release<CXEngine>();
}
