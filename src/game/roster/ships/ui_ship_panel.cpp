/*
 * Supplies the ship screen with its tabs, its list of owned ships and the content for the selected
 * ship. ShowMember updates the card and the dots for level and refit; FillTab passes the account's
 * ship and the same card to the tab's IShipTab, so a tab can redraw or animate that card.
 */
#include "game/roster/ships/ui_ship_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/text/say.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/tables/ships/ship_info.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIShipPanel)
{
    FIELDS(m_ShipCGPanel);
    OPERATIONS(SetSelectedShipInfo);
}

std::vector<UIShipPanel::Tab> UIShipPanel::Tabs() const
{
    return {{say(PanelTitleText::TAB_LEVEL), say(PanelTitleText::TAB_LEVEL)},
            {say(PanelTitleText::TAB_SHIP_REFIT), say(PanelTitleText::SHIP_REFIT)},
            {say(PanelTitleText::TAB_CAPTAIN), say(PanelTitleText::TAB_CAPTAIN)}};
}

std::vector<int> UIShipPanel::OwnList() const
{
    // Ranks by level, quality, initial quality and negated id: ship 5 at level 20, quality 3,
    // initially 1, gives {20, 3, 1, -5}. A locked ship or one without a table row gives an empty
    // key.
    return rankedIds(account().shipGroup.GetNetObjectList(), [](const NetShipInfo& ship) {
        const ShipInfo* info = ship.isUnlocked() ? ship.shipInfo() : nullptr;
        return info ? std::vector{ship.Level, ship.Quality, info->initQuality, -ship.ShipInfoId} : std::vector<int>();
    });
}

bool UIShipPanel::ShowMember(int id)
{
    const NetShip ship = account().GetShipInfo(id);
    // False reports that there is no such ship to show; the card and the dots are still unchanged
    // at this point.
    if (!ship || !ship->shipInfo()) return false;
    m_ShipCGPanel->SetCardDetail(*ship);
    ShowDot(LEVEL_UP, Improvements::CanLevelUp(*ship));
    ShowDot(QUALITY_UP, Improvements::CanRefit(*ship));
    return true;
}

void UIShipPanel::FillTab(int tab, bool)
{
    TabBody(tab).get<IShipTab>()->ShowShip(account().GetShipInfo(SelectedId()), *m_ShipCGPanel);
}
