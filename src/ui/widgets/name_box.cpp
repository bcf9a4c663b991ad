#include "ui/widgets/name_box.h"

#include <memory>
#include <string>
#include <utility>

#include "app/edit_boxes.h"
#include "app/engine.h"
#include "data/file_io.h"
#include "data/save_text.h"

namespace {

constexpr int kTag = 3;

// A scene may outlive the engine, and with it the layer.
CEditBox* FindBox() {
  const CXEngine* engine = CXEngine::GetInstPtr();
  const platform::Node* layer = engine != nullptr ? engine->m_pLayer : nullptr;
  return layer != nullptr ? dynamic_cast<CEditBox*>(layer->child(kTag)) : nullptr;
}

}  // namespace

bool IsNameBoxOpen() { return FindBox() != nullptr; }

bool IsNameBoxUntouched() {
  const CEditBox* box = FindBox();
  return box != nullptr && box->m_iEditing == 0;
}

bool IsNameEntered() {
  const CEditBox* box = FindBox();
  return box != nullptr && !box->visible;
}

void FinishNameBox() {
  if (CEditBox* box = FindBox()) box->Finish();
}

void OpenNameBox(const PVRTVec2& pos, const PVRTVec2& size) {
  platform::Node* layer = CXEngine::GetInstPtr()->m_pLayer;
  if (layer == nullptr || IsNameBoxOpen()) return;
  auto box = CEditBox::create();
  box->SetSize(size.x, size.y);
  box->Initialize(pos.x, pos.y);
  layer->add(std::move(box), 0, kTag);
}

bool CloseNameBox() {
  CEditBox* box = FindBox();
  if (box == nullptr) return false;
  const std::string name = box->Finish();  // the box is about to go
  box->removeChildren();
  box->remove();
  if (name.empty()) return false;
  SetText(GetSave<CXFileIODeviceID>()->m_szPlayerName, name);
  StoreSave<CXFileIODeviceID>();
  return true;
}
