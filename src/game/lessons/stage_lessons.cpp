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
std::vector<LessonStep> goOn(TextName<> text, LessonStep::Search stage = isNext)
{
    return {ready("StagePanel"),      pause(0.5), find(CHAPTER, stage).whereItIs(),    pressFound(text),
            ready("StageReadyPanel"), pause(0.5), press(Says::LAUNCH, READY + "Start")};
}
const LessonStep ALARM = run([](Lessons& lessons) { lessons.PlayBossSound(); });

std::vector<LessonStep> runs(TextName<> text, const std::string& kind, TutorFlag lesson, LessonStep::Condition isSpent,
                             std::vector<LessonStep> more)
{
    return std::vector{tell(text),
                       press(Says::OTHER_BATTLES, MODES),
                       ready("SearchPanel"),
                       press(Says::EVENT_STAGES, CARDS + "EventStages"),
                       ready("EventStagePanel"),
                       press(Says::THIS_EVENT_STAGE, "Screens/EventStagePanel/Events/Kinds/" + kind),
                       jumpIf(isSpent, "spent"),
                       ready("EventStageDetail")} +
           more + std::vector{press(Says::LAUNCH, EVENT_STAGE + "Start"), place("spent"), mark(lesson)};
}
}

std::vector<HubLesson> stageLessons()
{
    return {
        {"TutorUnboundedStageTutorial",
         std::vector{speakAs(TASU), ALARM, tell(Says::LIGHT_WENT_OUT_AHEAD), press(Says::ROUTE_MAP, LAUNCH)} +
             goOn(Says::IT_WENT_OUT_HERE)},
        {"TutorStage1Map3",
         std::vector{speakAs(TASU), ALARM, tell(Says::LANE_IS_NOT_CLEAR_YET), press(Says::ROUTE_MAP, LAUNCH)} +
             goOn(Says::NEXT_STRETCH)},
        {"TutorChapterRewardTutorial",
         std::vector{press(Says::STARS_BRING_REWARDS, LAUNCH).aloud(), ready("StagePanel"), pause(0.5),
                     press(Says::STARS_FOR_REWARDS, STORY + "Stars"),
                     await([](const Lessons& lessons) { return lessons.IsActive(STORY + "Boxes"); }), pause(0.5),
                     mark(CHAPTER_REWARD_TUTOR),
                     letHimUntil([](const Lessons& lessons) { return !lessons.IsActive(STORY + "Boxes"); }),
                     tell(Says::LANE_IS_NOT_CLEAR_YET)} +
             goOn(Says::NEXT_STRETCH)},
        {"TutorHardMode",
         std::vector{press(Says::NIGHT_IS_ANOTHER_STORY, LAUNCH).aloud(), ready("StagePanel"), pause(0.5),
                     press(Says::TURN_TO_NIGHT, STORY + "Modes/Night"), ready("StagePanel"), pause(0.5),
                     find(CHAPTER, isOpen).first().whereItIs().orGoTo("none"), pressFound(Says::NIGHT_FALLS_HERE),
                     ready("StageReadyPanel"), pause(0.5), press(Says::LAUNCH, READY + "Start"), place("none"),
                     mark(HARD_MODE_TUTOR)}},
        {"TutorBattleFortress",
         {tell(Says::FORTRESS_IS_OPEN), press(Says::OTHER_BATTLES, MODES), ready("SearchPanel"),
          press(Says::FORTRESS, CARDS + "Fortress"), ready("FortressPanel"), press(Says::LAUNCH, FORTRESS + "Start"),
          mark(BATTLE_FORTRESS_TUTOR)}},
        {"TutorResetFortress",
         {tell(Says::FORTRESS_THREW_YOU_OUT), press(Says::OTHER_BATTLES, MODES), ready("SearchPanel"),
          press(Says::FORTRESS, CARDS + "Fortress"), ready("FortressPanel"), press(Says::RESET, FORTRESS + "Reset"),
          press(Says::SWEEP, FORTRESS + "Sweep"), mark(RESET_FORTRESS_TUTOR)}},
        {"TutorTarvexDungeon", runs(Says::SOME_WANT_TO_BE_BEATEN, "Shards", TARVEX_DUNGEON_TUTOR,
                                    [](const Lessons&) { return today().StageCharShardPlayRemainCount <= 0; },
                                    {tell(Says::TRIES_FOR_TODAY).beside(EVENT_STAGE + "Plays")})},
        {"TutorCoinDungeon", runs(Says::CRATES_IN_THE_HARBOUR, "Cash", COIN_DUNGEON_TUTOR,
                                  [](const Lessons&) { return today().StageCashPlayRemainCount <= 0; }, {})},
    };
}
