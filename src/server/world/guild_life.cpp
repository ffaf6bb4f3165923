/*
 * Lets the computer players of all guilds act and keeps the guilds' quest, front and war going.
 * `liveOn` drives it: it replays the time since each guild last lived in steps of 30 seconds, and
 * in each step rounds that are over are paid out and replaced before one neighbour does a deed.
 * What he does is drawn from the step and the guild's id, not from a running generator. The war is
 * shared by all guilds through `realm.warRound`, so every guild must have played to its end before
 * `beginWar` names the winners and clears the scores. Prizes and letters reach only members with
 * an account; neighbours have none and are passed over.
 */
#include "server/world/guild_life.h"

#include "engine/data/date.h"
#include "game/account/guild/guild_records.h"
#include "game/core/config/game_config.h"
#include "game/core/util/util.h"
#include "game/tables/guild_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "server/world/timetable.h"
#include "server/world/turn.h"

#include <cmath>

using LogType = GuildLogRawData::LogType;

// ---- what is noted and said

void note(const Realm& realm, Guild& guild, LogType type, int friendCode, int target)
{
    // Somebody who is not in this guild gets rank 0, and an unknown code an empty name, so an
    // event may concern people from outside.
    const auto rankOf = [&](int code) {
        const auto member = guild.members.find(code);
        return std::to_string(member == guild.members.end() ? 0 : member->second);
    };
    const auto nameOf = [&](int code) {
        const std::optional<Person> one = realm.person(code);
        return one ? one->name : "";
    };
    addLine(guild.log, {std::to_string(int(type)), realm.date(), rankOf(friendCode), nameOf(friendCode), rankOf(target),
                        nameOf(target)});
}

// The order of the fields matters: `answerPlayer` reads the friend code from field 0, the date
// from field 5 and the co-op room from field 7. With a guild given, the speaker must be its
// member, or `at` throws; without one his rank is 0.
std::vector<std::string> chatLine(const Realm& realm, const Guild* guild, int friendCode, const std::string& words,
                                  double time, int coopRoom)
{
    const Person one = realm.person(friendCode).value_or(Person());
    const int rank = guild ? guild->members.at(friendCode) : 0;
    return {std::to_string(friendCode), one.name,
            std::to_string(one.vip),    std::to_string(one.face),
            std::to_string(rank),       Realm::dateAt(time),
            Util::AsPrinted(words),     std::to_string(coopRoom)};
}

// ---- members

int powerOf(const Realm& realm, const Guild& guild)
{
    int sum = 0;
    for (const auto& [code, rank] : guild.members) sum += realm.strengthOf(code);
    return sum;
}

// Whoever joins a guild loses his requests and invitations elsewhere.
void enter(Realm& realm, Guild& guild, int friendCode)
{
    // This guild is among those searched, so the request that is being granted goes away here too.
    for (const auto& [id, other] : realm.guilds)
        if (other.requests.contains(friendCode) || other.invited.contains(friendCode)) {
            realm.guilds.at(id).requests.erase(friendCode);
            realm.guilds.at(id).invited.erase(friendCode);
        }
    // He must be a member before the note is written, since `note` looks up his rank in the guild.
    guild.members[friendCode] = 0;
    note(realm, guild, LogType::MEMBER_JOIN, friendCode);
}

// A player who had asked gets a letter.
void letIn(Realm& realm, Guild& guild, int friendCode)
{
    enter(realm, guild, friendCode);
    writeOnce(realm, guild, friendCode, Letter::GUILD_JOINED, {"ITEM", GameConfig::GUILD_COIN_ITEM_ID, 5});
}

// At most one letter for each reason and guild: reason 3 from guild 12 leaves the note
// "GuildLetter3 12", and whoever leaves and joins again gets no second gift. The space keeps this
// apart from reason 31 of guild 2.
void writeOnce(Realm& realm, const Guild& guild, int friendCode, Letter reason, const Gift& gift)
{
    Account* player = realm.playerWith(friendCode);
    const std::string written = "GuildLetter" + std::to_string(int(reason)) + " " + std::to_string(guild.id);
    if (!player || player->notes.number(written)) return;
    player->notes.set(written, 1);
    player->post(reason, guild.name, gift, realm.date());
}

