/*
 * Supplies the captain screen with its tabs, its list of owned captains and the content for the
 * selected one. ShowMember draws the card and the star dot, and FillTab hands the captain and that
 * card to the tab's ICaptainTab.
 */
#include "game/roster/ships/ui_ship_captain_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/roster/improvements.h"
#include "game/core/text/say.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/tables/ships/ship_captain_info.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIShipCaptainPanel)
{
    FIELDS(m_ShipCaptainImage);
    OPERATIONS(SetSelectedShipCaptainInfo);
}

std::vector<UIShipCaptainPanel::Tab> UIShipCaptainPanel::Tabs() const
{
    return {{say(PanelTitleText::TAB_STARS), say(PanelTitleText::TAB_STARS)},
            {say(PanelTitleText::TAB_SHIP), say(PanelTitleText::TAB_SHIP)}};
}

std::vector<int> UIShipCaptainPanel::OwnList() const
{
    // The key ranks by star, then initial star, then negated id: captain 12 with 4 stars, 2 at
    // first, gives {4, 2, -12}. Locked captains and those without a table row give an empty key.
    return rankedIds(account().shipCaptainGroup.GetNetObjectList(), [](const NetShipCaptainInfo& captain) {
        const ShipCaptainInfo* info = captain.isUnlocked() ? captain.shipCaptainInfo() : nullptr;
        return info ? std::vector{captain.Star, info->initStar, -captain.ShipCaptainInfoId} : std::vector<int>();
    });
}

// Always true: title and tab also change when the account has no such captain.
bool UIShipCaptainPanel::ShowMember(int id)
{
    const NetCaptain captain = account().GetShipCaptainInfo(id);
    const bool isThere = captain && captain->shipCaptainInfo();
    if (isThere) m_ShipCaptainImage->Show(*captain->shipCaptainInfo(), captain->Star);
    ShowDot(STAR_UP, isThere && Improvements::CanStarUp(*captain));
    return true;
}

void UIShipCaptainPanel::FillTab(int tab, bool)
{
    // ShowMember accepts an id with no captain behind it, so the lookup is checked again here;
    // without a captain the tab is left as it is.
    const NetCaptain captain = account().GetShipCaptainInfo(SelectedId());
    if (captain && captain->shipCaptainInfo())
        TabBody(tab).get<ICaptainTab>()->ShowCaptain(captain, *m_ShipCaptainImage);
}
