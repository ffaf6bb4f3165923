/*
 * Runs small overlay and helper components in scenes made from layouts written in the tests, and
 * compares what they draw or say with fixed results. Collider outlines are read as lines from a
 * shared collector, frame rates from labels, and the clip viewer is worked by touches at fixed
 * pixels. The remaining tests watch a walking figure, a screenshot key and the texts of a scene.
 * Objects are made first and a frame or a measured step runs before the results are read.
 */
#include "game_test.h"

#include "engine/animation/clip_player.h"
#include "engine/device/files.h"
#include "engine/input/input.h"
#include "engine/math/rotation.h"
#include "engine/render/wires.h"
#include "engine/text/format.h"
#include "engine/ui/immediate.h"
#include "engine/ui/label.h"
#include "game/core/text/language_string.h"

#include <filesystem>
#include <regex>

struct OverlayTest : GameTest {
    SceneObject& make(const std::string& name, const std::string& layout)
    {
        content.put(name + ".yaml", layout);
        return content.make(name);
    }
    // The collector is made on the first call and kept for the later ones. The frame comes before
    // the reading, so that the lines show the scene as the test has just left it.
    const std::vector<Wires::Line>& lines()
    {
        if (!wires) wires = &SceneObject::make("Wires").add<Wires>();
        frame();
        return wires->lines();
    }
    Ref<Wires> wires;
};

// ---- colliders

struct ColliderWireTest : OverlayTest {
    // The lines of one colour: how many, and the box around them.
    std::string outline(const Color& color)
    {
        size_t count = 0;
        Box around;
        for (const Wires::Line& line : lines()) {
            if (line.color != color) continue;
            // The first line sets the box to a single point, otherwise the place of the default
            // box would count as part of the outline.
            if (!count++) around = {line.from, {0, 0, 0}};
            around = around.with({line.from, {0, 0, 0}}).with({line.to, {0, 0, 0}});
        }
        const Vector3 low = around.lowest(), high = around.highest();
        return count ? format("{0}: {1:F1} {2:F1} {3:F1} to {4:F1} {5:F1} {6:F1}", count, low.x, low.y, low.z, high.x,
                              high.y, high.z)
                     : "none";
    }
    static constexpr Color GREEN{0, 1, 0, 1}, GREY{0.5f, 0.5f, 0.5f, 1};
};

TEST_F(ColliderWireTest, EachKindOfColliderIsOutlinedWhereItStands)
{
    // The part stands at x = 10 and is stretched to twice its length along x, so the box with half
    // size 1 reaches from 8 to 12, and the sphere of radius 2 from 6 to 14 but only from -2 to 2
    // upwards. The sphere is disabled and is outlined all the same. In the capsule without height
    // the half height less the radius is -1, so the caps change sides and still reach 2 along z.
    const struct {
        const char* collider;
        const char* green;
        const char* grey;
    } CASES[] = {
        {"BoxCollider: {m_Center: [0, 1, 0], m_Size: [2, 2, 4]}", "12: 8.0 0.0 -2.0 to 12.0 2.0 2.0",
         "8: 0.0 1.0 -6.0 to 20.0 1.0 6.0"},
        {"SphereCollider: {enabled: false, m_Radius: 2}", "96: 6.0 -2.0 -2.0 to 14.0 2.0 2.0", "none"},
        {"CapsuleCollider: {m_Radius: 1, m_Height: 4}", "196: 8.0 -2.0 -1.0 to 12.0 2.0 1.0", "none"},
        {"CapsuleCollider: {m_Radius: 1, m_Height: 4, m_Axis: 0}", "196: 6.0 -1.0 -1.0 to 14.0 1.0 1.0", "none"},
        {"CapsuleCollider: {m_Radius: 1, m_Height: 0, m_Axis: 2}", "196: 8.0 -1.0 -2.0 to 12.0 1.0 2.0",
         "none"}, // turned over
        {"MeshCollider: {m_Mesh: stages/Block}", "18: 9.0 0.0 -0.5 to 11.0 1.0 0.5", "none"},
    };
    for (const auto& [collider, green, grey] : CASES) {
        // The layout passes through format, so its own braces are doubled and {0} takes the
        // collider.
        SceneObject& thing =
            make(collider, format("with: {{DrawColliderWire: }}\nchildren: [{{name: Part, place: {{at: "
                                  "[10, 0, 0], scale: [2, 1, 1]}}, with: {{{0}}}}}]",
                                  collider));
        EXPECT_EQ(outline(GREEN), green) << collider;
        EXPECT_EQ(outline(GREY), grey) << collider;
        // The frame after destroying clears the way for the next case, whose lines would otherwise
        // be counted together with these.
        thing.destroy();
        frame();
    }
}

