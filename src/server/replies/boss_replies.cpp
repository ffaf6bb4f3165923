/*
 * Answers the requests of three contests: the world boss, the boss shared by several servers and
 * the war of two factions. A fight goes from a start, which checks the round and takes a try, to a
 * finish, which turns the damage into a score; a paid attack skips the battle. Both ways end in
 * brought(), which adds to the player's notes and hands out the drops. The notes, the line-ups and
 * the Contest are found by the contest's name, so the names in the table at the end have to match.
 * The blows against the world boss are kept in the realm, and his health is worked out from them
 * when it is asked for.
 */
#include "game/core/config/game_config.h"
#include "game/net/commands/boss_commands.h"
#include "server/replies/replies.h"
#include "server/world/contests.h"
#include "texts/PopupText.h"

// ---- what all of them share

static void joinRound(Turn& turn, const Contest& contest)
{
    // The phase is compared twice so that a player who comes too early gets another answer than
    // one who comes too late.
    const int phase = contest.round(turn.realm).phase;
    refuseUnless(phase >= contest.fights, Refusal::NOT_OUT_YET);
    refuseUnless(phase == contest.fights, Refusal::ROUND_OVER);
    giveUpFight(turn.realm, turn.me);
    turn.me.notes.set("FightMinute", int(turn.realm.contestTime() / 60));
}

// The boss loses health with time, as if the neighbours were fighting it, and a little more with each player's fight.
static int worldBossHealth(const Realm& realm)
{
    // Health is in per cent and is not stored anywhere. With half of the time gone and 3 blows
    // struck it is 100 - 30 - 12 = 58.
    const Contest& boss = contestOf("WorldBoss");
    // Blows noted for another round count as none, so a new boss begins with full health though
    // nothing has reset the number yet.
    const int blows = realm.contests.number("WorldBossRound") == boss.round(realm).number
                          ? realm.contests.number("WorldBossBlows")
                          : 0;
    // Time and blows together may take more than 100, so the result stops at 0.
    return std::max(100 - int(60 * boss.progress(realm)) - 4 * blows, 0);
}

// True when this blow beat the boss. A fight may end after the boss's hours; then it does no damage, so that the next
// boss is only hurt by those who have met him.
static bool strikeWorldBoss(Realm& realm, int fought)
{
    // The round in which the player met the boss has to be the one that runs now, and the boss has
    // to be on; otherwise the blow is not counted.
    const int round = contestOf("WorldBoss").round(realm).number;
    if (fought != round || !contestOf("WorldBoss").isOn(realm)) return false;
    // Old blows are cleared before the new round is noted. The other way round, the two numbers
    // would already be equal and the last boss's blows would count against this one.
    if (realm.contests.number("WorldBossRound") != round) realm.contests.set("WorldBossBlows", 0);
    realm.contests.set("WorldBossRound", round);
    // Only the blow that takes the health from above 0 to 0 returns true. With 30 lost to time and
    // 17 blows 2 is left, and the 18th blow brings it to 0. If time alone has brought it to 0
    // before, stood is false and nobody gets the prize.
    const bool stood = worldBossHealth(realm) > 0;
    realm.contests.add("WorldBossBlows", 1);
    return stood && worldBossHealth(realm) == 0;
}

// brought() posts this list and worldBoss() shows it, so a change here changes the prize and its
// announcement together.
static const std::vector<Gift> LAST_BLOW{{"ITEM", 3033, 1}};
// Also used twice: brought() adds it to the drops by chance, and worldBoss() announces it.
static const Gift LUCKY_DROP{"CHAR_SHARD", 1064, 5};

