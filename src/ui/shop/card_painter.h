#pragma once

#include <string>

#include "data/constants.h"
#include "platform/vectors.h"
#include "render/font_manager.h"
#include "ui/shop/catalogue.h"

class CXGameUIShop;

// One card while it is drawn. Everything on it grows with its held button.
struct XCardPainter {
  const CXGameUIShop& shop;
  int iCard;
  int iSlot;
  PVRTVec2 vMiddle;  // of the card
  float fHeld = 1;

  PVRTVec2 At(float x, float y) const { return vMiddle + PVRTVec2{x * fHeld, y * fHeld}; }
  void Write(const std::string& text, float x, float y, float size,
             const PVRTVec3& tint = g_vColorWhite, int font = ID_FONT_REGULAR,
             TextHAlignment align = TextHAlignment::center) const;
  void Picture(int sheet, int motion, int frame, float x, float y, float scale) const;
  void Icon(int motion, int frame, float x, float y, float scale) const;  // of the shop's sheet
};

inline constexpr PVRTVec3 kCardTitle{0.764706f, 0.843137f, 0.937255f};
inline constexpr PVRTVec3 kCardPink{1, 0.682353f, 0.972549f};
inline constexpr PVRTVec3 kCardGreen{0.788235f, 1, 0.662745f};

// The price of a product before it was on offer, struck through
void DrawCardRegularPrice(int product, const PVRTVec2& pos);

// card_contents_draw.cpp: what a pack holds, with its heading
void DrawCardContents(const XCardPainter& card);

// card_grids_draw.cpp: the cards of game speed and of one-time offers
void DrawSpeedCard(const XCardPainter& card, CardKind kind);
void DrawOffersCard(const XCardPainter& card, CardKind kind);
