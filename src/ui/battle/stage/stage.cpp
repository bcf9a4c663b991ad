#include "ui/battle/stage/stage.h"

#include <algorithm>

#include "app/mouse.h"
#include "app/systems.h"
#include "battle/objects/obj_manager.h"
#include "data/extra_teams.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_player.h"
#include "data/level_caps.h"
#include "data/sheet_ids.h"
#include "platform/log.h"
#include "render/render2d.h"
#include "render/render_desc.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"

namespace {

constexpr int kShipWeapon5 = 14;
constexpr int kCombatIdle = 89;

}  // namespace

CXGameUIStage::CXGameUIStage()
    : m_pXButton(std::make_unique<CXButton[]>(7)),
      m_XCostumeEquipIO(std::make_unique<XGameCostumeEquipIO[]>(128)) {
  OnSetInit();
  ResetVisibleAdFullReward();
}

CXGameUIStage::~CXGameUIStage() { ReleaseGameRankingPVP(); }

// The levels of every side's base, by the mode of the battle.
void CXGameUIStage::OnSetInit() {
  CXGameUIParams& params = Params();
  const int kind = params.m_iStageKind;
  int basis = params.GetCurrentStage();
  bool loadSides = false, loadMainEnemy = true;
  switch (params.m_iGameMode) {
    case MODE_STAGE:
      m_iMissionKind = kind;
      // Fires and clouds hold the attack up.
      if (kind == MISSION_FIRES || kind == MISSION_CLOUDS) basis = basis * 2 / 3;
      if (MayHaveExtraTeams(kind)) {
        loadSides = true;
        loadMainEnemy = false;
        params.m_XGameVSBase[1][0].iShipIndex = 0;
      }
      break;
    case MODE_VS:
    case MODE_COMBAT:
    case MODE_COLONY: loadSides = true; break;
    case MODE_WAVE: basis = params.m_iCurrentWave; break;
    case MODE_ZOMBIES:
      basis = params.m_iCurrentZombies;
      loadSides = params.m_iZombiesModeType != 0;
      break;
    case MODE_SHARK:
      basis = static_cast<int>(static_cast<float>(params.m_iCurrentShark) *
                               params.m_fGamePlayParams[3]);
      break;
    default: break;
  }
  SetShip(1, 0);
  for (int part = 0; part < kBaseParts; ++part)
    m_XBaseLevelIO[1][part].fLV = static_cast<float>(GetEnemyPartLevel(part, basis));
  if (loadSides) LoadSides(loadMainEnemy);

  const bool sharkTeams = params.m_iGameMode == MODE_SHARK && GetExtraTeams() != 0;
  const bool stageTeams =
      params.m_iGameMode == MODE_STAGE && MayHaveExtraTeams(kind) && kind != MISSION_BOSSES;
  if (stageTeams || sharkTeams)
    for (int part = 0; part < kBaseParts; ++part)
      m_XBaseLevelIO[3][part].fLV = m_XBaseLevelIO[5][part].fLV = m_XBaseLevelIO[1][part].fLV;
  SetShip(0, std::clamp(GetSave<CXFileIOBattleShip>()->m_iShipIndex, 0, 255));
  SetBaseStatLV();
}

void CXGameUIStage::LoadSides(bool mainEnemy) {
  const CXGameUIParams& params = Params();
  for (int side = 1; side < kBattleSides; ++side) {
    for (int part = 0; part < kBaseParts && (side != 1 || mainEnemy); ++part) {
      float level = static_cast<float>(params.m_XGameVSBase[side][part].iLV);
      CXGameUIPlayer::SetBaseLevelUpMax(level, part);
      m_XBaseLevelIO[side][part].fLV = level;
    }
    SetShip(side, params.m_XGameVSBase[side][0].iShipIndex);
  }
}

// The player's own levels: tools from the main save, the ship and its weapons from the ship's. The
// ship is the one that stands on the field: another that is chosen meanwhile comes with the next
// view.
void CXGameUIStage::SetBaseStatLV() {
  const CXFileIOGame& game = *GetSave<CXFileIOGame>();
  const CXFileIOBattleShip& ships = *GetSave<CXFileIOBattleShip>();
  XPlayerLevelIO(&own)[64] = m_XBaseLevelIO[0];
  for (int part = 0; part < kBaseParts; ++part) {
    own[part].fLV = game.m_XBaseLevelIO[part].fLV;
    CXGameUIPlayer::SetBaseLevelUpMax(own[part].fLV, part);
  }
  const int ship = own[0].iLast;
  const XPlayerLevelIO& saved = ships.m_XShipLevelIO[ship];
  Params().m_XGameVSBase[0][0].iShipValue = static_cast<int>(saved.XParts[4].fLV);
  own[0].fLV = saved.fLV;
  CXGameUIPlayer::SetBattleShipLevelUpMax(own[0].fLV, ship);
  const auto setWeapon = [&](int part, int weapon) {
    own[part].fLV = saved.XParts[weapon].fLV;
    CXGameUIPlayer::SetWeaponsLevelUpMax(own[part].fLV, weapon, ship);
  };
  for (int weapon = 0; weapon < 4; ++weapon) setWeapon(kShipWeapons[weapon], weapon);
  setWeapon(kShipWeapon5, 5);
}

