#pragma once

// Sales and store products of the upgrade screens.
enum SaleItem { kSaleUnits = 0, kSaleEquipment = 1 };

// Without a start date a sale is on. `days` takes the days until it starts, if it has a date.
bool IsGamePaidDay(SaleItem item, int* days = nullptr);
// From Friday to Sunday; `days` takes the days until Friday.
bool IsGamePaidWeekly(int* days = nullptr);

// Heroes that are sold for dollars open at a stage.
int GetDrawStageBuy(int hero);

int GetSendInAppID(float dollars);    // store product of a price
void SetBuyCashInApp(float dollars);  // asks the store
