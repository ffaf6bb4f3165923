/*
 * Checks one game's side of a shared battle against messages that the test makes up. The
 * `RoomUnits` tests send actions, turns and deaths for a guest or an enemy, step the field, and
 * look at where the machine stands, what it does and what the game tells the others. The
 * `RoomBattle` tests open a whole battle to check helpers, shares of damage and the ids of enemies
 * under a new host. Frame numbers in the messages are the sender's and need not match the steps
 * taken here; what counts is which is newer.
 */
#include "room_battle.h"
#include "room_field.h"

#include "engine/object/layers.h"
#include "engine/physics/colliders.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/net/commands/event_battle_commands.h"
#include "texts/UILabelText.h"

DESCRIBE(BattleStandIn) {}

class RoomUnits : public RoomField {};

using enum ActionEnum;

// `Para1` is the machine that a message is about, so the actions of an enemy are not mistaken for
// those of a player.
static int count(const std::vector<NLMessagePack>& told, NLHandlerType type, int unitId)
{
    return int(std::ranges::count_if(
        told, [&](const NLMessagePack& pack) { return pack.MsgType == type && pack.Para1 == unitId; }));
}

// ---- other players' machines

TEST_F(RoomUnits, AMachineFollowsItsPlayerWithoutAJump)
{
    NLUnit& unit = guest({10, 0, 0});
    steps(30);
    // A radius of 10 times 0.01 radians makes 0.1 units a frame. The limit of 0.2 for one step,
    // below, thus allows twice the player's pace and no more.
    const auto wayOf = [](int frame) { // a bend at five units a second
        const float angle = float(frame) * 0.01f;
        return Vector3(10 * std::cos(angle), 0, 10 * std::sin(angle));
    };
    Vector3 last = unit.object().position();
    float longest = 0, worst = 0;
    for (int frame = 0; frame < 500; ++frame) {
        // From one message to the next the player gets 1.1 units on. A machine that just jumped to
        // each told place would break the limit of 0.2.
        if (frame % 11 == 0) act(OTHER, WALK, wayOf(frame), frame);
        steps();
        const Vector3 now = unit.object().position();
        longest = std::max(longest, glm::distance(now, last));
        last = now;
        // Being late is allowed, leaving the way is not: the place is compared with the last 21
        // points of the way, which cover 2 units, and the nearest one counts. In the first frames
        // the index is held at 0.
        float nearest = 100; // to where its player was a moment ago
        for (int ago = 0; ago <= 20; ++ago)
            nearest = std::min(nearest, glm::distance(now, wayOf(std::max(0, frame - ago))));
        worst = std::max(worst, nearest);
    }
    EXPECT_LT(longest, 0.2f);
    EXPECT_LT(worst, 0.5f);
    // Once its player stands, the machine may no longer lag: 20 steps later it must be at the told
    // place itself.
    act(OTHER, IDLE, wayOf(500), 500);
    steps(20);
    EXPECT_LT(glm::distance(unit.object().position(), wayOf(500)), 0.05f);
    EXPECT_EQ(unit.LatestActionEnum(), IDLE);
}

TEST_F(RoomUnits, AMachineRepeatsWhatItsPlayerDoes)
{
    NLUnit& unit = guest({10, 0, 0});
    steps(30);
    const Vector3 there{10, 0, 1};
    // `repeated` is what the machine must show; IDLE there means that the action is to be refused.
    struct Case {
        ActionEnum action;
        int para;
        ActionEnum repeated;
    };
    int frame = 100;
    for (const Case& one : {Case{MELEE_ATTACK, 1, MELEE_ATTACK},
                            {SKILL_ATTACK, 0, SKILL_ATTACK},
                            {DASH_STEP, 0, DASH_STEP},
                            {MELEE_ATTACK, 99, IDLE},
                            {SKILL_ATTACK, -1, IDLE},
                            {ActionEnum(77), 0, IDLE}}) {
        // The frame grows before it is used, so the cases are told at 300, 500 and so on up to
        // 1300. Each is newer than the last, although only 150 steps lie between them.
        act(OTHER, one.action, there, frame += 200, 1000, one.para);
        // A refused action has nothing to wait for, so it counts as seen from the start. Its real
        // test is in the loop, where an attack in any of the 150 steps fails.
        bool isSeen = one.repeated == IDLE;
        for (int i = 0; i < 150; ++i) {
            steps();
            const ActionEnum seen = unit.LatestActionEnum();
            EXPECT_TRUE(seen == one.repeated || seen == IDLE || seen == WALK || seen == RUN || seen == LANDING)
                << int(one.action) << " looks like " << int(seen);
            isSeen = isSeen || seen == one.repeated;
        }
        EXPECT_TRUE(isSeen) << int(one.action) << " " << one.para;
    }
}

