/*
 * Plays hand-written skill events on a small battlefield and checks who is hurt, healed, aimed at
 * or left alone. The Skills fixture keeps one caster, one skill and one event table; a test fills
 * info.events, calls play() or launches a ball with fire(), lets engine.run() pass the time and
 * then reads lost hit points or counted hits. Further tests compare a GroundMark with the blow it
 * announces, or call the search area and the scheduler directly. The last ones let a UnitAI act
 * frame by frame. The shot cache and the handler for the controlled unit are static, so tests that
 * set them put them back at the end.
 */
#include "battlefield.h"

#include "engine/math/random.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/render/ground_mark.h"
#include "engine/render/ribbon_trail.h"
#include "engine/scene/content.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/projectiles/bomb.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/projectiles/rotate_towards.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/skills/attack_range.h"
#include "game/battle/units/skills/skill_playback.h"
#include "game/battle/units/unit_team.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"

#include <map>
#include <set>

// Skills that the tests write themselves, event by event, and their effects on others.
class Skills : public Battlefield {
protected:
    Unit& caster = player(1003, {0, 0, 0});
    SkillInfo& skill = SceneObject::make("Skill").add<SkillInfo>();
    // Sits on the same object as the skill, so skill has to be declared above it: members are
    // initialised in the order of their declaration.
    SkillEventInfo& info = skill.object().add<SkillEventInfo>();

    Skills()
    {
        // The tests play the skill at level 1, so the array gets one entry.
        skill.levelInfoArray.resize(1);
        skill.eventInfoRef.resRef = &info;
        caster.unitControllerComponent->setEnabled(false);
    }
    // An enemy that can take many blows without dying. Its 100000 hit points must stay equal to
    // the constant in lost().
    Unit& target(const Vector3& place)
    {
        Unit& unit = enemy(2001, place, {.hpMax = 100000});
        unit.unitControllerComponent->setEnabled(false);
        return unit;
    }
    // Works just for units from target(): one with 99940 points left has lost 60. For a unit with
    // another maximum the result means nothing.
    static int lost(Unit& unit) { return 100000 - unit.attrib().CurHp(); }
    // Carries out the events during the call; the tests read hit points and flags right after it,
    // without a frame in between.
    void play() { caster.executeSkillEvent(&skill, 1, &info, false, 0, 1); }
    // An event that affects everybody within four metres.
    static SkillEvent around(SkillEventEnum kind, int para1 = 0, int para2 = 0, int para3 = 0)
    {
        // Of paraEulerAngles, z is the reach and y the angle to either side of straight ahead, so
        // 180 takes in those behind the caster too.
        return {.skillEventType = kind,
                .para1 = para1,
                .para2 = para2,
                .para3 = para3,
                .paraEulerAngles = {89, 180, 4},
                .paraDamageType = DamageType::PHY_MELEE};
    }
    // A ball that flies ahead for a second.
    const Bullet& shot(bool penetrates, int cacheSize)
    {
        SceneObject& made = SceneObject::makeTemplate("Shot");
        Body& body = made.add<Body>();
        // The ball starts at a height of 1.5 metres and has to keep it. Under ordinary gravity it
        // would be on the ground after about 0.55 seconds, some 17 metres on, short of the
        // farthest target.
        body.setUseGravity(false);
        auto& ball = made.add<SphereCollider>();
        ball.setRadius(0.3f);
        // A solid ball is stopped by the first body, while a trigger passes through bodies and
        // just reports them. It follows the same flag as penetrateUnit, so that physics and the
        // bullet's own rule agree.
        ball.setTrigger(penetrates);
        Bullet& bullet = made.add<Bullet>();
        bullet.initLocalVelocity = {0, 0, 30};
        bullet.penetrateUnit = penetrates;
        bullet.cacheSize = cacheSize;
        return bullet;
    }
    // Launches a ball from one metre ahead of the origin, where the caster stands. With the cache
    // enabled it may be one that has flown before, so layer and init() are set at each launch and
    // not once for the prefab.
    Bullet& fire(const Bullet& prefab, const SkillEvent& event)
    {
        Bullet& flying = Bullet::InstantiateFromCache(prefab, {0, 1.5f, 1}, NO_ROTATION);
        flying.object().setLayer(Bullet::BulletsLayerId());
        flying.init(&caster, &skill, 1, &event, caster.attrib().calcBattleAttrib(DamageType::PHY_MELEE), {});
        return flying;
    }
};

