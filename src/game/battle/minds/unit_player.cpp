/*
 * Collects stick and button events as pending requests and turns them into one action per frame.
 * updateInput() reads the stick and lets act() start an action if the unit accepts one; otherwise
 * buffer() stores the next. Requests are dropped once either has handled them and stay for a later
 * frame if neither could. Attacks get their direction from getAttackDir(), which also chooses and
 * releases curTarget. m_HandInputThisFrame decides through isAI() whether this input path or the
 * AI component drives the unit, so updateAutoModeChange() must follow a change of that flag.
 */
#include "game/battle/minds/unit_player.h"

#include "engine/math/random.h"
#include "engine/math/rotation.h"
#include "engine/render/camera.h"
#include "engine/time/clocks.h"
#include "game/battle/attack/attacked_static.h"
#include "game/battle/effects/battle_camera_controller.h"
#include "game/battle/minds/ui_scene_battle.h"
#include "game/battle/minds/unit_ai.h"
#include "game/battle/units/actions/action.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/unit.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/util/vector3b.h"
#include "game/tables/units/unit_info.h"
#include "game/tables/units/weapon_on_hand.h"

DESCRIBE(UnitPlayer)
{
    FIELDS(m_SyncGameConfig);
    OPTIONAL_FIELDS(aiControllerBase);
}

void UnitPlayer::onStart()
{
    const CharBaseInfo* info = unit().charInfo();
    bool isBullet;
    float delay;
    // Measured from the centre of the body, so the radius is added to the weapon's reach; without
    // unit info it counts as 0. isBullet and delay are filled by the call but not used here.
    m_NormalAttackRange = (info ? info->bodyRadius : 0) + unit().calcNormalAttackRange(isBullet, delay);
    // act() and buffer() index into normalAttackSeq, and buffer() divides by its size, so both
    // rely on this test for a non-empty sequence.
    m_CanNormalAttack = unit().MeleeWeaponMotion() && !unit().MeleeWeaponMotion()->normalAttackSeq.empty();
    GameConfigManager& config = *GameConfigManager::I();
    onAutoAimSettingChange();
    onAIPlaySettingChange();
    config.EnableNormalAttackAutoAim.editEvent.add(this, &UnitPlayer::onAutoAimSettingChange);
    config.EnableSkillAttackAutoAim.editEvent.add(this, &UnitPlayer::onAutoAimSettingChange);
    config.EnableAIPlay.editEvent.add(this, &UnitPlayer::onAIPlaySettingChange);
    if (aiControllerBase) aiControllerBase->onStart();
    // Needed even after onAIPlaySettingChange(), which returns early when m_SyncGameConfig is off
    // and then leaves the AI's switches untouched.
    updateAutoModeChange();
}

// ---- what the player touches

void UnitPlayer::handInput()
{
    // Makes isAI() false, so the next updateInput() doesn't return early; the call below tells the
    // AI component at once instead of waiting for that frame.
    m_HandInputThisFrame = true;
    updateAutoModeChange();
}

void UnitPlayer::onJoyStickValueChanged(Vector2 value)
{
    m_MoveVector = value;
    handInput();
}

void UnitPlayer::onJoyStickQuickDrag(Vector2 value)
{
    m_DodgeVector = value;
    m_PendDodge = true;
    handInput();
}

void UnitPlayer::onAttackButtonPressed(bool pressed)
{
    m_HoldNormalAttack = pressed;
    // A new press starts counting from zero, so time from an earlier hold can't make it count as
    // held.
    m_HoldNormalAttackOffset = 0;
    if (pressed) {
        // Remembered apart from the held state, so a tap released before the next frame still
        // gives one attack.
        m_PendNormalAttack = true;
        handInput();
    }
    tryUnfreezeTrap();
}

void UnitPlayer::onAttackButtonOneTimePressed()
{
    m_PendNormalAttack = true;
    handInput();
}

