/*
 * Holds the state of one game world: the accounts, the computer-made neighbours, the guilds and
 * the ladder of the arena. A player signs in through player(), which creates his account when the
 * identifier is new; pass() then brings an account up to the present, with events, the daily reset
 * and the title. Neighbours and players share one space of friend codes, so person(), teamWith()
 * and profileOf() answer for both. Access through the account() that is not const marks the
 * account as visited and drops its stored strengths, which strengthOf() relies on. Dates are kept
 * as text in China time, eight hours ahead of now().
 */
#include "server/world/realm.h"

#include "engine/data/date.h"
#include "engine/device/device.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/energy.h"
#include "game/account/events/eggs.h"
#include "game/account/events/return_tracks.h"
#include "game/account/pibo_exchange.h"
#include "game/account/progress_records.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/tables/gift_info.h"
#include "game/tables/item_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"
#include "server/world/contests.h"
#include "server/world/guild_life.h"
#include "server/world/rankings.h"
#include "server/world/seasons.h"
#include "server/world/teams.h"
#include "server/world/turn.h"

#include <random>

// The game accepts only friend codes of nine digits.
static constexpr int FIRST_NEIGHBOUR = 200'000'001;

// Chooses at the moment of the call. The names that the constructor makes therefore keep the
// language that was set when the realm was created.
std::string words(const char* chinese, const char* english)
{
    return GameConfig::GameLangVersion == GameConfig::LangVersion::ENG ? english : chinese;
}

Realm::Realm(std::string address) : m_Address(std::move(address))
{
    const std::string NAMES[] = {words("柯琳", "Selte"),
                                 words("梅莉瓦", "Loey"),
                                 words("塔苏", "Saga"),
                                 words("布兰诺", "Ninke"),
                                 words("伊薇", "Yunzan"),
                                 words("奥妲", "Hammo"),
                                 "Korrin",
                                 "Meliva",
                                 "Tasu",
                                 "Brannok",
                                 "Ilwei",
                                 "Odda"};
    const std::pair<std::string, std::string> WAYS[] = {{"", ""},
                                                        {words("夜航的", "Night "), ""},
                                                        {"", " 7"},
                                                        {words("小", "Little "), ""},
                                                        {"", words(" 二号", " II")}};
    const std::pair<std::string, std::string> GUILDS[] = {
        {"Lantern Keepers", "We bring the lights back."},
        {words("夜航船", "Late Ferry"), words("晚上也开。", "Open at night, too.")},
        {"Night Boat", "Last one aboard makes the tea."},
        {words("纸鹤社", "Paper Cranes"), words("折一千只再说。", "Fold a thousand, then we talk.")},
        {"Dry Docks", "No rust, no rush."},
        {words("灯下黑", "Under the Lamp"), words("灯就在头上。", "Look up. There it is.")},
        {"Second Wind", "Sails up at eight."},
        {words("小码头", "Little Pier"), words("人少，鱼多。", "Few people, many fish.")}};
    // Guilds are numbered from 1, since 0 means no guild throughout.
    int id = 0;
    for (const auto& [name, desc] : GUILDS) {
        ++id;
        guilds[id] = {id, name, desc, 1 + id % 5, 1002 + id};
        guilds[id].recruitSetting = id == 1 ? int(GuildOverview::TAKES_ALL) : id % 3;
        guilds[id].recruitLevel = id == 1 ? 0 : id * 4;
    }
    for (const auto& [before, after] : WAYS)
        for (const std::string& name : NAMES) {
            const int place = int(m_Neighbours.size());
            // Two guilds are large, each of the others has a few members. Nine neighbours have none: with a player who
            // founds one, they are enough for the Guild War.
            const bool isOfSmall = place < id - 2 || place >= 36;
            // Places 6 to 35 are for the large guilds: there 7, 8, 14, 15, 21, 22, 28, 29 and 35
            // stay without one, and the rest go to guild 1 if even and to guild 2 if odd. The
            // other 30 neighbours spread over guilds 3 to 8, five in each.
            const int guild = isOfSmall ? 3 + place % (id - 2) : place % 7 < 2 ? 0 : 1 + place % 2;
            // Codes follow the index without gaps, which neighbour() needs to find somebody by
            // subtraction. Levels run from 8 to 55: place 3 gives 51 % 48 = 3, so level 11.
            m_Neighbours.push_back({FIRST_NEIGHBOUR + place, before + name + after, 8 + place * 17 % 48, guild});
        }
    for (const Neighbour& neighbour : m_Neighbours) {
        ladder.push_back(neighbour.friendCode);
        // Those without a guild stand as applicants at guild 1.
        if (neighbour.guild == 0) guilds[1].requests[neighbour.friendCode] = 0;
        if (neighbour.guild == 0) continue;
        auto& members = guilds[neighbour.guild].members;
        // Has to be worked out before the neighbour is added, because it goes by the size so far:
        // the first becomes master, the second officer.
        const int rank = members.empty() ? MASTER : members.size() == 1 ? OFFICER : MEMBER;
        members[neighbour.friendCode] = rank;
        guilds[neighbour.guild].merit[neighbour.friendCode] = neighbour.level * 7;
    }
    // The highest level leads. Levels repeat after 48 places, and a stable sort leaves the lower
    // friend code ahead among equals.
    std::ranges::stable_sort(ladder, std::greater(), [this](int code) { return neighbour(code)->level; });
}

