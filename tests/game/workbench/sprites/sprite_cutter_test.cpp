/*
 * Tests the tool that cuts a picture into sections and lays them out in a new picture. A section
 * holds one rectangle for the source and one for the new picture; switching the view moves it to
 * the place that belongs to that view, and capturing writes its present place into the state of
 * that view. The first fixture calls these methods directly on a small layout, the second drags
 * and types in the real scene and compares the saved result with the source. Order matters: a
 * place is captured in its own view, before the view is switched or the sections are exported.
 */
#include "game_test.h"

#include "engine/device/device.h"
#include "engine/device/files.h"
#include "engine/input/input.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect.h"
#include "game/workbench/sprites/multi_rect_sprite_info_creator.h"

// A creator without a scene: its base is as large as what is looked at, a unit for each pixel.
struct SpriteCreatorTest : GameTest {
    SpriteCreatorTest()
    {
        content.put("Creator.yaml", R"(
with:
  Canvas:
  MultiRectSpriteInfo:
  MultiRectSpriteInfoCreator:
    {sourceSectionPrefab: Section, modeImageSize: Base, sourceRawImage: Base/Source, destRectTransform: Base/New,
     sectionGroupParent: Base/Sections, destSpriteInfo: self, destWidth: 1000, destHeight: 500}
children:
  - name: Base
    rect: {anchor: bottom-left}
    children:
      - {name: Source, with: {Picture: }}
      - {name: New, active: false, with: {Image: }}
      - {name: Sections, rect: {anchor: fill}}
)");
        content.put("Section.yaml", R"(
rect: {anchor: bottom-left}
with: {Picture: , MultiRectCreatorSection: {rectTransform: self, rawImage: self}}
)");
        creator = content.make("Creator").get<MultiRectSpriteInfoCreator>();
        frame();
    }
    // The section is placed but not captured, so that a test can choose which state it gets. The
    // newest one is the last in the list.
    MultiRectCreatorSection& add(const Rectangle& place)
    {
        creator->CreateSourceSection();
        MultiRectCreatorSection& section = *creator->sections().back();
        move(section, place);
        return section;
    }
    static void move(MultiRectCreatorSection& section, const Rectangle& place)
    {
        section.rectTransform->setAnchoredPosition({place.x, place.y});
        section.rectTransform->setSize({place.width, place.height});
    }
    void cut(int width, int height)
    {
        // Setting the texture is not enough: the creator has to be told, so that it fits the base
        // and the sections to the new size.
        creator->sourceTexture = makeAsset<Texture>(Image(width, height));
        creator->OnSourceTextureChange();
    }

    MultiRectSpriteInfoCreator* creator;
};

TEST_F(SpriteCreatorTest, SectionsRememberWhereTheyLieInBothPictures)
{
    MultiRectCreatorSection& section = add({10, 20, 30, 40});
    creator->CaptureSectionSourceState();
    EXPECT_EQ(section.sourceStateValue.pixelRect, Rectangle()); // of no picture
    cut(100, 80);
    creator->CaptureSectionSourceState();
    EXPECT_EQ(section.sourceStateValue.pixelRect, Rectangle(10, 20, 30, 40));

    // Halves go to the even neighbour.
    move(section, {2.5f, 3.5f, 10, 10});
    // This captures just the sections that have no source state yet.
    creator->CaptureNewSectionSourceState(); // it has one
    EXPECT_EQ(section.sourceStateValue.pixelRect, Rectangle(10, 20, 30, 40));
    EXPECT_TRUE(creator->IsSectionStateDirty());
    creator->CaptureSectionSourceState();
    EXPECT_EQ(section.sourceStateValue.pixelRect, Rectangle(2, 4, 10, 10));
    EXPECT_FALSE(creator->IsSectionStateDirty());

    // The new picture has pixels of its own.
    creator->ViewDestTexture();
    // The section has no place in the new picture so far.
    EXPECT_TRUE(creator->IsSectionStateDirty());
    move(section, {333, 101, 7, 9});
    creator->CaptureSectionSourceState(); // not in this view
    creator->CaptureNewSectionDestState();
    EXPECT_EQ(section.destStateValue.pixelRect, Rectangle(333, 101, 7, 9));
    creator->ViewSourceTexture();
    // The exact place comes back and not the rounded one of the pixel rectangle.
    EXPECT_EQ(section.rectTransform->anchoredPosition(), Vector2(2.5f, 3.5f));
    EXPECT_EQ(section.sourceStateValue.pixelRect, Rectangle(2, 4, 10, 10));
    creator->ViewDestTexture();
    EXPECT_EQ(section.rectTransform->anchoredPosition(), Vector2(333, 101));
    EXPECT_EQ(section.rectTransform->size(), Vector2(7, 9));
}

