/*
 * Carries out the commands of the "Guild" controller, from founding a guild to its quest, supply
 * runs, battle front and planet war. GUILD_REPLIES ties each command name to a handler, which
 * takes a Turn and returns the JSON that GameServer::run() puts under the method's name. Most
 * handlers start by finding a guild through own() or named(), leave through refuseUnless() when a
 * condition fails, and then change the guild or the account in place. Since run() restores both
 * after a refusal, some handlers pay or insert first and check later. Many end with detailOf(),
 * which sends the whole guild again.
 */
#include "engine/data/date.h"
#include "game/core/config/game_config.h"
#include "game/tables/guild_info.h"
#include "replies.h"
#include "teams.h"

// Ranks are compared as numbers, so they must keep rising in this order. A rank of 1 can come
// about through EditMemberRank; it has no more rights here than a member.
static constexpr int MEMBER = 0, OFFICER = 2, MASTER = GameConfig::GUILD_MASTER_RANK;

// ---- a guild as its members see it

Json Guild::overview() const
{
    // A level without a row in the table is shown with 20 places, where rightsOf() refuses
    // instead.
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(level);
    return object({{"Id", id},
                   {"Name", name},
                   {"Level", level},
                   {"IconId", icon},
                   {"MemberCount", int(members.size())},
                   {"MemberMaxCount", rights ? rights->memberMaxCount : 20},
                   {"Desc", desc},
                   {"GuildResource", resource},
                   {"RecruitSetting", recruitSetting},
                   {"RecruitLimitLevel", recruitLevel},
                   {"Createon", "2026-01-01 08:00:00"}});
}

Json Guild::status(const Realm& realm) const
{
    // date() takes hours from now, while ends are kept in seconds: an end 1800 seconds ahead
    // becomes 0.5.
    const auto until = [&](double end) { return realm.date((end - realm.now()) / 3600); };
    // An end of 0 is sent as a minute ago, so that it reads as a bonus that is over.
    return object({{"GuildQuestBonusEndTime", until(questBonusEnd ? questBonusEnd : realm.now() - 60)},
                   {"GuildBattleFrontBonusCount", frontBonuses},
                   {"GuildBattleFrontBonusEndTime", until(frontBonusEnd ? frontBonusEnd : realm.now() - 60)}});
}

Json Realm::invitations() const
{
    // Computed from the ids and not from stored invitations: guilds whose id leaves 1 when divided
    // by 3, such as 1, 4 and 7, are listed.
    std::vector<std::vector<std::string>> rows;
    for (const auto& [id, guild] : guilds)
        if (id % 3 == 1)
            rows.push_back({std::to_string(id), guild.name, std::to_string(guild.level), std::to_string(guild.icon),
                            std::to_string(guild.members.size()), "30", guild.desc, "1", "1", "0"});
    return table("Id Name Level IconId MemberCount MemberMaxCount Desc RecruitSetting RecruitLimitLevel "
                 "RecruitLimitBattlePoint",
                 rows);
}

static Json detailOf(Turn& turn, const Guild& guild)
{
    std::vector<std::vector<std::string>> members;
    for (const auto& [code, rank] : guild.members) {
        // A code that the realm doesn't know is left out of the list, though MemberCount in the
        // overview still counts it.
        const std::optional<Person> one = turn.realm.person(code);
        if (!one) continue;
        // The order must follow the column names given to table() below. The guild points are
        // seven times the level, so level 30 shows 210, and lastSeen is moved 8 hours ahead before
        // it is written as a date.
        members.push_back({std::to_string(code), one->name, std::to_string(one->level), std::to_string(one->vip),
                           std::to_string(one->face), std::to_string(rank), std::to_string(one->level * 7), "1",
                           std::to_string(one->level), Date::fromUnix(one->lastSeen + 8 * 3600).text()});
    }
    std::vector<Json> requests;
    for (int code : guild.requests)
        if (turn.realm.person(code)) requests.push_back(turn.realm.profileOf(code));
    return object({{"GuildOverview", guild.overview()},
                   {"GuildMemberList", table("FriendCode Nickname Level VipLevel FaceIconId GuildRank GuildPoint "
                                             "GuildQuestId GuildQuestPoint LastUpdateTime",
                                             members)},
                   {"GuildRequestList", list(requests)},
                   {"BattlePoint", teamOf(turn.me, {}).points()}});
}

