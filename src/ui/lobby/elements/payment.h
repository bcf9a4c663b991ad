#pragma once

struct XElementStep;
struct XItemOffer;

// What all purchases of the upgrade screens share.

// Asks before the first press buys; a later press of the same item, or a yes, goes on. True when
// the question was shown now. `popup` is the kind of question, `dollars` the price it may lead to.
bool AskBeforePurchase(XElementStep& step, int item, int popup, float dollars = 0);

// The same for what a special offer brings, too.
bool AskBeforeSpecial(XElementStep& step, int item, int popup);

// Factory items that are bought now don't help in the battle that runs. The player is told once.
void TellAfterBattle(const XElementStep& step);

// Without enough gems or gold the shop opens on their page.
bool HasGems(const XElementStep& step, const XItemOffer& offer);
bool HasMoney(const XElementStep& step, const XItemOffer& offer);  // both

// Takes the money and saves it, together with what was bought.
void Pay(const XItemOffer& offer);

// A value that the server may know by a number.
void ReportValue(int selector, int value);
