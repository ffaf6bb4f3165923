/*
 * Keeps the state of a game server in memory: a fixed cast of neighbours with two guilds, the
 * accounts of players, and the battle that each account has in progress. A sign-in goes through
 * player(), which makes the account on the first visit, has welcome() and, unless newbies is set,
 * equip() fill it, and then hands out a fresh token. What an account owns is picked from the
 * static tables by idsOf(). Neighbours do not change after the constructor; their teams, profiles
 * and ranks are computed from friend code and level whenever they are asked for.
 */
#include "realm.h"

#include "engine/data/date.h"
#include "engine/device/device.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"

#include <random>

// Everything about a neighbour follows from his friend code, so each run has the same twelve.
// 200001 leaves 9 when divided by 12, which makes level 8 + 4 * 9 = 44, and it divides by 3, so he
// has no guild. 200002 gets level 48 and guild 1, 200003 level 52 and guild 2.
Realm::Realm(std::string address) : m_Address(std::move(address))
{
    const char* const NAMES[] = {"柯林",   "梅莉娃", "塔苏", "布兰诺",  "伊尔薇", "奥达",
                                 "Korrin", "Meliva", "Tasu", "Brannok", "Ilwei",  "Odda"};
    // Codes run without gaps from here; teamOf() deals out units by them.
    int code = 200001;
    for (const char* name : NAMES)
        m_Neighbours.push_back({code, name, 8 + 4 * (code % 12), code % 3 == 0 ? 0 : 1 + code % 2}), ++code;
    guilds[1] = {1, "Lantern Keepers", "We bring the lights back."};
    guilds[2] = {2, "夜航船", "晚上也开。"};
    // The first neighbour to enter a guild becomes its master with rank 3, the later ones get 0:
    // 200002 leads guild 1 and 200003 guild 2. This relies on the right side of an assignment
    // being evaluated first, as it is since C++17; otherwise the new entry would already be there
    // and empty() would be false for everybody.
    for (const Neighbour& neighbour : m_Neighbours)
        if (neighbour.guild)
            guilds[neighbour.guild].members[neighbour.friendCode] = guilds[neighbour.guild].members.empty() ? 3 : 0;
}

double Realm::now() const { return std::chrono::duration<double>(device().calendar().time_since_epoch()).count(); }
// The 8 moves UTC to China's time before the text is made, so date(24) adds 32 hours to now().
// Fractions and negative hours work too: date(0.1) is six minutes ahead, date(-24) a day ago.
std::string Realm::date(double hours) const { return Date::fromUnix(now() + (hours + 8) * 3600).text(); }

std::string Realm::anyNumber()
{
    // Two draws are joined as decimal text, without padding. The result can have 20 digits, more
    // than 64 bits hold, so keep it as a string.
    static std::random_device dice;
    return std::to_string(dice()) + std::to_string(dice());
}

// ---- players

Account& Realm::player(const std::string& identifier, const std::string& nickname)
{
    // A reference into the map: an unknown identifier is inserted with 0, which marks a newcomer,
    // and the assignment below stores his id in the same place.
    int& id = m_Identifiers[identifier];
    if (id == 0) {
        // The new entry is already counted, so the first player gets id 1 and 0 stays free as the
        // mark. Identifiers must not be removed, or the size would yield an id that is taken.
        id = int(m_Identifiers.size());
        m_Accounts[id] = std::make_unique<Account>(id, nickname.empty() ? "Captain " + std::to_string(id) : nickname);
        // welcome() has to come before equip(), which raises values such as Level from 1 to 40;
        // the other way round the beginner's values would win.
        welcome(*m_Accounts[id]);
        if (!newbies) equip(*m_Accounts[id]);
    }
    Account& account = *m_Accounts[id];
    // Each sign-in replaces the token, for old accounts as well as new ones. The nickname,
    // however, counts just when the account is made.
    account.token = anyNumber();
    return account;
}

Account* Realm::account(int id)
{
    // Looks up without inserting, so an unknown id gives null and leaves no empty account behind.
    const auto found = m_Accounts.find(id);
    return found == m_Accounts.end() ? nullptr : found->second.get();
}

// The first ids in the order of the table, at most count of them. A short table gives fewer, so
// callers must go by the size of the result.
template<class Info>
static std::vector<int> idsOf(size_t count = 9999)
{
    std::vector<int> ids;
    for (const Ref<Info>& info : StaticResManager::GetInfoList<Info>())
        if (ids.size() < count) ids.push_back(info->InfoId());
    return ids;
}

