/*
 * Runs a unit's actions through three slots. A request is written into pendingAction, or into
 * bufferedAction while the running skill still holds input back, and updateAction moves the
 * pending one into curAction once per step. Within that step time is counted first, then a
 * finished action ends, then the pending one takes over and is updated. Replaced action objects go
 * to a small pool by kind and are filled again on reuse. A freeze, held by a counter or an end
 * time, swaps the current action for idle unless the unit is dying or being hit, and switches the
 * animators off.
 */
#include "game/battle/units/actions/unit_actions.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/time/clocks.h"
#include "game/battle/effects/config_controlled_sfx.h"
#include "game/battle/units/actions/action_falling.h"
#include "game/battle/units/actions/action_idle.h"
#include "game/battle/units/actions/action_move.h"
#include "game/battle/units/actions/action_skill.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/battle/units/unit_floor_detect.h"
#include "game/core/util/vector3b.h"
#include "game/tables/skills/skill_event_info.h"
#include "game/tables/units/unit_info.h"

namespace {

using Maker = std::unique_ptr<Action> (*)(Unit&, ActionEnum);

template<class T>
std::unique_ptr<Action> make(Unit& unit, ActionEnum kind)
{
    return std::make_unique<T>(unit, kind);
}

// Indexed by the value of ActionEnum, so the rows must stand in the order of the enum. The
// assertion below compares only the number of rows; two swapped rows would still compile and build
// the wrong class.
constexpr Maker MAKERS[] = {
    nullptr,                   // NONE
    make<ActionIdle>,          // IDLE
    make<ActionDie>,           // DIE
    make<ActionBeingHit>,      // BEING_HIT
    make<ActionMove>,          // WALK
    make<ActionMeleeAttack>,   // MELEE_ATTACK
    make<ActionSkillAttack>,   // SKILL_ATTACK
    make<ActionDashStep>,      // DASH_STEP
    make<ActionSkillAttackAI>, // SKILL_ATTACK_AI
    make<ActionTransform>,     // TRANSFORM
    make<ActionDriftMove>,     // RUN
    make<ActionSpecialIdle>,   // SPECIAL_IDLE
    make<ActionLanding>,       // LANDING
};
static_assert(std::size(MAKERS) == ActionEnumInfo::ACTION_COUNT);

// Decides where an action may be cast to ActionSkill. The casts are unchecked, so a kind listed
// here must be built from a class derived from ActionSkill.
bool isSkill(ActionEnum kind)
{
    switch (kind) {
    case ActionEnum::MELEE_ATTACK:
    case ActionEnum::SKILL_ATTACK:
    case ActionEnum::DASH_STEP:
    case ActionEnum::SKILL_ATTACK_AI:
    case ActionEnum::TRANSFORM: return true;
    default: return false;
    }
}

// Tables may be shorter than the enum. A kind beyond the end gives a default value: with 5
// entries, LANDING (12) yields an empty clip or false instead of reading past the list.
template<class List>
auto entryOf(const List& list, ActionEnum kind)
{
    return size_t(kind) < list.size() ? list[size_t(kind)] : typename List::value_type{};
}

}

// Defined here and not in the header, because destroying the unique_ptr members needs the complete
// Action type, which the header only declares.
UnitActions::UnitActions() = default;
UnitActions::~UnitActions() = default;
// The cast is unchecked: it holds as long as each UnitActions is the base part of a Unit.
Unit& UnitActions::unit() { return static_cast<Unit&>(*this); }

// ---- what it does

Action* UnitActions::LatestAction() const { return pendingAction ? pendingAction.get() : curAction.get(); }

ActionEnum UnitActions::LatestActionEnum() const
{
    const Action* latest = LatestAction();
    return latest ? latest->actionEnum : ActionEnum::NONE;
}

ActionEnum UnitActions::BufferedActionEnum() const
{
    return bufferedAction ? bufferedAction->actionEnum : ActionEnum::NONE;
}

// Looks at the running action only. While a skill is still pending, this returns the skill before
// it, or null if that was no skill.
SkillInfo* UnitActions::CurActionSkillInfo() const
{
    return curAction && isSkill(curAction->actionEnum) ? static_cast<ActionSkill&>(*curAction).skillInfo.get()
                                                       : nullptr;
}

