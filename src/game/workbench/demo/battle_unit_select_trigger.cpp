/*
 * Marks a machine with an indicator and a coloured rim, and reports a press on it while it can be
 * a target. SetTargetable and SetPlayerTurn both set indicators, flag and outline together, so the
 * later call wins. The rims are copies of the body's skinned parts, made when EnableOutline first
 * finds a body and switched on and off from then on.
 */
#include "game/workbench/demo/battle_unit_select_trigger.h"

#include "engine/animation/animator.h"
#include "engine/object/static.h"
#include "engine/render/mesh_renderer.h"
#include "game/battle/units/unit.h"
#include "game/ui/widgets/parts.h"
#include "game/workbench/demo/bs_battle_unit_attrib.h"

DESCRIBE(BattleUnitSelectTrigger)
{
    FIELDS(m_HighlightShader, unitAttrib);
    OPTIONAL_FIELDS(playerIndicator, targetIndicator);
}

// One event serves all machines, so a listener learns from the side and the position which one was
// pressed.
Event<SideIndex, PositionIndex>& BattleUnitSelectTrigger::onBattleUnitClicked()
{
    static Static<Event<SideIndex, PositionIndex>> s_Clicked;
    return *s_Clicked;
}

void BattleUnitSelectTrigger::SetTargetable(bool canTarget)
{
    show(playerIndicator, false);
    show(targetIndicator, canTarget);
    m_CanTarget = canTarget;
    EnableOutline(canTarget);
}

void BattleUnitSelectTrigger::SetPlayerTurn()
{
    show(playerIndicator, true);
    show(targetIndicator, false);
    m_CanTarget = false;
    EnableOutline(true);
}

void BattleUnitSelectTrigger::OnPress()
{
    // The machine whose turn it is has an outline too, but SetPlayerTurn clears the flag, so
    // pressing it sends nothing.
    if (m_CanTarget) onBattleUnitClicked()(unitAttrib->SideIndex, unitAttrib->PosIndex);
}

void BattleUnitSelectTrigger::EnableOutline(bool isEnable)
{
    Animator* body = unitAttrib && unitAttrib->ActionUnit ? unitAttrib->ActionUnit->TargetAnimatorComponent() : nullptr;
    // Without a body nothing is made, and the next call tries again.
    if (!body) return;
    if (m_HighlightRendererList.empty()) MakeOutlines(body->object());
    // A rim is an object of its own beside its part, so it would stay visible around a part that
    // is switched off. The part's state is read at this call only.
    for (const Outline& outline : m_HighlightRendererList)
        show(outline.rim, isEnable && outline.part && outline.part->isOn());
}

void BattleUnitSelectTrigger::MakeOutlines(SceneObject& body)
{
    constexpr float WIDTH = 0.0016f;
    const bool isEnemy = unitAttrib->SideIndex != SideIndex::PLAYER_SIDE;
    const Color color = toFloats(isEnemy ? Color32{255, 47, 47, 255} : Color32{124, 233, 255, 255});
    for (const SkinnedRenderer* part : body.getBelow<SkinnedRenderer>()) {
        SkinnedRenderer& rim = SceneObject::copy(*part, *part->object().parent());
        rim.object().setName("Outline");
        // The copy brings along whatever hangs below the part, and that would then exist twice.
        for (SceneObject* child : rim.object().children()) child->destroy();
        // The shader may change only on the copy's own materials, or the part itself would lose
        // its look.
        for (const Ref<Material>& material : rim.ownMaterials()) material->setShader(m_HighlightShader);
        // Starts from the part's own overrides, so the outline values are added to them rather
        // than replacing them.
        ShaderValues look = part->overrides();
        look.set("_Outline", WIDTH);
        look.set("_OutlineColor", color);
        rim.setOverrides(std::move(look));
        rim.shadow = false;
        m_HighlightRendererList.push_back({&rim.object(), &part->object()});
    }
}