TEST_F(ColliderWireTest, HiddenPartsAndAnOutlineThatIsOffDrawNothing)
{
    SceneObject& thing = make("Thing", R"(
with: {DrawColliderWire: {extendLineLength: 0}}
children:
  - {name: Hidden, active: false, with: {BoxCollider: }}
  - {name: Empty, with: {MeshCollider: {m_Mesh: none}}}
  - {name: Part, with: {BoxCollider: }}
)");
    // The 12 edges of the one visible box; with a length of 0 the grey lines that prolong them are
    // gone.
    EXPECT_EQ(lines().size(), 12u);
    EXPECT_EQ(wires->color, Color());
    EXPECT_EQ(wires->matrix, Matrix4(1));
    // The first component is the one that draws the outlines, while the colliders stay as they
    // are.
    thing.component(0).setEnabled(false);
    EXPECT_TRUE(lines().empty());
}

// ---- frame rates

TEST_F(OverlayTest, TheFrameRateIsColouredBySpeedAndStopsWithTheGame)
{
    // 29 and 30 lie on both sides of the step from yellow to green.
    const struct {
        int rate;
        const char* text;
        Color color;
    } CASES[] = {{9, "9.00 FPS", {1, 0, 0, 1}},
                 {29, "29.00 FPS", {1, 235 / 255.0f, 4 / 255.0f, 1}},
                 {30, "30.00 FPS", {0, 1, 0, 1}}};
    for (const auto& [rate, text, color] : CASES) {
        UILabel& label = *make("Rate", "with: {Label: , UIFPSText: }").get<UILabel>();
        engine.step(1.0 / rate); // says something at once
        EXPECT_EQ(label.text(), text);
        EXPECT_EQ(label.color(), color);
        // With the game's clock standing still the text has to stay for two seconds. At double
        // speed, steps of a fiftieth still read as 50 and not 25, so the rate doesn't follow the
        // scale.
        clocks().setScale(0);
        engine.run(2);
        EXPECT_EQ(label.text(), text);
        clocks().setScale(2);
        engine.run(2, 1.0 / 50);
        EXPECT_EQ(label.text(), "50.00 FPS");
        // The next case starts with the same clocks, so the scale goes back to normal.
        clocks().setScale(1);
        frame();
        label.object().destroy();
    }
}

TEST_F(OverlayTest, PicturesAreCountedOverASecondAndFiveOfThemAtLeast)
{
    SceneObject& scene = make("Pictures", R"(
with: {Camera: , FPSTextMesh: {targetTextMesh: Sign}}
children: [{name: Sign, with: {Label: }}]
)");
    const UILabel& sign = *scene.findChild("Sign")->get<UILabel>();
    // Four pictures take two seconds, which is long enough but one picture too few. The fifth
    // makes 5 in 2.5 seconds, which is 2.0.
    for (int i = 0; i < 4; ++i) engine.step(0.5);
    EXPECT_EQ(sign.text(), "");
    engine.step(0.5);
    EXPECT_EQ(sign.text(), "2.0 fps");
}

// ---- clips

struct ClipViewerTest : OverlayTest {
    static constexpr char LAYOUT[] = R"(
with: {{ClipPlayer: {{autoplay: false, clips: [Turn]}}, AnimationViewer: {{animName: {0}}}}}
place: {{at: [0, 0, 7]}}
)";
    ClipViewerTest()
    {
        input().setHasTouch(true);
        content.make("parts/EventSystem");
        // The clip moves x from 0 to 1 in half a second, so x is also the share of the clip that
        // has been played.
        content.put("Turn.yaml", "asset: AnimationClip\nlength: 0.5\ntracks: [{field: position, keys: [[0, 0, 0, 0], "
                                 "[0.5, 1, 0, 0]]}]");
    }
    void finger(PointerStep::Kind kind, float x, float y)
    {
        // The tests give y from the upper edge of the screen, while touches are measured from the
        // lower one.
        input().touch(0, kind, {x, float(device.screen.height) - y});
        frame();
    }
    void tap(float x, float y)
    {
        finger(PointerStep::Kind::DOWN, x, y);
        finger(PointerStep::Kind::UP, x, y);
    }
};

