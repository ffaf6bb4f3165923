/*
 * Switches between two views of a locked member: the unlock button when there are enough shards,
 * else a text and the places to find more. Show stores the shards that a later press is judged by.
 */
#include "game/roster/unlock_panel.h"

#include "game/account/resource_data.h"
#include "game/roster/drop_sources.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_shard_bar.h"

DESCRIBE(UnlockPanel)
{
    FIELDS(m_ShardBar, m_ShardUnlockGroup);
    OPTIONAL_FIELDS(m_Sources, m_NotImplementGroup);
    OPERATIONS(OnUnlockBtnPress, OnDropInfoBtnPress);
}

void UnlockPanel::Show(const Shards& shards)
{
    m_Shards = shards;
    const bool areEnough = shards.areEnough();
    m_ShardBar->SetShardBar(shards.held, shards.needed, false, true);
    m_ShardUnlockGroup->setOn(areEnough);
    show(m_NotImplementGroup, !areEnough);
    show(m_Sources, !areEnough);
    if (m_Sources && !areEnough) m_Sources->Show(shards.one(), true);
}

void UnlockPanel::OnUnlockBtnPress()
{
    // Empty when the player already owns the member, so a press then does nothing.
    if (!m_Unlock) return;
    m_Shards.areEnough() ? m_Unlock() : m_Shards.AskForMore();
}
