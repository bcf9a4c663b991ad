// What a player buys helps him: each row puts one thing on, plays the same short scene with and
// without it, and compares one figure. All figures are the better the larger they are.

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

#include "battle/objects/item.h"
#include "battle/objects/render_camera.h"
#include "battle/units/player.h"
#include "data/equipment.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/unit_families.h"
#include "real_battle.h"
#include "ui/battle/items/item.h"
#include "ui/battle/joystick_layout.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/production/gas.h"
#include "ui/battle/stage/stage.h"

namespace {

// Unit types count from 1 while the rows of the save count from 0, so the hero's row is `kHero -
// 1` in the code below.
constexpr int kHero = 1, kFoe = 106;
constexpr float kOwnPlace = 1750, kFoePlace = 2000;

// A battle in which only the scenes make units.
struct Field {
  Field() { Start(); }

  // What was bought counts from the start of a battle.
  void Start() {
    // Rows call this again on the same field, so a new battle replaces the one before. Pointers
    // and references into the old one must be fetched anew afterwards, as the figures do.
    EXPECT_TRUE(battle.game.startStage(iStage));
    // Waits until fighting is allowed, but gives up after 300 steps so that a stuck opening cannot
    // hang the test.
    for (int i = 0; i < 300 && IsFightOnHold(); ++i) battle.game.steps(1);
    battle.StopEnemy();
    battle.KeepBases();
    // Forgets the tap of the previous row. Whoever wants one must therefore set `iItem` after this
    // call, as `MakeItem` does.
    iItem = 0;
  }

  // Compares addresses only and never looks into `unit`, so `Lived` may ask about a hero that the
  // manager has already dropped.
  bool IsThere(const CXPlayer* unit) {
    for (const CXObj* other : battle.manager().m_listType[kGroupPlayer])
      if (other == unit) return true;
    return false;
  }

  // Scenes count `frame` up from 0, so the item is tapped once in each, and before the step, which
  // then already runs with it. Scenes that call `steps` directly, such as `Walked`, never tap.
  void Frame(int frame) {
    constexpr int kItemFrame = 60;
    if (frame == kItemFrame && iItem != 0) TapItem();
    battle.game.steps(1);
  }

  void TapItem() {
    // A bomb falls where the player looks.
    if (iItem == ID_COUNTITEM_NUCLEAR)
      for (CXObj* foe : battle.manager().m_listType[kGroupEnemy])
        GetCamera()->SetTarget(foe->AsPlayer());
    // The `return` ends the search at the first match, so one tap spends one item even if several
    // of the kind are in stock. Getting past the loop means that the item never arrived, which
    // would otherwise pass for a thing without effect.
    for (const auto& item : battle.scene().m_pXGameUIItemManager->m_listItem[0])
      if (item->m_iKind == iItem) return platform::tap(item->m_vPos.x, item->m_vPos.y);
    ADD_FAILURE() << "no item " << iItem;
  }

