/*
 * Plays lessons one at a time and checks that the player ends up with what each is meant to bring
 * him. A row of PROMISES names the lesson, the account in which it is due and a test of the
 * outcome. AreKept builds that account on the server, marks the other lessons as given, lets the
 * wanted one start by itself and follows it. Small functions that return functions keep the rows
 * short: the Comes kind changes the account beforehand, the Kept kind judges it afterwards. Most
 * of the judging reads the server's account, so a change shown only on the screen does not count.
 */
#include "newcomer_test.h"

#include "game/lessons/hub_lesson.h"
#include "game/lessons/ui_tutor_main_scene.h"
#include "game/net/guild_manager.h"
#include "game/tables/gift_info.h"
#include "server/world/turn.h"

namespace {
constexpr int POSTBAG = 1001, DOORSTOP = 1005, MOTH = 1096, KORRIN = UITutorMainScene::KorrinCharId;
constexpr int TASU = 2001, YUAN = 2002, MELIVA = UITutorMainScene::MelivaPilotId;
// CASH is both the money the player starts with and the bound that isRicher() compares with.
constexpr int SWEEP_TICKET = 3027, STALL_TICKET = 3032, CASH = 20000, FIRST_NIGHT = 20101;

using Comes = std::function<void(Account& me)>;
using Kept = std::function<bool(Account& me)>;

// A lesson, the account for which it is due, and what the player must have at its end.
struct Promise {
    const char* lesson;
    int level, lastWon; // on the road
    Kept isKept;
    // The default does nothing but can be called, so the test needs no check for an empty
    // function.
    Comes comes = [](Account&) {};      // further changes of his account
    // Paths of controls, touched again and again while the lesson runs and for a while after it.
    std::vector<const char*> presses{}; // presses that the lesson leaves to him
};

// The gifts are captured by value, because the function is kept in the table and runs long after
// this call.
Comes with(std::vector<Gift> gifts)
{
    return [=](Account& me) { me.give(gifts); };
}
// Gives what the level gifts contain, straight from the game's table, so that the account matches
// a player who has collected them.
void takeLevelGifts(Account& me)
{
    for (int level : {5, 6, 12})
        me.give(giftsOf(StaticResManager::GetInfoByID<NewbieGiftInfo>(level)->rewardItemArray));
}
// Records a stage that was played but not won, and the wave that was reached.
void loseInFortress(Account& me)
{
    me.row("PlayerStageInfo", 60104).set("PlayCount", 1);
    me.record("PlayerStatusInfo").set({{"FortressCurWaveNum", 3}, {"FortressMaxWaveNum", 3}});
}
// The letter holds 14000. Taking it lifts the cash from 20000 to 34000, which isRicher() then
// sees.
void getMail(Account& me) { me.post(Letter::WRITTEN_OUT, "", {"CASH", 0, 14000}, "2026-01-01 00:00:00"); }
void haveTeam(Account& me) { me.give({{"CHAR", MOTH, 1}, {"CHAR", DOORSTOP, 1}}); }
void winThreeNights(Account& me) { me.did("STAGE_HARD_COUNT", 3); }

// The fight must be open on the server and be the right stage; a battle scene on the screen is not
// enough.
Kept fights(int stage)
{
    return [=](Account& me) { return me.battle && me.stage == stage; };
}
// The value may be higher than asked: a unit at level 3 also satisfies 2. For the pilot's seat the
// id serves as the bound, which an empty seat with 0 does not reach.
Kept has(const char* table, int key, const char* column, int least)
{
    return [=](Account& me) { return me.row(table, key).number(column) >= least; };
}
Kept unit(int id, const char* column, int least) { return has("PlayerUnitInfo", id, column, least); }
Kept pilot(int id, int level) { return has("PlayerPilotInfo", id, "Level", level); }
Kept owns(const char* kind, int id)
{
    return [=](Account& me) { return me.holds(kind, id) > 0; };
}
// Asks the client's account and ignores the one passed in, which is there so that all tests of an
// outcome have the same form.
Kept tookLevelGift(int level)
{
    return [=](Account&) { return account().IsNewbieGiftRewarded(level); };
}
// Strictly more than at the start, so an untouched account does not pass.
bool isRicher(Account& me) { return me.own("Cash") > CASH; }
bool isInGuild(Account&) { return GuildManager::I()->MyGuild() != nullptr; }
bool askedForFriend(Account& me)
{
    return std::ranges::any_of(me.others, [](const auto& other) { return other.second == Account::Bond::ASKED; });
}
// The reward alone is not enough. The hub's middle panel must also be gone, so the player has
// really left for the fight. The pay may be cash or points.
bool isPaidForPractice(Account& me)
{
    return !UIMiddlePanel::Instance() && (isRicher(me) || me.holds("ITEM", GameConfig::PVP_POINT_ITEMID) > 0);
}
bool isOnExpedition(Account&) { return account().expeditionHistoryGroup.GetNetObjectCount() > 0; }

// Level and last stage are chosen so that the lesson is due. Where a promise needs more, such as
// shards or a ticket, the row adds it to the account.
const Promise PROMISES[] = {
    {"TutorDrawEggTutorial", 2, 0, fights(10101)},
    {"TutorTarvexUpgrade", 2, 10101, unit(POSTBAG, "Level", 2)},
    {"TutorTarvexStarUp", 2, 10101, unit(POSTBAG, "Star", 2), with({{"CHAR_SHARD", POSTBAG, 10}})},
    {"TutorPilotUnlock", 3, 10102, pilot(TASU, 1), with({{"PILOT_SHARD", TASU, 20}})},
    {"TutorPilotParty", 3, 10102, has("PlayerPartyInfo", 0, "LeaderPilotInfoId", TASU), with({{"PILOT", TASU, 1}})},
    {"TutorPilotLevelUp", 3, 10102, pilot(TASU, 2), with({{"PILOT", TASU, 1}})},
    {"TutorDailySignin", 3, 10102, isRicher},
    {"TutorChapterRewardTutorial", 3, 10102, fights(10103)},
    {"TutorDailyMissionPart1", 3, 10103, unit(POSTBAG, "Level", 3)},
    {"TutorDailyMissionPart2", 5, 10103, has("PlayerMainMissionInfo", 3, "Progress", 1)},
    {"TutorHardMode", 4, 10106, fights(FIRST_NIGHT)},
    {"TutorBattleFortress", 6, 10202, fights(60101)},
    {"TutorResetFortress", 6, 10202, isRicher, loseInFortress},
    {"TutorEventCenter", 6, 10202, tookLevelGift(6), with({}), {"GiftRow/Take"}},
    {"TutorTarvexRankup", 6, 10202, unit(POSTBAG, "Quality", 1), takeLevelGifts},
    {"TutorRedDot", 6, 10202, has("PlayerDailyMissionInfo", 4009, "CurCount", 1), with({{"ITEM", STALL_TICKET, 1}})},
    {"TutorSevenDay", 6, 10202, owns("CHAR_SHARD", 1004), with({}), {"Week/Days/Tab", "Take"}},
    {"TutorMail", 6, 10202, isRicher, getMail, {"Letter/Take"}},
    {"TutorAddFriend", 6, 10202, askedForFriend, with({}), {"Buttons/Add"}},
    {"TutorMainMission2Pilot", 6, 10202, isRicher, with({{"PILOT", TASU, 1}, {"PILOT", YUAN, 1}})},
    {"TutorExpedition", 6, 10202, isPaidForPractice},
    {"TutorExpeditionPart2", 6, 10202, isOnExpedition, haveTeam, {"Team/Best", "Trip/Team/Start"}},
    {"TutorOneButtonLevelup", 6, 10203, unit(POSTBAG, "Level", 6)},
    {"TutorPvp", 10, 10209, isPaidForPractice},
    {"TutorSweep", 12, 10304, isRicher, with({{"ITEM", SWEEP_TICKET, 1}})},
    {"TutorSweepPart2", 12, 10304, owns("ITEM", SWEEP_TICKET), winThreeNights},
    {"TutorEventCenterPart2", 12, 10304, tookLevelGift(12), with({}), {"GiftRow/Take"}},
    {"TutorKorrinUnlock", 12, 10304, unit(KORRIN, "Quality", 1), takeLevelGifts},
    {"TutorTarvexDungeon", 13, 10304, fights(40031)},
    {"TutorGuild", 14, 10410, isInGuild, with({}), {"Guild/Join"}},
    {"TutorStarWar", 16, 10501, fights(50101), with({}), {"Friends/Go/Start"}},
    {"TutorMelivaUnlock", 20, 10510, pilot(MELIVA, 1), with({{"PILOT_SHARD", MELIVA, 80}})},
    {"TutorCoinDungeon", 22, 10510, fights(30101)},
};

class LessonPromises : public NewcomerTest, public testing::WithParamInterface<Promise> {};
// The lesson's name becomes the name of the test, so it must be unique in the table and consist of
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, LessonPromises, testing::ValuesIn(PROMISES),
                         [](const auto& promise) { return std::string(promise.param.lesson); });

