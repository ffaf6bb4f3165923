/*
 * Builds a table of lessons as lists of steps, which the lesson player walks through later. Where
 * a lesson is about one particular pilot, choose() first stores an id in the scene's `chosen`, and
 * a jump passes the other steps if it stayed 0. The find steps compare list entries with that id,
 * so the choice has to come before them. Groups such as WELCOME are spliced into several lessons,
 * and a name given to place() is the target of jump, jumpIf and orGoTo.
 */
#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/lessons/lesson_words.h"
#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/roster/ui_char_select_box.h"
#include "game/ui/widgets/ui_face_icon.h"

// Lessons on pilots: how to get them, seat them and improve them.

namespace {
using Lessons = UITutorMainScene;

// OWNED and MISSING are built from LIST, and the step groups below read them during start-up.
// Within one file that runs from top to bottom, so these have to stay above the groups.
const std::string LIST = "Screens/PilotListPanel/Pilots/List/All/", OWNED = LIST + "Owned", MISSING = LIST + "Missing",
                  PILOT = "Screens/PilotPanel/Pilot/Side/";

// A pilot without table data counts as one who cannot come; the null test has to stay in front of
// the dereference.
bool canCome(const NetPilotInfo& pilot) { return pilot.pilotInfo() && Improvements::CanUnlock(*pilot.pilotInfo()); }
// The first one in the account's own order.
template<class Fits>
void choose(Lessons& lessons, const Fits& fits)
{
    // Cleared first, since an earlier lesson may have left its choice in the same scene. If the
    // second and the third pilot fit, the second is kept, because the id is no longer 0 when the
    // third is reached.
    lessons.chosen = 0;
    for (const auto& pilot : account().pilotGroup.GetNetObjectList())
        if (lessons.chosen == 0 && fits(*pilot)) lessons.chosen = pilot->PilotInfoId;
}
bool isChosen(const Lessons& lessons, SceneObject& entry)
{
    // Children of the list that have no select box are passed over.
    const auto* box = entry.get<UICharSelectBox>();
    return box && box->GetSelectBoxItemId() == lessons.chosen;
}
bool isNobodyChosen(const Lessons& lessons) { return lessons.chosen == 0; }

// Somebody flies the first machines, or there is a third one.
bool hasCrew(const Lessons&)
{
    // A missing party counts as a crew, so the seat lesson is skipped. With both pilot ids and
    // MemberTwoCharInfoId at 0 the result is false and the lesson is given.
    const auto party = account().GetCurrentPartyInfo();
    return !party || party->LeaderPilotInfoId || party->MemberOnePilotInfoId || party->MemberTwoCharInfoId;
}

// ---- what several lessons do

const LessonSteps GO_TO_PILOTS = {
    press(Says::PILOTS_ARE_HERE, PILOTS),
    ready("PilotListPanel"),
    hide(LIST + "OwnedTitle"),
    hide(LIST + "MissingTitle"),
};
// From the home screen to the chosen pilot, who comes aboard, and back.
const LessonSteps WELCOME = {
    GO_TO_PILOTS,
    hide(OWNED),
    find(MISSING, isChosen).first().orGoTo("back"),
    pressFound(Says::THIS_PILOT),
    ready("PilotUnlockPanel"),
    press(Says::WELCOME_ABOARD, "Screens/PilotUnlockPanel/Pilot/Side/Way/Enough/Unlock"),
    letHimUntil([](const Lessons& lessons) { return lessons.IsShown("PilotListPanel"); }),
    place("back"),
    revealAll(),
    pause(0.5),
    back(Says::GOOD_GO_BACK),
};
}

