/*
 * Checks the popup in which a player enters a name: what it strips, refuses and charges for, and
 * how often it hands over the result. Each test opens it with a name and a price, and the handler
 * writes the accepted name into the diary. An empty diary therefore means that nothing was
 * accepted.
 */
#include "game_test.h"

#include "engine/text/format.h"
#include "engine/ui/input_field.h"
#include "game/account/inventory_net.h"
#include "game/core/text/text_res_lang.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"

namespace {
class NameEntry : public GameTest {
protected:
    void SetUp() override
    {
        openScene("Tarvex_LoginScene");
        ASSERT_TRUE(waitFor([] { return StaticResManager::I()->loadFinished && InventoryNet::I()->loadFinished; }));
        // The prices in the table lie around this balance: 50 can just be paid, 51 cannot.
        InventoryNet::I()->playerInfo.Pibocoin = 50;
    }
    void ask(const std::string& name, int price = 0)
    {
        // A price of 0 also marks the name as the first one, which brings the other title.
        PopupPanel::Instance()->ShowChangeNamePopup(price == 0, name, price,
                                                    {[](const std::string& name) { note(name); }});
        engine.run(0.5);
    }
    static std::string popup(int index) { return TextResLang::get(TextResGroupEnum::Popup, index); }
    const std::string OK = "ChangeNamePopup/Box/Ok", FIRST_TITLE = "怎么称呼你";
};
}

TEST_F(NameEntry, TakesWhatMayBeANameAndSaysWhatIsWrongWithTheRest)
{
    const std::string tooLong = format(popup(65), 13);
    // An empty accepted name means the popup stays open. If the complaint is empty too, it stays
    // without a word, as for a text of nothing but marks. Thirteen Chinese characters pass and
    // fourteen do not, yet ten letters with eight Chinese characters pass: counted at half each,
    // the letters make 5 + 8 = 13.
    struct {
        std::string typed, accepted, complaint;
        int price = 0;
    } const rows[] = {
        {"ab c", "abc", ""},
        {"一二三四五六七八九十一二三", "一二三四五六七八九十一二三", ""},
        {"一二三四五六七八九十一二三四", "", tooLong},
        {"abcdefghij一二三四五六七八", "abcdefghij一二三四五六七八", ""},
        {"?! ,.", "", ""},
        {"官方客服", "", popup(63)},
        {"Wren", "Wren", "", 50},
        {"官方客服", "", popup(4), 51}, // the price comes first
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.typed);
        ask(row.typed, row.price);
        EXPECT_EQ(sees(FIRST_TITLE), row.price == 0);
        player.tap(OK);
        engine.run(0.5);
        EXPECT_EQ(takeDiary(), row.accepted);
        EXPECT_EQ(PopupPanel::Instance()->GetPopup("ChangeNamePopup")->IsDisplay(), row.accepted.empty());
        if (row.complaint.empty()) continue;
        EXPECT_TRUE(sees(row.complaint)) << row.complaint;
        // The complaint would otherwise lie over the popup that the next row opens.
        PopupPanel::Instance()->GetConfirmPanel()->Hide();
        engine.run(0.5);
    }
}

TEST_F(NameEntry, ShowsTheNameThatEverybodyWillRead)
{
    ask("Captain 1");
    const auto& field = *Player::find("ChangeNamePopup/Box/Input").get<UIInputField>();
    EXPECT_EQ(field.value(), "Captain1");
    player.tap("ChangeNamePopup/Box/Input");
    player.type("灯 塔\u3000!");
    EXPECT_EQ(field.value(), "灯塔");
    // The caret now stands between the two characters. The blank and the question mark typed next
    // are dropped and must not move it.
    input().pressKey("Left", true);
    engine.run(0.1);
    input().pressKey("Left", false);
    for (const char* typed : {" ", "火", "?", "上"}) player.type(typed);
    EXPECT_EQ(field.value(), "灯火上塔") << "typing goes on where the caret is";
}

TEST_F(NameEntry, ProposesANameSendsItOnceAndStaysWhenItIsCalledBack)
{
    ask("");
    player.tap(OK);
    PopupPanel::Instance()
        ->GetPopup("ChangeNamePopup")
        ->object()
        .send("OnChangeNameBtnPress"); // hammered while it goes
    EXPECT_FALSE(diary.empty());
    // Entries in the diary are parted by blanks, so a text without one is a single call.
    EXPECT_EQ(takeDiary().find(' '), std::string::npos);
    ask("Wren");
    // This outlasts the fade of the popup closed before, which must not take the new one with it.
    engine.run(1);
    player.tap(OK);
    EXPECT_EQ(takeDiary(), "Wren");
}
