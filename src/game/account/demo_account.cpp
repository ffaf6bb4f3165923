/*
 * Builds a complete account in memory when there is no server to send one. BuildDemoAccount sets
 * the clock first, then fills player, day, roster, friends, stage events and offers, and only then
 * reports the account as loaded. After that KeepDemoDays runs beside the game and calls
 * BeginDemoDay at each reset, which renews the daily counters through the same fillDemoDay. The
 * roster is made by addAll, which turns table rows into records.
 */
#include "engine/device/device.h"
#include "engine/math/random.h"
#include "game/account/events/eggs.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

// The account of a game without a server: all that the tables have, and every stage won. What it is offered stands in
// demo_offers.cpp.

static constexpr int LAST_OWNED_UNIT = 1070;
// Ids above this are given level 0, except for the pilots of the party below.
static constexpr int LAST_OWNED_PILOT = 2100;
// The party that fights; its pilots are owned in any case.
static constexpr std::array PARTY_UNITS{1058, 1062, 1068}, PARTY_PILOTS{2085, 2107, 2121};

void InventoryNet::fillDemoPlayer()
{
    // The seed is the device's clock, so the player's Id differs from one start to another.
    Random random(uint64_t(device().calendar().time_since_epoch().count()));
    playerInfo.Id = random.whole(10000, 999999);
    playerInfo.Nickname = "DemoPlayer";
    playerInfo.Level = 40;
    playerInfo.Energy = playerInfo.MaxEnergy = 100;
    playerInfo.Cash = playerInfo.Pibocoin = playerInfo.Goldcoin = 999999999;
    playerInfo.VipLevel = 6;
    playerInfo.FaceIconId = 1004;
    playerInfo.WorldBossEnergy = playerInfo.MaxWorldBossEnergy = 5;
    playerInfo.EventEnergy = playerInfo.MaxEventEnergy = 5;
    playerInfo.WorldBossSeasonId = 1;
    playerInfo.RankExp = 500;

    statusInfo.FortressCurWaveNum = 4;
    statusInfo.FortressMaxWaveNum = 10;
    statusInfo.AccumulatePaymentCount = 1300;
    statusInfo.AccumulateLoginCount = 3;
    // Yesterday by the server's clock, which must therefore be set before this method runs.
    statusInfo.DayGiftPickDate = (state().ServerDateTime - Span::ofDays(1)).text(); // there is no gift without a date
}

void InventoryNet::fillDemoDay()
{
    dailyStatusInfo.DailyVipLevel = 6;
    dailyStatusInfo.DailyVipLevelRewardCount = 0;
    dailyStatusInfo.ExchangeCashRemainCount = 9;
    dailyStatusInfo.ExchangeEnergyRemainCount = 5;
    dailyStatusInfo.StageCashPlayRemainCount = 3;
    dailyStatusInfo.StageCharShardPlayRemainCount = 3;
    dailyStatusInfo.ExpeditionStrikeRemainCount = 3;
    dailyStatusInfo.ExpeditionStrikeResetRemainCount = 3;
    dailyStatusInfo.DrawEggCashRemainCount = Eggs::FREE_FOR_CASH; // eggs cost nothing without a server
    dailyStatusInfo.DrawEggPibocoinRemainCount = Eggs::FREE_FOR_PIBO;
    dailyStatusInfo.CashUsageCount = 1001;
    dailyStatusInfo.ResetCount = 2; // a week needs a server; its second day is shown
}

// Begins all that is counted by the day anew at each reset, to which the clocks of the screens count.
Task InventoryNet::KeepDemoDays()
{
    Span before = state().NextResetTimeSpan;
    // NextResetTimeSpan counts down, so it grows only when a reset has passed. exchange stores the
    // new value and returns the old one: 10 s then 9 s does nothing, while 1 s then several hours
    // begins a day. The loop ends once online mode is on.
    for (; !GameConfig::EnableOnlineMode; co_await seconds(1))
        if (const Span left = state().NextResetTimeSpan; std::exchange(before, left) < left) BeginDemoDay();
}

