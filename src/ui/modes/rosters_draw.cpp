#include "ui/modes/rosters_draw.h"

#include <algorithm>
#include <vector>

#include "data/constants.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/game_singletons.h"
#include "data/item_ids.h"
#include "data/play_type.h"
#include "data/state_loader.h"
#include "data/unit_families.h"
#include "net/upload_datas.h"
#include "platform/picture.h"
#include "render/render_desc.h"
#include "render/sprite_sheet.h"
#include "ui/battle/battle_ui.h"
#include "ui/battle/game_ui.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/walker_pilot.h"
#include "ui/shop/shop.h"
#include "ui/widgets/sheet_button.h"
#include "ui/widgets/unit_icon.h"

// The army of each side as a small crowd, and its leader as a portrait.

namespace {

using Unit = XGameVSPlayer;
using Army = std::vector<Unit*>;

constexpr int kOwnSide = 0, kOpponent = 1;
constexpr int kTallMechanic = kFirstMechanic + 2;
constexpr int kFigures = 24;

bool IsMirrored(int side) { return side % 2 == 1; }

// Null for a family that doesn't exist
const XUnitFamily* FamilyOf(const Unit& unit) {
  return unit.iType >= kHeroes && unit.iType <= kDevils ? &kUnitFamilies[unit.iType] : nullptr;
}

int IndexOf(const Unit& unit) {
  const XUnitFamily* family = FamilyOf(unit);
  return family != nullptr
             ? std::clamp(unit.iObjectID - family->iFirstObject, 0, family->iCount - 1)
             : 0;
}

// --- Who stands where ---

// Units of a higher grade stand further in front, and a little higher.
constexpr int kHeroGrades[] = {0, 0, 0, 1, 0, 0, 1, 3, 1, 1, 0, 0, 1, 0, 1, 0, 0, 1,
                               0, 1, 1, 0, 2, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 1, 1,
                               1, 3, 2, 1, 1, 1, 2, 1, 0, 0, 0, 0, 0, 3, 0, 1, 0};
constexpr int kDroidGrades[] = {0, 0, 0, 0, 2, 1, 1, 2, 1, 3};
constexpr int kBugGrades[] = {0, 0, 1, 1, 0, 2, 2, 2, 2, 3};
constexpr int kDevilGrades[] = {0, 0, 0, 0, 0, -1, 1, 1, 1, 2, 1, 2, 2, 2};

int GradeOf(const Unit& unit) {
  if (unit.iType == kHeroes && unit.iMechanicID != 0)
    return unit.iMechanicID == kTallMechanic ? 4 : 0;
  const int index = IndexOf(unit);
  switch (unit.iType) {
    case kHeroes: return kHeroGrades[index];
    case kDroids: return kDroidGrades[index];
    case kBugs: return kBugGrades[index];
    case kDevils: return kDevilGrades[index];
    default: return 0;
  }
}

// Outside the lobbies the last droids and bugs stand among the others.
int PlainGradeOf(const Unit& unit) {
  constexpr int kLast = 8;
  const bool last = (unit.iType == kDroids || unit.iType == kBugs) && IndexOf(unit) >= kLast;
  return last ? 0 : GradeOf(unit);
}

void Enlist(Army& army, Unit& unit, int grade) {
  if (unit.iLV == 0) return;
  unit.fSortKey = static_cast<float>(army.size()) * 0.01f + static_cast<float>(grade);
  army.push_back(&unit);
}

Army MusterPlain(Unit* units, int count) {
  Army army;
  for (int i = 0; i < count; ++i)
    if (units[i].iObjectID > 0) Enlist(army, units[i], PlainGradeOf(units[i]));
  std::stable_sort(army.begin(), army.end(), CXGamePVPPlayerSortList<Unit>());
  return army;
}

// Other sides mix families within the places of the heroes.
int GetPlaceCount(const Unit (&units)[128], int side) {
  if (side != kOwnSide) return kUnitFamilies[kHeroes].iCount;
  const XUnitFamily* family = FamilyOf(units[0]);
  return family != nullptr ? family->iCount : 0;
}

Army Muster(Unit (&units)[128], int side) {
  Army army;
  for (int i = 0; i < GetPlaceCount(units, side); ++i) Enlist(army, units[i], GradeOf(units[i]));
  if (side == kOwnSide)
    for (auto* deck : {&Params().m_XGameNewDeck01, &Params().m_XGameNewDeck02})
      for (Unit& unit : (*deck)[side])
        if (unit.iObjectID != 0) Enlist(army, unit, GradeOf(unit));
  std::stable_sort(army.begin(), army.end(), CXGamePVPPlayerSortList<Unit>());
  return army;
}

// From the army's place, in figures of full size. Three stand in each row.
PVRTVec2 PlaceFigure(int place, float key) {
  constexpr float kSpacing[][2] = {{104, 130}, {110, 132}, {90, 108}};  // small, large figures
  const bool large = key >= 2;
  const int row = place / 3;
  const float spacing = row < 3 ? kSpacing[row][large] : 100;
  float lift = 15;
  if (row == 2 && key >= 1 && !large) {
    key = 0.98f + 0.001f * static_cast<float>(place);
    lift = -15;
  }
  return {static_cast<float>(place % 3) * spacing + static_cast<float>(row) * 40, -lift * key};
}

// --- One figure ---

// Beside what its family has
struct Figure {
  float fScale = 1;
  PVRTVec2 vShift{0, 0};  // with its shadow
  float fLift = 0;        // above it
};

Figure GetHeroFigure(int hero) {
  Figure figure{1, {0, 0}, 1.25f * g_vHeroIconOffset[hero].z};
  if (hero == 7 || hero == 22 || hero == 37 || hero == 42 || hero == 49 || hero == 51)
    figure.fScale = 0.85f;
  if (hero == 37) figure.fLift *= 1.5f;
  if (hero == 48) figure.fScale = 1.48f * 1.1f;
  const XStatePlayer* state = CXStateLoader::GetInstPtr()->GetXState(0, hero + 1);
  if (state != nullptr) figure.fScale *= state->fScale;
  return figure;
}

Figure GetDroidFigure(int droid) {
  const bool large = droid == 6 || droid == 7;
  return {large ? 0.95f * 0.85f : 0.95f, {0, 0}, g_vDroidsIconOffset[droid].z * (large ? 2 : 1)};
}

Figure GetBugFigure(int bug) {
  constexpr float kScales[] = {1, 1, 0.85f, 1, 1, 0.85f, 0.85f * 0.9f, 0.85f, 1, 1};
  return {kScales[bug], {0, 0}, g_vBugsIconOffset[bug].z};
}

Figure GetDevilFigure(int devil) {
  constexpr struct {
    float fScale;
    PVRTVec2 vShift;
    float fLift;
  } kFigures[] = {{1, {0, 0}},       {1, {0, 0}},          {1, {0, 0}},       {1, {0, 0}},
                  {1, {0, 0}},       {1, {15, 5}},         {0.9f, {0, 10}},   {0.9f, {0, 10}},
                  {0.9f, {20, 0}},   {0.7f, {20, 0}, -20}, {0.75f, {0, -15}}, {0.7f, {30, 0}},
                  {0.65f, {0, -25}}, {0.65f, {0, -15}}};
  const auto& figure = kFigures[devil];
  return {0.95f * figure.fScale, figure.vShift, g_vDevilsIconOffset[devil].z + figure.fLift};
}

Figure GetFigure(int family, int unit) {
  switch (family) {
    case kHeroes: return GetHeroFigure(unit);
    case kDroids: return GetDroidFigure(unit);
    case kBugs: return GetBugFigure(unit);
    default: return GetDevilFigure(unit);
  }
}

int CostumeOf(const Unit& unit) { return static_cast<int>(unit.XParts[ID_PARTS06].fLV); }

bool IsDrawable(const _MyBitmap* bitmap) {
  constexpr int kLargest = 4095;
  return bitmap != nullptr && bitmap->pTexture && bitmap->pTexture->width() <= kLargest &&
         bitmap->pTexture->height() <= kLargest;
}

// False while the costume of a hero isn't there.
bool WearCostume(XUnitIcon& icon, int side, int costume, XRenderDESC& desc) {
  CXGameUIPlayType::GetInstPtr()->GetBattleCostume(desc, side, icon.iUnit, costume, icon.pSprite);
  if (IsDrawable(desc.m_pBitmap)) return true;
  desc.m_pBitmap = nullptr;
  icon.pSprite = nullptr;
  return false;
}

// Draws the figures of one army.
class Parade {
 public:
  Parade(int side, const PVRTVec2& pos, float scale, int tick, const XRenderDESC* look)
      : m_side(side), m_pos(pos), m_scale(scale), m_tick(tick) {
    if (look != nullptr) m_look = *look;
    m_look.iCurMotion = 1;
    m_look.m_iFlip = IsMirrored(side);
  }

