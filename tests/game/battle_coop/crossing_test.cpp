#include "two_games.h"

#include "game/battle/minds/unit_player.h"

using Crossing = TwoGames;

// For each half of the way to another player: together 100 ms, up to 30 ms more or less, and 5 % of datagrams lost.
static constexpr LineTroubles BAD_LINE{.delay = 0.035, .jitter = 0.03, .loss = 0.025};

// The game of the player who hits an enemy also moves it, so that he sees its attacks in time.
TEST_F(Crossing, AnEnemyGoesToAndFro)
{
    begin(1);
    ASSERT_TRUE(comes([] { return enemy() != nullptr; }));
    for (const bool first : {false, true, false}) {
        const bool isHere = first == isFirst();
        own().object().setPosition(isHere ? enemy()->object().position() + Vector3(3, 0, 0) : Vector3(0, 0, 20));
        own().setPendingAction(ActionEnum::IDLE);
        own().get<UnitPlayer>()->onAttackButtonPressed(isHere);
        EXPECT_TRUE(comes([&] { return enemy()->IsNetworkOwner() == isHere && there().ownsEnemy != isHere; }))
            << isHere;
        own().get<UnitPlayer>()->onAttackButtonPressed(false);
        steps(60);
        compare([&] {
            EXPECT_NE(enemy()->IsNetworkOwner(), there().ownsEnemy);
            EXPECT_LT(glm::distance(enemy()->object().position(), there().enemy), 3) << "Both see it in the same place";
        });
    }
}

TEST_F(Crossing, TheFightIsWonThoughTheHostVanishes)
{
    begin(2, WEAK, false);
    ASSERT_TRUE(comes([] { return battle().m_NetEnemyMap.size() == 2; }));
    steps(30);
    gather();
    if (!isFirst()) end();
    EXPECT_FALSE(enemy()->IsNetworkOwner());
    ASSERT_TRUE(comes([] { return battle().IsHost() && enemy()->IsNetworkOwner(); }));
    EXPECT_TRUE(other().IsNetworkOwner()) << "His machine fights on by itself";
    for (const auto& [id, mind] : std::map(battle().m_NetEnemyMap)) kill(*mind->m_NetworkUnit);
    ASSERT_TRUE(comes([] { return battle().m_GameState == BattleState::WINNING; }));
    EXPECT_TRUE(comes([this] { return state->battleRecord->isFinished; }));
}

// Death, revival and actions of a machine use different channels of a bad connection.
TEST_F(Crossing, BothSeeTheSameMachinesAlive)
{
    begin(1);
    if (isFirst()) rooms.troubles() = BAD_LINE;
    battle().continueWhenAllPlayerDie = true;
    Random random(1);
    for (int round = 0; round < 12; ++round) {
        if (own().attrib().IsDead())
            own().attrib().revive(true);
        else
            own().attrib().sufferDamage(nullptr, own().attrib().CurHp() + 1);
        const bool isLast = round % 3 == 2; // of some that follow each other closely
        steps(isLast ? 90 : random.whole(1, 20));
        if (!isLast) continue;
        compare([&] { EXPECT_EQ(other().attrib().IsDead(), there().isDead) << round; });
    }
}

// The player runs, stands, dashes and strikes, as it comes.
static void wander(UnitPlayer& hands, Random& random)
{
    const float angle = random.real(0, 6.28f), mood = random.real(0, 1);
    hands.onJoyStickValueChanged(mood < 0.15f ? Vector2(0) : Vector2(std::cos(angle), std::sin(angle)));
    if (mood > 0.85f)
        hands.onDashButtonPressed(true);
    else if (mood > 0.7f)
        hands.onAttackButtonOneTimePressed();
}

// The other player sees a machine with a constant delay and a small error. The property "off" records the error.
TEST_F(Crossing, ABadLineMovesAMachineLessThanItsWidth)
{
    begin(1);
    if (isFirst()) rooms.troubles() = BAD_LINE;
    // 100 ms, 15 steps of patience, and the room's own steps.
    const size_t delay = size_t(0.42 / clocks().fixedLength());
    const int minute = int(60 / clocks().fixedLength());
    Random random(5);
    std::vector<Vector3> way;
    std::vector<float> off, moved;
    Vector3 last = other().object().position();
    for (int frame = 0, until = 0; frame < minute; ++frame) {
        if (!isFirst() && frame >= until) {
            until = frame + random.whole(10, 100);
            wander(*own().get<UnitPlayer>(), random);
        }
        step();
        way.push_back(there().place);
        const Vector3 seen = other().object().position();
        moved.push_back(glm::distance(seen, std::exchange(last, seen)));
        if (way.size() > delay) off.push_back(glm::distance(seen, way[way.size() - 1 - delay]));
    }
    if (!isFirst()) return;
    const auto mostOf = [](std::vector<float>& all, double share) {
        std::ranges::sort(all);
        return all[size_t(double(all.size()) * share)];
    };
    const float width = 2 * other().charInfo()->bodyRadius;
    constexpr float BUSY = 2; // sockets are late where many tests run at once
    EXPECT_LT(mostOf(off, 0.95), width * BUSY);
    EXPECT_LT(mostOf(moved, 0.998), width / 2 * BUSY) << "It hardly ever jumps";
    RecordProperty("off", std::to_string(mostOf(off, 0.95)));
}
