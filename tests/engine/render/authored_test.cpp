/*
 * Turns text files and picture bytes into live objects through a Content and checks what they
 * become, as drawn pixels in the first test and as asset objects in the second. Both put the files
 * in first and ask for objects afterwards. The first then moves a bone between frames, so the
 * middle of the screen tells whether mesh, material, camera and bone found each other.
 */
#include "render_test.h"

#include "engine/render/sprite.h"
#include "engine/scene/content.h"

using AuthoredPicture = RenderTest;

TEST_F(AuthoredPicture, AModelWithItsMaterialAndMeshIsWrittenAsText)
{
    Content content;
    Image image(2, 2);
    image.pixels.assign(16, 255);
    content.put("models/white.png", writePng(image));
    // Black paint with a green glow reads as green although the stage has no light.
    content.put("models/Shell.yaml", "asset: Material\nshader: Solid\ntexture: models/white\nvalues: {_Color: "
                                     "'#000000', _EmissionColor: '#00ff00', _Depth: 0.5}\n");
    // One bind pose means one bone, so the plain 0 and the list with two halves both have to end
    // up as that bone.
    content.put(
        "models/Plate.yaml",
        "asset: Mesh\npositions: [[-2, -2, 0], [-2, 2, 0], [2, 2, 0], [2, -2, 0]]\ntriangles: [0, 1, 2, 0, 2, 3]\n"
        "bones: [0, 0, 0, [0, 0.5, 0, 0.5]]\nbindPoses: [[1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1]]\n"
        "closed: true\n");
    content.put("Stage.yaml", R"(
name: Stage
with:
  SceneFog: {color: '#203040', start: 40, end: 90}
children:
  - name: Eye
    tag: MainCamera
    place: {at: [0, 0, -10]}
    with: {Camera: {fieldOfView: 40, layers: all, background: '#000000', clearing: Color}}
  - name: Plate
    with: {SkinnedRenderer: {mesh: models/Plate, materials: [models/Shell], bones: [Bone]}}
    children: [{name: Bone}]
)");
    SceneObject& stage = content.make("Stage");
    for (const Problem& problem : content.problems()) ADD_FAILURE() << problem.text;
    frame();
    EXPECT_EQ(middleOfScreen(), "green");
    EXPECT_FLOAT_EQ(fog().end, 90);
    EXPECT_FLOAT_EQ(stage.getFirstBelow<SkinnedRenderer>()->material()->values.number("_Depth"), 0.5f);
    SceneObject& bone = *stage.findBelow("Bone");
    bone.setLocalRotation(rotationFromAngles(0, 180, 0)); // the inner side of a closed mesh isn't drawn
    frame();
    EXPECT_EQ(middleOfScreen(), "black");
    // The square now spans x from 7 to 11, while at a distance of 10 a field of view of 40 reaches
    // about 3.6 to each side.
    bone.setLocal({{9, 0, 0}, NO_ROTATION, {1, 1, 1}});
    frame();
    EXPECT_EQ(middleOfScreen(), "black");
}

TEST_F(AuthoredPicture, APictureIsATextureAndASpriteWithWhatTheFileBesideItSays)
{
    Content content;
    content.put("ui/frame.png", writePng(Image(12, 8)));
    content.put("ui/frame.png.yaml", "{borders: [4, 3, 4, 3], density: 2}");
    content.put("ui/broken.png", "<html>");
    auto* texture = dynamic_cast<Texture*>(content.asset("ui/frame", kindOf<Ref<Texture>>()));
    auto* sprite = dynamic_cast<Sprite*>(content.asset("ui/frame", kindOf<Ref<Sprite>>()));
    ASSERT_TRUE(texture && sprite);
    EXPECT_EQ(sprite->texture(), texture);
    EXPECT_EQ(sprite->place(), (Rectangle{0, 0, 12, 8}));
    EXPECT_EQ(sprite->borders(), Vector4(4, 3, 4, 3));
    EXPECT_TRUE(content.problems().empty());
    // A failure gives null and adds one problem; the two requests before it left none.
    EXPECT_FALSE(content.asset("ui/broken", kindOf<Ref<Texture>>()));
    EXPECT_EQ(content.problems().size(), 1u);
}
