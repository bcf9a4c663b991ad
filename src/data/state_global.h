#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/vectors.h"

// Distances from the camera's centre
struct XClipping {
  PVRTVec2 vMapSort{0, 0};
  PVRTVec2 vDeleteEnemy{0, 0};
  PVRTVec2 vCreateEnemy{0, 0};
  PVRTVec2 vRender{0, 0};
  PVRTVec2 vCollide{0, 0};
  int iClipDeleteEnemy = 0;
};

// Areas of the battle controls: x, y, width, height
struct XJoyStick {
  void SetStation() {}

  PVRTVec4 vArea[8] = {{0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0},
                       {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}, {0, 0, 0, 0}};
};

struct XJoyStick360 {
  PVRTVec3 vPos{0, 0, 0};
  float fRadius = 0;
};

struct XCameraArea {
  PVRTVec4 vArea{0, 0, 0, 0};
};

// Settings of the battle view, read anew for each. Without the file all of them are 0.
class CXStateGlobalLoader {
 public:
  CXStateGlobalLoader();

  void Load(const std::string& name);
  void LoadData(std::string_view text);
  void Release();  // back to 0

  // Never null
  std::unique_ptr<XClipping> m_pXClipping;
  std::unique_ptr<XJoyStick> m_pXJoyStick;
  std::unique_ptr<XJoyStick360> m_pXJoyStick360;
  std::unique_ptr<XCameraArea> m_pXCameraArea;
  float m_fFadeLength = 0;  // ticks
  float m_fSpare[9] = {};
};