// One player with at least an officer's rank is enough. From then on the neighbours neither accept
// people nor choose a moon for the guild.
bool isLedByPlayers(const Realm& realm, const Guild& guild)
{
    return std::ranges::any_of(
        guild.members, [&](const auto& member) { return member.second >= OFFICER && !realm.neighbour(member.first); });
}

// Neighbours invite players by themselves; players have to do it for guilds that they lead. Whoever has a guild could
// only decline; a well-stocked world shows invitations all the same.
bool invites(const Realm& realm, const Guild& guild, const Account& account)
{
    const int code = account.own("FriendCode");
    // With `newbies` set, whoever has a guild sees no invitations at all.
    if (realm.newbies && realm.guildOf(code)) return false;
    if (guild.members.contains(code) || guild.declined.contains(code)) return false;
    // One guild in three looks for people by itself: those with ids 1, 4, 7 and so on. A personal
    // invitation counts whatever the player's level, but not once he has declined.
    const bool looksForPeople = guild.id % 3 == 1 && account.own("Level") >= GameConfig::CREATE_GUILD_LEVEL_LIMIT;
    return guild.invited.contains(code) || (looksForPeople && !isLedByPlayers(realm, guild));
}

// Neighbours accept players where none leads. Their own kind stays free for guilds that players found.
static bool accepts(const Realm& realm, const Guild& guild, int code, double since)
{
    // In seconds, so that an answer does not come at once. If the guild's level has no row in the
    // table, nobody is accepted.
    constexpr double PATIENCE = 15;
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(guild.level);
    return !realm.neighbour(code) && !isLedByPlayers(realm, guild) && realm.now() - since > PATIENCE && rights &&
           int(guild.members.size()) < rights->memberMaxCount;
}

static void answerAskers(Realm& realm, Guild& guild)
{
    // Walks over a copy, because `letIn` erases the request from the original. Room is checked
    // anew for each one: with one place left, the first gets in and the second goes on waiting.
    for (const auto& [code, since] : std::map(guild.requests))
        if (accepts(realm, guild, code, since)) letIn(realm, guild, code);
}

// ---- quest and front

static void earnQuest(Guild& guild, int friendCode, int points, double time)
{
    // `time` is the moment of the deed, which may lie in the past while `play` catches up. The
    // phase and the bonus are therefore judged by it and not by the clock.
    if (roundOf("GuildQuest", time).phase != GUILD_EVENT_ON) return;
    guild.questPoints[friendCode] += guild.questBonusEnd > time ? points * 2 : points;
}

void earnQuest(Realm& realm, int friendCode, int points)
{
    if (const int id = realm.guildOf(friendCode)) earnQuest(realm.guilds.at(id), friendCode, points, realm.now());
}

// Each gift travels in a letter of its own. Callers may pass any member, as neighbours have no
// account and drop out here.
static void sendPrize(Realm& realm, int friendCode, Letter reason, const std::string& fillings,
                      const std::vector<Gift>& gifts)
{
    Account* account = realm.playerWith(friendCode);
    if (!account) return;
    for (const Gift& gift : gifts) account->post(reason, fillings, gift, realm.date());
}

// The bosses 0 to 8 are three paths of three: 0 to 2 easy, 3 to 5 normal, 6 to 8 hard. Boss 7 is
// thus the second of the hard stages.
const StageInfo& frontStage(int boss)
{
    const auto* front = StaticResManager::GetInfoByID<GuildBattleFrontInfo>(7011);
    refuseUnless(front && boss >= 0);
    const auto& stages = boss < 3 ? front->EasyStageInfos : boss < 6 ? front->NormalStageInfos : front->HardStageInfos;
    refuseUnless(size_t(boss % 3) < stages.size() && stages[size_t(boss % 3)]);
    return *stages[size_t(boss % 3)];
}

