#pragma once
#include "engine/object/component.h"

class ParticleEmitter;

enum class FootDustPosEnum { FOOT, FLOORY };
ENUM_NAMES(FootDustPosEnum, FOOT, FLOORY)

// The dust under running feet in this area.
class FootDustArea : public Component {
public:
    Ref<ParticleEmitter> particlePrefab;
    FootDustPosEnum dustPosType = FootDustPosEnum::FOOT; // at the feet, or on the surface of the water
    bool spaceGround = false;                            // there is no ground, machines fly

    float FloorY() const;

    DESCRIBED(FootDustArea, Component)
};

// Holds the effect of a foot, for the code that plays it.
class FootEffect : public Component {
public:
    Ref<SceneObject> effect;

    SceneObject* GetEffect() const { return effect.get(); }

    DESCRIBED(FootEffect, Component)
};
