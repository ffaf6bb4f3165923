/*
 * Runs a networked unit in one of two roles, chosen at each step by network ownership. As owner,
 * onUpdate lets the base AI act, may ask another client to take over, and passes the unit's
 * snapshots through IsWorthSending to Send. Otherwise the coroutine begun in onStart drives it:
 * ReceiveMessagePack only stores messages, TakeReceived sorts them and sets the clock, and Repeat
 * turns them into movement, rotation, actions or death. Ownership can change during a wait, so the
 * coroutines test IsReplaying again when they resume. m_FrameIndex is the clock of both roles.
 */
#include "game/battle/minds/nl_unit_ai.h"

#include "engine/device/log.h"
#include "engine/math/rotation.h"
#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"
#include "game/tables/skills/skill_info.h"
#include "game/tables/units/unit_info.h"
#include "game/tables/units/weapon_on_hand.h"

DESCRIBE(NLUnitAI) { FIELDS(m_NetworkUnit); }

using enum NLHandlerType;

namespace {

// The clock of a replayed unit is set this far behind the newest report, so that there is time to
// interpolate the way to a reported place before it is due.
constexpr int MOST_FRAMES_BEHIND = 15;
constexpr int FRAMES_BETWEEN_STEPS = 11; // between reports of a walking unit
constexpr int FRAMES_BETWEEN_RESTS = 51; // between reports of a standing or reeling unit
constexpr int REFUSED_DELAY = 100;
constexpr double ANSWER_TIME = 3;
constexpr float NEAR_ENOUGH = 0.4f; // to the place where an action happened

bool isWalk(int action) { return isMove(ActionEnum(action)); }

// Limits for values from other clients, which could break the unit or its clock.
bool isSound(const NLMessagePack& pack)
{
    // Frames are compared and have small numbers added to them. The limit of 2^28 = 268435456
    // keeps those sums well inside an int.
    constexpr int LONGEST_BATTLE = 1 << 28;
    // Metres from the middle of the map. Beyond, a unit could never be reached and the battle not end.
    constexpr float FARTHEST = 1000;
    if (pack.FrameIndex < 0 || pack.FrameIndex > LONGEST_BATTLE) return false;
    if (pack.MsgType == UNIT_STATUS_SYNC_ACTION) {
        const auto* action = pack.nested<NLPendingActionSnapShot>();
        // Comparisons with NaN are false, so a position that contains one fails the distance test
        // too. Repeat relies on these checks when it dereferences nested() without testing it.
        return action && std::isfinite(action->actionAngleY) && glm::length(action->snapShotPosition()) < FARTHEST;
    }
    if (pack.MsgType != UNIT_STATUS_SYNC_ROTATION) return true;
    const auto* rotation = pack.nested<NLQuaternion>();
    // A rotation has length 1. One near 0 gives no direction to turn to.
    return rotation && glm::length(rotation->GetQuaternion()) > 0.5f;
}

// Unit of the local player; null if it could not be created.
NLUnit* ownUnit() { return dynamic_cast<NLUnit*>(Unit::controlUnit()); }

}

void NLUnitAI::onStart()
{
    UnitAI::onStart();
    m_FrameIndex = NLRoomManager::I()->m_FrameIndex;
    // Runs on the owner as well: it hears of deaths this way, and it can become a replaying client
    // later.
    start(Replay());
}

void NLUnitAI::onUpdate()
{
    // Counts in both roles, so it stands before the return: the replaying coroutines measure their
    // waits against it.
    ++m_FrameIndex;
    if (IsReplaying()) return;
    if (!m_IsWaitingChangeOwner) UnitAI::onUpdate();
    // A refused request sets the delay to 100, which is counted down by one in each step. A sent
    // one sets m_IsWaitingChangeOwner, which closes this block until the answer or the timer
    // comes.
    if (m_CanChangeOwner && !m_IsWaitingChangeOwner) {
        // The delay stays 0 while it fights the local player, so that it can be handed over as soon as its target
        // changes.
        if (m_ChangeTargetDelay > 0)
            --m_ChangeTargetDelay;
        else if (auto* target = dynamic_cast<NLUnit*>(getTarget());
                 target && target != ownUnit() && !ChangeNetworkOwner(target))
            m_ChangeTargetDelay = REFUSED_DELAY;
    }
    SendActions();
}

