/*
 * Checks the rules for turns, points, targets and the shapes of skills without a battle on the
 * screen. The fixture is itself a BSTurnRules, so the tests call the rules directly and read their
 * counters. Its machines are bare objects with a side, a place, a delay and health: add() builds
 * one and lets it join, fall() takes its health and lets it leave. Lists are compared with their
 * order, as the order is part of the rules.
 */
#include "game_test.h"

#include "game/workbench/demo/bs_turn_rules.h"

using enum SideIndex;
using enum PositionIndex;
using Reach = BSSkillTargetType;
using Limit = BSSkillTargetLimit;

// Machines that only count.
struct TurnRulesTest : GameTest, BSTurnRules {
    BSBattleUnitAttrib& add(::SideIndex side, PositionIndex position, int delay = 0)
    {
        SceneObject& object = SceneObject::make("Unit");
        auto& unit = object.add<BSBattleUnitAttrib>();
        unit.UnitInfo = &object.add<BSUnitInfo>();
        // The same speed for all, so that the delays given by a test decide the order and the
        // waiting time after a turn has one known range.
        unit.UnitInfo->Speed = 50;
        unit.SideIndex = side;
        unit.PosIndex = position;
        unit.TimeDelay = delay;
        unit.setMaxHP(100);
        unit.setCurHP(100);
        Join(unit);
        return unit;
    }
    void fall(BSBattleUnitAttrib& unit)
    {
        // The health goes before Leave(), so that the rules see a machine that is already dead
        // when it goes.
        unit.setCurHP(0);
        Leave(unit);
    }
    std::vector<PositionIndex> allowed(Reach type, Limit limit)
    {
        auto& skill = SceneObject::make("Skill").add<BSSkillInfo>();
        skill.TargetType = type;
        skill.TargetLimit = limit;
        std::vector<PositionIndex> places;
        for (const BSBattleUnitAttrib* unit : AllowedTargets(skill)) places.push_back(unit->PosIndex);
        return places;
    }
};

TEST_F(TurnRulesTest, TheOneWithTheLeastDelayActsAndThenWaitsAnew)
{
    // Three machines share the delay of 20 and join in the reverse of the order that is expected,
    // so joining early can't explain the result. In a tie the player's side goes before the enemy,
    // and CENTER_MIDDLE before RIGHT_MIDDLE.
    BSBattleUnitAttrib &late = add(PLAYER_SIDE, LEFT_MIDDLE, 30), &enemy = add(ENEMY_SIDE, LEFT_MIDDLE, 20),
                       &second = add(PLAYER_SIDE, RIGHT_MIDDLE, 20), &first = add(PLAYER_SIDE, CENTER_MIDDLE, 20);
    SortQueue();
    EXPECT_EQ(GetActionQueue(), (Queue{&first, &second, &enemy, &late}));
    EndTurn(first);
    // The wait of 20 has grown to at least 70, which puts the machine behind the one with 30.
    EXPECT_GE(first.TimeDelay, 70);
    EXPECT_LT(first.TimeDelay, 80);
    EXPECT_EQ(GetActionQueue(), (Queue{&second, &enemy, &late, &first}));

    EXPECT_TRUE(BringPlayersForward());
    // The own machines keep their order among themselves and pass the enemy together.
    EXPECT_EQ(GetActionQueue(), (Queue{&second, &late, &first, &enemy}));
    first.TimeDelay = second.TimeDelay = late.TimeDelay = 90;
    SortQueue();
    EXPECT_FALSE(BringPlayersForward()); // it is the enemy's turn
    EXPECT_EQ(enemy.TimeDelay, 20);
}

TEST_F(TurnRulesTest, PointsComeWithEveryFifthTurnAndNeverFallBelowNone)
{
    CurActionPoint = GAME_START_ACTION_POINT;
    CountPlayerTurn(5); // machines that fight by themselves ask nobody
    // Paying 5 leaves 0 and no debt.
    EXPECT_EQ(CurActionPoint, 0);
    std::vector<int> grants;
    while (PlayerTurnCount < 30) {
        // Emptied before each turn, so that what is there afterwards is the grant alone. Thirty
        // turns bring six grants, which grow from 2 and stay at 6.
        CurActionPoint = 0;
        CountPlayerTurn(0);
        if (CurActionPoint) grants.push_back(CurActionPoint);
    }
    EXPECT_EQ(grants, (std::vector{2, 3, 4, 5, 6, 6}));
    CurActionPoint = 8;
    while (PlayerTurnCount < 35) CountPlayerTurn(0);
    // The next grant comes on top of the 8, and the sum is cut at the highest number of points.
    EXPECT_EQ(CurActionPoint, MOST_ACTION_POINTS);
}

