#include "net/upload_datas.h"
#include "support/hub_test.h"

namespace {

class NationChangeTest : public HubTest {
 protected:
  void TapAt(float x, float y) {
    platform::tap(x, y);
    game.steps(4);
  }
};

TEST_F(NationChangeTest, ANewNationForgetsTheOpponentsButNotTheOwnScore) {
  ASSERT_NO_FATAL_FAILURE(EnterHub(20));
  CXFileIOOptionsExt& options = *GetSave<CXFileIOOptionsExt>();
  options.m_iCurrentNation = 150;
  XGameUploadDatas* kept = Registry().m_tGamePVPSavedID.get();
  const auto remember = [&] {
    kept[0].uiPVPScore = 77;
    kept[1].strUserID = "Somebody";
    GetSave<CXFileIOGamePVPNameList>()->m_XNameList[1].strUserID[0] = 'S';
  };
  remember();
  scene().m_iNationChange = 1;
  game.steps(2);
  EXPECT_EQ(scene().m_iUINationPage, 1);

  TapAt(267 + 7 * 60, 85 + 2 * 47);  // the same one
  EXPECT_EQ(kept[1].strUserID, "Somebody");
  TapAt(267 + 10 * 60, 85 + 10 * 47);  // there are no more than 235
  EXPECT_EQ(options.m_iCurrentNation, 150);
  TapAt(1016, 320);
  EXPECT_EQ(scene().m_iUINationPage, 0);
  TapAt(267 + 60, 85 + 47);
  EXPECT_EQ(options.m_iCurrentNation, 12);
  EXPECT_EQ(Registry().m_tGamePVPUploadDatas[0].iNation, 12);
  EXPECT_EQ(kept[1].strUserID, "");
  EXPECT_EQ(GetSave<CXFileIOGamePVPNameList>()->m_XNameList[1].strUserID[0], 0);
  EXPECT_EQ(kept[0].uiPVPScore, 77u);

  platform::back();
  game.steps(2);
  options.m_iCurrentNation = 99999;  // a damaged save
  scene().m_iNationChange = 1;
  game.steps(2);
  EXPECT_EQ(scene().m_iUINationPage, 1);
}

}  // namespace
