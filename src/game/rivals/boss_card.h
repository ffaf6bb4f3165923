#pragma once
#include "engine/object/component.h"

class ClipPlayer;
class Material;
class StageInfo;
class UICardGraphicImage;
class UICharElementType;
class UILabel;
class UISlider;

// A boss whom everybody fights, large: its picture, its element and what is left of it. Once it is down it stands grey,
// and its lantern is on again.
class BossCard : public Component {
public:
    void Show(const StageInfo* stage); // none leaves the card empty
    void ShowLevel(int level);
    // Below a fifth nobody knows how much is left.
    void ShowHealth(double share, const std::string& text);
    void ShowKilled(bool isKilled);

private:
    Ref<UICardGraphicImage> m_BossImage;
    Ref<UICharElementType> m_BossElementType;
    Ref<UILabel> m_BossLvText, m_BossHpText;
    Ref<UISlider> m_BossHpBar;
    Ref<SceneObject> m_BossKilledIcon;
    Ref<ClipPlayer> m_Breath; // of the bar
    Ref<Material> m_GrayMat;

    DESCRIBED(BossCard, Component)
};