// Renews the daily counters only. What fillDemoOffers has set up keeps its dates and runs out in
// time.
void InventoryNet::BeginDemoDay()
{
    // The whole record is replaced below, its event included. Without this copy the screens that
    // follow it would hear of no further change.
    const Event<> followers = dailyStatusInfo.infoUpdated;
    dailyStatusInfo = NetDailyStatusInfo();
    dailyStatusInfo.infoUpdated = followers;
    fillDemoDay();
    for (const auto& stage : stageHistoryGroup.GetNetObjectList())
        stage->HardModeDayPlayCount = stage->HardModeDayResetCount = 0;
    // The followers are told last, after the day's counters and the plays of all stages are reset,
    // so that none of them reads a half-renewed day.
    dailyMissionGroup.InitList();
    dailyMissionGroup.TriggerInfoUpdated();
    stageHistoryGroup.TriggerInfoUpdated();
    dailyStatusInfo.infoUpdated.raiseGuarded();
}

// One record for each row of a table.
template<class Info, class T, class Fill>
static void addAll(NetObjectGroup<T>& group, Fill fill)
{
    for (const Ref<Info>& info : StaticResManager::GetInfoList<Info>()) {
        // The table may hold empty entries, and fill needs a row to read from.
        if (!info) continue;
        auto record = std::make_shared<T>();
        fill(*record, *info);
        group.AddNetObject(record);
    }
}

void InventoryNet::fillDemoRoster()
{
    unitGroup.InitList();
    partyGroup.InitList();
    itemGroup.InitList();
    pilotGroup.InitList();

    addAll<CharInfo>(unitGroup, [](NetUnitInfo& unit, const CharInfo& info) {
        unit.CharInfoId = info.charInfoId;
        unit.Star = info.initStar;
        unit.Quality = info.initQuality;
        // Every unit of the table gets a record, but those above LAST_OWNED_UNIT stay at level 0:
        // 1070 gets level 30, 1071 gets 0.
        unit.Level = info.charInfoId <= LAST_OWNED_UNIT ? 30 : 0;
        unit.ShardCount = 999;
    });
    // Needs the units added above. There are at most five parties, and fewer when the table has
    // fewer units.
    const auto& units = unitGroup.GetNetObjectList();
    for (size_t i = 0; i < std::min<size_t>(units.size(), 5); ++i) {
        auto party = std::make_shared<NetPartyInfo>();
        party->PartyGroupId = int(i);
        party->LeaderCharInfoId = units[i]->CharInfoId;
        // The first party is the only full one; its leader from the list is replaced by the fixed
        // team. The others have just a leader.
        if (i == 0) {
            party->LeaderCharInfoId = PARTY_UNITS[0], party->LeaderPilotInfoId = PARTY_PILOTS[0];
            party->MemberOneCharInfoId = PARTY_UNITS[1], party->MemberOnePilotInfoId = PARTY_PILOTS[1];
            party->MemberTwoCharInfoId = PARTY_UNITS[2], party->MemberTwoPilotInfoId = PARTY_PILOTS[2];
        }
        partyGroup.AddNetObject(party);
    }

    addAll<PilotInfo>(pilotGroup, [](NetPilotInfo& pilot, const PilotInfo& info) {
        pilot.PilotInfoId = info.pilotInfoId;
        // A truth value used as a level, 1 or 0. Pilot 2085 passes by its number, 2107 only
        // because it is in the party, and 2108 gets 0.
        pilot.Level = info.pilotInfoId <= LAST_OWNED_PILOT || std::ranges::count(PARTY_PILOTS, info.pilotInfoId);
        pilot.ShardCount = 999;
        pilot.SkillLevel1 = 1;
        pilot.SkillMaxLevel1 = 3;
        pilot.Star = info.initStar;
    });
    addAll<ShipInfo>(shipGroup, [](NetShipInfo& ship, const ShipInfo& info) {
        ship.ShipInfoId = info.shipInfoId;
        ship.Quality = info.initQuality;
    });
    addAll<ShipCaptainInfo>(shipCaptainGroup, [](NetShipCaptainInfo& captain, const ShipCaptainInfo& info) {
        captain.ShipCaptainInfoId = info.shipCaptainInfoId;
        captain.ShardCount = 999;
    });
    addAll<ItemInfo>(itemGroup, [](NetItemInfo& item, const ItemInfo& info) {
        item.ItemInfoId = info.itemInfoId;
        // Each item is held in the largest quantity that its table row allows.
        item.Qty = info.maxQty;
    });
    addAll<ChapterInfo>(chapterHistoryGroup,
                        [](NetChapterInfo& chapter, const ChapterInfo& info) { chapter.ChapterId = info.chapterId; });
    addAll<StageInfo>(stageHistoryGroup, [](NetStageInfo& stage, const StageInfo& info) {
        stage.StageId = info.stageId;
        // One win with all three stars, which is enough for canBeSwept.
        stage.StarOne = stage.StarTwo = stage.StarThree = stage.WinCount = stage.PlayCount = 1;
    });
}

