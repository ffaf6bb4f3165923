/*
 * Sums up the account under a few names and books each difference from the last look under a
 * reason. note has to follow each action closely, as it credits everything since the previous call
 * to the reason it is given. closeSheet prints what was noted, so changes after the last note
 * don't appear in it.
 */
#include "purse.h"

#include "game/account/inventory_net.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"

#include <cstdio>

// Similar items share a line.
static std::string lineOf(int item)
{
    if (item >= 3001 && item <= 3015) return "Stock of the schools";
    if (item >= 3016 && item <= 3020) return "Stock for all";
    if (item >= 3021 && item <= 3026) return "Gems";
    if (item >= 3036 && item <= 3055) return "Rare stock";
    if (item >= 3100 && item <= 3103) return "Ship parts";
    if (item >= 3104 && item <= 3107) return "Ship logs";
    if (item >= 3144 && item <= 3146) return "Shards for a school";
    switch (item) {
    case 3027: return "Sweep tickets";
    case 3032: return "Stall tickets";
    case 3033: return "Dockyard tickets";
    case 3034: return "Arena coins";
    case 3074: return "Skill points";
    case 3075: return "Study notes";
    }
    const ItemInfo* info = StaticResManager::GetInfoByID<ItemInfo>(item);
    return info && info->itemClass == ItemClass::TOKEN ? info->DisplayName() : "Other things";
}

std::map<std::string, int> Purse::holdings()
{
    const InventoryNet& account = *InventoryNet::I();
    // The leading spaces sort these three before the other names in the map.
    std::map<std::string, int> all{{" Energy", account.playerInfo.DisplayEnergy()},
                                   {" Cash", account.playerInfo.Cash},
                                   {" Pibo coins", account.playerInfo.Pibocoin}};
    for (const auto& item : account.itemGroup.GetNetObjectList()) all[lineOf(item->ItemInfoId)] += item->Qty;
    for (const auto& unit : account.unitGroup.GetNetObjectList()) all["Machine shards"] += unit->ShardCount;
    for (const auto& pilot : account.pilotGroup.GetNetObjectList()) all["Pilot shards"] += pilot->ShardCount;
    return all;
}

void Purse::note(const std::string& why)
{
    std::map<std::string, int> now = holdings();
    for (const auto& [what, held] : now) {
        // A name seen for the first time starts from 0, so its whole amount counts as income. Only
        // the net change is known: 50 gained and 20 spent between two calls are booked as 30 in.
        const int change = held - m_Last[what];
        if (change) (change > 0 ? m_Lines[what].in : m_Lines[what].out)[why] += std::abs(change);
    }
    m_Last = std::move(now);
}

static std::string listOf(const std::map<std::string, int>& flows)
{
    std::string list;
    for (const auto& [why, amount] : flows) list += (list.empty() ? "" : ", ") + why + " " + std::to_string(amount);
    return list.empty() ? "nothing" : list;
}

void Purse::closeSheet()
{
    for (auto& [what, line] : m_Lines) {
        // A line without movement isn't printed and keeps its opening figure, which still holds.
        if (line.in.empty() && line.out.empty()) continue;
        std::printf("    %-20s %7d  + %s\n    %-20s %7s  - %s  = %d\n", what.c_str(), line.before,
                    listOf(line.in).c_str(), "", "", listOf(line.out).c_str(), m_Last[what]);
        line = {.before = m_Last[what]};
    }
}