SkillEventInfo* UnitActions::CurActionSkillEventInfo() const
{
    return curAction && isSkill(curAction->actionEnum) ? static_cast<ActionSkill&>(*curAction).skillEventInfo.get()
                                                       : nullptr;
}

float UnitActions::CurActionPlaySpeed() const { return curAction ? curAction->curPlaySpeed() : 1; }
int UnitActions::CurNormalAttackSeq() const { return curAction ? curAction->NormalAttackSeq() : -1; }

// The latest action decides, so a pending one that refuses input blocks a new request even if the
// running one would allow it. A unit without any action accepts, a frozen one does not.
bool UnitActions::isAcceptingAction() const
{
    const Action* latest = LatestAction();
    return !controlDisabled && (!latest || latest->isAcceptingAction());
}

bool UnitActions::isAcceptingBufferedAction() const
{
    return !controlDisabled && acceptingBufferedActionFlag != Buffering::CLOSED;
}

// A pending action makes this false, since the death that is running is about to be replaced or
// restarted.
bool UnitActions::isDyingFinish() const
{
    return !pendingAction && curAction && curAction->actionEnum == ActionEnum::DIE && curAction->getSubStep() > 0;
}

bool UnitActions::isWakingUp() const
{
    return !pendingAction && curAction && curAction->actionEnum == ActionEnum::BEING_HIT && !curAction->isFinish() &&
           curAction->getSubStep() > 0;
}

const SkillEvent* UnitActions::getNextAttackEvent() const
{
    if (!curAction || curAction->actionEnum != ActionEnum::MELEE_ATTACK) return nullptr;
    return static_cast<ActionSkill&>(*curAction).nextAttackEvent;
}

// Played time advances only in updateAction, so the clock time since then is added. For an event
// at 0.8 with 0.5 played and 0.1 passed since the update, 0.2 remains. A negative result means
// that the event is over.
float UnitActions::getEventTimeFromNow(float eventTime) const
{
    return eventTime - (curActionPlayedTime + float(clocks().game() - lastUpdateCurActionTime));
}

// ---- spare ones

std::unique_ptr<Action> UnitActions::allocAction(ActionEnum kind)
{
    // Each kind owns ALLOC_ACTION neighbouring slots: DIE, with value 2, has slots 4 and 5. Moving
    // the object out empties its slot, which marks it as free for releaseAction.
    for (int spare = 0; spare < ALLOC_ACTION; ++spare)
        if (auto& slot = m_AllocActionArray[size_t(int(kind) * ALLOC_ACTION + spare)]) return std::move(slot);
    // NONE has no maker and gives null. place dereferences the result, so its callers must have
    // ruled out NONE by then.
    const Maker maker = MAKERS[size_t(kind)];
    return maker ? maker(unit(), kind) : nullptr;
}

// Takes null as well, so callers can hand over a slot without looking. If both spare slots of the
// kind are taken, the object is destroyed when this returns.
void UnitActions::releaseAction(std::unique_ptr<Action> action)
{
    if (!action) return;
    action->release();
    for (int spare = 0; spare < ALLOC_ACTION; ++spare)
        if (auto& slot = m_AllocActionArray[size_t(int(action->actionEnum) * ALLOC_ACTION + spare)]; !slot) {
            slot = std::move(action);
            return;
        }
}

// An object of the right kind stays in the slot with its old contents and without release().
// Callers that pass data must therefore fill it again, while a repeated death can still read its
// earlier direction.
Action& UnitActions::place(std::unique_ptr<Action>& slot, ActionEnum kind)
{
    if (!slot || slot->actionEnum != kind) {
        std::unique_ptr<Action> next = allocAction(kind);
        releaseAction(std::move(slot));
        slot = std::move(next);
    }
    return *slot;
}

// ---- queueing

void UnitActions::setPendingAction(ActionEnum kind)
{
    switch (kind) {
    case ActionEnum::DIE: {
        // If it is dying already, the first push stays.
        const bool isFalling = pendingAction && pendingAction->actionEnum == kind;
        // isFalling has to be read before this call, because afterwards the slot holds a DIE in
        // either case. Without it, a recycled object could bring along the direction of an earlier
        // death.
        auto& dying = static_cast<ActionDie&>(place(pendingAction, kind));
        dying.reinit(isFalling ? dying.impactDirection : Vector3(0));
        break;
    }
    case ActionEnum::IDLE:
    case ActionEnum::SPECIAL_IDLE:
    case ActionEnum::LANDING: place(pendingAction, kind); break;
    // The remaining kinds need a vector, hit data or a skill and have their own overloads.
    // Returning here leaves an action that is already pending untouched.
    default: return;
    }
    pendingAction->onPendingAction();
}

