#pragma once

class CXShoot;

// Special attacks that rain pieces over the field while they fly.
void RainFragments(CXShoot& shot);
void RainFallingFragments(CXShoot& shot);
void RainSweepingFragments(CXShoot& shot);
// Tears the ground open ahead of the shot.
void BreakGround(CXShoot& shot);
