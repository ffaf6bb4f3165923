#pragma once
#include "game/roster/ships/ui_ship_captain_panel.h"
#include "game/roster/star_up_tab.h"

class CaptainSkills;

// Raises the star of a captain, and with it his skills.
class UIUpgradeShipCaptainStarPanel : public StarUpTab, public ICaptainTab {
public:
    void ShowCaptain(const NetCaptain& captain, ShipCaptainCard& card) override;

protected:
    Task StarUp() override;

private:
    NetCaptain m_CurAttrib;
    Ref<ShipCaptainCard> m_Card;
    Ref<CaptainSkills> m_Skills;

    DESCRIBED(UIUpgradeShipCaptainStarPanel, StarUpTab)
};
