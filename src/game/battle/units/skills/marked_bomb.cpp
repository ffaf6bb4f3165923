#include "engine/render/ground_mark.h"
#include "engine/time/clocks.h"
#include "game/battle/projectiles/bomb.h"
#include "game/battle/units/skills/marked_place.h"
#include "game/battle/units/unit.h"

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

void MarkedBomb::started() { m_Laid = clocks().game(); }

void MarkedBomb::lateFrame()
{
    const Bomb& bomb = *get<Bomb>();
    const float share = float(clocks().game() - m_Laid) / bomb.bombEvent.eventTime;
    markPlace(*mark, object().position(), bomb.reach(), share);
    mark->object().setOn(share < 1 && Unit::isHostileSide(bomb.SourceSideId(), Unit::PLAYER_SIDEID));
}