TEST_F(ClipViewerTest, AClipIsPlayedPausedAndWoundByHand)
{
    SceneObject& thing = make("Thing", format(LAYOUT, "Turn"));
    ClipPlayer& player = *thing.get<ClipPlayer>();
    frame();
    tap(40, 125); // play
    engine.run(0.1);
    EXPECT_TRUE(player.isPlaying("Turn"));
    EXPECT_GT(thing.position().x, 0.1f);
    tap(120, 125); // pause
    const float paused = thing.position().x;
    engine.run(0.3);
    // The comparison is exact, because a paused clip may not move the object at all.
    EXPECT_EQ(thing.position().x, paused);
    // A clip of half a second has a slider of 137 pixels.
    finger(PointerStep::Kind::DOWN, 10 + 137 * 0.8f, 188);
    // The slider begins at pixel 10, so 0.8 of its 137 pixels means 0.8 of the clip, and x follows
    // in the same frame although the clip is paused.
    EXPECT_NEAR(thing.position().x, 0.8f, 0.01f);
    finger(PointerStep::Kind::MOVE, 10 + 137 * 0.4f, 188);
    EXPECT_NEAR(thing.position().x, 0.4f, 0.01f);
    finger(PointerStep::Kind::UP, 10 + 137 * 0.4f, 188);

    tap(40, 125);
    engine.run(1);
    // A second is twice the length of the clip, so without the loop it has ended.
    EXPECT_FALSE(player.isPlaying());
    // This also starts the clip that had ended, without another tap on play, and 1.2 seconds take
    // it past two full rounds.
    tap(200, 125); // loop
    engine.run(1.2);
    EXPECT_TRUE(player.isPlaying("Turn"));
}

TEST_F(ClipViewerTest, WithoutAClipTheControlsDoNothing)
{
    SceneObject& thing = make("Thing", format(LAYOUT, "''"));
    frame();
    frame();
    // The places of play, pause and loop from the test above.
    for (const float x : {40, 120, 200}) tap(x, 125);
    engine.run(0.3);
    EXPECT_FALSE(thing.get<ClipPlayer>()->isPlaying());
}

TEST_F(OverlayTest, AWalkerIsHitInItsUpperBodyAndWalksOn)
{
    SceneObject& figure = content.make("workbench/Figure");
    figure.add(*Type::find("TestAdditiveAnimation"));
    std::map<std::string, float> turns;
    for (int i = 0; i < 90; ++i) {
        frame();
        for (const char* bone : {"Spine", "Spine/Chest", "LeftUpLeg", "LeftUpLeg/LeftLeg", "RightUpLeg"}) {
            const SceneObject& moved = *figure.findChild(format("Reference/Hips/{0}", bone));
            // The largest turn is kept, since a swinging limb may be back near its rest in the
            // last frame. A bone's entry starts at 0.
            turns[bone] = std::max(turns[bone], angleBetween(moved.localRotation(), NO_ROTATION));
        }
    }
    // In degrees: no two rotations are 5 radians apart.
    for (const auto& [bone, turn] : turns) EXPECT_GT(turn, 5) << bone;
    EXPECT_TRUE(figure.get<ClipPlayer>()->isPlaying("Walk"));
    // The hit plays at the same time as the walk and doesn't replace it.
    EXPECT_TRUE(figure.get<ClipPlayer>()->isPlaying("L.HitA"));
}

// ---- helpers of scenes

TEST_F(OverlayTest, TheScreenshotKeyWorksInItsOnlyFrame)
{
    // The name is read from the first entry of the folder, so a picture left from an earlier run
    // would be checked instead.
    std::filesystem::remove_all("png");
    Ref<SceneObject> key = &make("Key", "with: {captureScreenshot: }");
    // Both keys go down before the first frame, because the object is gone soon after; the
    // reference then turns empty.
    input().pressKey("Left Shift", true);
    input().pressKey("P", true);
    frame();
    frame();
    EXPECT_FALSE(key);
    ASSERT_TRUE(std::filesystem::exists("png"));
    const std::string name = std::filesystem::directory_iterator("png")->path().filename();
    // The hour runs from 01 to 12, followed by four digits for minutes and seconds.
    EXPECT_TRUE(std::regex_match(name, std::regex(R"(\d{4}-\d\d-\d\d (0[1-9]|1[0-2])\d{4}\.png)"))) << name;
    std::filesystem::remove_all("png");
}

TEST_F(OverlayTest, ASceneFindsTheTextsOrBringsThem)
{
    const auto stores = [] {
        int count = 0;
        for (const SceneObject* object : World::current().roots()) count += bool(object->get<LanguageString>());
        return count;
    };
    const std::string camp = "with: {CampMain: {textRes: Texts}}";
    content.put("Texts.yaml", "with: {LanguageString: }");
    SceneObject& present = make("textResI", "with: {LanguageString: }");
    // The texts are already there under the name that is looked for, so none are added.
    make("Camp", camp);
    EXPECT_EQ(stores(), 1);
    present.destroy();
    frame();
    EXPECT_EQ(stores(), 0);
    make("Camp", camp);
    // The first camp brings the texts and the second finds them, so there is still one. They go by
    // the name textResI, though their layout is called Texts.
    make("Camp", camp);
    EXPECT_EQ(stores(), 1);
    EXPECT_TRUE(World::current().find("textResI"));
}