TEST_F(RoomUnits, AMachineTurnsWithItsPlayerWhileItShoots)
{
    NLUnit& unit = guest({10, 0, 0});
    steps(30);
    for (int frame = 100; frame < 200; ++frame) {
        // Told at frames 100, 111 and so on up to 199, with the frame as the angle, so that
        // neighbours are 11 degrees apart.
        if (frame % 11 == 1) turn(OTHER, rotationFromAngles(0, float(frame), 0), frame);
        const Quaternion before = unit.object().rotation();
        steps();
        EXPECT_LT(angleBetween(before, unit.object().rotation()), 20) << frame; // at the very first it has to catch up
    }
    // The last angle told is 199, but 168 to 192 is asked for: the machine shows where its player
    // looked some frames ago, not the newest message.
    EXPECT_NEAR(anglesOf(unit.object().rotation()).y, 180, 12);
}

TEST_F(RoomUnits, AGiantThatAnotherPlayerMovesHitsWhoeverStandsBelowItsGun)
{
    SceneObject& ledge = SceneObject::make("Ledge");
    ledge.setLayer(layerOf("Ground"));
    // The centre at 0.25 plus half the height of 2 puts the top at 1.25, where the giant stands.
    // Its front edge is at -8 + 5 = -3, so the player at the origin is on the ground before it and
    // lower than the giant.
    ledge.setLocalPosition({0, 0.25f, -8});
    ledge.add<BoxCollider>().setSize({12, 2, 10});
    int hits = 0;
    own().beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    for (const int kind : {2103, 2107, 2110}) {
        const Vector3 place{0, 1.25f, -5.5f};
        // The kind serves as the id too. The giant is not owned here, so its blow must come from
        // the message below.
        NLUnit& giant = standEnemy(kind, false, place, kind);
        hits = 0;
        steps(30);
        act(kind, MELEE_ATTACK, place, 50); // at 0 degrees, where the player stands
        steps(200);
        EXPECT_GT(hits, 0) << kind;
        // Makes room for the next giant, which stands in the same place.
        giant.object().destroy();
        steps();
    }
}

