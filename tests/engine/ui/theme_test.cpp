/*
 * Draws canvases offscreen and reads single pixels back, to show that what is seen agrees with the
 * layout, order, clipping and hits of the UI. The drawing tests place a few plainly coloured
 * objects, run a frame so that layout and drawing catch up, and then take the picture. At 1280 x
 * 720 a canvas unit is a pixel and the middle is at 640, 360, from which the expected colours
 * follow. The last tests read faulty or extreme content and need no picture.
 */
#include "ui_test.h"

#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/mesh.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/content.h"
#include "engine/ui/theme.h"
#include "engine/ui/vector_shape.h"

using Pictures = UITest;

// Counts y from the bottom as the canvas does, while the rows of an image run from the top: in 720
// rows, y = 0 reads row 719.
static Color32 pixel(const Image& image, int x, int y)
{
    const uint8_t* at = image.at(x, image.height - 1 - y);
    return {at[0], at[1], at[2], at[3]};
}

TEST_F(Pictures, EveryControlOfTheThemeIsSoundAndTheWholePageIsDrawnInThreeSteps)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    Content content;
    // Loading a file is what gathers its problems, so the whole theme is loaded before they are
    // read.
    for (const std::string& file : content.files())
        if (file.starts_with("theme/") && file.ends_with(".yaml")) content.object(file.substr(0, file.size() - 5));
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.full();
    UICanvas& gallery = *content.make("theme/Gallery").get<UICanvas>();
    frame();
    EXPECT_LE(gallery.picture().steps(), 3); // one picture without colours stands between the others
}

// A canvas keeps its picture until it hears of a change, so each of these must be heard.
TEST_F(Pictures, EveryChangeIsSeenInTheNextFrame)
{
    setScreen(320, 180);
    const auto graphics = Graphics::offscreen(320, 180);
    SceneObject::make("Eye").add<Camera>();
    UIRect& panel = make("Panel", canvas.object(), {0, 0}, {1000, 600});
    UIGroup& group = panel.object().add<UIGroup>();
    // Image and Picture overlap from -250 to -50 across and from -50 to 150 upwards, so that a
    // change of their order shows.
    UIImage& image = make<UIImage>("Image", panel.object(), {-200, 100}, {300, 300});
    UIPicture& picture = make<UIPicture>("Picture", panel.object(), {-100, 0}, {300, 300});
    picture.setColor({1, 0, 0, 1});
    picture.setTexture(Texture::white());
    UILabel& label = make<UILabel>("Label", panel.object(), {200, 0}, {400, 200});
    label.setText("一二三四五六");
    label.setSize(80);
    UIToggle& toggle = makeControl<UIToggle>("Toggle", panel.object(), {300, -200}, {300, 100});
    SceneObject& holder = SceneObject::make("Holder", &canvas.object());
    UICanvas& inner = make<UICanvas>("Inner", panel.object(), {-300, -200}, {200, 100});
    UIImage& inside = make<UIImage>("Inside", inner.object(), {}, {200, 100});
    inner.setOrder(3);

    // The changes add up, so their order matters: each must alter something that is still in
    // sight. Image moves into Holder before Holder is switched off, and Label is destroyed after
    // its own changes have been seen.
    const std::function<void()> CHANGES[] = {
        [&] {
            image.setColor({0, 1, 0, 1});
        },
        [&] { image.setStyle("accent"); },
        [&] { image.setSprite(Sprite::over(Texture::white())); },
        [&] { picture.setTexture(Texture::black()); },
        [&] {
            picture.setFill(UIFilled::Fill::HORIZONTAL);
            picture.setAmount(0.5f);
        },
        [&] { picture.object().setSiblingPosition(0); },
        [&] { picture.setEnabled(false); },
        [&] { label.setText("七八"); },
        [&] {
            label.setColor({1, 1, 0, 1});
        },
        [&] { label.setAlignment(TextAlignment::BottomRight); },
        [&] {
            label.setOutline(8, {1, 0, 0, 1});
        },
        [&] { toggle.setOn(true); },
        [&] { toggle.setInteractable(false); },
        [&] {
            rectOf(label).setAnchoredPosition({150, 50});
        },
        [&] {
            label.object().setLocalRotation(rotationAbout({0, 0, 1}, 30));
        },
        [&] {
            label.object().setLocalScale({0.5f, 0.5f, 1});
        },
        [&] { group.setAlpha(0.5f); },
        [&] {
            panel.setSize({600, 500});
            panel.setClips(true);
        },
        [&] {
            panel.setPivot({0.3f, 0.5f});
        },
        [&] {
            inside.setColor({1, 0, 1, 1});
        },
        [&] { image.object().setParent(&holder, Keep::WORLD); },
        [&] { holder.setOn(false); },
        [&] { holder.setOn(true); },
        [&] { image.object().setParent(nullptr, Keep::LOCAL); },
        [&] { label.destroy(); },
        [&] { toggle.object().destroy(); },
        [&] {
            // A plain field is set, so no setter reports it. Twice the reference size makes
            // everything half as large, and Inside is the one shape left to show it.
            canvas.object().get<UIScaler>()->referenceSize = {2560, 1440};
        },
        [&] { canvas.setEnabled(false); },
    };
    frame();
    Image before = Drawing::takePicture()->image();
    for (size_t i = 0; i < std::size(CHANGES); ++i) {
        CHANGES[i]();
        frame();
        frame(); // what was destroyed goes at the end of a frame
        Image after = Drawing::takePicture()->image();
        EXPECT_TRUE(after.pixels != before.pixels) << "change " << i;
        before = std::move(after);
        // lookChanged asks for the canvas to be built anew. If that gives other pixels than the
        // change alone did, the change was taken up just in part.
        canvas.lookChanged();
        frame();
        EXPECT_TRUE(Drawing::takePicture()->image().pixels == before.pixels) << "change " << i << " was seen by half";
    }
}