// Books the result of a fight for finishBoss() and payBoss(): adds the gain to the round's score,
// raises the best score if it was beaten, and gives the drops.
static Json brought(Turn& turn, const Contest& contest, int gain)
{
    Row& notes = turn.me.notes;
    const std::string score = contest.note("Score"), best = contest.note("MaxScore");
    notes.add(score, gain);
    // A paid attack gains exactly the best score, so it leaves this number as it is.
    notes.set(best, std::max(notes.number(best), gain));
    std::vector<Gift> found = contest.drops();
    // Compares addresses and not contents, which works as long as contestOf() returns a reference
    // to the same object for the same name.
    if (&contest == &contestOf("WorldBoss")) {
        // The season's score grows by the same gain, but has a note of its own, and only the world
        // boss has one.
        notes.add("WorldBossSeasonScore", gain);
        // That prize comes by mail, since the end of the fight has no place for it.
        if (strikeWorldBoss(turn.realm, notes.number(contest.note("Round"))))
            for (const Gift& gift : LAST_BLOW) turn.me.post(Letter::LAST_HIT, "", gift, turn.realm.date());
        constexpr int LUCKY = 15; // per cent
        // The dice leave out the upper bound, so this draws from 0 to 99 and 15 of the 100 numbers
        // win.
        if (turn.realm.dice.whole(0, 100) < LUCKY) found.push_back(LUCKY_DROP);
    }
    // PlayerScore is read from the notes after the gain was added, so it is the new total.
    return object({{"ScoreGain", gain},
                   {"PlayerScore", notes.number(score)},
                   {"RewardItemArray", turn.me.give(found)},
                   {"LastHitRewardItemArray", resources({})}});
}

// Counts for the round in which the fight began, even if that has ended meanwhile.
static Reply finishBoss(const char* name)
{
    // The name is captured as a bare pointer. It has to outlive the reply, as the string literals
    // in BOSS_REPLIES do.
    return [name](Turn& turn) {
        closeBattle(turn, {contestOf(name).stages});
        turn.me.did(name);
        // The string_view makes this a comparison of the text; two plain char pointers would be
        // compared by address.
        if (name == std::string_view("FactionWar") && turn.number("BossKilled") > 0) turn.me.did("FACTION_WAR_WIN");
        // Damage below 0 counts as 0 and damage above ten million as ten million, so the score
        // lies between 100 and 1,000,100. Damage of 25,000 gives 2,600.
        const int score = 100 + std::clamp(turn.number("DamageDeal"), 0, 10'000'000) / 10;
        // In XServerBoss bonus machines deal more damage, so the score contains the bonus already.
        const int bonus = name == std::string_view("XServerBoss") ? 0 : bonusOf(turn.me.lineUps[name].units);
        // The bonus is in per cent and rounded down: 2,600 with a bonus of 15 becomes 2,990. At
        // the highest score the product fits an int up to a bonus of 2147.
        return brought(turn, contestOf(name), score + score * bonus / 100);
    };
}

// Takes one fight of this round or, for the world boss, its energy.
static void useBossTry(Turn& turn, const Contest& contest)
{
    // A contest without tries of its own is paid for with energy from the player's resources; the
    // others count their tries in the notes.
    if (!contest.tries) return turn.me.pay({"WORLDBOSS_ENERGY", 0, 1});
    // Checked before the subtraction, so the number in the notes does not fall below 0 here.
    refuseUnless(turn.me.notes.number(contest.note("Energy")) > 0, Refusal::NOT_ENOUGH);
    turn.me.notes.add(contest.note("Energy"), -1);
}

// What startBoss() and payBoss() ask before anything is spent. The round is checked first, so a
// player who comes after its end hears that it is over and not that the boss is down. A contest
// with tries has no common health to check.
static void refuseUnlessStands(Turn& turn, const Contest& contest)
{
    joinRound(turn, contest);
    if (!contest.tries) refuseUnless(worldBossHealth(turn.realm) > 0, Refusal::BOSS_DOWN);
}

// The paid attack: scores as much as the player's best fight and takes no energy.
static Reply payBoss(const char* name, int price)
{
    return [=](Turn& turn) {
        const Contest& contest = contestOf(name);
        refuseUnlessStands(turn, contest);
        // The best score is both the condition and the gain. Somebody with a best of 2,600 and a
        // total of 7,000 has 9,600 afterwards.
        const int best = turn.me.notes.number(contest.note("MaxScore"));
        // Without a scored fight there is nothing to repeat, and this is refused before the price
        // is taken.
        refuseUnless(best > 0, Refusal::NO_SCORE);
        turn.me.pay({"PIBOCOIN", 0, price});
        return brought(turn, contest, best);
    };
}

// Starts a fight with the line-up sent in the request. The faction war has startWar() instead,
// because its line-up was handed in earlier.
static Reply startBoss(const char* name, StageType type)
{
    return [=](Turn& turn) {
        refuseUnlessStands(turn, contestOf(name));
        useBossTry(turn, contestOf(name));
        refuseUnlessOwn(turn, turn.numbers("CharInfoIds"));
        // Kept under the contest's name, since finishBoss() reads the units from there to work out
        // the bonus.
        turn.me.lineUps[name] = lineUpOf(turn);
        Json started = openBattle(turn, Realm::stageOf(type));
        addAll(started, object({{"Id", 1},
                                {"Level", 4},
                                {"StageId", turn.me.stage},
                                {"BossHP", 80000},
                                {"BossAtk", 300},
                                {"MobHP", 2000},
                                {"MobAtk", 80}}));
        return started;
    };
}