double Realm::now() const { return std::chrono::duration<double>(device().calendar().time_since_epoch()).count(); }
double Realm::contestTime() const
{
    constexpr double SOME_MINUTES = 20 * 60;
    const double time = now();
    // Follows the clock forward, but stands still when it goes back a little. After 10000, a clock
    // of 9000 still gives 10000; one of 8000 is more than 1200 seconds behind and is taken as the
    // new time.
    if (time > m_ContestTime || time < m_ContestTime - SOME_MINUTES) m_ContestTime = time;
    return m_ContestTime;
}
// Shifted by eight hours, so that days, months and the texts made from them are those of China.
// Compare it with dates from date() and dateAt(), not with now().
Date Realm::clock() const { return Date::fromUnix(now() + 8 * 3600); }
std::string Realm::date(double hours) const { return (clock() + Span::ofHours(hours)).text(); }
bool Realm::hasCome(const std::string& date) const { return Date::parse(date, Date()) <= clock(); }
std::string Realm::dateAt(double seconds) { return Date::fromUnix(seconds + 8 * 3600).text(); }

std::string Realm::anyNumber()
{
    static std::random_device dice;
    return std::to_string(dice()) + std::to_string(dice());
}

// ---- players

Account& Realm::player(const std::string& identifier, const std::string& nickname)
{
    keepUpWithEvents(*this); // before he joins: what he has then counts for the present events
    const auto known = m_Identifiers.find(identifier);
    int id = known == m_Identifiers.end() ? 0 : known->second;
    if (id == 0) {
        // The right side is evaluated first, so the size does not yet include the new entry: the
        // first player gets 1, the second 2. That leaves 0 free to mean unknown.
        id = m_Identifiers[identifier] = int(m_Identifiers.size()) + 1;
        m_Accounts[id] = std::make_unique<Account>(id, nickname.empty() ? "Captain " + std::to_string(id) : nickname);
        welcome(*m_Accounts[id]);
        if (newbies)
            m_Accounts[id]->notes.set("AwaitsLetters", 1); // players of older versions have had theirs
        else
            sendFirstLetters(*m_Accounts[id]), equip(*m_Accounts[id]);
    }
    // Needs this-> because the new variable already hides the method of the same name. The call
    // also marks the player as a visitor.
    Account& account = *this->account(id);
    // Each sign-in replaces the token and starts the count of requests again, so what an earlier
    // session held no longer matches.
    account.token = anyNumber();
    account.lastNumber = 0;
    return account;
}

Account* Realm::account(int id)
{
    const auto found = m_Accounts.find(id);
    if (found == m_Accounts.end()) return nullptr;
    // Whoever gets a changeable account may alter his team, so the strengths noted for him are
    // dropped. The const overload below does neither, which lets rankings read accounts without
    // marking them.
    m_Visitors.insert(id);
    m_Strengths.erase(id);
    return found->second.get();
}

const Account* Realm::account(int id) const
{
    const auto found = m_Accounts.find(id);
    return found == m_Accounts.end() ? nullptr : found->second.get();
}

std::vector<const Account*> Realm::players() const
{
    std::vector<const Account*> players;
    for (const auto& [id, account] : m_Accounts) players.push_back(account.get());
    return players;
}

// As newcomers. RealmFile then reads what was kept, so fields that are newer than the file have a newcomer's values.
void Realm::bringBackPlayers()
{
    // The beginning is worked out once and copied, then each copy takes its own number. Accounts
    // that existed before are replaced, so pointers to them must not be kept across this call.
    Account newcomer(0, "");
    welcome(newcomer);
    for (const auto& [identifier, id] : m_Identifiers) {
        m_Accounts[id] = std::make_unique<Account>(newcomer);
        m_Accounts[id]->takeNumber(id);
    }
}

