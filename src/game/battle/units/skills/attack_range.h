#pragma once

class SkillEventInfo;

// Range of the first event of a skill that can affect a target; `attackDelay` is its time.
float calcAttackRange(const SkillEventInfo& skillEventInfo, bool& isBulletRange, float& attackDelay);
