#pragma once
#include "engine/object/component.h"

class Unit;

// Runs one battle from its preparation to its result.
class BattleManager : public Component {
public:
    static BattleManager* I(); // of the running battle; none without one

    Ref<Unit> m_ControlUnit; // whom the player steers

    DESCRIBED(BattleManager, Component)
};
