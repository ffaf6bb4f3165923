#pragma once

class SkillEventInfo;

// How far the first event of a skill reaches that reaches anybody; `attackDelay` is its time.
float calcAttackRange(const SkillEventInfo& skillEventInfo, bool& isBulletRange, float& attackDelay);
