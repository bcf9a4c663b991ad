#pragma once

#include <memory>
#include <string>

#include "app/singleton.h"
#include "app/text_tables.h"

class CXFileIO;
class CXFontManager;
class CXSystemFiles;
class CXSystemGameServer;

// Services that live for the whole run: fonts, saves, texts, and the records of the game server.
class CXSystemBasic : public CXSingleton<CXSystemBasic> {
 public:
  CXSystemBasic();
  ~CXSystemBasic() override;

  void Create(int kind);

  std::unique_ptr<CXFontManager> m_pXFontManager;      // 0
  std::unique_ptr<CXFileIO> m_pXFileIO;                // 1
  std::unique_ptr<CXSystemFiles> m_pXSystemFiles;      // 2
  std::unique_ptr<CXSystemGameServer> m_pXGameServer;  // 3
};

CXFontManager* GetFontManager();
CXSystemFiles* GetSystemFiles();
// A line of the screens' text tables in the player's language.
std::string GameText(int table, int line);  // table: TextTable
