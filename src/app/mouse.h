#pragma once

#include <cstdint>
#include <vector>

#include "platform/vectors.h"

enum TouchState { ID_TOUCH_BEGAN = 1, ID_TOUCH_MOVED = 2, ID_TOUCH_ENDED = 4 };
// Touches of the asked phase are there, but none inside.
inline constexpr int ID_TOUCH_OUTSIDE = 5902;

// One touch of this frame, in design units from the top left.
struct XTouchControl {
  PVRTVec2 m_vPos{0, 0};
  PVRTVec2 m_vPrevPos{0, 0};
  int m_iState = 0;
  int m_iFinger = 0;  // a number of its own for each finger, from its coming down to its lift
};

// The press of one on-screen button, kept by the button's owner. It belongs to the finger that made
// it: no other finger ends it, not even with a lift beside it, and it doesn't outlast its own one.
class CXButton {
 public:
  void Reset();  // everything but the hold counter

  int m_iClick = 0;    // a completed click, until the next test
  int m_iPress = 0;    // held since a touch inside
  int m_iTouch = 0;    // a press began
  int m_iFinish = 0;   // the press has ended; the next test only resets
  int m_iRelease = 0;  // let go in this frame
  int m_iHold = 0;     // frames held, counted by the owner
  PVRTVec2 m_vPressPos{0, 0};
  int m_iFinger = 0;
};

// The touches that came since the last frame. Every element asks by itself whether one is inside;
// the queue is emptied at the end of the frame, or by whoever consumed a touch.
class CXMouse {
 public:
  virtual ~CXMouse() = default;

  // Queues a touch given in the platform's coordinates.
  void Set(int state, PVRTVec2 pos, PVRTVec2 prevPos);
  void Release();
  void EndFrame();

  // Which screen the fingers are on, as a number of its own. When another one comes up, whatever is
  // held is let go, and for half a second no press begins where a finger was on another screen: the
  // tap is still meant for what was there.
  void SetScreen(std::uint64_t screen);

  // 1 inside, 0 no touch of this phase, ID_TOUCH_OUTSIDE otherwise. `out` takes the touch.
  int IsTouched(int state, const PVRTVec2& pos, const PVRTVec2& size, XTouchControl* out = nullptr);
  int IsTouchedEx(int state, const PVRTVec2& centre, float radius, XTouchControl* out = nullptr);

  // Where a finger is, or null once it is lifted.
  const PVRTVec2* FindFinger(int finger) const;

  // 1 exactly once for each completed click. `second` is the size in mode 1 and the opposite corner
  // in mode 0; `radius` is how far from its press point a finger may be lifted, 0 for 100. The way
  // out of a screen takes presses as soon as that has come up.
  int IsButton(CXButton* button, const PVRTVec2& pos, const PVRTVec2& second, int sizeMode,
               float radius, bool wayOut = false);
  int IsButtonA(CXButton* button, const PVRTVec2& pos, const PVRTVec2& corner);
  int IsButtonEx(CXButton* button, const PVRTVec2& centre, float radius);

 private:
  // A finger that is down.
  struct Finger {
    int iNumber = 0;
    PVRTVec2 vPos{0, 0};
  };

  // Where a finger has just been.
  struct Trace {
    PVRTVec2 vPos{0, 0};
    std::uint64_t uScreen = 0;
    int iFrames = 0;  // until it is forgotten
  };

  std::vector<XTouchControl>& ListOf(int state);
  int FollowFinger(int state, const PVRTVec2& pos, const PVRTVec2& prevPos);
  int GetLift(const CXButton& button, float radius) const;
  bool IsMeantForOtherScreen(const PVRTVec2& pos) const;

  std::vector<Finger> m_vecFingers;
  std::vector<Trace> m_vecTraces;
  std::uint64_t m_uScreen = 0;
  std::vector<XTouchControl> m_vecBegan;
  std::vector<XTouchControl> m_vecMoved;
  std::vector<XTouchControl> m_vecEnded;
};
