/*
 * Answers the requests by which players found, find, join, run and leave guilds, send supply runs
 * and read the guild's log. GUILD_REPLIES ties request names to handlers. A handler gets its guild
 * from own (the player's guild, with a minimum rank) or named (the guild in the request), checks
 * its conditions with refuseUnless, and then changes the Guild stored in the realm in place. Many
 * handlers log the change through note and answer with detailOf, which shows the state after it. A
 * supply run stays in the player's own rows until receiveSupply turns it into guild resource.
 */
#include "engine/data/date.h"
#include "game/core/config/game_config.h"
#include "game/tables/guild_info.h"
#include "server/replies/guild_turns.h"
#include "server/world/contests.h"
#include "texts/PopupText.h"

// ---- for all that guilds do

static int valueOf(const std::map<int, int>& values, int code)
{
    // Uses find because operator[] would need a map it can change and would add an entry for a
    // missing code; an absent code simply counts as 0.
    const auto found = values.find(code);
    return found == values.end() ? 0 : found->second;
}

Json detailOf(Turn& turn, const Guild& guild)
{
    // Cells carry no names, so the order in which they are pushed must match the column names
    // given to table below. Members whose person can't be found are left out of the list but stay
    // in the guild.
    std::vector<std::vector<std::string>> members;
    for (const auto& [code, rank] : guild.members) {
        const std::optional<Person> one = turn.realm.person(code);
        if (!one) continue;
        const auto seen = guild.seen.find(code);
        // The later of two records counts: 50 on the person and 80 in guild.seen give 80. Without
        // an entry in guild.seen the person's own value stands.
        const double lastSeen = std::max(one->lastSeen, seen == guild.seen.end() ? 0 : seen->second);
        // A member with no entry in questPoints is shown with quest round 0 and 0 points; an
        // entry, even one of 0 points, brings the guild's current round.
        members.push_back({std::to_string(code), one->name, std::to_string(one->level), std::to_string(one->vip),
                           std::to_string(one->face), std::to_string(rank), std::to_string(valueOf(guild.merit, code)),
                           std::to_string(guild.questPoints.contains(code) ? guild.questRound : 0),
                           std::to_string(valueOf(guild.questPoints, code)), Realm::dateAt(lastSeen)});
    }
    std::vector<Json> requests;
    for (const auto& [code, since] : guild.requests)
        if (turn.realm.person(code)) requests.push_back(turn.realm.profileOf(code));
    return object({{"GuildOverview", guild.overview()},
                   {"GuildMemberList", table("FriendCode Nickname Level VipLevel FaceIconId GuildRank GuildPoint "
                                             "GuildQuestId GuildQuestPoint LastUpdateTime",
                                             members)},
                   {"GuildRequestList", list(requests)},
                   {"BattlePoint", powerOf(turn.realm, guild)}});
}

// Refuses with NO_GUILD: the screens then show the list of guilds.
Guild& own(Turn& turn, int rank)
{
    // The result refers to the guild stored in the realm, so what callers change is kept. The rank
    // test comes second because it needs a guild to look into.
    Guild* guild = turn.realm.guildOf(turn.me);
    refuseUnless(guild, Refusal::NO_GUILD);
    refuseUnless(guild->members[turn.me.own("FriendCode")] >= rank);
    return *guild;
}

static Json ownDetail(Turn& turn) { return detailOf(turn, own(turn)); }

void spend(Guild& guild, int resource)
{
    // The exact amount is enough: 500 of 500 leaves 0. Callers spend before they hand out what was
    // bought, so a poor guild gets nothing.
    refuseUnless(guild.resource >= resource, Refusal::GUILD_TOO_POOR);
    guild.resource -= resource;
}

const GuildLevelInfo& rightsOf(const Guild& guild)
{
    // Limits such as memberMaxCount come from the table row of the guild's present level; a level
    // without a row is refused, not given a default.
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(guild.level);
    refuseUnless(rights);
    return *rights;
}

