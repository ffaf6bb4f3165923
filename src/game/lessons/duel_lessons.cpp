/*
 * Describes five lessons as data; no step is run here, duelLessons() only builds the list that
 * HubLesson::all() joins to the others. Names are the link to hub_rules.cpp, which decides by name
 * when each lesson is due, so a name has to be changed in both places. Steps work together through
 * what was found last: a find comes before the pressFound or tellThere that uses it, and a later
 * find replaces it.
 */
#include "game/account/runtime_data_manager.h"
#include "game/lessons/lesson_words.h"
#include "game/rivals/ui_star_war_select_friend_panel.h"

// Lessons on playing with and against others: the arena, its shop and ranking, the Star Sortie, and expeditions.

namespace {
using Lessons = UITutorMainScene;

// Paths that end in a slash are prefixes: ARENA + "Mine/Shop" gives
// "Screens/ColiseumPanel/Arena/Mine/Shop". FRIENDS has no slash because it names the list itself.
const std::string ARENA = "Screens/ColiseumPanel/Arena/", TEAM_OF_DUELS = "Screens/ColiseumTeamPanel/Team/",
                  FRIENDS = "Screens/StarWarFriendPanel/Friends/List/All",
                  RAIDERS = "Screens/ExpeditionRaidTeamPanel/Raiders/Team/", HELP = "Screens/ExpeditionHelpPanel/Help/",
                  TRIPS = "Screens/ExpeditionPanel/Trips/";

// The lesson presses Start of the very entry found here. An entry whose Start is inactive would
// leave it waiting for a button that cannot be pressed.
bool isOffered(const Lessons&, SceneObject& entry) { return entry.findChild("Start")->isActive(); }
// Serves twice in the sortie lesson: first to see whether there are two friends at all, later to
// choose the second one.
bool isSecond(const Lessons&, SceneObject& entry) { return entry.siblingPosition() == 1; }
// Chooses the first machine of the list, then goes on; without one, at "done".
LessonSteps sendOne(TextName<> text)
{
    // These steps are spliced into the lesson around them, so "done" must be a place there,
    // further down than each use. TutorPvp uses them twice, for the defence team and for the
    // fight, with one "done" behind both.
    return {
        ready("ColiseumTeamPanel"),
        findFirst(TEAM_OF_DUELS + "Machines/List/Grid").orGoTo("done"),
        pressFound(Says::SEND_THIS_ONE),
        press(text, TEAM_OF_DUELS + "Go"),
    };
}
}

