/*
 * Checks how turrets aim, fire, fall, change sides and keep their hit points in step between
 * players. One part lets a turret fight real units and reads its direction, target and warning
 * marks. Another works directly on its attribute component. A fake room decides whether this side
 * is the host and records what the turret sends, while the test feeds messages to the controller
 * by hand. The last tests cover the sweeping cannon and the refusal of skill events that refer to
 * something absent.
 */
#include "battlefield.h"

#include "engine/math/numbers.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/minds/unit_player.h"
#include "game/battle/stage/cannon.h"
#include "game/battle/stage/cannon2.h"
#include "game/battle/stage/cannon2_attrib_cpn.h"
#include "game/battle/stage/cannon2_controller.h"
#include "game/battle/units/room_ids.h"
#include "game/battle/units/unit_controller_base.h"

class Turrets : public Battlefield {
protected:
    SceneObject& put(const std::string& name, const Vector3& place)
    {
        SceneObject& made = content.make("battle/turrets/" + name);
        EXPECT_TRUE(content.problems().empty()) << content.problems().front().full();
        made.setLocalPosition(place);
        return made;
    }
    // Steps one frame after placing, which the general helper does not do, so the components are
    // used after they have been through a frame.
    Cannon2& turret(const Vector3& place)
    {
        Cannon2& turret = *put("Turret", place).get<Cannon2>();
        engine.step(1.0 / 60);
        return turret;
    }
};

TEST_F(Turrets, OneAimsFiresFallsAndFightsForWhoeverWonIt)
{
    Unit& unit = player(1003, {10, 0, 0});
    Cannon2& gun = turret({0, 0, 0});
    Cannon2AttribCPN& numbers = *gun.attribComponent;
    const int whole = unit.attrib().CurHp();
    engine.run(0.6);
    // Directions are in degrees, and a target along +x lies at 90. After 0.6 seconds the barrel
    // must be on its way without having jumped there.
    EXPECT_GT(gun.ShootDirection(), 10);
    EXPECT_LT(gun.ShootDirection(), 60) << "it turns at its own pace";
    ASSERT_TRUE(waitFor([&] { return gun.CurActionType() == ActionEnum::MELEE_ATTACK; }, 3));
    EXPECT_NEAR(angleDifference(gun.ShootDirection(), 90), 0, 7);
    const auto isMarked = [] { return World::current().find("LineFar") != nullptr; };
    EXPECT_TRUE(waitFor(isMarked, 0.1)) << "one sees where it will shoot";
    ASSERT_TRUE(waitFor([&] { return unit.attrib().CurHp() < whole; }, 3));
    EXPECT_EQ(gun.getTarget(), &unit);

    int winner = -1, hits = 0;
    gun.dieEvent.add([&](Cannon2*, int side) { winner = side; });
    gun.beingHitEvent.add([&](Cannon2*, AttackDamageEventArgs*) { ++hits; });
    numbers.setCurHpDec(10);
    // Changing to the side it already has must leave the turret's target alone, which the next
    // line checks.
    gun.ChangeSide(Unit::HOSTILE_SIDEID, 0); // that is its side already
    EXPECT_TRUE(gun.getTarget());
    unit.object().setPosition({0, 0, -2.6f});
    // The identity rotation faces +z, towards the turret, which now stands 2.6 units in front of
    // the unit.
    unit.object().setRotation(Quaternion(1, 0, 0, 0));
    unit.object().get<UnitPlayer>()->onAttackButtonPressed(true);
    ASSERT_TRUE(waitFor([&] { return winner >= 0; }, 2)) << "a blow reaches it like a machine";
    EXPECT_EQ(winner, Unit::PLAYER_SIDEID);
    EXPECT_EQ(hits, 1);
    EXPECT_FALSE(gun.Targetable());
    EXPECT_FALSE(gun.getTarget());
    SceneObject& sign = *gun.object().findBelow("Billboard");
    EXPECT_TRUE(sign.isOn());
    engine.run(4);
    EXPECT_FALSE(sign.isOn()) << "a wreck has no name";

    Unit& other = enemy(2001, {0, 0, 9}, {.hpMax = 4000});
    other.unitControllerComponent->setEnabled(false);
    gun.ChangeSide(winner, 0);
    // The order matters: reviving brings back only a couple of points, and the heal, which has no
    // effect on the dead, then fills them up.
    EXPECT_TRUE(numbers.revive(true));
    numbers.sufferHeal(nullptr, 0, 100, false, true);
    EXPECT_EQ(numbers.CurHp(), numbers.CurAttrib().hpMax);
    EXPECT_TRUE(sign.isOn());
    bool wasMarked = false;
    // The comma first records whether a mark is visible and then tests the hit points, so a mark
    // shown at any poll is remembered until the shot lands.
    ASSERT_TRUE(waitFor([&] { return wasMarked |= isMarked(), other.attrib().CurHp() < 4000; }, 8));
    EXPECT_FALSE(wasMarked) << "one's own is no danger";
    EXPECT_EQ(gun.getTarget(), &other);

    // 500 points of damage bring out the chain on the sign. Healing fully while changing sides
    // must hide it again.
    numbers.sufferDamage(nullptr, 500);
    engine.run(0.1);
    EXPECT_TRUE(sign.findBelow("Chain")->isActive());
    gun.ChangeSide(Unit::HOSTILE_SIDEID, 0);
    numbers.sufferHeal(nullptr, 0, 100, false, true);
    engine.run(0.1);
    EXPECT_FALSE(sign.findBelow("Chain")->isActive()) << "it is mended; that is no damage below zero";
}

