/*
 * Tests how a machine is built from shards, raised and browsed, both with local rules and with a
 * server. The fixture template opens the screen the way a player does and reads the selected unit
 * from the account, so that checks compare the account before and after a tap. Without a server a
 * change is there at once; with one it comes after the answer and has to be waited for. Prices are
 * taken from the tables before the tap, because the next step has another price. The shard tests
 * also follow the merge scene and the input block that goes with it.
 */
#include "roster_test.h"

#include "game/account/resource_data.h"
#include "game/roster/drop_sources.h"
#include "game/roster/member_browser.h"
#include "game/roster/ui_merge_scene_controller.h"
#include "game/roster/ui_upgrade_panel.h"
#include "game/roster/unions.h"
#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/widgets/ui_friend_power_popup.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/UILabelText.h"

namespace {
// The screen of a machine, as one comes there from the list; with a server and without.
template<class Base>
class Machines : public Base {
protected:
    // Finds the panel below Screens before it is shown, enters through the first machine owned and
    // only then selects the wanted id. The other helpers use m_Screen, so this comes first in a
    // test, unless the test sets the pointer itself.
    void open(int id)
    {
        SceneObject* screens = this->engine.world().find("Hub")->findChild("Screens");
        m_Screen = screens->findBelow("TarvexPanel")->template getFirstBelow<UIUpgradePanel>();
        this->go("Bar/Units", "TarvexListPanel");
        this->engine.run(0.2);
        this->player.tap(*Player::find("Machines/List/All/Owned").child(0));
        ASSERT_TRUE(this->arrives("TarvexPanel"));
        m_Screen->SetSelectedCharInfo(id);
        this->engine.run(0.1);
    }
    void openTab(int tab)
    {
        this->engine.run(0.5); // input is blocked while a request is under way
        this->player.tap(*Player::find("Machine/Side/Tabs").child(size_t(tab)));
        EXPECT_EQ(m_Screen->OpenTab(), tab);
    }
    // Presses a button of a dialog and waits until it has gone.
    void answer(const std::string& button)
    {
        this->engine.run(0.5);
        this->player.tap(button);
        this->engine.run(0.5);
    }
    // Looks up the machine selected at the moment of the call; after browsing it is another one.
    NetUnitInfo& unit() { return *account().GetUnitInfo(m_Screen->SelectedId()); }
    bool hasDot(int tab) { return m_Screen->PanelToggleBtnList()[size_t(tab)]->object().findChild("Dot")->isOn(); }

    UIUpgradePanel* m_Screen = nullptr;
};
using Machine = Machines<RosterTest>;
using MachineOnline = Machines<OnlineRosterTest>;

// A machine that the player only has shards of.
class Shards : public RosterTest {
protected:
    static constexpr int OLD_FOUNDATION = 1157, CHIMNEY_KING = 1084;

    // Puts in a fresh record with the unlock cost plus tooMany shards: for a cost of 50, -1 gives
    // 49 and 2 gives 52. As it replaces the former record, it also turns a finished machine back
    // into shards.
    void hold(int id, int tooMany)
    {
        const auto shards = std::make_shared<NetUnitInfo>();
        shards->CharInfoId = id;
        shards->ShardCount = shards->charInfo()->GetShardUnlockCost() + tooMany;
        account().unitGroup.UpdateNetObject(shards);
    }
    void open(int id)
    {
        openMember(CharacterPanelType::Tarvex, id);
        ASSERT_TRUE(arrives("TarvexUnlockPanel"));
    }
    static bool isBlocked() { return PopupPanel::Instance()->GetPopup("BlockInputPanel")->object().isActive(); }
    // The scene has no roots until it is loaded; afterwards its first root tells whether the show
    // is on.
    bool isShowing()
    {
        const std::vector<SceneObject*> roots = engine.scenes().roots("Merge");
        return !roots.empty() && roots.front()->isOn();
    }
};
}