// When the last boss of a path falls, every member gets its chest by mail.
void hitBoss(Realm& realm, Guild& guild, int boss, int friendCode, int damage)
{
    // Health is kept in per cent and damage is rounded up, so that every hit counts: of 1000
    // points, a hit of 1 takes (100 + 999) / 1000 = 1 per cent, one of 250 takes 25. The 64 bits
    // keep the product from overflowing, and the lower limit of 1 prevents a division by zero.
    const int64_t full = std::max(frontStage(boss).bossMaxHP, 1);
    const int percent = int(std::min((int64_t(damage) * 100 + full - 1) / full, int64_t(100)));
    int& health = guild.bosses[size_t(boss)];
    const bool stood = health > 0;
    health = std::max(health - percent, 0);
    // The ranking counts the whole damage, also what exceeds the boss's remaining health.
    guild.damage[size_t(boss)][friendCode] += damage;
    // Only the hit that fells the last boss of a path (2, 5 or 8) goes on. Later hits on it find
    // `stood` false, so the chests are sent once a round.
    if (!stood || health > 0 || boss % 3 < 2) return;
    constexpr const char* CHESTS[] = {"StageRewardEasy", "StageRewardNormal", "StageRewardHard"};
    for (const auto& [code, rank] : guild.members)
        sendPrize(realm, code, Letter::WRITTEN_OUT,
                  words("公会前线打通了一条路。", "Your guild has cleared a path of the Guild Front."),
                  giftsOf(rowsOf(realm.guildFront()[CHESTS[boss / 3]])));
}

// Has to run before `beginRounds` clears the damage. Neighbours take places in the ranking as
// well; a place that one of them wins is not passed on to the next player.
static void payFront(Realm& realm, const Guild& guild)
{
    std::map<int, int> sums;
    for (const auto& damage : guild.damage)
        for (const auto& [code, dealt] : damage) sums[code] += dealt;
    std::vector<std::pair<int, int>> best;
    // The negative damage makes the ascending sort put the highest first; of equals, the lower
    // friend code wins.
    for (const auto& [code, dealt] : sums) best.emplace_back(-dealt, code);
    std::ranges::sort(best);
    constexpr const char* PRIZES[] = {"DamageRankRewardOne", "DamageRankRewardTwo", "DamageRankRewardThree"};
    for (size_t place = 0; place < std::min(best.size(), std::size(PRIZES)); ++place)
        sendPrize(realm, best[place].second, Letter::GUILD_FRONT, std::to_string(place + 1),
                  giftsOf(rowsOf(realm.guildFront()[PRIZES[place]])));
}

// Must stay sorted by points. What a player has collected is kept as one number, the points of his
// last chest, and `payQuest` moves it up while it walks through this list; a smaller chest after a
// larger one would be taken for collected.
const std::vector<QuestChest> QUEST_CHESTS{
    {100, {{"CASH", 0, 5000}, {"ITEM", 3035, 20}}},
    {300, {{"ENERGY", 0, 30}, {"ITEM", 3035, 40}}},
    {600, {{"PIBOCOIN", 0, 50}, {"ITEM", 3035, 60}, {"CASH", 0, 10000}}},
    {1000, {{"ITEM", 3033, 1}, {"ITEM", 3035, 100}}},
    {1100, {{"ITEM", 3075, 2}, {"ITEM", 3035, 200}, {"PIBOCOIN", 0, 100}, {"ENERGY", 0, 60}, {"CASH", 0, 50000}}}};

int questPointsOf(const Guild& guild)
{
    int sum = 0;
    for (const auto& [code, points] : guild.questPoints) sum += points;
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(guild.level);
    // The level's bonus applies to the sum and is rounded down once: 205 points with a bonus of 5
    // per cent make 215.
    return sum * (100 + (rights ? rights->guildQuestPointBonus : 0)) / 100;
}

// The note counts only for the quest round that it names. A note from another round reads as 0, so
// nothing has to be reset when a new quest begins.
int lastQuestChestOf(const Guild& guild, const Account& account)
{
    const Row* taken = account.findNoted(Feature::GUILD_QUEST);
    return taken && taken->number("RecordFlag") == guild.questRound ? taken->number("RewardedFlag") : 0;
}

void noteQuestChest(const Guild& guild, Account& account, int points)
{
    Row& taken = account.noted(Feature::GUILD_QUEST);
    taken.set("RecordFlag", guild.questRound);
    taken.set("RewardedFlag", points);
}

