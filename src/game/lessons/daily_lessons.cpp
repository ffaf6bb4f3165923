#include "game/account/inventory_net.h"
#include "game/events/ui_seven_days_event_panel.h"
#include "game/lessons/lesson_words.h"
#include "game/missions/ui_daily_mission_slot.h"
#include "game/story/ui_stage_btn.h"
#include "game/tables/mission_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/tab_bar.h"

// Lessons on daily things: gifts, missions, events, friends and guilds.

namespace {
using Lessons = UITutorMainScene;

const std::string PAGES = "Screens/MissionPanel/Missions/Body/", TABS = PAGES + "Tabs",
                  TODAY = PAGES + "Today/List/Lines", CHAINS = PAGES + "Chains/List/Lines",
                  STORY = "Screens/StagePanel/Story/Chapter";

const UIDailyMissionSlot* missionOf(const SceneObject& entry) { return entry.get<UIDailyMissionSlot>(); }
bool isDone(const Lessons&, SceneObject& entry) { return missionOf(entry) && missionOf(entry)->canGet(); }
bool isForPilots(const Lessons& lessons, SceneObject& entry)
{
    const MissionSlotData* chain = missionOf(entry) ? missionOf(entry)->mainInfo() : nullptr;
    return chain && isDone(lessons, entry) &&
           chain->m_MainInfo->missionType == MainMissionInfo::MainMissionType::PILOT_UNLOCK_COUNT;
}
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
    if (!stage || !stage->stageInfo()) return false;
    const auto history = account().GetStageHistory(stage->stageInfo()->stageId);
    if (stage->isAllowToPlay() && history && history->StarCount() == 3) return true;
    const std::vector<UIStageBtn*> all = lessons.at(STORY)->getBelow<UIStageBtn>(false);
    return all.front() == stage;
}

bool isOnToday(const Lessons& lessons)
{
    return lessons.get<TabBar>(TABS).OpenTab() == int(DAILY_MISSION_PANEL_TYPE::Daily);
}
// To the missions of the day.
std::vector<LessonStep> toToday(int text)
{
    return {
        say(text),     press(106, MISSIONS), ready("MissionPanel"), jumpIf(isOnToday, "today"), pressTab(151, TABS, 0),
        place("today")};
}

template<int LEVEL>
bool isGiftOpen(const Lessons&)
{
    return !account().IsNewbieGiftRewarded(LEVEL);
}
bool isCentreClosed(const Lessons& lessons) { return !lessons.IsActive("EventCenter"); }
// Only the level gifts can be pressed. If the player leaves without the gift, the lesson leads there again.
template<int LEVEL>
HubLesson eventCenter(std::string name, int text, TutorFlag lesson)
{
    const auto restrict = [](Lessons& lessons) {
        constexpr int LEVEL_GIFTS = 12;
        lessons.at("EventCenter")->send("SetRestrictedPanelType", LEVEL_GIFTS);
        lessons.at("EventCenter")->send("setPageType", LEVEL_GIFTS);
    };
    return {std::move(name),
            {run(restrict).beside("EventCenter"), press(text, HOME + "Events/EventCenter").aloud(),
             await([](const Lessons& lessons) { return !isCentreClosed(lessons); }), letHimUntil(isCentreClosed),
             jumpIf(isGiftOpen<LEVEL>, "end"), learnt(lesson)},
            HubLesson::DIRECTOR};
}
bool isGiftOfToday(const Lessons&, SceneObject& entry)
{
    const SceneObject* take = entry.findChild("Take");
    return take && take->isActive();
}
const std::string EGGS = "Screens/DrawEggPanel/Eggs/";

// No further level opens anything.
bool isAllOpen(const Lessons& lessons)
{
    return !lessons.IsActive(HOME + "Battles/Unlock") || !popups().GetPopup("LvUnlockPanel");
}
bool isLevelPopupShown(const Lessons&) { return popups().GetPopup("LvUnlockPanel")->IsDisplay(); }
}

