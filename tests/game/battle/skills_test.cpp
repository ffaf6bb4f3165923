#include "battlefield.h"

#include "engine/physics/body.h"
#include "engine/scene/content.h"
#include "game/battle/ai/unit_ai.h"
#include "game/battle/projectiles/bomb.h"
#include "game/battle/projectiles/bullet.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"

// Skills written here, event by event, and what they do to others.
class Skills : public Battlefield {
protected:
    Unit& caster = player(1003, {0, 0, 0});
    SkillInfo& skill = SceneObject::make("Skill").add<SkillInfo>();
    SkillEventInfo& info = skill.object().add<SkillEventInfo>();

    Skills()
    {
        skill.levelInfoArray.resize(1);
        skill.eventInfoRef.resRef = &info;
        caster.unitControllerComponent->setEnabled(false);
    }
    Unit& target(const Vector3& place)
    {
        Unit& unit = enemy(2001, place, {.hpMax = 100000});
        unit.unitControllerComponent->setEnabled(false);
        return unit;
    }
    static int lost(Unit& unit) { return 100000 - unit.attrib().CurHp(); }
    void play() { caster.executeSkillEvent(&skill, 1, &info, false, 0, 1); }
    // Reaches everybody within four metres, wherever he stands.
    static SkillEvent around(SkillEventEnum kind, int para1 = 0, int para2 = 0, int para3 = 0)
    {
        return {.skillEventType = kind, .para1 = para1, .para2 = para2, .para3 = para3, .paraEulerAngles = {89, 180, 4}, .paraDamageType = DamageType::PHY_MELEE};
    }
    // A ball that flies ahead for a second.
    const Bullet& shot(bool penetrates, int cacheSize)
    {
        SceneObject& made = SceneObject::makeTemplate("Shot");
        Body& body = made.add<Body>();
        body.setUseGravity(false);
        auto& ball = made.add<SphereCollider>();
        ball.setRadius(0.3f);
        ball.setTrigger(penetrates);
        Bullet& bullet = made.add<Bullet>();
        bullet.initLocalVelocity = {0, 0, 30};
        bullet.penetrateUnit = penetrates;
        bullet.cacheSize = cacheSize;
        return bullet;
    }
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
    Unit &near = target({0, 0, 3}), &behind = target({0, 0, -3}), &far = target({0, 0, 20});
    engine.run(0.5);
    info.events = {around(SkillEventEnum::DAMAGE_MULTIPLE)};
    play();
    EXPECT_GT(lost(near), 0);
    EXPECT_GT(lost(behind), 0);
    EXPECT_EQ(lost(far), 0);

    const int before = lost(behind);
    info.events = {{.skillEventType = SkillEventEnum::DAMAGE_MULTIPLE, .paraPos = {1, 2, 6}, .paraDamageType = DamageType::PHY_MELEE}};
    play();
    EXPECT_EQ(lost(behind), before) << "A box lies ahead";

    caster.attrib().setCurHpDec(100);
    skill.targetMask = SkillTargetEnum::SELF;
    info.events = {around(SkillEventEnum::HEAL_SINGLE, 0, 50)};
    play();
    EXPECT_NEAR(caster.attrib().CurHp(), caster.attrib().CurAttrib().hpMax / 2, 2);
}

TEST_F(Skills, WhatIsSwitchedOnEndsAfterItsTime)
{
    engine.run(0.5);
    info.events = {{.skillEventType = SkillEventEnum::UNTARGETABLE_ON, .para3 = 500}};
    play();
    EXPECT_FALSE(caster.Targetable());
    engine.run(0.4);
    EXPECT_FALSE(caster.Targetable());
    engine.run(0.2);
    EXPECT_TRUE(caster.Targetable());
}

TEST_F(Skills, ShotsHitTheFirstOrGoThrough)
{
    Unit &first = target({0, 0, 6}), &second = target({0, 0, 12});
    engine.run(0.5);
    const SkillEvent blow = {.skillEventType = SkillEventEnum::DAMAGE_SINGLE, .paraDamageType = DamageType::PHY_MELEE};
    fire(shot(false, 0), blow);
    engine.run(1.2);
    const int hurt = lost(first);
    EXPECT_GT(hurt, 0);
    EXPECT_EQ(lost(second), 0);
    fire(shot(true, 0), blow);
    engine.run(1.2);
    EXPECT_GT(lost(first), hurt);
    EXPECT_GT(lost(second), 0);
}

TEST_F(Skills, AThousandShotsComeFromTheSameFew)
{
    Bullet::CacheEnable();
    const Bullet& prefab = shot(false, 8);
    const SkillEvent blow = {.skillEventType = SkillEventEnum::DAMAGE_SINGLE, .paraDamageType = DamageType::PHY_MELEE};
    std::set<const Bullet*> used;
    for (int i = 0; i < 1000; ++i) {
        Bullet& flying = fire(prefab, blow);
        used.insert(&flying);
        frame();
        flying.DestroyBeforeLifeEnd();
    }
    EXPECT_LE(used.size(), 2u);
    Bullet::CacheDisable();
}

TEST_F(Skills, ABombWaitsAndHurtsEachOnce)
{
    Unit& near = target({0, 0, 3});
    engine.run(0.5);
    int hits = 0;
    near.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    Bomb& bomb = SceneObject::make("Bomb").add<Bomb>();
    bomb.bombEvent = around(SkillEventEnum::DAMAGE_MULTIPLE);
    bomb.bombEvent.eventTime = 0.5f;
    bomb.init(caster, skill, 1, 0.2f);
    engine.run(0.6);
    EXPECT_EQ(hits, 0);
    engine.run(0.2);
    EXPECT_EQ(hits, 1);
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
    EXPECT_TRUE(waitFor([&] { return prey.attrib().CurHp() < prey.attrib().CurAttrib().hpMax; }, 20)) << "It goes there and strikes";

    Unit& other = player(1003, {14, 0, 14});
    other.unitControllerComponent->setEnabled(false);
    prey.attrib().sufferDamage(nullptr, 1'000'000);
    EXPECT_TRUE(waitFor([&] { return mind.getTarget() == &other; }, 5));
    other.ChangeSide(Unit::HOSTILE_SIDEID, other.object().layer());
    EXPECT_TRUE(waitFor([&] { return !mind.getTarget(); }, 5)) << "Nobody fights his own";
}
