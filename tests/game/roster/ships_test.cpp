#include "roster_test.h"

#include "engine/ui/label.h"

namespace {
constexpr int LANTERN = 5001, RETURN = 5002, LATE_SHIFT = 5005, VERMILION = 6009, PAGE = 3104, MATERIAL = 3100;

// Both kinds of players go the same ways.
template<class Base>
class Fleet : public Base {
protected:
    NetShipInfo& ship(int id) { return *this->account().GetShipInfo(id); }
    NetShipCaptainInfo& captain(int id) { return *this->account().GetShipCaptainInfo(id); }
    int pages() { return this->account().GetItemQty(PAGE); }

    // Chooses somebody in a half of the list.
    void choose(const std::string& half, const std::string& name, const std::string& screen)
    {
        const auto isMeant = [&](SceneObject* entry) {
            return entry->isOn() && std::ranges::any_of(entry->getBelow<UILabel>(), [&](UILabel* label) { return label->text().find(name) != std::string::npos; });
        };
        SceneObject& grid = Player::find("All/" + half);
        for (size_t i = 0; i < grid.childCount(); ++i) {
            if (!isMeant(grid.child(i))) continue;
            this->player.tap(*grid.child(i));
            ASSERT_TRUE(this->waitFor([&] { return this->arrivedAt(screen); }, 3)) << name;
            return;
        }
        FAIL() << name << " is not in the list";
    }
    void openTab(size_t place)
    {
        this->player.tap(*Player::find("Tabs").child(place));
        this->engine.run(0.1);
    }
    void press(const std::string& button)
    {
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
        ship(LANTERN).Level = 1;
        ship(LATE_SHIFT).Level = 20;
        go("Bar/Ships", "ShipListPanel");
        engine.run(0.2);
    }
};
using ShipsOnline = Fleet<OnlineRosterTest>;
}

TEST_F(Ships, LearnWhileAFingerRestsOnALogbook)
{
    choose("Owned", "小灯号", "ShipPanel");
    savePicture("ship");
    const int before = pages();
    const int finger = player.press("Logbooks/Small");
    engine.run(0.95);
    EXPECT_TRUE(sees("Lv 3"));
    EXPECT_EQ(ship(LANTERN).Level, 1) << "nothing is spent before the finger is lifted";
    savePicture("ship_learning");
    player.lift(finger);
    engine.run(0.1);
    EXPECT_EQ(before - pages(), 6);
    EXPECT_EQ(ship(LANTERN).Level, 3);

    player.tap("Learn/ToTop");
    engine.run(0.1);
    EXPECT_EQ(ship(LANTERN).Level, ship(LANTERN).MaxLevel());
    const int left = pages();
    press("Logbooks/Small"); // there is no further level
    EXPECT_TRUE(sees("升不上去了"));
    EXPECT_EQ(pages(), left);
}

TEST_F(Ships, AreRefittedAndWon)
{
    choose("Owned", "小灯号", "ShipPanel");
    openTab(1);
    savePicture("ship_refit");
    const int materials = account().GetItemQty(MATERIAL), cash = account().playerInfo.Cash;
    const int needed = ship(LANTERN).GetUpgradeMaterialCount();
    player.tap("Step/Pay");
    ASSERT_TRUE(waitFor([] { return sees("改装完成"); }, 1));
    player.tap("ShipRefitted/Go"); // not before the show is nearly over
    engine.run(0.5);
    EXPECT_TRUE(sees("改装完成"));
    engine.run(1);
    savePicture("ship_refitted");
    press("ShipRefitted/Go");
    EXPECT_FALSE(sees("改装完成"));
    EXPECT_EQ(ship(LANTERN).Quality, 1);
    EXPECT_EQ(account().GetItemQty(MATERIAL), materials - needed);
    EXPECT_EQ(account().playerInfo.Cash, cash - 20000);

    go("TitleBar/Back", "ShipListPanel");
    choose("Missing", "回信号", "ShipUnlockPanel");
    savePicture("ship_unlock");
    player.tap("Step/Pay");
    engine.run(1.5);
    savePicture("ship_won");
    ASSERT_TRUE(waitFor([] { return sees("确定") || sees("回信号 "); }, 5));
    savePicture("ship_reward");
}

TEST_F(Ships, AreCommandedByWhomThePlayerHires)
{
    player.tap("ToCaptains");
    engine.run(0.2);
    choose("Missing", "朱砂", "ShipCaptainUnlockPanel");
    savePicture("captain_unlock");
    player.tap("Captain/Unlock");
    engine.run(0.5);
    savePicture("captain_hired");
}
