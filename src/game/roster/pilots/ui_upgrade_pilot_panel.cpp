/*
 * Shows the shards and attributes that belong to a pilot's next star, and raises the star when the
 * base tab calls StarUp. ShowPilot stores the pilot and the card on which StarUp relies. After a
 * raise that was not refused, the card plays its animation, and the check for unlocked unions
 * waits for the end of it.
 */
#include "game/account/alone.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/net/sending.h"
#include "game/roster/attribute_table.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/roster/star_up_tab.h"
#include "game/roster/unions.h"
#include "game/tables/units/pilot_info.h"

// Raises the star of a pilot.
class UIUpgradePilotPanel : public StarUpTab, public IPilotTab {
public:
    void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) override;

protected:
    Task StarUp() override;

private:
    NetPilot m_SelectPilot;
    Ref<UIPilotCardPanel> m_PilotCardPanel;
    Ref<AttributeTable> m_Attributes;

    DESCRIBED(UIUpgradePilotPanel, StarUpTab)
};

DESCRIBE(UIUpgradePilotPanel) { FIELDS(m_Attributes); }

void UIUpgradePilotPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card)
{
    m_SelectPilot = pilot;
    m_PilotCardPanel = &card;
    const Shards shards = Shards::forStar(CharacterPanelType::Pilot, *pilot);
    ShowStars(shards, pilot->Star, pilot->pilotInfo()->maxStar, shards.areEnough());
    const UnitAttrib now = pilot->GetUnitAttrib(nullptr);
    NetPilotInfo next = *pilot;
    ++next.Star;
    // At the last star there is nothing to compare with, so only the present values appear.
    // Otherwise a pilot with 3 stars is set beside a copy of himself with 4.
    IsAtLastStar() ? m_Attributes->Show(now) : m_Attributes->Show(now, next.GetUnitAttrib(nullptr));
}

Task UIUpgradePilotPanel::StarUp()
{
    const int id = m_SelectPilot->PilotInfoId;
    Sending<CmdUpgradePilot> up{
        {.Type = UpgradePilotData::UpgradeType::Star, .PilotInfoId = id, .FromValue = m_SelectPilot->Star}};
    co_await up.send([&] {
        Alone::Change(account().pilotGroup, id, [](NetPilotInfo& pilot) {
            // The cost has to be taken before the star goes up, since it is the cost of the star
            // that follows the record's present one.
            pilot.ShardCount -= pilot.nextStarShardCost();
            ++pilot.Star;
        });
    });
    if (up.refused()) co_return;
    // By id: the player may have browsed to another pilot when the flash ends.
    m_PilotCardPanel->PlayLevelUpAnimation([id] { UIUnlockFriendPowerPopup::CheckUnionUnlock(id, true); });
}