  RealBattle battle;
  int iItem = 0;   // that the player taps a little later
  // The constructor has already started stage 0 when a caller can set this, so another value
  // counts only from the next `Start`.
  int iStage = 0;  // early ones have rules of their own for what falls
};

using Figure = float (*)(Field&);

// What a hero's blows take from somebody who only stands there.
float Strike(Field& field, int frames, int foeItem, int seed = 1) {
  // The same seed for the plain scene and the one with the item keeps luck from making the
  // difference between them.
  platform::seedRandom(seed);
  CXPlayer* own = field.battle.Put(kHero, 0, kOwnPlace);
  CXPlayer* foe = field.battle.Put(kFoe, 1, kFoePlace);
  // Lets both units enter the field before their values are overwritten.
  field.battle.game.steps(3);
  if (foeItem != 0) field.battle.scene().m_pXGameUIItemManager->Add(1, foeItem, 100)->OnUseItem();
  // Far more than a blow takes, so the foe outlasts the scene. A float near 1e7 still tells whole
  // points apart, but much smaller losses would be rounded away in the subtraction below.
  constexpr float kHP = 1e7f;
  float dealt = 0;
  for (int frame = 0; frame < frames; ++frame) {
    own->m_fHP = own->m_fFullHP;
    foe->m_fHP = foe->m_fFullHP = kHP;
    // Blows can throw their target. Putting it back before each frame keeps the distance, and so
    // the number of blows, comparable between scenes.
    foe->m_vTransform.x = kFoePlace;
    foe->m_bHold = 1;
    field.Frame(frame);
    // The foe was full before the step, so this adds the loss of one frame: 9999940 HP left adds
    // 60. Without the refill above, old losses would be counted again in each frame.
    dealt += kHP - foe->m_fHP;
  }
  // The same battle serves the next scene, where leftover fighters would join in.
  field.battle.ClearUnits();
  return dealt;
}

// A row holds a plain function pointer that takes only the field, so wrappers like this one fix
// the other arguments. `Compare` also uses the pointer as the key of the plain result.
float Dealt(Field& field) { return Strike(field, 3000, 0); }
// Skills come sooner to heroes of some levels, by chance.
float DealtByVeterans(Field& field, int count, int frames = 3000) {
  float& level = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][kHero - 1].fLV;
  // Set before `Strike` puts the hero on the field and taken back to 0 afterwards, so that figures
  // like `Dealt` go on with a hero without levels.
  level = 20;
  float dealt = 0;
  // One fight for each seed from 1 to `count`; the sum evens out the luck of a single one. Each
  // fight counts its frames from 0 and so taps an item of its own.
  for (int seed = 1; seed <= count; ++seed) dealt += Strike(field, frames, 0, seed);
  level = 0;
  return dealt;
}
float DealtBySomeVeterans(Field& field) { return DealtByVeterans(field, 5); }
// One skill more doesn't count for much in a long fight.
float DealtSoonByVeterans(Field& field) { return DealtByVeterans(field, 5, 600); }
// The foe has its shield in the plain scene too, so the ratio shows what the bought item does
// against a shield and not what the shield does.
float DealtToShielded(Field& field) { return Strike(field, 400, ID_COUNTITEM_SHIELD); }
float DealtByFrozen(Field& field) { return Strike(field, 400, ID_COUNTITEM_ICE); }

// How long a hero lives among foes whom nobody can beat.
float Lived(Field& field) {
  platform::seedRandom(1);
  const CXPlayer* own = field.battle.Put(kHero, 0, kOwnPlace);
  CXPlayer* foe = field.battle.Put(kFoe, 1, kFoePlace);
  field.battle.game.steps(3);
  int frame = 0;
  // The hero is not healed here, as his end is what is measured. The limit of 3000 frames ends the
  // scene for a hero who doesn't fall, and also caps the ratio.
  for (; frame < 3000 && field.IsThere(own); ++frame) {
    foe->m_fHP = foe->m_fFullHP = 1e7f;
    // A fixed attack, set again in each frame, makes the hero's life depend on his own side only.
    foe->m_fAP = 60;
    field.Frame(frame);
  }
  field.battle.ClearUnits();
  return static_cast<float>(frame);
}

// What a hero deals who is nearly beaten.
float DealtAtLast(Field& field) {
  platform::seedRandom(1);
  CXPlayer* own = field.battle.Put(kHero, 0, kOwnPlace);
  CXPlayer* foe = field.battle.Put(kFoe, 1, kFoePlace);
  field.battle.game.steps(3);
  constexpr float kHP = 1e7f;
  float dealt = 0;
  for (int frame = 0; frame < 900; ++frame) {
    // Set in each frame, so neither healing nor blows move him away from 8 percent for longer than
    // one step.
    own->m_fHP = own->m_fFullHP * 0.08f;
    foe->m_fHP = foe->m_fFullHP = kHP;
    // The foe is not held as in `Strike`, because some help only comes as an answer to a blow. An
    // attack of 1 lets it strike with little harm to the hero.
    foe->m_fAP = 1;
    field.Frame(frame);
    dealt += kHP - foe->m_fHP;
  }
  field.battle.ClearUnits();
  return dealt;
}

// What a unit takes from a base.
float BrokenBy(Field& field, int type, int seed = 1) {
  platform::seedRandom(seed);
  CXBox* base = GetLiveBase(1);
  CXPlayer* own = field.battle.Put(type, 0, base->m_vTransform.x - 400);
  field.battle.game.steps(3);
  float broken = 0;
  for (int frame = 0; frame < 600; ++frame) {
    own->m_fHP = own->m_fFullHP;
    // The sum below takes the whole gap to full HP in each frame, so it counts a loss once only if
    // the bases are whole again before each step.
    field.battle.KeepBases();
    field.Frame(frame);
    broken += base->m_fFullHP - base->m_fHP;
  }
  field.battle.ClearUnits();
  return broken;
}

