/*
 * Describes a buff's stored fields and tells whether two buffs compete.
 */
#include "game/tables/skills/buff_info.h"

#include "engine/object/scene_object.h"
#include "engine/render/texture.h"

DESCRIBE(BuffInfo)
{
    FIELDS(modifierType, modifierValue, duration, collisionGroup, cleanLevel, keepAtDead, attachBoneName);
    OPTIONAL_FIELDS(icon, attachmentPrefab);
}

bool BuffInfo::isColliding(const BuffInfo& other) const
{
    // Zero counts as positive: 0 and 5 collide, while -5 and 5 can stand side by side.
    return modifierType == other.modifierType && collisionGroup == other.collisionGroup &&
           (modifierValue < 0) == (other.modifierValue < 0);
}
