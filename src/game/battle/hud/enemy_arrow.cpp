#include "game/battle/hud/enemy_arrow.h"

DESCRIBE(EnemyArrow) {}
