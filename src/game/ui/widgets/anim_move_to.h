#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"

class ParticleSystem;

// Flies to something on the screen, with sparks around it, and is back where it began afterwards.
class AnimMoveTo : public Component {
public:
    void MoveTo(SceneObject* target, float delayMoveTime);
    void Stop();

protected:
    void created() override;
    void started() override;
    void frame() override;

private:
    void findOrigin();

    Ref<SceneObject> m_ParticleEffect;
    Ref<SceneObject> m_TargetTransform;
    float m_Speed = 5; // the larger, the sooner it is there
    Vector3 m_originPos{0, 0, 0};
    bool m_Knows = false; // where it began
    std::vector<Ref<ParticleSystem>> m_ParticleList;
    double m_StartMoveTime = 0;

    DESCRIBED(AnimMoveTo, Component)
};
