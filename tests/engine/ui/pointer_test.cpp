/*
 * Drives fingers, a mouse, keys and a stick against small screens and checks which handlers run
 * and in what order. The components below write words into a shared diary as their handlers run;
 * takeDiary hands them back joined by spaces and empties it, so an expectation covers what
 * happened since the diary was last taken. Tests use player for simple presses and feed input
 * directly where several steps have to fall into one frame. Those that bring a module of their own
 * destroy fingers first.
 */
#include "ui_test.h"

#include "engine/input/input.h"
#include "engine/render/camera.h"

using Pointers = UITest;
using Did = PointerStep::Kind;

namespace {
class Presser : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
public:
    std::function<void()> onUp;
    void OnPointerDown(PointerEvent&) override { note(object().name() + ".down"); }
    void OnPointerUp(PointerEvent&) override
    {
        note(object().name() + ".up");
        if (onUp) onUp();
    }
    void OnPointerClick(PointerEvent& event) override
    {
        // A count above 1 is written as 2, so a plain click in the diary means that the count was
        // 1.
        note(object().name() + ".click" + (event.clickCount > 1 ? "2" : ""));
    }
    DESCRIBED(Presser, Component)
};
DESCRIBE(Presser) {}

class Dragger : public Component, public IDragPossible, public IBeginDrag, public IDrag, public IEndDrag, public IDrop {
public:
    bool atOnce = false;
    void OnDragPossible(PointerEvent& event) override { event.usesThreshold = !atOnce; }
    void OnBeginDrag(PointerEvent&) override { note(object().name() + ".begin"); }
    void OnDrag(PointerEvent&) override { note(object().name() + ".drag"); }
    void OnEndDrag(PointerEvent&) override { note(object().name() + ".end"); }
    void OnDrop(PointerEvent&) override { note(object().name() + ".drop"); }
    DESCRIBED(Dragger, Component)
};
DESCRIBE(Dragger) {}

// A control that drags without a threshold and selects itself when the drag begins. The word lift
// comes from the release and rest from the end of the drag, so their order in the diary shows
// which came first.
class Stick : public UIControl, public IDragPossible, public IBeginDrag, public IDrag, public IEndDrag {
public:
    void OnDragPossible(PointerEvent& event) override { event.usesThreshold = false; }
    void OnBeginDrag(PointerEvent&) override { UIEventSystem::current()->select(&object()); }
    void OnDrag(PointerEvent&) override { note("steer"); }
    void OnEndDrag(PointerEvent&) override { note("rest"); }
    void OnPointerUp(PointerEvent& event) override
    {
        UIControl::OnPointerUp(event);
        note("lift");
    }
    void OnDeselect() override { note("deselect"); }
    DESCRIBED(Stick, UIControl)
};
DESCRIBE(Stick) {}

class Hooked : public UITouchModule {
public:
    void OnPress(SceneObject& pressed, PointerEvent&) override
    {
        // What is pressed may have no UIControl at all; that writes the same hook- as a control
        // that cannot be used.
        const UIControl* control = pressed.get<UIControl>();
        note(std::string("hook") + (control && control->isInteractable() ? "" : "-"));
    }
    DESCRIBED(Hooked, UITouchModule)
};
DESCRIBE(Hooked) {}
}

TEST_F(Pointers, AStickAndAButtonLiveUnderTwoFingers)
{
    makeControl<Stick>("Stick", canvas.object(), {-400, -200});
    UIButton& attack = makeControl<UIButton>("Attack", canvas.object(), {400, -200});
    attack.onClick->add([] { note("attack"); });
    const int thumb = player.press("Stick");
    player.move(thumb, {1, 0});
    EXPECT_EQ(takeDiary(), "steer");
    player.tap("Attack");
    // No deselect stands in the diary: the tap of the second finger leaves the selection with the
    // stick, which took it when its drag began.
    EXPECT_EQ(takeDiary(), "attack");
    EXPECT_EQ(events.selected(), canvas.object().findChild("Stick"));
    player.move(thumb, {300, 0});
    EXPECT_EQ(takeDiary(), "steer");
    player.lift(thumb);
    EXPECT_EQ(takeDiary(), "lift rest");
}

