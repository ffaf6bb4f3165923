/*
 * Keeps one copied model in step with the unit it is told to show. Show notes the wanted model,
 * enabled replaces what is loaded when it differs, and Load fetches the resource and makes the
 * copy; Release undoes both. While the figure is hidden, Show only notes the wish and the next
 * enabled acts on it.
 */
#include "game/hub/team_figure.h"

#include "engine/animation/animator.h"
#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "game/account/roster/net_unit_info.h"
#include "game/assets/references/dyn_loaded_res.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(TeamFigure) {}
DESCRIBE(TurnByDrag) { FIELDS(target); }

void TeamFigure::Show(const NetUnitInfo& unit)
{
    const CharInfo* info = unit.charInfo();
    DynLoadedAnimator* model = info ? info->modelPrefabRef.get() : nullptr;
    // Nothing to do if this model already stands here, or if none is wanted and none was before.
    if (model == m_Wanted.get() && (m_Model || !model)) return;
    m_Wanted = model;
    if (isActiveAndEnabled()) enabled();
}

void TeamFigure::enabled()
{
    if (m_Wanted == m_Loaded && m_Model) return;
    stopAllTasks();
    Release();
    if (m_Wanted) start(Load());
}

// A load that is cut off leaves nothing behind: the next showing begins it anew.
void TeamFigure::disabled()
{
    if (!m_Model) Release();
}

void TeamFigure::destroyed() { Release(); }

void TeamFigure::Release()
{
    // The copy goes before the resource it was made from is freed.
    if (m_Model) m_Model->object().destroy();
    m_Model = nullptr;
    if (m_Loaded) m_Loaded->freeRes();
    m_Loaded = nullptr;
}

Task TeamFigure::Load()
{
    // Noted before the wait, so that Release can free the resource even when the load is cut off.
    m_Loaded = m_Wanted;
    co_await m_Loaded->loadRes();
    const Animator* model = m_Loaded ? m_Loaded->getResLoaded() : nullptr;
    if (model) m_Model = &SceneObject::copy(*model, object());
}

void TeamFigure::Act()
{
    if (m_Model && m_Acting.done()) m_Acting = start(Perform());
}

Task TeamFigure::Perform()
{
    constexpr int STAND = 1, STRIKE = 5, SKILL = 6;
    const int act = chance().whole(0, 7); // four blows and three skills
    m_Model->setInt("action", act < 4 ? STRIKE : SKILL);
    // Each kind counts from 0: act 2 is blow 2, act 5 is skill 1.
    m_Model->setInt(act < 4 ? "normalAttackSeq" : "skillIndex", act < 4 ? act : act - 4);
    m_Model->setTrigger("triggerAction");
    // Gives the trigger time to take effect; the time read next could otherwise still belong to
    // the old state.
    co_await seconds(0.1);
    while (m_Model && m_Model->state().time < 0.95) co_await nextFrame();
    if (m_Model) m_Model->setInt("action", STAND);
}

void TurnByDrag::OnDrag(PointerEvent& event)
{
    constexpr float DEGREES_PER_PIXEL = 0.5f;
    target->setLocalRotation(rotationFromAngles(0, -event.movement.x * DEGREES_PER_PIXEL, 0) * target->localRotation());
}
