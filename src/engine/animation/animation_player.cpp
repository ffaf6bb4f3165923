/*
 * Keeps the list of shown players and updates them in two passes: the first poses them and
 * collects the events they pass, the second calls these events, so that an event finds the poses
 * of this frame done.
 */
#include "engine/animation/animation_player.h"

#include "engine/animation/animation_clip.h"
#include "engine/object/guard.h"
#include "engine/object/scene_object.h"

DESCRIBE(AnimationPlayer) {}

// In the order in which they were shown. Hidden players leave an empty place.
static std::vector<AnimationPlayer*> s_Playing;

void AnimationPlayer::shown() { s_Playing.push_back(this); }

void AnimationPlayer::hidden()
{
    m_Passed.clear();
    // Erasing would shift the places under a running stepAll, which removes the empty ones at its
    // end.
    std::replace(s_Playing.begin(), s_Playing.end(), this, static_cast<AnimationPlayer*>(nullptr));
}

void AnimationPlayer::stepAll()
{
    // Flags and events may show and hide other players, and this one.
    const size_t count = s_Playing.size();
    // Goes by index, because a newly shown player may move the vector's memory; it waits for the
    // next frame.
    for (size_t i = 0; i < count; ++i)
        if (AnimationPlayer* player = s_Playing[i]; player && player->isEnabled() && !player->isMarked())
            guard(*player, "an animation", [&] { player->animate(); });
    for (size_t i = 0; i < count; ++i)
        if (AnimationPlayer* player = s_Playing[i]; player && !player->m_Passed.empty())
            guard(*player, "an event of an animation", [&] { player->callEvents(); });
    std::erase(s_Playing, nullptr);
}

void AnimationPlayer::callEvents()
{
    for (const std::string& operation : std::exchange(m_Passed, {})) {
        if (!object().isActive() || isMarked()) return;
        object().send(operation);
    }
}

// Excludes `from` and includes `to`: a looping event at 0.25, going from 0.9 to 1.3, has first and
// last 1 and is called once.
void AnimationPlayer::passEvents(const AnimationClip& clip, double from, double to, bool loops)
{
    for (const AnimationEvent& event : clip.events) {
        const double place = clip.length > 0 ? double(event.time) / double(clip.length) : 0;
        const double last = loops ? std::floor(to - place) : to >= place ? 0 : -1;
        const double first = loops ? std::max(std::floor(from - place) + 1, 0.0) : from >= place ? 1 : 0;
        for (double pass = first; pass <= last; ++pass) m_Passed.push_back(event.call);
    }
}