// Sends the chests that were open and that he did not collect in time, the same things together.
static void payQuest(Realm& realm, const Guild& guild)
{
    // `guild.questRound` must still be that of the ended quest, as the notes of collected chests
    // are compared with it.
    const int points = questPointsOf(guild);
    for (const auto& [code, own] : guild.questPoints) {
        Account* account = realm.playerWith(code);
        // Only those who earned points in this quest and are still members are paid.
        if (!account || !guild.members.contains(code)) continue;
        // Adds up equal things over the chests. With 1000 points in all and the chest of 300
        // collected last, those of 600 and 1000 remain, and their 60 and 100 of item 3035 come as
        // one letter with 160.
        std::map<std::pair<std::string, int>, int> things;
        for (const QuestChest& chest : QUEST_CHESTS) {
            if (chest.points > points || chest.points <= lastQuestChestOf(guild, *account)) continue;
            for (const Gift& gift : chest.gifts) things[{gift.type, gift.id}] += gift.qty;
            noteQuestChest(guild, *account, chest.points); // the quest comes again if the clock is set back
        }
        for (const auto& [thing, qty] : things)
            sendPrize(realm, code, Letter::WRITTEN_OUT,
                      words("公会任务结束了，这是你没来得及领的奖励。",
                            "The guild quest is over. You had earned this, but not collected it."),
                      {{thing.first, thing.second, qty}});
    }
}

// Each payment comes before its round number and scores are replaced, since it reads both. Any
// other number starts a round, a lower one too, as after the clock is set back. A guild that has
// just been made has no points or damage, so its first call pays nothing.
static void beginRounds(Realm& realm, Guild& guild, double time)
{
    if (const Round quest = roundOf("GuildQuest", time); guild.questRound != quest.number) {
        payQuest(realm, guild);
        guild.questRound = quest.number;
        guild.questPoints.clear();
    }
    if (const Round front = roundOf("GuildFront", time); guild.frontRound != front.number) {
        payFront(realm, guild);
        guild.frontRound = front.number;
        guild.frontBonuses = 0;
        // A health of 0 means fallen, so the bosses must be filled up before anybody can fight
        // them.
        guild.bosses.fill(100);
        guild.damage = {};
    }
}

// ---- the war over moons

int serverOf(const Guild& guild) { return 1 + guild.id % 2; }

// Players choose their moon. Of the other guilds the two largest attack each moon that players have chosen; the rest
// spread over the easy moons.
int planetOf(const Realm& realm, const Guild& guild)
{
    constexpr int RIVALS = 2, EASY_MOONS = 6;
    // A moon once chosen stays. A guild led by players that has not chosen yet gets 0, which
    // stands for no moon.
    if (guild.warPlanet || isLedByPlayers(realm, guild)) return guild.warPlanet;
    std::set<int> chosen; // moons of players
    int larger = 0;
    for (const auto& [id, other] : realm.guilds) {
        // Counts the guilds ahead of this one in size. The ids are swapped in the pairs, so among
        // guilds of equal size the lower id is ahead; the guild compared with itself is equal and
        // does not count.
        if (other.warPlanet)
            chosen.insert(other.warPlanet);
        else if (!isLedByPlayers(realm, other))
            larger += std::pair(other.members.size(), guild.id) > std::pair(guild.members.size(), id);
    }
    if (chosen.empty()) chosen = {EASY_MOONS + 1};
    const int moons = int(chosen.size());
    // With the moons 3 and 8 chosen, the guilds with 0 to 3 larger ones before them go to 3, 8, 3
    // and 8. All others get a moon from 1 to 6: id 4 gives 1 + 20 % 6 = 3. As 5 and 6 share no
    // factor, six ids in a row cover all six moons.
    return larger < RIVALS * moons ? *std::next(chosen.begin(), larger % moons) : 1 + guild.id * 5 % EASY_MOONS;
}

static bool hasPlayers(const Realm& realm, const Guild& guild)
{
    return std::ranges::any_of(guild.members, [&](const auto& member) { return !realm.neighbour(member.first); });
}