// Without a guild the screens open as for somebody who looks for one.
static Guild& own(Turn& turn, int rank = MEMBER)
{
    Guild* guild = turn.realm.guildOf(turn.me);
    refuseUnless(guild, Refusal::NO_GUILD);
    // Higher ranks pass as well. Handlers that need nothing but this check call own() and ignore
    // the result.
    refuseUnless(guild->members[turn.me.own("FriendCode")] >= rank);
    return *guild;
}

static Json ownDetail(Turn& turn) { return detailOf(turn, own(turn)); }

static void spend(Guild& guild, int resource)
{
    // Checked before subtracting, so the store can't fall below zero here; having exactly the
    // price is enough.
    refuseUnless(guild.resource >= resource, Refusal::GUILD_TOO_POOR);
    guild.resource -= resource;
}

static const GuildLevelInfo& rightsOf(const Guild& guild)
{
    const auto* rights = StaticResManager::GetInfoByID<GuildLevelInfo>(guild.level);
    refuseUnless(rights);
    return *rights;
}

// Adds a line to the guild's log, with the ranks as they are at this moment, so call it after the
// change that it reports. The caller must be a member already, because looking up the rank with []
// would otherwise add them.
static void note(Turn& turn, Guild& guild, int type, int target = 0)
{
    const std::optional<Person> other = turn.realm.person(target);
    // The target is looked up with contains() first: [] would make a member of whoever is not in
    // the guild.
    addLine(guild.log,
            {std::to_string(type), turn.realm.date(), std::to_string(guild.members[turn.me.own("FriendCode")]),
             turn.me.name(), std::to_string(guild.members.contains(target) ? guild.members.at(target) : 0),
             other ? other->name : ""});
}

// ---- making, finding, joining

static void describe(Turn& turn, Guild& guild)
{
    const std::string name = turn.text("GuildName");
    refuseUnless(!name.empty());
    // Names are unique among guilds. The guild itself is passed over, so an edit may keep its
    // name. All checks come before the first field is set.
    for (const auto& [id, other] : turn.realm.guilds)
        refuseUnless(id == guild.id || other.name != name, Refusal::HAS_GUILD);
    guild.name = name;
    guild.desc = turn.text("GuildDesc");
    guild.icon = turn.number("IconId");
    guild.recruitSetting = turn.number("RecruitSetting");
    guild.recruitLevel = turn.number("RecruitLimitLevel");
}

static Json create(Turn& turn)
{
    refuseUnless(!turn.realm.guildOf(turn.me), Refusal::HAS_GUILD);
    refuseUnless(turn.me.own("Level") >= GameConfig::CREATE_GUILD_LEVEL_LIMIT, Refusal::LEVEL_TOO_LOW);
    // Paid before describe() has accepted the name. If that refuses, run() gives the money back
    // and removes the new guild.
    turn.me.pay({"PIBOCOIN", 0, 500});
    // One above the highest id, so after 1, 2 and 5 comes 6. The map must hold a guild for
    // rbegin() to be valid.
    const int id = turn.realm.guilds.rbegin()->first + 1;
    Guild& guild = turn.realm.guilds[id] = {id, "", "", 1};
    guild.members[turn.me.own("FriendCode")] = MASTER;
    describe(turn, guild);
    return detailOf(turn, guild);
}

static Json edit(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    describe(turn, guild);
    return detailOf(turn, guild);
}

static Json levelUp(Turn& turn)
{
    Guild& guild = own(turn, MASTER);
    // The row of the next level holds the price of reaching it: a guild of level 3 pays what row 4
    // asks. Without such a row the top is reached and the command is refused.
    const auto* next = StaticResManager::GetInfoByID<GuildLevelInfo>(guild.level + 1);
    refuseUnless(next);
    spend(guild, next->reqResource);
    ++guild.level;
    return detailOf(turn, guild);
}

static Json search(Turn& turn)
{
    // SearchType 0 lists every guild, other types just the one with the given id. An unknown id
    // gives an empty list and no refusal.
    Json found = Json::array();
    for (const auto& [id, guild] : turn.realm.guilds)
        if (turn.number("SearchType") == 0 || id == turn.number("GuildId")) found.append(guild.overview());
    return object({{"GuildResultList", found}});
}

