#pragma once
#include "game/battle/attack/attack_interfaces.h"

#include <functional>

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

    void operator()(const SearchArea& area, const std::function<bool(IAttacked&)>& each) const;
};