void note(Turn& turn, Guild& guild, LogType type, int target)
{
    // The player whose turn it is counts as the one who acts; target stays 0 for entries that
    // concern nobody else.
    note(turn.realm, guild, type, turn.me.own("FriendCode"), target);
}

// ---- making, finding, joining

static void describe(Turn& turn, Guild& guild)
{
    // Older guilds may have longer names than new ones get.
    const int longest = guild.name.empty() ? GameConfig::GUILD_MAX_LENGTH : GameConfig::NICKNAME_MAX_LENGTH;
    const std::string name = turn.shownText("GuildName", longest);
    refuseUnless(!name.empty());
    // Names must be unique among guilds. The guild itself is passed over, otherwise an edit that
    // sends the unchanged name would collide with its own entry.
    for (const auto& [id, other] : turn.realm.guilds)
        refuseUnless(id == guild.id || other.name != name, Refusal::HAS_GUILD);
    guild.name = name;
    guild.desc = turn.shownText("GuildDesc", GameConfig::GUILD_MESSAGE_MAX_LENGTH);
    guild.icon = turn.number("IconId");
    guild.recruitSetting = turn.number("RecruitSetting");
    guild.recruitLevel = turn.number("RecruitLimitLevel");
}

static Json create(Turn& turn)
{
    refuseUnless(!turn.realm.guildOf(turn.me), PopupText::IN_A_GUILD_ALREADY); // one may have let him in meanwhile
    refuseUnless(turn.me.own("Level") >= GameConfig::CREATE_GUILD_LEVEL_LIMIT, Refusal::LEVEL_TOO_LOW);
    turn.me.pay({"PIBOCOIN", 0, GUILD_PRICE});
    // Takes the higher of the last number given out and the highest one in use, so the number of a
    // dissolved guild isn't given out again: lastGuild 12 with guilds up to 9 gives 13.
    const int id = std::max(turn.realm.lastGuild, turn.realm.guilds.rbegin()->first) + 1;
    // The guild starts at level 1 with an empty name, which is how describe recognizes a new guild
    // and picks the length limit for it.
    Guild& guild = turn.realm.guilds[id] = {id, "", "", 1};
    if (turn.realm.newbies) guild.resource = 0; // members have to earn it
    describe(turn, guild);
    turn.realm.lastGuild = id;
    enter(turn.realm, guild, turn.me.own("FriendCode"));
    // Has to follow enter, so that the founder ends up with the rank of MASTER whatever rank enter
    // gave him.
    guild.members[turn.me.own("FriendCode")] = MASTER;
    guild.log.clear(); // nobody is there yet to welcome the founder
    return detailOf(turn, guild);
}

static Json edit(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    // describe overwrites the name along with the other fields, so the old one is kept aside and
    // put back afterwards.
    const std::string name = guild.name; // can't be changed
    describe(turn, guild);
    guild.name = name;
    note(turn, guild, LogType::DETAIL_EDIT);
    return detailOf(turn, guild);
}

static Json raiseGuild(Turn& turn)
{
    Guild& guild = own(turn, MASTER);
    // The price stands in the row of the level to be reached: a guild at level 3 pays the
    // reqResource of level 4. Where no such row exists the guild is at its highest level and is
    // refused before it spends anything.
    const auto* next = StaticResManager::GetInfoByID<GuildLevelInfo>(guild.level + 1);
    refuseUnless(next);
    spend(guild, next->reqResource);
    ++guild.level;
    note(turn, guild, LogType::LEVEL_UP);
    return detailOf(turn, guild);
}

static Json search(Turn& turn)
{
    // SearchType 0 lists every guild; any other value gives the one with the wanted GuildId. An
    // unknown id yields an empty list, not a refusal.
    Json found = Json::array();
    for (const auto& [id, guild] : turn.realm.guilds)
        if (turn.number("SearchType") == 0 || id == turn.number("GuildId")) found.append(guild.overview());
    return object({{"GuildResultList", found}});
}

