/*
 * Answers the guild requests of the game, from founding and joining to the war over planets.
 * GUILD_REPLIES ties each request name to a handler, and the handler builds its Json from the
 * Turn. Membership lives in the members map of each guild in turn.realm.guilds, friend code to
 * rank, so a change made there shows in the next reply. Handlers that need a guild get it through
 * own(), which refuses with 560 if there is none, and many of them end in detail(), the full
 * picture of a guild. Where several names share a handler, it branches on turn.method.
 */
#include "replies.h"

// ---- a guild as its members see it

static Json overview(const Guild& guild)
{
    // MemberMaxCount is derived afresh for each reply: level 5 gives 20 + 5 * 2 = 30, so
    // GuildLevelUp adds two places without touching any other field.
    return object({{"Id", guild.id},
                   {"Name", guild.name},
                   {"Level", guild.level},
                   {"IconId", guild.icon},
                   {"MemberCount", int(guild.members.size())},
                   {"MemberMaxCount", 20 + guild.level * 2},
                   {"Desc", guild.desc},
                   {"GuildResource", guild.resource},
                   {"RecruitSetting", guild.recruitSetting},
                   {"Createon", "2026-01-01 08:00:00"}});
}

static Json detail(Turn& turn, const Guild& guild)
{
    // Each row must hold its ten fields in the order of the column names passed to table() below,
    // since nothing but position ties them together.
    std::vector<std::vector<std::string>> members;
    for (const auto& [code, rank] : guild.members) {
        // A null neighbour means that the code belongs to none of the realm's neighbours. The
        // member is then taken to be the player of this turn, whose own name and level fill the
        // row.
        const Neighbour* neighbour = turn.realm.neighbour(code);
        members.push_back({std::to_string(code),
                           neighbour ? neighbour->name : turn.me.record("PlayerInfo").text("Nickname"),
                           std::to_string(neighbour ? neighbour->level : turn.me.own("Level")), "3", "1003",
                           std::to_string(rank), "120", "1", "40", turn.realm.date(-3)});
    }
    // The one entry in GuildRequestList is the third neighbour, whatever the guild is, so the
    // realm needs at least three neighbours.
    return object({{"GuildOverview", overview(guild)},
                   {"GuildMemberList", table("FriendCode Nickname Level VipLevel FaceIconId GuildRank GuildPoint "
                                             "GuildQuestId GuildQuestPoint LastUpdateTime",
                                             members)},
                   {"GuildRequestList", list({turn.realm.profile(turn.realm.neighbours()[2])})},
                   {"BattlePoint", 12000}});
}

// Without a guild the screens open as for somebody who looks for one.
static Guild& own(Turn& turn)
{
    // The reference leads into the realm's own guild, so callers change the real one and not a
    // copy. The throw leaves the handler at once, and nothing after the call to own() runs.
    Guild* guild = turn.realm.guildOf(turn.me);
    if (!guild) throw Refusal{560};
    return *guild;
}

static Json ownDetail(Turn& turn) { return detail(turn, own(turn)); }

// ---- making, finding, joining

static Json create(Turn& turn)
{
    // CreateGuild and EditDetail share this handler. Creation only puts in a bare guild with the
    // player as its member; after that both take the same way, and own() finds the new guild
    // through that membership.
    if (turn.method == "CreateGuild") {
        if (turn.realm.guildOf(turn.me)) throw Refusal{561};
        // The map is ordered by id, so rbegin() has the greatest one: with guilds 1, 2 and 3 the
        // new id is 4. There has to be at least one guild for this to work.
        const int id = turn.realm.guilds.rbegin()->first + 1;
        turn.realm.guilds[id] = {id, "", ""};
        // Rank 3 is the founder's. EditMemberRank stops at 2 and joining gives 0, so in these
        // handlers the 3 changes hands through SwitchLeader.
        turn.realm.guilds[id].members[turn.me.own("FriendCode")] = 3;
    }
    Guild& guild = own(turn);
    // An edit overwrites all four fields, not just those the player has changed.
    guild.name = turn.text("GuildName");
    guild.desc = turn.text("GuildDesc");
    guild.icon = turn.number("IconId");
    guild.recruitSetting = turn.number("RecruitSetting");
    return detail(turn, guild);
}

static Json search(Turn& turn)
{
    // SearchType 0 lists every guild, and any other type keeps only the one whose id equals
    // GuildId. No match gives an empty list, not a refusal.
    Json found = Json::array();
    for (const auto& [id, guild] : turn.realm.guilds)
        if (turn.number("SearchType") == 0 || id == turn.number("GuildId")) found.append(overview(guild));
    return object({{"GuildResultList", found}});
}

