#include "ui_test.h"

#include "engine/input/input.h"
#include "engine/ui/immediate.h"

// A tool with one control of each kind, in the upper left quarter of the screen at half its size.
class HandTool : public Component {
public:
    int presses = 0;
    bool on = false;
    float value = 0.25f;

protected:
    void enabled() override { UIImmediate::onPass().add(this, &HandTool::Show); }
    void disabled() override { UIImmediate::onPass().remove(this, &HandTool::Show); }

private:
    void Show(UIImmediate& ui)
    {
        ui.matrix = Matrix4(0.5f);
        ui.matrix[3][3] = 1;
        ui.openGroup({100, 100, 600, 400});
        ui.label({0, 0, 100, 40}, "Speed");
        presses += ui.button({0, 100, 200, 60}, "Go");
        on = ui.toggle({0, 200, 200, 60}, "Loop", on);
        value = ui.slider({0, 300, 400, 40}, value, 0, 1);
        presses += 100 * ui.button({550, 0, 200, 60}, "Cut off at its middle");
        ui.closeGroup();
    }

    DESCRIBED(HandTool, Component)
};
DESCRIBE(HandTool) {}

struct ImmediateTest : UITest {
    // Places are those of the tool's group.
    void press(const Vector2& place) { finger(PointerStep::Kind::DOWN, place); }
    void finger(PointerStep::Kind kind, const Vector2& place)
    {
        const Vector2 pixels = (place + Vector2(100, 100)) * 0.5f;
        input().touch(0, kind, {pixels.x, float(device().screen.height) - pixels.y});
        frame();
    }
    void tap(const Vector2& place)
    {
        press(place);
        finger(PointerStep::Kind::UP, place);
    }
};

TEST_F(ImmediateTest, ControlsAnswerTheFingerWhereTheyAreSeen)
{
    input().setHasTouch(true);
    setScreen(1280, 720);
    make<UIImage>("Below", canvas.object(), {0, 0}, {1280, 720});
    HandTool& tool = SceneObject::make("Tool").add<HandTool>();
    frame();
    tap({100, 130});
    EXPECT_EQ(tool.presses, 1);
    press({100, 130});
    finger(PointerStep::Kind::MOVE, {100, 330}); // it leaves the button, and the slider was not pressed
    finger(PointerStep::Kind::UP, {100, 330});
    EXPECT_EQ(tool.presses, 1);
    EXPECT_EQ(tool.value, 0.25f);
    tap({10, 210});
    EXPECT_TRUE(tool.on);
    press({300, 310});
    EXPECT_NEAR(tool.value, 0.75f, 0.01f);
    finger(PointerStep::Kind::MOVE, {304, 310});
    EXPECT_NEAR(tool.value, 0.76f, 0.005f);
    finger(PointerStep::Kind::MOVE, {900, 700});
    EXPECT_EQ(tool.value, 1);
    finger(PointerStep::Kind::UP, {900, 700});
    tap({580, 30});
    EXPECT_EQ(tool.presses, 101);
    tap({620, 30}); // outside of the group nothing is drawn, and the element below gets the press
    EXPECT_EQ(tool.presses, 101);
    EXPECT_EQ(UICanvas::hit({640, 100})->object().name(), "Below");

    tool.setEnabled(false);
    frame();
    EXPECT_EQ(UICanvas::hit({100, 560})->object().name(), "Below");
}
