/*
 * Sets machines of the tables against each other and checks that blows, shots, shells, beams and
 * ship skills reach whom they should. As a rule one side has its controller switched off and
 * serves as the target, while the other is driven through the button handlers of UnitPlayer or
 * acts by itself. Tests that ask merely whether an attack is felt go through reaches(); the others
 * place the pair themselves and count hits or measure positions. Tests that loop over cases clear
 * away what they no longer need and let some time pass, so that one case does not disturb the
 * next.
 */
#include "battlefield.h"

#include "engine/animation/animator.h"
#include "engine/object/layers.h"
#include "engine/particles/particles.h"
#include "engine/physics/colliders.h"
#include "game/battle/attack/attack_damage_event_args.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/projectiles/bullet.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/skills/skill_playback.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/weapon_on_hand.h"

#include <set>

// Machines of the tables against one who stands still.
class Shots : public Battlefield {
protected:
    // The full life of a target, high enough that it outlasts the attacks. feels() compares
    // against it, so a target has to be made with hpMax = HP or it would seem hurt from the start.
    static constexpr int HP = 1000000;

    // Counts a slowed target as well as a hurt one, since a skill may do nothing but lower the
    // speed.
    static bool feels(Unit& other)
    {
        return other.attrib().CurHp() < HP || other.attrib().getModifier(UnitAttribModifierEnum::MOVE_SPEED_GAIN) < 0;
    }
    // Whether pressing this lets the other one feel something.
    bool reaches(int charInfoId, float distance, void (UnitPlayer::*press)(bool), float high = 0, float hisHigh = 0)
    {
        Unit& unit = player(charInfoId, {0, high, 0}, 80);
        Unit& other = enemy(2001, {0, hisHigh, distance}, {.hpMax = HP, .moveSpeed = 25});
        other.unitControllerComponent->setEnabled(false);
        // Plenty of SP, so that the cost does not keep a skill from starting.
        unit.attrib().setCurSp(1000);
        engine.run(0.3);
        (unit.object().get<UnitPlayer>()->*press)(true);
        // The answer is taken before both are destroyed, because feels() still needs the target.
        const bool isReached = waitFor([&] { return feels(other); }, 5);
        unit.object().destroy();
        other.object().destroy();
        // Lets the destroyed pair go before the next call puts new machines in the same place.
        engine.run(0.1);
        return isReached;
    }
};

TEST_F(Shots, EveryMachineHurtsWithItsWeaponAndItsSkills)
{
    // There are three skill buttons, so the loop below stops at three even if a machine lists more
    // skill attacks.
    constexpr void (UnitPlayer::*SKILLS[])(bool) = {&UnitPlayer::onSkillOneButtonPressed,
                                                    &UnitPlayer::onSkillTwoButtonPressed,
                                                    &UnitPlayer::onSkillThreeButtonPressed};
    Bullet::CacheEnable();
    for (const Ref<CharInfo>& info : StaticResManager::GetInfoList<CharInfo>()) {
        EXPECT_TRUE(reaches(info->charInfoId, 5, &UnitPlayer::onAttackButtonPressed)) << info->charInfoId;
        for (size_t i = 0; i < info->skillAttacks.size() && i < std::size(SKILLS); ++i) {
            // A skill not aimed at enemies would leave the target untouched, so it is passed over.
            if (info->skillAttacks[i]->targetMask != SkillTargetEnum::HOSTILE) continue;
            // Tries 6 m first and 3.5 m with a new pair if that failed. A skill has to reach from
            // one of the two, not from both.
            EXPECT_TRUE(reaches(info->charInfoId, 6, SKILLS[i]) || reaches(info->charInfoId, 3.5f, SKILLS[i]))
                << info->charInfoId << " skill " << i + 1;
        }
    }
}