// What a new player begins with.
void Realm::welcome(Account& account) const
{
    Row& player = account.record("PlayerInfo");
    player.set({{"Level", 1},
                {"Energy", FIRST_MAX_ENERGY},
                {"MaxEnergy", FIRST_MAX_ENERGY},
                {"EventEnergy", 5},
                {"MaxEventEnergy", 5},
                {"WorldBossEnergy", 3},
                {"MaxWorldBossEnergy", 3},
                {"WorldBossSeasonId", 1},
                {"Cash", 20000},
                {"Pibocoin", 300},
                {"FaceIconId", 1001},
                {"HelperId", 1001}});
    player.set("InviteCode", inviteCodeOf(player.number("FriendCode")));
    player.set("BindedInviteCode", "0");
    account.recover(now());
    player.set("CreateOn", date());
    player.set("NextRankRaiseTime", date(24));

    Row& status = account.record("PlayerStatusInfo");
    for (const char* one : {"AccumulatePaymentId", "AccumulatePibocoinUsageId", "PibocoinTreasureId", "EventCollectId"})
        status.set(one, 1);
    status.set("DayGiftPickDate", date(-24)); // the game offers no gift without a date
    newDay(account);

    // A newcomer has one machine. His lessons unlock the second one; the first pilot and letters come with the road.
    const std::vector<int> units = idsOf<CharInfo>(newbies ? 1 : 3), pilots = idsOf<PilotInfo>(newbies ? 0 : 3);
    for (int unit : units) account.give({{"CHAR", unit, 1}});
    for (int pilot : pilots) account.give({{"PILOT", pilot, 1}});
    // The first party gets all machines with their pilots; the other four get a leader without a
    // pilot. SEATS has three entries, so there may be no more than three machines here.
    for (int group = 0; group < 5; ++group) {
        Row& party = account.row("PlayerPartyInfo", group);
        const char* const SEATS[] = {"Leader", "MemberOne", "MemberTwo"};
        for (size_t seat = 0; seat < units.size(); ++seat) {
            party.set(std::string(SEATS[seat]) + "CharInfoId", group == 0 || seat == 0 ? units[seat] : 0);
            party.set(std::string(SEATS[seat]) + "PilotInfoId", group == 0 && seat < pilots.size() ? pilots[seat] : 0);
        }
    }
    if (newbies) {
        account.give({{"CHAR_SHARD", SECOND_MACHINE, 50}});
        // The seat names a machine that he does not own yet; so far he has shards of it.
        account.row("PlayerPartyInfo", TEAM_OF_TWO).set("MemberOneCharInfoId", SECOND_MACHINE);
    }
    // Asking for a row creates it, so the missions are in his records before he makes any
    // progress.
    for (int mission : idsOf<DailyMissionInfo>()) account.row("PlayerDailyMissionInfo", mission);
    for (int mission : idsOf<NewbieDailyMissionInfo>()) // the machine of the start is none that he has unlocked
        account.row("PlayerNewbieDailyMissionInfo", mission).set("CurCount", 0);
    for (int group : idsOf<MainMissionInfo>()) account.row("PlayerMainMissionInfo", group);
    // Some neighbours are friends from the start, and as many have sent a request.
    const int apart = newbies ? 9 : 3;
    // With 60 neighbours in sequence, a distance of 9 makes six friends and six requests, a
    // distance of 3 twenty of each.
    for (const Neighbour& neighbour : m_Neighbours)
        if (const int place = neighbour.friendCode % apart; place == 1 || place == 2)
            account.others[neighbour.friendCode] = place == 1 ? Account::Bond::ASKED_ME : Account::Bond::FRIEND;
}

// Whoever was away for two weeks finds the event for returning players, and has two weeks for it.
static void beginReturnEvent(const Realm& realm, Account& account)
{
    constexpr int DAYS = 14;
    // An account that was not seen before has no absence to measure. This must run while the time
    // of the last visit is still the old one, so before pass() sets lastSeen.
    if (account.seen() <= 0 || realm.now() - account.seen() < DAYS * 86400.0) return;
    Row& status = account.record("PlayerOldHandStatusInfo");
    status.set("ValidPeriodEndTime", realm.date(DAYS * 24));
    status.set({{"OldHandReturnId", 1}, {"LoginCount", 0}, {"PaymentCount", 0}, {"RewardedCompleteGift", 0}});
    for (int mission = 1; mission <= ReturnMission::COUNT; ++mission)
        account.row("PlayerOldHandReturnMissionInfo", mission).set({{"CurCount", 0}, {"Rewarded", 0}});
    // Looks first whether there is a note, because noted() is for writing and a player without
    // claims needs none.
    for (const Feature claims : {Feature::OLD_HAND_LOGIN, Feature::OLD_HAND_PAYMENT})
        if (account.findNoted(claims)) account.noted(claims).set("RewardedFlag", "");
}

