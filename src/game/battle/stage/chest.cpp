#include "game/battle/stage/chest.h"

DESCRIBE(Chest) {}
