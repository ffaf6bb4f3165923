/*
 * Builds one large stage and one small scene and judges each by a few pixels. The stage grows out
 * of helpers that rest on each other: a colour becomes a material, a mesh with a material becomes
 * an object, and such objects hang on fighters that bring their own shadow. It then steps with
 * drawing off to lay a trail, gets a caption through the canvas painter and draws a single frame.
 * The small scene checks how a camera's sight opens a wall.
 */
#include "keep_picture.h"
#include "render_test.h"

#include "engine/render/blob_shadow.h"
#include "engine/render/draw_list.h"
#include "engine/render/ribbon_trail.h"
#include "engine/render/shapes.h"
#include "engine/render/text.h"

#include <cmath>

using ScenePicture = RenderTest;

// Writes a caption over the picture, as the interface does.
class Caption : public CanvasPainter {
public:
    // Takes the painter's place and keeps the one that was there, which the destructor puts back.
    // Several at once must therefore go in the reverse order of their making.
    Caption() : m_Former(Drawing::setCanvasPainter(this)) {}
    ~Caption() override { Drawing::setCanvasPainter(m_Former); }

    // They aren't cleared after drawing, so what is added once shows in later frames too, for as
    // long as the caption lives.
    Shapes shapes;
    void drawOn(Camera&) override {}
    void drawOverlays() override
    {
        // Kept between calls and started afresh by begin, with a view in which one unit is one
        // pixel of the screen.
        static DrawList list;
        list.begin(View::ofPixels(device().screen.width, device().screen.height));
        list.add(shapes, Matrix4(1), {0, 0, 0});
        if (Graphics::current()) list.draw(false);
    }

private:
    CanvasPainter* m_Former;
};

static Ref<Material> paint(uint32_t color, const char* shader = "Solid")
{
    // The casts keep the lowest eight bits, so 0xC98A5E becomes 0xC9, 0x8A and 0x5E without masks.
    return makeAsset<Material>(Shader::find(shader),
                               toFloats({uint8_t(color >> 16), uint8_t(color >> 8), uint8_t(color)}));
}