static Guild& named(Turn& turn)
{
    // Uses find() because [] would create a guild for an unknown id.
    const auto guild = turn.realm.guilds.find(turn.number("GuildId"));
    refuseUnless(guild != turn.realm.guilds.end());
    return guild->second;
}

static Json join(Turn& turn)
{
    Guild& guild = named(turn);
    refuseUnless(!turn.realm.guildOf(turn.me), Refusal::HAS_GUILD);
    refuseUnless(int(guild.members.size()) < rightsOf(guild).memberMaxCount, Refusal::GUILD_FULL);
    // A recruitSetting of 2 lets nobody in and is answered like a level that is too low. With 0
    // the player is put among the requests and waits for an officer; other settings let them in at
    // once.
    refuseUnless(turn.me.own("Level") >= guild.recruitLevel && guild.recruitSetting != 2, Refusal::LEVEL_TOO_LOW);
    if (guild.recruitSetting == 0) {
        guild.requests.insert(turn.me.own("FriendCode"));
        return object({{"Result", "Waiting"}});
    }
    guild.members[turn.me.own("FriendCode")] = MEMBER;
    return detailOf(turn, guild);
}

// Somebody must hold the keys.
static Json leave(Turn& turn)
{
    Guild& guild = own(turn);
    // Read before the erase, which removes the rank together with the member.
    const int rank = guild.members[turn.me.own("FriendCode")];
    guild.members.erase(turn.me.own("FriendCode"));
    // The last one to leave takes the guild along, and `guild` must not be used after that. When
    // the master leaves, the highest remaining rank follows; among equals it is the first in the
    // map.
    if (guild.members.empty())
        turn.realm.guilds.erase(guild.id);
    else if (rank == MASTER)
        std::ranges::max_element(guild.members, {}, &std::pair<const int, int>::second)->second = MASTER;
    return object();
}

// ---- members

static Json manage(Turn& turn)
{
    // Serves four commands, told apart by turn.method. All of them need an officer.
    Guild& guild = own(turn, OFFICER);
    const int me = turn.me.own("FriendCode"), target = turn.number("TargetFriendCode");
    if (turn.method == "ResponseRequest") {
        // erase() returns how many it removed, so an answer to somebody who never asked is
        // refused.
        refuseUnless(guild.requests.erase(target));
        if (turn.number("IsAccept")) {
            // Checked again here, because places may have been filled since the request was made.
            // A refusal also puts the request back, through run().
            refuseUnless(int(guild.members.size()) < rightsOf(guild).memberMaxCount, Refusal::GUILD_FULL);
            guild.members[target] = MEMBER;
            note(turn, guild, 3, target);
        }
        return detailOf(turn, guild);
    }
    // The target must rank strictly below the caller, which rules out equals and the caller too.
    refuseUnless(guild.members.contains(target) && guild.members[target] < guild.members[me]);
    // SwitchLeader swaps the ranks, so the old master takes over the target's. Otherwise RankDiff
    // is added and kept between MEMBER and one below the caller: an officer of rank 2 who adds 5
    // to a rank 0 gets 1. The officer check above keeps the upper bound from falling below the
    // lower.
    if (turn.method == "KickMember")
        guild.members.erase(target);
    else if (turn.method == "SwitchLeader")
        own(turn, MASTER), std::swap(guild.members[target], guild.members[me]);
    else
        guild.members[target] =
            std::clamp(guild.members[target] + turn.number("RankDiff"), MEMBER, guild.members[me] - 1);
    return detailOf(turn, guild);
}

// ---- the quest

