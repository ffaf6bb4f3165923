/*
 * Spends what the account holds on a stronger team. improve() first unlocks and stars whatever it
 * can, then loops over single purchases until none succeeds, and chooses the team before and
 * after. Each improve method of a kind asks Improvements whether something is affordable, sends
 * one command through does() and returns true at the first success, so that the loop judges anew
 * with the changed stock. False means that nothing of that kind could be bought.
 */
#include "courier.h"
#include "crew.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/net/commands/party_commands.h"
#include "game/net/commands/payment_commands.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

void Courier::chooseTeam(const StageInfo* stage)
{
    const auto machines = bestMachines(stage);
    const auto pilots = bestPilots();
    // A place beyond the end gives 0, which leaves the seat empty: with one machine the units are
    // its id, 0 and 0.
    const auto id = [](const auto& all, size_t place) { return place < all.size() ? all[place]->ObjectId() : 0; };
    NetPartyInfo& party = *mine().GetCurrentPartyInfo();
    const std::array units{id(machines, 0), id(machines, 1), id(machines, 2)},
        crew{id(pilots, 0), id(pilots, 1), id(pilots, 2)};
    // An unchanged team sends no command and so costs none of the time that does() lets pass.
    if (party.EnumCharInfoId() == units && party.EnumPilotInfoId() == crew) return;
    party.LeaderCharInfoId = units[0], party.MemberOneCharInfoId = units[1], party.MemberTwoCharInfoId = units[2];
    party.LeaderPilotInfoId = crew[0], party.MemberOnePilotInfoId = crew[1], party.MemberTwoPilotInfoId = crew[2];
    does<CmdSetPartyGroup>("team", [&](auto& set) {
        set.PartyGroupId = party.PartyGroupId;
        set.LeaderCharInfoId = units[0], set.MemberOneCharInfoId = units[1], set.MemberTwoCharInfoId = units[2];
        set.LeaderPilotInfoId = crew[0], set.MemberOnePilotInfoId = crew[1], set.MemberTwoPilotInfoId = crew[2];
    });
}

void Courier::improve()
{
    // Loops over a copy of the list, so that the iteration holds even if the answer to a command
    // changes the group.
    for (const auto& unit : std::vector(mine().unitGroup.GetNetObjectList()))
        if (Improvements::CanUnlock(*unit->charInfo()))
            does<CmdUpgradeUnit>("new machines", [&](auto& ask) { ask.CharInfoId = unit->CharInfoId; });
    for (const auto& pilot : std::vector(mine().pilotGroup.GetNetObjectList()))
        if (Improvements::CanUnlock(*pilot->pilotInfo()))
            does<CmdUpgradePilot>("new pilots", [&](auto& ask) {
                ask.Type = UpgradePilotData::UpgradeType::Unlock, ask.PilotInfoId = pilot->PilotInfoId;
            });
    // Stars cost nothing but shards of the same machine or pilot.
    using Unit = UpgradeUnitData::UpgradeType;
    using Pilot = UpgradePilotData::UpgradeType;
    // One star per turn, for all unlocked machines and not only the team. Star and shards are read
    // again each time, and the loop ends when the shards run out or the command fails. The test of
    // ShardCount is needed because this command offers no universal shards, unlike the one in
    // improveMachine().
    for (const auto& unit : std::vector(mine().unitGroup.GetNetObjectList()))
        while (unit->isUnlocked() && unit->CanStarUp() && unit->ShardCount >= unit->nextStarShardCost() &&
               does<CmdUpgradeUnit>("stars", [&](auto& ask) {
                   ask.Type = Unit::Star, ask.CharInfoId = unit->CharInfoId, ask.FromValue = unit->Star;
               })) {
        }
    for (const auto& pilot : std::vector(mine().pilotGroup.GetNetObjectList()))
        while (pilot->isUnlocked() && Improvements::CanStarUp(*pilot) && does<CmdUpgradePilot>("stars", [&](auto& ask) {
                   ask.Type = Pilot::Star, ask.PilotInfoId = pilot->PilotInfoId, ask.FromValue = pilot->Star,
                   ask.ToValue = pilot->Star + 1;
               })) {
        }
    chooseTeam();
    // One purchase per turn. any_of and || stop at the first success, so pilots are tried only
    // when no machine could be improved, and ships and captains only after them.
    for (bool isBetter = true; isBetter;) {
        auto machines = bestMachines();
        // With levels 12, 10 and 11 the second machine comes first. Once it has reached 11 as
        // well, the stable sort keeps the order of bestMachines() between the two.
        std::ranges::stable_sort(machines, {}, [](const auto& unit) { return unit->Level; }); // the lowest level first
        isBetter = std::ranges::any_of(machines, [&](const auto& unit) { return improveMachine(*unit); }) ||
                   std::ranges::any_of(bestPilots(), [&](const auto& pilot) { return improvePilot(*pilot); }) ||
                   improveShip() || improveCaptains();
        // Exchanges Pibo coins for cash when a machine could have a higher level.
        if (!isBetter && !m_RoadAlone && me().Pibocoin >= 150 && mine().dailyStatusInfo.ExchangeCashRemainCount > 0 &&
            std::ranges::any_of(machines, [](const auto& unit) { return unit->Level < me().Level; }))
            isBetter = does<CmdExchangePibo>("exchange", [](auto& ask) {
                // One exchange, which sets isBetter and so lets the loop try again to spend the
                // cash. It is made only when a whole turn has found nothing to buy.
                ask.RequestType = ExchangePiboData::ExchangeType::CASH, ask.ExchangeCount = 1;
            });
    }
    // The purchases can have changed who is best, and power() reads the party that is set here.
    chooseTeam();
}

