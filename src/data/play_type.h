#pragma once

#include <memory>
#include <vector>

#include "app/singleton.h"

struct XRenderDESC;
struct VXSPRITE;
struct _MyBitmap;

// How the computer plays a side's units: 106 numbers, used by their place. 0 to 39 belong to the
// player's team (sides 0, 2, 4), 40 to 83 to the other one, 84 to 105 to both.
struct XBattlePlayType {
  float fValue[106] = {};

  float operator[](int index) const { return fValue[index]; }
};

// Sheets with textures of their own, found by their iIndex. They keep their places in memory.
class XSheetList {
 public:
  XSheetList();
  ~XSheetList();

  VXSPRITE* Find(int key) const;  // null when there is none
  VXSPRITE* Add(int key, _MyBitmap* bitmap);
  // Costumes have a key of their own kind.
  VXSPRITE* FindCostume(int hero, int costume) const;
  void AddCostume(int hero, int costume);
  void Erase(int key);
  void Release();
  size_t size() const { return m_sheets.size(); }
  auto begin() const { return m_sheets.begin(); }
  auto end() const { return m_sheets.end(); }

 private:
  std::vector<std::unique_ptr<VXSPRITE>> m_sheets;
};

// Three things that battle and lobby share: how the computer plays each side, the sheets of
// costumes and units, and the game's speed, which is its frame rate.
class CXGameUIPlayType : public CXSingleton<CXGameUIPlayType> {
 public:
  static constexpr int kSides = 6;
  static constexpr int kFamilies = 4;

  CXGameUIPlayType();
  ~CXGameUIPlayType() override;

  void SetPlayType(int side, int type);
  int GetPlayType(int side) const { return m_XPlayTypes[side].iType; }
  int GetPlayBias(int side) const { return m_XPlayTypes[side].iBias; }
  int GetRandomPlayType() const;
  void OnSetPlayType(int side, XBattlePlayType& record) const;

  // Costume sheets of a side; costume 0 is the hero's own look and has none.
  void CreateBattleCostume(int side, int hero, int costume);
  void SetBattleCostume(VXSPRITE* sheet, int side, int hero, int costume);
  void GetBattleCostume(XRenderDESC& desc, int side, int hero, int costume, VXSPRITE*& out) const;
  void ResetBattleCostume(int side, int hero, int costume);
  void ReleaseBattleCostume();
  void ReleaseBattleCostume(int side);

  // Sheets of units, by unit id
  void CreateBattlePlayer(int side, int unit, int option);
  void ReleaseBattlePlayer();
  void ReleaseBattlePlayer(int side);
  void CreateShopPlayer(int group, int unit);
  _MyBitmap* GetPilotTexture(int hero);  // of a hero whose head looks out of a walker
  void ReleaseShopPlayer();

  // Speeds 0 to 2: 31.5, 45.75 and 60 frames a second
  void SetGameSpeed(int speed);
  void SetGameSpeedEx(int speed);  // glides there from the saved speed
  void OnGameSpeedChange();        // every frame

  struct XPlayType {
    int iType = 0;
    int iBias = 0;
  };
  XPlayType m_XPlayTypes[8];
  XSheetList m_vecBattleCostume[kSides];  // key 2 x hero index + costume
  XSheetList m_vecBattlePlayer[kSides];
  XSheetList m_vecShopPlayer[kFamilies];
  XSheetList m_vecPilot;
  int m_bGameSpeedChange = 0;
  float m_fGameSpeedFrom = 0;
  float m_fGameSpeedTo = 0;
  float m_fGameSpeedCurrent = 0;
};
