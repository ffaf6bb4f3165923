/*
 * Checks that the loading scene leads into a battle when a stage is set and home when none is set
 * or its map cannot be opened. While it loads, the frame rate drops to 16, and it must be back at
 * 60 however the scene ends. The last test takes SceneUnloadTracker alone, with empty scenes, to
 * see when its action runs.
 */
#include "game_test.h"
#include "keep_picture.h"

#include "engine/render/graphics.h"
#include "engine/ui/slider.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/scenes/scene_unload_tracker.h"
#include "game/scenes/ui_loading_scene.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"

// From the hub into a battle and back.
struct LoadingScene : GameTest {
    void SetUp() override
    {
        openScene("Tarvex_LoginScene");
        // Tables and account load separately, and the tests need both. If this fails, the body of
        // the test is not run.
        ASSERT_TRUE(waitFor([] {
            return StaticResManager::I()->loadFinished && InventoryNet::I() && InventoryNet::I()->loadFinished;
        }));
        state = RuntimeDataManager::I();
        state->SetDefaultBattleInfo();
        device.targetFrameRate = 60;
    }
    static bool isOpen(const char* name) { return Scenes::current().isOpen(name); }

    Ref<RuntimeDataManager> state;
};

TEST_F(LoadingScene, LeadsIntoABattleAndHome)
{
    const StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(10101);
    state->battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(10101);
    openScene("Tarvex_LoadingScene");
    EXPECT_EQ(device.targetFrameRate, 16);
    EXPECT_TRUE(sees("%"));
    {
        const auto graphics = Graphics::offscreen(1280, 720);
        // Draws the picture in a step of no length, so that the loading scene is still there. The
        // graphics exist only inside this block.
        engine.step(0);
        keepPicture("loading");
    }
    EXPECT_TRUE(waitFor([] { return isOpen("Tarvex_StoryBattleScene"); }));
    // The map is a scene of its own, open beside the battle scene.
    EXPECT_TRUE(isOpen(stage->levelName.c_str()));
    EXPECT_EQ(device.targetFrameRate, 60);

    state->battleStageInfo = nullptr;
    openScene("Tarvex_LoadingScene");
    EXPECT_FALSE(isOpen("Tarvex_StoryBattleScene"));
    EXPECT_TRUE(waitFor([] { return isOpen("Tarvex_MainScene"); }));
    EXPECT_EQ(device.targetFrameRate, 60);
}

TEST_F(LoadingScene, LeadsHomeWhenTheMapCannotBeOpened)
{
    StageInfo& stage = *StaticResManager::GetInfoByID<StageInfo>(10101);
    // This changes the row in the table itself. With no reference and a name that no scene has,
    // the map can't be found.
    stage.levelRef = nullptr;
    stage.levelName = "Map_Nowhere";
    state->battleStageInfo = &stage;
    expectError("Map_Nowhere");
    openScene("Tarvex_LoadingScene");
    EXPECT_TRUE(waitFor([] { return isOpen("Tarvex_MainScene"); }));
    // The stage is cleared on failure, or the next loading scene would try the same map again.
    EXPECT_FALSE(state->battleStageInfo);
}

TEST_F(LoadingScene, PutsEverythingBackWhenItIsCutOff)
{
    openScene("Tarvex_LoadingScene");
    EXPECT_EQ(device.targetFrameRate, 16);
    openScene("Tarvex_LoginScene");
    EXPECT_EQ(device.targetFrameRate, 60);
}

// What a battle has loaded goes when its map has gone, or when the map has never come.
TEST_F(LoadingScene, SceneTrackerFiresOnce)
{
    // Empty scenes will do, since the tracker is only concerned with scenes coming and going.
    for (const char* name : {"Loading", "Map", "Hub", "Next"})
        Scenes::current().provide(name, [] { return std::vector<SceneObject*>(); });
    for (const bool comes : {true, false}) {
        openScene("Loading");
        diary.clear();
        const auto tracker = std::make_shared<SceneUnloadTracker>("Map");
        tracker->unloadAction.add([] { note("free"); });
        tracker->attach();
        // Case one opens the awaited map, case two another scene in its place. In neither may the
        // action run yet; it runs when the following scene, Hub, opens.
        openScene(comes ? "Map" : "Next");
        EXPECT_EQ(takeDiary(), "");
        openScene("Hub");
        EXPECT_EQ(takeDiary(), "free");
        // The tracker is still held here, so the silence shows that it fires once and not that it
        // was destroyed.
        openScene("Map");
        openScene("Hub");
        EXPECT_EQ(takeDiary(), "");
    }
}