float Broken(Field& field) { return BrokenBy(field, kHero); }

float Walked(Field& field) {
  const CXPlayer* own = field.battle.Put(kHero, 0, 900);
  // Leaves out the time of entering and starting to walk; only the next 60 steps are measured.
  field.battle.game.steps(60);
  const float from = own->m_vTransform.x;
  field.battle.game.steps(60);
  const float way = own->m_vTransform.x - from;
  field.battle.ClearUnits();
  return way;
}

// A value that a unit has when it enters the field.
template <class Value>
float Fresh(Field& field, int type, Value value) {
  const CXPlayer* own = field.battle.Put(type, 0, 900);
  field.battle.game.steps(3);
  // Read before `ClearUnits`, after which `own` must not be used any more.
  const float result = value(*own);
  field.battle.ClearUnits();
  return result;
}
float Agility(Field& field) {
  return Fresh(field, kHero, [](const CXPlayer& own) { return own.m_fAG; });
}
float LastPower(Field& field) {
  return Fresh(field, kHero, [](const CXPlayer& own) { return own.m_fUT; });
}
// A product, so gains in health and attack multiply: 1.3 times the HP and 1.2 times the attacks
// give 1.56 times the worth.
float Worth(Field& field, int type) {
  return Fresh(field, type, [](const CXPlayer& own) {
    return own.m_fFullHP * (own.m_fAP + own.m_fAP2 + own.m_fAP3);
  });
}

// The hero must have a button in the current battle, because the result of the search is
// dereferenced without a check.
CXGameUIBattleCreateButton& HeroButton(Field& field) {
  return **std::find_if(field.battle.scene().m_vecPlayerButtons.begin(),
                        field.battle.scene().m_vecPlayerButtons.end(), [](const auto& button) {
                          return button->IsUnit() && button->m_iID == kHero;
                        });
}

// How fast the next hero is ready.
float Trained(Field& field) {
  XCoolTimeAttack& charge = HeroButton(field).m_XCoolTime;
  // From an empty charge, what five steps add is a measure of speed.
  charge.fCharge = 0;
  field.battle.game.steps(5);
  return charge.fCharge;
}

// Turned over because a lower price is better: going from 100 to 80 gives a ratio of 1.25.
float Cheapness(Field& field) { return 1 / HeroButton(field).GetPrice(); }

float Earned(Field& field) {
  XBattleGAS& gas = field.battle.scene().m_XBattleGAS[0];
  gas.fGAS = 0;
  // Uses `Frame` so that a tapped item counts: it comes at frame 60 and has the last 30 of the 90
  // steps to pay out.
  for (int frame = 0; frame < 90; ++frame) field.Frame(frame);
  return gas.fGAS;
}

// How many minerals the base holds once its button is at the top.
float Held(Field& field) {
  XBattleGAS& gas = field.battle.scene().m_XBattleGAS[0];
  for (int frame = 0; frame < 900; ++frame) {
    // Filled before each tap, so that raising the maximum depends on the button and not on the
    // income.
    gas.fGAS = gas.fGASMax;
    if (frame % 4 == 0) platform::tap(85, 550);
    field.Frame(frame);
  }
  return gas.fGASMax;
}

// The gold of a few beaten foes.
float Gold(Field& field) {
  // A reference to the running total of the stage, while `before` is a copy. The difference at the
  // end is what this scene alone brought in.
  const float& gold = GetGameUIStage()->m_XGameResult.fGetGold;
  const float before = gold;
  CXPlayer* own = field.battle.Put(kHero, 0, kOwnPlace);
  for (int i = 0; i < 3; ++i) field.battle.Put(kFoe, 1, kFoePlace + 20.0f * i);
  field.battle.game.steps(3);
  for (CXObj* foe : field.battle.manager().m_listType[kGroupEnemy]) foe->AsPlayer()->m_fHP = 1;
  for (int frame = 0; frame < 1200; ++frame) {
    own->m_fHP = own->m_fFullHP;
    field.Frame(frame);
  }
  field.battle.ClearUnits();
  return gold - before;
}

