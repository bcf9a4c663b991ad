/*
 * Answers the press requests of lobby elements, each of which gets the element's step and may set
 * bPressed in it. All of them return true, and apart from RequestResume they leave the step as it
 * is.
 */
#include "app/engine.h"
#include "app/view_entry.h"
#include "ui/battle/scene.h"
#include "ui/lobby/elements/element_blocks.h"
#include "ui/lobby/elements/element_step.h"

bool RequestVS(XElementStep&) { return true; }

bool RequestBattle(XElementStep&) { return true; }

bool RequestWave(XElementStep&) { return true; }

bool RequestCombat(XElementStep&) { return true; }

bool RequestColony(XElementStep&) { return true; }

// The back key ends the pause like its button.
bool RequestResume(XElementStep& step) {
  // Stays 0 when the key isn't asked for, that is outside a pause or when the button is already
  // pressed, so bPressed then keeps its value.
  int back = 0;
  if (step.scene.m_bPause != 0 && !step.bPressed) GetView()->GetBackClicked(back);
  if (back != 0) step.bPressed = true;
  return true;
}

bool RequestEventShop(XElementStep&) { return true; }

bool RequestZombies(XElementStep&) { return true; }

bool RequestShowdown(XElementStep&) { return true; }

bool RequestStagePanel(XElementStep&) { return true; }

bool RequestShark(XElementStep&) { return true; }

bool RequestPurchase(XElementStep&) { return true; }

bool RequestCostume(XElementStep&) { return true; }

bool RequestStageArrow(XElementStep&) { return true; }

bool RequestUpdate(XElementStep&) { return true; }
