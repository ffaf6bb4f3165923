/*
 * Puts units into a simulated fight and watches what their AI makes of commands, targets, hits and
 * warnings. A test usually freezes the units that only serve as leader, prey or obstacle, tunes
 * the mind of the others, and then lets time pass until a condition holds or a limit runs out.
 * Some outcomes are random, so those tests count over many rounds and compare shares within a
 * tolerance. Where hits would shift or kill a unit, its place and health are set again during the
 * run.
 */
#include "battlefield.h"

#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/stage/chest.h"
#include "game/battle/units/actions/action.h"
#include "game/tables/skills/skill_info.h"

// Units with an AI: whom they attack, whom they leave alone, and how they avoid others.
class Wits : public Battlefield {
protected:
    static UnitAI& mindOf(Unit& unit) { return *unit.object().get<UnitAI>(); }
    static float between(const Unit& a, const Unit& b) { return length(a.object().position() - b.object().position()); }
    // Only the controller is switched off, so the unit decides nothing by itself but can still be
    // hit, moved or given an action by the test. It returns its argument so that it can be wrapped
    // around the creation of a unit.
    Unit& still(Unit& unit)
    {
        unit.unitControllerComponent->setEnabled(false);
        return unit;
    }
};

TEST_F(Wits, WhoStandsAboutMayFinishAGesture)
{
    Unit& unit = enemy(2001, {0, 0, 0});
    mindOf(unit).setBackgroundCommand(CommandEnum::STOP);
    ASSERT_TRUE(waitFor([&] { return unit.LatestActionEnum() == ActionEnum::SPECIAL_IDLE; }, 20));
    // Half a second later the gesture must still be playing; the standing STOP command may not cut
    // it short.
    engine.run(0.5);
    EXPECT_EQ(unit.LatestActionEnum(), ActionEnum::SPECIAL_IDLE);
    EXPECT_TRUE(waitFor([&] { return unit.LatestActionEnum() == ActionEnum::IDLE; }, 10));
}

TEST_F(Wits, FollowersStayWithTheirLeader)
{
    Unit &leader = still(enemy(2001, {0, 0, 0})), &follower = enemy(2001, {0, 0, 15}, {.hpMax = 1000, .moveSpeed = 40});
    mindOf(follower).setFollowUnit(&leader);
    const auto comes = [&] {
        // Being near isn't enough: the follower must also have stopped, or one that just runs past
        // would count.
        return waitFor(
            [&] { return between(leader, follower) < 4.5f && follower.LatestActionEnum() == ActionEnum::IDLE; }, 15);
    };
    EXPECT_TRUE(comes());
    // The lower bound keeps it from standing inside its leader.
    EXPECT_GT(between(leader, follower), 2);
    // The walk is ordered anew at each check, because the leader has no controller to keep it
    // going. The follower came from z = 15 and stands on this line, so z = 8 is only reached if it
    // gives way.
    const auto hasPushedOn = [&] {
        leader.setPendingAction(ActionEnum::WALK, {0, 0, 5}); // straight at the follower
        return leader.object().position().z > 8;
    };
    EXPECT_TRUE(waitFor(hasPushedOn, 5)) << "The follower makes room";
    leader.setPendingAction(ActionEnum::IDLE);

    // The leader can't be targeted for a moment, and is then at another place.
    leader.setUntargetableFlag(true);
    // The move happens while the leader can't be targeted, so the follower has to take it up again
    // by itself afterwards.
    leader.object().setPosition({20, 0, 0});
    engine.run(0.1);
    leader.setUntargetableFlag(false);
    EXPECT_TRUE(comes());

    // An enemy close by is fought, one far from the leader is not.
    Unit& prey = still(player(1003, {20, 0, 40}, 80));
    // At z = 40 the prey is 40 away from the leader; at z = 8, further down, it is close enough to
    // be fought.
    engine.run(4);
    EXPECT_FALSE(mindOf(follower).getTarget());
    prey.object().setPosition({20, 0, 8});
    EXPECT_TRUE(waitFor([&] { return mindOf(follower).getTarget() == &prey; }, 5));
    // The leader is now 40 to the side, and going back to it must win over the fight that has
    // begun.
    leader.object().setPosition({-20, 0, 0});
    EXPECT_TRUE(comes());

    leader.attrib().sufferDamage(nullptr, 5000);
    engine.run(0.1);
    const Vector3 place = follower.object().position();
    // The dead leader is moved and the prey taken far away, so that only following the body could
    // still draw the unit from its place.
    leader.object().setPosition({20, 0, 0});
    prey.object().setPosition({0, 0, 300});
    engine.run(1);
    EXPECT_NEAR(length(follower.object().position() - place), 0, 0.5f) << "Nobody follows the dead";
}