// Guilds that neighbours lead sign up by themselves when they have players among them.
static void signUp(const Realm& realm, Guild& guild)
{
    const int phase = roundOf("GuildWar", realm.now()).phase;
    if (guild.warPlanet || !hasPlayers(realm, guild) || phase < SIGNING_UP || phase > WAR) return;
    // Stores the moon, so that it no longer shifts when guilds grow or others choose. For a guild
    // led by players `planetOf` gives 0 here, and it stays unsigned.
    guild.warPlanet = planetOf(realm, guild);
    guild.warApplies = guild.warPlanet > 0;
}

const Guild* holderOf(const Realm& realm, int planet)
{
    // While prizes are given out, the winner follows from the present scores, because `heldPlanet`
    // still tells of the war before. On a tie the first guild found wins, as in `beginWar`. Null
    // if nobody holds the moon.
    const bool isDecided = roundOf("GuildWar", realm.now()).phase == PRIZES;
    const Guild* holder = nullptr;
    for (const auto& [id, guild] : realm.guilds) {
        if (!isDecided && guild.heldPlanet == planet) return &guild;
        if (isDecided && planetOf(realm, guild) == planet && (!holder || guild.warScore > holder->warScore))
            holder = &guild;
    }
    return holder;
}

std::vector<Gift> moonPrize(const Realm& realm, int planet)
{
    const int group = rowOf(realm.guildWar()["XServerGuildWarPlanetList"], "Id", planet).number("RewardGroupId");
    return giftsOf(rowsOf(realm.guildWarRewards(group)["RewardList"]));
}

// Sends their share to members who did not collect it in time.
static void sendMoonPrize(Realm& realm, const Guild& winner, int round)
{
    for (const auto& [code, rank] : winner.members) {
        // `round` is the war that has ended, not `realm.warRound`, which has already moved on.
        // Whoever collected his share carries that number in his notes.
        const Account* account = std::as_const(realm).playerWith(code);
        if (account && account->notes.number("WarPaid") != round)
            sendPrize(realm, code, Letter::WRITTEN_OUT,
                      words("公会占下了月亮，这是你的那一份。", "Your guild won its moon. Here is your share."),
                      moonPrize(realm, winner.warPlanet));
    }
}

static void beginWar(Realm& realm)
{
    const int round = roundOf("GuildWar", realm.now()).number;
    if (realm.warRound == round) return;
    // Stores the new round at once, so that a war is settled only one time, and keeps the old
    // number for the payment.
    const int before = std::exchange(realm.warRound, round);
    std::map<int, Guild*> winners;
    // The best guild of each moon. This has to happen before the choices and scores are cleared
    // below, because `planetOf` depends on `warPlanet`.
    for (auto& [id, guild] : realm.guilds.all()) {
        Guild*& winner = winners[planetOf(realm, guild)];
        if (!winner || guild.warScore > winner->warScore) winner = &guild;
    }
    for (const auto& [planet, winner] : winners)
        if (winner->warPlanet) sendMoonPrize(realm, *winner, before);
    for (auto& [id, guild] : realm.guilds.all()) guild.heldPlanet = 0;
    for (const auto& [planet, winner] : winners) winner->heldPlanet = planet;
    // Comes last: the prizes above are those of the winner's `warPlanet`.
    for (auto& [id, guild] : realm.guilds.all()) guild.warPlanet = guild.warApplies = guild.warScore = 0;
    realm.warLog.clear();
}

void fightForMoon(Realm& realm, Guild& attack, int attacker, const Guild& defend, int defender, bool isWon)
{
    // Only the attacker scores, and a lost fight still brings 10, so attacking always pays.
    attack.warScore += isWon ? 30 : 10;
    const auto nameOf = [&](int code) { return realm.person(code).value_or(Person()).name; };
    addLine(realm.warLog, {std::to_string(planetOf(realm, attack)), attack.name, nameOf(attacker), defend.name,
                           nameOf(defender), isWon ? "1" : "0"});
}

// ---- what neighbours do

