/*
 * Puts renderers of several kinds into small scenes and judges them by the colour of chosen
 * pixels, by the visibility calls they cause and by the number of drawing steps. A change made
 * after one frame() shows after the next, so the tests take turns between changing, stepping and
 * reading. Two types help: a component that writes visibility changes into a string, and a
 * renderer that draws one upright strip through Shapes.
 */
#include "render_test.h"

#include "engine/render/blob_shadow.h"
#include "engine/render/draw_list.h"
#include "engine/render/ground_crack.h"
#include "engine/render/ground_mark.h"
#include "engine/render/notices.h"
#include "engine/render/ribbon_trail.h"
#include "engine/render/shapes.h"

using RendererTest = RenderTest;

class Lookout : public Component, public IVisibilityHandler {
public:
    std::string heard;
    void becameVisible() override { heard += "+"; }
    void becameInvisible() override { heard += "-"; }

    DESCRIBED(Lookout, Component)
};
DESCRIBE(Lookout) {}

TEST_F(RendererTest, NeighboursHearOnceWhenARendererComesIntoViewAndLeavesAlsoWithoutDrawing)
{
    // The second round has drawing switched off and expects the same calls, so visibility can't
    // depend on anything being drawn.
    for (bool drawn : {true, false}) {
        Drawing::setSwitchedOn(drawn);
        Camera& camera = addCamera();
        // This camera sees the block too, yet one "+" is expected for both together.
        addCamera();
        MeshRenderer& block = addBlock({0, 0, 0}, RED);
        Lookout& lookout = block.object().add<Lookout>();
        // A component that is switched off still hears of it.
        lookout.setEnabled(false);
        EXPECT_FALSE(block.isVisible());
        frame();
        // Nothing has changed since the last frame, so this one must add nothing to the string.
        frame();
        EXPECT_TRUE(block.isVisible());
        EXPECT_EQ(lookout.heard, "+");
        // Behind the cameras, which stand at z = -10 and look along z.
        block.object().setLocalPosition({0, 0, -50});
        frame();
        EXPECT_FALSE(block.isVisible());
        EXPECT_EQ(lookout.heard, "+-");
        block.object().setLocalPosition({0, 0, 0});
        block.mesh = nullptr; // still a point in view
        frame();
        EXPECT_EQ(lookout.heard, "+-+");
        // Switching the object off while it is in view counts as leaving, and its components are
        // still told.
        block.object().setOn(false);
        frame();
        EXPECT_FALSE(block.isVisible());
        EXPECT_EQ(lookout.heard, "+-+-");
        camera.object().destroy();
    }
}

TEST_F(RendererTest, ARendererIsChangedWithoutTouchingWhoSharesItsMaterial)
{
    addCamera();
    MeshRenderer& block = addBlock({0, 0, 0}, RED);
    MeshRenderer& other = addBlock({0, 0, 3}, BLUE);
    Ref<Material> shared = block.material();
    other.setMaterial(shared);

    // This is a copy of the values, so changes to it take hold with setOverrides and not before.
    ShaderValues flash = block.overrides();
    flash.set("_Emission", GREEN);
    // A name the shader doesn't know is passed over, and the rest still takes effect.
    flash.set("_NoSuchName", 5);
    block.setOverrides(flash);
    frame();
    EXPECT_EQ(middleOfScreen(), "green");
    EXPECT_EQ(block.material(), shared);
    block.object().setOn(false);
    frame();
    // The other block stands behind the first and was made blue. Red shows that it draws with the
    // shared material and that the green stayed with the first block.
    EXPECT_EQ(middleOfScreen(), "red");

    // The first call gives the renderer a material of its own in place of the shared one; later
    // calls return that same one. Without this, taking the shader away would hit everyone who
    // shares the material.
    Ref<Material> own = other.ownMaterial();
    EXPECT_NE(own, shared);
    EXPECT_EQ(other.ownMaterial(), own);
    EXPECT_EQ(other.material(), own);
    own->setShader(nullptr); // draws nothing
    frame();
    EXPECT_EQ(middleOfScreen(), "black");
    EXPECT_TRUE(shared->shader());
}

