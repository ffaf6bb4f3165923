/*
 * Shows a captain's stars, shards and skills, and raises his star by a command to the server.
 * ShowCaptain must come first, as it stores the captain and the card that StarUp uses.
 */
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/ships/captain_skills.h"
#include "game/roster/ships/ui_ship_captain_panel.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/roster/star_up_tab.h"
#include "game/tables/ships/ship_captain_info.h"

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

DESCRIBE(UIUpgradeShipCaptainStarPanel) { FIELDS(m_Skills); }

void UIUpgradeShipCaptainStarPanel::ShowCaptain(const NetCaptain& captain, ShipCaptainCard& card)
{
    m_CurAttrib = captain;
    m_Card = &card;
    const ShipCaptainInfo& info = *captain->shipCaptainInfo();
    const Shards shards = Shards::forStar(CharacterPanelType::ShipCaptain, *captain);
    ShowStars(shards, captain->Star, info.maxStar, shards.areEnough());
    m_Skills->Show(&info, captain->Star);
}

Task UIUpgradeShipCaptainStarPanel::StarUp()
{
    // Copied because m_CurAttrib can be replaced by ShowCaptain while the command is awaited.
    const int id = m_CurAttrib->ShipCaptainInfoId;
    // FromValue is the star before the rise, so a captain at 3 sends 3, not 4.
    Sending<CmdUpgradeShipCaptain> up{
        {.Type = UpgradeShipCaptainData::UpgradeType::Star, .ShipCaptainInfoId = id, .FromValue = m_CurAttrib->Star}};
    co_await up.send([&] {
        Alone::Change(account().shipCaptainGroup, id, [](NetShipCaptainInfo& captain) {
            // The cost is read while Star still has its old value; raising the star first would
            // ask for the price of the star after it.
            captain.ShardCount -= captain.nextStarShardCost();
            ++captain.Star;
        });
    });
    if (up.refused()) co_return;
    m_Card->PlayLevelUpAnimation();
}
