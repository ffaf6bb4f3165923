#pragma once
#include "engine/event/event.h"

struct ItemmallData;

// Buys a product of the mall for real money and tells the player how it went: what he has got, or why not. He may be
// elsewhere by then. `bought` runs when the account has it. While the same product is being paid, nothing happens.
void BuyForMoney(const ItemmallData& product, Callback<> bought = {});