void UnitPlayer::requestSkill(int charSkillIndex, bool pressed)
{
    if (!pressed) return;
    // There is room for one skill request: a second press before the next frame replaces the
    // first. If the slot has no skill, the request stays set but canSkillAttack() refuses it.
    m_PendSkillAttack = true;
    m_CharSkillIndex = charSkillIndex;
    m_PendingSkillInfo = unit().skillAttack(charSkillIndex);
    m_PendingSkilllevel =
        m_PendingSkillInfo ? unit().attrib().getSkilllevel(charSkillIndex, m_PendingSkillInfo.get()) : 0;
    handInput();
}

void UnitPlayer::onTransformButtonPressed(bool pressed)
{
    if (!pressed) return;
    m_PendTransform = true;
    handInput();
}

void UnitPlayer::onDashButtonPressed(bool pressed)
{
    // A dash goes where the stick is held. With the stick at rest the vector is zero, which
    // getDashDir() takes as straight ahead.
    if (pressed) onJoyStickQuickDrag(m_MoveVector);
}

bool UnitPlayer::canSkillAttack() const
{
    return m_PendingSkillInfo && unit().canPaySkillCost(ActionEnum::SKILL_ATTACK, m_PendingSkillInfo.get(),
                                                        m_CharSkillIndex, m_PendingSkilllevel);
}

// ---- once in each frame

void UnitPlayer::updateInput()
{
    // Comes before the early return so that a skill buffered by hand is still followed up when
    // automatic play has resumed.
    if (m_WaitingSkill) tellLostSkill();
    if (isAI() || !unitComponent || !unit().OnStartDone()) return;
    // Cleared here and set again below while the stick or attack button is held or a skill still
    // waits. Its value at the end decides who controls the unit in the next frame.
    m_HandInputThisFrame = false;
    const Stick stick = readStick();
    unit().setMoveVelocity(stick.moveVector);
    bool isHeld = false;
    if (m_HoldNormalAttack) {
        // Compared before this frame's time is added. With steps of 0.15 s the checks see 0, 0.15
        // and 0.30, so the third frame is the first to count as held. Unscaled time keeps the
        // threshold the same in slow motion.
        isHeld = m_HoldNormalAttackOffset >= double(NORMAL_ATTACK_TRIGGER_OFFSET);
        m_HoldNormalAttackOffset += clocks().unscaledStep();
        if (isHeld) m_HandInputThisFrame = true;
    }
    // The exchange limits this to one frame. It also cancels a fresh press, but leaves
    // m_HoldNormalAttack alone so that takeOver() can pass it on.
    if (std::exchange(m_MakesWay, false)) isHeld = m_PendNormalAttack = false;
    const bool canAct = unit().isAcceptingAction();
    if (canAct) act(stick, isHeld);
    // Counts as handled even if act() started nothing, so a skill that can't be paid for is
    // forgotten rather than kept until it can.
    const bool isHandled = canAct || buffer(stick, isHeld);
    const bool keepsAim =
        (m_IsNormalAttackAutoAim && m_HoldNormalAttack) || (m_IsSkillAttackAutoAim && m_PendSkillAttack);
    // Makes the next getAttackDir() search afresh. While an auto-aimed attack is held or a skill
    // is pending, the target is kept, so a series of blows doesn't jump between enemies.
    if (curTarget && !keepsAim) m_renewAutoAimTarget = true;
    turnDuringAction(stick);
    if (isHandled)
        dropRequests();
    else if (m_PendSkillAttack)
        m_HandInputThisFrame = true; // keeps the skill request until the unit can act again, also in automatic play
    updateAutoModeChange();
}

void UnitPlayer::tellLostSkill()
{
    // As long as a skill is still in the unit's buffer its fate is open, so m_WaitingSkill is kept
    // and checked again in the next frame.
    if (!unitComponent || unit().BufferedActionEnum() == ActionEnum::SKILL_ATTACK) return;
    // The skill has left the buffer: it began, was replaced or was lost. Emptying the field first
    // means the event is sent at most once, and just when a hit is what came instead.
    const Ref<SkillInfo> skill = std::exchange(m_WaitingSkill, nullptr);
    if (unit().LatestActionEnum() == ActionEnum::BEING_HIT) skillLostEvent(skill.get());
}

