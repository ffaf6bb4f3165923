/*
 * Passes the two single records of ServerState to makeEmpty() and returns the running manager as
 * ServerState; the lists start empty.
 */
#include "game/account/server_state.h"

#include "game/account/game_login_setting.h"
#include "game/account/packed_records.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_status_data.h"

ServerState::ServerState() { makeEmpty(ServerConfigData, GameLoginSetting); }
ServerState::~ServerState() = default;

ServerState* ServerState::I() { return RuntimeDataManager::I(); }
