/*
 * Builds the list of hub lessons about daily things, as data: each lesson is a name and a row of
 * steps, and making the list presses nothing. The small functions at the top are the questions
 * that steps ask later, about the scene or about one entry of a list. Shared runs of steps, such
 * as GO_TO_TODAY and claimMain, are spliced into several lessons. Where a search may find nothing,
 * it jumps to a named place further on, so that the lesson still comes to its end.
 */
#include "game/account/inventory_net.h"
#include "game/events/ui_seven_days_event_panel.h"
#include "game/lessons/lesson_words.h"
#include "game/missions/ui_daily_mission_slot.h"
#include "game/social/friend_rows.h"
#include "game/story/ui_stage_btn.h"
#include "game/tables/mission_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/tab_bar.h"

// Lessons on daily things: gifts, missions, events, friends and guilds.

namespace {
using Lessons = UITutorMainScene;

// Each string is built from those before it, so their order matters: TABS becomes
// "Screens/MissionPanel/Missions/Body/Tabs".
const std::string PAGES = "Screens/MissionPanel/Missions/Body/", TABS = PAGES + "Tabs",
                  TODAY = PAGES + "Today/List/Lines", CHAINS = PAGES + "Chains/List/Lines";

const UIDailyMissionSlot* missionOf(const SceneObject& entry) { return entry.get<UIDailyMissionSlot>(); }
// An entry without a mission slot, such as a mere decoration in the list, counts as not done.
bool isDone(const Lessons&, SceneObject& entry) { return missionOf(entry) && missionOf(entry)->canGet(); }
bool isForPilots(const Lessons& lessons, SceneObject& entry)
{
    // Stays null for an entry that carries no main mission, which then does not match.
    const MissionSlotData* chain = missionOf(entry) ? missionOf(entry)->mainInfo() : nullptr;
    return chain && isDone(lessons, entry) &&
           chain->m_MainInfo->missionType == MainMissionInfo::MainMissionType::PILOT_UNLOCK_COUNT;
}
// A parameter of the template, so that either form can be handed to find as a plain function:
// false looks for the mission still to be done, true for the same kind of mission with its reward
// waiting.
template<bool IS_DONE>
bool isForNights(const Lessons& lessons, SceneObject& entry)
{
    const DailyMissionInfo* mission = missionOf(entry) ? missionOf(entry)->dailyInfo() : nullptr;
    return mission && mission->missionType == DailyMissionType::STAGE_HARD_COUNT && isDone(lessons, entry) == IS_DONE;
}
// Whether the entry is the last stage with three stars; the very first stage if there is none.
bool canBeSwept(const Lessons& lessons, SceneObject& entry)
{
    const auto* stage = entry.get<UIStageBtn>();
    // Entries that are no stage, or have none assigned yet, are passed over before the stage is
    // read.
    if (!stage || !stage->stageInfo()) return false;
    const auto history = account().GetStageHistory(stage->stageInfo()->stageId);
    if (stage->isAllowToPlay() && history && history->StarCount() == 3) return true;
    // The first button passes whatever its stars, which gives a new player something to be shown.
    // With 1, 3 and 2 stars in a chapter whose stages can all be played, the second passes by its
    // stars and the first by its place.
    const std::vector<UIStageBtn*> all = lessons.at(CHAPTER)->getBelow<UIStageBtn>(false);
    return all.front() == stage;
}

bool isOnToday(const Lessons& lessons)
{
    return lessons.get<TabBar>(TABS).OpenTab() == int(DAILY_MISSION_PANEL_TYPE::Daily);
}
// A step of its own because TutorDailyMissionPart2 uses it alone, when the mission panel is
// already open.
const LessonStep OPEN_TODAY = pressTab(Says::DAILY_MISSIONS, TABS, int(DAILY_MISSION_PANEL_TYPE::Daily));
// If the tab of the day is already open, the jump passes over the step that asks for it. The steps
// bring their own place "today" with them.
const LessonSteps GO_TO_MISSIONS = {press(Says::MISSIONS, MISSIONS), ready("MissionPanel")},
                  GO_TO_TODAY = {GO_TO_MISSIONS, jumpIf(isOnToday, "today"), OPEN_TODAY, place("today")};
// The reward of a main mission, if there is one that fits.
LessonSteps claimMain(LessonStep::Search mission)
{
    // With no fitting mission the search goes to "none", past the press. What the lesson has after
    // these steps, such as its mark, is reached either way.
    return {
        GO_TO_MISSIONS,
        pressTab(Says::MAIN_MISSIONS, TABS, int(DAILY_MISSION_PANEL_TYPE::Main)),
        find(CHAINS, mission).orGoTo("none"),
        pressFound(Says::TAKE_IT_ALONG).in("Take"),
        place("none"),
    };
}

template<int LEVEL>
bool isGiftOpen(const Lessons&)
{
    // Open means not yet taken; whether the player has reached the level is not asked here.
    return !account().IsNewbieGiftRewarded(LEVEL);
}
// Used both ways in eventCenter: first the lesson waits for the centre to open, then for it to
// close. Without the first wait, the second would be over before the centre had appeared.
bool isCentreClosed(const Lessons& lessons) { return !lessons.IsActive("EventCenter"); }
// Only the level gifts can be pressed. If the player leaves without the gift, the lesson leads there again.
template<int LEVEL>
HubLesson eventCenter(std::string name, TextName<> text, TutorFlag lesson)
{
    const auto restrict = [](Lessons& lessons) {
        // The page of the level gifts and not a level: the lessons for level 6 and level 12 both
        // use it.
        constexpr int LEVEL_GIFTS = 12;
        // The restriction and the page are two messages: one limits what can be chosen, the other
        // turns to the page itself.
        lessons.at("EventCenter")->send("SetRestrictedPanelType", LEVEL_GIFTS);
        lessons.at("EventCenter")->send("setPageType", LEVEL_GIFTS);
    };
    // After the centre has closed, a gift that is still open makes the jump pass over learnt, so
    // the lesson is not noted and can come again.
    return {std::move(name),
            {
                run(restrict).beside("EventCenter"), // without which the lesson is not due
                press(text, HOME + "Events/EventCenter").aloud(),
                await([](const Lessons& lessons) { return !isCentreClosed(lessons); }),
                letHimUntil(isCentreClosed),
                jumpIf(isGiftOpen<LEVEL>, "end"),
                learnt(lesson),
            },
            HubLesson::DIRECTOR};
}
bool isGiftOfToday(const Lessons&, SceneObject& entry)
{
    // The entry of the day is known by its active "Take"; one without that child, or with it
    // switched off, does not match.
    const SceneObject* take = entry.findChild("Take");
    return take && take->isActive();
}

// No further level opens anything.
bool isAllOpen(const Lessons& lessons)
{
    // Also true when the popup does not exist. The lesson then jumps to "levels", past the steps
    // that open the popup and wait for it.
    return !lessons.IsActive(HOME + "Battles/Unlock") || !popups().GetPopup("LvUnlockPanel");
}
// Uses the popup without a test, and so relies on isAllOpen having been asked earlier in the
// lesson.
bool isLevelPopupShown(const Lessons&) { return popups().GetPopup("LvUnlockPanel")->IsDisplay(); }
}

