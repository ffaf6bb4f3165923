/*
 * Stores the activities, shops and events of a reply in RuntimeDataManager. ReadJsonActivityData
 * first applies ACTIVITY_SECTIONS in the order of the table, then goes through the tier activities
 * for those without a record of their own. Handlers that fill a single record build it aside and
 * swap the pointer when it is read, so an error on the way leaves the held one in place. Pictures
 * are asked for after the data is stored. Where an agent loads them, its callback runs later and
 * has to look up the state again.
 */
#include "engine/render/texture.h"
#include "engine/text/format_error.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/events/prize_tiers.h"
#include "game/account/events/tier_activity.h"
#include "game/account/guild/guild_war_records.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/account/shop_records.h"
#include "game/account/social/announcement_data.h"
#include "game/net/event_agents.h"
#include "game/net/replies/cmd_helper.h"
#include "game/net/replies/reply_pictures.h"
#include "game/net/replies/sections.h"

#include <algorithm>

using State = RuntimeDataManager;
using namespace sections;

// What a section cannot do without.
static Json need(const Json& section, const char* member)
{
    // Handlers call this before they write to the state, so a section that lacks the member leaves
    // what was held. The exception also ends the application of the sections that follow.
    if (Json found = section[member]) return found;
    throw FormatError(std::string("A section without ") + member);
}

// ---- lists

// These lists arrive later than the reply, since their pictures are loaded first; open screens must refresh once more.
static void tellScreens()
{
    // Runs from callbacks of the agents, when the account may be gone already.
    if (InventoryNet::I()) player().infoUpdated.raiseGuarded();
}

// The sort is stable, so rows with the same OrderIndex keep the order of the reply: 2, 1, 2
// becomes 1, then the first 2, then the second.
template<auto LIST>
static void sortedList(const Json& member, const Reply& reply)
{
    replaceList<LIST>(member, reply);
    stableSort(reply.state.*LIST, [](const auto& a, const auto& b) { return a.OrderIndex < b.OrderIndex; });
}

static void dayGifts(const Json& member, const Reply& reply)
{
    std::vector<DayGiftData> gifts = readTable<DayGiftData>(member);
    if (gifts.empty()) return; // a month without a calendar keeps the last one
    stableSort(gifts, [](const DayGiftData& a, const DayGiftData& b) { return a.Day < b.Day; });
    reply.state.DayGiftDataList = gifts;
}

static void starWarShop(const Json& member, const Reply& reply)
{
    // A new object each time: whoever still holds the old pointer keeps a complete old record.
    auto shop = std::make_shared<StarWarShopInfo>();
    readRecord(need(member, "Info"), *shop);
    reply.state.StarWarShopInfo = shop;
    sortedList<&State::StarWarShopDataList>(member["ItemList"], reply);
}

// Returns before the list has changed. The lambda holds the agent, so its result is still there
// when the callback runs; if the load fails, the held list stays.
static void eventGifts(const Json& member, const Reply&)
{
    auto agent = std::make_shared<EventGiftAgent>();
    HttpCommandExecuter::AgentDoWork(agent, member, [agent](bool loaded) {
        // The state is asked for again instead of using the one of the reply, which may be gone
        // when the pictures have come.
        State* now = loaded ? State::I() : nullptr;
        if (!now) return;
        now->EventGiftDataList = agent->EventGiftDataFormattedList;
        tellScreens();
    });
}

// Works as eventGifts does. Screens are told after the list is stored, so that they read the new
// one when they refresh.
static void eventDrawEggs(const Json& member, const Reply&)
{
    auto agent = std::make_shared<EventDrawEggAgent>();
    HttpCommandExecuter::AgentDoWork(agent, member, [agent](bool loaded) {
        State* now = loaded ? State::I() : nullptr;
        if (!now) return;
        now->EventDrawEggDataList = agent->EventDrawEggDataList;
        tellScreens();
    });
}

// ---- activities: "Info" fills the record, "Prizes" are its rows, and a banner follows. The record that is held stays
// until all of the new one has been read.