// The clock was ahead when he was here last, and has been set right since. What began then would not be over before
// that time comes again.
static void setBack(const Realm& realm, Account& account)
{
    constexpr double DAY = 86400;
    // Positive only if the last visit lies in the future of the present clock. In the normal case
    // nothing is changed.
    const double ahead = account.lastSeen - realm.now();
    if (ahead <= 0) return;
    // Moves a date back by as much as the clock was ahead, if it is still to come. With a clock
    // three days ahead, a title that was due a day after the last visit is due a day from now.
    // Dates already past stay as they are.
    const auto correct = [&](Row& row, const char* date) {
        const Date wrong = Date::parse(row.text(date), Date());
        if (wrong > realm.clock()) row.set(date, (wrong - Span::ofSeconds(ahead)).text());
    };
    Row& today = account.record("PlayerDailyInfo");
    correct(account.record("PlayerInfo"), "NextRankRaiseTime");
    for (const char* date : {"PvpBattleLastTime", "LastDrawEggCashTime", "OnlinePresentNextTime"}) correct(today, date);
    // Loops over a copy of the table, since account.row() gives access to the original while it is
    // being walked through.
    for (const char* table : {"PlayerExpeditionInfo", "PlayerGuildSupplyInfo"})
        for (const auto& [id, row] : std::map(account.rows(table))) correct(account.row(table, id), "ArriveTime");
    // What he has paid today, even if that began too early, counts for today.
    const Date tomorrow = Date::parse(Realm::dateAt(Realm::beginOf(realm.day() + 1)));
    for (const auto& [id, payment] : std::map(account.rows("DayShiftedGoldcoinRechargeList")))
        if (Date::parse(payment.text("Createon")) >= tomorrow)
            correct(account.row("DayShiftedGoldcoinRechargeList", id), "Createon");
    if (ahead < DAY) return; // a day that began too early is over by tomorrow
    correct(account.record("PlayerStatusInfo"), "DayGiftPickDate");
    // Calculated anew instead of moved, so the reset stays at the hour of the daily reset whatever
    // the clock was ahead by.
    today.set("NextResetTime", nextDailyReset(realm.clock()).text());
}

// Neighbours say yes to whoever has asked them, other players when they like.
static void befriendNeighbours(const Realm& realm, Account& account)
{
    // The room for friends is checked again for each neighbour, because every yes fills one more
    // place. Requests beyond it stay open.
    for (auto& [code, bond] : account.others)
        if (bond == Account::Bond::ASKED && realm.neighbour(code) && !account.hasAllFriends()) {
            bond = Account::Bond::FRIEND;
            account.isSought = true;
        }
}

void Realm::pass(Account& account)
{
    // Comes first, since the steps below compare stored dates with the clock and would wait for
    // dates that were written too far ahead.
    setBack(*this, account);
    befriendNeighbours(*this, account);
    keepUpWithEvents(*this);
    account.recover(now());
    const std::string inviteCode = inviteCodeOf(account.friendCode()); // older versions gave all players the same one
    if (account.about("PlayerInfo").text("InviteCode") != inviteCode)
        account.record("PlayerInfo").set("InviteCode", inviteCode);
    keepUpWithContests(*this, account); // reads lastSeen, as the next line does
    closeReturnEvent(*this, account);
    // Stands before newDay on purpose: it sets LoginCount to 0 and creates the missions, and
    // newDay then counts the day of the return as the first.
    beginReturnEvent(*this, account);
    // From here on the length of the absence is lost, so anything that depends on it belongs
    // above.
    account.lastSeen = now();
    if (hasCome(account.about("PlayerDailyInfo").text("NextResetTime"))) newDay(account);
    if (hasCome(account.about("PlayerInfo").text("NextRankRaiseTime"))) judgeTitle(account);
    const Row& status = account.about("PlayerStatusInfo");
    const Date picked = Date::parse(status.text("DayGiftPickDate"), Date());
    // The year is compared too, or a player who returns in the same month of another year would
    // keep the old count.
    if (status.number("DayGiftPickCount") && (picked.month() != clock().month() || picked.year() != clock().year()))
        for (const char* count : {"DayGiftPickCount", "PayDayGiftPickCount"})
            account.record("PlayerStatusInfo").set(count, 0); // the calendar of another month
}

// Missions for the title last a day. Missed ones cost standing, but only once however long the player was away.
void Realm::judgeTitle(Account& account) const
{
    Row& player = account.record("PlayerInfo");
    // Read once, so each mission is judged by the standing before any loss, whatever the order of
    // the missions.
    const int standing = player.number("RankExp");
    int lost = 0;
    for (const Ref<DailyMissionInfo>& mission : StaticResManager::GetInfoList<DailyMissionInfo>()) {
        if (mission->missionResetType != MissionResetType::RANK_TITLE) continue;
        Row& row = account.row("PlayerDailyMissionInfo", mission->missionId);
        // A mission costs something only if his standing was high enough for it. The counters are
        // set back in either case.
        if (standing >= mission->minRankExpReq && row.number("CurCount") < mission->reqCount)
            lost += mission->rankExpFailDecay;
        for (const char* field : {"CurCount", "Rewarded"}) row.set(field, 0);
    }
    // Standing does not go below zero: 50 with losses of 30 and 40 leaves 0.
    player.set("RankExp", std::max(standing - lost, 0));
    // Counted from now and not from the date that was missed; otherwise a long absence would be
    // judged again on each visit until the dates had caught up.
    player.set("NextRankRaiseTime", date(24));
}

