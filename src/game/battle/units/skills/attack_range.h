#pragma once

class SceneObject;
class SkillEventInfo;

// Range of the first blow, shot, blade or bomb of a skill; `attackDelay` is its time. Both are 0 if it has none.
float calcAttackRange(const SkillEventInfo& skillEventInfo, bool& isBulletRange, float& attackDelay);
// Range of the first effect on others, for skills that only weaken their targets.
float calcEffectRange(const SkillEventInfo& skillEventInfo);
// How far a bomb reaches, or the farthest of those that are scattered.
float calcBombReach(const SceneObject& made);