// What a base keeps while a foe beats on it.
float Spared(Field& field) {
  platform::seedRandom(1);
  const CXBox* base = GetLiveBase(0);
  CXPlayer* foe = field.battle.Put(kFoe, 1, base->m_vTransform.x + 300);
  field.battle.game.steps(3);
  // Starts at 1 so that a base without a scratch doesn't divide by zero below. A loss of 499 gives
  // 1e6 / 500 = 2000, and no loss at all gives 1e6.
  float lost = 1;
  for (int frame = 0; frame < 900; ++frame) {
    foe->m_fHP = foe->m_fFullHP;
    field.battle.KeepBases();
    field.Frame(frame);
    lost += base->m_fFullHP - base->m_fHP;
  }
  field.battle.ClearUnits();
  return 1e6f / lost;
}

// How soon some power-ups have fallen from crowds of foes. Each kind falls once for a while.
float Dropped(Field& field) {
  platform::seedRandom(1);
  constexpr int kSome = 6, kCrowds = 60;
  const auto& cooling = field.battle.scene().m_pXGameUIItemManager->m_iCoolTick[0];
  int crowd = 1;
  for (; crowd < kCrowds; ++crowd) {
    CXPlayer* own = field.battle.Put(kHero, 0, kOwnPlace);
    for (int i = 0; i < 10; ++i) field.battle.Put(kFoe, 1, kFoePlace);
    field.battle.game.steps(3);
    for (CXObj* foe : field.battle.manager().m_listType[kGroupEnemy]) foe->AsPlayer()->m_fHP = 1;
    for (int frame = 0; frame < 240; ++frame) {
      own->m_fHP = own->m_fFullHP;
      field.Frame(frame);
    }
    field.battle.ClearUnits();
    // Kinds that have just fallen have a tick other than 0. The loop ends once at least `kSome` of
    // them are cooling at the same time, that is when the zeros are down to the size less 6.
    if (std::ranges::count(cooling, 0) <= std::ssize(cooling) - kSome) break;
  }
  // Fewer crowds are better: done at the fourth gives 0.25, at the sixth 0.167, a ratio of 1.5.
  // Without success it is 1 / 60.
  return 1.0f / static_cast<float>(crowd);
}

// How many unit cards fall from a crowd of foes that is beaten at once. They are rare: a whole
// deck, whose units the base can pay for, makes them likelier.
float Cards(Field& field) {
  constexpr int kDeck = 8, kCrowd = 400, kAge = 150;  // younger foes leave none
  CXFileIOGameExt& units = *GetSave<CXFileIOGameExt>();
  for (int i = 0; i < kDeck; ++i) {
    units.m_XPlayerLevelIO[kLevelHeroes][i].bBuy = 1;
    units.m_XBattleSlot[kLevelHeroes][i] = {1, kUnitFamilies[kHeroes].iFirstSlot + i};
  }
  // The buttons were made from the old deck, so they are built again after the slots have changed.
  field.battle.scene().ResetBattleCreateButtons();
  platform::seedRandom(1);
  for (int i = 0; i < kCrowd; ++i) field.battle.Put(kFoe, 1, kFoePlace);
  // One step more than `kAge`, so that each foe is old enough to leave a card.
  field.battle.game.steps(kAge + 1);
  XBattleGAS& gas = field.battle.scene().m_XBattleGAS[0];
  // Filled after the long wait and right before the foes fall, because the base must be able to
  // pay at that moment.
  gas.fGAS = gas.fGASMax = 1e4f;
  CXObjManager& manager = field.battle.manager();
  // Fells them all without a step in between, so no fight, and no hero, has a part in the result.
  for (CXObj* foe : manager.m_listType[kGroupEnemy]) foe->AsPlayer()->OnMotionDead(nullptr, 0);
  field.battle.game.steps(1);
  // Starts at 1 so that a plain scene without cards can still be divided by. The ratio is
  // therefore milder than that of the cards: 5 against 1 gives 6 / 2 = 3.
  float cards = 1;
  for (CXObj* item : manager.m_listType[kGroupItem]) {
    const CXBox* box = item->AsBox();
    cards += box != nullptr && box->m_iBoxType == kItemUnitCard;
  }
  field.battle.ClearUnits();
  return cards;
}

