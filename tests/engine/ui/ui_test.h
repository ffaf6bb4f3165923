/*
 * Sets up a canvas, an event system with touch input, and a player that acts as the fingers and is
 * given frame() to let time pass. Tests put rects and controls on the canvas through make and
 * makeControl, which return the component asked for.
 */
#pragma once
#include "diary.h"
#include "engine/device/device.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/input_module.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/player.h"
#include "engine/ui/rect.h"
#include "engine/ui/scaler.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"

// A canvas of 1280 x 720 units that listens to fingers.
class UITest : public ObjectTest {
protected:
    UICanvas& canvas = makeCanvas("Canvas");
    UIEventSystem& events = SceneObject::make("Events").add<UIEventSystem>();
    // Sits on the object of events, so it has to be declared after it.
    UITouchModule& fingers = events.object().add<UITouchModule>();
    Player player{[this] { frame(); }};

    static UICanvas& makeCanvas(const std::string& name)
    {
        UICanvas& canvas = SceneObject::make(name).add<UICanvas>();
        canvas.object().add<UIScaler>();
        return canvas;
    }

    // In the middle of its parent unless the test moves it.
    template<class T = UIRect>
    T& make(const std::string& name, SceneObject& parent, const Vector2& at = {0, 0}, const Vector2& size = {100, 100})
    {
        SceneObject& object = SceneObject::make(name, &parent);
        T& made = object.add<T>();
        // T has to bring a UIRect with it, as the result is used unchecked.
        UIRect::of(object)->setSizeOffset(size);
        UIRect::of(object)->setAnchoredPosition(at);
        return made;
    }
    template<class T>
    T& makeControl(const std::string& name, SceneObject& parent, const Vector2& at = {0, 0},
                   const Vector2& size = {100, 100})
    {
        // The image comes first and gives the control something to touch. The control's object is
        // then looked up by name, which must be unique among its siblings.
        make<UIImage>(name, parent, at, size);
        return parent.findChild(name)->add<T>();
    }
    void setScreen(int width, int height)
    {
        device().screen.width = width;
        device().screen.height = height;
    }
};

inline UIRect& rectOf(const Component& component) { return *UIRect::of(component.object()); }
