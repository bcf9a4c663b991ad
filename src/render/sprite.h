#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "render/sprite_sheet.h"

// A sheet that waits to be loaded into a bank, with the loader's options of its moment.
class CXSpriteLoading {
 public:
  void Set(const std::string& name, int id, _MyBitmap* bitmap, const std::string& sdfName,
           int noPNG, int nullBmp);

  std::string m_cName;     // texture and description, without extension
  std::string m_cSDFName;  // another description, or empty
  int m_iID = 0;
  _MyBitmap* m_pBitmap = nullptr;  // to use instead of loading one
  int m_bNoPNG = 0;                // without a texture
  int m_bSetName = 0;
  int m_bPassSDF = 0;
  int m_bPassPNG = 0;
  int m_bNullBmp = 0;       // without a description
  int m_bPassProgress = 0;  // does not end a loading step
};

// The sprite bank of a view: the sheets that are drawn by number. They are queued with `Loading`
// and loaded over several frames under the loading screen; then `MakeAppendSdf` builds the index by
// which `GetAppendSDF` finds them. Sheets never move: the whole game holds pointers to them.
class CXSprite {
 public:
  CXSprite();
  ~CXSprite();
  CXSprite(const CXSprite&) = delete;
  CXSprite& operator=(const CXSprite&) = delete;

  // The bank of the running view; null while there is none.
  static CXSprite* GetCurrent();

  // Adds a sheet at once. Answers its texture; null when there is none or the id is known.
  _MyBitmap* Load(const std::string& name, int id, _MyBitmap* bitmap = nullptr,
                  const std::string& sdfName = {}, int noPNG = 0, int nullBmp = 0);
  _MyBitmap* LoadSprite(const std::string& name, int id);
  void AppendSDF(_MyBitmap* bitmap, const std::string& name, int id, const std::string& sdfName,
                 int nullBmp);

  // Queues a sheet, once for each id.
  void Loading(const std::string& name, int id, _MyBitmap* bitmap = nullptr,
               const std::string& sdfName = {}, int noPNG = 0, int nullBmp = 0);
  // Loads the next queued sheets, up to one that ends a step. When none is left it indexes the ids
  // below `sheetCount` and answers 1.
  int OnLoading(int sheetCount);
  void ReleaseLoading();

  // Index entry n is the sheet with id n; an id that was not loaded gets the bank's last sheet.
  void MakeAppendSdf(int count);
  VXSPRITE* AppendSDFEx(int id);
  // The sheet at a place of the index; the last one for places outside, null for an empty index.
  VXSPRITE* GetAppendSDF(int index) const;

  void Release();

  // Frees a sheet that was made on its own, but not its texture.
  static void ReleaseSDF(VXSPRITE* sheet);
  static void ReleaseSDFAni(VXSPRITE* sheet);
  static bool OnSpriteSortList(const VXSPRITE* a, const VXSPRITE* b);

  std::deque<VXSPRITE> m_pVXSprite;  // in the order they were added
  std::vector<VXSPRITE*> m_pvXSpriteIndex;
  std::vector<std::unique_ptr<CXSpriteLoading>> m_pvXSpriteLoading;
  int m_iLoadingIndex = 0;  // queued sheets loaded so far
  int m_bLoadingDone = 0;

 private:
  VXSPRITE* Find(int id);
  void ExpectTextures() const;  // of the next queued sheets
};
