/*
 * Writes a colour into the renderer's overrides in each frame of a flash. Trigger() notes the time
 * and enables the component, frame() turns the time passed into a colour, and Stop() restores the
 * resting colour and disables it.
 */
#include "game/battle/effects/hitted_flash_effect.h"

#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"

DESCRIBE(HittedFlashEffect)
{
    FIELDS(propertyName);
    OPTIONAL_FIELDS(targetRenderer);
    OPERATIONS(Trigger, Stop);
}

static constexpr Color REST{0, 0, 0, 1}, PEAK{1, 1, 1, 1};

void HittedFlashEffect::started()
{
    if (!targetRenderer) targetRenderer = get<Renderer>();
}

// Halfway up at 0.01 seconds, and halfway down at 0.1, where (0.1 - 0.05) / 0.1 = 0.5.
Color HittedFlashEffect::colorAt(float seconds)
{
    if (seconds <= 0 || seconds >= duration) return REST;
    if (seconds < peakTime) return blend(REST, PEAK, seconds / peakTime);
    if (seconds <= fallTime) return PEAK;
    return blend(PEAK, REST, (seconds - fallTime) / (duration - fallTime));
}

void HittedFlashEffect::show(const Color& color)
{
    ShaderValues values = targetRenderer->overrides();
    if (propertyName.empty())
        for (const char* name : {"_EmissionColor", "_Emission"}) values.set(name, color);
    else
        values.set(propertyName, color);
    targetRenderer->setOverrides(std::move(values));
}

void HittedFlashEffect::Trigger()
{
    const double now = clocks().game();
    // The -1 left by Stop() means no flash is running, so the next hit passes.
    if (lastTriggerTime > 0 && now - lastTriggerTime < double(restartableTime)) return;
    lastTriggerTime = now;
    frameAfterPeak = 0;
    if (!targetRenderer) return;
    setEnabled(true);
    show(REST);
}

void HittedFlashEffect::Stop()
{
    lastTriggerTime = -1;
    if (targetRenderer) show(REST);
    setEnabled(false);
}

void HittedFlashEffect::frame()
{
    if (!targetRenderer) return setEnabled(false);
    float passed = float(clocks().game() - lastTriggerTime);
    if (passed > duration && frameAfterPeak > 0) return Stop();
    // Until the peak was shown, time is held at fallTime: a first frame after 0.2 seconds still
    // shows PEAK, and the next one stops.
    if (frameAfterPeak == 0) passed = std::min(passed, fallTime);
    if (passed >= peakTime) ++frameAfterPeak;
    show(colorAt(passed));
}