void NLUnitAI::ShowEmotion(int emotionId) { unit().ShowEmotion(emotionId); }

// ---- whose it is

void NLUnitAI::SetOwner(bool isOwner)
{
    m_NetworkUnit->SetNetworkOwner(isOwner);
    if (m_NetworkUnit->m_RoomUnitUniqueId >= RoomIds::FIRST_ENEMY)
        setEnablePassiveAction(isOwner); // only the owner's AI dodges
}

void NLUnitAI::SetHostAITarget(IAttacked* target, bool isHostAI)
{
    if (target)
        setTarget(target);
    else
        forceClearTarget();
    // The pause starts anew with each change of owner, so that the unit is not handed back and
    // forth whenever its target changes.
    m_ChangeTargetDelay = REFUSED_DELAY;
    SetOwner(isHostAI);
}

void NLUnitAI::SwitchToHostControlAI()
{
    m_NetworkUnit->SetHostControlOnly();
    // Repeat ignores a request to take over that arrives after this.
    m_CanChangeOwner = false;
    m_IsWaitingChangeOwner = false;
    // The timer of an open request must go too, or CancelTargetChange would later turn the unit on
    // the local player.
    cancelCalls(&NLUnitAI::CancelTargetChange);
    forceClearTarget();
    // Each client works out the owner by itself from IsHost, so no message is sent.
    SetOwner(NLRoomManager::I()->IsHost());
}

bool NLUnitAI::ChangeNetworkOwner(NLUnit* targetGuest)
{
    if (IsReplaying() || !m_CanChangeOwner || m_IsWaitingChangeOwner || m_ChangeTargetDelay > 0) return false;
    if (!targetGuest || targetGuest == ownUnit()) return false;
    if (targetGuest->HostControlOnly() || !targetGuest->isOfPlayer()) return false;
    NLRoomManager::I()->SendMessagePack(
        NLMessagePack(ENEMY_STATUS_TARGET_CHANGE, m_NetworkUnit->m_RoomUnitUniqueId, targetGuest->m_RoomUnitUniqueId));
    if (isWalk(int(unit().LatestActionEnum()))) StandAndWait();
    m_IsWaitingChangeOwner = true;
    callLater(&NLUnitAI::CancelTargetChange, ANSWER_TIME);
    return true;
}

// Until the answer comes nobody controls it, so it must stand still on all clients.
void NLUnitAI::StandAndWait()
{
    // Actions begun before the stop go out first, so that the standing report is the last one
    // sent.
    SendActions();
    unit().setPendingAction(ActionEnum::IDLE);
    SendPlace();
}

void NLUnitAI::SendPlace()
{
    NLPendingActionSnapShot standing;
    standing.setSnapShotPosition(object().position());
    standing.actionEnum = int(ActionEnum::IDLE);
    Send(standing);
}

void NLUnitAI::CancelTargetChange()
{
    m_IsWaitingChangeOwner = false;
    m_ChangeTargetDelay = REFUSED_DELAY;
    // With the local player as its target the unit stays here: onUpdate asks only while the target
    // is another networked unit.
    setTarget(ownUnit());
}

void NLUnitAI::TakeOver(int frame)
{
    m_FrameIndex = frame;
    SetHostAITarget(ownUnit(), true);
    SendPlace(); // the client that asked waits for a report
}

// ---- as owner

void NLUnitAI::SendActions()
{
    for (const NLPendingActionSnapShot& begun : unit().takeSnapShots())
        if (IsWorthSending(begun)) Send(begun);
}

// Thins out the reports. After a report at frame 200, walking snapshots up to 210 are dropped and
// one at 211 is sent. Rest is reported at once while the latest action is a different one,
// otherwise after 51 steps. Hits are reported for players' units only; attacks, skills and dashes
// pass without delay.
bool NLUnitAI::IsWorthSending(const NLPendingActionSnapShot& snapShot) const
{
    const int since = m_FrameIndex - m_LastSentFrame;
    switch (ActionEnum(snapShot.actionEnum)) {
    case ActionEnum::IDLE: return unit().LatestActionEnum() != ActionEnum::IDLE || since >= FRAMES_BETWEEN_RESTS;
    case ActionEnum::BEING_HIT: return m_NetworkUnit->isOfPlayer() && since >= FRAMES_BETWEEN_RESTS;
    case ActionEnum::WALK:
    case ActionEnum::RUN: return since >= FRAMES_BETWEEN_STEPS;
    default: return true;
    }
}

