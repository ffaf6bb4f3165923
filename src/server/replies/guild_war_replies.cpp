/*
 * Answers the requests of the guild war, in which guilds sign up for a moon, their members attack
 * members of other guilds on it, and the holders claim a prize. Control follows the phase of the
 * round, which warNow works out afresh from the realm's clock: apply needs SIGNING_UP, attackMoon
 * needs WAR and reward needs PRIZES. Guilds carry the chosen moon, the score and the number of
 * applications; each player's notes hold the attacks used and the last round paid. Those notes are
 * compared with the round number, so no separate reset is needed when a new war begins.
 */
#include "game/account/guild/guild_war_records.h"
#include "server/replies/guild_turns.h"
#include "server/world/teams.h"
#include "server/world/timetable.h"
#include "texts/PopupText.h"

// The war over moons. Its screens ask for the present state each time they open.

static Round warNow(const Turn& turn) { return roundOf("GuildWar", turn.realm.now()); }

static void refuseUnlessIn(const Turn& turn, WarPhase phase)
{
    // Goes by the clock at the moment of the request, so a screen left open into the next phase
    // can't act any more.
    refuseUnless(warNow(turn).phase == phase, Refusal::GUILD_EVENT_OVER);
}

static std::vector<std::string> rowOf(const Realm& realm, const Guild& guild, int planet)
{
    // The rank is the number of guilds at the same moon with a strictly higher score. It starts at
    // 0 and ties share it: scores 50, 30, 30 give 0, 1, 1.
    int rank = 0;
    for (const auto& [id, other] : realm.guilds)
        rank += planetOf(realm, other) == planet && other.warScore > guild.warScore;
    std::vector<std::string> row{std::to_string(guild.id), guild.name};
    // These values continue the row after id and name in the order of the columns in GUILD; a
    // change to one needs the same change to the other.
    for (int value : {guild.level, guild.icon, serverOf(guild), planet, guild.warApplies, powerOf(realm, guild),
                      int(guild.members.size()), rank, guild.warScore})
        row.push_back(std::to_string(value));
    return row;
}

static const char* const GUILD =
    "GuildId Name Level IconId ServerId PlanetId ApplyCount GuildBattlePoint GuildMemberCount Rank Score";

static Json guildsInWar(const Realm& realm)
{
    std::vector<std::vector<std::string>> rows;
    // planetOf gives 0 for a guild that isn't in the war, and such guilds are left out.
    for (const auto& [id, guild] : realm.guilds)
        if (const int planet = planetOf(realm, guild)) rows.push_back(rowOf(realm, guild, planet));
    return table(GUILD, rows);
}

// ---- what is shown

static Reply part(const char* name)
{
    // The state is fetched inside the lambda, at each request. Fetched outside, it would stay as
    // it was when the table of replies was built.
    return [=](Turn& turn) { return object({{name, turn.realm.guildWar()[name]}}); };
}

static Json guildDetail(Turn& turn)
{
    const Guild& guild = own(turn);
    // Takes warPlanet as it stands, so the player sees his guild even when it has chosen no moon.
    // The same string of columns gives the names here, paired by position with the cells of the
    // row.
    const std::vector<std::string> names = split(GUILD, " "), row = rowOf(turn.realm, guild, guild.warPlanet);
    Json mine = object();
    for (size_t i = 0; i < names.size(); ++i) mine.add(names[i], row[i]);
    return object({{"MyGuild", mine}, {"PlanetGuild", guildsInWar(turn.realm)}});
}

// Whether the player can claim his share of his guild's moon. The game shows the button by this flag.
static bool hasReward(Turn& turn)
{
    const Round war = warNow(turn);
    const Guild* guild = turn.realm.guildOf(turn.me);
    // WarPaid holds the number of the last round paid out: after a claim in round 7 it blocks
    // round 7 and lets round 8 through.
    return war.phase == PRIZES && guild && guild->warPlanet && holderOf(turn.realm, guild->warPlanet) == guild &&
           turn.me.notes.number("WarPaid") != war.number;
}

