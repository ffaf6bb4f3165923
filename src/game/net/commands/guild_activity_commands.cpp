/*
 * Reads the record of a single boss and starts battles on the front.
 */
#include "game/net/commands/guild_activity_commands.h"

bool CmdGuildGetBattleFrontSingleBossDetail::ReadJsonResult(const Json& member)
{
    (Result().m_SingleRecord = {}).ReadJsonResult(member);
    return true;
}

bool CmdGuildStartBattleFrontStage::ReadJsonResult(const Json& member)
{
    // The battle copies the boss's health and the bonus from the result, so the fields must be
    // read first.
    ReadFields::read(member, *this);
    auto battle = std::make_shared<GuildBattleFrontResult>();
    battle->startHpDisplay = Result().BossHPDisplay;
    battle->bonusDamage = Result().BonusDamage;
    beginBattle(battle, Result().BattleRecordId);
    return ReadAccount::read(member, *this);
}
