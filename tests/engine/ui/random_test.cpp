/*
 * Runs the interface through random screens, changes and inputs drawn from fixed seeds, so that a
 * failure can be repeated. One test compares drawn pixels with the elements hit there, one lets
 * handlers change the tree while it is in use, and one plays the same script twice and compares
 * the diaries. They share one way of rolling numbers, and a roll added or taken out changes what
 * follows it in that seed.
 */
#include "ui_test.h"

#include "engine/input/input.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/ui/input_field.h"

#include <random>

struct RandomScreens : UITest {
    std::minstd_rand random;
    // What is left after the shift fits an int, so the result runs from 0 to sides - 1 and is not
    // negative.
    int roll(int sides) { return int(random() >> 8) % sides; }
    // Braces evaluate from left to right, so the width is rolled before the height wherever this
    // is compiled.
    Vector2 some(int width, int height) { return {roll(width), roll(height)}; }
};

TEST_F(RandomScreens, WhatIsSeenOnTopIsPressed)
{
    setScreen(320, 180);
    const auto graphics = Graphics::offscreen(320, 180);
    for (uint32_t seed = 1; seed <= 60; ++seed) {
        random.seed(seed);
        std::vector<SceneObject*> roots;
        int images = 0;
        for (int i = 0; i < 2; ++i) {
            Camera& camera = SceneObject::make("Eye").add<Camera>();
            // Both cameras draw into one picture, so clearing would wipe what the other has drawn.
            // Where no image is drawn the blue has to stay 0, which is read below as no hit.
            camera.clearing = Clearing::Nothing;
            camera.order = roll(3);
            camera.orthographic = roll(2);
            if (roll(3) == 0) camera.area = {0.1f * float(roll(4)), 0, 0.6f, 1};
            UICanvas& sheet = makeCanvas("Sheet");
            sheet.setOrder(roll(4));
            sheet.setCamera(&camera);
            if (roll(3)) sheet.setKind(UICanvas::Kind::CAMERA);
            roots.insert(roots.end(), {&camera.object(), &sheet.object()});
            std::vector<SceneObject*> all{&sheet.object()};
            for (int k = 0; k < 12; ++k) {
                // Its name is its colour.
                UIImage& image = make<UIImage>(std::to_string(++images), *all[size_t(roll(k + 1))],
                                               some(800, 400) - Vector2(400, 200), some(600, 500) + 100.0f);
                // There are at most 24 images, so the blue byte of a pixel gives back the number
                // of the image on top.
                image.setColor({0, 0, float(images) / 255, 1});
                all.push_back(&image.object());
                if (roll(4) == 0) image.object().add<UICanvas>().setOrder(roll(5) - 2);
                if (roll(8) == 0) image.object().setOn(false);
                if (roll(8) == 0) image.setEnabled(false);
                if (roll(5)) continue;
                // Odd seeds turn images and even seeds clip them, so the two do not meet on one
                // screen.
                if (seed % 2)
                    image.object().setLocalRotation(rotationAbout({0, 0, 1}, float(roll(360))));
                else
                    rectOf(image).setClips(true);
            }
        }
        frame();
        const Image picture = Drawing::takePicture()->image();
        for (int y = 10; y < 170; y += 17)
            for (int x = 10; x < 310; x += 17) {
                const int seen = picture.at(x, y)[2];
                bool isEdge = false;
                // Where the colour differs two pixels away there is an edge, and drawing and hit
                // testing may round to different sides of it. Samples start at 10, which keeps the
                // neighbours inside the picture.
                for (auto [aside, down] : {std::pair(-2, 0), std::pair(2, 0), std::pair(0, -2), std::pair(0, 2)})
                    isEdge |= picture.at(x + aside, y + down)[2] != seen;
                if (isEdge) continue;
                // The picture counts its rows from the top, pointers count from the bottom, and
                // the halves aim at the middle of a pixel: row 10 becomes 179.5 - 10 = 169.5.
                const UIElement* hit = UICanvas::hit({float(x) + 0.5f, 179.5f - float(y)});
                ASSERT_EQ(hit ? hit->object().name() : "0", std::to_string(seen)) << seed;
            }
        for (SceneObject* root : roots) root->destroy();
        frame();
    }
}

