/*
 * Answers the requests about three kinds of boss fights: the world boss, the boss of several
 * servers and the war of two factions. The table at the end maps the name of a request to a
 * function that reads the turn, changes the player and the realm, and returns the reply. A start
 * takes a try and opens a battle, and a finish closes it and books the score, while a paid fight
 * does the booking without a battle. Scores are in the player's notes under the name of the boss
 * followed by a suffix, so the same helpers serve the three.
 */
#include "engine/math/numbers.h"
#include "game/core/config/game_config.h"
#include "replies.h"

// ---- bosses whom everybody fights

static void addScore(Turn& turn, const std::string& boss, int gain)
{
    Row& notes = turn.me.notes;
    // Added as a double, since the sum of two large ints could overflow before toInt sees it.
    notes.set(boss + "Score", toInt(double(notes.number(boss + "Score")) + gain));
    // The best single fight, not the best total. Paid fights are worth this much.
    notes.set(boss + "MaxScore", std::max(notes.number(boss + "MaxScore"), gain));
}

static Json brought(Turn& turn, const std::string& boss, int gain)
{
    addScore(turn, boss, gain);
    // One health in the realm is shared by the players and goes down with any finished or paid
    // fight, whichever boss it was against. It falls by 5 to 10 at the lowest, and the next fight
    // sets it back to 100.
    turn.realm.bossHealth = turn.realm.bossHealth > 10 ? turn.realm.bossHealth - 5 : 100;
    // The score has to be booked before this, because PlayerScore is the total including the gain.
    return object({{"ScoreGain", gain},
                   {"PlayerScore", turn.me.notes.number(boss + "Score")},
                   {"RewardItemArray", turn.me.give({{"CASH", 0, 3000}, {"ITEM", 3016, 2}})},
                   {"LastHitRewardItemArray", resources({})}});
}

static Reply finishBoss(const std::string& boss)
{
    // The capture copies the name, which is needed because the reply outlives the string that was
    // passed while the table was built.
    return [=](Turn& turn) {
        closeBattle(turn);
        // A fight brings 100 for taking part and a tenth of the damage: 2345 gives 334. Negative
        // damage counts as 0, so a gain is never below 100.
        return brought(turn, boss, 100 + std::max(turn.number("DamageDeal"), 0) / 10);
    };
}

// One of the tries against a boss; the world boss has an energy of its own.
static void useBossTry(Turn& turn, const std::string& boss)
{
    if (boss == "WorldBoss") return turn.me.pay({"WORLDBOSS_ENERGY", 0, 1});
    // Refused at 0 before anything is taken, so the energy in the notes doesn't become negative
    // here.
    refuseUnless(turn.me.notes.number(boss + "Energy") > 0, Refusal::NOT_ENOUGH);
    turn.me.notes.add(boss + "Energy", -1);
}

// A fight at full strength, without fighting: worth as much as the player's best.
static Reply payBoss(const std::string& boss, int price)
{
    return [=](Turn& turn) {
        // A player without a score has no best to be paid for, and is turned away before any coins
        // are taken.
        refuseUnless(turn.me.notes.number(boss + "MaxScore") > 0, Refusal::NO_SCORE);
        turn.me.pay({"PIBOCOIN", 0, price});
        useBossTry(turn, boss);
        // The gain equals the best, so the total grows while the best stays as it was.
        return brought(turn, boss, turn.me.notes.number(boss + "MaxScore"));
    };
}

static Reply startBoss(const std::string& boss, StageType type)
{
    return [=](Turn& turn) {
        // The try is taken when the fight starts, so giving up a battle doesn't bring it back
        // here.
        useBossTry(turn, boss);
        Json started = openBattle(turn, Realm::stageOf(type));
        // These values are the same for any boss and player except the stage, which is read after
        // openBattle. They go into the same object as the reply of the battle.
        for (const auto& [name, value] : std::initializer_list<std::pair<const char*, int>>{{"Id", 1},
                                                                                            {"Level", 4},
                                                                                            {"StageId", turn.me.stage},
                                                                                            {"BossHP", 80000},
                                                                                            {"BossAtk", 300},
                                                                                            {"MobHP", 2000},
                                                                                            {"MobAtk", 80}})
            started.add(name, value);
        return started;
    };
}

