#pragma once
#include "engine/data/records.h"
#include "game/tables/static_res_manager.h"
#include "game_server.h"

extern const Replies SIGN_IN_REPLIES;
extern const Replies PLAYER_REPLIES;
extern const Replies SOCIAL_REPLIES;
extern const Replies TALK_REPLIES;
extern const Replies UPGRADE_REPLIES;
extern const Replies STAGE_REPLIES;
extern const Replies DUEL_REPLIES;
extern const Replies BOSS_REPLIES;
extern const Replies EVENT_BATTLE_REPLIES;
extern const Replies ACTIVITY_REPLIES;
extern const Replies PAYMENT_REPLIES;
extern const Replies SHOP_REPLIES;
extern const Replies GUILD_REPLIES;
extern const Replies GUILD_EVENT_REPLIES;
extern const Replies GUILD_WAR_REPLIES;

Json challengeChests();
Json activitiesFor(const Realm& realm, const Account& account);  // with what he has bought of them
Json offersFor(const Realm& realm, const Account& account);      // those and shops: all that a day brings
int paidInAll(const Account& account);                           // in hundredths
Json daysOfRecharge(const Realm& realm, const Account& account); // of this season, one after the other

// ---- for all of them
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

// ---- battles
LineUp lineUpOf(Turn& turn);
void refuseUnlessOwn(Turn& turn, const std::vector<int>& units); // nor may one come twice; an empty seat is 0
Json openBattle(Turn& turn, int stage);
// Refuses any but the one in progress, and a report of another kind of fight than was begun.
void closeBattle(Turn& turn, const std::vector<StageType>& kinds);
// One of the tries that a day allows.
void useTry(Turn& turn, const char* left);
// Sells more of them; `refills` counts how often that is still allowed.
Reply recharge(const char* left, int tries, int price, const char* refills = nullptr);
