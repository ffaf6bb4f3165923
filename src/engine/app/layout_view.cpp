/*
 * Puts one layout on show by itself and can save a picture of it. showLayout() looks at the source
 * object before making it, and adds just the event system, camera or canvas that is still needed.
 * saveLayoutPicture() builds on it, lets time pass without drawing and then draws a single frame.
 */
#include "engine/app/layout_view.h"

#include "engine/animation/animator.h"
#include "engine/app/engine.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/scene/content.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"
#include "engine/ui/input_module.h"
#include "engine/ui/scaler.h"

// Shows at once what would otherwise appear or fade in when the game asks for it.
static SceneObject& fadedIn(SceneObject& shown)
{
    // Groups without an animator keep their authored alpha and scale. Where there is one, it is
    // switched off so that it cannot overwrite the values set here.
    shown.setOn(true);
    for (UIGroup* group : shown.getBelow<UIGroup>()) {
        Animator* animator = group->get<Animator>();
        if (!animator) continue;
        animator->setEnabled(false);
        group->setAlpha(1);
        group->object().setLocalScale({1, 1, 1});
        group->setInteractable(true);
    }
    return shown;
}

SceneObject& showLayout(Engine& engine, Content& content, const std::string& path)
{
    SceneObject& root = SceneObject::make("Preview");
    if (!UIEventSystem::current()) root.add<UITouchModule>();
    // Null if the content has no such object; the path then goes the way of a part that needs a
    // canvas.
    const SceneObject* source = content.object(path);
    if (source && source->getFirstBelow<Camera>()) return content.make(path); // a stage, filmed by its own camera
    if (!Camera::main()) {
        SceneObject& eye = SceneObject::make("Eye");
        eye.setTag(Camera::MAIN_TAG);
        eye.add<Camera>();
    }
    // A whole screen brings its own canvas.
    if (source && source->getFirstBelow<UICanvas>()) return fadedIn(content.make(path));
    SceneObject& canvas = SceneObject::make("Canvas");
    canvas.add<UICanvas>();
    UIScaler& scaler = canvas.add<UIScaler>();
    const Device::Screen& screen = device().screen;
    // Compares the shapes by cross-multiplying. With a reference of 1920 by 1080, a screen of 1200
    // by 1000 gives 1296000 < 1920000, so it is narrower and gets 0.
    scaler.match = float(screen.width) * scaler.referenceSize.y < float(screen.height) * scaler.referenceSize.x ? 0 : 1;
    SceneObject& shown = fadedIn(content.make(path, &canvas));
    // A frame without time lays the canvas out before the caller looks at it. The two earlier
    // returns leave that to the caller.
    engine.step(0);
    return shown;
}

bool saveLayoutPicture(Engine& engine, Content& content, const std::string& path, const std::string& picture,
                       double seconds)
{
    showLayout(engine, content, path);
    // Only the last frame is looked at.
    Drawing::setSwitchedOn(false);
    engine.run(seconds);
    Drawing::setSwitchedOn(true);
    // Draws the state reached without moving it on. Drawing has to be on again by now, or there
    // would be no new frame to save.
    engine.step(0);
    // The picture is written first, so it is there to look at even when problems make the result
    // false.
    return Drawing::savePicture(picture) && content.problems().empty();
}