// Month cards pay for each day since the last payment, also for days on which the player did not sign in.
static void payCards(const Realm& realm, Account& account)
{
    const Date today = nextDailyReset(realm.clock()) - Span::ofDays(1); // its beginning
    const Row status = account.about("PlayerStatusInfo");
    const Date end = Date::parse(status.text("MonthCardAvailableTime"), Date());
    int month = 0, always = 0;
    // Begins on the day after the last payment: paid on day 1 and back on day 4 makes days 2, 3
    // and 4. Without a note the last payment counts as today's, so the loop does not run and the
    // first call pays nothing.
    for (Date day = Date::parse(account.notes.text("CardsPaid"), today) + Span::ofDays(1); day <= today;
         day = day + Span::ofDays(1)) {
        // A day of the month card counts if it began before the card ended, even when the player
        // returns after that.
        month += day < end;
        always += status.number("IsPermanentCardAvailable") > 0;
    }
    // Noted also when there was nothing to pay. Otherwise a card bought later would pay for the
    // days before it.
    account.notes.set("CardsPaid", today.text());
    if (month)
        account.post(words("月卡每天的皮波币。", "The daily Pibo coins from your month card."),
                     {"PIBOCOIN", 0, MONTH_CARD_PAYS * month}, realm.date());
    if (always)
        account.post(words("永久月卡每天的皮波币。", "The daily Pibo coins from your permanent card."),
                     {"PIBOCOIN", 0, PERMANENT_CARD_PAYS * always}, realm.date());
}

// Everybody has a portrait. Drinks that older versions left in the bag are drunk: it has no button for that.
static void completeBag(Account& account)
{
    constexpr int COURIER_PORTRAIT = 1;
    if (account.holds("ITEM", COURIER_PORTRAIT) == 0) account.give({{"ITEM", COURIER_PORTRAIT, 1}});
    for (const Ref<ItemInfo>& item : StaticResManager::GetInfoList<ItemInfo>()) {
        // Takes the whole stock at once; the quantity is read before pay() removes it, and the
        // same gift is then handed to give().
        const Gift drinks{"ITEM", item->itemInfoId, account.holds("ITEM", item->itemInfoId)};
        if (item->itemSubClass != ItemSubClass::CONSUMABLE_ENERGY || drinks.qty == 0) continue;
        account.pay(drinks);
        account.give({drinks});
    }
}

// What a mission has earned him and he has not collected.
static void addEarned(std::vector<Gift>& all, const Account& me, const char* table, const auto& mission)
{
    // A mission without a row is treated as one with an empty row, because countOf may find the
    // progress elsewhere than in the row.
    const Row* held = me.find(table, mission.missionId);
    const Row row = held ? *held : Row();
    if (row.number("Rewarded") || me.countOf(row, nameOf(mission.missionType)) < mission.reqCount) return;
    std::ranges::copy(giftsOf(mission.rewardItemArray), std::back_inserter(all));
}

// Sends by mail what is left in the boxes of the daily missions, and of missions of the first week, which pay only on
// their own day.
static void closeDay(const Realm& realm, Account& me)
{
    std::vector<Gift> ofBoxes, ofWeek;
    for (const Ref<DailyMissionInfo>& mission : StaticResManager::GetInfoList<DailyMissionInfo>())
        if (mission->missionType == DailyMissionType::DAILY_FINISH_COUNT)
            addEarned(ofBoxes, me, "PlayerDailyMissionInfo", *mission);
    // Still the number of the day that is ending, as newDay raises it after this call.
    const int day = me.about("PlayerDailyInfo").number("ResetCount");
    for (const Ref<NewbieDailyMissionInfo>& mission : StaticResManager::GetInfoList<NewbieDailyMissionInfo>())
        if (mission->dayGroup == day) addEarned(ofWeek, me, "PlayerNewbieDailyMissionInfo", *mission);
    sendAll(realm, me,
            words("你打开了每日任务的宝箱，里面的奖励忘了拿。",
                  "Your daily missions opened a box, and you left this inside."),
            ofBoxes);
    sendAll(realm, me,
            format(words("七日任务的第{0}天过去了，你还有奖励没领。",
                         "Day {0} of your first week is over, with a prize that you had not collected."),
                   day),
            ofWeek);
}

