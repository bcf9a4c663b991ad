#pragma once

#include "data/play_type.h"

class CXBox;
class CXGameUIBattleCreateButton;
class CXPlayer;
struct XBattleGAS;
struct XBattleState;
struct XGameBattleAttackPower;

// One frame of one production button: what a computer-played side decides, and the press itself.
// Both teams follow the same rules with numbers of their own; an enemy of the stage follows only
// the first few.
class Production {
 public:
  Production(CXGameUIBattleCreateButton& button, CXBox& base);

  // `tapped`: the player pressed the button; his wish stands above all rules.
  void Run(bool tapped);

 private:
  // What must be true before anybody asks for a unit, a level or a skill
  bool PrepareMineral();
  void PrepareUnit();

  // Computer: does it want to press?
  bool WantsPress();
  bool WantsUnit();
  bool WantsStageUnit();
  bool SparesCheapUnit() const;
  bool HasPlenty() const;
  void Help();
  bool IsStrongAndAffordable() const;
  bool WantsMineral();
  bool WantsSkill();

  // Computer: with charge and minerals at hand, is this the unit to spend them on?
  bool AgreesToUnit();
  bool HasStrongerUnit() const;
  bool SparesForDefence();
  bool PassesPower();
  bool PrefersStrong();
  bool PassesLadder();
  bool PassesWait();
  bool PassesBatch(int& batch);

  // The press; false when it came to nothing
  bool Press(bool tapped);
  bool PressUnit(bool tapped);
  bool PressMineral(bool tapped);
  bool PressSkill(bool tapped);
  void HintMinerals();

  CXPlayer* MakeUnit();
  void PlaceUnit(CXPlayer& unit);
  void BoostUnit(CXPlayer& unit);
  CXPlayer* ChooseTarget() const;
  void SetMissionAttack(CXPlayer& unit) const;

  // Numbers of the side's way to play, by their place in the player's team
  float Own(int place) const { return m_play[place + m_iOffset]; }
  float Common(int place) const { return m_play[place]; }
  bool HoldsBest() const;
  bool HoldsTop() const;
  bool IsGuarded() const;  // opponents stand before the base
  bool IsPressed() const;  // the base takes hits
  float RankShare() const;
  float OpponentGASMax() const;

  CXGameUIBattleCreateButton& m_button;
  CXBox& m_base;
  XBattleState& m_scene;
  XBattleGAS& m_gas;
  XGameBattleAttackPower& m_best;
  XBattlePlayType m_play;
  int m_iSide;
  int m_iOffset;  // of the enemy's numbers
  bool m_bPlayer;
  bool m_bFullRules;
  float m_fPrice;

  bool m_bGoesOn = false;  // the last unit has gone, or this press is a must: don't wait
  bool m_bRich = false;    // minerals to spare
  bool m_bMust = false;
  bool m_bSpends = false;  // a must, because minerals would go to waste
};
