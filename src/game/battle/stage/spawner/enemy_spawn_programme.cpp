/*
 * Registers the description of EnemySpawnProgramme, with no fields listed here.
 */
#include "game/battle/stage/spawner/enemy_spawn_programme.h"

DESCRIBE(EnemySpawnProgramme) {}