TEST_F(Wits, GuestsAreLeftAloneUntilTheyStrike)
{
    Unit& unit = enemy(2001, {0, 0, 0}, {.hpMax = 100000, .moveSpeed = 25});
    Unit &first = still(player(1003, {0, 0, 6}, 80)), &second = still(player(1003, {0, 0, -6}, 80));
    first.guestTarget = second.guestTarget = true;
    engine.run(5);
    EXPECT_FALSE(mindOf(unit).getTarget());
    // Both guests stand 6 away and both strike, so distance can't decide between them; the order
    // of this list does.
    for (Unit* guest : {&second, &first}) {
        AttackDamageEventArgs args{.attacker = guest};
        unit.execBeforeHitEvent(args);
    }
    EXPECT_TRUE(waitFor([&] { return mindOf(unit).getTarget() == &second; }, 8)) << "The one who struck first";
}

// Five units with the same target walk around another one that stands in their way.
TEST_F(Wits, ACrowdFlowsAroundWhoeverStandsInItsWay)
{
    Unit &post = still(enemy(2001, {0, 0, 0})), &prey = still(player(1003, {0, 0, 12}, 80));
    std::vector<Unit*> crowd;
    for (int i = 0; i < 5; ++i) {
        crowd.push_back(
            &enemy(2001, {float(i - 2) * 2.5f, 0, -10 - float(i % 2) * 3}, {.hpMax = 1000, .moveSpeed = 30}));
        // All five get the same target, which lies straight behind the post, so their ways meet at
        // the obstacle.
        mindOf(*crowd.back()).setTarget(&prey);
    }
    const bool haveArrived = waitFor(
        [&] { return std::ranges::all_of(crowd, [&](const Unit* unit) { return between(*unit, prey) < 5; }); }, 15);
    EXPECT_TRUE(haveArrived);
    // They must get past without shoving the post aside.
    EXPECT_LT(length(post.object().position()), 0.3f);

    // The crowd goes so that the broad unit has only the post to deal with.
    for (Unit* unit : crowd) unit->object().destroy();
    Unit& broad = enemy(2006, {0.2f, 0, -1.8f}, {.hpMax = 1000, .moveSpeed = 30}); // it touches him from the start
    mindOf(broad).setTarget(&prey);
    EXPECT_TRUE(waitFor([&] { return between(broad, prey) < 5; }, 6));

    // Far enough away that the unit is surely still walking when its target is taken from it.
    prey.object().setPosition({0, 0, 60});
    engine.run(0.5);
    EXPECT_EQ(broad.LatestActionEnum(), ActionEnum::WALK);
    mindOf(broad).aiClearTarget(false); // without this target
    engine.run(0.1);
    EXPECT_EQ(broad.LatestActionEnum(), ActionEnum::IDLE);
}

