/*
 * Sets up a guild with its quest and battle front when there is no server to ask. The constructor
 * fills the shared records in place, then gives quest and front the same three days from now.
 * Player data is copied once, so the account must be filled before a DemoGuild is made.
 */
#include "game/account/demo_guild.h"

#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"

using enum ResourceDataEnum;

DemoGuild::DemoGuild()
{
    fillGuild();
    fillQuest();
    fillFront();
    // Set here and not in the fill methods, so that both start times are the same text.
    quest->StartTime = front->StartTime = serverTime().text();
    quest->EndTime = front->EndTime = (serverTime() + Span::ofDays(3)).text();
}

void DemoGuild::fillGuild()
{
    GuildOverview& overview = guild->m_GuildOverview.emplace();
    overview.Name = "Test Guild";
    overview.IconId = 1004;
    overview.GuildResource = 1000000;
    overview.Desc = "Test test";
    overview.Level = 1;
    overview.MemberMaxCount = 10;
    // The list does not exist until emplace; emplace_back then returns the new member, which is
    // filled in place.
    GuildMemberSlot& self = guild->m_GuildMemberList.emplace().emplace_back();
    self.FriendCode = player().FriendCode;
    self.Nickname = player().Nickname;
    self.Level = player().Level;
    self.VipLevel = player().VipLevel;
    self.FaceIconId = player().FaceIconId;
    self.GuildRank = GameConfig::GUILD_MASTER_RANK;
    // An empty list, which is not the same as none: it says that nobody has asked to join.
    guild->m_GuildRequestList.emplace();
}

void DemoGuild::fillQuest()
{
    quest->Id = 1;
    // Half of what the first reward takes and a quarter of the second, so neither is reached yet.
    quest->GuildQuestPoint = 50;
    GuildQuestRewardSlot easy, hard;
    easy.GroupId = 1;
    easy.ReqQuestPoint = 100;
    easy.ResourceType1 = "CASH", easy.ResourceId1 = 1, easy.Qty1 = 10;
    easy.ResourceType2 = "PIBOCOIN", easy.ResourceId2 = 1, easy.Qty2 = 100;
    hard.GroupId = 2;
    hard.ReqQuestPoint = 200;
    hard.ResourceType1 = "PIBOCOIN", hard.Qty1 = 10;
    quest->m_RewardList = {easy, hard};
}

void DemoGuild::fillFront()
{
    const ResourceData cash = ResourceData::of(CASH, 0, 100), coins = ResourceData::of(PIBOCOIN, 0, 100);
    front->BattleFrontId = 7011;
    front->m_StageRewardEasy = {cash, coins};
    front->m_DamageRankRewardOne = {cash, cash, cash, cash, coins};
    bosses->m_GuildDamageRecord.push_back({.MemberFriendCode = 1, .DamageDeal = 10});
    bosses->BossHPDisplay = {0, 50, 100, 100, 100, 100, 100, 100, 100};
}
