#pragma once
#include "engine/object/component.h"

class SkillInfo;

// Machines of a school step aside in its own way, whoever steers them.
class SchoolStep : public Component {
public:
    std::vector<Ref<SkillInfo>> steps; // by DamageElementType

protected:
    void started() override;

    DESCRIBED(SchoolStep, Component)
};