// Tries stars, refit, level and gems in this order and stops after one success, because the values
// read from unit may be out of date after it. A command that fails lets the next kind have its
// turn.
bool Courier::improveMachine(const NetUnitInfo& unit)
{
    using enum UpgradeUnitData::UpgradeType;
    const int id = unit.CharInfoId;
    if (unit.CanStarUp() && does<CmdUpgradeUnit>("stars", [&](auto& ask) {
            // Universal shards fill only the gap: at a cost of 30 with 22 of its own it asks for
            // 8, and with 35 the maximum makes it 0 instead of -5.
            ask.Type = Star, ask.CharInfoId = id, ask.FromValue = unit.Star,
            ask.UseUniversalShard = std::max(unit.nextStarShardCost() - unit.ShardCount, 0);
        }))
        return true;
    if (Improvements::CanRefit(unit) && does<CmdUpgradeUnit>("refits", [&](auto& ask) {
            ask.Type = Quality, ask.CharInfoId = id, ask.FromValue = unit.Quality;
        }))
        return true;
    if (Improvements::CanLevelUp(unit) && does<CmdUpgradeUnit>("levels", [&](auto& ask) {
            ask.Type = Level, ask.CharInfoId = id, ask.FromValue = unit.Level, ask.ToValue = unit.Level + 1;
        }))
        return true;
    if (!Improvements::CanRaiseGem(unit)) return false;
    // The place in this array is the gem type that is sent as GemType and used to find the item,
    // so the order must not change.
    const int levels[] = {unit.GemLevelHp,     unit.GemLevelLuk,   unit.GemLevelPhyAtk,
                          unit.GemLevelPhyDef, unit.GemLevelSpAtk, unit.GemLevelSpDef};
    for (int gem = 0; gem < 6; ++gem)
        if (mine().GetItemQty(GameConfig::GetGemItemIdByType(gem, unit.GetUnitGemRank())) >=
                unit.charInfo()->GetGemLevelUpCost(levels[gem]) &&
            does<CmdUpgradeUnit>("gems", [&](auto& ask) {
                ask.Type = GemLevel, ask.CharInfoId = id, ask.GemType = gem, ask.FromValue = levels[gem];
            }))
            return true;
    return false;
}

