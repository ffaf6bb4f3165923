/*
 * Keeps one player's data as text cells: single records by name, and tables of rows by number.
 * row() and record() hand out a Row to change and note it as changed, while find(), rows() and
 * holds() look without noting. give() and pay() move resources through COUNTS and report some of
 * it to did(), which counts deeds for missions and events. takeChanges() sends what has been noted
 * since its last call; everything() sends all but the letters.
 */
#include "server/world/account.h"

#include "engine/data/date.h"
#include "engine/math/numbers.h"
#include "game/account/energy.h"
#include "game/account/events/return_tracks.h"
#include "game/account/events/tier_activity.h"
#include "game/account/player_records.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

// The columns of each table; the first is the key.
static const std::map<std::string, std::string> TABLES{
    {"PlayerUnitInfo", "CharInfoId Level Star Quality ShardCount GemLevelHp GemLevelLuk GemLevelPhyAtk GemLevelPhyDef "
                       "GemLevelSpAtk GemLevelSpDef"},
    {"PlayerPilotInfo", "PilotInfoId Level Star ShardCount SkillLevel1 SkillMaxLevel1 SkillLevel2 SkillMaxLevel2 "
                        "SkillLevel3 SkillMaxLevel3 "
                        "SkillLevel4 SkillMaxLevel4"},
    {"PlayerShipInfo", "ShipInfoId Level Exp Quality EquippedShipCaptainInfoId"},
    {"PlayerShipCaptainInfo", "ShipCaptainInfoId Star ShardCount"},
    {"PlayerItemInfo", "ItemInfoId Qty"},
    {"PlayerPartyInfo",
     "PartyGroupId LeaderCharInfoId MemberOneCharInfoId MemberTwoCharInfoId LeaderPilotInfoId MemberOnePilotInfoId "
     "MemberTwoPilotInfoId"},
    {"PlayerChapterInfo", "ChapterId NormalRewardFlag HardRewardFlag"},
    {"PlayerStageInfo", "StageId StarOne StarTwo StarThree PlayCount WinCount HardModeDayPlayCount "
                        "HardModeDayResetCount ActHardModeDayWinCount "
                        "ActNormalModeDayWinCount"},
    {"PlayerExpeditionInfo",
     "ExpeditionId CharInfoIdA CharInfoIdB CharInfoIdC PilotInfoIdA PilotInfoIdB PilotInfoIdC ArriveTime BattlePoint "
     "HelperFriendCode Progress Robbed"},
    {"PlayerMainMissionInfo", "MissionGroupId Progress"},
    {"PlayerDailyMissionInfo", "MissionId CurCount Rewarded"},
    {"PlayerNewbieDailyMissionInfo", "MissionId CurCount Rewarded"},
    {"PlayerOldHandReturnMissionInfo", "MissionId CurCount Rewarded"},
    {"PlayerChallengeStageInfo",
     "StageId PlayCount WinCount StarOne StarTwo StarThree DayPlayCount DayResetCount DayWinCount DayPlayRemainCount"},
    {"PlayerChallengeUnitInfo", "CharInfoId DayPlayCount DayResetCount"},
    {"PlayerChallengePilotInfo", "PilotInfoId DayPlayCount DayResetCount"},
    {"PlayerRecordSimpleInfo", "RecordId RecordFlag RewardedFlag RecordCounter"},
    {"PlayerGuildSupplyInfo", "SupplyTypeId SupplyResource CharInfoIdA CharInfoIdB CharInfoIdC ArriveTime Received"},
    {"PlayerMailInfo", "Id DescNameId DescContent ResourceType ResourceId Qty Level Star Quality CreateOn"},
    {"ItemmallRecord", "ItemmallId PurchasedCount"},
    {"DayShiftedGoldcoinRechargeList", "Id Createon Rmb"}, // always sent completely
};

// A table that is not in TABLES is a mistake in the program, hence the logic_error. row() and
// tableOf() both come through here, so a new table needs its columns listed first.
static const std::string& columnsOf(const std::string& table)
{
    const auto found = TABLES.find(table);
    if (found == TABLES.end()) throw std::logic_error("TABLES of account.cpp has no " + table);
    return found->second;
}

