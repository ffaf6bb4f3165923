/*
 * Shows a character or NPC as a model in the interface and plays single animations on it. Show()
 * removes the former model and starts Create(), which loads the files, copies a prefab, fills in
 * its data and switches it on once prepared. m_IsCreating stays set while a build is unfinished,
 * even when the component is disabled, so enabled() can start it again. m_AcceptsAction is off
 * while an animation task is running and must be set again when the task ends or is cut off.
 */
#include "game/battle/models/ui_char_model_rt_loader.h"

#include "engine/animation/animator.h"
#include "engine/math/random.h"
#include "engine/physics/body.h"
#include "engine/physics/character_controller.h"
#include "engine/render/camera.h"
#include "game/account/roster/net_unit_info.h"
#include "game/battle/units/actions/action_enum.h"
#include "game/battle/units/actions/animator_parameter.h"
#include "game/battle/units/attributes/char_attrib_cpn.h"
#include "game/battle/units/attributes/npc_attrib_cpn.h"
#include "game/battle/units/fight_sign.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_controller_base.h"
#include "game/core/util/game_object_state_monitor.h"
#include "game/tables/units/unit_info.h"

DESCRIBE(UICharModelRTLoader)
{
    FIELDS(m_PlayerUnitPrefab, m_npcUnitPrefab, m_ModelBase, m_EnableOffset, isDisplayModel);
    OPTIONAL_FIELDS(m_ModelCam, m_FieldOfViewBig);
}

// ---- what is shown

void UICharModelRTLoader::SetCharInfo(CharBaseInfo* targetInfo, float)
{
    // The same character is built anew if it was last shown with a record, since this call shows
    // it without one.
    if (m_Info.get() != targetInfo || m_Attrib) Show(targetInfo, nullptr);
}

void UICharModelRTLoader::SetCharAttrib(std::shared_ptr<NetUnitInfo> targetAttrib, float)
{
    // Compares the pointers, so values changed inside the same record don't rebuild the model.
    if (object().isActive() && targetAttrib != m_Attrib)
        Show(targetAttrib ? targetAttrib->charInfo() : nullptr, targetAttrib);
}

void UICharModelRTLoader::Show(CharBaseInfo* info, std::shared_ptr<NetUnitInfo> attrib)
{
    // Running tasks use the model and m_Info across frames, so they must stop before both are
    // cleared.
    stopAllTasks();
    DestroyCharModel();
    m_Info = info;
    m_Attrib = std::move(attrib);
    // Set after DestroyCharModel(), which resets it. If the component is inactive the flag stays,
    // and enabled() starts the build later.
    m_IsCreating = info;
    m_AcceptsAction = info;
    if (m_IsCreating && isActiveAndEnabled()) start(Create());
}

void UICharModelRTLoader::DestroyCharModel()
{
    Remove();
    m_Info = nullptr;
    m_Attrib = nullptr;
    m_IsCreating = false;
    m_AcceptsAction = false;
}

// The body's files are given back once the body is really gone.
void UICharModelRTLoader::Remove()
{
    const auto uses = std::exchange(m_Uses, nullptr);
    if (!m_Model) return;
    // The handler is empty on purpose: its capture keeps the files in use until the monitor lets
    // go of it. Without a monitor they are released when this method returns.
    if (auto* monitor = m_Model->get<GameObjectStateMonitor>()) monitor->destroyEvent.add([uses] {});
    m_Model->setOn(false);
    m_Model->destroy();
    m_Model = nullptr;
}

