#include "data/state_loader.h"

#include <cstdio>
#include <optional>

#include "data/tokens.h"
#include "platform/files.h"
#include "platform/log.h"

namespace {

// Reads the fields of a table in their order and tells each to the log.
class FieldReader {
 public:
  explicit FieldReader(std::string_view text) : m_tokens(text) {}

  // One line for each field, or for all until EndLine.
  void SetSeparator(const char* separator) { m_separator = separator; }
  void EndLine() {
    platform::log("%s", m_line.c_str());
    m_line.clear();
  }

  void operator()(const char* label, int& value) {
    Check();
    value = m_tokens.Int();
    Tell("%s: %d%s", label, value);
  }
  void operator()(const char* label, float& value) {
    Check();
    value = m_tokens.Float();
    Tell("%s: %.2f%s", label, value);
  }
  void Skip() {
    Check();
    m_tokens.Next();
  }

  bool IsEnd() const { return m_tokens.IsEnd(); }
  bool IsEndMark() const { return m_tokens.IsEndMark(); }
  // A field was asked for behind the end of the text.
  bool IsCut() const { return m_isCut; }

 private:
  void Check() { m_isCut = m_isCut || m_tokens.IsEnd(); }

  template <class T>
  void Tell(const char* format, const char* label, T value) {
    char text[96];
    std::snprintf(text, sizeof text, format, label, value, m_separator ? m_separator : "");
    m_line += text;
    if (!m_separator) EndLine();
  }

  Tokens m_tokens;
  const char* m_separator = nullptr;
  std::string m_line;
  bool m_isCut = false;
};

void ReadBody(FieldReader& read, XStatePlayer& state) {
  read("iID", state.iID);
  read("fScale", state.fScale);
  read("vCollide.x", state.vCollide.x);
  read("vCollide.y", state.vCollide.y);
  read("vCollide.z", state.vCollide.z);
  read("fWeight", state.fWeight);
  read("fHeight", state.fHeight);
  read("fScale Rand", state.fScaleRand);
  read("fFxHead", state.fFxHead);
  read("fLiveHead", state.fLiveHead);
  read("fFxBody", state.fFxBody);
  read("fLiveBody", state.fLiveBody);
}

void ReadMoves(FieldReader& read, XStatePlayer& state) {
  read("iMoveID", state.iMoveID);
  read("fView", state.fView);
  read("fMovePos", state.fMovePos);
  read("fJumpSpeed", state.fJumpSpeed);
  read("fJumpMax01", state.fJumpMax01);
  read("fJumpMax02", state.fJumpMax02);
  read("fJump", state.fJump);
  read("fJumpAttack", state.fJumpAttack);
  read("iJumpAttackID", state.iJumpAttackID);
  read("fJumpAttackDefense", state.fJumpAttackDefense);
  read("iJumpAttackDefenseID", state.iJumpAttackDefenseID);
  read("fDelayAttackCount", state.fDelayAttackCount);
  read("iDelayAttackCountID", state.iDelayAttackCountID);
  read("fGetUp", state.fGetUp);
  read("fAvoidAttack", state.fAvoidAttack);
  read("iUpAttackID", state.iUpAttackID);
  read("fHitGetBack", state.fHitGetBack);
  read("fHitMaxRate", state.fHitMaxRate);
  read("fGuard", state.fGuard);
  read("iGuardTick", state.iGuardTick);
  read("fGuardAttack", state.fGuardAttack);
  read("iGuardAttackID", state.iGuardAttackID);
  read("iGuardAttackID2", state.iGuardAttackID2);
  read("fGuardAttackHP", state.fGuardAttackHP);
  read("fGuardAttackCount", state.fGuardAttackCount);
  read("iLV", state.iLV);
}

void ReadWindows(FieldReader& read, XStatePlayer& state) {
  read("fForwardMinHP", state.fForwardMinHP);
  read("fForwardMaxHP", state.fForwardMaxHP);
  read("fForwardRate", state.fForwardRate);
  read("iForwardTick", state.iForwardTick);
  read("fBackMinHP", state.fBackMinHP);
  read("fBackMaxHP", state.fBackMaxHP);
  read("fBackRate", state.fBackRate);
  read("iBackTick", state.iBackTick);
  read("fStopMinHP", state.fStopMinHP);
  read("fStopMaxHP", state.fStopMaxHP);
  read("fStopRate", state.fStopRate);
  read("iStopTick", state.iStopTick);
  read("fPatternMinHP", state.fPatternMinHP);
  read("fPatternMaxHP", state.fPatternMaxHP);
  read.Skip();
  read("iPatternID", state.iPatternID);
}

void ReadFight(FieldReader& read, XStatePlayer& state) {
  read("fLV", state.fLV);
  read("fHP", state.fHP);
  read("fDF", state.fDF);
  read("fAG", state.fAG);
  read("fUT", state.fUT);
  read("fHPParam", state.fHPParam);
  read("fDFParam", state.fDFParam);
  read("fAPParam", state.fAPParam);
  read("fATParam", state.fATParam);
  read("fSpeed", state.fSpeed);
  read("fRun", state.fRun);
  read("fRunDist", state.fRunDist);
  read("fCritical", state.fCritical);
  read("fAttackMin", state.fAttackMin);
  read("fAttackMax", state.fAttackMax);
  state.fAttackMin *= 0.01f;
  state.fAttackMax *= 0.01f;
}

void ReadEntry(FieldReader& read, XStateParts& part) {
  read("XParts.iID", part.iID);
  read("XParts.sx", part.sx);
  read("XParts.sy", part.sy);
  read("XParts.fHP", part.fHP);
}

void ReadEntry(FieldReader& read, XAniFrameDelay& delay) {
  read("XAniFrameDelay.iID", delay.iID);
  read("XAniFrameDelay.fDelay", delay.fDelay);
}

void ReadEntry(FieldReader& read, XStateAttack& attack) {
  read("iMotion", attack.iMotion);
  read("fAP", attack.fAP);
  read("fMinHP", attack.fMinHP);
  read("fMaxHP", attack.fMaxHP);
  read("fMinDist", attack.fMinDist);
  read("fMaxDist", attack.fMaxDist);
  read("iDelayMinInit", attack.iDelayMinInit);
  read("iDelayMaxInit", attack.iDelayMaxInit);
  read("iDelayMinAfter", attack.iDelayMinAfter);
  read("iDelayMaxAfter", attack.iDelayMaxAfter);
  read("XAttack fRate", attack.fRate);
  read("iReAttack", attack.iReAttack);
  int finishAttack = 0;
  read("fFinishAttack", finishAttack);
  attack.fFinishAttack = static_cast<float>(finishAttack);
  read("iFinishAttack", attack.iFinishAttack);
  read("iFinishStart", attack.iFinishStart);
  read("iInvincibleID", attack.iInvincibleID);
  read("iLV", attack.iLV);
}

// A count and as many entries. The text decides how many there really are.
template <class T>
void ReadList(FieldReader& read, const char* label, int& count, std::vector<T>& list,
              const char* separator) {
  read(label, count);
  read.SetSeparator(separator);
  for (int i = 0; i < count && !read.IsCut(); ++i) {
    ReadEntry(read, list.emplace_back());
    read.EndLine();
  }
  read.SetSeparator(nullptr);
  list.shrink_to_fit();
  count = static_cast<int>(list.size());
}

// False when the text ended in the middle of the record.
bool ReadRecord(FieldReader& read, XStatePlayer& state) {
  ReadBody(read, state);
  ReadMoves(read, state);
  ReadWindows(read, state);
  ReadFight(read, state);
  ReadList(read, "iPartsMax", state.iPartsMax, state.pParts, " ");
  ReadList(read, "iAniFrameDelayMax", state.iAniFrameDelayMax, state.pAniFrameDelay, " ");
  ReadList(read, "Attack", state.iAttackMax, state.pAttack, ", ");
  return !read.IsCut();
}

template <class T>
const T* Entry(const std::vector<T>& list, int index, const T& none) {
  return index >= 0 && index < static_cast<int>(list.size()) ? &list[index] : &none;
}

bool IsTable(int table) { return table >= 0 && table < kStateTables; }

}  // namespace

