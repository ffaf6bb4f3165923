/*
 * Plays a user's fingers and keys against buttons, toggles, sliders, input fields and fading
 * groups, and compares the diary that their handlers write. Several tests count calls or mark bad
 * moments inside a handler, so they check when a handler runs and not only the final state. The
 * quiet setters change a value without calling handlers. Most input takes effect in a frame, which
 * is why frame() stands between a key or a composition and its check.
 */
#include "ui_test.h"

#include "engine/input/input.h"
#include "engine/ui/input_field.h"

using Controls = UITest;

namespace {
// A battle button: it reports what its pointer does whenever its look is applied.
class HoldButton : public UIControl {
public:
    bool down = false, reported = false;
    int looks = 0;
    void OnPointerDown(PointerEvent&) override
    {
        down = true;
        ApplyLook(Look::PRESSED);
    }
    void OnPointerUp(PointerEvent&) override
    {
        down = false;
        // When the button was disabled in the meantime no look is applied here, so the release
        // stays unreported until the next look.
        if (isInteractable()) ApplyLook(Look::NORMAL);
    }

protected:
    void ApplyLook(Look look) override
    {
        UIControl::ApplyLook(look);
        ++looks;
        // Compares with what was last reported, so any number of looks in between gives one entry
        // for each change.
        if (std::exchange(reported, down) != down) note(down ? "pressed" : "released");
    }
    DESCRIBED(HoldButton, UIControl)
};
DESCRIBE(HoldButton) {}
}

TEST_F(Controls, AHeldButtonThatCoolsDownReportsItsReleaseOnce)
{
    HoldButton& button = makeControl<HoldButton>("Skill", canvas.object());
    const int finger = player.press("Skill");
    EXPECT_EQ(takeDiary(), "pressed");
    const int looks = button.looks;
    button.setInteractable(false);
    EXPECT_EQ(button.looks, looks + 1);
    player.lift(finger);
    EXPECT_EQ(takeDiary(), "");
    button.setInteractable(true);
    EXPECT_EQ(button.looks, looks + 2);
    // The finger was lifted while the button was disabled; the look applied on enabling finally
    // reports it.
    EXPECT_EQ(takeDiary(), "released");
    UIGroup& group = canvas.object().add<UIGroup>();
    group.setInteractable(false);
    group.setInteractable(false);
    // Setting the group to the value it already has applies no further look, so two calls count as
    // one.
    EXPECT_EQ(button.looks, looks + 3);
    button.setInteractable(false); // greys out on a screen that fades in, too
    EXPECT_EQ(button.looks, looks + 4);
    button.setInteractable(true);
    button.object().setParent(&makeCanvas("Other").object(), Keep::LOCAL);
    EXPECT_EQ(button.look(), UIControl::Look::NORMAL);
    // One look for the button's own switch, although the group still blocks it, and one for
    // leaving that group by moving to another canvas.
    EXPECT_EQ(button.looks, looks + 6);
}

TEST_F(Controls, APooledButtonCallsItsLatestHandlerAndItsLayout)
{
    Witness& panel = canvas.object().add<Witness>();
    UIButton& button = makeControl<UIButton>("Row", canvas.object());
    button.onClick->bindings() = {{&panel, "Call"}};
    for (int i = 0; i < 10; ++i) {
        // Drops the handlers added by code but keeps the bindings, so the tap gives "Canvas.call"
        // once and then only the handler of the last round, 9.
        button.onClick->removeAll();
        button.onClick->add([i] { note(std::to_string(i)); });
    }
    frame();
    takeDiary();
    player.tap("Row");
    EXPECT_EQ(takeDiary(), "Canvas.call 9");
    button.onClick = std::make_shared<Event<>>();
    // Destroys the button in the middle of its own event; the handler after it must still run.
    button.onClick->add([&] { button.object().destroy(); });
    button.onClick->add([] { note("still"); });
    player.tap("Row");
    EXPECT_EQ(takeDiary(), "still");
}

// Five tabs in one group with the first one lit. Each handler counts the lit tabs at the moment
// it's called and adds "!" unless there is exactly one, so a group that calls handlers halfway
// through a switch shows up in the diary.
struct Toggles : UITest {
    std::vector<UIToggle*> tabs;
    UIToggleGroup& group = SceneObject::make("Tabs", &canvas.object()).add<UIToggleGroup>();
    void SetUp() override
    {
        UITest::SetUp();
        for (int i = 0; i < 5; ++i) {
            tabs.push_back(&makeControl<UIToggle>("Tab" + std::to_string(i), canvas.object(), {i * 110 - 220, 0}));
            tabs.back()->setGroup(&group);
            tabs.back()->onChange->add([this, i](bool on) {
                int lit = 0;
                for (UIToggle* tab : tabs) lit += tab->isOn();
                note(std::to_string(i) + (on ? "+" : "-") + (lit == 1 ? "" : "!"));
            });
        }
        tabs[0]->setOn(true);
        takeDiary();
    }
};

