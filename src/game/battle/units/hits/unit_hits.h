#pragma once
#include "engine/event/event.h"
#include "game/battle/attack/attack_interfaces.h"
#include "game/battle/attack/damage_texts.h"

#include <functional>
#include <memory>

class Collider;
class Unit;
class UnitTeam;
struct AttackHitData;

// What a unit drops when it dies.
class IDropList {
public:
    virtual ~IDropList() = default;
    virtual void ExecuteChestInfo(Unit& fallen) = 0;
};

// How a unit hits and is hit: it searches targets, deals and takes damage, dies and is revived.
class UnitHits : public IAttacker, public IAttacked {
public:
    static constexpr float HITTED_PARTICLE_MARGIN = 0.5f; // distance of the sparks from the target's surface, inwards

    // ---- finding
    static Unit* getUnit(const Collider& collider);
    // Calls `each` for every target in the area. It may kill, summon or move units; returning false ends the
    // search.
    void searchAllTargetInArea(const SearchArea& area, bool targetDead, SkillTargetEnum targetType,
                               const std::function<bool(IAttacked&)>& each);
    IAttacked* searchSingleTargetInArea(const SearchArea& area, bool targetDead, SkillTargetEnum targetType);
    IAttacked* searchSingleTargetFacing(const SearchArea& area, float deltaXWeight, bool targetDead,
                                        SkillTargetEnum targetType);

    // ---- a blow of this unit; without attributes they are worked out here
    void damageTarget(IAttacked& target, const UnitBattleAttrib* attackerBattleAttrib,
                      AttackDamageEventArgs& attackArgs);

    // ---- protection
    void addProtectFurtherDamage(float protectDuration);
    void addProtectFurtherDamage(IAttacker* attacker, const AttackHitData& hitData);
    void addProtectFurtherDamageExtend(const AttackHitData& hitData);
    void addPainlessTime(float painlessDuration); // hits don't make it reel
    void updateProtection();                      // in each fixed step

    // ---- death and what it leaves
    // Also receives the message "onDie"; the attacker may be null.
    void onDie(IAttacker* attacker);
    void onDie() { onDie(nullptr); }
    void onRevive();

    void ChangeSide(int newSideId, int layer);
    void recalcTargetable();
    void setUntargetableFlag(bool untargetable);

    // ---- as others see it
    SceneObject& object() const override;
    IUnitAttribCPN* UnitAttribComponent() const override;
    bool isPlayer() const override;
    int SideId() const override { return sideId; }
    bool Targetable() const override { return targetable; }
    bool IsGuestTarget() const override { return guestTarget; }
    Attackers& TargetByList() override { return targetByList; }
    Referers& RefererList() override { return refererList; }
    void setTarget(IAttacked* newTarget) override;
    IAttacked* getTarget() const override;
    void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) override;
    void onTargetLost(IAttacked* lostTarget) override;
    void onTargetSideChange(IAttacked* changedTarget) override;
    void onMakeDamage(IAttacked* target, int damage) override;
    void onKill(IAttacked* target) override;
    bool isTargetType(const IAttacker* sourceUnit, int sourceSideId, SkillTargetEnum targetType) const override;
    bool canSufferDamage(IAttacker* sourceUnit, int sourceSideId) override;
    bool execBeforeHitEvent(AttackDamageEventArgs& attackArgs) override;
    Vector3 getAimPosition(const Vector3& attackerPosition) const override;
    bool inUnitSearchArea(const Searcher& searcher, const SearchArea& area) const override;
    Vector3 ClosestPointOnBounds(const Vector3& position) const override;
    DamageResult receiveHeal(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel, const SkillEvent& event) override;
    DamageResult receiveSupplySp(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel,
                                 const SkillEvent& event) override;
    void onSufferDamage(AttackDamageEventArgs& hitArgs) override;
    void addImpact(const Vector3& impactVelocity) override;
    DamageResult sufferAttackDamage(IAttacker* sourceUnit, DamageType damageType, const UnitBattleAttrib& attacker,
                                    const HitStrength& strength) override;

    Event<IAttacked*> killEvent;
    Event<int> damageHitEvent;
    Event<Unit*, AttackDamageEventArgs*> beforeHitEvent; // handlers may change the hit
    Event<Unit*, AttackDamageEventArgs*> beingHitEvent;
    Event<IAttacker*> dieEvent;
    Event<> reviveEvent;
    Event<> changeSideEvent;

    // ---- set by its creator
    int sideId = 0; // later by ChangeSide
    bool guestTarget = false;
    std::shared_ptr<UnitTeam> team;
    Ref<IDropList> dropList;

    // ---- templates
    Ref<SceneObject> damageTextPrefab;
    Ref<SceneObject> hitGroundEffectPrefab;
    Ref<SceneObject> explosionEffectPrefab;
    std::vector<Ref<SceneObject>> junkEffectPrefabArray;
    Ref<SceneObject> chestPrefab; // holds what it drops; without a chest it lies on the ground

protected:
    bool targetable = false;

private:
    Unit& unit();
    const Unit& unit() const;
    void showDamage(DamageResult result);
    bool keepsReeling(const AttackHitData& newHit) const;
    void protectUntil(double sameAttacker, double others); // never shortens the present protection

    Attackers targetByList;
    Referers refererList;
    bool untargetableFlag = false;
    bool protectAttackerFlag = false;
    uint32_t protectAttackerUnitInstId = 0;
    double protectSameAttackerExpireTime = 0;
    double protectOtherAttackExpireTime = 0;
    bool painlessFlag = false;
    double painlessExpireTime = 0;
    DamageTexts damageTexts;
    double lastHitSoundTime = 0;
    bool dropListDone = false;
};