TEST_F(Wits, EachHitMakesADashMoreLikely)
{
    Unit& unit = still(enemy(2001, {0, 0, 0}, {.hpMax = 1000}));
    SkillInfo &blow = SceneObject::make("Blow").add<SkillInfo>(),
              &costly = SceneObject::make("Costly").add<SkillInfo>();
    blow.levelInfoArray.resize(1);
    // The index 0 belongs to skill level 1, which the hits below name; this one differs by its
    // cost in special points.
    costly.levelInfoArray = {{.spCost = 50}};
    // The first pair makes a dash certain after one hit. The second adds 0.1 for each hit and
    // stops at 0.5, so 3 hits give 0.3, and 9 give no more than 5 do.
    const NPCAiPara certain{.hitCounterDashProbInc = 1, .hitCounterDashMaxProb = 2},
        growing{.hitCounterDashProbInc = 0.1f, .hitCounterDashMaxProb = 0.5f};
    // Dash points are filled up and the action is set back to idle each time, so neither a lack of
    // points nor a dash from the round before can alter the answer. The hits are counted first,
    // and the event before the next hit then decides.
    const auto dashes = [&](const NPCAiPara& temper, int hits, SkillInfo& skill) {
        mindOf(unit).ChangeAiPara(temper);
        unit.attrib().setCurDashPt(UnitAttribCPN::DASH_PT_MAX);
        unit.setPendingAction(ActionEnum::IDLE);
        for (int i = 0; i < hits; ++i) unit.beingHitEvent(&unit, nullptr);
        AttackDamageEventArgs args{.skillInfo = &skill, .skilllevel = 1};
        unit.execBeforeHitEvent(args);
        return unit.LatestActionEnum() == ActionEnum::DASH_STEP;
    };
    engine.run(0.5);
    constexpr int TRIES = 2000;
    for (const auto& [hits, share] : {std::pair{1, 0.1f}, {3, 0.3f}, {5, 0.5f}, {9, 0.5f}}) {
        int count = 0;
        for (int i = 0; i < TRIES; ++i) {
            // A dash clears the count of hits, so this certain one makes the following round begin
            // at zero.
            ASSERT_TRUE(dashes(certain, 1, blow)); // the counter starts again
            count += dashes(growing, hits, blow);
        }
        // With 2000 rounds the share strays by about 0.011 at a chance of one half, so 0.04 leaves
        // more than three times that before luck fails the test.
        EXPECT_NEAR(float(count) / TRIES, share, 0.04f) << hits;
    }
    EXPECT_FALSE(dashes(certain, 5, costly)) << "Skills are no surprise";
    // Without a skill for the step there is nothing to dash with, even when the chance is certain.
    mindOf(unit).stepSkillInfo = nullptr;
    EXPECT_FALSE(dashes(certain, 5, blow));
    unit.beforeHitEvent(&unit, nullptr); // hits of traps have no record
}

TEST_F(Wits, AnAnnouncedShotIsAvoidedOnTheNearerSide)
{
    Unit& gunner = still(player(1003, {0, 0, 40}, 80));
    // The line runs along x = 0, and the unit starts 0.4 to one side of it and then to the other,
    // so the shorter way out differs.
    for (const float side : {0.4f, -0.4f}) {
        Unit& unit = enemy(2001, {side, 0, 0}, {.hpMax = 1000, .moveSpeed = 30});
        mindOf(unit).ChangeAiPara(NPCAiPara{.analyzeAction = true});
        mindOf(unit).setTarget(&gunner);
        engine.run(0.3);
        float farthest = 0;
        for (int i = 0; i < 120; ++i) {
            if (i < 5)
                mindOf(unit).warnDamageLine(&gunner, {0, 0, 40}, {0, 0, -1}, 60,
                                            true); // units react to a warning after different times
            frame();
            // The sign is folded so that the unit's own side counts as positive; a step across the
            // line would not raise the value.
            farthest = std::max(farthest, unit.object().position().x * (side > 0 ? 1 : -1));
        }
        // It starts at 0.4, so it has to move at least another 0.5 outwards.
        EXPECT_GT(farthest, 0.9f) << side;
        EXPECT_TRUE(waitFor([&] { return between(unit, gunner) < 4; }, 15)) << "It comes back to its enemy";
        // Removed before the other side is tried, so that the two units can't get in each other's
        // way.
        unit.object().destroy();
        frame();
    }
}

