#pragma once
#include "engine/object/scene_object.h"

class ParticleEmitter;

// A short effect that begins anew each time its object is shown: it emits for a moment, and when its last particle is
// gone, the object goes, too.
class CachedEffect : public Component {
public:
    float duration = 0.2f;

protected:
    void created() override;
    void enabled() override;
    void frame() override;
    void disabled() override;

private:
    void emit(bool on);

    double startTime = 0;
    std::vector<Ref<ParticleEmitter>> cEmitters;
    std::vector<Ref<SceneObject>> childs;

    DESCRIBED(CachedEffect, Component)
};