// Second lives of the base, and health bars over all fighters.
float Lives(Field&) { return 1.0f + static_cast<float>(GetGameUIStage()->m_iReviveCount); }
// The added 1 keeps the plain figure above zero: option 0 without the item and 1 with it give
// exactly the 2 that its row asks for.
float Shown(Field& field) { return 1.0f + static_cast<float>(field.battle.scene().m_iHPBarOption); }

// Both limits are inclusive. The upper one fails a thing that helps far more than it should.
struct Bought {
  int iItem;
  Figure figure;
  float fLeast, fMost;  // how many times the figure without it
};

// `use` puts on one item and nothing else; 0: nothing.
template <size_t N>
void Compare(const Bought (&rows)[N], void (*use)(Field&, int item), int stage = 0) {
  Field field;
  // Takes effect with the first `use`, provided that it calls `Start`. `TakePowerUp` doesn't, so
  // it goes with stage 0 only.
  field.iStage = stage;
  std::map<Figure, float> plain;
  for (const auto& [item, figure, least, most] : rows) {
    // The plain scene is played once for each figure, at the first row that names it, and later
    // rows reuse its result. `use(field, 0)` must come first, since the item of the row before is
    // still on.
    if (plain.count(figure) == 0) {
      use(field, 0);
      plain[figure] = figure(field);
    }
    use(field, item);
    const float ratio = figure(field) / plain[figure];
    EXPECT_GE(ratio, least) << item;
    EXPECT_LE(ratio, most) << item;
  }
}

void WearSuit(Field& field, int suit) {
  // One entry for each suit in order: counted from 100145, suit 100158 has index 13 and so level
  // 1. Suit 0 must not get here, as its index would be negative.
  constexpr int kTopLevels[] = {9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 9, 1, 4, 4, 4, 4, 3, 2};
  GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][kHero - 1].iItem[0] = suit;
  if (suit != 0) GetEquipment(kSuitKind, suit) = {1, kTopLevels[suit - kSuitKind.iFirst]};
  StoreSave<CXFileIOGameEquip>();
  field.battle.scene().SetPlayerSuitsLV();  // as the hub does
  // Comes last, because the battle has to start with the stored suit and its level.
  field.Start();
}

void RaiseToolTo(Field& field, int tool, float level) {
  // Sets the whole row of tools, so the one raised before falls back to 0. Tool 0 matches none and
  // clears them all. Tool 161 lies at index 3 and tool 170 at index 12.
  for (int other = 161; other <= 170; ++other)
    GetSave<CXFileIOGame>()->m_XBaseLevelIO[other - 158].fLV = other == tool ? level : 0.0f;
  StoreSave<CXFileIOGame>();
  field.Start();
}
void RaiseTool(Field& field, int tool) { RaiseToolTo(field, tool, 10); }

void BoardWalker(Field& field, int walker) {
  GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot[kHeroes][kHero - 1].iItem[4] = walker;
  StoreSave<CXFileIOGameEquip>();
  field.Start();
}

void TakePowerUp(Field& field, int kind) {
  // Nothing is restarted here, so this also has to clear the tap of the row before when `kind` is
  // 0.
  field.iItem = kind;
  // one for each fight
  for (int i = 0; kind != 0 && i < 5; ++i)
    field.battle.scene().m_pXGameUIItemManager->Add(0, kind, 50);
}

void MakeItem(Field& field, int item) {
  auto& stock = GetSave<CXFileIOGame>()->m_XFactoryItemIO;
  std::fill(std::begin(stock), std::end(stock), XGameItemStock{});
  if (item != 0) stock[item - 225] = {1, 2};
  StoreSave<CXFileIOGame>();
  field.Start();
  // Comes after `Start`, which clears `iItem`. Item 241 becomes `ID_COUNTITEM_METEOR` + 2, so the
  // five kinds must follow each other in the same order as items 239 to 243.
  constexpr int kFirstStrike = 239, kLastStrike = 243;  // those wait for a tap
  if (item >= kFirstStrike && item <= kLastStrike)
    field.iItem = ID_COUNTITEM_METEOR + item - kFirstStrike;
}

}  // namespace

