#pragma once
#include "game/roster/member_screen.h"
#include "game/team/member_records.h"

class ShipCaptainCard;

// One tab of the screen of captains.
struct ICaptainTab {
    virtual ~ICaptainTab() = default;
    virtual void ShowCaptain(const NetCaptain& captain, ShipCaptainCard& card) = 0;
};

// One of the player's captains: a tab for his stars, one for the ship that he commands.
class UIShipCaptainPanel : public MemberScreen {
public:
    enum UPGRADE_SHIP_CAPTAIN_PANEL_TYPE { STAR_UP, SHIP, MAX };

    void SetSelectedShipCaptainInfo(int captainId, const std::vector<int>& captainIdList)
    {
        Select(captainId, captainIdList);
    }

protected:
    std::vector<Tab> Tabs() const override;
    std::vector<int> OwnList() const override;
    bool ShowMember(int id) override;
    void FillTab(int tab, bool byAccount) override;

private:
    Ref<ShipCaptainCard> m_ShipCaptainImage;

    DESCRIBED(UIShipCaptainPanel, MemberScreen)
};
