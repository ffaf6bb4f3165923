#pragma once
#include "engine/animation/clip_player.h"

// Plays all clips of a player on real time, whatever the game's clock does. Its owner calls it once in each frame.
class AnimationPlayHelper {
public:
    using AnimationEvent = std::function<void()>;

    void play(ClipPlayer& anim, bool loop, AnimationEvent whenOver);
    void updateState();

    Event<> animationEndEvent; // once, when the last of them is over

private:
    struct Playing {
        std::shared_ptr<ClipPlayer::State> state;
        float time; // its own: the player counts game time on it meanwhile
    };
    std::vector<Playing> animationStateArray;
    bool isPlaying = false;
    bool isLoop = false;
    double lastRealTime = 0;
};