// ---- the boss of this server

static Json worldBoss(Turn& turn)
{
    giveUpFight(turn.realm, turn.me); // whoever looks at this screen is not fighting
    const Contest& boss = contestOf("WorldBoss");
    // Taken once, so that both times of the slot belong to the same round.
    const Round round = boss.round(turn.realm);
    const Standings today = standings(turn.realm, boss), season = seasonStandings(turn.realm);
    const int code = turn.me.own("FriendCode");
    // The slot runs from the beginning of the fighting phase to the beginning of the phase after
    // it. placeIn() is negative for a player who is not listed, and his rank then goes out as 0.
    return object({{"SeasonId", turn.me.own("WorldBossSeasonId")},
                   {"WorldBossDetail", worldBossOffer(turn.realm)},
                   {"TimeSlotDetail", object({{"StatTime", turn.realm.dateAt(round.begin(boss.fights))},
                                              {"EndTime", turn.realm.dateAt(round.begin(boss.fights + 1))},
                                              {"StageId", Realm::stageOf(StageType::WorldBossStage)},
                                              {"Level", 4},
                                              {"CurHP", worldBossHealth(turn.realm)}})},
                   {"DropRewardDetail", resources(boss.drops())},
                   {"RankRewardDetail", turn.realm.prizes(boss.prize)},
                   {"LuckDropRewardDetail", resources({LUCKY_DROP})},
                   {"LastHitRewardDetail", resources(LAST_BLOW)},
                   {"SeasonRewardDetail", resources(SEASON_PRIZE)},
                   {"TopRank", boardOf(turn.realm, today)},
                   {"TopSeasonRank", boardOf(turn.realm, season)},
                   {"MaxScore", turn.me.notes.number("WorldBossMaxScore")},
                   {"MyRank", std::max(placeIn(today, code), 0)},
                   {"MyScore", turn.me.notes.number("WorldBossScore")},
                   {"MySeasonRank", std::max(placeIn(season, code), 0)},
                   {"MySeasonScore", turn.me.notes.number("WorldBossSeasonScore")}});
}

// ---- the boss of several servers

namespace {
// One line of the ranking, for a real player or a made-up one. rivals() fills it by position in
// braces, so the order of the fields matters. A guild of 0 means that he has none.
struct Rival {
    int server, id, vip, level, face, guild;
    std::string name, guildName;
    int score;
};
// A guild's line, whose score is the sum of its members' scores. An id of 0 marks an entry that
// rivalGuilds() has not filled yet.
struct RivalGuild {
    int server, id;
    std::string name;
    int level, icon, score;
};
}

// All players in this round, from this server and the made-up others.
static std::vector<Rival> rivals(Turn& turn)
{
    // Real players go in first and strangers after them; the stable sort at the end then puts a
    // real player ahead of a stranger with the same score.
    const Contest& boss = contestOf("XServerBoss");
    std::vector<Rival> all;
    for (const Standing& one : standings(turn.realm, boss)) {
        // Dereferenced without a check, so whoever appears in the standings must also be known to
        // the realm as a person.
        const Person person = *turn.realm.person(one.friendCode);
        const Account* player = std::as_const(turn.realm).playerWith(one.friendCode);
        // A player goes by his account's id and a neighbour, who has no account, by his friend
        // code. xServerPlayers() relies on this when it looks for turn.me.id.
        all.push_back({serverOf(turn.me), player ? player->id : one.friendCode, person.vip, person.level, person.face,
                       person.guild, person.name, turn.realm.guildName(person.guild), one.score});
    }
    for (const Stranger& one : strangersAt(turn.me, boss.round(turn.realm).number, boss.progress(turn.realm)))
        all.push_back({one.server, one.id, luckOf(one.id, 2) / 12, one.level, Realm::faceOf(one.id * 7), one.guild,
                       nameOfStranger(one.id), guildOfStrangers(one.guild), one.score});
    std::ranges::stable_sort(all, std::greater(), &Rival::score);
    return all;
}

