/*
 * Ranks the unlocked machines and pilots, and works out which items the next refits of the best
 * machines still lack. Nothing is remembered between calls, so the answers follow each upgrade and
 * purchase, and the lists hold the account's own objects, not copies.
 */
#include "crew.h"

#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

static int promiseOf(const NetUnitInfo& unit)
{
    // Works on a copy, so the real machine keeps its level. At player level 12, a machine of level
    // 5 is weighed as if it had 12.
    NetUnitInfo grown = unit;
    grown.Level = me().Level;
    return grown.GetBattlePoint();
}

static bool beats(DamageElementType one, DamageElementType other)
{
    using enum DamageElementType;
    return (one == PAPER && other == ROCK) || (one == SHEAR && other == PAPER) || (one == ROCK && other == SHEAR);
}

std::vector<std::shared_ptr<NetUnitInfo>> bestMachines(const StageInfo* stage)
{
    std::vector<std::shared_ptr<NetUnitInfo>> machines;
    for (const auto& unit : mine().unitGroup.GetNetObjectList())
        if (unit->isUnlocked()) machines.push_back(unit);
    std::ranges::stable_sort(machines, std::greater(), [](const auto& unit) { return promiseOf(*unit); });
    // Cut to three before the boss is considered: his element changes the order of the team, never
    // its members.
    machines.resize(std::min<size_t>(machines.size(), 3));
    if (stage)
        std::ranges::stable_partition(machines, [&](const auto& unit) {
            return beats(unit->charInfo()->defaultDamageElementType, stage->bossElement);
        });
    return machines;
}

std::vector<std::shared_ptr<NetPilotInfo>> bestPilots()
{
    std::vector<std::shared_ptr<NetPilotInfo>> pilots;
    for (const auto& pilot : mine().pilotGroup.GetNetObjectList())
        if (pilot->isUnlocked()) pilots.push_back(pilot);
    // Rarity outweighs stars: rarity 3 with 2 stars gives 302, rarity 2 with 5 stars gives 205.
    std::ranges::stable_sort(pilots, std::greater(),
                             [](const auto& pilot) { return 100 * pilot->pilotInfo()->rare + pilot->Star; });
    pilots.resize(std::min<size_t>(pilots.size(), 3));
    return pilots;
}

std::map<int, int> refitStock(const NetUnitInfo& unit)
{
    std::map<int, int> stock;
    if (const CharQualityMaterial* cost = unit.nextQualityItemCost())
        for (const auto& [item, count] : {std::pair(cost->materialInfo1.get(), cost->reqQty1),
                                          {cost->materialInfo2.get(), cost->reqQty2},
                                          {cost->materialInfo3.get(), cost->reqQty3},
                                          {cost->materialInfo4.get(), cost->reqQty4}})
            if (item) stock[item->itemInfoId] += count;
    return stock;
}

std::map<int, int> missingStock()
{
    std::map<int, int> needed, missing;
    // Needs are summed over the team before the stock is subtracted: two machines needing 10 each,
    // with 15 held, lack 5, though each alone would seem covered.
    for (const auto& unit : bestMachines())
        for (const auto& [item, count] : refitStock(*unit)) needed[item] += count;
    for (const auto& [item, count] : needed)
        if (const int held = mine().GetItemQty(item); held < count) missing[item] = count - held;
    return missing;
}
