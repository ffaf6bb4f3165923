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
    // Those of many quick hits go round these places, in metres: two rows that nobody has to read through each other.
    static constexpr Vector2 ASIDE[] = {{0, 0}, {1.3f, 0}, {-1.3f, 0}, {0.65f, -0.65f}, {-0.65f, -0.65f}};
    constexpr int OVER_BARS = 2; // and over what glows round them
    if (!prefab) return;
    const double now = clocks().game();
    if (now - m_LastTime > RESTARTS_AFTER) m_Count = 0;
    const Vector2& aside = ASIDE[size_t(m_Count / places) % std::size(ASIDE)];
    const Camera* camera = Camera::main();
    const Vector3 place = position + (camera ? camera->object().right() : RIGHT) * aside.x + UP * aside.y;
    IAttackedStatic::InstantiateDamageText(prefab, place, m_Count ? spread * LITTLE : spread, rotation, result, false,
                                           OVER_BARS + m_Count, LIFE);
    m_Count += places;
    m_LastTime = now;
}
