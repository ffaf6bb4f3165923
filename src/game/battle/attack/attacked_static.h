#pragma once
#include "engine/math/layer_mask.h"
#include "game/battle/attack/attack_interfaces.h"

#include <functional>

class Collider;

// Everything on the field that can be fought, and how it is found.
class IAttackedStatic {
public:
    static constexpr float NEAR_DISTANCE = 32; // up to here the search asks physics

    // Every target that lives, in the order of its coming; the dead leave, the revived come back at the end.
    static std::vector<Ref<IAttacked>>& livingAttackTargets();
    static LayerMask& allAttackedLayerMask(); // the layers of all that ever came
    static void add(IAttacked& target);
    // Those who can be raised; searches for the dead find them.
    static std::vector<Ref<IAttacked>>& deadAttackTargets();
    static void die(IAttacked& target);
    static void remove(IAttacked& target);

    static IAttacked* getIAttacked(const Collider& collider);
    static IAttacked* searchNearestTarget(const Vector3& searcherPos, float maxDist, const IAttacked* excludeTarget,
                                          const std::function<bool(IAttacked&)>& validTargetFunc);
    // Whether an upright body, or a box, lies in what a searcher sees.
    static bool isCapsuleInUnitSearchArea(float bodyRadius, float bodyHeight, const Searcher& searcher,
                                          const SearchArea& area);
    static bool isBoxInUnitSearchArea(const Placement& box, const Vector3& boxCenter, const Vector3& boxSize,
                                      const Searcher& searcher, const SearchArea& area);

    // On or in an upright body that stands at `foot`.
    static Vector3 closestPointOnBody(const Vector3& foot, float bodyRadius, float bodyHeight, const Vector3& position);

    // Whoever aims at somebody stands in both of his lists; hands and mind of one unit each for themselves.
    static void takeAim(IAttacked& target, IAttacker& attacker);
    static void dropAim(IAttacked& target, IAttacker& attacker);
    static void leaveReferers(IAttacked& target, IAttackedReferer& referer);
    static void notifyReplaceTarget(IAttacked& oldTarget, IAttacked& newTarget);
    static void notifyTargetLost(IAttacked& lostTarget);

    static SceneObject* InstantiateDamageText(SceneObject* prefab, const Vector3& textPosition, float randomRadius,
                                              const Quaternion& rotation, DamageResult result, bool isHeal,
                                              int sortingOrder, float removeDelay);
};
