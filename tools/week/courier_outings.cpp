/*
 * Sends idle machines on expeditions and guild supply runs, spends in the shops, and plays
 * challenges, bosses and sorties. helpGuild sets m_HasGuild, on which the guild shop and the
 * server boss depend. The battles share one path: the team goes into the runtime data, outing
 * sends the start command and lets m_Reach play the stage, then the purse and the tallies are
 * updated. playOutings plays at most one battle per call and returns whether it did, trying
 * challenges first and sorties last.
 */
#include "courier.h"
#include "crew.h"
#include "engine/text/format.h"
#include "game/account/events/activity_records.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/commands/event_battle_commands.h"
#include "game/net/commands/expedition_commands.h"
#include "game/net/commands/guild_activity_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/prizes/exchange_shop.h"
#include "game/story/event_stages.h"
#include "game/tables/expedition_info.h"
#include "game/tables/gift_info.h"
#include "game/tables/guild_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/busy.h"
#include "game/ui/widgets/ui_face_icon.h"

// ---- expeditions and guild

static bool isWon(int stageId)
{
    const auto history = mine().GetStageHistory(stageId);
    return history && history->WinCount > 0;
}

// Machines that are not away, the strongest first.
static std::vector<int> freeUnits(SelectGridPanelType kind)
{
    const std::vector<int> busy = busyUnits(kind);
    std::vector<std::pair<int, int>> units;
    // Battle points are stored negated, so the plain ascending sort puts the strongest first: 9000
    // and 7000 become -9000 and -7000. Equal machines go by the lower id.
    for (const auto& unit : mine().unitGroup.GetNetObjectList())
        if (unit->isUnlocked() && std::ranges::find(busy, unit->CharInfoId) == busy.end())
            units.emplace_back(-unit->GetBattlePoint(), unit->CharInfoId);
    std::ranges::sort(units);
    std::vector<int> ids;
    for (const auto& [strength, id] : units) ids.push_back(id);
    return ids;
}

void Courier::sendExpeditions()
{
    const auto trips = mine().expeditionHistoryGroup.GetNetObjectList();
    int out = 0;
    // The loop walks its own copy of the list, because finishing a trip may change the group. Only
    // trips still on their way are counted in out, so one that is due frees its place for the
    // starts below.
    for (const auto& trip : std::vector(trips.begin(), trips.end())) {
        if (trip->Progress != 1) continue;
        if (Date::parse(trip->ArriveTime, Date()) <= m_Reach.now())
            does<CmdFinishExpedition>("expeditions", [&](auto& home) { home.ExpeditionId = trip->ExpeditionId; });
        else
            ++out;
    }
    for (const auto& info : StaticResManager::GetInfoList<ExpeditionInfo>()) {
        const auto trip = mine().expeditionHistoryGroup.GetNetObject(info->expeditionId);
        // A trip can start with no record or with Progress 0, while places are left. Its own
        // required stage counts only if it isn't 0, but the chapter's stage must be won in any
        // case: chapter 3 asks for 10000 + 300 + 10 = 10310.
        if ((trip && trip->Progress != 0) || out >= GameConfig::GetExpeditionMissionCount(me().Level, me().VipLevel) ||
            (info->reqStageId && !isWon(info->reqStageId)) || !isWon(10000 + 100 * info->reqChapterId + 10))
            continue;
        std::vector<int> crew;
        std::vector<DamageElementType> wanted;
        for (const auto element : {info->reqElement1, info->reqElement2, info->reqElement3})
            if (element != DamageElementType::NONE) wanted.push_back(element);
        // Asked for again at each expedition, since the one before may have taken machines away.
        const std::vector<int> units = freeUnits(SelectGridPanelType::Expedition);
        for (const int unit : units) { // the wanted elements first
            const auto place =
                std::ranges::find(wanted, mine().GetUnitInfo(unit)->charInfo()->defaultDamageElementType);
            if (place == wanted.end()) continue;
            // One machine fills one wish: if the same element is wanted twice, the first match
            // removes one entry and a second machine must be found for the other. As the units
            // come strongest first, each wish gets the strongest that is left.
            wanted.erase(place);
            crew.push_back(unit);
        }
        // A wish left open rules the trip out. Otherwise the remaining seats go to the strongest
        // machines not yet chosen, and a crew short of three stays at home.
        if (!wanted.empty()) continue;
        for (const int unit : units)
            if (crew.size() < 3 && std::ranges::find(crew, unit) == crew.end()) crew.push_back(unit);
        if (crew.size() < 3) continue;
        if (does<CmdStartExpedition>("expeditions", [&](auto& go) {
                go.ExpeditionId = info->expeditionId;
                go.CharInfoIdA = crew[0], go.CharInfoIdB = crew[1], go.CharInfoIdC = crew[2];
            }))
            ++out, tellOnce("an expedition");
    }
}

