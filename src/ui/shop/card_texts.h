#pragma once

#include <string>

#include "render/render_desc.h"

// Texts that the shop's cards and windows share.
std::string GetProductPrice(int product);  // as the player reads it, on sale too
std::string GetTimeText(int seconds);      // hours, minutes, seconds
std::string GetAdsLeftText(int ads);

// What can't be pressed now.
XRenderDESC GetGreyedDesc();
