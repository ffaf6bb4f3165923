/*
 * Flies an object towards a target and puts it back at its start on arrival. The component's
 * enabled state is the switch: MoveTo turns it on, frame moves the object, and Stop turns it off,
 * resets the position and clears the sparks. The start must be recorded before either of them uses
 * it, which findOrigin does once.
 */
#include "game/ui/widgets/anim_move_to.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/particles/particles.h"
#include "engine/time/clocks.h"

DESCRIBE(AnimMoveTo)
{
    FIELDS(m_Speed);
    OPTIONAL_FIELDS(m_ParticleEffect);
    OPERATIONS(Stop);
}

void AnimMoveTo::created()
{
    if (!m_ParticleEffect) return;
    for (ParticleSystem* system : m_ParticleEffect->getBelow<ParticleSystem>(false)) {
        // Otherwise the sparks could start by themselves, before MoveTo plays them.
        system->autoplay = false;
        m_ParticleList.push_back(system);
    }
}

void AnimMoveTo::findOrigin()
{
    // Once only: if MoveTo came before started, a second pass would stop the flight and take a
    // point on the way for the start.
    if (std::exchange(m_Knows, true)) return;
    m_originPos = object().localPosition();
    Stop();
}

void AnimMoveTo::started() { findOrigin(); }

void AnimMoveTo::Stop()
{
    setEnabled(false);
    object().setLocalPosition(m_originPos);
    for (const Ref<ParticleSystem>& system : m_ParticleList)
        if (system) system->stop(), system->clear();
}

void AnimMoveTo::MoveTo(SceneObject* target, float delayMoveTime)
{
    findOrigin(); // it may be asked before its first frame
    setEnabled(true);
    m_StartMoveTime = clocks().game() + double(delayMoveTime);
    // A call during a flight begins again from the start.
    object().setLocalPosition(m_originPos);
    m_TargetTransform = target;
    for (const Ref<ParticleSystem>& system : m_ParticleList)
        if (system) system->play();
}

// On an arc around the world's origin; what lies there has no direction to turn from and goes straight.
static Vector3 onArc(const Vector3& from, const Vector3& to, float part)
{
    const float fromLength = glm::length(from), toLength = glm::length(to);
    if (fromLength < 1e-5f || toLength < 1e-5f) return blend(from, to, part);
    // Rounding can push the cosine slightly past 1, for which acos has no result.
    const float angle = std::acos(std::clamp(glm::dot(from, to) / (fromLength * toLength), -1.0f, 1.0f));
    // For equal or opposite directions the sine is near zero and can't be divided by.
    if (std::sin(angle) < 1e-5f) return blend(from, to, part);
    const Vector3 way =
        (from / fromLength * std::sin((1 - part) * angle) + to / toLength * std::sin(part * angle)) / std::sin(angle);
    // Direction and distance are blended apart: halfway from (1, 0, 0) to (0, 2, 0) lies at about
    // (1.06, 1.06, 0), 1.5 from the origin.
    return way * blend(fromLength, toLength, part);
}

void AnimMoveTo::frame()
{
    constexpr float ARRIVED = 0.05f;
    if (!m_TargetTransform || clocks().game() < m_StartMoveTime) return;
    // The object keeps its own depth; the target's z doesn't count.
    const Vector3 here = object().position(), target = m_TargetTransform->position(), goal{target.x, target.y, here.z};
    if (glm::distance(here, goal) < ARRIVED) return Stop();
    // A share of the way still left, so it slows down near the goal: speed 5 and a step of 0.02 s
    // cover a tenth. The limit of 1 keeps a long frame from overshooting.
    object().setPosition(onArc(here, goal, clamp01(float(clocks().step()) * m_Speed)));
}
