/*
 * Describes the component's one field, with the full SceneObject type included.
 */
#include "game/battle/units/looks/bone_name_define.h"

#include "engine/object/scene_object.h"

DESCRIBE(BoneNameDefine) { FIELDS(rootBoneTransform); }
