/*
 * Checks two pieces of the interface: a panel that fades and tells its pages about it, and the
 * scaler that fits a canvas to the screen. The fade tests run the engine's time forward and read
 * from the diary which pages were told. The screen tests change the size or density of a device in
 * memory and compare the resulting numbers.
 */
#include "diary.h"

#include "engine/animation/animator.h"
#include "engine/device/memory_device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"
#include "engine/ui/rect.h"
#include "game/ui/framework/canvas_scalar_aspect_ratio.h"
#include "game/ui/framework/ui_fade_panel.h"

namespace {
class Page : public Component {
public:
    void FadeInFinish() { note(object().name() + ".in"); }
    void FadeOutStart() { note(object().name() + ".out"); }
    DESCRIBED(Page, Component)
};
DESCRIBE(Page) { OPERATIONS(FadeInFinish, FadeOutStart); }

class Fades : public ObjectTest {
protected:
    Fades()
    {
        // Only direct children that are on are told: deeper lies one level too low, and second is
        // switched off.
        content.put("Panel.yaml", R"(
active: false
with:
  Group:
  Animator: {machine: animations/Fade}
  UIFadePanel:
children:
  - {name: first, with: {Page: }, children: [{name: deeper, with: {Page: }}]}
  - {name: second, active: false, with: {Page: }}
  - {name: third, with: {Page: }}
)");
        panel = content.make("Panel").get<UIFadePanel>();
    }
    bool isOn() const { return panel->object().isOn(); }

    Content content;
    Ref<UIFadePanel> panel;
};
}

TEST_F(Fades, APanelTellsItsPagesWhenItIsReadyAndWhenItGoes)
{
    panel->FadeInPanel();
    EXPECT_FALSE(panel->IsReadyFade());
    // A second call in the middle of the fade changes nothing: each page is still told once.
    panel->FadeInPanel();
    engine.run(0.5);
    EXPECT_TRUE(panel->IsReadyFade());
    EXPECT_EQ(takeDiary(), "first.in third.in");
    // A page that was told of the coming is told of the going too, even if it has been switched
    // off since.
    panel->object().findChild("first")->setOn(false);
    panel->FadeOutPanel();
    EXPECT_EQ(takeDiary(), "first.out third.out");
    panel->FadeInPanel(); // it is still going
    engine.run(0.5);
    EXPECT_FALSE(isOn());
    EXPECT_EQ(takeDiary(), "");
    panel->FadeInPanel();
    EXPECT_FALSE(panel->IsReadyFade());
}

TEST_F(Fades, APanelHiddenInMidFadeWasNeverReady)
{
    panel->FadeInPanel();
    engine.run(0.1);
    panel->FadeOutPanel(1);
    engine.run(1);
    EXPECT_FALSE(isOn());
    // The pages hear of the going although the fade in never finished and they were not told of
    // it.
    EXPECT_EQ(takeDiary(), "first.out third.out");
    panel->FadeInPanel();
    panel->FadeOutPanel();
    engine.run(0.5);
    EXPECT_FALSE(isOn());
    EXPECT_EQ(takeDiary(), "first.out third.out");
}

TEST(Screen, GivesAFingerRoomByItsDensity)
{
    MemoryDevice device;
    struct {
        float dots;
        int pixels;
    } screens[] = {{160, 32}, {20, 5}, {800, 144}};
    for (auto [dots, pixels] : screens) {
        device.screen = {1280, 720, dots};
        EXPECT_EQ(CanvasScalarAspectRatio::suggestDragThreshold(), pixels);
    }
}

TEST(Screen, KeepsTheHeightWhenItIsWideAndTheWidthWhenItIsNarrow)
{
    MemoryDevice device;
    Engine engine(device);
    SceneObject& page = SceneObject::make("Page");
    page.add<UICanvas>();
    page.add<CanvasScalarAspectRatio>();
    struct {
        int width, height;
        // 1024 by 768 is narrower than 16:9, so the width stays 1280 and the height becomes 1280 *
        // 768 / 1024 = 960. 1440 by 720 is wider, so the height stays 720 and the width becomes
        // 1440.
        Vector2 units;
    } screens[] = {{1920, 1080, {1280, 720}}, {1024, 768, {1280, 960}}, {1440, 720, {1440, 720}}};
    for (auto [width, height, units] : screens) {
        device.screen = {width, height, 160};
        // The canvas takes up the new screen size in a step of the engine.
        engine.step(0.01);
        EXPECT_EQ(UIRect::of(page)->size(), units) << width;
    }
}
