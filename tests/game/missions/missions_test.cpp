#include "game/hub_test.h"

#include "engine/ui/button.h"
#include "game/account/mission_progress.h"
#include "game/account/server_clock.h"
#include "game/missions/ui_daily_mission_base_panel.h"
#include "game/tables/mission_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

namespace {
class Missions : public HubTest {
protected:
    static UIDailyMissionBasePanel& screen()
    {
        return *World::current()
                    .find("Hub")
                    ->findChild("Screens/MissionPanel/Missions")
                    ->get<UIDailyMissionBasePanel>();
    }
    // Keeps the rows whose object is active, in the order they are found, so front() is the row
    // the tests treat as topmost. Call it anew after each claim, since a row may then show another
    // mission.
    static std::vector<UIDailyMissionSlot*> rows()
    {
        std::vector<UIDailyMissionSlot*> shown;
        for (UIDailyMissionSlot* row : screen().object().getBelow<UIDailyMissionSlot>(false))
            if (row->object().isActive()) shown.push_back(row);
        return shown;
    }
    // Writes progress straight into the account, past the page and the server. A test may set one
    // mission twice and counts on the later record taking over; rewarded = 1 marks it as already
    // claimed.
    static void set(int mission, int count, int rewarded = 0)
    {
        const auto record = std::make_shared<NetDailyMissionInfo>();
        record->MissionId = mission;
        record->CurCount = count;
        record->Rewarded = rewarded;
        account().dailyMissionGroup.UpdateNetObject(record);
    }
    // Today's mission of this kind; a title mission has an id from 6000 on.
    static const DailyMissionInfo& mission(DailyMissionType type, int count = 0)
    {
        // A count of 0 matches whatever number the mission asks for, and the first match wins. A
        // table without such a row throws, which fails the test here and not at some later
        // comparison.
        for (const auto& mission : StaticResManager::GetInfoList<DailyMissionInfo>())
            if (mission->missionType == type && (count == 0 || mission->reqCount == count)) return *mission;
        throw std::invalid_argument("there is no such mission");
    }
    // True as soon as one box has a Take button that is both active and enabled; it doesn't tell
    // which box that is.
    static bool canTakeBox()
    {
        const SceneObject& boxes = *World::current().find("Hub")->findChild("Screens/MissionPanel/Missions/Boxes");
        return std::ranges::any_of(boxes.getBelow<UIButton>(), [](const UIButton* button) {
            return button->object().name() == "Take" && button->isActiveAndEnabled();
        });
    }
    // Hides the notice directly without tapping a button. The time before lets it come up, and the
    // time after lets it go before the next tap.
    void closeNotice()
    {
        engine.run(0.6);
        popups().GetConfirmPanel()->Hide();
        engine.run(0.6);
    }
};
}

TEST_F(Missions, ADoneMissionPaysAndFillsTheBar)
{
    enterOnline();
    go("Bar/Missions", "MissionPanel");
    savePicture("missions");
    const DailyMissionInfo& first = *rows().front()->dailyInfo();
    EXPECT_TRUE(rows().front()->canGet()) << "what can be claimed stands on top";
    player.tap("MissionRow/Take");
    // The claim travels to the server and back, so the test waits for the account to change before
    // it goes on.
    ASSERT_TRUE(waitFor([&] { return isClaimed(first); }));
    closeNotice();
    // Compares addresses of table rows: the claimed mission must have given up the top place to
    // another one.
    EXPECT_NE(rows().front()->dailyInfo(), &first);

    // Three of them open the first box; the others stay shut, and the server agrees.
    for (int more = 0; more < 2; ++more) {
        player.tap("MissionRow/Take");
        engine.run(1);
        closeNotice();
    }
    player.tap("Today/Bar");
    engine.run(0.6);
    savePicture("missions-boxes");
    player.tap("MissionBox/Take");
    // A box is itself a daily mission, whose reqCount is the number of finished missions it needs.
    const DailyMissionInfo& box = mission(DailyMissionType::DAILY_FINISH_COUNT, 3);
    ASSERT_TRUE(waitFor([&] { return isClaimed(box); }));
    closeNotice();
    // Both boxes read the same counter. Taking the box for 3 neither uses the count up nor counts
    // as a finished mission, so the box for 6 stands at 3, not at 0 or 4.
    EXPECT_EQ(GetCurrentCount(mission(DailyMissionType::DAILY_FINISH_COUNT, 6)), 3);
    player.tap("MissionPanel/Missions/Boxes/Box/Close");
    engine.run(0.6);

    player.tap(screen().GetToggleBtn(DAILY_MISSION_PANEL_TYPE::Main)->object());
    engine.run(0.2);
    savePicture("missions-main");
    // Copied by value, because the row moves on to its next step after the claim. A row at step 0,
    // for instance, must leave the account at step 1.
    const MissionSlotData before = *rows().front()->mainInfo();
    EXPECT_TRUE(before.isClear());
    player.tap("MissionRow/Take");
    EXPECT_TRUE(waitFor([&] { return currentStep(*before.m_MainInfo) == before.m_SubInfoIndex + 1; }));
    closeNotice();
    screen().OpenTitlePage();
    engine.run(0.2);
    savePicture("missions-title");
    go("TitleBar/Back", "IndexPanel");
    go("Bar/Missions", "MissionPanel");
    EXPECT_EQ(screen().m_PanelType(), DAILY_MISSION_PANEL_TYPE::Rank) << "the page that was left";
}

