#include "ui/battle/scene.h"

void CXGameUIScene::OnSetGameBattleUpload02() {}

void CXGameUIScene::OnSetGameBattleUpload03() {}

void CXGameUIScene::OnSetGameServerUpload02() {}

void CXGameUIScene::OnSetGameServerUpload03() {}

void CXGameUIScene::OnSetGameServerUploadSecretNum02() {}

void CXGameUIScene::OnSetGameServerUploadSecretNum03() {}

void CXGameUIScene::OnSetGameServerUploadZombies() {}

void CXGameUIScene::OnSetGameServerUploadShowdown() {}

void CXGameUIScene::OnSetUserInfo() {}