static Guild& named(Turn& turn)
{
    const auto guild = turn.realm.guilds.find(turn.number("GuildId"));
    refuseUnless(guild != turn.realm.guilds.end());
    return turn.realm.guilds.at(guild->first);
}

static Json join(Turn& turn)
{
    const int me = turn.me.own("FriendCode");
    Guild& guild = named(turn);
    refuseUnless(!turn.realm.guildOf(turn.me), Refusal::HAS_GUILD);
    refuseUnless(int(guild.members.size()) < rightsOf(guild).memberMaxCount, Refusal::GUILD_FULL);
    // An invitation spares the player the level limit, the recruit setting and the waiting, but
    // not the member limit checked above.
    if (!invites(turn.realm, guild, turn.me)) {
        refuseUnless(turn.me.own("Level") >= guild.recruitLevel && guild.recruitSetting != GuildOverview::TAKES_NOBODY,
                     Refusal::LEVEL_TOO_LOW);
        if (guild.recruitSetting == GuildOverview::ASKS) {
            // emplace leaves an existing entry alone, so asking again keeps the time of the first
            // request. The player isn't a member yet: an officer decides through manage.
            guild.requests.emplace(me, turn.realm.now());
            return object({{"Result", "Waiting"}});
        }
    }
    enter(turn.realm, guild, me);
    return detailOf(turn, guild);
}

static Json refuseInvitation(Turn& turn)
{
    Guild& guild = named(turn);
    guild.invited.erase(turn.me.own("FriendCode"));
    // Remembered until a member invites the player again, which takes him out of declined.
    guild.declined.insert(turn.me.own("FriendCode"));
    return object();
}

// When the master leaves, the member with the highest rank takes his place.
static void part(Realm& realm, Guild& guild, int friendCode)
{
    // Read before the erase, because afterwards nothing tells whether the guild has lost its
    // master.
    const int rank = guild.members[friendCode];
    note(realm, guild, LogType::MEMBER_LEAVE, friendCode);
    guild.members.erase(friendCode);
    // An emptied guild is removed from the realm, which ends the life of the reference passed in:
    // callers must not touch guild after this call. Otherwise the first member with the highest
    // rank inherits, so of ranks 1, 2, 2 the first 2 in map order becomes MASTER.
    if (guild.members.empty())
        realm.guilds.erase(guild.id);
    else if (rank == MASTER)
        std::ranges::max_element(guild.members, {}, &std::pair<const int, int>::second)->second = MASTER;
}

static Json leave(Turn& turn)
{
    part(turn.realm, own(turn), turn.me.own("FriendCode"));
    turn.me.isSought = true; // other guilds invite him again
    return object();
}

// Those neighbours who have no guild at first follow players out of any that no player leads: older versions put them
// into one, and whoever leaves his own guild leaves them there.
static bool follows(const Realm& realm, int friendCode, int guild)
{
    const Neighbour* one = realm.neighbour(friendCode);
    // Looks the guild up with at, so the number must belong to an existing guild; invite calls
    // this only when the target has one.
    return one && one->guild == 0 && !isLedByPlayers(realm, realm.guilds.at(guild));
}

// Neighbours join at once; players get an invitation.
static Json invite(Turn& turn)
{
    Guild& guild = own(turn);
    const int target = turn.number("TargetFriendCode"), before = turn.realm.guildOf(target);
    refuseUnless(turn.realm.person(target).has_value());
    // A target without a guild is free to come. One who has a guild must be in a different one and
    // be a neighbour who follows players, otherwise he stays where he is.
    refuseUnless(!before || (before != guild.id && follows(turn.realm, target, before)), Refusal::HAS_GUILD);
    refuseUnless(int(guild.members.size()) < rightsOf(guild).memberMaxCount, Refusal::GUILD_FULL);
    // An invitation takes no place in the guild, so several can be open for the last one; join
    // checks the member limit again when a player accepts.
    if (Account* player = turn.realm.playerWith(target)) {
        guild.invited.insert(target);
        guild.declined.erase(target);
        player->isSought = true;
        return object();
    }
    // Leaving may dissolve the old guild. The reference to the new one stays good, because it is a
    // different entry of the map.
    if (before) part(turn.realm, turn.realm.guilds.at(before), target);
    enter(turn.realm, guild, target);
    return object();
}