template<class T, class Part>
T recordOf(std::shared_ptr<T> Part::*);
// Like recordOf, this has no body and serves only inside decltype. It takes the row type from the
// parameter of a ConvertTo: one that accepts a vector of X gives X.
template<class Groups, class Row>
Row rowOf(Groups (*)(const std::vector<Row>&));

template<auto RECORD, class ReadRest>
static void storeActivity(const Json& member, const Reply& reply, ReadRest readRest)
{
    auto record = std::make_shared<decltype(recordOf(RECORD))>();
    readRecord(need(member, "Info"), *record);
    // Runs at once, between reading "Info" and storing the record. That is why the callers'
    // lambdas may capture by reference, and why a throw in them leaves the state as it was.
    readRest(*record);
    reply.state.*RECORD = record;
    fetchBanner<RECORD>(reply.state);
}

// Records that group their prizes say how.
template<class Record>
static void readPrizes(const Json& prizes, Record& record)
{
    // Chosen at compile time. With a ConvertTo, rows are read in the type it accepts and it
    // returns the finished PrizeDatas; without one, rows are read directly as the elements of
    // PrizeDatas.
    if constexpr (requires { &Record::ConvertTo; })
        record.PrizeDatas = Record::ConvertTo(readTable<decltype(rowOf(&Record::ConvertTo))>(prizes));
    else
        record.PrizeDatas = readTable<typename decltype(record.PrizeDatas)::value_type>(prizes);
}

template<auto RECORD>
static void activity(const Json& member, const Reply& reply)
{
    storeActivity<RECORD>(member, reply, [&](auto& record) { readPrizes(member["Prizes"], record); });
}

// For activities whose prizes readLadder builds. KEY and REQUIREMENT are the members of a prize
// row that it works by: GroupId and ReqMoney for the payments, but LoginDay for both with
// AccumulateLogin, whose rows name no group here.
template<auto RECORD, auto KEY, auto REQUIREMENT>
static void ladder(const Json& member, const Reply& reply)
{
    storeActivity<RECORD>(member, reply,
                          [&](auto& record) { record.PrizeDatas = readLadder(member["Prizes"], KEY, REQUIREMENT); });
}

static void continuedRecharge(const Json& member, const Reply& reply)
{
    // Asked for before anything is stored, so that a section without "Record" doesn't leave new
    // data beside an old record.
    const Json record = need(member, "Record");
    activity<&State::DayContinueRechargeData>(member, reply);
    // Written in place, not replaced like the data, so it has to exist before this runs. Ordinary
    // replies update the same record through their own section.
    readRecord(record, *reply.state.DayContinueRechargeRecord);
}

static void dailyStages(const Json& member, const Reply& reply)
{
    storeActivity<&State::DailyStageData>(member, reply, [&](DailyStageData& stages) {
        readPrizes(member["Prizes"], stages);
        // Read inside the callback, so that the missions are there before the record can be seen
        // in the state.
        stages.MissionDatas = readTable<DailyStageMissionData>(member["Missions"]);
    });
}

static void unitStars(const Json& member, const Reply& reply)
{
    storeActivity<&State::UnitStarRewardData>(member, reply, [&](UnitStarRewardData& stars) {
        readPrizes(member["Prizes"], stars);
        stars.Settings = readTable<UnitStarRewardSettingData>(member["Settings"]);
    });
    // The player's own progress is kept apart from the activity. Ordinary replies replace this
    // same list when they carry a UnitStarRewardRecord section.
    reply.state.UnitStarRewardRecordList = readTable<UnitStarRewardRecord>(member["Records"]);
}

// The prizes of all packages come in one flat table and are dealt out by ComboGiftId, in the order
// of the reply. Prizes for the packages 1, 2, 1 give two to package 1 and one to package 2; a
// prize whose package isn't listed is dropped. The records replaced here are the ones that
// replacePackage later updates one by one.
static void packages(const Json& member, const Reply& reply)
{
    reply.state.ComboGiftDataList = readShared<ComboGiftData>(member["Infos"]);
    reply.state.ComboGiftRecordList = readTable<ComboGiftRecord>(member["Records"]);
    const std::vector<ComboGiftPrizeData> prizes = readTable<ComboGiftPrizeData>(member["Prizes"]);
    for (const auto& package : reply.state.ComboGiftDataList)
        std::ranges::copy_if(prizes, std::back_inserter(package->PrizeDatas),
                             [&](const auto& prize) { return prize.ComboGiftId == package->ComboGiftId; });
    fetchRowPictures(reply.state.ComboGiftDataList);
}

