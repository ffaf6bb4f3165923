#include "game/battle/hud/enemy_arrow.h"

#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/render/renderer.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/attack/unit_attrib_interface.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/units/unit.h"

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
    if (!shown) showArrow(false);
}

void EnemyArrow::frame()
{
    const IUnitAttribCPN* target = unitTarget ? unitTarget->UnitAttribComponent() : nullptr;
    if (hasTarget && (!target || target->IsDead())) setTarget(nullptr);
    const double now = clocks().game();
    if (now < nextCheckTime || !unitPlayer) return;
    nextCheckTime = now + DELAY_CHECK_TIME;
    if (IAttacked* nearest = unitPlayer->searchNearestTarget()) setTarget(nearest);
}

void EnemyArrow::lateFrame()
{
    showArrow(hasTarget);
    if (!arrowTransform || !unitTarget) return;
    arrowTransform->setRotation(lookRotation(unitTarget->object().position() - arrowTransform->position()));
}