  // Units that the player doesn't have are dark otherwise.
  void KeepColours() { m_keepsColour = true; }

  // False when the unit leaves its place to the next one.
  bool Draw(const Unit& unit, int place) {
    PVRTVec2 step = PlaceFigure(place, unit.fSortKey) * m_scale;
    if (IsMirrored(m_side)) step.x = -step.x;
    const PVRTVec2 pos = m_pos + step;
    if (unit.iType != kHeroes || unit.iMechanicID == 0) return DrawUnit(unit, pos);
    DrawRider(unit, pos);
    return true;
  }

 private:
  void DrawRider(const Unit& unit, const PVRTVec2& pos) {
    float scale = unit.iMechanicID == kTallMechanic ? 0.65f : 0.8f;
    const XStatePlayer* state =
        CXStateLoader::GetInstPtr()->GetXState(2, unit.iMechanicID - kFirstMechanic + 1);
    scale *= m_scale * (state != nullptr ? state->fScale : 1);
    DrawRenderPVPMechanic(m_side, IndexOf(unit), CostumeOf(unit), unit.iMechanicID,
                          {pos.x, pos.y, 0}, {scale, scale, scale}, m_look);
    m_shadow = scale;
  }

  bool DrawUnit(const Unit& unit, const PVRTVec2& pos) {
    if (FamilyOf(unit) == nullptr) {
      DrawShadow(pos);
      return true;
    }
    XUnitIcon icon;
    icon.iFamily = unit.iType;
    icon.iUnit = IndexOf(unit);
    icon.iTick = m_tick;
    icon.bKeepColour = m_keepsColour;
    const Figure figure = GetFigure(icon.iFamily, icon.iUnit);
    float scale = figure.fScale * m_scale;
    XRenderDESC desc = m_look;
    if (icon.iFamily != kHeroes || CostumeOf(unit) == 0)
      scale *= TakeLobbySheet(icon, desc);
    else if (!WearCostume(icon, m_side, CostumeOf(unit), desc))
      return false;
    const PVRTVec2 feet = pos + figure.vShift * m_scale;
    DrawShadow(feet);
    DrawUnitIcon(icon, {feet.x, feet.y + figure.fLift * m_scale, 0}, {scale, scale, scale}, desc);
    return true;
  }

