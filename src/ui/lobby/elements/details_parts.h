#pragma once

#include <string>

#include "platform/vectors.h"
#include "render/font_manager.h"

struct XElementDraw;
struct XItemProgress;

// The pieces of the details panel, in the order in which they are drawn.

// item_stats_draw.cpp: what a tool, ship, weapon or walker does at its level
void DrawItemStats(const XElementDraw& draw);
float GetWeaponValue(int ship, int weapon, int level);  // what a ship's weapon does; level from 0

// prices_draw.cpp: what the header takes for the next step
void DrawItemPrices(const XElementDraw& draw);
std::string GetDollarText(float price);                   // as the player reads it
void DrawRegularPrice(float offer, const PVRTVec2& pos);  // struck through, beside an offer

// A unit whose family opens later: there is nothing to press yet.
bool IsOfClosedFamily(const XItemProgress& item);

// A hero whose stage comes later can't be had yet, at no price.
bool IsStageLocked(const XElementDraw& draw);

// power_up_gain_draw.cpp: what the open power-up adds
void DrawPowerUpGain(const XElementDraw& draw);

// Weapons and power-ups share a small panel: their level from 1, and what the next one adds.
void DrawGainLevel(int level);
void DrawGain(const std::string& text, int font = ID_FONT_BOLD);
std::string GetGainText(float gain);
