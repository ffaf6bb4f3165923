#pragma once
#include "engine/math/vector.h"
#include "engine/reflect/ref.h"
#include "game/battle/attack/damage_result.h"

#include <vector>

class IAttacked;
class IUnitAttribCPN;
class SceneObject;
class SkillInfo;
enum class DamageType;
enum class SkillTargetEnum;
struct AttackDamageEventArgs;
struct Placement;
struct SkillEvent;
struct UnitBattleAttrib;

// Interfaces of attackers and targets, used by all battle code. Arguments are plain pointers and may be null. To keep
// one beyond the call, store a Ref, which becomes null when the object is destroyed.

// Is told when its target is lost or replaced.
class IAttackedReferer {
public:
    virtual ~IAttackedReferer() = default;
    virtual void replaceTarget(IAttacked* oldTarget, IAttacked* newTarget) = 0;
    virtual void onTargetLost(IAttacked* lostTarget) = 0;
};

class IAttacker : public IAttackedReferer {
public:
    static constexpr int FRIENDLY_NPC_SIDEID = 0;
    static constexpr int PLAYER_SIDEID = 1;
    static constexpr int HOSTILE_SIDEID = 2;

    // Sides are allied in pairs: 0 with 1, 2 with 3.
    static bool isHostileSide(int sideIdA, int sideIdB) { return sideIdA != sideIdB && (sideIdA ^ sideIdB) != 1; }

    virtual SceneObject& object() const = 0;
    virtual IUnitAttribCPN* UnitAttribComponent() const = 0;
    uint32_t GetInstanceID() const;
    bool Equals(const IAttacked* target) const; // the same object
    virtual bool isPlayer() const = 0;
    virtual int SideId() const = 0;
    virtual void setTarget(IAttacked* newTarget) = 0;
    virtual IAttacked* getTarget() const = 0;
    virtual void onTargetSideChange(IAttacked* changedTarget) = 0;
    virtual void onMakeDamage(IAttacked* target, int damage) = 0;
    virtual void onKill(IAttacked* target) = 0;
};

// Strength of a hit, from the parameters of its event.
struct HitStrength {
    int atkGain = 0; // per cent on top of the attack
    int atkAdd = 0;
    int damageAdd = 0;
    int damagePerHpMax = 0; // per cent of the target's maximum
    int damageGain = 0;     // per cent on top of the damage
};

// Area of a target search, relative to the searcher: a box in front of it, a sector, or both.
struct SearchArea {
    Vector3 searchDimension{0, 0, 0}; // half width, half height, length ahead of the centre
    Vector3 searchEAngles{0, 0, 0};   // vertical and horizontal half angle, reach from the edge of the searcher's body
};

// The searching body.
struct Searcher {
    const Placement& place;
    Vector3 localDelta{0, 0, 0};
    float bodyRadius = 0;
    float bodyHeight = 0;
};

class IAttacked {
public:
    using Attackers = std::vector<Ref<IAttacker>>;
    using Referers = std::vector<Ref<IAttackedReferer>>;

    virtual ~IAttacked() = default;
    virtual SceneObject& object() const = 0;
    virtual IUnitAttribCPN* UnitAttribComponent() const = 0;
    virtual bool Targetable() const = 0;
    virtual bool IsGuestTarget() const = 0;
    uint32_t GetInstanceID() const;
    virtual bool isPlayer() const = 0;
    // Who has this as a target, and who is told of its replacement or loss. They add and remove themselves. A player's
    // unit with an AI is listed twice.
    virtual Attackers& TargetByList() = 0;
    virtual Referers& RefererList() = 0;
    virtual bool isTargetType(const IAttacker* sourceUnit, int sourceSideId, SkillTargetEnum targetType) const = 0;
    virtual bool canSufferDamage(IAttacker* sourceUnit, int sideId) = 0;
    // Calls the handlers that may change the hit. True if there were any.
    virtual bool execBeforeHitEvent(AttackDamageEventArgs& attackArgs) = 0;
    virtual Vector3 getAimPosition(const Vector3& attackerPosition) const = 0;
    virtual bool inUnitSearchArea(const Searcher& searcher, const SearchArea& area) const = 0;
    virtual Vector3 ClosestPointOnBounds(const Vector3& position) const = 0;
    virtual DamageResult receiveHeal(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel,
                                     const SkillEvent& event) = 0;
    virtual DamageResult receiveSupplySp(IAttacker* sourceUnit, SkillInfo* skill, int skilllevel,
                                         const SkillEvent& event) = 0;
    virtual void onSufferDamage(AttackDamageEventArgs& hitArgs) = 0;
    virtual void addImpact(const Vector3& impactVelocity) = 0;
    // Calculates the damage and subtracts it.
    virtual DamageResult sufferAttackDamage(IAttacker* sourceUnit, DamageType damageType,
                                            const UnitBattleAttrib& attacker, const HitStrength& strength) = 0;
};