void Courier::helpGuild()
{
    if (!m_HasGuild) {
        Sending<CmdGuildSearch> look;
        if (!m_Reach.ask(look)) return;
        // Guilds are tried in the order of the answer until one accepts. m_HasGuild is tested
        // inside the loop, so no second request goes out after that.
        for (const GuildOverview& guild : look.result().m_GuildSearchResultList)
            if (!m_HasGuild && guild.RecruitSetting == GuildOverview::TAKES_ALL &&
                guild.RecruitLimitLevel <= me().Level && guild.MemberCount < guild.MemberMaxCount)
                m_HasGuild = does<CmdGuildRequestJoin>("guild", [&](auto& join) { join.GuildId = guild.Id; });
        if (!m_HasGuild) return;
        tellOnce("a guild");
    }
    for (const auto& way : StaticResManager::GetInfoList<GuildSupplyInfo>()) {
        // A run that is still travelling is left alone. One that has arrived is collected and the
        // same route is started again below; a route without a run starts at once.
        const auto run = mine().guildSupplyInfoGroup.GetNetObject(way->supplyTypeId);
        if (me().Level < GameConfig::GUILD_RESOURCES_LEVEL_LIMIT ||
            (run && run->Received == 0 && Date::parse(run->ArriveTime, Date()) > m_Reach.now()))
            continue;
        if (run && run->Received == 0)
            does<CmdGuildSupplyReceive>("guild", [&](auto& home) { home.SupplyTypeId = way->supplyTypeId; });
        std::vector<int> crew = freeUnits(SelectGridPanelType::Resources);
        // Routes that cost Pibo coins are never started, and cash must cover ten times the price:
        // a route for 5000 needs 50000.
        if (way->reqPiboCoinCost > 0 || way->reqCashCost * 10 > me().Cash || crew.empty()) continue;
        // Cuts the crew to the strongest three, or fills it up with 0 for empty seats, so the
        // three reads below stay in range. That an empty crew was skipped above means at least one
        // machine goes.
        crew.resize(3);
        does<CmdGuildSupplyStart>("guild", [&](auto& go) {
            go.SupplyTypeId = way->supplyTypeId;
            go.CharInfoIdA = crew[0], go.CharInfoIdB = crew[1], go.CharInfoIdC = crew[2];
        });
    }
    Sending<CmdGuildGetActivityDetail> look;
    if (!m_Reach.ask(look) || !look.result().m_QuestSetting) return;
    const GuildQuestSetting& quest = *look.result().m_QuestSetting;
    // With 250 points and 100 as the last tier rewarded, tiers of 100, 200 and 300 lead to one
    // claim, for 200. The account keeps a single mark per quest, so a refusal stops the loop: a
    // higher tier rewarded first would shut out the lower one.
    for (const auto& tier : quest.m_RewardList)
        if (quest.GuildQuestPoint >= tier.ReqQuestPoint &&
            mine().GetLastGuildQuestRewarded(quest.Id) < tier.ReqQuestPoint)
            if (!does<CmdGuildGetActivityQuestReward>("guild chests",
                                                      [&](auto& take) { take.TargetQuestPoint = tier.ReqQuestPoint; }))
                break;
}

// ---- shops

// What the next refits lack first, then shards; other goods only if he has three times their price.
template<class Command>
void Courier::buyAt(ShopPanelType type, const char* why)
{
    enum Wish { LACKED, SHARD, OTHER };
    const auto wishOf = [](const ResourceData& goods) {
        const auto kind = goods.GetTypeEnum();
        if (kind == ResourceDataEnum::ITEM && missingStock().contains(goods.ResourceId)) return LACKED;
        return kind == ResourceDataEnum::CHAR_SHARD || kind == ResourceDataEnum::PILOT_SHARD ? SHARD : OTHER;
    };
    const ExchangeShop shop(type);
    // Three passes over the same goods, so that coins go to the more urgent wishes before the rest
    // can use them up. The wish is worked out again for each item, so stock that an earlier
    // purchase has completed is no longer LACKED and falls under the stricter price rule of OTHER.
    for (const Wish wish : {LACKED, SHARD, OTHER})
        for (const ShopGoods& goods : shop.Goods()) {
            const ResourceData& price = goods.Price();
            // For other goods at a price of 50 he must hold 150; for the first two wishes 50 is
            // enough.
            const int worth = wish == OTHER ? price.Qty * 3 : price.Qty;
            // Only goods with a single price, paid in items, are considered; this keeps cash and
            // Pibo coins out of these shops.
            if (wishOf(goods.Goods) != wish || shop.IsBought(goods) || shop.IsLocked(goods) || goods.Costs.size() > 1 ||
                price.GetTypeEnum() != ResourceDataEnum::ITEM || mine().GetItemQty(price.ResourceId) < worth)
                continue;
            does<Command>(why, [&](auto& buy) { buy.ShopId = goods.Id; });
        }
}

