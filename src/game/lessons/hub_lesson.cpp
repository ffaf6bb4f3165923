/*
 * Joins the lessons of the five topics into one list, built on the first call, and looks a lesson
 * up in it by name.
 */
#include "game/lessons/hub_lesson.h"

const std::vector<HubLesson>& HubLesson::all()
{
    static const std::vector<HubLesson> lessons = [] {
        std::vector<HubLesson> all;
        for (const auto& some : {unitLessons(), pilotLessons(), stageLessons(), dailyLessons(), duelLessons()})
            all.insert(all.end(), some.begin(), some.end());
        return all;
    }();
    return lessons;
}

const HubLesson* HubLesson::named(const std::string& name)
{
    const auto found = std::ranges::find(all(), name, &HubLesson::name);
    // The pointer stays valid, since the list never changes once built.
    return found == all().end() ? nullptr : &*found;
}
