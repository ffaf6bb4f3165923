#pragma once
#include "engine/data/date.h"

// When the next free egg is due, by the server's clock: for cash five a day with ten minutes between them, for Pibo
// coins one. Without any left it is the next reset.
Date GetNextFreeCashDrawEggTime();
Date GetNextFreePibocoinDrawEggTime();
