#pragma once

#include <memory>
#include <string>
#include <vector>

#include "render/sprite_sheet.h"

// Loads the textures (".png") and descriptions (".sdf") of sprite sheets. The one-shot options are
// set right before a load, which uses them up.
class CXTextureLoader {
 public:
  // Loads `name` + ".png"; null when that fails. With an id of 0 or more `Release` frees the
  // bitmap, else whoever loaded it, with `FreeMyBitmap`.
  static _MyBitmap* Load(const std::string& name, int id);
  // Reads `name` + ".sdf" into a sheet; null when there is none or it is damaged, and then the
  // sheet has no animations. A `limit` other than 0 builds only the first animations.
  static VXSPRITE* SDF(const std::string& name, VXSPRITE* sheet, int keepName = 0, int limit = 0);

  static void AddMyBitmapManager(_MyBitmap* bitmap);
  static void FreeMyBitmap(_MyBitmap* bitmap);
  static void Release();
  static void Reset();

  static void SetName() { m_bSetName = 1; }
  static void SetPassSDF() { m_bPassSDF = 1; }
  static void SetPassPNG() { m_bPassPNG = 1; }
  static void SetPassProgress() { m_bPassProgress = 1; }
  static void ResetName() { m_bSetName = 0; }
  static void ResetPassSDF() { m_bPassSDF = 0; }
  static void ResetPassPNG() { m_bPassPNG = 0; }
  static void ResetPassProgress() { m_bPassProgress = 0; }

  static inline std::vector<std::unique_ptr<_MyBitmap>> m_vecMyBitmapManager;
  static inline int m_bAlignScale = 0;  // 1: m_fAlignScale instead of a description's scale
  static inline float m_fAlignScale = 100;

  static inline int m_bSetName = 0;       // the next bitmap keeps its name
  static inline int m_bPassSDF = 0;       // the next description is not read
  static inline int m_bPassPNG = 0;       // the bank adds the next sheet without a texture
  static inline int m_bPassProgress = 0;  // the bank's next queued sheet rides along with another
};

struct FreeMyBitmap {
  void operator()(_MyBitmap* bitmap) const { CXTextureLoader::FreeMyBitmap(bitmap); }
};
// Owns a bitmap that was loaded with id -1.
using MyBitmapPtr = std::unique_ptr<_MyBitmap, FreeMyBitmap>;
