#include "game/battle/modes/battle_coop_manager.h"

// Of equal ones the player who came first into the room stands higher.
int BattleCoopManager::GetDamageRankByIndex(int playerIndex) const
{
    const auto own = m_NetUnitDamageMap.find(playerIndex);
    if (own == m_NetUnitDamageMap.end()) return 0;
    return 1 + int(std::count_if(m_NetUnitDamageMap.begin(), m_NetUnitDamageMap.end(), [&](const auto& other) {
               return other.second > own->second || (other.second == own->second && other.first < playerIndex);
           }));
}

Task BattleCoopManager::CreateOwnerUnit(int, std::shared_ptr<NLPlayerClient>) { co_return; }
std::vector<Ref<Unit>> BattleCoopManager::GuestTeamList() const { return {}; }
