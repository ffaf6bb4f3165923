#pragma once
#include "engine/event/event.h"
#include "engine/math/layer_mask.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/tables/units/safe_mod_vector.h"

class Collider;
class SceneObject;
class SoundClip;
class TrapVictim;

// Effects of traps on units (see unit_trap_victim.h), with their parameters.
enum class TrapTypeEnum {
    NONE,
    HP_DAMAGE,          // once a second: para1 points and para2 per cent of the maximum
    MODIFY_UNIT_ATTRIB, // paraUnitAttribModifers while inside
    BUFF_UNIT,          // the buff of paraPrefab
    TELEPORT_ALL,       // to paraVector as posMarker sees it
    TELEPORT_ONE,       // the same, but nobody who was moved within the last para1 ms
    PRISON,             // holds it; each press of the attack button brings its end para2 ms nearer
    DAMAGE_ONCE,
};
ENUM_NAMES(TrapTypeEnum, NONE, HP_DAMAGE, MODIFY_UNIT_ATTRIB, BUFF_UNIT, TELEPORT_ALL, TELEPORT_ONE, PRISON,
           DAMAGE_ONCE)

struct UnitAttribModifierInfo {
    UnitAttribModifierEnum modifierType = UnitAttribModifierEnum::HP_MAX_ADD;
    int modifierValue = 0;

    DESCRIBED(UnitAttribModifierInfo)
};

// Affects everything that touches its collider. Victims detect the contact themselves (see TrapVictim).
class TrapArea : public Component {
public:
    static TrapArea* getTrapArea(const Collider& trapCollider);

    // ---- who may enter
    LayerMask victimLayerMask = LayerMask::all();
    int triggerLimit = -1;             // entries left; -1: any number
    float triggerInterval = 0;         // seconds after each entry in which nobody else enters
    std::vector<uint8_t> affectSideId; // by side, 0 or 1
    bool affectOtherSideId = true;     // all sides that are not in the list
    bool affectPlayerOnly = false;

    // ---- what happens to them
    TrapTypeEnum trapType = TrapTypeEnum::NONE;
    int para1 = 0;
    int para2 = 0;
    std::vector<UnitAttribModifierInfo> paraUnitAttribModifers;
    Ref<SceneObject> posMarker;
    Ref<SceneObject> paraPrefab; // with a BuffInfo, or with the AttackHitInfo of its hits
    Vector3 paraVector{0, 0, 0}; // push of its hits: aside, up, away
    Ref<SoundClip> triggerSound;
    bool playerOnlySound = false;

    // ---- what happens around
    Ref<SceneObject> triggerInstantiatePrefab;
    Event<> triggerFirstEnterEvent; // it was empty
    Event<> triggerLastExitEvent;   // it is empty again
    Event<TrapVictim*> triggerVictimEnterEvent;
    Event<TrapVictim*> triggerVictimExitEvent;
    float delayedTriggerTime = 0;
    Event<> delayedTriggerEvent; // so many seconds after each entry
    Event<> triggerLimitZeroEvent;

    virtual bool TrapCanBeTriggered(TrapVictim& victim);
    virtual void onVictimEnter(TrapVictim& victim);
    virtual void onVictimExit(TrapVictim& victim);
    bool isVictim(const TrapVictim& victim) const;

    // ---- for events and timelines of the map
    void DestroyTrap();
    void WakeUpRigidbody();
    void unfreezePrison();

protected:
    void disabled() override; // everybody inside is free

private:
    void invokeDelayedTriggerEvent() { delayedTriggerEvent(); }

    std::vector<Ref<TrapVictim>> victimList;
    double nextTriggerableTime = 0;

    DESCRIBED(TrapArea, Component)
};
