#pragma once
#include "engine/object/component.h"

class ParticleEmitter;

enum class FootDustPosEnum { FOOT, FLOORY };
ENUM_NAMES(FootDustPosEnum, FOOT, FLOORY)

// What rises from the ground under running feet.
class FootDustArea : public Component {
public:
    Ref<ParticleEmitter> particlePrefab;
    FootDustPosEnum dustPosType = FootDustPosEnum::FOOT; // at the feet, or on the surface of what they wade through
    bool spaceGround = false;                            // no ground at all: whoever is here flies

    float FloorY() const;

    DESCRIBED(FootDustArea, Component)
};

// Names an effect for whoever finds it.
class FootEffect : public Component {
public:
    Ref<SceneObject> effect;

    SceneObject* GetEffect() const { return effect.get(); }

    DESCRIBED(FootEffect, Component)
};
