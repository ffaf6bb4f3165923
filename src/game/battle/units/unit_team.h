#pragma once
#include "engine/reflect/ref.h"

#include <memory>
#include <vector>

struct NetUnitInfo;
class Unit;

// Units that fight side by side: those that hold the very same team are mates. Destroyed ones leave it.
class UnitTeam : public std::vector<Ref<Unit>> {
public:
    // The players' own records of its members, without the enemies among them.
    std::vector<std::shared_ptr<NetUnitInfo>> enumCharAttrib() const;
};