TEST_F(Skills, OneEventReachesWhomItSays)
{
    // Ahead and behind at three metres are both within the reach of four, and 20 metres is beyond
    // it.
    Unit &near = target({0, 0, 3}), &behind = target({0, 0, -3}), &far = target({0, 0, 20});
    engine.run(0.5);
    info.events = {around(SkillEventEnum::DAMAGE_MULTIPLE)};
    play();
    EXPECT_GT(lost(near), 0);
    EXPECT_GT(lost(behind), 0);
    EXPECT_EQ(lost(far), 0);

    // The first event has already hurt this unit, so the second is measured against what it had
    // lost by then.
    const int before = lost(behind);
    // With paraPos and no angles the area is a box ahead of the caster, so the unit at z = -3
    // drops out although it is just as near as the one in front.
    info.events = {{.skillEventType = SkillEventEnum::DAMAGE_MULTIPLE,
                    .paraPos = {1, 2, 6},
                    .paraDamageType = DamageType::PHY_MELEE}};
    play();
    EXPECT_EQ(lost(behind), before) << "A box lies ahead";

    // The value counts hundredths of a point, so this leaves the caster a single one. Healing by
    // 50 percent then gives half the maximum plus one, which the tolerance of 2 allows for.
    caster.attrib().setCurHpDec(100);
    skill.targetMask = SkillTargetEnum::SELF;
    info.events = {around(SkillEventEnum::HEAL_SINGLE, 0, 50)};
    play();
    EXPECT_NEAR(caster.attrib().CurHp(), caster.attrib().CurAttrib().hpMax / 2, 2);
}

// In the order of the file, not of time.
TEST_F(Skills, ItsRangeIsThatOfItsFirstBlow)
{
    // Left without a value, as calcAttackRange() hands back its answer through it; it is read
    // after the second call.
    bool isShot;
    float delay = 0;
    info.events = {around(SkillEventEnum::BUFF_MULTIPLE)};
    info.events[0].eventTime = 0.3f;
    // A buff is no blow: the range stays 0, and the delay doesn't take over its 0.3 seconds
    // either.
    EXPECT_EQ(calcAttackRange(info, isShot, delay), 0);
    EXPECT_EQ(delay, 0);
    info.events.push_back(around(SkillEventEnum::DAMAGE_MULTIPLE));
    info.events[1].eventTime = 0.4f;
    info.events.push_back({.eventTime = 0.2f, .skillEventType = SkillEventEnum::FIRE_BULLET});
    // The bullet at 0.2 seconds comes earlier but stands behind the blow in the array. So the blow
    // decides: its reach of 4, its time of 0.4, and no shot.
    EXPECT_EQ(calcAttackRange(info, isShot, delay), 4);
    EXPECT_EQ(delay, 0.4f);
    EXPECT_FALSE(isShot);
}

TEST_F(Skills, WhatIsSwitchedOnEndsAfterItsTime)
{
    engine.run(0.5);
    // para3 is in milliseconds: the state ends after 0.5 seconds, between the looks at 0.4 and at
    // 0.6.
    info.events = {{.skillEventType = SkillEventEnum::UNTARGETABLE_ON, .para3 = 500}};
    play();
    EXPECT_FALSE(caster.Targetable());
    engine.run(0.4);
    EXPECT_FALSE(caster.Targetable());
    engine.run(0.2);
    EXPECT_TRUE(caster.Targetable());
}

TEST_F(Skills, WhoIsRaisedHasLainThereForAWhile)
{
    Unit& friendly = player(1003, {0, 0, 3});
    Unit& foe = target({2, 0, 3});
    // A million is more than the foe's 100000 points, so one blow is enough; nullptr means that
    // nobody in particular struck it.
    for (Unit* unit : {&friendly, &foe}) unit->attrib().sufferDamage(nullptr, 1'000'000);
    engine.run(2);
    skill.targetMask = SkillTargetEnum::FRIEND;
    info.events = {around(SkillEventEnum::HEAL_MULTIPLE, 0, 50, 1)};
    play();
    EXPECT_TRUE(friendly.attrib().IsDead()) << "This skill is for the living";
    // Lets the search find the dead as well, but the mask still applies. The foe lies about 3.6
    // metres away, within reach, and stays dead because it is no friend.
    skill.targetDead = true;
    play();
    EXPECT_FALSE(friendly.attrib().IsDead());
    // Being alive again isn't enough: others must be able to aim at it too.
    EXPECT_TRUE(friendly.Targetable());
    EXPECT_TRUE(foe.attrib().IsDead());
}

