#include "ui/battle/script.h"

#include <algorithm>
#include <cmath>

#include "app/mouse.h"
#include "app/music.h"
#include "app/surface.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "battle/units/child_ids.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/layout.h"
#include "render/font_manager.h"
#include "render/render2d.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/damage_display.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/overlays.h"
#include "ui/battle/stage/stage.h"
#include "ui/widgets/sheet_button.h"

namespace {

constexpr int kDialogueDelay = 20;  // frames before the box shows
constexpr int kNextWait = 20;       // between two taps
constexpr int kBossBars = 2;        // list of the boss displays

constexpr const char* kSignTexts[] = {
    "GO AFTER YOU KILL THE ALL THE ENEMIES.",
    "KILL THE ENEMIES AND GET THE GOLD AND XP.",
    "DO LEVEL UP BY PURCHASING HEROES AT THE SHOP.",
};

// The skip button's area is given by its centre.
PVRTVec2 SkipCorner() {
  return {g_vScriptButton.x - g_vScriptButton.z / 2, g_vScriptButton.y - g_vScriptButton.w / 2};
}
PVRTVec2 SkipSize() { return {g_vScriptButton.z, g_vScriptButton.w}; }

bool IsInSkipButton(const PVRTVec2& point) {
  const PVRTVec2 first = SkipCorner(), last = first + SkipSize();
  return point.x >= first.x && point.x <= last.x && point.y >= first.y && point.y <= last.y;
}

void DrawSheet(int motion, const PVRTVec3& pos, float scale) {
  XRenderDESC desc = XRenderDESC::Zero();
  desc.iCurMotion = motion;
  CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(ui_battle14), pos, {0, 0, 0},
                            {scale, scale, scale}, &desc);
}

}  // namespace

CXGameUIScript::CXGameUIScript() : m_pButton(std::make_unique<CXButton[]>(2)) {
  m_XEnemyRegenState.bEnemyStop = 1;  // both sides hold until the battle controller lets them go
}
CXGameUIScript::~CXGameUIScript() = default;

void CXGameUIScript::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
}

void CXGameUIScript::Initialize() {
  if (m_iCurTick == 0) LoadSave<CXFileIOOptionsExt>();
}

void CXGameUIScript::OnMove() {
  OnMoveSceneScript();
  OnMoveBossScript();
}

void CXGameUIScript::OnCheck() {
  int& bossTick = m_XEnemyRegenState.iBossTick;
  if (bossTick == 1) SetMoveStopPlayers(1);
  if (bossTick != 0) ++bossTick;
  if (m_iNextWait != 0 && ++m_iNextWait > kNextWait) m_iNextWait = 0;
  if (m_iSignIn != 0) ++m_iSignIn;
  if (m_iSignOut != 0) ++m_iSignOut;
  if (m_bAwaitBossBar != 0) ReleaseWithoutBossBar();
  ++m_iTick;
  ++m_iCurTick;
}

void CXGameUIScript::OnRender2D() { OnDraw(); }

void CXGameUIScript::OnDraw() {
  OnDrawBossScript();
  OnDrawGameSignScript();
  const CXGameUIManager* ui = GetGameUIManager();
  if (ui != nullptr && ui->m_pXGameUIBattleScene) ui->m_pXGameUIBattleScene->DrawFade();
}

void CXGameUIScript::SetMoveStopPlayers(int stop) {
  if (stop == 0) m_bAwaitBossBar = 0;
  CXObjManager* objects = GetObjManager();
  if (objects == nullptr) return;
  for (const int group : {kGroupPlayer, kGroupEnemy})
    for (CXObj* obj : objects->m_listType[group])
      if (CXPlayer* unit = obj->AsPlayer(); unit != nullptr && unit->m_fHP != 0)
        unit->m_bHold = stop;
}

void CXGameUIScript::OnCreateBossHP() {
  if (CXObjManager* objects = GetObjManager())
    for (CXObj* obj : objects->m_listType[kGroupEnemy])
      if (CXPlayer* unit = obj->AsPlayer();
          unit != nullptr && unit->m_fHP != 0 && unit->IsStageBoss())
        unit->OnCreateID(kChildBossBar);
  CXMusic::OnPlayMusic(100);
}

void CXGameUIScript::SetScenePlayer() {
  m_XEnemyRegenState.iBossTick = 1;
  m_bScenePlayer = 1;
  GetGameUIManager()->OnCreateBattleScene(GetSave<CXFileIOGame>()->m_iLeadHero);
}

void CXGameUIScript::ResetDialogue() {
  m_iLine = 0;
  m_iNextWait = 0;
  m_bShow = 0;
  m_XEnemyRegenState.iBossTick = 0;
  m_XEnemyRegenState.vTarget = {0, 0, 0};
}

void CXGameUIScript::ResetScenePlayer() {
  ResetDialogue();
  CXGameUIManager& ui = *GetGameUIManager();
  if (ui.m_pXGameUIBattleScene) ui.m_pXGameUIBattleScene->m_bEnable = 0;
  m_bScenePlayer = 0;
  int& battleStart = GetBattleState()->m_XGetReadyFight.iStep;
  if (battleStart == 0) battleStart = 1;
  SetMoveStopPlayers(0);

  constexpr int kFirstTutorial = 6;
  const int hero = std::clamp(GetSave<CXFileIOGame>()->m_iLeadHero, 0, 127);
  const XPlayerLevelIO& level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
  if (GetSave<CXFileIOOptions>()->m_iTutorialSwitch == 0 || level.fLV != 0) return;
  ui.OnDeleteBattleScene();
  ui.OnCreateBattleTutorial(kFirstTutorial);
}