UnitPlayer::Stick UnitPlayer::readStick()
{
    Vector2 value = m_MoveVector;
    if (glm::length(value) > 1) value = glm::normalize(value); // gamepads send longer vectors in the corners
    // Starts with the unit's own yaw, so a stick at rest asks for no turn in turnDuringAction().
    Stick stick{.yaw = anglesOf(object().rotation()).y, .h = value.x, .v = value.y};
    const float length = glm::length(value);
    if (length <= 0) return stick;
    // At or below 0.2 the stick gives no movement, though it still sets the yaw and counts as
    // input. Above that, 0.5 gives 0.625, and from about 0.8 the value stays at 1.
    stick.axisMag = std::min(1.0f, length > JOSTICK_DEADZONE ? length * JOYSTICK_SENSITIVITY : 0);
    const Vector3 way = Vector3B::EulerYQuaternion(BattleCameraController::heading()) * Vector3(value.x, 0, value.y);
    stick.yaw = Vector3B::EulerY(way);
    // The direction keeps the stick's length, so a partly pushed stick slows the unit twice: at
    // 0.5 the factor is 0.5 * 0.625, or about 0.31 of the move speed.
    stick.moveVector = way * (stick.axisMag * unit().CurMoveSpeedW());
    m_HandInputThisFrame = true;
    return stick;
}

void UnitPlayer::dropRequests()
{
    // Clears single presses but not the held stick or attack button, which last until their own
    // events change them.
    m_PendDodge = false;
    m_DodgeVector = Vector2(0);
    m_PendTransform = false;
    m_PendNormalAttack = false;
    m_PendSkillAttack = false;
}

// Starts the requested action; the first one in this order wins.
void UnitPlayer::act(const Stick& stick, bool isHeld)
{
    Unit& self = unit();
    // A skill that can't be paid for falls through to the later branches, so an attack or a move
    // requested in the same frame can still start.
    if (m_PendSkillAttack && canSkillAttack()) {
        self.setPendingAction(ActionEnum::SKILL_ATTACK, m_PendingSkillInfo.get(),
                              getAttackDir(stick.h, stick.v, m_IsSkillAttackAutoAim), m_CharSkillIndex,
                              m_PendingSkilllevel);
    } else if (m_PendDodge && self.canPaySkillCost(ActionEnum::DASH_STEP, stepSkillInfo.get(), -1, 1)) {
        self.setPendingAction(ActionEnum::DASH_STEP, stepSkillInfo.get(), getDashDir(), 0);
        // The dash starts now, so its protection is added now; buffer() passes the same call along
        // with the stored dash instead.
        self.addProtectFurtherDamage(STEP_DASH_INVINCIBLE_TIME);
    } else if (m_PendTransform) {
        CharBaseInfo* info = self.charInfo();
        // The same button ends the transformed state. If neither change is possible this branch
        // still ends the choice, so no attack or move starts in this frame.
        if (self.getTransformState())
            self.setPendingAction(ActionEnum::IDLE);
        else if (dynamic_cast<CharInfo*>(info) && !info->noTransformState &&
                 self.canPaySkillCost(ActionEnum::TRANSFORM, info->transformSkill.get(), -1, 1))
            self.setPendingAction(ActionEnum::TRANSFORM, info->transformSkill.get(), getDashDir(), 0);
    } else if (m_CanNormalAttack && (m_PendNormalAttack || isHeld)) {
        // Begins with the first blow of the sequence; the later ones come from buffer() while a
        // blow is running.
        self.setPendingAction(ActionEnum::MELEE_ATTACK, self.MeleeWeaponMotion()->normalAttackSeq[0].get(),
                              getAttackDir(stick.h, stick.v, m_IsNormalAttackAutoAim), 0);
    } else if (stick.moveVector != Vector3(0)) {
        // Reached when no button asked for anything, so attacks and dashes go before walking.
        setPendingMoveAction(stick.moveVector, stick.axisMag);
    } else if (const ActionEnum latest = self.LatestActionEnum(); isMove(latest) || latest == ActionEnum::DASH_STEP) {
        // A stick at rest stops a move or a finished dash. Other actions are left alone, so idling
        // isn't set anew in each frame.
        self.setPendingAction(ActionEnum::IDLE);
    }
}

