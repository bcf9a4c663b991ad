#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "support/temp_folder.h"

// While one lives, it keeps the saves as each kill of the game would leave them: as they were
// before anything was stored, and behind each file that was replaced.
class SavesAtKills {
 public:
  explicit SavesAtKills(const TempFolder& saves);
  ~SavesAtKills();

  // Ends it, and puts each of them back into the folder, where the next game finds it.
  void ForEach(const std::function<void()>& look);

 private:
  void Keep();

  const TempFolder& m_saves;
  std::vector<std::unique_ptr<TempFolder>> m_states;
};
