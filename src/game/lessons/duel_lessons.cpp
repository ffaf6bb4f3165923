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
std::vector<LessonStep> send(int text, const std::string& orElse)
{
    return {ready("ColiseumTeamPanel"),
            find(TEAM_OF_DUELS + "Machines/List/Grid", isAnything).first().whereItIs().orGoTo(orElse), pressFound(71),
            press(text, TEAM_OF_DUELS + "Go")};
}
}

std::vector<HubLesson> duelLessons()
{
    return {
        {"TutorPvp", std::vector{say(67), press(62, MODES), ready("SearchPanel"), press(68, CARDS + "Arena"),
                                 ready("ColiseumPanel"), say(69), press(70, ARENA + "Mine/Team")} +
                         send(72, "done") +
                         std::vector{ready("ColiseumPanel"), say(73), press(74, ARENA + "Others/One")} +
                         send(75, "done") + std::vector{place("done"), mark(PVP_TUTOR)}},
        {"TutorStarWar",
         {say(82), press(62, MODES), ready("SearchPanel"), press(83, CARDS + "StarSortie"), ready("StarWarPanel"),
          press(85, "Screens/StarWarPanel/Sortie/Go/Start"), ready("StarWarFriendPanel"),
          await([](const Lessons& lessons) {
              return lessons.get<UIStarWarSelectFriendPanel>("Screens/StarWarFriendPanel/Friends")
                  .IsSetupListFinished();
          }),
          // Without two friends in the list none is chosen.
          find(FRIENDS + "List/All", isSecond).whereItIs().orGoTo("alone"),
          find(FRIENDS + "List/All", isAnything).first().whereItIs(), pressFound(84),
          find(FRIENDS + "List/All", isSecond).whereItIs(), pressFound(84), place("alone"), mark(STAR_WAR_TUTOR)}},
        {.name = "TutorPvpPart2",
         .steps =
             {say(122), press(123, ARENA + "Mine/Shop"), ready("ShopPanel"), pause(0.5),
              find("Screens/ShopPanel/Shop/Exchange/Shop/Shelf/Cards", isAnything).first().whereItIs().orGoTo("empty"),
              sayThere(124), place("empty"), back(), ready("ColiseumPanel"), say(125),
              press(126, ARENA + "Mine/Ranking"), ready("RankingPanel"), say(128),
              press(127, "Screens/RankingPanel/Rankings/Players/Mine/Buttons/Prizes"), mark(PVP_TUTOR_PART2)},
         .begins = "ColiseumPanel"},
        {"TutorExpedition",
         {say(146),
          run([](Lessons&) { state().showingIndex = 0; }),
          press(19, LAUNCH),
          ready("StagePanel"),
          pause(0.5),
          press(95, "Screens/StagePanel/Story/More/Expedition"),
          ready("ExpeditionPanel"),
          pause(0.5),
          say(134),
          press(135, TRIPS + "Below/Raid"),
          ready("ExpeditionRaidPanel"),
          find(RAID + "Targets", isAnything).first().whereItIs().orGoTo("nobody"),
          sayThere(136).in("Cash"),
          pressFound(137).in("Attack"),
          ready("ExpeditionRaidTeamPanel"),
          find(RAIDERS + "Machines/List/Lists", isAnything).first().whereItIs().orGoTo("nobody"),
          pressFound(138),
          press(12, RAIDERS + "Start"),
          ready("ExpeditionHelpPanel"),
          find(HELP + "List/Friends", isAnything).first().whereItIs().orGoTo("alone"),
          pressFound(139),
          place("alone"),
          press(137, HELP + "Start"),
          place("nobody"),
          mark(EXPEDITION_TUTOR)}},
        {.name = "TutorExpeditionPart2",
         .steps =
             {say(94), find(TRIPS + "Cards", isOffered).first().whereItIs().orGoTo("none"), pressFound(96).in("Start"),
              ready("ExpeditionTeamPanel"), pause(0.5),
              find("Screens/ExpeditionTeamPanel/Trip/Mission/Elements", isAnything).first().whereItIs().orGoTo("none"),
              sayThere(97), place("none"), mark(EXPEDITION_TUTOR_PART2)},
         .begins = "ExpeditionPanel"},
    };
}
