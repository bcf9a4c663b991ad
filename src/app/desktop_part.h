#pragma once

// Stands in for the app's Java part where there is none: on a desktop and in tests. Rewarded ads
// complete at once, nothing else is advertised, and purchases are granted only by a practice store.
void OfferDesktopPart();
