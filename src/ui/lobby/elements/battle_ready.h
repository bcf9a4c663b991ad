#pragma once

struct XElementStep;

// What the starts of all battles share.

// A player who could own more of the factory sees it once per stay in the hub. `code` tells the
// screen which button waits for its end. True: the battle doesn't start now.
bool VisitFactory(XElementStep& step, int code);
// The same without a look at what he owns.
bool OpenFactory(XElementStep& step, int code);

// Units and bases of all sides but the player's. Costumes and forts of opponents would serve the
// next foes, too.
void ForgetArmies();
// What a lobby, a mission or opponents have left for the last battle.
void ForgetLastBattle();
// Brings the decks into the order of the battle.
void ResetDecks(XElementStep& step);
// Leaves the hub for a view in which the battle begins that the shared state describes.
void LeaveForBattle(XElementStep& step);
