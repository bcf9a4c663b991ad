#include "ui/battle/scene.h"

void CXGameUIScene::OnMoveGameServerUpload() { m_iGameServerUpload = 0; }

void CXGameUIScene::OnDrawGameServerUpload() {}

void CXGameUIScene::OnMoveGameServerDownload() { m_iGameServerDownload = 0; }

void CXGameUIScene::OnDrawGameServerDownload() {}

void CXGameUIScene::CloseGameServerUpload() {}

void CXGameUIScene::CloseGameServerDownload() {}