void UnitActions::fill(Action& action, const Vector3& vector)
{
    if (action.actionEnum == ActionEnum::DIE) {
        auto& dying = static_cast<ActionDie&>(action);
        // A zero vector means that no direction is given, so the one already in the object stays.
        dying.reinit(vector == Vector3(0) ? dying.impactDirection : vector);
        return;
    }
    auto& move = static_cast<ActionMove&>(action);
    move.reinit(vector);
    // A speed of 0 counts as not set and is replaced by the walking speed of the unit's table
    // entry. Without an entry it stays 0.
    if (action.actionEnum == ActionEnum::WALK && move.moveAnimationSpeed == 0)
        if (const CharBaseInfo* info = unit().charInfo()) move.moveAnimationSpeed = info->walkAnimationSpeed;
}

void UnitActions::setPendingAction(ActionEnum kind, const Vector3& vector)
{
    if (!isMove(kind) && kind != ActionEnum::DIE) return;
    fill(place(pendingAction, kind), vector);
    pendingAction->onPendingAction();
}

void UnitActions::setPendingAction(ActionEnum kind, IAttacker*, const AttackHitData& hitData,
                                   const Vector3& impactVelocity)
{
    if (kind != ActionEnum::BEING_HIT) return;
    static_cast<ActionBeingHit&>(place(pendingAction, kind)).reinit(hitData, impactVelocity);
    pendingAction->onPendingAction();
}

// The meaning of charSkillId depends on the kind: for a melee attack it is the step of the combo,
// for the two skill attacks it is passed on as the id. Dashes and transformations use neither id
// nor level and run at level 1.
void UnitActions::fill(Action& action, SkillInfo* skillInfo, float eulerAngleY, int charSkillId, int skilllevel)
{
    auto& skill = static_cast<ActionSkill&>(action);
    switch (action.actionEnum) {
    case ActionEnum::MELEE_ATTACK:
        skill.reinit_skill(skillInfo, eulerAngleY, 1);
        skill.setNormalAttackSeq(charSkillId);
        break;
    case ActionEnum::SKILL_ATTACK:
        skill.reinit_skill(skillInfo, eulerAngleY, skilllevel);
        static_cast<ActionSkillAttack&>(skill).reinit(charSkillId);
        break;
    case ActionEnum::SKILL_ATTACK_AI:
        // An AI skill starts out with the unit's ready skill; the skill it was asked for goes into
        // the second reinit along with its id and level. Both queueing methods therefore refuse
        // this kind while readySkillInfo is null.
        skill.reinit_skill(unit().readySkillInfo.get(), eulerAngleY, 1);
        static_cast<ActionSkillAttackAI&>(skill).reinit(skillInfo, charSkillId, skilllevel);
        break;
    default: skill.reinit_skill(skillInfo, eulerAngleY, 1);
    }
}

void UnitActions::setPendingAction(ActionEnum kind, SkillInfo* skillInfo, float eulerAngleY, int charSkillId,
                                   int skilllevel)
{
    // Refusals come before place, so a bad request does not destroy the action that is already
    // pending.
    if (!isSkill(kind) || !skillInfo || (kind == ActionEnum::SKILL_ATTACK_AI && !unit().readySkillInfo)) return;
    fill(place(pendingAction, kind), skillInfo, eulerAngleY, charSkillId, skilllevel);
    // The cost is taken when the action is queued, not when it starts, and only after fill has set
    // the skill. Whether the unit can afford it is not asked here, so callers have to ask first.
    pendingAction->paySkillCost();
    pendingAction->onPendingAction();
}

