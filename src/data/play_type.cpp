#include "data/play_type.h"

#include <algorithm>
#include <iterator>

#include "app/surface.h"
#include "data/file_io.h"
#include "data/game_params.h"
#include "data/play_type_values.h"
#include "platform/clock.h"
#include "platform/runtime.h"

namespace {

constexpr float kFrameRate[3] = {31.5f, 45.75f, 60};
constexpr float kGlide = 0.5f;  // frames a second, per frame

float Draw(const XPlayValue& value) {
  const int extra = value.iSpread > 0 ? platform::random() % value.iSpread : 0;
  return value.fScale * (value.fBase + static_cast<float>(extra));
}

void SetOwnTeam(int type, XBattlePlayType& record) {
  for (const XPlayRow& row : kSideValues) record.fValue[row.iPlace] = Draw(row.XType[type]);
}

// The other team's numbers stand 44 places higher, but for the first ones.
void SetOtherTeam(int type, XBattlePlayType& record) {
  float* place = record.fValue + kOtherTeam;
  const auto add = [&](const XPlayValue& value) { *place++ = Draw(value); };
  for (const XPlayValue& value : kOtherTeamFirst) add(value);
  for (int row = 2; row < 5; ++row) add(kSideValues[row].XType[type]);
  for (const XPlayValue& value : kOtherTeamSecond) add(value);
  for (const XPlayRow& row : kSideValues)
    if (row.iPlace >= 5) record.fValue[row.iPlace + 44] = Draw(row.XType[type]);
}

void SetFrameRate(float rate) { platform::frameInterval(1.0 / rate); }

float FrameRate(int speed) { return kFrameRate[speed >= 0 && speed < 2 ? speed : 2]; }

}  // namespace

CXGameUIPlayType::CXGameUIPlayType() = default;
CXGameUIPlayType::~CXGameUIPlayType() = default;

void CXGameUIPlayType::SetPlayType(int side, int type) {
  m_XPlayTypes[side] = {type, platform::random() % 3};
}

int CXGameUIPlayType::GetRandomPlayType() const {
  if (CXSurface::IsRandom(100, 50)) return 0;
  return CXSurface::IsRandom(100, 70) ? 1 : 2;
}

void CXGameUIPlayType::OnSetPlayType(int side, XBattlePlayType& record) const {
  const bool isSide = side >= 0 && side < kSides;
  const XPlayType play = isSide ? m_XPlayTypes[side] : XPlayType();
  // Without another player's team only the player's own side has a choice.
  const bool isPlain = side != 0 && CXGameUIParams::GetInstPtr()->m_iBattleTeamMode == 0;
  const int type = isPlain ? 0 : std::clamp(play.iType, 0, 2);
  const int bias = std::clamp(play.iBias, 0, 2);
  if (isSide) {
    if (side % 2 == 0)
      SetOwnTeam(type, record);
    else
      SetOtherTeam(type, record);
  }
  const int column = type == 0 ? 0 : 1 + (type - 1) * 3 + bias;
  for (const XPlayBiasRow& row : kBiasValues) record.fValue[row.iPlace] = Draw(row.XValue[column]);
  for (const XPlayRow& row : kClosingValues) record.fValue[row.iPlace] = Draw(row.XType[type]);
}

void CXGameUIPlayType::SetGameSpeed(int speed) {
  SetFrameRate(FrameRate(speed));
  m_bGameSpeedChange = 0;
  m_fGameSpeedFrom = m_fGameSpeedTo = m_fGameSpeedCurrent = 0;
}

void CXGameUIPlayType::SetGameSpeedEx(int speed) {
  const int saved = GetSave<CXFileIOOptionsExt>()->m_iGameSpeed;
  m_bGameSpeedChange = speed != saved;
  if (!m_bGameSpeedChange) return;
  m_fGameSpeedFrom = m_fGameSpeedCurrent = FrameRate(saved);
  m_fGameSpeedTo = speed >= 0 && speed <= 2 ? FrameRate(speed) : m_fGameSpeedFrom;
}

void CXGameUIPlayType::OnGameSpeedChange() {
  if (!m_bGameSpeedChange) return;
  const float step = std::clamp(m_fGameSpeedTo - m_fGameSpeedCurrent, -kGlide, kGlide);
  m_fGameSpeedCurrent += step;
  if (m_fGameSpeedCurrent == m_fGameSpeedTo) m_bGameSpeedChange = 0;
  SetFrameRate(std::clamp(m_fGameSpeedCurrent, kFrameRate[0], kFrameRate[2]));
}
