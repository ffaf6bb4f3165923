#pragma once
#include "game/account/inventory_net.h"

#include <algorithm>

// What the screens of ships and captains share.
using NetShip = std::shared_ptr<NetShipInfo>;
using NetCaptain = std::shared_ptr<NetShipCaptainInfo>;

// In the order in which one browses. `rankOf` answers what counts, the most important first and the higher the better; it
// ends with the id, below 0 so that low ones come first. It answers nothing for whom to leave out.
template<class Things, class Rank>
std::vector<int> rankedIds(const Things& things, const Rank& rankOf)
{
    std::vector<std::vector<int>> ranks;
    for (const auto& thing : things)
        if (std::vector<int> rank = thing ? rankOf(*thing) : std::vector<int>(); !rank.empty()) ranks.push_back(std::move(rank));
    std::ranges::sort(ranks, std::ranges::greater());
    std::vector<int> ids;
    for (const std::vector<int>& rank : ranks) ids.push_back(-rank.back());
    return ids;
}

// Calls the operation whenever something changes that counts for a fleet.
template<class Screen>
void followFleet(Screen* screen, void (Screen::*changed)())
{
    InventoryNet& account = *InventoryNet::I();
    for (Event<>* event : {&account.shipGroup.infoUpdated, &account.shipCaptainGroup.infoUpdated, &account.itemGroup.infoUpdated,
                           &account.playerInfo.infoUpdated})
        event->add(screen, changed);
}
