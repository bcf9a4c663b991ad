/*
 * Builds the long-lived services one at a time by number and hands out plain pointers that stay
 * owned here. The getters give null until both the singleton and the service exist.
 */
#include "app/system_basic.h"

#include "app/system_files.h"
#include "app/system_game_server.h"
#include "data/file_io.h"
#include "render/font_manager.h"

CXSystemBasic::CXSystemBasic() = default;

CXSystemBasic::~CXSystemBasic() {
  // Explicit resets fix the order: fonts first, server records last. Members left to themselves
  // would go in reverse.
  m_pXFontManager.reset();
  m_pXFileIO.reset();
  m_pXSystemFiles.reset();
  m_pXGameServer.reset();
}

void CXSystemBasic::Create(int kind) {
  switch (kind) {
    case 0: m_pXFontManager = std::make_unique<CXFontManager>(); break;
    case 1: m_pXFileIO = std::make_unique<CXFileIO>(); break;
    case 2: m_pXSystemFiles = std::make_unique<CXSystemFiles>(); break;
    case 3: m_pXGameServer = std::make_unique<CXSystemGameServer>(); break;
    default: break;
  }
}

CXFontManager* GetFontManager() {
  auto* basic = CXSystemBasic::GetInstPtr();
  return basic ? basic->m_pXFontManager.get() : nullptr;
}

CXSystemFiles* GetSystemFiles() {
  auto* basic = CXSystemBasic::GetInstPtr();
  return basic ? basic->m_pXSystemFiles.get() : nullptr;
}

std::string GameText(int table, int line) {
  // Needs Create(2) to have run, as the pointer is used untested.
  return GetSystemFiles()->GetGameUIFileTXT(table, line);
}
