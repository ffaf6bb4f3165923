#include "game/battle/attack/damage_texts.h"

#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"

void DamageTexts::show(SceneObject* prefab, const Vector3& position, float spread, const Quaternion& rotation,
                       DamageResult result, int places)
{
    constexpr double RESTARTS_AFTER = 2;
    constexpr float LIFE = 0.48f, WIDER = 0.35f;
    constexpr int OVER_BARS = 2; // and over what glows round them
    if (!prefab) return;
    const double now = clocks().game();
    if (now - m_LastTime > RESTARTS_AFTER) m_Count = 0;
    // The more come one after the other, the further they stand apart.
    spread *= 1 + WIDER * float(std::min(m_Count, 5));
    IAttackedStatic::InstantiateDamageText(prefab, position, spread, rotation, result, false, OVER_BARS + m_Count,
                                           LIFE);
    m_Count += places;
    m_LastTime = now;
}
