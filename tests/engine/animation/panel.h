/*
 * Gives the animation tests a component with fields to animate and short ways to build clips and
 * parameters. A key is written as its time followed by its values. Panel notes the events that
 * clips call on it and counts how often its fields were written.
 */
#pragma once
#include "diary.h"
#include "engine/animation/animator.h"
#include "engine/device/log.h"
#include "engine/math/color.h"
#include "engine/math/rotation.h"
#include "engine/reflect/fill.h"

// What an interface group looks like to an animation.
class Panel : public Witness {
public:
    float alpha = 1;
    bool interactable = true;
    Color tint;
    int written = 0;

    void fieldsWritten() override { ++written; }
    void Step() { happens("step"); }
    void Leave() { happens("leave"); }

    DESCRIBED(Panel, Witness)
};

inline Ref<AnimationClip> clip(float length, bool loop, std::vector<AnimationTrack> tracks,
                               std::vector<AnimationEvent> events = {})
{
    Ref<AnimationClip> clip = makeAsset<AnimationClip>();
    clip->length = length;
    clip->loop = loop;
    clip->tracks = std::move(tracks);
    clip->events = std::move(events);
    // Called once length, tracks and events are all in place; a later change would not have been
    // seen by it.
    clip->loaded();
    return clip;
}

// Moves the object itself along x, one unit in each second.
inline Ref<AnimationClip> walk(float length, bool loop, std::vector<AnimationEvent> events = {})
{
    return clip(length, loop, {{"", "", "position", false, {{0, 0, 0, 0}, {length, length, 0, 0}}}}, std::move(events));
}

inline Value valueOf(std::initializer_list<Value::Member> members) { return {Value::Map(members)}; }
