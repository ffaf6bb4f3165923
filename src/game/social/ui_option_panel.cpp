/*
 * Lets the player change sound, battle camera and skill close-up settings, all kept in the shared
 * GameConfigManager. Each of the three components copies the stored values into its controls in
 * enabled(), and its handlers write changes straight back, so there is no separate save step. The
 * copying uses the quiet setters, so that showing a panel is not taken for input by the player.
 * The volume buttons go through the sliders, whereas the zoom buttons write the config first and
 * then redraw.
 */
#include "engine/audio/sound_clip.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/scene/scenes.h"
#include "engine/time/clocks.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/config/scene_names.h"
#include "game/core/util/audio_mixer_group_manager.h"
#include "game/ui/widgets/parts.h"

// Volume, the phone number of customer service, and signing in with another account.
class UIOptionPanel : public Component {
public:
    void OnPlusBtnPress(bool isMusic) { Step(isMusic, 0.1); }
    void OnMinusBtnPress(bool isMusic) { Step(isMusic, -0.1); }
    // The volume is stored and applied before the pause is checked, so a change that plays no
    // click still counts.
    void OnSoundSilderValueChange(double value)
    {
        GameConfigManager::I()->EnableSFX = float(value);
        m_AudioMixerGroupManager->SetSFXVolume(float(value));
        // Plays a click now and then while the slider moves, as an example of the volume.
        constexpr double PAUSE = 0.15;
        // With the last click at 10.00, a change at 10.10 stays silent and one at 10.20 clicks
        // again. Without the pause, a drag would start a click at each change of the value.
        if (clocks().unscaled() < m_LastClick + PAUSE) return;
        m_LastClick = clocks().unscaled();
        m_AudioMixerGroupManager->PlaySFX(m_ClickSound);
    }
    void OnMusicSilderValueChange(double value)
    {
        GameConfigManager::I()->EnableBGM = float(value);
        m_AudioMixerGroupManager->SetBGMVolume(float(value));
    }
    // Reads the same setting as the label filled in enabled(), so the number shown and the number
    // called come from one place.
    void ContactCustomerService() { device().openAddress("tel://" + settings().text("customer_service_phone")); }
    void OnChangeAccountBtnPress() { Scenes::current().open(SceneNames::CleanUp); }

protected:
    void created() override { m_VersionNumberText->setText(GameConfig::DisplayVersionNumber()); }
    void enabled() override
    {
        m_PhoneNumberText->setText(settings().text("customer_service_phone"));
        m_SoundBar->setValueQuietly(GameConfigManager::I()->EnableSFX);
        m_MusicBar->setValueQuietly(GameConfigManager::I()->EnableBGM);
    }

private:
    // Moves the slider only and writes no config itself; storing and applying the volume is left
    // to the value handlers above. A step up from 0.95 is cut to 1.0, and one down from 0.05 to
    // 0.0.
    void Step(bool isMusic, double way)
    {
        UISlider& bar = isMusic ? *m_MusicBar : *m_SoundBar;
        bar.setValue(std::clamp(bar.value() + way, 0.0, 1.0));
    }

    Ref<UILabel> m_PhoneNumberText, m_VersionNumberText;
    Ref<UISlider> m_SoundBar, m_MusicBar;
    Ref<AudioMixerGroupManager> m_AudioMixerGroupManager;
    Ref<SoundClip> m_ClickSound;
    // Lies far enough below zero that the first change clicks even when the clock stands at 0: 0
    // is not less than -1 + 0.15.
    double m_LastClick = -1;

    DESCRIBED(UIOptionPanel, Component)
};
DESCRIBE(UIOptionPanel)
{
    FIELDS(m_PhoneNumberText, m_VersionNumberText, m_SoundBar, m_MusicBar, m_AudioMixerGroupManager, m_ClickSound);
    OPERATIONS(OnPlusBtnPress, OnMinusBtnPress, OnSoundSilderValueChange, OnMusicSilderValueChange,
               ContactCustomerService, OnChangeAccountBtnPress);
}

// The distance of the camera in battles.
class UIOptionCameraZoom : public Component {
public:
    void ZoomClose() { Set(GameConfigManager::I()->CameraZoomLevel - 0.1f); }
    void ZoomAway() { Set(GameConfigManager::I()->CameraZoomLevel + 0.1f); }
    // Stores the value as it comes, without the clamping in Set(), so the range here is that of
    // the slider.
    void OnValueChanged(double value) { GameConfigManager::I()->CameraZoomLevel = float(value); }

protected:
    void enabled() override // a battle may have changed it
    {
        if (m_Slider) m_Slider->setValueQuietly(GameConfigManager::I()->CameraZoomLevel);
    }

private:
    // Clamps before storing, so pressing on at either end changes nothing: 0.95 + 0.1 becomes 1.0.
    // Calling enabled() then brings the slider, if there is one, to the stored value.
    void Set(float level)
    {
        GameConfigManager::I()->CameraZoomLevel = std::clamp(level, 0.0f, 1.0f);
        enabled();
    }
    Ref<UISlider> m_Slider;

    DESCRIBED(UIOptionCameraZoom, Component)
};
DESCRIBE(UIOptionCameraZoom)
{
    OPTIONAL_FIELDS(m_Slider);
    OPERATIONS(ZoomClose, ZoomAway, OnValueChanged);
}

// Whether battles show a close-up when a skill begins.
class UIOptionSkillZoomType : public Component {
public:
    void OnToggleValueChanged(bool isOn) { GameConfigManager::I()->EnableSkillSlowMotion = isOn; }

protected:
    // The two toggles show one flag from opposite sides, so exactly one of them is set on here.
    void enabled() override
    {
        const bool isOn = GameConfigManager::I()->EnableSkillSlowMotion;
        m_SkillZoomModeTest->setOnQuietly(isOn);
        m_SkillZoomModeNormal->setOnQuietly(!isOn);
    }

private:
    Ref<UIToggle> m_SkillZoomModeNormal, m_SkillZoomModeTest; // off and on

    DESCRIBED(UIOptionSkillZoomType, Component)
};
DESCRIBE(UIOptionSkillZoomType)
{
    FIELDS(m_SkillZoomModeNormal, m_SkillZoomModeTest);
    OPERATIONS(OnToggleValueChanged);
}