// A flat square of this size, facing the screen.
static SceneObject& makeSquare(SceneObject* parent, float size, const Color& color)
{
    // The mesh is one unit wide, so the scale is the size in the units of the parent: canvas units
    // inside a canvas, scene units without a parent.
    SceneObject& square = SceneObject::make("Square", parent);
    square.setLocalScale({size, size, size});
    MeshRenderer& renderer = square.add<MeshRenderer>();
    renderer.mesh = makeAsset<Mesh>();
    renderer.mesh->setPositions({{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}});
    renderer.mesh->setTriangles({0, 1, 2, 0, 2, 3});
    renderer.setMaterial(makeAsset<Material>(Shader::find("Effect"), color));
    return square;
}

TEST_F(Pictures, AModelStandsBetweenTheImagesOfItsCanvas)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    SceneObject::make("Eye").add<Camera>();
    make<UIImage>("Behind", canvas.object(), {}, {300, 300}).setColor({1, 0, 0, 1});
    SceneObject& holder = SceneObject::make("Holder", &canvas.object());
    SceneObject& model = makeSquare(&holder, 200, {0, 1, 0, 1});
    // A first picture is drawn without the model, so the canvas already keeps one when the model
    // appears between its images.
    model.setOn(false);
    make<UIImage>("Before", canvas.object(), {50, 0}, {100, 300}).setColor({0, 0, 1, 1});
    frame();
    EXPECT_EQ(pixel(Drawing::takePicture()->image(), 640 - 50, 360), (Color32{255, 0, 0, 255}));
    model.setOn(true);
    frame();
    const Image picture = Drawing::takePicture()->image();
    // Behind reaches from 490 to 790, the model from 540 to 740 and Before from 640 to 740. So 500
    // shows red alone, 590 green over red and 690 blue over both.
    EXPECT_EQ(pixel(picture, 640 - 140, 360), (Color32{255, 0, 0, 255}));
    EXPECT_EQ(pixel(picture, 640 - 50, 360), (Color32{0, 255, 0, 255}));
    EXPECT_EQ(pixel(picture, 640 + 50, 360), (Color32{0, 0, 255, 255}));
}

