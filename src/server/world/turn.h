#pragma once
#include "engine/data/records.h"
#include "game/tables/static_res_manager.h"
#include "server/world/realm.h"

#include <functional>

// A command that is being answered.
struct Turn {
    Realm& realm;
    Account& me;
    std::string method;
    Json data;             // the fields of the request
    std::string sign = {}; // its signature, the same when the game repeats it

    int number(const char* field) const { return data[field].as<int>().value_or(0); }
    std::string text(const char* field) const { return data[field].text(); }
    std::vector<int> numbers(const char* field) const;
    // A text that other players will see. Refuses one that is longer than the game lets them write; `longest` counts as
    // Util::GetValidNameStr does.
    std::string shownText(const char* field, int longest) const;
};
// Returns the command's own part of the reply. Changes of the account are added to it automatically.
using Reply = std::function<Json(Turn&)>;
// By "controller method". A * stands for any beginning of the method, as in "UpgradeUnit *" and "Ranking *Prize".
using Replies = std::map<std::string, Reply>;

// ---- what replies are made of
inline void refuseUnless(bool isAllowed, const Refusal& refusal = Refusal::NOT_THERE)
{
    if (!isAllowed) throw refusal;
}
inline Json nothing(Turn&) { return object(); }
// Gives the gifts and replies with them.
inline Json won(Turn& turn, const std::vector<Gift>& gifts) { return object({{"Resources", turn.me.give(gifts)}}); }

// Chats and histories keep only so many entries, since a world lasts for years.
constexpr size_t REMEMBERED = 100;
template<class Line>
void addLine(std::vector<Line>& lines, Line line)
{
    lines.push_back(std::move(line));
    if (lines.size() > REMEMBERED) lines.erase(lines.begin());
}

// The static record whose id is in this field; refuses an unknown one.
template<class Info>
const Info& infoOf(Turn& turn, const char* field)
{
    const Info* info = StaticResManager::GetInfoByID<Info>(turn.number(field));
    refuseUnless(info);
    return *info;
}
// The ids of the first records of a static table, or of all.
template<class Info>
std::vector<int> idsOf(size_t count = 9999)
{
    std::vector<int> ids;
    for (const Ref<Info>& info : StaticResManager::GetInfoList<Info>())
        if (ids.size() < count) ids.push_back(info->InfoId());
    return ids;
}
// Turns a row into the game's own record, whose functions know the costs.
template<class Record>
Record as(const Row& row)
{
    Record record;
    readRecord(recordOf(row), record);
    return record;
}

// Gifts from the tables and records of the game.
template<class Rows>
std::vector<Gift> giftsOf(const Rows& rows)
{
    std::vector<Gift> gifts;
    for (const auto& row : rows)
        if constexpr (requires { Gift{row.ResourceType}; })
            gifts.push_back({row.ResourceType, row.ResourceId, row.Qty});
        else if constexpr (requires { row.ResourceType; })
            gifts.push_back({nameOf(row.ResourceType), row.ResourceId, row.Qty});
        else
            gifts.push_back({nameOf(row.resourceType), row.resourceId, row.qty});
    return gifts;
}

// So many of them by chance, each at most once, in the order in which they stand.
std::vector<Gift> someOf(Random& dice, std::vector<Gift> gifts, size_t count);

// ---- rows of what is on offer, and what they give and cost
std::vector<Row> rowsOf(const Json& table);
// Only those with this value in the column.
std::vector<Row> rowsOf(const Json& table, const std::string& column, int value);
Row rowOf(const Json& table, const std::string& column, int value); // the first of them; refuses when there is none
Gift giftOf(const Row& row);
std::vector<Gift> giftsOf(const std::vector<Row>& rows);
void payFor(Turn& turn, const Row& row);