TEST_F(RendererTest, UnloadedAssetsLeaveAGapAndNoError)
{
    addCamera().background = BLUE;
    using Unload = std::function<void(MeshRenderer&)>;
    const Unload UNLOADS[] = {
        [](MeshRenderer& block) { block.mesh->destroy(); },
        [](MeshRenderer& block) { block.material()->destroy(); },
        [](MeshRenderer& block) { block.material()->mainTexture()->destroy(); },
    };
    for (const Unload& unload : UNLOADS) {
        MeshRenderer& block = addBlock({0, 0, 0}, RED);
        // A texture of its own, made from the white one's pixels, because one of the cases
        // destroys it and Texture::white() must live on for others.
        block.material()->setMainTexture(makeAsset<Texture>(Texture::white()->image()));
        frame();
        EXPECT_EQ(middleOfScreen(), "red");
        unload(block);
        frame();
        // The whole block is left out, even when just its texture is gone; it isn't drawn plain
        // instead.
        EXPECT_EQ(middleOfScreen(), "blue");
        block.object().destroy();
    }
}

TEST_F(RendererTest, SkinnedMeshesFollowTheirBonesAndBakeTheirPose)
{
    addCamera();
    MeshRenderer& plain = addBlock({0, 0, 0}, RED);
    SceneObject& bone = SceneObject::make("Bone");
    SkinnedRenderer& figure = SceneObject::make("Figure").add<SkinnedRenderer>();
    figure.object().setLocal({{0, 0, 0}, NO_ROTATION, {2, 2, 2}});
    figure.mesh = plain.mesh;
    figure.materials = plain.materials;
    // One entry of weights for each position and a bind pose that changes nothing, so the mesh's
    // coordinates are taken as the bone's own.
    figure.mesh->setBones(std::vector<Mesh::BoneWeights>(figure.mesh->positions().size()), {Matrix4(1)});
    figure.bones = {&bone};
    // The figure holds the mesh and the material too, so they outlive the block they came from.
    plain.object().destroy();
    bone.setPosition({50, 0, 0});
    frame();
    // The figure itself stands in view at the origin. What counts is where the bone takes its
    // mesh.
    EXPECT_FALSE(figure.isVisible());
    EXPECT_EQ(middleOfScreen(), "black");
    // The column is 2 high from its foot, so one step down centres it on the middle of the
    // picture.
    bone.setPosition({0, -1, 0});
    frame();
    EXPECT_TRUE(figure.isVisible());
    EXPECT_EQ(middleOfScreen(), "red");

    Ref<Mesh> baked = makeAsset<Mesh>();
    figure.bakeInto(*baked);
    // Position 1 is the centre of the top, at height 2; the bone is 1 lower, which gives 1.
    EXPECT_EQ(baked->positions()[1], Vector3(0, 1, 0)); // the bone's pose, without the figure's scale
    bone.destroy();
    frame();
    figure.bakeInto(*baked); // without the bone, the figure's own object is used
    // Height 2 times the figure's scale of 2.
    EXPECT_EQ(baked->positions()[1], Vector3(0, 4, 0));
}

