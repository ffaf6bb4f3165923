/*
 * Links ships and captains on one tab that two screens share. ShowShip and ShowCaptain look up the
 * partner in the account, store both ids in state() as the current selection and draw the partner
 * through ShowPartner. The link is kept on the ship, so from a ship the captain is looked up by
 * id, while from a captain the ships are searched. isShipPanel remembers which of the two ran
 * last, and OnEquipShipBtnPress picks the kind of list from it.
 */
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/roster/ships/captain_skills.h"
#include "game/roster/ships/ui_ship_captain_panel.h"
#include "game/roster/ships/ui_ship_panel.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/team/ui_select_party_ship_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_face_icon.h"

// A tab on the screens of ships and of captains: shows the ship's captain or the captain's ship. A button opens the
// list to choose another one.
class UIShipCaptainEquipShipPanel : public Component, public IShipTab, public ICaptainTab {
public:
    void ShowShip(const NetShip& ship, UIShipCardPanel& card) override;
    void ShowCaptain(const NetCaptain& captain, ShipCaptainCard& card) override;
    void OnEquipShipBtnPress();

private:
    void ShowPartner(bool isThere, const std::string& name);

    bool isShipPanel = false;
    Ref<CaptainSkills> m_Skills;
    Ref<SceneObject> m_EquipShipBtn;
    Ref<UIFaceIcon> m_ShipIcon;
    Ref<UILabel> m_ShipName;
    Ref<UISelectPartyShipPanel> m_SelectShipPanel;

    DESCRIBED(UIShipCaptainEquipShipPanel, Component)
};

DESCRIBE(UIShipCaptainEquipShipPanel)
{
    FIELDS(m_Skills, m_EquipShipBtn, m_ShipIcon, m_ShipName, m_SelectShipPanel);
    OPERATIONS(OnEquipShipBtnPress);
}

void UIShipCaptainEquipShipPanel::ShowPartner(bool isThere, const std::string& name)
{
    // The button and the icon exclude each other: with no partner the button shows, and the name
    // is written as empty text.
    show(m_EquipShipBtn, !isThere);
    show(m_ShipIcon, isThere);
    write(m_ShipName, name);
}

void UIShipCaptainEquipShipPanel::ShowShip(const NetShip& ship, UIShipCardPanel&)
{
    isShipPanel = true;
    state().SelectShipId = ship->ShipInfoId;
    state().SelectShipCaptain = ship->EquippedShipCaptainInfoId;
    // With no captain found, info is null and the skills are shown for null and 0 stars.
    const NetCaptain captain = account().GetShipCaptainInfo(ship->EquippedShipCaptainInfoId);
    const ShipCaptainInfo* info = captain ? captain->shipCaptainInfo() : nullptr;
    ShowPartner(info, info ? info->DisplayName() : "");
    if (info) m_ShipIcon->SetShipCaptainInfo(captain.get());
    m_Skills->Show(info, info ? captain->Star : 0);
}

void UIShipCaptainEquipShipPanel::ShowCaptain(const NetCaptain& captain, ShipCaptainCard&)
{
    isShipPanel = false;
    const auto& ships = account().shipGroup.GetNetObjectList();
    // Takes the first ship that names this captain: for captain 7 and ships that carry 0, 7 and 3,
    // the second one is found.
    const auto found = std::ranges::find(ships, captain->ShipCaptainInfoId,
                                         [](const NetShip& ship) { return ship->EquippedShipCaptainInfoId; });
    // A ship without a table row counts as no ship, so the lines below can use shipInfo() wherever
    // ship is set.
    const NetShip ship = found == ships.end() || !(*found)->shipInfo() ? nullptr : *found;
    state().SelectShipCaptain = captain->ShipCaptainInfoId;
    state().SelectShipId = ship ? ship->ShipInfoId : 0;
    ShowPartner(bool(ship), ship ? ship->shipInfo()->DisplayName() : "");
    if (ship) m_ShipIcon->SetShipInfo(ship.get());
    m_Skills->Show(captain->shipCaptainInfo(), captain->Star);
}

void UIShipCaptainEquipShipPanel::OnEquipShipBtnPress()
{
    UIMiddlePanel::Instance()->ShowPanel(m_SelectShipPanel->object().getAbove<UIFadePanel>());
    m_SelectShipPanel->SetPanelType(isShipPanel ? SelectShipType::Ship : SelectShipType::ShipCaptain);
}