// Stores the next action while the running one can't be interrupted.
bool UnitPlayer::buffer(const Stick& stick, bool isHeld)
{
    Unit& self = unit();
    if (!self.isAcceptingBufferedAction()) return false;
    // With an empty buffer the stored action has started or been dropped, so its mark must not
    // block held input any longer.
    if (self.BufferedActionEnum() == ActionEnum::NONE) m_BufferedActionByButtonDown = false;
    const auto attack = [&](ActionEnum kind, SkillInfo* skill, bool isAutoAim, int index, int level) {
        // Kept in a variable of its own because C++ doesn't fix the order in which arguments are
        // evaluated; inside the call below, curTarget could be read before the aim has changed it.
        const float yaw = getAttackDir(stick.h, stick.v, isAutoAim); // may find another target, or drop it
        self.setBufferedAction(kind, skill, yaw, index, level, curTarget ? &curTarget->object() : nullptr);
    };
    if (m_PendSkillAttack && canSkillAttack()) {
        attack(ActionEnum::SKILL_ATTACK, m_PendingSkillInfo.get(), m_IsSkillAttackAutoAim, m_CharSkillIndex,
               m_PendingSkilllevel);
        m_BufferedActionByButtonDown = true;
        // Lets tellLostSkill() report it if a hit prevents the skill from starting.
        m_WaitingSkill = m_PendingSkillInfo;
    } else if (m_PendDodge) {
        // The callback can run much later, so it holds its own reference to the unit and tests it
        // before use.
        const Ref<Unit> dashing = unitComponent;
        self.setBufferedAction(ActionEnum::DASH_STEP, stepSkillInfo.get(), getDashDir(), -1, 1, nullptr, [dashing] {
            if (dashing) dashing->addProtectFurtherDamage(STEP_DASH_INVINCIBLE_TIME);
        });
        m_BufferedActionByButtonDown = true;
    } else if (m_CanNormalAttack && (m_PendNormalAttack || (isHeld && !m_BufferedActionByButtonDown))) {
        const auto& combo = self.MeleeWeaponMotion()->normalAttackSeq;
        // Goes on to the next blow and wraps round: in a sequence of three, 1 leads to 2 and 2
        // leads back to 0.
        const int next = (self.CurNormalAttackSeq() + 1) % int(combo.size());
        attack(ActionEnum::MELEE_ATTACK, combo[size_t(next)].get(), m_IsNormalAttackAutoAim, next, 1);
        // A blow stored by holding stays unmarked, so releasing the button lets the last branch
        // clear it. One stored by a press stays.
        m_BufferedActionByButtonDown = m_PendNormalAttack;
    } else if (self.LatestActionEnum() == ActionEnum::DASH_STEP && !m_BufferedActionByButtonDown &&
               stick.axisMag > WALK_HIGH_THRESHOLD && glm::dot(stick.moveVector, object().rotation() * FORWARD) > 0) {
        // A stick pushed well over to the front half of the unit, less than 90 degrees off its
        // facing, lets a dash run on. It is replaced by a press and cleared when the stick is let
        // go.
        self.setBufferedAction(ActionEnum::RUN, stick.moveVector * DRIFT_SPEED_GAIN);
    } else if (self.BufferedActionEnum() != ActionEnum::NONE && !m_BufferedActionByButtonDown) {
        self.clearBufferedAction();
    }
    return true;
}

