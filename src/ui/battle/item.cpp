#include "ui/battle/item.h"

#include "app/mouse.h"

CXGameUIItem::CXGameUIItem() : m_pXButton(std::make_unique<CXButton>()) {}
CXGameUIItem::~CXGameUIItem() = default;

void CXGameUIItem::OnTransform() {}

void CXGameUIItem::OnRender2D() {}

void CXGameUIItem::Initialize() {}

void CXGameUIItem::SetStopCamera() {}

void CXGameUIItem::OnMove() {}

void CXGameUIItem::OnCheck() {}

void CXGameUIItem::OnDraw() {}
