#include "game_test.h"

#include "engine/time/clocks.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/framework/popup_panel.h"

namespace {
class Popups : public GameTest {
protected:
    Popups()
    {
        content.make("managers/TextResLang");
        content.make("parts/EventSystem");
        content.make("popups/Host");
        InventoryNet::I();
        frame();
    }
    PopupPanel& host() { return *PopupPanel::Instance(); }
    bool isUp() { return host().GetConfirmPanel()->IsDisplay(); }
    static const std::string& ui(int index) { return TextResLang::get(TextResGroupEnum::UIText, index); }
};
}

TEST_F(Popups, EachDialogHasItsWordsAndItsMainButtonAnswersOnce)
{
    const Callback<> ok([] { note("ok"); }), cancel([] { note("cancel"); });
    struct Row {
        std::function<void()> show;
        std::string button;
        std::vector<std::string> texts;
    };
    const Row rows[] = {
        {[&] { host().Confirm("Hello", ok); }, "Green", {ui(105), "Hello", ui(101)}},
        {[&] { host().ConfirmOk("Hello", ok, cancel, "Title"); }, "Ok", {"Title", "Hello", ui(101)}},
        {[&] { host().ConfirmBuy("Hello", ok); }, "Ok", {ui(105), "Hello"}},
        {[&] { host().ConfirmDeleteFriend("Hello", ok); }, "Red", {"Hello", ui(103)}},
        {[&] { host().ConfirmChangeItem("Hello", ok); }, "Yellow", {"Hello", ui(104)}},
        {[&] { host().ConfirmShop("Hello", ok); }, "Yellow", {"Hello", ui(102)}},
        {[&] { host().ConfirmVIP("Hello", ok); }, "Yellow", {"Hello", ui(108)}},
        {[&] { host().ConfirmDropItem("Hello", ok, "Drop"); }, "Green", {"Hello", "Drop"}},
        {[&] { host().ConfirmOKAndClose("Hello", ok, cancel); }, "Green", {"Hello"}},
        {[&] { host().ConfirmOnlyOKBtn("Hello", ok); }, "Ok", {ui(105), "Hello"}},
        {[&] { host().ConfirmCustom("Hello", "Leave", ok); }, "Red", {"Hello", "Leave"}},
        {[&] { host().ConfirmBuyResources({ResourceData::of(ResourceDataEnum::CASH, 0, 40000)}, ok, true, true, true, true); },
         "Green", {"x40000", "×2"}},
    };
    for (const Row& row : rows) {
        row.show();
        engine.run(0.5);
        for (const std::string& text : row.texts) EXPECT_TRUE(sees(text)) << text;
        player.tap("ConfirmPanel/Box/Buttons/" + row.button);
        host().GetConfirmPanel()->object().send("OnButton", 1); // hammered while it goes
        EXPECT_TRUE(waitFor([&] { return !isUp(); }, 1));
        EXPECT_EQ(takeDiary(), "ok");
    }
}

TEST_F(Popups, ALaterRequestTakesTheDialogAlsoWhileItGoes)
{
    host().Confirm("first", [] { note("first"); });
    host().Confirm("second", [this] { host().Confirm("third"); });
    engine.run(0.5);
    EXPECT_FALSE(sees("first"));
    player.tap("ConfirmPanel/Box/Buttons/Green");
    engine.run(1);
    EXPECT_TRUE(sees("third"));
    EXPECT_EQ(takeDiary(), "");
}

TEST_F(Popups, ADialogComesAndGoesWhileTheBattleStandsStill)
{
    clocks().setScale(0);
    host().ConfirmInput("Your name?", Callback<const std::string&>([](const std::string& name) { note(name); }), "Tasu");
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_EQ(takeDiary(), "Tasu");
    EXPECT_TRUE(waitFor([&] { return !isUp(); }, 1));
}

TEST_F(Popups, ManyRewardsScrollAndNewOnesAreMarked)
{
    auto item = std::make_shared<NetItemInfo>();
    item->ItemInfoId = 3001;
    item->Qty = 10;
    InventoryNet::I()->itemGroup.AddNetObject(item);
    std::vector<ResourceData> rows(50, ResourceData::of(ResourceDataEnum::CASH, 0, 5));
    rows[0] = rows[1] = ResourceData::of(ResourceDataEnum::ITEM, 3001, 5);
    EXPECT_TRUE(ConfirmPanel::IsNewGainResource(0, rows));
    EXPECT_FALSE(ConfirmPanel::IsNewGainResource(2, rows));
    host().ConfirmGotResources(rows);
    engine.run(0.5);
    EXPECT_TRUE(sees("NEW"));
    player.drag("ConfirmPanel/Box/Rewards", Vector2(0, 150));
    engine.run(1);
    EXPECT_FALSE(sees("NEW"));
}

TEST_F(Popups, TheBlockerTakesAllInputUntilItIsHidden)
{
    host().Confirm("Hello", [] { note("ok"); });
    engine.run(0.5);
    host().PopupBlockInput(true, true);
    frame();
    EXPECT_TRUE(sees(TextResLang::get(TextResGroupEnum::Popup, 78)));
    EXPECT_THROW(player.tap("ConfirmPanel/Box/Buttons/Green"), std::exception);
    host().HideBlockInput();
    player.tap("ConfirmPanel/Box/Buttons/Green");
    EXPECT_EQ(takeDiary(), "ok");
}
