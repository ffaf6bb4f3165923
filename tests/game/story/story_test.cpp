#include "game_test.h"

#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/core/text/text_res_lang.h"
#include "game/hub/ui_main_scene.h"
#include "game/net/commands/login_commands.h"
#include "game/net/sending.h"
#include "game/story/ui_stage_btn.h"
#include "game/story/ui_stage_chapter_panel.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/party.h"
#include "game/team/ui_char_select_grid.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "server/game_server.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

namespace {
class Story : public GameTest {
protected:
    void SetUp() override { RuntimeDataManager::I()->lastPlayerLevel = 200; } // no popup about levels

    void enter()
    {
        openScene("Tarvex_MainScene");
        const UIMainScene& scene = *engine.world().find("MainScene")->get<UIMainScene>();
        ASSERT_TRUE(waitFor([&] { return (arrived("IndexPanel") || arrived("StagePanel")) && scene.IsReady(); }));
    }
    void enterOffline()
    {
        GameConfig::EnableOnlineMode = false;
        InventoryNet::I();
        enter();
    }
    void enterOnline()
    {
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
        device.server.serve([this](const Request& request) { return server.play(request); });
        GameConfig::EnableOnlineMode = true;
        Sending<CmdX72GLogin> login;
        login->uId = "somebody";
        login->AutoCreatePlayer = 1;
        login.send();
        ASSERT_TRUE(waitFor([&] { return login.done(); }));
        RuntimeDataManager::I()->NeedShowNewPopup = false;
        enter();
    }

    static bool arrived(const std::string& screen)
    {
        const UIFadePanel* shown = UIMiddlePanel::Instance() ? UIMiddlePanel::Instance()->ShowingPanel() : nullptr;
        return shown && shown->object().name() == screen && shown->IsReadyFade();
    }
    void go(const std::string& button, const std::string& screen)
    {
        player.tap(button);
        ASSERT_TRUE(waitFor([&] { return arrived(screen); }, 3)) << button;
    }
    static UIStageBtn& node(size_t number)
    {
        return *Player::find("Story/Chapter").get<UIStageChapterPanel>()->stages()[number - 1];
    }
    void chooseStage(size_t number)
    {
        player.tap(node(number).object());
        ASSERT_TRUE(waitFor([&] { return arrived("StageReadyPanel"); }, 3));
    }
    // Says it, and goes away again.
    void expectNotice(const std::string& text)
    {
        EXPECT_TRUE(waitFor([&] { return sees(text); }, 2)) << text;
        engine.run(0.5);
        player.tap("ConfirmPanel/Box/Corner/Close");
        engine.run(0.5);
    }
    bool battleBegins()
    {
        return waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene") || !engine.scenes().isOpen("Tarvex_MainScene"); }, 2);
    }
    // Won are all stages up to this one, by day.
    static void comeAsFarAs(int stageId)
    {
        auto& history = InventoryNet::I()->stageHistoryGroup;
        history.InitList();
        for (int id = 10101; id <= stageId; id = id % 100 == 10 ? id + 91 : id + 1) {
            auto stage = std::make_shared<NetStageInfo>();
            stage->StageId = id;
            stage->WinCount = stage->StarOne = 1;
            history.AddNetObject(stage);
        }
        history.TriggerInfoUpdated();
    }

    GameServer server;
};

std::string chapterName(int number) { return TextResLang::get(TextResGroupEnum::Chapter, number); }
}

TEST_F(Story, AStageIsChosenAndItsBattleBegins)
{
    enterOffline();
    go("Launch", "StagePanel");
    EXPECT_TRUE(sees(chapterName(8))) << "that is how far he has come";
    for (int chapter = 7; chapter >= 1; --chapter) {
        player.tap("Story/Previous");
        EXPECT_TRUE(sees(chapterName(chapter)));
    }
    chooseStage(3);
    EXPECT_TRUE(sees("1 - 3"));
    player.tap("Ready/Next");
    EXPECT_TRUE(sees("1 - 4"));
    for (int i = 0; i < 4; ++i) player.tap("Ready/Previous");
    EXPECT_TRUE(sees("8 - 10")) << "round the end of the road";
    player.tap("Ready/Next");
    player.tap("Go/Start");
    EXPECT_TRUE(battleBegins());
    EXPECT_EQ(RuntimeDataManager::I()->battleStageInfo->stageId, 10101);
    EXPECT_EQ(RuntimeDataManager::I()->battleUnitArray.size(), 3u);
}

