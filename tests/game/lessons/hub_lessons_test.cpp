/*
 * Checks when the lessons of the hub come up, how one leads to another and what they leave in the
 * account. Several tests prepare an account through the fixture, let getThrough() touch whatever a
 * lesson marks, and then look at flags, scene or seat. The test about visits home works without
 * screens: it sends fights as commands and sets the flags of due lessons itself. The last test
 * edits the client's InventoryNet by hand and asks DueLessons() again after its changes. A lesson
 * counts as given once its flag is passed, so tests that want one certain lesson mark the flags of
 * its rivals first.
 */
#include "newcomer_test.h"

#include "game/lessons/marking.h"
#include "game/lessons/ui_tutor_main_scene.h"
#include "game/net/commands/background_commands.h"
#include "game/net/commands/stage_commands.h"

namespace {
using HubLessons = NewcomerTest;
}

// Screens that are not built yet may be called as they like; their lessons wait.
TEST_F(HubLessons, AllThatALessonNamesIsThere)
{
    enterAlone();
    const SceneObject& hub = *engine.world().find("Hub");
    for (const HubLesson& lesson : HubLesson::all())
        for (const LessonStep& step : lesson.steps) {
            // A step without a path points at nothing in the hub, so there is nothing to look up.
            if (step.at.empty()) continue;
            const std::string path = step.what == LessonStep::Do::READY ? "Screens/" + step.at : step.at;
            // Keeps the first two parts of the path: "A/B/C" becomes "A/B". A path with fewer than
            // two slashes stays whole, because find() then returns npos.
            const SceneObject* screen = hub.findChild(path.substr(0, path.find('/', path.find('/') + 1)));
            if (!screen || screen->tag() == "NotYet") continue;
            EXPECT_TRUE(hub.findChild(path)) << lesson.name << ": " << path;
        }
}

// The lessons lead from the first egg to the new machine, a seat in the team and the next stage.
TEST_F(HubLessons, ANewcomerIsLedFromHomeIntoTheStory)
{
    comeHome();
    std::string heard;
    int messages = 0;
    // getThrough() calls this every quarter second before it touches anything, so a picture shows
    // the message as the player first meets it.
    const auto look = [&] {
        const std::string text = said();
        // exchange() stores the new text and returns the old one, so a message that stays up is
        // saved once. The test for empty text comes first and leaves heard alone, so the same
        // message after a short silence is not saved again.
        if (!text.empty() && std::exchange(heard, text) != text)
            savePicture("lesson_hub_" + std::to_string(++messages));
        // Escape never opens the question whether to leave the game.
        if (!text.empty() && UITutorSystem::InTutorMode) strike("Escape");
    };
    // The battle scene marks the end of the road. From then on no further lesson is awaited.
    const auto isOff = [&] { return engine.scenes().isOpen("Tarvex_StoryBattleScene"); };
    // Five is the upper limit, not an expected number. The wait also accepts the battle scene,
    // because a lesson may end by opening it and then no other would begin here.
    for (int lesson = 0; lesson < 5 && !isOff(); ++lesson) {
        EXPECT_TRUE(waitFor([&] { return isOff() || UITutorSystem::InTutorMode; }));
        EXPECT_TRUE(getThrough(120, look));
    }
    EXPECT_TRUE(opens("Tarvex_StoryBattleScene"));
    EXPECT_TRUE(account().IsTutorialPassed(DRAW_EGG_TUTOR));
    EXPECT_NE(account().GetCurrentPartyInfo()->MemberOneCharInfoId, 0);
}

// A pilot comes, takes a seat and learns, and a present waits in between.
TEST_F(HubLessons, OneLeadsToTheNextUntilTheNextFight)
{
    // These two flags are marked because both lessons would otherwise be due at this point and
    // push in before the pilot.
    comeHome([](Account& me) {
        win(me, 10101, 1), win(me, 10102, 1);
        me.give({{"PILOT_SHARD", 2001, 20}});
        for (int flag : {UPGRADE_TUTOR, STAR_UP_TUTOR}) me.mark(Feature::TUTORIAL, "RecordFlag", flag);
    });
    ASSERT_TRUE(waitFor([] { return bool(UITutorSystem::InTutorMode); }));
    // A single call has to carry him through the whole chain: it returns at the first
    // quarter-second check that finds no lesson running, and nobody touches anything after that.
    EXPECT_TRUE(getThrough(240));
    EXPECT_TRUE(opens("Tarvex_StoryBattleScene"));
    for (TutorFlag given : {PILOT_UNLOCK_TUTOR, PILOT_PARTY_TUTOR, DAILY_SIGNIN_TUTOR, PILOT_LEVEL_UP_TUTOR})
        EXPECT_TRUE(account().IsTutorialPassed(given)) << given;
}

