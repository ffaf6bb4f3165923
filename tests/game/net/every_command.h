/*
 * Holds a table with one row per command, pairing its class name with the text it should send and
 * a function that makes it. The rows come from every_command.inc, expanded through COMMAND, and
 * each maker goes through makeCommand.
 */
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

using FillRequest = void (*)(const Type&, void*);
// A null fill leaves the request at its defaults; otherwise fill gets the request's described type
// and its address, and writes before anyone else sees the command.
template<class Command>
std::shared_ptr<Command> makeCommand(FillRequest fill)
{
    auto command = std::make_shared<Command>();
    if (fill) fill(command->Data().type(), &command->Data());
    return command;
}
struct CommandRow {
    const char* name;
    const char* sent;
    std::shared_ptr<IHttpCommandBase> (*make)(FillRequest fill); // which may write into the request
};
// The trailing comma is part of the macro, so entries need no separator. The lambda captures
// nothing, which lets it become the plain function pointer in make.
#define COMMAND(Class, sent)                                                                                           \
    {#Class, sent, [](FillRequest fill) -> std::shared_ptr<IHttpCommandBase> { return makeCommand<Class>(fill); }},
inline const CommandRow EVERY_COMMAND[] = {
#include "every_command.inc"
};
#undef COMMAND
