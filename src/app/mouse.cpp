#include "app/mouse.h"

#include <algorithm>
#include <cmath>

#include "app/surface.h"

namespace {

constexpr float kReleaseRadius = 100.0f;
constexpr float kTraceRadius = 100.0f;
constexpr int kTraceFrames = 30;

// A touch counts as a square of one unit that must overlap the rectangle.
bool IsInRect(const PVRTVec2& touch, const PVRTVec2& pos, const PVRTVec2& size) {
  return size.x != 0 && size.y != 0 && touch.x >= pos.x - 1 && touch.x <= pos.x + size.x &&
         touch.y >= pos.y - 1 && touch.y <= pos.y + size.y;
}

bool IsInCircle(const PVRTVec2& touch, const PVRTVec2& centre, float radius) {
  return std::hypot(touch.x - centre.x, touch.y - centre.y) < radius;
}

template <class Inside>
int Search(const std::vector<XTouchControl>& list, int state, XTouchControl* out, Inside inside) {
  int found = 0;
  for (const XTouchControl& touch : list) {
    const bool known = touch.m_iState == ID_TOUCH_BEGAN || touch.m_iState == ID_TOUCH_MOVED ||
                       touch.m_iState == ID_TOUCH_ENDED;
    if (!known || (touch.m_iState & state) == 0) continue;
    if (out != nullptr) *out = touch;
    if (inside(touch.m_vPos)) return 1;
    found = ID_TOUCH_OUTSIDE;
  }
  return found;
}

}  // namespace

void CXButton::Reset() {
  const int hold = m_iHold;
  *this = {};
  m_iHold = hold;
}

std::vector<XTouchControl>& CXMouse::ListOf(int state) {
  if (state == ID_TOUCH_MOVED) return m_vecMoved;
  if (state == ID_TOUCH_ENDED) return m_vecEnded;
  return m_vecBegan;
}

void CXMouse::Set(int state, PVRTVec2 pos, PVRTVec2 prevPos) {
  CXSurface::OnLandScape(pos);
  CXSurface::OnLandScape(prevPos);
  ListOf(state).push_back({pos, prevPos, state, FollowFinger(state, pos, prevPos)});
}

// The platform tells of a finger only where it was before. Its number.
int CXMouse::FollowFinger(int state, const PVRTVec2& pos, const PVRTVec2& prevPos) {
  static int lastNumber = 0;  // buttons may outlive their view's queue
  auto finger = std::find_if(m_vecFingers.begin(), m_vecFingers.end(),
                             [&](const Finger& held) { return held.vPos == prevPos; });
  if (state == ID_TOUCH_BEGAN || finger == m_vecFingers.end())
    finger = m_vecFingers.insert(m_vecFingers.end(), {++lastNumber, pos});
  if (state == ID_TOUCH_BEGAN)  // a touch elsewhere is no further tap on what was there
    std::erase_if(m_vecTraces, [&](const Trace& trace) {
      return !IsInCircle(pos, trace.vPos, kTraceRadius);
    });
  const int number = finger->iNumber;
  finger->vPos = pos;
  if (state == ID_TOUCH_ENDED) {
    m_vecFingers.erase(finger);
    m_vecTraces.push_back({pos, m_uScreen, kTraceFrames});
  }
  return number;
}

void CXMouse::Release() {
  m_vecBegan.clear();
  m_vecMoved.clear();
  m_vecEnded.clear();
}

void CXMouse::EndFrame() {
  Release();
  std::erase_if(m_vecTraces, [](Trace& trace) { return --trace.iFrames <= 0; });
}

void CXMouse::SetScreen(std::uint64_t screen) {
  if (screen == m_uScreen) return;
  std::erase_if(m_vecFingers, [&](const Finger& finger) {
    const bool isNew =
        std::any_of(m_vecBegan.begin(), m_vecBegan.end(),
                    [&](const XTouchControl& touch) { return touch.m_iFinger == finger.iNumber; });
    if (!isNew) m_vecTraces.push_back({finger.vPos, m_uScreen});
    return !isNew;
  });
  for (Trace& trace : m_vecTraces)
    if (trace.uScreen == m_uScreen) trace.iFrames = kTraceFrames;
  m_uScreen = screen;
}

