/*
 * Checks the ship and captain screens: reading logbooks for levels, refitting, unlocking, hiring
 * captains and putting them in command. Fleet holds the helpers for both kinds of fixture; Ships
 * also prepares two ships and opens the list, while the tests on ShipsOnline do so themselves.
 * Stocks, levels and ids are read from the account before and after a tap and compared with the
 * texts on the screen. Online, a command is first refused through the server's list of troubles
 * and then repeated, to show that a refusal leaves nothing changed.
 */
#include "roster_test.h"

#include "engine/input/input.h"
#include "engine/ui/event_system.h"
#include "engine/ui/label.h"
#include "game/account/roster/improvements.h"

namespace {
constexpr int LANTERN = 5001, RETURN = 5002, LATE_SHIFT = 5005, OLD_WICK = 6001, VERMILION = 6009, PAGE = 3104,
              NOTEBOOK = 3105, MATERIAL = 3100;

// The same tests run with and without a server.
template<class Base>
class Fleet : public Base {
protected:
    // These are references into the account, so tests can write through them, and a value must be
    // copied to an int to survive a change. The player must own the ship or captain, since the
    // pointer is not checked.
    NetShipInfo& ship(int id) { return *account().GetShipInfo(id); }
    NetShipCaptainInfo& captain(int id) { return *account().GetShipCaptainInfo(id); }
    int pages() { return account().GetItemQty(PAGE); }

    // Chooses somebody in a half of the list.
    void choose(const std::string& half, const std::string& name, const std::string& screen)
    {
        // An entry matches when it is switched on and one of its labels contains the name, so
        // further text around the name does no harm.
        const auto isMeant = [&](SceneObject* entry) {
            return entry->isOn() && std::ranges::any_of(entry->getBelow<UILabel>(), [&](UILabel* label) {
                       return label->text().find(name) != std::string::npos;
                   });
        };
        this->engine.run(0.3); // the list fills when it has come
        SceneObject& grid = Player::find("All/" + half);
        for (size_t i = 0; i < grid.childCount(); ++i) {
            if (!isMeant(grid.child(i))) continue;
            this->player.tap(*grid.child(i));
            ASSERT_TRUE(this->arrives(screen)) << name;
            return;
        }
        // Reached only when no entry matched, since a match returns from the loop.
        FAIL() << name << " is not in the list";
    }
    void openTab(size_t place)
    {
        this->player.tap(*Player::find("Tabs").child(place));
        this->engine.run(0.1);
    }
    void press(const std::string& button)
    {
        // The time before the tap lets a screen or message settle, and the time after it lets the
        // effect or a server's reply arrive.
        this->engine.run(0.5);
        this->player.tap(button);
        this->engine.run(0.5);
    }
};

class Ships : public Fleet<RosterTest> {
protected:
    void SetUp() override
    {
        RosterTest::SetUp();
        // Set before the list is opened, so that the screens start from these levels. The counts
        // of pages below rest on the first ship being at level 1.
        ship(LANTERN).Level = 1;
        ship(LATE_SHIFT).Level = 20;
        go("Bar/Ships", "ShipListPanel");
    }
};
using ShipsOnline = Fleet<OnlineRosterTest>;
}

