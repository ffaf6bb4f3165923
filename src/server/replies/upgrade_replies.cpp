/*
 * Answers the requests that improve what a player owns: machines, pilots, ships and captains. The
 * table at the end maps each request name to a function, and the functions shared by several kinds
 * are templates that take their table and resource names from ROSTER. Most of them fetch the row
 * through owned(), which compares FromValue with the column about to change, then work out the
 * price from that row, pay, and change the row last. The price depends on the old value, so this
 * order has to stay.
 */
#include "game/account/roster/net_pilot_info.h"
#include "game/account/roster/net_ship_info.h"
#include "game/account/roster/net_unit_info.h"
#include "game/core/config/game_config.h"
#include "game/tables/cost_groups.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "server/replies/replies.h"

// Upgrades of machines, pilots, ships and captains. Costs come from the tables. Each request names the present level,
// so that pressing twice doesn't pay twice.

// The names of their tables and resources in the account.
struct Roster {
    // `key` is also the name of the request's parameter that holds the id. `whole` is the resource
    // that counts the thing itself, and `shard` is the one that unlock(), starUp() and exchange()
    // are paid in.
    const char *table, *key, *whole, *shard;
};
// A type without a specialisation below still compiles, but all its names are null pointers.
template<class Info>
static constexpr Roster ROSTER{};
template<>
constexpr Roster ROSTER<CharInfo>{"PlayerUnitInfo", "CharInfoId", "CHAR", "CHAR_SHARD"};
template<>
constexpr Roster ROSTER<PilotInfo>{"PlayerPilotInfo", "PilotInfoId", "PILOT", "PILOT_SHARD"};
// Ships pay through payRefit() in materials and cash; the templates that spend `shard` aren't
// registered for them.
template<>
constexpr Roster ROSTER<ShipInfo>{"PlayerShipInfo", "ShipInfoId", "SHIP", ""};
template<>
constexpr Roster ROSTER<ShipCaptainInfo>{"PlayerShipCaptainInfo", "ShipCaptainInfoId", "SHIP_CAPTAIN", "CAP_SHARD"};

// Ownership is the count of the whole thing in the account, so unlock() can ask before there is
// any row.
template<class Info>
static bool isOwned(Turn& turn)
{
    return turn.me.holds(ROSTER<Info>.whole, infoOf<Info>(turn, ROSTER<Info>.key).InfoId()) > 0;
}

// The player's row; refuses when he lacks the thing or its column is not at FromValue any more.
template<class Info>
static Row& owned(Turn& turn, const std::string& column)
{
    // Asked before row() is called, since that returns a reference and has no way to say that the
    // row is lacking.
    refuseUnless(isOwned<Info>(turn));
    Row& row = turn.me.row(ROSTER<Info>.table, turn.number(ROSTER<Info>.key));
    // A request with FromValue 3 raises the column to 4; when it comes again, 4 is not 3 and it is
    // refused. Callers therefore call owned() before they pay.
    refuseUnless(row.number(column) == turn.number("FromValue"));
    return row;
}

// Both numbers are in each reply: exchange() fills the first, study() the second, and the others
// leave them at 0.
static Json done(int exchangeGain = 0, int maxLevelGain = 0)
{
    return object({{"ExchangeGain", exchangeGain}, {"MaxLevelGain", maxLevelGain}});
}

// ---- what units, pilots and captains have in common

template<class Info>
static Json unlock(Turn& turn)
{
    // There is no level to compare yet, so owning the thing already is what stops a second payment
    // here.
    refuseUnless(!isOwned<Info>(turn), Refusal::TAKEN);
    const Info& info = infoOf<Info>(turn, ROSTER<Info>.key);
    turn.me.pay({ROSTER<Info>.shard, info.InfoId(), info.GetShardUnlockCost()});
    turn.me.give({{ROSTER<Info>.whole, info.InfoId(), 1}});
    return done();
}

