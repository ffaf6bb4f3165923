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

// Fighters and what they fight, as all battle code sees them. Arguments are plain pointers, none where there is nobody;
// whoever remembers one of them beyond the call keeps a Ref, which reads as none once it is gone.

// Refers to somebody as its target and wants to hear when that changes.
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
    bool Equals(const IAttacked* target) const; // the very same object
    virtual bool isPlayer() const = 0;
    virtual int SideId() const = 0;
    virtual void setTarget(IAttacked* newTarget) = 0;
    virtual IAttacked* getTarget() const = 0;
    virtual void onTargetSideChange(IAttacked* changedTarget) = 0;
    virtual void onMakeDamage(IAttacked* target, int damage) = 0;
    virtual void onKill(IAttacked* target) = 0;
};

// How much of the attacker's strength a hit carries, from the parameters of its event.
struct HitStrength {
    int atkGain = 0; // per cent on top of the attack
    int atkAdd = 0;
    int damageAdd = 0;
    int damagePerHpMax = 0; // per cent of the target's maximum
    int damageGain = 0;     // per cent on top of the damage
};

// Where a search looks, seen from the searcher: a box ahead, a sector around, or both.
struct SearchArea {
    Vector3 searchDimension{0, 0, 0}; // half width, half height, length ahead of the centre
    Vector3 searchEAngles{0, 0, 0};   // vertical and horizontal half angle, reach from the searcher's skin
};

// The body from which a search starts.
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
    // Who holds this as a target, and who wants to hear of its replacement or loss. Both add and remove themselves; a
    // player's unit with an AI stands there twice.
    virtual Attackers& TargetByList() = 0;
    virtual Referers& RefererList() = 0;
    virtual bool isTargetType(const IAttacker* sourceUnit, int sourceSideId, SkillTargetEnum targetType) const = 0;
    virtual bool canSufferDamage(IAttacker* sourceUnit, int sideId) = 0;
    // Runs the handlers that may still change the hit; true when there were any.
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
    // Works out the damage and takes it off.
    virtual DamageResult sufferAttackDamage(IAttacker* sourceUnit, DamageType damageType,
                                            const UnitBattleAttrib& attacker, const HitStrength& strength) = 0;
};