TEST_F(Wits, NobodyDashesOnCredit)
{
    Unit &own = player(1003, {0, 0, 0}, 80), &prey = still(enemy(2001, {0, 0, 2.5f}, {.hpMax = 100000000}));
    own.object().get<UnitPlayer>()->m_AIAutoModeValue = AutoPlay::ON;
    mindOf(own).ChangeAiPara(
        NPCAiPara{.canUseSkillCount = 0, .analyzeAction = true, .dashOnArrowProb = 1, .noDelayAttack = true});
    // Returns whether a dash was seen, and checks on the way that the points never fell below
    // zero.
    const auto dashes = [&](int points) {
        bool hasDashed = false;
        int least = points;
        for (int i = 0; i < 600; ++i) {
            // Set again in each frame, so that points recovered over time can't pay for a dash
            // after all.
            own.attrib().setCurDashPt(points);
            // The warning comes only in the middle of an attack, when a dash would have to break
            // it off.
            if (i % 10 == 0 && own.LatestActionEnum() == ActionEnum::MELEE_ATTACK)
                mindOf(own).warnDamageLine(&prey, {0, 0, 20}, {0, 0, -1}, 40, true);
            frame();
            hasDashed = hasDashed || own.LatestActionEnum() == ActionEnum::DASH_STEP;
            least = std::min(least, own.attrib().CurDashPt());
        }
        EXPECT_GE(least, 0);
        return hasDashed;
    };
    // A certain chance isn't enough when 10 points don't cover the step; 500 do.
    EXPECT_FALSE(dashes(10));
    EXPECT_TRUE(dashes(500));
}

// Flat ground is no obstacle, nor is what hardly rises above it; a wall is.
TEST_F(Wits, ShootersHoldTheirFireBehindAWall)
{
    // The low moveSpeed keeps the archer from walking round the wall, which reaches 10 to either
    // side, while the test waits.
    Unit &archer = enemy(2007, {0, 0, 0}, {.hpMax = 1000, .spAtk = 10, .moveSpeed = 1}),
         &prey = still(player(1003, {0, 0, 7}, 80));
    mindOf(archer).ChangeAiPara(NPCAiPara{.canUseSkillCount = 0, .noDelayAttack = true});
    SceneObject& wall = SceneObject::make("Wall");
    wall.setLayer(layerOf("Ground"));
    wall.setLocalPosition({0, 2, 3.5f});
    wall.add<BoxCollider>().setSize({20, 6, 0.5f});
    mindOf(archer).setTarget(&prey);
    EXPECT_FALSE(waitFor([&] { return archer.LatestActionEnum() == ActionEnum::MELEE_ATTACK; }, 4));
    // Six high with its centre at -2.95, the wall now rises only 0.05 above the ground.
    wall.setLocalPosition({0, -2.95f, 3.5f});
    archer.object().setPosition({1, 0, 0}); // it only checks its line of fire again after a movement
    EXPECT_TRUE(waitFor([&] { return archer.LatestActionEnum() == ActionEnum::MELEE_ATTACK; }, 4));
}

TEST_F(Wits, AShooterRightBelowAPileStepsBackToSeeWhoStandsOnIt)
{
    SceneObject& pile = SceneObject::make("Pile");
    pile.setLayer(layerOf("Ground"));
    // Its top is at 0.9 + 0.9 = 1.8, the height at which the prey stands. The gunner starts one
    // unit from its side, where the edge hides whoever is above.
    pile.setLocalPosition({0, 0.9f, 0});
    pile.add<BoxCollider>().setSize({2.4f, 1.8f, 2.4f});
    Unit &gunner = enemy(2009, {0, 0, -2.2f}, {.hpMax = 1000, .spAtk = 500, .moveSpeed = 26}),
         &prey = still(player(1003, {0, 1.8f, 0}, 80));
    mindOf(gunner).setTarget(&prey);
    // Lost health is the proof here, since a shot into the pile would also show as an attack.
    EXPECT_TRUE(waitFor([&] { return prey.attrib().CurHp() < prey.attrib().CurAttrib().hpMax; }, 12));
}

// The corner of a wall reaches between two who stand beside each other: they fight, and don't walk against it.
TEST_F(Wits, WhoeverIsAtHandIsStruckPastACorner)
{
    Unit &fighter = enemy(2001, {0, 0, 0}, {.hpMax = 1000, .phyAtk = 500, .moveSpeed = 30}),
         &prey = still(player(1003, {0, 0, 2.4f}, 80));
    SceneObject& corner = SceneObject::make("Corner");
    corner.setLayer(layerOf("Ground"));
    // The box begins at x = 0.4 and lies between the two at z = 1.2. The straight line at x = 0
    // misses it, but a body's width around that line doesn't.
    corner.setLocalPosition({10.4f, 2, 1.2f});
    corner.add<BoxCollider>().setSize({20, 6, 0.3f});
    mindOf(fighter).setTarget(&prey);
    EXPECT_TRUE(waitFor([&] { return prey.attrib().CurHp() < prey.attrib().CurAttrib().hpMax; }, 6));
}