void UnitActions::setBufferedAction(ActionEnum kind, SkillInfo* skillInfo, float eulerAngleY, int charSkillId,
                                    int skilllevel, SceneObject* movingTarget, std::function<void()> onPendAction)
{
    if (!isSkill(kind) || !skillInfo || (kind == ActionEnum::SKILL_ATTACK_AI && !unit().readySkillInfo)) return;
    // With AT_ONCE nothing is stored: the input becomes pending now or is dropped. The callback
    // runs only if the action really was queued.
    if (acceptingBufferedActionFlag == Buffering::AT_ONCE) {
        if (pendingAction && !pendingAction->isAcceptingAction()) return;
        if (!canPaySkillCost(kind, skillInfo, charSkillId, skilllevel)) return;
        setPendingAction(kind, skillInfo, eulerAngleY, charSkillId, skilllevel);
        if (onPendAction) onPendAction();
        return;
    }
    // Input is stored under CLOSED as well as WAITS, and newer input replaces older. Nothing is
    // paid yet; setPendingActionFromBufferred checks and pays later.
    fill(place(bufferedAction, kind), skillInfo, eulerAngleY, charSkillId, skilllevel);
    const bool follows = kind == ActionEnum::MELEE_ATTACK || kind == ActionEnum::SKILL_ATTACK;
    bufferedActionMovingTarget = follows ? movingTarget : nullptr;
    bufferedActionOnPendAction = std::move(onPendAction);
}

void UnitActions::setBufferedAction(ActionEnum kind, const Vector3& vector)
{
    if (!isMove(kind) && kind != ActionEnum::DIE) return;
    if (acceptingBufferedActionFlag == Buffering::AT_ONCE) {
        if (!pendingAction || pendingAction->isAcceptingAction()) setPendingAction(kind, vector);
        return;
    }
    fill(place(bufferedAction, kind), vector);
    // Target and callback belong to the skill that was buffered before. If they stayed, this move
    // would turn to that target and report that skill as queued.
    bufferedActionMovingTarget = nullptr;
    bufferedActionOnPendAction = nullptr;
}

void UnitActions::setPendingActionFromBufferred()
{
    if (!bufferedAction || acceptingBufferedActionFlag == Buffering::AT_ONCE) return;
    // The buffered action is kept here, so a later call can try again. Past this point it is
    // either queued or given up.
    if (pendingAction && !pendingAction->isAcceptingAction()) return;
    // Both members are emptied before anything else happens. The callback runs last and may buffer
    // new input, which must not be wiped by this call.
    const Ref<SceneObject> target = std::exchange(bufferedActionMovingTarget, nullptr);
    const std::function<void()> onPendAction = std::exchange(bufferedActionOnPendAction, nullptr);
    std::unique_ptr<Action> next = std::move(bufferedAction);
    // Checked before the old pending action is released, so a buffered one that cannot be paid or
    // would be dropped leaves the queue as it was.
    if (!next->canPaySkillCost() || isRunningAlready(next->actionEnum)) {
        releaseAction(std::move(next));
        return;
    }
    releaseAction(std::move(pendingAction));
    // Aims at where the target is now, not where it was when the input came in, since it may have
    // moved during the wait.
    if (target) {
        const SceneObject& object = unit().object();
        next->setEulerAngleY(
            Vector3B::EulerY(object.position(), target->position(), anglesOf(object.rotation()).y, 0.001f));
    }
    pendingAction = std::move(next);
    pendingAction->paySkillCost();
    pendingAction->onPendingAction();
    if (onPendAction) onPendAction();
}

void UnitActions::clearBufferedAction()
{
    releaseAction(std::move(bufferedAction));
    bufferedActionMovingTarget = nullptr;
    bufferedActionOnPendAction = nullptr;
}

// A running dash or transformation would drop a second one that is already paid.
bool UnitActions::isRunningAlready(ActionEnum kind) const
{
    // handOver discards a pending action of the running kind unless it retriggers. With
    // forceAcceptActionAfterDisable set it starts the second one anyway, so nothing would be lost
    // and the answer is no.
    return (kind == ActionEnum::DASH_STEP || kind == ActionEnum::TRANSFORM) && curAction &&
           curAction->actionEnum == kind && !curAction->isFinish() && !forceAcceptActionAfterDisable;
}

bool UnitActions::canPaySkillCost(ActionEnum kind, SkillInfo* skillInfo, int charSkillId, int skilllevel)
{
    // Melee and AI skill attacks pass without a look at the cost or at skillInfo.
    if (kind != ActionEnum::SKILL_ATTACK && kind != ActionEnum::DASH_STEP && kind != ActionEnum::TRANSFORM) return true;
    return skillInfo && !isRunningAlready(kind) && unit().attrib().canPaySkillCost(charSkillId, skillInfo, skilllevel);
}