// Which targets (allies, enemies, itself) each unit is for a unit of side 1.
TEST_F(Skills, EverybodyIsSomethingToEverybody)
{
    Unit &mate = player(1003, {3, 0, 0}), &fellow = player(1003, {6, 0, 0}), &ally = target({9, 0, 0}),
         &foe = target({12, 0, 0});
    // Made as an enemy and then moved to the side of friendly helpers, which makes it an ally but
    // not a friend.
    ally.sideId = Unit::FRIENDLY_NPC_SIDEID;
    // Caster and mate share one team object. The fellow is on the same side without it, which is
    // what tells FRIEND_EXCLUSIVE from TEAMMATE_EXCLUSIVE.
    caster.team = mate.team = std::make_shared<UnitTeam>();
    using enum SkillTargetEnum;
    // The kinds widen step by step, and an EXCLUSIVE one holds just what its step adds:
    // FRIEND_EXCLUSIVE is the fellow alone, FRIEND is caster, mate and fellow together.
    const struct {
        SkillTargetEnum kind;
        std::vector<Unit*> meant;
    } kinds[] = {{NONE, {}},
                 {SELF, {&caster}},
                 {TEAMMATE_EXCLUSIVE, {&mate}},
                 {TEAM, {&caster, &mate}},
                 {FRIEND_EXCLUSIVE, {&fellow}},
                 {FRIEND, {&caster, &mate, &fellow}},
                 {ALLY_EXCLUSIVE, {&ally}},
                 {ALLY, {&caster, &mate, &fellow, &ally}},
                 {NEUTRAL, {}},
                 {HOSTILE, {&foe}},
                 {EXCEPT_SELF, {&mate, &fellow, &ally, &foe}},
                 {ALL, {&caster, &mate, &fellow, &ally, &foe}}};
    // Checks all 60 pairs of 12 kinds and 5 units, so a unit that is wrongly included fails as
    // much as one that is left out.
    for (const auto& [kind, meant] : kinds)
        for (Unit* unit : {&caster, &mate, &fellow, &ally, &foe})
            EXPECT_EQ(unit->isTargetType(&caster, caster.sideId, kind), std::ranges::find(meant, unit) != meant.end())
                << nameOf(kind) << " at " << unit->object().position().x;
    // The mate does have a team here, but without an asking unit there is none to compare it with.
    EXPECT_FALSE(mate.isTargetType(nullptr, Unit::PLAYER_SIDEID, TEAM)) << "A turret has no team";
}

// A machine that falls while it isn't on the field still leaves its effects there.
TEST_F(Skills, BesideTheActionsASkillPlaysByItself)
{
    Unit& near = target({0, 0, 3});
    engine.run(0.5);
    SkillEvent later = around(SkillEventEnum::DAMAGE_MULTIPLE);
    later.eventTime = 0.3f;
    info.events = {around(SkillEventEnum::DAMAGE_MULTIPLE), later};
    int hits = 0;
    // Counts blows instead of lost points, since two blows of unknown strength couldn't be told
    // from one.
    near.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    caster.PlaySkillEventSequence(skill, 1);
    // The event at time 0 happens inside the call, before a single frame has passed; the other
    // waits for its 0.3 seconds.
    EXPECT_EQ(hits, 1);
    engine.run(0.5);
    EXPECT_EQ(hits, 2);
    caster.object().setOn(false);
    caster.PlaySkillEventSequence(skill, 1);
    engine.run(0.5);
    // Just one more than before: with the caster switched off the immediate event still strikes,
    // but the one at 0.3 seconds no longer follows.
    EXPECT_EQ(hits, 3);
}

// Wrong numbers of designers only give a warning; the other events still happen.
TEST_F(Skills, NumbersThatLeadNowhereDoNothing)
{
    SceneObject& look = SceneObject::makeTemplate("Look");
    // Slot 3 is a good one and is filled first, so that the later events have something to spoil.
    // The numbers -1 and 8 name no slot, and the particle shot and the bomb come without a prefab.
    info.events = {{.skillEventType = SkillEventEnum::PARTICLE_EMIT_ON, .para1 = 3, .paraPrefab = &look},
                   {.skillEventType = SkillEventEnum::PARTICLE_EMIT_OFF, .para1 = -1},
                   {.skillEventType = SkillEventEnum::PARTICLE_EMIT_ON, .para1 = 8, .paraPrefab = &look},
                   {.skillEventType = SkillEventEnum::FIRE_PARTICLE},
                   {.skillEventType = SkillEventEnum::EMIT_BOMB},
                   {.skillEventType = SkillEventEnum::FIRE_BULLET, .para1 = 7, .paraPrefab = &shot(false, 0).object()}};
    // Counted after the templates and the events are made, so that the difference is what play()
    // itself adds to the world.
    const size_t before = World::current().roots().size();
    play();
    EXPECT_TRUE(caster.actionParticle(3)) << "No slot is not every slot";
    EXPECT_EQ(World::current().roots().size(), before + 1);
}

TEST_F(Skills, ShotsHitTheFirstOrGoThrough)
{
    Unit &first = target({0, 0, 6}), &second = target({0, 0, 12});
    engine.run(0.5);
    const SkillEvent blow = {.skillEventType = SkillEventEnum::DAMAGE_SINGLE, .paraDamageType = DamageType::PHY_MELEE};
    fire(shot(false, 0), blow);
    // The ball needs about 0.4 seconds for the 11 metres to the second target and lives for one,
    // so its flight is over before the results are read.
    engine.run(1.2);
    const int hurt = lost(first);
    EXPECT_GT(hurt, 0);
    EXPECT_EQ(lost(second), 0);
    // The second ball meets a target that is already hurt, hence the comparison with the earlier
    // loss instead of 0.
    fire(shot(true, 0), blow);
    engine.run(1.2);
    EXPECT_GT(lost(first), hurt);
    EXPECT_GT(lost(second), 0);
}