static Json worldBoss(Turn& turn)
{
    // Places in this reply count from 0, so the first on the ladder has rank 0. The season's rank
    // and score below repeat the same two values.
    const int mine = turn.realm.placeOf(turn.me.own("FriendCode")) - 1;
    return object(
        {{"SeasonId", 1},
         {"TimeSlotDetail", object({{"StatTime", turn.realm.date(-1)},
                                    {"EndTime", turn.realm.date(3)},
                                    {"StageId", Realm::stageOf(StageType::WorldBossStage)},
                                    {"Level", 4},
                                    {"CurHP", turn.realm.bossHealth}})},
         {"DropRewardDetail", lines("ResourceType ResourceId Qty", {"CASH 0 1000", "ITEM 3016 2", "ITEM 3001 2"})},
         {"RankRewardDetail", turn.realm.prizes(300)},
         {"LuckDropRewardDetail", lines("ResourceType ResourceId Qty", {"ITEM 3054 1", "CHAR_SHARD 1064 5"})},
         {"LastHitRewardDetail", lines("ResourceType ResourceId Qty", {"ITEM 3033 1"})},
         {"SeasonRewardDetail", lines("ResourceType ResourceId Qty", {"CHAR_SHARD 1064 60", "PIBOCOIN 0 500"})},
         {"TopRank", board(turn)},
         {"TopSeasonRank", board(turn)},
         {"MaxScore", turn.me.notes.number("WorldBossMaxScore")},
         {"MyRank", mine},
         {"MyScore", turn.me.notes.number("WorldBossScore")},
         {"MySeasonRank", mine},
         {"MySeasonScore", turn.me.notes.number("WorldBossScore")}});
}

// ---- the boss of several servers

static Json xServerPlayers(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    for (int code : turn.realm.ladder) {
        const std::optional<Person> other = turn.realm.person(code);
        if (!other) continue;
        // Counts the rows made so far and not the steps on the ladder, so a code without a person
        // leaves no gap in the ranks.
        const int place = int(rows.size());
        // Servers are dealt out in turn from 1 to 7, and the scores fall with the place: 50000,
        // 25000, 16666 and so on. A guild of 0 means none, and its name is then left empty instead
        // of being looked up.
        rows.push_back({std::to_string(1 + place % 7), std::to_string(code), other->name, std::to_string(other->vip),
                        std::to_string(other->level), std::to_string(other->face), std::to_string(other->guild),
                        other->guild ? turn.realm.guilds[other->guild].name : "", std::to_string(place),
                        std::to_string(50000 / (place + 1))});
    }
    // The rank given for the player is the number of rows, one past the last place, since the
    // places count from 0. It isn't looked up in the list.
    return object({{"PlayerRank", int(rows.size())},
                   {"PlayerScore", turn.me.notes.number("XServerBossScore")},
                   {"PlayerRankDetail",
                    table("ServerId PlayerId Nickname VipLevel Level FaceIconId GuildId GuildName Rank Score", rows)}});
}

static Json xServerGuilds(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    for (const auto& [id, guild] : turn.realm.guilds) {
        const std::string place = std::to_string(rows.size());
        // The score depends on the id and not on the place: guild 1 has 90000, guild 2 has 45000.
        // The id is also the divisor, so it must not be 0.
        rows.push_back({std::to_string(1 + id % 7), std::to_string(id), guild.name, std::to_string(guild.level),
                        std::to_string(guild.icon), place, std::to_string(90000 / id)});
    }
    return object(
        {{"GuildScore", 90000}, {"GuildRankDetail", table("ServerId GuildId Name Level IconId Rank Score", rows)}});
}

static Json xServerMembers(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    // A player without a guild gets an empty table and no refusal.
    if (const Guild* guild = turn.realm.guildOf(turn.me))
        for (const auto& [code, rank] : guild->members)
            if (const std::optional<Person> other = turn.realm.person(code))
                rows.push_back({other->name, std::to_string(other->vip), std::to_string(other->level),
                                std::to_string(other->face), std::to_string(5000 / (rows.size() + 1)),
                                std::to_string(rows.size()), std::to_string(code)});
    return object(
        {{"GuildInternalRankDetail", table("Nickname VipLevel Level FaceIconId Score Rank FriendCode", rows)}});
}

// ---- the war of two factions. The line-up stays with the server until the fight.

static Json lineUpJson(const LineUp& lineUp)
{
    // Used for the reply to the preparation as well as for the start of the fight, so both name
    // the line-up in the same way.
    const auto numbers = [](const std::vector<int>& ids) {
        Json made = Json::array();
        for (int id : ids) made.append(id);
        return made;
    };
    return object(
        {{"CharInfoIds", numbers(lineUp.units)}, {"PilotInfoIds", numbers(lineUp.pilots)}, {"ShipId", lineUp.ship}});
}