// Stock for the next refits and shards for his team, if he has three times their price.
void Courier::buyForToday()
{
    constexpr int SWEEP_TICKET = 3027;
    const ExchangeShop shop(ShopPanelType::Normal);
    const auto team = bestMachines();
    for (const ShopGoods& goods : shop.Goods()) {
        const ResourceData& price = goods.Price();
        const bool isCash = price.GetTypeEnum() == ResourceDataEnum::CASH;
        // For an item, the sweep ticket or anything the next refits lack is wanted. For a shard,
        // ResourceId is the machine's own id, so it is compared with the team.
        const bool isWanted =
            goods.Goods.GetTypeEnum() == ResourceDataEnum::ITEM
                ? goods.Goods.ResourceId == SWEEP_TICKET || missingStock().contains(goods.Goods.ResourceId)
                : goods.Goods.GetTypeEnum() == ResourceDataEnum::CHAR_SHARD &&
                      std::ranges::any_of(team,
                                          [&](const auto& unit) { return unit->CharInfoId == goods.Goods.ResourceId; });
        if (isWanted && !shop.IsBought(goods) && (isCash ? me().Cash : me().Pibocoin) >= price.Qty * 3)
            does<CmdActivityBuyDayShop>("daily shop", [&](auto& buy) { buy.ShopId = goods.Id; });
    }
}

void Courier::shop()
{
    if (m_RoadAlone) return;
    buyForToday();
    // Each shop has its own command but the same ShopId field, which is all that buyAt needs from
    // the template argument.
    if (me().Level >= GameConfig::PVP_LV_LIMIT) buyAt<CmdActivityBuyPvpShop>(ShopPanelType::Pvp, "arena shop");
    if (m_HasGuild) buyAt<CmdActivityBuyGuildShop>(ShopPanelType::Guild, "guild shop");
    if (me().Level >= GameConfig::STAR_WAR_LV_LIMIT)
        buyAt<CmdActivityBuyStarWarShop>(ShopPanelType::StarWar, "sortie shop");
    buyAt<CmdActivityBuyRankTitleShop>(ShopPanelType::PlayerRankShop, "title shop");
}

// ---- challenges, bosses and sorties

static void enlist(auto& go)
{
    const auto machines = bestMachines();
    const auto pilots = bestPilots();
    // Both lists are emptied first and then filled together, so that a pilot's index is the seat
    // of his machine. With fewer pilots than machines the later seats get 0, which keeps the lists
    // equally long.
    go.CharInfoIds.clear();
    go.PilotInfoIds.clear();
    for (size_t seat = 0; seat < machines.size(); ++seat) {
        go.CharInfoIds.push_back(machines[seat]->CharInfoId);
        go.PilotInfoIds.push_back(seat < pilots.size() ? pilots[seat]->PilotInfoId : 0);
    }
}

// Puts the best team into the runtime data, where the battle finds it. It has to run before
// outing, and a false result means that no fight should be started.
static bool prepare(const StageInfo* stage = nullptr)
{
    std::vector<UnitPilotObj> team;
    const auto machines = bestMachines(stage);
    const auto pilots = bestPilots();
    for (size_t seat = 0; seat < machines.size(); ++seat)
        team.push_back({machines[seat]->CharInfoId, seat < pilots.size() ? pilots[seat]->PilotInfoId : 0});
    return state().SetGuildBattleInfo(team, 0);
}

template<class Command>
bool Courier::outing(const char* what, int stageId, auto fill)
{
    Sending<Command> go;
    fill(*go);
    if (!m_Reach.ask(go)) return false;
    // Where the command's result has a StageId, a value other than 0 replaces the caller's. That
    // is why the world boss and the event front can pass 0: the answer names their stage. If no
    // stage is found in the end, nothing is played.
    if constexpr (requires { go.result().StageId; })
        if (go.result().StageId) stageId = go.result().StageId;
    StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(stageId);
    if (!stage) return false;
    // Settles what has changed so far under "time", so that the note after the battle holds only
    // what came from here on.
    m_Purse.note("time");
    const LanternReach::Fight fight = m_Reach.play(*stage);
    m_Won += fight.isWon;
    m_Reach.pass(25);
    // Counts the minutes of the fight plus 0.4 for the 25 seconds passed after it: 120 seconds
    // make 2.4 minutes.
    m_Did.emplace_back(what, fight.seconds / 60 + 0.4);
    m_Purse.note(what);
    ++m_Replays[what];
    ++m_Fights;
    tellOnce(what);
    // True means that the battle was played, not that it was won.
    return true;
}

