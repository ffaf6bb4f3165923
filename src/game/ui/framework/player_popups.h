#pragma once
#include "engine/object/component.h"

class AudioMixerGroupManager;
class SoundClip;
class UILabel;

// Tells that the player has reached another level, and the energy that it brings.
class UIPlayerLevelUpPopup : public Component {
public:
    void SetupPanel(int oldLv, int newLv);
    bool IsDisplay() const;

private:
    Ref<UILabel> m_OldLevelText, m_NewLevelText, m_OldEnergyText, m_NewEnergyText, m_OldMaxEnergyText,
        m_NewMaxEnergyText;
    Ref<AudioMixerGroupManager> m_SoundManager;
    Ref<SoundClip> m_LevelUpSound;

    DESCRIBED(UIPlayerLevelUpPopup, Component)
};

// Tells that the player's title has risen or fallen, and how many missions each day it brings.
class UIPlayerRankUpPopup : public Component {
public:
    void SetupPanel(int oldRank, int newRank);
    bool IsDisplay() const;

private:
    Ref<UILabel> m_OldRankText, m_NewRankText, m_OldMissionText, m_NewMissionText;
    Ref<SceneObject> m_RankUpTitle, m_RankDownTitle;
    Ref<AudioMixerGroupManager> m_SoundManager;
    Ref<SoundClip> m_LevelUpSound;

    DESCRIBED(UIPlayerRankUpPopup, Component)
};