// At 03:00, and when somebody comes for the first time.
void Realm::newDay(Account& account) const
{
    // Must precede everything else here: the counters, the marks for collected prizes and the
    // number of the day are still those of the old day.
    closeDay(*this, account);
    Row& today = account.record("PlayerDailyInfo");
    // Read before the loop below sets each number of the row to 0, this one included.
    const int days = today.number("ResetCount");
    // Every field has to be sent: the game keeps the old value of a missing one.
    for (const auto& [name, value] : Row::Values(today.values())) today.set(name, readNumber<int>(value) ? "0" : "");
    today.set("IsNewStatus", "true");
    today.set("DailyVipLevel", ""); // so that grantVip sets the day's limits anew
    today.set("NextResetTime", nextDailyReset(clock()).text());
    today.set("OnlinePresentNextTime", date());
    today.set({{"ResetCount", days + 1},
               {"OnlinePresentId", 1},
               {"DrawEggCashRemainCount", Eggs::FREE_FOR_CASH},
               {"DrawEggPibocoinRemainCount", Eggs::FREE_FOR_PIBO},
               {"DayShopRefreshReq", SHOP_REFRESH},
               {"PvpShopRefreshReq", SHOP_REFRESH},
               {"GuildShopRefreshReq", SHOP_REFRESH},
               {"RankTitleShopRefreshReq", SHOP_REFRESH},
               {"DailyPaymentId", 1},
               {"DailyPibocoinUsageId", 1},
               {"FortressFreeResetRemainCount", 1},
               {"FortressPayResetRemainCount", 1},
               {"PvpBattleRemainCount", ARENA_FIGHTS_A_DAY},
               {"ExpeditionStrikeRemainCount", RAIDS_A_DAY},
               {"CoopPlayRemainCount", COOP_PLAYS_A_DAY}});
    // Adds the limits of the VIP level to fields that the loop above has emptied. Done before it,
    // the limits would be lost.
    grantVip(account);
    payCards(*this, account);
    completeBag(account);

    account.record("PlayerStatusInfo").add("PermanentLoginCount", 1);
    if (!account.rows("PlayerOldHandReturnMissionInfo").empty())
        account.record("PlayerOldHandStatusInfo").add("LoginCount", 1);
    // Missions for the title are left out, as judgeTitle has its own date for them. The check-in
    // is reported after this loop, or the reset would wipe it out again.
    for (const Ref<DailyMissionInfo>& mission : StaticResManager::GetInfoList<DailyMissionInfo>())
        if (mission->missionResetType == MissionResetType::DAILY)
            for (const char* field : {"CurCount", "Rewarded"})
                account.row("PlayerDailyMissionInfo", mission->missionId).set(field, 0);
    account.did("DAILY_CHECK_IN");
    for (const auto& [table, fields] : std::initializer_list<std::pair<const char*, std::vector<const char*>>>{
             {"PlayerStageInfo",
              {"HardModeDayPlayCount", "HardModeDayResetCount", "ActHardModeDayWinCount", "ActNormalModeDayWinCount"}},
             {"PlayerChallengeStageInfo", {"DayPlayCount", "DayResetCount", "DayWinCount"}},
             {"PlayerChallengeUnitInfo", {"DayPlayCount", "DayResetCount"}},
             {"PlayerChallengePilotInfo", {"DayPlayCount", "DayResetCount"}}})
        for (const auto& [key, row] : std::map(account.rows(table)))
            for (const char* field : fields)
                if (row.number(field)) account.row(table, key).set(field, 0);
    // Applies to stages that already have a row; it creates none.
    for (const auto& [stage, row] : std::map(account.rows("PlayerChallengeStageInfo")))
        account.row("PlayerChallengeStageInfo", stage).set("DayPlayRemainCount", 1);
    // A trip that is finished can be made again on the new day. Trips in other states go on.
    for (const auto& [trip, row] : std::map(account.rows("PlayerExpeditionInfo")))
        if (row.number("Progress") == NetExpeditionInfo::DONE)
            account.row("PlayerExpeditionInfo", trip).set("Progress", NetExpeditionInfo::READY);
    if (account.findNoted(Feature::DAILY_VIP_GIFT)) account.noted(Feature::DAILY_VIP_GIFT).set("RewardedFlag", "");
}

bool Realm::payOrder(const std::string& order)
{
    // The order does not say whose it is, so each account is searched. A repeated report finds the
    // same payment and returns true again without further effect; false means that nobody has such
    // an order.
    for (const auto& [id, account] : m_Accounts) {
        const auto found = account->payments.find(order);
        if (found == account->payments.end()) continue;
        found->second.isPaid = true;
        // Done by hand because the account was not fetched through account(), which would have
        // marked it.
        m_Visitors.insert(id);
        return true;
    }
    return false;
}

// Sends the gift of each new VIP level and raises the day's limits by the difference, so that used tries stay used.
void Realm::grantVip(Account& account) const
{
    static constexpr std::pair<const char*, int VIPInfo::*> LIMITS[] = {
        {"ExchangeCashRemainCount", &VIPInfo::piboToCashDailyLimit},
        {"ExchangeEnergyRemainCount", &VIPInfo::piboToEnergyDailyLimit},
        {"StageCashPlayRemainCount", &VIPInfo::stageCashPlayLimit},
        {"StageCharShardPlayRemainCount", &VIPInfo::stageCharShardPlayLimit},
        {"StageStarWarPlayRemainCount", &VIPInfo::stageStarWarPlayLimit},
        {"PvpBattleResetRemainCount", &VIPInfo::pvpBattleRechargeLimit},
        {"ExpeditionStrikeResetRemainCount", &VIPInfo::expeditionStrikeRechargeLimit}};
    Row &player = account.record("PlayerInfo"), &today = account.record("PlayerDailyInfo");
    // Gives the experience the value of the total payments, so it cannot drift away from them.
    player.set("VipExp", player.number("AccumulateGoldcoin"));
    for (const Ref<VIPInfo>& level : StaticResManager::GetInfoList<VIPInfo>()) {
        if (player.number("AccumulateGoldcoin") < level->reqAccGoldcoin) continue;
        player.set("VipLevel", std::max(player.number("VipLevel"), level->vipLevel));
        // The note holds the highest level whose gift was sent, which makes repeated calls
        // harmless. It needs the table in ascending order: after level 3, a row for level 2 would
        // be passed over.
        if (account.notes.number("VipGifts") >= level->vipLevel) continue;
        account.notes.set("VipGifts", level->vipLevel);
        for (const Gift& gift : giftsOf(level->rewardItemArray))
            account.post(Letter::NEW_VIP_LEVEL, std::to_string(level->vipLevel), gift, date());
    }
    const auto* rights = StaticResManager::GetInfoByID<VIPInfo>(player.number("VipLevel"));
    const std::string before = today.text("DailyVipLevel");
    // Nothing changes while the level is the one that today's limits were made for, so this can be
    // called after any payment.
    if (!rights || before == std::to_string(rights->vipLevel)) return;
    const auto* used = before.empty() ? nullptr : StaticResManager::GetInfoByID<VIPInfo>(today.number("DailyVipLevel"));
    // With a limit of 5 and 2 tries used, 3 remain; a new level with a limit of 8 adds 3 and makes
    // it 6. On a new day there is no former level and the full limit is added.
    for (const auto& [name, limit] : LIMITS) today.add(name, rights->*limit - (used ? used->*limit : 0));
    today.set("DailyVipLevel", rights->vipLevel);
    today.set("DailyVipLevelRewardCount", 0);
}

