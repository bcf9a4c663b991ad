#pragma once

#include "platform/vectors.h"

// A cell of the list of costume parts: one part that a hero can put on, or one of its types.
class CXGameUIPartsCostume {
 public:
  enum Kind { kPartCell = 0, kTypeCell = 1 };

  virtual ~CXGameUIPartsCostume() = default;
  virtual void OnMove();
  virtual void OnDraw();

  void DrawSelectedBack() const;
  void DrawParts() const;
  void DrawSelectedFront() const;

  int m_iKind = kPartCell;
  int m_iCurTick = 0;
  int m_iPart = 0;  // whose: also the sheet with the pictures
  int m_iType = 0;  // 0 in a part cell: nothing is put on
  int m_iItem = 0;  // place on the body
  int m_bFrame = 1;
  int m_bPicture = 1;
  int m_bRaised = 0;  // the selected part lies lower, or blinks
  float m_fLV = 0;
  PVRTVec3 m_vPos{0, 0, 0};
  PVRTVec3 m_vScale{1, 1, 1};

 protected:
  bool IsEmpty() const { return m_iKind == kPartCell && m_iType == 0; }
  bool IsOwned() const;
  bool IsEquipped() const;
  PVRTVec3 GetLiftedPos() const;
  void DrawFrame(int motion, int frame, const PVRTVec3& pos, int moduleMode = 0) const;
};

// The same with the level, and a badge on what is put on.
class CXGameUIPartsTypeList : public CXGameUIPartsCostume {
 public:
  void OnDraw() override;
};
