#include "ui/battle/scene.h"

void CXGameUIScene::OnDrawUIRanking() {}
