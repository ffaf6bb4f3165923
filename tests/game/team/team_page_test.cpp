/*
 * Plays the page on which a player puts machines and a ship together for an event fight. A test
 * enters the hub, opens the page for one kind of fight and then taps, carries or presses as a
 * player would. What the page has understood is read back from its team, as ids in the order of
 * the seats. Other state, such as bonuses, plays of the day, the season and a server's refusal, is
 * set directly before the step that depends on it.
 */
#include "game/hub_test.h"

#include "engine/input/input.h"
#include "engine/ui/button.h"
#include "engine/ui/event_system.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config_manager.h"
#include "game/team/party.h"
#include "game/team/team_page.h"
#include "game/team/ui_char_select_grid.h"
#include "game/team/ui_event_bf_tarvex_panel.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

namespace {
class TeamFight : public HubTest {
protected:
    static TeamPage& page() { return *Player::find("EventTeamPanel/Fight/Team").get<TeamPage>(); }
    // Empty seats leave no gap in this list: with the leader and MemberTwo taken and MemberOne
    // free, it holds two ids.
    static std::vector<int> units()
    {
        std::vector<int> units;
        for (const UnitPilotObj& member : page().team) units.push_back(member.tarvexId);
        return units;
    }
    SceneObject& icon(int unitId)
    {
        for (UIFaceIcon* face : Player::find("Fight/Team/Machines").getBelow<UIFaceIcon>(false))
            if (face->GetCharInfoId() == unitId) return face->object();
        // Throwing ends the test here with a clear message, so callers can use the reference
        // without a check.
        throw std::runtime_error("There is no such machine to choose");
    }
    void carry(int unitId, const std::string& seat) { HubTest::carry(icon(unitId), seat); }
    // It has to return void, because ASSERT_TRUE leaves its function with a plain return.
    void open(EventBfTarvexPanelType type)
    {
        UIEventBFTarvexPanel::Open(type);
        ASSERT_TRUE(arrives("EventTeamPanel"));
        engine.run(0.1);
    }
};
}

TEST_F(TeamFight, ThoseWithABonusGoFirst)
{
    enterAlone();
    const auto strongest = unitsByStrength();
    auto& bonus = RuntimeDataManager::I()->SpecialEventStageData->m_BonusUnitList;
    // A higher bonus goes before greater strength: the ninth strongest with 150 leads, the eighth
    // with 50 follows, and the strongest of all, without a bonus, fills the third seat. Id 9999
    // has the highest bonus but gets no seat.
    bonus = {{strongest[7]->CharInfoId, 50}, {strongest[8]->CharInfoId, 150}, {9999, 300}};
    UIEventBFTarvexPanel::Open(EventBfTarvexPanelType::EventBf);
    ASSERT_TRUE(arrives("EventTeamPanel"));
    player.tap("Team/Best");
    engine.run(0.5);
    EXPECT_EQ(page().team.size(), 3u);
    EXPECT_EQ(page().team[0].tarvexId, strongest[8]->CharInfoId);
    EXPECT_EQ(page().team[1].tarvexId, strongest[7]->CharInfoId);
    EXPECT_EQ(page().team[2].tarvexId, strongest[0]->CharInfoId);
    EXPECT_EQ(page().Choices().size(), strongest.size()) << "each stands there once";
    savePicture("team_for_event");

    // All others stand beside them, in a strip that fingers and keys move.
    const UIFaceIcon &first = *page().Choices().front(), &last = *page().Choices().back();
    const auto isInView = [](const UIFaceIcon& icon) { return icon.m_IconBtn->isInReach(); };
    EXPECT_TRUE(sees(say(UIText::MY_UNITS)));
    EXPECT_FALSE(isInView(last));
    for (int swipe = 0; swipe < 3; ++swipe) player.drag("Machines/List", {-600, 0});
    EXPECT_TRUE(isInView(last));
    const auto press = [&](const char* key) {
        input().pressKey(key, true);
        engine.run(0.1);
        input().pressKey(key, false);
        engine.run(0.1);
    };
    // Keys move on from what is selected, so the way back begins at the last icon. The limit of 30
    // presses ends the loops even if the strip stands still, and the expectation after each then
    // fails.
    UIEventSystem::current()->select(&last.object());
    for (int i = 0; i < 30 && !isInView(first); ++i) press("Left");
    EXPECT_TRUE(isInView(first));
    for (int i = 0; i < 30 && !isInView(last); ++i) press("Right");
    EXPECT_TRUE(isInView(last));
}

