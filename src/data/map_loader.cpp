#include "data/map_loader.h"

#include <cstdint>
#include <optional>

#include "app/engine.h"
#include "app/view_entry.h"
#include "data/game_params.h"
#include "data/tokens.h"
#include "platform/files.h"
#include "platform/log.h"

namespace {

// No stage comes near it; a damaged text may.
constexpr int kMaxCells = 1000000;

constexpr int kBattleView = 3;

bool IsSize(int rows, int columns) {
  return rows >= 0 && rows <= kMaxCells && columns >= 0 && int64_t{rows} * columns <= kMaxCells;
}

XMapTileInfo ReadTileInfo(Tokens& tokens) {
  XMapTileInfo info;
  info.iTileID = tokens.Int();
  for (int unused = 0; unused < 3; ++unused) tokens.Next();
  info.iAttribute = tokens.Int();
  info.iCreateID = tokens.Int();
  info.iItemID = tokens.Int();
  info.iCurMotion = tokens.Int();
  for (int unused = 0; unused < 5; ++unused) tokens.Next();
  return info;
}

}  // namespace

void XMapLayer::Init(int rows, int columns) {
  m_iRows = rows;
  m_iColumns = columns;
  m_cells.assign(static_cast<size_t>(rows) * columns, 0);
}

void XMapLayer::Release() { *this = {}; }

int XMapLayer::Get(int row, int column) const {
  if (row < 0 || row >= m_iRows || column < 0 || column >= m_iColumns) return 0;
  return m_cells[static_cast<size_t>(row) * m_iColumns + column];
}

void XMapLayer::Read(Tokens& tokens) {
  for (int& cell : m_cells) cell = tokens.Int();
}

CXMapLoader::CXMapLoader() = default;

void CXMapLoader::OnCreate() {
  const CXViewEntry* view = GetView();
  if (view && view->GetViewID() == kBattleView) SetTile();
}

void CXMapLoader::SetTile() {
  if (m_iTutorial) return;
  std::string name = "tile_stage01";  // every stage is fought on this map
  CXGameUIParams::GetInstPtr()->GetBattleFile(name);
  Load(name);
}

void CXMapLoader::SetTile(const std::string& name) { Load(name); }

void CXMapLoader::Load(const std::string& name) {
  if (const std::optional<std::string> text = platform::readAsset(name + ".txt"))
    LoadData(*text);
  else
    platform::log("Error CXMapLoader::Load");
}

void CXMapLoader::LoadData(std::string_view text) {
  Tokens tokens(text);
  if (!LoadTileInfo(tokens) || !LoadLayers(tokens)) {
    platform::log("Error CXMapLoader::LoadData");
    Release();
    m_iTileX = m_iTileY = 0;
  }
}

bool CXMapLoader::LoadTileInfo(Tokens& tokens) {
  m_iTileMax = tokens.Int();
  platform::log("%d ", m_iTileMax);
  if (!IsSize(m_iTileMax, 1)) return false;
  m_pTileInfo.assign(m_iTileMax, {});
  std::string line;
  for (XMapTileInfo& info : m_pTileInfo) {
    if (tokens.IsEnd()) break;
    info = ReadTileInfo(tokens);
    for (const int value :
         {info.iTileID, info.iAttribute, info.iCreateID, info.iItemID, info.iCurMotion})
      line += std::to_string(value) + " ";
  }
  platform::log("%s", line.c_str());
  return true;
}

bool CXMapLoader::LoadLayers(Tokens& tokens) {
  platform::log("Layer0: %d ", tokens.Int());
  m_iTileY = tokens.Int();
  m_iTileX = tokens.Int();
  platform::log("m_iTileY = %d ", m_iTileY);
  platform::log("m_iTileX = %d ", m_iTileX);
  if (!IsSize(m_iTileY, m_iTileX)) return false;
  m_pBlock.Init(m_iTileY, m_iTileX);
  m_pBlock.Read(tokens);

  // The attribute layers have sizes of their own in the text, but are as large as the first.
  for (int layer = 0; layer < kAttributeLayers; ++layer) {
    platform::log("Layer%d: %d ", layer + 1, tokens.Int());
    platform::log("%d ", tokens.Int());
    platform::log("%d ", tokens.Int());
    m_pBlockAtt[layer].Init(m_iTileY, m_iTileX);
    m_pBlockAtt[layer].Read(tokens);
  }
  return true;
}

void CXMapLoader::Release() {
  m_pTileInfo.clear();
  m_iTileMax = 0;
  m_pBlock.Release();
  for (XMapLayer& layer : m_pBlockAtt) layer.Release();
}

const XMapTileInfo* CXMapLoader::GetTileInfo(int cell) const {
  return cell > 0 && cell < m_iTileMax ? &m_pTileInfo[cell] : nullptr;
}
