#include "roster_test.h"

#include "game/net/commands/login_commands.h"
#include "game/net/http_command_executer.h"
#include "game/roster/open_member.h"
#include "game/roster/ui_upgrade_panel.h"
#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "server/game_server.h"

namespace {
// The screen of a machine, as one comes there from the list.
class Machine : public RosterTest {
protected:
    void open(int id)
    {
        SceneObject* screens = engine.world().find("Hub")->findChild("Screens");
        m_Screen = screens->findBelow("TarvexPanel")->getFirstBelow<UIUpgradePanel>();
        go("Bar/Units", "TarvexListPanel");
        engine.run(0.2);
        player.tap(*Player::find("Machines/List/All/Owned").child(0));
        ASSERT_TRUE(waitFor([&] { return arrivedAt("TarvexPanel"); }, 3));
        m_Screen->SetSelectedCharInfo(id);
        engine.run(0.1);
    }
    void openTab(int tab)
    {
        engine.run(0.5); // a server keeps the fingers still for a moment
        player.tap(*Player::find("Machine/Side/Tabs").child(size_t(tab)));
        EXPECT_EQ(m_Screen->OpenTab(), tab);
    }
    // Presses the button of a dialog and waits until it has gone.
    void answer(const std::string& button)
    {
        engine.run(0.5);
        player.tap("ConfirmPanel/Box/" + button);
        engine.run(0.5);
    }
    const NetUnitInfo& unit() { return *account().GetUnitInfo(m_Screen->SelectedId()); }
    bool hasDot(int tab) { return m_Screen->PanelToggleBtnList()[size_t(tab)]->object().findChild("Dot")->isOn(); }

    UIUpgradePanel* m_Screen = nullptr;
};
}

TEST_F(Machine, GrowsForWhatTheTablesSay)
{
    open(1003);
    openTab(UIUpgradePanel::LEVEL_UP);
    account().GetUnitInfo(1003)->Level = 8;
    m_Screen->ShowTab(UIUpgradePanel::LEVEL_UP);
    account().playerInfo.Level = 12;
    const auto costFrom = [&](int level) { return unit().charInfo()->GetLevelUpCashCost(level); };
    int cash = account().playerInfo.Cash = costFrom(8) + costFrom(9) + costFrom(10) + costFrom(11) - 1;

    player.tap("Level/Pay/Up");
    EXPECT_EQ(unit().Level, 9);
    EXPECT_EQ(account().playerInfo.Cash, cash -= costFrom(8));
    engine.run(1.5);
    savePicture("level");
    player.tap("Level/Pay/Top"); // the last one is out of reach by a single coin
    answer("Buttons/Ok");
    EXPECT_EQ(unit().Level, 11);
    EXPECT_EQ(account().playerInfo.Cash, cash - costFrom(9) - costFrom(10));
    EXPECT_FALSE(hasDot(UIUpgradePanel::LEVEL_UP));
    account().playerInfo.Cash = 1'000'000'000;
    account().playerInfo.Level = 20;

    openTab(UIUpgradePanel::STAR_UP);
    const int stars = unit().Star, shards = unit().ShardCount, price = unit().nextStarShardCost();
    player.tap("Machine/Side/Stars/Up");
    EXPECT_EQ(unit().Star, stars + 1);
    EXPECT_EQ(unit().ShardCount, shards - price);
    engine.run(1.5);
    savePicture("stars");

    openTab(UIUpgradePanel::QUALITY_UP);
    const int quality = unit().Quality, part = unit().nextQualityItemCost()->materialInfo1->itemInfoId;
    const int parts = account().GetItemQty(part);
    player.tap("Refit/Step/Up");
    EXPECT_EQ(unit().Quality, quality + 1);
    EXPECT_LT(account().GetItemQty(part), parts);
    player.tap("RefitDone"); // too early
    engine.run(1.7);
    savePicture("refit");
    player.tap("RefitDone");
    EXPECT_FALSE(engine.world().find("Hub")->findBelow("RefitDone")->isOn());

    openTab(UIUpgradePanel::GEM_UP);
    player.tap(*Player::find("Gems/Gems").child(2)->findChild("Raise"));
    EXPECT_EQ(unit().GemLevelPhyAtk, 1);
}

