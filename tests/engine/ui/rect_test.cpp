/*
 * Checks where rectangles stand after their anchors, pivot, size, parent or screen change. The
 * expected places are worked out by hand, mostly for a screen of 1280 by 720, whose middle is 640,
 * 360. Several values are read right after a change with no frame in between, so the read itself
 * has to be current.
 */
#include "ui_test.h"

#include "engine/math/rotation.h"

using Rects = UITest;

static constexpr int SCREENS[][2] = {{1280, 720}, {1024, 768}, {2400, 1080}};

static std::string text(const Vector3& point)
{
    char text[60];
    std::snprintf(text, sizeof text, "%.2f %.2f", point.x, point.y);
    return text;
}

namespace {
class Reader : public Component {
public:
    Vector2 size{0, 0};

protected:
    void created() override { size = UIRect::of(object())->size(); }
    DESCRIBED(Reader, Component)
};
DESCRIBE(Reader) { NEEDS(UIRect); }
}

TEST_F(Rects, ASizeReadAtTheFirstMomentIsTheSizeAfterTheFirstFrame)
{
    for (auto [width, height] : SCREENS) {
        setScreen(width, height);
        SceneObject& root = SceneObject::makeTemplate("Screen");
        root.add<UICanvas>();
        root.add<UIScaler>();
        SceneObject& panel = SceneObject::makeTemplate("Panel", &root);
        panel.add<UIRect>().setAnchors({0, 0}, {1, 0.5f});
        panel.add<Reader>();
        // Set after Reader was added, so a reading that has the -20 in it must have been taken in
        // the live copy.
        panel.get<UIRect>()->setSizeOffset({-20, 0});
        SceneObject& live = SceneObject::copy(root);
        const Vector2 first = live.findChild("Panel")->get<Reader>()->size;
        frame();
        EXPECT_EQ(first, live.findChild("Panel")->get<UIRect>()->size());
        // The canvas is 720 units high on these screens and its width follows from their shape:
        // 1024 by 768 gives 960 - 20 = 940.
        EXPECT_NEAR(first.x, 720.0f * float(width) / float(height) - 20, 0.01f);
        EXPECT_NEAR(first.y, 360, 0.01f);
        root.destroy();
    }
}

TEST_F(Rects, AnchorsPivotAndSizeKeepTheAnchoredPosition)
{
    UIRect& panel = make("Panel", canvas.object(), {0, 0}, {400, 200});
    UIRect& child = make("Child", panel.object(), {10, 20}, {50, 30});
    EXPECT_EQ(text(child.object().localPosition()), "10.00 20.00");
    child.setAnchors({0, 0}, {0, 0});
    // The anchor is now the panel's lower left corner, 200 and 100 from its middle: -200 + 10 and
    // -100 + 20.
    EXPECT_EQ(text(child.object().localPosition()), "-190.00 -80.00");
    child.setPivot({0, 0});
    EXPECT_EQ(text(child.worldCorners()[0]), "450.00 280.00");
    EXPECT_EQ(text(child.worldCorners()[2]), "500.00 310.00");
    child.setAnchors({0, 0}, {1, 1});
    // With stretched anchors the old size is added to that of the parent: 400 + 50 and 200 + 30.
    EXPECT_EQ(child.size(), Vector2(450, 230));
    child.setSize({33.3f, 77.7f});
    EXPECT_EQ(child.size(), Vector2(33.3f, 77.7f));
    EXPECT_EQ(child.anchoredPosition(), Vector2(10, 20));
    child.object().setLocalPosition({-200, -100, 5});
    EXPECT_EQ(child.anchoredPosition(), Vector2(0, 0));
    panel.setSize({800, 200});
    // The anchored position is 0, so the child follows the panel's left edge from -200 to -400,
    // and its z is left alone.
    EXPECT_EQ(text(child.object().localPosition()), "-400.00 -100.00");
    EXPECT_EQ(child.object().localPosition().z, 5);
}