// No blow throws him out of the next one's reach.
TEST_F(Shots, EachBlowOfARowMeetsWhomTheFirstOneMet)
{
    for (const Ref<CharInfo>& info : StaticResManager::GetInfoList<CharInfo>()) {
        Unit& unit = player(info->charInfoId, {0, 0, 0});
        Unit& other = enemy(2001, {0, 0, 3}, {.hpMax = HP, .moveSpeed = 25});
        other.unitControllerComponent->setEnabled(false);
        // Keeps the numbers of the blows that met him. One blow that hits several times counts
        // once, so the set reaches the length of normalAttackSeq when no blow of the row has
        // missed.
        std::set<int> blows;
        other.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { blows.insert(unit.CurNormalAttackSeq()); });
        engine.run(0.3);
        // Pressed once and not released, which has to carry the machine through the whole row.
        unit.object().get<UnitPlayer>()->onAttackButtonPressed(true);
        EXPECT_TRUE(waitFor([&] { return blows.size() == unit.MeleeWeaponMotion()->normalAttackSeq.size(); }, 5))
            << info->charInfoId << " met him with " << blows.size();
        unit.object().destroy();
        other.object().destroy();
        engine.run(0.1);
    }
}

// Some carry their gun above everybody's head.
TEST_F(Shots, EveryEnemyHurtsWithItsWeapon)
{
    SceneObject& tables = StaticResManager::GetInfoByID<CharInfo>(1003)->object().root();
    for (const NPCInfo* info : tables.getBelow<NPCInfo>()) {
        if (info->weaponCategories.empty()) continue;
        Unit& unit = player(1005, {0, 0, 0}, 80);
        Unit& other = enemy(info->charInfoId, {0, 0, 12});
        // The roles are reversed here: the player's machine stands still and the enemy keeps its
        // controller, so it has to approach and attack by itself. The limit of 15 leaves it time
        // to do so.
        unit.unitControllerComponent->setEnabled(false);
        bool isHit = false;
        unit.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { isHit = true; });
        EXPECT_TRUE(waitFor([&] { return isHit; }, 15)) << info->charInfoId;
        unit.object().destroy();
        other.object().destroy();
        engine.run(0.1);
    }
}

TEST_F(Shots, GiantsAlsoHitWhoeverStandsBelowTheirGun)
{
    SceneObject& ledge = SceneObject::make("Ledge");
    ledge.setLayer(layerOf("Ground"));
    ledge.add<BoxCollider>().setSize({12, 2, 10});
    Unit& unit = player(1003, {0, 0, 0}, 80);
    unit.unitControllerComponent->setEnabled(false);
    int hits = 0;
    unit.beingHitEvent.add([&](Unit*, AttackDamageEventArgs* hit) {
        // Counts hits of skills whose animation name starts with "Melee". A hit without skillInfo
        // adds nothing.
        hits += hit->skillInfo && hit->skillInfo->animationName.starts_with("Melee");
    });
    struct Place {
        float high, away, ledge;
    };
    // Each place gives the height of the ledge, the shooter's distance and the centre of the
    // ledge. In the first the ledge reaches from 3 to 13 m, since it is 10 deep around 8, and the
    // shooter stands on it at 5.5.
    for (const auto& [high, away, place] : {Place{1.25f, 5.5f, 8}, {2, 9, 13}})
        for (const int shooter : {2103, 2107, 2110}) {
            // The box is 2 high, so a centre at high - 1 puts its top at high: for 1.25 the centre
            // is at 0.25.
            ledge.setLocalPosition({0, high - 1, place});
            Unit& other = enemy(shooter, {0, high, away});
            hits = 0;
            // Asks for at least two hits, so a single one is not enough.
            EXPECT_TRUE(waitFor([&] { return hits > 1; }, 15)) << shooter << " from " << high;
            other.object().destroy();
            engine.run(0.1);
        }
}

TEST_F(Shots, GunsReachWhoeverStandsAStepLower)
{
    SceneObject& step = SceneObject::make("Step");
    step.setLayer(layerOf("Ground"));
    // Centred on the origin and 2 high, its top is at 1, the height handed to reaches() for the
    // gunner. The target stands 16 m away on the ground.
    step.add<BoxCollider>().setSize({4, 2, 4});
    for (const int gunner : {1006, 1045, 1121, 1133})
        EXPECT_TRUE(reaches(gunner, 16, &UnitPlayer::onAttackButtonPressed, 1)) << gunner;
}