static Json occupation(Turn& turn)
{
    constexpr double COUNTING = 15;
    // Brought up to date on each visit, since it depends on the phase and on who holds the moon
    // and not only on what the player does.
    turn.me.record("PlayerDailyInfo").set("XServerGuildWarReward", hasReward(turn));
    const Round war = warNow(turn);
    // For the first 15 units of the realm's clock after the prize phase begins, HasResult is 0 and
    // no holders are listed.
    const bool isCounting = war.phase == PRIZES && turn.realm.now() < war.begin(PRIZES) + COUNTING;
    std::vector<std::vector<std::string>> rows;
    // Moons count from 1, because 0 stands for no moon. One without a holder gets no row.
    for (int planet = 1; planet <= MOONS; ++planet)
        if (const Guild* holder = isCounting ? nullptr : holderOf(turn.realm, planet))
            rows.push_back(rowOf(turn.realm, *holder, planet));
    return object({{"HasResult", int(!isCounting)}, {"PlanetGuild", table(GUILD, rows)}});
}

static Json players(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    for (const auto& [id, guild] : turn.realm.guilds)
        if (const int planet = planetOf(turn.realm, guild))
            for (const auto& [code, rank] : guild.members)
                rows.push_back({std::to_string(code), std::to_string(id), guild.name, std::to_string(planet),
                                std::to_string(serverOf(guild)), turn.realm.person(code).value_or(Person()).name});
    return object({{"PlanetPlayerList", table("PlayerId GuildId GuildName PlanetId ServerId PlayerName", rows)}});
}

static Json battleLog(Turn& turn)
{
    std::vector<std::vector<std::string>> rows = turn.realm.warLog;
    // Reverses the copy made above; the realm's own log keeps its order.
    std::ranges::reverse(rows);
    return object({{"PlanetBattleLog", table("PlanetId AttackerGuildName AttackerPlayerName DefenderGuildName "
                                             "DefenderPlayerName Result",
                                             rows)}});
}

// ---- what officers and members do

static Json apply(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    refuseUnlessIn(turn, SIGNING_UP);
    const int planet = turn.number("PlanetId"), power = powerOf(turn.realm, guild);
    const Row moon = rowOf(turn.realm.guildWar()["XServerGuildWarPlanetList"], "Id", planet);
    // A maximum of 0 or less means no upper limit: with a minimum of 3000 and a maximum of 0, a
    // power of 90000 may sign up.
    const int most = moon.number("MaxBattlePoint");
    if (int(guild.members.size()) < WAR_MEMBERS) throw Refusal{PopupText::WAR_NEEDS_MEMBERS};
    if (power < moon.number("MinBattlePoint") || (most > 0 && power > most)) throw Refusal{PopupText::WAR_POWER_RANGE};
    refuseUnless(guild.warPlanet != planet, Refusal::TAKEN);
    // The fee depends on the applications made before this one, so it has to be worked out before
    // the count goes up. Moving to another moon is a new application and pays again.
    turn.me.pay({"PIBOCOIN", 0, warFee(guild.warApplies)});
    guild.warPlanet = planet;
    ++guild.warApplies;
    note(turn, guild, LogType::XSERVER_GUILD_WAR_APPLY);
    return object();
}

static Json team(Turn& turn)
{
    if (turn.method == "GuildXServerWarSetPlayerTeam") {
        const std::vector<int> units = turn.numbers("CharInfoIds");
        // Size and ownership are checked before the line-up is stored, so a refused request leaves
        // the old team in place. Both requests end with the same answer, the team as it now
        // stands.
        refuseUnless(units.size() <= GameConfig::GUILD_WAR_TEAM_COUNT);
        refuseUnlessOwn(turn, units);
        turn.me.lineUps["GuildWar"] = {units, turn.numbers("PilotInfoIds")};
    }
    return object({{"XServerGuildWarTeam", turn.realm.guildWarTeam(turn.me)}});
}