TEST_F(Machine, GrowsForWhatTheTablesSay)
{
    open(1003);
    openTab(UIUpgradePanel::LEVEL_UP);
    account().GetUnitInfo(1003)->Level = 8;
    // The level was written straight into the record, so the tab is shown again to draw it.
    m_Screen->ShowTab(UIUpgradePanel::LEVEL_UP);
    account().playerInfo.Level = 12;
    const auto costFrom = [&](int level) { return unit().charInfo()->GetLevelUpCashCost(level); };
    // Enough for the steps from 8 up to 12 but for one coin. One step is bought singly and Top
    // then pays for 9 and 10, which ends at 11 although the player's level would allow 12.
    int cash = account().playerInfo.Cash = costFrom(8) + costFrom(9) + costFrom(10) + costFrom(11) - 1;

    player.tap("Level/Pay/Up");
    EXPECT_EQ(unit().Level, 9);
    // The subtraction inside the check keeps the running balance; the later check of the cash
    // relies on it.
    EXPECT_EQ(account().playerInfo.Cash, cash -= costFrom(8));
    engine.run(1.5);
    savePicture("roster_level");
    player.tap("Level/Pay/Top"); // for the highest level he lacks a single coin
    answer("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_EQ(unit().Level, 11);
    EXPECT_EQ(account().playerInfo.Cash, cash - costFrom(9) - costFrom(10));
    // What is left is one coin less than the next level costs, so the tab has nothing to announce.
    EXPECT_FALSE(hasDot(UIUpgradePanel::LEVEL_UP));
    account().playerInfo.Cash = 1'000'000'000;
    // Gems open at level 20.
    account().playerInfo.Level = 20;

    openTab(UIUpgradePanel::STAR_UP);
    const int stars = unit().Star, shards = unit().ShardCount, price = unit().nextStarShardCost();
    player.tap("Machine/Side/Stars/Up");
    EXPECT_EQ(unit().Star, stars + 1);
    EXPECT_EQ(unit().ShardCount, shards - price);
    engine.run(1.5);
    savePicture("roster_stars");

    openTab(UIUpgradePanel::QUALITY_UP);
    // The part and its quantity are read before the step, since afterwards the unit names the cost
    // of the next quality.
    const int quality = unit().Quality, part = unit().nextQualityItemCost()->materialInfo1->itemInfoId;
    const int parts = account().GetItemQty(part);
    player.tap("Refit/Step/Up");
    EXPECT_EQ(unit().Quality, quality + 1);
    EXPECT_LT(account().GetItemQty(part), parts);
    player.tap("RefitDone"); // refused: it can't be closed yet
    engine.run(1.7);
    savePicture("roster_refit");
    player.tap("RefitDone");
    EXPECT_FALSE(engine.world().find("Hub")->findBelow("RefitDone")->isOn());

    openTab(UIUpgradePanel::GEM_UP);
    player.tap(*Player::find("Gems/Gems").child(2)->findChild("Growing/Raise"));
    EXPECT_EQ(unit().GemLevelPhyAtk, 1);
}

TEST_F(Machine, KeepsItsTabWhileOneBrowsesRound)
{
    open(1003);
    openTab(UIUpgradePanel::STAR_UP);
    const int first = m_Screen->SelectedId();
    std::set<int> seen;
    // Goes right until the first machine comes round again. The body has to run before the test,
    // because the loop ends on the id it starts with; the limit stops it if ever new ones turn up.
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
    // Tapped directly, as openTab would expect the tab to open. One level short, it must stay shut
    // and leave the star tab in place.
    player.tap(*Player::find("Machine/Side/Tabs").child(4));
    EXPECT_TRUE(waitFor([] { return sees("20级开放"); }, 1));
    EXPECT_EQ(m_Screen->OpenTab(), UIUpgradePanel::STAR_UP);
}

TEST_F(Machine, TakesShardsOfItsElementWhenItsOwnAreShort)
{
    open(1003);
    openTab(UIUpgradePanel::STAR_UP);
    const int price = unit().nextStarShardCost(), star = unit().Star, item = unit().GetUniversalShardId(),
              owned = account().GetItemQty(item);
    // Ten short: the machine's own shards are spent down to zero and the ten come from the
    // universal ones of its element.
    unit().ShardCount = price - 10;
    account().unitGroup.infoUpdated();
    player.tap("Machine/Side/Stars/Up");
    answer("ConfirmPanel/Box/Buttons/Green");
    EXPECT_EQ(unit().Star, star + 1);
    EXPECT_EQ(unit().ShardCount, 0);
    EXPECT_EQ(account().GetItemQty(item), owned - 10);
    EXPECT_TRUE(sees(std::to_string(owned - 10)));

    unit().Star = unit().charInfo()->maxStar;
    unit().ShardCount = 7;
    account().unitGroup.infoUpdated();
    // At the highest star the dot stands for shards that can be traded.
    EXPECT_TRUE(hasDot(UIUpgradePanel::STAR_UP));
    const int points = account().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID);
    answer("Machine/Side/Stars/Trade");
    // The amount stops at the seven shards held, so one step back makes six and a single shard
    // stays.
    for (int i = 0; i < 8; ++i) player.tap("Box/More"); // one more than there are
    player.tap("Box/Less");
    savePicture("roster_trade");
    answer("Box/Trade");
    EXPECT_TRUE(sees("18")); // six, three points each
    EXPECT_EQ(unit().ShardCount, 1);
    EXPECT_EQ(account().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID), points + 18);
}

