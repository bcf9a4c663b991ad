#pragma once

// Stands in for the lobby: a battle view that nobody has prepared a battle for gets the next stage.
// Called before each battle view is built.
void ArmNextBattle();