static Json factionWar(Turn& turn)
{
    const Row& notes = turn.me.notes;
    // Having joined isn't stored on its own: it follows from a line-up with units, which
    // prepareWar puts there. Such a player belongs to team 1, others to 0.
    const bool isIn = !turn.me.lineUps["FactionWar"].units.empty();
    return object({{"Id", 1},
                   {"PrepareTime", turn.realm.date(-2)},
                   {"StartTime", turn.realm.date(-1)},
                   {"EndTime", turn.realm.date(5)},
                   {"Joined", int(isIn)},
                   {"StageIdA", Realm::stageOf(StageType::FactionWarStage)},
                   {"StageIdB", Realm::stageOf(StageType::FactionWarStage, 1)},
                   {"TeamALevel", 2},
                   {"TeamAScore", 2750},
                   {"TeamBLevel", 1},
                   {"TeamBScore", 100},
                   {"MyTeam", isIn ? 1 : 0},
                   {"MyRank", 9},
                   {"MyScore", notes.number("FactionWarScore")},
                   {"MaxScore", notes.number("FactionWarMaxScore")},
                   {"Energy", notes.number("FactionWarEnergy")},
                   {"NextPrepareTime", turn.realm.date(48)},
                   {"TeamATopRank", board(turn)},
                   {"TeamBTopRank", board(turn)},
                   {"RankRewardDetail", turn.realm.prizes(100)},
                   {"LastHitRewardDetail", lines("ResourceType ResourceId Qty", {"PIBOCOIN 0 100", "ITEM 3033 1"})}});
}

static Json prepareWar(Turn& turn)
{
    const LineUp lineUp = lineUpOf(turn);
    // The first place has to be filled: a line-up that is empty or begins with 0 is refused, and
    // the one stored earlier stays.
    refuseUnless(!lineUp.units.empty() && lineUp.units[0]);
    // The assignment stores the line-up and hands it on, so the reply shows exactly what startWar
    // will use.
    return lineUpJson(turn.me.lineUps["FactionWar"] = lineUp);
}

static Json startWar(Turn& turn)
{
    const LineUp& lineUp = turn.me.lineUps["FactionWar"];
    // Comes before the try is taken, so a start without preparation costs no energy.
    refuseUnless(!lineUp.units.empty());
    useBossTry(turn, "FactionWar");
    turn.me.did("FACTION_WAR_COUNT");
    Json started = openBattle(turn, Realm::stageOf(StageType::FactionWarStage));
    const Json fighters = lineUpJson(lineUp);
    // Joins the line-up to the reply of the battle key by key. The stored one isn't cleared, so a
    // later fight can start with it again.
    for (size_t i = 0; i < fighters.size(); ++i) started.add(fighters.key(i), fighters[i]);
    started.add("StageId", turn.me.stage);
    return started;
}

// The name passed to the start, pay and finish functions is also the beginning of the keys in the
// notes. It has to match the keys that the detail replies read, such as "XServerBossEnergy", or
// the scores and energy shown would not change.
const Replies BOSS_REPLIES{
    {"WorldBoss GetWorldBossDetail", worldBoss},
    {"WorldBoss GetWorldBossSeasonHeroList",
     [](Turn& turn) {
         return object({{"TopRank", board(turn, 1)}}); // this one counts from 1
     }},
    {"WorldBoss StartWorldBossFight", startBoss("WorldBoss", StageType::WorldBossStage)},
    {"WorldBoss PayWorldBossFight", payBoss("WorldBoss", GameConfig::WorldBossPayAttackReqPibocoin)},
    {"WorldBoss FinishWorldBossFight", finishBoss("WorldBoss")},
    {"XServerBoss GetXServerBossPlayerDetail",
     [](Turn& turn) {
         return object({{"CurEnergy", turn.me.notes.number("XServerBossEnergy")},
                        {"CurMaxScore", turn.me.notes.number("XServerBossMaxScore")},
                        {"GuildSupplyCost", GUILD_BOSS_SUPPLY}});
     }},
    {"XServerBoss GetXServerBossPlayerRank", xServerPlayers},
    {"XServerBoss GetXServerBossGuildRank", xServerGuilds},
    {"XServerBoss GetXServerBossGuildInternalRank", xServerMembers},
    {"XServerBoss RechargeXServerBossEnergy",
     [](Turn& turn) {
         // The price is taken before the energy is added, and the reply reads the note afterwards,
         // so it tells the new amount.
         turn.me.pay({"PIBOCOIN", 0, GameConfig::PIBO_TO_SERVER_BOSS_ENERGY_COST});
         turn.me.notes.add("XServerBossEnergy", 1);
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
