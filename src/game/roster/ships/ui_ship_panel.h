#pragma once
#include "game/roster/member_screen.h"
#include "game/team/member_records.h"

class UIShipCardPanel;

// One tab of the screen of ships.
struct IShipTab {
    virtual ~IShipTab() = default;
    virtual void ShowShip(const NetShip& ship, UIShipCardPanel& card) = 0;
};

// One of the player's ships: tabs for its level, its refits and its captain.
class UIShipPanel : public MemberScreen {
public:
    enum UPGRADE_SHIP_PANEL_TYPE { LEVEL_UP, QUALITY_UP, SHIP_CAPTAIN, MAX };

    void SetSelectedShipInfo(int shipInfoId, const std::vector<int>& shipInfoList) { Select(shipInfoId, shipInfoList); }

protected:
    std::vector<Tab> Tabs() const override;
    std::vector<int> OwnList() const override;
    bool ShowMember(int id) override;
    void FillTab(int tab, bool byAccount) override;

private:
    Ref<UIShipCardPanel> m_ShipCGPanel;

    DESCRIBED(UIShipPanel, MemberScreen)
};