TEST_F(Machine, SaysWhereToFindWhatIsShort)
{
    open(1003);
    openTab(UIUpgradePanel::STAR_UP);
    account().playerInfo.Level = 15;
    // Opens the list of sources for a resource and taps the one at the given place, counted from
    // zero.
    const auto lookFor = [&](ResourceDataEnum kind, int id, size_t place) {
        UIDropInfoPopup::Open(ResourceData::of(kind, id, 1), 3, 40);
        engine.run(0.5);
        savePicture("roster_where");
        player.tap(*Player::find("DropInfoPopup/Box/Sources/List/All/Buttons").child(place));
        engine.run(0.5);
    };
    constexpr int WICK = 3055; // only sold in the Star Sortie shop
    lookFor(ResourceDataEnum::ITEM, WICK, 0);
    EXPECT_TRUE(sees("16级开放"));
    answer("ConfirmPanel/Box/Corner/Close");
    // The popup stays open after a refused source and has to be hidden before the next search
    // opens it again.
    PopupPanel::Instance()->GetPopup("DropInfoPopup")->Hide();
    engine.run(0.5);

    // The second source leads to a stage, and that stage must really drop shards of this machine.
    lookFor(ResourceDataEnum::CHAR_SHARD, 1003, 1);
    EXPECT_TRUE(arrived("StageReadyPanel"));
    EXPECT_TRUE(std::ranges::any_of(RuntimeDataManager::I()->battleStageInfo->rewardRandomItems,
                                    [](const RewardItemRec& item) { return item.resourceId == 1003; }));
    go("TitleBar/Back", "TarvexPanel");
    EXPECT_EQ(m_Screen->SelectedId(), 1003);
}

TEST_F(Machine, GetsBrighterGemsWhenAllAreFull)
{
    open(1003);
    // Five gems stand at 60 and the sixth at 59, so that a single step fills the set and brings up
    // the dialog answered below. From then on a step costs the brighter item 3116 instead of 3026.
    for (int NetUnitInfo::*gem : {&NetUnitInfo::GemLevelHp, &NetUnitInfo::GemLevelLuk, &NetUnitInfo::GemLevelPhyAtk,
                                  &NetUnitInfo::GemLevelPhyDef, &NetUnitInfo::GemLevelSpAtk})
        unit().*gem = 60;
    unit().GemLevelSpDef = 59;
    openTab(UIUpgradePanel::GEM_UP);
    const int gems = account().GetItemQty(3026);
    player.tap(*Player::find("Gems/Gems").child(5)->findChild("Growing/Raise"));
    EXPECT_EQ(gems - account().GetItemQty(3026), 15);
    answer("ConfirmPanel/Box/Buttons/Green");
    savePicture("roster_gems");
    const int brighter = account().GetItemQty(3116);
    player.tap(*Player::find("Gems/Gems").child(0)->findChild("Growing/Raise"));
    EXPECT_EQ(unit().GemLevelHp, 61);
    EXPECT_EQ(brighter - account().GetItemQty(3116), 4);

    unit().GemLevelHp = 80;
    // With none of the item left either, the message must still name the limit and not the
    // shortage.
    account().itemGroup.GetNetObject(3116)->Qty = 0; // more would not help
    answer("Gems/Gems/Gem/Growing/Raise");
    EXPECT_TRUE(sees("眼下只能升到这里"));
}