TEST_F(Turrets, HealsAndRaisesAreNotTheSame)
{
    Cannon2AttribCPN& numbers = *turret({0, 0, 0}).attribComponent; // of 4000
    const auto heal = [&](int add, int share, bool raises, bool isReal = true) {
        return numbers.sufferHeal(nullptr, add, share, raises, isReal);
    };
    // With nothing missing a heal counts as a miss, whereas a revival of something alive has no
    // effect.
    EXPECT_EQ(heal(0, 10, false), DamageResult::MISS);
    numbers.setCurHpDec(3000);
    EXPECT_EQ(heal(0, 10, true), DamageResult::NOEFFECT);
    EXPECT_EQ(heal(0, 10, false), damageOf(400));
    // The result names the full 100 percent, 4000 points, even though less was missing; the hit
    // points themselves stop at the maximum.
    EXPECT_EQ(heal(0, 100, false), damageOf(4000));
    EXPECT_EQ(numbers.CurHp(), 4000);
    numbers.sufferDamage(nullptr, 4000);
    EXPECT_TRUE(numbers.IsDead());
    EXPECT_EQ(heal(0, 10, false), DamageResult::NOEFFECT);
    // With false the call answers that a revival is possible but leaves the turret dead. With true
    // it comes back with 2 points.
    EXPECT_TRUE(numbers.revive(false));
    EXPECT_TRUE(numbers.IsDead());
    EXPECT_TRUE(numbers.revive(true));
    EXPECT_EQ(numbers.CurHp(), 2);
    // Lowering the base value takes effect when CurAttrib() is called: the 2 points are then cut
    // to the new maximum of 1.
    numbers.baseAttrib.hpMax = 1;
    numbers.CurAttrib();
    EXPECT_EQ(numbers.CurHp(), 1);
}

// A room; the test says who is host.
struct Room : ITurretRoom {
    bool isHost = false;
    int frame = 100;
    std::vector<std::pair<int, int>> sent;
    Room() { enter(this); }
    ~Room() override { enter(nullptr); }
    bool IsHost() const override { return isHost; }
    int FrameIndex() const override { return frame; }
    void sendTurretHp(int id, int hp) override { sent.emplace_back(id, hp); }
};

TEST_F(Turrets, ItsOwnerTellsTheOthersHowItStands)
{
    using enum TurretNews::Kind;
    Room room;
    Cannon2& gun = turret({0, 0, 0});
    Cannon2AttribCPN& numbers = *gun.attribComponent;
    Cannon2Controller& mind = *gun.controllerComponent;
    gun.InitCannonDetail(RoomIds::FIRST_TURRET, false);
    numbers.sufferDamage(nullptr, 500);
    EXPECT_EQ(numbers.CurHp(), 4000) << "only the owner takes hit points off";

    // A message waits for its frame. Older ones that arrive later are dropped, and damaged ones ignored.
    mind.ReceiveMessagePack({110, HIT_POINTS, 3500});
    mind.ReceiveMessagePack({105, HIT_POINTS, 3800});
    mind.ReceiveMessagePack({108, HIT_POINTS, {}});
    engine.run(2.0 / 60);
    EXPECT_EQ(numbers.CurHp(), 4000);
    ASSERT_TRUE(waitFor([&] { return numbers.CurHp() == 3500; }, 0.5));
    int changes = 0;
    numbers.hpMpChangedEvent.add([&](Cannon2*) { ++changes; });
    mind.ReceiveMessagePack({112, HIT_POINTS, 3400});
    mind.ReceiveMessagePack({107, HIT_POINTS, 3700});
    engine.run(0.05);
    EXPECT_EQ(numbers.CurHp(), 3400);
    // One change for two messages: 112 was played, while 107 was older than what had already
    // arrived.
    EXPECT_EQ(changes, 1);

    // The sender is far ahead: only its last frames are played.
    mind.ReceiveMessagePack({400, HIT_POINTS, 3000});
    mind.ReceiveMessagePack({440, HIT_POINTS, 2000});
    engine.run(0.05);
    EXPECT_EQ(numbers.CurHp(), 3400);
    engine.run(0.4);
    EXPECT_EQ(numbers.CurHp(), 2000);
    // The count rose by one for two messages, so the 3000 of frame 400 was passed over and only
    // the 2000 of frame 440 was shown.
    EXPECT_EQ(changes, 2);

    int winner = -1;
    gun.dieEvent.add([&](Cannon2*, int side) { winner = side; });
    mind.ReceiveMessagePack({450, DESTROYED, 7}); // no such side
    engine.run(0.1);
    EXPECT_FALSE(numbers.IsDead());
    mind.ReceiveMessagePack({451, HIT_POINTS, 1500});
    mind.ReceiveMessagePack({452, DESTROYED, 1});
    // This arrives after the destruction and must not give the wreck points again.
    mind.ReceiveMessagePack({453, HIT_POINTS, 1400});
    engine.run(0.1);
    EXPECT_EQ(winner, 1);
    EXPECT_EQ(numbers.CurHp(), 0);
    EXPECT_TRUE(room.sent.empty());

    room.isHost = true; // the former one has left
    numbers.revive(true);
    mind.SwitchToHostControlAI();
    engine.run(0.1);
    // As host the turret no longer listens: the 1 from this message appears neither in its hit
    // points nor in the list below, which holds the 2 points of the revival and the 4000 of the
    // heal.
    mind.ReceiveMessagePack({500, HIT_POINTS, 1});
    numbers.sufferHeal(nullptr, 0, 100, false, true);
    engine.run(0.1);
    EXPECT_EQ(room.sent, (std::vector<std::pair<int, int>>{{25, 2}, {25, 4000}}));
}

