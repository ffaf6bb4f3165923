/*
 * Draws a small control panel in immediate mode and applies its buttons to a clip within the same
 * pass. ShowControls handles play, pause and loop, then leaves slider and time to ShowTime.
 * `animTime` links the two: while the clip plays it follows the clip, and while paused the slider
 * moves it and the clip follows.
 */
#include "engine/animation/clip_player.h"
#include "engine/math/numbers.h"
#include "engine/text/format.h"
#include "engine/ui/immediate.h"

// Plays, pauses and winds one clip of the ClipPlayer beside it.
class AnimationViewer : public Component {
protected:
    // Added and removed as a pair, so that only an enabled viewer draws.
    void enabled() override { UIImmediate::onPass().add(this, &AnimationViewer::ShowControls); }
    void disabled() override { UIImmediate::onPass().remove(this, &AnimationViewer::ShowControls); }

private:
    void ShowControls(UIImmediate& ui);
    void ShowTime(UIImmediate& ui, ClipPlayer& player, ClipPlayer::State& clip);
    WrapMode Wrap() const { return loopMode ? WrapMode::Loop : WrapMode::Once; }

    std::string animName;
    // Read when Play is pressed; a change during play waits for the next press.
    float playSpeed = 1;
    // In pixels; all others stand inside the first.
    Rectangle uiOffset{0, 0, 640, 640};
    Rectangle playButtonRect{10, 110, 60, 30};
    Rectangle pauseButtonRect{90, 110, 60, 30};
    Rectangle loopButtonRect{170, 110, 60, 30};
    Rectangle timeSliderStdRect{10, 180, 500, 16};
    float timeSliderMinWidth = 16;
    float timeSliderStdTime = 2; // shorter clips have a shorter slider
    Rectangle timeLabelRect{10, 200, 200, 30};
    Rectangle zLabelRect{210, 200, 100, 30};
    bool pauseMode = false;
    bool loopMode = false;
    float animTime = 0;

    DESCRIBED(AnimationViewer, Component)
};

DESCRIBE(AnimationViewer)
{
    OPTIONAL_FIELDS(animName);
    FIELDS(playSpeed, uiOffset, playButtonRect, pauseButtonRect, loopButtonRect, timeSliderStdRect, timeSliderMinWidth,
           timeSliderStdTime, timeLabelRect, zLabelRect, pauseMode, loopMode, animTime);
    // ShowControls uses the player without asking whether there is one.
    NEEDS(ClipPlayer);
}

static void playAlone(ClipPlayer& player, const std::string& name)
{
    player.stop();
    player.play(name);
}

void AnimationViewer::ShowControls(UIImmediate& ui)
{
    ClipPlayer& player = *get<ClipPlayer>();
    // Without a name or a matching clip the buttons still change the flags, but nothing plays and
    // the slider is left out.
    ClipPlayer::State* clip = animName.empty() ? nullptr : player.state(animName);

    ui.openGroup(uiOffset);
    if (ui.button(playButtonRect, "Play")) {
        pauseMode = false;
        animTime = 0;
        if (clip) {
            // Pausing has set the speed to 0, so it must be given again before playing.
            clip->speed = playSpeed;
            clip->wrap = Wrap();
            playAlone(player, animName);
        }
    }
    if (ui.button(pauseButtonRect, "Pause")) {
        pauseMode = true;
        // Speed 0 holds the clip where it is instead of stopping it, so its time remains for the
        // slider.
        if (clip) clip->speed = 0;
    }
    if (ui.toggle(loopButtonRect, "Loop", loopMode) != loopMode) {
        loopMode = !loopMode;
        if (clip) {
            clip->wrap = Wrap();
            // A clip that has run out is started again when the loop setting changes, unless it is
            // paused.
            if (!pauseMode && !player.isPlaying(animName)) playAlone(player, animName);
        }
    }
    if (clip) ShowTime(ui, player, *clip);
    ui.label(zLabelRect, format("z:{0:F3}", object().position().z));
    ui.closeGroup();
}

void AnimationViewer::ShowTime(UIImmediate& ui, ClipPlayer& player, ClipPlayer::State& clip)
{
    const float length = clip.length();
    Rectangle area = timeSliderStdRect;
    // With the standard values a clip of 1 second lies halfway between 16 and 500 pixels: 258
    // wide. From 2 seconds on the slider keeps its full width.
    if (length < timeSliderStdTime) area.width = blend(timeSliderMinWidth, area.width, length / timeSliderStdTime);
    const float time = ui.slider(area, animTime, 0, length);
    // While it plays, the slider's answer is ignored and the clip's time is taken: 5.5 seconds
    // into a clip of 2 shows 1.5. Exactly at the end it shows the length and not 0.
    if (!pauseMode) {
        animTime = clip.time > length ? wrap(clip.time, length) : clip.time; // it counts on while it repeats
    } else if (time != animTime) {
        clip.time = animTime = time;
        clip.enabled = true; // also when it had come to its end
        player.sample();
    }
    ui.label(timeLabelRect, format("{0:F3}/{1:F3}", animTime, length));
}