TEST_F(Machine, IsReachedFromTheHomeScreen)
{
    player.tap("PlateMemberOne");
    ASSERT_TRUE(arrives("TarvexPanel"));
    // The way from the home screen bypasses open, so the pointer is taken from the panel now
    // showing.
    m_Screen = UIMiddlePanel::Instance()->ShowingPanel()->object().getFirstBelow<UIUpgradePanel>();
    EXPECT_EQ(m_Screen->SelectedId(), account().GetCurrentPartyInfo()->MemberOneCharInfoId);
    player.tap("SkillsTitle/More");
    ASSERT_TRUE(arrives("TarvexSkillPanel"));
    EXPECT_TRUE(sees(unit().charInfo()->skillAttacks[2]->DisplayName()));
    go("TitleBar/Back", "TarvexPanel");
    EXPECT_EQ(m_Screen->SelectedId(), account().GetCurrentPartyInfo()->MemberOneCharInfoId);
    go("TitleBar/Back", "IndexPanel");
}

// ---- out of shards

TEST_F(Shards, BecomeAMachine)
{
    // One shard short for the first and exactly enough for the second: the button must be absent
    // until the count is reached.
    hold(OLD_FOUNDATION, -1);
    hold(CHIMNEY_KING, 0);
    go("Bar/Units", "TarvexListPanel");
    engine.run(0.2);
    open(OLD_FOUNDATION);
    savePicture("roster_sources");
    EXPECT_TRUE(sees(say(UILabelText::NO_STAGE_DROPS_THESE)));
    EXPECT_FALSE(engine.world().find("Hub")->findBelow("TarvexUnlockPanel")->findBelow("Ready")->isOn());

    // The open panel follows the new record. Unlocking takes just the cost, so the two extra
    // shards remain.
    hold(OLD_FOUNDATION, 2);
    player.tap("Ready/Go");
    EXPECT_TRUE(account().GetUnitInfo(OLD_FOUNDATION)->isUnlocked());
    EXPECT_EQ(account().GetUnitInfo(OLD_FOUNDATION)->ShardCount, 2);
    engine.run(2.5);
    savePicture("roster_merge1");
    engine.run(2.5);
    savePicture("roster_merge2");
    // After five seconds the show still holds the input; by seven and a half it must have let go,
    // with the scene still visible behind the result.
    EXPECT_TRUE(isBlocked());
    engine.run(2.5);
    EXPECT_FALSE(isBlocked());
    EXPECT_TRUE(isShowing());
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Green");
    EXPECT_FALSE(isShowing());
    EXPECT_TRUE(arrives("TarvexListPanel"));

    engine.run(0.5);
    // Remembered to prove that the second show uses the scene already loaded and does not load
    // another.
    const SceneObject* stage = engine.scenes().roots("Merge").front();
    open(CHIMNEY_KING);
    player.tap("Ready/Go");
    engine.run(1);
    EXPECT_TRUE(isShowing());
    EXPECT_EQ(engine.scenes().roots("Merge").front(), stage);
    // Leaving in the middle must end both the show and the block, or the new screen could not be
    // used.
    openMember(CharacterPanelType::Tarvex, 1003); // as if another screen had been opened from there
    engine.run(1);
    EXPECT_FALSE(isBlocked());
    EXPECT_FALSE(isShowing());

    hold(OLD_FOUNDATION, 0);
    open(OLD_FOUNDATION);
    player.tap("Ready/Go");
    // A change of scene during the show has to lift the block too.
    openScene("Tarvex_MainScene");
    EXPECT_FALSE(isBlocked());
}

