#include "render/sprite.h"

#include <algorithm>

#include "app/systems.h"
#include "platform/files.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "platform/runtime.h"
#include "render/texture_loader.h"

namespace {

// Answers a one-shot option of the texture loader and clears it.
int TakeOption(int& option) {
  const int pending = option;
  option = 0;
  return pending;
}

const std::string& DescriptionName(const std::string& name, const std::string& sdfName) {
  return sdfName.empty() ? name : sdfName;
}

// The options of the sheet that could not be added are used up all the same.
void DropSheetOptions() {
  CXTextureLoader::ResetName();
  CXTextureLoader::ResetPassSDF();
  CXTextureLoader::ResetPassPNG();
}

}  // namespace

void CXSpriteLoading::Set(const std::string& name, int id, _MyBitmap* bitmap,
                          const std::string& sdfName, int noPNG, int nullBmp) {
  m_cName = name;
  m_cSDFName = sdfName;
  m_iID = id;
  m_pBitmap = bitmap;
  m_bNoPNG = noPNG;
  m_bNullBmp = nullBmp;
  m_bSetName = TakeOption(CXTextureLoader::m_bSetName);
  m_bPassSDF = TakeOption(CXTextureLoader::m_bPassSDF);
  m_bPassPNG = TakeOption(CXTextureLoader::m_bPassPNG);
}

CXSprite::CXSprite() = default;

CXSprite::~CXSprite() {
  Release();
  CXTextureLoader::Release();
}

CXSprite* CXSprite::GetCurrent() {
  const CXSystems* systems = CXSingleton<CXSystems>::GetInstPtr();
  return systems != nullptr && systems->m_pXGames ? systems->m_pXGames->m_pXSprite : nullptr;
}

_MyBitmap* CXSprite::Load(const std::string& name, int id, _MyBitmap* bitmap,
                          const std::string& sdfName, int noPNG, int nullBmp) {
  if (Find(id) != nullptr) {
    DropSheetOptions();
    return nullptr;
  }
  if (TakeOption(CXTextureLoader::m_bPassPNG)) {
    m_pVXSprite.emplace_back().iID = id;
    return nullptr;
  }
  if (bitmap == nullptr && !noPNG) bitmap = LoadSprite(name, id);
  if (bitmap == nullptr && !noPNG && !nullBmp) {
    DropSheetOptions();
    return nullptr;
  }
  AppendSDF(bitmap, name, id, sdfName, nullBmp);
  CXTextureLoader::Reset();
  return bitmap;
}

_MyBitmap* CXSprite::LoadSprite(const std::string& name, int id) {
  return CXTextureLoader::Load(name, id);
}

void CXSprite::AppendSDF(_MyBitmap* bitmap, const std::string& name, int id,
                         const std::string& sdfName, int nullBmp) {
  platform::log("1. CXSprite::AppendSDF (%s) (%s)", name.c_str(), sdfName.c_str());
  const std::string& description = DescriptionName(name, sdfName);
  if (bitmap == nullptr && !nullBmp) {
    platform::log("1. pBmp is null (%s) (%s)", name.c_str(), sdfName.c_str());
    if (!platform::assetExists(description + ".sdf")) {
      platform::log("2-1. SDF is null (%s) (%s)", name.c_str(), sdfName.c_str());
      CXTextureLoader::ResetPassSDF();
      return;
    }
  }
  if (bitmap == nullptr && nullBmp) platform::log("bNullBmp: %s, %d", name.c_str(), id);
  platform::log("2. CXSprite::AppendSDF (%s) (%s)", name.c_str(), sdfName.c_str());
  VXSPRITE& sheet = m_pVXSprite.emplace_back();
  sheet.iID = id;
  sheet.pBitmap = bitmap;
  if (!name.empty() && !nullBmp) CXTextureLoader::SDF(description, &sheet);
  platform::log("3. CXSprite::AppendSDF (%s) (%s)", name.c_str(), sdfName.c_str());
}

