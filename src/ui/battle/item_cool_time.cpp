#include "ui/battle/item_cool_time.h"

CXGameUIItemCoolTimeManager::~CXGameUIItemCoolTimeManager() { Release(); }

void CXGameUIItemCoolTime::OnTransform() {}

void CXGameUIItemCoolTime::OnRender2D() {}

void CXGameUIItemCoolTime::OnCheck() {}

void CXGameUIItemCoolTime::OnDraw() {}

void CXGameUIItemCoolTimeManager::Release() {}

void CXGameUIItemCoolTimeManager::OnTransform() {}

void CXGameUIItemCoolTimeManager::OnRender2D() {}

void CXGameUIItemCoolTimeManager::OnMove() {}

void CXGameUIItemCoolTimeManager::OnDraw() {}

void CXGameUIItemCoolTimeManager::OnCheck() {}

CXGameUIItemCoolTime*CXGameUIItemCoolTimeManager::Add(int /*side*/, int /*slot*/, int /*family*/, int /*unitID*/, float /*ticks*/) { return nullptr; }

void CXGameUIItemCoolTimeManager::OBM_SendDelObjMsg(CXGameUIItemCoolTime* /*indicator*/) {}

void CXGameUIItemCoolTimeManager::OBM_MessageProc() {}

void CXGameUIItemCoolTimeManager::OBM_ListAddProc() {}

void CXGameUIItemCoolTimeManager::Erase(CXGameUIItemCoolTime* /*indicator*/) {}