const XStateAttack* XStatePlayer::GetAttack(int index) const {
  static const XStateAttack none;
  return Entry(pAttack, index, none);
}

const XAniFrameDelay* XStatePlayer::GetFrameDelay(int index) const {
  static const XAniFrameDelay none;
  return Entry(pAniFrameDelay, index, none);
}

const XStateParts* XStatePlayer::GetParts(int index) const {
  static const XStateParts none{.iID = -1};
  return Entry(pParts, index, none);
}

CXStateLoader::CXStateLoader() { OnCreate(); }

void CXStateLoader::OnCreate() {
  Release();
  LoadFiles();
}

void CXStateLoader::LoadFiles() {
  Load("state_player", kStatePlayer);
  Load("state_enemy", kStateEnemy);
  Load("state_mechanic", kStateMechanic);
}

void CXStateLoader::Load(const std::string& name, int table) {
  if (const std::optional<std::string> text = platform::readAsset(name + ".txt"))
    LoadData(*text, table);
  else
    platform::log("Error CXStateLoader::Load");
}

void CXStateLoader::LoadData(std::string_view text, int table) {
  if (!IsTable(table)) return;
  platform::log("#start");
  FieldReader read(text);
  while (!read.IsEnd()) {
    XStatePlayer state;
    state.iTableKind = table;
    if (!ReadRecord(read, state)) return;
    m_XStatePlayer[table].push_back(std::move(state));
    if (read.IsEndMark()) {
      platform::log("#end");
      return;
    }
  }
}

XStatePlayer* CXStateLoader::GetXState(int table, int id) {
  if (!IsTable(table)) return nullptr;
  for (XStatePlayer& state : m_XStatePlayer[table])
    if (state.iID == id) return &state;
  return nullptr;
}

void CXStateLoader::Release() {
  for (auto& table : m_XStatePlayer) table.clear();
}

int CXStateLoader::GetCount(int table) const {
  return IsTable(table) ? static_cast<int>(m_XStatePlayer[table].size()) : 0;
}