template<class Info>
static Json starUp(Turn& turn)
{
    const Info& info = infoOf<Info>(turn, ROSTER<Info>.key);
    Row& row = owned<Info>(turn, "Star");
    int cost = info.GetStarUpgradeShardCost(row.number("Star"));
    // A price of 0 or less means that there is no further star, not that it is free. This must be
    // checked before universal shards are subtracted, because they may rightly bring the cost down
    // to 0.
    refuseUnless(row.number("Star") < info.maxStar && cost > 0);
    // Only machines take universal shards and count towards CHAR_STARUP_COUNT; for pilots and
    // captains this block isn't compiled.
    if constexpr (std::is_same_v<Info, CharInfo>) {
        // Universal shards of the machine's element may replace its own.
        if (const int universal = std::min(turn.number("UseUniversalShard"), cost)) {
            const NetUnitInfo unit = as<NetUnitInfo>(row);
            refuseUnless(unit.CanUseUinversalShard() && unit.GetUniversalShardId());
            // With a cost of 30 and 12 universal shards asked for, 12 are paid here and 18 of the
            // machine's own below. Asking for 50 is cut to 30 and leaves 0.
            turn.me.pay({"ITEM", unit.GetUniversalShardId(), universal});
            cost -= universal;
        }
        turn.me.did("CHAR_STARUP_COUNT");
    }
    turn.me.pay({ROSTER<Info>.shard, info.InfoId(), cost});
    row.add("Star", 1);
    return done();
}

// Up to the player's own level.
template<class Info>
static Json levelUp(Turn& turn)
{
    const Info& info = infoOf<Info>(turn, ROSTER<Info>.key);
    Row& row = owned<Info>(turn, "Level");
    const int from = row.number("Level"), to = turn.number("ToValue");
    // The target must lie above the present level, so the loop below runs at least once.
    refuseUnless(to > from && to <= turn.me.own("Level"));
    int cost = 0;
    // Prices are looked up by the level that is left: going from 5 to 8 adds up those of 5, 6 and
    // 7.
    for (int level = from; level < to; ++level) cost += info.GetLevelUpCashCost(level);
    turn.me.pay({"CASH", 0, cost});
    row.set("Level", to);
    // Counts levels, not requests: from 5 to 8 adds 3. Whatever isn't a machine would count as a
    // pilot, so a third kind needs its own name here.
    turn.me.did(std::is_same_v<Info, CharInfo> ? "CHAR_LEVELUP_COUNT" : "PILOT_LEVELUP_COUNT", to - from);
    return done();
}

// At the highest star, shards can be exchanged for skill points.
static int pointsFor(const CharInfo& unit)
{
    return GameConfig::GetPilotSkillPointExchangeCount(unit.rare, CharacterPanelType::Tarvex);
}
static int pointsFor(const PilotInfo& pilot)
{
    // Goes by rareForDrawEgg, while study() takes the highest skill level from `rare`.
    return GameConfig::GetPilotSkillPointExchangeCount(pilot.rareForDrawEgg, CharacterPanelType::Pilot);
}
// Captains have one rate whatever their rarity, so the captain isn't looked at and 0 is passed.
static int pointsFor(const ShipCaptainInfo&)
{
    return GameConfig::GetPilotSkillPointExchangeCount(0, CharacterPanelType::ShipCaptain);
}

template<class Info>
static Json exchange(Turn& turn)
{
    const Info& info = infoOf<Info>(turn, ROSTER<Info>.key);
    // No column of the row changes, so there is no FromValue to compare. find() gives a pointer,
    // and the null check below takes the place of owned().
    const Row* row = turn.me.find(ROSTER<Info>.table, info.InfoId());
    const int shards = turn.number("ExchangeCount");
    // The count is multiplied into both the payment and the gift, so it has to be positive.
    refuseUnless(row && row->number("Star") >= info.maxStar && shards > 0);
    turn.me.pay({ROSTER<Info>.shard, info.InfoId(), shards});
    // At a rate of 5, 10 shards become 50 points, and the reply names the same 50.
    const int points = shards * pointsFor(info);
    turn.me.give({{"ITEM", GameConfig::SKILL_POINT_ITEM_ID, points}});
    return done(points);
}

