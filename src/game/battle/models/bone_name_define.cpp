/*
 * Lists the component's single field, rootBoneTransform, and has no behaviour.
 */
#include "game/battle/models/bone_name_define.h"

#include "engine/object/scene_object.h"

DESCRIBE(BoneNameDefine) { FIELDS(rootBoneTransform); }
