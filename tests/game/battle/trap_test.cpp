/*
 * Puts units into stage traps and checks who is caught, how often, and that the effects end. Traps
 * come from authored content or are built in code with a chosen type, and units are moved in and
 * out by setting their position. The engine has to run after each such move before the trap's
 * answer can be read. Answers come as hit points, attribute modifiers, disabled control, the
 * victim component's record of triggered traps, or a diary of events whose order matters.
 */
#include "battlefield.h"

#include "game/battle/minds/unit_player.h"
#include "game/battle/stage/trap_area.h"
#include "game/battle/stage/unit_trap_victim.h"
#include "game/tables/skills/buff_info.h"

class Traps : public Battlefield {
protected:
    // Returns the first trap found in the made object, which need not sit on its root. Unlike the
    // fixture for stage things, this doesn't step the engine, so the caller can still change the
    // trap's settings before its first frame.
    TrapArea& put(const std::string& name, const Vector3& place)
    {
        SceneObject& made = content.make("battle/traps/" + name);
        EXPECT_TRUE(content.problems().empty()) << content.problems().front().full();
        made.setLocalPosition(place);
        return *made.getFirstBelow<TrapArea>();
    }
    // A trap without a collider: it only affects whom the test says.
    TrapArea& put(TrapTypeEnum type, const Vector3& place = {0, 0, 0})
    {
        SceneObject& object = SceneObject::make("Trap");
        object.setLocalPosition(place);
        // The trigger sphere reaches 2 units from the trap's place, so a unit at {1, 0, 0} stands
        // inside and one at {9, 0, 0} outside.
        SphereCollider& area = object.add<SphereCollider>();
        area.setTrigger(true);
        area.setRadius(2);
        TrapArea& trap = object.add<TrapArea>();
        trap.trapType = type;
        return trap;
    }
    static void walkTo(Unit& unit, const Vector3& place) { unit.object().setPosition(place); }
    static int modifier(Unit& unit, UnitAttribModifierEnum type) { return unit.attrib().getModifier(type); }
};

TEST_F(Traps, AFenceHurtsOnceASecondForAsLongAsSomebodyStaysInIt)
{
    Unit& unit = player(1003, {0, 0, 0});
    TrapArea& fence = put("Fence", {0, 0, 0});
    fence.paraVector = {0, 0, 0};
    fence.paraPrefab = nullptr;
    // Six percent in whole numbers: with 1000 hit points the share is 60. The check below allows 1
    // point of difference for rounding.
    const int most = unit.attrib().CurAttrib().hpMax, share = most * 6 / 100;
    int hits = 0;
    unit.beingHitEvent.add([&](Unit*, AttackDamageEventArgs*) { ++hits; });
    engine.run(0.5);
    EXPECT_EQ(hits, 1);
    EXPECT_NEAR(most - unit.attrib().CurHp(), share, 1);
    EXPECT_TRUE(unit.get<UnitTrapVictim>()->QueryTriggeredTrapName("Fence"));
    // 2.5 seconds have passed by now. One hit at entry and one after each full second make three.
    engine.run(2);
    EXPECT_EQ(hits, 3);
    walkTo(unit, {0, 0, 9});
    engine.run(2);
    EXPECT_EQ(hits, 3);
    walkTo(unit, {0, 0, 0});
    engine.run(0.1);
    EXPECT_EQ(hits, 4) << "who comes back is hurt at once";
}

TEST_F(Traps, EntriesAreCountedAndToldOnce)
{
    Unit &first = player(1003, {0, 0, 0}), &second = player(1004, {9, 0, 0});
    TrapArea& trap = put(TrapTypeEnum::NONE);
    // Two entries in total, at least one second apart. Both settings are made before the first
    // frame, in which the first unit already stands inside.
    trap.triggerLimit = 2;
    trap.triggerInterval = 1;
    trap.triggerFirstEnterEvent.add([] { note("first"); });
    trap.triggerLastExitEvent.add([] { note("empty"); });
    trap.triggerVictimEnterEvent.add(
        [&](TrapVictim* victim) { note(&victim->object() == &first.object() ? "in1" : "in2"); });
    trap.triggerVictimExitEvent.add(
        [&](TrapVictim* victim) { note(&victim->object() == &first.object() ? "out1" : "out2"); });
    trap.triggerLimitZeroEvent.add([] { note("spent"); });
    engine.run(0.1);
    EXPECT_EQ(takeDiary(), "first in1");
    walkTo(second, {0.5f, 0, 0});
    // About 0.6 seconds after the first entry the second unit is still kept waiting. The next 0.6
    // seconds carry it past the interval, and its entry uses up the limit.
    engine.run(0.5);
    EXPECT_EQ(takeDiary(), "") << "too soon after the other";
    engine.run(0.6);
    EXPECT_EQ(takeDiary(), "in2 spent");
    walkTo(first, {20, 0, 0});
    engine.run(0.1);
    walkTo(first, {0, 0, 0});
    engine.run(2);
    EXPECT_EQ(takeDiary(), "out1") << "it takes nobody in any more, and keeps whom it has";
    // Destroying the trap has to release the unit still inside, and the exit is told before the
    // trap reports itself empty.
    trap.DestroyTrap();
    engine.run(0.1);
    EXPECT_EQ(takeDiary(), "out2 empty");
}

