#pragma once
#include "engine/object/component.h"

class ClipPlayer;
class Material;
class StageInfo;
class UICardGraphicImage;
class UICharElementType;
class UILabel;
class UISlider;

// The large card of a shared boss: picture, element and remaining health. A beaten boss is grey and his lantern is lit.
class BossCard : public Component {
public:
    void Show(const StageInfo* stage); // null leaves the card empty
    void ShowLevel(int level, std::string_view pattern = "Lv {0}");
    // Below 20 % the text hides the exact health. The bar never shows less than `leastBar`.
    void ShowHealth(double share, const std::string& text, double leastBar = 0);
    void ShowKilled(bool isKilled);

private:
    Ref<UICardGraphicImage> m_BossImage;
    Ref<UICharElementType> m_BossElementType;
    Ref<UILabel> m_BossLvText, m_BossHpText;
    Ref<UISlider> m_BossHpBar;
    Ref<SceneObject> m_BossKilledIcon;
    Ref<ClipPlayer> m_Breath; // pulses the bar while the health is hidden
    Ref<Material> m_GrayMat;

    DESCRIBED(BossCard, Component)
};