// Deaths and actions use different channels, so either may arrive first.
TEST_F(RoomUnits, DeathAndRevivalEndAlikeInWhateverOrderTheyCome)
{
    enum Message { WALKS, DIES, WALKS_AGAIN };
    struct Case {
        std::vector<Message> order;
        bool isAlive;
    };
    // The frames decide, not the arrival: the walk is of frame 100, the death of 110, the second
    // walk of 200. So a walk that comes after the death but is older revives nobody, and a death
    // that comes after the second walk is out of date.
    const Case cases[] = {
        {{WALKS, DIES}, false},
        {{DIES, WALKS}, false},
        {{WALKS, DIES, WALKS_AGAIN}, true},
        {{DIES, WALKS, WALKS_AGAIN}, true},
        {{WALKS, WALKS_AGAIN, DIES}, true},
        {{DIES, WALKS_AGAIN, WALKS}, true},
    };
    // With 0 no step is taken between the messages, so the game finds them together; with 40 it
    // has dealt with each before the next is sent.
    for (const int pause : {0, 40}) // together, or one by one
        for (const Case& one : cases) {
            NLUnit& unit = guest({10, 0, 0});
            steps(30);
            std::string told;
            for (const Message message : one.order) {
                // The enumerator picks its letter, so a failure names its case: DIES, then WALKS
                // with a pause of 40 reads "DW40".
                told += "WDA"[message];
                if (message == WALKS) act(OTHER, WALK, {10, 0, 1}, 100, 500);
                if (message == DIES) tell(NLMessagePack(PLAYER_STATUS_SYNC_DEAD, OTHER), 110);
                if (message == WALKS_AGAIN) act(OTHER, WALK, {10, 0, 2}, 200, 700);
                steps(pause);
            }
            steps(60);
            EXPECT_EQ(unit.attrib().IsDead(), !one.isAlive) << told << pause;
            // The walks tell 500 and 700, so 500 is the least that a living machine can have,
            // whichever was taken last.
            EXPECT_GE(unit.attrib().CurHp(), one.isAlive ? 500 : 0) << told << pause;
            unit.object().destroy();
            // The next case uses the same id again and must not find this machine in the list.
            remote.clear();
            steps();
        }
}

// ---- the own machine

TEST_F(RoomUnits, TheOthersHearOfEachDeedOnceAndOfAWalkNowAndThen)
{
    steps(30);
    auto* hands = own().get<UnitPlayer>();
    hands->onJoyStickValueChanged({0, 1});
    const std::vector<NLMessagePack> walk = steps(110);
    // About one message in 11 steps makes 10 in 110, give or take one.
    EXPECT_GE(count(walk, UNIT_STATUS_SYNC_ACTION, OWN), 9);
    EXPECT_LE(count(walk, UNIT_STATUS_SYNC_ACTION, OWN), 11);
    hands->onJoyStickValueChanged({0, 0});
    const std::vector<NLMessagePack> stop = steps(10);
    // Stopping is a deed and told at once, not when the next message of the walk would be due.
    ASSERT_EQ(count(stop, UNIT_STATUS_SYNC_ACTION, OWN), 1);
    const auto* snapShot = stop[0].nested<NLPendingActionSnapShot>();
    EXPECT_EQ(ActionEnum(snapShot->actionEnum), IDLE);
    EXPECT_LT(glm::distance(snapShot->snapShotPosition(), own().object().position()), 0.2f);
    EXPECT_EQ(snapShot->curHp, own().attrib().CurHp());
}

// ---- enemies change hands

TEST_F(RoomUnits, AnEnemyGoesToThePlayerWhomItFights)
{
    // The enemy stands 4 from the guest and more than 10 from the own machine, so the guest is the
    // one it fights.
    NLUnit& other = guest({10, 0, 0});
    NLUnit& unit = standEnemy(100, true, {10, 0, 4});
    NLUnitAI& mind = *unit.get<NLUnitAI>();
    steps(30);
    EXPECT_FALSE(mind.ChangeNetworkOwner(&own())) << "It is here already";
    mind.SetHostAITarget(&other, true);
    const std::vector<NLMessagePack> told = steps(110);
    ASSERT_EQ(count(told, ENEMY_STATUS_TARGET_CHANGE, 100), 1);
    EXPECT_TRUE(unit.IsNetworkOwner()) << "Until somebody answers";
    // `Para2` names the player who is to take the enemy over.
    EXPECT_EQ(std::ranges::find(told, ENEMY_STATUS_TARGET_CHANGE, &NLMessagePack::MsgType)->Para2, OTHER);

    // An action of the enemy that comes from outside is the answer: somebody else moves it now.
    // From here on this game gives it up and tells no more actions of it.
    act(100, MELEE_ATTACK, {10, 0, 3}, 200);
    steps(40);
    EXPECT_FALSE(unit.IsNetworkOwner());
    EXPECT_EQ(count(steps(100), UNIT_STATUS_SYNC_ACTION, 100), 0);

    tell(NLMessagePack(ENEMY_STATUS_TARGET_CHANGE, 100, OTHER), 400);
    steps(40);
    EXPECT_FALSE(unit.IsNetworkOwner()) << "Somebody else was meant";
    // With the guest far away, the own machine is the one left to fight when the enemy comes back.
    other.object().setPosition({60, 0, 0});
    // The same offer the other way round. This game has to answer with an action of the enemy,
    // just as the test did above.
    tell(NLMessagePack(ENEMY_STATUS_TARGET_CHANGE, 100, OWN), 500);
    EXPECT_GE(count(steps(60), UNIT_STATUS_SYNC_ACTION, 100), 1) << "Who asked waits for a word";
    EXPECT_TRUE(unit.IsNetworkOwner());
    EXPECT_EQ(mind.getTarget(), &own());
}