// Also when the shot is fast and wide, and hits both at the same moment.
TEST_F(Skills, AShotThatGoesThroughLeavesNobodyOut)
{
    Unit &left = target({-1.1f, 0, 9}), &right = target({1.1f, 0, 9});
    engine.run(0.5);
    const Bullet& wave = shot(true, 0);
    // Changes the template itself, which has to happen before fire() copies it. With a radius of
    // 1.3 the ball reaches both units, which stand 1.1 metres to either side of its path.
    wave.object().get<SphereCollider>()->setRadius(1.3f);
    // The bullet was made as a changeable object and just handed out as const, so the cast is
    // legal. At this speed it covers about 1.7 metres in a frame of 1/60 second.
    const_cast<Bullet&>(wave).initLocalVelocity = {0, 0, 100};
    int hits = 0;
    for (Unit* unit : {&left, &right}) unit->beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    fire(wave, {.skillEventType = SkillEventEnum::DAMAGE_SINGLE, .paraDamageType = DamageType::PHY_MELEE});
    engine.run(1.2);
    EXPECT_GT(lost(left), 0);
    EXPECT_GT(lost(right), 0);
    // Two hits for two units: neither may be struck a second time while the ball passes through
    // it.
    EXPECT_EQ(hits, 2);
}

TEST_F(Skills, AThousandShotsComeFromTheSameFew)
{
    // A static switch that outlives the test, so it is turned off again below.
    Bullet::CacheEnable();
    const Bullet& prefab = shot(false, 8);
    const SkillEvent blow = {.skillEventType = SkillEventEnum::DAMAGE_SINGLE, .paraDamageType = DamageType::PHY_MELEE};
    std::set<const Bullet*> used;
    for (int i = 0; i < 1000; ++i) {
        Bullet& flying = fire(prefab, blow);
        used.insert(&flying);
        frame();
        // Gives the ball back before the next one is fired, so there is hardly more than one in
        // use at a time.
        flying.DestroyBeforeLifeEnd();
    }
    // The number of different objects counts here, not the shots: though eight may wait, a
    // thousand shots need two at most.
    EXPECT_LE(used.size(), 2u);
    Bullet::CacheDisable();
}

TEST_F(Skills, AShotFiredAgainIsAsNew)
{
    Unit &first = target({0, 0, 6}), &second = target({0, 0, 12});
    engine.run(0.5);
    Bullet::CacheEnable();
    const Bullet& prefab = shot(false, 8);
    // Trail and turner go onto the prefab before the first launch, so that the copies carry them.
    prefab.object().add<RibbonTrail>().time = 0.4f;
    prefab.object().add<RotateTowardsIAttacked>().maxSpeed = 30;
    const SkillEvent blow = {.skillEventType = SkillEventEnum::DAMAGE_SINGLE, .paraDamageType = DamageType::PHY_MELEE};

    Bullet& flying = fire(prefab, blow);
    auto& turner = *flying.get<RotateTowardsIAttacked>();
    const uint32_t flight = flying.flight();
    // From here on the ball is given marks of use: a slower turn, a target and a body that it
    // ignores. None of them may reach the next flight.
    turner.maxSpeed = 5;
    turner.SetTarget(&second);
    flying.get<SphereCollider>()->ignore(*first.characterController);
    EXPECT_EQ(second.RefererList().size(), 1u);
    flying.DestroyBeforeLifeEnd();
    // Ending it twice must not put it into the cache twice, or two later shots would share one
    // object.
    flying.DestroyBeforeLifeEnd();
    EXPECT_TRUE(second.RefererList().empty());
    // A flight number of 0 means that the ball isn't flying.
    EXPECT_EQ(flying.flight(), 0u);

    Bullet& again = fire(prefab, blow);
    // Asserts, because turner still refers to a part of this very ball, and the checks below make
    // sense just for a reused one.
    ASSERT_EQ(&again, &flying);
    EXPECT_NE(&fire(prefab, blow), &flying) << "It waited only once";
    // Each launch has a number of its own, so whoever remembered the earlier flight can tell that
    // the same object is now another shot.
    EXPECT_NE(again.flight(), flight);
    EXPECT_EQ(turner.maxSpeed, 30);
    engine.run(0.1);
    EXPECT_EQ(again.get<RibbonTrail>()->time, 0.4f);
    engine.run(1);
    EXPECT_GT(lost(first), 0) << "It passes through nobody any more";
    Bullet::CacheDisable();
}