TEST_F(Ships, LearnWhileAFingerRestsOnALogbook)
{
    // Opens the screen without going through the list, so no ship has been chosen and it must cope
    // with that.
    UIMiddlePanel::Instance()->ShowFadePanelByName("ShipPanel");
    ASSERT_TRUE(arrives("ShipPanel"));
    EXPECT_FALSE(sees("升到最高")) << "nobody was chosen";
    go("TitleBar/Back", "ShipListPanel");

    choose("Owned", "小灯号", "ShipPanel");
    savePicture("roster_ship");
    const int before = pages(), notebooks = account().GetItemQty(NOTEBOOK);
    int finger = player.press("Small/Hand");
    // Held for 0.95 seconds, the button reads 6 pages, enough to go from level 1 to 3. The screen
    // shows the new level meanwhile, but the account changes only when the finger is lifted.
    engine.run(0.95);
    EXPECT_TRUE(sees("LV 3"));
    EXPECT_EQ(ship(LANTERN).Level, 1) << "nothing is spent before the finger is lifted";
    player.lift(finger);
    engine.run(0.1);
    EXPECT_EQ(before - pages(), 6);
    EXPECT_EQ(ship(LANTERN).Level, 3);

    // This finger is never lifted. Leaving the screen drops what was read, so the count stays at 6
    // and the reopened screen doesn't show level 4.
    player.press("Small/Hand"); // and the player leaves while it is held
    go("TitleBar/Back", "ShipListPanel");
    EXPECT_EQ(before - pages(), 6);
    choose("Owned", "小灯号", "ShipPanel");
    EXPECT_FALSE(sees("LV 4"));

    // Return works on the selected object, so the button is selected first. Down for 0.3 seconds
    // and up again reads a single page, which makes 7 in all.
    UIEventSystem::current()->select(&Player::find("Small/Hand")); // a key can hold the button, too
    for (const bool isDown : {true, false}) {
        input().pressKey("Return", isDown);
        engine.run(0.3);
    }
    EXPECT_EQ(before - pages(), 7);

    // With two pages left the hold runs dry before it ends, and the message comes while the finger
    // is still down.
    account().itemGroup.GetNetObject(PAGE)->Qty = 2; // the last ones
    finger = player.press("Small/Hand");
    // A second finger on another kind of book is ignored while the first is held, so the number of
    // notebooks checked below stays the same.
    player.lift(player.press("Middle/Hand")); // one kind at a time
    engine.run(0.95);
    EXPECT_TRUE(sees("升不上去了"));
    EXPECT_EQ(pages(), 0);
    player.lift(finger);
    press("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_EQ(account().GetItemQty(NOTEBOOK), notebooks);

    // No pages are left by now, so going to the top has to use notebooks, and their number falls.
    player.tap("Learn/ToTop"); // with the next larger ones
    engine.run(0.1);
    savePicture("roster_ship_learned");
    EXPECT_EQ(ship(LANTERN).Level, ship(LANTERN).MaxLevel());
    const int left = account().GetItemQty(NOTEBOOK);
    EXPECT_LT(left, notebooks);
    press("Middle/Hand"); // there is no further level
    EXPECT_TRUE(sees("升不上去了"));
    EXPECT_EQ(account().GetItemQty(NOTEBOOK), left);
}

TEST_F(Ships, AreRefittedAndWon)
{
    choose("Owned", "小灯号", "ShipPanel");
    openTab(1);
    savePicture("roster_ship_refit");
    player.drag("Stand", Vector2(-200, 0)); // browses past the last one
    EXPECT_TRUE(sees("夜班号") && sees("技能冷却"));
    player.drag("Stand", Vector2(200, 0));
    EXPECT_TRUE(sees("小灯号"));
    // Worked out before the refit, because the ship's quality is about to change and the items are
    // asked for by the ship as it is now.
    const std::map<int, int> needed = Improvements::RefitItems(ship(LANTERN));
    const int materials = account().GetItemQty(MATERIAL), cash = account().playerInfo.Cash;
    player.tap("Step/Pay");
    ASSERT_TRUE(waitFor([] { return sees("改装完成"); }, 1));
    // A tap this early must leave the show open. After another 1.5 seconds the same button closes
    // it.
    player.tap("RefitDone/Show/Close/On"); // not before the show is nearly over
    EXPECT_TRUE(sees("改装完成"));
    engine.run(1.5);
    savePicture("roster_ship_refitted");
    press("RefitDone/Show/Close/On");
    EXPECT_FALSE(sees("改装完成"));
    EXPECT_EQ(ship(LANTERN).Quality, 1);
    EXPECT_EQ(account().GetItemQty(MATERIAL), materials - needed.at(MATERIAL));
    EXPECT_EQ(account().playerInfo.Cash, cash - 20000);

    go("TitleBar/Back", "ShipListPanel");
    choose("Missing", "回信号", "ShipUnlockPanel");
    savePicture("roster_ship_unlock");
    player.tap("Step/Pay");
    engine.run(1.2);
    savePicture("roster_ship_won");
    ASSERT_TRUE(waitFor([] { return sees("恭喜获得"); }, 5));
    press("ConfirmPanel/Box/Buttons/Green");
    EXPECT_TRUE(arrives("ShipListPanel"));
    EXPECT_EQ(ship(RETURN).Level, 1);

    choose("Owned", "回信号", "ShipPanel"); // and now one thing is short
    openTab(1);
    // The amount was worked out for the first ship before its refit. The test counts on this
    // ship's first refit asking for no less, so that one piece fewer is too little.
    account().itemGroup.GetNetObject(MATERIAL)->Qty = needed.at(MATERIAL) - 1;
    // The quantity was written directly into the item, so the group is told to announce the
    // change.
    account().itemGroup.TriggerInfoUpdated();
    player.tap("Step/Pay");
    engine.run(0.5);
    EXPECT_TRUE(sees("材料还不够"));
    EXPECT_EQ(ship(RETURN).Quality, 0);
}

TEST_F(Ships, AreCommandedByWhomThePlayerHires)
{
    player.tap("ToCaptains");
    engine.run(0.2);
    choose("Missing", "朱砂", "ShipCaptainUnlockPanel");
    savePicture("roster_captain_unlock");
    press("Side/Unlock");
    // Hiring is asked about once more, and only this answer leads back to the list with the
    // captain.
    press("ConfirmPanel/Box/Buttons/Green");
    ASSERT_TRUE(arrives("ShipListPanel"));
    EXPECT_EQ(captain(VERMILION).Star, 3);

    choose("Owned", "朱砂", "ShipCaptainPanel");
    press("Stars/Up");
    EXPECT_EQ(captain(VERMILION).Star, 4);
    savePicture("roster_captain");
    openTab(1);
    savePicture("roster_captain_ship");
    go("Assign/Choose", "SelectShipPanel");
    player.tap("Grid/ShipChoice");
    ASSERT_TRUE(arrives("ShipCaptainPanel"));
    // The test doesn't say which ship comes first in the grid. The sum covers both cases: one ship
    // carries 6009, the other 0 for no captain.
    EXPECT_EQ(ship(LANTERN).EquippedShipCaptainInfoId + ship(LATE_SHIFT).EquippedShipCaptainInfoId, VERMILION);
    savePicture("roster_captain_commands");
}

TEST_F(ShipsOnline, OneCommandCarriesWhatWasRead)
{
    go("Bar/Ships", "ShipListPanel");
    choose("Owned", "小灯号", "ShipPanel");
    const int before = pages(), level = ship(LANTERN).Level;
    // The same 0.95 seconds as in the test without a server, followed by time for the reply to the
    // one command sent on lifting.
    const auto read = [&] {
        const int finger = player.press("Small/Hand");
        engine.run(0.95);
        player.lift(finger);
        engine.run(0.5);
    };
    server.troubles.push_back({.command = "UpgradeShip upgradeLevel", .code = 550});
    read();
    EXPECT_TRUE(sees("现在做不了"));
    press("ConfirmPanel/Box/Corner/Close");
    EXPECT_TRUE(sees("LV " + std::to_string(level))) << "what was refused is not there";
    read();
    // Six pages for two readings: the refused one took none, and its level was taken off the
    // screen again.
    EXPECT_EQ(before - pages(), 6);
    EXPECT_GT(ship(LANTERN).Level, level);
}

TEST_F(ShipsOnline, AreRefittedWonAndCommandedWhenTheServerAgrees)
{
    go("Bar/Ships", "ShipListPanel");
    choose("Owned", "小灯号", "ShipPanel");
    const int quality = ship(LANTERN).Quality;
    openTab(1);
    server.troubles.push_back({.command = "UpgradeShip upgradeQuality", .code = 550});
    press("Step/Pay");
    EXPECT_TRUE(sees("现在做不了"));
    press("ConfirmPanel/Box/Corner/Close");
    // The screen stayed open after the refusal, so the refit can be tapped again without choosing
    // the ship anew.
    player.tap("Step/Pay");
    ASSERT_TRUE(waitFor([] { return sees("改装完成"); }, 3));
    EXPECT_EQ(ship(LANTERN).Quality, quality + 1);
    // The show has to be nearly over before its close button works.
    engine.run(1.5);
    press("RefitDone/Show/Close/On");

    // Here the assignment starts from the ship, and the grid offers captains. In the test without
    // a server it starts from the captain.
    openTab(2);
    go("Assign/Choose", "SelectShipPanel");
    server.troubles.push_back({.command = "UpgradeShip equipCaptain", .code = 550});
    press("Grid/ShipChoice");
    EXPECT_TRUE(sees("现在做不了"));
    // Closing the refusal leaves the choice open, and the second tap on the same entry goes
    // through.
    press("ConfirmPanel/Box/Corner/Close");
    player.tap("Grid/ShipChoice"); // the same once more
    ASSERT_TRUE(arrives("ShipPanel"));
    EXPECT_GT(ship(LANTERN).EquippedShipCaptainInfoId, 0);
    EXPECT_FALSE(sees("还空着"));

    go("TitleBar/Back", "ShipListPanel");
    // In this account the ship is still missing, while the tests without a server start with it
    // owned.
    choose("Missing", "夜班号", "ShipUnlockPanel");
    player.tap("Step/Pay");
    ASSERT_TRUE(waitFor([] { return sees("恭喜获得"); }, 8));
    press("ConfirmPanel/Box/Buttons/Green");
    ASSERT_TRUE(arrives("ShipListPanel"));
    EXPECT_EQ(ship(LATE_SHIFT).Level, 1);

    player.tap("ToCaptains");
    choose("Owned", "老灯芯", "ShipCaptainPanel");
    const int star = captain(OLD_WICK).Star;
    press("Stars/Up");
    EXPECT_EQ(captain(OLD_WICK).Star, star + 1);
    go("TitleBar/Back", "ShipListPanel");
    go("TitleBar/Back", "IndexPanel");
}
