/*
 * Waits frame by frame until the unit's models are prepared, then hangs the glow on the spine bone
 * of a boss. It tries once and disables itself afterwards, whether or not a glow was made.
 */
#include "engine/animation/animator.h"
#include "engine/object/scene_object.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/unit.h"

// Puts a glow around bosses.
class UnitBossEffect : public Component {
protected:
    void started() override;
    void frame() override;

private:
    void attach();

    Ref<SceneObject> m_EffectPrefab;
    Ref<Unit> m_TargetUnit;

    DESCRIBED(UnitBossEffect, Component)
};

DESCRIBE(UnitBossEffect) { FIELDS(m_EffectPrefab); }

void UnitBossEffect::started()
{
    m_TargetUnit = get<Unit>();
    if (!m_TargetUnit) setEnabled(false);
}

void UnitBossEffect::frame()
{
    // The bones to attach to come with the model, so nothing may be looked up before this.
    if (m_TargetUnit && !m_TargetUnit->PrepareModelDone()) return;
    if (m_TargetUnit) attach();
    setEnabled(false);
}

void UnitBossEffect::attach()
{
    const Unit& unit = *m_TargetUnit;
    const Ref<Animator>& body = unit.DisplayModelAnimatorComponents().front();
    const auto* attrib = dynamic_cast<const NPCAttribCPN*>(unit.unitAttribComponent.get());
    if (!body || !attrib || !attrib->npcSpawnInfo || attrib->npcSpawnInfo->npcType != NPCType::Boss) return;
    SceneObject* root = unit.findRootBone(UnitDisplayModelType::Normal);
    SceneObject* spine = root ? UnitModels::FindSpineBone(*root) : nullptr;
    if (!spine) return;
    SceneObject& aura = SceneObject::copy(*m_EffectPrefab, spine->position(),
                                          unit.Component::object().rotation() * m_EffectPrefab->localRotation());
    aura.setLocalScale(body->object().localScale() * m_EffectPrefab->localScale());
    // Turned and scaled by unit and body first, then parented with its world pose kept, so the
    // bone's own rotation doesn't tilt the glow.
    aura.setParent(spine, Keep::WORLD);
    // Puts the glow exactly on the bone again.
    aura.setLocalPosition(Vector3(0));
}
