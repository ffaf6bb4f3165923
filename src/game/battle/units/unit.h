#pragma once
#include "engine/math/layer_mask.h"
#include "engine/object/scene_object.h"
#include "game/battle/units/actions/unit_actions.h"
#include "game/battle/units/hits/unit_hits.h"
#include "game/battle/units/looks/unit_models.h"
#include "game/battle/units/skills/unit_skill_events.h"
#include "game/battle/units/unit_movement.h"

class UnitAttribCPN;
class UnitControllerBase;
class UnitFootDust;
class UnitGemFXEffect;
class UnitPartChanger;
struct SummonNPCParam;

// A fighting machine on the battlefield, whoever steers it. Its parts are classes of their own:
//
//     actions    what it does now and next           UnitActions
//     skills     what its skills do                  UnitSkillEvents
//     hits       whom it hits and how it is hit      UnitHits
//     looks      how it looks and sounds             UnitModels
//
// UnitMovement moves it. Numbers live in its attribute component, decisions in its controller. The
// whole battle advances in fixed steps.
class Unit : public Component,
             public UnitHits,
             public UnitActions,
             public UnitMovement,
             public UnitSkillEvents,
             public UnitModels {
public:
    static constexpr float BODY_RADIUS_STANDARD = 1;
    static constexpr float HIT_GROUND_EFFECT_TIME = 0.3f;
    static constexpr float STRAFE_FULL_DEGREE_SPEED_RCP = 2;
    static constexpr float SPECIAL_IDLE_INTERVAL_LOW = 10;
    static constexpr float SPECIAL_IDLE_INTERVAL_HIGH = 15;

    // All living units that have started.
    static std::vector<Ref<Unit>>& livingUnits();
    static bool isAlive(const Ref<Unit>& unit); // false for null
    static LayerMask& allUnitsLayerMask();

    using SummonNPCHandler = std::function<void(SummonNPCParam& param, int sideId, bool isNPCAttrib, int level,
                                                float lifeTime, const Vector3& position, float eulerY)>;
    // Set by the battle. Without it nobody can be summoned.
    static SummonNPCHandler& summonNPCHandler();
    // The unit that the player controls; null without a battle.
    static Unit* controlUnit() { return controlUnitHandler() ? controlUnitHandler()() : nullptr; }
    static std::function<Unit*()>& controlUnitHandler();

    SceneObject& object() const override { return Component::object(); }
    UnitAttribCPN& attrib() const;
    CharBaseInfo* charInfo() const;
    SkillInfo* skillAttack(int slot) const; // null if there is none
    float CurAtkSpeedScale() const;
    void updateScheduledSkillEvent() { UnitSkillEvents::updateScheduledSkillEvent(); } // a delayed call
    void putOnLayer(int layer);                                                        // with all its bodies
    bool OnStartDone() const { return m_Start == Start::DONE; }
    // It is deactivated as soon as it has started: a reserve of the team.
    void setInactiveOnStartDone() { inactiveOnStartDone = true; }

    // In cooperative battles; see nl_unit.h.
    virtual bool IsNetworkOwner() const { return true; }
    virtual bool IsNetworkUnit() const { return false; }
    // Whether this client decides about its damage. Else the owner reports it.
    bool suffersHere() const { return !IsNetworkUnit() || IsNetworkOwner(); }
    virtual void sufferElsewhere(IAttacker* attacker, int damage) { (void)attacker, (void)damage; }

    // ---- beside it
    Ref<UnitAttribCPN> unitAttribComponent;
    Ref<UnitControllerBase> unitControllerComponent;
    Ref<UnitFootDust> unitFootDustComponent;

    // ---- templates
    Ref<SkillInfo> readySkillInfo; // the wind-up before a skill of an enemy

protected:
    void created() override;
    void enabled() override;
    void started() override;
    void disabled() override;
    void fixedStep() override;
    void destroyed() override;

private:
    enum class Start : uint8_t { NOT_YET, RUNNING, DONE } m_Start = Start::NOT_YET;
    bool inactiveOnStartDone = false;
    Ref<UnitPartChanger> partChangerComponent;
    Ref<UnitGemFXEffect> unitGemFXEffectComponent;

    DESCRIBED(Unit, Component)
};
