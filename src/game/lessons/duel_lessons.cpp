#include "game/account/runtime_data_manager.h"
#include "game/lessons/lesson_words.h"
#include "game/rivals/ui_star_war_select_friend_panel.h"

// Lessons on playing with and against others: the arena, its shop and ranking, the Star Sortie, and expeditions.

namespace {
using Lessons = UITutorMainScene;

const std::string ARENA = "Screens/ColiseumPanel/Arena/", TEAM_OF_DUELS = "Screens/ColiseumTeamPanel/Team/",
                  FRIENDS = "Screens/StarWarFriendPanel/Friends/", RAID = "Screens/ExpeditionRaidPanel/Raid/",
                  RAIDERS = "Screens/ExpeditionRaidTeamPanel/Raiders/Team/", HELP = "Screens/ExpeditionHelpPanel/Help/",
                  TRIPS = "Screens/ExpeditionPanel/Trips/";

bool isOffered(const Lessons&, SceneObject& entry) { return entry.findChild("Start")->isActive(); }
bool isSecond(const Lessons&, SceneObject& entry) { return entry.siblingPosition() == 1; }
// Chooses the first machine of the list, then goes on.
std::vector<LessonStep> send(TextName<> text, const std::string& orElse)
{
    return {ready("ColiseumTeamPanel"),
            find(TEAM_OF_DUELS + "Machines/List/Grid", isAnything).first().whereItIs().orGoTo(orElse),
            pressFound(Says::SEND_THIS_ONE), press(text, TEAM_OF_DUELS + "Go")};
}
}

std::vector<HubLesson> duelLessons()
{
    return {
        {"TutorPvp", std::vector{tell(Says::ARENA_HAS_A_PLACE), press(Says::OTHER_BATTLES, MODES), ready("SearchPanel"),
                                 press(Says::ARENA, CARDS + "Arena"), ready("ColiseumPanel"),
                                 tell(Says::DEFENCE_TEAM_FIRST), press(Says::SET_DEFENCE, ARENA + "Mine/Team")} +
                         send(Says::SAVE, "done") +
                         std::vector{ready("ColiseumPanel"), tell(Says::MEET_YOUR_OPPONENTS),
                                     press(Says::TAKE_THEM_ON, ARENA + "Others/One")} +
                         send(Says::FIGHT, "done") + std::vector{place("done"), mark(PVP_TUTOR)}},
        {"TutorStarWar",
         {tell(Says::FLY_WITH_TWO_FRIENDS), press(Says::OTHER_BATTLES, MODES), ready("SearchPanel"),
          press(Says::STAR_SORTIE, CARDS + "StarSortie"), ready("StarWarPanel"),
          press(Says::GET_READY, "Screens/StarWarPanel/Sortie/Go/Start"), ready("StarWarFriendPanel"),
          await([](const Lessons& lessons) {
              return lessons.get<UIStarWarSelectFriendPanel>("Screens/StarWarFriendPanel/Friends")
                  .IsSetupListFinished();
          }),
          // Without two friends in the list none is chosen.
          find(FRIENDS + "List/All", isSecond).whereItIs().orGoTo("alone"),
          find(FRIENDS + "List/All", isAnything).first().whereItIs(), pressFound(Says::ASK_THIS_FRIEND),
          find(FRIENDS + "List/All", isSecond).whereItIs(), pressFound(Says::ASK_THIS_FRIEND), place("alone"),
          mark(STAR_WAR_TUTOR)}},
        {.name = "TutorPvpPart2",
         .steps =
             {tell(Says::SPEND_ARENA_COINS), press(Says::ARENA_SHOP, ARENA + "Mine/Shop"), ready("ShopPanel"),
              pause(0.5),
              find("Screens/ShopPanel/Shop/Exchange/Shop/Shelf/Cards", isAnything).first().whereItIs().orGoTo("empty"),
              tellThere(Says::ON_SALE_EVERY_DAY), place("empty"), back(), ready("ColiseumPanel"),
              tell(Says::WHO_STANDS_WHERE), press(Says::RANKING, ARENA + "Mine/Ranking"), ready("RankingPanel"),
              tell(Says::HIGHER_BRINGS_MORE),
              press(Says::SEE_PRIZES, "Screens/RankingPanel/Rankings/Players/Mine/Buttons/Prizes"),
              mark(PVP_TUTOR_PART2)},
         .begins = "ColiseumPanel"},
        {"TutorExpedition",
         {tell(Says::TIME_FOR_EXPEDITIONS),
          run([](Lessons&) { state().showingIndex = 0; }),
          press(Says::ROUTE_MAP, LAUNCH),
          ready("StagePanel"),
          pause(0.5),
          press(Says::EXPEDITION, "Screens/StagePanel/Story/More/Expedition"),
          ready("ExpeditionPanel"),
          pause(0.5),
          tell(Says::TEAMS_LEAVE_FROM_HERE),
          press(Says::RAID, TRIPS + "Below/Raid"),
          ready("ExpeditionRaidPanel"),
          find(RAID + "Targets", isAnything).first().whereItIs().orGoTo("nobody"),
          tellThere(Says::YOURS_IF_YOU_WIN).in("Cash"),
          pressFound(Says::LETS_DO_IT).in("Attack"),
          ready("ExpeditionRaidTeamPanel"),
          find(RAIDERS + "Machines/List/Lists", isAnything).first().whereItIs().orGoTo("nobody"),
          pressFound(Says::SEND_THIS_RAIDER),
          press(Says::TAKE_IT_ALONG, RAIDERS + "Start"),
          ready("ExpeditionHelpPanel"),
          find(HELP + "List/Friends", isAnything).first().whereItIs().orGoTo("alone"),
          pressFound(Says::ASK_A_FRIEND),
          place("alone"),
          press(Says::LETS_DO_IT, HELP + "Start"),
          place("nobody"),
          mark(EXPEDITION_TUTOR)}},
        {.name = "TutorExpeditionPart2",
         .steps =
             {tell(Says::IDLE_ONES_CAN_GO_OUT), find(TRIPS + "Cards", isOffered).first().whereItIs().orGoTo("none"),
              pressFound(Says::PICK_A_TRIP).in("Start"), ready("ExpeditionTeamPanel"), pause(0.5),
              find("Screens/ExpeditionTeamPanel/Trip/Mission/Elements", isAnything).first().whereItIs().orGoTo("none"),
              tellThere(Says::BRING_THESE_ELEMENTS), place("none"), mark(EXPEDITION_TUTOR_PART2)},
         .begins = "ExpeditionPanel"},
    };
}