// What everybody has who has just come.
void Realm::welcome(Account& account) const
{
    Row& player = account.record("PlayerInfo");
    for (const auto& [name, value] : std::initializer_list<std::pair<const char*, int>>{{"Level", 1},
                                                                                        {"Energy", 60},
                                                                                        {"MaxEnergy", 60},
                                                                                        {"EventEnergy", 5},
                                                                                        {"MaxEventEnergy", 5},
                                                                                        {"WorldBossEnergy", 3},
                                                                                        {"MaxWorldBossEnergy", 3},
                                                                                        {"WorldBossSeasonId", 1},
                                                                                        {"Cash", 20000},
                                                                                        {"Pibocoin", 300},
                                                                                        {"FaceIconId", 1001},
                                                                                        {"PartyGroupId", 1},
                                                                                        {"HelperId", 1001}})
        player.set(name, value);
    // Written as text because it is 2^53 + 1, which a double cannot hold: read as one, it would
    // end in 2 instead of 3.
    player.set("InviteCode", "9007199254740993");
    player.set("BindedInviteCode", "0");
    for (const char* time :
         {"LastRecoverEnergyTime", "LastRecoverEventEnergyTime", "LastRecoverWorldBossEnergyTime", "CreateOn"})
        player.set(time, date());
    player.set("NextRankRaiseTime", date(24));

    Row& today = account.record("PlayerDailyInfo");
    today.set("IsNewStatus", "true");
    // A day after the account was made, not the next midnight.
    today.set("NextResetTime", date(24));
    today.set("OnlinePresentNextTime", date(0.1));
    for (const auto& [name, value] :
         std::initializer_list<std::pair<const char*, int>>{{"ResetCount", 1},
                                                            {"OnlinePresentId", 1},
                                                            {"DrawEggCashRemainCount", 5},
                                                            {"DrawEggPibocoinRemainCount", 1},
                                                            {"ExchangeCashRemainCount", 5},
                                                            {"ExchangeEnergyRemainCount", 5},
                                                            {"StageCashPlayRemainCount", 3},
                                                            {"StageCharShardPlayRemainCount", 3},
                                                            {"StageStarWarPlayRemainCount", 3},
                                                            {"FortressFreeResetRemainCount", 1},
                                                            {"FortressPayResetRemainCount", 1},
                                                            {"PvpBattleRemainCount", 5},
                                                            {"PvpBattleResetRemainCount", 3},
                                                            {"ExpeditionStrikeRemainCount", 3},
                                                            {"ExpeditionStrikeResetRemainCount", 3},
                                                            {"CoopPlayRemainCount", 3}})
        today.set(name, value);
    account.record("PlayerStatusInfo").set("AccumulateLoginCount", 1);
    account.record("PlayerStatusInfo").set("DayGiftPickDate", date(-24)); // without a date there would be no gift

    // The limit of three also keeps the seat index below within SEATS.
    const std::vector<int> units = idsOf<CharInfo>(3), pilots = idsOf<PilotInfo>(3);
    for (int unit : units) account.give({{"CHAR", unit, 1}});
    for (int pilot : pilots) account.give({{"PILOT", pilot, 1}});
    // Party 1 gets up to three units with their pilots. Parties 2 to 5 have the first unit as
    // leader and 0, for nobody, in the other seats and for all pilots.
    for (int group = 1; group <= 5; ++group) {
        Row& party = account.row("PlayerPartyInfo", group);
        const char* const SEATS[] = {"Leader", "MemberOne", "MemberTwo"};
        for (size_t seat = 0; seat < units.size(); ++seat) {
            party.set(std::string(SEATS[seat]) + "CharInfoId", group == 1 || seat == 0 ? units[seat] : 0);
            party.set(std::string(SEATS[seat]) + "PilotInfoId", group == 1 && seat < pilots.size() ? pilots[seat] : 0);
        }
    }
    // Asking for the row is all that is done here; no progress is set on it.
    for (int mission : idsOf<DailyMissionInfo>()) account.row("PlayerDailyMissionInfo", mission);
    for (int mission : idsOf<NewbieDailyMissionInfo>()) account.row("PlayerNewbieDailyMissionInfo", mission);
    for (int group : idsOf<MainMissionInfo>()) account.row("PlayerMainMissionInfo", group);

    // Mail 1 brings 100 PIBOCOIN and is an hour old; mails 2 and 3 bring 200 and 300 CASH and are
    // two and three hours old.
    for (int id = 1; id <= 3; ++id) {
        Row& mail = account.row("PlayerMailInfo", id);
        mail.set("DescContent", id == 1 ? "欢迎来到灯海。Welcome to the Lantern Reach." : "A parcel without a sender.");
        mail.set("ResourceType", id == 1 ? "PIBOCOIN" : "CASH");
        mail.set("Qty", id * 100);
        mail.set("CreateOn", date(-id));
    }
}

