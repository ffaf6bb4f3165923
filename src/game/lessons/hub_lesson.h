#pragma once
#include "game/account/tutor_flag.h"
#include "game/core/text/say.h"

#include <string>
#include <vector>

class SceneObject;
class UITutorMainScene;

// A lesson of the hub as a list of steps, read from top to bottom:
//
//     {"TutorGuild",
//      {
//          tell(Says::GUILDS_TAKE_TURNS),
//          press(Says::GUILD, HOME + "Bar/Guild"),
//          ready("GuildPanel"),
//          tell(Says::JOIN_OR_FOUND_ONE),
//          mark(GUILD_TUTOR),
//      }},
//
// Controls are paths below /Hub, screens names below /Hub/Screens; a lesson of which something is not there yet is
// never due. Steps that need a control wait until it can be pressed.
struct LessonStep {
    enum class Do {
        SPEAK_AS, // who says what follows
        TELL,     // until the player touches the screen
        PRESS,    // a button or toggle, the real one through its copy
        READY,    // a screen stands
        PAUSE,    // seconds
        WATCH,    // PAUSE without the dark layer, to look at the result
        FIND,     // something in a list that the screen fills
        MARK,     // reports the lesson to the server, without waiting
        LEARNT,   // MARK that waits for the reply; if it fails, the lesson is over
        HIDE,     // for the time of the lesson
        REVEAL,
        AWAIT, // waits for something that a reply of the server brings
        LET,   // the player can use everything until the condition holds
        FORCE, // plays the animation of the team's new power
        RUN,
        JUMP, // to a place further down, when something holds
        PLACE,
    };
    using Condition = bool (*)(const UITutorMainScene& lessons);
    // A place at the end of every lesson, besides "end", after which the next one begins.
    static constexpr const char* NOTHING_FOLLOWS = "nothing follows";
    using Search = bool (*)(const UITutorMainScene& lessons, SceneObject& entry);

    Do what;
    int number = 0; // flag or speaker
    TextName<> text{};
    std::string at{};
    double seconds = 0;
    int tab = -1;         // of the bar that `at` names
    bool isFound = false; // what was found last
    bool isAloud = false; // said by a speaker; else a hint beside the control
    Search search = nullptr;
    bool isFirst = false; // the first one that fits counts, not the last one
    bool isMoved = true;  // to the top of its list
    Condition holds = nullptr;
    void (*run)(UITutorMainScene& lessons) = nullptr;
    std::string place{};
    std::string instead{};     // an operation of the screen that the press calls in place of what the control does
    std::string part{};        // below what was found or named
    bool isFirstChild = false; // of what `at` names, if it has one

    // ---- how it is done
    LessonStep aloud() const { return with(&LessonStep::isAloud, true); }
    LessonStep beside(std::string control) const { return with(&LessonStep::at, std::move(control)); }
    LessonStep orGoTo(std::string where) const { return with(&LessonStep::place, std::move(where)); }
    LessonStep whereItIs() const { return with(&LessonStep::isMoved, false); }
    LessonStep first() const { return with(&LessonStep::isFirst, true); }
    LessonStep firstThere() const { return with(&LessonStep::isFirstChild, true); }
    LessonStep in(std::string below) const { return with(&LessonStep::part, std::move(below)); }
    LessonStep calling(std::string operation) const { return with(&LessonStep::instead, std::move(operation)); }

private:
    template<class T, class V>
    LessonStep with(T LessonStep::*field, V value) const
    {
        LessonStep changed = *this;
        changed.*field = std::move(value);
        return changed;
    }
};

// Steps in a row. A part of it is one step, or several that have a name together.
struct LessonSteps : std::vector<LessonStep> {
    LessonSteps() = default;
    LessonSteps(LessonStep one) { push_back(std::move(one)); }
    LessonSteps(std::initializer_list<LessonSteps> parts)
    {
        for (const LessonSteps& part : parts) insert(end(), part.begin(), part.end());
    }
};

struct HubLesson {
    std::string name;
    LessonSteps steps;
    std::string next{};                // a lesson that follows, or DIRECTOR, which chooses it; empty: none
    bool goesOn = false;               // the next one begins where this one ends, not at home
    std::string begins = "IndexPanel"; // the screen on which it waits for its beginning

    static constexpr const char* DIRECTOR = "CheckNeedTutorial";
    static const std::vector<HubLesson>& all();
    static const HubLesson* named(const std::string& name);
};

// By what they are about; each in a file of its own.
std::vector<HubLesson> unitLessons();
std::vector<HubLesson> pilotLessons();
std::vector<HubLesson> stageLessons();
std::vector<HubLesson> dailyLessons();
std::vector<HubLesson> duelLessons();