TEST_F(Machine, KeepsItsTabWhileOneBrowsesRound)
{
    open(1003);
    openTab(UIUpgradePanel::STAR_UP);
    const int first = m_Screen->SelectedId();
    std::set<int> seen;
    do {
        seen.insert(m_Screen->SelectedId());
        player.tap("Card/Right");
        ASSERT_LE(seen.size(), 200u);
    } while (m_Screen->SelectedId() != first);
    EXPECT_GT(seen.size(), 10u);
    player.drag("Machine/Card/Plate", {120, 0}); // back
    EXPECT_NE(m_Screen->SelectedId(), first);
    player.drag("Machine/Card/Plate", {-120, 0});
    EXPECT_EQ(m_Screen->SelectedId(), first);
    EXPECT_EQ(m_Screen->OpenTab(), UIUpgradePanel::STAR_UP);

    account().playerInfo.Level = 19;
    account().playerInfo.infoUpdated();
    EXPECT_FALSE(hasDot(UIUpgradePanel::GEM_UP));
    player.tap(*Player::find("Machine/Side/Tabs").child(4));
    EXPECT_TRUE(waitFor([] { return sees("20级开放"); }, 1));
    EXPECT_EQ(m_Screen->OpenTab(), UIUpgradePanel::STAR_UP);
}

TEST_F(Machine, IsPutTogetherFromItsShards)
{
    const auto shards = std::make_shared<NetUnitInfo>();
    shards->CharInfoId = 1157;
    shards->ShardCount = shards->charInfo()->GetShardUnlockCost() - 1;
    account().unitGroup.UpdateNetObject(shards);
    go("Bar/Units", "TarvexListPanel");
    engine.run(0.2);
    openMember(CharacterPanelType::Tarvex, 1157);
    ASSERT_TRUE(waitFor([&] { return arrivedAt("TarvexUnlockPanel"); }, 3));
    savePicture("sources");

    const auto enough = std::make_shared<NetUnitInfo>(*shards);
    enough->ShardCount += 3;
    account().unitGroup.UpdateNetObject(enough);
    savePicture("ready");
    player.tap("Ready/Go");
    EXPECT_TRUE(account().GetUnitInfo(1157)->isUnlocked());
    EXPECT_EQ(account().GetUnitInfo(1157)->ShardCount, 2);
    engine.run(2.5);
    savePicture("merge1");
    engine.run(2.5);
    savePicture("merge2");
    engine.run(3.2);
    savePicture("merge3");
    player.tap("ConfirmPanel/Box/Buttons/Green");
    EXPECT_TRUE(waitFor([&] { return arrivedAt("TarvexListPanel"); }, 3));
}

// ---- with a server

TEST_F(Machine, GoesOnAfterARefusal)
{
    GameServer server;
    device.server.serve([&](const Request& request) { return server.play(request); });
    GameConfig::EnableOnlineMode = true;
    const auto login = std::make_shared<CmdX72GLogin>();
    login->Data().uId = "somebody";
    login->Data().AutoCreatePlayer = 1;
    HttpCommandExecuter::ExcuteCmd(login);
    ASSERT_TRUE(waitFor([&] { return !HttpCommandExecuter::IsRunning(*login); }));
    engine.run(1);

    open(1003);
    openTab(UIUpgradePanel::LEVEL_UP);
    const int level = unit().Level, cash = account().playerInfo.Cash, cost = unit().nextLevelCashCost();
    server.troubles.push_back({.command = "UpgradeUnit upgradeLevel", .code = 550});
    player.tap("Level/Pay/Up");
    ASSERT_TRUE(waitFor([] { return sees("现在做不了"); }, 2));
    answer("Corner/Close");
    EXPECT_EQ(unit().Level, level);
    player.tap("Level/Pay/Up");
    ASSERT_TRUE(waitFor([&] { return unit().Level == level + 1; }, 2));
    EXPECT_EQ(account().playerInfo.Cash, cash - cost);

    for (int tab : {UIUpgradePanel::STAR_UP, UIUpgradePanel::QUALITY_UP, UIUpgradePanel::GEM_UP}) EXPECT_TRUE(hasDot(tab)) << tab;
    openTab(UIUpgradePanel::STAR_UP);
    const int star = unit().Star;
    player.tap("Machine/Side/Stars/Up");
    EXPECT_TRUE(waitFor([&] { return unit().Star == star + 1; }, 2));
    openTab(UIUpgradePanel::GEM_UP);
    player.tap("Machine/Side/Gems/All");
    EXPECT_TRUE(waitFor([&] { return unit().GemLevelHp > 1; }, 2));
    openTab(UIUpgradePanel::QUALITY_UP);
    const int quality = unit().Quality;
    player.tap("Refit/Step/Up");
    EXPECT_TRUE(waitFor([&] { return unit().Quality == quality + 1; }, 2));
}
