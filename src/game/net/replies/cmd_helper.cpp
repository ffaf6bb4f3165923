/*
 * Applies what a reply says has changed to the account and to the state of the activities.
 * ReadJsonUpdatePlayerInfo hands the reply, the account and the state to apply, which goes through
 * SECTIONS and calls the handlers of the sections it finds. Purchases, packages and recovery have
 * handlers of their own here, the plain sections use shared templates. Recovery stands last in the
 * table, so the data of the same reply is stored before a component is looked up, and the call
 * itself waits a moment longer.
 */
#include "game/net/replies/cmd_helper.h"

#include "engine/device/log.h"
#include "engine/object/world.h"
#include "engine/text/format.h"
#include "engine/text/format_error.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/event_records.h"
#include "game/account/shop_records.h"
#include "game/net/replies/sections.h"

#include <algorithm>

using Account = InventoryNet;
using State = RuntimeDataManager;
using namespace sections;

// A time that isn't a number throws instead of being skipped, since the table lists ServerTime as
// PRESENT and so lets it through in whatever form it has. The sections below it are then left
// unapplied.
void sections::serverTime(const Json& member, const Reply& reply)
{
    const std::optional<double> seconds = member.as<double>();
    if (!seconds) throw FormatError("The server's time is no number");
    reply.state.setServerTime(*seconds);
}

// The member alone is the message, whatever it holds.
static void forceRelogin(const Json&, const Reply& reply) { reply.state.ForceRelogin = true; }

// Rows are matched by ItemmallId. A known row takes over only the new count, so its other fields
// stay; an unknown one is added whole. With item 7 held at a count of 1, a row for 7 with a count
// of 2 leaves one record with 2.
static void mergePurchases(const Json& member, const Reply& reply)
{
    std::vector<ItemmallRecordData>& held = reply.state.ItemmallRecordDataList;
    for (const ItemmallRecordData& row : readTable<ItemmallRecordData>(member)) {
        const auto known = std::ranges::find(held, row.ItemmallId, &ItemmallRecordData::ItemmallId);
        if (known != held.end())
            known->PurchasedCount = row.PurchasedCount;
        else
            held.push_back(row);
    }
}

// Held records of the same package go before the new one is added, so just one remains for its id.
// A record with an id of 0 or less is dropped before it can touch the list.
static void replacePackage(const Json& member, const Reply& reply)
{
    ComboGiftRecord record;
    readRecord(member, record);
    if (record.ComboGiftId <= 0) return;
    std::erase_if(reply.state.ComboGiftRecordList,
                  [&](const ComboGiftRecord& held) { return held.ComboGiftId == record.ComboGiftId; });
    reply.state.ComboGiftRecordList.push_back(record);
}

static void recover(const Json& member, const Reply&) { CmdHelper::HandleBugRecovery(member); }

