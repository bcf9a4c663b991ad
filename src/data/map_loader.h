#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/vectors.h"

class Tokens;

// What a cell of the map stands for.
struct XMapTileInfo {
  int iTileID = 0;
  int iAttribute = 0;  // CXIDMap
  int iCreateID = 0;   // map object; 0: none
  int iItemID = 0;     // item, structure or unit; 0: none
  int iCurMotion = 0;  // its motion + 1; + 1001: mirrored
};

// Attributes of a cell that have a name.
struct CXIDMap {
  enum { ID_GO = 0, ID_GO_LAYER_04 = 12, ID_GO_STAGECLEAR = 14, ID_GO_LADDER_UP = 40 };
};

// One layer of a map: rows of cells, 0 for an empty one.
class XMapLayer {
 public:
  void Init(int rows, int columns);
  void Release();
  int Get(int row, int column) const;  // 0 outside the layer
  void Read(Tokens& tokens);           // cells that the text doesn't have are 0

 private:
  int m_iRows = 0, m_iColumns = 0;
  std::vector<int> m_cells;
};

// The tile map of a battlefield. It is read with the battle view and turned into objects once; then
// only its size is kept.
class CXMapLoader {
 public:
  static constexpr int kAttributeLayers = 2;

  CXMapLoader();

  void OnCreate();
  void SetTile();                         // the battle map; nothing on a tutorial loader
  void SetTile(const std::string& name);  // release an earlier map first
  void Load(const std::string& name);
  void LoadData(std::string_view text);
  void Release();  // keeps the size
  void SetMap();   // makes the map's objects

  // Definition of a cell value; null for an empty or invalid cell.
  const XMapTileInfo* GetTileInfo(int cell) const;

  int m_iTileRowCount = 10;  // tiles per row of the sheet
  int m_iTileY = 0;          // rows
  int m_iTileX = 0;          // columns
  float m_fTileSize = 54;
  int m_iTileMax = 0;
  int m_iTutorial = 0;  // 1: the map of tutorials
  std::vector<XMapTileInfo> m_pTileInfo;
  XMapLayer m_pBlock;
  XMapLayer m_pBlockAtt[kAttributeLayers];

 private:
  bool LoadTileInfo(Tokens& tokens);
  bool LoadLayers(Tokens& tokens);
  void SetCell(int layer, int row, int column);
  void CreateTile(int layer, int cell, int attribute, const PVRTVec3& pos);
};