TEST_F(RendererTest, AnOutlineShowsRoundAFigureAndGoesAlongWithItsBones)
{
    addCamera();
    SceneObject& bone = SceneObject::make("Bone");
    const Ref<Mesh> mesh = column(4, 1.5f, 1.5f, 2);
    mesh->setTriangles({mesh->triangles().rbegin(), mesh->triangles().rend()}); // clockwise, seen from outside
    mesh->setBones(std::vector<Mesh::BoneWeights>(mesh->positions().size()), {Matrix4(1)});
    // Both renderers share the mesh and the bone and differ in shader and colour, so the outline
    // can move along only by following the same bone.
    const auto add = [&](const char* shader, std::string_view value, const Color& color) -> SkinnedRenderer& {
        auto& renderer = SceneObject::make(shader).add<SkinnedRenderer>();
        renderer.mesh = mesh;
        renderer.bones = {&bone};
        renderer.setMaterial(makeAsset<Material>(Shader::find(shader), BLACK));
        renderer.material()->values.set(value, color);
        return renderer;
    };
    add("Solid", "_EmissionColor", RED);
    add("Outline", "_OutlineColor", BLUE).material()->values.set("_Outline", 0.05f);

    // Counts the pixels of row 28 between two columns in which one part of the colour is nearly
    // full; part 2 is blue.
    const auto count = [](const Image& image, int from, int to, int part) {
        int seen = 0;
        for (int x = from; x < to; ++x) seen += image.at(x, 28)[part] > 250;
        return seen;
    };
    bone.setLocalPosition({0, -1, 0});
    frame();
    const Image standing = Drawing::takePicture()->image();
    EXPECT_EQ(middle(standing), "red"); // it never covers the figure
    EXPECT_GT(count(standing, 0, 32, 2), 0);
    EXPECT_GT(count(standing, 32, 64, 2), 0);
    bone.setLocalPosition({4, -1, 0});
    frame();
    const Image aside = Drawing::takePicture()->image();
    // With the figure moved to the right, blue left over in this half would be an outline that
    // stayed behind.
    EXPECT_EQ(count(aside, 0, 32, 2), 0);
    EXPECT_GT(count(aside, 32, 64, 2), 0);
}

TEST_F(RendererTest, ATrailFollowsAndIsGoneAtOnceWhenItsTimeIsZero)
{
    addCamera();
    RibbonTrail& trail = SceneObject::make("Bullet").add<RibbonTrail>();
    trail.startWidth = trail.endWidth = 2;
    trail.startColor = trail.endColor = RED;
    // Six frames, one unit apart: from -3 the flight ends at 2 and crosses the middle.
    auto fly = [&](float from) {
        for (int i = 0; i <= 5; ++i) {
            trail.object().setLocalPosition({from + i, 0, 0});
            frame();
        }
    };
    fly(-3);
    EXPECT_EQ(middleOfScreen(), "red");
    trail.time = 0;
    trail.object().setLocalPosition({30, 0, 0});
    frame();
    // If the points of the flight had been kept through the frame with no time, their red strip
    // over the middle would be back now.
    trail.time = 1;
    trail.object().setLocalPosition({3, 0, 0});
    frame();
    EXPECT_EQ(middleOfScreen(), "black");
    fly(-3);
    // Longer than the trail's time of 1, so the second flight fades although the bullet stands
    // still.
    engine.run(1.1);
    EXPECT_EQ(middleOfScreen(), "black");
}

// One square of one colour, as a cloud of its own.
class Spot : public Renderer {
public:
    float left = 0;
    Ref<Texture> texture;

    Box bounds() override { return {{left, 0, 0}, {1, 1, 1}}; }
    void draw(DrawList& list) override
    {
        // The shapes live as long as the spot, so without this the strips of earlier frames would
        // pile up.
        m_Shapes.clear();
        m_Shapes.setMaterial(material());
        m_Shapes.quad(texture, {{{{left, -9, 0}}, {{left, 9, 0}}, {{left + 1, 9, 0}}, {{left + 1, -9, 0}}}});
        list.add(m_Shapes, Matrix4(1), {left, 0, 0});
    }

private:
    Shapes m_Shapes;
    DESCRIBED(Spot, Renderer)
};
DESCRIBE(Spot) {}

