/*
 * Loads textures into bitmaps and descriptions into sheets, steered by static one-shot flags. A
 * sheet should have its bitmap before SDF runs, since the source rectangles are clamped only
 * against a texture that is already there. Bitmaps handed to the manager belong to it until
 * Release, and the others to their loader.
 */
#include "render/texture_loader.h"

#include <algorithm>

#include "platform/files.h"
#include "platform/log.h"
#include "platform/picture.h"
#include "render/sheet_reader.h"

namespace {

// Keeps the modules' source rectangles inside the texture.
void ClampToTexture(VXSPRITE& sheet, const platform::Texture& texture) {
  // The limits are the last pixels: in a texture 256 wide, iSrcX2 ends at 255 at most.
  const int right = texture.width() - 1;
  const int bottom = texture.height() - 1;
  for (int a = 0; a < sheet.nSprCount; ++a)
    for (int f = 0; f < sheet.pVxAni[a].nFrameCount; ++f) {
      VXSPRITEFRAME& frame = sheet.pVxAni[a].pVxFrame[f];
      for (int m = 0; m < frame.nModuleCount; ++m) {
        VXSPRITEMODULE& module = frame.pVxModule[m];
        module.iSrcX1 = std::max(module.iSrcX1, 0);
        module.iSrcY1 = std::max(module.iSrcY1, 0);
        module.iSrcX2 = std::min(module.iSrcX2, right);
        module.iSrcY2 = std::min(module.iSrcY2, bottom);
      }
    }
}

}  // namespace

_MyBitmap* CXTextureLoader::Load(const std::string& name, int id) {
  const std::string file = name + ".png";
  auto texture = platform::loadTexture(file);
  if (!texture) {
    platform::log("Failed: CXTextureLoader::Load %s", file.c_str());
    // Used up on failure too, or the next bitmap would take the option meant for this one.
    ResetName();
    return nullptr;
  }
  auto* bitmap = new _MyBitmap;
  bitmap->pTexture = std::move(texture);
  if (m_bSetName) bitmap->pName = name;
  ResetName();
  // The id only chooses the owner and isn't stored. A managed bitmap must not go to FreeMyBitmap
  // as well, or it would be deleted twice.
  if (id >= 0) AddMyBitmapManager(bitmap);
  return bitmap;
}

VXSPRITE* CXTextureLoader::SDF(const std::string& name, VXSPRITE* sheet, int keepName, int limit) {
  // Tested before the arguments, so even a call without a sheet uses up the flag.
  if (m_bPassSDF) {
    ResetPassSDF();
    return nullptr;
  }
  if (sheet == nullptr || name.empty()) return nullptr;
  const auto bytes = platform::readAsset(name + ".sdf");
  if (!bytes) {
    platform::log("2-2. SDF is null (%s)", name.c_str());
    return nullptr;
  }
  if (bytes->empty()) return nullptr;
  if (keepName) sheet->pName = name;

  // Cleared before reading, so an empty or damaged description leaves no old animations behind.
  // Copies of the sheet keep theirs.
  sheet->pVxAni = nullptr;
  sheet->nSprCount = 0;
  XSheetDescription description;
  // The fraction is cut off: 87.5 becomes 87.
  const int alignScale = m_bAlignScale ? static_cast<int>(m_fAlignScale) : 0;
  switch (ReadSheet(*bytes, limit, alignScale, description)) {
    case XSheetResult::empty: platform::log("SprFileHeader.nSprCount (0) \n"); return nullptr;
    case XSheetResult::damaged: platform::log("SDF is damaged (%s)", name.c_str()); return nullptr;
    case XSheetResult::read: break;
  }
  sheet->pVxAni = std::move(description.pVxAni);
  sheet->nSprCount = description.nSprCount;
  sheet->iScale = description.iScale;
  sheet->bLoaded = 1;
  if (sheet->pBitmap != nullptr && sheet->pBitmap->pTexture)
    ClampToTexture(*sheet, *sheet->pBitmap->pTexture);
  return sheet;
}

void CXTextureLoader::AddMyBitmapManager(_MyBitmap* bitmap) {
  if (bitmap != nullptr) m_vecMyBitmapManager.emplace_back(bitmap);
}

void CXTextureLoader::FreeMyBitmap(_MyBitmap* bitmap) {
  if (bitmap == nullptr) return;
  if (bitmap->iID < 0) {
    platform::log("if(pBmp->iID < 0)");
    return;
  }
  delete bitmap;
}

void CXTextureLoader::Release() {
  // Deletes the managed bitmaps, so a sheet's pBitmap that points to one dangles from here on.
  m_vecMyBitmapManager.clear();
  Reset();
}

void CXTextureLoader::Reset() {
  ResetName();
  ResetPassSDF();
  ResetPassPNG();
  ResetPassProgress();
}
