/*
 * Decides how a unit meets the structures it touches: whether it is stopped at a side, bumps its
 * head, lands, passes through or is hurt. OnCollideBox goes through the contact list and hands the
 * boxes that count to OnTouchBox, which tries the sides first and then top and bottom. Findings
 * for the whole frame gather in BoxContacts, and SetBodyOutTile uses them last, for edges. The
 * structure in touch is kept in m_ppTarget[ID_TARGET_BOX] until ResetBoxParam clears it. Position
 * and speed change along the way, so the order of the steps matters. Here y grows downwards.
 */
#include <algorithm>
#include <cmath>

#include "app/transform.h"
#include "battle/objects/collide.h"
#include "battle/objects/obj_manager.h"
#include "battle/structures/box.h"
#include "battle/structures/box_kinds.h"
#include "battle/units/player.h"
#include "platform/log.h"

namespace {

// Attributes of the map that structures carry in m_iCollideType.
enum BoxAttribute {
  kAttributeCatch = 1,
  kAttributePlatform = 2,  // passed from below, landed on from above
  kAttributeHurtsHead = 7,
  kAttributeHurts = 8,
  kAttributeLeave = 13,  // solid until the unit moves up or down in it
  kAttributeDrop17 = 17,
  kAttributeDrop18 = 18,
};

constexpr float kCatchHeight = 27;

struct Body {
  // Copies the rectangle as it is at this moment. It does not follow later moves, which is why the
  // steps below build their own.
  explicit Body(const CXObj& obj) { obj.SetTypeCollide(x, y, w, h); }
  float Right() const { return x + w; }
  float Bottom() const { return y + h; }
  PVRTVec2 Centre() const { return {x + w / 2, y + h / 2}; }
  float x = 0, y = 0, w = 0, h = 0;
};

// Objects whose direction vectors were never computed are passed through.
bool IsOpposite(const PVRTVec3& a, const PVRTVec3& b) {
  // Opposite directions cancel out: (0, 1, 0) and (0, -1, 0) add up to a length of 0.
  return CXTransform::IsEpsilonCompare(glm::length(a + b), 0) != 0;
}

// Some kinds are there only for some units.
bool IsThereFor(const CXBox& box, CXPlayer& unit) {
  // KIND05 and KIND13 exist for flying units, KIND10 for those that do not fly, and KIND17 as long
  // as its m_bShootCollide is off.
  switch (box.m_iBoxType) {
    case ID_TYPE_BOX_KIND05:
    case ID_TYPE_BOX_KIND13: return unit.m_bFly != 0;
    case ID_TYPE_BOX_KIND10: return !unit.m_bFly;
    case ID_TYPE_BOX_KIND17: return !box.m_bShootCollide;
    default: return true;
  }
}

bool IsContact(const CXBox& box, const CXPlayer& unit) {
  // A unit does not touch itself or a box that is linked to it. A solid group of 0 stops all
  // groups, another value just that one.
  return &box != &unit && box.m_bDamageEnable && !box.IsDeactive() && box.m_bSolid &&
         box.m_ppTarget[ID_TARGET_LINK] != &unit &&
         (box.m_iSolidGroup == 0 || box.m_iSolidGroup == unit.m_iGroup);
}

}  // namespace

// What the contacts of one frame add up to.
struct CXPlayer::BoxContacts {
  float fPushed = 0;  // horizontal movement that a side has stopped
  // Divides the body's width: 5 lets the centre go a fifth of the width past an edge before it
  // counts as over it, 20 a twentieth.
  float fMargin = 5;
  int onStep = 0;
  int edgeJump = 0;
  int overLeft = 0, overRight = 0;
  // Exactly one means that no neighbouring box continues the ground.
  int boxesUnder = 0;
};

void CXPlayer::OnCollideBox() {
  if (!m_bCollideBox) return;
  m_bAdvance = 1;
  if (m_XRenderDESC.iCurMotion == 138) SetAttack();
  const int typeCollide = m_iTypeCollide;
  // Players are measured with their saved collide type while the boxes are handled. The other
  // value is put back after the loop, so a return in between would leave the wrong one.
  if (IsGroupPlayer()) m_iTypeCollide = m_iTypeCollideSaved;

  BoxContacts contacts;
  if (!IsGroupPlayer() && !IsGroupShoot()) contacts.fMargin = 20;
  for (CXBox* box : m_pXObjManager->m_vecContact)
    if (box && IsContact(*box, *this)) OnTouchBox(*box, contacts);

  if (IsGroupPlayer()) m_iTypeCollide = typeCollide;
  // The unit walks on against the side and is stopped again.
  if (contacts.fPushed != 0) m_vDelta.x = contacts.fPushed;
  // Comes after the loop, since it needs the sums over all boxes and the box that was kept as
  // target.
  SetBodyOutTile(ID_TARGET_BOX, contacts.onStep, contacts.edgeJump, contacts.overLeft,
                 contacts.overRight, contacts.boxesUnder);
}