// ---- members

static Json manage(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    const int me = turn.me.own("FriendCode"), target = turn.number("TargetFriendCode");
    // A request has to be pending. The applicant may have found another guild and the places may
    // have run out since he asked, so both are checked again on acceptance; a refused acceptance
    // doesn't reach the erase below.
    if (turn.method == "ResponseRequest") {
        refuseUnless(guild.requests.contains(target));
        if (turn.number("IsAccept")) {
            refuseUnless(turn.realm.guildOf(target) == 0, Refusal::HAS_GUILD);
            refuseUnless(int(guild.members.size()) < rightsOf(guild).memberMaxCount, Refusal::GUILD_FULL);
            letIn(turn.realm, guild, target);
        }
        guild.requests.erase(target);
        return detailOf(turn, guild);
    }
    // contains goes first because operator[] would make a member of an unknown target. The rank
    // must be strictly lower, which shields equals and also keeps players from naming themselves.
    refuseUnless(guild.members.contains(target) && guild.members[target] < guild.members[me]);
    if (turn.method == "KickMember") {
        note(turn, guild, LogType::MEMBER_KICK, target);
        guild.members.erase(target);
        writeOnce(turn.realm, guild, target, Letter::GUILD_LEFT, {"CASH", 0, 500});
    } else if (turn.method == "SwitchLeader") {
        refuseUnless(guild.members[me] == MASTER);
        // A swap keeps the number of masters at one: the target becomes MASTER and the old master
        // takes the rank the target had.
        std::swap(guild.members[target], guild.members[me]);
        note(turn, guild, LogType::MASTER_CHANGE, target);
    } else {
        const int step = turn.number("RankDiff");
        // The new rank stays between MEMBER and one below the acting player's own, so nobody can
        // raise another to his own level, however large RankDiff is.
        guild.members[target] = std::clamp(guild.members[target] + step, MEMBER, guild.members[me] - 1);
        note(turn, guild, step > 0 ? LogType::MEMBER_RANK_UP : LogType::MEMBER_RANK_DOWN, target);
    }
    return detailOf(turn, guild);
}

// ---- supply runs

static Json startSupply(Turn& turn)
{
    // Called only for its refusal: players without a guild can't send supplies.
    own(turn);
    refuseUnless(turn.me.own("Level") >= GameConfig::GUILD_RESOURCES_LEVEL_LIMIT, Refusal::LEVEL_TOO_LOW);
    const GuildSupplyInfo& path = infoOf<GuildSupplyInfo>(turn, "SupplyTypeId");
    // There is one row for each supply type, used again for every run. A run still to be received
    // blocks the next of its type, while other types can go on beside it.
    const Row* last = turn.me.find("PlayerGuildSupplyInfo", path.supplyTypeId);
    refuseUnless(!last || last->number("Received") > 0, Refusal::TAKEN);
    constexpr const char* SEATS[] = {"CharInfoIdA", "CharInfoIdB", "CharInfoIdC"};
    // away collects the units of all runs not yet received, of whatever type, and crew those
    // already seated in this request.
    std::set<int> crew, away;
    for (const auto& [type, run] : turn.me.rows("PlayerGuildSupplyInfo"))
        if (run.number("Received") == 0)
            for (const char* seat : SEATS) away.insert(run.number(seat));
    // A seat of 0 is empty and passes. A unit must be owned, not away and not seated twice: with 7
    // in both A and B, the second insert fails and the run is refused.
    for (const char* seat : SEATS)
        if (const int unit = turn.number(seat))
            refuseUnless(turn.me.holds("CHAR", unit) && !away.contains(unit) && crew.insert(unit).second);
    turn.me.pay({"PIBOCOIN", 0, path.reqPiboCoinCost});
    turn.me.pay({"CASH", 0, path.reqCashCost});
    Row& run = turn.me.row("PlayerGuildSupplyInfo", path.supplyTypeId);
    int saved = 0;
    for (const char* seat : SEATS) {
        run.set(seat, turn.number(seat));
        if (const Row* unit = turn.me.find("PlayerUnitInfo", turn.number(seat)))
            saved += GameConfig::GetResouresTarvexLevelTimeScale(unit->number("Level"));
    }
    // The amount is fixed at the start, and receiveSupply pays out what stands here. Dividing by
    // 3600 below turns seconds into hours: 5400 gives 1.5.
    run.set("SupplyResource", path.basicResourceEarn);
    run.set("ArriveTime", turn.realm.date(path.Duration(saved) / 3600.0));
    run.set("Received", 0);
    turn.me.did("GUILD_SUPPLY_COUNT");
    return object();
}