// ---- units

static Json refitUnit(Turn& turn)
{
    Row& row = owned<CharInfo>(turn, "Quality");
    const CharQualityMaterial* stock =
        infoOf<CharInfo>(turn, "CharInfoId").GetQualityUpgradeMaterialCost(row.number("Quality"));
    // Materials are looked up by the present quality; null means that no step leads on from it.
    refuseUnless(stock);
    // A step has up to four materials, and unused places are null and skipped.
    for (const auto& [item, qty] :
         {std::pair(stock->materialInfo1, stock->reqQty1), std::pair(stock->materialInfo2, stock->reqQty2),
          std::pair(stock->materialInfo3, stock->reqQty3), std::pair(stock->materialInfo4, stock->reqQty4)})
        if (item) turn.me.pay({"ITEM", item->itemInfoId, qty});
    turn.me.pay({"CASH", 0, stock->reqCash});
    row.add("Quality", 1);
    turn.me.did("CHAR_QUALITYUP_COUNT");
    return done();
}

// The order is fixed: GemType is an index into this list and is handed on to GetGemItemIdByType(),
// and polishAll() lists its wishes in the same order.
static constexpr const char* GEMS[] = {"GemLevelHp",     "GemLevelLuk",   "GemLevelPhyAtk",
                                       "GemLevelPhyDef", "GemLevelSpAtk", "GemLevelSpDef"};

// `rank` is the rank before the upgrade, since the last gem of a rank raises it.
static void polish(Turn& turn, Row& row, int gem, int to, int rank)
{
    refuseUnless(to <= GameConfig::GetGemMaxLevel(rank));
    // Each level is paid separately at its own price: from 2 to 4 pays for levels 2 and 3. When
    // `to` isn't above the present level, nothing is paid.
    for (int level = row.number(GEMS[gem]); level < to; ++level)
        turn.me.pay({"ITEM", GameConfig::GetGemItemIdByType(gem, rank),
                     infoOf<CharInfo>(turn, "CharInfoId").GetGemLevelUpCost(level)});
    // polishAll() may name a value below the present one; the maximum keeps the gem from falling.
    row.set(GEMS[gem], std::max(to, row.number(GEMS[gem])));
}

static Json polishOne(Turn& turn)
{
    const int gem = turn.number("GemType");
    // Must come before GEMS is indexed with a number from the request.
    refuseUnless(gem >= 0 && gem < int(std::size(GEMS)));
    Row& row = owned<CharInfo>(turn, GEMS[gem]);
    // Always one level up, whatever target the request names.
    polish(turn, row, gem, row.number(GEMS[gem]) + 1, as<NetUnitInfo>(row).GetUnitGemRank());
    return done();
}

// Six columns change at once, so no single FromValue is compared. The wishes are target levels
// instead: when the request comes again the gems are there already and nothing more is paid.
static Json polishAll(Turn& turn)
{
    refuseUnless(isOwned<CharInfo>(turn));
    Row& row = turn.me.row(ROSTER<CharInfo>.table, turn.number("CharInfoId"));
    // Read once for all six gems, so that raising the first ones can't change the rank, and with
    // it the item and the limit, for the later ones.
    const int rank = as<NetUnitInfo>(row).GetUnitGemRank();
    int gem = 0;
    for (const char* wish : {"HpToValue", "LukToValue", "AtkToValue", "DefToValue", "SpAtkToValue", "SpDefToValue"})
        polish(turn, row, gem++, turn.number(wish), rank);
    return done();
}

// ---- pilots

static std::string skill(Turn& turn, const char* column)
{
    // Slots count from 0 to 3 in requests but from 1 to 4 in column names: slot 0 with
    // "SkillLevel" gives "SkillLevel1".
    refuseUnless(turn.number("SkillSlot") >= 0 && turn.number("SkillSlot") < 4);
    return column + std::to_string(turn.number("SkillSlot") + 1);
}

