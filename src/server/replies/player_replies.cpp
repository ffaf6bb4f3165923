/*
 * Answers the game's requests about a player's own record, parties, missions and announcements.
 * PLAYER_REPLIES, at the end, ties each request name to a handler that takes the Turn, changes
 * turn.me or its notes, and returns the Json to send. Handlers make their checks with refuseUnless
 * before they take a payment. Some entries are not handlers themselves but calls to setOwn or
 * mission, which build a handler around a column or table name.
 */
#include "game/account/battles/pvp_battle_result.h"
#include "game/account/mission_progress.h"
#include "game/account/social/announcement_data.h"
#include "game/account/tutor_flag.h"
#include "game/core/config/game_config.h"
#include "game/core/util/util.h"
#include "game/tables/expedition_info.h"
#include "game/tables/gift_info.h"
#include "game/tables/mission_info.h"
#include "game/tables/units/unit_info.h"
#include "server/replies/replies.h"
#include "texts/PopupText.h"

// ---- the player

static Reply setOwn(const char* name)
{
    // The lambda copies only the pointer, so the name must outlive the table of replies, as string
    // literals do.
    return [=](Turn& turn) {
        turn.me.record("PlayerInfo").set(name, turn.number(name));
        return object();
    };
}

static Json changeFace(Turn& turn)
{
    const int face = turn.number("FaceIconId");
    // One icon id is tried against four kinds of possessions, and holding it as any one of them is
    // enough.
    refuseUnless(std::ranges::any_of(std::array{"CHAR", "ITEM", "PILOT", "SHIP_CAPTAIN"},
                                     [&](const char* kind) { return turn.me.holds(kind, face) > 0; }));
    // setOwn builds a handler that is called at once. Its empty reply is dropped, because this
    // request is answered with the new face.
    setOwn("FaceIconId")(turn);
    return object({{"PlayerInfo", object({{"FaceIconId", turn.number("FaceIconId")}})}});
}

// Two lessons end with a practice fight that is not reported to the server. This pays the rewards that it shows.
static void payPractice(Turn& turn, int lesson)
{
    constexpr int FIRST_EXPEDITION = 101;
    const auto* raided = StaticResManager::GetInfoByID<ExpeditionInfo>(FIRST_EXPEDITION);
    // The amounts are computed from the table row of expedition 101, so they follow that row when
    // it changes.
    if (lesson == EXPEDITION_TUTOR)
        turn.me.give({{"CASH", 0, GameConfig::GetExpeditionStrikeGCoin(raided->rewardCash)},
                      {"EXP", 0, GameConfig::GetExpeditionStrikeExp(raided->rewardExp)}});
    if (lesson == PVP_TUTOR) turn.me.give({{"ITEM", GameConfig::PVP_POINT_ITEMID, ARENA_COINS_EACH}});
}

// Alone, a newcomer's first machine loses the first stage. The game hears of teams only when it signs in, but which one
// fights can change at any time.
static void bringSecondMachine(Account& me)
{
    const int machine = Realm::SECOND_MACHINE,
              shards = StaticResManager::GetInfoByID<CharInfo>(machine)->GetShardUnlockCost();
    // This may be null when the player has no such team; the machine is still unlocked then, and
    // only the switch of teams is left out.
    const Row* team = me.find("PlayerPartyInfo", Realm::TEAM_OF_TWO);
    // Nothing changes when the machine is already there or the shards don't suffice, so this can
    // be called again without harm.
    if (me.holds("CHAR", machine) || me.holds("CHAR_SHARD", machine) < shards) return;
    me.pay({"CHAR_SHARD", machine, shards});
    me.give({{"CHAR", machine, 1}});
    // The team is chosen only while the machine sits in its first member seat. If the player has
    // seated somebody else there, the current choice stays.
    if (team && team->number("MemberOneCharInfoId") == machine)
        me.record("PlayerInfo").set("PartyGroupId", Realm::TEAM_OF_TWO);
}

static Json markTutorial(Turn& turn)
{
    // The order matters: mark comes first and refuses a step that was marked before, which skips
    // the lines after it. So a repeated request pays nothing twice and still gets the usual empty
    // reply.
    try {
        turn.me.mark(Feature::TUTORIAL, "RecordFlag", turn.number("StepId"));
        payPractice(turn, turn.number("StepId"));
        if (turn.number("StepId") == SUPPRESS_ALL_TUTORIAL) bringSecondMachine(turn.me);
    } catch (const Refusal&) { // the step was marked before
    }
    return object();
}

