#pragma once
#include "engine/data/date.h"
#include "engine/object/component.h"

// Reads the clock once in each frame and each fixed step, so that everybody gets the same time until the next one. Its
// object survives changes of the scene.
class ManualTime : public Component {
public:
    static Date time(); // as the device shows it
    // Time since the last frame, or since the last fixed step. Setting the clock of the device does not change it.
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
