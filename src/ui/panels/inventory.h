#pragma once

#include "app/mouse.h"
#include "ui/panels/inventory_entry.h"
#include "ui/widgets/queued_lists.h"

// Thirty items in three rows. The selected one slides a panel in, where it can be claimed or
// bought.
class CXGameUIInvenManager : public XQueuedLists<CXGameUIInventory, kInvenGroups> {
 public:
  CXGameUIInvenManager() = default;
  virtual ~CXGameUIInvenManager() = default;
  CXGameUIInvenManager(const CXGameUIInvenManager&) = delete;
  CXGameUIInvenManager& operator=(const CXGameUIInvenManager&) = delete;

  void OnLoadObjects();  // fills the grid
  void OnSaveDatas();    // keeps what is complete and ends the selection
  void OnTransform();
  void OnRender2D();

  CXGameUIInventory* CreateObj(int kind);  // joins with the next step
  CXGameUIInventory* GetSelected() const;
  void OnSetInvenList();    // from the save
  void OnSaveInvenEquip();  // into the save
  int OnGetQuestDone();     // 1: an item can be claimed

  // Items that the player has just got
  void OnMovePlayerGetItems();
  void OnDrawPlayerGetItems();

  int m_iTick = 0;
  int m_bDragged = 0;    // an item has been lifted once
  int m_bInfoShown = 0;  // the panel of the selection has arrived
  int m_iInfoTick = 0;   // since it slides in, 0: away
  CXButton m_XButton;    // claims or buys the selection
  XTouchControl m_XTouch;

 private:
  void OnMove();
  void OnMoveBuyStone();
  void OnDraw();
  void OnDrawInvenInfo();
  void OnDrawQuestInfo() const;
  void OnDrawBuyStone() const;
  void OnRemove(int group);
  bool CanSelect(const CXGameUIInventory& item);
  void Lift(const CXGameUIInventory& item);
  void Select(const CXGameUIInventory& item);
  void Claim(CXGameUIInventory& selected);
  CXGameUIInventory* GetOffered() const;
};
