/*
 * Tints and turns a map's lights, haze and sky for a given hour. At the start the hour comes from
 * the stage, if there is one; setHour finds the two table entries around it, blends them and
 * applies the result. Most results are multiplied onto the current values, so a second call would
 * build on the first instead of starting from noon.
 */
#include "game/battle/stage/daylight.h"

#include "engine/math/numbers.h"
#include "engine/math/rotation.h"
#include "engine/object/scene_object.h"
#include "engine/render/light.h"
#include "engine/render/renderer.h"
#include "game/account/runtime_data_manager.h"
#include "game/tables/stages/stage_info.h"

#include <algorithm>

DESCRIBE(Daylight::Hour) { FIELDS(hour, height, further, sun, shade, air, sight); }
DESCRIBE(Daylight)
{
    FIELDS(hours);
    OPTIONAL_FIELDS(sun, shade, haze, sky);
}

static Daylight::Hour between(const Daylight::Hour& from, const Daylight::Hour& to, float hour)
{
    // Entries at 12 and 18 give 0.5 for hour 15. When both are the same entry, the part is 0,
    // which also avoids dividing by zero.
    const float part = to.hour > from.hour ? std::clamp((hour - from.hour) / (to.hour - from.hour), 0.0f, 1.0f) : 0;
    return {hour,
            std::lerp(from.height, to.height, part),
            std::lerp(from.further, to.further, part),
            blend(from.sun, to.sun, part),
            blend(from.shade, to.shade, part),
            blend(from.air, to.air, part),
            std::lerp(from.sight, to.sight, part)};
}

void Daylight::started()
{
    if (const Ref<StageInfo> stage = state().battleStageInfo) setHour(stage->hour);
}

void Daylight::setHour(float hour)
{
    if (hour <= 0 || hours.empty()) return;
    const auto next = std::ranges::find_if(hours, [&](const Hour& one) { return one.hour >= hour; });
    const Hour& to = next == hours.end() ? hours.back() : *next;
    // Before the first entry or after the last, both sides are that one entry, so its values hold
    // unchanged.
    const Hour now = between(next == hours.begin() ? to : *(next - 1), to, hour);
    if (sun) {
        const Vector3 noon = anglesOf(sun->object().localRotation());
        // The height scales the pitch and the movement is added to the yaw: a pitch of 50 with a
        // height of 0.5 becomes 25. Roll is set to 0.
        sun->object().setLocalRotation(rotationFromAngles(noon.x * now.height, noon.y + now.further, 0));
        sun->color = sun->color * now.sun;
    }
    for (const Ref<Light>& light : shade)
        if (light) light->color = light->color * now.shade;
    for (const Ref<SceneFog>& one : haze) {
        if (!one) continue;
        one->color = one->color * now.air;
        one->end *= now.sight;
        // The scene has one fog setting, so the last active entry of the list decides it.
        if (one->isActiveAndEnabled()) fog() = one->settings();
    }
    ShaderValues seen;
    seen.set("_Color", now.air);
    for (const Ref<Renderer>& one : sky)
        if (one) one->setOverrides(seen);
}