void UnitPlayer::turnDuringAction(const Stick& stick)
{
    const StrafeTurnLimit& limits = unit().CurActionAllowMove();
    // A limit of zero or less means that the running action doesn't let the unit turn.
    if (limits.turningLimit.y <= 0) return;
    const bool isSkill = unit().LatestActionEnum() == ActionEnum::SKILL_ATTACK;
    const float wished =
        limits.turningToTarget
            ? getAttackDir(stick.h, stick.v, isSkill ? m_IsSkillAttackAutoAim : m_IsNormalAttackAutoAim)
            : stick.yaw;
    Vector3 angles = anglesOf(object().rotation());
    // The limit is a rate: with 180 and a step of 0.02 s the yaw changes by at most 3.6, so the
    // turn takes the same time at any frame rate.
    angles.y = moveTowardsAngle(angles.y, wished, limits.turningLimit.y * float(clocks().step()));
    object().setRotation(rotationFromAngles(angles));
}

void UnitPlayer::lateFrame()
{
    // m_BattleCamera is set while the unit is attached to the battle scene, so the others in the
    // team don't pull the camera.
    if (m_BattleCamera) m_BattleCamera->CameraPivotUpdate(object().position());
}

// ---- aiming

IAttacked* UnitPlayer::searchNearestTarget()
{
    return UnitControllerBase::searchNearestTarget(FAR_DISTANCE,
                                                   [&](IAttacked& target) { return defaultValidTarget(target); });
}

// Returns a yaw in world space, from the target if there is one, then the stick, then the unit's
// own facing. It also changes curTarget: without auto-aim it releases it, otherwise it may replace
// a missing, dead or outdated one.
float UnitPlayer::getAttackDir(float hAxis, float vAxis, bool isAutoAim)
{
    if (!isAutoAim) {
        aimClearTarget();
    } else if (m_renewAutoAimTarget || !curTarget || !curTarget->UnitAttribComponent() ||
               curTarget->UnitAttribComponent()->IsDead()) {
        IAttacked* found = nullptr;
        // An enemy within reach of a normal attack goes first; the wider range is searched if
        // there is none. If both find nothing, a renewal that was asked for stays open for the
        // next call.
        for (const float range : {m_NormalAttackRange, NEAR_DISTANCE})
            if (!found)
                found = UnitControllerBase::searchNearestTarget(
                    range, [&](IAttacked& target) { return defaultValidTarget(target); });
        if (found) {
            m_renewAutoAimTarget = false;
            setTarget(found);
        }
    }
    const float own = anglesOf(object().rotation()).y;
    if (curTarget)
        return Vector3B::EulerY(object().position(), curTarget->getAimPosition(object().position()), own, 0.001f);
    if ((hAxis != 0 || vAxis != 0) && Camera::main())
        return BattleCameraController::heading() + Vector3B::EulerY({hAxis, 0, vAxis});
    return own;
}

float UnitPlayer::getDashDir() const
{
    if (m_DodgeVector == Vector2(0)) return anglesOf(object().rotation()).y;
    return BattleCameraController::heading() + Vector3B::EulerY({m_DodgeVector.x, 0, m_DodgeVector.y});
}

void UnitPlayer::setTarget(IAttacked* newTarget)
{
    // Setting the same target again must not take aim twice, as one dropAim() answers one
    // takeAim().
    if (curTarget.get() == newTarget) return;
    aimClearTarget();
    curTarget = newTarget;
    if (!newTarget) return;
    IAttackedStatic::takeAim(*newTarget, unit());
    if (aiControllerBase) aiControllerBase->setTarget(newTarget);
}

void UnitPlayer::aimClearTarget()
{
    if (!curTarget) return;
    // Must come before curTarget is emptied, since the target itself is told that this unit no
    // longer aims at it.
    IAttackedStatic::dropAim(*curTarget, unit());
    curTarget = nullptr;
}