TEST_F(Pointers, ADragInAGridInAListBelongsToTheGrid)
{
    UIRect& view = make("View", canvas.object(), {}, {300, 300});
    view.object().add<UIScrollView>();
    UIRect& grid = make("Grid", view.object(), {}, {300, 300});
    grid.object().add<Dragger>();
    makeControl<Presser>("Icon", grid.object());
    const int finger = player.press("Icon");
    // Ten units are not enough to begin a drag, one more is. The grid gets it because it is nearer
    // to the icon than the scroll view around both.
    player.move(finger, {10, 0});
    EXPECT_EQ(takeDiary(), "Icon.down");
    player.move(finger, {1, 0});
    EXPECT_EQ(takeDiary(), "Grid.begin Grid.drag");
    player.lift(finger);
    // The icon hears its release but no click, since the press has become a drag. The grid also
    // gets the drop, as the finger is lifted above it.
    EXPECT_EQ(takeDiary(), "Icon.up Grid.drop Grid.end");
}

TEST_F(Pointers, AScreenThatHidesAndReturnsIsPressedOnce)
{
    UIRect& screen = make("Screen", canvas.object(), {}, {500, 500});
    UIButton& button = makeControl<UIButton>("Button", screen.object());
    button.onClick->add([&] {
        note("click");
        // The button goes and comes back inside its own click. It must neither click twice nor
        // keep the pressed look, and it must take the next tap.
        screen.object().setOn(false);
        screen.object().setOn(true);
    });
    player.tap("Button");
    frame();
    EXPECT_EQ(takeDiary(), "click");
    EXPECT_NE(button.look(), UIControl::Look::PRESSED);
    player.tap("Button");
    EXPECT_EQ(takeDiary(), "click");
}

TEST_F(Pointers, WhatIsHiddenUnderARestingFingerLetsGo)
{
    Stick& stick = makeControl<Stick>("Stick", canvas.object());
    const std::function<void(bool)> SWITCHES[] = {
        [&](bool shown) { stick.object().setOn(shown); },
        [&](bool shown) { stick.object().setParent(shown ? &canvas.object() : nullptr, Keep::LOCAL); },
    };
    for (const auto& show : SWITCHES) {
        const int thumb = player.press("Stick");
        player.move(thumb, {5, 0});
        takeDiary();
        show(false);
        frame();
        // The finger is still down, yet the stick has got its release and the end of its drag, so
        // it is not left steering.
        EXPECT_EQ(takeDiary(), "lift rest");
        show(true);
        player.move(thumb, {5, 0});
        player.lift(thumb);
        // The old press stays over when the stick is back; the finger has to be put down anew.
        EXPECT_EQ(takeDiary(), "");
    }
    player.tap("Stick");
    EXPECT_EQ(takeDiary(), "lift");
}

TEST_F(Pointers, AFingerStaysOnWhatACutInHides)
{
    Camera& eye = SceneObject::make("Eye").add<Camera>();
    canvas.setKind(UICanvas::Kind::CAMERA);
    canvas.setCamera(&eye);
    makeControl<Stick>("Stick", canvas.object());
    const int thumb = player.press("Stick");
    player.move(thumb, {5, 0});
    takeDiary();
    // Hides the stick through its camera while the object itself stays switched on. Unlike
    // switching it off, this does not end the press, so the release and the end of the drag wait
    // for the real lift.
    eye.object().setOn(false);
    frame();
    EXPECT_EQ(takeDiary(), "");
    player.lift(thumb);
    EXPECT_EQ(takeDiary(), "lift rest");
}

TEST_F(Pointers, AnInterruptedPressEndsWithoutClickOrDrop)
{
    makeControl<Presser>("Icon", canvas.object()).object().add<Dragger>().atOnce = true;
    const std::function<void()> INTERRUPTIONS[] = {
        [] { device().setFocused(false); },
        [] { device().setPaused(true); },
        [] {
            input().touch(0, Did::CANCEL, {640, 360});
        },
    };
    for (const auto& interrupt : INTERRUPTIONS) {
        const Vector2 place = Player::middle(Player::find("Icon"));
        input().setHasTouch(true);
        input().touch(0, Did::DOWN, place);
        input().touch(0, Did::MOVE, place + Vector2(1, 0));
        frame();
        EXPECT_EQ(takeDiary(), "Icon.down Icon.begin Icon.drag");
        interrupt();
        frame();
        EXPECT_EQ(takeDiary(), "Icon.up Icon.end");
        // Undoes whichever interruption was used, so that the next round starts from the same
        // state.
        device().setFocused(true);
        device().setPaused(false);
        frame();
    }
}

