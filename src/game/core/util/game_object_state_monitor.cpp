/*
 * Describes the component without fields; its behaviour stands inline in the class.
 */
#include "game/core/util/game_object_state_monitor.h"

DESCRIBE(GameObjectStateMonitor) {}
