#pragma once
#include "engine/object/component.h"
#include "game/tables/units/safe_mod_vector.h"

class SceneObject;
class Texture;

// What changes in a unit for a while, for the better or the worse.
class BuffInfo : public Component {
public:
    UnitAttribModifierEnum modifierType = UnitAttribModifierEnum::HP_MAX_ADD;
    int modifierValue = 0;
    float duration = 0;
    int collisionGroup = 0;
    int cleanLevel = 0;      // at which it can be washed off
    bool keepAtDead = false; // also never washed off
    Ref<Texture> icon;
    Ref<SceneObject> attachmentPrefab; // what one sees of it
    std::string attachBoneName;

    // Only one of those that collide stays.
    bool isColliding(const BuffInfo& other) const;

    DESCRIBED(BuffInfo, Component)
};