// A pseudo-random number that is always the same for the same arguments.
static uint32_t drawn(int64_t step, int guild, int what)
{
    // `what` numbers the separate draws of one step, so that the choice of the neighbour does not
    // settle his deed too. The factor 97 keeps guilds apart as long as `what` stays below it:
    // guild 1 with 5 gives 102, guild 2 with 5 gives 199. Overflow is harmless here, as unsigned
    // numbers wrap around.
    uint32_t number = uint32_t(step) * 2654435761u ^ uint32_t(guild * 97 + what) * 2246822519u;
    number ^= number >> 15;
    number *= 2246822519u;
    return number ^ number >> 13;
}

static constexpr const char* TALK[] = {"补给到家了，谁有空一起卸货？",
                                       "Tea is on. The last one in washes up.",
                                       "前线又亮了一扇窗。",
                                       "Who comes to the front? I hold, you hit.",
                                       "谁捡到我的扳手了？",
                                       "灯塔今晚照常点亮。",
                                       "My Slow Anvil needs a rest. Who takes the next run?",
                                       "新来的，别怕，先喝口茶。",
                                       "Mind the Hush near the wrecks.",
                                       "刚才那个首领欠我一面盾。",
                                       "Good wind for sailing.",
                                       "下一次争霸，选哪颗月亮？"};
static constexpr const char* TALK_IN_ENGLISH[] = {"Supplies are home. Who helps with the crates?",
                                                  "Tea is on. The last one in washes up.",
                                                  "One more window of the front is lit.",
                                                  "Who comes to the front? I hold, you hit.",
                                                  "My Slow Anvil needs a rest. Who takes the next run?",
                                                  "New here? Sit down and have some tea first.",
                                                  "Mind the Hush near the wrecks.",
                                                  "That last boss owes me a shield.",
                                                  "Good wind for sailing.",
                                                  "Which moon do we take next?"};
static constexpr const char* ANSWERS[] = {"来了来了！",      "On my way!",   "听你的。",
                                          "Save me a seat.", "等我五分钟。", "Good idea, and I bring the tea."};
static constexpr const char* ANSWERS_IN_ENGLISH[] = {"On my way!", "Save me a seat.", "Give me five minutes.",
                                                     "Good idea, and I bring the tea."};
// To a call to co-op. Whoever comes into the room may be somebody else, so nobody promises to.
static constexpr const char* EXCUSES[] = {"前线走不开，祝你们好运！", "我还在修炮台，下回叫我。",
                                          "你们先去，茶我给你们温着。"};
static constexpr const char* EXCUSES_IN_ENGLISH[] = {"I can't leave the front. Good luck!",
                                                     "Still mending a turret. Next time!",
                                                     "You go ahead. I'll keep the tea warm."};

static std::string oneOf(std::span<const char* const> lines, std::span<const char* const> inEnglish, uint32_t dice)
{
    // The two lists may differ in length, so each takes its own remainder: a dice of 11 picks the
    // last of the 12 lines in `TALK` and the second of the 10 English ones. Neither list may be
    // empty.
    return words(lines[dice % lines.size()], inEnglish[dice % inEnglish.size()]);
}

static std::vector<int> neighboursIn(const Realm& realm, const Guild& guild)
{
    // The codes come in ascending order, as the map has them, so a drawn index means the same
    // person while the members stay the same.
    std::vector<int> codes;
    for (const auto& [code, rank] : guild.members)
        if (realm.neighbour(code)) codes.push_back(code);
    return codes;
}

static void fight(Realm& realm, Guild& guild, int who, int64_t step)
{
    const int planet = planetOf(realm, guild);
    std::vector<std::pair<const Guild*, int>> others;
    // Opponents are neighbours from other guilds on the same moon. Without a moon there are none,
    // and no fight takes place.
    for (const auto& [id, other] : realm.guilds)
        if (id != guild.id && planet && planetOf(realm, other) == planet)
            for (int code : neighboursIn(realm, other)) others.emplace_back(&other, code);
    if (others.empty()) return;
    const auto& [other, code] = others[drawn(step, guild.id, 4) % others.size()];
    fightForMoon(realm, guild, who, *other, code, drawn(step, guild.id, 5) % 2);
}