static constexpr Section SECTIONS[] = {
    {"ForceRelogin", PRESENT, forceRelogin},
    {"ServerTime", PRESENT, serverTime},
    {"PlayerInfo", OBJECT, over<&Account::playerInfo>},
    {"PlayerQuantityInfo", OBJECT, over<&Account::playerInfo>},
    {"PlayerPilotInfo", ROWS, mergeKnown<&Account::pilotGroup>},
    {"PlayerUnitInfo", ROWS, mergeKnown<&Account::unitGroup>},
    {"PlayerShipInfo", ROWS, mergeKnown<&Account::shipGroup>},
    {"PlayerShipCaptainInfo", ROWS, mergeKnown<&Account::shipCaptainGroup>},
    {"PlayerItemInfo", ROWS, mergeKnown<&Account::itemGroup>},
    {"PlayerChapterInfo", ROWS, merge<&Account::chapterHistoryGroup>},
    {"PlayerStageInfo", ROWS, merge<&Account::stageHistoryGroup>},
    {"PlayerExpeditionInfo", ROWS, merge<&Account::expeditionHistoryGroup>},
    {"PlayerMainMissionInfo", ROWS, merge<&Account::mainMissionGroup>},
    {"PlayerDailyMissionInfo", ROWS, merge<&Account::dailyMissionGroup>},
    {"PlayerChallengeStageInfo", ROWS, merge<&Account::challengeStageGroup>},
    {"PlayerChallengeUnitInfo", ROWS, merge<&Account::challengeUnitGroup>},
    {"PlayerChallengePilotInfo", ROWS, merge<&Account::challengePilotGroup>},
    {"ChallengeChestInfo", ROWS, merge<&Account::challengeChestInfoGroup>},
    {"ChallengeDropInfo", ROWS, merge<&Account::challengeDropInfoGroup>},
    {"PlayerNewbieDailyMissionInfo", ROWS, merge<&Account::newbieDailyMissionGroup>},
    {"PlayerDailyInfo", OBJECT, over<&Account::dailyStatusInfo>},
    {"PlayerStatusInfo", OBJECT, over<&Account::statusInfo>},
    {"PlayerRecordSimpleInfo", ROWS, merge<&Account::recordSimpleGroup>},
    {"ServerRecordSimpleInfo", ROWS, merge<&Account::serverRecordSimpleGroup>},
    {"PlayerFriendInfo", OBJECTS, mergeObjects<&Account::friendInfoGroup>},
    {"PlayerFriendRequestInfo", OBJECTS, mergeObjects<&Account::friendRequestInfoGroup>},
    {"PlayerGuildSupplyInfo", ROWS, merge<&Account::guildSupplyInfoGroup>},
    {"PlayerGuildInviteList", ROWS, merge<&Account::guildInviteListGroup>},
    {"ItemmallRecord", ROWS, mergePurchases},
    {"PlayerOldHandStatusInfo", OBJECT, over<&Account::oldHandStatusInfo>},
    {"PlayerOldHandReturnMissionInfo", ROWS, merge<&Account::oldHandReturnMissionGroup>},
    {"DayShiftedGoldcoinRechargeList", ROWS, replaceList<&State::DayShiftedGoldcoinRechargeDataList>},
    {"DayContinueRechargeRecord", OBJECT, overHeld<&State::DayContinueRechargeRecord>},
    {"ComboGiftRecord", OBJECT, replacePackage},
    {"UnitStarRewardRecord", ROWS, replaceList<&State::UnitStarRewardRecordList>},
    {"BugRecovery", PRESENT, recover},
};

// Returns true even when nothing was applied; a failure reaches the caller only as an exception. A
// given account takes the place of the global one, but the state is the global one in both cases.
bool CmdHelper::ReadJsonUpdatePlayerInfo(const Json& json, InventoryNet* invInstance)
{
    InventoryNet* account = invInstance ? invInstance : InventoryNet::I();
    RuntimeDataManager* state = RuntimeDataManager::I();
    if (account && state) apply(SECTIONS, {json, *account, *state}); // none of both: the game is restarting
    return true;
}

// ---- recovery

namespace {
struct RecoverData {
    // "InvokeFunc", or a number as text, of which 0 means a call too
    std::string Type;
    std::string Params1; // an object
    std::string Params2; // the class of a component on it
    std::string Params3; // one of its operations
    DESCRIBED(RecoverData)
};
DESCRIBE(RecoverData) { FIELDS(Type, Params1, Params2, Params3); }
}

// Replies travel unprotected, so they may call nothing but these.
static constexpr struct {
    std::string_view component, operation;
} RECOVERIES[] = {
    {"RuntimeDataManager", "StartServerTimer"},
    {"InventoryNet", "StartUpdatePartyRes"},
    {"UISceneLoginPage", "ReloadScene"},
};

// The component may be destroyed during the wait, so the Ref is checked after it. The name of the
// operation is taken by value, because the row it comes from is gone by then.
static Task callSoon(Ref<Component> component, std::string operation)
{
    co_await seconds(0.01);
    if (component) component->concreteType().callRemote(component.get(), operation, {});
}

void CmdHelper::HandleBugRecovery(const Json& json)
{
    for (const RecoverData& row : readTable<RecoverData>(json["RecoverDatas"])) {
        const bool isCall = row.Type == "InvokeFunc" || readNumber<int>(row.Type) == 0;
        // Both names must match in the same row: InventoryNet with ReloadScene is refused, though
        // each of them is in the table.
        const bool isAllowed = std::ranges::any_of(RECOVERIES, [&](const auto& allowed) {
            return allowed.component == row.Params2 && allowed.operation == row.Params3;
        });
        if (!isCall || !isAllowed) {
            Log::warning(format("recovery call refused: {0}.{1}", row.Params2, row.Params3));
            continue;
        }
        const SceneObject* object = World::current().find(row.Params1);
        if (!object) continue;
        // Several components of an object may have the same class name; each of them gets the
        // call.
        for (Component* component : object->components())
            if (component->concreteType().name() == row.Params2) component->start(callSoon(component, row.Params3));
    }
}
