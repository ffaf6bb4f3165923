#pragma once
#include "game/battle/attack/attack_interfaces.h"

#include <functional>

using EachTarget = std::function<bool(IAttacked&)>;
using TargetSearch = std::function<void(const SearchArea& area, const EachTarget& each)>;

// Chooses from a search: the nearest target, or the one most straight ahead, never one behind.
IAttacked* nearestTarget(const SceneObject& from, const SearchArea& area, const TargetSearch& search);
IAttacked* targetAhead(const SceneObject& from, SearchArea area, float deltaXWeight, const TargetSearch& search);

// Finds the targets of a skill event. `each` may kill, summon or move units; returning false ends the search.
struct AreaSearch {
    IAttacker* searcher; // null if it no longer exists
    int sideId;
    const SceneObject& from;
    float bodyRadius = 0;
    float bodyHeight = 0;
    bool targetDead = false;
    SkillTargetEnum targetType;
    bool findsSelf = true; // the searcher itself is a target, wherever the area is

    void operator()(const SearchArea& area, const EachTarget& each) const;
};
