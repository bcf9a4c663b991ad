#pragma once

#include <algorithm>
#include <climits>

// Lifetime sums in the saves stop at the largest number.

inline int Saturate(double value) {
  return static_cast<int>(std::clamp<double>(value, INT_MIN, INT_MAX));
}

inline void AddTo(int& total, double amount) { total = Saturate(total + amount); }
