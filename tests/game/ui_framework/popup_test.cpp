/*
 * Checks the dialogs of the popup host: their words, buttons, sounds and answers, and what happens
 * when requests overlap. A small hub is built in which witnesses stand for the shop and VIP pages,
 * and handlers write into the diary. A typical test requests a dialog, lets half a second pass for
 * the fade, taps a button and reads the diary. The last test covers a lighter dialog with a
 * different rule for requests that come while it is up.
 */
#include "game_test.h"

#include "engine/audio/sound_device.h"
#include "engine/input/input.h"
#include "engine/time/clocks.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/text/text_res_lang.h"
#include "game/ui/framework/basic_confirm_panel.h"
#include "game/ui/framework/popup_panel.h"

namespace {
class Popups : public GameTest {
protected:
    Popups()
    {
        content.put("Hub.yaml", R"(
children:
  - {name: Shop, with: {Witness: }}
  - {name: Vip, with: {Witness: }}
  - {name: PopupPanel, use: popups/Host, with: {PopupPanel: {ShopPageEvent: /Hub/Shop.Call, VipPageEvent: /Hub/Vip.Call}}}
)");
        content.make("managers/TextResLang");
        content.make("parts/EventSystem");
        content.make("Hub");
        // Asking for the instance here makes sure that it exists before the first frame.
        InventoryNet::I();
        frame();
        diary.clear();
    }
    PopupPanel& host() { return *PopupPanel::Instance(); }
    bool isUp() { return host().GetConfirmPanel()->IsDisplay(); }
    // The fade out gets at most one second. The answer is false if the dialog is still up then.
    bool goesAway()
    {
        return waitFor([&] { return !isUp(); }, 1);
    }
    bool sounds()
    {
        // Rendering uses up the sound, so each call hears the next tenth of a second. Samples up
        // to 0.001 count as silence.
        const std::vector<float> heard = speakers->render(0.1);
        return std::any_of(heard.begin(), heard.end(), [](float sample) { return std::abs(sample) > 0.001f; });
    }
    // It touches a place and not a control, for taps beside the box. Down and up arrive within the
    // same frame.
    void tapAt(const Vector2& place)
    {
        input().setHasTouch(true);
        input().touch(9, PointerStep::Kind::DOWN, place);
        input().touch(9, PointerStep::Kind::UP, place);
        frame();
    }
    static std::string textOf(TextResGroupEnum group, int index) { return TextResLang::get(group, index); }
    static std::string ui(int index) { return textOf(TextResGroupEnum::UIText, index); }
    static std::string popup(int index) { return textOf(TextResGroupEnum::Popup, index); }
    static std::string panel(int index) { return textOf(TextResGroupEnum::PanelTitleText, index); }
    // Those of the controls that can be seen.
    static std::string inView(std::initializer_list<const char*> controls)
    {
        std::string seen;
        for (const char* control : controls) {
            // Player::find throws for a control that cannot be seen, and this is taken as the
            // answer no. Only the last part of the path is kept: Box/Buttons/Ok gives Ok.
            try {
                Player::find("ConfirmPanel/" + std::string(control));
                seen += (seen.empty() ? "" : " ") + std::string(control).substr(std::string(control).rfind('/') + 1);
            } catch (const std::exception&) {
            }
        }
        return seen;
    }

    std::unique_ptr<SoundDevice> speakers = SoundDevice::inMemory();
};
}

