/*
 * Answers whether guild prizes wait to be collected, by comparing account and guild records with
 * the server's time. Nothing is changed or requested.
 */
#include "game/prizes/guild_prizes.h"

#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/net/guild_manager.h"

bool hasSupplyHome()
{
    return std::ranges::any_of(account().guildSupplyInfoGroup.GetNetObjectList(), [](const auto& run) {
        return run->Received == 0 && dateOrPast(run->ArriveTime) <= serverTime();
    });
}

bool hasGuildQuestReward()
{
    const GuildManager& guild = *GuildManager::I();
    const auto quest = guild.QuestSetting;
    const Date now = serverTime();
    // The quest counts from its start, inclusive, to its end, exclusive.
    if (!quest || dateOrPast(quest->StartTime) > now || dateOrPast(quest->EndTime) <= now) return false;
    const int claimed = account().GetLastGuildQuestRewarded(quest->Id);
    const bool hasBonus = guild.ActivityStatus && dateOrPast(guild.ActivityStatus->GuildQuestBonusEndTime) > now;
    return std::ranges::any_of(quest->m_RewardList, [&](const GuildQuestRewardSlot& tier) {
        // With 200 claimed and 350 points, the step at 300 counts. The step at 400 counts only
        // while the bonus runs, which waives the points but not the claim check.
        return claimed < tier.ReqQuestPoint && (hasBonus || quest->GuildQuestPoint >= tier.ReqQuestPoint);
    });
}
