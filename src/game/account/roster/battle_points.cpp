/*
 * Adds up the battle points and bonuses of the player's roster, and finds unions and seats that
 * still lack a pilot. The sums walk the account's unit and pilot groups and, except for a party's
 * sum, count unlocked records only. Union questions first gather the stars of unlocked members in
 * an OwnStars, then compare them with the unions in the static tables. The pilot check works on a
 * list of seats, which can come from the caller or be built from the current party.
 */
#include "game/account/inventory_net.h"
#include "game/account/roster/unions.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <algorithm>

// ---- units and pilots

int InventoryNet::GetPartyBattlePoint(const NetPartyInfo& party) const
{
    // The two lists run in parallel: the same index is the same seat, so there must be a pilot
    // entry for each unit entry.
    const auto units = party.EnumCharInfoId(), pilots = party.EnumPilotInfoId();
    int sum = 0;
    // A seat whose unit has no record adds nothing, whatever its pilot. A pilot without a record
    // is passed on as null.
    for (size_t seat = 0; seat < units.size(); ++seat)
        if (const auto unit = GetUnitInfo(units[seat])) sum += unit->GetBattlePoint(GetPilotInfo(pilots[seat]).get());
    return sum;
}

int InventoryNet::GetCurrentPartyBattlePoint() const
{
    const auto party = GetCurrentPartyInfo();
    return party ? GetPartyBattlePoint(*party) : 0;
}

int InventoryNet::GetTotalBattlePoint() const
{
    // Pilots are added on their own here, so the units are asked without one, unlike in a party.
    int sum = 0;
    for (const auto& unit : unitGroup.GetNetObjectList())
        if (unit->isUnlocked()) sum += unit->GetBattlePoint();
    for (const auto& pilot : pilotGroup.GetNetObjectList())
        if (pilot->isUnlocked()) sum += pilot->GetBattlePoint();
    return sum;
}

UnitAttrib InventoryNet::GetCharCollectionAttrib() const
{
    UnitAttrib sum;
    for (const auto& unit : unitGroup.GetNetObjectList()) {
        // The tests run from left to right: the static record is used only once it is known to
        // exist. The bonus may still be null. In the range test below, the cast turns a negative
        // type into a huge number, so one comparison covers both ends.
        const CharStarCollectBonus* bonus =
            unit->isUnlocked() && unit->charInfo() ? unit->charInfo()->GetCollectBonusByStar(unit->Star) : nullptr;
        // The types of gems are in the order of UnitAttrib::SIX.
        if (bonus && size_t(bonus->attribType) < std::size(UnitAttrib::SIX))
            sum.*UnitAttrib::SIX[size_t(bonus->attribType)] += bonus->value;
    }
    return sum;
}

// ---- unions

std::optional<int> OwnStars::lowestIn(const CharUnionInfo& friends) const
{
    // Members found can only lower this start value: stars of 5, 3 and 4 give 3.
    int lowest = 999;
    // Does two things at once: it tells whether the member is owned and lowers the minimum to its
    // star. A null member counts as not owned.
    const auto isThere = [&](const std::map<int, int>& stars, const auto& member) {
        const auto own = member ? stars.find(member->InfoId()) : stars.end();
        if (own != stars.end()) lowest = std::min(lowest, own->second);
        return own != stars.end();
    };
    // The first missing member ends the search with an empty result, which is not the same as a
    // lowest star of 0.
    for (const Ref<CharInfo>& unit : friends.reqOwnedCharInfo)
        if (!isThere(units, unit)) return {};
    for (const Ref<PilotInfo>& pilot : friends.reqOwnedPilotInfo)
        if (!isThere(pilots, pilot)) return {};
    return lowest;
}

int OwnStars::unionBattlePoint() const
{
    int sum = 0;
    // The condition tests whether there is a star at all, not its value, so a complete union at
    // star 0 is still counted. Incomplete unions and null entries are skipped.
    for (const Ref<CharUnionInfo>& friends : StaticResManager::GetInfoList<CharUnionInfo>())
        if (const std::optional<int> star = friends ? lowestIn(*friends) : std::nullopt)
            sum += friends->GetAttribByLevel(*star);
    return sum;
}

