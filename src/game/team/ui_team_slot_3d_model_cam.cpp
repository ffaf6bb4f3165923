/*
 * Registers the list of model loaders as an authored field.
 */
#include "game/team/ui_team_slot_3d_model_cam.h"

#include "game/battle/models/ui_char_model_rt_loader.h"

DESCRIBE(UITeamSlot3DModelCam) { FIELDS(m_TeamSlotModel); }