// ---- battles

uint32_t Realm::openBattle(Account& account, int stage)
{
    // Opening a battle replaces the number of an earlier one, which closeBattle will then refuse.
    // The account remembers one battle at a time, and 0 means none.
    account.stage = stage;
    return account.battle = ++m_Battles;
}

void Realm::closeBattle(Account& account, uint32_t battle)
{
    if (battle == 0 || battle != account.battle) throw Refusal{Refusal::NO_BATTLE};
    // Cleared at once, so the same battle cannot be reported twice and the quest points are earned
    // once.
    account.battle = 0;
    earnQuest(*this, account.own("FriendCode"), QUEST_POINTS_OF_A_FIGHT);
}

// ---- the others

const Neighbour* Realm::neighbour(int friendCode) const
{
    // The wider type keeps the subtraction from overflowing. A code below the first one turns
    // negative and then into a huge unsigned number, so the single comparison covers both ends.
    const auto place = size_t(int64_t(friendCode) - FIRST_NEIGHBOUR);
    return place < m_Neighbours.size() ? &m_Neighbours[place] : nullptr;
}

int Realm::faceOf(int number)
{
    const auto& units = StaticResManager::GetInfoList<CharInfo>();
    // The remainder keeps the index within the table, so each number has a face as long as there
    // is any machine; an empty table gives 0.
    return units.empty() ? 0 : units[size_t(number) % units.size()]->charInfoId;
}

std::optional<Person> Realm::person(int friendCode) const
{
    if (const Neighbour* one = neighbour(friendCode)) {
        // Every fifth is online, others were some minutes, hours or days ago.
        const int place = friendCode - FIRST_NEIGHBOUR;
        // Place 1 gives 600 + 37 * 600 = 22800 seconds, over six hours. Every third place counts
        // in steps of two hours: place 3 gives 600 + 11 * 7200 = 79800, about 22 hours. The
        // longest absence is a little over four days.
        const double away = place % 5 == 0 ? 0 : 600 + (place * 37 % 50) * (place % 3 ? 600 : 7200);
        return Person{one->friendCode,
                      one->name,
                      one->level,
                      vipLevelOf(*one),
                      faceOf(one->friendCode),
                      one->level * one->level * 4,
                      guildOf(friendCode),
                      now() - away};
    }
    const auto player = m_Accounts.find(Account::idOf(friendCode));
    if (player == m_Accounts.end()) return {};
    const Account& one = *player->second;
    return Person{friendCode,         one.name(),          one.own("Level"), one.own("VipLevel"), one.own("FaceIconId"),
                  one.own("RankExp"), guildOf(friendCode), one.seen()};
}

Account* Realm::playerWith(int friendCode) { return account(Account::idOf(friendCode)); }

Team Realm::teamWith(int friendCode, const std::string& lineUp) const
{
    // Neighbours have one team for all purposes, so the line-up is ignored. An unknown code gives
    // an empty team, and a player who has not saved the named line-up is handled with an empty
    // one.
    if (const Neighbour* one = neighbour(friendCode)) return teamOf(*one);
    const auto player = m_Accounts.find(Account::idOf(friendCode));
    if (player == m_Accounts.end()) return {};
    const Account& account = *player->second;
    if (lineUp.empty()) return teamOf(account, {});
    const auto set = account.lineUps.find(lineUp);
    return duelTeamOf(account, set == account.lineUps.end() ? LineUp() : set->second);
}

