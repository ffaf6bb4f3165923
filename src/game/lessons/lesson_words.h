/*
 * Gives each kind of step a short function that fills in a LessonStep, so that a lesson can be
 * written as a plain list. These functions only describe: nothing is pressed or awaited when they
 * are called. The paths and the longer sequences further down are shared by several lessons, and a
 * sequence can stand in a list like a single step, because LessonSteps joins its parts into one
 * row.
 */
#pragma once
#include "engine/object/scene_object.h"
#include "game/lessons/hub_lesson.h"
#include "game/lessons/speakers.h"
#include "game/lessons/ui_tutor_main_scene.h"
#include "game/roster/ui_upgrade_panel.h"

// The words in which lessons are written.

inline LessonStep speakAs(Speaker who) { return {.what = LessonStep::Do::SPEAK_AS, .number = who}; }
inline LessonStep tell(TextName<> text) { return {.what = LessonStep::Do::TELL, .text = text}; }
// Beside what was found last.
inline LessonStep tellThere(TextName<> text) { return {.what = LessonStep::Do::TELL, .text = text, .isFound = true}; }
inline LessonStep press(TextName<> text, std::string control)
{
    return {.what = LessonStep::Do::PRESS, .text = text, .at = std::move(control)};
}
// `at` names the bar and `tab` the number in it; a plain press leaves tab at -1.
inline LessonStep pressTab(TextName<> text, std::string bar, int tab)
{
    return {.what = LessonStep::Do::PRESS, .text = text, .at = std::move(bar), .tab = tab};
}
// Has no path of its own: it needs a find before it. With in("Attack") it presses that part of the
// entry instead of the entry itself.
inline LessonStep pressFound(TextName<> text) { return {.what = LessonStep::Do::PRESS, .text = text, .isFound = true}; }
inline LessonStep back(TextName<> text = Says::GO_BACK) { return press(text, "TitleBar/Back"); }
inline LessonStep ready(std::string screen) { return {.what = LessonStep::Do::READY, .at = std::move(screen)}; }
inline LessonStep pause(double seconds) { return {.what = LessonStep::Do::PAUSE, .seconds = seconds}; }
inline LessonStep watch(double seconds) { return {.what = LessonStep::Do::WATCH, .seconds = seconds}; }
// In a list; nothing found leads to the place that `orGoTo` names, else to the end.
inline LessonStep find(std::string list, LessonStep::Search search)
{
    return {.what = LessonStep::Do::FIND, .at = std::move(list), .search = search};
}
inline bool isAnything(const UITutorMainScene&, SceneObject&) { return true; }
// By default a search takes the last entry that fits and moves it to the top of the list. first()
// and whereItIs() turn off both; each returns a changed copy, so their order does not matter.
inline LessonStep findFirst(std::string list) { return find(std::move(list), isAnything).first().whereItIs(); }
inline LessonStep mark(TutorFlag lesson) { return {.what = LessonStep::Do::MARK, .number = lesson}; }
inline LessonStep learnt(TutorFlag lesson) { return {.what = LessonStep::Do::LEARNT, .number = lesson}; }
inline LessonStep hide(std::string part) { return {.what = LessonStep::Do::HIDE, .at = std::move(part)}; }
inline LessonStep revealAll() { return {.what = LessonStep::Do::REVEAL}; }
// The condition is a plain function pointer, so a lambda given here cannot capture; it has to
// learn everything from the lessons object. The same holds for letHimUntil, jumpIf and run.
inline LessonStep await(LessonStep::Condition holds) { return {.what = LessonStep::Do::AWAIT, .holds = holds}; }
inline LessonStep letHimUntil(LessonStep::Condition holds) { return {.what = LessonStep::Do::LET, .holds = holds}; }
inline LessonStep forcePlus() { return {.what = LessonStep::Do::FORCE}; }
inline LessonStep run(void (*action)(UITutorMainScene&)) { return {.what = LessonStep::Do::RUN, .run = action}; }
inline LessonStep jumpIf(LessonStep::Condition holds, std::string place)
{
    return {.what = LessonStep::Do::JUMP, .holds = holds, .place = std::move(place)};
}
// A jump whose condition always holds.
inline LessonStep jump(std::string place)
{
    return jumpIf([](const UITutorMainScene&) { return true; }, std::move(place));
}
// The same field holds the goal in jumpIf and orGoTo, but here it is the label itself. The two
// strings must match exactly.
inline LessonStep place(std::string name) { return {.what = LessonStep::Do::PLACE, .place = std::move(name)}; }

// ---- where things are
inline const std::string HOME = "Screens/IndexPanel/Home/";
// Built from HOME, which therefore has to be defined above.
inline const std::string LAUNCH = HOME + "Launch", MODES = HOME + "Modes", TEAM = HOME + "Team",
                         LEADER = HOME + "PlateLeader", MACHINES = HOME + "Bar/Units", PILOTS = HOME + "Bar/Pilots",
                         MISSIONS = HOME + "Bar/Missions";
// Later names are built from earlier ones in this same declaration, so their order matters:
// ONE_LEVEL becomes "Screens/TarvexPanel/Machine/Side/Level/Pay/Up". MACHINE ends without a slash,
// so IMPROVE adds one.
inline const std::string STORY = "Screens/StagePanel/Story/", CHAPTER = STORY + "Chapter",
                         STAGE = "Screens/StageReadyPanel/Ready/Go/", EGGS = "Screens/DrawEggPanel/Eggs/",
                         MACHINE = "Screens/TarvexPanel/Machine", IMPROVE = MACHINE + "/Side/",
                         ONE_LEVEL = IMPROVE + "Level/Pay/Up", ALL_LEVELS = IMPROVE + "Level/Pay/Top";

inline bool areEggsShown(const UITutorMainScene& lessons) { return lessons.IsActive(EGGS + "View"); }
// Holds also before the eggs have appeared, so a lesson has to wait for areEggsShown first.
inline bool areEggsSeen(const UITutorMainScene& lessons) { return !areEggsShown(lessons); }

// ---- what several of them do

inline LessonSteps goToTeam(TextName<> text) { return {press(text, TEAM), ready("PartyPanel"), pause(0.5)}; }
// To a kind of fight that has no button of its own on the home screen.
inline LessonSteps goToOtherBattle(TextName<> text, const std::string& card, std::string screen)
{
    // `card` is the last part of a path and `screen` the name of the screen that it opens: "Arena"
    // goes with "ColiseumPanel".
    return {
        press(Says::OTHER_BATTLES, MODES),
        ready("SearchPanel"),
        press(text, "Screens/SearchPanel/Page/Row/Cards/" + card),
        ready(std::move(screen)),
    };
}
// To the machine that stands on the home screen.
inline const LessonSteps GO_TO_LEADER = {press(Says::STRAIGHT_TO_IT, LEADER), ready("TarvexPanel")};
// In the screen of a machine, ONE_LEVEL or ALL_LEVELS that can be paid.
inline LessonSteps levelUp(const std::string& button)
{
    // The tab comes first, since the button lies on the Level page. `button` is a full path, not a
    // part below IMPROVE.
    return {
        pressTab(Says::STRONGER_STILL, IMPROVE + "Tabs", UIUpgradePanel::LEVEL_UP),
        press(Says::STRONGER_STILL, button),
    };
}
