#pragma once
#include "game/roster/ships/ui_ship_captain_panel.h"

class CaptainSkills;
class UICharRareStarBar;
class UIShardBar;

// Raises the star of a captain for his shards; those that are left at the last star become skill points.
class UIUpgradeShipCaptainStarPanel : public Component, public ICaptainTab {
public:
    void ShowCaptain(const NetCaptain& captain, ShipCaptainCard& card) override;
    void OnStarUpBtnPress();
    void OnChangeBtnPress();
    void OnGetShardBtnPress(); // where to find his shards

private:
    bool IsAtLastStar() const;
    Task StarUp();

    NetCaptain m_CurAttrib;
    Ref<ShipCaptainCard> m_Card;

    Ref<UICharRareStarBar> m_CurStar, m_NextStar;
    Ref<CaptainSkills> m_Skills;
    Ref<UIShardBar> m_ShardBar;
    Ref<SceneObject> m_MaxStarText, m_StarUpBtn, m_StarUpRedPoint, m_ChangeRedPoint;

    DESCRIBED(UIUpgradeShipCaptainStarPanel, Component)
};
