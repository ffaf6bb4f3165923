#include "game/roster/pilots/ui_upgrade_pilot_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/attribute_table.h"
#include "game/roster/drop_sources.h"
#include "game/roster/improving.h"
#include "game/roster/skill_point_exchange.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/roster/unions.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"

DESCRIBE(UIUpgradePilotPanel)
{
    FIELDS(m_NowStarBar, m_NextStarBar, m_Attributes, m_ShardBar, m_UpgradeBtn, m_RedPointIcon, m_StarMaxText, m_ExchangeBtnRedPoint);
    OPERATIONS(ExecuteUpgrade, OnDropInfoPress, OnExchangeBtnPress);
}

static ResourceData shardsOf(const NetPilotInfo& pilot) { return ResourceData::of(ResourceDataEnum::PILOT_SHARD, pilot.PilotInfoId, 1); }

// ---- showing

static void showStars(UICharRareStarBar& bar, int stars, int most)
{
    bar.setMaxRareStar(most);
    bar.setRareStar(stars);
}

void UIUpgradePilotPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card)
{
    m_SelectPilot = pilot;
    m_PilotCardPanel = &card;
    const int most = pilot->pilotInfo()->maxStar, needed = pilot->nextStarShardCost();
    const bool isLast = IsAtLastStar();
    const UnitAttrib now = pilot->GetUnitAttrib(nullptr);
    NetPilotInfo next = *pilot;
    ++next.Star;
    isLast ? m_Attributes->Show(now) : m_Attributes->Show(now, next.GetUnitAttrib(nullptr));
    showStars(*m_NowStarBar, pilot->Star, most);
    showStars(*m_NextStarBar, isLast ? most : next.Star, most);
    m_ShardBar->SetShardBar(pilot->ShardCount, needed, isLast, true);
    m_UpgradeBtn->setOn(!isLast);
    m_StarMaxText->setOn(isLast);
    m_RedPointIcon->setOn(!isLast && pilot->ShardCount >= needed);
    m_ExchangeBtnRedPoint->setOn(isLast && pilot->ShardCount > 0);
}

// ---- pressing

void UIUpgradePilotPanel::ExecuteUpgrade()
{
    PopupPanel& popups = *PopupPanel::Instance();
    if (IsAtLastStar())
        popups.Confirm(say(PopupText::STARS_FULL));
    else if (m_SelectPilot->ShardCount < m_SelectPilot->nextStarShardCost())
        UIDropInfoPopup::Ask(PopupText::SHARDS_SHORT, shardsOf(*m_SelectPilot), m_SelectPilot->ShardCount, m_SelectPilot->nextStarShardCost());
    else
        start(StarUp());
}

Task UIUpgradePilotPanel::StarUp()
{
    const int id = m_SelectPilot->PilotInfoId;
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdUpgradePilot> up;
        up->Type = UpgradePilotData::UpgradeType::Star;
        up->PilotInfoId = id;
        up->FromValue = m_SelectPilot->Star;
        co_await up.send();
        if (Improving::IsRefused(up)) co_return;
    } else {
        Improving::Change(InventoryNet::I()->pilotGroup, id, [](NetPilotInfo& pilot) {
            pilot.ShardCount -= pilot.nextStarShardCost();
            ++pilot.Star;
        });
    }
    m_PilotCardPanel->PlayLevelUpAnimation([id] { UIUnlockFriendPowerPopup::AnnounceFor(id, true); }); // the player may browse on meanwhile
}

// ---- shards

void UIUpgradePilotPanel::OnDropInfoPress()
{
    UIDropInfoPopup::Open(shardsOf(*m_SelectPilot), m_SelectPilot->ShardCount, m_SelectPilot->nextStarShardCost());
}

void UIUpgradePilotPanel::OnExchangeBtnPress()
{
    if (IsAtLastStar())
        SkillPointExchangePopUp::Open(m_SelectPilot->PilotInfoId, CharacterPanelType::Pilot);
    else
        PopupPanel::Instance()->Confirm(say(PopupText::SPARE_SHARDS_AT_FULL_STARS));
}
