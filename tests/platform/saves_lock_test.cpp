#include "platform/saves_lock.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "support/temp_folder.h"

using platform::SavesLock;
using testing::HasSubstr;

TEST(SavesLock, KeepsASecondGameOutUntilTheFirstHasEnded) {
  const TempFolder home;
  const std::string folder = home.path("new/saves");
  {
    const SavesLock first(folder);
    EXPECT_EQ(first.error(), "");
    EXPECT_THAT(SavesLock(folder).error(), HasSubstr("running already"));
    EXPECT_EQ(SavesLock(home.path("others")).error(), "");
  }
  const pid_t crashed = fork();
  if (crashed == 0) {
    const SavesLock lock(folder);
    raise(SIGKILL);
  }
  waitpid(crashed, nullptr, 0);
  EXPECT_EQ(SavesLock(folder).error(), "");
}

TEST(SavesLock, TellsWhyNothingCanBeSaved) {
  const TempFolder home;
  home.write("file", "x");
  EXPECT_THAT(SavesLock(home.path("file")).error(), HasSubstr("Nothing can be saved in"));
  EXPECT_THAT(SavesLock(home.path("file/saves")).error(), HasSubstr("Not a directory"));
  EXPECT_THAT(SavesLock("/proc/saves").error(), HasSubstr("No such file"));
}