// The table and column that count each resource. Those without a table are fields of PlayerInfo.
static const struct {
    // CHAR and CHAR_SHARD share a row of one table, and so do the pairs for pilots and captains.
    // Whole units, pilots and ships are counted by Level and captains by Star, so a number above 0
    // there means that he has it, not how many.
    const char *type, *table, *column;
} COUNTS[] = {
    {"CASH", "", "Cash"},
    {"GOLDCOIN", "", "Goldcoin"},
    {"PIBOCOIN", "", "Pibocoin"},
    {"EXP", "", "Exp"},
    {"ENERGY", "", "Energy"},
    {"EVENT_ENERGY", "", "EventEnergy"},
    {"WORLDBOSS_ENERGY", "", "WorldBossEnergy"},
    {"RANK_EXP", "", "RankExp"},
    {"ITEM", "PlayerItemInfo", "Qty"},
    {"CHAR_SHARD", "PlayerUnitInfo", "ShardCount"},
    {"PILOT_SHARD", "PlayerPilotInfo", "ShardCount"},
    {"CAP_SHARD", "PlayerShipCaptainInfo", "ShardCount"},
    {"CHAR", "PlayerUnitInfo", "Level"},
    {"PILOT", "PlayerPilotInfo", "Level"},
    {"SHIP", "PlayerShipInfo", "Level"},
    {"SHIP_CAPTAIN", "PlayerShipCaptainInfo", "Star"},
};

// ---- rows

// Rankings ask all players for several numbers each, so this copies nothing.
int Row::number(std::string_view name) const
{
    const auto found = m_Values.find(name);
    // A missing cell and one that is no number both read as 0, so callers need not ask whether a
    // column was ever set.
    return found == m_Values.end() ? 0 : readNumber<int>(found->second).value_or(0);
}

std::string Row::text(std::string_view name) const
{
    const auto found = m_Values.find(name);
    return found == m_Values.end() ? "" : found->second;
}

void Row::set(std::string_view name, std::string value)
{
    const auto found = m_Values.find(name);
    if (found == m_Values.end())
        m_Values.emplace(name, std::move(value));
    else
        found->second = std::move(value);
}

// The sum is made in double, where two ints cannot overflow, before toInt() turns it back. A
// missing cell counts from 0.
void Row::add(std::string_view name, int value) { set(name, toInt(double(number(name)) + value)); }

Account::Account(int id, const std::string& nickname)
{
    // Also makes the PlayerInfo record, which holds() expects to find.
    takeNumber(id);
    Row& player = record("PlayerInfo");
    player.set("ServerId", 1);
    player.set("Nickname", nickname);
    // Asking for them is enough to make them, so they are sent even while empty.
    for (const char* name : {"PlayerDailyInfo", "PlayerStatusInfo"}) record(name);
}

void Account::takeNumber(int number)
{
    id = number;
    record("PlayerInfo").set("Id", id);
    record("PlayerInfo").set("FriendCode", friendCode());
}

// Makes the row if there is none and notes it as changed, even if the caller then just reads; to
// look, use find(). The key is written into the first column: row("PlayerItemInfo", 3001) sets
// ItemInfoId to 3001.
Row& Account::row(const std::string& table, int key)
{
    m_ChangedRows[table].insert(key);
    Row& row = m_Tables[table][key];
    const std::string& columns = columnsOf(table);
    row.set(columns.substr(0, columns.find(' ')), key);
    return row;
}

Row& Account::record(const std::string& name)
{
    m_ChangedRecords.insert(name);
    return m_Records[name];
}

const std::map<int, Row>& Account::rows(const std::string& table) const
{
    // One shared empty map for tables he has nothing in. find() compares iterators from two calls,
    // which must therefore come from the same map.
    static const std::map<int, Row> NOTHING;
    const auto found = m_Tables.find(table);
    return found == m_Tables.end() ? NOTHING : found->second;
}

const Row* Account::find(const std::string& table, int key) const
{
    const auto found = rows(table).find(key);
    return found == rows(table).end() ? nullptr : &found->second;
}

bool Account::hasWon(int stage) const
{
    const Row* history = find("PlayerStageInfo", stage);
    return history && history->number("WinCount") > 0;
}

bool Account::hasAllFriends() const
{
    const auto isFriend = [](const auto& other) { return other.second == Bond::FRIEND; };
    return std::ranges::count_if(others, isFriend) >= GameConfig::FRIEND_MAX;
}

