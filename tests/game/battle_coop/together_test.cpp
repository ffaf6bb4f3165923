#include "two_games.h"

#include "game/account/battles/client_battle_result.h"

// A fight of two real games up to the result of each.
struct Together : TwoGames {
    const NetBattleResult& result()
    {
        const auto record = std::dynamic_pointer_cast<NetBattleResult>(state->battleRecord);
        EXPECT_TRUE(comes([&] { return record->isFinished; }, 120));
        return *record;
    }
};

TEST_F(Together, BothWinAndEachHasAPlace)
{
    GameConfigManager::I()->EnableAIPlay = 1;
    begin(4, {.hpMax = 4000, .phyAtk = 1, .spAtk = 1, .moveSpeed = 25});
    const NetBattleResult& own = result();
    EXPECT_EQ(own.waveClear, 1);
    EXPECT_FALSE(own.rewardData.empty());
    notes->games[isFirst()].rank = own.rankNumber;
    compare([&] {
        EXPECT_EQ(own.rankNumber + there().rank, 1 + 2);
        EXPECT_GT(battle().m_NetUnitDamageMap[1], 0);
        EXPECT_GT(battle().m_NetUnitDamageMap[2], 0);
    });
}

// The host loses the connection in the middle of a wave: he continues alone, the other becomes host, and both win.
TEST_F(Together, WhoeverIsCutOffFinishesAlone)
{
    begin(2, WEAK);
    ASSERT_TRUE(comes([] { return battle().m_NetEnemyMap.size() == 2; }));
    gather();
    if (isFirst()) rooms.cutOff(room().m_PlayerIndex);
    ASSERT_TRUE(comes([this] { return isFirst() ? !room().Connected : room().m_IsHost; }));
    EXPECT_EQ(battle().m_GameState, BattleState::RUNNING);
    for (const auto& [id, mind] : std::map(battle().m_NetEnemyMap)) kill(*mind->m_NetworkUnit);
    EXPECT_EQ(result().waveClear, 1);
    EXPECT_EQ(result().rankNumber > 0, !isFirst()) << "Nobody to be compared with";
}
