#pragma once
#include "engine/math/color.h"
#include "engine/object/component.h"

class AudioMixerGroupManager;
class NewsPanel;
class SoundClip;
class UIImage;
class UIPlayerLevelUpPopup;
class UIPlayerRankUpPopup;

// Brings the hub up: lifts the cover, starts the music, and shows what has come since the last time: news, a new level,
// a new day, a new title.
class UIMainScene : public Component {
public:
    // Nothing lies over the screens, and nothing is about to.
    bool IsReady() const;

    void TiggerNewsPanelPopup();
    void TiggerPlayerLvUpPopup();
    void TiggerServerRefreshPopup();
    void TiggerPlayerRankUpPopup();
    void OnBGMSettingChanged();
    void PlayButtonPositiveSound() { Play(m_ClickSound); }
    void PlayButtonNegativeSound() { Play(m_CancelSound); }
    void PlaySwichSound() { Play(m_SwitchSound); }

protected:
    void created() override;
    void started() override;
    void frame() override;

private:
    void TriggerAll();
    Task FadeOutLoadingProgress();
    Task DelayPlayerLvUpPopup();
    Task DelayPlayerRankUpPopup();
    Task FollowTheDay();
    void Play(const Ref<SoundClip>& sound);
    void Restart();

    Ref<SoundClip> m_ClickSound, m_CancelSound, m_SwitchSound;
    Ref<UIImage> m_FadeOutImage;
    Ref<NewsPanel> m_NewsPanel;
    Ref<UIPlayerLevelUpPopup> m_PlayerLvUpPanel;
    Ref<UIPlayerRankUpPopup> m_PlayerRankUpPanel;
    std::vector<Ref<SceneObject>> m_InitPanel;
    Ref<AudioMixerGroupManager> m_AudioMixerGroupManager;
    Color initColor{0, 0, 0, 0.5f};

    TaskHandle m_LvUpTask, m_RankUpTask; // at most one popup of each kind waits
    int m_ReportedLevel = 0;             // that the store was last told of
    bool m_MustRestart = false;          // the notice of the new day has not been answered

    DESCRIBED(UIMainScene, Component)
};
