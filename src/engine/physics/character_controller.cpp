#include "engine/physics/character_controller.h"

#include "engine/object/notify.h"
#include "engine/physics/body.h"
#include "engine/physics/capsule_mover.h"
#include "engine/physics/contact.h"
#include "engine/physics/physics_world.h"
#include "engine/time/clocks.h"

// Nobody stands on another one's head, or in the air beside an edge: he slips off it, in metres a second.
static constexpr float SLIPPING_SPEED = 6;
static constexpr float HELD = 0.005f; // who moves less in a step is held fast

DESCRIBE(CharacterController) { OPTIONAL_FIELDS(m_Radius, m_Height, m_Center, m_StepHeight, m_SlopeLimit); }

Convex CharacterController::solid() const
{
    const Placement& place = object().world();
    Vector3 scale = glm::abs(place.scale);
    float radius = m_Radius * std::max(scale.x, scale.z);
    Vector3 center = place.pointToWorld(m_Center);
    Vector3 way = UP * std::max(m_Height * scale.y / 2 - radius, 0.0f);
    return Convex::capsule(center - way, center + way, radius);
}

void CharacterController::enabled()
{
    Collider::enabled();
    for (Collider* collider : object().getBelow<Collider>()) collider->forgetCarrier();
}

void CharacterController::move(const Vector3& way) { advance(way, 0); }

void CharacterController::walk(const Vector3& velocity)
{
    float seconds = static_cast<float>(clocks().step());
    Vector3 fall = physics().gravity() * (seconds * seconds);
    advance({velocity.x * seconds, fall.y, velocity.z * seconds}, m_Grounded ? m_StepHeight : 0);
}

void CharacterController::advance(const Vector3& way, float follow)
{
    if (!isActiveAndEnabled() || isMarked() || !(glm::length(way) < 1e6f)) return;
    Convex self = solid();
    Vector3 foot = self.points[0] - UP * self.radius;
    float height = self.points[1].y - self.points[0].y + 2 * self.radius;
    WalkingLimits limits{m_StepHeight, m_SlopeLimit};

    PhysicsWorld::MoveRoom& room = physics().roomFor(*this, CapsuleMover::room(foot, self.radius, height, limits, way));
    CapsuleMover mover(foot, self.radius, height, limits, room.obstacles, room.touched);
    mover.move(way, follow);
    double seconds = clocks().step() > 0 ? clocks().step() : clocks().fixedLength();
    m_Velocity = mover.achieved() / static_cast<float>(seconds);
    m_Grounded = mover.isGrounded();
    if (Vector3 aside = mover.wayOff(); aside != Vector3(0)) {
        mover.move(aside * (SLIPPING_SPEED * static_cast<float>(seconds)));
        // Where there is no way off he stands; else he would fall without end.
        m_Grounded = mover.isGrounded() || glm::distance(mover.foot(), foot) < HELD;
    }
    // Its own list, since handlers may make others move; the memory is kept for the next one.
    static thread_local std::vector<Ref<Collider>> s_Spare;
    std::vector<Ref<Collider>> touched = std::exchange(s_Spare, {});
    for (int who : mover.touched()) touched.push_back(room.colliders[who]);

    if (mover.foot() != foot) object().setPosition(object().position() + mover.foot() - foot);

    // A handler may hide the unit or destroy what it touched; then the other contacts are not reported.
    for (const Ref<Collider>& other : touched)
        notify<IMoveHandler>(
            object(), "moveTouched", [&](IMoveHandler& handler) { handler.moveTouched(*this, *other); },
            [&] { return isActiveAndEnabled() && !isMarked() && other && !other->isMarked(); });
    touched.clear();
    s_Spare = std::move(touched);
}
