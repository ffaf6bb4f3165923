/*
 * Shows the shards held against those needed for the selected pilot, and below that either the
 * places that yield more or the unlock group. SetSelectedCharInfo has to run first, since it
 * stores the pilot and the card that the later steps use. UnlockCharacter checks the count again
 * and starts Unlock as a coroutine. That one changes the account and hands over to the combine
 * panel, whose callback leads to FinishUnlock.
 */
#include "game/roster/pilots/ui_pilot_unlock_panel.h"

#include "engine/audio/sound_source.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/account/roster/improvements.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/upgrade_commands.h"
#include "game/roster/drop_sources.h"
#include "game/roster/improving.h"
#include "game/roster/pilots/ui_pilot_card_panel.h"
#include "game/roster/pilots/ui_pilot_combine_panel.h"
#include "game/roster/unions.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_shard_bar.h"
#include "texts/PopupText.h"

DESCRIBE(UIPilotUnlockPanel)
{
    FIELDS(m_ShardBar, m_ShardUnlockGroup, m_StageDropGroup, m_PilotCombinePanel, m_OnUnlockSuccess);
    OPTIONAL_FIELDS(m_CombineSound);
    OPERATIONS(UnlockCharacter);
}

static InventoryNet& account() { return *InventoryNet::I(); }

// Held and needed. Somebody who is here already needs them for the next star.
static std::pair<int, int> shardsFor(const PilotInfo& pilot)
{
    // A pilot without a record counts as having no shards. A locked pilot can have a record too,
    // because shards gather there before the unlocking: 30 shards at an unlock cost of 80 give
    // {30, 80}.
    const auto record = account().GetPilotInfo(pilot.pilotInfoId);
    return {record ? record->ShardCount : 0, record && record->isUnlocked() ? record->nextStarShardCost() : pilot.GetShardUnlockCost()};
}

void UIPilotUnlockPanel::SetSelectedCharInfo(PilotInfo& pilot, UIPilotCardPanel& card)
{
    m_SelectPilotInfo = &pilot;
    m_CardSlot = &card;
    const auto [held, needed] = shardsFor(pilot);
    const bool canUnlock = Improvements::CanUnlock(pilot);
    m_ShardBar->SetShardBar(held, needed, false, true);
    m_ShardUnlockGroup->setOn(canUnlock);
    show(m_StageDropGroup, !canUnlock);
    if (!canUnlock) m_StageDropGroup->Show(ResourceData::of(ResourceDataEnum::PILOT_SHARD, pilot.pilotInfoId, 1));
}

void UIPilotUnlockPanel::UnlockCharacter()
{
    const PilotInfo& pilot = *m_SelectPilotInfo;
    const auto record = account().GetPilotInfo(pilot.pilotInfoId);
    // A further press once the pilot is here must not pay for him again.
    if (record && record->isUnlocked()) return;
    const auto [held, needed] = shardsFor(pilot);
    if (held < needed)
        UIDropInfoPopup::Ask(PopupText::SHARDS_SHORT, ResourceData::of(ResourceDataEnum::PILOT_SHARD, pilot.pilotInfoId, 1), held, needed);
    else
        start(Unlock());
}

Task UIPilotUnlockPanel::Unlock()
{
    // Held in a local, because the selection can change while the command is under way.
    const Ref<PilotInfo> pilot = m_SelectPilotInfo;
    if (GameConfig::EnableOnlineMode) {
        Sending<CmdUpgradePilot> unlock;
        unlock->Type = UpgradePilotData::UpgradeType::Unlock;
        unlock->PilotInfoId = pilot->pilotInfoId;
        co_await unlock.send();
        if (Improving::IsRefused(unlock)) co_return;
    } else {
        Improving::Change(account().pilotGroup, pilot->pilotInfoId, [&](NetPilotInfo& record) {
            record.Level = 1;
            record.Star = pilot->initStar;
            // Shards beyond the cost stay on the record: 95 held at a cost of 80 leave 15 towards
            // the next star.
            record.ShardCount -= pilot->GetShardUnlockCost();
        });
    }
    if (m_CombineSound) m_CombineSound->play();
    m_CardSlot->ShowRareEffect(false);
    // The callback takes the id by value, since this coroutine and its locals may be gone when it
    // runs.
    m_PilotCombinePanel->SetupPanel(*pilot, {this, [this, id = pilot->pilotInfoId] { FinishUnlock(id); }});
}

void UIPilotUnlockPanel::FinishUnlock(int pilotId)
{
    m_OnUnlockSuccess();
    UIUnlockFriendPowerPopup::AnnounceFor(pilotId, true);
    m_CardSlot->ShowRareEffect(true);
}
