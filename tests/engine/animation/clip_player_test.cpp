/*
 * Checks the player of single clips on an object called door: by name, through authored events,
 * and by setting the states of its clips directly. SetUp() leaves the object off, so that each
 * test can still change the player before it wakes. With autoplay left on, showing the object
 * starts Open, whose x equals its time in seconds.
 */
#include "panel.h"

#include "engine/animation/clip_player.h"

class Clips : public ObjectTest {
protected:
    SceneObject& object = SceneObject::make("door");
    ClipPlayer* player = nullptr;

    void SetUp() override
    {
        ObjectTest::SetUp();
        object.setOn(false);
        object.add<Panel>();
        player = &object.add<ClipPlayer>();
        // play() and state() look clips up by this name.
        auto named = [](const char* name, Ref<AnimationClip> clip) {
            clip->setName(name);
            return clip;
        };
        player->clips = {named("Open", walk(1, false, {{0.5f, "Step"}})), named("Turn", walk(0.5f, true)),
                         named("Wave", clip(1, false, {{"", "", "scale", false, {{0, 1, 1, 1}, {1, 3, 1, 1}}}}))};
        player->clip = player->clips[0];
    }
    void frames(int count) { engine.run(count / 60.0); }
    float x() { return object.localPosition().x; }
};

TEST_F(Clips, OneThatWasMeantToPlayOnceEndsInItsLastPoseAndAnotherBeginsAnew)
{
    object.setOn(true);
    EXPECT_TRUE(player->isPlaying("Open"));
    // The first frame after a start only shows the beginning, so 31 frames reach 30/60 s. The
    // other counts here contain the same extra frame.
    frames(31);
    EXPECT_NEAR(x(), 0.5f, 1e-3f);
    EXPECT_TRUE(player->play());
    frames(2);
    EXPECT_NEAR(x(), 1 / 60.0f, 1e-3f);
    frames(70);
    EXPECT_FALSE(player->isPlaying());
    EXPECT_EQ(x(), 1);
    object.setLocalPosition({7, 0, 0});
    // A clip that has ended no longer writes, so the 7 stays.
    frames(5);
    EXPECT_EQ(x(), 7);
    EXPECT_FALSE(player->play("Close"));
    EXPECT_TRUE(player->play("Turn"));
    frames(100);
    EXPECT_TRUE(player->isPlaying("Turn"));
    player->stop();
    EXPECT_FALSE(player->isPlaying());
}

TEST_F(Clips, AuthoredEventsPlayThem)
{
    object.setOn(true);
    Event<> pressed;
    pressed.bindings() = {{player, "play", Value{std::string("Turn")}, {}}};
    pressed();
    EXPECT_TRUE(player->isPlaying("Turn"));
    // Without a value, play() takes the clip set in the player, which is Open.
    pressed.bindings() = {{player, "play"}};
    pressed();
    EXPECT_TRUE(player->isPlaying("Open"));
    pressed.bindings() = {{player, "stop"}};
    pressed();
    EXPECT_FALSE(player->isPlaying());
}

TEST_F(Clips, EachRepeatsAsItIsTold)
{
    player->autoplay = false;
    object.setOn(true);
    ClipPlayer::State& open = *player->state("Open");
    for (auto [wrap, place, plays] : {std::tuple{WrapMode::Once, 1.0f, false},
                                      {WrapMode::Loop, 0.25f, true},
                                      {WrapMode::ToAndFro, 0.75f, true},
                                      {WrapMode::Hold, 1.0f, true}}) {
        open.wrap = wrap;
        player->play("Open");
        // This is 1.25 s of a clip of 1 s: Loop is at 0.25, ToAndFro on its way back at 0.75. Once
        // and Hold both stand at 1, but only Hold still counts as playing.
        frames(76);
        EXPECT_NEAR(x(), place, 0.01f) << int(wrap);
        EXPECT_EQ(player->isPlaying(), plays);
    }
}

TEST_F(Clips, CodeSteersSeveralAtOnceWithoutPlayingThem)
{
    player->autoplay = false;
    object.setOn(true);
    player->state("Open")->enabled = player->state("Wave")->enabled = true;
    player->state("Open")->time = 0.25f;
    player->state("Wave")->time = 0.5f;
    // Applies both states at the times set by hand. Wave is halfway from a scale of 1 to 3, hence
    // 2.
    player->sample();
    EXPECT_FLOAT_EQ(x(), 0.25f);
    EXPECT_FLOAT_EQ(object.localScale().x, 2);
    clocks().setScale(0);
    frames(10);
    EXPECT_FLOAT_EQ(player->state("Open")->time, 0.25f);
}

TEST_F(Clips, AClipMovesOnlyWhatItMay)
{
    SceneObject& hip = SceneObject::make("Hip", &object);
    SceneObject& knee = SceneObject::make("Knee", &hip);
    player->autoplay = false;
    auto up = [](const char* path) { return AnimationTrack{path, "", "position", false, {{0, 0, 1, 0}}}; };
    ClipPlayer::State& kick = player->add(clip(1, true, {up("Hip"), up("Hip/Knee"), up("")}), "Kick");
    kick.moveOnly("Hip", false);
    object.setOn(true);
    EXPECT_TRUE(player->play("Kick"));
    frames(2);
    // Each object has its own decimal digit in the sum, so 1 means that the hip alone has moved.
    // Without the false, what hangs below Hip moves too, but still not the object above it.
    EXPECT_EQ(hip.localPosition().y + 10 * knee.localPosition().y + 100 * object.localPosition().y, 1);
    kick.moveOnly("Hip");
    frames(2);
    EXPECT_EQ(knee.localPosition().y + 10 * object.localPosition().y, 1);
}

TEST_F(Clips, WhatIsPlayedWhileThePlayerIsOffBeginsWhenItIsOn)
{
    player->autoplay = false;
    object.setOn(true);
    player->setEnabled(false);
    EXPECT_TRUE(player->play("Open"));
    frames(30);
    EXPECT_EQ(x(), 0);
    player->setEnabled(true);
    // The 30 frames spent disabled do not count: 15/60 s after the first frame gives 0.25, and the
    // step at 0.5 s is still to come.
    frames(16);
    EXPECT_NEAR(x(), 0.25f, 1e-3f);
    EXPECT_EQ(takeDiary(), "door.created door.enabled door.started");
    frames(30);
    EXPECT_EQ(takeDiary(), "door.step");
}