TEST_F(Popups, EachQuestionHasItsWordsAndItsAnswers)
{
    const Callback<> ok([] { note("ok"); }), cancel([] { note("cancel"); });
    const Callback<const std::string&> typed([](const std::string& text) { note(text); });
    const std::vector<ResourceData> coins{ResourceData::of(ResourceDataEnum::CASH, 0, 40000)};
    const std::string usual = ui(105), none;
    const std::string corner = "Box/Corner/Close", no = "Box/Buttons/Cancel", beside = "Beside";
    // Each row is shown twice: once to press its main button, which must write the answer, and
    // once to close it the other way, which must write closed. An empty title means that the title
    // bar is hidden, and an empty closing means that no other control closes the dialog.
    struct Row {
        std::function<void()> show;
        std::string title, text, button, buttonText, answer;
        std::string closing, closed; // another control that closes it, and the handler that runs then
        bool sounds = false;
    };
    // Closing is not the same as refusing everywhere: ConfirmCustom and ConfirmBuyResources run
    // their ok handler then, too.
    const Row rows[] = {
        {[&] { host().Confirm("Hello", ok, true); }, usual, "Hello", "Green", ui(101), "ok", corner, "", true},
        {[&] { host().ConfirmOk("Hello", ok, cancel, "Title"); }, "Title", "Hello", "Ok", ui(101), "ok", no, "cancel"},
        {[&] { host().ConfirmInput("Hello", typed, "Tasu", cancel); }, usual, "Tasu", "Ok", ui(101), "Tasu", no,
         "cancel"},
        {[&] { host().ConfirmCustom("Hello", "Leave", ok); }, usual, "Hello", "Red", "Leave", "ok", corner, "ok"},
        {[&] { host().ConfirmCustomGetResources("Hello", coins); }, none, "x40000", "Ok", ui(101), "", corner, ""},
        {[&] { host().ConfirmBuyResources(coins, ok); }, none, textOf(TextResGroupEnum::UILabel, 108), "Green", ui(101),
         "ok", beside, "ok", true},
        {[&] { host().ConfirmBuy("Hello", ok); }, usual, "Hello", "Ok", ui(101), "ok", beside, ""},
        {[&] { host().ConfirmGotResources(coins, ok, true); }, usual, "x40000", "Ok", ui(101), "ok", corner, "", true},
        {[&] { host().PopupNotImplemented(); }, usual, popup(0), "Ok", ui(101), "", corner, ""},
        {[&] { host().ConfirmDeleteFriend("Hello", ok, true); }, usual, "Hello", "Red", ui(103), "ok", no, "", true},
        {[&] { host().ConfirmChangeItem("Hello", ok, true); }, usual, "Hello", "Yellow", ui(104), "ok", no, "", true},
        {[&] { host().ConfirmShop("Hello", ok); }, usual, "Hello", "Yellow", ui(102), "Shop.call ok", corner, ""},
        {[&] { host().ConfirmVIP("Hello", ok); }, usual, "Hello", "Yellow", ui(108), "Vip.call ok", corner, ""},
        {[&] { host().ConfirmDropItem("Hello", ok, "Drop"); }, usual, "Hello", "Green", "Drop", "ok", corner, ""},
        {[&] { host().ConfirmNotEnoughCash("Hello", ok); }, usual, "Hello", "Yellow", panel(68), "ok", corner, ""},
        {[&] { host().ConfirmNotEnoughPibo("Hello", ok); }, usual, "Hello", "Yellow", panel(67), "ok", corner, ""},
        {[&] { host().ConfirmOKAndClose("Hello", ok, cancel); }, none, "Hello", "Green", ui(101), "ok", corner,
         "cancel"},
        {[&] { host().ConfirmOnlyOKBtn("Hello", ok); }, usual, "Hello", "Ok", ui(101), "ok", "", ""},
    };
    // With a coin of each kind, the two dialogs about missing coins run their handlers. With none,
    // they would lead on towards the shop.
    InventoryNet::I()->playerInfo.Pibocoin = InventoryNet::I()->playerInfo.Goldcoin = 1;
    for (const Row& row : rows) {
        SCOPED_TRACE(row.buttonText + " " + row.answer);
        row.show();
        // This has to be heard right after the request, before any tap adds a click of its own.
        EXPECT_EQ(sounds(), row.sounds);
        engine.run(0.5);
        EXPECT_EQ(inView({"Box/TitleBar"}), row.title.empty() ? "" : "TitleBar");
        for (const std::string& text : {row.title, row.text, row.buttonText}) EXPECT_TRUE(sees(text)) << text;
        player.tap("ConfirmPanel/Box/Buttons/" + row.button);
        // The second press must not bring a second answer, so the diary below still holds just
        // one.
        host().GetConfirmPanel()->object().send("OnButton", 1); // pressed again while it fades out
        EXPECT_TRUE(goesAway());
        EXPECT_EQ(takeDiary(), row.answer);

        row.show();
        engine.run(0.5);
        EXPECT_EQ(inView({"Box/Corner/Close"}), row.closing == corner ? "Close" : "");
        if (row.closing == beside)
            tapAt({20, 700});
        else if (!row.closing.empty())
            player.tap("ConfirmPanel/" + row.closing);
        else
            host().GetConfirmPanel()->Hide();
        // The box has to go whichever way it was closed. Where no control is named, the panel was
        // hidden directly.
        EXPECT_TRUE(goesAway());
        EXPECT_EQ(takeDiary(), row.closed);
        engine.run(1);
        // What is left of the click is rendered away, or the next row would take it for the sound
        // of its dialog.
        speakers->render(1); // the last click is over
    }
}

