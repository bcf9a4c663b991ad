#pragma once

#include <memory>
#include <vector>

#include "battle/objects/obj.h"

// One type list. It owns its objects; walking it skips the places of objects that have left.
class XObjList {
 public:
  class Iterator {
   public:
    Iterator(const XObjList& list, size_t at) : m_list(&list), m_at(at) { Skip(); }
    CXObj* operator*() const { return m_list->m_objects[m_at].get(); }
    Iterator& operator++() {
      ++m_at;
      Skip();
      return *this;
    }
    bool operator!=(const Iterator& other) const { return m_at != other.m_at; }

   private:
    void Skip() {
      while (m_at < m_list->m_objects.size() && !m_list->m_objects[m_at]) ++m_at;
    }
    const XObjList* m_list;
    size_t m_at;
  };

  Iterator begin() const { return {*this, 0}; }
  Iterator end() const { return {*this, m_objects.size()}; }
  size_t size() const { return m_objects.size(); }

 private:
  friend class CXObjManager;
  std::vector<std::unique_ptr<CXObj>> m_objects;
};

// A draw entry with its sort keys.
struct XOBJSORT {
  float fZ = 0;
  float fX = 0;
  CXObj* pObj = nullptr;
};

// Owns the objects of one world and runs them: update in a fixed order of lists, drawing by depth,
// deletion after the drawing. On the way it counts the units of both sides for the scene.
// A link to an object of the manager is either null or points to an object that still exists: one
// sweep before each deletion clears the others.
class CXObjManager {
 public:
  CXObjManager();
  virtual ~CXObjManager();
  CXObjManager(const CXObjManager&) = delete;
  CXObjManager& operator=(const CXObjManager&) = delete;

  // One frame, in this order
  void OnTransform();
  void OnRender2D();
  void OBM_MessageProc();

  // Objects come and go
  void AddQueue(std::unique_ptr<CXObj> obj);  // joins its type list at the next update
  void OBM_ListAddProc();
  void OBM_SendDelObjMsg(CXObj* obj);
  void OBM_ResetMsgEnd() { m_listDelMsg.clear(); }
  void OnCheckRelease();
  void Erase(CXObj* obj);
  std::unique_ptr<CXObj> SetEliminate(CXObj* obj);  // hands the object back, alive
  void EraseAll();
  void ResetObject();
  void Release();

  // Steps of the update
  bool IsEnableTransform(CXObj* obj);
  void AddObject(CXObj* obj);
  void ExecuteObjectSort();

  // Outside the window of half-extents around the reference?
  bool IsClipping(const CXObj* obj, const CXObj* ref, const PVRTVec2& half, bool checkY) const;
  bool IsClipping(const CXObj* obj, const PVRTVec3& centre, const PVRTVec2& half,
                  bool checkY) const;
  // Objects of a list that count, with x (byY: y) inside the range; (0, 0): everywhere.
  int GetListCount(int group, const PVRTVec2& range, CXObj* unused = nullptr, bool byY = false);
  void SetTileCameraDelta(float tilesX, float tilesY);
  void GetTileClipSize(int& firstX, int& lastX, int& firstY, int& lastY) const;

  // The units of list 8 or 9 from left to right, so that looking for the nearest one costs no walk
  // through all of them. Sorted when first asked for after the list has moved; stays valid until
  // the end of the frame.
  const std::vector<CXPlayer*>& GetRow(int group);

  // Stand in for a floor, or a falling rock, that hurts a unit: the unit then sends itself the hit.
  // They are in no list and carry only what the hit reads.
  CXPlayer& GetFieldSender(int group, float ap);
  CXShoot& GetRockSender(float ap);

  // This world's parts; null while there are none.
  CXRenderCamera* GetCamera() const;

  int m_iTypeTutorial = 0;  // 1: the world of tutorials and scripted scenes
  XObjList m_listType[kGroupCount];
  std::vector<CXObj*> m_listRelease;  // live objects whose master has gone
  PVRTVec2 m_vTileClip{0, 0};
  PVRTVec2 m_vClip[5] = {};  // half-extents of the clipping window, the widest first
  float m_fSortDepth[7] = {};

  // Of this frame
  std::vector<XOBJSORT> m_vecDraw[2];    // back and front layer
  std::vector<CXBox*> m_vecContact;      // structures that units may touch
  std::vector<CXPlayer*> m_vecUnits[2];  // the player's and the enemy's units in play
  int m_bSideLimit[2] = {};              // the side has as many units as it may field

 private:
  void CountScene();
  void CountUnit(CXPlayer* unit, int side);
  void ReleaseSlaves();
  void ClearLinks(CXPlayer* unit);
  void SweepLinks();
  template <class Function>
  void ForEachLive(Function function);

  std::vector<std::unique_ptr<CXObj>> m_listAdd;
  std::vector<CXObj*> m_listDelMsg;
  std::vector<CXPlayer*> m_vecRow[2];
  bool m_bRowSorted[2] = {};
  std::unique_ptr<CXPlayer> m_pFieldSender;
  std::unique_ptr<CXShoot> m_pRockSender;
  int m_iWaveLimitTick = 0;
  int m_iCountToggle = 0;
};