// The skill of a ship ends before its shots do.
TEST_F(Skills, ShotsOutliveWhoeverFiredThem)
{
    Unit& prey = target({0, 0, 25});
    engine.run(0.5);
    const Bullet& prefab = shot(false, 0);
    prefab.object().add<RotateTowardsIAttacked>();
    // What the ball does when it hits stands apart from info.events, which launches it.
    info.bulletEvents = {{.skillEventType = SkillEventEnum::DAMAGE_SINGLE, .paraDamageType = DamageType::PHY_MELEE}};
    info.events = {
        {.skillEventType = SkillEventEnum::FIRE_BULLET, .paraPos = {0, 1.5f, 0}, .paraPrefab = &prefab.object()}};
    SceneObject& ship = SceneObject::make("Ship");
    ship.setLayer(layerOf("UnitsPlayer"));
    auto& playback = ship.add<ShipSkillPlayback>();
    playback.extendLifeTime = 0.2f;
    playback.Init(Unit::PLAYER_SIDEID, 30, skill, 1, {});
    // Turns false when the ship is destroyed, so its end can be tested without touching the dead
    // object.
    const Ref<SceneObject> living = &ship;
    engine.run(0.1);
    EXPECT_EQ(prey.TargetByList().size(), 1u) << "It aims at him";
    // By now 0.4 seconds have passed: the ship is gone, while the ball has flown about 12 of its
    // 25 metres and has hurt nobody yet.
    engine.run(0.3);
    EXPECT_FALSE(living);
    // The aim belonged to the ship and ends with it, although its ball is still on the way.
    EXPECT_TRUE(prey.TargetByList().empty());
    EXPECT_EQ(lost(prey), 0);
    engine.run(1);
    EXPECT_GT(lost(prey), 0);
}

TEST_F(Skills, WhatHomesInGoesWhereItsTargetGoes)
{
    Unit &first = target({0, 0, 20}), &second = target({0, 0, 30});
    auto& turner = SceneObject::make("Seeker").add<RotateTowardsIAttacked>();
    turner.object().setRotation(rotationFromAngles({0, 0, 80})); // as a muzzle may hold it
    turner.limitAngle = 40;
    turner.SetTarget(&first);
    // Whoever was after the first unit is handed over to the second, and both lists of referers
    // must show it.
    IAttackedStatic::notifyReplaceTarget(first, second);
    EXPECT_TRUE(first.RefererList().empty());
    EXPECT_EQ(second.RefererList().size(), 1u);
    second.object().setPosition({10, 0, 20});
    engine.run(1);
    const Vector3 ahead = turner.object().rotation() * FORWARD;
    // The target is 10 metres aside and 20 ahead, so the heading must come to x / z = 0.5, about
    // 27 degrees and within the limit of 40.
    EXPECT_NEAR(ahead.x / ahead.z, 0.5f, 0.05f);
    second.attrib().sufferDamage(nullptr, 1'000'000);
    // The dead unit moves to the other side; a seeker that still followed it would turn away from
    // the heading kept in ahead.
    second.object().setPosition({-10, 0, 20});
    engine.run(1);
    EXPECT_NEAR(length(turner.object().rotation() * FORWARD - ahead), 0, 0.01f) << "It lost him";
}

TEST_F(Skills, ABombWaitsAndHurtsEachOnce)
{
    Unit& near = target({0, 0, -3});
    near.object().add<SphereCollider>().setRadius(1); // a body of two pieces
    engine.run(0.5);
    int hits = 0;
    near.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    SceneObject& made = SceneObject::makeTemplate("Bomb");
    Bomb& bomb = made.add<Bomb>();
    bomb.bombEvent = around(SkillEventEnum::DAMAGE_MULTIPLE);
    // The target stands behind the bomb, so an explosion that kept to these 10 degrees would miss
    // it.
    bomb.bombEvent.paraEulerAngles.y = 10; // the angle doesn't matter for an explosion
    bomb.bombEvent.eventTime = 0.5f;
    // The delay of 0.2 comes on top of the event's own 0.5 seconds, so it bursts at 0.7, between
    // the looks at 0.6 and 0.8.
    SceneObject::copy(bomb).init(caster, skill, 1, 0.2f);
    engine.run(0.6);
    EXPECT_EQ(hits, 0);
    engine.run(0.2);
    EXPECT_EQ(hits, 1);

    Ref<BombEmitter> emitter = &SceneObject::make("Emitter").add<BombEmitter>();
    // The numbers are delays in milliseconds. With the event's 0.5 seconds the bombs burst at 0.5,
    // 0.8 and 1.1, while the loop looks at 0.3, 0.6, 0.9 and 1.2 and so finds 1, 2, 3 and 4 hits,
    // the first being that of the single bomb.
    emitter->_bombList = {{&made, 0}, {&made, 300}, {&made, 600}};
    emitter->init(caster, skill, 1, 0);
    for (const int expected : {1, 2, 3, 4}) {
        engine.run(0.3);
        EXPECT_EQ(hits, expected);
    }
    EXPECT_FALSE(emitter);
}