TEST_F(RoomUnits, AnEnemyStaysWhenNobodyAnswers)
{
    NLUnit& other = guest({10, 0, 0});
    NLUnit& unit = standEnemy(100, true, {10, 0, 12});
    NLUnitAI& mind = *unit.get<NLUnitAI>();
    steps(30);
    mind.SetHostAITarget(&other, true);
    // The offer is made once and not repeated while no answer comes.
    EXPECT_EQ(count(steps(110), ENEMY_STATUS_TARGET_CHANGE, 100), 1);
    // Between the offer and its end the enemy must hardly move, because the other game might
    // already be moving it.
    const Vector3 waiting = unit.object().position();
    steps(100);
    EXPECT_LT(glm::distance(unit.object().position(), waiting), 0.5f) << "Nobody moves it";
    // The guest is out of reach by the time the offer has lapsed, so the enemy turns to the own
    // machine and stays in this game.
    other.object().setPosition({60, 0, 0});
    steps(60);
    EXPECT_TRUE(unit.IsNetworkOwner());
    EXPECT_EQ(mind.getTarget(), &own());
    EXPECT_FALSE(mind.ChangeNetworkOwner(&other)) << "Not again at once";
}

TEST_F(RoomUnits, AnEnemyIsNoStrongerInOtherHands)
{
    NLUnit& unit = standEnemy(100, false, {0, 0, 12});
    steps(30);
    // For an enemy that is not owned the health in the action is taken over, here 300 of at most
    // 2000.
    act(100, IDLE, {0, 0, 12}, 50, 300);
    steps(30);
    EXPECT_EQ(unit.attrib().CurHp(), 300);
    // Far more than it has left, and yet it lives on with a rest. Its death comes with the message
    // below.
    unit.attrib().sufferDamage(nullptr, 5000);
    EXPECT_EQ(unit.attrib().CurHp(), 30) << "Only its owner lets it die";
    tell(NLMessagePack(ENEMY_STATUS_SYNC_DEAD, 100), 100);
    steps(30);
    EXPECT_TRUE(unit.attrib().IsDead());
}

// ---- hostile peers

TEST_F(RoomUnits, NonsenseMovesNobody)
{
    NLUnit& unit = guest({10, 0, 0});
    steps(30);
    const Placement before = unit.object().world();
    // The packs go straight to the mind, past the line and the handler, so its own checks are what
    // is tested: no payload, a default rotation, an angle that is no number, and a frame at the
    // end of the range of int.
    NLUnitAI& mind = *unit.get<NLUnitAI>();
    const auto broken = std::make_shared<NLPendingActionSnapShot>();
    broken->actionEnum = int(MELEE_ATTACK);
    broken->actionAngleY = std::numeric_limits<float>::quiet_NaN();
    NLMessagePack late(UNIT_STATUS_SYNC_ACTION, OTHER, 0, std::make_shared<NLPendingActionSnapShot>());
    late.FrameIndex = std::numeric_limits<int>::max();
    for (const NLMessagePack& pack :
         {NLMessagePack(UNIT_STATUS_SYNC_ACTION, OTHER), NLMessagePack(UNIT_STATUS_SYNC_ROTATION, OTHER),
          NLMessagePack(UNIT_STATUS_SYNC_ROTATION, OTHER, 0, std::make_shared<NLQuaternion>()),
          NLMessagePack(UNIT_STATUS_SYNC_ACTION, OTHER, 0, broken), late})
        mind.ReceiveMessagePack(pack);
    steps(60);
    // Compared exactly, so that even the smallest drift counts as obeying one of these messages.
    EXPECT_EQ(unit.object().position(), before.position);
    EXPECT_EQ(unit.object().rotation(), before.rotation);
    EXPECT_FALSE(unit.attrib().IsDead());
}