void NLUnitAI::Send(NLPendingActionSnapShot snapShot)
{
    NLRoomManager& room = *NLRoomManager::I();
    // The current HP travels with each action, so that the others learn of damage from any report,
    // even one of a step.
    snapShot.curHp = unit().attrib().CurHp();
    room.SendMessagePack(NLMessagePack(UNIT_STATUS_SYNC_ACTION, m_NetworkUnit->m_RoomUnitUniqueId, room.m_RoomId,
                                       std::make_shared<NLPendingActionSnapShot>(snapShot)));
    m_NetworkUnit->UpdateServerHp(snapShot.curHp);
    // All kinds of action restart the same count, so an attack also puts off the next walking
    // report.
    m_LastSentFrame = m_FrameIndex;
}

// ---- what comes in

void NLUnitAI::ReceiveMessagePack(const NLMessagePack& pack)
{
    if (!m_NetworkUnit) return;
    if (!isSound(pack)) return Log::warning("A message of the room that no machine can follow was dropped.");
    if (pack.MsgType == ENEMY_STATUS_TARGET_CHANGE && !(ownUnit() && pack.Para2 == ownUnit()->m_RoomUnitUniqueId))
        return;                   // it is for another client
    if (m_IsWaitingChangeOwner) { // the new owner has taken over
        // Whatever passed the checks above counts as the answer, not just one type of message. The
        // timer is stopped, since it would set the local player as target again.
        m_IsWaitingChangeOwner = false;
        cancelCalls(&NLUnitAI::CancelTargetChange);
        SetHostAITarget(dynamic_cast<NLUnit*>(getTarget()), false);
    }
    // Nothing is carried out here. Replay fetches the queue once it has finished the reports in
    // hand.
    m_CachedQueue.push_back(pack);
}

bool NLUnitAI::IsReplaying() const { return !m_NetworkUnit->IsNetworkOwner(); }

// Works in batches: what arrives while one is repeated stays in m_CachedQueue until it is done.
// Sorting therefore holds only within a batch, and the check against m_LastExecuteFrame drops
// latecomers from an earlier time.
Task NLUnitAI::Replay()
{
    for (;;) {
        if (m_CachedQueue.empty()) {
            co_await nextFixedStep();
            continue;
        }
        TakeReceived();
        while (!m_SnapShotQueue.empty() && IsReplaying() && !m_GoingToDie) {
            const NLMessagePack next = m_SnapShotQueue.front();
            // Must be removed before it is repeated, because WalkTo takes the front of the queue
            // for the report that follows.
            m_SnapShotQueue.erase(m_SnapShotQueue.begin());
            if (next.FrameIndex < m_LastExecuteFrame) continue;
            m_LastExecuteFrame = next.FrameIndex;
            // After an action the next report waits for its own frame. After a walk or a rotation
            // it is repeated at once, and the frames left until it is due become the duration of
            // the movement.
            if (m_WaitFrame) co_await Approach(next);
            if (IsReplaying()) co_await Repeat(next);
        }
        if (m_GoingToDie) co_return;
        m_SnapShotQueue.clear(); // an owner does not repeat reports
    }
}

void NLUnitAI::TakeReceived()
{
    int newest = 0;
    for (const NLMessagePack& pack : std::exchange(m_CachedQueue, {})) {
        newest = std::max(newest, pack.FrameIndex);
        switch (pack.MsgType) {
        case PLAYER_STATUS_SYNC_DEAD:
        case ENEMY_STATUS_SYNC_DEAD: HearOfDeath(pack.FrameIndex); break;
        case ENEMY_STATUS_TARGET_CHANGE:
        case UNIT_STATUS_SYNC_ACTION:
        case UNIT_STATUS_SYNC_ROTATION:
            if (pack.FrameIndex > m_LastDeathFrame) m_SnapShotQueue.push_back(pack);
            break;
        default: break;
        }
    }
    // An owner takes only the deaths from a batch. Its clock must not be moved by reports.
    if (!IsReplaying()) return;
    std::ranges::stable_sort(m_SnapShotQueue, {}, &NLMessagePack::FrameIndex);
    // With the clock at 100, a newest frame of 112 leaves it alone. A newest frame of 130 moves it
    // to 115, and Replay then skips reports from before 115. A newest frame of 90 sets it back to
    // 75.
    if (newest >= m_FrameIndex && newest <= m_FrameIndex + MOST_FRAMES_BEHIND) return;
    m_FrameIndex = m_LastExecuteFrame = newest - MOST_FRAMES_BEHIND;
    m_WaitFrame = true;
}