TEST_F(Pointers, ThePressStepComesBeforeTheClickAndSeesWhetherTheControlCanBeUsed)
{
    fingers.destroy();
    events.object().add<Hooked>();
    UIRect& panel = make("Panel", canvas.object(), {}, {400, 400});
    makeControl<UIButton>("Button", panel.object()).onClick->add([] { note("click"); });
    input().setHasTouch(true);
    // Both in one frame, and two fingers.
    for (int finger : {0, 1}) {
        input().touch(finger, Did::DOWN, {640, 360});
        input().touch(finger, Did::UP, {640, 360});
    }
    frame();
    EXPECT_EQ(takeDiary(), "hook click hook click");
    // The group sits on the panel and the button's own setting is unchanged, but isInteractable
    // answers for both. The press step still runs, the click does not.
    panel.object().add<UIGroup>().setInteractable(false);
    player.tap("Button");
    EXPECT_EQ(takeDiary(), "hook-");
}

TEST_F(Pointers, HitsFollowWhatIsShownAtThisMoment)
{
    make<UIImage>("Below", canvas.object(), {}, {400, 400});
    UIImage& cover = make<UIImage>("Cover", canvas.object(), {}, {400, 400});
    auto hit = [] {
        const UIElement* element = UICanvas::hit({640, 360});
        return element ? element->object().name() : "";
    };
    EXPECT_EQ(hit(), "Cover");
    // Neither a clear group nor a clear colour lets a hit through. That takes passWhenClear
    // together with a colour whose alpha is 0.
    cover.object().add<UIGroup>().setAlpha(0);
    EXPECT_EQ(hit(), "Cover");
    cover.setColor({1, 1, 1, 0});
    EXPECT_EQ(hit(), "Cover");
    cover.setPassWhenClear(true);
    EXPECT_EQ(hit(), "Below");
    cover.setColor({0, 0, 0, 0.5f});
    EXPECT_EQ(hit(), "Cover");
    cover.setEnabled(false);
    EXPECT_EQ(hit(), "Below");

    // A canvas with an order of its own is drawn in that order, wherever it is in the tree.
    UICanvas& other = makeCanvas("Other");
    make<UIImage>("Front", other.object(), {}, {400, 400});
    // The canvas made later lies in front until the first one gets order 1. The cover is still
    // disabled then, so Below is hit.
    EXPECT_EQ(hit(), "Front");
    canvas.setOrder(1);
    EXPECT_EQ(hit(), "Below");
    UIRect& window = make("Window", other.object(), {}, {50, 50});
    window.setClips(true);
    make<UIImage>("Inside", window.object(), {300, 0}, {700, 700});
    // A canvas of its own takes the window out of its parent's order, and 2 beats the 1 of the
    // first canvas. Inside reaches from 300 - 350 = -50 to 650 around the window's middle, so it
    // covers the point tested.
    window.object().add<UICanvas>().setOrder(2);
    EXPECT_EQ(hit(), "Inside");
    // Inside now begins 200 - 50 = 150 to the right of the middle and is cut at the window's edge,
    // 175, so it misses the point.
    window.setAnchoredPosition({200, 0});
    EXPECT_EQ(hit(), "Below");
}

namespace {
class Hovered : public Component, public IPointerEnter, public IPointerExit {
public:
    void OnPointerEnter(PointerEvent&) override { note("+" + object().name()); }
    void OnPointerExit(PointerEvent&) override { note("-" + object().name()); }
    DESCRIBED(Hovered, Component)
};
DESCRIBE(Hovered) {}
}

TEST_F(Pointers, APointerIsOverAnObjectAndAllThatHoldIt)
{
    fingers.destroy();
    events.object().add<UIMouseModule>();
    UIRect& list = make("List", canvas.object());
    list.object().add<Hovered>();
    make<UIImage>("A", list.object(), {-100, 0}).object().add<Hovered>();
    make<UIImage>("B", list.object(), {100, 0}).object().add<Hovered>();
    for (float x : {-100.0f, 100.0f, 500.0f}) {
        input().moveMouse({640 + x, 360});
        frame();
        EXPECT_EQ(events.isPointerOver(), x < 500);
        note("|");
    }
    // Enter runs from the inner object outwards. List holds both images, so going from A to B does
    // not leave it.
    EXPECT_EQ(takeDiary(), "+A +List | -A +B | -B -List |");
}