std::vector<HubLesson> dailyLessons()
{
    return {
        eventCenter<6>("TutorEventCenter", 52, EVENT_CENTER_TUTOR),
        eventCenter<12>("TutorEventCenterPart2", 129, EVENT_CENTER_TUTOR_PART2),
        {"TutorDailyMissionPart1",
         {jumpIf(isAllOpen, "levels"), say(101), press(102, HOME + "Battles/Unlock"), await(isLevelPopupShown),
          run([](Lessons& lessons) { lessons.NoteNextUnlock(); }), place("levels"), say(103), press(104, LEADER),
          ready("TarvexPanel"), pressTab(43, "Screens/TarvexPanel/Machine/Side/Tabs", 1),
          press(43, "Screens/TarvexPanel/Machine/Side/Level/Pay/Top"), mark(DAILY_MISSION_TUTOR1_PART1), back()},
         HubLesson::DIRECTOR},
        {"TutorDailyMissionPart2",
         {say(105), press(106, MISSIONS), ready("MissionPanel"), pressTab(107, TABS, 1),
          find(CHAINS, isDone).orGoTo("none"), pressFound(12).in("Take"), place("none"),
          mark(DAILY_MISSION_TUTOR1_PART2), pressTab(151, TABS, 0), say(108)}},
        {"TutorMainMission2Pilot",
         {say(142), press(106, MISSIONS), ready("MissionPanel"), pressTab(107, TABS, 1),
          find(CHAINS, isForPilots).orGoTo("none"), pressFound(12).in("Take"), place("none"),
          mark(MAIN_MISSION_2PILOT_TUTOR)}},
        {"TutorSweep",
         toToday(119) + std::vector{find(TODAY, isForNights<false>).orGoTo("none"), pressFound(148).in("Go"),
                                    ready("StagePanel"), pause(0.5), find(STORY, canBeSwept).whereItIs().orGoTo("none"),
                                    pressFound(20), ready("StageReadyPanel"), pause(0.5),
                                    press(149, "Screens/StageReadyPanel/Ready/Go/Sweep/Once"), place("none"),
                                    mark(SWEEP_TUTOR)}},
        {"TutorSweepPart2",
         toToday(150) + std::vector{find(TODAY, isForNights<true>).orGoTo("none"), pressFound(12).in("Take"),
                                    place("none"), mark(SWEEP_TUTOR_PART2)}},
        {"TutorGuild", {say(76), press(77, HOME + "Bar/Guild"), ready("GuildPanel"), say(78), mark(GUILD_TUTOR)}},
        {"TutorDailySignin",
         {press(49, HOME + "Events/SignIn").aloud(), ready("LoginBonusPanel"), pause(0.5),
          find("Screens/LoginBonusPanel/Calendar/List/Month", isGiftOfToday).whereItIs().orGoTo("none"),
          pressFound(26).in("Take"), place("none"), mark(DAILY_SIGNIN_TUTOR), back()},
         HubLesson::DIRECTOR},
        {"TutorSevenDay",
         {say(90), run([](Lessons& lessons) {
              lessons.get<UISevenDaysEventPanel>("Screens/SevenDayPanel/Week").SetDefaultDay(2);
          }),
          press(92, HOME + "Events/SevenDays"), ready("SevenDayPanel"), mark(SEVEN_DAY_TUTOR)}},
        {"TutorRedDot",
         {say(114), press(115, HOME + "Bar/Eggs"), ready("DrawEggPanel"),
          jumpIf([](const Lessons& lessons) { return lessons.IsActive(EGGS + "Cash/Sub"); }, "one"),
          press(116, EGGS + "Cash/Big"), place("one"), press(117, EGGS + "Cash/Sub/One"),
          await([](const Lessons& lessons) { return lessons.IsActive(EGGS + "View"); }), mark(RED_DOT_TUTOR),
          letHimUntil([](const Lessons& lessons) { return !lessons.IsActive(EGGS + "View"); }), say(118)}},
        {"TutorAddFriend",
         {say(131), press(132, HOME + "Bar/Friends"), ready("FriendPanel"),
          pressTab(133, "Screens/FriendPanel/Friends/Body/Tabs", 1), mark(ADD_FRIEND_TUTOR)}},
        {"TutorMail", {say(80), press(81, HOME + "Bar/Mail"), ready("MailPanel"), mark(MAIL_TUTOR)}},
    };
}