  void DrawShadow(const PVRTVec2& feet) const {
    constexpr int kFaint = 14;  // render mode
    XRenderDESC desc;
    desc.m_iRenderMode = kFaint;
    DrawSheetFrame({fx_particle02, 0, 0, feet, 1.2f * m_shadow}, desc);
  }

  int m_side;
  PVRTVec2 m_pos;
  float m_scale;
  int m_tick;
  XRenderDESC m_look;
  bool m_keepsColour = false;
  float m_shadow = 1;  // as large as the last walker's from there on
};

void DrawFirst(const Army& army, int places, Parade parade) {
  parade.KeepColours();
  int place = 0;
  for (const Unit* unit : army) {
    if (place == places) break;
    if (parade.Draw(*unit, place)) ++place;
  }
}

// A side shows more of its units in the lobby of a hard match.
int GetPlainPlaces(const CXGameUIScene& scene, int side) {
  constexpr int kFew = 8, kHard = 2;
  if (side == kOwnSide) return kFigures;
  const CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  const bool hard = (scene.m_iGameModePVPStep != 0 && options.m_iAllyRankLevel == kHard) ||
                    (scene.m_iBattleCombatmode != 0 && options.m_iCombatGrade == kHard);
  return side == kOpponent && hard ? kFigures : kFew;
}

// --- Portrait ---

// The player's own leader wears what he wears now.
int GetWornCostume(const Unit& unit, int side, int hero) {
  const int costume = CostumeOf(unit);
  if (costume != 0 || side != kOwnSide) return costume;
  const XPlayerLevelIO& saved = GetSave<CXFileIOGameExt>()->m_XPlayerLevelIO[kLevelHeroes][hero];
  return saved.XParts[ID_PARTS06].fLV >= 1 ? 1 : 0;
}

// The figures of these families differ much in size: their cards show of each as much as there is
// room for, and so does the smaller portrait.
XIconPlace GetCardPortrait(int family, int unit, float size) {
  constexpr float kOfCard = 1.9f, kOfLargeCard = 1.4f, kOfDevilsCard = 1.78f;
  constexpr int kFirstLarge = 8;  // droids and bugs
  constexpr int kFirstKing = 12;  // the horned devils, whose faces lie lower
  XIconPlace place = GetCardPlace(family, unit);
  if (family == kDevils) {
    size *= kOfDevilsCard;
    if (unit >= kFirstKing) place.vOffset.y -= 30;
  } else {
    size *= unit >= kFirstLarge ? kOfLargeCard : kOfCard;
  }
  return {place.fScale * size, place.vOffset * size};
}

// Where the leader's figure stands behind its window, by the size of the portrait.
XIconPlace GetPortrait(int family, int unit, float size) {
  if (family != kHeroes) return GetCardPortrait(family, unit, size);
  XIconPlace place = GetIconPlace(family, unit);
  place.vOffset = {place.vOffset.x * size, place.vOffset.y * size, 0};
  place.fScale *= 2 * size * (unit == 48 ? 1.4f : unit == 49 ? 1.1f : 1);
  place.vOffset += unit == 49 ? PVRTVec3{-5, 22, 0} : PVRTVec3{0, 20, 0};
  return place;
}

}  // namespace