// The next boss on the hardest path for which he is strong enough; on the easy path any strength will do.
static std::optional<int> frontBossFor(const Realm& realm, const Guild& guild, int who)
{
    const int strength = realm.strengthOf(who);
    // From the hardest path down. Fallen bosses are passed over, and the result is empty if none
    // is left that he may fight.
    for (int path = 2; path >= 0; --path)
        for (int boss = path * 3; boss < path * 3 + 3; ++boss)
            if (guild.bosses[size_t(boss)] > 0 && (path == 0 || frontStage(boss).recommandBattlePoint <= strength))
                return boss;
    return {};
}

static void act(Realm& realm, Guild& guild, int64_t step, double time)
{
    const std::vector<int> codes = neighboursIn(realm, guild);
    if (codes.empty()) return;
    const int who = codes[drawn(step, guild.id, 0) % codes.size()];
    guild.seen[who] = time;
    // Of eight equal chances two bring supplies, three go to the front, one is chat and two are
    // small deeds for the quest.
    switch (drawn(step, guild.id, 1) % 8) {
    case 0:
    case 1: {
        constexpr int CARGO[] = {40, 40, 120};
        const int brought = CARGO[drawn(step, guild.id, 2) % std::size(CARGO)];
        guild.merit[who] += brought;
        guild.resource += brought;
        earnQuest(guild, who, 12, time);
        break;
    }
    case 2:
    case 3:
    case 4: {
        earnQuest(guild, who, 8, time);
        const std::optional<int> boss = frontBossFor(realm, guild, who);
        // The quest points above are earned even when the front is closed or has no boss for him.
        if (roundOf("GuildFront", time).phase != GUILD_EVENT_ON || !boss) break;
        // On the harder paths this is so much that a player needs more than one fight to lead the damage ranking.
        const int percent = (*boss < 3 ? 3 : 9) + int(drawn(step, guild.id, 3) % 5);
        const int times = guild.frontBonusEnd > time ? 2 : 1;
        // With 5000 health, 9 per cent and the bonus this is 450 * 2 = 900, which `hitBoss` turns
        // into 18 per cent.
        hitBoss(realm, guild, *boss, who, frontStage(*boss).bossMaxHP * percent / 100 * times);
        break;
    }
    case 5:
        addLine(guild.chat, chatLine(realm, &guild, who, oneOf(TALK, TALK_IN_ENGLISH, drawn(step, guild.id, 2)), time));
        break;
    default: earnQuest(guild, who, 6, time); break;
    }
    const Round war = roundOf("GuildWar", time);
    // The scores belong to `realm.warRound` alone. A step that already lies in the next war must
    // not add to them before `beginWar` has settled the old one.
    if (war.phase == WAR && war.number == realm.warRound) fight(realm, guild, who, step);
}

// A neighbour answers a player who had the last word.
static void answerPlayer(Realm& realm, Guild& guild)
{
    constexpr double THINKS = 4;
    const std::vector<int> codes = neighboursIn(realm, guild);
    if (guild.chat.empty() || codes.empty()) return;
    const std::vector<std::string>& last = guild.chat.back();
    // The date in the chat is eight hours ahead of UTC, so these are taken off before it is
    // compared with the clock.
    const double said = Date::parse(last[5], Date()).toUnix() - 8 * 3600;
    // After a neighbour's own line nothing happens, so the neighbours do not go on answering each
    // other.
    if (realm.neighbour(readNumber<int>(last[0]).value_or(0)) || realm.now() - said < THINKS) return;
    // Drawn from the moment of the message. `last` points into the chat, so everything needed from
    // it is read before `addLine` changes the list.
    const int64_t moment = int64_t(said);
    const int who = codes[drawn(moment, guild.id, 6) % codes.size()];
    const uint32_t dice = drawn(moment, guild.id, 7);
    const bool isCall = readNumber<int>(last[7]).value_or(0) > 0;
    guild.seen[who] = realm.now();
    addLine(guild.chat,
            chatLine(realm, &guild, who,
                     isCall ? oneOf(EXCUSES, EXCUSES_IN_ENGLISH, dice) : oneOf(ANSWERS, ANSWERS_IN_ENGLISH, dice),
                     realm.now()));
}

