/*
 * Draws small scenes through one or more cameras and compares the middle pixel, projected points
 * or the chosen main camera with what is expected. Objects are set up first, frame() then moves
 * the engine on, and the picture is read after that, from the screen or from a camera's target.
 * One helper component changes a layer around the drawing of its camera, another waits in a task
 * for the end of the frame.
 */
#include "render_test.h"

#include "engine/render/notices.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"

using CameraTest = RenderTest;

// Keeps one object out of the picture of its own camera, as screens do with models that stand behind them.
class Hider : public Component, public ICameraHandler {
public:
    Ref<SceneObject> hidden;
    // Works for objects from layer 0, since they are put back there and their former layer isn't
    // kept. The camera's mask must leave out layer 5.
    void beforeCulling(Camera&) override { hidden->setLayer(5); }
    void afterDrawing(Camera&) override { hidden->setLayer(0); }

    DESCRIBED(Hider, Component)
};
DESCRIBE(Hider) {}

TEST_F(CameraTest, WhatIsHiddenForOneCameraShowsInTheNextOnesPicture)
{
    MeshRenderer& block = addBlock({0, 0, 0}, RED);
    Camera& first = addCamera();
    first.target = makeAsset<RenderTexture>(32, 32);
    first.background = BLUE;
    first.layers = LayerMask::of(0);
    first.object().add<Hider>().hidden = &block.object();
    Camera& second = addCamera();
    second.background = BLUE;
    frame();
    EXPECT_EQ(middle(first.target->image()), "blue");
    EXPECT_EQ(middleOfScreen(), "red");

    // Switched off, a camera keeps its last picture.
    first.object().get<Hider>()->setEnabled(false);
    first.setEnabled(false);
    // If the camera still drew, its target would now show the block in red or this green instead
    // of the old blue.
    first.background = GREEN;
    frame();
    EXPECT_EQ(middle(first.target->image()), "blue");
}

TEST_F(CameraTest, TheBroadestWindowShowsTheWholePicture)
{
    device.screen = {5120, 144};
    addBlock({0, 0, 0}, RED);
    addCamera().background = BLUE;
    frame();
    const Image picture = Drawing::takePicture()->image();
    EXPECT_EQ(picture.width, 5120);
    EXPECT_EQ(middle(picture), "red");
}

TEST_F(CameraTest, LaterCamerasDrawOverEarlierOnesAndClearWhatTheyAreToldTo)
{
    addBlock({0, 0, 5}, RED).object().setLayer(1);
    addBlock({0, 0, 0}, GREEN).object().setLayer(2);
    Camera& far = addCamera();
    Camera& near = addCamera();
    far.layers = LayerMask::of(2);
    near.layers = LayerMask::of(1);
    near.order = 1;
    // Green stands in front of red, but red belongs to the later camera. With nothing cleared, the
    // depth of green still hides it; once the depth is cleared, red is drawn over green.
    for (auto [clearing, expected] :
         {std::pair(Clearing::Nothing, "green"), {Clearing::Depth, "red"}, {Clearing::Color, "red"}}) {
        near.clearing = clearing;
        frame();
        EXPECT_EQ(middleOfScreen(), expected);
    }
    // Beside the other one, each has its half.
    near.area = {0, 0, 0.5f, 1};
    near.fixedAspect = 1;
    near.farthest = near.nearest; // legal, and shows nothing
    frame();
    // The left half ends at column 31 of 64 and the middle is read at column 32, so clearing the
    // half must not reach it.
    EXPECT_EQ(middleOfScreen(), "green");
}

TEST_F(CameraTest, PointsGoToTheScreenAndBackForEveryKindOfCamera)
{
    device.screen = {800, 600};
    Camera& camera = addCamera({3, 4, -5});
    camera.object().setLocalRotation(rotationFromAngles(10, 30, 0));
    camera.setPixelRectangle({200, 0, 400, 600});
    Vector3 point = camera.object().position() + camera.object().forward() * 20.0f + camera.object().up() * 3.0f;
    for (bool orthographic : {false, true}) {
        camera.orthographic = orthographic;
        Vector3 place = camera.toScreen(point);
        // The camera's rectangle runs from 200 to 600, so a point straight above its line of sight
        // lands at x = 400, and z is the distance of 20 along that line.
        EXPECT_NEAR(place.x, 400, 0.01);
        EXPECT_GT(place.y, 300);
        EXPECT_NEAR(place.z, 20, 0.01);
        // The ray wants fractions of the camera's own rectangle, not of the screen: (400 - 200) /
        // 400 = 0.5.
        Ray ray = camera.rayThrough({(place.x - 200) / 400, place.y / 600});
        Vector3 nearest = ray.at(glm::dot(point - ray.origin, ray.direction));
        EXPECT_NEAR(glm::distance(nearest, point), 0, 0.01);
    }
    EXPECT_LT(camera.toScreen(camera.object().position() - camera.object().forward()).z, 0);
}

TEST_F(CameraTest, TheMainCameraIsARunningOneWithTheTagOrNone)
{
    EXPECT_EQ(Camera::main(), nullptr);
    Camera& off = addCamera();
    Camera& main = addCamera();
    off.object().setTag(Camera::MAIN_TAG);
    main.object().setTag(Camera::MAIN_TAG);
    // With two tagged cameras running, the one made and tagged first is taken.
    EXPECT_EQ(Camera::main(), &off);
    off.setEnabled(false);
    EXPECT_EQ(Camera::main(), &main);
    main.object().destroy();
    EXPECT_EQ(Camera::main(), nullptr);
}

class Photographer : public Component {
public:
    Ref<Texture> picture;
    Task takePicture()
    {
        // Taken any earlier in the step, the picture could miss the interface.
        co_await endOfFrame();
        picture = Drawing::takePicture();
    }

    DESCRIBED(Photographer, Component)
};
DESCRIBE(Photographer) {}

TEST_F(CameraTest, APictureOfTheFrameHasTheInterfaceOnItAndOutlivesTheScene)
{
    addBlock({0, 0, 0}, RED);
    addCamera();
    SceneObject& canvas = SceneObject::make("Canvas");
    canvas.add<UICanvas>();
    UIImage& image = SceneObject::make("Image", &canvas).add<UIImage>();
    UIRect::of(image.object())->setSize({4, 4});
    image.setColor(GREEN);

    SceneObject& survivor = SceneObject::make("Survivor");
    World::current().survive(survivor);
    Photographer& photographer = survivor.add<Photographer>();
    photographer.start(photographer.takePicture());
    frame();
    engine.scenes().provide("Empty", [] { return std::vector<SceneObject*>{}; });
    engine.scenes().open("Empty");
    frame();
    frame();
    // The old scene is gone from the screen, while the picture taken in it still has its pixels.
    EXPECT_EQ(middleOfScreen(), "black");
    Image picture = photographer.picture->image();
    EXPECT_EQ(middle(picture), "green");
    EXPECT_EQ(picture.width, 64);
    // An image of 4 by 4 round the middle covers rows 30 to 33, so row 28 lies outside it.
    EXPECT_GT(picture.at(32, 28)[0], 250); // the block around the image
}