// Handlers may change everything on the screen, also their own object.
TEST_F(RandomScreens, HandlersDoWhatTheyLike)
{
    input().setHasTouch(true);
    for (uint32_t seed = 1; seed <= 200; ++seed) {
        random.seed(seed);
        SceneObject& top = make("Top", canvas.object(), {}, {1280, 720}).object();
        int made = 0, depth = 0;
        // Stands before add because the handlers made there call it, and is filled in further
        // down. They hold it by reference, so they run what it contains at the time of the call.
        std::function<void()> anything;
        auto add = [&](SceneObject& parent) {
            if (++made > 200) return;
            const Vector2 at = some(800, 500) - Vector2(400, 250), size = some(300, 300) + 50.0f;
            switch (roll(7)) {
            case 0: makeControl<UIButton>("Button", parent, at, size).onClick->add([&] { anything(); }); break;
            case 1: {
                UIToggle& toggle = makeControl<UIToggle>("Toggle", parent, at, size);
                toggle.setGroup(canvas.object().getFirstBelow<UIToggleGroup>());
                toggle.onChange->add([&](bool) { anything(); });
                break;
            }
            case 2: makeControl<UISlider>("Slider", parent, at, size).onChange->add([&](double) { anything(); }); break;
            case 3: {
                UIScrollView& view = makeControl<UIScrollView>("View", parent, at, size);
                view.setContent(&make("Content", view.object(), {}, {400, 900}));
                view.onChange->add([&](const Vector2&) { anything(); });
                break;
            }
            case 4: makeControl<UIInputField>("Field", parent, at, size); break;
            case 5: make<UICanvas>("Canvas", parent, at, size).setOrder(roll(4) - 1); break;
            case 6: make("Group", parent, at, size).object().add<UIToggleGroup>(); break;
            }
        };
        auto any = [&]() -> SceneObject& {
            // The cases below neither destroy nor move top, so this list has at least one entry to
            // roll for.
            const std::vector<UIRect*> all = top.getBelow<UIRect>();
            return all[size_t(roll(int(all.size())))]->object();
        };
        anything = [&] {
            // A change may set off handlers that come back here. Calls run at most four deep, or a
            // chain of changes might not end.
            if (depth > 3) return;
            ++depth;
            for (int i = roll(4); i > 0; --i) {
                SceneObject &object = any(), &other = any();
                switch (roll(9)) {
                case 0: object.setOn(!object.isOn()); break;
                case 1:
                    if (&object != &top) object.destroy();
                    break;
                case 2:
                    if (++made < 200 && &object != &top) SceneObject::copy(object, top);
                    break;
                case 3:
                    // An object cannot go below itself or its own descendants. One roll in five
                    // takes it out of the canvas and makes it a root.
                    if (&object != &top && &other != &object && !other.isBelow(object))
                        object.setParent(roll(5) ? &other : nullptr, roll(2) ? Keep::WORLD : Keep::LOCAL);
                    break;
                case 4: events.select(roll(4) ? &object : nullptr); break;
                case 5:
                    if (UIToggle* toggle = object.get<UIToggle>()) toggle->setOn(roll(2));
                    break;
                case 6:
                    if (UIControl* control = object.get<UIControl>()) control->setInteractable(roll(2));
                    break;
                case 7:
                    if (object.componentCount() > 1) object.component(object.componentCount() - 1).destroy();
                    break;
                case 8: add(object); break;
                }
            }
            --depth;
        };
        for (int i = 0; i < 25; ++i) add(any());
        for (int i = 0; i < 60; ++i) {
            for (int finger : {0, 1}) {
                const Vector2 place = some(1280, 720);
                // A random step comes first, then a press. One press in three is not lifted here
                // and stays into the next round, and half the time a frame runs in between, so
                // steps arrive singly as well as in heaps.
                input().touch(finger, PointerStep::Kind(roll(4)), place);
                input().touch(finger, PointerStep::Kind::DOWN, place);
                if (roll(2)) frame();
                if (roll(3)) input().touch(finger, PointerStep::Kind::UP, place);
            }
            frame();
            canvas.picture();
        }
        // Objects that lost their parent are roots now and would outlast top. Handlers refer to
        // locals of this round, so their objects have to go before it ends.
        for (SceneObject* root : World::current().roots())
            if (root != &canvas.object() && root != &events.object()) root->destroy();
        top.destroy();
        frame();
    }
}

// One run of the same fingers, keys and frames in a world of its own.
struct Script : RandomScreens {
    // The test framework leaves TestBody abstract; an empty one lets a Script be made by hand.
    void TestBody() override {}
    std::string play()
    {
        int number = 0;
        // The frame number is held by reference, so a note carries the frame in which the handler
        // ran. An event that comes one frame later makes the diaries differ.
        auto noteAs = [&](const char* what) { return [=, &number] { note(what + std::to_string(number)); }; };
        makeControl<UIButton>("Button", canvas.object(), {-200, 0}, {300, 500}).onClick->add(noteAs("click"));
        UIScrollView& view = makeControl<UIScrollView>("View", canvas.object(), {200, 0}, {400, 500});
        view.setContent(&make("List", view.object(), {}, {400, 3000}));
        view.onChange->add([&](const Vector2& at) { note(std::to_string(at.y) + "@" + std::to_string(number)); });
        input().setHasTouch(true);
        for (; number < 300; ++number) {
            input().touch(roll(2), PointerStep::Kind(roll(3)), some(1280, 720));
            input().pressKey("D", roll(2));
            engine.step(1.0 / 60);
            if (number % 50 == 0) note(std::to_string(input().axis("Horizontal")));
        }
        return takeDiary();
    }
};

TEST(Scripts, PlayTheSameEveryTime)
{
    // The generator starts from its fixed default seed, and the Script is gone at the end of the
    // statement, before the second one is made.
    const std::string first = Script().play();
    // Two diaries in which nothing was clicked could be equal as well and would prove little.
    EXPECT_NE(first.find("click"), std::string::npos);
    EXPECT_EQ(Script().play(), first);
}
