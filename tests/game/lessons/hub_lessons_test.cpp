#include "newcomer_test.h"

#include "game/lessons/ui_tutor_main_scene.h"

namespace {
class HubLessons : public NewcomerTest {
protected:
    // Has won the first fight, and nothing else.
    void comeHome()
    {
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
        serve();
        Sending<CmdX72GLogin> login;
        login->uId = "newcomer";
        login->AutoCreatePlayer = 1;
        login.send();
        ASSERT_TRUE(waitFor([&] { return login.done(); }));
        won(10000);
        openScene("Tarvex_MainScene");
    }
    // The account and the server know it.
    void won(int stage, int stars = 3)
    {
        Row& row = server.realm.account(account().playerInfo.Id)->row("PlayerStageInfo", stage);
        auto history = std::make_shared<NetStageInfo>();
        history->StageId = stage;
        history->PlayCount = history->WinCount = 1;
        history->StarOne = stars > 0, history->StarTwo = stars > 1, history->StarThree = stars > 2;
        for (const char* count : {"PlayCount", "WinCount"}) row.set(count, 1);
        row.set("StarOne", stars > 0), row.set("StarTwo", stars > 1), row.set("StarThree", stars > 2);
        account().stageHistoryGroup.UpdateNetObject(history);
    }
};
}

// Screens that are not built yet may be called as they like; their lessons wait.
TEST_F(HubLessons, AllThatALessonNamesIsThere)
{
    enterAlone();
    const SceneObject& hub = *engine.world().find("Hub");
    for (const HubLesson& lesson : HubLesson::all())
        for (const LessonStep& step : lesson.steps) {
            if (step.at.empty()) continue;
            const std::string path = step.what == LessonStep::Do::READY ? "Screens/" + step.at : step.at;
            const SceneObject* screen = hub.findChild(path.substr(0, path.find('/', path.find('/') + 1)));
            if (screen && screen->tag() == "NotYet") continue;
            EXPECT_TRUE(hub.findChild(path)) << lesson.name << ": " << path;
        }
}

TEST_F(HubLessons, ANewcomerIsLedFromHomeIntoTheStory)
{
    comeHome();
    hears(47, 20);
    savePicture("lesson_hub_1");
    goOn(47);
    hears(19);
    savePicture("lesson_hub_2");
    follow(19, "Launch");
    hears(20);
    savePicture("lesson_hub_3");
    follow(20, "StageNode");
    hears(21);
    savePicture("lesson_hub_4");
    follow(21, "Start");
    EXPECT_FALSE(UITutorSystem::InTutorMode);
    EXPECT_TRUE(opens("Tarvex_StoryBattleScene"));
}