TEST_F(Missions, MealsFollowTheClock)
{
    enterAlone();
    go("Bar/Missions", "MissionPanel");
    // Writes each visible meal as its number, with "!" if it can be claimed: "2!" is the second
    // meal, ready, and an empty string means no meal row at all.
    const auto shown = [&](int hour, int minute) -> std::string { // which meal is shown, and whether it can be claimed
        state().ServerDateTime = Date(2026, 5, 4, hour, minute);
        // The page has to notice the new time by itself within this run. Starting at 5:59:00, 1.1
        // seconds more still end before six, so the checks just before the hour hold.
        engine.run(1.1); // the page stays open
        std::string meals;
        for (UIDailyMissionSlot* row : rows())
            if (row->dailyInfo()->missionType == DailyMissionType::ENERGY_CHECK_IN)
                meals += std::to_string(row->dailyInfo()->reqCount) + (row->canGet() ? "!" : "");
        return meals;
    };
    for (int meal : {1, 2, 3}) set(mission(DailyMissionType::ENERGY_CHECK_IN, meal).missionId, 0);
    EXPECT_EQ(shown(5, 59), "1");
    EXPECT_EQ(shown(6, 0), "1!");
    // The first meal was never claimed, yet at noon it gives way to the second.
    EXPECT_EQ(shown(12, 0), "2!");
    set(mission(DailyMissionType::ENERGY_CHECK_IN, 2).missionId, 0, 1);
    // With the second meal claimed, the third is shown ahead of its hour but can't be taken until
    // 18:00.
    EXPECT_EQ(shown(17, 59), "3");
    EXPECT_EQ(shown(18, 0), "3!");
    set(mission(DailyMissionType::ENERGY_CHECK_IN, 3).missionId, 0, 1);
    EXPECT_EQ(shown(23, 59), "");
}

TEST_F(Missions, WithoutAServerABoxPaysOnceAndOnlyWhenItIsReached)
{
    enterAlone();
    // Everything starts at zero, so that only the three missions set below can count towards a
    // box.
    for (const auto& one : StaticResManager::GetInfoList<DailyMissionInfo>()) set(one->missionId, 0);
    set(mission(DailyMissionType::DRAWEGG_COUNT).missionId, 1, 1);
    set(mission(DailyMissionType::CHAR_LEVELUP_COUNT).missionId, 3, 1);
    set(mission(DailyMissionType::STAGE_HARD_COUNT).missionId, 3, 0);
    go("Bar/Missions", "MissionPanel");
    player.tap("Today/Bar");
    engine.run(0.6);
    // All three missions are done, but a box counts claimed ones: two carry rewarded = 1, and the
    // third is still to be taken.
    EXPECT_FALSE(canTakeBox()) << "two of three";
    player.tap("MissionPanel/Missions/Boxes/Box/Close");
    engine.run(0.6);
    player.tap("MissionRow/Take");
    closeNotice();
    // Read after the third mission has paid, so the 3000 below come from the box alone. The
    // leading :: reaches the account, since plain player is the fixture's tapping hand.
    const int cash = ::player().Cash;
    player.tap("Today/Bar");
    engine.run(0.6);
    player.tap("MissionBox/Take");
    closeNotice();
    EXPECT_EQ(::player().Cash, cash + 3000);
    EXPECT_FALSE(canTakeBox());
}

