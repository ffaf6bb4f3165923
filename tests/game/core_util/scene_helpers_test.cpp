/*
 * Checks small helpers that work on scene objects: finding by path, reporting changes of state,
 * delaying an object, keeping the frame's time and switching components by store. Callbacks write
 * words into a diary, which a test takes and compares, so both the events and their order count.
 * Objects marked by destroy() are gone only after a frame.
 */
#include "diary.h"
#include "engine/device/memory_device.h"
#include "engine/device/settings.h"
#include "game/core/util/build_target_component_info.h"
#include "game/core/util/delay.h"
#include "game/core/util/engine_object_util.h"
#include "game/core/util/game_object_state_monitor.h"
#include "game/core/util/manual_time.h"

using SceneHelpers = ObjectTest;

TEST_F(SceneHelpers, FindTheirWayInATree)
{
    SceneObject& a = SceneObject::make("A");
    SceneObject& b = SceneObject::make("B", &a);
    SceneObject& c = SceneObject::make("C", &b);
    const Witness& witness = c.add<Witness>();

    // The first part of a path stands for the object where the search starts, whatever its name:
    // here R is A.
    EXPECT_EQ(EngineObjectUtil::getChildGameObjectByPath(a, "R/B/C"), &c);
    EXPECT_EQ(EngineObjectUtil::getChildGameObjectByPath(a, "R"), &a);
    EXPECT_EQ(EngineObjectUtil::getChildGameObjectByPath(a, "R/X"), nullptr);
    // The first flag puts a slash in front, the second adds the component's type at the end.
    EXPECT_EQ(EngineObjectUtil::getObjectPathName(witness, false, true), "A/B/C/component:Witness");
    EXPECT_EQ(EngineObjectUtil::getObjectPathName(witness, true, false), "/A/B/C");
    // Only the part after the last dot is looked up.
    EXPECT_EQ(EngineObjectUtil::GetType("Some.Place.Witness"), &Witness::type());
    EXPECT_EQ(EngineObjectUtil::GetType("Nobody"), nullptr);

    std::string seen;
    EngineObjectUtil::TraverseObjectsRecur(&a,
                                           [&](Referable& thing) { seen.append(thing.concreteType().name()) += ' '; });
    EXPECT_EQ(seen, "SceneObject SceneObject SceneObject Witness ");

    // The search takes the first child of a name and does not turn back, so D under the second B
    // stays unfound.
    SceneObject::make("D", &SceneObject::make("B", &a));
    EXPECT_EQ(EngineObjectUtil::getChildGameObjectByPath(a, "R/B/D"), nullptr) << "the first B counts";
}

TEST_F(SceneHelpers, MonitorsTellWhatHappensToTheirObject)
{
    auto watch = [](GameObjectStateMonitor& monitor) {
        monitor.activeEvent.add([] { note("shown"); });
        monitor.inactiveEvent.add([] { note("hidden"); });
        monitor.destroyEvent.add([] { note("gone"); });
    };
    SceneObject& seen = SceneObject::make("seen");
    watch(seen.add<GameObjectStateMonitor>());
    // Destroying an object that is on hides it first, hence the second "hidden" before "gone".
    seen.setOn(false);
    seen.setOn(true);
    seen.destroy();
    frame();
    EXPECT_EQ(takeDiary(), "hidden shown hidden gone");

    SceneObject& unseen = SceneObject::make("unseen");
    // Switched off before the monitor is added, so there is no change to report until the end.
    unseen.setOn(false);
    watch(unseen.add<GameObjectStateMonitor>());
    unseen.destroy();
    frame();
    EXPECT_EQ(takeDiary(), "gone");
}

TEST_F(SceneHelpers, ADelayedObjectComesLater)
{
    SceneObject& object = SceneObject::make("late");
    object.add<Delay>().delayTime = 0.5f;
    // At 0.25 seconds the delay of 0.5 still holds, at 0.75 it is over.
    engine.run(0.25);
    EXPECT_FALSE(object.isActive());
    engine.run(0.5);
    EXPECT_TRUE(object.isActive());
}

TEST_F(SceneHelpers, TheClockOfTheFrameBearsAChangeOfTheCalendar)
{
    auto& first = SceneObject::make("time").add<ManualTime>();
    engine.step(0.01);
    auto& phone = static_cast<MemoryDevice&>(device());
    // The calendar jumps back five hours between two frames. The frame's length must still be the
    // engine's 0.01, while time() follows the new calendar.
    phone.utc -= std::chrono::hours(5);
    engine.step(0.01);
    EXPECT_FLOAT_EQ(ManualTime::deltaTime(), 0.01f);
    EXPECT_EQ(ManualTime::time(), Date::now());

    SceneObject& second = SceneObject::make("time again");
    second.add<ManualTime>();
    EXPECT_TRUE(second.isMarked());
    EXPECT_EQ(ManualTime::Instance(), &first);
    // The first one is kept among the survivors, and a later one is marked for removal with its
    // object.
    EXPECT_EQ(first.object().scene(), &engine.world().survivors());
}

TEST_F(SceneHelpers, ComponentsFollowTheStore)
{
    settings().set("build_target", "XIAOMI");
    Witness &logo = witness("logo"), &button = witness("button"), &other = witness("other");
    SceneObject& object = SceneObject::make("switches");
    object.setOn(false);
    auto& switches = object.add<BuildTargetComponentInfo>();
    // The array is reached through its field description as a raw pointer, so the cast must name
    // the field's exact type.
    const Field& array = *BuildTargetComponentInfo::type().field("m_ComponentInfoArray");
    using Target = GameConfig::BuildTarget;
    *static_cast<std::vector<BuildTargetComponentInfo::ComponentInfo>*>(array.in(&switches)) = {
        {Target::XIAOMI, &logo, false, ""},
        {Target::XIAOMI, &button, true, "Inactive"},
        {Target::UC, &other, false, "Inactive"}};
    // The rows are applied on waking. The first disables only the component, the second turns the
    // whole object off, and the third is for another store and changes nothing.
    object.setOn(true);
    EXPECT_FALSE(logo.isEnabled());
    EXPECT_TRUE(logo.object().isOn());
    EXPECT_FALSE(button.object().isOn());
    EXPECT_TRUE(other.isEnabled() && other.object().isOn());
}