// ---- the event centre

static void eventCenter(const Json& member, const Reply& reply)
{
    reply.state.EventCenterDataList = readShared<EventCenterData>(member);
    // Derived from the server's time as the state holds it now, not from a member of the reply.
    reply.state.EventCenterEnd = nextDailyReset(reply.state.ServerDateTime);
    fetchRowPictures(reply.state.EventCenterDataList);
}

// Splits the rows by GroupId, then sorts out each group by Type. A group with the rows Collect,
// Reward, Collect ends with two CollectItems and the Reward row as its RewardItem. Of several
// rewards the first counts, and rows of other types are dropped.
static void collections(const Json& member, const Reply& reply)
{
    using Group = CollectDataFormatted;
    std::vector<Group>& groups = reply.state.CollectDataList;
    groups = groupRows(readTable<CollectData>(member), &CollectData::GroupId, &Group::CollectItems,
                       [](const auto& row) { return Group{row.GroupId}; });
    for (Group& group : groups) {
        // The reward has to be copied before the erase below, which removes its row as well.
        const auto reward = std::ranges::find(group.CollectItems, "Reward", &CollectData::Type);
        if (reward != group.CollectItems.end()) group.RewardItem = *reward;
        std::erase_if(group.CollectItems, [](const CollectData& row) { return row.Type != "Collect"; });
    }
}

// Rows that require the same amount become one treasure: 100, 100 and 500 give a treasure at 100
// with two rewards and one at 500 with a single reward.
static void treasures(const Json& member, const Reply& reply)
{
    using Raw = PibocoinTreasureDataRaw;
    reply.state.PibocoinTreasureDataList =
        groupRows(readTable<Raw>(member), &Raw::RequirePibocoin, &PibocoinTreasureData::Rewards,
                  [](const Raw& row) { return PibocoinTreasureData{row.RequirePibocoin}; });
}

static constexpr Section EVENT_CENTER_EXTRA[] = {
    {"EventCollect", PRESENT, collections},
    {"EventPibocoinTreasure", PRESENT, treasures},
};
// The member is treated as a small reply of its own, with the same account and state, so that
// apply looks for the nested sections inside it.
static void eventCenterExtra(const Json& member, const Reply& reply)
{
    apply(EVENT_CENTER_EXTRA, {member, reply.account, reply.state});
}

// ---- bosses and wars: records that read themselves

template<auto RECORD>
static auto& newRecord(const Json& json, const Reply& reply)
{
    auto record = std::make_shared<decltype(recordOf(RECORD))>();
    // Read before the pointer is stored, so a throw keeps the held record. The reference returned
    // below is to the stored object, which lets callers complete it afterwards.
    record->ReadJsonResult(json);
    return *(reply.state.*RECORD = record);
}
// Drops the reference, which gives the function the same form as the other handlers of the table.
template<auto RECORD>
static void byItself(const Json& member, const Reply& reply)
{
    newRecord<RECORD>(member, reply);
}

static void specialEvent(const Json& member, const Reply& reply)
{
    const auto& event = newRecord<&State::SpecialEventStageData>(member, reply);
    auto agent = std::make_shared<SpecialEventTextureAgent>();
    // The picture comes later than the record, so m_DescTexture stays as the new record has it
    // until the load has succeeded.
    HttpCommandExecuter::AgentDoWork(agent, event.DescURL, [agent](bool loaded) {
        if (State* now = loaded ? State::I() : nullptr)
            now->SpecialEventStageData->m_DescTexture = agent->m_ResultTexture;
    });
}

// The hours stand beside "SeasonDetail", not in it, so the record can't read them itself and gets
// them here. They are read first, so an error in them leaves the old season in place.
static void worldBoss(const Json& member, const Reply& reply)
{
    const std::vector<WorldBossTimeSlot> hours = readTable<WorldBossTimeSlot>(member["TimeSlotDetail"]);
    newRecord<&State::WorldBossSeasonDetail>(need(member, "SeasonDetail"), reply).m_TimeSlotList = hours;
}

