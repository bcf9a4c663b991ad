#include <algorithm>
#include <iterator>
#include <optional>

#include "app/surface.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/item.h"
#include "battle/units/attack_damage.h"
#include "battle/units/children.h"
#include "battle/units/player.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/item_ids.h"
#include "data/unit_families.h"
#include "platform/log.h"
#include "ui/battle/battle_state.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/items/item_cool_time.h"
#include "ui/battle/production/create_button.h"
#include "ui/battle/sides.h"
#include "ui/battle/stage/stage.h"

// The death of a unit may win its opponents a unit card: production of one unit of their deck runs
// boosted for a while.

namespace {

constexpr float kUnitChance = 2;
constexpr int kSlots = 8;
constexpr int kFirstTick = 150;      // of the battle and of the unit's life
constexpr int kFirstWaveTick = 300;  // in battles against waves
constexpr int kMostTries = 5;

struct Card {
  int slot = 0;
  int unit = 0;
};

// The family with which a side fights.
int FamilyOf(int side) { return std::clamp(Params().m_XGameVSPlayer[side][0].iType, 0, 3); }

std::optional<Card> RollPlayerCard() {
  const XUnitFamily& family = kUnitFamilies[FamilyOf(0)];
  const CXFileIOGameExt& saved = *GetSave<CXFileIOGameExt>();
  for (int slot = 0; slot < kSlots; ++slot) {
    const XBattleSlot& entry = saved.m_XBattleSlot[family.eLevels][slot];
    if (entry.iDeckID <= 0 || entry.bOpen == 0) continue;
    if (CXSurface::IsRandom(100, kUnitChance) == 0) continue;
    const int unit =
        std::clamp(entry.iDeckID, family.iFirstSlot, family.iFirstSlot + family.iCount - 1) -
        family.iFirstSlot;
    if (saved.m_XPlayerLevelIO[family.eLevels][unit].bBuy != 0)
      return Card{slot, family.iFirstObject + unit};
  }
  return std::nullopt;
}

std::optional<Card> RollEnemyCard() {
  const XUnitFamily& family = kUnitFamilies[FamilyOf(1)];
  for (int place = 0; place < family.iCount; ++place) {
    const XGameVSPlayer& unit = Params().m_XGameVSPlayer[1][place];
    if (unit.iLV != 0 && CXSurface::IsRandom(100, kUnitChance) != 0)
      return Card{place, unit.iObjectID};
  }
  return std::nullopt;
}

float CostOf(const XBattleState& scene, int side, int unit) {
  const int kind =
      side == 0 ? CXGameUIBattleCreateButton::kPlayerUnit : CXGameUIBattleCreateButton::kEnemyUnit;
  for (const auto& button : side == 0 ? scene.m_vecPlayerButtons : scene.m_vecEnemyButtons)
    if (button->m_iTypeBase == side && button->m_iButtonKind == kind && button->m_iID == unit)
      return button->m_fBattleGAS;
  return 0;
}

void MarkButtons(XBattleState& scene, int side, int unit) {
  for (const auto& button : side == 0 ? scene.m_vecPlayerButtons : scene.m_vecEnemyButtons)
    if (button->m_bProduceEnabled != 0 && MakesUnit(*button, side, unit))
      button->m_bDoubleBoost = 1;
}

// A unit that the side can pay for. Each one that costs too much allows another try.
std::optional<Card> ChooseCard(const XBattleState& scene, int side) {
  int allowed = 1;
  for (int tries = 1; tries <= allowed; ++tries) {
    const std::optional<Card> card = side == 0 ? RollPlayerCard() : RollEnemyCard();
    if (!card) continue;
    const float cost = CostOf(scene, side, card->unit);
    if (cost > scene.m_XBattleGAS[side].fGAS) {
      platform::log(side == 0 ? "player fMineral, %.2f, %d" : "enemy fMineral, %.2f %d", cost,
                    allowed);
      allowed = std::min(allowed + 1, kMostTries);
    } else if (cost != 0) {
      return card;
    }
  }
  return std::nullopt;
}

// The card falls from the body; the player has to collect it.
void DropCard(const CXPlayer& dead, const Card& card, int ticks, float x) {
  CXObj* made = CXCreateObj::Set(622);
  auto* item = dynamic_cast<CXItem*>(made);
  if (item == nullptr) return;
  item->m_vTransform = dead.m_vTransform + PVRTVec3{0, -dead.m_vCollide.y / 2, -0.05f};
  Hop(*item);
  item->m_bMoveEnable = 0;
  item->m_vDelta.x = dead.m_vTransform.x < x ? 1.0f : -1.0f;
  item->SetMotion(0);
  item->m_vScale = {1.5f, 1.5f, 1.5f};
  item->m_iBoxType = kItemUnitCard;
  item->m_bEnable = 0;  // the card shows, not the item's own sheet
  item->m_bDrawCoolTime = 1;
  item->m_iHitGroup = 0;
  item->m_iBoxParam = card.slot;
  item->m_iRegenID = FamilyOf(0);
  item->m_iMapValue = card.unit;
  item->m_iBoxCoolTime = ticks;
}

}  // namespace

void CXPlayer::SetItemCoolTimeCreate(int list, float chance, float x) {
  XBattleState* scene = GetBattleState();
  if (scene == nullptr || (list != kGroupEnemy && list != kGroupPlayer)) return;
  if (scene->m_iBattleTick < kFirstTick || m_iCurTick < kFirstTick) return;
  const int side = list == kGroupEnemy ? 0 : 1;  // that gets the card
  const int mode = Params().m_iGameMode;
  const float level = GetGameUIStage()->m_XBaseLevelIO[side][kToolUnitCards - kFirstPart].fLV;
  if (level == 0 || scene->m_XBattleGAS[1 - side].iCoolTimeItemTick != 0) return;
  if (CXSurface::IsRandom(100, chance) == 0) return;
  const std::optional<Card> card = ChooseCard(*scene, side);
  if (!card) return;

  CXGameUIItemCoolTimeManager& cards = *scene->m_pXGameUIItemCoolTimeManager;
  const bool tooYoung = (mode == MODE_WAVE || mode == MODE_ZOMBIES) && m_iCurTick < kFirstWaveTick;
  for (int slot = 0; slot < kSlots && !tooYoung; ++slot) {
    if (cards.m_iCoolTick[side][slot] != 0 || CXSurface::IsRandom(100, 20 + level) == 0) continue;
    if (slot != card->slot) continue;
    ++cards.m_iCoolTick[side][slot];
    const int ticks = static_cast<int>((level + 5) * 30);
    if (side == 0)
      DropCard(*this, *card, ticks, x);
    else
      cards.Add(side, slot, FamilyOf(side), card->unit, static_cast<float>(ticks));
    platform::log(
        side == 0 ? "e-SetItemCoolTimeCreate %d, %d, %.2f" : "p-SetItemCoolTimeCreate %d, %d, %.2f",
        slot, card->unit, level);
    MarkButtons(*scene, side, card->unit);
    return;
  }
}

// Whoever strikes with the object that it carries wears it down.
void CXPlayer::OnObjectItemHit(CXObj* obj) {
  CXPlayer* carrier = obj != nullptr ? obj->AsPlayer() : nullptr;
  if (carrier == nullptr) return;
  const int motion = carrier->m_XRenderDESC.iCurMotion;
  if (motion < 229 || motion > 256 || (motion - 229) % 3 != 0) return;
  XAttackDamage wear;
  wear.m_fAP = 1;
  carrier->OnCreateID(kChildCarriedObject, &wear);
}
