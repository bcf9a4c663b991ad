#pragma once

#include <algorithm>
#include <list>
#include <memory>
#include <utility>
#include <vector>

// Lists that own their entries. New entries join with the next step and leaving ones go after the
// drawing, so whoever walks a list keeps his place. An entry names its list by `GetList`; its
// `m_iState` is 3 once it waits to be deleted.
template <class Entry, int Lists>
class XQueuedLists {
 public:
  static constexpr int kLists = Lists;

  Entry* Queue(std::unique_ptr<Entry> entry) {
    m_listAdd.push_back(std::move(entry));
    return m_listAdd.back().get();
  }
  void OBM_ListAddProc() {
    for (auto& entry : m_listAdd) m_listItem[entry->GetList()].push_back(std::move(entry));
    OBM_ResetListEnd();
  }
  void OBM_ResetListEnd() { m_listAdd.clear(); }

  void OBM_SendDelObjMsg(Entry* entry) {
    if (entry == nullptr || entry->IsDeactive()) return;  // queued once
    entry->m_iState = 3;
    m_listDelete.push_back(entry);
  }
  void OBM_MessageProc() {
    for (Entry* entry : std::exchange(m_listDelete, {})) Erase(entry);
  }
  void OBM_ResetMsgEnd() { m_listDelete.clear(); }

  void Erase(Entry* entry) {
    if (entry == nullptr) return;
    const auto isEntry = [entry](const auto& held) { return held.get() == entry; };
    auto& list = m_listItem[entry->GetList()];
    std::erase(m_listDelete, entry);
    std::erase_if(m_listAdd, isEntry);  // it may go before it has joined
    const auto place = std::find_if(list.begin(), list.end(), isEntry);
    if (place != list.end()) list.erase(place);
  }
  void Release() {
    OBM_ListAddProc();
    for (auto& list : m_listItem) list.clear();
    OBM_ResetMsgEnd();
  }

  std::list<std::unique_ptr<Entry>> m_listItem[Lists];
  std::vector<Entry*> m_listDelete;
  std::vector<std::unique_ptr<Entry>> m_listAdd;
};
