#pragma once

#include <array>

// One unit or base part of a battle side.
struct XGameVSPlayer {
  struct XPart {
    float fLV = 0;
    float fValue = 0;
  };

  int iType = 0;    // family: 0 heroes, 1 droids, 2 bugs, 3 devils
  int iLV = 0;      // 0: empty
  XPart XParts[8];  // [0] to [2] attack levels, [3].fLV half cost, [5].fLV costume
  int iPlayType = 0;
  float fCostumeExp = 0;
  int iShipIndex = 0;
  int iShipValue = 0;  // [0]: the base may advance; in m_XGameVSBase the level of ship part 4
  int iMechanicID = 0;
  float fSortKey = 0;
  int iObjectID = 0;
};

// What a suit or costume does, most as a share of what the unit has. Costumes know the first
// twelve.
enum SuitAbility {
  kAbilityHP,
  kAbilityAttack,  // the first of three
  kAbilityCritical = 4,
  kAbilityAG,
  kAbilityUT,
  kAbilitySpeed,
  kAbilityCost,        // lowers it
  kAbilityTraining,    // the next unit is ready sooner
  kAbilityAttackTime,  // shorter waits after the first attack
  kAbilitySkillTime,   // and after the others
  kAbilityShield,      // those from here on switch something on
  kAbilityGiant,
  kAbilityZombie,
  kAbilitySkills,
  kAbilityBreaker,  // of structures
  kAbilityLife,
  kAbilityQuickness,
  kAbilitySafety,
  kAbilityBuster,
  kAbilityShadow,
  kSuitAbilities
};
using XSuitsAbility = std::array<float, kSuitAbilities>;

// The suits that a unit wears and the sum of what they do.
struct XGameGetSuits {
  int iSuitsID[4] = {};
  int iMechanicSlot = 0;
  int iSpare[3] = {};
  XSuitsAbility fAbility{};
  int iPilotLV = 0;
};

struct XGameBattleFactoryItem {
  int iState = 0;  // guards: strikes of the opponent that they still take
  int iLV = 0;     // uses in this battle; 0: not in use
  int bOwned = 0;
};

// Who fights: per battle side (0 is the player) its units, bases, decks, suits and factory items.
class CXGameRosters {
 public:
  // Bonuses change a unit's figures in place: HP, three attacks, critical, AG, UT, cost.
  void SetEquipSuits(int family, int unit, float& HP, float& A1, float& A2, float& A3,
                     float& critical, float& AG, float& UT, float& cost) const;
  void SetEnemyEquipSuits(int side, int unit, float& HP, float& A1, float& A2, float& A3,
                          float& critical, float& AG, float& UT, float& cost) const;
  void SetEquipCostumeID(int hero, int costume, float& HP, float& A1, float& A2, float& A3,
                         float& critical, float& AG, float& UT, float& cost) const;
  void SetEquipCostumeExp(int side, int hero, int costume, float& HP, float& A1, float& A2,
                          float& A3, float& critical, float& AG, float& UT, float& cost) const;
  void SetAttackParams(int family, int unit, float& a, float& b, float& c) const;
  static bool IsEnableCostumeID(int id);  // a hero's element id, 99 and up
  // All 0 for a hero's own look, costume 0.
  static const XSuitsAbility& GetCostumeBonus(int hero, int costume);
  void ResetGetSuits();  // sides 0 to 5, but not the player's factory items
  void ResetSuitsAbility();
  // The entry of a unit, by its type id, in a side's units and suits: that of its number within its
  // family, or any free one for a guest from another family.
  int FindEntry(int side, int type) const;

  // First index: battle side
  XGameVSPlayer m_XGameVSPlayer[8][128];    // units; [0][0].iType is the player's battle family
  XGameVSPlayer m_XGameVSBase[8][128];      // [0] to [12]: levels of the base parts
  XGameVSPlayer m_XGameVSMechanic[8][128];  // entry n: level of mechanic 140000 + n
  XGameVSPlayer m_XGameNewDeck01[8][8];
  XGameVSPlayer m_XGameNewDeck02[8][8];
  XGameGetSuits m_XGameGetSuits[8][128];
  float m_fVSSuitsLV[8][128] = {};                      // suit id - 100145
  XGameBattleFactoryItem m_XBattleFactoryItem[8][128];  // item id - 225

  XSuitsAbility m_fSuitsAbility[8][128] = {};  // the player's suits; first index: FAMILY

  // The sides as last loaded
  XGameVSPlayer m_XGameVSPlayerSaved[8][128];
  XGameVSPlayer m_XGameVSBaseSaved[8][128];
  XGameGetSuits m_XGameGetSuitsSaved[8][128];
  float m_fVSSuitsLVSaved[8][128] = {};
  XGameBattleFactoryItem m_XBattleFactoryItemSaved[8][128];
};