TEST_F(Toggles, HandlersFindExactlyOneLit)
{
    player.tap("Tab3");
    // No "!" at either entry: both tabs had changed before the first handler was called.
    EXPECT_EQ(takeDiary(), "0- 3+");
    player.tap("Tab3");
    EXPECT_EQ(takeDiary(), "");
    tabs[2]->setOnQuietly(true);
    // The quiet setter skips the handlers but not the group's rule, so the former tab still goes
    // out.
    EXPECT_FALSE(tabs[3]->isOn());
    tabs[2]->setOn(false);
    // Code may switch off the lit tab, which a tap can't do, and leave the group with none.
    EXPECT_EQ(takeDiary(), "2-!");
    EXPECT_EQ(group.lit(), nullptr);
}

TEST_F(Toggles, ALoopThatSetsEachLeavesTheLastOneOn)
{
    // The first round puts out tab 0 and leaves none lit, hence "0-!". Tabs 1 to 3 are off already
    // and stay silent, then tab 4 lights up.
    for (int i = 0; i < 5; ++i) tabs[size_t(i)]->setOn(i == 4);
    EXPECT_EQ(takeDiary(), "0-! 4+");
}

TEST_F(Toggles, AHandlerMayPutTheFormerOneBack)
{
    // Placed before the recording handler, so the group is switched again while the first switch
    // is still being reported.
    tabs[1]->onChange->addFirst(nullptr, [this](bool on) {
        if (on) tabs[0]->setOn(true);
    });
    player.tap("Tab1");
    EXPECT_TRUE(tabs[0]->isOn());
    EXPECT_FALSE(tabs[1]->isOn());
}

TEST_F(Toggles, MembersBelongWhetherTheyAreShownOrNot)
{
    tabs[4]->object().setOn(false);
    tabs[4]->setOn(true);
    EXPECT_EQ(takeDiary(), "0- 4+");
    UIToggle& late = makeControl<UIToggle>("Late", canvas.object());
    late.setOn(true);
    late.setGroup(&group);
    // The group already has a lit member, so the newcomer gives way.
    EXPECT_FALSE(late.isOn());
    tabs[4]->object().setOn(true);
    tabs[4]->object().destroy();
    EXPECT_EQ(takeDiary(), "");
}

TEST_F(Controls, ASliderTellsWhatAFingerDoesButNotWhatCodeWritesQuietly)
{
    UISlider& slider = makeControl<UISlider>("Amount", canvas.object(), {}, {220, 30});
    // Writes the value in 22nds, rounded to the nearest. The slider is 220 wide, so one unit
    // stands for 10 pixels.
    slider.onChange->add([](double value) { note(std::to_string(int(value * 22 + 0.5))); });
    slider.setValueQuietly(13.0 / 22);
    EXPECT_EQ(slider.value(), 13.0 / 22);
    EXPECT_EQ(takeDiary(), "");
    player.drag("Amount", Vector2(20, 0), 2);
    // The press itself sets the value to the middle, 11, and each of the two moves of 10 adds one.
    EXPECT_EQ(takeDiary(), "11 12 13");
    slider.setValue(std::nan(""));
    EXPECT_EQ(slider.value(), 0);
}

TEST_F(Controls, AFieldHasAValueAndShowsAnythingElse)
{
    UIInputField& field = makeControl<UIInputField>("Name", canvas.object(), {}, {300, 40});
    make<UILabel>("Text", field.object());
    // Its label was made too late: a copy finds its own.
    UIInputField& live = SceneObject::copy(field, canvas.object());
    field.object().destroy();
    UILabel& shown = *live.object().getFirstBelow<UILabel>();
    shown.setText("hint");
    live.setValue("");
    EXPECT_EQ(shown.text(), "hint");
    player.tap("Name");
    EXPECT_TRUE(input().wantsText());
    EXPECT_EQ(shown.text(), "");
    input().compose("ni hao");
    frame();
    // Text that is still being composed isn't part of the value; it enters only once it's typed
    // for good.
    EXPECT_EQ(live.value(), "");
    player.type("你好");
    EXPECT_EQ(live.value(), "你好");
    input().pressKey("Backspace", true);
    frame();
    EXPECT_EQ(live.value(), "你");
    events.select(nullptr);
    EXPECT_EQ(shown.text(), "你");
    EXPECT_FALSE(input().wantsText());
    live.setValue("a\nb");
    EXPECT_EQ(shown.text(), "ab");
    live.focus(); // a screen that opens with it
    player.type("c");
    EXPECT_EQ(live.value(), "c") << "a proposal gives way to the first letter";
    const std::string longOne = std::string(100, 'm') + "end";
    live.setValue(longOne);
    // A focused field shows only the end of a text that is too long, where the caret is. Leaving
    // it shows the whole text again.
    EXPECT_TRUE(shown.text().size() < 50 && shown.text().ends_with("mend")) << shown.text();
    live.leave();
    EXPECT_EQ(shown.text(), longOne);
    const std::string book(200'000, 'm'); // a very long text from the clipboard
    player.tap("Name");
    const auto begin = std::chrono::steady_clock::now();
    player.type(book);
    // A generous limit, meant to catch work that grows with the square of the length.
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(20));
    EXPECT_EQ(live.value(), book);
}

