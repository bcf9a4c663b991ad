#include "ui/widgets/queued_lists.h"

#include <gtest/gtest.h>

namespace {

struct Entry {
  int GetList() const { return 0; }
  bool IsDeactive() const { return m_iState == 3; }
  int m_iState = 0;
};

TEST(QueuedListsTest, WhoGoesBeforeHeHasJoinedNeverJoins) {
  XQueuedLists<Entry, 1> lists;
  Entry* gone = lists.Queue(std::make_unique<Entry>());
  Entry* stays = lists.Queue(std::make_unique<Entry>());
  lists.OBM_SendDelObjMsg(gone);
  lists.OBM_MessageProc();
  lists.OBM_ListAddProc();
  ASSERT_EQ(lists.m_listItem[0].size(), 1u);
  EXPECT_EQ(lists.m_listItem[0].front().get(), stays);
}

}  // namespace