TEST_F(Pointers, KeysWalkFromControlToControlAndPressThem)
{
    fingers.destroy();
    events.object().add<UIMouseModule>();
    for (int i = 0; i < 3; ++i)
        makeControl<UIButton>("Button" + std::to_string(i), canvas.object(), {i * 150 - 150, i == 1 ? 20 : 0})
            .onClick->add([i] { note(std::to_string(i)); });
    events.firstSelected = canvas.object().findChild("Button0");
    auto press = [&](const char* key) {
        input().pressKey(key, true);
        frame();
        input().pressKey(key, false);
        frame();
    };
    press("Return");
    EXPECT_EQ(takeDiary(), "0");
    press("D");
    press("D");
    press("Return");
    EXPECT_EQ(takeDiary(), "2");
    // Nothing lies to the right of Button2, so this D changes nothing and A leads back to Button1.
    press("D");
    press("A");
    events.selected()->setOn(false);
    press("Return");
    EXPECT_EQ(takeDiary(), "");
    // A hidden object stays selected but is not pressed. The next D starts from where it stood and
    // so reaches Button2.
    EXPECT_EQ(events.selected()->name(), "Button1");
    press("D");
    press("Return");
    EXPECT_EQ(takeDiary(), "2") << "keys find on from what has gone";
}

TEST_F(Pointers, KeysReachNothingThatADialogCovers)
{
    fingers.destroy();
    events.object().add<UIMouseModule>();
    auto button = [this](const char* name, SceneObject& parent, const Vector2& at) {
        makeControl<UIButton>(name, parent, at).onClick->add([name] { note(name); });
    };
    button("Erase", canvas.object(), {-150, 0});
    make<UILabel>("Behind", canvas.object()).setText("erase all?");
    UIImage& mask = make<UIImage>("Mask", canvas.object(), {}, {1280, 720});
    button("Ok", mask.object(), {150, 0});
    make<UILabel>("Before", mask.object()).setText("your name?");
    EXPECT_EQ(Player::textsInView(), std::vector<std::string>{"your name?"});
    // Selected although the mask covers it. Return does nothing there, D moves to Ok, A finds no
    // way back to Erase, and the last Return presses Ok.
    events.select(canvas.object().findChild("Erase"));
    for (const char* key : {"Return", "D", "A", "Return"}) {
        input().pressKey(key, true);
        frame();
        input().pressKey(key, false);
        frame();
    }
    EXPECT_EQ(takeDiary(), "Ok");
}

namespace {
class Ear : public Component, public IScroll, public IMove {
public:
    void OnScroll(PointerEvent& event) override { note("scroll" + std::to_string(int(event.scroll.y))); }
    void OnMove(KeyEvent& event) override { note(event.direction.x > 0 ? "right" : "elsewhere"); }
    DESCRIBED(Ear, Component)
};
DESCRIBE(Ear) {}
}

TEST_F(Pointers, ARecordedStreamIsHeardStepByStep)
{
    fingers.destroy();
    events.object().add<UIMouseModule>();
    makeControl<Presser>("Icon", canvas.object()).object().add<Ear>();
    input().moveMouse({640, 360});
    frame();
    // These return functions with the value stored in them, because the table is filled before the
    // first of its frames runs.
    auto press = [](bool down) { return [down] { input().pressMouse(0, down); }; };
    auto stick = [](float value) { return [value] { input().moveStick("LeftX", value); }; };
    const struct {
        std::function<void()> happens;
        double seconds; // of the frame
        std::string heard;
    } stream[] = {
        {press(true), 0.1, "Icon.down"},
        {press(false), 0.1, "Icon.up Icon.click"},
        {press(true), 0.1, "Icon.down"},
        {press(false), 0.3, "Icon.up Icon.click2"},
        {press(true), 0.1, "Icon.down"},
        {press(false), 0.1, "Icon.up Icon.click"}, // too late for a third one
        {[] {
             // The wheel goes to what is under the mouse. Stick moves go to the selected object,
             // hence the select that follows.
             input().turnWheel({0, 1});
         },
         0.1, "scroll1"},
        {[&] { events.select(canvas.object().findChild("Icon")); }, 0.1, ""},
        {stick(0.4f), 0.1, ""},
        {stick(0.9f), 0.04, "right"},
        {[] {}, 0.04, ""},
        {[] {}, 0.04, ""},
        {[] {}, 0.04, "right"}, // ten times a second
        {stick(0), 0.2, ""},
    };
    // A stick at 0.4 is too weak to move, at 0.9 it moves at once. While it is held, frames of
    // 0.04 add up to 0.04, 0.08 and 0.12 seconds, and the last is the first to pass the 0.1 needed
    // for a repeat.
    for (const auto& [happens, seconds, heard] : stream) {
        happens();
        engine.step(seconds);
        EXPECT_EQ(takeDiary(), heard);
    }
}
