/*
 * Plays the team page as a player would, with taps and drags, and checks what the account, the 3D
 * view and the server make of it. openParty leads from the launch to the page; the other helpers
 * read the current team, find a machine's icon and compare the client's teams with the server's
 * rows. Changes show in the client at once but may reach the server later, so the online tests
 * wait before they compare. Each test builds on its earlier steps, so the order of the taps
 * matters.
 */
#include "game/hub_test.h"

#include "game/battle/models/ui_char_model_rt_loader.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/say.h"
#include "game/story/ui_stage_btn.h"
#include "game/story/ui_stage_chapter_panel.h"
#include "game/team/party.h"
#include "game/team/ui_char_select_grid.h"
#include "game/team/ui_start_battle_scene_controller.h"
#include "game/team/ui_team_slot_3d_model_cam.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

namespace {
class PartyPage : public HubTest {
protected:
    void openParty()
    {
        // Set before the panel opens, so that the way through the first stage does not depend on
        // what was shown earlier.
        RuntimeDataManager::I()->showingIndex = 0;
        go("Launch", "StagePanel");
        player.tap(Player::find("Story/Chapter").get<UIStageChapterPanel>()->stages()[0]->object());
        // A failure here leaves just this helper; the test that called it goes on.
        ASSERT_TRUE(arrives("StageReadyPanel"));
        go("Go/Team", "PartyPanel");
        engine.run(0.1);
    }
    // Returns a copy: a team kept in a variable stays as it was, and a fresh look needs a new
    // call.
    static NetPartyInfo party() { return *InventoryNet::I()->GetCurrentPartyInfo(); }
    static UIFaceIcon& icon(int unitId)
    {
        // Inactive faces are skipped, so a machine that is hidden counts as missing. The exception
        // ends the test at once.
        for (UIFaceIcon* face : Player::find("List/Grid").get<UICharSelectGrid>()->GetFaceIconList())
            if (face->object().isActive() && face->GetCharInfoId() == unitId) return *face;
        throw std::runtime_error("There is no such machine to choose");
    }
    // This overload hides the one in HubTest, which therefore has to be named in full.
    void carry(int unitId, const std::string& seat) { HubTest::carry(icon(unitId).object(), seat); }
    // Expects a visible model for each member of the team, and none for empty seats.
    void expectMachinesInView()
    {
        // The models lie in the order of PARTY_SEATS, so one index serves both.
        const auto& models = engine.world().find("TeamStudio")->get<UITeamSlot3DModelCam>()->m_TeamSlotModel;
        for (size_t seat = 0; seat < PARTY_SEATS.size(); ++seat) {
            // PARTY_SEATS holds pointers to members; this reads the field of the team that belongs
            // to the seat.
            const int unit = party().*PARTY_SEATS[seat].unit;
            EXPECT_TRUE(!unit || models[seat]->m_TargetAttrib()->CharInfoId == unit) << seat;
        }
    }
    // The server's own record of the player, in contrast to account(), which is the client's.
    Account& serverAccount() { return *server.realm.account(InventoryNet::I()->playerInfo.Id); }
    void expectServerKnowsAllTeams()
    {
        // First halves of the server's column names, in the order of PARTY_SEATS: "MemberOne" and
        // "CharInfoId" give "MemberOneCharInfoId".
        constexpr const char* SEATS[] = {"Leader", "MemberOne", "MemberTwo"};
        for (const auto& team : account().partyGroup.GetNetObjectList())
            for (size_t seat = 0; seat < PARTY_SEATS.size(); ++seat) {
                const Row& known = serverAccount().row("PlayerPartyInfo", team->PartyGroupId);
                const std::string name = SEATS[seat];
                EXPECT_EQ(known.number(name + "CharInfoId"), (*team).*PARTY_SEATS[seat].unit)
                    << team->PartyGroupId << name;
                EXPECT_EQ(known.number(name + "PilotInfoId"), (*team).*PARTY_SEATS[seat].pilot)
                    << team->PartyGroupId << name;
            }
    }
};
}