TEST_F(Shots, GunsReachWhoeverStandsBehindTheEdgeOfALedge)
{
    SceneObject& ledge = SceneObject::make("Ledge");
    ledge.setLayer(layerOf("Ground"));
    ledge.setLocalPosition({0, 0, 11});
    // The top is at 1.5, the height at which the target stands, and the box reaches from z = 7 to
    // 15. At 9 he is 2 m behind the front edge, which a shot from the ground has to clear.
    ledge.add<BoxCollider>().setSize({8, 3, 8});
    for (const int gunner : {1006, 1025, 1040})
        EXPECT_TRUE(reaches(gunner, 9, &UnitPlayer::onAttackButtonPressed, 0, 1.5f)) << gunner;
}

TEST_F(Shots, DartsFindTheirWayOverTheEdgeThatHoldsTheFighters)
{
    SceneObject& edge = SceneObject::make("Edge");
    edge.setLayer(layerOf("Edge"));
    // With a width of 1 around 2.5 the near face is at x = 2, close beside the fighters and far
    // higher than they are.
    edge.setLocalPosition({2.5f, 0, 0});
    edge.add<BoxCollider>().setSize({1, 60, 60});
    Unit &unit = player(1003, {0, 0, 0}, 80), &other = enemy(2001, {0, 0, 4}, {.hpMax = HP, .moveSpeed = 25});
    other.unitControllerComponent->setEnabled(false);
    int hits = 0;
    other.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    engine.run(0.3);
    UnitPlayer& hands = *unit.object().get<UnitPlayer>();
    hands.onSkillTwoButtonPressed(true);
    engine.run(3);
    // A dart caught by the edge would leave the count below 12.
    EXPECT_EQ(hits, 12);
    hands.onJoyStickValueChanged({1, 0});
    engine.run(2);
    // The same edge that lets the darts pass must still stop the machine, whose centre stays short
    // of the face at x = 2.
    EXPECT_LT(unit.object().position().x, 2);
}

TEST_F(Shots, ABeamIsSeenToGoThroughWhomItBurns)
{
    constexpr float AWAY = 12;
    Unit &unit = player(1133, {0, 0, 0}, 80), &other = enemy(2001, {0, 0, AWAY}, {.hpMax = HP, .moveSpeed = 25});
    other.unitControllerComponent->setEnabled(false);
    unit.attrib().setCurSp(1000);
    engine.run(0.3);
    unit.object().get<UnitPlayer>()->onSkillOneButtonPressed(true);
    ASSERT_TRUE(waitFor([&] { return feels(other); }, 3));
    engine.run(0.3);
    // The particle system is searched for because its parent is the object that gives the beam its
    // place and direction.
    const auto* light = unit.object().findBelow("Ef_muzzle_00")->getFirstBelow<ParticleSystem>();
    ASSERT_TRUE(light);
    const SceneObject& beam = *light->object().parent();
    // Follows the beam as far as the target and compares its height there with his body. Damage
    // alone would not tell whether the beam is drawn above his head.
    EXPECT_LT((beam.position() + beam.forward() * AWAY).y, other.charInfo()->bodyHeight);
}

TEST_F(Shots, WhoLeapsOrFoldsComesDownBeforeHisEnemyAlsoIfThatOneWalks)
{
    for (const int machine : {1004, 1021}) {
        Unit &unit = player(machine, {0, 0, 0}, 80), &other = enemy(2001, {0, 0, 3}, {.hpMax = HP, .moveSpeed = 25});
        other.unitControllerComponent->setEnabled(false);
        unit.attrib().setCurSp(1000);
        engine.run(0.3);
        unit.object().get<UnitPlayer>()->onSkillTwoButtonPressed(true);
        // The target walks sideways by 0.04 m a frame, 2.4 m over the 60 frames at most. The loop
        // ends as soon as he feels something, so the distance below is that of the moment he is
        // hit.
        for (int i = 0; i < 60 && !feels(other); ++i) {
            other.object().setPosition(other.object().position() + Vector3(0.04f, 0, 0));
            frame();
        }
        EXPECT_TRUE(feels(other)) << machine;
        // They start 3 m apart and his walking only widens that, so less than 2.5 m shows that the
        // machine itself came to him.
        EXPECT_LT(length(other.object().position() - unit.object().position()), 2.5f) << machine;
        unit.object().destroy();
        other.object().destroy();
        engine.run(0.1);
    }
}

