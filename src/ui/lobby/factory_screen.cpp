#include "ui/battle/scene.h"

namespace {

// The button that had sent the player here goes on when its step has grown by one.
void AnswerBattleButton(int& step) {
  for (const int sent : {1, 4, 6, 8, 10})
    if (step == sent) {
      ++step;
      return;
    }
}

}  // namespace

// The screen has no content yet: it closes at once.
void CXGameUIScene::OnMoveMainMenuFactory() {
  if (m_iMenuFactory == 0) return;
  m_iMenuFactory = 0;
  AnswerBattleButton(m_iFactoryStep);
}

void CXGameUIScene::OnDrawMainMenuFactory() {}