TEST_F(Controls, AFieldIsEditedAsEverywhere)
{
    UIInputField& pattern = makeControl<UIInputField>("Name", canvas.object(), {}, {300, 40});
    make<UILabel>("Text", pattern.object(), {}, {300, 40});
    UIInputField& field = SceneObject::copy(pattern, canvas.object());
    pattern.object().destroy();
    field.onSubmit->add([] { note("done"); });
    // Down and up each get a frame of their own, so the same key twice in a row counts as two
    // presses.
    auto press = [&](const std::string& key) {
        input().pressKey(key, true);
        frame();
        input().pressKey(key, false);
        frame();
    };
    field.setValue("灯塔abc");
    player.tap("Name");
    // Each step goes on from the value and caret of the one before. In the third, End and two
    // Lefts put the caret before "bc" and Backspace takes the "a". In the fourth, Home with Shift
    // selects "塔x", which "-" replaces.
    const struct {
        std::vector<std::string> keys;
        std::string typed, value;
        bool withShift = false;
    } steps[] = {
        {{"Home", "Delete"}, "", "塔abc"},
        {{"Right"}, "x", "塔xabc"},
        {{"End", "Left", "Left", "Backspace"}, "", "塔xbc"},
        {{"Home"}, "-", "-bc", true},
        {{"Select All", "Right"}, "d", "-bcd"},
        {{"Select All"}, "שלום", "שלום"},
        {{"Right"}, "x", "שלוxם"}, // inside text from right to left, "right" moves back
        {{"Select All"}, "Tasu", "Tasu"},
    };
    for (const auto& [keys, typed, value, withShift] : steps) {
        input().pressKey("Left Shift", withShift);
        for (const std::string& key : keys) press(key);
        input().pressKey("Left Shift", false);
        player.type(typed);
        EXPECT_EQ(field.value(), value);
    }
    player.tap("Name"); // a second touch puts the caret where it is
    player.type("!");
    EXPECT_EQ(field.value(), "Tasu!");
    input().type("!"); // in the same frame as Return
    press("Return");
    EXPECT_EQ(field.value(), "Tasu!!");
    EXPECT_EQ(takeDiary(), "done");
    EXPECT_FALSE(field.hasFocus());
    // Both keys leave the field without submitting, so the diary stays empty.
    for (const char* back : {"Escape", "PadB"}) {
        player.tap("Name");
        press(back);
        EXPECT_FALSE(field.hasFocus()) << back;
        EXPECT_EQ(takeDiary(), "");
    }

    // A touch while a character is being composed must not delete the next letter.
    field.setValue("灯塔");
    player.tap("Name");
    press("Home");
    press("Right");
    input().compose("ni hao");
    frame();
    const Vector2 place = Player::middle(field.object()) - Vector2(105, 0);
    input().touch(9, PointerStep::Kind::DOWN, place);
    frame();
    player.type("你好");
    // The composed text lands where the caret stood, after the first character, and the second one
    // survives.
    EXPECT_EQ(field.value(), "灯你好塔");
}

TEST_F(Controls, AFadeEndsAtExactlyNothingAndStopsTheControlsBelow)
{
    UIGroup& group = canvas.object().add<UIGroup>();
    UIButton& button = makeControl<UIButton>("Button", canvas.object());
    make<UILabel>("Name", canvas.object()).setText("Launch");
    // Writes fields as an animation does.
    auto write = [&](float alpha, bool interactable) {
        *static_cast<float*>(UIGroup::type().field("alpha")->in(static_cast<void*>(&group))) = alpha;
        *static_cast<bool*>(UIGroup::type().field("interactable")->in(static_cast<void*>(&group))) = interactable;
        group.fieldsWritten();
    };
    write(0.4f, true);
    EXPECT_EQ(button.look(), UIControl::Look::NORMAL);
    EXPECT_EQ(Player::textsInView(), std::vector<std::string>{"Launch"});
    write(0, false);
    EXPECT_EQ(group.alpha(), 0);
    EXPECT_EQ(Player::textsInView(), std::vector<std::string>{});
    EXPECT_FALSE(button.isInteractable());
    EXPECT_EQ(button.look(), UIControl::Look::NORMAL) << "what comes and goes turns grey";
}
