#include <algorithm>

#include "app/surface.h"
#include "battle/random.h"
#include "battle/structures/box.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/object_names.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item.h"
#include "ui/battle/items/item_sides.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/sides.h"

// When the computer uses an item: always for the enemy's items, with automatic play for the
// player's too. The dice are thrown in the order of the rules.

namespace {

constexpr int kStrikeNames[2][5] = {
    {objectName("Shoot-ID_SPRITE_NUCLEARBOMB-Exp"), objectName("Shoot-ID_SPRITE_METEOR"),
     objectName("Shoot-ID_SPRITE_METEOR-Exp"), objectName("Shoot-ID_SPRITE_METEOR-Fire"),
     objectName("Shoot-ID_SPRITE_NUCLEARBOMB")},
    {objectName("eShoot-ID_SPRITE_NUCLEARBOMB-Exp"), objectName("eShoot-ID_SPRITE_METEOR"),
     objectName("eShoot-ID_SPRITE_METEOR-Exp"), objectName("eShoot-ID_SPRITE_METEOR-Fire"),
     objectName("eShoot-ID_SPRITE_NUCLEARBOMB")},
};
constexpr int kAttackMotion = 6;

bool Roll(float percent) { return CXSurface::IsRandom(100, percent) != 0; }
int LargeQuota() { return 8 + 4 * (RandomBelow(4)); }
int SmallQuota() { return 6 + 3 * (RandomBelow(4)); }

// An item's view of the field, and the wish to use it.
struct XThought {
  XThought(const CXGameUIItem& thinking, bool forcedUse)
      : item(thinking), side(thinking.m_iSide), forced(forcedUse) {
    const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
    const bool colony = (params.m_iGameMode == MODE_STAGE || params.m_iGameMode == MODE_COLONY) &&
                        params.m_iStageKind == MISSION_ITEMS;
    if (colony) need = 2 + RandomBelow(4);
  }

  int Updated(int which) const {
    return static_cast<int>(GetObjManager()->m_vecUnits[which].size());
  }
  int Own() const { return Updated(side.iSide); }
  int Opposing() const { return Updated(1 - side.iSide); }
  int BattleTick() const { return GetBattleState()->m_iBattleTick; }

  void Refuse(bool when) { use = use && !when; }
  void Dare(bool when) {
    if (when && Roll(1)) use = true;
  }
  void NeedOwn() { Refuse(need != 0 && Own() < need); }
  void NeedOpposing() { Refuse(need != 0 && Opposing() < need); }

  template <class Test>
  int Count(int group, Test test) const {
    int count = 0;
    ForEachPlayer(group, [&](const CXPlayer& unit) { count += test(unit) ? 1 : 0; });
    return count;
  }
  // A hero in a walker counts by the walker: that one takes the hits and deals them.
  template <class Test>
  int CountOwn(Test test) const {
    return Count(side.OwnUnits(), [&](const CXPlayer& unit) {
      const CXPlayer* walker = GetWalker(unit);
      return IsFightingOrInWalker(unit) && test(walker != nullptr ? *walker : unit);
    });
  }
  // Strikes of the side's own items that are still falling. Some items look at them in colony
  // battles only.
  int Strikes(bool always) const {
    if (!always && need == 0) return 0;
    const auto& names = kStrikeNames[side.iSide];
    return Count(side.OwnShots(), [&](const CXPlayer& shot) {
      return std::find(std::begin(names), std::end(names), shot.GetNameID()) != std::end(names);
    });
  }
  int Stimpacks() const {
    return CountOwn([](const CXPlayer& unit) { return unit.m_iBusterTime != 0; });
  }
  int OwnAuras() const {
    return Count(kGroupFx, [&](const CXPlayer& fx) {
      const CXPlayer* master = fx.m_ppTarget[ID_TARGET_LINK];
      if (fx.GetNameID() != objectName("Fx-ID_SPRITE_FX_PARTICLE12") || master == nullptr)
        return false;
      const CXBox* box = const_cast<CXPlayer*>(master)->AsBox();
      return box != nullptr ? box->m_iBaseIndex % 2 == side.iSide
                            : master->m_iGroup == side.OwnUnits();
    });
  }
  int OpposingIce() const {
    return Count(kGroupFx, [&](const CXPlayer& fx) {
      const CXPlayer* master = fx.m_ppTarget[ID_TARGET_LINK];
      return fx.GetNameID() == objectName("Fx-ID_SPRITE_FX_PARTICLE12-ICED") && master != nullptr &&
             master->m_iGroup == side.OpposingUnits();
    });
  }
  float BaseShare() const {
    const CXBox* base = side.OwnBase();
    return base != nullptr && base->m_fFullHP > 0 ? base->m_fHP / base->m_fFullHP : 0;
  }
  bool IsFull(const XBattleGAS& gas, const char* prefix) const {
    if (!::IsFull(gas)) return false;
    platform::log(
        "%sXManager->m_pXGameUIScene->m_XBattleGAS[XBattleState::ID_GROUP_BASE_PLAYER01]."
        "iUnitTotal %d, %d",
        prefix, gas.iUnitCount, gas.iUnitTotal - 1);
    return true;
  }

