#include "ui/lobby/elements/element_blocks.h"

bool StepFreeGems(XElementStep&) { return true; }

bool StepTool(XElementStep&) { return true; }

bool StepBattleShip(XElementStep&) { return true; }

bool StepWeapon(XElementStep&) { return true; }

bool StepFactoryItem(XElementStep&) { return true; }

bool StepSuit(XElementStep&) { return true; }

bool StepMechanic(XElementStep&) { return true; }

bool StepCostume(XElementStep&) { return true; }

bool StepCostumeHeader(XElementStep&) { return true; }

bool StepSuitPanel(XElementStep&) { return true; }

bool StepMechanicPanel(XElementStep&) { return true; }

bool StepBaseDeckSlot(XElementStep&) { return true; }

bool StepNewDeckSlot(XElementStep&) { return true; }

bool StepMoneyBar(XElementStep&) { return true; }
