/*
 * Lets the base class run its step, then sends the actions begun by the unit to the room, together
 * with its HP. When nothing began, a turn during a skill may be reported instead. Both kinds of
 * report set m_LastSentFrame, so they share one pause, counted in steps by m_FrameIndex.
 */
#include "game/battle/minds/nl_unit_player.h"

#include "game/battle/units/attributes/unit_attrib_cpn.h"
#include "game/battle/units/nl_unit.h"
#include "game/net/room/nl_room_manager.h"
#include "game/tables/skills/skill_info.h"

DESCRIBE(NLUnitPlayer) { FIELDS(m_NetworkUnit); }

using enum NLHandlerType;

static constexpr int STEPS_BETWEEN = 11; // between reports of continuous actions, such as walking

void NLUnitPlayer::onStart()
{
    m_FrameIndex = NLRoomManager::I()->m_FrameIndex;
    UnitPlayer::onStart();
}

void NLUnitPlayer::onUpdate()
{
    UnitPlayer::onUpdate();
    ++m_FrameIndex;
    const std::deque<NLPendingActionSnapShot> begun = m_NetworkUnit->takeSnapShots();
    for (const NLPendingActionSnapShot& snapShot : begun) {
        const ActionEnum action = ActionEnum(snapShot.actionEnum);
        if (action == ActionEnum::BEING_HIT) continue; // the other clients compute the hit themselves
        // Attacks and other single actions go out at once. Movement is thinned out: after a report
        // at step 40 the next one can go at 51.
        if (!isMove(action) || m_FrameIndex - m_LastSentFrame >= STEPS_BETWEEN) Send(snapShot);
    }
    if (!begun.empty() || m_FrameIndex - m_LastSentFrame < STEPS_BETWEEN || !IsTurningInSkill()) return;
    NLRoomManager& room = *NLRoomManager::I();
    room.SendMessagePack(NLMessagePack(UNIT_STATUS_SYNC_ROTATION, m_NetworkUnit->m_RoomUnitUniqueId, room.m_RoomId,
                                       std::make_shared<NLQuaternion>(object().rotation())));
    m_LastSentFrame = m_FrameIndex;
}

void NLUnitPlayer::Send(NLPendingActionSnapShot snapShot)
{
    NLRoomManager& room = *NLRoomManager::I();
    snapShot.curHp = m_NetworkUnit->attrib().CurHp();
    m_LastSnapShot = snapShot;
    room.SendMessagePack(NLMessagePack(UNIT_STATUS_SYNC_ACTION, m_NetworkUnit->m_RoomUnitUniqueId, room.m_RoomId,
                                       std::make_shared<NLPendingActionSnapShot>(snapShot)));
    m_LastSentFrame = m_FrameIndex;
}

// Looks at the action sent last, so a walking report after the skill ends the reports of rotation,
// even if the skill still allows movement.
bool NLUnitPlayer::IsTurningInSkill() const
{
    const SkillInfo* skill = m_NetworkUnit->CurActionSkillInfo();
    const ActionEnum last = ActionEnum(m_LastSnapShot.actionEnum);
    return skill && skill->allowMove && (last == ActionEnum::SKILL_ATTACK || last == ActionEnum::SKILL_ATTACK_AI);
}
