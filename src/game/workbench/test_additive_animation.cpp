#include "engine/animation/clip_player.h"

// A figure that walks with its legs and is hit in its upper body, both at once and for ever.
class TestAdditiveAnimation : public Component {
protected:
    void started() override;

    DESCRIBED(TestAdditiveAnimation, Component)
};

DESCRIBE(TestAdditiveAnimation) { NEEDS(ClipPlayer); }

void TestAdditiveAnimation::started()
{
    ClipPlayer& player = *get<ClipPlayer>();
    if (ClipPlayer::State* walk = player.state("Walk")) {
        walk->layer = 1;
        walk->wrap = WrapMode::Loop;
        for (const char* bone : {"Reference", "Reference/Hips"}) walk->moveOnly(bone, false);
        for (const char* leg : {"Reference/Hips/LeftUpLeg", "Reference/Hips/RightUpLeg"}) walk->moveOnly(leg);
    }
    if (ClipPlayer::State* hit = player.state("L.HitA")) {
        hit->layer = 2;
        hit->wrap = WrapMode::Loop;
        hit->moveOnly("Reference/Hips/Spine");
    }
    player.play("Walk");
    player.play("L.HitA");
}