// ---- who takes part

TEST_F(RoomBattle, HelpersStandAtTheirPostsAndTheHostMovesThemAndTheFightEndsWithThem)
{
    for (const Role role : {HOST, GUEST}) {
        enterRoom(role);
        // `prepare` would not do here: the helpers and their posts must be in the programme after
        // it is opened but before loading ends, because by then the machines stand.
        open(PROTECT);
        EnemySpawnProgramme& programme = *stage->spawnProgrammeRef.resRef;
        programme.helperInfoArray.assign(3, programme.spawnNPCInfoTable[0]);
        for (const float x : {-6.0f, 6.0f}) {
            SceneObject& post = SceneObject::make("Post", &programme.object());
            post.setLocalPosition({x, 0, 5});
            post.setRotation(rotationFromAngles(0, 90, 0));
            programme.helperSpawnPosArray.push_back(&post);
        }
        ASSERT_TRUE(hears(SYS_PLAYER_ROOM_LOADED));
        ASSERT_EQ(battle().m_NetHelperMap.size(), 3u);
        // Three helpers take two posts in turn, beginning with the second: 51 and 53 stand at 6,
        // 52 at -6.
        for (const auto& [id, x] : {std::pair{51, 6.0f}, {52, -6.0f}, {53, 6.0f}}) {
            const NLUnit& helper = *battle().m_NetHelperMap.at(id)->m_NetworkUnit;
            EXPECT_NEAR(helper.object().position().x, x, 2) << id; // two share a post
            EXPECT_EQ(helper.IsNetworkOwner(), role == HOST);
            EXPECT_TRUE(helper.HostControlOnly());
        }
        tell(NLMessagePack(SYS_GAME_START));
        ASSERT_TRUE(reaches(BattleState::RUNNING));
        // The host finds out by himself that the fight is over, and one dead helper of three is
        // enough. A guest is told both the death and the end.
        if (role == HOST) {
            kill(*battle().m_NetHelperMap.at(51)->m_NetworkUnit);
        } else {
            tell(NLMessagePack(ENEMY_STATUS_SYNC_DEAD, 51));
            tell(NLMessagePack(SYS_GAME_END));
        }
        // This state is reached although the fight is lost; `WhyOver` tells the reason.
        ASSERT_TRUE(reaches(BattleState::WINNING));
        EXPECT_EQ(say(battle().WhyOver()), say(UILabelText::CHARGE_LOST)) << role;
        openScene("Tarvex_LoginScene");
        // Otherwise `hears` would find the loading message of the first role at once, and the
        // second would not wait for its own.
        m_Heard.clear();
    }
}

