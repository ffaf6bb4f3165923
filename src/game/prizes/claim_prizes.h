#pragma once
#include "game/account/resource_data.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"

void addToAccount(const std::vector<ResourceData>& prizes);

// Of claimPrizes: the notice comes also when whatever asked for it is hidden by then.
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

// Asks the server for prizes and shows what has come. In a game without one `mark` notes that they are taken, and the
// player has them at once. `seen` runs when he has put the notice away.
//
//     claimPrizes(Sending<CmdFinishDailyMission>{{.MissionId = id}}, prizes, [id] { markTaken(id); });
template<class Command>
void claimPrizes(Sending<Command> take, std::vector<ResourceData> prizes, std::function<void()> mark,
                 Callback<> seen = {})
{
    popups().start(claimTask(std::move(take), std::move(prizes), std::move(mark), std::move(seen)));
}