// For whoever wants to see everything without playing for weeks.
void Realm::equip(Account& account) const
{
    Row& player = account.record("PlayerInfo");
    for (const auto& [name, value] : std::initializer_list<std::pair<const char*, int>>{{"Level", 40},
                                                                                        {"VipLevel", 8},
                                                                                        {"Energy", 200},
                                                                                        {"MaxEnergy", 200},
                                                                                        {"Cash", 5000000},
                                                                                        {"Pibocoin", 50000},
                                                                                        {"Goldcoin", 5000},
                                                                                        {"RankExp", 900}})
        player.set(name, value);
    // Lists start at the top of the table again, so the units that welcome() gave pass through
    // give() a second time.
    for (int unit : idsOf<CharInfo>(40)) {
        account.give({{"CHAR", unit, 1}});
        // Levels spread from 20 to 39 by id, below the player's own 40: a unit with id 1007 gets
        // 20 + 7 = 27.
        account.row("PlayerUnitInfo", unit).set("Level", 20 + unit % 20);
        account.row("PlayerUnitInfo", unit).set("ShardCount", 60);
    }
    for (int pilot : idsOf<PilotInfo>(20)) {
        account.give({{"PILOT", pilot, 1}});
        account.row("PlayerPilotInfo", pilot).set("Level", 15);
        for (const char* skill : {"1", "2", "3", "4"})
            account.row("PlayerPilotInfo", pilot).set(std::string("SkillMaxLevel") + skill, 5);
    }
    for (int ship : idsOf<ShipInfo>(4)) account.give({{"SHIP", ship, 1}});
    for (int captain : idsOf<ShipCaptainInfo>(6)) account.give({{"SHIP_CAPTAIN", captain, 1}});
    // Without a limit of its own, this takes the whole table up to the default of 9999 entries.
    for (int item : idsOf<ItemInfo>()) account.give({{"ITEM", item, 99}});
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) {
        // Hard stages, other types and those that ask for more than level 25 stay unplayed, so
        // there is still something ahead. The rest count as won once with all three stars.
        if (stage->stageType != StageType::Normal || stage->hardMode || stage->reqKingLevel > 25) continue;
        Row& history = account.row("PlayerStageInfo", stage->stageId);
        for (const char* count : {"StarOne", "StarTwo", "StarThree", "PlayCount", "WinCount"}) history.set(count, 1);
    }
    // Makes "0,1,2" and so on up to 43, with a comma before each number but the first.
    std::string passed;
    for (int step = 0; step <= 43; ++step) passed += (step ? "," : "") + std::to_string(step);
    account.row("PlayerRecordSimpleInfo", 1).set("RecordFlag", passed);
}

// ---- battles

uint32_t Realm::openBattle(Account& account) { return account.battle = ++m_Battles; }

void Realm::closeBattle(Account& account, uint32_t battle)
{
    // Zero is what account.battle holds when nothing is in progress, so it has to be refused by
    // itself, or it would match. Since openBattle() overwrites the number, a battle that was left
    // for a newer one can no longer be closed, and none can be closed twice.
    if (battle == 0 || battle != account.battle) throw Refusal{520};
    account.battle = 0;
}

// ---- the others

const Neighbour* Realm::neighbour(int friendCode) const
{
    // Null for an unknown code. The pointer stays good as long as the realm, since the list is
    // filled in the constructor alone.
    for (const Neighbour& neighbour : m_Neighbours)
        if (neighbour.friendCode == friendCode) return &neighbour;
    return nullptr;
}

