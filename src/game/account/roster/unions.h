#pragma once
#include <functional>
#include <optional>

class CharUnionInfo;

// The stars of one player's machines and people; nothing for those who are not unlocked. By them it is decided which
// unions are complete.
struct OwnStars {
    std::function<std::optional<int>(int id)> ofUnit, ofPilot;

    std::optional<int> lowestIn(const CharUnionInfo& friends) const; // nothing when a member is missing
    int unionBattlePoint() const;                                    // of all unions that are complete
};
