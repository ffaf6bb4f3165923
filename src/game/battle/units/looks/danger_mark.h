#pragma once
#include "engine/object/component.h"

class GroundMark;
class SkillInfo;
class Unit;

// Shows on the ground whom an announced skill will reach, from the moment its machine winds up until the last blow. The
// mark fills up: when it is full, the first blow lands.
class DangerMark : public Component {
protected:
    void started() override;
    void lateFrame() override;

private:
    void measure(const SkillInfo& skill, int level);

    Ref<GroundMark> mark;
    Ref<Unit> m_Unit;
    Ref<SkillInfo> m_Skill; // none while nothing is announced
    float m_Reach = 0;      // from the machine, where the first blow lands
    float m_WindUp = 0;     // seconds before the skill begins
    float m_FirstBlow = 0;  // seconds on the clock of the skill
    float m_LastBlow = 0;

    DESCRIBED(DangerMark, Component)
};