// Adds up the rivals by guild and sorts the guilds by score, highest first. The map is ordered by
// id, so with equal scores the guild with the lower id comes first.
static std::vector<RivalGuild> rivalGuilds(Turn& turn)
{
    std::map<int, RivalGuild> all;
    for (const Rival& one : rivals(turn)) {
        if (!one.guild) continue;
        // The first rival of a guild creates an entry with all numbers 0. As guild 0 was skipped
        // above, an id of 0 can only mean a new entry.
        RivalGuild& guild = all[one.guild];
        if (guild.id == 0) {
            // A guild found in the realm shows its real level and icon. For the others both are
            // derived from the id, so they stay the same from one request to the next: guild 12
            // has level 1 + 12 % 5 = 3.
            const auto ours = turn.realm.guilds.find(one.guild);
            const bool isOurs = ours != turn.realm.guilds.end();
            guild = {one.server,
                     one.guild,
                     one.guildName,
                     isOurs ? ours->second.level : 1 + one.guild % 5,
                     isOurs ? ours->second.icon : Realm::faceOf(one.guild),
                     0};
        }
        // Added after the entry was filled, because filling sets the score to 0.
        guild.score += one.score;
    }
    std::vector<RivalGuild> sorted;
    for (const auto& [id, guild] : all) sorted.push_back(guild);
    std::ranges::stable_sort(sorted, std::greater(), &RivalGuild::score);
    return sorted;
}

// Makes one row of a table. The cells must stand in the order of the column names that are passed
// to table(), since nothing else ties them together.
static std::vector<std::string> cells(std::initializer_list<std::string> texts) { return texts; }

static Json xServerPlayers(Turn& turn)
{
    const std::vector<Rival> all = rivals(turn);
    // Searched in the whole list and not in the rows sent, so a player far down still learns his
    // rank.
    const auto mine = std::ranges::find(all, turn.me.id, &Rival::id);
    std::vector<std::vector<std::string>> rows;
    for (const Rival& one : all) {
        // A request for 0 or fewer rows gets one, and a request for more than 200 gets 200.
        if (int(rows.size()) >= std::clamp(turn.number("ReqRecord"), 1, 200)) break;
        // The rank is the number of rows before this one, so the first has rank 0.
        rows.push_back(cells({std::to_string(one.server), std::to_string(one.id), one.name, std::to_string(one.vip),
                              std::to_string(one.level), std::to_string(one.face), std::to_string(one.guild),
                              one.guildName, std::to_string(rows.size()), std::to_string(one.score)}));
    }
    return object({{"PlayerRank", mine == all.end() ? 0 : int(mine - all.begin())},
                   {"PlayerScore", turn.me.notes.number("XServerBossScore")},
                   {"PlayerRankDetail",
                    table("ServerId PlayerId Nickname VipLevel Level FaceIconId GuildId GuildName Rank Score", rows)}});
}

static Json xServerGuilds(Turn& turn)
{
    // Null for a player without a guild. His guild score then stays 0, as it does when nobody of
    // his guild is in the ranking.
    const Guild* own = turn.realm.guildOf(turn.me);
    int score = 0;
    std::vector<std::vector<std::string>> rows;
    for (const RivalGuild& one : rivalGuilds(turn)) {
        if (own && one.id == own->id) score = one.score;
        rows.push_back(cells({std::to_string(one.server), std::to_string(one.id), one.name, std::to_string(one.level),
                              std::to_string(one.icon), std::to_string(rows.size()), std::to_string(one.score)}));
    }
    return object(
        {{"GuildScore", score}, {"GuildRankDetail", table("ServerId GuildId Name Level IconId Rank Score", rows)}});
}

static Json xServerMembers(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    // Without a guild the table goes out with its columns and no rows.
    if (const Guild* guild = turn.realm.guildOf(turn.me))
        for (const Standing& one : standings(turn.realm, contestOf("XServerBoss"))) {
            if (!guild->members.contains(one.friendCode)) continue;
            const Person person = *turn.realm.person(one.friendCode);
            // The rank counts only members, in the order of the standings: members at places 2 and
            // 7 get ranks 0 and 1. Here the score stands before the rank, unlike in the other two
            // tables.
            rows.push_back(cells({person.name, std::to_string(person.vip), std::to_string(person.level),
                                  std::to_string(person.face), std::to_string(one.score), std::to_string(rows.size()),
                                  std::to_string(one.friendCode)}));
        }
    return object(
        {{"GuildInternalRankDetail", table("Nickname VipLevel Level FaceIconId Score Rank FriendCode", rows)}});
}