// What the first fights bring is spread so that a newcomer can take it in.
TEST_F(HubLessons, NoVisitHomeTeachesMoreThanTwoThings)
{
    comeHome([](Account& me) { me.give({{"EXP", 0, 150}, {"ENERGY", 0, 200}}); }); // what the first fight brings
    // ASSERT_TRUE returns from this lambda and not from the test, and it needs a lambda that
    // returns nothing.
    const auto ask = [this](auto& command) {
        command.send();
        ASSERT_TRUE(waitFor([&] { return command.done(); }) && !command.failed());
    };
    // road is the next stage of the story and stage the one to be fought now. They differ only
    // when a lesson has sent the player on a detour. The loop ends when road has passed 10210,
    // after the visit home that follows that fight.
    for (int stage = 10101, road = stage; road <= 10210;) {
        SCOPED_TRACE(stage);
        Sending<CmdStartStage> start;
        start->StageId = stage, start->enlist();
        ask(start);
        Sending<CmdWinStage> win;
        // The win refers to the record that the start created, so the start must have been
        // answered before this is filled in.
        win->BattleRecordId = start.result().BattleRecordId, win->StageId = stage;
        win->BattleDuration = 60, win->BattleStarFlag = 7;
        ask(win);
        Sending<CmdGetMailOverview> mail;
        ask(mail);
        // Only a fight on the road moves it on. 10109 leads to 10110, and 10110 + 91 gives 10201,
        // the first stage of the next chapter. After a detour to 20101 road is unchanged, and the
        // next line returns to it.
        if (stage == road) road += stage == 10110 ? 91 : 1;
        stage = road;

        std::string taught;
        int count = 0;
        // The list is asked for anew in each round, since a passed flag can make another lesson
        // due. The visit ends when nothing is due or a lesson leads into a fight. A lesson
        // therefore needs a flag to set or a step that ends in "/Start", or it would stay at the
        // front.
        for (bool isOff = false; !isOff && !UITutorMainScene::DueLessons().empty();) {
            const HubLesson& lesson = *HubLesson::named(UITutorMainScene::DueLessons().front());
            bool isNews = false; // else it only leads to the next fight
            for (const LessonStep& step : lesson.steps) {
                // There is no break here: the flags in the remaining steps must still be set, or
                // the lesson would be due again on the next visit.
                isOff |= step.at.ends_with("/Start");
                if (step.what != LessonStep::Do::MARK && step.what != LessonStep::Do::LEARNT) continue;
                markPassed(step.number);
                // The flag has to be known here before DueLessons() is asked again, or the same
                // lesson would be counted twice.
                ASSERT_TRUE(waitFor([&] { return account().IsTutorialPassed(step.number); }));
                isNews = true;
            }
            // These two lessons lead off the road, so the next round fights the stage they point
            // to.
            if (lesson.name == "TutorHardMode") stage = 20101;
            if (lesson.name == "TutorBattleFortress") stage = 60101;
            if (lesson.name == "TutorPilotUnlock") continue; // the first one comes with a victory
            // Adds 1 for a lesson that set a flag and 0 for one that only leads on. The name is
            // noted in both cases, so a failure can list more lessons than it counts.
            count += isNews;
            taught += lesson.name + " ";
        }
        EXPECT_LE(count, 2) << taught;
    }
}

// Each lesson is started in an advanced account and followed. Even if the server refuses something, the hub can be used
// afterwards.
TEST_F(HubLessons, EachOneComesToItsEnd)
{
    // The fixture's constructor asks for newcomers. This has to be changed before the account is
    // made by signing in.
    server.realm.newbies = false;
    enterOnline();
    for (const bool isRefused : {false, true})
        for (const HubLesson& lesson : HubLesson::all()) {
            SCOPED_TRACE(lesson.name + (isRefused ? ", refused" : ""));
            UITutorMainScene& teacher = *lessons()->get<UITutorMainScene>();
            // A lesson that does not begin in this account is passed over, not counted as a
            // failure.
            if (!teacher.Begin(lesson.name)) continue;
            // Lessons of the index page need no change of panel, because the end of each round has
            // brought the hub back there.
            if (lesson.begins != "IndexPanel") UIMiddlePanel::Instance()->ShowFadePanelByName(lesson.begins);
            if (isRefused) server.troubles.push_back({.command = "", .code = 533});
            ASSERT_TRUE(getThrough());
            // The trouble must be gone before the hub is opened again and the next lesson starts,
            // or it would spill over into them.
            server.troubles.clear();
            engine.run(1);
            if (shown() != "IndexPanel") openHub();
        }
}