// Changing the name costs; the first one was given free at the sign-in.
static Json changeName(Turn& turn)
{
    std::string name; // without characters that the game doesn't allow
    // GetValidNameStr fills `name` before the later conditions read it. The cleaned name must
    // equal the one that was sent, so a name with a forbidden character is refused, not quietly
    // shortened, and nothing has been paid yet.
    refuseUnless(Util::GetValidNameStr(turn.text("Nickname"), GameConfig::NICKNAME_MAX_LENGTH, name) <=
                     GameConfig::NICKNAME_MAX_LENGTH &&
                 !name.empty() && name == turn.text("Nickname"));
    turn.me.pay({"PIBOCOIN", 0, GameConfig::CHANGE_NICKNAME_COST});
    turn.me.record("PlayerInfo").set("Nickname", name);
    return object();
}

// ---- parties

static Json setParty(Turn& turn)
{
    // A party that the player doesn't have is refused here, before a row is asked for to write in.
    refuseUnless(turn.me.find("PlayerPartyInfo", turn.number("PartyGroupId")));
    Row& party = turn.me.row("PlayerPartyInfo", turn.number("PartyGroupId"));
    // Builds six names, from LeaderCharInfoId to MemberTwoPilotInfoId. Each is both the field of
    // the request and the column of the row, so the two must stay spelled alike.
    for (const char* seat : {"Leader", "MemberOne", "MemberTwo"})
        for (const char* who : {"CharInfoId", "PilotInfoId"})
            party.set(std::string(seat) + who, turn.number((std::string(seat) + who).c_str()));
    return object({{"Result", "Ok"}});
}

static Json switchParty(Turn& turn)
{
    setOwn("PartyGroupId")(turn);
    return object({{"Result", "Ok"}});
}

// ---- missions

template<class Info>
static Reply mission(const char* table)
{
    // One body serves both kinds of short missions. Where Info has a certain field, `if constexpr`
    // compiles the rule for it; for the other type that block vanishes.
    return [=](Turn& turn) {
        const Info& info = infoOf<Info>(turn, "MissionId");
        Row& mission = turn.me.row(table, info.InfoId());
        const std::string kind = nameOf(info.missionType);
        const Date now = turn.realm.clock();
        // This kind is judged by the clock alone: reqCount selects the span of time, and no
        // progress is compared with it.
        if (kind == "ENERGY_CHECK_IN")
            refuseUnless(checkInTime(info.reqCount, now).has(now), PopupText::CANT_CLAIM_NOW);
        else
            refuseUnless(turn.me.countOf(mission, kind) >= info.reqCount);
        // With a dayGroup of 3, the reward can be had only while ResetCount is exactly 3, neither
        // earlier nor later.
        if constexpr (requires { info.dayGroup; }) // missions of the first week pay only on their own day
            refuseUnless(turn.me.about("PlayerDailyInfo").number("ResetCount") == info.dayGroup);
        // Rewarded is the only guard against a second payment, so it is tested and set before the
        // gifts are handed out.
        refuseUnless(mission.number("Rewarded") == 0, Refusal::TAKEN);
        mission.set("Rewarded", 1);
        if constexpr (requires { info.missionResetType; }) { // only daily missions count for the activity chests
            refuseUnless(turn.me.own("RankExp") >= info.minRankExpReq);
            // Missions that themselves count finished missions are left out, or claiming one would
            // advance the others of its kind.
            if (info.missionResetType == MissionResetType::DAILY && kind != "DAILY_FINISH_COUNT")
                turn.me.did("DAILY_FINISH_COUNT");
        }
        return won(turn, giftsOf(info.rewardItemArray));
    };
}

