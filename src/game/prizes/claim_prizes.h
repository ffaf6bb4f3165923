#pragma once
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"

inline void addToAccount(const std::vector<ResourceData>& prizes)
{
    for (const ResourceData& prize : prizes) account().UpdateInventoryByResourceData(prize);
}

// The task of claimPrizes. It runs on the popups, so the notice also appears when the asking screen is hidden by then.
template<class Command>
Task claimTask(Sending<Command> take, std::vector<ResourceData> prizes, std::function<void()> mark, Callback<> seen)
{
    co_await take.send([&] {
        mark();
        addToAccount(prizes);
        take.result().Resources = prizes;
    });
    if (!take.refused()) popups().ConfirmBuyResources(take.result().Resources, std::move(seen));
}

// Claims prizes from the server and shows them in a notice; `seen` runs when the player has closed it. Without a server
// the player gets `prizes` at once, and `mark` records the claim.
//
//     claimPrizes(Sending<CmdFinishDailyMission>{{.MissionId = id}}, prizes, [id] { markTaken(id); });
template<class Command>
void claimPrizes(Sending<Command> take, std::vector<ResourceData> prizes, std::function<void()> mark,
                 Callback<> seen = {})
{
    popups().start(claimTask(std::move(take), std::move(prizes), std::move(mark), std::move(seen)));
}