TEST_F(Traps, OnlyThoseWhomItMeansEnter)
{
    Unit &own = player(1003, {0, 0, 0}), &other = enemy(2001, {1, 0, 0});
    other.unitControllerComponent->setEnabled(false);
    // The list is indexed by side number, and a side past its end falls back to the flag for
    // others. With {1, 1} and false, side 1 finds a 1 and enters, while side 2 has no entry and
    // stays out. With {1, 0, 1} side 1 finds a 0 and stays out. The players-only flag shuts the
    // enemy out even where its side would pass.
    const struct {
        std::vector<uint8_t> sides;
        bool others;
        bool playersOnly;
        bool takesOwn, takesOther;
    } cases[] = {
        {{}, true, false, true, true},
        {{1, 1}, false, false, true, false}, // the enemy's side is 2
        {{1, 0, 1}, true, false, false, true},
        {{}, true, true, true, false},
    };
    for (const auto& [sides, others, playersOnly, takesOwn, takesOther] : cases) {
        TrapArea& trap = put(TrapTypeEnum::NONE);
        trap.affectSideId = sides;
        trap.affectOtherSideId = others;
        trap.affectPlayerOnly = playersOnly;
        engine.run(0.1);
        EXPECT_EQ(trap.isVictim(*own.get<UnitTrapVictim>()), takesOwn);
        EXPECT_EQ(trap.isVictim(*other.get<UnitTrapVictim>()), takesOther);
        trap.DestroyTrap();
        engine.run(0.1);
    }
}

// However it ends: nobody stays frozen, slowed or marked.
TEST_F(Traps, WhatATrapDidEndsWithIt)
{
    Unit& unit = player(1003, {0, 0, 0});
    // Each ending gets both traps, although some act on the unit instead. The loop runs them one
    // after another on the same unit.
    const std::pair<const char*, std::function<void(TrapArea&, TrapArea&)>> endings[] = {
        {"it walks away",
         [&](TrapArea&, TrapArea&) {
             walkTo(unit, {20, 0, 0});
         }},
        {"it goes to the bench", [&](TrapArea&, TrapArea&) { unit.object().setOn(false); }},
        {"it dies", [&](TrapArea&, TrapArea&) { unit.attrib().setDead(nullptr); }},
        {"the traps are switched off",
         [&](TrapArea& a, TrapArea& b) { a.object().setOn(false), b.object().setOn(false); }},
        {"the traps are gone", [&](TrapArea& a, TrapArea& b) { a.DestroyTrap(), b.DestroyTrap(); }},
    };
    for (const auto& [name, end] : endings) {
        TrapArea &prison = put(TrapTypeEnum::PRISON), &tar = put(TrapTypeEnum::MODIFY_UNIT_ATTRIB);
        tar.paraUnitAttribModifers = {{UnitAttribModifierEnum::MOVE_SPEED_GAIN, -50}};
        engine.run(0.1);
        EXPECT_TRUE(unit.ControlDisabled()) << name;
        EXPECT_EQ(modifier(unit, UnitAttribModifierEnum::MOVE_SPEED_GAIN), -50) << name;
        // Some endings destroy the traps, so they are held by Ref here; the plain references must
        // not be used after the ending has run.
        const Ref<TrapArea> both[] = {&prison, &tar};
        end(prison, tar);
        engine.run(0.1);
        EXPECT_FALSE(unit.ControlDisabled()) << name;
        EXPECT_EQ(modifier(unit, UnitAttribModifierEnum::MOVE_SPEED_GAIN), 0) << name;
        // Undoes whatever the ending left behind, so that the next one starts alike: remaining
        // traps go, the unit is switched on, revived if it died, and put back at the origin.
        for (const Ref<TrapArea>& left : both)
            if (left) left->DestroyTrap();
        unit.object().setOn(true);
        if (unit.attrib().revive(true)) unit.onRevive();
        walkTo(unit, {0, 0, 0});
        engine.run(0.1);
    }
}

