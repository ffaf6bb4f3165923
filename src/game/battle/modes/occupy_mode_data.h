#pragma once
#include "engine/reflect/ref.h"

class BattleManager;

// A battle over turrets that change hands.
class OccupyModeData {
public:
    explicit OccupyModeData(BattleManager& manager);
    virtual ~OccupyModeData() = default;

    Ref<BattleManager> battleManager;
};
