/*
 * Drives the clips of a player by real time, whatever the game time does. `play` takes down the
 * states with their present times, and each `updateState` advances these and writes them back
 * until none is left. A looping play doesn't end by itself.
 */
#include "game/battle/effects/animation_play_helper.h"

#include "engine/time/clocks.h"

void AnimationPlayHelper::play(ClipPlayer& anim, bool loop, AnimationEvent whenOver)
{
    lastRealTime = clocks().real();
    isPlaying = true;
    isLoop = loop;
    // Drops listeners added from outside too, so add them after `play`.
    animationEndEvent.removeAll();
    if (whenOver) animationEndEvent.add(std::move(whenOver));
    animationStateArray.clear();
    for (const std::shared_ptr<ClipPlayer::State>& state : anim.states())
        animationStateArray.push_back({state, state->time});
}

void AnimationPlayHelper::updateState()
{
    if (!isPlaying) return;
    const double now = clocks().real();
    const float passed = float(now - lastRealTime);
    lastRealTime = now;
    // Backwards, so that erasing an entry doesn't shift those still to come.
    for (size_t i = animationStateArray.size(); i-- > 0;) {
        auto& [state, time] = animationStateArray[i];
        time += passed;
        state->weight = 1;
        state->enabled = true;
        state->time = time;
        if (time >= state->length() && !isLoop) animationStateArray.erase(animationStateArray.begin() + ptrdiff_t(i));
    }
    // A player without clips gets past this at the first update, even when looping.
    if (!animationStateArray.empty()) return;
    isPlaying = false;
    animationEndEvent();
}