// The clock was ahead and has been set right; see the same for players in realm.cpp.
static void setBack(Guild& guild, double now)
{
    if (guild.lived <= now) return;
    const auto correct = [&](double& time) {
        // Keeps the distance to the old clock: if the guild had lived until 1000 and it is now
        // 400, a bonus that would end at 1300 ends at 700 and still has 300 seconds. Times that
        // are not in the future stay as they are.
        if (time > now) time -= guild.lived - now;
    };
    correct(guild.questBonusEnd), correct(guild.frontBonusEnd);
    for (auto* times : {&guild.seen, &guild.requests})
        for (auto& [code, time] : *times) correct(time);
}

static constexpr double STEP = 30; // seconds between two deeds of a guild's neighbours

// Finds out, without changing anything, whether `liveOn` may have letters to send: for a round
// that is over, for somebody who can be let in, or for a path of the front. Its conditions have to
// follow those of `liveOn`.
bool owesLetters(const Realm& realm)
{
    const auto current = [&](const char* event) { return roundOf(event, realm.now()).number; };
    const int war = current("GuildWar"), front = current("GuildFront"), quest = current("GuildQuest");
    const auto isOver = [](int round, int now) { return round && round != now; };
    const auto acceptsSomebody = [&](const Guild& guild) {
        return std::ranges::any_of(guild.requests,
                                   [&](const auto& asked) { return accepts(realm, guild, asked.first, asked.second); });
    };
    // They may have cleared a path of the front, and each member gets its chest.
    const bool haveFought =
        roundOf("GuildFront", realm.now()).phase == GUILD_EVENT_ON && std::abs(realm.now() - realm.livedOnAt) >= STEP;
    return isOver(realm.warRound, war) || std::ranges::any_of(realm.guilds, [&](const auto& one) {
               const Guild& guild = one.second;
               return isOver(guild.frontRound, front) || guild.questRound != quest || acceptsSomebody(guild) ||
                      (haveFought && hasPlayers(realm, guild));
           });
}

// After a long pause the neighbours play the first hour, in which the rounds end that players have fought in, and the
// last half hour.
static void play(Realm& realm, Guild& guild, double until)
{
    constexpr double LONGEST_ROUND = 3600, MEMORY = 1800; // seconds
    // Half an hour, which makes 60 steps of talk and deeds.
    if (!guild.lived) guild.lived = until - MEMORY;       // a new world looks lived in
    const double pause = guild.lived + LONGEST_ROUND;
    // Steps lie on whole multiples of 30 seconds since 1970, starting with the first after
    // `lived`: from 95 it is step 4, at 120. So no step is played twice, however often the guild
    // is brought up to date.
    for (int64_t step = int64_t(std::floor(guild.lived / STEP)) + 1; double(step) * STEP <= until; ++step) {
        // After 36000 with `until` at 72000, the steps up to 1320 are played, then step 1321 jumps
        // to 2340, half an hour before the end. `max` keeps a pause only slightly over an hour
        // from leading back to steps already played.
        if (double(step) * STEP > pause) step = std::max(step, int64_t((until - MEMORY) / STEP));
        // Before the deed, so that its points and damage count for the round in which it happens.
        beginRounds(realm, guild, double(step) * STEP);
        act(realm, guild, step, double(step) * STEP);
    }
    guild.lived = until;
}

void liveOn(Realm& realm)
{
    const double now = realm.now();
    // Calls within the same second do nothing. The absolute value lets a clock that was set back
    // through.
    if (std::abs(now - realm.livedOnAt) < 1) return;
    realm.livedOnAt = now;
    for (auto& [id, guild] : realm.guilds.all()) {
        setBack(guild, now);
        const Round war = roundOf("GuildWar", guild.lived); // is fought to its end before anybody has won it
        if (war.number == realm.warRound && war.next() < now) play(realm, guild, war.next());
    }
    // Stands between the loops: all guilds have now finished the old war, and none has signed up
    // for the new one, which would be wiped out here.
    beginWar(realm);
    for (auto& [id, guild] : realm.guilds.all()) {
        play(realm, guild, now);
        // A round may have changed between the last whole step and now.
        beginRounds(realm, guild, now);
        signUp(realm, guild);
        answerAskers(realm, guild);
        answerPlayer(realm, guild);
    }
}
