/*
 * Keeps the list of victims in a trap and fires its events as they enter and leave. onVictimEnter
 * checks no conditions itself, so TrapCanBeTriggered has to be asked before it. The trigger limit
 * and the waiting time are shared by all victims.
 */
#include "game/battle/stage/trap_area.h"

#include "engine/animation/clip_player.h"
#include "engine/audio/sound_clip.h"
#include "engine/object/scene_object.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/time/clocks.h"
#include "game/battle/effects/particle_programme.h"
#include "game/battle/stage/trap_victim.h"

#include <algorithm>

DESCRIBE(UnitAttribModifierInfo) { FIELDS(modifierType, modifierValue); }

DESCRIBE(TrapArea)
{
    FIELDS(victimLayerMask, triggerLimit, triggerInterval, affectSideId, affectOtherSideId, affectPlayerOnly, trapType,
           para1, para2, paraUnitAttribModifers, paraVector, playerOnlySound, delayedTriggerTime);
    OPTIONAL_FIELDS(posMarker, paraPrefab, triggerSound, triggerInstantiatePrefab, triggerFirstEnterEvent,
                    triggerLastExitEvent, triggerVictimEnterEvent, triggerVictimExitEvent, delayedTriggerEvent,
                    triggerLimitZeroEvent);
    OPERATIONS(DestroyTrap, WakeUpRigidbody);
}

TrapArea* TrapArea::getTrapArea(const Collider& trapCollider) { return trapCollider.object().get<TrapArea>(); }

bool TrapArea::isVictim(const TrapVictim& victim) const
{
    return std::ranges::any_of(victimList, [&victim](const Ref<TrapVictim>& inside) { return inside == &victim; });
}

bool TrapArea::TrapCanBeTriggered(TrapVictim& victim)
{
    return isActiveAndEnabled() && triggerLimit != 0 && clocks().game() >= nextTriggerableTime &&
           victim.internal_trapCanBeTriggered(*this);
}

void TrapArea::onVictimEnter(TrapVictim& victim)
{
    victimList.push_back(&victim);
    // Noted before the count falls, because the event for zero comes last. A limit of 2 goes to 1,
    // then to 0 and fires it. A negative limit is never counted down and so means no limit.
    const bool isLast = triggerLimit == 1;
    if (triggerLimit > 0) --triggerLimit;
    nextTriggerableTime = clocks().game() + double(triggerInterval);
    // Exactly one entry after the insertion means that the area was empty before.
    if (victimList.size() == 1) triggerFirstEnterEvent();
    if (delayedTriggerEvent) callLater(&TrapArea::invokeDelayedTriggerEvent, double(delayedTriggerTime));
    if (triggerInstantiatePrefab) {
        // The prefab's local placement is read as relative to the trap, so the copy moves and
        // turns with the trap's own placement at this moment.
        const SceneObject& prefab = *triggerInstantiatePrefab;
        SceneObject::copy(prefab, object().world().pointToWorld(prefab.localPosition()),
                          object().rotation() * prefab.localRotation());
    }
    // A victim that already counts as inside gets no second call or event.
    if (!victim.isInside(*this)) {
        victim.onTrapEnter(*this);
        triggerVictimEnterEvent(&victim);
    }
    if (isLast) triggerLimitZeroEvent();
}

void TrapArea::onVictimExit(TrapVictim& victim)
{
    // Removed first, so that the check for the last exit below sees the list without this victim.
    std::erase(victimList, &victim);
    if (victim.isInside(*this)) {
        victim.onTrapExit(*this);
        triggerVictimExitEvent(&victim);
    }
    if (victimList.empty()) triggerLastExitEvent();
}

void TrapArea::disabled()
{
    // Works on a copy because onVictimExit erases from the list. The second check skips victims
    // that an earlier exit event has already removed.
    for (const Ref<TrapVictim>& victim : std::vector(victimList))
        if (victim && isVictim(*victim)) onVictimExit(*victim);
    // Drops the references whose victims no longer exist.
    victimList.clear();
}

void TrapArea::DestroyTrap() { object().destroy(); }

void TrapArea::WakeUpRigidbody()
{
    if (auto* body = get<Body>()) body->wake();
}

void TrapArea::unfreezePrison()
{
    constexpr float MS = 0.001f;
    // A clip that is already running is not started over.
    if (auto* player = get<ClipPlayer>(); player && !player->isPlaying()) player->play("Hit");
    // para2 is in milliseconds here: 1500 becomes 1.5.
    if (auto* programme = get<ParticleProgramme>()) programme->TimeWarp(float(para2) * MS);
}
