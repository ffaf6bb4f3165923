/*
 * Replaces the gem glow of a unit by the one for a given level, placed on a named bone of its
 * normal body.
 */
#include "game/battle/units/looks/unit_gem_fx_effect.h"

#include "game/battle/units/unit.h"

DESCRIBE(UnitGemFXEffect)
{
    FIELDS(m_BoneName, m_FXArray);
    OPERATIONS(AttachFX);
}

void UnitGemFXEffect::created() { m_UnitComponent = get<Unit>(); }

void UnitGemFXEffect::AttachFX(int level)
{
    constexpr int FROM[] = {5, 20, 40, 60};
    if (m_CurrentEffect) m_CurrentEffect->destroy();
    m_CurrentEffect = nullptr;
    // Levels below 5 give band 0 and only remove the old glow; 5 to 19 give 1, 20 gives 2, and
    // from 60 on it is 4.
    const size_t band = size_t(std::upper_bound(std::begin(FROM), std::end(FROM), level) - std::begin(FROM));
    if (band == 0 || band > m_FXArray.size() || !m_FXArray[band - 1]) return;
    const SceneObject& prefab = *m_FXArray[band - 1];
    SceneObject* root = m_UnitComponent ? m_UnitComponent->findRootBone(UnitDisplayModelType::Normal) : nullptr;
    if (!root) {
        m_CurrentEffect = &SceneObject::copy(prefab, object().position(), Quaternion(1, 0, 0, 0));
        return;
    }
    SceneObject* bone = UnitModels::FindTransformRecursive(*root, m_BoneName);
    // If the bone isn't found, the glow hangs on this object itself.
    m_CurrentEffect = &SceneObject::copy(prefab, bone ? *bone : object());
}