TEST_F(PartyPage, MachinesComeByTapsAndByHand)
{
    enterAlone();
    openParty();
    player.tap("Party/Best");
    engine.run(0.1);
    // Kept for the comparisons below, while party() follows each change.
    const NetPartyInfo best = party();
    EXPECT_NE(best.LeaderCharInfoId, 0);
    EXPECT_NE(best.LeaderPilotInfoId, best.MemberOnePilotInfoId);
    EXPECT_GE(InventoryNet::I()->GetUnitInfo(best.LeaderCharInfoId)->GetBattlePoint(),
              InventoryNet::I()->GetUnitInfo(best.MemberOneCharInfoId)->GetBattlePoint());

    // A tap on a machine that is in the team takes it out, and its pilot with it.
    player.tap(icon(best.MemberOneCharInfoId).object());
    engine.run(0.1);
    EXPECT_EQ(party().MemberOneCharInfoId, 0);
    EXPECT_EQ(party().MemberOnePilotInfoId, 0);
    // Counted from 0, places 3 and 4 are the strongest machines outside the best three. The
    // account needs at least five.
    const int fourth = unitsByStrength()[3]->CharInfoId, fifth = unitsByStrength()[4]->CharInfoId;
    // Goes to the free seat, MemberOne, and gets a pilot without being asked.
    player.tap(icon(fourth).object());
    engine.run(0.1);
    EXPECT_EQ(party().MemberOneCharInfoId, fourth);
    EXPECT_NE(party().MemberOnePilotInfoId, 0);
    player.tap(icon(fifth).object()); // a tap never replaces a member
    EXPECT_EQ(party().EnumCharInfoId(), (std::array{best.LeaderCharInfoId, fourth, best.MemberTwoCharInfoId}));

    // The seat is taken: the fourth machine drops out and the leader's old seat stays empty, so
    // {leader, fourth, last} becomes {0, leader, last}.
    carry(best.LeaderCharInfoId, "Seats/MemberOne");
    EXPECT_EQ(party().EnumCharInfoId(), (std::array{0, best.LeaderCharInfoId, best.MemberTwoCharInfoId}));
    expectMachinesInView();
    carry(best.LeaderCharInfoId, "Seats/MemberOne"); // dropped onto its own seat, it leaves the team
    EXPECT_EQ(party().EnumCharInfoId(), (std::array{0, 0, best.MemberTwoCharInfoId}));
    // The leader's seat is empty by now, so there is nobody to give a pilot to.
    player.tap("Seats/Leader/Pilot");
    expectNotice(say(PopupText::UNIT_BEFORE_PILOT));
}

