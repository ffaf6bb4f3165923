#pragma once
#include "game/net/commands/activity_reward_commands.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/commands/background_commands.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/commands/event_commands.h"
#include "game/net/commands/expedition_commands.h"
#include "game/net/commands/front_end_commands.h"
#include "game/net/commands/guild_activity_commands.h"
#include "game/net/commands/guild_war_commands.h"
#include "game/net/commands/login_commands.h"
#include "game/net/commands/party_commands.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/commands/player_commands.h"
#include "game/net/commands/pvp_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/commands/social_commands.h"
#include "game/net/commands/upgrade_commands.h"

struct CommandRow {
    const char* name;
    const char* sent;
    std::shared_ptr<IHttpCommandBase> (*make)();
};
#define COMMAND(Class, sent) {#Class, sent, []() -> std::shared_ptr<IHttpCommandBase> { return std::make_shared<Class>(); }},
inline const CommandRow EVERY_COMMAND[] = {
#include "every_command.inc"
};
#undef COMMAND