static bool isDone(Turn& turn, const MainMissionInfo& info, const MainMissionInfo::SubMissionInfo& step)
{
    // Counts the rows whose column reaches a minimum. For CHAR_STAR_COUNT with a missionTypePara
    // of 3 and a reqCount of 5, at least five units need three stars or more.
    const auto countRows = [&](const char* table, const char* column, int atLeast) {
        return int(std::ranges::count_if(turn.me.rows(table),
                                         [&](const auto& one) { return one.second.number(column) >= atLeast; }));
    };
    using enum MainMissionInfo::MainMissionType;
    switch (info.missionType) {
    // Here reqCount is the id of a stage, not an amount.
    case STAGE_FINISH: return turn.me.hasWon(step.reqCount);
    case PLAYER_LEVEL: return turn.me.own("Level") >= step.reqCount;
    case CHAR_UNLOCK_COUNT: return countRows("PlayerUnitInfo", "Level", 1) >= step.reqCount;
    case CHAR_STAR_COUNT: return countRows("PlayerUnitInfo", "Star", info.missionTypePara) >= step.reqCount;
    case CHAR_QUALITY_COUNT: return countRows("PlayerUnitInfo", "Quality", info.missionTypePara) >= step.reqCount;
    case PILOT_UNLOCK_COUNT: return countRows("PlayerPilotInfo", "Level", 1) >= step.reqCount;
    case PILOT_STAR_COUNT: return countRows("PlayerPilotInfo", "Star", info.missionTypePara) >= step.reqCount;
    case PLAYER_RANK_TITLE: return GameConfig::GetPlayerTitleRank(turn.me.own("RankExp")) >= step.reqCount;
    }
    // A type without a case above counts as not done, so its steps can't be claimed.
    return false;
}

static Json mainMission(Turn& turn)
{
    const MainMissionInfo& info = infoOf<MainMissionInfo>(turn, "MissionGroupId");
    Row& mission = turn.me.row("PlayerMainMissionInfo", info.missionGroupId);
    // A negative number becomes a huge size_t and fails the range check below, which must come
    // before the step is used as an index.
    const size_t step = size_t(turn.number("FinishProgress"));
    // Steps are claimed in order and once each. At a Progress of 2 only step 2 is accepted; that
    // raises Progress to 3, and the same request is then refused.
    refuseUnless(step < info.subMissionInfo.size() && mission.number("Progress") == int(step));
    refuseUnless(isDone(turn, info, info.subMissionInfo[step]));
    mission.add("Progress", 1);
    return won(turn, giftsOf(std::vector{info.subMissionInfo[step].rewardItem}));
}

// ---- what the game asks again and again

// The game repeats urgent news until the next ones replace them, if only by none.
static Json announcements(Turn& turn)
{
    // This warning goes out once and alone. HeardNews is untouched, so the ordinary news follows
    // at a later request.
    if (turn.me.notes.number("WorldRestored")) {
        turn.me.notes.set("WorldRestored", 0);
        return object({{"UrgentAnnouncement",
                        list({words("服务器的存档坏了，已换成最后一份完好的备份。最近几分钟的事可能要重来。",
                                    "The servers' file was damaged, and its last good copy was opened. What you did in "
                                    "the last few minutes may be lost.")})}});
    }
    // Each account hears the news once; after that, the empty list replaces what the game is still
    // repeating.
    if (!turn.realm.hasNews || turn.me.notes.number("HeardNews")) return object({{"UrgentAnnouncement", list({})}});
    turn.me.notes.set("HeardNews", 1);
    return object({{"AdHocAnnouncement",
                    table("MsgType PlayerName MsgPara MsgParaExtra", {{std::to_string(AdhocAnnouncementData::EGG),
                                                                       turn.realm.neighbours()[0].name, "1084", "0"}})},
                   {"UrgentAnnouncement",
                    list({words("三点开始新的一天：任务和商店都会更新。",
                                "A new day begins at three, with new missions and new goods in the shops.")})}});
}

// The calls to setOwn, mission and the like run once, while this table is built; a request runs
// only the handler that they returned.
const Replies PLAYER_REPLIES{
    {"PlayerDetail changeName", changeName},
    {"PlayerDetail changeFaceIcon", changeFace},
    {"PlayerDetail changeHelper", setOwn("HelperId")},
    {"PlayerDetail markTutorialPass", markTutorial},
    {"PartyGroup setPartyGroup", setParty},
    {"PartyGroup switchPartyGroup", switchParty},
    {"Mission finishDailyMission", mission<DailyMissionInfo>("PlayerDailyMissionInfo")},
    {"Mission finishNewbieDailyMission", mission<NewbieDailyMissionInfo>("PlayerNewbieDailyMissionInfo")},
    {"Mission finishMainMission", mainMission},
    {"BackgroundRequest GetAnnouncement", announcements},
};
