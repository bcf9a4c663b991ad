#pragma once

#include <memory>

#include "data/sheet_ids.h"
#include "platform/vectors.h"
#include "render/render_desc.h"

class CXButton;
struct VXSPRITE;

// A touchable element of the hub and the upgrade screens: a unit card, a deck slot, a menu button,
// a panel header. One object per element identifier.
class CXGameUIBattleMiniShop {
 public:
  CXGameUIBattleMiniShop();
  virtual ~CXGameUIBattleMiniShop();
  CXGameUIBattleMiniShop(const CXGameUIBattleMiniShop&) = delete;
  CXGameUIBattleMiniShop& operator=(const CXGameUIBattleMiniShop&) = delete;

  virtual void OnTransform();
  virtual void OnRender2D();
  virtual void OnDraw();
  virtual void OnMove();
  virtual void OnCheck();
  void Initialize();
  // The unit in this deck slot, held within the family that starts at `base`.
  int GetPlayerID(int base) const;
  // The element's identifier, for a new deck that starts at `base` held within its slots.
  int GetID(int base) const;
  static int IsMiniShopHeroID(int id);        // 1 for the card of a hero
  static int IsDeactivatedFactoryID(int id);  // 1 for none
  void OnVisibleAdVideo();
  // Without effect
  void SetFactoryLV();
  void SetDebugTestGold(float& gold, unsigned long long amount);
  // 1 when the chosen decks can go into battle. Else the player is told what is missing.
  static int IsBattleStartReady();

  // Taps on the slots for suits, walkers and the pilot beside a selected unit. `anchor` is the
  // place of the first slot and, in z, the way to the next; `unit` counts within the family.
  void MovePowerUpEquip(PVRTVec3 anchor, int family, int unit, int owned);
  void MoveEquipMechanic(PVRTVec3 anchor, int family, int unit);
  void MoveEquipPilot();
  void MovePowerUpEquipPlayer();  // goes to the unit that wears the selected item

  // Frames around the selected card and deck slot, which test by themselves whether they show.
  void DrawSelectedRect();
  void DrawSelectedDeck();
  // A deck slot can be drawn several times a frame, to lie above others; only the first counts.
  bool IsFirstDrawing() const { return m_iDrawnTick != m_iCurTick; }
  void DrawAlertIcon(PVRTVec3 pos, PVRTVec3 scale, int count);  // the badge of a button

  // A unit's figure at its place. `index` counts within the family; a sheet that is given goes
  // before the loaded ones.
  void DrawRenderPlayer(int family, int index, const PVRTVec3& pos, const PVRTVec3& scale,
                        XRenderDESC desc, VXSPRITE* sheet) const;

  // The slots for suits, walkers and the pilot; `layout` as the anchor of the taps.
  void DrawPowerUpEquip(PVRTVec3 layout, int family, int index);
  void DrawEquipMechanic(PVRTVec3 layout, int family, int index);
  void DrawEquipPilot();

  // A bought level reaches the living units of its card.
  void SetPlayerUpgradeLevelUp(int id);
  void SetDroidsUpgradeLevelUp(int id);
  void SetBugsUpgradeLevelUp(int id);
  void SetDevilsUpgradeLevelUp(int id);

  static constexpr int kButtons = 10;

  int m_iCurTick = 0;
  int m_iID = 0;
  int m_iKind = -1;     // 0 hero or ship, 3 devil, 5 weapon, 8 and 9 new deck slots
  int m_iSlotUnit = 0;  // deck slots: unit code, -1 none
  int m_bSelectable = 1;
  int m_iStackLevel = 0;  // deck slots: place of the row in the stack of rows
  int m_iRowSpeed = 0;
  int m_iRowTick = 0;
  int m_iRowEndMark = 0;
  int m_iSpriteSheet = ui_battle20;
  int m_bShown = 1;
  int m_bPopupOpen = 0;
  float m_fStatValue = 0;
  float m_fSortValue = 0;
  int m_iBonusGoldADS = 0;
  int m_iPendingAdItem = 0;
  int m_iSlotIndex = 0;
  int m_iNumber = 0;
  int m_bTouchable = 1;
  int m_bClipTest = 1;
  int m_bSlotInUse = 1;
  int m_iBlinkTick = 0;
  int m_bSlotMark = 0;
  int m_iDrawnTick = 0;  // deck slots: tick of the last drawing
  int m_bEnabled = 1;
  int m_bCostume = 0;
  int m_bHideSelect = 0;
  int m_iHoldTick = 0;
  int m_iItemCount = 0;  // factory items: level value
  int m_iGoldItem = 0;   // headers: what was pressed for gold or for nothing last, and when
  int m_iGoldTick = 0;
  int m_bGoldFree = 0;  // it was for nothing
  float m_fPhase = 0;
  float m_fDirection = 0;
  float m_fBob = 0;
  int m_bPassedOver = 0;
  int m_bOnce = 0;
  std::unique_ptr<CXButton[]> m_pButton;
  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vBasePos{0, 0, 0};
  PVRTVec3 m_vScale{0, 0, 0};
  PVRTVec3 m_vBaseScale{0, 0, 0};
  XRenderDESC m_XRenderDESC = XRenderDESC::Zero();
  XRenderDESC m_XRenderBaseDESC = XRenderDESC::Zero();
};

// Orders elements by their sort value, smaller first.
template <class T>
struct CXGameHeroesSortList {
  bool operator()(const T* a, const T* b) const { return a->m_fSortValue < b->m_fSortValue; }
};