TEST_F(TurnRulesTest, TheFirstRowThatStillStandsShieldsTheOthers)
{
    // Nobody stands in the front row, so the middle row counts as the first one.
    BSBattleUnitAttrib& middle = add(ENEMY_SIDE, RIGHT_MIDDLE);
    add(ENEMY_SIDE, LEFT_BACK);
    add(ENEMY_SIDE, CENTER_BACK);
    const std::vector<PositionIndex> back{LEFT_BACK, CENTER_BACK}, all{RIGHT_MIDDLE, LEFT_BACK, CENTER_BACK};
    EXPECT_EQ(allowed(Reach::SINGLE, Limit::FRONT_ONLY), std::vector{RIGHT_MIDDLE});
    EXPECT_EQ(allowed(Reach::ROW, Limit::BACK_ONLY), back);
    EXPECT_EQ(allowed(Reach::SINGLE, Limit::NONE), all);
    // The limit to the front holds back a SINGLE skill but not a COLUMN, and OWN_TEAM empties a
    // ROW but not ALL.
    EXPECT_EQ(allowed(Reach::COLUMN, Limit::FRONT_ONLY), all);
    EXPECT_EQ(allowed(Reach::ALL, Limit::OWN_TEAM), all);
    EXPECT_EQ(allowed(Reach::ROW, Limit::OWN_TEAM), std::vector<PositionIndex>());
    fall(middle);
    EXPECT_EQ(allowed(Reach::SINGLE, Limit::FRONT_ONLY), back);
}

TEST_F(TurnRulesTest, WhoFightsByItselfStrikesTheFirstWhoLivesUntilOneSideIsLeft)
{
    EXPECT_TRUE(IsGameFinish());
    BSBattleUnitAttrib& enemy = add(ENEMY_SIDE, RIGHT_BACK);
    EXPECT_TRUE(IsGameFinish());
    // Without an opponent there is no command at all, so the optional is empty; it may be read
    // below because a target lives by then.
    EXPECT_FALSE(GenerateAIAction(&enemy));
    BSBattleUnitAttrib &first = add(PLAYER_SIDE, CENTER_MIDDLE), &second = add(PLAYER_SIDE, LEFT_BACK);
    EXPECT_FALSE(IsGameFinish());
    EXPECT_EQ(GenerateAIAction(&enemy)->TargetIndex, CENTER_MIDDLE);
    fall(first);
    const std::optional<TurnCommand> command = GenerateAIAction(&enemy);
    EXPECT_EQ(command->TargetSide, PLAYER_SIDE);
    EXPECT_EQ(command->TargetIndex, LEFT_BACK);
    EXPECT_EQ(GenerateAIAction(&second)->TargetIndex, RIGHT_BACK);
    EXPECT_EQ(GetUnitDetail(PLAYER_SIDE, CENTER_MIDDLE), &first); // its place stays taken
    fall(second);
    EXPECT_TRUE(IsGameFinish());
}

TEST_F(TurnRulesTest, ASkillReachesItsWholeShape)
{
    auto& skill = SceneObject::make("Skill").add<BSSkillInfo>();
    const auto reach = [&](Reach type, PositionIndex target) {
        skill.TargetType = type;
        return skill.GetSkillEffectPosition(target);
    };
    EXPECT_EQ(reach(Reach::SINGLE, LEFT_BACK), std::vector{LEFT_BACK});
    EXPECT_EQ(reach(Reach::ROW, CENTER_MIDDLE), (std::vector{LEFT_MIDDLE, CENTER_MIDDLE, RIGHT_MIDDLE}));
    EXPECT_EQ(reach(Reach::COLUMN, RIGHT_BACK), (std::vector{RIGHT_FRONT, RIGHT_MIDDLE, RIGHT_BACK}));
    EXPECT_EQ(reach(Reach::ALL, LEFT_BACK).size(), 9u);
    // POSITION_COUNT is not a place on the field and reaches nothing.
    EXPECT_EQ(reach(Reach::ROW, POSITION_COUNT), std::vector<PositionIndex>());
}