// Locked records are left out, so lowestIn() sees them as missing. The stars are copied; after a
// change they have to be gathered again.
static OwnStars starsOf(const InventoryNet& account)
{
    OwnStars own;
    for (const auto& unit : account.unitGroup.GetNetObjectList())
        if (unit->isUnlocked()) own.units[unit->CharInfoId] = unit->Star;
    for (const auto& pilot : account.pilotGroup.GetNetObjectList())
        if (pilot->isUnlocked()) own.pilots[pilot->PilotInfoId] = pilot->Star;
    return own;
}

int InventoryNet::GetCharUnionBattlePoint() const { return starsOf(*this).unionBattlePoint(); }

std::vector<CharUnionInfo*> InventoryNet::GetUnionInfoListByUnitId(int id, bool isPilot) const
{
    std::vector<CharUnionInfo*> found;
    // Ids of units and pilots are separate, so isPilot decides which member list of a union is
    // searched.
    const auto isMeant = [&](const auto& info) { return info && info->InfoId() == id; };
    for (const Ref<CharUnionInfo>& friends : StaticResManager::GetInfoList<CharUnionInfo>())
        if (friends && (isPilot ? std::ranges::any_of(friends->reqOwnedPilotInfo, isMeant)
                                : std::ranges::any_of(friends->reqOwnedCharInfo, isMeant)))
            found.push_back(friends.get());
    return found;
}

std::vector<UnlockFriendPowerData>
InventoryNet::GetUnlockUnionInfoListByStar(const std::vector<CharUnionInfo*>& existList, int unlockLevel) const
{
    // Gathered once for the whole list instead of once per union.
    const OwnStars own = starsOf(*this);
    std::vector<UnlockFriendPowerData> unlocked;
    // The -1 keeps an incomplete union below any level from 0 up. With a lowest star of 3, level 3
    // passes and level 4 does not. The entry carries the level asked for, not the star reached.
    // The list must not contain null.
    for (CharUnionInfo* friends : existList)
        if (own.lowestIn(*friends).value_or(-1) >= unlockLevel) unlocked.push_back({friends, unlockLevel});
    return unlocked;
}

// ---- seats without a pilot

bool InventoryNet::CheckTeamPilotFunction(const std::vector<UnitPilotObj>& unitPilotList,
                                          const std::unordered_set<int>& usedPilotList) const
{
    // A negative tarvexId takes the seat out of both tests; a pilotId of 0 means that no pilot
    // sits there.
    const auto isEmptySeat = [](const UnitPilotObj& seat) { return seat.tarvexId >= 0 && seat.pilotId == 0; };
    if (std::ranges::none_of(unitPilotList, isEmptySeat)) return false;
    // True needs an empty seat and one unlocked pilot who is neither in usedPilotList nor seated
    // in this team.
    return std::ranges::any_of(pilotGroup.GetNetObjectList(), [&](const std::shared_ptr<NetPilotInfo>& pilot) {
        const auto isSeated = [&](const UnitPilotObj& seat) {
            return seat.tarvexId >= 0 && seat.pilotId == pilot->PilotInfoId;
        };
        return pilot->isUnlocked() && !usedPilotList.contains(pilot->PilotInfoId) &&
               std::ranges::none_of(unitPilotList, isSeated);
    });
}

bool InventoryNet::CheckTeamPilotFunction() const
{
    const auto party = GetCurrentPartyInfo();
    if (!party) return false;
    // Seats with neither unit nor pilot must be left out, since {0, 0} would pass as a seat
    // waiting for a pilot. Units 7, 0, 0 with pilots 0, 4, 0 give {7, 0} and {0, 4}: the first
    // seat is empty, and pilot 4 is taken.
    const auto units = party->EnumCharInfoId(), pilots = party->EnumPilotInfoId();
    std::vector<UnitPilotObj> seats;
    // A pilot in a seat without a unit is not free either.
    for (size_t seat = 0; seat < units.size(); ++seat)
        if (units[seat] || pilots[seat]) seats.push_back({units[seat], pilots[seat]});
    return CheckTeamPilotFunction(seats);
}
