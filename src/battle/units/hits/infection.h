#pragma once

class CXPlayer;

// Zombie bombs: an infected unit rises on the other side when it dies.

// The side that a bomb of this name infects: a type list, 0 for other names.
int GetInfectedGroup(int name);
bool IsInfected(const CXPlayer& unit);
void Infect(CXPlayer& unit);