// Light, haze, shadows, a trail and text together; build/pictures/scene.png is for the eye.
TEST_F(ScenePicture, AStageLooksLikeThisWorld)
{
    device.screen = {1280, 720};
    auto put = [](const Ref<Mesh>& mesh, const Ref<Material>& material, const Placement& placement,
                  int layer = 0) -> SceneObject& {
        SceneObject& object = SceneObject::make("Thing");
        object.setLocal(placement);
        object.setLayer(layer);
        MeshRenderer& renderer = object.add<MeshRenderer>();
        renderer.mesh = mesh;
        renderer.setMaterial(material);
        return object;
    };

    Camera& camera = addCamera({0, 5.2f, -13});
    camera.object().setLocalRotation(rotationFromAngles(11, 0, 0));
    camera.fieldOfView = 46;
    camera.background = toFloats({0xE9, 0xC4, 0x9A});
    SceneFog& haze = SceneObject::make("Haze").add<SceneFog>();
    // The same colour as the background, so that far rocks fade into the sky and not into a band
    // of their own.
    haze.color = camera.background;
    haze.start = 14;
    haze.end = 190;
    fog() = haze.settings();
    SceneObject& sun = SceneObject::make("Sun");
    sun.setForward({-0.62f, -0.6f, 0.35f});
    sun.add<Light>().color = {1.04f, 0.94f, 0.78f, 1};
    Light& sky = SceneObject::make("Sky").add<Light>();
    sky.kind = Light::Kind::Ambient;
    sky.color = {0.5f, 0.46f, 0.6f, 1};

    Ref<Material> sand = paint(0xC98A5E), cliff = paint(0xB8674A), dark = paint(0x2B3A55);
    // The slab is 1 high and starts at -1, so its top is the ground at height 0.
    put(column(4, 900, 900, 1), sand, {{0, -1, 0}});
    Ref<Mesh> mesa = column(6, 3, 2.1f, 5), shelf = column(6, 3.4f, 3.2f, 1);
    // Remainders stand in for chance, so the rocks are the same in each run. Rock 10 is on the
    // left: 5.3 * 10 leaves 5 of 16, so x = -(11 + 5 + 5) = -21 and z = 4 + 40 = 44, with a width
    // of 1.2 + 1.7 = 2.9.
    for (int i = 0; i < 46; ++i) {
        float side = i % 2 ? 1.0f : -1.0f;
        float wide = 1.2f + std::fmod(i * 0.77f, 2.0f);
        Vector3 at{side * (11 + std::fmod(i * 5.3f, 16.0f) + i * 0.5f), -0.2f, 4 + i * 4.0f};
        put(mesa, i % 3 ? cliff : sand,
            {at, rotationFromAngles(0, i * 47.0f, 0), {wide, 0.8f + std::fmod(i * 0.61f, 2.2f), wide}});
        put(shelf, cliff, {at, rotationFromAngles(0, i * 31.0f, 0), {wide, wide, wide}});
    }

    // A fighter of stone, one of blades and one of folded paper.
    auto fighter = [&](const Vector3& at, float turn) -> SceneObject& {
        SceneObject& object = SceneObject::make("Fighter");
        object.setLocal({at, rotationFromAngles(0, turn, 0)});
        SceneObject& thrower = SceneObject::make("Shadow", &object);
        // Turned by 90 degrees about x, the thrower looks straight down from height 2.
        thrower.setLocal({{0, 2, 0}, rotationFromAngles(90, 0, 0)});
        BlobShadow& shadow = thrower.add<BlobShadow>();
        shadow.halfSize = 2.1f;
        shadow.reach = 6;
        // Body parts are put on layer 1, so the shadow passes them and falls on the ground, which
        // is on layer 0.
        shadow.falls = LayerMask::of(0);
        return object;
    };
    auto part = [&](SceneObject& of, const Ref<Mesh>& mesh, const Ref<Material>& material,
                    const Placement& placement) -> SceneObject& {
        SceneObject& object = put(mesh, material, placement, 1);
        // The placement was set before there was a parent. Keeping it as local makes its numbers
        // count from the fighter's foot and turn.
        object.setParent(&of, Keep::LOCAL);
        return object;
    };
    // Apart from the thin plate these are 1 high, so the y scale of a part is its height.
    Ref<Mesh> block = column(4, 0.72f, 0.72f, 1), wedge = column(4, 0.72f, 0.35f, 1), spike = column(4, 0.5f, 0, 1),
              plate = column(3, 0.6f, 0.6f, 0.06f);
    Ref<Material> brick = paint(0xD9694F), soot = paint(0x4A3D42), steel = paint(0xB9C6D2), teal = paint(0x3FC7BD),
                  paper = paint(0xF1E6D0), ink = paint(0x2A2E3A);
    Ref<Material> glow = paint(0xFFB454);
    glow->values.set("_EmissionColor", Color{0.5f, 0.3f, 0.1f, 1});

    SceneObject& rock = fighter({-4.4f, 0, 1.5f}, 150);
    // The two rounds differ in the sign of x and of some angles, which makes the left and right
    // sides mirror each other.
    for (float side : {-1.0f, 1.0f}) {
        part(rock, wedge, soot, {{side * 0.7f, 0, 0}, rotationFromAngles(0, 0, 0), {0.9f, 1.3f, 1.2f}});
        // The negative height and the half turn cancel out in y: 0 to 1 becomes 0 to -1.5 and then
        // 0 to 1.5, so the part still rises from 0.9, but is mirrored in z.
        part(rock, wedge, brick,
             {{side * 1.65f, 0.9f, 0.1f}, rotationFromAngles(180, 0, side * 8), {0.95f, -1.5f, 1.1f}});
        part(rock, block, soot, {{side * 1.75f, 0.35f, 0.2f}, NO_ROTATION, {0.95f, 0.8f, 1.0f}});
    }
    part(rock, wedge, brick, {{0, 1.2f, 0}, rotationFromAngles(0, 0, 0), {2.3f, 1.7f, 1.5f}});
    part(rock, block, soot, {{0, 2.85f, 0.15f}, NO_ROTATION, {0.7f, 0.5f, 0.7f}});
    part(rock, block, glow, {{0, 3.0f, 0.55f}, NO_ROTATION, {0.5f, 0.14f, 0.14f}});

    SceneObject& blade = fighter({0.4f, 0, 0.3f}, 200);
    for (float side : {-1.0f, 1.0f}) {
        part(blade, wedge, steel, {{side * 0.45f, 0, 0}, rotationFromAngles(0, 0, side * -4), {0.42f, 1.9f, 0.55f}});
        part(blade, wedge, teal, {{side * 0.95f, 2.7f, 0}, rotationFromAngles(0, 0, side * 62), {0.35f, 0.9f, 0.6f}});
        part(blade, spike, steel,
             {{side * 1.25f, 2.4f, 0.3f}, rotationFromAngles(105, side * 12, 0), {0.25f, 2.6f, 0.7f}});
    }
    part(blade, wedge, teal, {{0, 1.75f, 0}, rotationFromAngles(0, 0, 0), {0.75f, 0.6f, 0.6f}});
    // Upside down it hangs from 3.15 to 2.2, with its broad end on top.
    part(blade, wedge, steel, {{0, 3.15f, 0}, rotationFromAngles(180, 0, 0), {1.3f, 0.95f, 0.75f}});
    part(blade, spike, teal, {{0, 3.1f, 0}, NO_ROTATION, {0.6f, 1.0f, 0.7f}});
    part(blade, block, glow, {{0, 3.35f, 0.27f}, NO_ROTATION, {0.3f, 0.08f, 0.1f}});

    // This one hovers: its lowest spikes reach from 1.3 down by 1.9 to -0.6, which leaves about
    // 0.4 above the ground.
    SceneObject& kite = fighter({5.2f, 1.0f, 2.5f}, 215);
    for (float side : {-1.0f, 1.0f}) {
        part(kite, plate, paper,
             {{side * 1.5f, 2.6f, -0.3f}, rotationFromAngles(20, side * 25, side * 60), {2.6f, 1, 1.5f}});
        part(kite, plate, paper,
             {{side * 1.1f, 1.6f, -0.4f}, rotationFromAngles(-10, side * 35, side * 35), {1.7f, 1, 1.0f}});
        part(kite, spike, ink, {{side * 0.3f, 1.3f, 0}, rotationFromAngles(180, 0, side * 6), {0.4f, 1.9f, 0.4f}});
    }
    part(kite, spike, paper, {{0, 1.2f, 0}, NO_ROTATION, {1.1f, 2.3f, 0.8f}});
    part(kite, block, glow, {{0, 2.7f, 0.24f}, NO_ROTATION, {0.2f, 0.08f, 0.1f}});

    // The blade has just dashed in.
    SceneObject& tip = SceneObject::make("Tip");
    RibbonTrail& trail = tip.add<RibbonTrail>();
    trail.setMaterial(makeAsset<Material>(Shader::find("Effect")));
    trail.startWidth = 0.55f;
    trail.startColor = {0.75f, 1, 0.97f, 0.95f};
    trail.endColor = {0.2f, 0.75f, 0.8f, 0};
    trail.time = 0.6f;
    Drawing::setSwitchedOn(false); // nothing is drawn yet
    // 37 steps of 1/60 second are about 0.62 seconds, just over the trail's time of 0.6, so it has
    // its full length when the picture is drawn.
    for (int i = 0; i <= 36; ++i) {
        float angle = -2.6f + i * 0.085f;
        tip.setLocalPosition(
            {0.4f + std::cos(angle) * 3.4f, 1.6f + std::sin(angle * 1.4f) * 0.9f, 0.3f + std::sin(angle) * 3.0f});
        engine.step(1.0 / 60);
    }

    Drawing::setSwitchedOn(true);

    Caption caption;
    auto panel = [&](const Rectangle& area, Color32 color) {
        // One corner is folded away.
        float right = area.x + area.width, top = area.y + area.height;
        // The top right corner is replaced by two points 18 from it: for the panel below, which
        // ends at 552 and 148, these are (534, 148) and (552, 130).
        const Shapes::Corner corners[] = {{{area.x, area.y, 0}, {}, color},
                                          {{area.x, top, 0}, {}, color},
                                          {{right - 18, top, 0}, {}, color},
                                          {{right, top - 18, 0}, {}, color},
                                          {{right, area.y, 0}, {}, color}};
        // Three triangles fan out from the first corner, which is enough because the outline has
        // no dents.
        const uint32_t indices[] = {0, 1, 2, 0, 2, 3, 0, 3, 4};
        caption.shapes.triangles({}, corners, indices);
    };
    panel({32, 32, 520, 116}, {0x17, 0x21, 0x33, 0xE6});
    // Added after the panel, so that it lies on top of it.
    caption.shapes.quad({}, {32, 32, 4, 116}, {0xFF, 0xB4, 0x54});
    const Color text = toFloats({0xEA, 0xF0, 0xF7}), quiet = toFloats({0x9D, 0xB0, 0xC8});
    Text("峡谷航线 Canyon run", {.size = 30, .color = text})
        .draw(caption.shapes, {56, 92, 470, 44}, TextAlignment::Left);
    // The 480 is the width at which lines break, the same as that of the area they are drawn into.
    Text("灯一盏盏地灭了，可信还是得送。<color=#FFB454>第九刃</color>说它认得路。\nThe lights go out. The letters "
         "still have to arrive.",
         {.size = 16, .color = quiet}, 480)
        .draw(caption.shapes, {56, 44, 480, 46}, TextAlignment::TopLeft);
    Text("-1280", {.size = 40,
                   .color = toFloats({0xFF, 0xB4, 0x54}),
                   .outline = 2.5f,
                   .outlineColor = toFloats({0x0E, 0x14, 0x20})})
        .draw(caption.shapes, {250, 500, 200, 50}, TextAlignment::Center);
    frame();

    Image picture = Drawing::takePicture()->image();
    // The places read below hold for this size alone.
    ASSERT_EQ(picture.width, 1280);
    // Kept before the colours are checked, so that there is a picture to look at when one of them
    // is wrong.
    keepPicture("scene");
    auto pixel = [&](int x, int y) { return std::vector<int>(picture.at(x, y), picture.at(x, y) + 3); };
    // Shapes count y from the bottom and pictures count rows from the top: row 600 is about y =
    // 120, inside the strip from 32 to 148.
    EXPECT_EQ(pixel(34, 600), (std::vector<int>{0xFF, 0xB4, 0x54})); // the accent of the panel
    EXPECT_GT(pixel(640, 40)[0], pixel(640, 40)[2] + 40);            // a warm sky
    EXPECT_LT(pixel(665, 505)[0], pixel(640, 640)[0] - 40);          // the ground in a shadow
}

