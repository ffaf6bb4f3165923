#pragma once
#include "engine/object/scene_object.h"
#include "game/battle/modes/battle_manager.h"

// Tells what a battle tells, and leaves the course to the test.
class BattleStandIn : public BattleManager {
public:
    static BattleManager& make() { return SceneObject::make("BattleManager").add<BattleStandIn>(); }

protected:
    void started() override { m_GameState = BattleState::RUNNING; }
    DESCRIBED(BattleStandIn, BattleManager)
};
