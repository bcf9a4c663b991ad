#pragma once

// What leads a unit's or a shot's steps: its m_iMoveState.
enum MoveState {
  kMovesFree = 0,
  kMovesInFormation = 1,  // into the battle
  kMovesAsShot = 2,
  kMovesAsBeam = 3,  // or missile
  kMovesInRow = 4,   // as in formation, with the strength it has
  kMovesLaunched = 5,
  kMovesHeld = 6,
  kMovesCarried = 7,   // by another unit
  kMovesToGround = 8,  // no lower than where it began
  kMovesAsOwn = 9,     // the player's units
  kMovesAsBoss = 11,   // of the stage
  kMovesAsLastBoss = 12,
};