void Account::remove(const std::string& table, int key)
{
    m_Tables[table].erase(key);
    // A row that is gone has no cells to send, so its key goes too. The table's name stays noted,
    // so DayShiftedGoldcoinRechargeList, which is sent whole, shows the loss.
    m_ChangedRows[table].erase(key);
}

// ---- winning and paying

// The row and column that count a resource. `column` is empty for types that are not counted.
Row& Account::countOf(const std::string& type, int id, std::string& column)
{
    const auto count = std::ranges::find(COUNTS, type, [](const auto& count) { return std::string(count.type); });
    column = count == std::end(COUNTS) ? "" : count->column;
    // row() makes what is missing: the first 10 CHAR_SHARD of a unit make a PlayerUnitInfo row
    // with ShardCount 10 and no Level, which holds() reads as not having the CHAR.
    return column.empty() || !*count->table ? record("PlayerInfo") : row(count->table, id);
}

int Account::holds(const std::string& type, int id) const
{
    for (const auto& [name, table, column] : COUNTS) {
        if (type != name) continue;
        const Row* row = *table ? find(table, id) : &m_Records.at("PlayerInfo");
        return row ? row->number(column) : 0;
    }
    return 0;
}

void Account::giveOne(const Gift& gift)
{
    // Drinks are drunk at once, since no bag has a button for it.
    const auto* item = gift.type == "ITEM" ? StaticResManager::GetInfoByID<ItemInfo>(gift.id) : nullptr;
    // Two drinks with an effectPara of 60 would become 120 ENERGY. The inner call is for no ITEM,
    // so it goes no deeper.
    if (item && item->itemSubClass == ItemSubClass::CONSUMABLE_ENERGY)
        return giveOne({"ENERGY", 0, item->effectPara * gift.qty});
    std::string column;
    Row& row = countOf(gift.type, gift.id, column);
    if (column.empty()) return;
    const auto* unit = gift.type == "CHAR" ? StaticResManager::GetInfoByID<CharInfo>(gift.id) : nullptr;
    const auto* pilot = gift.type == "PILOT" ? StaticResManager::GetInfoByID<PilotInfo>(gift.id) : nullptr;
    const auto* ship = gift.type == "SHIP" ? StaticResManager::GetInfoByID<ShipInfo>(gift.id) : nullptr;
    const auto* captain =
        gift.type == "SHIP_CAPTAIN" ? StaticResManager::GetInfoByID<ShipCaptainInfo>(gift.id) : nullptr;
    if (!unit && !pilot && !ship && !captain) {
        row.add(column, gift.qty);
        if (gift.type == "GOLDCOIN") did("GOLDCOIN_GAIN", gift.qty);
        return;
    }
    // A ship that he has gives nothing more; for the other kinds give() puts shards in their place
    // before it comes here.
    if (row.number(column) > 0) return; // he has it already
    row.set(column, 1);
    if (unit) row.set("Star", unit->initStar), row.set("Quality", unit->initQuality), did("CHAR_UNLOCK_COUNT");
    if (pilot) row.set("Star", pilot->initStar);
    if (ship) row.set("Quality", ship->initQuality);
    // Star is also what counts a captain, so it must not be 0, or holds() would say that he is
    // missing.
    if (captain) row.set("Star", std::max(captain->initStar, 1));
}

Json Account::give(std::vector<Gift> gifts)
{
    for (Gift& gift : gifts) {
        // Checked gift by gift, after the ones before have been given: of two equal CHAR gifts the
        // first unlocks the unit and the second becomes 30 CHAR_SHARD. The answer lists the gifts
        // as changed here.
        for (const auto& [whole, shard] :
             {std::pair("CHAR", "CHAR_SHARD"), {"PILOT", "PILOT_SHARD"}, {"SHIP_CAPTAIN", "CAP_SHARD"}})
            if (gift.type == whole && holds(whole, gift.id) > 0) gift = {shard, gift.id, 30};
        giveOne(gift);
    }
    // Experience may raise the player's level, several times at once.
    Row& player = record("PlayerInfo");
    NetPlayerInfo now; // knows how much each level takes
    // If levels 1 and 2 took 10 and 20, 35 Exp would lead from level 1 to 3 with 5 left. The Exp
    // is taken off before now.Level rises, because NextLevelExp() goes by it. Energy may pass its
    // maximum here; recover() then adds none until it has fallen below. A player of level 0 does
    // not rise.
    for (now.Level = player.number("Level"); now.Level > 0 && player.number("Exp") >= now.NextLevelExp();
         player.set("Level", ++now.Level)) {
        player.add("Exp", -now.NextLevelExp());
        player.add("Energy", ENERGY_OF_LEVEL);
        player.add("MaxEnergy", MAX_ENERGY_OF_LEVEL);
    }
    return resources(gifts);
}