// Alone, his first machine loses the first stage. So whoever leaves the game at his team is shown it again.
TEST_F(HubLessons, TheNewMachineHasItsSeatBeforeTheLessonCounts)
{
    comeHome([](Account& me) {
        // He owns the machine and has had the egg lesson, so the lesson about the team is the next
        // one due.
        me.give({{"CHAR", 1096, 1}});
        me.mark(Feature::TUTORIAL, "RecordFlag", DRAW_EGG_TUTOR);
    });
    goOn(Says::PUT_IT_ON_THE_TEAM);
    follow(Says::TO_THE_TEAM, "Team");
    follow(Says::TAP_HERE, "FaceIcon");
    ASSERT_TRUE(hears(Says::GO_BACK));
    // Gives a flag that is set too early the time to show up. The machine has its seat by now, but
    // the lesson counts only after the way back.
    engine.run(1);
    EXPECT_FALSE(account().IsTutorialPassed(TARVEX_PARTY_TUTOR));
    follow(Says::GO_BACK, "Back");
    EXPECT_TRUE(waitFor([] { return account().IsTutorialPassed(TARVEX_PARTY_TUTOR); }));
    // Looks at the server's own account, not at the client's copy: the seat must have been saved
    // there to survive leaving the game.
    const Account& me = *server.realm.account(account().playerInfo.Id);
    EXPECT_EQ(me.find("PlayerPartyInfo", 0)->number("MemberOneCharInfoId"), 1096);
}

// The lesson begins only when he is back, and the offer that waits for the home screen doesn't interrupt him.
TEST_F(HubLessons, ALessonWaitsForWhoIsJustLeavingHome)
{
    server.realm.newbies = false;
    enterOnline();
    auto lessonsGiven = std::make_shared<NetRecordSimpleInfo>();
    lessonsGiven->RecordId = 1;
    // The record holds the given lessons as numbers, each followed by a comma. With the whole
    // range in it, no lesson that depends on a flag is left.
    for (int flag = DRAW_EGG_TUTOR; flag <= SWEEP_TUTOR_PART2; ++flag)
        lessonsGiven->RecordFlag += std::to_string(flag) + ",";
    account().recordSimpleGroup.InitList();
    account().recordSimpleGroup.AddNetObject(lessonsGiven);
    // Some lessons have no flag and depend on the stages won. TutorStage1Map3, for one, is due
    // after 10102 and no longer after 10103.
    for (int stage : {10000, 10102, 10103}) {
        auto won = std::make_shared<NetStageInfo>();
        won->StageId = stage, won->WinCount = 1;
        account().stageHistoryGroup.AddNetObject(won);
    }
    // The message is built only when the check fails, and then the list has a first entry. So
    // front() is never called on an empty list.
    ASSERT_TRUE(UITutorMainScene::DueLessons().empty()) << UITutorMainScene::DueLessons().front();

    UITutorMainScene& teacher = *lessons()->get<UITutorMainScene>();
    UIMiddlePanel::Instance()->ShowFadePanelByName("MailPanel");
    // The short times matter: the offer and then the lesson must arrive while the mail panel is
    // still on its way in.
    engine.run(0.1);
    teacher.CheckNeedTutorial();
    engine.run(0.05);
    ASSERT_TRUE(lessons()->isActive()) << "there is no gift to tell";
    // Begin() starts a lesson by name even though its flag is already given and DueLessons() is
    // empty.
    ASSERT_TRUE(teacher.Begin("TutorGuild"));
    ASSERT_TRUE(arrives("MailPanel"));
    go("TitleBar/Back", "IndexPanel");
    EXPECT_TRUE(hears(Says::GUILDS_TAKE_TURNS));
    // Two seconds in which the waiting offer could still cut in and end the lesson.
    engine.run(2);
    EXPECT_TRUE(UITutorSystem::InTutorMode);
}

// ---- what is due when

