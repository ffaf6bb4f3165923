#pragma once
#include "game/ui/framework/popup_base.h"

class Sprite;
class UIButton;
class UIImage;
class UILabel;

// Tells what the player unlocks at a level. A button leads to the stages of the story.
class LvUnlockPanel : public PopupBase {
public:
    struct LvUnlockInfo : PopupInfo {
        int PopUpLevel = 0; // of the player
        Ref<Sprite> ImageSprite;
        Callback<> m_LevelHandler;
    };

    bool CanDisplay(const PopupInfo& popupInfo) const override;
    void Display(const PopupInfo& popupInfo) override;
    void OnLevelButton();

private:
    Ref<UIImage> m_Image;
    Ref<UILabel> m_TitleTxt, m_DescTxt, m_LevelTxt;
    Ref<UIButton> m_MissionBtn;
    LvUnlockInfo m_LvUnlockInfo;

    DESCRIBED(LvUnlockPanel, PopupBase)
};