void CXGameUIScript::OnMoveSceneScript() {
  if (m_bResetScene == 0) return;
  ResetScenePlayer();
  m_bResetScene = 0;
}

// The present line; null without a table or behind its end.
const XScriptLine* CXGameUIScript::GetLine() const {
  constexpr int kLines = 64;
  if (m_pScriptTable == nullptr || m_iLine < 0 || m_iLine >= kLines) return nullptr;
  return &m_pScriptTable[CXGameUIParams::GetInstPtr()->GetLanguageCode()][m_iLine];
}

void CXGameUIScript::OnMoveBossScript() {
  if (m_XEnemyRegenState.iBossTick < kDialogueDelay) return;
  m_bShow = 1;
  CXMouse& mouse = *GetMouse();
  CXButton& area = m_pButton[0];
  const bool tapped = m_bScenePlayer == 0 &&
                      mouse.IsButton(&area, {g_vScriptArea.x, g_vScriptArea.y},
                                     {g_vScriptArea.z, g_vScriptArea.w}, 1, 0) == 1 &&
                      !IsInSkipButton(area.m_vPressPos) && m_iNextWait == 0;
  const bool skipped = mouse.IsButton(&m_pButton[1], SkipCorner(), SkipSize(), 1, 0) == 1;
  const XScriptLine* line = GetLine();
  const int kind = line != nullptr ? line->iKind : 1;
  if (skipped || (tapped && kind == 1)) {
    EndBossScript();
  } else if (tapped && kind == 0) {
    ++m_iLine;
    m_iNextWait = 1;
  }
}

void CXGameUIScript::EndBossScript() {
  ResetDialogue();
  if (m_bScenePlayer != 0) {
    ResetScenePlayer();
    return;
  }
  OnCreateBossHP();
  GetGameUIStage()->m_bBossHP = 1;
  m_bAwaitBossBar = 1;
}

// The boss may be dead already, or die before its bar has filled.
void CXGameUIScript::ReleaseWithoutBossBar() {
  const CXGameUIManager& ui = *GetGameUIManager();
  const auto isBar = [](const auto& display) {
    return display->m_iListIndex == kBossBars && !display->IsDeactive();
  };
  const auto& bars = ui.m_listItem[kBossBars];
  if (std::any_of(ui.m_listAdd.begin(), ui.m_listAdd.end(), isBar) ||
      std::any_of(bars.begin(), bars.end(), isBar))
    return;
  int& battleStart = GetBattleState()->m_XGetReadyFight.iStep;
  if (battleStart == 0) battleStart = 1;
  SetMoveStopPlayers(0);
}

void CXGameUIScript::OnDrawBossScript() {
  if (m_bScenePlayer == 0 && (m_XEnemyRegenState.iBossTick == 0 || m_bShow == 0)) return;
  const PVRTVec2 screen = CXSurface::GetSize();
  const PVRTVec3 centre(screen.x / 2, screen.y - 82, 0);
  DrawSheet(2, centre, 1);
  DrawSheet(3, {g_vScriptButton.x, g_vScriptButton.y, 0}, GetHeldScale(m_pButton[1]));

  std::string text = m_strText;
  const XScriptLine* line = GetLine();
  if (text.empty() && m_bScenePlayer == 0 && line != nullptr && line->strText != nullptr)
    text = line->strText;
  const bool scene = m_bScenePlayer != 0;
  CXRender2D::DrawString(scene ? 0 : ID_FONT_REGULAR, text, {centre.x, centre.y}, scene ? 50 : 45,
                         {1, 1, 1}, TextHAlignment::center, TextVAlignment::center);
  if (scene) CXRender2D::DrawRect(0, 0, screen.x, 80, {0, 0, 0, 1});
}

void CXGameUIScript::OnDrawGameSignScript() {
  constexpr int kOpaque = 20, kGone = 4;  // render modes 5 to 19 are translucent
  if (GetGameUIStage()->m_iGameOverTick != 0 || m_bSign == 0) return;
  XRenderDESC desc;
  if (m_iSignIn != 0) {
    const int mode = 2 * m_iSignIn + 5;
    desc.m_iRenderMode = mode < kOpaque ? mode : 0;
  }
  if (m_iSignOut != 0) {
    desc.m_iRenderMode = 19 - m_iSignOut;
    if (desc.m_iRenderMode <= kGone) {
      m_iSignOut = 0;
      m_bSign = 0;
      return;
    }
  }
  const int sign = std::clamp(m_iSignIndex - 1, 0, static_cast<int>(std::size(kSignTexts)) - 1);
  CXRender2D::DrawString(1, kSignTexts[sign], {CXSurface::GetSize().x / 2, 150}, 50, {1, 1, 1},
                         TextHAlignment::center, TextVAlignment::center, &desc);
}
