#pragma once
#include "engine/object/scene_object.h"

class ParticleEmitter;

// A short effect that starts whenever its object is shown, and destroys the object when the last particle is gone.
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
