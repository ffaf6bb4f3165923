/*
 * Decides for each mode whether the player's level opens it and whether something waits there. The
 * waits functions read the daily counters, the server's records and the clock, and MODES pairs
 * each with its level. hasDot asks for the level first and leaves the waits function uncalled
 * while the mode is closed.
 */
#include "game/hub/game_modes.h"

#include "game/account/battles/boss_event_data.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"

static int playerLevel() { return player().Level; }

static bool waitsFortress() { return today().FortressFreeResetRemainCount >= 1; }
static bool waitsStarWar() { return today().StageStarWarPlayRemainCount >= 1; }

static bool waitsLadder()
{
    const Span REST = Span::ofMinutes(5);
    // With a last battle at 12:00 the dot is back from 12:05 on, if a battle remains.
    return today().PvpBattleRemainCount >= 1 && serverTime() >= dateOrPast(today().PvpBattleLastTime) + REST;
}

static bool waitsEventStage()
{
    // The two kinds of stage open at their own levels, so a count left in one that is still closed
    // must not raise the dot.
    return (playerLevel() >= GameConfig::OPEN_EVENT_STAGE_COIN_LEVEL && today().StageCashPlayRemainCount >= 1) ||
           (playerLevel() >= GameConfig::OPEN_EVENT_STAGE_TARVEX_LEVEL && today().StageCharShardPlayRemainCount >= 1);
}

// Before the war: for players who have not joined. During it: for those who have, until they enter it.
static bool waitsFactionWar()
{
    const auto war = state().FactionWarDetailData;
    if (!war || war->Id < 1) return false;
    const Date now = serverTime(), start = dateOrPast(war->StartTime);
    // The instant of the start already belongs to the war: there the mark passes from those who
    // have not joined to those who have.
    if (dateOrPast(war->PrepareTime) <= now && now < start) return war->Joined == 0;
    return start <= now && now <= dateOrPast(war->EndTime) && war->Joined >= 1 &&
           GameConfigManager::I()->JoinedFactionWarId != war->Id;
}

static bool waitsCoop()
{
    const auto event = state().CoopBattleEventData;
    return event && event->isEventOpen(serverTime()) == WINDOW_OPEN;
}

// Indexed by Kind, so the rows must keep the order of the enum.
static constexpr GameMode MODES[GameMode::COUNT] = {
    {GameConfig::FORTRESS_LV_LIMIT, waitsFortress},
    {GameConfig::PVP_LV_LIMIT, waitsLadder},
    {GameConfig::OPEN_EVENT_STAGE_TARVEX_LEVEL, waitsEventStage},
    {GameConfig::STAR_WAR_LV_LIMIT, waitsStarWar},
    {GameConfig::FACTION_WAR_LV_LIMIT, waitsFactionWar, true},
    {GameConfig::NETWORK_MODE_LEVEL_LIMIT, waitsCoop, true},
    {0, [] { return false; }},
};

const GameMode& GameMode::of(Kind kind) { return MODES[kind]; }

bool GameMode::isOpen() const { return playerLevel() >= level; }