// Round a wall to each place that it was sent to; and where no way leads, it stops instead of running on the spot.
TEST_F(Wits, CommandsLeadAroundWalls)
{
    content.put("maps/Yard.yaml", R"(
with: [Ground: ]
children:
  - {name: floor, place: {at: [0, -0.5, 0]}, with: {BoxCollider: {m_Size: [60, 1, 60]}}}
  - {name: wall, place: {at: [0, 2, 0]}, with: {BoxCollider: {m_Size: [1, 4, 20]}}}
)");
    SceneObject& yard = content.make("maps/Yard");
    for (const char* part : {"floor", "wall"}) yard.findChild(part)->setLayer(layerOf("Ground"));
    Unit& unit = enemy(2001, {-6, 0, 0}, {.hpMax = 1000, .moveSpeed = 40});
    UnitAI& mind = mindOf(unit);
    const auto reaches = [&](const Vector3& goal) {
        return waitFor([&] { return length(unit.object().position() - goal) < 0.7f; }, 15);
    };
    mind.setBackgroundCommand(CommandEnum::MOVE_POS, Vector3(6, 0, 0));
    EXPECT_TRUE(reaches({6, 0, 0}));
    mind.setBackgroundCommand(CommandEnum::STAND);
    EXPECT_TRUE(reaches({-6, 0, 0})) << "Back to where it came from";
    // The floor ends at x = 30, so this goal can't be reached.
    mind.setBackgroundCommand(CommandEnum::MOVE_POS, Vector3(100, 0, 0));
    engine.run(20);
    const Vector3 place = unit.object().position();
    engine.run(1);
    // Place and action are both checked: a unit running against the edge would stand still as
    // well, but still be in WALK.
    EXPECT_NEAR(length(unit.object().position() - place), 0, 0.1f);
    EXPECT_NE(unit.LatestActionEnum(), ActionEnum::WALK);

    // On its rounds it never stays long in one place.
    mind.setBackgroundCommand(CommandEnum::PATROL_WORLD);
    Vector3 last = unit.object().position();
    float shortest = 100;
    for (int i = 0; i < 30; ++i) {
        // Adds up the straight distances between places one second apart, for ten seconds. The
        // shortest of the 30 sums counts, so a single long halt is enough to fail.
        float way = 0;
        for (int step = 0; step < 10; ++step) {
            engine.run(1);
            // The exchange stores the new place and hands back the one before it, so each second
            // is measured from the end of the last.
            way += length(unit.object().position() - std::exchange(last, unit.object().position()));
        }
        shortest = std::min(shortest, way);
    }
    EXPECT_GT(shortest, 5);

    unit.object().setPosition({-6, 0, 0});
    SceneObject& chest = SceneObject::make("Chest");
    chest.setLocalPosition({6, 0.5f, 0});
    chest.add<BoxCollider>();
    // The chest is no unit and stands on the other side of the wall, so the way round has to be
    // found for such targets, too.
    mind.setTarget(&chest.add<Chest>());
    EXPECT_TRUE(waitFor([&] { return length(unit.object().position() - chest.position()) < 3; }, 15))
        << "Nor do things hide behind it";
}

