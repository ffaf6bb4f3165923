/*
 * Checks that a copy of a live control can lie exactly over the original on a higher canvas and
 * take its taps. The copy must match the original's corners on every screen shape, and using it
 * must not disturb the original or its group.
 */
#include "ui_test.h"

// The tutorial lays copies of live controls over the screens and lets the player press those.
struct Copies : UITest {
    UICanvas& overlay = makeCanvas("Overlay");
    void SetUp() override
    {
        UITest::SetUp();
        overlay.setOrder(5);
    }
    // The new parent has another size and place, and Keep::LOCAL carries over only local values.
    // Size and position are therefore taken from the original after the move, or the copy would
    // stretch and shift with the overlay.
    UIRect& cover(const UIRect& original)
    {
        UIRect& copy = *UIRect::of(SceneObject::copy(original.object()));
        copy.object().setParent(&overlay.object(), Keep::LOCAL);
        copy.object().setLocalScale(original.object().localScale());
        copy.setSize(original.size());
        copy.object().setPosition(original.object().position());
        return copy;
    }
};

TEST_F(Copies, AButtonInAScrolledListIsCoveredToThePixel)
{
    UIRect& view = make("View", canvas.object(), {100, 0}, {0, 300});
    view.setAnchors({0.2f, 0.5f}, {0.6f, 0.5f});
    UIRect& list = make("List", view.object(), {}, {0, 0});
    list.setAnchors({0, 1}, {1, 1});
    list.setFit(UIRect::Fit::HEIGHT);
    list.object().add<UIColumn>();
    UIScrollView& scroll = view.object().add<UIScrollView>();
    scroll.setContent(&list);
    for (int i = 0; i < 20; ++i) {
        UIButton& row = makeControl<UIButton>("Row" + std::to_string(i), list.object(), {}, {0, 50});
        // Rows stretch with the list, which itself spans a share of the canvas, so their width
        // differs on each screen below.
        rectOf(row).setAnchors({0, 0.5f}, {1, 0.5f});
    }
    UIButton& real = *list.object().findChild("Row9")->get<UIButton>();
    real.onClick->add([] { note("real"); });

    for (auto [width, height] : {std::pair(1024, 768), std::pair(1280, 720), std::pair(2160, 1080)}) {
        setScreen(width, height);
        frame();
        scroll.setPosition({0, 0.5f});
        UIRect& copied = cover(rectOf(real));
        UIButton& copy = *copied.object().get<UIButton>();
        for (size_t i = 0; i < 4; ++i)
            EXPECT_NEAR(glm::distance(copied.worldCorners()[i], rectOf(real).worldCorners()[i]), 0, 0.01f);
        // Gives the copy an event of its own, so the handlers added next can't end up on the real
        // button.
        copy.onClick = std::make_shared<Event<>>();
        copy.onClick->add([&] { (*real.onClick)(); });
        // The copy destroys itself while its event is running, and the "lesson" handler after it
        // must still be called.
        copy.onClick->add([&] { copied.object().destroy(); });
        copy.onClick->add([] { note("lesson"); });
        player.tap(copied.object());
        EXPECT_EQ(takeDiary(), "real lesson");
        EXPECT_EQ(overlay.object().childCount(), 0);
    }
}

TEST_F(Copies, ACopiedTabNeverChangesTheRealOnes)
{
    UIToggleGroup& group = canvas.object().add<UIToggleGroup>();
    UIToggle& tab = makeControl<UIToggle>("Tab", canvas.object());
    tab.setGroup(&group);
    tab.setOn(true);
    const int finger = player.press("Tab");
    UIRect& copied = cover(rectOf(tab));
    UIToggle& copy = *copied.object().get<UIToggle>();
    EXPECT_TRUE(copy.isOn());
    // The original is held down while it's copied; the copy must not inherit the pressed look,
    // since no finger is on it.
    EXPECT_EQ(copy.look(), UIControl::Look::NORMAL);
    copy.onChange->add([](bool on) { note(on ? "on" : "off"); });
    player.lift(finger);
    player.tap(copied.object());
    // A lit tab in a group ignores a tap, so going off shows that the copy doesn't belong to the
    // group.
    EXPECT_EQ(takeDiary(), "off");
    EXPECT_TRUE(tab.isOn());
    EXPECT_EQ(group.lit(), &tab);
}