TEST_F(Popups, TheDialogHasTenSetsOfButtons)
{
    // The place in this list is the number of the PanelType. Names stand in the order in which
    // inView is asked, with the corner's Close last, and the tenth set has no button.
    const char* const LAYOUTS[] = {"Ok Close",     "Cancel Ok",  "Cancel Green", "Green Close", "Cancel Yellow",
                                   "Yellow Close", "Cancel Red", "Red Close",    "Ok",          ""};
    for (int type = 0; type < 10; ++type) {
        ConfirmPanel::ConfirmPopupInfo request;
        request.m_PanelType = ConfirmPanel::PanelType(type);
        host().GetConfirmPanel()->Display(request);
        engine.run(0.5);
        EXPECT_EQ(inView({"Box/Buttons/Cancel", "Box/Buttons/Ok", "Box/Buttons/Green", "Box/Buttons/Yellow",
                          "Box/Buttons/Red", "Box/Corner/Close"}),
                  LAYOUTS[type]);
    }
}

TEST_F(Popups, WhoeverIsOutOfEveryCoinIsLedToTheShop)
{
    // Both kinds must be at zero. Then the yellow button leads from the given text through two
    // more questions, and only the third press calls the shop.
    InventoryNet::I()->playerInfo.Pibocoin = InventoryNet::I()->playerInfo.Goldcoin = 0;
    host().ConfirmNotEnoughCash("No cash");
    for (const std::string& text : {std::string("No cash"), popup(4), popup(85)}) {
        engine.run(0.5);
        EXPECT_TRUE(sees(text)) << text;
        player.tap("ConfirmPanel/Box/Buttons/Yellow");
    }
    EXPECT_EQ(takeDiary(), "Shop.call");
    EXPECT_TRUE(goesAway());
}

TEST_F(Popups, ALaterRequestTakesTheDialogAlsoWhileItGoes)
{
    host().Confirm("first", [] { note("first"); });
    // The third request comes from inside the second one's handler, when that dialog is already
    // closing. The fade must not carry it away. The first was replaced before anybody answered, so
    // its handler stays silent.
    host().Confirm("second", [this] { host().Confirm("third"); });
    engine.run(0.5);
    EXPECT_FALSE(sees("first"));
    player.tap("ConfirmPanel/Box/Buttons/Green");
    engine.run(1);
    EXPECT_TRUE(sees("third"));
    EXPECT_EQ(takeDiary(), "");
}

TEST_F(Popups, ADialogComesTakesATextAndGoesWhileTheBattleStandsStill)
{
    // The game's clock stands still from here on. The dialog must fade and take input all the
    // same, so it cannot depend on scaled time.
    clocks().setScale(0);
    host().ConfirmInput("Your name?", Callback<const std::string&>([](const std::string& name) { note(name); }));
    engine.run(0.5);
    player.tap("ConfirmPanel/Box/Input/Field");
    player.type("灯塔");
    player.tap("ConfirmPanel/Box/Buttons/Ok");
    EXPECT_EQ(takeDiary(), "灯塔");
    EXPECT_TRUE(goesAway());
}

