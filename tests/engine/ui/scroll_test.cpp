/*
 * Scrolls a view 300 units high over a column of rows 60 high and compares how far the column has
 * moved with the position that the view reports. Position 1 is the top and 0 the bottom, so the
 * ten rows of SetUp, 600 high, leave 300 to scroll. Changes of position are noted in a diary,
 * which takeDiary empties.
 */
#include "ui_test.h"

struct Scrolling : UITest {
    UIScrollView& view = makeControl<UIScrollView>("View", canvas.object(), {}, {200, 300});
    UIRect& list = make("List", view.object(), {}, {200, 0});

    void SetUp() override
    {
        UITest::SetUp();
        list.setFit(UIRect::Fit::HEIGHT);
        list.object().add<UIColumn>().setSpacing(0);
        view.setContent(&list);
        fill(10);
        frame();
        // Added after the first frame, so that nothing told during the first layout gets into the
        // diary.
        view.onChange->add([](const Vector2& position) {
            char text[40];
            std::snprintf(text, sizeof text, "%.2f", position.y);
            note(text);
        });
    }
    void fill(int count)
    {
        for (int i = 0; i < count; ++i) make("Row", list.object(), {}, {200, 60});
    }
    // How far the list's upper edge is below that of the view.
    float down() { return rectOf(view).worldCorners()[1].y - list.worldCorners()[1].y; }
};

TEST_F(Scrolling, TheBottomIsWhereTheLastRowStandsEvenWhenItComesLater)
{
    EXPECT_EQ(down(), 0);
    fill(5);
    view.setPosition({0, 0});
    EXPECT_EQ(view.position(), Vector2(0, 0));
    // 300 - 15 * 60: the new rows count although no frame has run since they were made.
    EXPECT_EQ(down(), -600);
    fill(5);
    frame();
    // The view stood at the bottom and stays there: 300 - 20 * 60.
    EXPECT_EQ(down(), -900);
    EXPECT_EQ(takeDiary(), "0.00");
    // Later rows leave those in view where they are.
    fill(5);
    frame();
    EXPECT_EQ(down(), -900);
    // 25 rows leave 1200 to scroll, of which 900 are passed: 1 - 900 / 1200.
    EXPECT_EQ(takeDiary(), "0.25");
}

TEST_F(Scrolling, AListThatFitsReadsAsWritten)
{
    for (SceneObject* row : list.object().children()) row->destroy();
    EXPECT_EQ(view.position(), Vector2(0, 1));
    for (int tries = 0; view.position().y != 0; ++tries) {
        // Two steps lead from 1 to 0; the limit ends the loop if the position springs back.
        ASSERT_LT(tries, 3);
        view.setPosition({0, view.position().y - 0.5f});
        frame();
    }
    EXPECT_EQ(down(), 0);
}

TEST_F(Scrolling, ASmallerListEndsWhereOneSeesItsEnd)
{
    list.object().setLocalScale({0.75f, 0.75f, 1});
    view.setPosition({0, 0});
    EXPECT_EQ(down(), -150); // ten rows of 45 in a view of 300
}

TEST_F(Scrolling, AFingerMovesTheListAndAFlickRunsOut)
{
    fill(40);
    frame();
    takeDiary();
    const int finger = player.press("View");
    for (int i = 0; i < 5; ++i) player.move(finger, {0, 20});
    EXPECT_EQ(down(), -80); // the distance before the drag began doesn't count
    player.lift(finger);
    for (int i = 0; i < 300; ++i) engine.step(1.0 / 60);
    const float rested = down();
    EXPECT_LT(rested, -200);
    engine.step(1.0 / 60);
    EXPECT_EQ(down(), rested);
    EXPECT_NE(takeDiary(), "");
}

TEST_F(Scrolling, ARowThatIsOnlyTouchedToMoveTheListIsNeitherPressedNorChosen)
{
    for (SceneObject* row : list.object().children()) {
        row->add<UIImage>();
        row->add<UIButton>().onClick->add([] { note("click"); });
    }
    fill(40);
    frame();
    takeDiary();
    // Row 2 covers 120 to 180 from the top, and the view's middle is at 150.
    const UIButton& row = *list.object().child(2)->get<UIButton>();
    const int finger = player.press("View");
    EXPECT_EQ(row.look(), UIControl::Look::PRESSED);
    for (int i = 0; i < 5; ++i) player.move(finger, {0, 10});
    EXPECT_EQ(row.look(), UIControl::Look::NORMAL);
    player.lift(finger);
    EXPECT_FALSE(events.selected());
    // The flick still moves the list, and its notes would mix with the clicks.
    view.onChange->removeAll();
    takeDiary();
    player.tap("View"); // stops it
    EXPECT_EQ(takeDiary(), "");
    player.tap("View");
    EXPECT_EQ(takeDiary(), "click");
}

TEST_F(Scrolling, WithoutContentNothingFails)
{
    view.setContent(nullptr);
    view.setPosition({0, 0.5f});
    frame();
    EXPECT_EQ(view.position(), Vector2(0, 0.5f));
    view.setContent(&list);
    EXPECT_EQ(down(), -150);
    view.object().setOn(false);
    view.object().setOn(true);
    // Emptied here, so the note below comes from the frame itself.
    takeDiary();
    frame();
    EXPECT_EQ(takeDiary(), "0.50");
}

TEST_F(Scrolling, OthersMayHandTheirDragsOn)
{
    PointerEvent event{.id = 3, .position = {640, 360}};
    view.OnEndDrag(event);
    // Without a begun drag the first event only sets where the drag starts.
    view.OnDrag(event);
    EXPECT_EQ(down(), 0);
    event.position.y += 50;
    view.OnDrag(event);
    EXPECT_EQ(down(), -50);
    view.OnEndDrag(event);
}