void Account::pay(const Gift& price)
{
    // Refuses before anything changes, so a caller can pay first and give afterwards. A negative
    // price is refused too, since subtracting it would add.
    if (price.qty < 0 || holds(price.type, price.id) < price.qty) throw Refusal{Refusal::NOT_ENOUGH};
    // A price of nothing must not reach countOf(), which would note a change and might make an
    // empty row.
    if (price.qty == 0) return;
    std::string column;
    countOf(price.type, price.id, column).add(column, -price.qty);
    if (price.type == "CASH") did("CASH_CONSUME", price.qty);
    if (price.type == "ITEM" && price.id == GameConfig::GUILD_COIN_ITEM_ID) did("GUILDCOIN_CONSUME", price.qty);
    if (price.type == "PIBOCOIN") did("PIBOCOIN_CONSUME", price.qty);
}

// Level and sign-ins are read from the player's own records; other missions go by the CurCount
// that did() raises.
int Account::countOf(const Row& mission, std::string_view type) const
{
    if (type == "PLAYER_LEVEL") return own("Level");
    if (type == "LOGIN_BONUS") return about("PlayerDailyInfo").number("ResetCount");
    return mission.number("CurCount");
}

void Account::did(std::string_view what, int times)
{
    const auto count = [&](const char* table, const auto& missions) {
        // The first deed makes the mission's row. Several missions may count the same deed, so the
        // search goes on after a match.
        for (const auto& mission : missions)
            if (nameOf(mission->missionType) == what) row(table, mission->InfoId()).add("CurCount", times);
    };
    count("PlayerDailyMissionInfo", StaticResManager::GetInfoList<DailyMissionInfo>());
    count("PlayerNewbieDailyMissionInfo", StaticResManager::GetInfoList<NewbieDailyMissionInfo>());
    for (const TierActivity& event : TierActivity::all()) {
        // kept names a record of the player that holds the count; without one, the count goes to
        // RecordCounter in the notes of the event's feature.
        const auto& [deed, kept, field] = event.counted;
        if (deed != what) continue;
        if (kept)
            record(kept).add(field, times);
        else
            noted(event.feature).add("RecordCounter", times);
    }
    // Returning players have missions of their own, each done after one time.
    if (rows("PlayerOldHandReturnMissionInfo").empty()) return;
    for (const auto& [mission, deed] : std::initializer_list<std::pair<int, std::string_view>>{
             {ReturnMission::SPECIAL_EVENT, "SPECIAL_EVENT_STAGE_COUNT"},
             {ReturnMission::STORY, "STAGE_NORMAL_COUNT"},
             {ReturnMission::STORY, "STAGE_HARD_COUNT"},
             {ReturnMission::CROSS_BOSS, "XServerBoss"},
             {ReturnMission::WORLD_BOSS, "WorldBoss"},
             {ReturnMission::GUILD_SUPPLY, "GUILD_SUPPLY_COUNT"},
             {ReturnMission::EGG, "DRAWEGG_COUNT"}})
        if (deed == what) row("PlayerOldHandReturnMissionInfo", mission).set("CurCount", 1);
}

