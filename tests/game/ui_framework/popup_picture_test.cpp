/*
 * Draws one picture for each of several kinds of dialog, offscreen. It compares nothing: the test
 * shows that the dialogs can be displayed and drawn, and the pictures are left for somebody to
 * look at.
 */
#include "keep_picture.h"

#include "engine/app/engine.h"
#include "engine/device/memory_device.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/graphics.h"
#include "engine/scene/content.h"
#include "game/account/resource_data.h"
#include "game/ui/framework/popup_panel.h"

#include <gtest/gtest.h>

// build/pictures/popup_*.png are for the eye.
TEST(PopupPictures, ShowEveryKindOfDialog)
{
    const auto graphics = Graphics::offscreen(1280, 720);
    MemoryDevice device;
    Engine engine(device);
    Content content(std::vector<std::string>{"content", "build/made"});
    SceneObject& eye = SceneObject::make("Eye");
    eye.setTag(Camera::MAIN_TAG);
    // The scene is built by hand here, so it needs its own main camera.
    eye.add<Camera>();
    content.make("managers/TextResLang");
    content.make("popups/Host");
    PopupPanel& host = *PopupPanel::Instance();
    auto picture = [&](const std::string& name) {
        // Nothing is drawn while the dialog fades in. Then a step of zero seconds draws the
        // finished state once, without moving it on.
        Drawing::setSwitchedOn(false);
        engine.run(0.5);
        Drawing::setSwitchedOn(true);
        engine.step(0);
        keepPicture("popup_" + name);
    };
    host.ConfirmOk("网络不太顺畅，再试一次？", {});
    picture("ask");
    std::vector<ResourceData> rows;
    // Cash and items take turns, beginning with 40000 in cash. The others grow by 40 each, from 40
    // to 320, so the picture shows numbers of different widths.
    for (int i = 0; i < 9; ++i)
        rows.push_back(
            ResourceData::of(i % 2 ? ResourceDataEnum::ITEM : ResourceDataEnum::CASH, 3001 + i, i ? 40 * i : 40000));
    host.ConfirmBuyResources(rows, {}, true, false, true, true);
    picture("rewards");
    host.ConfirmInput("给你的小队起个名字。", {}, "灯塔");
    picture("input");
    host.ConfirmDeleteFriend("真的要和塔苏说再见吗？");
    picture("danger");
    host.PopupBlockInput(true, true);
    picture("wait");
}
