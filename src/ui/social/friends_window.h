#pragma once

// Removed friends leave gaps in the saved list.
int CountFriends();

// A search looks for a player's file in three folders, then fetches it. Nothing is written when
// neither request runs.
void WriteSearch(int listing, int file);