// Whatever the arms do meanwhile.
TEST_F(Shots, AGunnerStaysBentToHisTargetAndAFencerUpright)
{
    SceneObject& step = SceneObject::make("Step");
    step.setLayer(layerOf("Ground"));
    step.add<BoxCollider>().setSize({4, 2, 4});
    // The flag says whether the machine is expected to bend. Both stand 1 m above a target 5 m
    // away, which makes a slope of about 11 degrees, well beyond the 5 that are asked for.
    for (const auto& [machine, bends] : {std::pair(1040, true), {1001, false}}) {
        Unit& unit = player(machine, {0, 1, 0}, 80);
        Unit& other = enemy(2001, {0, 0, 5}, {.hpMax = HP, .moveSpeed = 25});
        other.unitControllerComponent->setEnabled(false);
        engine.run(0.3);
        unit.object().get<UnitPlayer>()->onAttackButtonPressed(true);
        engine.run(0.3);
        // The limits start at the wrong ends, so the first frame sets both.
        float least = 90, most = -90; // degrees down
        for (int i = 0; i < 60; ++i) {
            frame();
            const float lean = unit.TargetAnimatorComponent()->getFloat(AnimatorParameter::AIM_EULER_X);
            least = std::min(least, lean), most = std::max(most, lean);
        }
        EXPECT_EQ(most > 5, bends) << machine;
        // Holds for both machines: over a second the lean may vary by less than 5 degrees, whether
        // it is steep or flat.
        EXPECT_LT(most - least, 5) << machine;
        unit.object().destroy();
        other.object().destroy();
        engine.run(0.1);
    }
}

TEST_F(Shots, WhoeverLeavesThePlaceWhereAShellComesDownIsSafe)
{
    Unit& unit = player(1003, {0, 0, 0}, 80);
    unit.unitControllerComponent->setEnabled(false);
    // The three places are where the shell was aimed, one still within its reach and one outside
    // it. The border that the check below uses is 4 m.
    for (const float away : {0.0f, 3.0f, 4.5f}) {
        Unit& other = enemy(2009, {0, 0, 10});
        other.unitControllerComponent->setEnabled(false);
        other.setTarget(&unit);
        // Read anew in each pass, since the same machine is used throughout and keeps its wounds.
        const int before = unit.attrib().CurHp();
        // The attack is ordered directly, because the controller that would choose it is switched
        // off.
        other.setPendingAction(ActionEnum::SKILL_ATTACK_AI, other.skillAttack(0), 0, 0);
        engine.run(1.2); // it is in the air
        unit.object().setPosition({away, 0, 0});
        engine.run(1.6);
        // Fails both ways: if he is spared within 4 m and if he is hurt beyond.
        EXPECT_EQ(unit.attrib().CurHp() < before, away < 4) << away;
        other.object().destroy();
        unit.object().setPosition({0, 0, 0});
        engine.run(1);
    }
}

TEST_F(Shots, AShellBurstsAtABodyAndNotOverItsHead)
{
    for (const float away : {3.5f, 5.0f, 8.0f}) {
        Unit& unit = player(1132, {0, 0, 0}, 80);
        Unit& other = enemy(2001, {0, 0, away}, {.hpMax = HP, .moveSpeed = 25});
        other.unitControllerComponent->setEnabled(false);
        engine.run(0.3);
        unit.object().get<UnitPlayer>()->onSkillOneButtonPressed(true);
        const SceneObject* burst = nullptr;
        // The assignment inside the condition is intended: it keeps the burst that ended the wait,
        // so its height can be read before another frame passes.
        ASSERT_TRUE(waitFor([&] { return (burst = engine.world().find("Blast")); }, 2)) << away;
        EXPECT_LT(burst->position().y, 1.6f) << away;
        unit.object().destroy();
        other.object().destroy();
        // Longer than elsewhere, because a "Blast" left over from this distance would be found at
        // once in the next pass.
        engine.run(1.5);
    }
}