// The place of mark within a lesson decides what an interruption costs. TutorDailyMissionPart2
// marks as soon as the main reward is dealt with, before it turns to the missions of the day, and
// TutorRedDot marks when the eggs are shown, before the player has looked at them all. What
// follows the mark is an extra that can be lost.
std::vector<HubLesson> dailyLessons()
{
    // The sweep is taught in two lessons around one mission: TutorSweep looks for it undone and
    // leads to a stage, TutorSweepPart2 looks for it done and takes the reward. In both, "none"
    // stands before the mark, so a player without such a mission is marked as well and is not held
    // up.
    return {
        eventCenter<6>("TutorEventCenter", Says::LEVEL_6_PRESENT, EVENT_CENTER_TUTOR),
        eventCenter<12>("TutorEventCenterPart2", Says::LEVEL_12_PRESENT, EVENT_CENTER_TUTOR_PART2),
        {"TutorDailyMissionPart1",
         {
             jumpIf(isAllOpen, "levels"),
             tell(Says::LEVELS_OPEN_DOORS),
             press(Says::NEXT_DOOR, HOME + "Battles/Unlock"),
             await(isLevelPopupShown),
             run([](Lessons& lessons) { lessons.NoteNextUnlock(); }),
             place("levels"),
             tell(Says::LET_IT_CATCH_UP),
             GO_TO_LEADER,
             levelUp(ALL_LEVELS),
             mark(DAILY_MISSION_TUTOR1_PART1),
             back(),
         },
         HubLesson::DIRECTOR},
        {"TutorDailyMissionPart2",
         {
             tell(Says::COLLECT_YOUR_PAY),
             claimMain(isDone),
             mark(DAILY_MISSION_TUTOR1_PART2),
             OPEN_TODAY,
             tell(Says::DAILY_MISSIONS_OPEN_BOXES),
         }},
        {"TutorMainMission2Pilot",
         {tell(Says::TWO_PILOTS_ABOARD), claimMain(isForPilots), mark(MAIN_MISSION_2PILOT_TUTOR)}},
        {"TutorSweep",
         {
             tell(Says::SWEEP_WHAT_YOU_KNOW),
             GO_TO_TODAY,
             find(TODAY, isForNights<false>).orGoTo("none"),
             pressFound(Says::GO_AND_DO_IT).in("Go"),
             ready("StagePanel"),
             pause(0.5),
             find(CHAPTER, canBeSwept).whereItIs().orGoTo("none"),
             pressFound(Says::THIS_STAGE),
             ready("StageReadyPanel"),
             pause(0.5),
             press(Says::SWEEP_ONCE, STAGE + "Sweep/Once"),
             place("none"),
             mark(SWEEP_TUTOR),
         }},
        {"TutorSweepPart2",
         {
             tell(Says::MISSION_DONE),
             GO_TO_TODAY,
             find(TODAY, isForNights<true>).orGoTo("none"),
             pressFound(Says::TAKE_IT_ALONG).in("Take"),
             place("none"),
             mark(SWEEP_TUTOR_PART2),
         }},
        {"TutorGuild",
         {
             tell(Says::GUILDS_TAKE_TURNS),
             press(Says::GUILD, HOME + "Bar/Guild"),
             ready("GuildPanel"),
             tell(Says::JOIN_OR_FOUND_ONE),
             mark(GUILD_TUTOR),
         }},
        {"TutorDailySignin",
         {
             press(Says::CHECK_IN_EVERY_DAY, HOME + "Events/SignIn").aloud(),
             ready("LoginBonusPanel"),
             pause(0.5),
             find("Screens/LoginBonusPanel/Calendar/List/Month", isGiftOfToday).whereItIs().orGoTo("none"),
             pressFound(Says::TODAYS_GIFT).in("Take"),
             place("none"),
             mark(DAILY_SIGNIN_TUTOR),
             back(),
         },
         HubLesson::DIRECTOR},
        {"TutorSevenDay",
         {
             tell(Says::SEVEN_DAYS_OF_PRESENTS),
             run([](Lessons& lessons) {
                 // Done before the player is asked to press the button, so the day is already set
                 // when the panel opens. The panel is therefore addressed by its path while it may
                 // still be closed.
                 lessons.get<UISevenDaysEventPanel>("Screens/SevenDayPanel/Week").SetDefaultDay(2);
             }),
             press(Says::SEVEN_DAYS, HOME + "Events/SevenDays"),
             ready("SevenDayPanel"),
             mark(SEVEN_DAY_TUTOR),
         }},
        {"TutorRedDot",
         {
             tell(Says::RED_DOTS_MEAN_GOOD_THINGS),
             press(Says::THERE_IS_THE_DOT, HOME + "Bar/Eggs"),
             ready("DrawEggPanel"),
             jumpIf([](const Lessons& lessons) { return lessons.IsActive(EGGS + "Cash/Sub"); }, "one"),
             press(Says::TAP_STALL_EGGS, EGGS + "Cash/Big"),
             place("one"),
             press(Says::OPEN_STALL_EGG, EGGS + "Cash/Sub/One"),
             await(areEggsShown),
             mark(RED_DOT_TUTOR),
             letHimUntil(areEggsSeen),
             tell(Says::FIND_DOTS_YOURSELF),
         }},
        {"TutorAddFriend",
         {
             tell(Says::TIME_FOR_COMPANY),
             press(Says::FRIENDS, HOME + "Bar/Friends"),
             ready("FriendPanel"),
             pressTab(Says::PEOPLE_LIKE_YOU, "Screens/FriendPanel/Friends/Body/Tabs",
                      int(FriendPageType::RecommandFriendList)),
             mark(ADD_FRIEND_TUTOR),
         }},
        {"TutorMail",
         {
             tell(Says::LETTERS_FOR_YOU),
             press(Says::READ_MAIL, HOME + "Bar/Mail"),
             ready("MailPanel"),
             mark(MAIL_TUTOR),
         }},
    };
}
