#include "ui/battle/scene.h"

void CXGameUIScene::OnSetGameBattleUpload02() {}

void CXGameUIScene::OnSetGameBattleUpload03() {}
