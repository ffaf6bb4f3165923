#pragma once
#include "game/battle/modes/battle_manager.h"

// Several players fight one stage together, each on a device of their own.
class BattleCoopManager : public BattleManager {
public:
    void SendEmotion(int emotionId) { (void)emotionId; } // a call to the others

    DESCRIBED(BattleCoopManager, BattleManager)
};