// The string behind the steps says what comes next: another lesson by name, or DIRECTOR, which has
// the scene look for a due lesson again. TutorPilotUnlock jumps to NOTHING_FOLLOWS if the party
// lesson is already passed, so that its follower is not begun a second time.
std::vector<HubLesson> pilotLessons()
{
    return {
        {"TutorPilotUnlock",
         {
             run([](Lessons& lessons) { choose(lessons, canCome); }),
             jumpIf(isNobodyChosen, "known"),
             tell(Says::PILOT_AT_THE_DOOR),
             WELCOME,
             place("known"),
             learnt(PILOT_UNLOCK_TUTOR),
             jumpIf([](const Lessons&) { return account().IsTutorialPassed(PILOT_PARTY_TUTOR); },
                    LessonStep::NOTHING_FOLLOWS),
         },
         "TutorPilotParty"},
        {"TutorPilotParty",
         {
             jumpIf(hasCrew, "known"),
             tell(Says::FIND_PILOT_A_SEAT),
             goToTeam(Says::PILOT_TO_THE_TEAM),
             press(Says::CHOOSE_PILOT, "Screens/PartyPanel/Party/Seats/Leader/Pilot"),
             ready("SelectPilotPanel"),
             find("Screens/SelectPilotPanel/Pilots/List/Grid",
                  [](const Lessons&, SceneObject& entry) {
                      // Pilots who are already selected do not count. If nobody else is left, the
                      // lesson goes to "nobody", leaves the selection and joins the common ending
                      // at "seated".
                      const auto* face = entry.get<UIFaceIcon>();
                      return face && !face->IsSelected();
                  })
                 .orGoTo("nobody"),
             pressFound(Says::LET_THEM_FLY),
             jump("seated"),
             place("nobody"),
             back(Says::GOOD_GO_BACK),
             place("seated"),
             ready("PartyPanel"),
             back(Says::GOOD_GO_BACK),
             ready("IndexPanel"),
             forcePlus(),
             speakAs(ILWEI),
             tell(Says::POWER_WENT_UP),
             place("known"),
             learnt(PILOT_PARTY_TUTOR),
         },
         HubLesson::DIRECTOR},
        {"TutorPilotLevelUp",
         {
             run([](Lessons& lessons) { choose(lessons, [](const NetPilotInfo& one) { return one.isUnlocked(); }); }),
             jumpIf(isNobodyChosen, "nobody"),
             tell(Says::PILOTS_GROW_TOO),
             GO_TO_PILOTS,
             find(OWNED, isChosen).first().orGoTo("missed"),
             pressFound(Says::THIS_PILOT),
             ready("PilotPanel"),
             tell(Says::BEST_WITH_THESE).beside(PILOT + "Details/List/Machines").firstThere(),
             pressTab(Says::STRONGER_STILL, PILOT + "Tabs", UIPilotPanel::LEVEL_UP),
             press(Says::STRONGER_STILL, PILOT + "Level/Pay/Up"),
             mark(PILOT_LEVEL_UP_TUTOR),
             pause(0.5),
             back(Says::GOOD_GO_BACK),
             ready("PilotListPanel"),
             jump("back"),
             place("missed"),
             mark(PILOT_LEVEL_UP_TUTOR),
             place("back"),
             revealAll(),
             pause(0.5),
             back(Says::GOOD_GO_BACK),
             ready("IndexPanel"),
             forcePlus(),
             jump("end"),
             place("nobody"),
             learnt(PILOT_LEVEL_UP_TUTOR),
         },
         HubLesson::DIRECTOR},
        {"TutorMelivaUnlock",
         {
             run([](Lessons& lessons) {
                 // Both conditions must hold. If this pilot cannot be unlocked, `chosen` stays 0
                 // and WELCOME is left out.
                 choose(lessons, [](const NetPilotInfo& one) {
                     return one.PilotInfoId == Lessons::MelivaPilotId && canCome(one);
                 });
             }),
             jumpIf(isNobodyChosen, "known"),
             WELCOME,
             place("known"),
             learnt(MELIVA_UNLOCK_TUTOR),
         },
         HubLesson::DIRECTOR},
        {"TutorMelivaParty",
         {tell(Says::FIND_MELIVA_A_SEAT), goToTeam(Says::PILOT_TO_THE_TEAM), mark(MELIVA_PARTY_TUTOR)}},
    };
}