// The game computes the same by itself, so this does not count as a change.
void Account::recover(double now)
{
    Row& player = m_Records["PlayerInfo"];
    std::erase_if(m_Recovered, [now](const auto& energy) { return energy.second > now; }); // the clock was set back
    for (const auto& [energy, seconds] : std::initializer_list<std::pair<std::string, int>>{
             {"Energy", NetPlayerInfo::ENERGY_SECONDS},
             {"EventEnergy", NetPlayerInfo::EVENT_ENERGY_SECONDS},
             {"WorldBossEnergy", NetPlayerInfo::WORLD_BOSS_ENERGY_SECONDS}}) {
        const int missing = player.number("Max" + energy) - player.number(energy);
        // Full: the time is forgotten, so that the waiting starts anew once he has spent some.
        if (missing <= 0) {
            m_Recovered.erase(energy);
            continue;
        }
        const auto [from, isNew] = m_Recovered.try_emplace(energy, now);
        double& since = from->second;
        // If a point took 300 seconds, 700 seconds would give 2; since then moves on by 600, and
        // the other 100 count towards the next point. No more than what is missing is given.
        const int gained = std::clamp(int((now - since) / seconds), 0, missing);
        // A new entry gains nothing but still goes on, to write down the time at which the waiting
        // began.
        if (!isNew && !gained) continue;
        since += gained * seconds;
        player.add(energy, gained);
        player.set("LastRecover" + energy + "Time", Date::fromUnix(since + 8 * 3600).text());
    }
}

void Account::mark(Feature feature, const std::string& flags, int step)
{
    Row& steps = noted(feature);
    const std::string done = steps.text(flags), wanted = std::to_string(step);
    // Whole entries are compared, so step 1 is not taken for 11. The throw comes before the list
    // changes, so a caller that marks first and gives afterwards gives nothing twice.
    for (const std::string& one : split(done, ","))
        if (one == wanted) throw Refusal{Refusal::TAKEN};
    steps.set(flags, done.empty() ? wanted : done + "," + wanted);
}

Json resources(const std::vector<Gift>& gifts)
{
    std::vector<std::vector<std::string>> rows;
    for (const Gift& gift : gifts) rows.push_back({gift.type, std::to_string(gift.id), std::to_string(gift.qty)});
    return table("ResourceType ResourceId Qty", rows);
}

// ---- what goes out

// An empty cell is sent as "0", but not in columns of texts: there "0" would be a value, such as a claimed step 0.
static std::string cellOf(const Row& row, const std::string& column)
{
    static const std::set<std::string> TEXTS{"RecordFlag",   "RewardedFlag", "ArriveTime", "DescContent",
                                             "ResourceType", "CreateOn",     "Createon"};
    const std::string text = row.text(column);
    return text.empty() && !TEXTS.contains(column) ? "0" : text;
}

// Without keys all rows go out. Cells whose names are not among the columns stay here, unlike in
// recordOf(), which sends whatever a row holds.
Json Account::tableOf(const std::string& name, const std::set<int>* keys) const
{
    const std::string& columns = columnsOf(name);
    std::vector<std::vector<std::string>> cells;
    for (const auto& [key, row] : rows(name)) {
        if (keys && !keys->contains(key)) continue;
        std::vector<std::string>& line = cells.emplace_back();
        for (const std::string& column : split(columns, " ")) line.push_back(cellOf(row, column));
    }
    return table(columns, cells);
}

Json recordOf(const Row& row)
{
    Json made = Json::object();
    for (const auto& [name, value] : row.values()) made.add(name, value);
    return made;
}

Json Account::takeChanges()
{
    if (std::exchange(m_HasAllChanged, false)) {
        for (const auto& [name, row] : m_Records) m_ChangedRecords.insert(name);
        for (const auto& [name, rows] : m_Tables)
            for (const auto& [key, row] : rows) m_ChangedRows[name].insert(key);
    }
    Json changes = Json::object();
    // exchange() empties the notes as they are taken, so a change goes out once. m_Records is read
    // directly, since record() would note it again.
    for (const std::string& name : std::exchange(m_ChangedRecords, {})) changes.add(name, recordOf(m_Records[name]));
    for (const auto& [name, keys] : std::exchange(m_ChangedRows, {}))
        changes.add(name, tableOf(name, name == "DayShiftedGoldcoinRechargeList" ? nullptr : &keys));
    return changes;
}

// Leaves the notes of changes alone, so what was noted before still goes out with the next
// takeChanges().
Json Account::everything() const
{
    Json all = Json::object();
    for (const auto& [name, row] : m_Records) all.add(name, recordOf(row));
    for (const auto& [name, columns] : TABLES)
        if (name != std::string_view("PlayerMailInfo"))
            all.add(name, tableOf(name, nullptr)); // the game asks for letters separately
    return all;
}