static Json practise(Turn& turn)
{
    const PilotInfo& pilot = infoOf<PilotInfo>(turn, "PilotInfoId");
    const std::string column = skill(turn, "SkillLevel");
    Row& row = owned<PilotInfo>(turn, column);
    const size_t slot = size_t(turn.number("SkillSlot"));
    const int level = row.number(column);
    // A pilot may have fewer skills than the four slots, so the slot is checked before the list is
    // indexed. Level 0 is a skill not learnt yet, which study() has to start; from there
    // SkillMaxLevel is the limit.
    refuseUnless(slot < pilot.passiveSkillInfo.size() && level > 0 && level < row.number(skill(turn, "SkillMaxLevel")));
    turn.me.pay(
        {"ITEM", GameConfig::SKILL_POINT_ITEM_ID, pilot.passiveSkillInfo[slot]->GetLevelUpSkillPointCost(level)});
    row.add(column, 1);
    return done();
}

// One book of three teaches nothing, by chance; the first one always does.
static Json study(Turn& turn)
{
    // FromValue is compared with the highest level here, not with the level that practise()
    // raises.
    const std::string column = skill(turn, "SkillMaxLevel");
    Row& row = owned<PilotInfo>(turn, column);
    const int most = GameConfig::GetPilotSkillMaxLevel(TarvexRareEnum(infoOf<PilotInfo>(turn, "PilotInfoId").rare));
    refuseUnless(row.number(column) < most);
    // The book is paid before the dice are thrown and is used up even if the gain is 0.
    turn.me.pay({"ITEM", GameConfig::LEARN_SKILL_ITEM_ID, 1});
    // Must be read before the level is set to 1 below.
    const bool isFirst = row.number(skill(turn, "SkillLevel")) == 0;
    const int gain = isFirst || turn.realm.dice.whole(0, 3) > 0;
    // The first book also brings the skill to level 1, without which practise() refuses it.
    if (isFirst) row.set(skill(turn, "SkillLevel"), 1);
    row.add(column, gain);
    return done(0, gain);
}

// ---- ships

static Json feedShip(Turn& turn)
{
    Row& row = owned<ShipInfo>(turn, "Level");
    // A working copy: the row keeps the old level until the end, so that the levels gained can be
    // counted from the difference.
    NetShipInfo ship = as<NetShipInfo>(row);
    refuseUnless(ship.Level < ship.MaxLevel());
    int place = 0;
    for (const char* count : {"ChipACount", "ChipBCount", "ChipCCount", "ChipDCount"}) {
        // The chips follow the order of the count names above, so the two lists must stay in step.
        const int chip = GameConfig::LevelupShipItemIDList[size_t(place++)];
        turn.me.pay({"ITEM", chip, turn.number(count)});
        ship.Exp += turn.number(count) * GameConfig::GetShipItemExp(chip);
    }
    // With 250 Exp, a level that needs 100 and a next one that needs 120, the ship rises twice and
    // keeps 30. At the highest level the loop ends and the remaining Exp stays.
    for (; ship.Level < ship.MaxLevel() && ship.Exp >= ship.NextLevelExp(); ++ship.Level)
        ship.Exp -= ship.NextLevelExp();
    turn.me.did("SHIP_LEVELUP_COUNT", ship.Level - row.number("Level"));
    row.set("Level", ship.Level);
    row.set("Exp", ship.Exp);
    return done();
}

// Checks only the materials; the quests of a refit are checked by the game alone.
static void payRefit(Turn& turn, const NetShipInfo& ship)
{
    const ShipQualityUnlockInfo* step = ship.GetQualityUpgradeInfo();
    // Null means that there is no further quality step.
    refuseUnless(step);
    // Each item of the list is paid in the same quantity; the special material below is extra and
    // not every step has one.
    for (int item : GameConfig::UpgradeShipItemList) turn.me.pay({"ITEM", item, ship.GetUpgradeMaterialCount()});
    if (step->materialInfo) turn.me.pay({"ITEM", step->materialInfo->itemInfoId, step->reqQty});
    turn.me.pay({"CASH", 0, ship.GetUpgradeCashCount()});
}

