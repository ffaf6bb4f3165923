/*
 * Plays through the pilot screens like a player: open a pilot from the list, raise level, stars
 * and skills, unlock a new one, and follow the links between pilots and machines. PilotsOf adds
 * the shared steps to either roster fixture, so Pilots runs without a server and PilotsOnline with
 * one. The tests tap controls, then compare the account's data and the visible texts with what was
 * noted before the tap. Without a server a result is checked right after the tap; with one it has
 * to be waited for, and a refusal can be queued first.
 */
#include "roster_test.h"

#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/roster/ui_char_select_box.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/widgets/ui_toggle_button.h"

namespace {
// The base is a template parameter, so its members are reached through this-> or they would not be
// found when the template is compiled.
template<class Hub>
class PilotsOf : public Hub {
protected:
    static constexpr int TASU = 2001, MELIVA = 2162, NOTES = 3075, POINTS = 3074;

    // Opens a pilot from the list, as a player does.
    void open(int id, const std::string& screen)
    {
        this->go("Bar/Pilots", "PilotListPanel");
        this->engine.run(0.5);
        for (UICharSelectBox* box :
             this->engine.world().find("PilotListPanel")->template getBelow<UICharSelectBox>(false))
            if (box->GetSelectBoxItemId() == id) tapInList(box->object());
        // A failed ASSERT leaves only this helper. The test that called it goes on, so later
        // failures may merely follow from this one.
        ASSERT_TRUE(this->arrives(screen));
        this->engine.run(0.3);
    }
    void tapInList(SceneObject& entry)
    {
        // An entry whose middle lies below 60 is not tapped yet; the list is dragged by 100 and
        // the position read again. The loop has no other way out, so the entry must be able to
        // reach that height.
        while (Player::middle(entry).y < 60) {
            this->player.drag("Pilots/List", Vector2(0, 100), 30);
            this->engine.run(2);
        }
        this->player.tap(entry);
    }
    void openTab(int tab)
    {
        this->engine.run(0.3); // waits for replies of the server
        const UIPilotPanel& screen = *this->engine.world().find("PilotPanel")->template getFirstBelow<UIPilotPanel>();
        this->player.tap(screen.PanelToggleBtnList()[size_t(tab)]->object());
        EXPECT_EQ(screen.OpenTab(), tab);
    }
    // Returns a copy, so a value kept from before a tap doesn't change with the account. The
    // account must already hold an entry for this id, because the pointer is not checked.
    NetPilotInfo pilot(int id = TASU) { return *account().GetPilotInfo(id); }
    void answer(const std::string& text, const std::string& button = "Corner/Close")
    {
        // Waits up to 3 seconds for the question or message, then gives it half a second before
        // the button is tapped. The default button closes it; pass another path to agree.
        ASSERT_TRUE(this->waitFor([&] { return this->sees(text); }, 3)) << text;
        this->engine.run(0.5);
        this->player.tap("ConfirmPanel/Box/" + button);
        this->engine.run(0.5);
    }
};
// The steps of a skill: reached #, possible o, still to be studied ., all done *.
std::string stepsOf(const SceneObject& skill)
{
    std::string steps;
    const SceneObject& row = *skill.findChild("Steps");
    // Children that are switched off add no letter, so the string is as long as the number of
    // steps in use. A skill at level 2 of 8 with one more step open gives "##o.....".
    for (size_t i = 0; i < row.childCount(); ++i)
        for (const auto& [look, letter] : {std::pair("Reached", '#'), {"Free", 'o'}, {"Closed", '.'}, {"Done", '*'}})
            if (row.child(i)->isOn() && row.child(i)->findChild(look)->isOn()) steps += letter;
    return steps;
}
using Pilots = PilotsOf<RosterTest>;
using PilotsOnline = PilotsOf<OnlineRosterTest>;
}

TEST_F(Pilots, GrowBeforeThePlayersEyes)
{
    open(TASU, "PilotPanel");
    savePicture("roster_pilot_details");
    openTab(UIPilotPanel::LEVEL_UP);
    // Both numbers are read before the tap, since the price of the next level may differ once this
    // one is bought.
    const int cash = account().playerInfo.Cash, price = pilot().nextLevelCashCost();
    player.tap("Pay/Up");
    EXPECT_EQ(pilot().Level, 2);
    EXPECT_EQ(account().playerInfo.Cash, cash - price);
    EXPECT_TRUE(sees("Lv 2"));
    savePicture("roster_pilot_level");
    // Going straight to the top asks first, and the question names level 40. Once there, a single
    // further step is answered with a message instead of a level.
    player.tap("Pay/Top");
    answer("把塔苏升到40级", "Buttons/Ok");
    EXPECT_EQ(pilot().Level, 40);
    player.tap("Pay/Up");
    answer("等级不能超过");
}