TEST_F(Pictures, AnEffectThatComesIntoAListIsCutOffWhereTheListEnds)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    UIRect& view = make("View", canvas.object(), {}, {100, 100});
    view.object().add<UIScrollView>();
    SceneObject& slot = SceneObject::make("Slot", &make("Row", view.object()).object());
    for (UICanvas::Kind kind : {UICanvas::Kind::OVERLAY, UICanvas::Kind::CAMERA}) {
        Camera& camera = SceneObject::make("Eye").add<Camera>();
        camera.area = {0.25f, 0, 0.75f, 1};
        canvas.setCamera(&camera);
        canvas.setKind(kind);
        frame();
        SceneObject& effect = makeSquare(&slot, 200, {0, 1, 0, 1});
        frame();
        // The camera takes up a part of the screen, so the middle is asked for instead of being
        // taken as 640, 360.
        const Vector2 middle = Player::middle(view.object());
        const Image picture = Drawing::takePicture()->image();
        // The view ends 50 from its middle and the square would reach 100: at 45 it is seen, at 55
        // it must be cut off, to the side as well as below.
        EXPECT_EQ(pixel(picture, int(middle.x) + 45, int(middle.y) - 45), (Color32{0, 255, 0, 255}));
        EXPECT_NE(pixel(picture, int(middle.x) + 55, int(middle.y)).g, 255);
        EXPECT_NE(pixel(picture, int(middle.x), int(middle.y) - 55).g, 255);
        effect.destroy();
        camera.object().destroy();
    }
}

TEST_F(Pictures, AFillLeavesTheSideThatItSays)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    SceneObject::make("Eye").add<Camera>();
    UIPicture& bar = make<UIPicture>("Bar", canvas.object(), {}, {200, 200});
    bar.setColor({1, 0, 0, 1});
    bar.setTexture(Texture::white());
    bar.setAmount(0.3f);
    // One way of filling 30 percent of a square that reaches 100 from the middle. From the left it
    // is seen from -100 to -40, which takes in the points at -90 and -80: "x----x".
    struct Case {
        UIFilled::Fill way;
        int origin;
        const char* seen; // left, right, bottom, top, upper right, lower left
    };
    // ROUND starts at the top and goes clockwise for 0.3 * 360 = 108 degrees, past the upper right
    // at 45 and the right at 87. WHOLE ignores the amount.
    const Case CASES[] = {
        {UIFilled::Fill::HORIZONTAL, 0, "x----x"}, {UIFilled::Fill::HORIZONTAL, 1, "-x--x-"},
        {UIFilled::Fill::VERTICAL, 0, "--x--x"},   {UIFilled::Fill::VERTICAL, 1, "---xx-"},
        {UIFilled::Fill::ROUND, 0, "-x--x-"},      {UIFilled::Fill::WHOLE, 0, "xxxxxx"},
    };
    for (const Case& one : CASES) {
        bar.setFill(one.way, one.origin);
        frame();
        const Image picture = Drawing::takePicture()->image();
        std::string seen;
        // The top point stands 5 to the left of the middle line, at 357 degrees, just before the
        // start of ROUND, where nothing may be seen.
        for (auto [x, y] : {std::pair(-90, -5), std::pair(90, 5), std::pair(-5, -90), std::pair(-5, 90),
                            std::pair(80, 80), std::pair(-80, -80)})
            seen += pixel(picture, 640 + x, 360 + y).r == 255 ? 'x' : '-';
        EXPECT_EQ(seen, one.seen) << nameOf(one.way) << one.origin;
    }
}

