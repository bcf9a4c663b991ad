#include "battle/objects/item.h"

CXItem::CXItem() { m_bAppear = 0; }

void CXItem::OnTransform() {}

void CXItem::OnRender2D() {}

void CXItem::OnAnimation() {}

void CXItem::OnSendMessage(int /*message*/, CXObj* /*sender*/) {}

void CXItem::OnCheck() {}

void CXItem::Initialize() {}

void CXItem::OnMove() {}

void CXItem::OnAttackCollide() {}

void CXItem::OnCollideLanding(CXObj* /*surface*/) {}

void CXItem::OnTouch() {}

void CXItem::OnTrace() {}

void CXItem::OnDrawCoolTime() {}

void CXItem::OnOpenChest() {}

void CXItem::OnTake() {}
