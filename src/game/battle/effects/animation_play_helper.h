#pragma once
#include "engine/animation/clip_player.h"

// Plays all clips of a clip player in real time. Call `updateState` in each frame.
class AnimationPlayHelper {
public:
    using AnimationEvent = std::function<void()>;

    void play(ClipPlayer& anim, bool loop, AnimationEvent whenOver);
    void updateState();

    Event<> animationEndEvent; // when all clips have ended

private:
    struct Playing {
        std::shared_ptr<ClipPlayer::State> state;
        float time; // kept here, because the player advances its own by game time
    };
    std::vector<Playing> animationStateArray;
    bool isPlaying = false;
    bool isLoop = false;
    double lastRealTime = 0;
};
