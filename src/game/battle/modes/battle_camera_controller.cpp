/*
 * Registers the camera component's type, with no fields to describe.
 */
#include "game/battle/modes/battle_camera_controller.h"

DESCRIBE(BattleCameraController) {}
