#include "game/scenes/ui_scene_start_page.h"

#include "engine/device/device.h"
#include "engine/scene/scenes.h"
#include "engine/time/clocks.h"
#include "engine/ui/group.h"
#include "game/core/config/game_config.h"
#include "game/core/config/scene_names.h"
#include "game/net/stores/plugin_manager.h"

DESCRIBE(UISceneStartPage)
{
    FIELDS(m_LogoImages, m_LogoObjList, m_Logo_HintsText);
    OPTIONAL_FIELDS(m_LogoImage_4399, m_LogoImage_4399_2, m_LogoObj_4399, m_LogImage_Iqiy, m_LogoObj_Iqiy,
                    m_LogImage_Wan72, m_LogoObj_Wan72, m_LogImage_FingerPlay, m_LogoObj_FingerPlay);
}

void UISceneStartPage::created() { PluginManager::Instance(); }

void UISceneStartPage::started()
{
    m_Logo_HintsText->object().setOn(false);
    start(AnimLogoScreen());
    RegisterAppStart();
}

// The push service of some builds counts the starts.
void UISceneStartPage::RegisterAppStart()
{
    if (!GameConfig::EnableUMPushAndroid()) return;
    try {
        const JavaClass service = device().java.find(PUSH_SERVICE);
        service.call("enable");
        service.call("onAppStart");
    } catch (const JavaError&) {
        // There is none on this device.
    }
}

// One frame on the way to full (1) or to nothing (0); what follows is one frame ahead.
static void fade(const Ref<UIGroup>& logo, const Ref<UIGroup>& follower, float towards)
{
    constexpr double PACE = 9;
    const float part = float(std::min(1.0, PACE * clocks().step()));
    logo->setAlpha(logo->alpha() + (towards - logo->alpha()) * part);
    if (follower) follower->setAlpha(logo->alpha() + (towards - logo->alpha()) * part);
}

Task UISceneStartPage::ShowLogo(Ref<UIGroup> logo, Ref<UIGroup> follower)
{
    while (logo->alpha() < 0.98f) {
        fade(logo, follower, 1);
        co_await nextFrame();
    }
    co_await seconds(2);
    while (logo->alpha() > 0.26f) {
        fade(logo, follower, 0);
        co_await nextFrame();
    }
    logo->setAlpha(0);
    if (follower) follower->setAlpha(0);
}

Task UISceneStartPage::ShowChannelLogo(Ref<UIGroup> logo, Ref<SceneObject> holder)
{
    holder->setOn(true);
    logo->setAlpha(0);
    co_await ShowLogo(logo, {});
    holder->setOn(false);
}

Task UISceneStartPage::AnimLogoScreen()
{
    SceneRequest next =
        Scenes::current().open(GameConfig::EnableAssetBundleMode ? SceneNames::Patcher : SceneNames::Login,
                               Scenes::Mode::REPLACE, Scenes::Timing::BACKGROUND);
    next.allowActivation(false);
    AtEnd release([next]() mutable { next.allowActivation(true); });

    for (size_t i = 0; i < m_LogoImages.size(); ++i) {
        const bool isLast = i + 1 == m_LogoImages.size();
        if (isLast && GameConfig::EnableM4399 && m_LogoImage_4399) { // it takes the place of the last one
            m_LogoImage_4399->object().setOn(true);
            m_LogoObj_4399->setOn(true);
            for (const Ref<UIGroup>& layer : {m_LogoImage_4399, m_LogoImage_4399_2}) layer->setAlpha(0);
            co_await ShowLogo(m_LogoImage_4399, m_LogoImage_4399_2);
            m_LogoObj_4399->setOn(false);
            co_return;
        }
        if (isLast) {
            if (GameConfig::EnableIQiYi && m_LogoObj_Iqiy)
                co_await ShowChannelLogo(m_LogImage_Iqiy, m_LogoObj_Iqiy);
            else if (GameConfig::EnableX72G && m_LogoObj_Wan72)
                co_await ShowChannelLogo(m_LogImage_Wan72, m_LogoObj_Wan72);
            else if (GameConfig::EnableMuZhiWan && m_LogoObj_FingerPlay)
                co_await ShowChannelLogo(m_LogImage_FingerPlay, m_LogoObj_FingerPlay);
        }

        m_LogoObjList.at(i)->setOn(true);
        m_LogoImages[i]->setAlpha(0);
        const bool isShowOtherHints = isLast && !GameConfig::EnableM4399;
        m_Logo_HintsText->object().setOn(isShowOtherHints);
        Ref<UIGroup> follower;
        if (isShowOtherHints) follower = m_Logo_HintsText;
        co_await ShowLogo(m_LogoImages[i], follower);
        if (i + 1 != m_LogoObjList.size()) m_LogoObjList[i]->setOn(false);
    }
}