static Json xServerDetail(Turn& turn)
{
    giveUpFight(turn.realm, turn.me); // whoever looks at this screen is not fighting
    return object({{"CurEnergy", turn.me.notes.number("XServerBossEnergy")},
                   {"CurMaxScore", turn.me.notes.number("XServerBossMaxScore")},
                   {"GuildSupplyCost", GUILD_BOSS_SUPPLY},
                   {"XServerBossEvent", crossBossOffer(turn.realm)},
                   // Games that are open ask for this each half an hour, and know the other boss's hours for one hour.
                   {"WorldBossDetail", worldBossOffer(turn.realm)}});
}

// ---- the war of two factions. The line-up stays with the server until the fight.

static Json lineUpJson(const LineUp& lineUp)
{
    const auto numbers = [](const std::vector<int>& ids) {
        Json made = Json::array();
        for (int id : ids) made.append(id);
        return made;
    };
    // Both prepareWar() and startWar() answer with these fields.
    return object(
        {{"CharInfoIds", numbers(lineUp.units)}, {"PilotInfoIds", numbers(lineUp.pilots)}, {"ShipId", lineUp.ship}});
}

static bool isInWar(Turn& turn)
{
    // The round's number is noted on joining, so membership lapses by itself as soon as another
    // round begins.
    return turn.me.notes.number("FactionWarJoined") == contestOf("FactionWar").round(turn.realm).number;
}

// The level of the boss that this side fights now, and the damage done to it. Each boss has more health than the last.
static std::pair<int, int> bossOf(const Standings& side)
{
    // The side's whole score is spent on one boss after another. If the first two had 100 and 200
    // health, a score of 250 would give level 1 with 150 done.
    int level = 0, score = 0;
    for (const Standing& one : side) score += one.score;
    // A boss whose health is reached exactly counts as beaten. The loop relies on GetMaxHp() being
    // above 0.
    for (; score >= GetFactionWarDetailResult::GetMaxHp(level); ++level)
        score -= GetFactionWarDetailResult::GetMaxHp(level);
    return {level, score};
}

static Json factionWar(Turn& turn)
{
    giveUpFight(turn.realm, turn.me); // whoever looks at this screen is not fighting
    const Contest& war = contestOf("FactionWar");
    const Row& notes = turn.me.notes;
    const int code = turn.me.own("FriendCode"), mySide = sideOf(code, war.round(turn.realm).number);
    const bool isToCome = war.round(turn.realm).phase < war.fights; // shows the last war's result until this one begins
    // Both functions take the same arguments, so one pointer chooses which war the rest of this
    // method is about.
    const auto standingsOf = isToCome ? lastStandings : standings;
    const Standings blue = standingsOf(turn.realm, war, 1), red = standingsOf(turn.realm, war, 2);
    // Somebody in neither list gets red here, but his place is then negative, which makes his
    // score and his last side 0.
    const Standings& mine = placeIn(blue, code) < 0 ? red : blue;
    const int place = placeIn(mine, code), score = place < 0 ? 0 : mine[size_t(place)].score;
    // Sides are 1 for blue, 2 for red and 0 for none. Comparing addresses tells which list mine
    // refers to. Before the war the team is the one of the last war; once it has begun, it is the
    // new side, for those who joined.
    const int lastSide = place < 0        ? 0
                         : &mine == &blue ? 1
                                          : 2,
              team = isToCome        ? lastSide
                     : isInWar(turn) ? mySide
                                     : 0;
    const auto [blueLevel, blueScore] = bossOf(blue);
    const auto [redLevel, redScore] = bossOf(red);
    Json detail = factionWarOffer(turn.realm, &turn.me);
    // Blue is team A and red is team B. Before the war MaxScore repeats the score of the last war,
    // as the rest of the screen also shows that one.
    addAll(detail, object({{"TeamALevel", blueLevel},
                           {"TeamAScore", blueScore},
                           {"TeamBLevel", redLevel},
                           {"TeamBScore", redScore},
                           {"MyTeam", team},
                           {"MyRank", std::max(place, 0)},
                           {"MyScore", score},
                           {"MaxScore", isToCome ? score : notes.number("FactionWarMaxScore")},
                           {"Energy", notes.number("FactionWarEnergy")}}));
    detail.add("TeamATopRank", boardOf(turn.realm, blue));
    detail.add("TeamBTopRank", boardOf(turn.realm, red));
    detail.add("RankRewardDetail", turn.realm.prizes(war.prize));
    detail.add("LastHitRewardDetail", resources(war.drops()));
    return detail;
}