Task UICharModelRTLoader::Create()
{
    constexpr float FIELD_OF_VIEW = 24;
    std::shared_ptr<NetUnitInfo> record;
    CharInfo* owned = dynamic_cast<CharInfo*>(m_Info.get());
    if (owned) {
        // A copy, so that setting the id below doesn't change the caller's record. Without one,
        // default values are used.
        record = m_Attrib ? std::make_shared<NetUnitInfo>(*m_Attrib) : std::make_shared<NetUnitInfo>();
        record->CharInfoId = owned->charInfoId;
        if (m_ModelCam) m_ModelCam->fieldOfView = owned->IsBigTarvex ? m_FieldOfViewBig : FIELD_OF_VIEW;
    }
    m_Uses = std::make_shared<std::vector<AssetUse>>();
    m_Uses->emplace_back(*m_Info);
    while (!m_Uses->back().done()) co_await nextFrame();
    // After a failed load there is no model and no build pending, so IsReady() stays false and
    // enabling again doesn't retry.
    if (!m_Info->isLoadResSuccess()) {
        m_IsCreating = false;
        co_return;
    }

    m_Model = &SceneObject::copy(owned ? *m_PlayerUnitPrefab : *m_npcUnitPrefab, *m_ModelBase);
    m_Model->setLocalPosition({0, showModelOffsetY(), 0});
    m_Model->setLocalRotation(NO_ROTATION);
    // A prefab gets data for whichever attribute component it has; this is done before the wait
    // for the unit's preparation.
    if (auto* attrib = m_Model->get<CharAttribCPN>()) attrib->charUnitInfo = record;
    if (auto* attrib = m_Model->get<NPCAttribCPN>()) attrib->m_NPCInfo = dynamic_cast<NPCInfo*>(m_Info.get());
    // Remove() ties the release of the files to this monitor, so one is added if the prefab has
    // none.
    if (!m_Model->get<GameObjectStateMonitor>()) m_Model->add<GameObjectStateMonitor>();
    for (IFightSign* sign : m_Model->getBelow<IFightSign>()) sign->takeAway();
    Unit& unit = *m_Model->get<Unit>();
    if (isDisplayModel) Quieten(unit);
    unit.setInactiveOnStartDone();
    while (m_Model && !unit.PrepareModelDone()) co_await nextFrame();
    // The model can be gone after the wait, and unit would then refer to something destroyed.
    if (!m_Model) co_return;
    if (unit.TargetAnimatorComponent()) unit.TargetAnimatorComponent()->posing = Animator::Posing::Always;
    m_Model->setOn(true);
    if (unit.blobShadow) unit.blobShadow->setOn(false);
    // Cleared last: until here disabled() removes the half-finished model, and IsReady() is false.
    m_IsCreating = false;
}

// Keeps a display model in place: walking, gravity and the controllers are off, and it can't be
// targeted. It is declared grounded by hand.
void UICharModelRTLoader::Quieten(Unit& unit)
{
    if (auto* walker = unit.get<CharacterController>()) walker->setEnabled(false);
    unit.setIsGrounded(true);
    if (Body* body = unit.get<Body>()) body->setUseGravity(false);
    for (UnitControllerBase* controller : unit.object().getAll<UnitControllerBase>()) controller->setEnabled(false);
    unit.setUntargetableFlag(true);
}

// What was cut off begins anew, or counts as finished.
void UICharModelRTLoader::disabled()
{
    // An unfinished model is removed but m_IsCreating and m_Info stay, so enabled() can build it
    // again. A finished one is kept, and its stopped animation is closed because the task can no
    // longer do so.
    stopAllTasks();
    if (m_IsCreating)
        Remove();
    else if (m_Model)
        EndAnimation();
}

void UICharModelRTLoader::enabled()
{
    if (m_IsCreating) start(Create());
}

Unit* UICharModelRTLoader::unit() const { return m_Model ? m_Model->get<Unit>() : nullptr; }
bool UICharModelRTLoader::IsReady() const { return !m_IsCreating && unit() && unit()->PrepareModelDone(); }
float UICharModelRTLoader::showModelOffsetY() const { return m_EnableOffset && m_Info ? m_Info->showModelOffset : 0; }

void UICharModelRTLoader::SetEnableModelOffset(bool isEnable)
{
    m_EnableOffset = isEnable;
    StandBack();
}

void UICharModelRTLoader::StandBack()
{
    if (m_Model) m_Model->setLocalPosition({0, showModelOffsetY(), 0});
}

// ---- what it does