TEST_F(Shards, BecomeAMachineWithoutAShowToo)
{
    // Stands in for the real scene before it is first loaded: two bare objects with no show to
    // play. The prize must then appear within a second and the input stay free.
    engine.scenes().provide("Merge", [] {
        return std::vector{&SceneObject::makeTemplate("One"), &SceneObject::makeTemplate("Two")};
    });
    hold(OLD_FOUNDATION, 0);
    go("Bar/Units", "TarvexListPanel");
    engine.run(0.2);
    open(OLD_FOUNDATION);
    player.tap("Ready/Go");
    EXPECT_TRUE(waitFor([] { return sees("恭喜获得"); }, 1));
    EXPECT_FALSE(isBlocked());
}

// ---- together

TEST_F(Machine, AddsToAllOthers)
{
    auto& gains = *content.make("popups/CollectionGains", engine.world().find("Hub")).get<UIFriendPowerPopup>();
    UnitAttrib attributes;
    // Two attributes are set and the rest left alone; those must not turn up as rows with +0.
    attributes.luck = 12;
    attributes.phyDef = 345;
    gains.SetInfo(attributes, true);
    savePicture("roster_gains");
    EXPECT_TRUE(sees("+12") && sees("+345") && sees("收藏加成"));
    EXPECT_FALSE(sees("+0") || sees("羁绊"));
}

TEST_F(Machine, TellsOfUnionsThatItHasRaised)
{
    const auto unions = account().GetUnionInfoListByUnitId(1003, false);
    ASSERT_GE(unions.size(), 2u);
    // Brings the members of the unions to the same star. Pilots are lifted to level 1 at least, so
    // that they count as owned.
    const auto setStars = [&](int star) {
        for (const auto& unionInfo : unions) {
            for (const auto& member : unionInfo->reqOwnedCharInfo)
                account().GetUnitInfo(member->charInfoId)->Star = star;
            for (const auto& pilot : unionInfo->reqOwnedPilotInfo) {
                const auto record = account().GetPilotInfo(pilot->pilotInfoId);
                record->Level = std::max(record->Level, 1);
                record->Star = star;
            }
        }
    };
    open(1003);
    openTab(UIUpgradePanel::STAR_UP);
    setStars(3);
    // Must follow setStars, which raises this machine too. Set back to 2, it is the last one
    // missing, and its next star completes the unions together.
    unit().Star = 2;
    account().unitGroup.infoUpdated();
    player.tap("Machine/Side/Stars/Up");
    player.tap("Card/Right"); // and looks at another one meanwhile
    ASSERT_TRUE(waitFor([&] { return sees(unions.back()->DisplayName()); }, 3));
    savePicture("roster_union");
    // The popups come with the last union first. The index is lowered inside the condition, so an
    // unsigned i visits size - 1 down to 0 without wrapping round within the body.
    for (size_t i = unions.size(); i-- > 0;) {
        EXPECT_TRUE(sees(unions[i]->DisplayName())) << i;
        answer("UnlockFriendPowerPopup/Box/On");
    }
    EXPECT_FALSE(PopupPanel::Instance()->GetPopup("UnlockFriendPowerPopup")->object().isActive());
}

// ---- with a server

TEST_F(MachineOnline, GoesOnAfterARefusal)
{
    open(1003);
    openTab(UIUpgradePanel::LEVEL_UP);
    // Level, cash and price are kept from before the refusal; the cash at the end shows that just
    // the accepted attempt was paid for.
    const int level = unit().Level, cash = account().playerInfo.Cash, cost = unit().nextLevelCashCost();
    server.troubles.push_back({.command = "UpgradeUnit upgradeLevel", .code = 550});
    player.tap("Level/Pay/Up");
    ASSERT_TRUE(waitFor([] { return sees("现在做不了"); }, 2));
    answer("ConfirmPanel/Box/Corner/Close");
    EXPECT_EQ(unit().Level, level);
    player.tap("Level/Pay/Up");
    ASSERT_TRUE(waitFor([&] { return unit().Level == level + 1; }, 2));
    EXPECT_EQ(account().playerInfo.Cash, cash - cost);

    for (int tab : {UIUpgradePanel::STAR_UP, UIUpgradePanel::QUALITY_UP, UIUpgradePanel::GEM_UP})
        EXPECT_TRUE(hasDot(tab)) << tab;
    openTab(UIUpgradePanel::STAR_UP);
    const int star = unit().Star;
    player.tap("Machine/Side/Stars/Up");
    // The star rises when the answer arrives, hence the wait in place of a direct check.
    EXPECT_TRUE(waitFor([&] { return unit().Star == star + 1; }, 2));
    openTab(UIUpgradePanel::GEM_UP);
    player.tap("Machine/Side/Gems/All");
    EXPECT_TRUE(waitFor([&] { return unit().GemLevelHp > 1; }, 2));
    openTab(UIUpgradePanel::QUALITY_UP);
    const int quality = unit().Quality;
    player.tap("Refit/Step/Up");
    EXPECT_TRUE(waitFor([&] { return unit().Quality == quality + 1; }, 2));
}

