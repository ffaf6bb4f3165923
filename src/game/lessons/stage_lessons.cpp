/*
 * Puts together the lessons that lead from the home screen into a fight, as steps to be played
 * later. alarm(), fight() and fightForPrizes() return groups that the table splices into one list
 * per lesson. The groups follow the order of the screens: fight() begins by waiting for the stage
 * panel, so a press that opens it must come before. Which stage is shown is left to a find step,
 * which runs isOpen() or isNext() on the entries of the chapter.
 */
#include "game/account/inventory_net.h"
#include "game/lessons/lesson_words.h"
#include "game/story/ui_stage_btn.h"
#include "game/tables/stages/stage_info.h"

// Lessons on the stages of the story, by day and by night, and on other fights without other players.

namespace {
using Lessons = UITutorMainScene;

const std::string FORTRESS = "Screens/FortressPanel/Fortress/Go/",
                  EVENT_STAGE = "Screens/EventStageDetail/Events/Stage/Go/";

// Won stages match as well. With stages 1 to 3 open, a search without first() therefore ends at
// stage 3, and one with first() at stage 1.
bool isOpen(const Lessons&, SceneObject& entry)
{
    const auto* stage = entry.get<UIStageBtn>();
    return stage && stage->isAllowToPlay();
}
// With stages 1 and 2 won and stage 3 open, only stage 3 matches.
bool isNext(const Lessons&, SceneObject& entry)
{
    const auto* stage = entry.get<UIStageBtn>();
    return stage && stage->isAllowToPlay() && !account().IsStageWon(stage->stageInfo()->stageId);
}

// To the route map, at once.
LessonSteps alarm(TextName<> text)
{
    return {
        speakAs(TASU),
        run([](Lessons& lessons) { lessons.PlayBossSound(); }),
        tell(text),
        press(Says::ROUTE_MAP, LAUNCH),
    };
}
// From the route map into a stage.
LessonSteps fight(const LessonStep& stage, TextName<> text)
{
    // `stage` has to be a find step, because pressFound() acts on the entry that the search left
    // behind. The panel must be ready before the search, or the list may not be filled.
    return {
        ready("StagePanel"),
        pause(0.5),
        stage.whereItIs(),
        pressFound(text),
        ready("StageReadyPanel"),
        pause(0.5),
        press(Says::LAUNCH, STAGE + "Start"),
    };
}
const LessonSteps GO_TO_FORTRESS = goToOtherBattle(Says::FORTRESS, "Fortress", "FortressPanel");

// Into an event stage of this kind, as long as it can be fought today.
LessonSteps fightForPrizes(const std::string& kind, LessonStep::Condition isSpent, const LessonSteps& before = {})
{
    // With no plays left, the jump passes the wait for the detail screen, `before` and the launch,
    // but the steps behind this group still run, such as the caller's mark. Use the group once in
    // a lesson: a jump goes to the first place with the name "spent".
    return {
        goToOtherBattle(Says::EVENT_STAGES, "EventStages", "EventStagePanel"),
        press(Says::THIS_EVENT_STAGE, "Screens/EventStagePanel/Events/Kinds/" + kind),
        jumpIf(isSpent, "spent"),
        ready("EventStageDetail"),
        before,
        press(Says::LAUNCH, EVENT_STAGE + "Start"),
        place("spent"),
    };
}
}

std::vector<HubLesson> stageLessons()
{
    // Where a fight() can fail to find its stage, as in TutorHardMode, "none" stands before the
    // mark, so the flag is reported on both ways. TutorChapterRewardTutorial marks its flag while
    // the boxes are still open, because the wait for closing them has no time limit and the player
    // may leave the game there.
    return {
        {"TutorParty", {alarm(Says::MAIL_ROUTE_BLOCKED), fight(find(CHAPTER, isOpen), Says::THIS_STAGE)}},
        {"TutorUnboundedStageTutorial",
         {alarm(Says::LIGHT_WENT_OUT_AHEAD), fight(find(CHAPTER, isNext), Says::IT_WENT_OUT_HERE)}},
        {"TutorStage1Map3", {alarm(Says::LANE_IS_NOT_CLEAR_YET), fight(find(CHAPTER, isNext), Says::NEXT_STRETCH)}},
        {"TutorChapterRewardTutorial",
         {
             press(Says::STARS_BRING_REWARDS, LAUNCH).aloud(),
             ready("StagePanel"),
             pause(0.5),
             press(Says::STARS_FOR_REWARDS, STORY + "Stars"),
             await([](const Lessons& lessons) { return lessons.IsActive(STORY + "Boxes"); }),
             pause(0.5),
             mark(CHAPTER_REWARD_TUTOR),
             letHimUntil([](const Lessons& lessons) { return !lessons.IsActive(STORY + "Boxes"); }),
             tell(Says::LANE_IS_NOT_CLEAR_YET),
             fight(find(CHAPTER, isNext), Says::NEXT_STRETCH),
         }},
        {"TutorHardMode",
         {
             press(Says::NIGHT_IS_ANOTHER_STORY, LAUNCH).aloud(),
             ready("StagePanel"),
             pause(0.5),
             press(Says::TURN_TO_NIGHT, STORY + "Modes/Night"),
             fight(find(CHAPTER, isOpen).first().orGoTo("none"), Says::NIGHT_FALLS_HERE),
             place("none"),
             mark(HARD_MODE_TUTOR),
         }},
        {"TutorBattleFortress",
         {
             tell(Says::FORTRESS_IS_OPEN),
             GO_TO_FORTRESS,
             press(Says::LAUNCH, FORTRESS + "Start"),
             mark(BATTLE_FORTRESS_TUTOR),
         }},
        {"TutorResetFortress",
         {
             tell(Says::FORTRESS_THREW_YOU_OUT),
             GO_TO_FORTRESS,
             press(Says::RESET, FORTRESS + "Reset"),
             press(Says::SWEEP, FORTRESS + "Sweep"),
             mark(RESET_FORTRESS_TUTOR),
         }},
        {"TutorTarvexDungeon",
         {
             tell(Says::SOME_WANT_TO_BE_BEATEN),
             fightForPrizes(
                 "Shards", [](const Lessons&) { return today().StageCharShardPlayRemainCount <= 0; },
                 tell(Says::TRIES_FOR_TODAY).beside(EVENT_STAGE + "Plays")),
             mark(TARVEX_DUNGEON_TUTOR),
         }},
        {"TutorCoinDungeon",
         {
             tell(Says::CRATES_IN_THE_HARBOUR),
             fightForPrizes("Cash", [](const Lessons&) { return today().StageCashPlayRemainCount <= 0; }),
             mark(COIN_DUNGEON_TUTOR),
         }},
    };
}
