/*
 * Places successive damage numbers of one target around it, cycling through five offsets. A
 * running count picks the offset, the spread and the drawing order, and starts again from 0 after
 * more than two seconds of game time without a number.
 */
#include "game/battle/attack/damage_texts.h"

#include "engine/object/scene_object.h"
#include "engine/render/camera.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"

void DamageTexts::show(SceneObject* prefab, const Vector3& position, float spread, const Quaternion& rotation,
                       DamageResult result, int places)
{
    constexpr double RESTARTS_AFTER = 2;
    constexpr float LIFE = 0.48f, LITTLE = 0.25f;
    // Positions of successive numbers in metres, so that those of quick hits don't overlap.
    static constexpr Vector2 ASIDE[] = {{0, 0}, {1.3f, 0}, {-1.3f, 0}, {0.65f, -0.65f}, {-0.65f, -0.65f}};
    constexpr int OVER_BARS = 2; // and above glowing effects
    if (!prefab) return;
    const double now = clocks().game();
    if (now - m_LastTime > RESTARTS_AFTER) m_Count = 0;
    // The division undoes the step of the count: with `places` 2 the count runs 0, 2, 4 and picks
    // offsets 0, 1, 2. So `places` must not be 0.
    const Vector2& aside = ASIDE[size_t(m_Count / places) % std::size(ASIDE)];
    const Camera* camera = Camera::main();
    const Vector3 place = position + (camera ? camera->object().right() : RIGHT) * aside.x + UP * aside.y;
    IAttackedStatic::InstantiateDamageText(prefab, place, m_Count ? spread * LITTLE : spread, rotation, result, false,
                                           OVER_BARS + m_Count, LIFE);
    m_Count += places;
    m_LastTime = now;
}
