/*
 * Builds and destroys the contest state. The records' headers are included here because makeEmpty
 * creates three of them and the destructor destroys vectors of others, which needs complete types.
 */
#include "game/account/battles/contest_state.h"

#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/coop_battle_event_data.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/battles/rank_prize_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/guild/guild_war_records.h"
#include "game/account/packed_records.h"
#include "game/account/runtime_data_manager.h"

ContestState::ContestState() { makeEmpty(SpecialEventStageData, FactionWarDetailData, PvpAttackTeam); }
ContestState::~ContestState() = default;

// The result is the RuntimeDataManager itself, seen as a ContestState, and no object of its own.
ContestState* ContestState::I() { return RuntimeDataManager::I(); }