TEST_F(Pilots, TellOfABondAlsoWhenThePlayerBrowsesOn)
{
    // Set before the pilot is opened, so that the second star bought below is the last thing the
    // union lacks.
    account().GetUnitInfo(1001)->Star = 2; // completes a union with Tasu
    account().GetUnitInfo(1003)->Star = 2;
    open(TASU, "PilotPanel");
    openTab(UIPilotPanel::STAR_UP);
    savePicture("roster_pilot_stars");
    const int shards = pilot().ShardCount, price = pilot().nextStarShardCost();
    player.tap("Stars/Up");
    EXPECT_EQ(pilot().Star, 2);
    EXPECT_EQ(pilot().ShardCount, shards - price);
    // No time runs between buying the star and browsing on, so the news of the bond has to appear
    // while another pilot is on the screen.
    player.tap("Person/Right");
    EXPECT_FALSE(sees("塔苏"));
    ASSERT_TRUE(waitFor([] { return sees("第一趟邮路"); }, 3));
    engine.run(0.5);
    player.tap("UnlockFriendPowerPopup/Box/On");
    engine.run(0.5);
    // Back to Tasu, because the loop below reads Tasu's stars but taps the button of whichever
    // pilot is shown. On another pilot it would never end.
    player.tap("Person/Left");
    EXPECT_TRUE(sees("塔苏"));

    while (pilot().Star < pilot().pilotInfo()->maxStar) player.tap("Stars/Up");
    engine.run(3);
    savePicture("roster_pilot_all_stars");
    player.tap("Stars/Trade");
    engine.run(0.5);
    savePicture("roster_pilot_trade");
}

TEST_F(Pilots, LearnWhatTheyDoNotKnowAndPractiseIt)
{
    open(TASU, "PilotPanel");
    openTab(UIPilotPanel::SKILL);
    const int notes = account().GetItemQty(NOTES), points = account().GetItemQty(POINTS);
    // The second skill is not known yet: studying it costs one note and brings it to level 1. The
    // first is known and rises from 1 to 2 for two points.
    SceneObject& second = *Player::find("Skills/List/Skills").child(1);
    player.tap(*second.findChild("Study"));
    ASSERT_TRUE(waitFor([] { return sees("等级上限提高1级"); }, 3));
    savePicture("roster_pilot_lesson");
    player.tap("ConfirmPilotSkillLvUpPopup/Box/Ok");
    engine.run(0.5);
    EXPECT_EQ(account().GetItemQty(NOTES), notes - 1);
    EXPECT_EQ(pilot().SkillLevel2, 1);

    SceneObject& first = *Player::find("Skills/List/Skills").child(0);
    player.tap(*first.findChild("Up/Go"));
    EXPECT_EQ(pilot().SkillLevel1, 2);
    EXPECT_EQ(account().GetItemQty(POINTS), points - 2);
    EXPECT_EQ(stepsOf(first), "##o.....");
    engine.run(0.1);
    savePicture("roster_pilot_skills");

    // A changed copy is handed to the group instead of writing into the held object, and the open
    // screen must show it at once: the steps are read without running a frame. With level and
    // limit both at 8 nothing is left to buy, so both buttons go.
    const auto master = std::make_shared<NetPilotInfo>(pilot());
    master->SkillLevel1 = master->SkillMaxLevel1 = 8;
    account().pilotGroup.UpdateNetObject(master);
    EXPECT_EQ(stepsOf(first), "********");
    EXPECT_FALSE(first.findChild("Up")->isOn() || first.findChild("Study")->isOn());
}

TEST_F(Pilots, ComeAboardWithAShow)
{
    // Meliva has shards but is not aboard, so the same tap in the list leads to the unlock screen
    // instead of the details.
    open(MELIVA, "PilotUnlockPanel");
    savePicture("roster_pilot_new");
    const int shards = pilot(MELIVA).ShardCount;
    player.tap("Enough/Unlock");
    engine.run(2);
    EXPECT_TRUE(sees("欢迎登船"));
    // While the welcome is playing the way back cannot be tapped, and the attempt throws.
    EXPECT_ANY_THROW(player.tap("TitleBar/Back"));
    ASSERT_TRUE(waitFor([] { return sees("恭喜获得"); }, 5));
    engine.run(0.5);
    savePicture("roster_pilot_won");
    player.tap("ConfirmPanel/Box/Buttons/Green");
    ASSERT_TRUE(arrives("PilotListPanel"));
    EXPECT_EQ(pilot(MELIVA).Level, 1);
    EXPECT_EQ(pilot(MELIVA).ShardCount, shards - 50);
}