static const char* const STEPS = "GroupId ReqQuestPoint ResourceType1 ResourceId1 Qty1 ResourceType2 ResourceId2 Qty2";
// The same for every guild. With 620 points the steps at 100, 300 and 600 can be claimed, those at
// 1000 and 1500 can't.
static constexpr int QUEST_POINTS = 620;
// Each step has exactly two gifts, because STEPS has columns for two.
static const std::vector<std::pair<int, std::vector<Gift>>> QUEST{{100, {{"CASH", 0, 5000}, {"ITEM", 3035, 20}}},
                                                                  {300, {{"ENERGY", 0, 30}, {"ITEM", 3035, 40}}},
                                                                  {600, {{"PIBOCOIN", 0, 50}, {"ITEM", 3035, 60}}},
                                                                  {1000, {{"ITEM", 3033, 1}, {"ITEM", 3035, 100}}},
                                                                  {1500, {{"ITEM", 3075, 2}, {"ITEM", 3035, 200}}}};

static Json activity(Turn& turn)
{
    std::vector<std::string> rows;
    for (const auto& [points, gifts] : QUEST) {
        // Builds one row in the column order of STEPS; the first becomes "1 100 CASH 0 5000 ITEM
        // 3035 20".
        rows.push_back("1 " + std::to_string(points));
        for (const Gift& gift : gifts)
            rows.back() += " " + gift.type + " " + std::to_string(gift.id) + " " + std::to_string(gift.qty);
    }
    // Start and end are counted from the present moment, so the quest is under way whenever
    // somebody asks.
    return object({{"ActivityStatus", own(turn).status(turn.realm)},
                   {"QuestSetting", object({{"Id", 1},
                                            {"StartTime", turn.realm.date(-24)},
                                            {"EndTime", turn.realm.date(72)},
                                            {"GuildQuestPoint", QUEST_POINTS},
                                            {"GuildQuestRewardList", lines(STEPS, rows)}})}});
}

// The note names the quest and holds the last step.
static Json questReward(Turn& turn)
{
    const int points = turn.number("TargetQuestPoint");
    const auto step = std::ranges::find(QUEST, points, &std::pair<int, std::vector<Gift>>::first);
    // The number must be a step of the table and must be reached: 600 passes, 250 is no step, and
    // 1000 is still too far.
    refuseUnless(step != QUEST.end() && points <= QUEST_POINTS);
    Row& taken = turn.me.row("PlayerRecordSimpleInfo", 4);
    // One number stands for all steps taken, so they have to be claimed in rising order: after
    // 300, the step at 100 counts as taken.
    refuseUnless(taken.number("RewardedFlag") < points, Refusal::TAKEN);
    taken.set("RecordFlag", 1);
    taken.set("RewardedFlag", points);
    return won(turn, step->second);
}

static Json bonus(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    const GuildLevelInfo& rights = rightsOf(guild);
    const bool isQuest = turn.method == "StartGuildActivityQuestBonus", isPaid = turn.number("UsePibocoin");
    // The price depends on how many front bonuses the guild has started, and stays at the last
    // entry. With three prices, counts 0, 1 and 2 pick them in turn and 5 picks the third. An
    // empty list costs nothing.
    const auto price = [&](const std::vector<int>& prices) {
        return prices.empty() ? 0 : prices[std::min(size_t(guild.frontBonuses), prices.size() - 1)];
    };
    // Either the officer pays from their own account or the guild from its resources. The bonus
    // then ends an hour from now; time left from an earlier one is not added.
    if (isPaid)
        turn.me.pay(
            {"PIBOCOIN", 0, isQuest ? rights.activityQuestBonusPiboCost : price(rights.activityGBFBonusPiboCost)});
    else
        spend(guild, isQuest ? rights.activityQuestBonusResourceCost : price(rights.activityGBFBonusResourceCost));
    (isQuest ? guild.questBonusEnd : guild.frontBonusEnd) = turn.realm.now() + 3600;
    // Adds 1 for a front bonus and 0 for a quest bonus. It must follow the payment, which reads
    // the old count.
    guild.frontBonuses += !isQuest;
    Json made = detailOf(turn, guild);
    made.add("ActivityStatus", guild.status(turn.realm));
    return made;
}

// ---- supply runs. Here an hour of them is a minute.

