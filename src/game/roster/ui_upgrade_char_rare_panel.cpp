#include "game/roster/ui_upgrade_char_rare_panel.h"

#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/collection_bonus.h"
#include "game/roster/drop_sources.h"
#include "game/roster/improving.h"
#include "game/roster/skill_point_exchange.h"
#include "game/roster/ui_card_panel.h"
#include "game/roster/unions.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIUpgradeCharRarePanel)
{
    FIELDS(m_ShardBar, m_CurBattlePoint, m_NextBattlePoint, m_CollectionBonusList, m_UpgradeBtn, m_ButtonRedIcon, m_StarMaxText, m_ExchangeBtnRedPoint);
    OPERATIONS(ExecuteUpgrade, OnDropInfoBtnPress, OnInfoBtnPress, OnExchangeBtnPress);
}

static ResourceData shardsOf(const NetUnitInfo& unit) { return ResourceData::of(ResourceDataEnum::CHAR_SHARD, unit.CharInfoId, 1); }

// ---- showing

bool UIUpgradeCharRarePanel::IsAtLastStar() const { return m_CurAttrib->Star >= m_CurAttrib->charInfo()->maxStar; }

void UIUpgradeCharRarePanel::ShowUnit(const NetUnit& unit, UICardPanel& card, bool)
{
    m_CurAttrib = unit;
    m_CardPanel = &card;
    const bool isLast = IsAtLastStar();
    NetUnitInfo next = *unit;
    ++next.Star;
    write(m_CurBattlePoint, unit->GetBattlePoint());
    isLast ? write(m_NextBattlePoint, "---") : write(m_NextBattlePoint, next.GetBattlePoint());
    m_ShardBar->SetShardBar(unit->ShardCount, unit->nextStarShardCost(), isLast, true);
    UICollectionBonusSlot::Fill(*m_CollectionBonusList, *unit->charInfo(), unit->Star);
    m_UpgradeBtn->setOn(!isLast);
    m_StarMaxText->setOn(isLast);
    m_ButtonRedIcon->setOn(unit->CanStarUp());
    m_ExchangeBtnRedPoint->setOn(isLast && unit->ShardCount > 0);
}

// ---- pressing

void UIUpgradeCharRarePanel::ExecuteUpgrade()
{
    if (IsAtLastStar()) return void(PopupPanel::Instance()->Confirm(say(PopupText::STARS_FULL)));
    const int missing = m_CurAttrib->nextStarShardCost() - m_CurAttrib->ShardCount;
    if (missing <= 0)
        start(StarUp(0));
    else if (m_CurAttrib->CanStarUp())
        AskForUniversalShards(missing);
    else
        UIDropInfoPopup::Ask(PopupText::SHARDS_SHORT, shardsOf(*m_CurAttrib), m_CurAttrib->ShardCount, m_CurAttrib->nextStarShardCost());
}

void UIUpgradeCharRarePanel::AskForUniversalShards(int missing)
{
    const int item = m_CurAttrib->GetUniversalShardId(), owned = InventoryNet::I()->GetItemQty(item);
    const std::string name = StaticResManager::GetInfoByID<ItemInfo>(item)->DisplayName();
    PopupPanel::Instance()->Confirm(say(PopupText::UNIVERSAL_SHARDS, name, missing, owned, owned - missing),
                                    {this, [this, missing] { start(StarUp(missing)); }});
}

Task UIUpgradeCharRarePanel::StarUp(int universalShards)
{
    const int id = m_CurAttrib->CharInfoId;
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdUpgradeUnit> up;
        up->Type = UpgradeUnitData::UpgradeType::Star;
        up->CharInfoId = id;
        up->FromValue = m_CurAttrib->Star;
        up->UseUniversalShard = universalShards;
        co_await up.send();
        if (Improving::IsRefused(up)) co_return;
    } else {
        if (universalShards) Improving::AddItem(m_CurAttrib->GetUniversalShardId(), -universalShards);
        Improving::Change(InventoryNet::I()->unitGroup, id, [&](NetUnitInfo& unit) {
            unit.ShardCount -= unit.nextStarShardCost() - universalShards;
            ++unit.Star;
        });
    }
    m_CardPanel->PlayLevelUpAnimation([id] { UIUnlockFriendPowerPopup::AnnounceFor(id, false); }); // the player may browse on meanwhile
}

// ---- shards

void UIUpgradeCharRarePanel::OnDropInfoBtnPress()
{
    UIDropInfoPopup::Open(shardsOf(*m_CurAttrib), m_CurAttrib->ShardCount, m_CurAttrib->nextStarShardCost());
}

void UIUpgradeCharRarePanel::OnInfoBtnPress() { PopupPanel::Instance()->Confirm(say(UIText::STAR_RULES)); }

void UIUpgradeCharRarePanel::OnExchangeBtnPress()
{
    if (IsAtLastStar())
        SkillPointExchangePopUp::Open(m_CurAttrib->CharInfoId, CharacterPanelType::Tarvex);
    else
        PopupPanel::Instance()->Confirm(say(PopupText::SPARE_SHARDS_AT_FULL_STARS));
}
