#include "game/account/inventory_net.h"
#include "game/lessons/lesson_words.h"
#include "game/story/ui_stage_btn.h"
#include "game/tables/stages/stage_info.h"

// Lessons on the stages of the story, by day and by night, and on other fights without other players.

namespace {
using Lessons = UITutorMainScene;

const std::string STORY = "Screens/StagePanel/Story/", CHAPTER = STORY + "Chapter",
                  READY = "Screens/StageReadyPanel/Ready/Go/", FORTRESS = "Screens/FortressPanel/Fortress/Go/",
                  EVENT_STAGE = "Screens/EventStageDetail/Events/Stage/Go/";

bool isNext(const Lessons&, SceneObject& entry)
{
    const auto* stage = entry.get<UIStageBtn>();
    return stage && stage->isAllowToPlay() && !account().IsStageWon(stage->stageInfo()->stageId);
}
bool isOpen(const Lessons&, SceneObject& entry)
{
    const auto* stage = entry.get<UIStageBtn>();
    return stage && stage->isAllowToPlay();
}
// Leads up to the start of the next stage. Ends earlier if there is none.
std::vector<LessonStep> goOn(int text, LessonStep::Search stage = isNext)
{
    return {ready("StagePanel"),      pause(0.5), find(CHAPTER, stage).whereItIs(), pressFound(text),
            ready("StageReadyPanel"), pause(0.5), press(21, READY + "Start")};
}
const LessonStep ALARM = run([](Lessons& lessons) { lessons.PlayBossSound(); });

std::vector<LessonStep> runs(int text, const std::string& kind, TutorFlag lesson, LessonStep::Condition isSpent,
                             std::vector<LessonStep> more)
{
    return std::vector{say(text),
                       press(62, MODES),
                       ready("SearchPanel"),
                       press(65, CARDS + "EventStages"),
                       ready("EventStagePanel"),
                       press(66, "Screens/EventStagePanel/Events/Kinds/" + kind),
                       jumpIf(isSpent, "spent"),
                       ready("EventStageDetail")} +
           more + std::vector{press(21, EVENT_STAGE + "Start"), place("spent"), mark(lesson)};
}
}

std::vector<HubLesson> stageLessons()
{
    return {
        {"TutorUnboundedStageTutorial", std::vector{speakAs(TASU), ALARM, say(45), press(19, LAUNCH)} + goOn(46)},
        {"TutorStage1Map3", std::vector{speakAs(TASU), ALARM, say(100), press(19, LAUNCH)} + goOn(111)},
        {"TutorChapterRewardTutorial",
         std::vector{press(24, LAUNCH).aloud(), ready("StagePanel"), pause(0.5), press(25, STORY + "Stars"),
                     await([](const Lessons& lessons) { return lessons.IsActive(STORY + "Boxes"); }), pause(0.5),
                     mark(CHAPTER_REWARD_TUTOR),
                     letHimUntil([](const Lessons& lessons) { return !lessons.IsActive(STORY + "Boxes"); }), say(100)} +
             goOn(111)},
        {"TutorHardMode",
         std::vector{press(50, LAUNCH).aloud(), ready("StagePanel"), pause(0.5), press(51, STORY + "Modes/Night"),
                     ready("StagePanel"), pause(0.5), find(CHAPTER, isOpen).first().whereItIs().orGoTo("none"),
                     pressFound(60), ready("StageReadyPanel"), pause(0.5), press(21, READY + "Start"), place("none"),
                     mark(HARD_MODE_TUTOR)}},
        {"TutorBattleFortress",
         {say(61), press(62, MODES), ready("SearchPanel"), press(63, CARDS + "Fortress"), ready("FortressPanel"),
          press(21, FORTRESS + "Start"), mark(BATTLE_FORTRESS_TUTOR)}},
        {"TutorResetFortress",
         {say(143), press(62, MODES), ready("SearchPanel"), press(63, CARDS + "Fortress"), ready("FortressPanel"),
          press(144, FORTRESS + "Reset"), press(145, FORTRESS + "Sweep"), mark(RESET_FORTRESS_TUTOR)}},
        {"TutorTarvexDungeon", runs(64, "Shards", TARVEX_DUNGEON_TUTOR,
                                    [](const Lessons&) { return today().StageCharShardPlayRemainCount <= 0; },
                                    {say(153).beside(EVENT_STAGE + "Plays")})},
        {"TutorCoinDungeon", runs(79, "Cash", COIN_DUNGEON_TUTOR,
                                  [](const Lessons&) { return today().StageCashPlayRemainCount <= 0; }, {})},
    };
}