void UICharModelRTLoader::EndAnimation()
{
    // Actions are accepted, so no animation is open and there is nothing to close.
    if (m_AcceptsAction) return;
    StandBack();
    if (Unit* shown = unit()) shown->endSkillEvent();
    m_AcceptsAction = true;
}

void UICharModelRTLoader::ModelAnimation()
{
    if (MayMove() && unit()) start(PlayAttack());
}

Task UICharModelRTLoader::PlayAttack()
{
    const Ref<Unit> shown = unit();
    const auto& attacks = m_Info->skillAttacks;
    // Holds places in the skill list, not the skills, because the unit also needs the index. With
    // hostile skills at 0 and 2, picking the second gives index 2.
    std::vector<int> hostile;
    for (size_t i = 0; i < attacks.size(); ++i)
        if (attacks[i] && attacks[i]->targetMask == SkillTargetEnum::HOSTILE) hostile.push_back(int(i));
    if (hostile.empty()) co_return;
    const int index = hostile[size_t(chance().whole(0, int(hostile.size())))];
    shown->setPendingAction(ActionEnum::SKILL_ATTACK, attacks[size_t(index)].get(), 0, index, 1);

    // Set after a skill was found, so that a character without hostile skills isn't left blocked.
    m_AcceptsAction = false;
    const Quaternion rotation = m_Model->localRotation();
    // The skill may move and turn the model. Its rotation is put back in each frame, its position
    // too for display models; others return to their place at the end.
    while (shown && shown->LatestActionEnum() == ActionEnum::SKILL_ATTACK) {
        if (isDisplayModel) StandBack();
        m_Model->setLocalRotation(rotation);
        co_await nextFrame();
    }
    if (m_Model) m_Model->setLocalRotation(rotation);
    StandBack();
    m_AcceptsAction = true;
}

void UICharModelRTLoader::PlayReadyAnimation(float delaySecond)
{
    if (MayMove()) start(PlayReady(delaySecond));
}

Task UICharModelRTLoader::PlayReady(float delaySecond)
{
    // Claimed before the delay, so the waiting time already counts as part of the animation.
    m_AcceptsAction = false;
    // The delay and the loading overlap: with a delay of 0.5 s and a model ready after 2 s, the
    // animation starts after about 2 s. Real time ignores a paused or slowed game.
    co_await realSeconds(delaySecond);
    while (!IsReady()) co_await nextFrame();
    const Ref<Unit> shown = unit();
    Animator* body = shown->TargetAnimatorComponent();
    AnimatorParameter::SetActionEnum(body, ActionEnum::SKILL_ATTACK_AI);
    AnimatorParameter::TriggerSkill(body);
    // Gives the animator a frame to react to the trigger before its state is read below.
    co_await nextFrame();
    if (m_Info->readyCutinSkill) shown->PlaySkillEventSequenceRealtime(*m_Info->readyCutinSkill, 1);
    double length = 1;
    if (body) {
        // During a transition the current state is still the old one, so the length comes from the
        // next. A state without the "Ready" tag leaves the wait at 1 second.
        const Animator::State state = body->isInTransition() ? body->nextState() : body->state();
        if (state.tag == "Ready") length = state.length;
    }
    co_await realSeconds(length);
    if (shown) shown->endSkillEvent();
    m_AcceptsAction = true;
}

void UICharModelRTLoader::PlayHoverAnimation(float delaySecond)
{
    if (MayMove()) start(PlayHover(delaySecond));
}

Task UICharModelRTLoader::PlayHover(float delaySecond)
{
    m_AcceptsAction = false;
    co_await realSeconds(delaySecond);
    while (!IsReady()) co_await nextFrame();
    Unit& shown = *unit();
    // Nothing in this task enables the unit again, so it stays off while the model hovers.
    shown.setEnabled(false);
    AnimatorParameter::SetActionEnum(shown.TargetAnimatorComponent(), ActionEnum::DASH_STEP);
    if (shown.TargetAnimatorComponent()) shown.TargetAnimatorComponent()->play("Hover");
    // Doesn't wait for the animation to end, so another one can be asked for at once.
    m_AcceptsAction = true;
}