TEST_F(Traps, TheInvincibleFeelItWhenThatEnds)
{
    Unit& unit = player(1003, {0, 0, 0});
    BuffInfo& charm = SceneObject::make("Charm").add<BuffInfo>();
    charm.modifierType = UnitAttribModifierEnum::INVINCIBLE;
    charm.modifierValue = 1;
    charm.duration = 1;
    unit.attrib().addBuff(charm, 0, 0, true);
    TrapArea& spikes = put("Spikes", {0, 0, 0});
    const int whole = unit.attrib().CurHp();
    // Halfway through the one second of invincibility the unit counts as a victim, yet the trap
    // has not triggered on it. It never leaves the spikes, so the later damage shows that the trap
    // tries again without a new entry.
    engine.run(0.5);
    EXPECT_TRUE(spikes.isVictim(*unit.get<UnitTrapVictim>()));
    EXPECT_FALSE(unit.get<UnitTrapVictim>()->QueryTriggeredTrapName("Spikes"));
    EXPECT_EQ(unit.attrib().CurHp(), whole);
    engine.run(1.5);
    EXPECT_TRUE(unit.get<UnitTrapVictim>()->QueryTriggeredTrapName("Spikes"));
    EXPECT_LT(unit.attrib().CurHp(), whole);
}

TEST_F(Traps, WhoIsCaughtInALeapDoesNotHangInHisCage)
{
    Unit& unit = player(1003, {20, 0, 0});
    put(TrapTypeEnum::PRISON);
    // At a height of 1.2 the unit is already within the sphere's radius of 2, so it can be caught
    // before it lands. Its height must still come down to the ground.
    walkTo(unit, {0, 1.2f, 0});
    ASSERT_TRUE(waitFor([&] { return unit.ControlDisabled(); }, 1));
    EXPECT_NEAR(unit.object().position().y, 0, 0.05f);
}

TEST_F(Traps, ACageStandsRoundWhoeverSteppedInAndFallsSoonerWhenShaken)
{
    Unit& unit = player(1003, {0, 0, 0});
    auto* hands = unit.object().get<UnitPlayer>();
    for (const bool shakes : {false, true}) {
        TrapArea& snare = put("Snare", {0.8f, 0, 0});
        ASSERT_TRUE(waitFor([&] { return unit.ControlDisabled(); }, 1));
        const double caught = clocks().game();
        // Starts beyond the accepted distance, so finding no cage at all fails the check. The
        // snare itself lies 0.8 away, so a cage left at the snare's place would fail as well.
        float away = 9;
        for (const Ref<Collider>& near : physics().inSphere(unit.object().position(), 2))
            if (const auto* trap = near->object().get<TrapArea>(); trap && trap->trapType == TrapTypeEnum::PRISON)
                away = Vector3B::HDistance(trap->object().position(), unit.object().position());
        EXPECT_LT(away, 0.1f);
        // Five presses and five releases in turn, without a frame between them. They cut the
        // captivity from 6 seconds to about 1.
        for (int i = 0; i < 10 && shakes; ++i) hands->onAttackButtonPressed(i % 2 == 0);
        ASSERT_TRUE(waitFor([&] { return !unit.ControlDisabled(); }, 9));
        EXPECT_NEAR(clocks().game() - caught, shakes ? 1 : 6, 0.2);
        snare.DestroyTrap();
        engine.run(0.1);
    }
}

TEST_F(Traps, AGateLeadsToTheOtherOneAndNobodyIsSentBackWhoStaysThere)
{
    Unit& unit = player(1003, {0, 0, 0});
    put("Gates", {0, 0, 8});
    const auto place = [&] { return unit.object().position().z; };
    // Eight looks over four seconds: a unit bounced between the gates would be seen at the wrong
    // end. The arrival places lie 4.5 to either side of the middle at z = 8, which gives 12.5 and
    // 3.5.
    for (int i = 0; i < 8; ++i) {
        engine.run(0.5);
        EXPECT_NEAR(place(), 12.5, 0.5);
    }
    walkTo(unit, {0, 0, 16});
    engine.run(0.3);
    EXPECT_NEAR(place(), 3.5, 0.5);
}

TEST_F(Traps, ABoulderThrowsDownWhoeverStandsInItsWay)
{
    Unit& unit = player(1003, {0, 0, 14});
    SceneObject& boulder = put("Boulder", {0, 1.6f, 0}).object();
    const int whole = unit.attrib().CurHp();
    engine.run(1);
    EXPECT_GT(boulder.position().z, 4);
    EXPECT_EQ(unit.attrib().CurHp(), whole);
    ASSERT_TRUE(waitFor([&] { return unit.attrib().CurHp() < whole; }, 2));
    const int hurt = unit.attrib().CurHp();
    engine.run(2);
    EXPECT_GT(boulder.position().z, 18) << "it rolls on";
    // The boulder has rolled past by now, and the points are unchanged since the first hit: it
    // strikes a unit once, not in every frame of contact.
    EXPECT_EQ(unit.attrib().CurHp(), hurt);
}
