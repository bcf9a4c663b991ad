#pragma once

#include <memory>
#include <vector>

#include "ui/modes/campaign.h"
#include "ui/modes/squad_roll.h"
#include "ui/widgets/sheet_button.h"

class CXCampaignFxManager;
class CXGameUIScene;
struct VXSPRITE;
struct XCampaignSaveEntry;

// What is fixed about a building of the colony.
struct XCampaignBuildingInfo {
  int iMapX, iMapY;  // from the map's origin
  int iZone;         // 0, 2, 4 or 6
  int iEarnLVMin, iEarnLVMax;
  int iBaseLVMin, iBaseLVMax;
  int iEnemyFamily;  // 0 heroes, 1 droids, 2 bugs, 3 devils; from 537 on the same with a ship
  int iEarnKind;     // 0 gold, 1 gems, 2 black stones
  int iBattleKind;   // 0 to 8: size and rules of its battle
  int iEnemyID[3];   // parameters of the battle, see m_iMissionParams
};
extern const XCampaignBuildingInfo c_XCampaignBuildings[XCampaignState::kBuildings];

// A building of the colony map, with the enemy who holds it. Conquered buildings have no enemy any
// more, and earn as if their battle had been of kind 0.
class CXCampaignBuildings {
 public:
  static constexpr int kLevels = 10;
  static constexpr int kFirstShipFamily = 537;

  explicit CXCampaignBuildings(int building);
  virtual ~CXCampaignBuildings() = default;

  static int GetEnableEarn(float base, float factor, float level, int battleKind);
  static int GetEnableCost(float base, float factor, float level);

  XCampaignSaveEntry& GetSaved() const;
  int GetFamily() const;  // 0 to 3
  bool HasShip() const { return m_iEnemyFamily >= kFirstShipFamily; }
  // Highest level, which nothing raises
  bool IsFull() const { return m_iBuildingLV >= kLevels - 1; }

  // What it earns in half an hour, and what the next level takes
  int GetYield() const;
  int GetUpgradePrice() const;  // gold
  int GetFinishPrice() const;   // gems, to have a running upgrade at once
  int GetUpgradeTime() const;   // seconds

  const XCampaignBuildingInfo& m_XInfo;
  int m_iBuildIndex;
  int m_iBuildingLV;  // 0 to 9
  int m_bConquered;
  int m_iEarnKind;
  int m_iTapTick = 0;  // the last touch on the panel's button

  // The enemy
  int m_iEnemyPlayType = 0;
  int m_iEnemyFamily = 0;
  int m_iBaseLV = 0;
  int m_iBattleKind = 0;
  int m_iEnemyID[3] = {};
  std::unique_ptr<XSquadGear> m_pEnemyGear;
};

// What the colony earned and built in one frame. Whatever changed is saved once, when the frame's
// pass over the buildings ends.
class CXCampaignLedger {
 public:
  static constexpr int kCycle = 1800;             // seconds
  enum Production { kIdle, kProducing, kReady };  // of a cycle; the save holds it

  CXCampaignLedger() = default;
  ~CXCampaignLedger();
  CXCampaignLedger(const CXCampaignLedger&) = delete;
  CXCampaignLedger& operator=(const CXCampaignLedger&) = delete;

  void EndProduction(const CXCampaignBuildings& building);
  bool EndUpgrade(CXCampaignBuildings& building);  // whether it has just been finished
  static bool IsReady(const CXCampaignBuildings& building);
  static bool CanUpgrade(const CXCampaignBuildings& building);
  int Collect(const CXCampaignBuildings& building);  // the amount

  void StartUpgrade(CXCampaignBuildings& building);   // paid with gold
  void FinishUpgrade(CXCampaignBuildings& building);  // paid with gems
  void TakeLevelUp(CXCampaignBuildings& building);    // its effect is shown once

 private:
  bool IsOver(int& start, int length);
  void RaiseLevel(CXCampaignBuildings& building);

  bool m_bMoney = false, m_bStones = false, m_bBuildings = false;
};

// The map, which one file moves and another one draws
inline constexpr int kMapFadeFrames = 19;
inline constexpr XSheetFrame kMapClose{ui_shop11, 1, 1, {1090, 40}, 0.55f};
inline constexpr XSheetFrame kMapPanel{ui_battle02, 17, 0, {568, 320}, 1};
inline constexpr XSheetFrame kMapAction{ui_battle02, 6, 0, {665, 405}, 0.7f};

// What the one button of the chosen building's panel does next.
enum class ColonyStep { kNone, kAttack, kFinish, kCollect, kUpgrade };
ColonyStep GetColonyStep(const CXGameUIScene& scene);

inline constexpr int kMostFlights = 20;       // of one frame
void CountColonyMoney(CXGameUIScene& scene);  // while the counters show what comes in

// Players on each side of the chosen building's battle; 0: a boss who is alone.
int GetColonyTeam();

// Drawings that the map shares: the picture of a building's kind of battle, and a gauge.
void SetBattleColonyMission(const CXCampaignBuildings& building, XRenderDESC& desc);
void OnDrawUIBattleCampaignHPBar(const PVRTVec3& pos, const PVRTVec3& scale, float value,
                                 float most);
// The building as the map shows it; lit when it is the chosen one.
XSheetFrame GetBuildingFrame(const CXGameUIScene& scene, const CXCampaignBuildings& building,
                             bool lit);

enum CampaignFx {
  ID_CAMPAIGN_FX_GOLD,  // coins and stones that fly to the counters
  ID_CAMPAIGN_FX_GEM,
  ID_CAMPAIGN_FX_STONE,
  ID_CAMPAIGN_FX_LEVELUP  // played once over a building
};

// An effect of the colony: something earned on its way to the counters, or a new level.
class CXCampaignFx {
 public:
  virtual ~CXCampaignFx() = default;
  void OnTransform(CXCampaignFxManager& manager);
  void OnRender2D(CXCampaignFxManager& manager);

  int m_iState = 0;  // 3: leaves after this frame's picture
  int m_iKind = 0;   // CampaignFx
  int m_iCurTick = 0;
  int m_iDelay = 0;  // frames before it shows
  const VXSPRITE* m_pVxSprite = nullptr;
  PVRTVec3 m_vPos{0, 0, 0};  // on the screen; a level-up's from the map's origin
  PVRTVec3 m_vMove{0, 0, 0};
  PVRTVec3 m_vTarget{0, 0, 0};

 private:
  void DrawFlight() const;
  bool DrawLevelUp() const;
};

// The effects that run over the colony map and the hub.
class CXCampaignFxManager {
 public:
  static constexpr int kMostForLevelUp = 49;

  CXCampaignFx& CreateObj(int kind);  // joins with the next step
  void OnTransform();
  void OnRender2D();
  void OBM_SendDelObjMsg(CXCampaignFx& fx);
  size_t GetCount() const { return m_listObj.size(); }

  // One unit of a currency flies from a place to its counter, both scattered.
  void Fly(int kind, const PVRTVec3& from);
  void ShowLevelUp(const CXCampaignBuildings& building, const VXSPRITE* sheet);

 private:
  void OBM_ListAddProc();
  void OBM_MessageProc();

  std::vector<std::unique_ptr<CXCampaignFx>> m_listObj;
  std::vector<std::unique_ptr<CXCampaignFx>> m_listAdd;
};