IAttacked* UnitPlayer::getTarget() const
{
    // The answer follows whoever is in control at this moment, so it can change within a frame
    // when input arrives or is used up.
    if (isAI()) return aiControllerBase ? aiControllerBase->getTarget() : nullptr;
    return curTarget.get();
}

void UnitPlayer::aiClearTarget(bool willFindTarget)
{
    if (aiControllerBase) aiControllerBase->aiClearTarget(willFindTarget);
}

void UnitPlayer::replaceTarget(IAttacked* oldTarget, IAttacked* newTarget)
{
    if (!curTarget || curTarget != oldTarget || !newTarget) return;
    aimClearTarget();
    // Set directly rather than through setTarget(), because the AI gets the exchange with both
    // targets below.
    curTarget = newTarget;
    IAttackedStatic::takeAim(*newTarget, unit());
    if (aiControllerBase) aiControllerBase->replaceTarget(oldTarget, newTarget);
}

void UnitPlayer::onTargetLost(IAttacked* lostTarget)
{
    // Unlike aimClearTarget(), this calls nothing on the target.
    if (curTarget == lostTarget) curTarget = nullptr; // it is being destroyed
    if (aiControllerBase) aiControllerBase->onTargetLost(lostTarget);
}

void UnitPlayer::onTargetSideChange(IAttacked* changeTarget)
{
    if (curTarget && curTarget == changeTarget) aimClearTarget();
    if (aiControllerBase) aiControllerBase->onTargetSideChange(changeTarget);
}

// ---- playing by itself

void UnitPlayer::updateAutoModeChange()
{
    if (!aiControllerBase) return;
    // Follows the hand input as well as the setting, so it changes with each takeover; the ban on
    // skills below depends on the setting alone.
    aiControllerBase->disablePassiveAction = !isAI();
    aiControllerBase->disableSkillAction = m_AIAutoModeValue == AutoPlay::WITHOUT_SKILLS;
}

void UnitPlayer::onUpdate()
{
    if (!isAI()) return;
    if (aiControllerBase) aiControllerBase->onUpdate();
    UnitAttribCPN& attrib = unit().attrib();
    // An exchange is considered below half of the full health: with 1000 at most, 499 qualifies
    // and 500 doesn't.
    if (!switchPlayerHandler || attrib.CurHp() >= attrib.CurAttrib().hpMax / 2) return;
    const double now = clocks().game();
    if (now <= aiAttemptSwitchPlayerTime || !unit().isAcceptingAction()) return;
    // Set before the task starts, so that failed attempts are spaced 0.2 s apart instead of
    // following in every frame.
    aiAttemptSwitchPlayerTime = now + 0.2;
    start(attemptSwitchPlayer());
}

// In automatic play a badly damaged unit is exchanged for another one of the team, at most every 30 seconds.
Task UnitPlayer::attemptSwitchPlayer()
{
    constexpr double NOT_AGAIN = 30;
    co_await endOfFrame();
    // Tested again because the frame may have begun another action or emptied the handler. The
    // long pause follows a success; a failure keeps the short one.
    if (switchPlayerHandler && unit().isAcceptingAction() && switchPlayerHandler())
        aiAttemptSwitchPlayerTime = clocks().game() + NOT_AGAIN;
}

void UnitPlayer::onAutoAimSettingChange()
{
    if (!m_SyncGameConfig) return;
    m_IsNormalAttackAutoAim = GameConfigManager::I()->EnableNormalAttackAutoAim;
    m_IsSkillAttackAutoAim = GameConfigManager::I()->EnableSkillAttackAutoAim;
}

void UnitPlayer::onAIPlaySettingChange()
{
    if (!m_SyncGameConfig) return;
    m_AIAutoModeValue = GameConfigManager::I()->EnableAIPlay;
    updateAutoModeChange();
}

// ---- the battle around it

