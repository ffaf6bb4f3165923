#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

// A clock that is read once in each frame and each fixed step, so that all who ask meanwhile get the same answer.
// Stands alone on an object, which lives through all scenes.
class ManualTime : public Component {
public:
    static Date time(); // as the device shows it
    // From the last frame to this one, or from the last fixed step to this one. Changes of the calendar do not touch
    // them.
    static Span timespan();
    static float deltaTime();

    static void markFrame();
    static void markFixedFrame();
    static void setTime(Date newCurTime);

    static ManualTime* Instance();

protected:
    void created() override;
    void frame() override { markFrame(); }
    void fixedStep() override { markFixedFrame(); }
    void destroyed() override;

    DESCRIBED(ManualTime, Component)
};
