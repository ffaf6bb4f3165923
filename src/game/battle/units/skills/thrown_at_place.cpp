#include "engine/physics/body.h"
#include "engine/physics/physics_world.h"
#include "engine/render/ground_mark.h"
#include "engine/time/clocks.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/projectiles/rotate_towards.h"
#include "game/battle/units/skills/marked_place.h"

// Lets a shell come down where its target stood when it was thrown, instead of following it. Until then the ground
// there is marked; whoever walks out of the mark is safe.
class ThrownAtPlace : public Component {
protected:
    void enabled() override;
    void fixedStep() override;
    void lateFrame() override;

private:
    static constexpr float FLIGHT = 1.3f; // seconds

    Ref<GroundMark> mark;
    bool m_IsThrown = false;
    Vector3 m_Place{0, 0, 0};
    double m_Thrown = 0;

    DESCRIBED(ThrownAtPlace, Component)
};

DESCRIBE(ThrownAtPlace)
{
    FIELDS(mark);
    NEEDS(Bullet);
    NEEDS(RotateTowardsIAttacked);
}

void ThrownAtPlace::enabled()
{
    m_IsThrown = false;
    mark->object().setOn(false);
}

void ThrownAtPlace::fixedStep()
{
    auto& turner = *get<RotateTowardsIAttacked>();
    const IAttacked* target = turner.target();
    if (m_IsThrown || !target) return;
    m_IsThrown = true;
    m_Thrown = clocks().game();
    m_Place = target->object().position();
    turner.ClearTarget();
    get<Body>()->setVelocity((m_Place - object().position()) / FLIGHT - physics().gravity() * (FLIGHT / 2));
    mark->object().setOn(object().layer() == Bullet::NpcBulletsLayerId()); // those of helpers are no danger
}

void ThrownAtPlace::lateFrame()
{
    markPlace(*mark, m_Place, get<Bullet>()->blastRadius(), float(clocks().game() - m_Thrown) / FLIGHT);
}