TEST_F(SpriteCreatorTest, ASectionShowsItsPieceWithTheLastPixelOfOddLengths)
{
    cut(100, 100);
    MultiRectCreatorSection& section = add({50, 0, 3, 4});
    creator->CaptureSectionSourceState();
    // A width of 3 pixels in 100 is 0.03, and an odd length gets about half a pixel more, here
    // 0.005. The even height of 4 stays at 0.04.
    EXPECT_NEAR(section.rawImage->place().width, 0.03f + 0.005001f, 1e-6);
    EXPECT_NEAR(section.rawImage->place().height, 0.04f, 1e-6);
    cut(200, 100); // the same part of another picture
    // From half of 100 to half of 200, and 3 pixels become 6; the height of the picture is the
    // same, so 4 stays.
    EXPECT_EQ(section.sourceStateValue.pixelRect, Rectangle(100, 0, 6, 4));
}

TEST_F(SpriteCreatorTest, OnlyWhatLiesInBothPicturesIsExported)
{
    cut(100, 80);
    MultiRectCreatorSection& done = add({0, 0, 10, 10});
    creator->CaptureSectionSourceState();
    creator->ViewDestTexture();
    // The first section gets both states. The second is captured in the source alone and the third
    // is switched off, so one is left to export.
    done.CaptureDestState();
    creator->ViewSourceTexture();
    add({20, 0, 10, 10}).CaptureSourceState();
    add({40, 0, 10, 10}).object().setOn(false);
    creator->ExportDestSpriteInfo();
    const MultiRectSpriteInfo& info = *creator->destSpriteInfo;
    // The original size comes from the source and the graphic size from the new picture.
    EXPECT_EQ(info.originalWidth, 100);
    EXPECT_EQ(info.graphicHeight, 500);
    ASSERT_EQ(info.pixelSections.size(), 1);
    EXPECT_EQ(info.pixelSections[0].originalRect, Rectangle(0, 0, 10, 10));
}

// With the mouse, in the real scene.
struct SpriteCutterTest : GameTest {
    void dragTo(const Vector2& from, const Vector2& to)
    {
        Input& mouse = input();
        mouse.moveMouse(from);
        frame();
        mouse.pressMouse(0, true);
        frame();
        // The way is divided into four moves with a frame each, so that the tool sees a drag and
        // not a jump.
        for (int step = 1; step <= 4; ++step) {
            mouse.moveMouse(glm::mix(from, to, float(step) / 4));
            frame();
        }
        mouse.pressMouse(0, false);
        frame();
    }
    // A place of what is looked at, in its pixels, as it is seen on the screen.
    Vector2 seen(const Vector2& place) const
    {
        // The area is asked for each time, because the base can be moved and takes another size
        // with another picture.
        const UIRect& base = *creator->modeImageSize;
        const Rectangle area = base.area();
        return UICanvas::toScreen(base, Vector2(area.x, area.y) + place);
    }
    // Switches drawing on only here, because it is slow.
    Image save(const std::string& name)
    {
        Drawing::setSwitchedOn(true);
        // A frame is drawn after switching on, or the picture would not show the present state.
        frame();
        const Image picture = Drawing::takePicture()->image();
        writeFile("build/pictures/" + name + ".png", writePng(picture));
        Drawing::setSwitchedOn(false);
        return picture;
    }
    // The switch is shared by all tests, so it is set back even when a check has ended the test
    // early.
    void TearDown() override { Drawing::setSwitchedOn(true); }
    void type(const char* field, const char* text)
    {
        player.tap(field);
        player.type(text);
        // Return confirms the text and needs a frame while it is down.
        input().pressKey("Return", true);
        frame();
        input().pressKey("Return", false);
    }

    const std::unique_ptr<Graphics> graphics = Graphics::offscreen(1280, 720);
    MultiRectSpriteInfoCreator* creator = nullptr;
};