TEST_F(Story, TheRoadLeadsAsFarAsThePlayerHasCome)
{
    enterOffline();
    comeAsFarAs(10202);
    go("Launch", "StagePanel");
    EXPECT_TRUE(sees(chapterName(2)));
    EXPECT_TRUE(node(3).isAllowToPlay());
    EXPECT_TRUE(node(2).object().findBelow("Road")->isOn());
    EXPECT_FALSE(node(3).object().findBelow("Road")->isOn());
    player.tap(node(4).object());
    expectNotice(say(PopupText::STAGE_LOCKED));
    player.tap("Story/Next");
    expectNotice(say(PopupText::NOT_YET, say(PopupText::FINISH_CHAPTER, chapterName(2))));
    player.tap("Story/Previous");
    player.tap("Story/Next");
    EXPECT_TRUE(sees(chapterName(2)));

    player.tap("Modes/Night"); // begins where the day is done
    engine.run(0.1);
    EXPECT_TRUE(sees(chapterName(1)));
    EXPECT_EQ(node(1).stageInfo()->stageId, 20101);
    comeAsFarAs(10109);
    player.tap("Modes/Day");
    player.tap("Modes/Night");
    expectNotice(say(PopupText::NOT_YET, chapterName(1)));
    EXPECT_EQ(node(1).stageInfo()->stageId, 10101);

    // Out of the last battle of a chapter the player comes to the next one.
    comeAsFarAs(10110);
    UITransitionManager::m_TransitionParam = std::make_shared<TransitionParamString>("StagePanel", "NextStage");
    enter();
    EXPECT_TRUE(arrived("StagePanel"));
    EXPECT_TRUE(sees(chapterName(2)));
}

TEST_F(Story, BoxesOpenWithStarsAndOnlyOnce)
{
    enterOnline();
    comeAsFarAs(10110);
    RuntimeDataManager::I()->showingIndex = 0;
    go("Launch", "StagePanel");
    EXPECT_TRUE(sees("10/10"));
    player.tap("Story/Stars");
    engine.run(0.5);
    EXPECT_TRUE(sees("30"));
    player.tap("Row/StarBox/Take"); // the one that can be taken
    ASSERT_TRUE(waitFor([&] { return InventoryNet::I()->GetChapterHistory(401) && !InventoryNet::I()->GetChapterHistory(401)->CanGetReward(0, 0); }, 3));
}

// ---- the team

namespace {
class Team : public Story {
protected:
    void openParty()
    {
        RuntimeDataManager::I()->showingIndex = 0;
        go("Launch", "StagePanel");
        chooseStage(1);
        go("Go/Team", "PartyPanel");
        engine.run(0.1);
    }
    static NetPartyInfo party() { return *InventoryNet::I()->GetCurrentPartyInfo(); }
    static UIFaceIcon& icon(int unitId)
    {
        for (UIFaceIcon* face : Player::find("List/Grid").get<UICharSelectGrid>()->GetFaceIconList())
            if (face->object().isActive() && face->GetCharInfoId() == unitId) return *face;
        throw std::runtime_error("There is no such machine to choose");
    }
    // A finger rests on it, and carries it away.
    void carry(int unitId, const std::string& seat)
    {
        SceneObject& from = icon(unitId).object();
        const Vector2 way = Player::middle(Player::find(seat)) - Player::middle(from);
        from.setName("Carried");
        const int finger = player.press("Grid/Carried");
        engine.run(0.7);
        for (int step = 0; step < 8; ++step) player.move(finger, way / 8.0f);
        player.lift(finger);
        from.setName("FaceIcon");
        engine.run(0.1);
    }
    Account& serverAccount() { return *server.realm.account(InventoryNet::I()->playerInfo.Id); }
    int serverSays(int group, const char* field) { return serverAccount().row("PlayerPartyInfo", group).number(field); }
};
}

