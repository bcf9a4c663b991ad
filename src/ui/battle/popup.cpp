#include "ui/battle/popup.h"

#include "app/mouse.h"

CXGameUIPopUp::CXGameUIPopUp() : m_pButton(std::make_unique<CXButton[]>(3)) {}
CXGameUIPopUp::~CXGameUIPopUp() = default;

void CXGameUIPopUp::SetMessage(const std::string& /*text*/, int /*style*/) {}

void CXGameUIPopUp::SetMessage(const char* const (*table)[4], int style) {}

void CXGameUIPopUp::SetDisappear(const std::string& /*text*/, int /*autoClose*/) {}

void CXGameUIPopUp::OnTransform() {}

void CXGameUIPopUp::OnRender2D() {}

void CXGameUIPopUp::OnCheckResult() {}

void CXGameUIPopUp::Release() {}

void CXGameUIPopUp::OnMoveLoading() {}

void CXGameUIPopUp::OnMoveDisappear() {}

void CXGameUIPopUp::OnMoveView() {}

void CXGameUIPopUp::OnCheck() {}

void CXGameUIPopUp::DrawLoading() {}

void CXGameUIPopUp::DrawDisappear() {}

void CXGameUIPopUp::DrawView() {}
