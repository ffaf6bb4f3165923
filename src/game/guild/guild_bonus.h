#pragma once
#include "engine/object/component.h"

class UILabel;

// The countdown to the start or end of a guild event.
class GuildEventClock : public Component {
public:
    void Show(const std::string& startTime, const std::string& endTime); // both empty: no event

private:
    Ref<SceneObject> m_EveneStartTitle, m_EventEndTitle;
    Ref<UILabel> m_EventEndTime;

    DESCRIBED(GuildEventClock, Component)
};

// Two buttons that double the members' points for a while: one paid from the guild's stores, one with the player's Pibo
// coins. While the bonus runs, the first button shows the remaining time.
class GuildBonusButtons : public Component {
public:
    struct Offer {
        std::string end; // of the current or last bonus
        int stores = 0, coins = 0;
    };
    void Show(const Offer& offer);
    void Hide();
    bool isRunning() const;
    // When it returns false, the player has been told why.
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