static Json startSupply(Turn& turn)
{
    own(turn);
    const GuildSupplyInfo& path = infoOf<GuildSupplyInfo>(turn, "SupplyTypeId");
    // One run of each type at a time: the last must have been received before the next can start.
    const Row* last = turn.me.find("PlayerGuildSupplyInfo", path.supplyTypeId);
    refuseUnless(!last || last->number("Received") > 0, Refusal::TAKEN);
    turn.me.pay({"PIBOCOIN", 0, path.reqPiboCoinCost});
    turn.me.pay({"CASH", 0, path.reqCashCost});
    Row& run = turn.me.row("PlayerGuildSupplyInfo", path.supplyTypeId);
    int seconds = path.basicDurationInMinutes * 60;
    // Each seat with a unit that the player owns shortens the run by an amount that depends on the
    // unit's level. Other seats save no time.
    for (const char* seat : {"CharInfoIdA", "CharInfoIdB", "CharInfoIdC"}) {
        run.set(seat, turn.number(seat));
        if (const Row* unit = turn.me.find("PlayerUnitInfo", turn.number(seat)))
            seconds -= GameConfig::GetResouresTarvexLevelTimeScale(unit->number("Level"));
    }
    run.set("SupplyResource", path.basicResourceEarn);
    // At least 60 seconds remain, however strong the crew. Dividing by 3600 gives hours, and by 60
    // again the faster clock: a run of 120 minutes without savings takes 2 minutes, the shortest
    // takes one second.
    run.set("ArriveTime", turn.realm.date(std::max(seconds, 60) / 3600.0 / 60));
    // Marks the run as open again, which receiveSupply() needs and which blocks another start.
    run.set("Received", 0);
    turn.me.did("GUILD_SUPPLY_COUNT");
    return object();
}

static Json receiveSupply(Turn& turn)
{
    Guild& guild = own(turn);
    Row& run = turn.me.row("PlayerGuildSupplyInfo", turn.number("SupplyTypeId"));
    // The resource must be above 0, so a row without a run gives nothing. Received keeps the same
    // run from paying twice.
    refuseUnless(run.number("SupplyResource") > 0 && run.number("Received") == 0 &&
                 turn.realm.hasCome(run.text("ArriveTime")));
    run.set("Received", 1);
    // The full amount goes to both sides: a run worth 100 gives the player 100 coins and the guild
    // 100 resource.
    turn.me.give({{"ITEM", GameConfig::GUILD_COIN_ITEM_ID, run.number("SupplyResource")}});
    guild.resource += run.number("SupplyResource");
    return detailOf(turn, guild);
}

// ---- the battle front

static Json damages(const Guild& guild, int share)
{
    // Made up from the order of the members: the first gets the whole share, the second a half,
    // the third a third. With 90000 that is 90000, 45000 and 30000. The list stops after 12 rows.
    std::vector<std::string> rows;
    for (const auto& [code, rank] : guild.members)
        if (rows.size() < 12) rows.push_back(std::to_string(code) + " " + std::to_string(share / (rows.size() + 1)));
    return lines("MemberFriendCode DamageDeal", rows);
}

static Json front(Turn& turn)
{
    const Guild& guild = own(turn);
    std::vector<Json> health(guild.bosses.begin(), guild.bosses.end());
    return object({{"ActivityStatus", guild.status(turn.realm)},
                   {"GuildBattleFrontSetting", turn.realm.guildFront()},
                   {"GuildBattleFrontOverviewRecord",
                    object({{"BossHPDisplay", list(health)}, {"GuildDamageRecord", damages(guild, 90000)}})}});
}

// Machines that fought here; one that is down must be mended before it comes back.
static Json wearOf(Turn& turn)
{
    // Two notes are kept for each machine: "Down" with its id says whether it is down, "Mended"
    // with its id how often it was mended. "Down1203" gives the id 1203, so no other kind of note
    // may start with "Down".
    std::vector<std::string> rows;
    for (const auto& [name, count] : turn.me.notes.values())
        if (name.starts_with("Down"))
            rows.push_back(name.substr(4) + " " + std::to_string(turn.me.notes.number("Mended" + name.substr(4))) +
                           " " + count);
    return lines("CharInfoId ResCount IsDead", rows);
}

static int& bossOf(Turn& turn, Guild& guild)
{
    const int boss = turn.number("BossIndex");
    refuseUnless(boss >= 0 && boss < int(guild.bosses.size()));
    // Returned by reference, so that finishFront() can lower the health in the guild itself.
    return guild.bosses[size_t(boss)];
}

