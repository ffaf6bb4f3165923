/*
 * Presses the mouse on a body in the workbench scene and watches the mesh of its cloth shrink and
 * come back. The first press picks the body, the next ones cut triangles once the toggle is on,
 * and the button for writing restores positions and triangles while the weight of the shape stays.
 * The same mesh reference is read after each step, so the checks rest on the tool changing that
 * mesh in place.
 */
#include "game_test.h"

#include "engine/device/files.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh_detail.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "game/workbench/workbench.h"

TEST_F(GameTest, InTheWorkbenchAPressCutsATriangleAndTheSnapshotMendsTheMesh)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    device.screen = {1280, 720};
    openScene("Workbench");
    SceneObject& dummy = *World::current().find("/Things/Dummy/Cloth");
    const Mesh& mesh = *dummy.get<SkinnedRenderer>()->mesh;
    const size_t whole = mesh.triangles().size(), corners = mesh.positions().size();
    // Height and side are offsets from the dummy in the world. Moving, pressing and releasing each
    // get a frame, so that the input is seen step by step.
    const auto press = [&](float height, float side = 0) {
        const Vector3 place = Camera::main()->toScreen(dummy.position() + Vector3(side, height, 0));
        input().moveMouse({place.x, place.y});
        frame();
        input().pressMouse(0, true);
        frame();
        input().pressMouse(0, false);
        frame();
    };
    press(1.6f);
    ASSERT_EQ(Workbench::live()->Picked(), dummy.parent());
    EXPECT_TRUE(sees("2 bones"));
    Player::find("First/Slider").get<UISlider>()->setValue(1);
    frame();
    EXPECT_EQ(mesh.detail()->shapes[0].weight, 100);

    player.tap("Mesh/Box/Cuts");
    press(1.6f);
    press(1.4f);
    // Each triangle takes three entries, so two cuts remove 6.
    EXPECT_EQ(mesh.triangles().size(), whole - 6);
    frame();
    writeFile("build/pictures/mesh_tool.png", writePng(Drawing::takePicture()->image()));
    // The grid of presses runs through hundreds of frames, none of which needs a picture.
    Drawing::setSwitchedOn(false);
    for (float height = 1.1f; height < 1.9f; height += 0.08f)
        for (float side = -0.4f; side < 0.5f; side += 0.1f) press(height, side);
    Drawing::setSwitchedOn(true);
    EXPECT_LT(mesh.positions().size(), corners); // those that nothing needs go, too
    player.tap("Mesh/Box/Write");
    EXPECT_EQ(mesh.positions().size(), corners);
    EXPECT_EQ(mesh.triangles().size(), whole);
    EXPECT_EQ(mesh.detail()->shapes[0].weight, 100);

    // Behind a button that picks another part of it, the mesh stays whole.
    const UIRect& above = *Player::find("Rows/Above").get<UIRect>();
    const Vector2 button = UICanvas::toScreen(above, above.area().center());
    // The body goes 6 along the ray through the button, lowered by 1.2 so that its upper part lies
    // behind the button.
    dummy.parent()->setPosition(Camera::main()->rayThroughPixel(button).at(6) - Vector3(0, 1.2f, 0));
    input().moveMouse(button);
    frame();
    Workbench::live()->Pick(&dummy);
    input().pressMouse(0, true);
    frame();
    input().pressMouse(0, false);
    frame();
    EXPECT_EQ(Workbench::live()->Picked(), dummy.parent());
    EXPECT_EQ(mesh.triangles().size(), whole);
}