TEST_F(Missions, EachMissionLeadsToWhereItIsDone)
{
    enterAlone();
    // Lowers the level to make locked buttons appear and keeps the old value, which is put back
    // right after the check.
    const int level = std::exchange(::player().Level, 5);
    go("Bar/Missions", "MissionPanel");
    savePicture("missions-locked");
    EXPECT_TRUE(sees(say(UIText::OPENS_LATER, 13))) << "a button that leads nowhere says so";
    ::player().Level = level;
    using enum DailyMissionSubType;
    // A row without a level gets 0, which skips the locked check in the loop.
    struct {
        DailyMissionSubType type;
        const char* screen;
        int level;
    } const ways[] = {{Shop_UsePiboCoin, "ShopPanel"},
                      {Draw_Card, "DrawEggPanel"},
                      {Upgrade_Tarvex, "TarvexListPanel"},
                      {Upgrade_Pilot, "PilotListPanel"},
                      {Clear_Mission, "StagePanel"},
                      {Clear_Hard_Mission, "StagePanel"},
                      {Clear_EventStage, "EventStagePanel", 13},
                      {Clear_PVPBattle, "ColiseumPanel", 10},
                      {Clear_StarWar, "StarWarPanel", 16},
                      {Clear_FortressReset, "FortressPanel", 6},
                      {Guild, "GuildPanel"},
                      {Clear_Expedition, "ExpeditionPanel"},
                      {Upgrade_Ship, "ShipListPanel"},
                      {Clear_Faction_War, "FactionWarPanel", 15},
                      {Daily_Check_In, "LoginBonusPanel"}};
    // A gated row is tried one level short first: for 13, level 12 brings the notice and stays on
    // the page, and level 13 opens the panel. The level then stays, so Guild, Expedition and Ship
    // run at 6; moving rows changes that.
    for (const auto& [type, target, level] : ways) {
        if (level) {
            ::player().Level = level - 1;
            screen().OnGoBtnPressFunction(type, 1);
            expectNotice(say(PopupText::OPENS_AT_LEVEL, level));
            EXPECT_EQ(HubTest::shown(), "MissionPanel");
            ::player().Level = level;
        }
        screen().OnGoBtnPressFunction(type, 10203);
        ASSERT_TRUE(arrives(target)) << target;
        UIMiddlePanel::Instance()->BackToLastPanel();
        ASSERT_TRUE(arrives("MissionPanel")) << target;
    }
    // A stage to win is on the page of its chapter.
    screen().UpdatePage(DAILY_MISSION_PANEL_TYPE::Main);
    UIDailyMissionSlot& row = *rows().front();
    const Ref<MainMissionInfo>& stages = StaticResManager::GetInfoList<MainMissionInfo>().front();
    // Pins the table entry on which the expected showingIndex of 2 rests, so a change in the table
    // is reported here.
    ASSERT_EQ(stages->subMissionInfo[7].reqCount, 10305);
    // Puts a chosen step into an existing row, which makes the check independent of how far the
    // account has come.
    row.SetupSlot(MissionSlotData{stages, 7, 0});
    row.OnGoBtnPress();
    ASSERT_TRUE(arrives("StagePanel"));
    EXPECT_EQ(state().showingIndex, 2);
    EXPECT_EQ(state().showingHardMode, 0) << "the mission before has led him to the night";
    UIMiddlePanel::Instance()->BackToLastPanel();
    ASSERT_TRUE(arrives("MissionPanel"));

    // Titles live on the mission page itself, so this switches the page type and leaves the panel
    // open.
    screen().OnGoBtnPressFunction(Rank_Title, 1);
    EXPECT_EQ(screen().m_PanelType(), DAILY_MISSION_PANEL_TYPE::Rank);
    for (DailyMissionSubType exchange : {Buy_Energy, Buy_GCoin}) {
        screen().OnGoBtnPressFunction(exchange, 1);
        EXPECT_TRUE(popups().GetPopup("PiboExchangePanel")->IsDisplay());
        // Hidden before the next round, or the second exchange would pass on the popup left by the
        // first.
        popups().GetPopup("PiboExchangePanel")->Hide();
        engine.run(0.6);
    }
}