static int frontStage(int boss)
{
    const auto* front = StaticResManager::GetInfoByID<GuildBattleFrontInfo>(7011);
    refuseUnless(front);
    // Bosses 0 to 2 are easy, 3 to 5 normal and the rest hard, and the remainder by 3 picks the
    // stage within the group: boss 4 has the second normal stage.
    const auto& stages = boss < 3 ? front->EasyStageInfos : boss < 6 ? front->NormalStageInfos : front->HardStageInfos;
    // The list may be too short or hold a null entry; both are refused before the pointer is used.
    refuseUnless(size_t(boss % 3) < stages.size() && stages[size_t(boss % 3)]);
    return stages[size_t(boss % 3)]->stageId;
}

static Json startFront(Turn& turn)
{
    Guild& guild = own(turn);
    // A copy, since starting a fight doesn't hurt the boss.
    const int health = bossOf(turn, guild);
    refuseUnless(health > 0, Refusal::FRONT_BOSS_DOWN);
    // A single machine that is down refuses the whole line-up.
    for (int unit : turn.numbers("CharInfoIds")) refuseUnless(turn.me.notes.number("Down" + std::to_string(unit)) == 0);
    turn.me.did("GUILD_BATTLE_FRONT_COUNT");
    const uint32_t battle = turn.realm.openBattle(turn.me, frontStage(turn.number("BossIndex")));
    // Kept for finishFront(), which takes from it the machine that goes down.
    turn.me.lineUps["Front"] = {turn.numbers("CharInfoIds"), {}};
    return object({{"BattleRecordId", std::to_string(battle)},
                   {"BossHPDisplay", health},
                   {"StageId", turn.me.stage},
                   {"BonusDamage", guild.frontBonusEnd > turn.realm.now() ? 10 : 0}});
}

static Json finishFront(Turn& turn)
{
    closeBattle(turn);
    Guild& guild = own(turn);
    int& health = bossOf(turn, guild);
    // The damage is what the game reports; a negative number counts as 0.
    const int damage = std::max(turn.number("DamageRecord"), 0);
    // Every fight takes 5 to 30 points: 50000 damage takes 25, no damage takes 5, and 100000 would
    // make 50 but takes 30. The health stops at 0, which startFront() refuses.
    health = std::max(health - std::clamp(damage / 2000, 5, 30), 0);
    if (const auto& units = turn.me.lineUps["Front"].units; !units.empty()) // the first bore the brunt
        turn.me.notes.set("Down" + std::to_string(units[0]), 1);
    return object(
        {{"BossHPDisplay", health},
         {"ScoreGain", damage / 10},
         {"RewardItemArray", turn.me.give({{"ITEM", GameConfig::GUILD_COIN_ITEM_ID, 10}, {"CASH", 0, 5000}})}});
}

static Json mend(Turn& turn)
{
    const std::string unit = std::to_string(turn.number("CharInfoId"));
    refuseUnless(turn.me.notes.number("Down" + unit) > 0);
    // The number of earlier repairs sets the price, and the currency too: the first is paid in
    // CASH, later ones in PIBOCOIN. It is read before the count goes up.
    const int times = turn.me.notes.number("Mended" + unit);
    turn.me.pay({times ? "PIBOCOIN" : "CASH", 0, GameConfig::GetGuildEventStageReviveCost(times)});
    // Set to 0 and not removed, so wearOf() still lists the machine with its number of repairs.
    turn.me.notes.set("Down" + unit, 0);
    turn.me.notes.add("Mended" + unit, 1);
    return object({{"PlayerUnitHistory", wearOf(turn)}});
}

static Json resetFront(Turn& turn)
{
    Guild& guild = own(turn, MASTER);
    // Paid from the guild's resources, so a poor guild is refused before any boss is restored. All
    // bosses then return to 100.
    spend(guild, 8000);
    guild.bosses.fill(100);
    return detailOf(turn, guild);
}

static Json supplyBoss(Turn& turn)
{
    Guild& guild = own(turn, OFFICER);
    // The guild pays, but the energy goes into the notes of the officer who asked.
    spend(guild, GUILD_BOSS_SUPPLY);
    turn.me.notes.add("XServerBossEnergy", 1);
    return detailOf(turn, guild);
}

// ---- the war over planets