TEST_F(Team, MachinesComeByTapsAndByHand)
{
    enterOffline();
    openParty();
    player.tap("Party/Best");
    engine.run(0.1);
    const NetPartyInfo best = party();
    EXPECT_NE(best.LeaderCharInfoId, 0);
    EXPECT_NE(best.LeaderPilotInfoId, best.MemberOnePilotInfoId);
    EXPECT_GE(InventoryNet::I()->GetUnitInfo(best.LeaderCharInfoId)->GetBattlePoint(), InventoryNet::I()->GetUnitInfo(best.MemberOneCharInfoId)->GetBattlePoint());

    player.tap(icon(best.MemberOneCharInfoId).object());
    engine.run(0.1);
    EXPECT_EQ(party().MemberOneCharInfoId, 0);
    EXPECT_EQ(party().MemberOnePilotInfoId, 0);
    const int fourth = unitsByStrength()[3]->CharInfoId, fifth = unitsByStrength()[4]->CharInfoId;
    player.tap(icon(fourth).object());
    engine.run(0.1);
    EXPECT_EQ(party().MemberOneCharInfoId, fourth);
    EXPECT_NE(party().MemberOnePilotInfoId, 0);
    player.tap(icon(fifth).object()); // nobody gives way to a tap
    EXPECT_EQ(party().EnumCharInfoId(), (std::array{best.LeaderCharInfoId, fourth, best.MemberTwoCharInfoId}));

    carry(best.LeaderCharInfoId, "Seats/MemberOne");
    EXPECT_EQ(party().EnumCharInfoId(), (std::array{0, best.LeaderCharInfoId, best.MemberTwoCharInfoId}));
    carry(best.LeaderCharInfoId, "Seats/MemberOne"); // onto his own seat: out
    EXPECT_EQ(party().EnumCharInfoId(), (std::array{0, 0, best.MemberTwoCharInfoId}));
    player.tap("Seats/Leader/Pilot");
    expectNotice(say(PopupText::UNIT_BEFORE_PILOT));
}

TEST_F(Team, TheServerKnowsWhatWasChosen)
{
    enterOnline();
    openParty();
    const NetPartyInfo before = party();
    player.tap("Seats/MemberOne/Out");
    engine.run(0.1);
    go("Seats/Leader/Pilot", "SelectPilotPanel");
    player.tap(*Player::find("List/Grid").child(0)); // the best of all
    ASSERT_TRUE(waitFor([&] { return arrived("PartyPanel"); }, 3));
    const int pilot = party().LeaderPilotInfoId;
    EXPECT_NE(pilot, before.LeaderPilotInfoId);

    player.tap("Teams/Team2");
    player.tap("Party/Best");
    engine.run(0.1);
    const int second = party().LeaderCharInfoId;
    server.troubles.push_back({.command = "PartyGroup setPartyGroup", .code = 533});
    go("TitleBar/Back", "StageReadyPanel");
    engine.run(1);
    if (sees("533")) player.tap("ConfirmPanel/Box/Corner/Close");
    EXPECT_TRUE(party().IsDirty) << "the server refused it";
    go("Go/Team", "PartyPanel");
    go("TitleBar/Back", "StageReadyPanel");
    ASSERT_TRUE(waitFor([&] { return !party().IsDirty; }, 3));
    EXPECT_EQ(serverSays(before.PartyGroupId, "LeaderPilotInfoId"), pilot);
    EXPECT_EQ(serverSays(before.PartyGroupId, "MemberOneCharInfoId"), 0);
    EXPECT_EQ(serverSays(1, "LeaderCharInfoId"), second);
    EXPECT_EQ(serverAccount().own("PartyGroupId"), 1);
}