TEST_F(RendererTest, CloudsThatFollowEachOtherAreDrawnAsOneAndKeepTheirPictures)
{
    constexpr int SPOTS = 20;
    Camera& camera = addCamera();
    camera.orthographic = true;
    // The picture is square and 20 units wide, so 20 strips of width 1 fill it from -10 to 10.
    camera.halfHeight = SPOTS / 2;
    for (int i = 0; i < SPOTS; ++i) {
        Image shade(1, 1);
        shade.pixels = {uint8_t(i * 10 + 50), 0, 0, 255};
        Spot& spot = SceneObject::make("Spot").add<Spot>();
        spot.left = float(i - SPOTS / 2);
        if (i != 7) spot.texture = makeAsset<Texture>(std::move(shade)); // one has none and stays white
        // Each spot has its own material, so drawing them together can't rest on a shared one.
        spot.setMaterial(makeAsset<Material>(Shader::find("Effect")));
    }
    frame();
    const Image picture = Drawing::takePicture()->image();
    // A strip is 3.2 pixels wide and is read just inside its left edge: strip 7 runs from 22.4 to
    // 25.6 and is read at column 23.
    for (int i = 0; i < SPOTS; ++i)
        EXPECT_NEAR(picture.at(i * 64 / SPOTS + 1, 32)[0], i == 7 ? 255 : i * 10 + 50, 1) << i;
    // Twenty strips by eights are 8, 8 and 4.
    EXPECT_EQ(Drawing::steps(), 3); // with eight pictures each
}

TEST_F(RendererTest, AnyNumberOfShadowsAndMarksFallOntoAllGroundInTwoSteps)
{
    addCamera();
    const Color white{1, 1, 1, 1};
    // A corner radius of 1.5 at 45 degrees makes a block 1.06 wide to each side, so the two meet
    // at x = 0.
    addBlock({-1.06f, 0, 0}, white);
    addBlock({1.06f, 0, 0}, white);
    frame();
    const int steps = Drawing::steps();
    for (int i = 0; i < 10; ++i) {
        auto& shadow = SceneObject::make("Shadow").add<BlobShadow>();
        shadow.object().setLocalPosition({0, 0, -5}); // over both
        shadow.halfSize = 0.8f;
        auto& mark = SceneObject::make("Mark").add<GroundMark>();
        mark.object().setLocalPosition({1.5f, 0, -5});
        mark.halfSize = {0.5f, 0.8f};
        mark.color = RED;
    }
    auto& crack = SceneObject::make("Crack").add<GroundCrack>();
    crack.object().setLocalPosition({-1.5f, 0, -5});
    crack.color = GREEN;
    frame();
    // Ten shadows, ten marks and a crack on two blocks add two steps, however many there are of
    // each.
    EXPECT_EQ(Drawing::steps(), steps + 2);
    const Image picture = Drawing::takePicture()->image();
    // Tells the colours apart by red and green: white is both, a mark red alone, a crack green
    // alone and a shadow neither.
    const auto shade = [&](int x) { return std::pair(picture.at(x, 32)[0] > 250, picture.at(x, 32)[1] > 250); };
    EXPECT_EQ(shade(20), std::pair(true, true));
    EXPECT_EQ(shade(30), std::pair(false, false)); // on one side of the gap between them
    EXPECT_EQ(shade(34), std::pair(false, false));
    // Columns 41 and 22 lie equally far from the middle, as the marks at 1.5 and the crack at -1.5
    // do.
    EXPECT_EQ(shade(41), std::pair(true, false));
    EXPECT_EQ(shade(22), std::pair(false, true)); // where the cracks meet
}

TEST_F(RendererTest, SmallPlainMeshesThatCanBeSeenThroughAreDrawnAtOnceInTheirColours)
{
    addCamera();
    const Ref<Material> effect = makeAsset<Material>(Shader::find("Effect"));
    for (const float x : {-2.0f, 0.0f, 2.0f}) {
        MeshRenderer& block = addBlock({x, 0, 0}, BLACK);
        block.setMaterial(effect);
        ShaderValues own;
        own.set("_Color", x == 0 ? RED : GREEN);
        // The material is shared and the colour is the block's own, so drawing the three in one
        // step must still keep their colours apart.
        block.setOverrides(own);
    }
    frame();
    EXPECT_EQ(middleOfScreen(), "red");
    EXPECT_EQ(Drawing::steps(), 1);
}
