#pragma once

struct XElementStep;
struct XItemProgress;

// What a press of a header buys, by the kind of the selected item. None of them lets the step go
// on.
bool BuyUnit(XElementStep& step, int id, const XItemProgress& unit);            // buy_units.cpp
bool BuyBasePart(XElementStep& step, int id, const XItemProgress& part);        // buy_base.cpp
bool BuyFactoryItem(XElementStep& step, int id, const XItemProgress& item);     // buy_items.cpp
bool BuyEquipment(XElementStep& step, int id, const XItemProgress& equipment);  // buy_items.cpp
bool BuyCostume(XElementStep& step, int id, const XItemProgress& costume);      // buy_items.cpp
