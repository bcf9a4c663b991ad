#include "ui/battle/stage.h"

#include "app/mouse.h"

CXGameUIStage::CXGameUIStage()
    : m_pXButton(std::make_unique<CXButton[]>(7)),
      m_XCostumeEquipIO(std::make_unique<XGameCostumeEquipIO[]>(128)) {}
CXGameUIStage::~CXGameUIStage() = default;

void CXGameUIStage::OnTransform() {}

void CXGameUIStage::OnRender2D() {}

void CXGameUIStage::Initialize() {}

void CXGameUIStage::OnMove() {}

void CXGameUIStage::OnCheck() {}

void CXGameUIStage::OnDraw() {}

void CXGameUIStage::OnSetInit() {}

void CXGameUIStage::SetBaseStatLV() {}

void CXGameUIStage::ResetGameResultStar() {}

void CXGameUIStage::OnDrawAreaGoMessage() {}
