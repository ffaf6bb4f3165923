#pragma once
#include <map>
#include <optional>

class CharUnionInfo;

// The stars of a player's machines and pilots, by id, without those that are locked. They decide which unions are
// complete, and what these are worth.
struct OwnStars {
    std::map<int, int> units, pilots;

    std::optional<int> lowestIn(const CharUnionInfo& friends) const; // nothing when a member is missing
    int unionBattlePoint() const;                                    // of all unions that are complete
};
