#include "game/hub_test.h"

#include "game/workbench/demo/bs_battle_manager.h"

#include <cstdlib>

struct DemoBattleTest : HubTest {
    void begin()
    {
        openScene("TarvexBS_StartScene");
        ASSERT_TRUE(waitFor([] { return BSBattleManager::I() && BSBattleManager::I()->CurActionPoint > 0; }, 20));
        m_IsOver = std::make_shared<bool>(false);
        battle().onBattleEndEvent.add(nullptr, [over = m_IsOver] { *over = true; });
    }
    static BSBattleManager& battle() { return *BSBattleManager::I(); }
    bool isOver() const { return *m_IsOver; }

private:
    std::shared_ptr<bool> m_IsOver;
};

// BATTLES=100 for a long evening.
TEST_F(DemoBattleTest, MachinesFightByThemselvesToTheEndAndLeaveNothingBehind)
{
    const char* wished = std::getenv("BATTLES");
    size_t objectsBefore = 0;
    for (int count = wished ? std::atoi(wished) : 10; count > 0; --count) {
        begin();
        const size_t objects = World::current().roots().size();
        if (!objectsBefore) objectsBefore = objects;
        EXPECT_EQ(objects, objectsBefore); // of the battles before
        battle().SwitchAuto(true);
        battle().SwitchSpeed(true);
        ASSERT_TRUE(waitFor([&] { return isOver(); }, 300));
        engine.run(4); // effects burn out
        EXPECT_EQ(World::current().roots().size(), objects);
        for (const Ref<BSBattleUnitAttrib>& unit : battle().GetActionQueue()) {
            EXPECT_EQ(unit->object().localPosition(), Vector3(0)) << unit->UnitInfo->object().name();
            EXPECT_FALSE(unit->IsDead());
        }
        battle().Restart();
        engine.run(0.1);
    }
}