static Json warGuilds(Turn& turn)
{
    // Server, planet and score are derived from the id: guild 8 is on server 2 and planet 3 with a
    // score of 1125. Ranks start at 0 and follow the ids, so scores don't rise down the list. An
    // id of 0 would divide by zero.
    std::vector<std::vector<std::string>> rows;
    for (const auto& [id, guild] : turn.realm.guilds)
        rows.push_back({std::to_string(id), guild.name, std::to_string(guild.level), std::to_string(guild.icon),
                        std::to_string(1 + id % 7), std::to_string(1 + id % 6), "50000",
                        std::to_string(guild.members.size()), std::to_string(rows.size()), std::to_string(9000 / id)});
    return table("GuildId Name Level IconId ServerId PlanetId GuildBattlePoint GuildMemberCount Rank Score", rows);
}

// The player's own; before he has chosen anybody, the party that he fights with.
Json Realm::guildWarTeam(const Account& account) const
{
    // find() leaves the account as it is; [] would add an empty line-up and doesn't work on a
    // const account.
    const auto chosen = account.lineUps.find("GuildWar");
    Json team = teamOf(account, chosen == account.lineUps.end() ? LineUp() : chosen->second).json();
    team.add("PlayerId", account.id);
    team.add("PlayerServerId", account.own("ServerId"));
    return team;
}

static Json warTeam(Turn& turn)
{
    // Setting stores the choice first, and then both commands answer with the resulting team.
    if (turn.method == "GuildXServerWarSetPlayerTeam")
        turn.me.lineUps["GuildWar"] = {turn.numbers("CharInfoIds"), turn.numbers("PilotInfoIds")};
    return object({{"XServerGuildWarTeam", turn.realm.guildWarTeam(turn.me)}});
}

static Json warPlayers(Turn& turn)
{
    std::vector<std::vector<std::string>> rows;
    // Neighbours without a guild have 0 there and are passed over. Planet and server use the same
    // formulas as warGuilds(), so the two lists agree on where a guild is.
    for (const Neighbour& neighbour : turn.realm.neighbours())
        if (neighbour.guild)
            rows.push_back({std::to_string(neighbour.friendCode), std::to_string(neighbour.guild),
                            turn.realm.guilds[neighbour.guild].name, std::to_string(1 + neighbour.guild % 6),
                            std::to_string(1 + neighbour.guild % 7), neighbour.name});
    return object({{"PlanetPlayerList", table("PlayerId GuildId GuildName PlanetId ServerId PlayerName", rows)}});
}

static Json warAttack(Turn& turn)
{
    const Neighbour* other = turn.realm.neighbour(turn.number("TargetPlayerId"));
    refuseUnless(other && turn.me.notes.number("GuildWarEnergy") > 0);
    // The attack costs one energy whether it is won or lost.
    turn.me.notes.add("GuildWarEnergy", -1);
    return object({{"PlayerEnergy", turn.me.notes.number("GuildWarEnergy")},
                   {"BattleResult", decide(teamOf(turn.me, turn.me.lineUps["GuildWar"]), teamOf(*other)).json}});
}

static Reply part(const char* name)
{
    // The lambda keeps the pointer and not the text, so `name` must outlive the table, as a string
    // literal does.
    return [=](Turn& turn) { return object({{name, turn.realm.guildWar()[name]}}); };
}

