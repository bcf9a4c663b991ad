#include "render/texture_loader.h"

_MyBitmap* CXTextureLoader::Load(const std::string&, int) { return nullptr; }
VXSPRITE* CXTextureLoader::SDF(const std::string&, VXSPRITE*, int, int) { return nullptr; }
VXSPRITE* CXTextureLoader::ReadSDF(std::string_view, VXSPRITE*, int) { return nullptr; }
void CXTextureLoader::AddMyBitmapManager(_MyBitmap*) {}
void CXTextureLoader::FreeMyBitmap(_MyBitmap*) {}
void CXTextureLoader::Release() {}
void CXTextureLoader::Reset() {}
