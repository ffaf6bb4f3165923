#include "game/roster/ui_character_unlock_group.h"

#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/drop_sources.h"
#include "game/roster/improving.h"
#include "game/roster/ui_card_panel.h"
#include "game/roster/ui_merge_scene_controller.h"
#include "game/roster/ui_upgrade_detail_box.h"
#include "game/roster/unions.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"

#include <algorithm>

DESCRIBE(UICharacterUnlockGroup)
{
    FIELDS(m_CardPanel, m_CardDetailBox, m_ShardBar, m_Sources, m_ShardUnlockGroup);
    OPTIONAL_FIELDS(m_OnUnlockSuccess);
    OPERATIONS(OnShardUnlockBtnPress);
}

static InventoryNet& account() { return *InventoryNet::I(); }
static ResourceData shardsOf(int id) { return ResourceData::of(ResourceDataEnum::CHAR_SHARD, id, 1); }

// ---- who can be browsed

std::vector<int> UICharacterUnlockGroup::OwnList() const
{
    std::vector<std::vector<int>> places;
    for (const Ref<CharInfo>& unit : StaticResManager::GetInfoList<CharInfo>()) {
        const auto record = unit ? account().GetUnitInfo(unit->charInfoId) : nullptr;
        if (unit && !(record && record->isUnlocked()))
            places.push_back({unit->sortOrderOverride, unit->initUnitAttrib.GetTotalBattlePoint(), unit->initQuality, unit->initStar, -unit->charInfoId});
    }
    std::ranges::sort(places, std::ranges::greater());
    std::vector<int> ids;
    for (const std::vector<int>& place : places) ids.push_back(-place.back());
    return ids;
}

// ---- showing

void UICharacterUnlockGroup::enabled()
{
    account().itemGroup.infoUpdated.add(this, &UICharacterUnlockGroup::RefreshPanel);
    account().unitGroup.infoUpdated.add(this, &UICharacterUnlockGroup::RefreshPanel);
}

void UICharacterUnlockGroup::disabled()
{
    if (InventoryNet::IsDestroy()) return;
    account().itemGroup.infoUpdated.remove(this, &UICharacterUnlockGroup::RefreshPanel);
    account().unitGroup.infoUpdated.remove(this, &UICharacterUnlockGroup::RefreshPanel);
}

void UICharacterUnlockGroup::RefreshPanel()
{
    const CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(SelectedId());
    if (!unit) return;
    const auto record = account().GetUnitInfo(unit->charInfoId);
    const bool canUnlock = Improvements::CanUnlock(*unit);
    m_CardPanel->SetCardDetail(*unit);
    m_CardDetailBox->ShowFresh(*unit);
    const bool isUnlocked = record && record->isUnlocked(); // it is just leaving
    m_ShardBar->SetShardBar(record ? record->ShardCount : 0, isUnlocked ? record->nextStarShardCost() : unit->GetShardUnlockCost(), false, true);
    m_ShardUnlockGroup->setOn(canUnlock);
    m_Sources->object().setOn(!canUnlock);
    if (!canUnlock) m_Sources->Show(shardsOf(unit->charInfoId));
}

// ---- putting it together

void UICharacterUnlockGroup::OnShardUnlockBtnPress()
{
    const CharInfo* unit = StaticResManager::GetInfoByID<CharInfo>(SelectedId());
    const auto record = account().GetUnitInfo(SelectedId());
    if (!unit || (record && record->isUnlocked())) return;
    if (Improvements::CanUnlock(*unit))
        start(Unlock(SelectedId()));
    else
        UIDropInfoPopup::Ask(PopupText::SHARDS_SHORT, shardsOf(SelectedId()), record ? record->ShardCount : 0, unit->GetShardUnlockCost());
}

Task UICharacterUnlockGroup::Unlock(int id)
{
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdUpgradeUnit> unlock;
        unlock->CharInfoId = id;
        co_await unlock.send();
        if (Improving::IsRefused(unlock)) co_return;
    } else {
        Improving::Change(account().unitGroup, id, [](NetUnitInfo& unit) {
            const CharInfo& info = *unit.charInfo();
            unit.Level = 1;
            unit.Star = info.initStar;
            unit.Quality = info.initQuality;
            unit.ShardCount -= info.GetShardUnlockCost();
        });
    }
    co_await UIMergeSceneController::Show(id);

    const auto unit = account().GetUnitInfo(id);
    if (!unit) co_return m_OnUnlockSuccess();
    ResourceData won = ResourceData::of(ResourceDataEnum::CHAR, id, 1);
    won.Level = unit->Level;
    won.Star = unit->Star;
    won.Quality = unit->Quality;
    const auto seen = [this, id] {
        UIMergeSceneController::Close();
        m_OnUnlockSuccess();
        UIUnlockFriendPowerPopup::AnnounceFor(id, false);
    };
    PopupPanel::Instance()->ConfirmBuyResources({won}, {this, seen});
}