static int attacksLeft(Turn& turn)
{
    const int round = warNow(turn).number;
    // The first call in a new round sets the count back to 0 and notes the round, so attacks left
    // over from an earlier war neither carry over nor count against the player.
    if (turn.me.notes.number("WarRound") != round) {
        turn.me.notes.set("WarRound", round);
        turn.me.notes.set("WarAttacks", 0);
    }
    return WAR_ATTACKS - turn.me.notes.number("WarAttacks");
}

static Json energy(Turn& turn) { return object({{"PlayerEnergy", attacksLeft(turn)}}); }

static Json attackMoon(Turn& turn)
{
    Guild& guild = own(turn);
    refuseUnlessIn(turn, WAR);
    const int target = turn.number("TargetPlayerId"), others = turn.realm.guildOf(target);
    // attacksLeft has to run before the attack is added below, or that attack would be added to
    // the count of an old round. The test of others comes before at, which fails for a target
    // without a guild, and both guilds must be at the same moon.
    refuseUnless(attacksLeft(turn) > 0 && others && others != guild.id && guild.warPlanet &&
                 planetOf(turn.realm, turn.realm.guilds.at(others)) == guild.warPlanet);
    // Counts whether the fight is won or lost.
    turn.me.notes.add("WarAttacks", 1);
    const Fight fight =
        decide(turn.realm.teamWith(turn.me.own("FriendCode"), "GuildWar"), turn.realm.teamWith(target, "GuildWar"));
    fightForMoon(turn.realm, guild, turn.me.own("FriendCode"), turn.realm.guilds.at(others), target, fight.isWon);
    earnQuest(turn.realm, turn.me.own("FriendCode"), 8);
    return object({{"PlayerEnergy", attacksLeft(turn)}, {"BattleResult", fight.json}});
}

static Json reward(Turn& turn)
{
    refuseUnless(hasReward(turn), Refusal::TAKEN);
    // Marks the round as paid and clears the flag for the button before the prize is handed out.
    // hasReward has already shown that there is a guild with a moon, which the last line relies
    // on.
    turn.me.notes.set("WarPaid", warNow(turn).number);
    turn.me.record("PlayerDailyInfo").set("XServerGuildWarReward", 0);
    return won(turn, moonPrize(turn.realm, own(turn).warPlanet));
}

const Replies GUILD_WAR_REPLIES{
    {"Guild GuildXServerWarQueryEventDetail", part("XServerGuildWarEventDetail")},
    {"Guild GuildXServerWarQueryPlanetList", part("XServerGuildWarPlanetList")},
    {"Guild GuildXServerWarQueryRewardList",
     [](Turn& turn) {
         constexpr int GROUPS = 3;
         // Keeps the group within 1 to 3: a request for 0 gets group 1, one for 9 gets group 3.
         const int group = std::clamp(turn.number("RewardGroupId"), 1, GROUPS);
         return object({{"XServerGuildWarRewardGroup", turn.realm.guildWarRewards(group)}});
     }},
    {"Guild GuildXServerWarGetPlayerTeam", team},
    {"Guild GuildXServerWarSetPlayerTeam", team},
    {"Guild GuildXServerWarApply", apply},
    {"Guild GuildXServerWarGetGuildDetail", guildDetail},
    {"Guild GuildXServerWarGetOccupationGuildDetail", occupation},
    {"Guild GuildXServerWarQueryGuildList",
     [](Turn& turn) {
         return object({{"GuildList", guildsInWar(turn.realm)}});
     }},
    {"Guild GuildXServerWarQueryPlanetPlayerList", players},
    {"Guild GuildXServerWarQueryPlanetBattleLog", battleLog},
    {"Guild GuildXServerWarGetReward", reward},
    {"Guild GuildXServerWarQueryPlayerEnergy", energy},
    {"Guild GuildXServerWarAttack", attackMoon},
};
