#include "game/lessons/lesson_words.h"
#include "game/rivals/ui_star_war_select_friend_panel.h"

// Where one meets others: the arena, then its shop and ranking, and the Star Sortie.

namespace {
using Lessons = UITutorMainScene;

const std::string ARENA = "Screens/ColiseumPanel/Arena/", TEAM_OF_DUELS = "Screens/ColiseumTeamPanel/Team/",
                  RANKING = "Screens/RankingPanel/Rankings/", FRIENDS = "Screens/StarWarFriendPanel/Friends/";

bool isAnybody(const Lessons&, SceneObject&) { return true; }
bool isSecond(const Lessons&, SceneObject& entry) { return entry.siblingPosition() == 1; }
// The first machine of the list, then on.
std::vector<LessonStep> send(int text, const std::string& orElse)
{
    return {ready("ColiseumTeamPanel"),
            find(TEAM_OF_DUELS + "Machines/List/Grid", isAnybody).first().whereItIs().orGoTo(orElse), pressFound(71),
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
          // Two or none.
          find(FRIENDS + "List/All", isSecond).whereItIs().orGoTo("alone"),
          find(FRIENDS + "List/All", isAnybody).first().whereItIs(), pressFound(84),
          find(FRIENDS + "List/All", isSecond).whereItIs(), pressFound(84), place("alone"), mark(STAR_WAR_TUTOR)}},
    };
}