TEST_F(Skills, MinesLieOnTheGroundAlsoWhereAMachineRunsOverAnEdge)
{
    const SceneObject* mine = content.object("battle/bombs/Mine");
    ASSERT_TRUE(mine);
    SceneObject& ledge = SceneObject::make("Ledge");
    ledge.setLayer(layerOf("Ground"));
    // The box is one metre high and its centre lies at 0.5, so its top is at 1.
    ledge.setLocalPosition({20, 0.5f, 0});
    ledge.add<BoxCollider>().setSize({4, 1, 4});
    // The third place is the hard one: 0.1 lies inside the ledge, and the mine must come up to its
    // top instead of staying there. The height is read right after the copy, without a frame.
    for (const auto& [place, height] : {std::pair{Vector3(0, 1.3f, 0), 0.0f},
                                        {Vector3(0, 0.1f, 0), 0.0f},
                                        {Vector3(20, 0.1f, 0), 1.0f},
                                        {Vector3(20, 3, 0), 1.0f}})
        EXPECT_NEAR(SceneObject::copy(*mine, place, Quaternion(1, 0, 0, 0)).position().y, height, 0.05f) << place.y;
}

// An announced skill of an enemy hits exactly those inside its mark on the ground, at the moment when the mark has
// filled up.
TEST_F(Battlefield, AMarkShowsWhereABlowWillLand)
{
    Unit& victim = player(1003, {0, 0, 3});
    victim.unitControllerComponent->setEnabled(false);
    Unit::controlUnitHandler() = [&] { return &victim; };
    for (const int id : {2001, 2002, 2003, 2006, 2011}) { // a sweep, a flurry, a charge, a slam, a whirl
        Unit& unit = enemy(id, {0, 0, 0});
        unit.unitControllerComponent->setEnabled(false);
        const auto* mark = unit.object().getFirstBelow<GroundMark>();
        const auto isHit = [&](float away) { // from the rim ahead of it
            const auto announce = [&] {
                unit.object().setPosition({0, 0, 0});
                // Each unit strikes twice, once for either side of the rim, and would otherwise
                // still be waiting for its skill.
                unit.attrib().clearAllSkillCoolDownTime();
                unit.setPendingAction(ActionEnum::SKILL_ATTACK_AI, unit.skillAttack(0), 0, 0);
                return waitFor([&] { return mark->object().isActive(); }, 0.2);
            };
            EXPECT_TRUE(announce()) << id;
            // The far edge of the mark: with its middle at z = 3 and a half size of 2 it would be
            // 5, and the victim would stand at 5.5 or 4.5.
            const float rim = mark->object().position().z + mark->halfSize.y;
            victim.object().setPosition({0, 0, rim + away});
            // An earlier blow may have killed the victim, so it is revived before its points are
            // noted.
            victim.attrib().revive(true);
            const int before = victim.attrib().CurHp();
            float filled = 0;
            while (mark->object().isActive() && victim.attrib().CurHp() == before) {
                // Read before each frame, so at the end it holds the last value before the blow,
                // which is why the check asks for more than 0.9 and not for 1.
                filled = mark->filled;
                frame();
            }
            EXPECT_GT(filled, 0.9f) << id;
            const bool isHurt = victim.attrib().CurHp() < before;
            engine.run(3); // it gets up
            EXPECT_FALSE(mark->object().isActive()) << id;
            return isHurt;
        };
        EXPECT_FALSE(isHit(0.5f)) << id;
        EXPECT_TRUE(isHit(-0.5f)) << id;
        unit.object().destroy();
        engine.run(0.1);
    }

    Unit& sower = enemy(2301, {0, 0, 0}); // its mines burst later, each with a mark of its own
    sower.unitControllerComponent->setEnabled(false);
    for (const float away : {0.5f, -0.5f}) { // from the rim of the one at the right end
        // Keeps the victim out of the way while the mines are being laid.
        victim.object().setPosition({0, 0, 30});
        victim.attrib().revive(true);
        const int before = victim.attrib().CurHp();
        sower.setPendingAction(ActionEnum::SKILL_ATTACK, sower.skillAttack(1), 0, 1);
        engine.run(1);
        const SceneObject* end = nullptr;
        // The mines lie free in the world and not below the sower, so they are looked for among
        // the roots; the one with the greatest x is the right end.
        for (const SceneObject* root : World::current().roots())
            if (root->get<Bomb>() && (!end || root->position().x > end->position().x)) end = root;
        ASSERT_TRUE(end);
        const float rim = end->getFirstBelow<GroundMark>()->halfSize.y;
        victim.object().setPosition(end->position() + Vector3(rim + away, 0, 0));
        engine.run(3);
        EXPECT_EQ(victim.attrib().CurHp() < before, away < 0);
    }
    sower.object().destroy();

    Unit& leaper = enemy(2004, {0, 0, 0}); // strikes nine metres ahead of it, or before whoever stands in its way
    leaper.unitControllerComponent->setEnabled(false);
    victim.object().setPosition({0, 0, 3});
    leaper.setPendingAction(ActionEnum::SKILL_ATTACK_AI, leaper.skillAttack(0), 0, 0);
    engine.run(0.1);
    const SceneObject& mark = leaper.object().getFirstBelow<GroundMark>()->object();
    // With the victim three metres ahead the mark must lie short of it, not at the nine metres of
    // a free leap.
    EXPECT_NEAR(mark.position().z, 1, 0.5f);
    leaper.ChangeSide(Unit::FRIENDLY_NPC_SIDEID, leaper.object().layer());
    engine.run(0.1);
    EXPECT_FALSE(mark.isActive()) << "helpers are no danger";
    // The handler holds a reference to a local variable of this test, so it must not stay behind.
    Unit::controlUnitHandler() = nullptr;
}

