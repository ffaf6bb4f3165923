/*
 * Checks how cameras are fitted to the screen, packed pieces to their picture, and letters to a
 * label. Each test sets a screen or a bit of yaml, runs the component and compares numbers. The
 * cameras' beforeCulling is called by hand, so those checks run no frame.
 */
#include "game_test.h"

#include "engine/render/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"
#include "game/ui/widgets/fit_to_screen.h"
#include "game/ui/widgets/multi_rect_sprite.h"

using ScreenFit = GameTest;

TEST_F(ScreenFit, APictureKeepsItsShapeOnEveryScreen)
{
    Camera& framed = SceneObject::make("Framed").add<Camera>();
    adjustViewPort& frame = framed.object().add<adjustViewPort>();
    Camera& wide = SceneObject::make("Wide").add<Camera>();
    adjustViewPort2& view = wide.object().add<adjustViewPort2>();
    wide.fieldOfView = 30;

    device.screen.width = 1920, device.screen.height = 1080;
    frame.beforeCulling(framed);
    view.beforeCulling(wide);
    // The full height is used at a shape of 2:3, and (1920 - 720) / 2 = 600 stays free on either
    // side.
    EXPECT_EQ(framed.pixelRectangle(), (Rectangle{600, 0, 720, 1080}));
    EXPECT_FLOAT_EQ(wide.fieldOfView, 30);

    device.screen.width = 1024, device.screen.height = 768;
    view.beforeCulling(wide);
    // 4:3 is narrower than 16:9, so 30 grows by (16/9) / (4/3) to 40. The 2:1 screen then gives 30
    // again, so the result doesn't build on the last one.
    EXPECT_FLOAT_EQ(wide.fieldOfView, 40);
    device.screen.width = 2160, device.screen.height = 1080;
    view.beforeCulling(wide);
    EXPECT_FLOAT_EQ(wide.fieldOfView, 30);
}

TEST_F(ScreenFit, PackedPiecesLieWhereTheirPictureHasThem)
{
    content.put("Piece.yaml", R"(
with:
  MultiRectSpriteInfo: {originalWidth: 100, originalHeight: 100, graphicWidth: 64, graphicHeight: 64, sectionRectType: TOP_DOWN_PIXEL,
                        pixelSections: [{originalRect: [0, 0, 50, 25], graphicRect: [32, 0, 32, 16]}]}
)");
    const auto sections = content.make("Piece").get<MultiRectSpriteInfo>()->NormalizedSections();
    ASSERT_EQ(sections.size(), 1u);
    // Pixels count from the top, results from the bottom: 1 - 25 / 100 = 0.75, and in the packed
    // graphic 1 - 16 / 64 = 0.75.
    EXPECT_EQ(sections[0].originalRect, (Rectangle{0, 0.75f, 0.5f, 0.25f}));
    EXPECT_EQ(sections[0].graphicRect, (Rectangle{0.5f, 0.75f, 0.5f, 0.25f}));
}

TEST_F(ScreenFit, ALongNameGetsSmallerLettersAndTheNextOneItsOwn)
{
    content.put("Card.yaml", "rect: {size: [216, 36]}\nwith: {Label: {size: 24}, LongName: }");
    UILabel& name = *content.make("Card").get<UILabel>();
    // The long name goes first, so that the short one proves that size 24 comes back.
    for (const auto& [text, fits] : {std::pair("WWWWWWWWWWWWWW", false), {"Korrin", true}}) {
        name.setText(text);
        frame();
        EXPECT_EQ(name.size() == 24, fits) << text;
        EXPECT_LE(name.preferredHeight(), 36) << text;
    }
}
