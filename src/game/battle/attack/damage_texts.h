#pragma once
#include "engine/math/vector.h"
#include "game/battle/attack/damage_result.h"

class SceneObject;

// Shows the damage numbers of one target. Newer ones are drawn in front.
class DamageTexts {
public:
    // `spread` is how far it may stand aside. Each takes as many places in the order as `places`.
    void show(SceneObject* prefab, const Vector3& position, float spread, const Quaternion& rotation,
              DamageResult result, int places = 1);

private:
    int m_Count = 0;
    double m_LastTime = 0;
};