TEST_F(MachineOnline, PaysWhatTheServerAsks)
{
    open(1003);
    Row& mine = server.realm.account(account().playerInfo.Id)->row("PlayerUnitInfo", 1003);
    // The server reckons with its own row and the screen with the client's unit. Setting one alone
    // would make them disagree about levels and prices.
    const auto change = [&](const char* column, int NetUnitInfo::*field, int value) { // on both sides
        mine.set(column, value);
        unit().*field = value;
        account().unitGroup.infoUpdated();
    };
    change("Level", &NetUnitInfo::Level, 7);
    openTab(UIUpgradePanel::LEVEL_UP);
    answer("Level/Pay/Top");
    answer("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_EQ(unit().Level, account().playerInfo.Level);
    ASSERT_TRUE(waitFor([] { return sees("新技能"); }, 2));
    // The rise from level 7 to the player's level brings two skills. Each tap puts away the one
    // shown, and after the second none may be left.
    for (size_t skill : {1, 2}) { // one after the other
        EXPECT_TRUE(sees(unit().charInfo()->skillAttacks[skill]->DisplayName()));
        savePicture("roster_skill");
        engine.run(1);
        player.tap("NewSkill");
    }
    EXPECT_FALSE(sees("新技能"));

    openTab(UIUpgradePanel::STAR_UP);
    const int star = unit().Star, item = unit().GetUniversalShardId(), owned = account().GetItemQty(item);
    // Two shards short, so the server must take exactly two universal ones.
    change("ShardCount", &NetUnitInfo::ShardCount, unit().nextStarShardCost() - 2);
    answer("Machine/Side/Stars/Up");
    answer("ConfirmPanel/Box/Buttons/Green");
    EXPECT_EQ(unit().Star, star + 1);
    EXPECT_EQ(account().GetItemQty(item), owned - 2);

    change("Star", &NetUnitInfo::Star, unit().charInfo()->maxStar);
    change("ShardCount", &NetUnitInfo::ShardCount, 5);
    const int points = account().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID);
    answer("Machine/Side/Stars/Trade");
    // Pulls the slider to its end, which means all five shards at three points each: 15.
    player.drag("Box/Amount", Vector2{400, 0});
    answer("Box/Trade");
    EXPECT_EQ(unit().ShardCount, 0);
    EXPECT_EQ(account().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID), points + 15);
}

TEST_F(MachineOnline, ComesOutOfShards)
{
    constexpr int NEEDLE_RAIN = 1164;
    go("Bar/Units", "TarvexListPanel");
    engine.run(0.2);
    openMember(CharacterPanelType::Tarvex, NEEDLE_RAIN);
    ASSERT_TRUE(arrives("TarvexUnlockPanel"));
    // The refusal must leave the panel and the shards as they were, so that the same button works
    // on the second try.
    server.troubles.push_back({.command = "UpgradeUnit unlock", .code = 550});
    answer("Ready/Go");
    EXPECT_TRUE(sees("现在做不了"));
    answer("ConfirmPanel/Box/Corner/Close");
    answer("Ready/Go");
    EXPECT_TRUE(account().GetUnitInfo(NEEDLE_RAIN)->isUnlocked());
    ASSERT_TRUE(waitFor([] { return sees("恭喜获得"); }));
    answer("ConfirmPanel/Box/Buttons/Green");
    EXPECT_TRUE(arrives("TarvexListPanel"));
}
