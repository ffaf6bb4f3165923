/*
 * Declares the tab that implements both IShipTab and ICaptainTab, so the ship screen and the
 * captain screen can each fill it through their own interface.
 */
#pragma once
#include "game/roster/ships/ui_ship_captain_panel.h"
#include "game/roster/ships/ui_ship_panel.h"

class CaptainSkills;
class UIFaceIcon;
class UILabel;
class UISelectPartyShipPanel;

// Who commands a ship, or which ship somebody commands. A press leads to the others.
class UIShipCaptainEquipShipPanel : public Component, public IShipTab, public ICaptainTab {
public:
    void ShowShip(const NetShip& ship, UIShipCardPanel& card) override;
    void ShowCaptain(const NetCaptain& captain, ShipCaptainCard& card) override;
    void OnEquipShipBtnPress();

private:
    void ShowPartner(bool isThere, const std::string& name);

    // Set by ShowShip and cleared by ShowCaptain; a press reads it to choose the kind of list.
    bool isShipPanel = false;
    Ref<CaptainSkills> m_Skills;
    Ref<SceneObject> m_EquipShipBtn;
    Ref<UIFaceIcon> m_ShipIcon;
    Ref<UILabel> m_ShipName;
    Ref<UISelectPartyShipPanel> m_SelectShipPanel;

    DESCRIBED(UIShipCaptainEquipShipPanel, Component)
};
