#pragma once
#include "engine/math/curve.h"
#include "engine/object/component.h"
#include "game/tables/skills/skill_event.h"

// What one level of a skill changes about its events.
struct SkillEventLevelInfo {
    Ref<BuffInfo> buffInfo; // replaces those of the events

    BuffInfo* adjustBuffInfo(const SkillEvent& event) const
    {
        return buffInfo ? buffInfo.get() : event.paraBuffInfo.get();
    }

    DESCRIBED(SkillEventLevelInfo)
};

// The timed events of a skill; they stand on a template of their own.
class SkillEventInfo : public Component {
public:
    std::vector<SkillEventLevelInfo> levelInfoArray; // level 1 first
    std::vector<SkillEvent> events;                  // in the order of the file, not sorted by time
    // How the unit moves during the skill, relative to itself.
    bool locomotionEnable = false;
    Curve locomotionX;
    Curve locomotionY;
    Curve locomotionZ;
    std::vector<SkillEvent> bulletEvents; // what bullets do when they hit
    Curve cameraZoomLevel;

    // None if the level has no entry.
    const SkillEventLevelInfo* levelInfo(int skilllevel) const;
    const SkillEvent* bulletEvent(int index) const;
    float lastEventTime() const;
    Vector3 locomotion(float time) const;

    DESCRIBED(SkillEventInfo, Component)
};
