#pragma once
#include "engine/object/scene_object.h"

class Unit;

// Whoever leads the others is surrounded by a glow.
class UnitBossEffect : public Component {
protected:
    void started() override;
    void frame() override;

private:
    void attach();

    Ref<SceneObject> m_EffectPrefab;
    Ref<Unit> m_TargetUnit;

    DESCRIBED(UnitBossEffect, Component)
};