TEST_F(ScenePicture, AWallGivesWayToWhoeverStandsBehindIt)
{
    const auto middleAfterFrame = [&] {
        frame();
        return middleOfScreen();
    };
    Camera& camera = addCamera({0, 6, -10});
    // At 26 degrees the middle of the view falls by about 0.49 per unit: it meets the green block
    // at height 1.1 and, before that, the wall at about 3, below its top at 4.
    camera.object().setLocalRotation(rotationFromAngles(26, 0, 0));
    addBlock({0, 1, 0}, GREEN).object().setLayer(3);
    SceneObject& wall = addBlock({0, 1, -3}, RED).object();
    wall.setLocalScale({3, 2, 1});
    SceneObject& ground = addBlock({0, -1, 0}, BLUE).object();
    ground.setLocalScale({30, 1, 30});
    EXPECT_EQ(middleAfterFrame(), "red");

    camera.sight.radius = 3;
    // Wall and ground are both on layer 0 and may be opened; the green block is on layer 3 and
    // stays whole.
    camera.sight.through = LayerMask::of(0);
    EXPECT_EQ(middleAfterFrame(), "green");
    EXPECT_TRUE(camera.sight.hidden.all()) << "the wall would still hide it";
    wall.setOn(false);
    EXPECT_EQ(middleAfterFrame(), "green");
    // The ground is on a layer that may be opened too, but it doesn't stand in between, so it must
    // not count.
    EXPECT_TRUE(camera.sight.hidden.none()) << "the ground hides nobody";
}