TEST_F(RoomBattle, EveryBlowCountsForWhoeverDealtIt)
{
    begin(HOST);
    ASSERT_TRUE(waitFor([] { return battle().m_NetEnemyMap.size() == 2; }));
    NLUnit& enemy = *battle().m_NetEnemyMap.at(100)->m_NetworkUnit;
    NLUnit& other = *battle().m_NetUnitMap.at(OTHER)->m_NetworkUnit;
    SkillEvent blade, special, shot;
    blade.paraDamageType = DamageType::PHY_MELEE;
    special.paraDamageType = DamageType::SP_MELEE;
    shot.paraDamageType = DamageType::NONE;
    struct Blow {
        NLUnit& attacker;
        int damage;
        const SkillEvent* event;
        int own, others; // dealt by now
    };
    // A blow gives one point for each full 87 of damage, and the rest is dropped: 86 gives 0, 174
    // gives 2, 870 gives 10, 100 gives 1. Rests do not add up, for the player's five blows make
    // 1317 together, which would be 15 points and not 14. A blow by the enemy itself counts for
    // nobody.
    for (const Blow& blow : {Blow{*battle().OwnUnit(), 86, &blade, 0, 0},
                             {*battle().OwnUnit(), 174, &blade, 2, 0},
                             {*battle().OwnUnit(), 870, &shot, 12, 0},
                             {*battle().OwnUnit(), 87, nullptr, 13, 0}, // the trap of a player
                             {*battle().OwnUnit(), 100, &special, 14, 0},
                             {enemy, 8700, &blade, 14, 0},
                             {other, 1218, &blade, 14, 14}}) {
        AttackDamageEventArgs args{
            .attacker = &blow.attacker, .skillEvent = blow.event, .damageResult = damageOf(blow.damage)};
        battle().OnMobBeingHit(&enemy, &args);
        // The whole map is compared, so both players must be in it from the start, even with 0
        // points.
        EXPECT_EQ(battle().m_NetUnitDamageMap, (std::map<int, int>{{OWN, blow.own}, {OTHER, blow.others}}))
            << blow.damage;
    }
    EXPECT_EQ(battle().GetDamageRankByIndex(OWN), 1) << "Of equal ones the first in the room";
    EXPECT_EQ(battle().GetDamageRankByIndex(OTHER), 2);
    EXPECT_EQ(battle().GetDamageRankByIndex(3), 0) << "Nobody is there";
    FinishCoopFightData report;
    battle().writeBattleResultEvent.add(
        [&](IHttpCommandBase& cmd) { report = dynamic_cast<CmdFinishCoopFight&>(cmd).Data(); });
    // Ends the fight by its time limit, with the enemies still there. The handler above has to be
    // added before that, or it would miss the report.
    battle().setBattleDuration(float(battle().battleLimitDuration));
    ASSERT_TRUE(reaches(BattleState::WINNING));
    // The report keeps the greatest single blow of the own player for each kind: 174 with the
    // blade and 100 with the special one. The 870 has no damage type and enters neither, and the
    // 1218 was the other player's.
    EXPECT_EQ(report.MaxBossDamage, 174);
    EXPECT_EQ(report.MaxBossSkillDamage, 100);
}

// Otherwise late messages about the old host's enemies would hit those of the new one.
TEST_F(RoomBattle, ANewHostCountsHisEnemiesOn)
{
    begin(GUEST);
    EXPECT_FALSE(battle().CreateEnemyUnit(stage->spawnProgrammeRef.resRef->spawnNPCInfoTable[0], {0, 0, 20}))
        << "Only the host brings enemies";
    bringEnemy(130);
    // It must leave no trace: the map ends with two enemies, and the next id follows 130, not 140.
    bringEnemy(140, 65535); // an unknown enemy
    ASSERT_TRUE(waitFor([] { return battle().m_NetEnemyMap.contains(130); }));
    EXPECT_FALSE(battle().m_NetEnemyMap.at(130)->m_NetworkUnit->IsNetworkOwner());
    tell(NLMessagePack(PLAYER_BATTLE_HOST_TRANSFER, 0, OWN));
    ASSERT_TRUE(waitFor([] { return battle().IsHost(); }));
    battle().CreateEnemyUnit(stage->spawnProgrammeRef.resRef->spawnNPCInfoTable[0], {0, 0, 20});
    // The new host goes on from the highest id he has heard of: 130 + 1.
    EXPECT_TRUE(battle().m_NetEnemyMap.contains(131));
    EXPECT_EQ(battle().m_NetEnemyMap.size(), 2u);
}
