#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"
#include "engine/render/renderer.h"

// Lets something light up when it is hit, also where only ten pictures come in a second.
class HittedFlashEffect : public Component {
public:
    static constexpr float peakTime = 0.02f; // the rise ends, the fall begins, all is over
    static constexpr float fallTime = 0.05f;
    static constexpr float duration = 0.15f;
    static constexpr float restartableTime = 0.1f; // hits that come sooner belong to the same flash

    void Trigger();
    void Stop();

protected:
    void started() override;
    void frame() override;

private:
    static Color colorAt(float seconds);
    void show(const Color& color);

    Ref<Renderer> targetRenderer;
    std::string propertyName; // none: all that materials call it
    double lastTriggerTime = -1;
    int frameAfterPeak = 0; // pictures that showed it

    DESCRIBED(HittedFlashEffect, Component)
};
