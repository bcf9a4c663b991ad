#include "ui/battle/render_base_ui.h"

CXRenderBaseUI::~CXRenderBaseUI() = default;

int CXRenderBaseUI::OnLoadingTexture(int) { return 1; }

void CXRenderBaseUI::OnCheckPopUp(int) {}

void CXRenderDebugTest::MessageBoxEXC(const std::string&) {}