TEST_F(Pilots, LeadToTheirMachinesAndBack)
{
    open(TASU, "PilotPanel");
    openTab(UIPilotPanel::SKILL);
    // Dragging the card changes the pilot but keeps the open tab, which is why the skill heading
    // is still seen.
    player.drag("Person/Card", Vector2(-200, 0));
    EXPECT_FALSE(sees("塔苏"));
    EXPECT_TRUE(sees("机师技能"));
    player.drag("Person/Card", Vector2(200, 0));
    openTab(UIPilotPanel::DETAIL);
    player.tap(*Player::find("List/Machines").child(0)->findChild("Machine")->child(0));
    ASSERT_TRUE(arrives("TarvexPanel"));
    player.drag("Machine/Side/Detail", Vector2(0, 300), 30); // to the pilots who know it
    engine.run(2);
    savePicture("roster_pilot_machine");
    player.tap(*Player::find("Detail/All/Pilots").child(0));
    ASSERT_TRUE(arrives("PilotPanel"));
    player.tap("Person/Right"); // browses to another pilot meanwhile
    EXPECT_FALSE(sees("塔苏"));
    // The way back goes through the screens as they were opened: second pilot screen, machine,
    // first pilot screen. Browsing in the second must not alter the first, which still shows Tasu.
    go("TitleBar/Back", "TarvexPanel");
    go("TitleBar/Back", "PilotPanel");
    EXPECT_TRUE(sees("塔苏"));
    for (const char* screen : {"PilotListPanel", "IndexPanel"}) go("TitleBar/Back", screen);
}

TEST_F(PilotsOnline, GrowOnTheServer)
{
    open(TASU, "PilotPanel");
    const NetPilotInfo before = pilot();
    openTab(UIPilotPanel::LEVEL_UP);
    // A queued trouble refuses one matching command and is then used up: the first tap fails and
    // leaves the level alone, the same tap afterwards succeeds.
    server.troubles.push_back({.command = "UpgradePilot upgradeLevel", .code = 550});
    player.tap("Pay/Up");
    answer("现在做不了");
    EXPECT_EQ(pilot().Level, before.Level);
    player.tap("Pay/Up");
    EXPECT_TRUE(waitFor([&] { return pilot().Level == before.Level + 1; }, 3));
    openTab(UIPilotPanel::STAR_UP);
    player.tap("Stars/Up");
    EXPECT_TRUE(waitFor([&] { return pilot().Star == before.Star + 1; }, 3));
    openTab(UIPilotPanel::SKILL);
    player.tap(*Player::find("Skills/List/Skills").child(0)->findChild("Up/Go"));
    EXPECT_TRUE(waitFor([&] { return pilot().SkillLevel1 == before.SkillLevel1 + 1; }, 3));
    engine.run(0.3);
    player.tap(*Player::find("Skills/List/Skills").child(2)->findChild("Study"));
    EXPECT_TRUE(waitFor([] { return sees("等级上限提高1级"); }, 3));
}

TEST_F(PilotsOnline, ComeAboardWhenTheServerAgrees)
{
    // The shards are given on the server only. The game learns of them with its next reply, so
    // until then the account has no entry for Meliva.
    server.realm.account(account().playerInfo.Id)->give({{"PILOT_SHARD", MELIVA, 60}});
    open(TASU, "PilotPanel");
    openTab(UIPilotPanel::LEVEL_UP);
    player.tap("Pay/Up"); // any reply also brings the new shards
    ASSERT_TRUE(waitFor([&] { return account().GetPilotInfo(MELIVA) != nullptr; }, 3));
    engine.run(0.5);
    go("TitleBar/Back", "PilotListPanel");
    go("TitleBar/Back", "IndexPanel");
    EXPECT_TRUE(sees(std::to_string(account().GetTotalBattlePoint()))) << "also what the level has added";
    open(MELIVA, "PilotUnlockPanel");
    server.troubles.push_back({.command = "UpgradePilot unlock", .code = 550});
    player.tap("Enough/Unlock");
    answer("现在做不了");
    player.tap("Enough/Unlock");
    ASSERT_TRUE(waitFor([] { return sees("恭喜获得"); }, 8));
    EXPECT_EQ(pilot(MELIVA).Level, 1);
    // Of the 60 shards given, unlocking takes 50. The refused attempt before it must have cost
    // nothing.
    EXPECT_EQ(pilot(MELIVA).ShardCount, 10);
}