// How the tutorial puts a message beside a control.
TEST_F(Rects, ABoxStaysBesideAControlAfterItHasLeftIt)
{
    UIRect& list = make("List", canvas.object(), {100, 50}, {300, 200});
    UIRect& control = make("Control", list.object(), {-40, 10}, {120, 40});
    control.setAnchors({0, 1}, {0, 1});
    UIRect& overlay = rectOf(makeCanvas("Overlay"));
    for (auto [width, height] : SCREENS) {
        setScreen(width, height);
        frame();
        UIRect& box = make("Box", overlay.object(), {0, 0}, {200, 80});
        box.object().setParent(&control.object(), Keep::WORLD);
        box.setPivot({0, 0.5f});
        box.setAnchors({0, 0.5f}, {0, 0.5f});
        // Anchors refer to the parent, so this is done while the box is below the control. With
        // pivot and anchors at the middle of the left edges, the width plus 20 puts the box 20
        // beyond the control's right edge, measured in the control's own scale.
        box.setAnchoredPosition({control.width() + 20, 0});
        box.object().setParent(&overlay.object(), Keep::WORLD);
        const float scale = control.object().worldScale().x;
        const Vector3 right = (control.worldCorners()[2] + control.worldCorners()[3]) * 0.5f;
        const Vector3 left = (box.worldCorners()[0] + box.worldCorners()[1]) * 0.5f;
        EXPECT_NEAR(left.x, right.x + 20 * scale, 0.01f);
        EXPECT_NEAR(left.y, right.y, 0.01f);
        box.object().destroy();
    }
}

TEST_F(Rects, AnObjectWithoutAPlaceLetsItsChildrenFillWhatIsAbove)
{
    UIRect& panel = make("Panel", canvas.object(), {30, 40}, {400, 200});
    SceneObject& holder = SceneObject::make("Holder", &panel.object());
    UIRect& child = make("Child", holder, {}, {0, 0});
    // Holder has no UIRect, so the child stretches over the panel above it.
    child.setAnchors({0, 0}, {1, 1});
    EXPECT_EQ(child.size(), Vector2(400, 200));
    panel.setSize({300, 100});
    EXPECT_EQ(child.size(), Vector2(300, 100));
    EXPECT_EQ(text(child.object().position()), "670.00 400.00");
}

TEST_F(Rects, ScreenPointsFindElementsThatAreTurnedOrFlat)
{
    UIRect& panel = make("Panel", canvas.object(), {100, 0}, {200, 100});
    panel.object().setLocalRotation(rotationAbout({0, 0, 1}, 90));
    panel.object().setLocalScale({2, 2, 0});
    Vector2 local;
    // The point lies 100 above the panel's middle. Turned back by 90 degrees and divided by the
    // scale of 2, that is 50 along x. The z scale of 0 must not matter, though a matrix with it
    // has no inverse.
    ASSERT_TRUE(UICanvas::toLocal(panel, {640 + 100, 360 + 100}, local));
    EXPECT_NEAR(local.x, 50, 0.01f);
    EXPECT_NEAR(local.y, 0, 0.01f);
    // Turned about y the panel is seen edge on, so a screen point has no single place on it.
    panel.object().setLocalRotation(rotationAbout({0, 1, 0}, 90));
    EXPECT_FALSE(UICanvas::toLocal(panel, {740, 360}, local));
}

TEST_F(Rects, AGridThatWasFilledBesideTheScreenStandsWhereItStood)
{
    UIRect& view = make("View", canvas.object(), {0, 0}, {330, 400});
    UIRect& list = make("Grid", view.object());
    list.setAnchors({0, 1}, {1, 1});
    list.setPivot({0.5f, 1});
    list.setSizeOffset({0, 0});
    list.setFit(UIRect::Fit::HEIGHT);
    UIGrid& grid = list.object().add<UIGrid>();
    grid.setSpacing(10);
    auto fill = [&](int count) {
        for (SceneObject* row : list.object().children()) row->destroy();
        for (int i = 0; i < count; ++i) make("Row" + std::to_string(i), list.object());
    };
    fill(6);
    EXPECT_EQ(list.size(), Vector2(330, 210));
    const Vector3 top = list.object().position();
    // Away from the view the grid has no parent whose width it could stretch to. Place, width and
    // height have to be right again once it is back.
    list.object().setParent(nullptr, Keep::LOCAL);
    list.object().setOn(false);
    fill(12);
    frame();
    list.object().setParent(&view.object(), Keep::LOCAL);
    list.object().setOn(true);
    EXPECT_EQ(list.object().position(), top);
    EXPECT_EQ(list.size(), Vector2(330, 430));
    // Row11 is the third cell of the fourth line. From the middle of the top edge that is -165 + 2
    // * 110 + 50 = 105 across and 3 * 110 + 50 = 380 down.
    EXPECT_EQ(text(list.object().findChild("Row11")->position() - top), "105.00 -380.00");
}