static Json receiveSupply(Turn& turn)
{
    Guild& guild = own(turn);
    Row& run = turn.me.row("PlayerGuildSupplyInfo", turn.number("SupplyTypeId"));
    // The first test demands a row that startSupply has filled, the second that it wasn't paid out
    // before, the third that the run has arrived.
    refuseUnless(run.number("SupplyResource") > 0 && run.number("Received") == 0 &&
                 turn.realm.hasCome(run.text("ArriveTime")));
    // Closes the run, so that a repeated request is refused and startSupply accepts this type
    // again. A run of 300 then counts three times: 300 coins for the player, 300 resource for the
    // guild and 300 merit for him in it.
    run.set("Received", 1);
    turn.me.give({{"ITEM", GameConfig::GUILD_COIN_ITEM_ID, run.number("SupplyResource")}});
    guild.resource += run.number("SupplyResource");
    guild.merit[turn.me.own("FriendCode")] += run.number("SupplyResource");
    earnQuest(turn.realm, turn.me.own("FriendCode"), 12);
    return detailOf(turn, guild);
}

static Json supplyBoss(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    spend(guild, GUILD_BOSS_SUPPLY);
    addTry(turn, contestOf("XServerBoss"));
    // Written directly because note takes a target, not an amount: the amount spent goes into the
    // column that diary names TargetGuildRank, and TargetName stays empty.
    addLine(guild.log, {std::to_string(int(LogType::XSERVER_RECOVER_RES)), turn.realm.date(),
                        std::to_string(guild.members[turn.me.own("FriendCode")]), turn.me.name(),
                        std::to_string(GUILD_BOSS_SUPPLY), ""});
    return detailOf(turn, guild);
}

// The latest first.
static Json diary(Turn& turn)
{
    // A copy, so that turning it round leaves the stored log in its own order.
    std::vector<std::vector<std::string>> rows = own(turn).log;
    std::ranges::reverse(rows);
    return object({{"GuildLog", table("LogTypeIndex Time GuildRank PlayerName TargetGuildRank TargetName", rows)}});
}

// Four requests share manage, which tells them apart by turn.method. EditMemberRank is its last
// branch, so a further name tied to manage would change ranks unless it gets a branch of its own.
const Replies GUILD_REPLIES{
    {"Guild CreateGuild", create},
    {"Guild EditDetail", edit},
    {"Guild GuildLevelUp", raiseGuild},
    {"Guild GetGuildDetail", ownDetail},
    {"Guild GetGuildDetailById", [](Turn& turn) { return detailOf(turn, named(turn)); }},
    {"Guild SearchGuild", search},
    {"Guild RequestJoin", join},
    {"Guild RefuseInvite", refuseInvitation},
    {"Guild Leave", leave},
    {"Guild SendInvite", invite},
    {"Guild ResponseRequest", manage},
    {"Guild KickMember", manage},
    {"Guild SwitchLeader", manage},
    {"Guild EditMemberRank", manage},
    {"Guild GetGuildLog", diary},
    {"Guild SupplyStart", startSupply},
    {"Guild SupplyReceive", receiveSupply},
    {"Guild GuildRecoverXServerBossEnergy", supplyBoss},
};
