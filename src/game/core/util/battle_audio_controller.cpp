/*
 * Plays battle music on one source and sounds on another, and listens to the music setting so that
 * it can start a silent music source again. Callers reach the component through the name of its
 * object.
 */
#include "game/core/util/battle_audio_controller.h"

#include "engine/audio/sound_source.h"
#include "engine/object/world.h"
#include "game/core/config/game_config_manager.h"

DESCRIBE(BattleAudioController)
{
    FIELDS(m_AudioSource, m_AudioSource_SFX);
    NEEDS(SoundSource);
}

BattleAudioController* BattleAudioController::findInstance()
{
    // Searches anew on each call and keeps no pointer, so the answer fits the current world.
    SceneObject* manager = World::current().find("BattleManager");
    return manager ? manager->get<BattleAudioController>() : nullptr;
}

void BattleAudioController::started()
{
    GameConfigManager::I()->EnableBGM.editEvent.add(this, &BattleAudioController::OnBGMSettingChanged);
}

void BattleAudioController::PlayMusic(const Ref<SoundClip>& audioClip, bool loop)
{
    // Stops before the check, so a call without a clip silences the music but leaves the old clip
    // in the source.
    m_AudioSource->stop();
    if (!audioClip) return;
    m_AudioSource->clip = audioClip;
    m_AudioSource->loop = loop;
    m_AudioSource->play();
}

void BattleAudioController::PlaySFX(const Ref<SoundClip>& audioClip)
{
    if (audioClip) m_AudioSource_SFX->playOnce(audioClip);
}

void BattleAudioController::OnBGMSettingChanged()
{
    // Music that is already playing is left alone.
    if (!m_AudioSource->isPlaying()) m_AudioSource->play();
}
