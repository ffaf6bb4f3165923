#pragma once
#include "engine/object/component.h"

// The timed events of a skill; they stand on a template of their own.
class SkillEventInfo : public Component {
    DESCRIBED(SkillEventInfo, Component)
};