void CXPlayer::OnTouchBox(CXBox& box, BoxContacts& contacts) {
  const int kind = box.m_iBoxType;
  const int attribute = box.m_iCollideType;
  if (!IsThereFor(box, *this)) return;
  // A unit that already has a tile as target ignores these two kinds and lets go of them.
  if ((kind == ID_TYPE_AIRRAIL || kind == ID_TYPE_BOX_KIND49) && m_ppTarget[ID_TARGET_TILE]) {
    ResetBoxParam(&box);
    return;
  }
  const Body solid(box), body(*this);
  const bool catches =
      (attribute == kAttributeCatch || attribute == kAttributePlatform) && m_vDelta.y > 0;
  // While the unit falls, the top is extended upwards to catch it early, by 27 at most: a box at y
  // 100 with height 40 is tested from 73, one with height 10 from 90.
  const float above = catches ? std::min(solid.h, kCatchHeight) : 0;
  if (!CXCollide::IsRect2D(body.x, body.y, body.w, body.h, solid.x, solid.y - above, solid.w,
                           solid.h + above)) {
    // No overlap, so the box stops being the support if it was.
    ResetBoxParam(&box);
    return;
  }
  if (kind == ID_TYPE_BOX_KIND49 || kind == ID_TYPE_BOX_CART) m_bDropDown = 0;
  if (IsPassedBelow(box) || SetBoxType(&box)) return;

  if (kind == ID_TYPE_BOX_CRUMBLE) contacts.onStep = 1;
  // Kept before the sides are tested, because PushOutSideways may let go of it again.
  m_ppTarget[ID_TARGET_BOX] = &box;
  // Once set, the flag also lets the unit through while it has no vertical speed.
  if (attribute == kAttributeLeave && (m_bLeaveBox13 || m_vDelta.y != 0)) {
    m_bLeaveBox13 = 1;
    return;
  }
  // Must come before StandOrBump: it takes back the sideways step, so a unit beside a wall is not
  // mistaken for one on top.
  PushOutSideways(box, contacts);
  StandOrBump(box, contacts);
}

// Platforms that the unit drops through, or has already left below.
bool CXPlayer::IsPassedBelow(const CXBox& box) {
  const int attribute = box.m_iCollideType;
  // More than 54 below the platform's position counts as having left it.
  if (attribute == kAttributePlatform && m_vTransform.y > box.m_vTransform.y + 54) {
    platform::log("CXIDMap::ID_DONT_BOTTOM: m_vTransform.y+m_vDelta.y %.2f %.2f %d", m_vDelta.y,
                  m_fJumpDown, m_bDropDown);
    return true;
  }
  return m_bDropDown && (attribute == kAttributePlatform || attribute == kAttributeDrop17 ||
                         attribute == kAttributeDrop18);
}

void CXPlayer::PushOutSideways(CXBox& box, BoxContacts& contacts) {
  const Body solid(box), body(*this);
  const float apart = std::abs(body.Centre().y - solid.Centre().y);
  // A body of height 100 on a box of height 40 has its centre 70 away. That is not less than
  // 69.99, so standing on top is no side contact.
  if (apart >= (body.h + solid.h) / 2 - 0.01f) return;  // touches, as when it stands on top
  // The body sticks out on both sides, so there is no side to push it to.
  if (body.x < solid.x && body.Right() > solid.Right()) {
    if (m_vDelta.x != 0) ResetBoxParam(&box);
    return;
  }
  const int attribute = box.m_iCollideType;
  // Players walk through the sides of platforms, and so do boxes with a negative state ID.
  if (attribute == kAttributePlatform &&
      (IsGroupPlayer() || (m_iGroup == kGroupBox && m_XObjectState.iID < 0)))
    return;
  if (m_vDelta.x == 0 && m_vAccel.x == 0) return;

  GetVector();
  const bool onLeft = solid.Centre().x < body.Centre().x;
  // Compares the two sides that face each other. With the box on the left these are its right
  // side, 2, and the unit's left side, 3.
  if (!IsOpposite(box.m_vNormal[onLeft ? 2 : 3], m_vNormal[onLeft ? 3 : 2])) return;
  m_vTransform.x -= m_vDelta.x;
  SetSpeedReduce();
  TakeBackCarry();
  OnCollideWall(&box);
  // Saved before the speed is cleared below; OnCollideBox gives it back after the loop.
  if (m_vDelta.x != 0) contacts.fPushed = m_vDelta.x;
  m_vDelta.x = m_vAccel.x = m_fSlideSpeed = 0;
  if (m_vDelta.y == 0)
    m_fJumpDown = 0;
  else if (attribute == kAttributeHurtsHead || attribute == kAttributeHurts)
    m_fJumpDirect = 0;
}