void CXGameUIStage::OnTransform() {
  Initialize();
  OnMove();
  OnCheck();
}

void CXGameUIStage::OnRender2D() {
  OnDraw();
  ++m_iTick;
}

void CXGameUIStage::Initialize() {
  if (m_iTick != 0) return;
  const CXGameUIParams& params = Params();
  if (params.m_iBattle == 0) m_iAreaTime = 300;
  for (XAreaPointSet& point : m_XAreaPointSet) point.vPos.x += params.m_fWorldLimit[0];
}

void CXGameUIStage::OnMove() {
  OnMoveAreaPoint();
  OnMoveGameResult();
  OnMoveGameOver();
  OnMoveDefeat();
  OnMoveGameContinue();
  OnMoveStageClear();
  OnMoveButtonGameResult();
  OnMoveAreaTime();
}

void CXGameUIStage::OnDraw() {
  OnDrawGameOver();
  OnDrawGameResult();
  OnDrawGameContinue();
  OnDrawStageClear();
  OnDrawAreaGoMessage();
  OnDrawAreaTime();
}

void CXGameUIStage::OnCheck() {
  if (m_iAreaMessageTick != 0 && ++m_iAreaMessageTick > 240) m_iAreaMessageTick = 0;
  if (m_iAreaPassTick != 0 && ++m_iAreaPassTick >= 2) {
    m_iAreaPassTick = 0;
    XAreaPointSet& point = m_XAreaPointSet[std::clamp(m_iCurrentArea, 0, 9)];
    if (point.bPass == 0) {
      platform::log("m_XAreaPointSet[m_iCurrentArea].bPass %d (%d) \n", point.bPass,
                    m_iCurrentArea);
      point.bPass = 1;
    }
  }
  if (m_bResultShown != 0) {
    if (m_iResultTick != 0) ++m_iResultTick;
    if (m_iResultCountTick != 0) ++m_iResultCountTick;
  }
  if (m_iResultButtonTick != 0) ++m_iResultButtonTick;
  if ((m_bResultShown != 0 || m_bGameOverDone != 0) && m_bStopObjects != 0) SetObjectMoveStop(1);
  if (Params().m_iGameMode == MODE_COMBAT) CheckCombat();
}

// A combat battle is decided once neither team can pay for more units.
void CXGameUIStage::CheckCombat() {
  const XBattleState& scene = *GetBattleState();
  if (scene.m_iBattleTick < 30 || IsGameStageEnd() != 0) return;
  if (scene.m_XBattleGASReserve[0].fGAS > 0 || scene.m_XBattleGASReserve[1].fGAS > 0) return;
  if (++m_iCombatIdleTick <= kCombatIdle) return;
  CXObjManager& field = *GetObjManager();
  const int own = field.GetListCount(kGroupPlayer, {0, 0});
  const int enemies = field.GetListCount(kGroupEnemy, {0, 0});
  if (own != 0 && enemies != 0) {
    m_iCombatIdleTick = 0;
    return;
  }
  const bool won =
      own != 0 || (enemies == 0 && scene.m_XBattleGAS[0].fGAS >= scene.m_XBattleGAS[1].fGAS);
  if (won) {
    m_iStageClearTick = 1;
    Params().m_iCombatReturn = 1;
  } else {
    m_iGameOverTick = 1;
    m_iCombatDefeatTick = 1;
  }
}

void CXGameUIStage::OnDrawAreaGoMessage() {
  if (m_bResultShown != 0 || m_bGameOverDone != 0 || m_bStopObjects != 0 || m_bAreaMessageOff != 0)
    return;
  if (m_iAreaMessageTick == 0 || m_iAreaMessageTick > 150 || m_iGameOverTick != 0) return;
  if (m_iAreaMessageTick % 30 <= 14) return;
  const XRenderDESC desc;
  CXRender2D::DrawSpriteSDF(XBattleState::GetSheet(ui_battle12), {1000, 150, 0}, {0, 0, 0},
                            {0.8f, 0.8f, 0.8f}, &desc);
}