// Each challenge until it is won, with machines that have not fought there today.
bool Courier::playChallenge()
{
    if (me().Level < EventStages::openingLevel(EventStagePanelType::Challenge)) return false;
    const std::vector<int> tired = busyUnits(SelectGridPanelType::Challenge);
    const auto team = bestMachines();
    // The three best machines must all be fresh. A tired one isn't replaced by the next best; the
    // challenge waits instead.
    if (team.size() < 3 || std::ranges::any_of(team, [&](const auto& unit) {
            return std::ranges::find(tired, unit->CharInfoId) != tired.end();
        }))
        return false;
    const auto isBeaten = [](int stageId) {
        const auto history = mine().GetChallengeStageInfo(stageId);
        return history && history->WinCount > 0;
    };
    for (const auto& [stage, window] : EventStages::open(EventStagePanelType::Challenge)) {
        if (isBeaten(stage->stageId) || !dares(*stage, 80) || !prepare(stage.get())) continue;
        // Noted before the fight, so the strength he came with is kept however it ends.
        m_LostWith[stage->stageId] = power();
        state().battleStageInfo = stage;
        const bool isFought = outing<CmdStartChallengeStage>("challenges", stage->stageId, [&](auto& go) {
            go.StageId = stage->stageId;
            enlist(go);
        });
        // The history is looked up again here, since the fight may just have added the win.
        // Whatever the outcome, the loop ends after this one stage.
        if (isBeaten(stage->stageId)) tellOnce(format("challenge {0}", stage->stageId));
        return isFought;
    }
    return false;
}

// Each of them once a day, while it is open.
bool Courier::playOutings()
{
    if (m_RoadAlone) return false;
    if (playChallenge()) return true;
    // The order of the tests matters: the team is prepared only if the fight is still open to him,
    // and the name is entered in m_DoneToday only after a battle was played. A start that fails
    // can therefore be tried again on a later call the same day.
    const auto once = [&](const char* what, int level, auto fight) {
        return me().Level >= level && !m_DoneToday.contains(what) && prepare() && fight(what) &&
               m_DoneToday.insert(what).second;
    };
    if (once("world boss", GameConfig::EVENT_BATTLE_FRONT_LV_LIMIT,
             [&](const char* what) { return outing<CmdStartWorldBossFight>(what, 0, [](auto& go) { enlist(go); }); }))
        return true;
    if (const auto boss = state().XServerBossEventData;
        boss && m_HasGuild && once("server boss", GameConfig::SERVER_BOSS_LEVEL_LIMIT, [&](const char* what) {
            return outing<CmdStartXServerBossFight>(what, boss->StageId, [](auto& go) { enlist(go); });
        }))
        return true;
    const auto event = state().SpecialEventStageData;
    // once stands last because it plays the battle; the checks of the window and the energy must
    // come before it.
    if (event && event->isEventOpen(m_Reach.now()) == WINDOW_OPEN && me().DisplayEventEnergy() >= 1 &&
        once("event front", GameConfig::EVENT_BATTLE_FRONT_LV_LIMIT, [&](const char* what) {
            return outing<CmdStartSpecialEventStageBattle>(what, 0,
                                                           [&](auto& go) { enlist(go), go.EventId = event->Id; });
        }))
        return true;
    if (me().Level < GameConfig::STAR_WAR_LV_LIMIT || mine().dailyStatusInfo.StageStarWarPlayRemainCount < 1)
        return false;
    std::vector<std::shared_ptr<NetFriendInfo>> friends;
    // A sortie needs two friends who have a leader machine, and the first two found are taken.
    for (const auto& one : mine().friendInfoGroup.GetNetObjectList())
        if (friends.size() < 2 && one->LeaderUnit) friends.push_back(one);
    if (friends.size() < 2) return false;
    for (const EventStageData& window : state().EventStageDataList) {
        StageInfo* stage = StaticResManager::GetInfoByID<StageInfo>(window.EventStageId);
        if (!stage || stage->stageType != StageType::StarWarStage || !isInWindow(window.StartTime, window.EndTime))
            continue;
        state().battleStageInfo = stage;
        const auto party = mine().GetCurrentPartyInfo();
        // The friends go into the runtime data, while the command names only his own leader and
        // leaves the other two seats at 0. The first open sortie decides the result; later windows
        // aren't tried.
        return state().SetStarWarBattleInfo(friends) &&
               outing<CmdStartEventStage>("sorties", stage->stageId, [&](auto& go) {
                   go.StageId = stage->stageId;
                   go.CharInfoIds = {party->LeaderCharInfoId, 0, 0};
                   go.PilotInfoIds = {party->LeaderPilotInfoId, 0, 0};
               });
    }
    return false;
}
