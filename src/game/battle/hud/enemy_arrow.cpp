/*
 * Keeps an arrow turned towards an enemy that UnitPlayer finds. frame() drops a dead or lost
 * target and searches again when the game clock reaches nextCheckTime; lateFrame() then shows or
 * hides the arrow and turns it. Both work on the target that setTarget() stores, and switching the
 * component off clears it.
 */
#include "engine/math/rotation.h"
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/render/renderer.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/battle/hud/battle_freeze.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/units/unit.h"

// An arrow at the player's machine that points at the nearest enemy. It looks for the nearest one every few seconds.
class EnemyArrow : public Component {
public:
    static constexpr double DELAY_CHECK_TIME = 5;

    void setTarget(IAttacked* target);
    void show(bool shown); // with the machine's body

protected:
    void created() override;
    // Makes the first frame search at once instead of waiting for the rest of an old delay.
    void enabled() override { nextCheckTime = 0; }
    void disabled() override { setTarget(nullptr); }
    void frame() override;
    void lateFrame() override;

private:
    void showArrow(bool isShown);

    Ref<SceneObject> arrowTransform;
    bool hasTarget = false;
    Ref<UnitPlayer> unitPlayer;
    Ref<IAttacked> unitTarget;
    double nextCheckTime = 0;

    DESCRIBED(EnemyArrow, Component)
};

DESCRIBE(EnemyArrow) { OPTIONAL_FIELDS(arrowTransform); }

void EnemyArrow::created()
{
    unitPlayer = get<UnitPlayer>();
    showArrow(false);
    if (auto* unit = get<Unit>()) unit->bodyShownEvent.add(this, &EnemyArrow::show);
}

void EnemyArrow::showArrow(bool isShown)
{
    if (!arrowTransform) return;
    // Only the renderers are switched, so the object stays on and lateFrame() can turn it while it
    // is hidden.
    for (Renderer* renderer : arrowTransform->getBelow<Renderer>()) renderer->setEnabled(isShown);
}

void EnemyArrow::setTarget(IAttacked* target)
{
    unitTarget = target;
    hasTarget = target;
}

void EnemyArrow::show(bool shown)
{
    setEnabled(shown);
    // A disabled component gets no lateFrame() to hide the arrow, so it is done here. When the
    // body is shown again, lateFrame() decides.
    if (!shown) showArrow(false);
}

void EnemyArrow::frame()
{
    const IUnitAttribCPN* target = unitTarget ? unitTarget->UnitAttribComponent() : nullptr;
    // This does not bring the next search forward: after a search at 10 seconds, a target that
    // dies at 12 leaves no arrow until 15.
    if (hasTarget && (!target || target->IsDead())) setTarget(nullptr);
    const double now = clocks().game();
    if (now < nextCheckTime || !unitPlayer) return;
    nextCheckTime = now + DELAY_CHECK_TIME;
    // A search that finds nobody keeps the present target.
    if (IAttacked* nearest = unitPlayer->searchNearestTarget()) setTarget(nearest);
}

void EnemyArrow::lateFrame()
{
    showArrow(hasTarget && !BattleFreeze::isHeld()); // a close-up may show the machine, too
    if (!arrowTransform || !unitTarget) return;
    arrowTransform->setRotation(lookRotation(unitTarget->object().position() - arrowTransform->position()));
}