void UnitActions::EnqueuePendingActionSnapShot(const NLPendingActionSnapShot& snapShot)
{
    // Only the owner of a networked unit records what it did; for other units the snapshot is
    // dropped.
    if (unit().IsNetworkUnit() && unit().IsNetworkOwner()) m_SnapShotQueue.push_back(snapShot);
}

// ---- the machine

void UnitActions::updateAction()
{
    // Counts this step at the speed of the action that ran during it: a step of 0.02 at speed 1.5
    // adds 0.03. This must come before the handover, which sets the time to 0, so a new action
    // gets its first onUpdate at time 0.
    const float played = float(clocks().step()) * CurActionPlaySpeed();
    curActionPlayedDeltaTime = played;
    curActionPlayedTime += played;
    lastUpdateCurActionTime = clocks().game();
    measureAnimation();
    // endCurrent leaves something pending, idle if nothing else, so the next line starts a
    // successor within the same step.
    if (curAction && curAction->isFinish()) endCurrent();
    if (pendingAction) handOver();
    if (curAction) curAction->onUpdate();
    unit().updateImpactVelocity();
}

void UnitActions::playOn(const std::string& animationName)
{
    curActionAnimationName = animationName;
    // The real length is not known yet, so a placeholder of 1 is added to the time played. With
    // 0.7 played this gives 1.7; if the animation turns out to last 1.2, measureAnimation adds 1.2
    // - 1 and gets 1.9, which is 0.7 + 1.2.
    curActionAnimationLength = curActionPlayedTime + UNKNOWN_ANIM_DURATION;
    curActionAnimationLengthUnknown = true;
}

void UnitActions::endAnimationAt(float actionTime)
{
    curActionAnimationLength = actionTime;
    // Clearing the flag keeps measureAnimation from adding the animation's own length to the time
    // set here.
    curActionAnimationLengthUnknown = false;
}

void UnitActions::measureAnimation()
{
    Animator* body = unit().TargetAnimatorComponent();
    if (!body) return;
    if (curActionAnimationLengthUnknown) {
        // During a transition the state being entered is the one that counts. Until its tag
        // matches the expected name, the method returns early, so the previous animation is
        // neither measured nor given the new action's speed.
        const Animator::State state = body->isInTransition() ? body->nextState() : body->state();
        if (!state.id || state.tag != curActionAnimationName) return;
        curActionAnimationLength += state.length - UNKNOWN_ANIM_DURATION;
        curActionAnimationLengthUnknown = false;
    }
    body->speed = CurActionPlaySpeed();
}

void UnitActions::endCurrent()
{
    unit().StopSound(UnitModels::SoundSourceUse::ACTION);
    // Called while the action is still in its slot and before idle is queued, so onEnd can queue a
    // successor of its own.
    curAction->onEnd();
    dropCurrent();
    // Input that is still buffered now is lost, because the handover that follows clears it.
    acceptingBufferedActionFlag = Buffering::CLOSED;
    if (!pendingAction) setPendingAction(ActionEnum::IDLE);
}

void UnitActions::dropCurrent() { releaseAction(std::move(curAction)); }

void UnitActions::handOver()
{
    const ActionEnum kind = pendingAction->actionEnum;
    // The same kind again does not restart the action. A running move just takes over the new
    // velocity, and the pending object goes back to the pool.
    if (curAction && curAction->actionEnum == kind && !pendingAction->IsRetriggering() &&
        !forceAcceptActionAfterDisable) {
        if (isMove(kind))
            static_cast<ActionMove&>(*curAction).reinit(static_cast<ActionMove&>(*pendingAction).velocity);
        releaseAction(std::move(pendingAction));
        return;
    }
    if (curAction) {
        // The successor is still in pendingAction at this moment, so onCancel can see what comes
        // next.
        curAction->onCancel();
        dropCurrent();
    }
    curAction = std::move(pendingAction);
    curActionAnimationName = curAction->getAnimationName();
    curActionAnimationLength = UNKNOWN_ANIM_DURATION;
    curActionAnimationLengthUnknown = true;
    if (unit().TargetAnimatorComponent()) unit().TargetAnimatorComponent()->speed = 1;

    // Idling and moving keep the transformed model; other actions return the unit to its normal
    // one. This must happen before the sound starts, which is chosen by the transform state.
    if (unit().getTransformState() && kind != ActionEnum::IDLE && !isMove(kind)) {
        unit().switchDisplayModel(UnitDisplayModelType::Normal);
        unit().setTransformState(false);
    }
    curActionPlayedTime = 0;
    curActionPlayedDeltaTime = 0;
    lastUpdateCurActionTime = clocks().game();
    unit().setBonesOutdate();
    // The resets stand before onStart, because onStart may open buffering or change the animation
    // for the new action, and later resets would undo that.
    forceAcceptActionAfterDisable = false;
    acceptingBufferedActionFlag = Buffering::CLOSED;
    clearBufferedAction();
    curAction->onStart();
    startActionSound();
}

