/*
 * Checks how scenes replace and join each other, by the order in which their Witness components
 * write into the diary. Scenes come from two sources that offer() registers: builders stored under
 * a fixed name, and a provider that makes a SlowSource whose progress the test sets by hand. A
 * request to open or close takes effect in a later frame, so the tests ask first, call frame() and
 * then read the diary. takeDiary() is also called midway to drop entries that a test doesn't care
 * about.
 */
#include "diary.h"

using SceneChange = ObjectTest;

namespace {
struct SlowSource : SceneSource {
    float read = 0;
    std::string name;
    float progress() const override { return read; }
    std::vector<SceneObject*> build() override
    {
        SceneObject& root = SceneObject::makeTemplate(name);
        root.add<Witness>();
        return {&root};
    }
};
SlowSource* slow;
}

static void offer(Engine& engine, std::vector<std::string> names)
{
    for (const std::string& name : names)
        engine.scenes().provide(name, [name]() -> std::vector<SceneObject*> {
            SceneObject& root = SceneObject::makeTemplate(name);
            root.add<Witness>();
            return {&root};
        });
    // Answers nullptr for names it doesn't serve, so a name such as "nowhere" ends up with no
    // source at all.
    engine.scenes().addProvider([](const std::string& name) -> std::unique_ptr<SceneSource> {
        if (!name.starts_with("slow")) return nullptr;
        auto source = std::make_unique<SlowSource>();
        source->name = name;
        // Only a borrowed pointer: the source belongs to whoever takes the returned unique_ptr, so
        // a test may use slow only while that request is still loading.
        slow = source.get();
        return source;
    });
}

TEST_F(SceneChange, TheOldSceneIsGoneBeforeTheNewOneIsCreated)
{
    offer(engine, {"hub", "battle"});
    engine.scenes().closed.add([](const std::string& name) { note("closed " + name); });
    engine.scenes().open("hub");
    EXPECT_FALSE(engine.scenes().isOpen("hub"));
    frame();
    SceneObject& kept = SceneObject::make("kept");
    kept.add<Witness>();
    engine.world().survive(kept);
    takeDiary();
    engine.scenes().open("nowhere");
    SceneRequest battle = engine.scenes().open("battle");
    EXPECT_TRUE(engine.scenes().isOpen("hub"));
    frame();
    EXPECT_TRUE(battle.done());
    // The first two entries come from the start of the frame, before the swap. "kept" has no
    // disabled or destroyed entry because it was told to survive.
    EXPECT_EQ(takeDiary(),
              "hub.started kept.started hub.disabled hub.destroyed closed hub battle.created battle.enabled");
    EXPECT_EQ(engine.scenes().openNames(), std::vector<std::string>{"battle"});
}

TEST_F(SceneChange, AHeldMapAndTheBattleSceneOpenTogetherInOrder)
{
    offer(engine, {"loading", "battle"});
    engine.scenes().open("loading");
    frame();
    SceneRequest map = engine.scenes().open("slow map", Scenes::Mode::REPLACE, Scenes::Timing::BACKGROUND);
    map.allowActivation(false);
    frame();
    slow->read = 1;
    frame();
    // Reading is complete, yet progress stops at 0.9 and the old scene stays open for as long as
    // activation is held back.
    EXPECT_FLOAT_EQ(map.progress(), 0.9f);
    EXPECT_TRUE(engine.scenes().isOpen("loading"));
    map.allowActivation(true);
    engine.scenes().open("battle", Scenes::Mode::ADD);
    frame();
    takeDiary();
    frame();
    EXPECT_EQ(takeDiary(), "slow map.started battle.started");
    EXPECT_EQ(engine.scenes().openNames(), (std::vector<std::string>{"slow map", "battle"}));
    engine.scenes().close("battle");
    frame();
    EXPECT_EQ(takeDiary(), "battle.disabled battle.destroyed");
}

TEST_F(SceneChange, OnlyTheLastWishIsBuiltAndTakesAllOfTheOldSceneAway)
{
    offer(engine, {"hub", "shop", "battle"});
    engine.scenes().open("hub");
    frame();
    Witness& content = witness("list", engine.world().find("hub"));
    content.object().setOn(false);
    // Without a parent the list is no longer below the hub's root, but it still counts as part of
    // that scene and must go with it. It was switched off before, so it writes "destroyed" without
    // "disabled".
    content.object().setParent(nullptr, Keep::LOCAL);
    frame();
    takeDiary();
    SceneRequest shop = engine.scenes().open("shop");
    SceneRequest battle = engine.scenes().open("battle");
    engine.scenes().open("battle");
    SceneRequest hub = engine.scenes().open("hub", Scenes::Mode::ADD); // the open one is about to go
    frame();
    // The later replacing request displaces shop, which is never built. Asking for battle twice
    // neither fails the first request nor builds the scene a second time.
    EXPECT_TRUE(shop.failed() && !battle.failed() && hub.done());
    EXPECT_EQ(takeDiary(),
              "hub.disabled hub.destroyed list.destroyed battle.created battle.enabled hub.created hub.enabled");
    EXPECT_EQ(engine.scenes().activeName(), "battle");
}

TEST_F(SceneChange, ASceneThatCannotBeReadFailsAndTouchesNothing)
{
    offer(engine, {"hub"});
    engine.scenes().provide("torn", []() -> std::vector<SceneObject*> { throw std::runtime_error("half a file"); });
    engine.scenes().open("hub");
    frame();
    expectError("no scene \"nowhere\"");
    expectError("half a file");
    for (const char* name : {"nowhere", "torn"}) {
        SceneRequest request = engine.scenes().open(name);
        frame();
        EXPECT_TRUE(request.done() && request.failed());
        EXPECT_TRUE(engine.scenes().isOpen("hub"));
        EXPECT_TRUE(engine.world().find("hub"));
    }
}