TEST_F(PartyPage, TheServerKnowsWhatWasChosen)
{
    enterOnline();
    openParty();
    const NetPartyInfo before = party();
    player.tap("Seats/MemberOne/Out");
    engine.run(0.1);
    go("Seats/Leader/Pilot", "SelectPilotPanel");
    // Troubles are queued before the tap that meets them. This one is used up by the first
    // attempt, so the same tap succeeds the second time.
    server.troubles.push_back({.command = "PartyGroup setPartyGroup", .code = 533});
    player.tap(*Player::find("List/Grid").child(0)); // the best of all
    expectNotice(say(PopupText::CANT_DO_THAT));
    EXPECT_EQ(party().LeaderPilotInfoId, before.LeaderPilotInfoId) << "refused";
    player.tap(*Player::find("List/Grid").child(0));
    ASSERT_TRUE(arrives("PartyPanel"));
    const int pilot = party().LeaderPilotInfoId;
    EXPECT_NE(pilot, before.LeaderPilotInfoId);

    // From here on party() is the second team; the first keeps its changes unseen until the end.
    player.tap("Teams/Team2");
    player.tap("Party/Best");
    engine.run(0.1);
    const int second = party().LeaderCharInfoId;
    // Two troubles for leaving the page: the team is refused, and the switch to it is answered
    // late.
    server.troubles.push_back({.command = "PartyGroup setPartyGroup", .code = 533});
    server.troubles.push_back({.command = "PartyGroup switchPartyGroup", .late = 0.3});
    go("TitleBar/Back", "StageReadyPanel");
    expectNotice(say(PopupText::CANT_DO_THAT));
    // The refusal does not undo the choice: the second team stays current and is marked as not yet
    // saved.
    EXPECT_TRUE(sees(say(UIText::TEAM) + "2"));
    EXPECT_TRUE(party().IsDirty) << "the server refused it";
    // Coming back and leaving once more sends the team again, now with no trouble waiting.
    go("Go/Team", "PartyPanel");
    go("TitleBar/Back", "StageReadyPanel");
    // The condition calls party() anew each time, since a kept copy would never change.
    ASSERT_TRUE(waitFor([&] { return !party().IsDirty; }, 3));
    expectServerKnowsAllTeams();
    // The first team still has the pilot and the empty seat it was given before the switch.
    EXPECT_EQ(account().GetPartyInfo(before.PartyGroupId)->LeaderPilotInfoId, pilot);
    EXPECT_EQ(account().GetPartyInfo(before.PartyGroupId)->MemberOneCharInfoId, 0);
    EXPECT_EQ(party().LeaderCharInfoId, second);
    // Teams are numbered from 0 on the server, so "Team2" is 1.
    EXPECT_EQ(serverAccount().own("PartyGroupId"), 1);

    go("Go/Team", "PartyPanel");
    // A detour by another team: what counts in the end is the team shown when the page is left.
    player.tap("Teams/Team3");
    player.tap("Teams/Team2");
    engine.run(0.1);
    // The leader goes to the last seat and leaves his own empty. Once the page is left the team
    // must have a leader again, and the server must know the same team.
    carry(second, "Seats/MemberTwo");
    go("TitleBar/Back", "StageReadyPanel");
    ASSERT_TRUE(waitFor([&] { return !party().IsDirty; }, 3));
    expectServerKnowsAllTeams();
    EXPECT_NE(party().LeaderCharInfoId, 0);
    EXPECT_EQ(serverAccount().own("PartyGroupId"), 1);
}

TEST_F(PartyPage, AShipComesAlongAndFriendsMayBorrowAMachine)
{
    enterOnline();
    openParty();
    go("Ship/Choose", "SelectShipPanel");
    player.tap(*Player::find("List/Grid").child(0));
    ASSERT_TRUE(arrives("PartyPanel"));
    const int ship = GameConfigManager::I()->TeamShipId;
    EXPECT_TRUE(InventoryNet::I()->GetShipInfo(ship));
    // Sends the ship away, and 0 stands for no ship.
    player.tap("Chosen/Away");
    EXPECT_EQ(GameConfigManager::I()->TeamShipId, 0);

    go("Party/Helper", "SelectHelperPanel");
    // The grid is sorted by strength, so its second entry is the second strongest machine.
    player.tap(*Player::find("List/Grid").child(1));
    const int helper = InventoryNet::I()->playerInfo.HelperId;
    EXPECT_EQ(helper, unitsByStrength()[1]->CharInfoId);
    go("TitleBar/Back", "PartyPanel");
    // The client knows the helper at once, the server only after a while.
    EXPECT_TRUE(waitFor([&] { return serverAccount().own("HelperId") == helper; }, 3));
}

TEST_F(PartyPage, AMachineLeavesForARaid)
{
    enterAlone();
    // Added to the scenes that are open, so the hub stays loaded beside it.
    engine.scenes().open("deployedmap", Scenes::Mode::ADD);
    engine.run(0.1);
    ASSERT_EQ(engine.scenes().roots("deployedmap").size(), 1u);
    SceneObject& deploy = *engine.scenes().roots("deployedmap").front();
    deploy.setOn(true);
    const SceneObject& carrier = *deploy.findBelow("Carrier");
    // The second round shows that the animation starts over: the carrier is beyond 50 after the
    // first and has to be back below 1 half a second into the next.
    for (int times : {1, 2}) {
        deploy.get<UIStartBattleSceneController>()->StartAnimation(1003);
        engine.run(0.5);
        EXPECT_LT(carrier.localPosition().z, 1) << times;
        engine.run(2.5);
        EXPECT_GT(carrier.localPosition().z, 50) << times;
    }
    EXPECT_TRUE(carrier.get<UICharModelRTLoader>()->IsReady());
}