TEST_F(Popups, ManyRewardsScrollAndNewAndLuckyOnesAreMarked)
{
    auto item = std::make_shared<NetItemInfo>();
    item->ItemInfoId = 3001;
    // The first two rows bring 5 + 5 = 10 of this item, which is everything owned, so there was
    // none before and it counts as new.
    item->Qty = 10;
    InventoryNet::I()->itemGroup.AddNetObject(item);
    std::vector<ResourceData> rows(50, ResourceData::of(ResourceDataEnum::CASH, 0, 5));
    rows[0] = rows[1] = ResourceData::of(ResourceDataEnum::ITEM, 3001, 5);
    // These two amounts bring the marks ×2 and ×3. The rows of 5 stay without one.
    rows[2].Qty = 40000;
    rows[3].Qty = 60000;
    EXPECT_TRUE(ConfirmPanel::IsNewGainResource(0, rows));
    EXPECT_FALSE(ConfirmPanel::IsNewGainResource(2, rows));
    host().ConfirmBuyResources(rows, {}, true, false, true, true);
    engine.run(0.5);
    for (const char* mark : {"NEW", "×2", "×3"}) EXPECT_TRUE(sees(mark)) << mark;
    // The list moves up far enough to take the marked rows at its head out of view.
    player.drag("ConfirmPanel/Box/Rewards", Vector2(0, 180));
    engine.run(1);
    for (const char* mark : {"NEW", "×2", "×3"}) EXPECT_FALSE(sees(mark)) << mark;
    host().ConfirmGotResources(rows);
    engine.run(0.5);
    EXPECT_TRUE(sees("NEW"));
    EXPECT_FALSE(sees("×2")) << "only what was bought can be lucky";
}

TEST_F(Popups, TheBlockerTakesAllInputUntilItIsHidden)
{
    host().Confirm("Hello", [] { note("ok"); });
    engine.run(0.5);
    // The dialog stays up beneath the blocker. Its button cannot be tapped until the blocker is
    // hidden, and then works as before.
    host().PopupBlockInput(true, true);
    frame();
    EXPECT_TRUE(sees(popup(78)));
    EXPECT_THROW(player.tap("ConfirmPanel/Box/Buttons/Green"), std::exception);
    host().HideBlockInput();
    player.tap("ConfirmPanel/Box/Buttons/Green");
    EXPECT_EQ(takeDiary(), "ok");
}

TEST_F(Popups, TheLighterDialogRefusesRequestsOnlyWhileItIsUp)
{
    // The "as" entries tie the children to the fields of the panel. Beside and No both answer 0,
    // Yes answers 1, and the fade runs on the real clock.
    content.put("Light.yaml", R"(
rect: {anchor: fill}
with: {Canvas: , Group: , Animator: {machine: animations/Fade, clock: Real}, BasicConfirmPanel: }
children:
  - {name: Beside, rect: {anchor: fill}, with: {Image: , Button: }, as: m_EmptyCloseBtn, onClick: OnButton(0)}
  - {name: Text, rect: {at: [0, 200]}, with: {Label: }, as: m_DescText}
  - {name: Badge, as: m_CongratIcon}
  - {name: Yes, use: theme/Button, as: m_BtnOK, onClick: OnButton(1)}
  - {name: No, use: theme/Button, rect: {at: [0, 100]}, as: m_BtnCancel, onClick: OnButton(0)}
)");
    auto& dialog = *content.make("Light").get<BasicConfirmPanel>();
    auto show = [&](const std::string& text) {
        ConfirmPanel::ConfirmPopupInfo request;
        request.m_PanelType = ConfirmPanel::PanelType::OK_CANCEL;
        request.m_Tips = text;
        // Only the handler for Yes is set, so a tap on No closes the dialog without an entry in
        // the diary.
        request.m_Handler2 = [text] { note(text); };
        dialog.Display(request);
        engine.run(0.5);
    };
    engine.run(0.5);
    show("first");
    // The first request is still up, so this one is dropped and not kept for later.
    show("refused");
    EXPECT_FALSE(sees("refused"));
    player.tap("Light/Yes");
    // The dialog is already on its way out, so this press must not answer again. The request that
    // follows in the same moment is accepted, unlike the one before.
    dialog.OnButton(1);
    show("second");
    EXPECT_TRUE(sees("second"));
    player.tap("Light/No");
    // One entry proves three things: the refused request, the repeated press and the tap on No
    // have left no trace.
    EXPECT_EQ(takeDiary(), "first");
}
