#pragma once
#include "engine/object/scene_object.h"
#include "game/lessons/hub_lesson.h"
#include "game/lessons/speakers.h"
#include "game/lessons/ui_tutor_main_scene.h"

// The words in which lessons are written.

inline LessonStep speakAs(Speaker who) { return {.what = LessonStep::Do::SPEAK_AS, .number = who}; }
inline LessonStep tell(TextName<> text) { return {.what = LessonStep::Do::TELL, .text = text}; }
// Beside what was found last.
inline LessonStep tellThere(TextName<> text) { return {.what = LessonStep::Do::TELL, .text = text, .isFound = true}; }
inline LessonStep press(TextName<> text, std::string control)
{
    return {.what = LessonStep::Do::PRESS, .text = text, .at = std::move(control)};
}
inline LessonStep pressTab(TextName<> text, std::string bar, int tab)
{
    return {.what = LessonStep::Do::PRESS, .text = text, .at = std::move(bar), .tab = tab};
}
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
inline LessonStep mark(TutorFlag lesson) { return {.what = LessonStep::Do::MARK, .number = lesson}; }
inline LessonStep learnt(TutorFlag lesson) { return {.what = LessonStep::Do::LEARNT, .number = lesson}; }
inline LessonStep hide(std::string part) { return {.what = LessonStep::Do::HIDE, .at = std::move(part)}; }
inline LessonStep revealAll() { return {.what = LessonStep::Do::REVEAL}; }
inline LessonStep await(LessonStep::Condition holds) { return {.what = LessonStep::Do::AWAIT, .holds = holds}; }
inline LessonStep letHimUntil(LessonStep::Condition holds) { return {.what = LessonStep::Do::LET, .holds = holds}; }
inline LessonStep forcePlus() { return {.what = LessonStep::Do::FORCE}; }
inline LessonStep run(void (*action)(UITutorMainScene&)) { return {.what = LessonStep::Do::RUN, .run = action}; }
inline LessonStep jumpIf(LessonStep::Condition holds, std::string place)
{
    return {.what = LessonStep::Do::JUMP, .holds = holds, .place = std::move(place)};
}
inline LessonStep jump(std::string place)
{
    return jumpIf([](const UITutorMainScene&) { return true; }, std::move(place));
}
inline LessonStep place(std::string name) { return {.what = LessonStep::Do::PLACE, .place = std::move(name)}; }

inline bool isAnything(const UITutorMainScene&, SceneObject&) { return true; }

// ---- where things are
inline const std::string HOME = "Screens/IndexPanel/Home/";
inline const std::string LAUNCH = HOME + "Launch", MODES = HOME + "Modes", TEAM = HOME + "Team",
                         LEADER = HOME + "PlateLeader", MACHINES = HOME + "Bar/Units", PILOTS = HOME + "Bar/Pilots",
                         MISSIONS = HOME + "Bar/Missions";
inline const std::string CARDS = "Screens/SearchPanel/Page/Row/Cards/";

// ---- what several of them do
std::vector<LessonStep> operator+(std::vector<LessonStep> some, const std::vector<LessonStep>& more);