// Joining is possible before the war; those who have joined may change their team until it ends.
static Json prepareWar(Turn& turn)
{
    const LineUp lineUp = lineUpOf(turn);
    // The first place has to hold a unit; a 0 there is refused like an empty list.
    refuseUnless(!lineUp.units.empty() && lineUp.units[0]);
    refuseUnlessOwn(turn, lineUp.units);
    const Round round = contestOf("FactionWar").round(turn.realm);
    constexpr int WAR = 1;
    // In phase 0 anybody may join. Later only those who joined this round get through, and the
    // text of the refusal depends on whether the war is on or over.
    refuseUnless(round.phase == 0 || isInWar(turn),
                 round.phase == WAR ? PopupText::CLOSED_NOW : PopupText::EVENT_NOT_STARTED);
    turn.me.notes.set("FactionWarJoined", round.number);
    // Stores the line-up and answers with the stored one, which startWar() will use.
    return lineUpJson(turn.me.lineUps["FactionWar"] = lineUp);
}

static Json startWar(Turn& turn)
{
    const Contest& war = contestOf("FactionWar");
    // For a player who has prepared nothing this creates an empty line-up, which the next check
    // refuses.
    const LineUp& lineUp = turn.me.lineUps["FactionWar"];
    refuseUnless(!lineUp.units.empty() && isInWar(turn));
    joinRound(turn, war);
    useBossTry(turn, war);
    turn.me.did("FACTION_WAR_COUNT");
    const int side = sideOf(turn.me.own("FriendCode"), war.round(turn.realm).number);
    // Sides count from 1 and the stages from 0, so side 2 gets stage 1. A side of 0 would wrap
    // round to a huge index.
    Json started = openBattle(turn, Realm::stageOf(StageType::FactionWarStage, size_t(side) - 1));
    addAll(started, lineUpJson(lineUp));
    started.add("StageId", turn.me.stage);
    return started;
}

const Replies BOSS_REPLIES{
    {"WorldBoss GetWorldBossDetail", worldBoss},
    {"WorldBoss GetWorldBossSeasonHeroList",
     [](Turn& turn) {
         return object(
             {{"TopRank", boardOf(turn.realm, seasonStandings(turn.realm), 1)}}); // this list counts places from 1
     }},
    {"WorldBoss StartWorldBossFight", startBoss("WorldBoss", StageType::WorldBossStage)},
    {"WorldBoss PayWorldBossFight", payBoss("WorldBoss", GameConfig::WorldBossPayAttackReqPibocoin)},
    {"WorldBoss FinishWorldBossFight", finishBoss("WorldBoss")},
    {"XServerBoss GetXServerBossPlayerDetail", xServerDetail},
    {"XServerBoss GetXServerBossPlayerRank", xServerPlayers},
    {"XServerBoss GetXServerBossGuildRank", xServerGuilds},
    {"XServerBoss GetXServerBossGuildInternalRank", xServerMembers},
    {"XServerBoss RechargeXServerBossEnergy",
     [](Turn& turn) {
         addTry(turn, contestOf("XServerBoss"));
         turn.me.pay({"PIBOCOIN", 0, GameConfig::PIBO_TO_SERVER_BOSS_ENERGY_COST});
         return object({{"CurEnergy", turn.me.notes.number("XServerBossEnergy")}});
     }},
    {"XServerBoss StartXServerBossFight", startBoss("XServerBoss", StageType::XServerBossStage)},
    {"XServerBoss PayXServerBossFight", payBoss("XServerBoss", GameConfig::SERVER_BOSS_FULL_POWER_COST)},
    {"XServerBoss FinishXServerBossFight", finishBoss("XServerBoss")},
    {"FactionWar GetFactionWarDetail", factionWar},
    {"FactionWar PrepareFactionWarFight", prepareWar},
    {"FactionWar StartFactionWarFight", startWar},
    {"FactionWar PayFactionWarFight", payBoss("FactionWar", GameConfig::FACTION_WAR_FULL_POWER_COST)},
    {"FactionWar FinishFactionWarFight", finishBoss("FactionWar")},
};