TEST_F(SpriteCutterTest, NineSectionsCutAndLaidOutLargerMakeThePictureAgain)
{
    device.screen = {1280, 720};
    Drawing::setSwitchedOn(false);
    openScene("SpriteCutter");
    creator = Player::find("SpriteCutter/Desk/All").getAbove<MultiRectSpriteInfoCreator>();
    ASSERT_EQ(creator->sourceWidth(), 256);

    // Uneven on purpose of the check: the columns are 90, 80 and 86 pixels wide, so sections that
    // were mixed up would show.
    constexpr float LINES[] = {0, 90, 170, 256};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            dragTo(seen({LINES[column] + 1.2f, LINES[row] + 1.2f}),
                   seen({LINES[column + 1] + 0.3f, LINES[row + 1] - 0.3f}));
    ASSERT_EQ(creator->sections().size(), 9);
    // The drags begin 1.2 pixels off the lines and the sections still lie exactly on them: a left
    // edge begun at 91.2 has been drawn to 90.
    for (const MultiRectCreatorSection* section : creator->sections()) // each section touches its neighbours
        EXPECT_EQ(std::ranges::count(LINES, section->sourceStateValue.pixelRect.x), 1);
    save("sprites_cut");

    player.tap("Tabs/LayOut");
    type("Size/Width", "640");
    for (int row = 0; row < 3; ++row) // the right column moves to the new edge
        dragTo(seen({400, LINES[row] * 2 + 60}), seen({620, LINES[row] * 2 + 60}));
    // The new picture shows the sections at twice their size, so the right one is 2 * 86 = 172
    // wide and starts at 340. The drag of 220 would take it to 560, but it is held at the edge, at
    // 640 - 172 = 468.
    EXPECT_EQ(creator->sections()[2]->destStateValue.pixelRect, Rectangle(640 - 172, 0, 172, 180));
    player.tap("Panel/Rows/Save");

    // The game's own image puts the picture together again that was cut.
    const Image screen = save("sprites_saved"), source = creator->sourceTexture->image();
    const UIRect& shown = *Player::find("PreviewRoom/Preview").get<UIRect>();
    const auto isAlike = [&](const Vector2& part) {
        const Rectangle area = shown.area();
        const Vector2 place = UICanvas::toScreen(shown, Vector2(area.x, area.y) + part * shown.size());
        // Rows of an image are counted from the top, while places on the screen and in the picture
        // are counted from the bottom, so both are turned round.
        const uint8_t* seen = screen.at(int(place.x), screen.height - 1 - int(place.y));
        const uint8_t* cut = source.at(int(part.x * 256), 255 - int(part.y * 256));
        return std::abs(seen[0] - cut[0]) + std::abs(seen[1] - cut[1]) + std::abs(seen[2] - cut[2]) < 20;
    };
    int alike = 0;
    // The middles of 20 by 20 fields, from 0.025 to 0.975.
    for (float y = 0.025f; y < 1; y += 0.05f)
        for (float x = 0.025f; x < 1; x += 0.05f) alike += isAlike({x, y});
    EXPECT_GT(alike, 380); // of 400: some lie on the edge of a colour

    const std::string file = device.userFolder + "/sprites/1003_Head";
    // The saved sections are loaded again as content, which shows that the file can be read as
    // well as written.
    content.put("Sections.yaml", readFile(file + "Sections.yaml").value());
    const auto& info = *content.object("Sections")->get<MultiRectSpriteInfo>();
    ASSERT_EQ(info.pixelSections.size(), 9);
    EXPECT_EQ(info.pixelSections[2].graphicRect, Rectangle(640 - 172, 0, 172, 180));
    EXPECT_EQ(readPictureSize(readFile(file + ".png").value()).width, 640);

    // Sections keep their share of another picture; a name that is none changes nothing.
    player.tap("Tabs/Cut");
    type("Rows/Picture", "Pictures/Units/1003_Card");
    type("Rows/Picture", "nowhere.png");
    EXPECT_TRUE(sees("There is no picture nowhere.png"));
    const Vector2 size(creator->sourceWidth(), creator->sourceHeight());
    const MultiRectCreatorSection& last = *creator->sections()[8];
    // The last section still ends in the upper right corner, now that of the new picture. The size
    // is read after the failed name, so it is that of the card.
    EXPECT_EQ(last.rectTransform->anchoredPosition() + last.rectTransform->size(), size);
    EXPECT_EQ(last.sourceStateValue.pixelRect.x, std::round(170 / 256.0f * size.x));
    // The files are named after the picture that is open, so this adds a second one beside the
    // first.
    player.tap("Panel/Rows/Save");
    EXPECT_TRUE(readFile(device.userFolder + "/sprites/1003_Card.png"));
}

TEST_F(SpriteCutterTest, AnotherButtonInTheMiddleOfACutLeavesTheSectionWhole)
{
    device.screen = {1280, 720};
    Drawing::setSwitchedOn(false);
    openScene("SpriteCutter");
    creator = Player::find("SpriteCutter/Desk/All").getAbove<MultiRectSpriteInfoCreator>();
    Input& mouse = input();
    const auto press = [&](int button, bool down) {
        mouse.pressMouse(button, down);
        frame();
    };
    mouse.moveMouse(seen({20, 30}));
    frame();
    press(0, true);
    mouse.moveMouse(seen({280, 60})); // beside the picture, where a press deselects the section
    frame();
    // The second button goes down and up while the first is still held, outside the picture.
    press(1, true);
    press(1, false);
    press(0, false);
    ASSERT_EQ(creator->sections().size(), 1);
    // The drag ended at x = 280, but the section stops at the picture's edge: 256 - 20 = 236 wide,
    // and 60 - 30 = 30 high.
    EXPECT_EQ(creator->sections()[0]->sourceStateValue.pixelRect, Rectangle(20, 30, 236, 30));
    const Vector2 before = creator->modeImageSize->anchoredPosition();
    dragTo(seen({280, 60}), seen({290, 70})); // the mouse moves the picture again
    // A drag beside the picture moves the base, so the broken cut has left nothing that holds the
    // mouse.
    EXPECT_NE(creator->modeImageSize->anchoredPosition(), before);
}
