#include "app/mouse.h"
#include "app/systems.h"
#include "support/hub_test.h"

namespace {

// No window shows the buttons yet, so the test runs their frames itself.
class VSTeamButtonsTest : public HubTest {
 protected:
  static int Press(float y) {
    const PVRTVec2 at{50, 640 - y};  // from the bottom left
    for (const int state : {ID_TOUCH_BEGAN, ID_TOUCH_ENDED}) {
      GetMouse()->Set(state, at, at);
      scene().OnMoveUIBattleVSmodeButton();
      GetMouse()->Release();
    }
    scene().OnMoveUIBattleVSmodeButton();
    scene().OnDrawUIBattleVSmodeButton();
    return GetSave<CXFileIOOptionsExt>()->m_iVSTeamSize;
  }
};

}  // namespace

TEST_F(VSTeamButtonsTest, ThreeAgainstThreeWaitsForItsStage) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(98));
  EXPECT_EQ(Press(185), 2);
  EXPECT_EQ(scene().m_iBattleVSmodeMatch, 1);
  EXPECT_EQ(Press(240), 2);
  EXPECT_EQ(GetBattleUI()->m_vecPopUp.size(), 1u);
  EXPECT_EQ(Press(130), 1);
  ASSERT_NO_FATAL_FAILURE(EnterHub(99));
  EXPECT_EQ(Press(240), 3);
}
