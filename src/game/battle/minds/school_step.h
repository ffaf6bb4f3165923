#pragma once
#include "engine/object/component.h"

class SkillInfo;

// Gives a unit the dash of its element.
class SchoolStep : public Component {
public:
    std::vector<Ref<SkillInfo>> steps; // by DamageElementType

protected:
    void started() override;

    DESCRIBED(SchoolStep, Component)
};