TEST_F(Wits, ACombinationRarelyComesToItsEnd)
{
    Unit& unit = enemy(2002, {0, 0, 0}, {.hpMax = 1000, .phyAtk = 1, .moveSpeed = 25});
    Unit& prey = still(player(1003, {0, 0, 2.5f}, 80));
    mindOf(unit).ChangeAiPara(NPCAiPara{.canUseSkillCount = 0, .noDelayAttack = true, .attackKnockDown = true});
    // Indexed by the place of a blow in the combination, so it only has room for the numbers 0 to
    // 3.
    std::array<int, 4> blows{};
    float played = 0;
    for (int i = 0; i < 1200 * 60; ++i) {
        frame();
        // Health is counted in hundredths here, so this fills the prey up in each frame and the
        // fight never ends.
        prey.attrib().setCurHpDec(prey.attrib().CurAttrib().hpMax * 100);
        // Hits must not move it.
        prey.object().setPosition(unit.object().position() + unit.object().rotation() * Vector3(0, 0, 2.1f));
        // When the time played drops while the unit is attacking, another blow has begun.
        // Comparing actions alone would miss it, since one blow follows another without a change
        // of action.
        if (unit.CurAction()->actionEnum == ActionEnum::MELEE_ATTACK && unit.CurActionPlayedTime() < played)
            ++blows[size_t(unit.CurNormalAttackSeq())];
        played = unit.CurActionPlayedTime();
    }
    // Each is the chance that a blow is followed by the next: of 1000 first blows about 400 lead
    // to a second, 120 to a third and 24 to a fourth.
    const float chances[] = {0.4f, 0.3f, 0.2f};
    for (size_t i = 0; i < 3; ++i) EXPECT_NEAR(float(blows[i + 1]) / float(blows[i]), chances[i], 0.06f) << blows[i];
}

// A player's machine that plays by itself stands twice in the list of those who aim at somebody.
TEST_F(Wits, OneAttackerCountsAsOne)
{
    Unit& prey = still(enemy(2001, {0, 0, 0}, {.hpMax = 100000000}));
    Unit &own = player(1003, {0, 0, -2.5f}),
         &helper = enemy(2002, {0, 0, 2.5f}, {.hpMax = 1000, .phyAtk = 1, .moveSpeed = 25});
    helper.sideId = Unit::FRIENDLY_NPC_SIDEID;
    mindOf(helper).ChangeAiPara(
        NPCAiPara{.attackInitiative = 1, .comboProbArray = {}, .canUseSkillCount = 0, .attackKnockDown = true});
    // Counts the frames in which an attack begins, not those in which it lasts; blows that follow
    // without a pause would count as one.
    const auto blows = [&] {
        int count = 0;
        bool was = false;
        for (int i = 0; i < 60 * 60; ++i) {
            frame();
            prey.object().setPosition({0, 0, 0}); // hits must not move it
            const bool is = helper.LatestActionEnum() == ActionEnum::MELEE_ATTACK;
            count += is && !was;
            was = is;
        }
        return count;
    };
    // Measured first, while own has no target yet, as the rate to compare with.
    const int alone = blows();
    own.setTarget(&prey);
    // Together with setTarget above, this gives the second entry for the same attacker.
    prey.TargetByList().push_back(static_cast<IAttacker*>(&own));
    own.object().get<UnitPlayer>()->onAttackButtonPressed(true);
    const int together = blows();
    // A fifth less is tolerated: if the helper struck 50 times alone, it needs at least 41 now.
    EXPECT_GT(together, alone * 4 / 5);
}

// It heals wounded allies, and its other skills for allies reach them, too.
TEST_F(Wits, AHelperMendsWhoeverNeedsIt)
{
    // The prey's huge health keeps a fight going beside the wounded ally, so healing has to be
    // chosen over attacking.
    Unit &prey = still(enemy(2001, {0, 0, 3}, {.hpMax = 100000000})), &friendly = still(player(1003, {4, 0, 0}, 80));
    Unit& helper = recruits().player(1010, {0, 0, 0}, 80, "battle/units/Guest");
    mindOf(helper).ChangeAiPara(NPCAiPara{.skillAttackProb = 1, .noDelayAttack = true, .attackKnockDown = true});
    // Sets the ally to a percentage of its health and waits for a gain of more than 50000
    // hundredths, that is 500 points. The wide type keeps the product from overflowing.
    const auto isMended = [&](int percent) {
        const int64_t before = int64_t(friendly.attrib().CurAttrib().hpMax) * percent;
        friendly.attrib().setCurHpDec(before);
        return waitFor(
            [&] {
                // Refilled at each check, so that a missing heal can't be due to a lack of special
                // points.
                helper.attrib().setCurSp(UnitAttribCPN::SP_MAX);
                prey.object().setPosition({0, 0, 3});
                return friendly.attrib().CurHpDec() > before + 50000;
            },
            60);
    };
    // At 90 percent the ally isn't wounded enough to be healed; at 40 it is.
    EXPECT_FALSE(isMended(90));
    EXPECT_TRUE(isMended(40));
}
