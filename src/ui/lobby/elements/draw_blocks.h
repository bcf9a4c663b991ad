#pragma once

struct XElementDraw;

// The drawing blocks of all lobby elements, by the file that holds them.

// item_values.cpp: what is to be had next and its price, for every item that has levels
bool FindItemValues(XElementDraw& draw);

// unit_cards_draw.cpp, unit_panel_draw.cpp
bool DrawUnitPlate(XElementDraw& draw);
bool DrawUnitCard(XElementDraw& draw);
bool DrawUnitExtras(XElementDraw& draw);

// equip_panels_draw.cpp: beside the suits and the walkers
bool DrawEquipPanel(XElementDraw& draw);

// deck_slots_draw.cpp, deck_marks_draw.cpp
bool DrawDeckPlate(XElementDraw& draw);
bool DrawDeckSlot(XElementDraw& draw);
bool DrawDeckMarks(XElementDraw& draw);

// hub_buttons.cpp, money_bar_draw.cpp, action_buttons_draw.cpp
bool DrawHubButton(XElementDraw& draw);
bool DrawMoneyBar(XElementDraw& draw);
bool DrawActionButton(XElementDraw& draw);

// tools_draw.cpp
bool DrawToolPlate(XElementDraw& draw);
bool DrawToolCard(XElementDraw& draw);
void DrawToolDetails(XElementDraw& draw);

// battle_ships_draw.cpp
bool DrawShipPlate(XElementDraw& draw);
bool DrawShipCard(XElementDraw& draw);
void DrawShipDetails(XElementDraw& draw);

// weapons_draw.cpp
bool DrawWeaponPlate(XElementDraw& draw);
bool DrawWeaponCard(XElementDraw& draw);
void DrawWeaponDetails(XElementDraw& draw);

// factory_draw.cpp
bool DrawFactoryPlate(XElementDraw& draw);
bool DrawFactoryCard(XElementDraw& draw);
bool DrawFactoryDetails(XElementDraw& draw);

// equipment_cards_draw.cpp, mechanic_draw.cpp
bool DrawSuitPlate(XElementDraw& draw);
bool DrawSuitCard(XElementDraw& draw);
void DrawSuitHeading(XElementDraw& draw);  // above the details
bool DrawMechanicPlate(XElementDraw& draw);
bool DrawMechanicCard(XElementDraw& draw);
void DrawMechanicHeading(XElementDraw& draw);
bool DrawCostumePlate(XElementDraw& draw);
bool DrawCostumeCard(XElementDraw& draw);

// details_draw.cpp: the panel itself, common to all
bool DrawDetails(XElementDraw& draw);
