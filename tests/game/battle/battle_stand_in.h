#pragma once
#include "engine/object/scene_object.h"
#include "game/battle/modes/battle_manager.h"

// A battle manager that raises the usual events but decides nothing: the test controls the course of the battle.
class BattleStandIn : public BattleManager {
public:
    static BattleManager& make() { return SceneObject::make("BattleManager").add<BattleStandIn>(); }

protected:
    void started() override { m_GameState = BattleState::RUNNING; }
    DESCRIBED(BattleStandIn, BattleManager)
};
