/*
 * Turns server replies about a guild's quest, battle front and log into records. In each reader
 * readRecord fills the described fields first; nested lists are not among those fields, so
 * readRows fetches them under their own keys. Log entries become sentences only on demand, from a
 * text picked by their type number.
 */
#include "game/account/guild/guild_activity_records.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "game/account/packed_records.h"
#include "game/account/server_clock.h"
#include "game/core/text/text_res_lang.h"

DESCRIBE(GuildQuestRewardSlot)
{
    FIELDS(GroupId, ReqQuestPoint, ResourceType1, ResourceId1, Qty1, ResourceType2, ResourceId2, Qty2, ResourceType3,
           ResourceId3, Qty3, ResourceType4, ResourceId4, Qty4, ResourceType5, ResourceId5, Qty5);
}
DESCRIBE(GuildQuestSetting) { FIELDS(Id, StartTime, EndTime, GuildQuestPoint); }
DESCRIBE(GuildBattleFrontMemberRecord) { FIELDS(MemberFriendCode, DamageDeal); }
DESCRIBE(GuildBattleFrontUnitHistory) { FIELDS(CharInfoId, ResCount, IsDead); }
DESCRIBE(GuildBattleFrontOverviewRecord) { FIELDS(BossHPDisplay); }
DESCRIBE(GuildBattleFrontSingleBossRecord) { FIELDS(BossHPDisplay); }
DESCRIBE(GuildLogRawData) { FIELDS(LogTypeIndex, Time, GuildRank, PlayerName, TargetGuildRank, TargetName); }

void GuildQuestSetting::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["GuildQuestRewardList"], m_RewardList);
    // The sort is stable, so rewards that need equal points stay in the order of the reply.
    std::stable_sort(
        m_RewardList.begin(), m_RewardList.end(),
        [](const GuildQuestRewardSlot& a, const GuildQuestRewardSlot& b) { return a.ReqQuestPoint < b.ReqQuestPoint; });
}

bool isFrontBossOpen(std::span<const int> health, int boss)
{
    // Bosses count from 0, three to a path. Boss 4 opens once health[3] or health[6] is below 1;
    // for boss 7 the second index is 9, which the size check drops when there are nine entries.
    // For boss 0 the subtraction wraps, but the next line returns before either index is used.
    const size_t before = size_t(boss) - 1, beside = before + FRONT_BOSSES_OF_PATH;
    if (boss % FRONT_BOSSES_OF_PATH == 0) return true;
    return (before < health.size() && health[before] < 1) || (beside < health.size() && health[beside] < 1);
}

void GuildBattleFrontOverviewRecord::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["GuildDamageRecord"], m_GuildDamageRecord);
}

void GuildBattleFrontSingleBossRecord::ReadJsonResult(const Json& json)
{
    readRecord(json, *this);
    readRows(json["BossDamageRecord"], m_BossDamageRecord);
    readRows(json["PlayerUnitHistory"], m_PlayerUnitHistory);
}

std::string GuildLogRawData::LogMessage() const
{
    const std::string& words = TextResLang::get(TextResGroupEnum::GuildLog, LogTypeIndex);
    const std::string& rank = GuildRankToText(GuildRank);
    // The amount is passed as a bare number. GuildRankToText would turn 500 into the text for
    // ranks outside 1 to 3.
    if (LogTypeIndex == int(LogType::XSERVER_RECOVER_RES))
        return format(words, rank, literalText(PlayerName), TargetGuildRank);
    return format(words, rank, literalText(PlayerName), GuildRankToText(TargetGuildRank), literalText(TargetName));
}

const std::string& GuildLogRawData::GuildRankToText(int rank)
{
    // Ranks 1, 2 and 3 give texts 92, 90 and 89; other numbers, such as 0 or 4, give 91.
    static constexpr int TEXTS[] = {91, 92, 90, 89};
    return TextResLang::get(TextResGroupEnum::UIText, rank >= 1 && rank <= 3 ? TEXTS[rank] : TEXTS[0]);
}

bool GuildLogRawData::operator<(const GuildLogRawData& other) const
{
    // Compares dates rather than strings; an entry without a time counts as past and sorts to the
    // front.
    return dateOrPast(Time) < dateOrPast(other.Time);
}
