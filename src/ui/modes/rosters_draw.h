#pragma once

// The order in which the units of a side stand in its army: the highest sort key in front. T is
// XGameVSPlayer.
template <class T>
struct CXGamePVPPlayerSortList {
  bool operator()(const T* a, const T* b) const {
    return a != nullptr && b != nullptr && a->fSortKey > b->fSortKey;
  }
};
