#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"
#include "engine/render/renderer.h"

// Makes something flash when it is hit. At least one frame shows the flash at its brightest, however low the frame rate
// is.
class HittedFlashEffect : public Component {
public:
    static constexpr float peakTime = 0.02f; // all in seconds: at its brightest from `peakTime` to `fallTime`
    static constexpr float fallTime = 0.05f;
    static constexpr float duration = 0.15f;
    static constexpr float restartableTime = 0.1f; // further hits within this time start no new flash

    void Trigger();
    void Stop();

protected:
    void started() override;
    void frame() override;

private:
    static Color colorAt(float seconds);
    void show(const Color& color);

    Ref<Renderer> targetRenderer;
    std::string propertyName; // empty: the material's own light
    double lastTriggerTime = -1;
    int frameAfterPeak = 0; // frames since the flash was brightest

    DESCRIBED(HittedFlashEffect, Component)
};