static Json join(Turn& turn)
{
    // The checks run in this order: an unknown guild is refused with 562 even to a player who has
    // a guild already, who would otherwise get 561.
    const auto guild = turn.realm.guilds.find(turn.number("GuildId"));
    if (guild == turn.realm.guilds.end()) throw Refusal{562};
    if (turn.realm.guildOf(turn.me)) throw Refusal{561};
    // Only recruitSetting 1 lets a player straight in. Any other value answers "Waiting" and
    // leaves the members as they were.
    if (guild->second.recruitSetting != 1) return object({{"Result", "Waiting"}});
    guild->second.members[turn.me.own("FriendCode")] = 0;
    return detail(turn, guild->second);
}

static Json leave(Turn& turn)
{
    // Only the membership goes. The guild stays in the map even when its last member leaves, so
    // its id stays taken as well.
    own(turn).members.erase(turn.me.own("FriendCode"));
    return object();
}

// ---- members

static Json manage(Turn& turn)
{
    // Serves four methods, and the last branch has no name of its own: it is ResponseRequest,
    // where IsAccept other than 0 lets the target in at rank 0. Another method sent here would end
    // up in that branch too.
    Guild& guild = own(turn);
    const int target = turn.number("TargetFriendCode");
    // Erasing a code that isn't a member does nothing. SwitchLeader trades the two ranks, so a
    // leader of 3 and a target of 1 become 1 and 3. EditMemberRank adds RankDiff and clamps: 2 and
    // +1 stay 2, 1 and -3 become 0.
    if (turn.method == "KickMember")
        guild.members.erase(target);
    else if (turn.method == "SwitchLeader")
        std::swap(guild.members[target], guild.members[turn.me.own("FriendCode")]);
    else if (turn.method == "EditMemberRank")
        guild.members[target] = std::clamp(guild.members[target] + turn.number("RankDiff"), 0, 2);
    else if (turn.number("IsAccept"))
        guild.members[target] = 0;
    // All four answer with the whole guild, changed or not, so a declined request returns the same
    // member list as before.
    return detail(turn, guild);
}

// ---- what a guild does together

static Json status(Turn& turn)
{
    // date() counts in hours from now, so both bonuses end an hour after whatever moment they are
    // asked for. Nothing is stored, and the reply is the same whether or not a bonus was started.
    return object({{"GuildQuestBonusEndTime", turn.realm.date(1)},
                   {"GuildBattleFrontBonusCount", 1},
                   {"GuildBattleFrontBonusEndTime", turn.realm.date(1)}});
}

static Json activity(Turn& turn)
{
    // The window moves with the clock, from a day ago to three days ahead, and so is open at every
    // call. The 300 points lie between the two goals in the reward list: 100 is reached, 500 is
    // not.
    return object(
        {{"ActivityStatus", status(turn)},
         {"QuestSetting", object({{"Id", 1},
                                  {"StartTime", turn.realm.date(-24)},
                                  {"EndTime", turn.realm.date(72)},
                                  {"GuildQuestPoint", 300},
                                  {"GuildQuestRewardList", lines("GroupId ReqQuestPoint ResourceType1 ResourceId1 Qty1",
                                                                 {"1 500 PIBOCOIN 0 50", "1 100 CASH 0 5000"})}})}});
}

static Json bonus(Turn& turn)
{
    // The 20 Pibocoin are taken only if UsePibocoin isn't 0. Both bonus methods come here and get
    // the same reply, the guild's detail with ActivityStatus added beside it.
    if (turn.number("UsePibocoin")) turn.me.pay("Pibocoin", 20);
    Json made = ownDetail(turn);
    made.add("ActivityStatus", status(turn));
    return made;
}

static Json supply(Turn& turn)
{
    // Each SupplyTypeId has a row of its own. Start and receive both write the three units and an
    // arrival half an hour ahead; what tells them apart is Received, 0 or 1, and the reply, empty
    // at the start and the guild's detail at the end.
    Row& run = turn.me.row("PlayerGuildSupplyInfo", turn.number("SupplyTypeId"));
    const bool begins = turn.method == "SupplyStart";
    for (const char* unit : {"CharInfoIdA", "CharInfoIdB", "CharInfoIdC"}) run.set(unit, turn.number(unit));
    run.set("ArriveTime", turn.realm.date(0.5));
    run.set("Received", begins ? 0 : 1);
    return begins ? object() : ownDetail(turn);
}

