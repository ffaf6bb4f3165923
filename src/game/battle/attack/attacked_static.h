#pragma once
#include "engine/math/layer_mask.h"
#include "game/battle/attack/attack_interfaces.h"

#include <functional>

class Collider;

// Lists and searches all targets in the battle.
class IAttackedStatic {
public:
    static constexpr float NEAR_DISTANCE = 32; // up to this distance the search uses physics

    // All living targets in the order in which they came. Revived ones are added at the end.
    static std::vector<Ref<IAttacked>>& livingAttackTargets();
    static LayerMask& allAttackedLayerMask(); // layers of all targets so far
    static void add(IAttacked& target);
    // Dead units that can be revived.
    static std::vector<Ref<IAttacked>>& deadAttackTargets();
    static void die(IAttacked& target);
    static void remove(IAttacked& target);

    static IAttacked* getIAttacked(const Collider& collider);
    static IAttacked* searchNearestTarget(const Vector3& searcherPos, float maxDist, const IAttacked* excludeTarget,
                                          const std::function<bool(IAttacked&)>& validTargetFunc);
    // Whether an upright body or a box touches the searched area.
    static bool isCapsuleInUnitSearchArea(float bodyRadius, float bodyHeight, const Searcher& searcher,
                                          const SearchArea& area);
    static bool isBoxInUnitSearchArea(const Placement& box, const Vector3& boxCenter, const Vector3& boxSize,
                                      const Searcher& searcher, const SearchArea& area);

    // Closest point of an upright body that stands at `foot`.
    static Vector3 closestPointOnBody(const Vector3& foot, float bodyRadius, float bodyHeight, const Vector3& position);

    // Adds or removes an attacker in both lists of its target. The player's input and the AI of a unit do so
    // separately.
    static void takeAim(IAttacked& target, IAttacker& attacker);
    static void dropAim(IAttacked& target, IAttacker& attacker);
    static void leaveReferers(IAttacked& target, IAttackedReferer& referer);
    static void notifyReplaceTarget(IAttacked& oldTarget, IAttacked& newTarget);
    static void notifyTargetLost(IAttacked& lostTarget);

    static SceneObject* InstantiateDamageText(SceneObject* prefab, const Vector3& textPosition, float randomRadius,
                                              const Quaternion& rotation, DamageResult result, bool isHeal,
                                              int sortingOrder, float removeDelay);
};
