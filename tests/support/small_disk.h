#pragma once

#include <sched.h>
#include <sys/mount.h>

#include <algorithm>
#include <string>

#include "support/temp_folder.h"

// A disk of its own over an empty folder, with this many kilobytes. Nobody but the test sees it,
// and it goes with the test. Where mounting isn't allowed there is none, and the test is skipped.
class SmallDisk {
 public:
  SmallDisk(std::string folder, int kilobytes) : m_strFolder(std::move(folder)) {
    const std::string size = "size=" + std::to_string(kilobytes) + "k";
    m_bMounted = unshare(CLONE_NEWNS) == 0 &&
                 mount("none", "/", nullptr, MS_REC | MS_PRIVATE, nullptr) == 0 &&
                 mount("none", m_strFolder.c_str(), "tmpfs", 0, size.c_str()) == 0;
  }
  ~SmallDisk() {
    if (m_bMounted) umount2(m_strFolder.c_str(), MNT_DETACH);
  }
  SmallDisk(const SmallDisk&) = delete;
  SmallDisk& operator=(const SmallDisk&) = delete;

  bool isMounted() const { return m_bMounted; }

 private:
  const std::string m_strFolder;
  bool m_bMounted;
};