// Two bodies of radius 1 and height 2 on the same ground.
TEST(SearchArea, IsABoxAheadAndASectorAround)
{
    // The reach of a sector counts between the rims: at a distance of 5, less both radii, 3 metres
    // remain, so 3.1 reaches and 2.9 doesn't. Sideways at 90 degrees the body's radius takes off
    // about 11.5, so 80 touches it and 70 doesn't. The last two look up at roughly 56 degrees,
    // between the limits of 30 and 60.
    const struct {
        Vector3 seen, box, sector;
        bool isInside;
    } cases[] = {{{0, 0, 5}, {1, 1, 6}, {0, 0, 0}, true},     {{0, 0, -5}, {1, 1, 6}, {0, 0, 0}, false},
                 {{0, 0, -1.5f}, {1, 1, 6}, {0, 0, 0}, true}, {{0, 0, 8.1f}, {1, 1, 6}, {0, 0, 0}, false},
                 {{0, 0, -5}, {}, {89, 180, 3.1f}, true},     {{0, 0, -5}, {}, {89, 180, 2.9f}, false},
                 {{5, 0, 0}, {}, {89, 70, 4}, false},         {{5, 0, 0}, {}, {89, 80, 4}, true},
                 {{0, 6, 4}, {}, {30, 180, 9}, false},        {{0, 6, 4}, {}, {60, 180, 9}, true}};
    const Placement place;
    for (const auto& one : cases)
        EXPECT_EQ(IAttackedStatic::isCapsuleInUnitSearchArea(1, 2, {place, one.seen, 1, 2}, {one.box, one.sector}),
                  one.isInside)
            << one.seen.x << " " << one.seen.y << " " << one.seen.z;
}

// Compared with a simple list: each effect ends once, at the later of its two times, in the order of time.
TEST(SkillEventScheduler, EndsEachThingOnceAtItsLaterMoment)
{
    using enum SkillEventEnum;
    SkillEventScheduler scheduler;
    const auto slots = [](const SkillEventScheduler::Due& due) {
        std::vector<int> found;
        for (const SkillEventExecuteParam& param : due) found.push_back(param.skillEvent->para1);
        return found;
    };
    using Slots = std::vector<int>;
    scheduler.AddSkillOffEventAtTime(PARTICLE_EMIT_OFF, 1, 1);
    for (const int slot : {1, 2, 3}) EXPECT_TRUE(scheduler.AddSkillOffEventAtActionEnd(PARTICLE_EMIT_OFF, slot));
    scheduler.AddSkillOffEventAtTime(PARTICLE_EMIT_OFF, 2, 9);
    // Time 1 of the first slot is past, but it was also tied to the end of the action, which
    // hasn't come.
    EXPECT_EQ(slots(scheduler.GetExpiredSkillEventAtTime(5, true)), Slots()) << "The action still needs it";
    // Slot 3 had no time at all and slot 1 is overdue, so both end with the action; slot 2 still
    // has to wait for its 9 seconds.
    EXPECT_EQ(slots(scheduler.GetExpiredSkillEventAtActionEnd(true)), Slots({1, 3}));
    EXPECT_EQ(slots(scheduler.GetExpiredSkillEventAtTime(9, true)), Slots({2}));

    Random random(7);
    // The simple list: for each slot the latest end asked for so far.
    std::map<int, double> ends;
    for (int i = 0; i < 300; ++i) {
        const int slot = random.whole(0, 10);
        const double time = 10 + random.whole(0, 20);
        // An equal or earlier time changes nothing, and the scheduler has to report that with
        // false.
        const bool isLater = !ends.contains(slot) || time > ends[slot];
        EXPECT_EQ(scheduler.AddSkillOffEventAtTime(PARTICLE_EMIT_OFF, slot, time), isLater);
        if (isLater) ends[slot] = time;
        if (i % 30 != 29) continue;
        // Sorted by time and then by slot, so effects that end at the same moment are expected in
        // the order of their slots.
        std::set<std::pair<double, int>> due;
        // The limit itself counts as due. Later ends stay in both the list and the scheduler and
        // go on into the next round.
        for (const auto& [key, end] : ends)
            if (end <= 25) due.emplace(end, key);
        Slots expected;
        for (const auto& [end, key] : due) {
            expected.push_back(key);
            ends.erase(key);
        }
        EXPECT_EQ(slots(scheduler.GetExpiredSkillEventAtTime(25, true)), expected) << i;
    }
}

