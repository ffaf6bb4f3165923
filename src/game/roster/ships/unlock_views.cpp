#include "game/roster/ships/unlock_views.h"

#include "engine/audio/sound_source.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/drop_sources.h"
#include "game/roster/improving.h"
#include "game/roster/ships/captain_skills.h"
#include "game/roster/ships/ui_ship_card_panel.h"
#include "game/roster/ships/ui_upgrade_ship_quality_panel.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

DESCRIBE(UIShipUnlockGroup)
{
    FIELDS(m_ShipImage, m_ShipSkillName, m_ShipSkillInfo, m_ShipQualityPanel);
    OPERATIONS(SetSelectedShipInfo);
}
DESCRIBE(UIShipCaptainUnlockGroup)
{
    FIELDS(m_ShipCaptainImage, m_Skills, m_ShardBar, m_ShardUnlockGroup, m_NotImplementGroup, m_CombineSound);
    OPERATIONS(SetSelectedShipCaptainInfo, UnlockCharacter, OnGetShardBtnPress);
}

static InventoryNet& account() { return *InventoryNet::I(); }
template<class Record>
static bool isOwned(const std::shared_ptr<Record>& record)
{
    return record && record->isUnlocked();
}

// ---- ships

void UIShipUnlockGroup::created()
{
    MemberBrowser::created();
    followFleet(this, &UIShipUnlockGroup::RefreshDetail);
}

std::vector<int> UIShipUnlockGroup::OwnList() const
{
    return rankedIds(StaticResManager::GetInfoList<ShipInfo>(), [](const ShipInfo& ship) {
        return isOwned(account().GetShipInfo(ship.shipInfoId)) ? std::vector<int>() : std::vector{ship.rare, ship.initQuality, -ship.shipInfoId};
    });
}

void UIShipUnlockGroup::RefreshDetail()
{
    if (!isActiveAndEnabled()) return;
    UIMiddlePanel::Instance()->ShowPanelTitle(true, say(PanelTitleText::SHIP_REFIT));
    const ShipInfo* info = StaticResManager::GetInfoByID<ShipInfo>(SelectedId());
    if (!info || isOwned(account().GetShipInfo(SelectedId()))) return; // it has just been won: that is still being celebrated
    const bool hasSkill = !info->shipSkillInfo.empty();
    m_ShipImage->SetCardDetail(*info);
    m_ShipSkillName->setText(hasSkill ? info->SkillDisplayName() : "---");
    m_ShipSkillInfo->setText(hasSkill ? info->GetSkillEffectDesc(1) : "---");
    const auto notOwned = std::make_shared<NetShipInfo>();
    notOwned->ShipInfoId = info->shipInfoId;
    notOwned->Quality = info->initQuality;
    m_ShipQualityPanel->ShowShip(notOwned, *m_ShipImage);
}

// ---- captains

void UIShipCaptainUnlockGroup::created()
{
    MemberBrowser::created();
    followFleet(this, &UIShipCaptainUnlockGroup::RefreshDetail);
}

std::vector<int> UIShipCaptainUnlockGroup::OwnList() const
{
    return rankedIds(StaticResManager::GetInfoList<ShipCaptainInfo>(), [](const ShipCaptainInfo& captain) {
        return isOwned(account().GetShipCaptainInfo(captain.shipCaptainInfoId)) ? std::vector<int>()
                                                                                : std::vector{captain.initStar, -captain.shipCaptainInfoId};
    });
}

int UIShipCaptainUnlockGroup::Held() const
{
    const NetCaptain record = account().GetShipCaptainInfo(SelectedId());
    return record ? record->ShardCount : 0;
}

void UIShipCaptainUnlockGroup::RefreshDetail()
{
    if (!isActiveAndEnabled()) return;
    UIMiddlePanel::Instance()->ShowPanelTitle(true, say(PanelTitleText::CAPTAIN_STARS));
    ShipCaptainInfo* info = StaticResManager::GetInfoByID<ShipCaptainInfo>(SelectedId());
    if (!info || isOwned(account().GetShipCaptainInfo(SelectedId()))) return;
    m_SelectedShipCaptainInfo = info;
    const int needed = info->GetShardUnlockCost();
    m_ShipCaptainImage->Show(*info, info->initStar);
    m_Skills->Show(info, 0);
    m_ShardBar->SetShardBar(Held(), needed, false, true);
    m_ShardUnlockGroup->setOn(Held() >= needed);
    m_NotImplementGroup->setOn(Held() < needed);
}

void UIShipCaptainUnlockGroup::OnGetShardBtnPress()
{
    if (m_SelectedShipCaptainInfo)
        UIDropInfoPopup::Open(ResourceData::of(ResourceDataEnum::CAP_SHARD, SelectedId(), 1), Held(), m_SelectedShipCaptainInfo->GetShardUnlockCost());
}

void UIShipCaptainUnlockGroup::UnlockCharacter()
{
    if (!m_SelectedShipCaptainInfo || isOwned(account().GetShipCaptainInfo(SelectedId()))) return;
    const int needed = m_SelectedShipCaptainInfo->GetShardUnlockCost();
    if (Held() < needed)
        UIDropInfoPopup::Ask(PopupText::SHARDS_SHORT, ResourceData::of(ResourceDataEnum::CAP_SHARD, SelectedId(), 1), Held(), needed);
    else
        start(Unlock(SelectedId()));
}

Task UIShipCaptainUnlockGroup::Unlock(int id)
{
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdUpgradeShipCaptain> unlock;
        unlock->Type = UpgradeShipCaptainData::UpgradeType::Unlock;
        unlock->ShipCaptainInfoId = id;
        co_await unlock.send();
        if (Improving::IsRefused(unlock)) co_return;
    } else {
        Improving::Change(account().shipCaptainGroup, id, [](NetShipCaptainInfo& captain) {
            captain.Star = captain.shipCaptainInfo()->initStar;
            captain.ShardCount -= captain.shipCaptainInfo()->GetShardUnlockCost();
        });
    }
    m_CombineSound->play();
    m_ShipCaptainImage->PlayLevelUpAnimation();
    ResourceData captain = ResourceData::of(ResourceDataEnum::SHIP_CAPTAIN, id, 1);
    captain.Star = account().GetShipCaptainInfo(id)->Star;
    PopupPanel::Instance()->ConfirmBuyResources({captain}, [] { UIMiddlePanel::Instance()->BackToLastPanel(); });
}