void InventoryNet::fillDemoFriends()
{
    const auto add = [](NetObjectGroup<NetFriendInfo>& group, int code, int face, int level, int vipLevel,
                        std::array<int, 3> units) {
        // Id 0 stands for an empty place in the team and gives a null pointer, so readers of these
        // members must expect one.
        const auto unit = [](int id) {
            auto made = std::make_shared<NetUnitInfo>();
            made->CharInfoId = id;
            return id ? made : nullptr;
        };
        auto player = std::make_shared<NetFriendInfo>();
        player->Nickname = "tester" + toText(code);
        player->FriendCode = code;
        player->FaceIconId = face;
        player->Level = level;
        player->VipLevel = vipLevel;
        player->LeaderUnit = unit(units[0]);
        player->MemberOneUnit = unit(units[1]);
        player->MemberTwoUnit = unit(units[2]);
        group.AddNetObject(player);
    };
    // The first two are requests still to be answered, the last two are friends already; only the
    // group differs.
    add(friendRequestInfoGroup, 1, 1, 1, 1, {1004, 1009, 0});
    add(friendRequestInfoGroup, 2, 1009, 2, 1, {1009, 1157, 1004});
    add(friendInfoGroup, 3, 1032, 10, 1, {1032, 0, 0});
    add(friendInfoGroup, 4, 1157, 20, 2, {1157, 0, 0});

    auto guild = std::make_shared<NetGuildInviteInfo>();
    guild->Name = "Test guild";
    guild->Desc = "Test msg";
    guild->IconId = 1004;
    guild->Level = 1;
    guild->MemberCount = 2;
    guild->MemberMaxCount = 30;
    guild->RecruitLimitBattlePoint = 10;
    guildInviteListGroup.AddNetObject(guild);

    oldHandStatusInfo = NetOldHandStatusInfo();
    oldHandStatusInfo.OldHandReturnId = 1;
    oldHandStatusInfo.LoginCount = 4;
    oldHandStatusInfo.PaymentCount = 1000;
    oldHandStatusInfo.ValidPeriodEndTime = (state().ServerDateTime + Span::ofHours(3)).text();
}

void InventoryNet::BuildDemoAccount()
{
    // The fill methods reckon their dates from ServerDateTime, so it comes before all of them.
    state().ServerDateTime = Date::now();
    state().StartServerTimer();
    fillDemoPlayer();
    fillDemoDay();
    fillDemoRoster();
    fillDemoFriends();
    // This empties EventStageDataList, so it has to run before fillDemoOffers, which adds an event
    // of its own to that list.
    fillDemoStages();
    state().lastPlayerLevel = playerInfo.Level;
    fillDemoOffers();
    loadFinished = true;
    // Started only after fillDemoDay has run, since the task does nothing for the current day and
    // waits for the next reset.
    start(KeepDemoDays());
    // Raised after loadFinished is set, so that followers who ask find the account loaded.
    playerInfo.infoUpdated.raiseGuarded();
}