void CXPlayer::StandOrBump(CXBox& box, BoxContacts& contacts) {
  // Measured anew, as the sideways step may have moved the unit.
  const Body solid(box), body(*this);
  const PVRTVec2 centre = body.Centre();
  if (std::abs(centre.x - solid.Centre().x) >= (body.w + solid.w) / 2) return;
  const int attribute = box.m_iCollideType;

  // Counts a box as ground when even the point a quarter of the height below the body's centre is
  // not under its top.
  if (centre.y + body.h / 4 <= solid.y) ++contacts.boxesUnder;
  // A body 50 wide with fMargin 5 gives 10, so the centre must be more than 10 past the edge.
  const float margin = body.w / contacts.fMargin;
  const bool overRight = centre.x > solid.Right() + margin;
  const bool overLeft = centre.x < solid.x - margin;
  if (overRight || overLeft) contacts.edgeJump = box.m_bEdgeJump;
  if (overRight) contacts.overRight = 1;
  if (overLeft) contacts.overLeft = 1;
  if (attribute == kAttributePlatform) {
    // Marks a platform that is being passed on the way up. The next line ends this once the unit
    // is above its top or wholly below it.
    if (m_vDelta.y < 0 || m_fJumpUp != 0) m_bPassPlatform = 1;
    if (m_vTransform.y < solid.y || body.y > solid.Bottom()) m_bPassPlatform = 0;
  }

  if (m_vDelta.y < 0) {
    if (attribute != kAttributePlatform && centre.y <= solid.Bottom() + body.h / 2 &&
        IsOpposite(box.m_vNormal[1], m_vNormal[0]))
      BumpHead(box, solid.Bottom(), body.h);
  } else if (m_vDelta.y > 0 && IsLandingOn(box)) {
    if (m_fJumpDown != 0) m_bAttackMoveDown = 0;
    if (IsOpposite(box.m_vNormal[0], m_vNormal[1])) LandOn(box, solid.y, body.h);
  }
  // This kind hurts a player at contact, whether it rises, falls or stands.
  if (attribute == kAttributeHurts && m_iGroup == kGroupPlayer) HurtBySelf();
}

// A rising unit stops under the structure and falls.
void CXPlayer::BumpHead(CXBox& box, float bottom, float height) {
  SetSpeedReduce();
  TakeBackCarry();
  m_vAccel.x = m_fSlideSpeed = 0;
  m_vTransform.y -= m_vDelta.y;
  if (m_vTransform.y > bottom + height + 1) {
    // Places the unit one below the underside: a bottom of 100 and a height of 60 give 161. This
    // happens only if it is still lower after its step was taken back.
    m_vTransform.y = bottom + height + 1;
    m_vDelta.y = 0;
    m_XMotionDamage = {};
    if (IsGroupPlayer() && IsAnimationInvincible()) SetMotion(1);
    platform::log("2. sy+sh+h+1, Up 주인공이 점프 할 때 \n");
  }
  // Remembers the double jump before the flag is cleared; swapping these two lines would lose it.
  m_bDoubleJumpDone = m_bDoubleJump;
  m_bDoubleJump = 0;
  m_fJumpUp = 0;
  m_fJumpDown = 180;
  if (box.m_iCollideType == kAttributeHurtsHead && m_iGroup == kGroupPlayer) {
    SetMotion(12);
    HurtBySelf();
  }
}