static Json front(Turn& turn)
{
    const std::string goods = "ResourceType ResourceId Qty";
    // The second figure of BossHPDisplay, 40, is also what StartGBFBattle and
    // GetGBFSingleBossRecord answer, so the three should change together.
    return object(
        {{"ActivityStatus", status(turn)},
         {"GuildBattleFrontSetting", object({{"BattleFrontId", 7011},
                                             {"StartTime", turn.realm.date(-24)},
                                             {"EndTime", turn.realm.date(72)},
                                             {"StageRewardEasy", lines(goods, {"CASH 0 5000"})},
                                             {"StageRewardNormal", lines(goods, {"CASH 0 9000"})},
                                             {"StageRewardHard", lines(goods, {"ITEM 3035 50"})}})},
         {"GuildBattleFrontOverviewRecord",
          object({{"BossHPDisplay", list({0, 40, 100, 100, 100, 100, 100, 100, 100})},
                  {"GuildDamageRecord", lines("MemberFriendCode DamageDeal", {"200001 5000", "200002 3000"})}})}});
}

static Json units(Turn&) { return lines("CharInfoId ResCount IsDead", {"1003 0 0", "1004 1 0"}); }

static Json startFront(Turn& turn)
{
    // Called only for its refusal: a player without a guild gets 560 before any battle is opened.
    own(turn);
    return object({{"BattleRecordId", std::to_string(turn.realm.openBattle(turn.me))},
                   {"BossHPDisplay", 40},
                   {"StageId", 70111},
                   {"BonusDamage", 10}});
}

static Json finishFront(Turn& turn)
{
    // The id was handed out as text by startFront. If it is absent or can't be read as a number, 0
    // goes to closeBattle.
    turn.realm.closeBattle(turn.me, turn.data["BattleRecordId"].as<uint32_t>().value_or(0));
    // Whole-number division: a DamageRecord of 12345 gains 1234, and anything below 10 gains 0.
    // Item 3035 is what the GuildShop takes as its price.
    return object({{"BossHPDisplay", 25},
                   {"ScoreGain", turn.number("DamageRecord") / 10},
                   {"RewardItemArray", turn.me.give({{"ITEM", 3035, 10}})}});
}

// ---- the war over planets

static Json warGuilds(Turn& turn)
{
    // Each guild sits on the planet that has its own id, hence the id twice in a row. table()
    // takes the fields one by one, so a guild name with a space in it remains one field.
    std::vector<std::vector<std::string>> rows;
    for (const auto& [id, guild] : turn.realm.guilds)
        rows.push_back({std::to_string(id), guild.name, std::to_string(guild.level), "1", std::to_string(id), "50000",
                        std::to_string(guild.members.size())});
    return table("GuildId Name Level ServerId PlanetId GuildBattlePoint GuildMemberCount", rows);
}

static Json warTeam(Turn& turn)
{
    // Getting and setting the team both end here. The reply is the first neighbour's team under
    // the player's id and doesn't depend on what was sent.
    Json mine = turn.realm.team(turn.realm.neighbours()[0]);
    mine.add("PlayerId", turn.me.id);
    return object({{"XServerGuildWarTeam", mine}});
}

static Json warAttack(Turn& turn)
{
    // The cast comes before the remainder, so even a negative id yields an index from 0 to 11; 30
    // gives 6. The realm must have at least twelve neighbours.
    const Json other = turn.realm.team(turn.realm.neighbours()[size_t(turn.number("TargetPlayerId")) % 12]);
    return object({{"PlayerEnergy", 4},
                   {"BattleResult", object({{"AttackTeam", other},
                                            {"DefendTeam", other},
                                            {"TurnDetail", lines("WinSide DamageReceive", {"0 50", "0 60", "0 70"})},
                                            {"WinSide", 0}})}});
}

