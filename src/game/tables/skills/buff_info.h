#pragma once
#include "engine/object/component.h"
#include "game/tables/units/safe_mod_vector.h"

class SceneObject;
class Texture;

// Changes one attribute of a unit for a while, for better or worse.
class BuffInfo : public Component {
public:
    UnitAttribModifierEnum modifierType = UnitAttribModifierEnum::HP_MAX_ADD;
    int modifierValue = 0;
    float duration = 0;
    int collisionGroup = 0;
    int cleanLevel = 0;      // a skill that removes buffs says which levels
    bool keepAtDead = false; // skills can't remove it either
    Ref<Texture> icon;
    Ref<SceneObject> attachmentPrefab; // the effect that shows it on the unit
    std::string attachBoneName;

    // Of buffs that collide only the strongest one stays.
    bool isColliding(const BuffInfo& other) const;

    DESCRIBED(BuffInfo, Component)
};
