/*
 * Keeps one player's data as named records and keyed tables of text values, and turns them into
 * JSON. Access through row or record notes the name or key as changed, even if the caller only
 * reads; find, rows and own note nothing. takeChanges sends what was noted and forgets it, while
 * everything sends the whole account and leaves the notes alone. Gifts and payments go through the
 * same two doors, so their effects reach the next reply by themselves. Refusals are thrown as
 * Refusal.
 */
#include "account.h"

#include "game/tables/units/pilot_info.h"
#include "game/tables/static_res_manager.h"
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
};

// Where each kind of thing is counted. Those without a table are numbers of the player.
static const struct {
    // An empty table name sends the gift to PlayerInfo, where the column is the name of the
    // number. Otherwise the gift's id is the key of the row.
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

int Row::number(std::string_view name) const { return readNumber<int>(text(name)).value_or(0); }

std::string Row::text(std::string_view name) const
{
    const auto found = m_Values.find(std::string(name));
    return found == m_Values.end() ? "" : found->second;
}

Account::Account(int id, const std::string& nickname) : id(id)
{
    // own needs this record to exist, so it is made here. Being made through record, it is also
    // part of the first changes. Id 7 gets the friend code 100007.
    Row& player = record("PlayerInfo");
    player.set("Id", id);
    player.set("FriendCode", 100000 + id);
    player.set("ServerId", 1);
    player.set("Nickname", nickname);
}

Row& Account::row(const std::string& table, int key)
{
    // Noted before anything is set, so a row that is merely looked up here goes out as well. The
    // key is written into the first column: key 5 in PlayerItemInfo sets ItemInfoId to 5. A table
    // that TABLES does not list throws.
    m_ChangedRows[table].insert(key);
    Row& row = m_Tables[table][key];
    const std::string& columns = TABLES.at(table);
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
    // A table that was not touched yet has no entry. This empty map gives the returned reference
    // something lasting to point to.
    static const std::map<int, Row> NOTHING;
    const auto found = m_Tables.find(table);
    return found == m_Tables.end() ? NOTHING : found->second;
}

const Row* Account::find(const std::string& table, int key) const
{
    const auto found = rows(table).find(key);
    return found == rows(table).end() ? nullptr : &found->second;
}

void Account::remove(const std::string& table, int key)
{
    // The key must leave the notes too, as there is no row left to send. The table's name stays
    // noted, so the next reply carries the table even if it has no rows.
    m_Tables[table].erase(key);
    m_ChangedRows[table].erase(key);
}

// ---- winning and paying

void Account::giveOne(const Gift& gift)
{
    // A type that is not in COUNTS matches nothing and changes nothing.
    for (const auto& [type, table, column] : COUNTS) {
        if (gift.type != type) continue;
        Row& row = *table ? this->row(table, gift.id) : record("PlayerInfo");
        // These four are owned or not, so their qty is not used. A row that holds only shards has
        // 0 in its column and counts as not owned.
        const bool isWhole =
            gift.type == "CHAR" || gift.type == "PILOT" || gift.type == "SHIP" || gift.type == "SHIP_CAPTAIN";
        if (!isWhole) return row.add(column, gift.qty);
        if (row.number(column) > 0) return row.add("ShardCount", 30); // a second one comes as shards
        // The first one starts at 1 in its column, which is Star for a captain and Level for the
        // others. Units and pilots also get their first star from the tables, or 1 if the id is
        // unknown there.
        row.set(column, 1);
        const auto* unit = StaticResManager::GetInfoByID<CharInfo>(gift.id);
        const auto* pilot = StaticResManager::GetInfoByID<PilotInfo>(gift.id);
        if (gift.type == "CHAR") row.set("Star", unit ? unit->initStar : 1);
        if (gift.type == "PILOT") row.set("Star", pilot ? pilot->initStar : 1);
    }
}

Json Account::give(const std::vector<Gift>& gifts)
{
    for (const Gift& gift : gifts) giveOne(gift);
    // A captain's new level is worked out here, as everywhere.
    Row& player = record("PlayerInfo");
    // Rising from a level costs (50 * level + 100) * level: 150 from 1, 400 from 2, 750 from 3.
    // With 600 Exp at level 1 he pays 150 and 400 and stands at level 3 with 50 left. At level 0
    // the price would be 0, so an account without a level stays out of the loop.
    for (int level = player.number("Level"); player.number("Exp") >= (50 * level + 100) * level && level > 0;
         player.set("Level", ++level))
        player.add("Exp", -(50 * level + 100) * level);
    // Lists the gifts as they were handed in; a unit that turned into shards is still shown as the
    // unit.
    return resources(gifts);
}

void Account::pay(const std::string& currency, int amount)
{
    // Checked before record is called, so a refused payment changes nothing and notes nothing.
    if (own(currency) < amount) throw Refusal{501};
    record("PlayerInfo").add(currency, -amount);
}

void Account::mark(int feature, const std::string& flags, int step)
{
    // flags names a column that holds steps as a list with commas. Whole entries are compared:
    // with "1,12", step 2 is new and makes "1,12,2", while step 12 is refused.
    Row& steps = row("PlayerRecordSimpleInfo", feature);
    const std::string done = steps.text(flags), wanted = std::to_string(step);
    for (const std::string& one : split(done, ","))
        if (one == wanted) throw Refusal{502};
    steps.set(flags, done.empty() ? wanted : done + "," + wanted);
}

Json resources(const std::vector<Gift>& gifts)
{
    std::vector<std::vector<std::string>> rows;
    for (const Gift& gift : gifts) rows.push_back({gift.type, std::to_string(gift.id), std::to_string(gift.qty)});
    return table("ResourceType ResourceId Qty", rows);
}

// ---- what goes out

// A cell without a value: 0 is a number, and would be a step that is done.
static std::string cellOf(const Row& row, const std::string& column)
{
    // Text columns stay empty when they have no value. A new column that must not read as 0 has to
    // be added here.
    static const std::set<std::string> TEXTS{"RecordFlag",  "RewardedFlag", "ArriveTime",
                                             "DescContent", "ResourceType", "CreateOn"};
    const std::string text = row.text(column);
    return text.empty() && !TEXTS.contains(column) ? "0" : text;
}

// Without keys all rows go out, otherwise only those named. Cells follow the order in TABLES, and
// a value set under a name that is not among the columns is left out.
Json Account::tableOf(const std::string& name, const std::set<int>* keys) const
{
    const std::string& columns = TABLES.at(name);
    std::vector<std::vector<std::string>> cells;
    for (const auto& [key, row] : rows(name)) {
        if (keys && !keys->contains(key)) continue;
        std::vector<std::string>& line = cells.emplace_back();
        for (const std::string& column : split(columns, " ")) line.push_back(cellOf(row, column));
    }
    return table(columns, cells);
}

static Json recordOf(const Row& row)
{
    // Unlike a table row, a record sends only the values that were set, with no 0 for the rest.
    Json made = Json::object();
    for (const auto& [name, value] : row.values()) made.add(name, value);
    return made;
}

Json Account::takeChanges()
{
    Json changes = Json::object();
    // std::exchange empties the notes as it hands them over, so a second call right after gives an
    // empty object.
    for (const std::string& name : std::exchange(m_ChangedRecords, {})) changes.add(name, recordOf(m_Records[name]));
    for (const auto& [name, keys] : std::exchange(m_ChangedRows, {})) changes.add(name, tableOf(name, &keys));
    return changes;
}

Json Account::everything() const
{
    Json all = Json::object();
    for (const auto& [name, row] : m_Records) all.add(name, recordOf(row));
    // Goes through TABLES and not m_Tables, so tables without rows are sent too.
    for (const auto& [name, columns] : TABLES) all.add(name, tableOf(name, nullptr));
    return all;
}