// Also when a machine holds only one gun.
TEST_F(Shots, NoShotOfAVolleyGoesAstray)
{
    for (const int gunner : {1006, 1025, 1040, 1121}) {
        Unit& unit = player(gunner, {0, 0, 0}, 80);
        Unit& other = enemy(2001, {0, 0, 5}, {.hpMax = HP, .moveSpeed = 25});
        other.unitControllerComponent->setEnabled(false);
        int hits = 0;
        other.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
        engine.run(0.3);
        unit.object().get<UnitPlayer>()->onSkillOneButtonPressed(true);
        engine.run(2);
        const auto& events = unit.skillAttack(0)->getEventInfo()->events;
        // The skill's own list of events tells how many bullets it fires, and the hits have to
        // match that exactly. A missed shot fails the test, and so does one that hits twice.
        EXPECT_EQ(hits, std::ranges::count(events, SkillEventEnum::FIRE_BULLET, &SkillEvent::skillEventType)) << gunner;
        unit.object().destroy();
        other.object().destroy();
        engine.run(0.1);
    }
}

TEST_F(Shots, WhoeverComesBackIsSeenToDoSoEachTime)
{
    Unit& unit = player(1003, {0, 0, 0});
    // Two lives, because the sign has to appear again and not just the first time.
    for (int life = 0; life < 2; ++life) {
        // One more than he has left, so the blow is sure to exceed his life.
        unit.attrib().sufferDamage(nullptr, unit.attrib().CurHp() + 1);
        engine.run(2);
        ASSERT_TRUE(unit.attrib().IsDead());
        unit.attrib().sufferHeal(nullptr, 500, 0, true, true);
        unit.onRevive();
        engine.run(0.3);
        int signs = 0;
        for (Particles* cloud : unit.object().findChild("Revived")->getBelow<Particles>(false)) signs += cloud->count();
        EXPECT_GT(signs, 2) << life;
        // Gives the clouds of this life time to fade, so that they are not counted in the next.
        engine.run(3);
    }
}

// What the ship overhead does, as the battle plays it: with the player's machine below and one enemy ahead.
TEST_F(Shots, EveryShipReachesThoseOnTheGround)
{
    World::current().find("/Ground")->setLayer(layerOf("Floor")); // as on the maps
    Unit& unit = player(1003, {0, 0, 0});
    for (const Ref<ShipInfo>& ship : StaticResManager::GetInfoList<ShipInfo>())
        for (const ShipSkillInfo& slot : ship->shipSkillInfo) {
            // Passes over empty slots and skills that are not aimed at enemies, as nobody on the
            // ground would feel those.
            if (!slot.m_SkillInfo || slot.m_SkillInfo->targetMask != SkillTargetEnum::HOSTILE) continue;
            // Near and far are tried apart, with a new target and a new playback for each, so a
            // hit at one distance cannot stand in for the other.
            for (const float away : {2.5f, 8.0f}) {
                Unit& other = enemy(2001, {0, 0, away}, {.hpMax = HP, .moveSpeed = 25});
                other.unitControllerComponent->setEnabled(false);
                auto& playback =
                    SceneObject::copy(*content.object("battle/modes/ShipSkill"), slot.spawnPosition, NO_ROTATION)
                        .need<ShipSkillPlayback>()[0];
                playback.Init(unit.SideId(), 30, *slot.m_SkillInfo, 5, {0, 0, 0});
                playback.setSkillTargetSelf(&unit);
                EXPECT_TRUE(waitFor([&] { return feels(other); }, 5)) << ship->shipInfoId << " at " << away << " m";
                other.object().destroy();
                engine.run(3); // until nothing of it flies any more
            }
        }
}
