#include "engine/math/rotation.h"
#include "engine/render/ground_mark.h"
#include "engine/time/clocks.h"
#include "game/battle/projectiles/bomb.h"
#include "game/battle/units/unit.h"
#include "game/tables/units/unit_info.h"

// Shows on the ground whom an enemy's bomb will reach, from the moment it lies there until it bursts.
class MarkedBomb : public Component {
protected:
    void started() override;
    void lateFrame() override;

private:
    Ref<GroundMark> mark;
    double m_Laid = 0;

    DESCRIBED(MarkedBomb, Component)
};

DESCRIBE(MarkedBomb)
{
    FIELDS(mark);
    NEEDS(Bomb);
}

void MarkedBomb::started()
{
    m_Laid = clocks().game();
    const Unit* player = Unit::controlUnit();
    const float body = player && player->charInfo() ? player->charInfo()->bodyRadius : 0;
    mark->halfSize.y = get<Bomb>()->reach() + body; // whose middle is outside is safe
}

void MarkedBomb::lateFrame()
{
    constexpr float ABOVE = 3.3f; // as high as one can stand beside it, and below the hats of street lamps
    mark->object().setPosition(object().position() + UP * ABOVE);
    mark->object().setRotation(rotationFromAngles(90, 0, 0));
    mark->filled = float(clocks().game() - m_Laid) / get<Bomb>()->bombEvent.eventTime;
    const bool isDangerous = Unit::isHostileSide(get<Bomb>()->SourceSideId(), Unit::PLAYER_SIDEID);
    mark->object().setOn(isDangerous && mark->filled < 1);
}