static Json unlockShip(Turn& turn)
{
    const ShipInfo& info = infoOf<ShipInfo>(turn, "ShipInfoId");
    refuseUnless(!isOwned<ShipInfo>(turn), Refusal::TAKEN);
    // A ship not owned yet has no row to read, so a fresh one with only its id set is priced, and
    // the other fields keep their defaults.
    NetShipInfo ship;
    ship.ShipInfoId = info.InfoId();
    payRefit(turn, ship);
    turn.me.give({{"SHIP", info.InfoId(), 1}});
    return done();
}

static Json refitShip(Turn& turn)
{
    Row& row = owned<ShipInfo>(turn, "Quality");
    // Priced from the row before Quality rises, as the cost belongs to the step being taken.
    payRefit(turn, as<NetShipInfo>(row));
    row.add("Quality", 1);
    return done();
}

// A captain commands one ship.
static Json equipCaptain(Turn& turn)
{
    // Captain 0 means that the ship's captain leaves it.
    const int captain = turn.number("ShipCaptainInfoId"), ship = turn.number("ShipInfoId");
    refuseUnless(turn.me.holds("SHIP", ship) > 0 && (captain == 0 || turn.me.holds("SHIP_CAPTAIN", captain) > 0));
    // Goes over a copy of the rows, because the loop writes to the table.
    for (const auto& [other, row] : std::map(turn.me.rows(ROSTER<ShipInfo>.table)))
        if (captain && row.number("EquippedShipCaptainInfoId") == captain)
            turn.me.row(ROSTER<ShipInfo>.table, other).set("EquippedShipCaptainInfoId", 0);
    // Comes after the loop: if this ship already had the captain, the loop has just cleared him
    // and this puts him back.
    turn.me.row(ROSTER<ShipInfo>.table, ship).set("EquippedShipCaptainInfoId", captain);
    return done();
}

// Captains have no upgradeLevel, so levelUp() exists for machines and pilots alone and its choice
// between two counters is enough.
const Replies UPGRADE_REPLIES{
    {"UpgradeUnit unlock", unlock<CharInfo>},
    {"UpgradeUnit upgradeLevel", levelUp<CharInfo>},
    {"UpgradeUnit upgradeStar", starUp<CharInfo>},
    {"UpgradeUnit upgradeQuality", refitUnit},
    {"UpgradeUnit upgradeGemLevel", polishOne},
    {"UpgradeUnit upgradeExGemLevel", polishOne},
    {"UpgradeUnit upgradeGemOnce", polishAll},
    {"UpgradeUnit exchangeSkillPoint", exchange<CharInfo>},
    {"UpgradePilot unlock", unlock<PilotInfo>},
    {"UpgradePilot upgradeLevel", levelUp<PilotInfo>},
    {"UpgradePilot upgradeStar", starUp<PilotInfo>},
    {"UpgradePilot upgradeSkillLevel", practise},
    {"UpgradePilot upgradeSkillMaxLevel", study},
    {"UpgradePilot exchangeSkillPoint", exchange<PilotInfo>},
    {"UpgradeShip unlock", unlockShip},
    {"UpgradeShip upgradeLevel", feedShip},
    {"UpgradeShip upgradeQuality", refitShip},
    {"UpgradeShip equipCaptain", equipCaptain},
    {"UpgradeShipCaptain unlock", unlock<ShipCaptainInfo>},
    {"UpgradeShipCaptain upgradeStar", starUp<ShipCaptainInfo>},
    {"UpgradeShipCaptain exchangeSkillPoint", exchange<ShipCaptainInfo>},
};
