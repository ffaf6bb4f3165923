#include "game/battle/units/nl_unit.h"

#include "game/battle/units/attributes/unit_attrib_cpn.h"

DESCRIBE(NLUnit) {}

void NLUnit::InitPlayerDetail(int roomUniqueId, const std::string& playerName)
{
    m_RoomUnitUniqueId = roomUniqueId;
    m_RoomUnitName = playerName;
    m_IsHostControl = true;
    m_IsNetworkOwner = true;
}

void NLUnit::InitGuestPlayerDetail(int roomUniqueId, const std::string& playerName)
{
    m_RoomUnitUniqueId = roomUniqueId;
    m_RoomUnitName = playerName;
    m_IsHostControl = false;
}

void NLUnit::InitEnemyDetail(int roomUniqueId, bool isHostAI)
{
    m_RoomUnitUniqueId = roomUniqueId;
    m_IsNetworkOwner = isHostAI;
    m_IsHostControl = false;
}

void NLUnit::SetNetworkOwner(bool isOwner)
{
    if (isOwner && !m_IsNetworkOwner) takeSnapShots(); // left from an earlier ownership
    m_IsNetworkOwner = isOwner;
}

void NLUnit::UpdateServerHp(int updatedHP)
{
    updatedHP = std::max(updatedHP, 0);
    UnitAttribCPN& numbers = attrib();
    if (isOfPlayer()) {
        if (updatedHP > 0 && m_IsDead) numbers.revive(true);
        numbers.initializeHpSp(updatedHP, numbers.CurSp(), numbers.CurDashPt());
    } else if (updatedHP > 0 && numbers.CurHp() > updatedHP) {
        numbers.setCurHpDec(updatedHP * UnitAttribCPN::CUR_HP_SCALE); // for its next owner
    }
    m_CurHP = updatedHP;
    m_IsDead = updatedHP == 0;
}

// Between the owner's reports, damage dealt here is subtracted as an estimate. Only the owner decides that it dies.
void NLUnit::sufferElsewhere(IAttacker* attacker, int damage)
{
    UnitAttribCPN& numbers = attrib();
    if (m_CurHP == 0) return numbers.setDead(attacker);
    if (isOfPlayer()) return;
    const int reported = std::min(m_CurHP, numbers.CurAttrib().hpMax); // m_CurHP is too high before the first report
    numbers.setCurHpDec(std::clamp(numbers.CurHp() - damage, reported / 10, reported) * UnitAttribCPN::CUR_HP_SCALE);
}