// Keys are the controller and the method with a space between, as GameServer looks them up.
// manage(), bonus() and warTeam() compare turn.method with these names, so a renamed key must be
// changed there as well.
const Replies GUILD_REPLIES{
    {"Guild CreateGuild", create},
    {"Guild EditDetail", edit},
    {"Guild GuildLevelUp", levelUp},
    {"Guild GetGuildDetail", ownDetail},
    {"Guild GetGuildDetailById", [](Turn& turn) { return detailOf(turn, named(turn)); }},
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
         // A copy, so the rows added below go into the reply and not into the guild's log.
         std::vector<std::vector<std::string>> rows = own(turn).log;
         // Four older entries follow the real ones. The hours also pick the names: 5, 20, 30 and
         // 51 give neighbours 5, 8, 6 and 3, so there must be at least 9 neighbours.
         for (int hours : {5, 20, 30, 51})
             rows.push_back(
                 {"3", turn.realm.date(-hours), "0", turn.realm.neighbours()[size_t(hours) % 12].name, "0", ""});
         return object(
             {{"GuildLog", table("LogTypeIndex Time GuildRank PlayerName TargetGuildRank TargetName", rows)}});
     }},

    {"Guild GetGuildActivityDetail", activity},
    {"Guild GetGuildActivityQuestReward", questReward},
    {"Guild StartGuildActivityQuestBonus", bonus},
    {"Guild StartGuildBattleFrontBonus", bonus},
    {"Guild SupplyStart", startSupply},
    {"Guild SupplyReceive", receiveSupply},
    {"Guild GetBattleFrontDetail", front},
    {"Guild GetGBFSingleBossRecord",
     [](Turn& turn) {
         Guild& guild = own(turn);
         return object({{"BossHPDisplay", bossOf(turn, guild)},
                        {"BossDamageRecord", damages(guild, 30000)},
                        {"PlayerUnitHistory", wearOf(turn)}});
     }},
    {"Guild StartGBFBattle", startFront},
    {"Guild FinishGBFBattle", finishFront},
    {"Guild GBFGuildMasterActiveReset", resetFront},
    {"Guild GBFPlayerUnitRevive", mend},
    {"Guild GuildRecoverXServerBossEnergy", supplyBoss},

    {"Guild GuildXServerWarQueryEventDetail", part("XServerGuildWarEventDetail")},
    {"Guild GuildXServerWarQueryPlanetList", part("XServerGuildWarPlanetList")},
    {"Guild GuildXServerWarQueryRewardList",
     [](Turn& turn) {
         return object({{"XServerGuildWarRewardGroup", turn.realm.guildWarRewards(turn.number("RewardGroupId"))}});
     }},
    {"Guild GuildXServerWarGetPlayerTeam", warTeam},
    {"Guild GuildXServerWarSetPlayerTeam", warTeam},
    {"Guild GuildXServerWarApply",
     [](Turn& turn) {
         own(turn, OFFICER);
         // Kept in the caller's notes, where GuildXServerWarGetGuildDetail looks for it.
         turn.me.notes.set("Planet", turn.number("PlanetId"));
         return object();
     }},
    {"Guild GuildXServerWarGetGuildDetail",
     [](Turn& turn) {
         const Guild& guild = own(turn);
         const int planet = turn.me.notes.number("Planet");
         // Without a chosen planet the one derived from the id is shown, the same as in
         // warGuilds().
         return object({{"MyGuild", object({{"GuildId", guild.id},
                                            {"Name", guild.name},
                                            {"Level", guild.level},
                                            {"PlanetId", planet ? planet : 1 + guild.id % 6}})},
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
    {"Guild GuildXServerWarQueryPlanetPlayerList", warPlayers},
    {"Guild GuildXServerWarQueryPlanetBattleLog",
     [](Turn&) {
         // A fixed log. A space separates the columns, so no name in these rows may contain one.
         return object(
             {{"PlanetBattleLog",
               lines("PlanetId AttackerGuildName AttackerPlayerName DefenderGuildName DefenderPlayerName Result",
                     {"1 Lantern~Keepers Korrin 夜航船 Tasu 1", "2 夜航船 Meliva Night~Boat 奥达 0",
                      "3 Dry~Docks Odda Lantern~Keepers 柯林 0", "1 纸鹤社 塔苏 Second~Wind Ilwei 1"})}});
     }},
    {"Guild GuildXServerWarGetReward",
     [](Turn& turn) {
         Row& today = turn.me.record("PlayerDailyInfo");
         // The flag lets the reward be taken once for each PlayerDailyInfo record, and is set
         // before anything is given.
         refuseUnless(today.number("XServerGuildWarReward") == 0, Refusal::TAKEN);
         today.set("XServerGuildWarReward", 1);
         return won(turn, {{"PIBOCOIN", 0, 200}});
     }},
    {"Guild GuildXServerWarQueryPlayerEnergy",
     [](Turn& turn) {
         return object({{"PlayerEnergy", turn.me.notes.number("GuildWarEnergy")}});
     }},
    {"Guild GuildXServerWarAttack", warAttack},
};
