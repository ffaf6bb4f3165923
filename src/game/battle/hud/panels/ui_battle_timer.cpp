/*
 * Counts down a battle's time on two labels and changes the look near the end. created() keeps the
 * layout's look as the blue one, started() hides the timer, and the countdown event brings it up
 * with its length. From then on frame() works out the rest from the battle's duration.
 * m_TotalSecondLeft carries the former frame's value, by which the change to red is found.
 */
#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/battle/modes/battle_manager.h"

#include <climits>
#include <vector>

class Sprite;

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
    // No real second or hundredth equals INT_MIN, so the first frame writes both labels.
    int m_LastDisplaySecond = INT_MIN;
    int m_LastDisplaySubSecond = INT_MIN;

    DESCRIBED(UIBattleTimer, Component)
};

DESCRIBE(UIBattleTimer)
{
    FIELDS(m_TimerBG, m_SecondLeft, m_MiliSecondLeft, m_ComerGroup, m_RedFont, m_RedBG, m_RedComer);
}

static constexpr float LAST_SECONDS = 10;

// Has to run before any setLook(), which overwrites the sprites and styles read here. One label
// and the first ornament stand for all of their kind.
void UIBattleTimer::created()
{
    m_BlueFont = m_MiliSecondLeft->style();
    m_BlueBG = m_TimerBG->sprite();
    if (!m_ComerGroup.empty()) m_BlueComer = m_ComerGroup.front()->sprite();
}

void UIBattleTimer::started()
{
    object().setOn(false);
    if (BattleManager* battle = BattleManager::I())
        battle->battleStartCountDownTimeEvent.add(this, &UIBattleTimer::onBattleStartCountDownTime);
}

void UIBattleTimer::setLook(const std::string& font, const Ref<Sprite>& background, const Ref<Sprite>& corner)
{
    m_TimerBG->setSprite(background);
    m_SecondLeft->setStyle(font);
    m_MiliSecondLeft->setStyle(font);
    for (const Ref<UIImage>& image : m_ComerGroup) image->setSprite(corner);
}

// Stops at zero when the battle runs over its time, and is zero without a battle.
float UIBattleTimer::secondsLeft() const
{
    const BattleManager* battle = BattleManager::I();
    return battle ? std::max(0.0f, float(m_MaxCountDown) - battle->m_BattleDuration()) : 0;
}

// True just for the step across the limit: 10.02 in the last frame and 9.99 now hold, 9.99 and
// 9.97 do not. So frame() sets the red look once and not again and again.
bool UIBattleTimer::isLastDash(float secondsLeft) const
{
    return secondsLeft < LAST_SECONDS && m_TotalSecondLeft >= LAST_SECONDS;
}

void UIBattleTimer::onBattleStartCountDownTime(int maxCountDown)
{
    m_MaxCountDown = maxCountDown;
    if (isLastDash(secondsLeft()))
        SetToRedColor();
    else
        SetToBlueColor();
    object().setOn(true);
    m_CanDisplay = true;
    frame(); // fills in the numbers at once
}

void UIBattleTimer::frame()
{
    if (!m_CanDisplay) return;
    const float left = secondsLeft();
    if (isLastDash(left)) SetToRedColor();
    // Stored after isLastDash(), which needs the former value; the other way round no crossing
    // would be seen.
    m_TotalSecondLeft = left;
    // Both are cut off, not rounded: 90 seconds less a duration of 83.25 leave 6.75, shown as :006
    // and :75.
    const int second = int(left), hundredth = int((left - float(second)) * 100);
    if (std::exchange(m_LastDisplaySecond, second) != second) m_SecondLeft->setText(format(":{0:D3}", second));
    if (std::exchange(m_LastDisplaySubSecond, hundredth) != hundredth)
        m_MiliSecondLeft->setText(format(":{0:D2}", hundredth));
}
