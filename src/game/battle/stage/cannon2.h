/*
 * Declares a turret that is attacker and target at once. As an attacker it passes target handling
 * on to its controller, and as a target it passes damage on to its attributes, so neither
 * reference may be empty once it has started. Its own state is the current action with its time,
 * the wanted heading, and what the room has told it. Other code follows its life through the
 * events.
 */
#pragma once
#include "engine/event/event.h"
#include "engine/scene/content.h"
#include "game/battle/attack/damage_texts.h"
#include "game/battle/stage/turret_skill_events.h"
#include "game/battle/units/actions/action_enum.h"

#include <optional>

class Animator;
class Cannon2AttribCPN;
class Cannon2Controller;

// A turret that aims and fires, and that can be destroyed or captured. Cannon2AttribCPN holds its attributes and
// Cannon2Controller its AI, on the same object.
class Cannon2 : public Component, public IAttacker, public IAttacked, public TurretSkillEvents, public IAuthoredCheck {
public:
    // ---- authored
    Ref<SkillInfo> fireSkillInfo;
    // Without it, the numbers are still passed to damageTexts with a null prefab.
    Ref<SceneObject> damageTextPrefab;
    // If left empty, this and attribComponent are taken from the same object in created().
    Ref<Cannon2Controller> controllerComponent;
    Ref<Cannon2AttribCPN> attribComponent;
    Ref<SceneObject> detachFoot; // stands still while the rest turns
    Ref<Animator> fireAnimationComponent;
    // Change it through ChangeSide() during play, so that the target is dropped and the attackers
    // are told.
    int sideId = 0;
    float turnSpeed = 90; // degrees a second

    Event<IAttacked*> killEvent;
    Event<int> damageHitEvent;
    // Raised for each hit passed to onSufferDamage(), even one without effect.
    Event<Cannon2*, AttackDamageEventArgs*> beingHitEvent;
    Event<Cannon2*, int> dieEvent; // with the side that destroyed it
    // Raised when the turret is idle and targetable again; the controller then plans its next
    // search.
    Event<> reviveEvent;
    Event<> changeSideEvent;

    // ---- what it does
    void Shoot();
    // False during a shot, after destruction and before started(). Searching, aiming and firing
    // all wait for it.
    bool isAcceptingAction() const { return curActionType == ActionEnum::IDLE; }
    ActionEnum CurActionType() const { return curActionType; }
    float ShootDirection() const; // heading
    void setShootDirection(float heading);
    // Without a wanted heading this is the present one, so the two are equal when there is nothing
    // to turn to.
    float TargetShootDirection() const { return m_TargetTargetDirection.value_or(ShootDirection()); }
    // Only stores the heading; fixedStep() turns towards it by turnSpeed while the turret is idle.
    void setTargetShootDirection(float heading) { m_TargetTargetDirection = heading; }
    // The turret then stays at the heading it has reached.
    void ClearTargetShootDirection() { m_TargetTargetDirection.reset(); }
    void ChangeSide(int newSideId, int layer); // does not change its layer
    void onDie(IAttacker* attacker);           // answers the message "onDie"
    void onDie() { onDie(nullptr); }
    void onRevive();

    // ---- in a room with other players
    void InitCannonDetail(int roomUniqueId, bool isHostAI);
    // Ownership decides who subtracts hit points, who names the winner, and who sends rather than
    // receives reports.
    void SetNetworkOwner(bool isOwner) { m_IsNetworkOwner = isOwner; }
    bool IsNetworkOwner() const { return m_IsNetworkOwner; }
    int RoomUnitUniqueId() const { return m_RoomUnitUniqueId; }
    // Must be called before the turret is marked dead, since onDie() reads the side at that
    // moment.
    void setPendingChangeSideId(int side) { m_PendingChangeSideId = side; }
    // Negative values count as 0. A value above 0 after a report of 0 revives the turret.
    void UpdateServerHp(int updatedHP); // from the owner's report

    // ---- as others see it
    SceneObject& object() const override { return Component::object(); }
    IUnitAttribCPN* UnitAttribComponent() const override;
    bool isPlayer() const override { return false; }
    int SideId() const override { return sideId; }
    void setTarget(IAttacked* newTarget) override;
    IAttacked* getTarget() const override;
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;
    void onTargetSideChange(IAttacked* changedTarget) override;
    void onMakeDamage(IAttacked*, int damage) override { damageHitEvent(damage); }
    void onKill(IAttacked* target) override { killEvent(target); }
    // Tells others whether they may keep it as a target; it is false before started() and while
    // the turret is destroyed.
    bool Targetable() const override { return targetable; }
    bool IsGuestTarget() const override { return false; }
    Attackers& TargetByList() override { return targetByList; }
    Referers& RefererList() override { return refererList; }
    bool isTargetType(const IAttacker* attacker, int sourceSideId, SkillTargetEnum targetType) const override;
    // Damage isn't refused here; a destroyed turret answers NOEFFECT in sufferAttackDamage().
    bool canSufferDamage(IAttacker*, int) override { return true; }
    bool execBeforeHitEvent(AttackDamageEventArgs&) override { return false; }
    Vector3 getAimPosition(const Vector3&) const override { return object().position(); }
    bool inUnitSearchArea(const Searcher& searcher, const SearchArea& area) const override;
    Vector3 ClosestPointOnBounds(const Vector3& testPos) const override;
    // Skills can't repair it this way. Its hit points rise only through the attributes.
    DamageResult receiveHeal(IAttacker*, SkillInfo*, int, const SkillEvent&) override { return DamageResult::NOEFFECT; }
    DamageResult receiveSupplySp(IAttacker*, SkillInfo*, int, const SkillEvent&) override
    {
        return DamageResult::NOEFFECT;
    }
    void onSufferDamage(AttackDamageEventArgs& args) override;
    // Impacts don't move it.
    void addImpact(const Vector3&) override {}
    DamageResult sufferAttackDamage(IAttacker* attacker, DamageType damageType,
                                    const UnitBattleAttrib& attackerBattleAttrib, const HitStrength& strength) override;
    std::string whatIsWrong() const override
    {
        return whatIsWrongWith(fireSkillInfo.get(), ACTION_PARTICLE_SLOT_COUNT);
    }

protected:
    void created() override;
    void started() override;
    void fixedStep() override;
    void destroyed() override;

    IAttacker& performer() override { return *this; }
    SceneObject& anchor(int bone, bool isUpToDate) override;
    int bulletLayer(const Moment& moment) override;
    void fired(SceneObject& shot) override;

private:
    void startAction(ActionEnum action);
    void startIdleAction();

    // Empty means that there is no wanted heading, which differs from a heading of 0.
    std::optional<float> m_TargetTargetDirection;
    // Those who aim at this turret; they are told when it changes sides.
    Attackers targetByList;
    Referers refererList;
    bool targetable = false;
    DamageTexts damageTexts;
    // Seconds since the action began, advanced by the fixed step and set back by startAction().
    float curActionPlayedTime = 0;
    // Compared with curActionPlayedTime: -1 is due at once, and NEVER ends the shot.
    float nextSkillEventTime = -1;
    ActionEnum curActionType = ActionEnum::NONE;

    int m_RoomUnitUniqueId = 0;
    bool m_IsNetworkOwner = false;
    // Kept apart from the dead mark of the attributes, because a report of 0 doesn't destroy the
    // turret. It serves to notice the step from 0 back to a positive value.
    bool m_IsDead = false;         // the owner has reported 0 hit points
    int m_PendingChangeSideId = 0; // side that destroyed it, from the owner's report

    DESCRIBED(Cannon2, Component)
};
