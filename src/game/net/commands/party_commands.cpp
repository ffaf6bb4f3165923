#include "game/net/commands/party_commands.h"

#include "game/account/inventory_net.h"
#include "game/net/http_command_executer.h"
#include "game/net/refusal.h"

void UpdateBattlePartyGroup(int partyGroupIndex)
{
    auto change = [partyGroupIndex] {
        NetPlayerInfo& player = account().playerInfo; // there is one, and it may not live as long as a request
        player.PartyGroupId = partyGroupIndex;
        player.infoUpdated.raiseGuarded();
    };
    auto cmd = std::make_shared<CmdSwitchPartyGroup>();
    cmd->Data().PartyGroupId = partyGroupIndex;
    HttpCommandExecuter::ExcuteCmd(cmd, {InventoryNet::I(), change}, tellRefusal, change);
}