TEST_F(Pictures, ABannerKeepsItsShapeWhereTheLayoutHasAnother)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    SceneObject::make("Eye").add<Camera>();
    Image flag(30, 10); // red, green, red
    for (int x = 0; x < 30; ++x)
        for (int y = 0; y < 10; ++y) {
            const std::array<uint8_t, 4> color =
                x / 10 == 1 ? std::array<uint8_t, 4>{0, 255, 0, 255} : std::array<uint8_t, 4>{255, 0, 0, 255};
            std::copy(color.begin(), color.end(), flag.at(x, y));
        }
    Content content;
    // covers fills the square without changing the picture's shape: 30 x 10 grows to 600 x 200,
    // and the 200 units in the middle are just the green third. Stretched, green would end at 33.
    content.put("Flag.yaml", "rect: {size: [200, 200]}\nwith: {Picture: {covers: true}}");
    UIPicture& picture = *content.make("Flag", &canvas.object()).get<UIPicture>();
    picture.setTexture(Texture::fromFile(writePng(flag)));
    frame();
    const Image seen = Drawing::takePicture()->image();
    for (int x : {-80, 0, 80}) EXPECT_EQ(pixel(seen, 640 + x, 360), (Color32{0, 255, 0, 255})) << x;
}

TEST_F(Pictures, ANumberOverAHeadStandsInTheScene)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    Camera& camera = SceneObject::make("Eye").add<Camera>();
    camera.orthographic = true;
    // Half the height is 3.6, so 720 pixels show 7.2 units, 100 pixels each. With the scale of
    // 0.01 below, a canvas unit is again a pixel.
    camera.halfHeight = 3.6f;
    camera.object().setTag(Camera::MAIN_TAG);
    for (int order : {2, 1}) {
        SceneObject& number = SceneObject::make("Number");
        number.add<UICanvas>().setKind(UICanvas::Kind::WORLD);
        number.get<UICanvas>()->setOrder(order);
        // Order 2 stands at a distance of 8 and order 1 at 9, so the red number is both nearer and
        // higher in order.
        number.setLocal({{0, 0, 10.0f - float(order)}, NO_ROTATION, {0.01f, 0.01f, 0}});
        make<UIImage>("Image", number).setColor({order == 2 ? 1.0f : 0, 0, order == 1 ? 1.0f : 0, 1});
    }
    frame();
    const Image picture = Drawing::takePicture()->image();
    EXPECT_EQ(pixel(picture, 640 + 45, 360), (Color32{255, 0, 0, 255}));
    EXPECT_EQ(pixel(picture, 640 + 55, 360).r, pixel(picture, 5, 5).r);
    EXPECT_EQ(UICanvas::hit({640, 360}), nullptr);

    // A mark on the number behind, with a higher order of its own.
    UICanvas& mark = make<UICanvas>("Mark", *World::current().find("Number"), {}, {20, 20});
    make<UIImage>("Image", mark.object(), {}, {20, 20}).setColor({0, 1, 0, 1});
    mark.setOrder(3);
    frame();
    EXPECT_EQ(pixel(Drawing::takePicture()->image(), 640, 360), (Color32{0, 255, 0, 255}));
    EXPECT_EQ(pixel(Drawing::takePicture()->image(), 640 + 15, 360), (Color32{255, 0, 0, 255}));
    // At 2 the wall is nearer than the numbers and hides them and the mark, whatever their orders.
    SceneObject& wall = makeSquare(nullptr, 5, {0, 0, 0, 1});
    wall.setPosition({0, 0, 2});
    wall.get<MeshRenderer>()->setMaterial(makeAsset<Material>(Shader::find("Solid"), Color{0, 0, 0, 1}));
    frame();
    EXPECT_EQ(pixel(Drawing::takePicture()->image(), 640, 360), (Color32{0, 0, 0, 255}));
}