void UnitActions::startActionSound()
{
    using Use = UnitModels::SoundSourceUse;
    Unit& self = unit();
    auto* source = self.object().get<SoundSource>();
    const CharBaseInfo* info = self.charInfo();
    if (!source || !info) return;
    if (!ConfigControlledSFX::isFightHeard()) return self.StopSound(Use::ACTION);
    const ActionEnum kind = curAction->actionEnum;
    const bool other = self.getTransformState();
    Ref<SoundClip> clip = refAs<SoundClip>(entryOf(other ? info->transformSoundEffects : info->soundEffects, kind));
    const bool looped = entryOf(other ? info->transformSoundEffectsLooped : info->soundEffectsLooped, kind);
    // A unit without a floor detector counts as standing on the ground. In flight only the clip
    // changes; whether it loops still comes from the entry of the action's kind.
    const bool flies = self.unitFloorDetectComponent && !self.unitFloorDetectComponent->isGround;
    if (isMove(kind) && flies) clip = refAs<SoundClip>(other ? info->transformFlySoundEffect : info->flySoundEffect);

    // The same loop is already playing for an action, so it goes on without starting from the
    // beginning.
    if (clip && looped && source->clip == clip && source->loop && self.AudioPlaying() == Use::ACTION) {
        source->volume = 1;
        return;
    }
    self.StopSound(Use::ACTION);
    if (!clip) return;
    if (!looped) return source->playOnce(clip);
    source->clip = clip;
    source->loop = true;
    source->volume = 1;
    source->play();
    self.setAudioPlaying(Use::ACTION);
}

// ---- the freeze

void UnitActions::addControlDisabledTime(float seconds)
{
    const double end = clocks().game() + double(seconds);
    // A timed freeze is already running, so the later end wins and times do not add up: with an
    // end at 12.0, a request ending at 11.5 changes nothing.
    if (controlDisabledExpireTime > 0) {
        controlDisabledExpireTime = std::max(controlDisabledExpireTime, end);
        return;
    }
    controlDisabledExpireTime = end;
    controlDisableOn();
}

void UnitActions::addControlDisabledCount()
{
    if (controlDisabledCount++ == 0) controlDisableOn();
}

void UnitActions::decControlDisabledCount()
{
    // Each call must match one addControlDisabledCount. The unit stays frozen while other holders
    // or a timed freeze remain.
    --controlDisabledCount;
    updateControlDisabled();
}

void UnitActions::controlDisableOn()
{
    if (controlDisabled) return;
    const ActionEnum latest = LatestActionEnum();
    // Deaths and hits keep their action and merely stand still; anything else is cancelled in
    // favour of idle.
    if (latest != ActionEnum::DIE && latest != ActionEnum::BEING_HIT) {
        setPendingAction(ActionEnum::IDLE); // before onCancel, which looks at the next action
        if (curAction) {
            curAction->onCancel();
            dropCurrent();
        }
        unit().StopSound(UnitModels::SoundSourceUse::ACTION); // no steps in a cage
    }
    controlDisabled = true;
    for (auto& body : unit().DisplayModelAnimatorComponents())
        if (body) body->setEnabled(false);
}

void UnitActions::updateControlDisabled()
{
    // Counter and time must both have run out. updateAction does not call this, so a timed freeze
    // ends with the first call after its end.
    if (!controlDisabled || controlDisabledCount > 0 || clocks().game() < controlDisabledExpireTime) return;
    controlDisabled = false;
    // Zero marks that no timed freeze is running. Otherwise the next addControlDisabledTime would
    // only move the end and not freeze the unit.
    controlDisabledExpireTime = 0;
    for (auto& body : unit().DisplayModelAnimatorComponents())
        if (body) body->setEnabled(true);
}