// A key is the group and the method with one space between. SendGuildMessage and GetGuildMessage
// are not here but with the chat in PLAYER_REPLIES.
const Replies GUILD_REPLIES{
    {"Guild CreateGuild", create},
    {"Guild EditDetail", create},
    {"Guild GuildLevelUp",
     [](Turn& turn) {
         ++own(turn).level;
         return ownDetail(turn);
     }},
    {"Guild GetGuildDetail", ownDetail},
    {"Guild GetGuildDetailById",
     [](Turn& turn) {
         // Any guild can be looked at, membership or not; only an unknown id is refused.
         const auto guild = turn.realm.guilds.find(turn.number("GuildId"));
         if (guild == turn.realm.guilds.end()) throw Refusal{562};
         return detail(turn, guild->second);
     }},
    {"Guild SearchGuild", search},
    {"Guild RequestJoin", join},
    {"Guild RefuseInvite", nothing},
    {"Guild Leave", leave},
    {"Guild SendInvite", nothing},
    {"Guild ResponseRequest", manage},
    {"Guild KickMember", manage},
    {"Guild SwitchLeader", manage},
    {"Guild EditMemberRank", manage},
    {"Guild GetGuildLog",
     [](Turn& turn) {
         return object({{"GuildLog", table("LogTypeIndex Time GuildRank PlayerName TargetGuildRank TargetName",
                                           {{"3", turn.realm.date(-5), "0", "Tasu", "0", ""}})}});
     }},

    {"Guild GetGuildActivityDetail", activity},
    {"Guild GetGuildActivityQuestReward",
     [](Turn& turn) {
         // The gift is the one listed for 100 points in activity(). give() returns what the reply
         // shows as Resources.
         return object({{"Resources", turn.me.give({{"CASH", 0, 5000}})}});
     }},
    {"Guild StartGuildActivityQuestBonus", bonus},
    {"Guild StartGuildBattleFrontBonus", bonus},
    {"Guild SupplyStart", supply},
    {"Guild SupplyReceive", supply},
    {"Guild GetBattleFrontDetail", front},
    {"Guild GetGBFSingleBossRecord",
     [](Turn& turn) {
         return object({{"BossHPDisplay", 40},
                        {"BossDamageRecord", lines("MemberFriendCode DamageDeal", {"200001 5000"})},
                        {"PlayerUnitHistory", units(turn)}});
     }},
    {"Guild StartGBFBattle", startFront},
    {"Guild FinishGBFBattle", finishFront},
    {"Guild GBFGuildMasterActiveReset", ownDetail},
    {"Guild GBFPlayerUnitRevive",
     [](Turn& turn) {
         return object({{"PlayerUnitHistory", units(turn)}});
     }},
    {"Guild GuildRecoverXServerBossEnergy", ownDetail},

    {"Guild GuildXServerWarQueryEventDetail",
     [](Turn& turn) {
         // guildWar() builds all its sections anew, and one is picked by its key; a key renamed
         // there has to be renamed here.
         return object({{"XServerGuildWarEventDetail", turn.realm.guildWar()["XServerGuildWarEventDetail"]}});
     }},
    {"Guild GuildXServerWarQueryPlanetList",
     [](Turn& turn) {
         return object({{"XServerGuildWarPlanetList", turn.realm.guildWar()["XServerGuildWarPlanetList"]}});
     }},
    {"Guild GuildXServerWarQueryRewardList",
     [](Turn& turn) {
         // The group id is sent back as asked, and the reward is the same for every group.
         // GuildXServerWarGetReward gives these 200 PIBOCOIN.
         return object({{"XServerGuildWarRewardGroup",
                         object({{"Info", object({{"RewardGroupId", turn.number("RewardGroupId")}})},
                                 {"RewardList", lines("ResourceType ResourceId Qty", {"PIBOCOIN 0 200"})}})}});
     }},
    {"Guild GuildXServerWarGetPlayerTeam", warTeam},
    {"Guild GuildXServerWarSetPlayerTeam", warTeam},
    {"Guild GuildXServerWarApply", nothing},
    {"Guild GuildXServerWarGetGuildDetail",
     [](Turn& turn) {
         return object({{"MyGuild", object({{"GuildId", 1}, {"Name", "Lantern Keepers"}, {"PlanetId", 1}})},
                        {"PlanetGuild", warGuilds(turn)}});
     }},
    {"Guild GuildXServerWarGetOccupationGuildDetail",
     [](Turn& turn) {
         return object({{"HasResult", 1}, {"PlanetGuild", warGuilds(turn)}});
     }},
    {"Guild GuildXServerWarQueryGuildList",
     [](Turn& turn) {
         return object({{"GuildList", warGuilds(turn)}});
     }},
    {"Guild GuildXServerWarQueryPlanetPlayerList",
     [](Turn&) {
         // The fields of a lines() row are parted by spaces, so the guild's name is written with
         // an underscore to stay one field.
         return object({{"PlanetPlayerList", lines("PlayerId GuildId GuildName PlanetId ServerId PlayerName",
                                                   {"7 1 Lantern_Keepers 1 1 Korrin"})}});
     }},
    {"Guild GuildXServerWarQueryPlanetBattleLog",
     [](Turn&) {
         return object(
             {{"PlanetBattleLog",
               lines("PlanetId AttackerGuildName AttackerPlayerName DefenderGuildName DefenderPlayerName Result",
                     {"1 Lantern_Keepers Korrin Night_Boat Tasu 1"})}});
     }},
    {"Guild GuildXServerWarGetReward",
     [](Turn& turn) {
         return object({{"Resources", turn.me.give({{"PIBOCOIN", 0, 200}})}});
     }},
    {"Guild GuildXServerWarQueryPlayerEnergy",
     [](Turn&) {
         // A fixed figure, like the 4 that warAttack answers; neither is kept anywhere.
         return object({{"PlayerEnergy", 5}});
     }},
    {"Guild GuildXServerWarAttack", warAttack},
};
