#pragma once

#include <memory>

#include "app/singleton.h"

class CCNetwork;
class CXViewEntry;

namespace platform {
class Node;
}

// The engine object: holds the current view, makes the managers that live for the whole run, and
// builds views by id. Everything it made ends with it.
class CXEngine : public CXSingleton<CXEngine> {
 public:
  CXEngine();
  ~CXEngine() override;

  void SetLayer(platform::Node* layer) { m_pLayer = layer; }
  void OnCreateNetwork();
  void Initialize();
  // Replaces the current view; 0, and nothing changes, for an id that has no view.
  int CreateView(int id);
  void Release();

  std::unique_ptr<CXViewEntry> m_pViewEntry;
  platform::Node* m_pLayer = nullptr;  // the root layer
};

// The running view, or null.
CXViewEntry* GetView();
// The game's request client, or null.
CCNetwork* GetNetwork();