class Minds : public Battlefield {};

TEST_F(Minds, DoWhatTheyAreToldUntilSomebodyComes)
{
    Unit& unit = enemy(2001, {0, 0, 0}, {.hpMax = 100000, .moveSpeed = 40});
    UnitAI& mind = *unit.object().get<UnitAI>();
    engine.run(0.2);
    mind.setBackgroundCommand(CommandEnum::MOVE_POS, Vector3(12, 0, 0));
    EXPECT_TRUE(waitFor([&] { return length(unit.object().position() - Vector3(12, 0, 0)) < 1; }, 10));
    mind.setBackgroundCommand(CommandEnum::STAND);
    engine.run(1);

    Unit& prey = player(1003, {12, 0, 14});
    prey.unitControllerComponent->setEnabled(false);
    EXPECT_TRUE(waitFor([&] { return mind.getTarget() == &prey; }, 5));
    EXPECT_TRUE(waitFor([&] { return prey.attrib().CurHp() < prey.attrib().CurAttrib().hpMax; }, 20))
        << "It goes there and strikes";

    Unit& other = player(1003, {14, 0, 14});
    other.unitControllerComponent->setEnabled(false);
    prey.attrib().sufferDamage(nullptr, 1'000'000);
    EXPECT_TRUE(waitFor([&] { return mind.getTarget() == &other; }, 5));
    // Moves it to the side of the unit that is fighting it, which must then let go of a target
    // that is still alive.
    other.ChangeSide(Unit::HOSTILE_SIDEID, other.object().layer());
    EXPECT_TRUE(waitFor([&] { return !mind.getTarget(); }, 5)) << "Nobody fights his own";
}

// A badly hurt boss uses all its skills, however rarely it uses them otherwise.
TEST_F(Minds, ABurstBringsWhatItAnnounces)
{
    Unit& boss = enemy(2101, {0, 0, 0}, {.hpMax = 1000, .phyAtk = 1, .moveSpeed = 25});
    Unit& prey = player(1003, {0, 0, 4}, 80);
    prey.unitControllerComponent->setEnabled(false);
    UnitAI& mind = *boss.object().get<UnitAI>();
    auto& temper = SceneObject::make("Temper").add<NPCAiInfo>();
    // With a probability of 0 no skill comes by chance, so the ones seen below belong to the
    // bursts at 50 and 20 percent.
    temper.paraRec = {.canUseSkillCount = 3, .skillAttackProb = 0, .fullSkillLaunchHpPercent = {50, 20}};
    boss.object().get<NPCAttribCPN>()->npcSpawnInfo->aiInfo = &temper;
    mind.ChangeAiPara(temper);
    int bursts = 0;
    std::vector<SkillInfo*> used;
    mind.fullSkillLaunchEvent.add([&] { ++bursts; });
    const auto fight = [&](double seconds) {
        for (double time = 0; time < seconds; time += 1.0 / 60) {
            frame();
            // Fills the prey up in each frame, so that the boss doesn't lose its opponent halfway.
            prey.attrib().setCurHpDec(prey.attrib().CurAttrib().hpMax * 100);
            SkillInfo* skill =
                boss.CurAction()->actionEnum == ActionEnum::SKILL_ATTACK ? boss.CurActionSkillInfo() : nullptr;
            // A skill lasts for many frames, so it is noted just when it differs from the one
            // noted last.
            if (skill && (used.empty() || used.back() != skill)) used.push_back(skill);
        }
    };
    fight(6);
    EXPECT_TRUE(used.empty());
    // 40000 hundredths are 400 of 1000 points: 40 percent, below the first limit but above the
    // second.
    boss.attrib().setCurHpDec(40000);
    fight(12);
    EXPECT_EQ(bursts, 1);
    EXPECT_GE(used.size(), 2u);
    // Ten percent is below the second limit too, which brings one more burst; the first limit
    // doesn't count again.
    boss.attrib().setCurHpDec(10000);
    fight(20);
    EXPECT_EQ(bursts, 2) << "Once for each limit";
}
