#pragma once
#include "game/battle/modes/battle_manager.h"

#include <map>

// Several players fight one stage together, each on a device of their own.
class BattleCoopManager : public BattleManager {
public:
    void SendEmotion(int emotionId) { (void)emotionId; } // a call to the others

    std::map<int, int> m_NetUnitDamageMap;            // what each player has dealt, by the player's place in the room
    int GetDamageRankByIndex(int playerIndex) const; // 1 for the most; 0 for somebody who has dealt nothing

    DESCRIBED(BattleCoopManager, BattleManager)
};
