#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/lessons/lesson_words.h"
#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/roster/ui_char_select_box.h"
#include "game/ui/widgets/ui_face_icon.h"

// Lessons on pilots: how to get them, seat them and improve them.

namespace {
using Lessons = UITutorMainScene;

const std::string LIST = "Screens/PilotListPanel/Pilots/List/All/", OWNED = LIST + "Owned", MISSING = LIST + "Missing",
                  PILOT = "Screens/PilotPanel/Pilot/Side/",
                  UNLOCK = "Screens/PilotUnlockPanel/Pilot/Side/Way/Enough/Unlock";

bool canCome(const NetPilotInfo& pilot) { return pilot.pilotInfo() && Improvements::CanUnlock(*pilot.pilotInfo()); }
// The first one in the account's own order.
template<class Fits>
bool chooses(Lessons& lessons, const Fits& fits)
{
    lessons.chosen = 0;
    for (const auto& pilot : account().pilotGroup.GetNetObjectList())
        if (lessons.chosen == 0 && fits(*pilot)) lessons.chosen = pilot->PilotInfoId;
    return lessons.chosen != 0;
}
bool isChosen(const Lessons& lessons, SceneObject& entry)
{
    const auto* box = entry.get<UICharSelectBox>();
    return box && box->GetSelectBoxItemId() == lessons.chosen;
}
bool isNobodyChosen(const Lessons& lessons) { return lessons.chosen == 0; }

// From the home screen to the new pilot and back. Skips to "back" when there is no pilot to unlock.
std::vector<LessonStep> welcome()
{
    return {press(28, PILOTS),
            ready("PilotListPanel"),
            hide(LIST + "OwnedTitle"),
            hide(LIST + "MissingTitle"),
            hide(OWNED),
            find(MISSING, isChosen).first().orGoTo("back"),
            pressFound(29),
            ready("PilotUnlockPanel"),
            press(30, UNLOCK),
            letHimUntil([](const Lessons& lessons) { return lessons.IsShown("PilotListPanel"); }),
            place("back"),
            revealAll(),
            pause(0.5),
            back(18)};
}

bool hasCrew(const Lessons&)
{
    const auto party = account().GetCurrentPartyInfo();
    return !party || party->LeaderPilotInfoId || party->MemberOnePilotInfoId || party->MemberTwoCharInfoId;
}
}

std::vector<HubLesson> pilotLessons()
{
    return {
        {"TutorPilotUnlock",
         std::vector{run([](Lessons& lessons) { chooses(lessons, canCome); }), jumpIf(isNobodyChosen, "known"),
                     say(27)} +
             welcome() +
             std::vector{place("known"), learnt(PILOT_UNLOCK_TUTOR),
                         jumpIf([](const Lessons&) { return account().IsTutorialPassed(PILOT_PARTY_TUTOR); },
                                LessonStep::NOTHING_FOLLOWS)},
         "TutorPilotParty"},
        {"TutorPilotParty",
         {jumpIf(hasCrew, "known"),
          say(31),
          press(32, TEAM),
          ready("PartyPanel"),
          pause(0.5),
          press(33, "Screens/PartyPanel/Party/Seats/Leader/Pilot"),
          ready("SelectPilotPanel"),
          find("Screens/SelectPilotPanel/Pilots/List/Grid",
               [](const Lessons&, SceneObject& entry) {
                   const auto* face = entry.get<UIFaceIcon>();
                   return face && !face->IsSelected();
               })
              .orGoTo("nobody"),
          pressFound(34),
          jump("seated"),
          place("nobody"),
          back(18),
          place("seated"),
          ready("PartyPanel"),
          back(18),
          ready("IndexPanel"),
          forcePlus(),
          speakAs(ILWEI),
          say(35),
          place("known"),
          learnt(PILOT_PARTY_TUTOR)},
         HubLesson::DIRECTOR},
        {"TutorPilotLevelUp",
         {run([](Lessons& lessons) { chooses(lessons, [](const NetPilotInfo& one) { return one.isUnlocked(); }); }),
          jumpIf(isNobodyChosen, "nobody"),
          say(109),
          press(28, PILOTS),
          ready("PilotListPanel"),
          hide(LIST + "OwnedTitle"),
          hide(LIST + "MissingTitle"),
          find(OWNED, isChosen).first().orGoTo("missed"),
          pressFound(29),
          ready("PilotPanel"),
          say(110).beside(PILOT + "Details/List/Machines").firstThere(),
          pressTab(43, PILOT + "Tabs", UIPilotPanel::LEVEL_UP),
          press(43, PILOT + "Level/Pay/Up"),
          mark(PILOT_LEVEL_UP_TUTOR),
          pause(0.5),
          back(18),
          ready("PilotListPanel"),
          jump("back"),
          place("missed"),
          mark(PILOT_LEVEL_UP_TUTOR),
          place("back"),
          revealAll(),
          pause(0.5),
          back(18),
          ready("IndexPanel"),
          forcePlus(),
          jump("end"),
          place("nobody"),
          learnt(PILOT_LEVEL_UP_TUTOR)},
         HubLesson::DIRECTOR},
        {"TutorMelivaUnlock",
         std::vector{run([](Lessons& lessons) {
                         chooses(lessons, [](const NetPilotInfo& one) {
                             return one.PilotInfoId == Lessons::MelivaPilotId && canCome(one);
                         });
                     }),
                     jumpIf(isNobodyChosen, "known")} +
             welcome() + std::vector{place("known"), learnt(MELIVA_UNLOCK_TUTOR)},
         HubLesson::DIRECTOR},
        {"TutorMelivaParty", {say(141), press(32, TEAM), ready("PartyPanel"), pause(0.5), mark(MELIVA_PARTY_TUTOR)}},
    };
}