// Takes only the event itself; planets, rewards and the team come in sections of their own.
static void guildWar(const Json& member, const Reply& reply)
{
    newRecord<&State::XServerGuildWarEventDetail>(need(member, "EventInfo"), reply);
}

// Brings one group at a time and merges it by RewardGroupId. With the groups 1 and 2 held, a new 2
// replaces just the RewardList of 2, while a 3 is added whole. Groups that the reply doesn't name
// stay.
static void guildWarRewards(const Json& member, const Reply& reply)
{
    XServerGuildWarRewardGroup group;
    readRecord(need(member, "Info"), group);
    group.RewardList = readTable<ResourceData>(member["RewardList"]);
    bool isNew = true;
    for (XServerGuildWarRewardGroup& held : reply.state.XServerGuildWarRewardGroupList) {
        if (held.RewardGroupId != group.RewardGroupId) continue;
        held.RewardList = group.RewardList;
        isNew = false;
    }
    if (isNew) reply.state.XServerGuildWarRewardGroupList.push_back(group);
}

// One bonus table serves all draws, and each draw picks two groups from it. With prizes of the
// groups 5, 6, 5, a draw with 5 for the player and 6 for the server gets two and one. Prizes are
// copied, so several draws may name the same group.
static void timedDrawEggs(const Json& member, const Reply& reply)
{
    reply.state.TimedDrawEggDataList = readShared<TimedDrawEggData>(member["Infos"]);
    const std::vector<TimedDrawEggBonusPrizeData> prizes = readTable<TimedDrawEggBonusPrizeData>(member["Bonus"]);
    for (const auto& draw : reply.state.TimedDrawEggDataList) {
        const auto copyGroup = [&](int groupId, std::vector<TimedDrawEggBonusPrizeData>& to) {
            std::ranges::copy_if(prizes, std::back_inserter(to),
                                 [&](const auto& prize) { return prize.GroupId == groupId; });
        };
        copyGroup(draw->PlayerDrawCountBonusGroupId, draw->PlayerDrawCountBonusPrizes);
        copyGroup(draw->ServerDrawCountBonusGroupId, draw->ServerDrawCountBonusPrizes);
    }
    fetchRowPictures(reply.state.TimedDrawEggDataList);
}

static void coopBattle(const Json& member, const Reply& reply)
{
    newRecord<&State::CoopBattleEventData>(member, reply);
    // This record reads itself, so it doesn't pass through storeActivity and has to ask for its
    // banner here, once it is stored.
    fetchBanner<&State::CoopBattleEventData>(reply.state);
}

// ---- all of them

// Events with tiers that have no record of their own.
static void otherTiers(const TierActivity& activity, const Json& member, const Reply& reply)
{
    auto data = std::make_shared<TierActivityData>();
    readRecord(need(member, "Info"), *data);
    readPrizes(member["Prizes"], *data);
    reply.state.OtherTierActivities[activity.feature] = data;
    // The list holds a copy of the pointer, not of the record, so the pictures reach the record
    // just stored.
    fetchRowPictures(std::vector{data});
}