  const CXGameUIItem& item;
  const XItemSide side;
  bool forced;
  bool use = true;
  int need = 0;  // units that must stand on the field in a colony battle
};

void Heal(XThought& it) {
  it.Refuse(it.CountOwn([](const CXPlayer& unit) { return unit.m_fHP <= unit.m_fFullHP / 2; }) ==
            0);
  it.NeedOwn();
}

void Critical(XThought& it) {
  const int strong =
      it.CountOwn([](const CXPlayer& unit) { return unit.m_fHP >= unit.m_fFullHP * 0.3f; });
  it.Refuse(strong == 0 || it.Strikes(it.side.iSide == 0) != 0);
  it.NeedOwn();
}

void Shield(XThought& it) {
  it.Refuse(it.Stimpacks() != 0 || it.OpposingIce() != 0 || it.Own() == 0);
  it.Refuse(it.Opposing() == 0 || it.Strikes(it.side.iSide == 0) != 0);
  it.NeedOpposing();
  it.NeedOwn();
}

void Skill(XThought& it) {
  const int striking = it.CountOwn(
      [](const CXPlayer& unit) { return unit.m_XRenderDESC.iCurMotion == kAttackMotion; });
  it.Refuse(it.Stimpacks() != 0 || striking == 0 || it.Strikes(it.side.iSide == 0) != 0);
  it.NeedOwn();
}

void Ice(XThought& it) {
  const int targets = it.Count(it.side.OpposingUnits(), [](const CXPlayer& unit) {
    return IsFighting(unit) && unit.m_iBossID == 0;
  });
  it.Refuse(targets == 0 || it.OwnAuras() != 0 || it.Opposing() == 0 || it.Strikes(false) != 0);
  it.NeedOpposing();
}

void Mineral(XThought& it) {
  const XBattleGAS& gas = it.side.GAS();
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const bool beginner =
      it.side.iSide == 0 && params.m_iGameMode == MODE_STAGE && params.GetClearedStages() < 10;
  it.Refuse(gas.fGAS > gas.fGASMax / 2 || gas.bIncomePause != 0 || it.BattleTick() < 600);
  it.Refuse(!beginner && it.side.OwnBase()->m_iBaseUpgradeLV < 3);
}

void BaseShield(XThought& it) {
  it.Refuse(it.BaseShare() >= 0.2f);
  if (it.forced) it.use = true;
}

void Nuclear(XThought& it) {
  it.Dare(true);
  it.NeedOpposing();
  it.Refuse(it.OwnAuras() != 0 || it.OpposingIce() != 0);
}

// Items that wait until the battle is old enough, and come earlier when the player has used his.
void Meteor(XThought& it) {
  it.Dare(true);
  it.Refuse(it.item.m_iTick <= 299 || it.BattleTick() < 1800);
  it.Dare(it.item.m_iWaitTick > it.item.m_iWaitLimit);
  it.Refuse(it.Opposing() < LargeQuota());
  it.Dare(it.BaseShare() < 0.07f);
  it.Refuse(it.OwnAuras() != 0 || it.OpposingIce() != 0);
}

void Lightning(XThought& it) {
  it.Dare(true);
  it.Refuse(it.item.m_iTick <= 449 || it.BattleTick() < 2100);
  it.Dare(it.item.m_iWaitTick > it.item.m_iWaitLimit);
  it.Refuse(it.Opposing() < LargeQuota());
  it.Dare(it.BaseShare() < 0.05f);
  const XBattleGAS& player = it.side.OpposingGAS();
  it.Refuse(it.Strikes(true) != 0);
  it.Refuse(it.IsFull(player, ""));
  it.Refuse(player.iCoolTimeItemTick != 0);
}

void CoolingTime(XThought& it) {
  const CXGameUIParams& params = *CXGameUIParams::GetInstPtr();
  const XBattleGAS& gas = it.side.GAS();
  it.Dare(true);
  it.Refuse(it.item.m_iTick <= 599 || it.BattleTick() <= 2339 || it.Own() > LargeQuota());
  it.Dare(it.BaseShare() < 0.05f);
  if (params.m_iGameMode == MODE_SHARK && params.m_iStageKind == MISSION_NONE &&
      params.m_iMissionParams[1] == 7)
    it.use = params.m_iBaseDistanceShark == 0;  // the march is over
  it.Refuse(gas.fGASMax < 3000 || it.IsFull(it.side.OpposingGAS(), "2. "));
  it.Refuse(gas.IsSilenced());
  it.Refuse(!it.side.HasFirstBase() || it.side.HasTooDearUnits());
}

void ZombieBomb(XThought& it) {
  it.Refuse(it.item.m_iTick <= 749 || it.BattleTick() < 2520);
  it.Dare(it.BaseShare() < 0.15f);
  it.Refuse(it.Strikes(true) != 0 || it.Opposing() < SmallQuota());
  it.Refuse(it.side.GAS().iCoolTimeItemTick != 0);
}

void Stimpack(XThought& it) {
  it.Refuse(it.item.m_iTick <= 899 || it.BattleTick() < 2700);
  it.Dare(it.BaseShare() < 0.05f);
  it.Refuse(it.Own() < LargeQuota() || it.Stimpacks() != 0);
}

constexpr void (*kRules[])(XThought&) = {
    nullptr, Heal,    Critical, Shield,    Skill,       Ice,        Mineral,  BaseShield,
    Nuclear, nullptr, Meteor,   Lightning, CoolingTime, ZombieBomb, Stimpack,
};

// Rules that look at the opposing base, or at the own one, end without it.
bool LacksBase(const CXGameUIItem& item) {
  const XItemSide side(item.m_iSide);
  if (item.m_iKind == ID_COUNTITEM_BASESHIELD) return side.OwnBase()->m_iHPRefill != 0;
  const bool strikes =
      item.m_iKind >= ID_COUNTITEM_METEOR && item.m_iKind <= ID_COUNTITEM_COOLINGTIME;
  return strikes && side.OpposingBase() == nullptr;
}

}  // namespace

bool CXGameUIItem::IsUseful() {
  if (m_iKind < 1 || m_iKind > ID_COUNTITEM_STIMPACK || kRules[m_iKind] == nullptr) return false;
  CXGameUIItemManager& manager = *GetBattleState()->m_pXGameUIItemManager;
  int& force = manager.m_bForceUse[m_iSide][ID_COUNTITEM_BASESHIELD];
  const bool forced = m_iKind == ID_COUNTITEM_BASESHIELD && force != 0;
  if (forced) force = 0;
  XThought thought(*this, forced);
  const bool hesitates = Roll(30);
  if (!forced) {
    thought.use = m_iTick >= 20 && !hesitates;
    if (m_iSide == 0 && !thought.use) return false;
    const auto& ending = manager.m_listDelete;
    if (std::any_of(ending.begin(), ending.end(),
                    [this](const CXGameUIItem* item) { return item->m_iSide == m_iSide; }))
      return false;
  }
  if (LacksBase(*this)) return false;
  kRules[m_iKind](thought);
  return thought.use;
}