// Did the falling unit come from above?
bool CXPlayer::IsLandingOn(const CXBox& box) const {
  const Body solid(box), body(*this);
  // The height before this step: 105 with a speed of 10 was 95, which is above a top of 100.
  const float before = m_vTransform.y - m_vDelta.y;
  if (box.m_iBoxType == ID_TYPE_BOX_KIND49 || IsGroupShoot()) return true;
  // The movement of the box is added, so that a moving one is still met from above.
  if (box.m_iCollideType != kAttributePlatform) return before <= solid.y + box.m_vDelta.y;
  const float feet = m_vTransform.y;
  if (feet < solid.y || feet >= solid.Bottom() || m_bPassPlatform) return false;
  // More of the body must be above the top than below it: top 100, feet 110 and head 50 compare 10
  // with 50, and the unit lands.
  if (feet - solid.y >= std::abs(body.y - solid.y)) return false;
  return box.m_vDelta.y != 0 ? body.Centre().y - m_vDelta.y <= solid.Centre().y : before <= solid.y;
}

void CXPlayer::LandOn(CXBox& box, float top, float height) {
  m_XCollideLanding.Reset();
  OnCollideLanding(&box);
  // Read after OnCollideLanding, so a motion set there counts here.
  const int motion = m_XRenderDESC.iCurMotion;
  if (box.m_iCollideType == kAttributePlatform && IsGroupPlayer() && IsAnimationJump() &&
      m_fHP != 0)
    SetMotion(motion == 49 || motion == 50 ? 51 : 5);
  SetSpeedReduce();
  TakeBackCarry();
  // These two kinds keep the sideways slide; on the others it ends with the landing.
  if (box.m_iBoxType != ID_TYPE_BOX_KIND03 && box.m_iBoxType != ID_TYPE_BOX_ICEBRIDGEPART)
    m_vAccel.x = m_fSlideSpeed = 0;
  m_vTransform.y = top;
  // Shots of this collide type are placed by their middle: top 100 and height 20 give 90.
  if (IsGroupShoot() && m_iTypeCollide == 2 && height > 0) m_vTransform.y -= height / 2;
  m_vDelta.y = m_fJumpDown = m_fJumpDirect = 0;
}

// A hit by what the unit touches: it tells itself, from the field's own sender.
void CXPlayer::HurtBySelf() {
  OnSendMessage(kMessageHit, &m_pXObjManager->GetFieldSender(m_iGroup, 1));
}

// The structure under the feet is gone.
void CXPlayer::ResetBoxParam(CXObj* obj) {
  // Does nothing unless this is the box kept as target, so OnTouchBox can call it for boxes that
  // were merely near.
  if (!obj || m_ppTarget[ID_TARGET_BOX] != obj) return;
  ResetJumping();
  m_ppTarget[ID_TARGET_BOX] = nullptr;
  m_vJumpStep.x = 0;
  ResetSpeedReduce();
  const CXBox* box = obj->AsBox();
  // Only a box with m_bDropOff makes the unit fall, and only if it is neither moving vertically
  // nor jumping already.
  if (!box || box->m_iGroup != kGroupBox || !box->m_bDropOff || m_vDelta.y != 0 || IsJumping())
    return;
  // The unit must be at or above the top: a box at 100 with a height of 40 has it at 80.
  if (m_vTransform.y > box->m_vTransform.y - box->m_vCollide.y / 2) return;
  m_fJumpDown = 180;
  if (IsGroupPlayer() && m_XRenderDESC.iCurMotion != 41) SetMotion(4);
}

// At the edge of the last structure a unit jumps; other objects also turn back.
void CXPlayer::SetBodyOutTile(int index, int onStep, int edgeJump, int overLeft, int overRight,
                              int boxesUnder) {
  if (!m_bBodyInTile || m_bFly) return;
  const CXPlayer* box = m_ppTarget[index];
  // A crumbling box calls off the jump, even at an edge.
  if (onStep) {
    m_bJumpStart = 0;
    return;
  }
  // Players jump here only while they walk on the ground.
  if (IsGroupPlayer() && (m_vDelta.y != 0 || m_vDelta.x == 0)) return;
  // With two boxes underneath, the unit is crossing from one to the next and has not reached an
  // edge.
  if (!edgeJump || boxesUnder != 1) return;
  if (box && m_vTransform.y > box->m_vTransform.y + box->m_vCollide.y / 2) return;
  m_bJumpStart = 1;
  if (IsGroupPlayer() || !m_bMoveEnable) return;
  // The flip turns the unit towards the box it is about to leave.
  if (overLeft) m_XRenderDESC.m_iFlip = 1;
  if (overRight) m_XRenderDESC.m_iFlip = 0;
}