// An activity that has just "Info" and "Prizes" needs no handler of its own, only a row with
// activity or ladder. The second column is the form that a member must have to be applied; PRESENT
// leaves that to the handler.
static constexpr Section ACTIVITY_SECTIONS[] = {
    {"DayGift", ROWS, dayGifts},
    {"DayShop", ROWS, sortedList<&State::DayShopDataList>},
    {"RankTitleShop", ROWS, sortedList<&State::RankTitleShopDataList>},
    {"PvpShop", ROWS, sortedList<&State::PvpShopDataList>},
    {"EventStage", ROWS, replaceList<&State::EventStageDataList>},
    {"EventStageDrop", ROWS, replaceList<&State::EventStageDropDataList>},
    {"EventGift", ROWS, eventGifts},
    {"EventGiftItem", ROWS, replaceList<&State::EventGiftItemDataList>},
    {"Announcement", ROWS, replaceList<&State::AnnouncementDataList>},
    {"StarWarShop", OBJECT, starWarShop},
    {"GuildShop", ROWS, sortedList<&State::GuildShopDataList>},
    {"EventDrawEgg", ROWS, eventDrawEggs},
    {"AccumulatePayment", OBJECT,
     ladder<&State::AccumulatePaymentData, &AccumulatePaymentPrizeData::GroupId,
            &AccumulatePaymentPrizeData::ReqMoney>},
    {"DailyPayment", OBJECT,
     ladder<&State::DailyPaymentData, &DailyPaymentPrizeData::GroupId, &DailyPaymentPrizeData::ReqMoney>},
    {"AccumulatePibocoinUsage", OBJECT,
     ladder<&State::AccumulatePibocoinUsageData, &AccumulatePibocoinUsagePrizeData::GroupId,
            &AccumulatePibocoinUsagePrizeData::ReqPibocoinUsage>},
    {"DailyPibocoinUsage", OBJECT,
     ladder<&State::DailyPibocoinUsageData, &DailyPibocoinUsagePrizeData::GroupId,
            &DailyPibocoinUsagePrizeData::ReqPibocoinUsage>},
    {"SpecialEventStage", PRESENT, specialEvent},
    {"WorldBossDetail", PRESENT, worldBoss},
    {"LuckyRoulette", PRESENT, activity<&State::LuckyRouletteData>},
    {"EventCenter", PRESENT, eventCenter},
    {"EventCenterExtra", PRESENT, eventCenterExtra},
    {"AccumulateLogin", OBJECT,
     ladder<&State::AccumulateLoginData, &AccumulateLoginPrizeData::LoginDay, &AccumulateLoginPrizeData::LoginDay>},
    {"XServerBossEvent", OBJECT, byItself<&State::XServerBossEventData>},
    {"XServerGuildWarEventDetail", PRESENT, guildWar},
    {"XServerGuildWarPlanetList", PRESENT, replaceList<&State::XServerGuildWarPlanetList>},
    {"XServerGuildWarRewardGroup", PRESENT, guildWarRewards},
    {"XServerGuildWarTeam", PRESENT, byItself<&State::m_XServerGuildWarTeam>},
    {"DayFirstRecharge", OBJECT, activity<&State::DayFirstRechargeData>},
    {"DaySingleRecharge", OBJECT, activity<&State::DaySingleRechargeData>},
    {"DayContinueRecharge", OBJECT, continuedRecharge},
    {"EnergyPurchase", OBJECT, activity<&State::EnergyPurchaseData>},
    {"ActPibocoinDrawEgg", OBJECT, activity<&State::ActPibocoinDrawEggData>},
    {"DailyStage", OBJECT, dailyStages},
    {"FactionWar", OBJECT, byItself<&State::FactionWarDetailData>},
    {"DailyCashUsage", OBJECT, activity<&State::DailyCashUsageData>},
    {"SupplyBox", OBJECT, activity<&State::SupplyBoxData>},
    {"ComboGift", OBJECT, packages},
    {"CoopBattleEvent", OBJECT, coopBattle},
    {"UnitStarReward", OBJECT, unitStars},
    {"TimedDrawEgg", OBJECT, timedDrawEggs},
};

// Also returns true when there is no account or state and nothing is read, so the result doesn't
// tell whether anything was stored.
bool CmdHelper::ReadJsonActivityData(const Json& activityObject, InventoryNet* invInstance)
{
    InventoryNet* account = invInstance ? invInstance : InventoryNet::I();
    RuntimeDataManager* state = RuntimeDataManager::I();
    if (!account || !state) return true;
    const Reply reply{activityObject, *account, *state};
    apply(ACTIVITY_SECTIONS, reply);
    // Here the name of the section comes from the activity, not from the table. This pass runs
    // last, so an exception from the table above keeps it from running.
    for (const TierActivity& activity : TierActivity::all())
        if (const Json member = activityObject[activity.section]; !activity.rules.record && member.isObject())
            otherTiers(activity, member, reply);
    return true;
}
