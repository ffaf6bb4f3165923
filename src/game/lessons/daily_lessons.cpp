#include "game/account/inventory_net.h"
#include "game/lessons/lesson_words.h"
#include "game/ui/framework/popup_panel.h"

// What comes by the day: gifts, missions, events, and the people around.

namespace {
using Lessons = UITutorMainScene;

const std::string MISSION = "Screens/MissionPanel/";

template<int LEVEL>
bool isGiftOpen(const Lessons&)
{
    return !account().IsNewbieGiftRewarded(LEVEL);
}
// The level gifts alone can be opened; who does not take the gift is led there again.
template<int LEVEL>
HubLesson eventCenter(std::string name, int text, TutorFlag lesson)
{
    return {std::move(name),
            {run([](Lessons& lessons) {
                 lessons.at("Screens/EventCenterPanel")->sendToChildren("SetRestrictedPanelType", 12);
             }),
             press(text, HOME + "Events/EventCenter").aloud(), ready("EventCenterPanel"),
             letHimUntil([](const Lessons& lessons) { return !lessons.IsActive("Screens/EventCenterPanel"); }),
             jumpIf(isGiftOpen<LEVEL>, "end"), learnt(lesson)},
            HubLesson::DIRECTOR};
}
// There is no next door to tell of.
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
          place("levels"), say(103), press(104, LEADER), ready("TarvexPanel"),
          pressTab(43, "Screens/TarvexPanel/Machine/Side/Tabs", 1),
          press(43, "Screens/TarvexPanel/Machine/Side/Level/Pay/Top"), mark(DAILY_MISSION_TUTOR1_PART1), back()},
         HubLesson::DIRECTOR},
    };
}
