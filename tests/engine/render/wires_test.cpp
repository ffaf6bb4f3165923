/*
 * Checks the lines that other components draw through Wires while a frame is made. Marked hangs
 * its show function on the drawing event while it is enabled, so a test sets show before the first
 * frame() and then reads the screen or the list of lines. Disabling it takes the lines away again.
 */
#include "render_test.h"

#include "engine/render/wires.h"

// Shows what a test wants to see, each time the lines are drawn.
class Marked : public Component {
public:
    std::function<void(Wires&)> show;

protected:
    void enabled() override { Wires::onDraw().add(this, &Marked::ShowMarks); }
    void disabled() override { Wires::onDraw().remove(this, &Marked::ShowMarks); }

private:
    void ShowMarks(Wires& wires) { show(wires); }

    DESCRIBED(Marked, Component)
};
DESCRIBE(Marked) {}

struct WiresTest : RenderTest {
    WiresTest() { addCamera(); }
    Wires& wires = SceneObject::make("Wires").add<Wires>();
    Marked& marked = SceneObject::make("Marked").add<Marked>();
};

TEST_F(WiresTest, LinesStandInThePictureAndShineFaintlyThroughWhatHidesThem)
{
    marked.show = [](Wires& wires) {
        wires.color = RED;
        wires.line({-50, 0, 0}, {50, 0, 0});
        wires.line({0, 0.1f, -100}, {0, 0.1f, -12}); // behind the eye
    };
    frame();
    EXPECT_EQ(middleOfScreen(), "red");
    MeshRenderer& block = addBlock({0, 0, -3}, BLUE);
    frame();
    // The block stands between the eye and the line, so blue covers red but some red comes
    // through. The question marks accept that mixture; green has to be 0.
    EXPECT_EQ(middleOfScreen(), "?0?");
    block.object().setPosition({0, -1, 3});
    frame();
    EXPECT_EQ(middleOfScreen(), "red");
    marked.setEnabled(false);
    frame();
    EXPECT_EQ(middleOfScreen(), "blue");
}

TEST_F(WiresTest, FormsFollowTheMatrixAndNeighboursInAMeshShareTheirEdge)
{
    const std::vector<Vector3> corners{{0, 0, 0}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    const std::vector<uint32_t> triangles{0, 1, 2, 0, 2, 3};
    marked.show = [&](Wires& wires) {
        wires.mesh(corners, triangles);
        // Two triangles have six sides, but both use the diagonal from 0 to 2, so five lines
        // remain.
        EXPECT_EQ(wires.lines().size(), 5u);
        wires.matrix = Placement{{10, 0, 0}, NO_ROTATION, {2, 1, 1}}.matrix();
        wires.box({0, 0, 0}, {1, 2, 3});
        EXPECT_EQ(wires.lines().size(), 17u);
        wires.sphere({0, 0, 0}, 1);
    };
    frame();
    Box box{wires.lines()[5].from, {0, 0, 0}}, ball{wires.lines()[17].from, {0, 0, 0}};
    for (size_t i = 5; i < wires.lines().size(); ++i)
        (i < 17 ? box : ball) = (i < 17 ? box : ball).with({wires.lines()[i].to, {0, 0, 0}});
    EXPECT_LT(glm::distance(box.center, Vector3(10, 0, 0)) + glm::distance(box.extents, Vector3(1, 1, 1.5f)), 0.001f);
    EXPECT_LT(glm::distance(ball.center, Vector3(10, 0, 0)) + glm::distance(ball.extents, Vector3(2, 1, 1)), 0.001f);
}