TEST_F(TeamFight, MachinesComeByTapsAndByHandUnlessTheyAreTired)
{
    enterAlone();
    const auto strongest = unitsByStrength();
    const int first = strongest[0]->CharInfoId, second = strongest[1]->CharInfoId, third = strongest[2]->CharInfoId;
    // One play on this day is what makes the third machine tired. The record must be there before
    // the page opens.
    const auto day = std::make_shared<NetChallengeUnitInfo>();
    day->CharInfoId = third, day->DayPlayCount = 1;
    account().challengeUnitGroup.UpdateNetObject(day);
    open(EventBfTarvexPanelType::Challenge);
    player.tap(icon(first));
    carry(second, "Seats/MemberTwo");
    EXPECT_EQ(units(), (std::vector{first, second})) << "no click follows the drop";
    // The second machine leaves MemberTwo and pushes the first one out of the leader's seat, so
    // one id is left of two.
    carry(second, "Seats/Leader");
    EXPECT_EQ(units(), (std::vector{second}));
    carry(third, "Seats/MemberOne"); // it only moves the list
    EXPECT_EQ(units(), (std::vector{second}));
    player.tap(icon(third));
    expectNotice(say(PopupText::WAKE_UP, GameConfig::ChallengeResetReqGoldcoin));
    carry(second, "Seats/Leader"); // onto its own seat: out
    EXPECT_TRUE(units().empty());
    // The automatic choice has to pass over the tired machine as well, though it is among the
    // three strongest.
    player.tap("Team/Best");
    engine.run(0.1);
    EXPECT_EQ(std::ranges::count(units(), third), 0);
}

TEST_F(TeamFight, EachFightKeepsItsTeamAndItsShip)
{
    enterOnline();
    open(EventBfTarvexPanelType::FactionWar);
    go("Ship/Choose", "SelectShipPanel");
    go("TitleBar/Back", "EventTeamPanel");
    EXPECT_TRUE(sees(say(UIText::TAKE_THIS_TEAM)));
    savePicture("team_faction_war");
    player.tap("Team/Start");
    expectNotice(say(PopupText::CHOOSE_UNIT_FIRST));
    go("TitleBar/Back", "IndexPanel");

    open(EventBfTarvexPanelType::EventBf);
    player.tap("Team/Best");
    engine.run(0.1);
    // These are kept to compare with what the page shows after a battle and after another fight's
    // page.
    const auto chosen = units();
    const int ship = page().ShipId();
    EXPECT_GT(ship, 0);
    player.tap("Team/Start");
    ASSERT_TRUE(waitFor([&] { return engine.scenes().isOpen("Tarvex_LoadingScene"); }));
    EXPECT_EQ(RuntimeDataManager::I()->battleUnitArray[0].m_UnitInfo->CharInfoId, chosen[0]);

    openHub();
    open(EventBfTarvexPanelType::WorldBoss);
    EXPECT_TRUE(page().team.empty());
    const auto season = std::make_shared<WorldBossSeasonDetail>();
    season->StartTime = (serverTime() - Span::ofHours(1)).text();
    RuntimeDataManager::I()->WorldBossSeasonDetail = season;
    player.tap("Team/Start");
    expectNotice(say(PopupText::EVENT_NOT_STARTED)); // an end has not been set
    season->EndTime = (serverTime() + Span::ofHours(1)).text();
    player.tap("Team/Best");
    engine.run(0.1);
    // The next start of this fight is answered with code 612, which the page has to turn into the
    // notice below.
    server.troubles.push_back({.command = "WorldBoss StartWorldBossFight", .code = 612});
    player.tap("Team/Start");
    expectNotice(say(PopupText::WORLD_BOSS_ROUND_OVER));
    go("TitleBar/Back", "IndexPanel");
    open(EventBfTarvexPanelType::EventBf);
    EXPECT_EQ(units(), chosen);
    EXPECT_EQ(page().ShipId(), ship);
    // At level 0 a machine counts as gone. The page is left and opened again so that it takes up
    // its kept team anew, and the third machine moves up to second place.
    account().GetUnitInfo(chosen[1])->Level = 0;
    go("TitleBar/Back", "IndexPanel");
    open(EventBfTarvexPanelType::EventBf);
    EXPECT_EQ(units(), (std::vector{chosen[0], chosen[2]})) << "who is gone takes no seat";
}
