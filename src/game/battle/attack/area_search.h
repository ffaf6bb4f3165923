#pragma once
#include "game/battle/attack/attack_interfaces.h"

#include <functional>

using EachTarget = std::function<bool(IAttacked&)>;
using TargetSearch = std::function<void(const SearchArea& area, const EachTarget& each)>;

// Of those whom a search finds: the nearest one, or the one most straight ahead (nobody behind).
IAttacked* nearestTarget(const SceneObject& from, const SearchArea& area, const TargetSearch& search);
IAttacked* targetAhead(const SceneObject& from, SearchArea area, float deltaXWeight, const TargetSearch& search);

// Whom an event of a skill reaches. `each` may kill, summon or move units, and ends the search by answering false.
struct AreaSearch {
    IAttacker* searcher; // none when it is gone
    int sideId;
    const SceneObject& from;
    float bodyRadius = 0;
    float bodyHeight = 0;
    bool targetDead = false;
    SkillTargetEnum targetType;
    bool findsSelf = true; // the searcher counts, wherever it stands

    void operator()(const SearchArea& area, const EachTarget& each) const;
};
