/*
 * Tests the dialog by touching the screen where its buttons must lie, and its text by wrapping
 * words to a sample. Places are given for a screen of 960 x 640 and carried over to each real
 * screen by a scale and a corner.
 */
#include "game_test.h"

#include "engine/input/input.h"
#include "engine/ui/label.h"
#include "game/workbench/dialog_menu.h"

struct DialogMenuTest : GameTest {
    DialogMenuTest()
    {
        input().setHasTouch(true);
        content.make("parts/EventSystem");
    }
    // In pixels of the screen, from its top left.
    void tap(const Vector2& place)
    {
        // Input counts y from the bottom, hence the subtraction. Each step gets a frame of its
        // own, so down and up are not taken in together.
        for (const PointerStep::Kind kind : {PointerStep::Kind::DOWN, PointerStep::Kind::UP}) {
            input().touch(0, kind, {place.x, float(device.screen.height) - place.y});
            frame();
        }
    }
};

TEST_F(DialogMenuTest, ADialogIsFittedIntoEachScreenAndGoesWithItsAnswer)
{
    const struct {
        int type;
        Vector2 press; // on the screen for which dialogs are made
        int result;
    } CASES[] = {{DialogMenu::TYPE_YESNO, {360, 420}, DialogMenu::RESULT_YES},
                 {DialogMenu::TYPE_YESNO, {600, 420}, DialogMenu::RESULT_NO},
                 {DialogMenu::TYPE_OK, {480, 420}, DialogMenu::RESULT_OK},
                 {DialogMenu::TYPE_NONE, {480, 420}, 0}};
    const struct {
        int width, height;
        float scale;
        Vector2 corner;
    } SCREENS[] = {{1920, 1080, 1.6875f, {150, 0}}, {1024, 768, 1024 / 960.0f, {0, 42.667f}}};
    for (const auto& [width, height, scale, corner] : SCREENS)
        for (const auto& [type, press, result] : CASES) {
            device.screen.width = width;
            device.screen.height = height;
            Ref<DialogMenu> dialog = content.make("workbench/Dialog").get<DialogMenu>();
            int answer = 0;
            dialog->initInstance(DialogMenu::defaultPos, "Begin anew?", type, [&](int result) { answer = result; });
            frame();
            frame();
            tap(corner + Vector2(290, 400) * scale); // beside the buttons
            EXPECT_EQ(answer, 0);
            tap(corner + press * scale);
            EXPECT_EQ(answer, result);
            // An answer destroys the dialog and empties the Ref. Without buttons it stays, and is
            // destroyed by hand before the next case.
            EXPECT_EQ(bool(dialog), result == 0);
            if (dialog) dialog->object().destroy();
            frame();
        }
}

TEST_F(DialogMenuTest, TextsWrapAtTheWidthAndLinesOfTheSample)
{
    content.put("Line.yaml", "with: {Label: }");
    UILabel& line = *content.make("Line").get<UILabel>();
    // The sample's longest line sets the width and its number of lines the limit. Two words of six
    // letters don't fit into eight, so each gets a line.
    const struct {
        const char* sample;
        const char* text;
        const char* wrapped;
    } CASES[] = {
        {"mmmmmmmm\nm\nm", "short", "short"},
        {"mmmmmmmm\nm\nm", "mmmm mmm mmmmm m", "mmmm mmm\nmmmmm m"},
        {"mmmmmmmm\nm\nm", "mmmmmmmmmm mm", "mmmmmmmm\nmm mm"}, // longer than a line
        {"mmmmmmmm\nm\nm", "m\r\nm\nm", "m\nm\nm"},
        {"mmmmmmmm\nm", "mmmmmm mmmmmm mmmmmm", "mmmmmm\nmmmmmm\n"}, // the rest has no room
        {"i\ni\ni\ni", "mm", "m\nm"},                                // each line takes one at least
        {"港港港\n港", "港港港港灯", "港港港\n港灯"},
    };
    for (const auto& [sample, text, wrapped] : CASES) {
        DialogMenu::setDialogText(line, sample, text);
        EXPECT_EQ(line.text(), wrapped) << text;
    }
}