// Finds out whether one of the lesson's own steps sets this flag. A lesson may set several.
bool teaches(const HubLesson& lesson, int flag)
{
    return std::ranges::any_of(lesson.steps, [flag](const LessonStep& step) {
        return (step.what == LessonStep::Do::MARK || step.what == LessonStep::Do::LEARNT) && step.number == flag;
    });
}
// GoogleTest finds this by the type of its argument, so it must stay in the namespace of Promise.
// Otherwise a failure would print the bytes of the struct.
void PrintTo(const Promise& promise, std::ostream* out) { *out << promise.lesson; }
}

// The lesson starts by itself when all others are done. The player follows it until he has what it promises.
TEST_P(LessonPromises, AreKept)
{
    const Promise& promise = GetParam();
    const HubLesson& lesson = *HubLesson::named(promise.lesson);
    comeHome([&](Account& me) {
        // Marks the flags of the other lessons only. The lesson's own must stay open, or it would
        // not start.
        for (int flag = DRAW_EGG_TUTOR; flag <= SWEEP_TUTOR_PART2; ++flag)
            if (!teaches(lesson, flag)) me.mark(Feature::TUTORIAL, "RecordFlag", flag);
        me.record("PlayerInfo").set({{"Level", promise.level}, {"Cash", CASH}});
        // The stage numbers rise along the road, so 10202 also covers the whole chapter before it.
        // With 0 no stage is added to the first fight that comeHome() has won.
        for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>())
            if (stage->stageType == StageType::Normal && stage->stageId <= promise.lastWon) win(me, stage->stageId);
        if (promise.lastWon > 10300) win(me, FIRST_NIGHT);
        // Comes last so that a row can build on the level, cash and stages set above, or override
        // them.
        promise.comes(me);
    });
    waitForHub();
    // A lesson that begins on another page starts only there, so the player is taken to it. On the
    // index page the lesson may already be running, and then nothing is opened again.
    if (lesson.begins != "IndexPanel")
        UIMiddlePanel::Instance()->GoTo(lesson.begins);
    else if (!UITutorSystem::InTutorMode)
        openHub(); // the hub then knows the number of letters
    ASSERT_TRUE(waitFor([] { return bool(UITutorSystem::InTutorMode); }));

    // A reference into the server's realm, so the checks below see changes as they happen.
    Account& me = *server.realm.account(account().playerInfo.Id);
    // touch() returns false for a control that is missing or cannot be pressed, so these can be
    // tried at any moment without failing the test.
    const auto press = [&] {
        for (const char* control : promise.presses) touch(control);
    };
    EXPECT_TRUE(getThrough(60, press));
    // The lesson may end before its result has arrived or before the last press is possible. Forty
    // rounds of 0.25 seconds give it ten more seconds.
    for (int tries = 0; tries < 40 && !promise.isKept(me); ++tries) {
        press();
        engine.run(0.25);
    }
    EXPECT_TRUE(promise.isKept(me));
    if (HasFailure()) savePicture(std::string("lesson_") + promise.lesson);
}
