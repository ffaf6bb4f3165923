#include "game/hub_test.h"

#include "game/account/events/activity_records.h"
#include "game/team/party.h"
#include "game/team/team_page.h"
#include "game/team/ui_event_bf_tarvex_panel.h"

namespace {
class TeamFight : public HubTest {
protected:
    static TeamPage& page() { return *Player::find("EventTeamPanel/Fight/Team").get<TeamPage>(); }
};
}

TEST_F(TeamFight, ThoseWithABonusGoFirst)
{
    enterAlone();
    const auto strongest = unitsByStrength();
    auto& bonus = RuntimeDataManager::I()->SpecialEventStageData->m_BonusUnitList;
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
}
