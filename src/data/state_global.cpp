#include "data/state_global.h"

#include <optional>

#include "data/tokens.h"
#include "platform/files.h"
#include "platform/log.h"

namespace {

void Read(Tokens& tokens, float& value) { value = tokens.Float(); }

void Read(Tokens& tokens, PVRTVec2& value) {
  Read(tokens, value.x);
  Read(tokens, value.y);
}

void Read(Tokens& tokens, PVRTVec4& value) {
  Read(tokens, value.x);
  Read(tokens, value.y);
  Read(tokens, value.z);
  Read(tokens, value.w);
}

void Read(Tokens& tokens, XClipping& clipping) {
  Read(tokens, clipping.vMapSort);
  Read(tokens, clipping.vDeleteEnemy);
  Read(tokens, clipping.vCreateEnemy);
  Read(tokens, clipping.vRender);
  Read(tokens, clipping.vCollide);
  clipping.iClipDeleteEnemy = tokens.Int();
}

// The text has no area 7.
void Read(Tokens& tokens, XJoyStick& joyStick) {
  for (int area = 0; area < 6; ++area) Read(tokens, joyStick.vArea[area]);
  Read(tokens, joyStick.vArea[7]);
}

void Tell(const char* name, const PVRTVec2& value) {
  platform::log("m_pXClipping->%s: %.2f %.2f ", name, value.x, value.y);
}

void Tell(const XClipping& clipping) {
  Tell("vMapSort", clipping.vMapSort);
  Tell("vDeleteEnemy", clipping.vDeleteEnemy);
  Tell("vCreateEnemy", clipping.vCreateEnemy);
  Tell("vRender", clipping.vRender);
  Tell("vCollide", clipping.vCollide);
  platform::log("m_pXClipping->iClipDeleteEnemy: %d ", clipping.iClipDeleteEnemy);
}

}  // namespace

CXStateGlobalLoader::CXStateGlobalLoader() {
  Release();
  Load("state_global");
}

void CXStateGlobalLoader::Load(const std::string& name) {
  if (const std::optional<std::string> text = platform::readAsset(name + ".txt"))
    LoadData(*text);
  else
    platform::log("Error CXStateGlobalLoader::Load");
}

void CXStateGlobalLoader::LoadData(std::string_view text) {
  platform::log("#start");
  Tokens tokens(text);
  while (!tokens.IsEnd()) {
    // A later block replaces an earlier one as a whole.
    Release();
    Read(tokens, *m_pXClipping);
    Read(tokens, *m_pXJoyStick);
    m_pXJoyStick360->vPos.x = tokens.Float();
    m_pXJoyStick360->vPos.y = tokens.Float();
    m_pXJoyStick360->fRadius = tokens.Float();
    Read(tokens, m_pXCameraArea->vArea);
    Read(tokens, m_fFadeLength);
    for (float& value : m_fSpare) Read(tokens, value);
    Tell(*m_pXClipping);
    if (tokens.IsEndMark()) {
      platform::log("#end");
      return;
    }
  }
}

void CXStateGlobalLoader::Release() {
  m_pXClipping = std::make_unique<XClipping>();
  m_pXJoyStick = std::make_unique<XJoyStick>();
  m_pXJoyStick360 = std::make_unique<XJoyStick360>();
  m_pXCameraArea = std::make_unique<XCameraArea>();
  m_fFadeLength = 0;
  for (float& value : m_fSpare) value = 0;
}