TEST(BoughtTest, SuitsHelp) {
  constexpr Bought kSuits[] = {
      {100145, Walked, 1.05f, 1.3f},     {100146, Trained, 1.5f, 4},
      {100147, Dealt, 1.01f, 1.5f},      {100148, Agility, 1.05f, 1.3f},
      {100149, LastPower, 1.05f, 1.3f},  {100150, DealtBySomeVeterans, 1.001f, 1.5f},
      {100151, Lived, 1.05f, 1.5f},      {100152, Dealt, 1.02f, 1.5f},
      {100153, Cheapness, 1.01f, 1.5f},  {100154, Dealt, 1.1f, 2.5f},
      {100155, Lived, 1.2f, 2.5f},       {100156, Dealt, 1.5f, 8},
      {100157, Lived, 1.5f, 8},          {100158, DealtBySomeVeterans, 1.01f, 2},
      {100159, Broken, 1.05f, 2},        {100160, Lived, 1.3f, 3},
      {100161, Dealt, 1.05f, 2},         {100162, Lived, 1.5f, 8},
      {100163, DealtAtLast, 1.05f, 100}, {100164, Lived, 1.5f, 8},
  };
  Compare(kSuits, WearSuit);
}

// Who steers a hero by hand has his suit's quick skills as often as the hero by himself.
TEST(BoughtTest, QuickSkillsRunOutByHand) {
  constexpr int kSkillSuit = 100158, kSkill = 7, kMinute = 1800;
  Field field;
  GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][kHero - 1].fLV = 20;
  int plain = 0;
  // The round without a suit must come first, as the other is judged by its count.
  for (const int suit : {0, kSkillSuit}) {
    WearSuit(field, suit);
    CXPlayer* own = field.battle.Put(kHero, 0, kOwnPlace);
    field.battle.game.steps(3);
    GetCamera()->m_pSaved = own;
    field.battle.game.steps(90);
    // Read before the button is pressed, while none of the quick skills has been spent by hand.
    const int quick = own->m_iSuitsSkillCount;
    const PVRTVec3& button = kJoyAttacks[1].vPos;
    platform::press(button.x, button.y);
    int skills = 0, before = 0;
    for (int frame = 0; frame < kMinute; ++frame) {
      own->m_fHP = own->m_fFullHP;
      field.battle.game.steps(1);
      const int motion = own->m_XRenderDESC.iCurMotion;
      // Counts only the change into the skill, not each frame of it: motions 1, 7, 7, 1, 7 make
      // two skills.
      skills += motion == kSkill && before != kSkill;
      before = motion;
    }
    // A button still held would reach into the next round, which starts a new battle.
    platform::release(button.x, button.y);
    if (suit == 0) {
      plain = skills;
    } else {
      EXPECT_GT(skills, plain);
      // With 10 skills without the suit and 5 quick ones, 11 to 15 pass. More would mean that the
      // supply doesn't run out.
      EXPECT_LE(skills, plain + quick);
    }
    field.battle.ClearUnits();
  }
}

TEST(BoughtTest, ToolsHelp) {
  constexpr Bought kTools[] = {
      {161, Gold, 2, 8},     {162, Held, 1.5f, 5},   {163, Earned, 2, 6},
      {164, Trained, 3, 15}, {165, Dealt, 1.05f, 2}, {167, Dealt, 1.01f, 1.5f},
  };
  Compare(kTools, RaiseTool);
  constexpr Bought kLater[] = {{169, Dropped, 1.5f, 20}};
  // A call of its own because `Compare` plays all its rows, and their plain scenes, on a single
  // stage.
  Compare(kLater, RaiseTool, 20);
  constexpr Bought kEarlier[] = {{170, Cards, 1.5f, 20}};
  Compare(kEarlier, RaiseTool, 5);
}