void UnitPlayer::listen(bool on)
{
    UISceneBattle* controls = UISceneBattle::I();
    // Repeated calls change nothing, so no handler is added twice. If the controls don't exist
    // yet, the state stays off and a later call can try again.
    if (on == m_IsListening || (on && !controls)) return;
    m_IsListening = on;
    if (!controls) return;
    // Adding and removing share one list, so a handler entered below is also taken off again.
    const auto tie = [&](auto& event, auto handler) {
        if (on)
            event.add(this, handler);
        else
            event.remove(this, handler);
    };
    tie(controls->joystickValueChangedEvent, &UnitPlayer::onJoyStickValueChanged);
    tie(controls->joystickQuickDragEvent, &UnitPlayer::onJoyStickQuickDrag);
    tie(controls->attackButtonPressedEvent, &UnitPlayer::onAttackButtonPressed);
    tie(controls->attackButtonOneTimePressedEvent, &UnitPlayer::onAttackButtonOneTimePressed);
    tie(controls->skillOneButtonPressedEvent, &UnitPlayer::onSkillOneButtonPressed);
    tie(controls->skillTwoButtonPressedEvent, &UnitPlayer::onSkillTwoButtonPressed);
    tie(controls->skillThreeButtonPressedEvent, &UnitPlayer::onSkillThreeButtonPressed);
    tie(controls->skillTransformButtonPressedEvent, &UnitPlayer::onTransformButtonPressed);
    tie(controls->dashButtonPressedEvent, &UnitPlayer::onDashButtonPressed);
}

void UnitPlayer::InitBattleSceneObject(bool attach)
{
    listen(attach);
    m_BattleCamera = attach ? BattleCameraController::findInstance() : nullptr;
    // The first automatic exchange waits 20 to 30 seconds after the unit is attached.
    if (attach) aiAttemptSwitchPlayerTime = clocks().game() + double(chance().real(20, 30));
    updateAutoModeChange();
}

void UnitPlayer::disabled()
{
    aimClearTarget();
    InitBattleSceneObject(false);
    switchPlayerHandler = nullptr;
    // Nothing is listened to any more, so a release would go unnoticed and the unit would walk or
    // attack by itself when enabled again.
    m_MoveVector = Vector2(0);
    m_HoldNormalAttack = false;
    dropRequests();
}

void UnitPlayer::destroyed() { listen(false); }

// Must run before the other unit is disabled, because disabled() clears the stick and the held
// button. The hold time goes on: a button already held for 0.3 s counts as held at once.
void UnitPlayer::takeOver(const UnitPlayer& before)
{
    m_MoveVector = before.m_MoveVector;
    m_HoldNormalAttack = before.m_HoldNormalAttack;
    m_HoldNormalAttackOffset = before.m_HoldNormalAttackOffset;
    if (m_HoldNormalAttack) handInput();
}

void UnitPlayer::cameraVibrate()
{
    // Without an attached camera, this and the zoom calls below do nothing.
    if (m_BattleCamera) m_BattleCamera->CameraVibrate();
}
void UnitPlayer::cameraZoomIn()
{
    if (m_BattleCamera) m_BattleCamera->CameraZoomIn();
}
void UnitPlayer::cameraZoomOut()
{
    if (m_BattleCamera) m_BattleCamera->CameraZoomOut();
}
void UnitPlayer::cameraZoomLevel(float zoomLevel)
{
    if (m_BattleCamera) m_BattleCamera->CameraZoomLevel(zoomLevel);
}
void UnitPlayer::cameraZoomReturn()
{
    if (m_BattleCamera) m_BattleCamera->ReturnToDefaultZoomLevel();
}
void UnitPlayer::cameraZoomCurveOn(const Curve& zoomLevel, float startTime)
{
    if (m_BattleCamera) m_BattleCamera->SetCameraZoomCurve(&zoomLevel, startTime);
}
void UnitPlayer::cameraZoomCurveOff()
{
    if (m_BattleCamera) m_BattleCamera->SetCameraZoomCurve(nullptr, 0);
}
