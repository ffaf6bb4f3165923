/*
 * Describes the spawn programme as a component without fields of its own.
 */
#include "game/tables/stages/enemy_spawn_programme.h"

DESCRIBE(EnemySpawnProgramme) {}