// Rankings ask for everybody's. Whoever is among the visitors may be changing right now.
int Realm::strengthOf(int friendCode, const std::string& lineUp) const
{
    const int id = Account::idOf(friendCode);
    // For a visitor the strength is worked out each time and not stored, since the stored number
    // could be out of date a moment later.
    if (!m_Accounts.contains(id) || m_Visitors.contains(id)) return teamWith(friendCode, lineUp).points();
    // Stored per line-up, because a player's arena team can differ from his usual one. The number
    // stays until account() hands him out for changes.
    const auto [known, isNew] = m_Strengths[id].try_emplace(lineUp);
    if (isNew) known->second = teamWith(friendCode, lineUp).points();
    return known->second;
}

Team Realm::teamForFriends(int friendCode) const
{
    Team team = teamWith(friendCode);
    const Account* player = playerWith(friendCode);
    const int lent = player ? player->own("HelperId") : 0;
    if (!lent) return team;
    // The lent machine must lead. If it is in the team it moves to the front and the others keep
    // their order: A B C with C lent becomes C A B. If not, it is built alone and put in front,
    // which can make a team of four; profile() then shows the first three.
    const auto seat = std::ranges::find(team.fighters, lent, &Fighter::unit);
    if (seat != team.fighters.end())
        std::rotate(team.fighters.begin(), seat, seat + 1);
    else if (const Team alone = teamOf(*player, {{lent}, {}}); !alone.fighters.empty())
        team.fighters.insert(team.fighters.begin(), alone.fighters[0]);
    return team;
}

Json Realm::profileOf(int friendCode) const { return profile(friendCode, teamWith(friendCode)); }
Json Realm::friendOf(int friendCode) const { return profile(friendCode, teamForFriends(friendCode)); }

Json Realm::profile(int friendCode, const Team& team) const
{
    const std::optional<Person> person = this->person(friendCode);
    if (!person) return nullptr;
    std::vector<std::vector<std::string>> units, pilots;
    Json party = object();
    const char* const SEATS[] = {"Leader", "MemberOne", "MemberTwo"};
    for (const Fighter& one : team.fighters) {
        // There are three seats, and the number of units listed so far is the index of the next
        // one. Further fighters are left out.
        if (units.size() == std::size(SEATS)) break;
        const std::string seat = SEATS[units.size()];
        party.add(seat + "CharInfoId", one.unit);
        party.add(seat + "PilotInfoId", one.pilot);
        units.push_back({std::to_string(one.unit), std::to_string(one.level), std::to_string(one.star),
                         std::to_string(one.quality)});
        pilots.push_back({std::to_string(one.pilot), std::to_string(one.pilotLevel), std::to_string(one.pilotStar)});
    }
    return object({{"FriendCode", person->friendCode},
                   {"Nickname", person->name},
                   {"Level", person->level},
                   {"PlayerUnitInfo", table("CharInfoId Level Star Quality", units)},
                   {"PlayerPilotInfo", table("PilotInfoId Level Star", pilots)},
                   {"PlayerPartyInfo", party},
                   {"VipLevel", person->vip},
                   {"FaceIconId", person->face},
                   {"RankExp", person->rankExp},
                   {"GuildId", person->guild},
                   {"GuildName", guildName(person->guild)},
                   {"LastUpdateTime", Date::fromUnix(person->lastSeen + 8 * 3600).text()}});
}

Json Realm::rank(const Json& profile, int place, int score) const
{
    return object({{"PlayerInfo", profile}, {"RankInfo", object({{"Rank", place}, {"Score", score}})}});
}

Json Realm::friends(const Account& account) const
{
    Json friends = Json::array(), requests = Json::array();
    // Requests that he has sent himself are not listed, and codes that no longer lead to anybody
    // are skipped.
    for (const auto& [code, bond] : account.others)
        if (bond != Account::Bond::ASKED && person(code))
            (bond == Account::Bond::FRIEND ? friends : requests).append(friendOf(code));
    return object({{"PlayerFriendInfo", friends}, {"PlayerFriendRequestInfo", requests}});
}

Json Realm::records() const
{
    return lines("RecordId RecordCounter", {"1 420", "27 " + std::to_string(drawsOfAll(*this))});
}

int Realm::placeOf(int friendCode)
{
    const auto found = std::ranges::find(ladder, friendCode);
    // Counts from 1, unlike the places in the rankings. It is worked out before push_back, which
    // may make the iterator invalid; for a newcomer the end gives the right number already, 61
    // after 60 others.
    const int place = int(found - ladder.begin()) + 1;
    if (found == ladder.end()) ladder.push_back(friendCode); // newcomers begin at the end
    return place;
}

int Realm::guildOf(int friendCode) const
{
    for (const auto& [id, guild] : guilds)
        if (guild.members.contains(friendCode)) return id;
    return 0;
}

std::string Realm::guildName(int id) const
{
    const auto found = guilds.find(id);
    return found == guilds.end() ? "" : found->second.name;
}

Guild* Realm::guildOf(Account& account)
{
    const int code = account.own("FriendCode");
    // The loop sees the guilds as const, so the result is fetched again by its id to hand out one
    // that can be changed.
    for (const auto& [id, guild] : guilds)
        if (guild.members.contains(code)) return &guilds.at(id);
    return nullptr;
}
