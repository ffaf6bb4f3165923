/*
 * Tests that the lists of machines, pilots and ships show what the account holds and keep what the
 * player chose. Records are changed in the account, and the grids are then read back as ids in the
 * order shown. Sort order and filter are looked up in the configuration as well, and the ship
 * screen must come back on the side last used.
 */
#include "roster_test.h"

#include "game/core/config/game_config_manager.h"
#include "game/roster/ui_char_select_box.h"
#include "game/ui/widgets/ui_face_icon.h"

namespace {
class Lists : public RosterTest {
protected:
    // The ids of what is shown in a grid, in its order.
    static std::vector<int> idsIn(const std::string& path)
    {
        std::vector<int> ids;
        const SceneObject& grid = Player::find(path);
        // Cells that are switched off are left out, since they may still carry an id.
        for (size_t i = 0; i < grid.childCount(); ++i)
            if (grid.child(i)->isOn()) ids.push_back(grid.child(i)->get<UICharSelectBox>()->GetSelectBoxItemId());
        return ids;
    }
    // Exactly once: an id that is shown twice fails as well as one that is missing.
    static bool has(const std::vector<int>& ids, int id) { return std::ranges::count(ids, id) == 1; }
};
}

TEST_F(Lists, FollowTheAccountAndWhatThePlayerHasChosen)
{
    account().GetUnitInfo(1009)->Level = 0; // not owned any more, it only has shards
    account().GetUnitInfo(1011)->Level = 7;
    go("Bar/Units", "TarvexListPanel");
    engine.run(0.1);
    savePicture("roster_machines");
    EXPECT_TRUE(has(idsIn("Machines/List/All/Missing"), 1009));
    const size_t owned = idsIn("Machines/List/All/Owned").size();

    player.tap("Machines/Sort");
    ASSERT_TRUE(waitFor([&] { return sees("星级"); }));
    engine.run(0.5);
    player.tap("SortPopup/Box/Orders/Level");
    player.tap("Choices/Paper");
    savePicture("roster_sort");
    player.tap("Box/Done");
    engine.run(0.5);
    const std::vector<int> paper = idsIn("Machines/List/All/Owned");
    EXPECT_LT(paper.size(), owned);
    // Compares just the two ends of the list, highest level first; the order in between is not
    // checked.
    EXPECT_GE(account().GetUnitInfo(paper[0])->Level, account().GetUnitInfo(paper.back())->Level);
    EXPECT_EQ(GameConfigManager::I()->TarvexListSortType, 4);
    EXPECT_EQ(GameConfigManager::I()->TarvexListElementSortType, 1);

    // A copy is changed and handed in through UpdateNetObject, so the open list has to learn of it
    // from the account and moves the machine out of the missing ones.
    const auto won = std::make_shared<NetUnitInfo>(*account().GetUnitInfo(1009));
    won->Level = 1;
    account().unitGroup.UpdateNetObject(won);
    EXPECT_FALSE(has(idsIn("Machines/List/All/Missing"), 1009));
}

TEST_F(Lists, ShipsAndCaptainsShareAScreen)
{
    go("Bar/Pilots", "PilotListPanel");
    savePicture("roster_pilots");
    go("TitleBar/Back", "IndexPanel");
    go("Bar/Ships", "ShipListPanel");
    EXPECT_TRUE(waitFor([] { return sees("初灯号"); }, 1));
    player.tap("ToCaptains");
    EXPECT_TRUE(sees("朱砂"));
    EXPECT_TRUE(sees("还没有船长跟着你"));
    EXPECT_FALSE(sees("初灯号"));
    go("TitleBar/Back", "IndexPanel");
    // Opened anew, the screen shows the captains, the side that was chosen before leaving.
    go("Bar/Ships", "ShipListPanel");
    EXPECT_TRUE(waitFor([] { return sees("朱砂"); }, 1));
}