// Three rows, or none if either table is empty, which also keeps the remainders below from
// dividing by zero. The order of the cells must match the column names that profile() and team()
// pass to table().
static std::vector<std::vector<std::string>> teamOf(const Neighbour& neighbour, const char* kind)
{
    std::vector<std::vector<std::string>> rows;
    const std::vector<int> units = idsOf<CharInfo>(36), pilots = idsOf<PilotInfo>(12);
    for (int seat = 0; seat < 3 && !units.empty() && !pilots.empty(); ++seat) {
        // With 36 units, code 200001 gets the places 27, 28 and 29 and 200002 the next three, so
        // the twelve neighbours share no unit. Pilots move on by one per code and do overlap.
        const std::string unit = std::to_string(units[(neighbour.friendCode * 3 + seat) % units.size()]);
        const std::string pilot = std::to_string(pilots[(neighbour.friendCode + seat) % pilots.size()]),
                          level = std::to_string(neighbour.level);
        if (std::string_view(kind) == "units")
            rows.push_back({unit, level, "2", "1"});
        else if (std::string_view(kind) == "pilots")
            rows.push_back({pilot, level, "2"});
        else
            rows.push_back(
                {unit, level, "2", "1", std::to_string(1 + seat), pilot, "2", std::to_string(neighbour.level * 100)});
    }
    return rows;
}

Json Realm::profile(const Neighbour& neighbour) const
{
    const auto units = teamOf(neighbour, "units"), pilots = teamOf(neighbour, "pilots");
    // For level 44 this gives VipLevel 8, FaceIconId 1005, RankExp 880 and a last visit 44 hours
    // ago. Guild 0 must not reach guilds.at(), which would throw.
    Json profile = object({
        {"FriendCode", neighbour.friendCode},
        {"Nickname", neighbour.name},
        {"VipLevel", neighbour.level / 5},
        {"Level", neighbour.level},
        {"FaceIconId", 1001 + neighbour.level % 20},
        {"RankExp", neighbour.level * 20},
        {"GuildId", neighbour.guild},
        {"GuildName", neighbour.guild ? guilds.at(neighbour.guild).name : ""},
        {"LastUpdateTime", date(-neighbour.level)},
        {"PlayerUnitInfo", table("CharInfoId Level Star Quality", units)},
        {"PlayerPilotInfo", table("PilotInfoId Level Star", pilots)},
    });
    // Both lists are filled by the same loop, so checking the units covers the pilots as well.
    // Without a team the party is left out.
    if (units.size() == 3)
        profile.add("PlayerPartyInfo", object({{"LeaderCharInfoId", units[0][0]},
                                               {"MemberOneCharInfoId", units[1][0]},
                                               {"MemberTwoCharInfoId", units[2][0]},
                                               {"LeaderPilotInfoId", pilots[0][0]},
                                               {"MemberOnePilotInfoId", pilots[1][0]},
                                               {"MemberTwoPilotInfoId", pilots[2][0]}}));
    return profile;
}

Json Realm::rank(const Neighbour& neighbour, int place) const
{
    // Places count from 1; 0 would divide by zero. Whole numbers are divided, so place 3 scores
    // 33333.
    return object(
        {{"PlayerInfo", profile(neighbour)}, {"RankInfo", object({{"Rank", place}, {"Score", 100000 / place}})}});
}

Json Realm::team(const Neighbour& neighbour) const
{
    // The rank is worked out from left to right and lies between 1 and 50: 200008 gives 8 * 7 =
    // 56, then 6, then 7. The total of level * 300 is the sum of three seats at level * 100 each.
    return object({{"PlayerFriendCode", neighbour.friendCode},
                   {"PlayerName", neighbour.name},
                   {"PlayerLevel", neighbour.level},
                   {"PlayerRank", neighbour.friendCode % 100 * 7 % 50 + 1},
                   {"PlayerTeamTotalBattlePoint", neighbour.level * 300},
                   {"TeamDetail", table("CharInfoId Level Star Quality Element PilotInfoId PilotStar BattlePoint",
                                        teamOf(neighbour, "team"))}});
}

// Membership is kept in the guilds alone, so they are searched in order of id and the first match
// counts. Null means that the player has no guild.
Guild* Realm::guildOf(Account& account)
{
    const int code = account.own("FriendCode");
    for (auto& [id, guild] : guilds)
        if (guild.members.contains(code)) return &guild;
    return nullptr;
}