// A base takes one blow in ten ticks: quicker ones must not be lost, also when everything that
// quickens them is bought.
TEST(BoughtTest, QuickerBlowsBreakABaseSooner) {
  constexpr int kTool = 167, kSuit = 100161;
  constexpr int kStrikeTwice[] = {13, 20, 22, 23, 30, 36, 39,  40,  41,  42,  43,
                                  44, 45, 47, 49, 51, 52, 723, 729, 732, 741, 746};
  struct Owned {
    float fToolLevel;
    int iSuit, iSuitLevel;
  };
  // Filled by the first setup, the one with a tool level of 0. It has to stay first, since the
  // later ones compare with it.
  std::map<int, float> plain;
  Field field;
  for (const auto& [tool, suit, level] :
       {Owned{0, 0, 0}, {10, 0, 0}, {10, kSuit, 4}, {17, kSuit, 4}, {17, kSuit, 6}}) {
    SCOPED_TRACE(testing::Message() << "tool of " << tool << ", suit " << suit << " of " << level);
    // Only the level changes here. The loop below dresses each slot of each family, because the
    // types in the list are not all heroes.
    GetEquipment(kSuitKind, kSuit) = {1, level};
    for (auto& family : GetSave<CXFileIOGameEquip>()->m_XGameEquipPlayerSlot)
      for (XGameEquipPlayerSlot& unit : family) unit.iItem[0] = suit;
    StoreSave<CXFileIOGameEquip>();
    field.battle.scene().SetPlayerSuitsLV();  // as the hub does
    RaiseToolTo(field, kTool, tool);
    for (const int type : kStrikeTwice) {
      float broken = 0;
      // Two fights with different seeds are added up, so that a single lucky one decides less.
      for (const int seed : {1, 2}) broken += BrokenBy(field, type, seed);
      if (tool == 0)
        plain[type] = broken;
      else
        EXPECT_GT(broken, plain[type]) << type;
    }
  }
}

TEST(BoughtTest, WalkersHelp) {
  constexpr Bought kWalkers[] = {
      {140000, Dealt, 2, 400}, {140001, Dealt, 2, 400}, {140002, Dealt, 2, 400}};
  Compare(kWalkers, BoardWalker);
}

// `TakePowerUp` doesn't restart the stage, so these rows follow each other within one battle, and
// only the units are cleared between scenes.
TEST(BoughtTest, PowerUpsHelp) {
  constexpr Bought kPowerUps[] = {
      {ID_COUNTITEM_HEAL, Lived, 1.05f, 2},
      {ID_COUNTITEM_CRITICAL, Dealt, 1.05f, 2},
      {ID_COUNTITEM_SHIELD, Lived, 1.2f, 4},
      {ID_COUNTITEM_SKILL, DealtSoonByVeterans, 1.01f, 2},
      {ID_COUNTITEM_ICE, Lived, 1.1f, 4},
      {ID_COUNTITEM_MINERAL, Earned, 2, 8},
      {ID_COUNTITEM_NUCLEAR, Dealt, 1.05f, 1e4f},
      {ID_COUNTITEM_BASESHIELD, Spared, 1.05f, 100},
  };
  Compare(kPowerUps, TakePowerUp);
}

TEST(BoughtTest, FactoryItemsHelp) {
  constexpr Bought kItems[] = {
      {225, Lived, 1.3f, 2.5f},
      {227, Dealt, 1.1f, 1.6f},
      {229, Dealt, 1.1f, 1.6f},
      {231, Gold, 1.9f, 2.1f},
      {235, Earned, 1.2f, 3},
      {236, Lives, 2, 2},
      {237, DealtToShielded, 1.05f, 8},
      {238, DealtByFrozen, 1.1f, 8},
      {239, Dealt, 2, 1e5f},
      {240, Broken, 1.05f, 50},
      {241, Earned, 2, 8},
      {242, Dealt, 2, 1e3f},
      {243, Dealt, 2, 100},
      {244, Shown, 2, 2},
  };
  Compare(kItems, MakeItem);
}

TEST(BoughtTest, CostumesHelp) {
  Field field;
  constexpr int kLastDressed = 21, kOneLook = 17;
  for (int hero = 1; hero <= kLastDressed; ++hero) {
    if (hero == kOneLook) continue;
    XPlayerPartIO& worn =
        GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero - 1].XParts[ID_PARTS06];
    // Measured before the part is put on. Neither `StoreSave` nor `Start` follows, so the costume
    // has to count for the next unit that is put on the field.
    const float before = Worth(field, hero);
    worn = {1, 1};
    const float ratio = Worth(field, hero) / before;
    EXPECT_GT(ratio, 1.5f) << hero;
    EXPECT_LT(ratio, 100) << hero;
  }
}