TEST_F(Turrets, ASweeperBurnsWhoeverStandsInItsLine)
{
    Unit& unit = player(1003, {0, 0, 8});
    Cannon& sweeper = *put("Sweeper", {0, 0, 0}).get<Cannon>();
    const int whole = unit.attrib().CurHp();
    // Signed angles keep a swing to either side of zero comparable: 350 degrees would count as
    // -10, not as the largest value.
    const auto heading = [&] { return signedAngle(anglesOf(sweeper.turnBase->localRotation()).y); };
    float least = 0, most = 0;
    ASSERT_TRUE(waitFor(
        [&] {
            least = std::min(least, heading());
            most = std::max(most, heading());
            return sweeper.state == Cannon::ActionState::FIRE;
        },
        4));
    EXPECT_GT(most - least, 50);
    engine.run(0.5); // it warns first
    EXPECT_EQ(unit.attrib().CurHp(), whole);
    // Puts the unit 8 units out along the present heading, wherever the sweep stopped. The last
    // factor sets the height to zero.
    unit.object().setPosition(Quaternion(sweeper.turnBase->rotation()) * Vector3(0, 0, 8) * Vector3(1, 0, 1));
    engine.run(0.7);
    // Nine percent of the points: 90 of 1000, give or take 2.
    EXPECT_NEAR(whole - unit.attrib().CurHp(), whole * 9 / 100, 2);
    ASSERT_TRUE(waitFor([&] { return sweeper.state == Cannon::ActionState::IDLE; }, 2.5));
    EXPECT_FALSE(World::current().find("Lance")) << "the beam is off";
    // The filter accepts everything, so an empty result means the sweeper is not among the things
    // that can be attacked.
    EXPECT_FALSE(IAttackedStatic::searchNearestTarget({0, 0, 0}, 3, nullptr, [](IAttacked&) { return true; }));
}

TEST_F(Turrets, SkillsThatLeadNowhereAreRefused)
{
    const std::pair<const char*, const char*> cases[] = {
        {"{skillEventType: PARTICLE_EMIT_ON, para1: 3}", "there is no slot 3"},
        {"{skillEventType: FIRE_BULLET, para2: 32}", "there is no bone 32"},
        {"{skillEventType: FIRE_BULLET, para1: 1}", "nothing says what bullet 1 does"},
    };
    for (const auto& [event, wrong] : cases) {
        // A fresh layer over the shared content for each case, so that exactly one problem is
        // counted and the earlier ones don't add up. The authored object takes the sweeper and
        // swaps its fire skill for the faulty event.
        Content authored(&content);
        authored.put("Wrong.yaml",
                     std::string("use: battle/turrets/Sweeper\nwith: {Cannon: {fireSkillInfo: Skill}}\nchildren:\n  - "
                                 "{name: Skill, with: "
                                 "{SkillInfo: {eventInfoRef: {resRef: self}}, SkillEventInfo: {events: [") +
                         event + "]}}}\n");
        authored.object("Wrong");
        ASSERT_EQ(authored.problems().size(), 1u) << wrong;
        EXPECT_NE(authored.problems()[0].full().find(wrong), std::string::npos) << authored.problems()[0].full();
    }
}
