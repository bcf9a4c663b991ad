#pragma once

class CXShoot;

// Pieces and dust of thrown things: a few on every bounce, many at the end.
void LeaveBounceDust(CXShoot& shot);
void LeaveWreck(CXShoot& shot);
