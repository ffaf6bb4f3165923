#pragma once
#include "engine/object/component.h"

class UILabel;

// When an event of the guild begins or ends, as a clock above it.
class GuildEventClock : public Component {
public:
    void Show(const std::string& startTime, const std::string& endTime); // both empty: there is none

private:
    Ref<SceneObject> m_EveneStartTitle, m_EventEndTitle;
    Ref<UILabel> m_EventEndTime;

    DESCRIBED(GuildEventClock, Component)
};

// Two buttons that double what members do for a while: one paid by the guild, one by whoever presses it. While the
// bonus runs, the first shows its clock.
class GuildBonusButtons : public Component {
public:
    struct Offer {
        std::string end; // of the bonus that runs, or has run
        int stores = 0, coins = 0;
    };
    void Show(const Offer& offer);
    void Hide();
    bool isRunning() const;
    // Otherwise the player has been told why not.
    bool isPayable(bool usePibocoin, int rank) const;

protected:
    void enabled() override;

private:
    void ShowClock();
    Task Tick();

    Offer m_Offer;
    Ref<SceneObject> m_DoubleBtn_Res, m_DoubleBtn_Pibo;
    Ref<UILabel> m_DoubleBtnCost, m_DoubleCost_Pibo;

    DESCRIBED(GuildBonusButtons, Component)
};
