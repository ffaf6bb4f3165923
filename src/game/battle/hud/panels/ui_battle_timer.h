#pragma once
#include "engine/object/component.h"

#include <climits>
#include <vector>

class Sprite;
class UIImage;
class UILabel;

// The time that is left, with hundredths. It turns red for the last ten seconds.
class UIBattleTimer : public Component {
protected:
    void created() override;
    void started() override;
    void frame() override;

private:
    void onBattleStartCountDownTime(int maxCountDown);
    void SetToBlueColor() { setLook(m_BlueFont, m_BlueBG, m_BlueComer); }
    void SetToRedColor() { setLook(m_RedFont, m_RedBG, m_RedComer); }
    void setLook(const std::string& font, const Ref<Sprite>& background, const Ref<Sprite>& corner);
    float secondsLeft() const;
    bool isLastDash(float secondsLeft) const;

    Ref<UIImage> m_TimerBG;
    Ref<UILabel> m_SecondLeft;
    Ref<UILabel> m_MiliSecondLeft;
    std::vector<Ref<UIImage>> m_ComerGroup; // ornaments in the corners

    // Names of text styles in the theme. The blue look is that of the layout.
    std::string m_RedFont = "bad", m_BlueFont;
    Ref<Sprite> m_RedBG, m_BlueBG;
    Ref<Sprite> m_RedComer, m_BlueComer;

    bool m_CanDisplay = false;
    int m_MaxCountDown = 0;
    float m_TotalSecondLeft = 0; // in the last frame
    int m_LastDisplaySecond = INT_MIN;
    int m_LastDisplaySubSecond = INT_MIN;

    DESCRIBED(UIBattleTimer, Component)
};
