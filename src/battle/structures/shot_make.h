#pragma once

#include "app/music.h"
#include "battle/objects/create_obj.h"
#include "battle/objects/fx.h"
#include "battle/structures/shoot.h"

// What shots leave behind: further shots and effects, made in their likeness.

inline constexpr float kInFront = 0.15f;  // nearer than what it belongs to

// Most sounds of shots are left out while others sound: a crowded field has hundreds.
inline void PlayLimited(CXShoot& shot, int sound) {
  shot.SetPlayWave(sound, -1, 0, CXMusic::kWaveThrottled);
}

inline int ShotOfSide(const CXPlayer& shot) {
  return shot.m_iGroup == kGroupEnemyShoot ? kEnemyShot : kPlayerShot;
}

inline void TakePlace(CXPlayer& made, const CXPlayer& from, float scale = 1) {
  made.m_vTransform = from.m_vTransform;
  made.m_vScale = from.m_vScale * scale;
  made.m_XRenderDESC.m_iFlip = from.m_XRenderDESC.m_iFlip;
}

// An effect from the maker's own sheet, where the maker is. Null on no occasion but a full factory.
CXFx* LeaveEffect(const CXPlayer& from, int motion, float scale = 1);
// An effect of another sheet.
CXFx* LeaveEffect(const CXPlayer& from, int sheet, int motion, float scale);

// A shot of the maker's side, a little in front of it, that lives for its motion, flies through the
// ground and everything it hits, and leaves nothing.
CXShoot* LeaveShot(const CXPlayer& from, int motion, float scale = 1, int id = 0);

// Makes it a strike of a power-up item that begins after `delay` ticks: it comes from beyond the
// field's limits, passes the ground and hits everybody it meets.
void DressItemStrike(CXShoot& shot, int delay);

// How the maker's hits work: reactions, lying targets, invincible ones.
void TakeHitWords(CXPlayer& made, const CXPlayer& from);