TEST_F(HubLessons, EachLessonHasItsMoment)
{
    openScene("Tarvex_LoginScene");
    ASSERT_TRUE(waitFor([] { return InventoryNet::I() && InventoryNet::I()->loadFinished; }));
    GameConfig::EnableOnlineMode = true; // or every lesson counts as given
    InventoryNet& me = account();
    // Puts the account back to a state in which no lesson is due. The date far in the future holds
    // back the sign-in lesson until the test sets one in the past.
    const auto begin = [&] {
        for (auto* group : {&me.recordSimpleGroup}) group->InitList();
        me.stageHistoryGroup.InitList(), me.unitGroup.InitList(), me.pilotGroup.InitList(), me.itemGroup.InitList();
        me.friendInfoGroup.InitList(), me.dailyMissionGroup.InitList(), me.expeditionHistoryGroup.InitList();
        me.mainMissionGroup.InitList();
        me.playerInfo.Level = 1, me.mailCountHist = 0;
        me.statusInfo.DayGiftPickDate = "2999-01-01 00:00:00";
    };
    // Without a number of stars a stage gets one, and 3 sets all three. Stages are added and not
    // replaced, so the groups are started afresh before the same stages are won again with more
    // stars.
    const auto won = [&](std::initializer_list<int> stages, int stars = 1) {
        for (int id : stages) {
            auto stage = std::make_shared<NetStageInfo>();
            stage->StageId = id, stage->WinCount = stage->PlayCount = stage->StarOne = 1;
            stage->StarTwo = stars > 1, stage->StarThree = stars > 2;
            me.stageHistoryGroup.AddNetObject(stage);
        }
    };
    // Collects the flags of all calls, because give() writes the record anew each time. After two
    // calls it reads "a,b,", so earlier lessons stay given.
    std::string given;
    const auto give = [&](std::initializer_list<TutorFlag> lessons) {
        for (TutorFlag lesson : lessons) given += std::to_string(lesson) + ",";
        me.recordSimpleGroup.InitList();
        auto record = std::make_shared<NetRecordSimpleInfo>();
        record->RecordId = 1, record->RecordFlag = given;
        me.recordSimpleGroup.AddNetObject(record);
    };
    // Looks only at the lesson at the front, the one that would be taught first. Others may be due
    // behind it.
    const auto next = [] {
        const std::vector<std::string> due = UITutorMainScene::DueLessons();
        return due.empty() ? "nothing" : due.front();
    };

    // From here on each check builds on the state left by the ones before, so the order of the
    // steps is part of the test.
    begin();
    EXPECT_EQ(next(), "nothing") << "before the first fight";
    won({10000});
    EXPECT_EQ(next(), "TutorDrawEggTutorial");
    give({DRAW_EGG_TUTOR});
    EXPECT_EQ(next(), "TutorTarvexParty");
    give({TARVEX_PARTY_TUTOR});
    EXPECT_EQ(next(), "TutorParty");
    won({10101});
    EXPECT_EQ(next(), "TutorUnboundedStageTutorial");
    me.playerInfo.Level = 2;
    EXPECT_EQ(next(), "TutorTarvexUpgrade");
    give({UPGRADE_TUTOR});
    auto machine = std::make_shared<NetUnitInfo>();
    // The test keeps its pointer to the machine and changes its level again much later. The many
    // shards make the star-up affordable.
    machine->CharInfoId = 1003, machine->Level = machine->Star = 1, machine->ShardCount = 999;
    me.unitGroup.AddNetObject(machine);
    EXPECT_EQ(next(), "TutorTarvexStarUp");
    give({STAR_UP_TUTOR});
    won({10102});
    EXPECT_EQ(next(), "TutorStage1Map3");
    auto pilot = std::make_shared<NetPilotInfo>();
    // Shards without a level stand for a pilot who can be called but has not come. Setting the
    // level to 1 below brings him.
    pilot->PilotInfoId = 2001, pilot->ShardCount = 999;
    me.pilotGroup.AddNetObject(pilot);
    EXPECT_EQ(next(), "TutorPilotUnlock");
    give({PILOT_UNLOCK_TUTOR});
    EXPECT_EQ(next(), "TutorStage1Map3") << "nobody has come yet";
    pilot->Level = 1;
    EXPECT_EQ(next(), "TutorPilotParty");
    give({PILOT_PARTY_TUTOR});
    me.statusInfo.DayGiftPickDate = "2000-01-01 00:00:00";
    EXPECT_EQ(next(), "TutorDailySignin");
    give({DAILY_SIGNIN_TUTOR});
    EXPECT_EQ(next(), "TutorPilotLevelUp");
    give({PILOT_LEVEL_UP_TUTOR});
    me.stageHistoryGroup.InitList();
    won({10000, 10101, 10102}, 3);
    EXPECT_EQ(next(), "TutorChapterRewardTutorial");
    give({CHAPTER_REWARD_TUTOR});
    won({10103});
    EXPECT_EQ(next(), "TutorSevenDay");
    // This lesson goes away without its flag being given; the day count alone ends it.
    today().ResetCount = 8;
    EXPECT_EQ(next(), "nothing") << "the first week is over, and its button gone";
    for (int code : {1, 2}) {
        auto pal = std::make_shared<NetFriendInfo>();
        pal->FriendCode = code;
        me.friendInfoGroup.AddNetObject(pal);
    }

    // An event, the lesson it must bring to the front, and the flags that put that lesson away
    // again. An empty event means that the lesson is due as soon as the one before is given.
    struct Case {
        const char* lesson;
        std::function<void()> happens;
        std::vector<TutorFlag> flags;
    };
    // The number is captured by value, since the returned function runs after level() has ended.
    // The account outlives both, so a reference does.
    const auto level = [&](int number) { return [&me, number] { me.playerInfo.Level = number; }; };
    // The order counts: levels, stages and flags pile up from one case to the next.
    const Case CASES[] = {
        {"TutorDailyMissionPart1", level(3), {DAILY_MISSION_TUTOR1_PART1, DAILY_MISSION_TUTOR1_PART2}},
        {"TutorBattleFortress", level(6), {BATTLE_FORTRESS_TUTOR}},
        {"TutorEventCenter", {}, {EVENT_CENTER_TUTOR}},
        {"TutorTarvexRankup", {}, {TARVEX_RANKUP_TUTOR}},
        {"TutorHardMode", [&] { won({10106}); }, {HARD_MODE_TUTOR}},
        {"TutorPvp", level(10), {PVP_TUTOR}},
        {"TutorEventCenterPart2", level(12), {EVENT_CENTER_TUTOR_PART2}},
        {"TutorTarvexDungeon", level(13), {TARVEX_DUNGEON_TUTOR}},
        {"TutorGuild", level(14), {GUILD_TUTOR}},
        {"TutorCoinDungeon", level(22), {COIN_DUNGEON_TUTOR}},
        {"TutorStarWar", [&] { today().StageStarWarPlayRemainCount = 1; }, {STAR_WAR_TUTOR}},
        {"TutorMail", [&] { me.mailCountHist = 1; }, {MAIL_TUTOR}},
        {"TutorAddFriend", [&] { won({10201}); }, {ADD_FRIEND_TUTOR}},
        {"TutorExpedition", {}, {EXPEDITION_TUTOR}},
        {"TutorOneButtonLevelup",
         [&] {
             won({10203});
             me.GetCurrentPartyInfo()->LeaderCharInfoId = machine->CharInfoId;
             // The player is at level 22 by now, from TutorCoinDungeon. A leader of the same level
             // leaves nothing to teach, and at level 1 the lesson is due.
             machine->Level = me.playerInfo.Level;
             EXPECT_EQ(next(), "nothing") << "he has done it himself";
             machine->Level = 1;
         },
         {ONE_BUTTON_LEVELUP_TUTOR}},
    };
    for (const Case& one : CASES) {
        if (one.happens) { // else it follows from the last one
            // Shows that the event itself brings the lesson and that it was not already waiting.
            EXPECT_EQ(next(), "nothing") << "before " << one.lesson;
            one.happens();
        }
        EXPECT_EQ(next(), one.lesson);
        for (TutorFlag flag : one.flags) give({flag});
    }

    // Korrin's lessons come one after the other.
    auto korrin = std::make_shared<NetUnitInfo>();
    korrin->CharInfoId = UITutorMainScene::KorrinCharId, korrin->ShardCount = 999;
    me.unitGroup.AddNetObject(korrin);
    EXPECT_EQ(next(), "TutorKorrinUnlock");
    give({KORRIN_UNLOCK_TUTOR});
    korrin->Level = korrin->Star = 1;
    EXPECT_EQ(next(), "TutorKorrinUpgrade");
    give({KORRIN_UPGRADE_TUTOR});
    EXPECT_EQ(next(), "TutorKorrinStarup");
    // Without shards the star-up cannot be done, so its lesson is held back, and the rank-up
    // lesson still waits for its flag.
    korrin->ShardCount = 0;
    EXPECT_EQ(next(), "nothing");
    give({KORRIN_STARUP_TUTOR});
    EXPECT_EQ(next(), "TutorKorrinRankup");
}