bool Courier::improvePilot(const NetPilotInfo& pilot)
{
    using enum UpgradePilotData::UpgradeType;
    // Shared by all purchases for this pilot; slot matters only for skills and stays 0 otherwise.
    // Within the inner lambda, ask means the command and not this helper.
    const auto ask = [&](const char* why, auto type, int from, int to, int slot = 0) {
        return does<CmdUpgradePilot>(why, [&](auto& ask) {
            ask.Type = type, ask.PilotInfoId = pilot.PilotInfoId, ask.FromValue = from, ask.ToValue = to,
            ask.SkillSlot = slot;
        });
    };
    if (Improvements::CanStarUp(pilot) && ask("stars", Star, pilot.Star, pilot.Star + 1)) return true;
    if (Improvements::CanLevelUp(pilot) && ask("pilot levels", Level, pilot.Level, pilot.Level + 1)) return true;
    const std::pair<int, int> skills[] = {{pilot.SkillLevel1, pilot.SkillMaxLevel1},
                                          {pilot.SkillLevel2, pilot.SkillMaxLevel2},
                                          {pilot.SkillLevel3, pilot.SkillMaxLevel3},
                                          {pilot.SkillLevel4, pilot.SkillMaxLevel4}};
    // Bounded by both lists: a pilot with two passive skills is asked only about slots 0 and 1, so
    // passiveSkillInfo[slot] stays in range.
    for (size_t slot = 0; slot < std::min(std::size(skills), pilot.pilotInfo()->passiveSkillInfo.size()); ++slot) {
        const auto [level, most] = skills[slot];
        // Below its maximum a learnt skill costs skill points: 3 of 5 becomes 4 of 5. Level 0 is
        // left out here.
        if (level > 0 && level < most &&
            mine().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID) >=
                pilot.pilotInfo()->passiveSkillInfo[slot]->GetLevelUpSkillPointCost(level) &&
            ask("pilot skills", SkillLevel, level, level + 1, int(slot)))
            return true;
        // At its maximum a skill needs the other item, which raises the maximum itself: 5 of 5
        // becomes 5 of 6, and a later turn can raise the level. A slot at 0 of 0 passes this test
        // too.
        if (level == most && mine().GetItemQty(GameConfig::LEARN_SKILL_ITEM_ID) > 0 &&
            ask("pilot skills", SkillMaxLevel, most, most + 1, int(slot)))
            return true;
    }
    return false;
}

bool Courier::improveCaptains()
{
    using enum UpgradeShipCaptainData::UpgradeType;
    for (const auto& captain : StaticResManager::GetInfoList<ShipCaptainInfo>()) {
        // May be null for a captain whom he does not have, so own is read below only where isHired
        // is true.
        const auto own = mine().GetShipCaptainInfo(captain->InfoId());
        const bool isHired = own && own->isUnlocked();
        if (isHired ? Improvements::CanStarUp(*own) : Improvements::CanUnlock(*captain))
            if (does<CmdUpgradeShipCaptain>("captains", [&](auto& ask) {
                    ask.Type = isHired ? Star : Unlock, ask.ShipCaptainInfoId = captain->InfoId();
                    // Hiring sends 0 and 0; a captain with 2 stars sends 2 and 3.
                    ask.FromValue = isHired ? own->Star : 0, ask.ToValue = isHired ? own->Star + 1 : 0;
                }))
                return true;
    }
    return false;
}

bool Courier::improveShip()
{
    using enum UpgradeShipData::UpgradeType;
    // The first ship that he has no entry for and can unlock becomes the ship of the team. The
    // rest of the method improves only that one, so a new ship takes over all later upgrades.
    for (const auto& ship : StaticResManager::GetInfoList<ShipInfo>())
        if (!mine().GetShipInfo(ship->shipInfoId) && Improvements::CanUnlock(*ship) &&
            does<CmdUpgradeShip>("ships", [&](auto& ask) { ask.Type = Unlock, ask.ShipInfoId = ship->shipInfoId; })) {
            GameConfigManager::I()->TeamShipId = ship->shipInfoId;
            return true;
        }
    const auto ship = mine().GetShipInfo(GameConfigManager::I()->TeamShipId);
    if (!ship) return false;
    if (Improvements::CanRefit(*ship) && does<CmdUpgradeShip>("ships", [&](auto& ask) {
            ask.Type = Quality, ask.ShipInfoId = ship->ShipInfoId, ask.FromValue = ship->Quality;
        }))
        return true;
    return Improvements::CanLevelUp(*ship) && does<CmdUpgradeShip>("ships", [&](auto& ask) {
               ask.Type = Level, ask.ShipInfoId = ship->ShipInfoId, ask.FromValue = ship->Level;
               // Fills the missing experience with chips in the order of the list, rounded up. If
               // 250 are needed at 100 each, that makes 3; with only 2 in stock, 50 remain for the
               // next kind. Too much makes needed negative, and the clamp then gives 0 for the
               // kinds that follow.
               int needed = ship->NextLevelExp() - ship->Exp, place = 0;
               for (int* count : {&ask.ChipACount, &ask.ChipBCount, &ask.ChipCCount, &ask.ChipDCount}) {
                   // place moves along with count, so the first field belongs to the first item of
                   // the list.
                   const int item = GameConfig::LevelupShipItemIDList[size_t(place++)],
                             worth = GameConfig::GetShipItemExp(item);
                   *count = std::clamp((needed + worth - 1) / worth, 0, mine().GetItemQty(item));
                   needed -= *count * worth;
               }
           });
}
