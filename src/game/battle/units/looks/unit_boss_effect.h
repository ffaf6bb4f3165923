/*
 * Declares the component that gives a boss its glow once, as soon as its model is ready.
 */
#pragma once
#include "engine/object/scene_object.h"

class Unit;

// Puts a glow around bosses.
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
