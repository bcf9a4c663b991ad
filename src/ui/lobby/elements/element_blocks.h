#pragma once

struct XElementStep;

// The blocks of all lobby elements, by the file that holds them.

// element_state.cpp
bool StepFreeGems(XElementStep& step);
bool StepTool(XElementStep& step);
bool StepBattleShip(XElementStep& step);
bool StepWeapon(XElementStep& step);
bool StepFactoryItem(XElementStep& step);
bool StepSuit(XElementStep& step);
bool StepMechanic(XElementStep& step);
bool StepCostume(XElementStep& step);
bool StepCostumeHeader(XElementStep& step);
bool StepSuitPanel(XElementStep& step);
bool StepMechanicPanel(XElementStep& step);
bool StepBaseDeckSlot(XElementStep& step);
bool StepNewDeckSlot(XElementStep& step);
bool StepMoneyBar(XElementStep& step);

// unit_card_panel.cpp
bool StepUnitCard(XElementStep& step);

// element_requests.cpp: presses that others ask for
bool RequestVS(XElementStep& step);
bool RequestBattle(XElementStep& step);
bool RequestWave(XElementStep& step);
bool RequestCombat(XElementStep& step);
bool RequestColony(XElementStep& step);
bool RequestResume(XElementStep& step);
bool RequestEventShop(XElementStep& step);
bool RequestZombies(XElementStep& step);
bool RequestShowdown(XElementStep& step);
bool RequestStagePanel(XElementStep& step);
bool RequestShark(XElementStep& step);
bool RequestPurchase(XElementStep& step);
bool RequestCostume(XElementStep& step);
bool RequestStageArrow(XElementStep& step);
bool RequestUpdate(XElementStep& step);

// deck_slots.cpp
bool EditDeckSlot(XElementStep& step);

// card_taps.cpp
bool PressUnitCard(XElementStep& step);
bool PressItemCard(XElementStep& step);

// buy_units.cpp: every header buys what is selected, whichever it is
bool PressPanelHeader(XElementStep& step);

// equip.cpp
bool PressFactoryStore(XElementStep& step);
bool PressSuitPanel(XElementStep& step);
bool PressMechanicPanel(XElementStep& step);
bool PressShipSelect(XElementStep& step);

// hub_shop.cpp
bool PressMoneyBar(XElementStep& step);
bool PressFreeGems(XElementStep& step);

// hub_windows.cpp
bool PressSettings(XElementStep& step);
bool PressGuide(XElementStep& step);
bool PressRankings(XElementStep& step);
bool PressVS(XElementStep& step);

// battle_button.cpp, battle_modes.cpp
bool PressBattle(XElementStep& step);
bool PressWave(XElementStep& step);
bool PressCombat(XElementStep& step);
bool PressColony(XElementStep& step);
bool PressZombies(XElementStep& step);
bool PressShowdown(XElementStep& step);
bool PressShark(XElementStep& step);

// hub_screens.cpp: the buttons that open an upgrade screen
bool PressScreenButton(XElementStep& step);

// hub_taps.cpp
bool PressHome(XElementStep& step);
bool PressResume(XElementStep& step);
bool PressPlayType(XElementStep& step);
bool PressEventShop(XElementStep& step);
bool PressEventPack(XElementStep& step);
bool PressGiftBox(XElementStep& step);
bool PressUpdate(XElementStep& step);

// stage_choice.cpp
bool PressStagePanel(XElementStep& step);
bool PressStageArrow(XElementStep& step);
bool PressPlayLevel(XElementStep& step);
bool PressStageMode(XElementStep& step);
