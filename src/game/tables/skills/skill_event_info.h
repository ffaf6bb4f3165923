#pragma once
#include "engine/math/curve.h"
#include "engine/object/component.h"
#include "game/tables/skills/skill_event.h"

// What one level of a skill changes about its events.
struct SkillEventLevelInfo {
    Ref<BuffInfo> buffInfo; // in place of the events' own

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
    std::vector<SkillEvent> events;                  // as written, not by time
    // The way that the unit makes, in its own directions.
    bool locomotionEnable = false;
    Curve locomotionX;
    Curve locomotionY;
    Curve locomotionZ;
    std::vector<SkillEvent> bulletEvents; // what bullets do when they hit
    Curve cameraZoomLevel;

    // None for a level without a row of its own.
    const SkillEventLevelInfo* levelInfo(int skilllevel) const;
    const SkillEvent* bulletEvent(int index) const;
    float lastEventTime() const;
    Vector3 locomotion(float time) const;

    DESCRIBED(SkillEventInfo, Component)
};