// Deaths and actions arrive through different channels and may overtake each other; their frames tell the order.
void NLUnitAI::HearOfDeath(int frame)
{
    if (m_NetworkUnit->isOfPlayer() && frame < m_LastAliveFrame) return; // it was revived since then
    // For an enemy this ends Replay. A player's unit goes on listening, because it can be revived.
    m_GoingToDie = !m_NetworkUnit->isOfPlayer();
    m_LastDeathFrame = std::max(m_LastDeathFrame, frame);
    // Removes the reports already queued from before the death; m_LastDeathFrame keeps out those
    // that arrive later.
    std::erase_if(m_SnapShotQueue, [frame](const NLMessagePack& pack) { return pack.FrameIndex <= frame; });
    Fall();
}

void NLUnitAI::Fall()
{
    m_NetworkUnit->UpdateServerHp(0);
    unit().attrib().setDead(nullptr);
}

// ---- repeating it

Task NLUnitAI::Repeat(NLMessagePack pack)
{
    if (pack.MsgType == ENEMY_STATUS_TARGET_CHANGE) {
        if (m_CanChangeOwner) TakeOver(pack.FrameIndex); // else the host owns it by now
        co_return;
    }
    if (pack.MsgType == UNIT_STATUS_SYNC_ROTATION) {
        co_await SmoothRotation(pack.nested<NLQuaternion>()->GetQuaternion(), pack.FrameIndex - m_FrameIndex);
        m_WaitFrame = false;
        co_return;
    }
    const NLPendingActionSnapShot snapShot = *pack.nested<NLPendingActionSnapShot>();
    m_WaitFrame = false;
    m_NetworkUnit->UpdateServerHp(snapShot.curHp);
    if (snapShot.curHp > 0) m_LastAliveFrame = std::max(m_LastAliveFrame, pack.FrameIndex);
    if (ActionEnum(snapShot.actionEnum) == ActionEnum::DIE) {
        Fall();
        if (m_NetworkUnit->isOfPlayer()) co_return;
        m_GoingToDie = true;
        object().destroy(1);
        co_return;
    }
    if (m_NetworkUnit->m_IsDead) co_return;
    if (!isWalk(snapShot.actionEnum)) {
        co_await Perform(snapShot, pack.FrameIndex);
        co_return;
    }
    m_LastWalkActionEnum = ActionEnum(snapShot.actionEnum);
    co_await WalkTo(snapShot.snapShotPosition(), pack.FrameIndex);
}

Task NLUnitAI::WalkTo(Vector3 place, int frame)
{
    constexpr float NOT_WORTH_A_STEP = 0.5f;
    if (glm::distance(object().position(), place) <= NOT_WORTH_A_STEP) co_return;
    const int next = m_SnapShotQueue.empty() ? 0 : m_SnapShotQueue.front().FrameIndex - m_FrameIndex;
    // With the clock at 100 and the next report at 108, this place is left out and the unit heads
    // straight for the next one. With an empty queue next is 0, so it walks here.
    if (next > 0 && next <= MOST_FRAMES_BEHIND) co_return; // the next report is due already
    co_await SmoothPosition(place, frame - m_FrameIndex);
}

Task NLUnitAI::Perform(NLPendingActionSnapShot snapShot, int frame)
{
    m_WaitFrame = true;
    const Vector3 place = snapShot.snapShotPosition();
    if (glm::distance(object().position(), place) > NEAR_ENOUGH) co_await SmoothPosition(place, frame - m_FrameIndex);
    co_await WaitForFrame(frame);
    if (!IsReplaying()) co_return;
    // The walk is left out for short distances and for frames already past, so the exact place is
    // set here: the action must start where the owner's did.
    object().setPosition(place);
    Begin(snapShot);
}