void CXGameUIScene::OnDrawGamePVPPlayers(XGameVSPlayer (*table)[128], int slot,
                                         const PVRTVec3& position, const PVRTVec3& /*spare*/,
                                         const PVRTVec3& scale, int& count, int limit,
                                         const XRenderDESC* look) {
  const Army army = Muster(table[slot], slot);
  if (slot == kOpponent) count = static_cast<int>(army.size());
  // The last place belongs to the opponent's leader when he hasn't come by then.
  const auto leads = [&](const Unit* unit) {
    return unit->iType == Registry().m_tGamePVPUploadDatas[slot].iFamily &&
           IndexOf(*unit) == m_XBattleSideInfo[slot].iLeaderUnit;
  };
  bool waits = slot == kOpponent && limit == 0 && std::any_of(army.begin(), army.end(), leads);
  const int places = limit != 0 ? limit + 1 : kFigures;
  Parade parade(slot, {position.x, position.y}, scale.x, m_iCurTick, look);
  int place = 0;
  for (const Unit* unit : army) {
    if (place == places) break;
    waits = waits && !leads(unit);
    if (waits && place == places - 1) continue;
    if (parade.Draw(*unit, place)) ++place;
  }
}

void CXGameUIScene::OnDrawGameShopPlayers(XGameVSPlayer (*table)[128], int slot,
                                          const PVRTVec3& position, const PVRTVec3& /*spare*/,
                                          const PVRTVec3& scale, int& count, int limit,
                                          const XRenderDESC* look) {
  const Army army = MusterPlain(table[slot], GetPlaceCount(table[slot], slot));
  if (slot == kOpponent) count = static_cast<int>(army.size());
  DrawFirst(army, limit != 0 ? limit + 1 : GetPlainPlaces(*this, slot),
            {slot, {position.x, position.y}, scale.x, GetBattleUI()->m_pGameUIShop->m_iTick, look});
}

void CXGameUIScene::OnDrawGamePVPNewDeck(XGameVSPlayer (*deck)[8], int slot,
                                         const PVRTVec3& position, const PVRTVec3& /*spare*/,
                                         const PVRTVec3& scale, int& count, int limit,
                                         const XRenderDESC* look) {
  constexpr int kPlaces = 8;
  const Army army = MusterPlain(deck[slot], kPlaces);
  if (slot == kOpponent) count = static_cast<int>(army.size());
  DrawFirst(army, limit != 0 ? limit + 1 : kPlaces,
            {slot, {position.x, position.y}, scale.x, m_iCurTick, look});
}

void CXGameUIScene::OnDrawGamePVPPlayerIcon(int slot, int leader, const PVRTVec3& position,
                                            const PVRTVec3& /*spare*/, const PVRTVec3& scale,
                                            XRenderDESC desc) {
  const int family = Registry().m_tGamePVPUploadDatas[slot].iFamily;
  if (family < kHeroes || family > kDevils) return;
  XUnitIcon icon;
  icon.iFamily = family;
  icon.iUnit = std::clamp(leader, 0, kUnitFamilies[family].iCount - 1);
  icon.iTick = m_iCurTick;
  icon.vClip = {position.x - 22, position.y - 21, 44, 42};
  desc.iCurMotion = 1;
  const int costume = family == kHeroes ? GetWornCostume(Params().m_XGameVSPlayer[slot][icon.iUnit],
                                                         slot, icon.iUnit)
                                        : 0;
  XIconPlace place = GetPortrait(family, icon.iUnit, scale.x);
  if (!WearCostume(icon, slot, costume, desc)) place.fScale *= TakeLobbySheet(icon, desc);
  DrawUnitIcon(icon, position + place.vOffset, {place.fScale, place.fScale, place.fScale}, desc);
}
