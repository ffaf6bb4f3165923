#pragma once
#include "engine/object/component.h"

class UIGroup;

// The first page of the game: logos come and go, one after the other, while the next scene loads behind them. The store
// that the build is for may add a logo of its own before the last one.
class UISceneStartPage : public Component {
public:
    static constexpr char PUSH_SERVICE[] = "com.tarvex.push.PushService";

protected:
    void created() override;
    void started() override;

private:
    void RegisterAppStart();
    Task AnimLogoScreen();
    Task ShowLogo(Ref<UIGroup> logo, Ref<UIGroup> follower);
    Task ShowChannelLogo(Ref<UIGroup> logo, Ref<SceneObject> holder);

    std::vector<Ref<UIGroup>> m_LogoImages;
    std::vector<Ref<SceneObject>> m_LogoObjList;
    Ref<UIGroup> m_LogoImage_4399, m_LogoImage_4399_2;
    Ref<SceneObject> m_LogoObj_4399;
    Ref<UIGroup> m_LogImage_Iqiy;
    Ref<SceneObject> m_LogoObj_Iqiy;
    Ref<UIGroup> m_LogImage_Wan72;
    Ref<SceneObject> m_LogoObj_Wan72;
    Ref<UIGroup> m_LogImage_FingerPlay;
    Ref<SceneObject> m_LogoObj_FingerPlay;
    Ref<UIGroup> m_Logo_HintsText;

    DESCRIBED(UISceneStartPage, Component)
};
