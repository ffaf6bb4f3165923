#pragma once
#include "engine/data/records.h"
#include "game/tables/static_res_manager.h"
#include "server/world/realm.h"

#include <functional>

// One command that has arrived.
struct Turn {
    Realm& realm;
    Account& me;
    std::string method;
    Json data; // what the player sent

    int number(const char* field) const { return data[field].as<int>().value_or(0); }
    std::string text(const char* field) const { return data[field].text(); }
    std::vector<int> numbers(const char* field) const;
    // What others will read. Refuses more than a game lets its player write, in the units of Util::GetValidNameStr.
    std::string shownText(const char* field, int longest) const;
};
// Answers the member of the reply that is named after the method. What it touches in the account goes out beside it.
using Reply = std::function<Json(Turn&)>;
// By controller and method; "UpgradeUnit *" takes all others of its controller, "Ranking *Prize" those that end so.
using Replies = std::map<std::string, Reply>;

// ---- what replies are made of
inline void refuseUnless(bool isAllowed, const Refusal& refusal = Refusal::NOT_THERE)
{
    if (!isAllowed) throw refusal;
}
inline Json nothing(Turn&) { return object(); }
// Gives all of it, and tells what it was.
inline Json won(Turn& turn, const std::vector<Gift>& gifts) { return object({{"Resources", turn.me.give(gifts)}}); }

// A world lasts for years, and is written down again and again: of talk and fights it remembers so many.
constexpr size_t REMEMBERED = 100;
template<class Line>
void addLine(std::vector<Line>& lines, Line line)
{
    lines.push_back(std::move(line));
    if (lines.size() > REMEMBERED) lines.erase(lines.begin());
}

// The static record that the player names.
template<class Info>
const Info& infoOf(Turn& turn, const char* field)
{
    const Info* info = StaticResManager::GetInfoByID<Info>(turn.number(field));
    refuseUnless(info);
    return *info;
}
// The first ones of a table, or all.
template<class Info>
std::vector<int> idsOf(size_t count = 9999)
{
    std::vector<int> ids;
    for (const Ref<Info>& info : StaticResManager::GetInfoList<Info>())
        if (ids.size() < count) ids.push_back(info->InfoId());
    return ids;
}
// A row of the account as the game holds it, which knows what the next step costs.
template<class Record>
Record as(const Row& row)
{
    Record record;
    readRecord(recordOf(row), record);
    return record;
}

// Gifts from the tables of the game.
template<class Rows>
std::vector<Gift> giftsOf(const Rows& rows)
{
    std::vector<Gift> gifts;
    for (const auto& row : rows)
        if constexpr (requires { row.ResourceType; })
            gifts.push_back({nameOf(row.ResourceType), row.ResourceId, row.Qty});
        else
            gifts.push_back({nameOf(row.resourceType), row.resourceId, row.qty});
    return gifts;
}

// ---- rows of what is on offer, and what they give and cost
std::vector<Row> rowsOf(const Json& table);
std::vector<Row> rowsOf(const Json& table, const std::string& column, int value); // whose column has this value
Row rowOf(const Json& table, const std::string& column, int value); // the first; refuses when there is none
Gift giftOf(const Row& row);
std::vector<Gift> giftsOf(const std::vector<Row>& rows);
void payFor(Turn& turn, const Row& row);
