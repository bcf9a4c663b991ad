/*
 * Clears the pad's buttons and combos and answers whether a button is held, let go or newly
 * pressed. In group 0 the four directions depend on m_iPadMode, which picks the button whose state
 * they report.
 */
#include <algorithm>

#include "ui/battle/joystick.h"

namespace {

// Directions and the pad modes in which they are live; the diagonals count for both.
struct Direction {
  int button;
  int modes[3];
};
constexpr Direction kDirections[] = {
    {0, {0, 5, 10}},  // left
    {1, {1, 7, 8}},   // right
    {6, {5, 6, 7}},   // up
    {9, {8, 9, 10}},  // down
};

int Flag(const CXButton& button, int phase) {
  return phase == 0 ? button.m_iPress : phase == 1 ? button.m_iRelease : button.m_iTouch;
}

}  // namespace

CXGameUIJoyPad::CXGameUIJoyPad() : m_pXButton(std::make_unique<CXButton[]>(kButtons)) {}
CXGameUIJoyPad::~CXGameUIJoyPad() = default;

void CXGameUIJoyPad::OnResetButtons() {
  m_XComboA.Reset();
  m_XComboB.Reset();
  for (XButtonCommandCombo& combo : m_XButtonCombo) combo.Reset();
  for (int i = 0; i < kButtons; ++i) m_pXButton[i].Reset();
  m_iPadMode = 0;
}

int CXGameUIJoyPad::IsButtonEnviron(int group, int button, int phase) const {
  if (group < 0 || group > 1 || phase < 0 || phase > 2 || button < 0 || button >= kButtons)
    return 0;
  if (group == 0)
    for (const Direction& direction : kDirections) {
      if (direction.button != button) continue;
      const auto* end = std::end(direction.modes);
      if (std::find(std::begin(direction.modes), end, m_iPadMode) == end) return 0;
      // The state comes from the button numbered like the mode, not from the one asked for. In
      // mode 5 left (0) and up (6) both report button 5, while right (1) has already returned 0.
      return Flag(m_pXButton[m_iPadMode], phase);
    }
  return Flag(m_pXButton[button], phase);
}