void CXSprite::Loading(const std::string& name, int id, _MyBitmap* bitmap,
                       const std::string& sdfName, int noPNG, int nullBmp) {
  const bool queued = std::any_of(m_pvXSpriteLoading.begin(), m_pvXSpriteLoading.end(),
                                  [id](const auto& waiting) { return waiting->m_iID == id; });
  if (!queued) {
    auto& waiting = m_pvXSpriteLoading.emplace_back(std::make_unique<CXSpriteLoading>());
    waiting->Set(name, id, bitmap, sdfName, noPNG, nullBmp);
    waiting->m_bPassProgress = CXTextureLoader::m_bPassProgress;
  }
  CXTextureLoader::Reset();
}

int CXSprite::OnLoading(int sheetCount) {
  if (m_bLoadingDone) return 1;
  while (m_iLoadingIndex < static_cast<int>(m_pvXSpriteLoading.size())) {
    ExpectTextures();
    const CXSpriteLoading& next = *m_pvXSpriteLoading[m_iLoadingIndex];
    CXTextureLoader::Reset();
    CXTextureLoader::m_bSetName = next.m_bSetName;
    CXTextureLoader::m_bPassSDF = next.m_bPassSDF;
    CXTextureLoader::m_bPassPNG = next.m_bPassPNG;
    Load(next.m_cName, next.m_iID, next.m_pBitmap, next.m_cSDFName, next.m_bNoPNG, next.m_bNullBmp);
    ++m_iLoadingIndex;
    if (!next.m_bPassProgress) {
      platform::hurry();
      return 0;
    }
  }
  platform::log("pSprite->m_pvXSpriteLoading.size(), %d",
                static_cast<int>(m_pvXSpriteLoading.size()));
  ReleaseLoading();
  MakeAppendSdf(sheetCount);
  m_bLoadingDone = 1;
  return 1;
}

void CXSprite::ExpectTextures() const {
  constexpr size_t kAhead = 8;
  std::vector<std::string> files;
  for (size_t i = m_iLoadingIndex; i < m_pvXSpriteLoading.size() && files.size() < kAhead; ++i)
    files.push_back(m_pvXSpriteLoading[i]->m_cName + ".png");
  platform::expectTextures(files);
}

void CXSprite::ReleaseLoading() { m_pvXSpriteLoading.clear(); }

void CXSprite::MakeAppendSdf(int count) {
  for (int id = 0; id < count; ++id) AppendSDFEx(id);
}

VXSPRITE* CXSprite::AppendSDFEx(int id) {
  VXSPRITE* found = Find(id);
  VXSPRITE* last = m_pVXSprite.empty() ? nullptr : &m_pVXSprite.back();
  m_pvXSpriteIndex.push_back(found != nullptr ? found : last);
  return found;
}

VXSPRITE* CXSprite::GetAppendSDF(int index) const {
  if (m_pvXSpriteIndex.empty()) return nullptr;
  const bool inside = index >= 0 && index < static_cast<int>(m_pvXSpriteIndex.size());
  return inside ? m_pvXSpriteIndex[index] : m_pvXSpriteIndex.back();
}

void CXSprite::Release() {
  m_pvXSpriteIndex.clear();
  m_pVXSprite.clear();
  ReleaseLoading();
}

void CXSprite::ReleaseSDF(VXSPRITE* sheet) { delete sheet; }

void CXSprite::ReleaseSDFAni(VXSPRITE* sheet) {
  if (sheet == nullptr) return;
  sheet->pVxAni = nullptr;
  sheet->nSprCount = 0;
}

bool CXSprite::OnSpriteSortList(const VXSPRITE* a, const VXSPRITE* b) {
  return a != nullptr && b != nullptr && a->iID >= 0 && b->iID >= 0 && a->iID < b->iID;
}

VXSPRITE* CXSprite::Find(int id) {
  const auto found = std::find_if(m_pVXSprite.begin(), m_pVXSprite.end(),
                                  [id](const VXSPRITE& sheet) { return sheet.iID == id; });
  return found != m_pVXSprite.end() ? &*found : nullptr;
}
