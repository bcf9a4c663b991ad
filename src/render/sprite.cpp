#include "render/sprite.h"

void CXSpriteLoading::Set(const std::string&, int, _MyBitmap*, const std::string&, int, int) {}
CXSprite::CXSprite() = default;
CXSprite::~CXSprite() = default;
_MyBitmap* CXSprite::Load(const std::string&, int, _MyBitmap*, const std::string&, int, int) {
  return nullptr;
}
_MyBitmap* CXSprite::LoadSprite(const std::string&, int) { return nullptr; }
void CXSprite::AppendSDF(_MyBitmap*, const std::string&, int, const std::string&, int) {}
void CXSprite::Loading(const std::string&, int, _MyBitmap*, const std::string&, int, int) {}
int CXSprite::OnLoading(int) { return 1; }
void CXSprite::ReleaseLoading() {}
void CXSprite::MakeAppendSdf(int) {}
VXSPRITE* CXSprite::AppendSDFEx(int) { return nullptr; }
VXSPRITE* CXSprite::GetAppendSDF(int) const { return nullptr; }
void CXSprite::Release() {}
void CXSprite::ReleaseSDF(VXSPRITE*) {}
void CXSprite::ReleaseSDFAni(VXSPRITE*) {}
bool CXSprite::OnSpriteSortList(const VXSPRITE*, const VXSPRITE*) { return false; }