bool CXMouse::IsMeantForOtherScreen(const PVRTVec2& pos) const {
  return std::any_of(m_vecTraces.begin(), m_vecTraces.end(), [&](const Trace& trace) {
    return trace.uScreen != m_uScreen && IsInCircle(pos, trace.vPos, kTraceRadius);
  });
}

int CXMouse::IsTouched(int state, const PVRTVec2& pos, const PVRTVec2& size, XTouchControl* out) {
  return Search(ListOf(state), state, out,
                [&](const PVRTVec2& touch) { return IsInRect(touch, pos, size); });
}

int CXMouse::IsTouchedEx(int state, const PVRTVec2& centre, float radius, XTouchControl* out) {
  return Search(ListOf(state), state, out,
                [&](const PVRTVec2& touch) { return IsInCircle(touch, centre, radius); });
}

const PVRTVec2* CXMouse::FindFinger(int finger) const {
  const auto found = std::find_if(m_vecFingers.begin(), m_vecFingers.end(),
                                  [&](const Finger& held) { return held.iNumber == finger; });
  return found == m_vecFingers.end() ? nullptr : &found->vPos;
}

// How a press has ended: 0 not yet, 1 near the place where it began, ID_TOUCH_OUTSIDE elsewhere or
// while nobody looked.
int CXMouse::GetLift(const CXButton& button, float radius) const {
  if (FindFinger(button.m_iFinger) != nullptr) return 0;
  const bool near =
      std::any_of(m_vecEnded.begin(), m_vecEnded.end(), [&](const XTouchControl& touch) {
        return touch.m_iFinger == button.m_iFinger &&
               IsInCircle(touch.m_vPos, button.m_vPressPos, radius);
      });
  return near ? 1 : ID_TOUCH_OUTSIDE;
}

int CXMouse::IsButton(CXButton* button, const PVRTVec2& pos, const PVRTVec2& second, int sizeMode,
                      float radius, bool wayOut) {
  if (button == nullptr) return 0;
  if (button->m_iFinish != 0) {
    button->Reset();
    return 0;
  }
  const PVRTVec2 size = sizeMode == 1 ? second : second - pos;
  XTouchControl touch;
  if (IsTouched(ID_TOUCH_BEGAN, pos, size, &touch) == 1 &&
      (wayOut || !IsMeantForOtherScreen(touch.m_vPos))) {
    button->m_iClick = 0;
    button->m_iPress = 1;
    button->m_iTouch = 1;
    button->m_vPressPos = touch.m_vPos;
    button->m_iFinger = touch.m_iFinger;
  }
  if (button->m_iPress == 0) return 0;
  const int released = GetLift(*button, radius > 0 ? radius : kReleaseRadius);
  if (released == 0) return 0;
  button->m_iPress = 0;
  button->m_iFinish = 1;
  button->m_iRelease = 1;
  button->m_iHold = 0;
  if (released != 1) return 0;
  button->m_iClick = 1;
  return 1;
}

int CXMouse::IsButtonA(CXButton* button, const PVRTVec2& pos, const PVRTVec2& corner) {
  return IsButton(button, pos, corner, 0, 0);
}

int CXMouse::IsButtonEx(CXButton* button, const PVRTVec2& centre, float radius) {
  if (button == nullptr) return 0;
  XTouchControl touch;
  if (IsTouchedEx(ID_TOUCH_BEGAN, centre, radius, &touch) == 1 &&
      !IsMeantForOtherScreen(touch.m_vPos)) {
    button->m_iPress = 1;
    button->m_iTouch = 1;
    button->m_vPressPos = touch.m_vPos;
    button->m_iFinger = touch.m_iFinger;
  }
  if (button->m_iPress == 0) return 0;
  const int released = GetLift(*button, kReleaseRadius);
  if (released == 0) return 0;
  button->m_iPress = 0;
  button->m_vPressPos = {0, 0};
  return released == 1;
}
