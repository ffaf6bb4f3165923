#pragma once
#include "engine/reflect/ref.h"

#include <memory>
#include <vector>

struct NetUnitInfo;
class Unit;

// A group of units that fight together. Units with the same team object are team mates; destroyed ones are removed.
class UnitTeam : public std::vector<Ref<Unit>> {
public:
    // Account records of the members that belong to players.
    std::vector<std::shared_ptr<NetUnitInfo>> enumCharAttrib() const;
};
