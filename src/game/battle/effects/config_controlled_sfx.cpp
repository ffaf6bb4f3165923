/*
 * Stops and mutes the sound source beside it while the option counts as off, and notes when and
 * where that happened. silence() writes this note, and resume() works out from it where the sound
 * would be now. enabled() saves the source's autoplay and mute and listens to the option;
 * disabled() gives them back and stops listening.
 */
#include "game/battle/effects/config_controlled_sfx.h"

#include "engine/math/numbers.h"
#include "engine/object/scene_object.h"
#include "engine/time/clocks.h"
#include "game/core/config/game_config_manager.h"

DESCRIBE(ConfigControlledSFX) {}

bool ConfigControlledSFX::isSoundOn()
{
    constexpr float SILENCE = 0.001f; // several steps down on the slider can leave a rest that nobody hears
    const Ref<GameConfigManager> config = GameConfigManager::I();
    // Without a config manager the sound counts as on.
    return !config || *config->EnableSFX > SILENCE;
}

bool ConfigControlledSFX::isFightHeard()
{
    constexpr float SWITCHED_OFF = -80; // no volume
    return *GameConfigManager::I()->EnableSFX > SWITCHED_OFF;
}

Event<>* ConfigControlledSFX::SoundEnableChangeEvent() const
{
    return configManager ? &configManager->EnableSFX.editEvent : nullptr;
}

bool ConfigControlledSFX::canPlay() const { return SoundEnable() && targetAudio && targetAudio->isActiveAndEnabled(); }

// ---- silence

void ConfigControlledSFX::silence(float clipTime)
{
    soundMuteByConfig = true;
    muteRealtime = clocks().real();
    muteClipId = targetAudio->clip.instance();
    muteClipTime = clipTime;
}

void ConfigControlledSFX::resume()
{
    // Reading the note also clears it, so one silence leads to one restart at most.
    if (!std::exchange(soundMuteByConfig, false)) return;
    SoundSource& source = *targetAudio;
    // The noted position means nothing for a clip that was put in meanwhile.
    if (!source.clip || source.clip.instance() != muteClipId) return;
    // Stopped at 2 seconds and resumed 3 seconds later at pitch 1.5, the position is 2 + 3 * 1.5 =
    // 6.5. A loop of 4 seconds goes on at 2.5; without looping the clip is over.
    const float length = source.clip->length(),
                position = muteClipTime + float(clocks().real() - muteRealtime) * source.pitch;
    if (position < 0) return source.playLater(-position);
    if (position >= length && !source.loop) return; // it has ended meanwhile
    source.play();
    source.setTime(source.loop ? wrap(position, length) : position);
}

void ConfigControlledSFX::onConfigChange()
{
    if (!targetAudio) return;
    const bool isOn = SoundEnable();
    if (!isOn && targetAudio->isPlaying()) {
        // The position is taken while the source still plays.
        silence(targetAudio->time());
        targetAudio->stop();
    } else if (canPlay()) {
        resume();
    }
    if (isOn) targetAudio->autoplay = backupPlayOnAwake;
    targetAudio->muted = !isOn;
}

// ---- while it is enabled the source follows the option; then it gets back what it had

void ConfigControlledSFX::enabled()
{
    targetAudio = get<SoundSource>();
    configManager = GameConfigManager::I();
    if (targetAudio) {
        backupPlayOnAwake = targetAudio->autoplay;
        backupMute = targetAudio->muted;
    }
    if (targetAudio && configManager) {
        const bool isOn = SoundEnable();
        if (!isOn) {
            targetAudio->autoplay = false;
            if (targetAudio->isPlaying()) {
                silence(targetAudio->time());
                targetAudio->stop();
            } else if (backupPlayOnAwake && targetAudio->clip) {
                // The source would have started by itself, so it is noted as stopped at its
                // beginning and can join in later.
                silence(0);
            }
        }
        targetAudio->muted = !isOn;
    }
    if (Event<>* changed = SoundEnableChangeEvent()) changed->add(this, &ConfigControlledSFX::onConfigChange);
}

void ConfigControlledSFX::disabled()
{
    if (Event<>* changed = SoundEnableChangeEvent()) changed->remove(this, &ConfigControlledSFX::onConfigChange);
    if (!targetAudio || !configManager) return;
    targetAudio->muted = backupMute;
    if (!SoundEnable()) targetAudio->autoplay = backupPlayOnAwake;
    // Otherwise a later change of the option could bring back a sound from before.
    soundMuteByConfig = false;
}

// ---- calls

void ConfigControlledSFX::Play()
{
    soundMuteByConfig = false;
    if (canPlay())
        targetAudio->play();
    else if (targetAudio && targetAudio->clip)
        silence(0);
}

void ConfigControlledSFX::PlayOneShot(const Ref<SoundClip>& clip)
{
    // Leaves no note: a single shot during silence is lost.
    if (canPlay()) targetAudio->playOnce(clip);
}

void ConfigControlledSFX::Stop()
{
    if (targetAudio) targetAudio->stop();
    // Without this, switching the option on would revive a sound that was stopped on purpose.
    soundMuteByConfig = false;
}