void NLUnitAI::Begin(const NLPendingActionSnapShot& snapShot)
{
    const ActionEnum action = ActionEnum(snapShot.actionEnum);
    const int slot = snapShot.actionPara;
    const auto strike = [&](SkillInfo* skill) {
        if (skill) unit().setPendingAction(action, skill, snapShot.actionAngleY, slot, 1);
    };
    switch (action) {
    case ActionEnum::IDLE:
        // Rest only ends walking. An attack under way is not cut short by it.
        if (isWalk(int(unit().LatestActionEnum()))) unit().setPendingAction(ActionEnum::IDLE);
        return;
    case ActionEnum::MELEE_ATTACK:
        // The slot comes from another client, so it is checked before it serves as an index.
        if (const auto& blows = combo(); slot >= 0 && size_t(slot) < blows.size()) strike(blows[size_t(slot)].get());
        return;
    case ActionEnum::SKILL_ATTACK:
    case ActionEnum::SKILL_ATTACK_AI: return strike(unit().skillAttack(slot));
    case ActionEnum::DASH_STEP: unit().setPendingAction(action, stepSkillInfo.get(), snapShot.actionAngleY, 0); return;
    // A reported hit changes only the place and the HP. Walking does not get here, as Repeat gives
    // it to WalkTo.
    default: return;
    }
}

// Waits for the time of a reported action. An idle unit walks to its place meanwhile, so that it does not jump there.
Task NLUnitAI::Approach(NLMessagePack next)
{
    const auto* deed = next.nested<NLPendingActionSnapShot>();
    // Reports without a place merely wait for their frame, and so do walking ones, whose place is
    // left to WalkTo.
    const bool hasPlace = deed && deed->curHp > 0 && !isWalk(deed->actionEnum);
    const Vector3 place = hasPlace ? deed->snapShotPosition() : Vector3(0);
    while (m_FrameIndex < next.FrameIndex && IsReplaying()) {
        const bool isIdle = unit().LatestActionEnum() == ActionEnum::IDLE && !m_NetworkUnit->m_IsDead;
        if (hasPlace && isIdle && glm::distance(object().position(), place) > NEAR_ENOUGH)
            co_await SmoothPosition(place, next.FrameIndex - m_FrameIndex);
        else
            co_await nextFixedStep();
    }
}

Task NLUnitAI::WaitForFrame(int frame)
{
    while (m_FrameIndex < frame && IsReplaying()) co_await nextFixedStep();
}

// The walking action only moves the legs here. The position is set after it, in each step.
Task NLUnitAI::SmoothPosition(Vector3 goal, int framesLeft)
{
    constexpr float FAR_AWAY = 5;
    if (framesLeft < 1) co_return;
    const Vector3 from = object().position(), way = goal - from, level{way.x, 0, way.z};
    const ActionEnum gait = glm::length(way) > FAR_AWAY ? ActionEnum::RUN : m_LastWalkActionEnum;
    // Height is left out of the direction. On a purely vertical way the level part is zero, and
    // normalising that would give NaN.
    if (level != Vector3(0)) unit().setPendingAction(gait, glm::normalize(level) * unit().CurMoveSpeedW());
    for (int step = 1; step <= framesLeft; ++step) {
        co_await nextFixedStep();
        if (!IsReplaying()) co_return;
        // Each place is computed from the start, so no rounding error adds up: 2 m in 10 steps
        // gives 0.2, 0.4 and so on, and the last step sets the goal itself.
        object().setPosition(step == framesLeft ? goal : from + way * (float(step) / float(framesLeft)));
    }
}

Task NLUnitAI::SmoothRotation(Quaternion goal, int framesLeft)
{
    // With no steps left the rotation is dropped, as the unit could only turn with a jump.
    if (framesLeft < 1) co_return;
    const Quaternion from = object().rotation();
    for (int step = 1; step <= framesLeft; ++step) {
        co_await nextFixedStep();
        if (!IsReplaying()) co_return;
        object().setRotation(blend(from, goal, float(step) / float(framesLeft)));
    }
}
