#include "battle/objects/object.h"

#include <gtest/gtest.h>

#include "battle/structures/box.h"
#include "support/battlefield.h"

namespace {

CXObject* Mark(int number) {
  auto* marker = dynamic_cast<CXObject*>(CXCreateObj::Set(582));
  marker->m_vTransform = {540, 1674, 600};
  marker->m_vCollide = {54, 54, 0};
  marker->m_iType = number;
  marker->SetObj();
  return marker;
}

const CXBox* FindBox(Battlefield& field, int id) {
  field.manager().OBM_ListAddProc();
  for (CXObj* obj : field.manager().m_listType[kGroupBox]) {
    if (obj->m_iType == id) return obj->AsBox();
  }
  return nullptr;
}

TEST(MapMarker, MakesItsStructureOnceAndLeaves) {
  Battlefield field;
  EXPECT_TRUE(Mark(1042)->IsDeactive());
  const CXBox* box = FindBox(field, 469);
  ASSERT_NE(box, nullptr);
  EXPECT_EQ(box->m_vTransform, PVRTVec3(567, 1674, 600.15f));
}

TEST(MapMarker, BasesTakeTheirPlaceInTheScene) {
  Battlefield field;
  field.params.m_fWorldLimit[0] = 500;
  Mark(1101);
  Mark(1102);
  EXPECT_EQ(field.scene().m_pXBase[0], FindBox(field, 528));
  EXPECT_EQ(field.scene().m_pXBase[1], FindBox(field, 529));
  EXPECT_EQ(field.scene().m_fBaseFront[0], 567);
  EXPECT_EQ(field.scene().m_fBaseFront[1], 1067);
}

// Maps can be downloaded: a number may stand for something that is no unit and no structure.
TEST(MapMarker, MakesNothingForNumbersWithoutMeaning) {
  Battlefield field;
  for (int number = 1000; number <= 1499; ++number) {
    const bool waits = number == 1055;  // the defence shield, until the player owns one
    EXPECT_EQ(Mark(number)->IsDeactive(), !waits) << number;
  }
  EXPECT_TRUE(Mark(999)->IsDeactive());  // no such hero
  field.step(2);
}

}  // namespace