TEST_F(Pictures, OfTwoCamerasTheLaterOneShowsWhatIsPressed)
{
    setScreen(1280, 720);
    UIImage* images[2];
    Camera* cameras[2];
    for (int i : {0, 1}) {
        cameras[i] = &SceneObject::make("Eye").add<Camera>();
        cameras[i]->order = i;
        UICanvas& sheet = makeCanvas("Sheet");
        sheet.setKind(UICanvas::Kind::CAMERA);
        sheet.setCamera(cameras[i]);
        // The orders of the canvases, 5 and 4, run against those of the cameras, so the hit below
        // shows that the camera's order comes first.
        sheet.setOrder(5 - i);
        images[i] = &make<UIImage>("Image", sheet.object());
    }
    EXPECT_EQ(UICanvas::hit({640, 360}), images[1]);
    cameras[1]->area = {0, 0, 0.4f, 1}; // its canvas is elsewhere now
    frame();
    EXPECT_EQ(UICanvas::hit({640, 360}), images[0]);
    cameras[0]->target = makeAsset<RenderTexture>(1280, 720); // not on the screen
    frame();
    EXPECT_EQ(UICanvas::hit({640, 360}), nullptr);
}

TEST_F(Pictures, ACanvasBeforeACameraStandsWhereItIsPressed)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    Camera& camera = SceneObject::make("Eye").add<Camera>();
    camera.object().setLocal({{3, 4, 5}, rotationAbout({0, 1, 0}, 70), {1, 1, 1}});
    canvas.setKind(UICanvas::Kind::CAMERA);
    canvas.setCamera(&camera);
    UIImage& image = make<UIImage>("Image", canvas.object(), {200, 100}, {100, 60});
    image.setColor({1, 0, 0, 1});
    frame();
    // 640 + 200 and 360 + 100. Place, hit and pixel must agree although the camera is moved and
    // turned.
    const Vector2 place = Player::middle(image.object());
    EXPECT_NEAR(glm::distance(place, Vector2(840, 460)), 0, 0.01f);
    EXPECT_EQ(UICanvas::hit(place), &image);
    EXPECT_EQ(pixel(Drawing::takePicture()->image(), 840, 460), (Color32{255, 0, 0, 255}));
    camera.setEnabled(false);
    // No frame runs in between, so the hit has to look at the camera as it is now.
    EXPECT_EQ(UICanvas::hit(place), nullptr);
}

TEST_F(Pictures, AControlThatNoFingerReachesAndAnUnknownStyleAreMistakes)
{
    Content content;
    content.put("Panel.yaml", "with: {Group: }\nchildren: [{name: Ok, with: {Button: }}]");
    content.put("Other.yaml", "with:\n  Image: {style: pannel}");
    content.object("Panel");
    content.object("Other");
    ASSERT_EQ(content.problems().size(), 2);
    EXPECT_NE(content.problems()[0].full().find("Panel.yaml:2"), std::string::npos);
    // The misspelt "pannel" doesn't contain "panel", so finding it proves that the message names
    // the right style.
    EXPECT_NE(content.problems()[1].full().find("panel"), std::string::npos);
}

TEST_F(Pictures, ShapesTellWhichLineIsWrong)
{
    const std::pair<const char*, const char*> CASES[] = {
        {"size 8 8\nline M 1 1", "line 2: a line has a width"},
        {"size 8 8\n\narea L 1 1", "line 3: a path begins with M or A"},
        {"size 8 8\narea M 1", "line 2: a number is missing"},
        {"size 8 8\nsoft", "line 2: a line or an area is missing"},
        {"area M 1 1", "a shape has a size"},
    };
    for (auto [text, expected] : CASES) {
        try {
            VectorShape shape{std::string_view(text)};
            ADD_FAILURE() << text;
        } catch (const std::exception& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with(expected)) << error.what();
        }
    }
}

TEST_F(Pictures, TheLargestShapeHasRoomOnItsPage)
{
    const VectorShape shape(std::string_view("size 512 512\narea M 0 0 H 512 V 512 H 0 Z"));
    const Ref<Sprite> sprite = shape.makeSprite();
    const Rectangle& place = sprite->place();
    // At least one pixel stays free before the shape and some room after it, so it doesn't touch
    // the page's edges.
    EXPECT_GE(place.x, 1);
    EXPECT_GE(place.y, 1);
    EXPECT_LT(place.x + place.width, sprite->texture()->width());
    EXPECT_LT(place.y + place.height, sprite->texture()->height());
}
