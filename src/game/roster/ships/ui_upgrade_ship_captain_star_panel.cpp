#include "game/roster/ships/ui_upgrade_ship_captain_star_panel.h"

#include "game/core/config/game_config.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/drop_sources.h"
#include "game/roster/improving.h"
#include "game/roster/ships/captain_skills.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/roster/skill_point_exchange.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"

DESCRIBE(UIUpgradeShipCaptainStarPanel)
{
    FIELDS(m_CurStar, m_NextStar, m_Skills, m_ShardBar, m_MaxStarText, m_StarUpBtn, m_StarUpRedPoint, m_ChangeRedPoint);
    OPERATIONS(OnStarUpBtnPress, OnChangeBtnPress, OnGetShardBtnPress);
}

static ResourceData shardsOf(const NetShipCaptainInfo& captain) { return ResourceData::of(ResourceDataEnum::CAP_SHARD, captain.ShipCaptainInfoId, 1); }

bool UIUpgradeShipCaptainStarPanel::IsAtLastStar() const { return m_CurAttrib->Star >= m_CurAttrib->shipCaptainInfo()->maxStar; }

void UIUpgradeShipCaptainStarPanel::ShowCaptain(const NetCaptain& captain, ShipCaptainCard& card)
{
    m_CurAttrib = captain;
    m_Card = &card;
    const ShipCaptainInfo& info = *captain->shipCaptainInfo();
    const bool isLast = IsAtLastStar();
    const int needed = captain->nextStarShardCost();
    for (const Ref<UICharRareStarBar>& bar : {m_CurStar, m_NextStar}) bar->setMaxRareStar(info.maxStar);
    m_CurStar->setRareStar(captain->Star);
    m_NextStar->setRareStar(std::min(captain->Star + 1, info.maxStar));
    m_ShardBar->SetShardBar(captain->ShardCount, needed, false, true);
    m_MaxStarText->setOn(isLast);
    m_StarUpBtn->setOn(!isLast);
    m_StarUpRedPoint->setOn(!isLast && captain->ShardCount >= needed);
    m_ChangeRedPoint->setOn(isLast && captain->ShardCount > 0);
    m_Skills->Show(&info, captain->Star);
}

void UIUpgradeShipCaptainStarPanel::OnStarUpBtnPress()
{
    const int needed = m_CurAttrib->nextStarShardCost();
    if (IsAtLastStar())
        PopupPanel::Instance()->Confirm(say(PopupText::STARS_FULL));
    else if (m_CurAttrib->ShardCount < needed)
        UIDropInfoPopup::Ask(PopupText::SHARDS_SHORT, shardsOf(*m_CurAttrib), m_CurAttrib->ShardCount, needed);
    else
        start(StarUp());
}

Task UIUpgradeShipCaptainStarPanel::StarUp()
{
    const int id = m_CurAttrib->ShipCaptainInfoId;
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdUpgradeShipCaptain> up;
        up->Type = UpgradeShipCaptainData::UpgradeType::Star;
        up->ShipCaptainInfoId = id;
        up->FromValue = m_CurAttrib->Star;
        co_await up.send();
        if (Improving::IsRefused(up)) co_return;
    } else {
        Improving::Change(InventoryNet::I()->shipCaptainGroup, id, [](NetShipCaptainInfo& captain) {
            captain.ShardCount -= captain.nextStarShardCost();
            ++captain.Star;
        });
    }
    m_Card->PlayLevelUpAnimation();
}

void UIUpgradeShipCaptainStarPanel::OnChangeBtnPress()
{
    if (IsAtLastStar())
        SkillPointExchangePopUp::Open(m_CurAttrib->ShipCaptainInfoId, CharacterPanelType::ShipCaptain);
    else
        PopupPanel::Instance()->Confirm(say(PopupText::SPARE_SHARDS_AT_FULL_STARS));
}

void UIUpgradeShipCaptainStarPanel::OnGetShardBtnPress()
{
    UIDropInfoPopup::Open(shardsOf(*m_CurAttrib), m_CurAttrib->ShardCount, m_CurAttrib->nextStarShardCost());
}