// A list without a fitting entry cuts its lesson short but does not lose the mark: each orGoTo
// here leads to a place above it. Without the mark the flag would stay open and the lesson could
// come again.
std::vector<HubLesson> duelLessons()
{
    // The two lessons with `begins` start on their own screens, from PvpCheckNeedTutorial and
    // ExpeditionCheckNeedTutorial; the other three wait on "IndexPanel", the default. Designated
    // fields must keep the order in which HubLesson declares them.
    return {
        {"TutorPvp",
         {
             tell(Says::ARENA_HAS_A_PLACE),
             goToOtherBattle(Says::ARENA, "Arena", "ColiseumPanel"),
             tell(Says::DEFENCE_TEAM_FIRST),
             press(Says::SET_DEFENCE, ARENA + "Mine/Team"),
             sendOne(Says::SAVE),
             ready("ColiseumPanel"),
             tell(Says::MEET_YOUR_OPPONENTS),
             press(Says::TAKE_THEM_ON, ARENA + "Others/One"),
             sendOne(Says::FIGHT),
             place("done"),
             mark(PVP_TUTOR),
         }},
        {"TutorStarWar",
         {
             tell(Says::FLY_WITH_TWO_FRIENDS),
             goToOtherBattle(Says::STAR_SORTIE, "StarSortie", "StarWarPanel"),
             press(Says::GET_READY, "Screens/StarWarPanel/Sortie/Go/Start"),
             ready("StarWarFriendPanel"),
             await([](const Lessons& lessons) {
                 // The friend list may still be filling when the screen is ready. Looking for the
                 // second friend too early would skip to "alone" although there are two.
                 return lessons.get<UIStarWarSelectFriendPanel>("Screens/StarWarFriendPanel/Friends")
                     .IsSetupListFinished();
             }),
             // Without two friends in the list none is chosen.
             find(FRIENDS, isSecond).whereItIs().orGoTo("alone"),
             findFirst(FRIENDS),
             pressFound(Says::ASK_THIS_FRIEND),
             find(FRIENDS, isSecond).whereItIs(),
             pressFound(Says::ASK_THIS_FRIEND),
             place("alone"),
             mark(STAR_WAR_TUTOR),
         }},
        {.name = "TutorPvpPart2",
         .steps =
             {
                 tell(Says::SPEND_ARENA_COINS),
                 press(Says::ARENA_SHOP, ARENA + "Mine/Shop"),
                 ready("ShopPanel"),
                 pause(0.5),
                 findFirst("Screens/ShopPanel/Shop/Exchange/Shop/Shelf/Cards").orGoTo("empty"),
                 tellThere(Says::ON_SALE_EVERY_DAY),
                 place("empty"),
                 back(),
                 ready("ColiseumPanel"),
                 tell(Says::WHO_STANDS_WHERE),
                 press(Says::RANKING, ARENA + "Mine/Ranking"),
                 ready("RankingPanel"),
                 tell(Says::HIGHER_BRINGS_MORE),
                 press(Says::SEE_PRIZES, "Screens/RankingPanel/Rankings/Players/Mine/Buttons/Prizes"),
                 mark(PVP_TUTOR_PART2),
             },
         .begins = "ColiseumPanel"},
        {"TutorExpedition",
         {
             tell(Says::TIME_FOR_EXPEDITIONS),
             run([](Lessons&) { state().showingIndex = 0; }),
             press(Says::ROUTE_MAP, LAUNCH),
             ready("StagePanel"),
             pause(0.5),
             press(Says::EXPEDITION, STORY + "More/Expedition"),
             ready("ExpeditionPanel"),
             pause(0.5),
             tell(Says::TEAMS_LEAVE_FROM_HERE),
             press(Says::RAID, TRIPS + "Below/Raid"),
             ready("ExpeditionRaidPanel"),
             findFirst("Screens/ExpeditionRaidPanel/Raid/Targets").orGoTo("nobody"),
             tellThere(Says::YOURS_IF_YOU_WIN).in("Cash"),
             pressFound(Says::LETS_DO_IT).in("Attack"),
             ready("ExpeditionRaidTeamPanel"),
             findFirst(RAIDERS + "Machines/List/Lists").orGoTo("nobody"),
             pressFound(Says::SEND_THIS_RAIDER),
             press(Says::TAKE_IT_ALONG, RAIDERS + "Start"),
             ready("ExpeditionHelpPanel"),
             findFirst(HELP + "List/Friends").orGoTo("alone"),
             pressFound(Says::ASK_A_FRIEND),
             place("alone"),
             press(Says::LETS_DO_IT, HELP + "Start"),
             place("nobody"),
             mark(EXPEDITION_TUTOR),
         }},
        {.name = "TutorExpeditionPart2",
         .steps =
             {
                 tell(Says::IDLE_ONES_CAN_GO_OUT),
                 find(TRIPS + "Cards", isOffered).first().whereItIs().orGoTo("none"),
                 pressFound(Says::PICK_A_TRIP).in("Start"),
                 ready("ExpeditionTeamPanel"),
                 pause(0.5),
                 findFirst("Screens/ExpeditionTeamPanel/Trip/Mission/Elements").orGoTo("none"),
                 tellThere(Says::BRING_THESE_ELEMENTS),
                 place("none"),
                 mark(EXPEDITION_TUTOR_PART2),
             },
         .begins = "ExpeditionPanel"},
    };
}
