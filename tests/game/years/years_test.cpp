/*
 * Plays random lives: the test's loop brings in a player, gives him up to eleven deeds and lets
 * him go, until the server's clock has run its days or something has failed. Purchases look up
 * what is open and affordable, then send a command together with its price and, for some, the
 * gain. Random requests take their fields from one shared set of wishes, which makeWishes must
 * renew before commands are made with fill. Deeds that open a battle to be reported hand over to
 * fight.
 */
#include "life.h"

#include "engine/data/records.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/fortress.h"
#include "game/account/events/eggs.h"
#include "game/account/events/event_records.h"
#include "game/account/pibo_exchange.h"
#include "game/net/every_command.h"
#include "game/prizes/exchange_shop.h"
#include "game/tables/gift_info.h"
#include "game/tables/stages/stage_info.h"

// Thirty players live for months on one server. They take turns at one game, buy, pay and fight, follow its red dots,
// and try everything else at random: guilds are founded, dissolved and left in the middle of a war. Fights last into
// the next day, and some players stay away for weeks. What must always hold stands at the top of life.cpp; whoever
// breaks a law is told with his last deeds. With another seed, and for longer:
//
//     SEED=17 DAYS=365 ./test Years
class Years : public Life {
protected:
    // ---- what he buys, for the price on its card

    template<class Command>
    void shop(ShopPanelType type)
    {
        // What is bought, locked or too dear is dropped first, and one of the rest is picked. With
        // nothing left anyOf gives null and no command goes out.
        const ExchangeShop shop(type);
        std::vector<ShopGoods> goods = shop.Goods();
        std::erase_if(
            goods, [&](const auto& one) { return shop.IsBought(one) || shop.IsLocked(one) || !canPay(of(one.Costs)); });
        if (const ShopGoods* one = anyOf(goods))
            does<Command>([&](auto& buy) { buy.ShopId = one->Id; }, {of(one->Costs), of(one->Goods)});
    }
    template<class Command>
    void refresh(ShopPanelType type)
    {
        // The price is worked out before the command goes out, so the deal holds what the shop
        // asked at that moment.
        const Things price = coins(ExchangeShop(type).RefreshPrice());
        if (canPay(price)) does<Command>([](auto& shop) { shop.IsPayRefresh = true; }, {price});
    }
    void buyPackage()
    {
        // A copy of the list, so erasing from it leaves the player's state alone. The shared
        // pointers keep the chosen package alive even if a reply replaces the list.
        std::vector<std::shared_ptr<ComboGiftData>> open = state().ComboGiftDataList;
        std::erase_if(open, [&](const auto& one) { return !one->CanBuy() || !canPay(coins(one->RealPibocoinCost)); });
        if (const auto* one = anyOf(open))
            does<CmdActivityBuyComboGift>([&](auto& buy) { buy.ComboGiftId = (*one)->ComboGiftId; },
                                          {coins((*one)->RealPibocoinCost), of((*one)->PrizeDatas)});
    }
    void openEggs()
    {
        // isFree reads isPibo, so their order in this declaration matters. Pibocoin draws are free
        // while today's count lasts, cash draws once their next free time has come.
        const bool isPibo = chance(60), isFree = isPibo ? today().DrawEggPibocoinRemainCount > 0
                                                        : today().GetNextFreeCashDrawEggTime() <= serverTime();
        // A free draw is one egg at price 0, a paid one is 1 or 10 eggs. The 0 goes through canPay
        // and the deal like any other price, so free draws need no branch of their own.
        const int eggs = isFree || chance(50) ? 1 : 10, price = isFree ? 0 : Eggs::priceOf(isPibo, eggs);
        const Things cost = isPibo ? coins(price) : cash(price);
        if (!canPay(cost)) return;
        const auto open = does<CmdDrawEgg>(
            [&](auto& draw) {
                draw.DrawType = isPibo ? "pibocoin" : "cash", draw.IsFreeDraw = isFree, draw.DrawCount = eggs;
            },
            {cost});
        // Cash eggs stay out of this count, and so does a draw that did not succeed.
        if (open && isPibo) count("EGGS", eggs);
    }
    void openEggsOfTheSeason()
    {
        const Things price = coins(Eggs::priceOf(true, 10));
        for (const auto& season : state().TimedDrawEggDataList) {
            // Whether he can pay is asked anew for each season, since the ten eggs of the one
            // before may have used up his coins.
            if (!season->IsRunning() || !canPay(price)) continue;
            count("EGGS OF THE SEASON", 10);
            const auto which = [&](auto& draw) { draw.TimedDrawEggId = season->TimedDrawEggId, draw.DrawCount = 10; };
            if (does<CmdTimedDrawEgg>(which, {price})) count("EGGS", 10);
        }
    }
    void buyEnergy()
    {
        // Refills already used today are the daily limit of his VIP level less what remains: with
        // a limit of 5 and 3 left, energyPrice is asked with 2.
        const int refills = StaticResManager::GetInfoByID<VIPInfo>(player().VipLevel)->piboToEnergyDailyLimit -
                            today().ExchangeEnergyRemainCount;
        const Things price = coins(PiboExchange::energyPrice(refills));
        const auto fill = [](auto& data) { data.RequestType = ExchangePiboData::ExchangeType::ENERGY; };
        if (today().ExchangeEnergyRemainCount > 0 && canPay(price) && does<CmdExchangePibo>(fill, {price}))
            count("ENERGY", 1);
    }

    // ---- money. The store says that it has it at once, later, or never.

    void pay()
    {
        // A payment goes through order, store and validation, and may stop early: before it is
        // paid, or after it is noted in paid, where a later askForPaid picks it up.
        std::vector<ItemmallData> products = state().ItemmallDataList;
        std::erase_if(products, [&](const auto& one) { return one.Rmb == 0 || isBoughtOut(one); });
        const ItemmallData* product = anyOf(products);
        // Without a store the order itself is sent with ForcePurchased. With one, the order counts
        // as paid only after the call to /paid below.
        const bool hasStore = chance(50);
        const auto order = does<CmdOrderPayment>(
            [&](auto& order) { order.ItemmallId = product->Id, order.ForcePurchased = !hasStore; });
        if (!order || (hasStore && chance(20))) return;
        const std::string id = order->Result().OrderId;
        if (hasStore) server.answer("/paid?" + id);
        // Noted before the next return, or askForPaid would not know of this order.
        me().paid[id] = product->Id;
        if (chance(40)) return; // the game is closed before it has asked
        if (chance(20)) wait();
        credit({id}, [&](const Deal& deal) {
            return bool(does<CmdValidatePayment>([&](auto& paid) { paid.OrderId = id; }, deal));
        });
    }
    void askForPaid()
    {
        // CmdCheckPayment is sent without order ids, so all orders noted as paid are handed to
        // credit together.
        std::vector<std::string> orders;
        for (const auto& [id, product] : me().paid) orders.push_back(id);
        credit(orders, [&](const Deal& deal) { return bool(does<CmdCheckPayment>({}, deal)); });
    }

    // ---- fights

    static std::vector<int> units(size_t most = 3)
    {
        // Takes the first unlocked units in the group's order: with five unlocked and the default
        // of 3, the first three.
        std::vector<int> ids;
        for (const auto& unit : account().unitGroup.GetNetObjectList())
            if (unit->isUnlocked() && ids.size() < most) ids.push_back(unit->CharInfoId);
        return ids;
    }
    // On the road, in the fortress, or one that is open today.
    void playStage()
    {
        std::vector<Ref<StageInfo>> open = StaticResManager::GetInfoList<StageInfo>();
        // Fortress waves have running stage ids, so the current number is an offset: at 4, the
        // stage is FIRST_FORTRESS_WAVE + 4.
        const int wave = FIRST_FORTRESS_WAVE + account().statusInfo.FortressCurWaveNum;
        // Drops what he could not start now: stages that are neither normal nor the current wave,
        // hard ones played out for today, and those whose requirement or energy he lacks. A hard
        // stage without a history counts as not played out.
        std::erase_if(open, [=](const Ref<StageInfo>& stage) {
            const auto history = account().GetStageHistory(stage->stageId);
            const bool isOpen = stage->stageType == StageType::Normal || stage->stageId == wave;
            const bool isSpent =
                stage->hardMode && history && history->HardModeDayPlayCount >= GameConfig::HardModeDefaultPlayCount;
            return !isOpen || isSpent || account().IsStageRequirementPass(*stage) != 1 ||
                   stage->energyCost > player().DisplayEnergy();
        });
        if (open.empty()) return;
        // Leans towards the last open stage in the table's order; an even draw over a long list
        // would seldom reach it.
        const int stage = open[chance(60) ? open.size() - 1 : size_t(any(int(open.size())))]->stageId;
        if (does<CmdStartStage>([&](auto& go) { go.StageId = stage, go.CharInfoIds = units(); })) fight();
    }
    void playArena()
    {
        const auto arena = does<CmdPvpGetDetail>();
        if (!arena || today().PvpBattleRemainCount < 1 ||
            serverTime() < dateOrPast(today().PvpBattleLastTime) + Span::ofMinutes(ARENA_REST))
            return;
        // The size of the team depends on his level and also sets the expected coins: three units
        // bring 3 * ARENA_COINS_EACH, reckoned before the attack is sent.
        const std::vector<int> team = units(size_t(GameConfig::GetPvpLevelTeamUnitCount(player().Level)));
        if (const PvpTeamDetail* other = anyOf(arena->Result().m_EnemyData))
            does<CmdPvpActionAttack>(
                [&](auto& go) { go.TargetFriendCode = other->PlayerFriendCode, go.CharInfoIds = team; },
                {{}, items(GameConfig::PVP_POINT_ITEMID, ARENA_COINS_EACH * int(team.size()))});
    }
    template<class Start>
    void strike()
    {
        // Start must be a command whose data has CharInfoIds. A fight follows only when the
        // attempt succeeds.
        const auto start = std::make_shared<Start>();
        start->Data().CharInfoIds = units();
        if (tries(start)) fight();
    }
    // One joins before it begins.
    void goToWar()
    {
        const Round war = contestOf("FactionWar").round(server.realm);
        if (war.phase > 0 || !does<CmdPrepareFactionWar>([](auto& team) { team.CharInfoIds = units(); })) return;
        // Lands 1 to 600 seconds after phase 1 begins, as any(600) gives 0 to 599. With the
        // beginning 7200 seconds away and a draw of 299, he moves on by 7500.
        pass(war.begin(1) - server.realm.now() + 1 + any(600));
        if (does<CmdStartFactionWarFight>()) fight();
    }

    // ---- everything else

    // A request that may make sense now, or not.
    static void fill(const Type& type, void* data) { readRecord(*s_Wishes, type, data); }
    void makeWishes()
    {
        // One object serves all commands, so a field name has the same value in each of them. What
        // must fit the moment, such as the battle and the stage, is read afresh on each call.
        const auto battle = state().battleRecord;
        int other = std::as_const(server.realm).account(1 + any(PLAYERS))->friendCode();
        // Rather a player of his guild; neighbours come after them.
        if (const int id = server.realm.guildOf(player().FriendCode); id && chance(50)) {
            // Picks among the first four members at most, so that players of one guild keep
            // meeting the same few. In a guild of two the draw is any(2).
            const auto& members = std::as_const(server.realm).guilds.at(id).members;
            other = std::next(members.begin(), any(std::min(int(members.size()), 4)))->first;
        }
        Json wishes =
            object({{"Nickname", "Lin"},
                    {"Message", "Hello"},
                    {"GuildName", "Crew " + std::to_string(any(1'000'000))},
                    {"BattleRecordId", battle ? battle->battleRecordId : 0},
                    {"StageId", mine().stage},
                    {"DamageDeal", 100'000 + any(5'000'000)}, // more than any neighbour, so that places are known
                    {"TargetFriendCode", other},
                    {"BindInviteCode", Realm::inviteCodeOf(other)}});
        Json team = Json::array();
        for (const int unit : units()) team.append(unit);
        wishes.add("CharInfoIds", team);
        // Single units are drawn from up to 99 unlocked ones, not just from the team above.
        const std::vector<int> all = units(99);
        for (const char* field : {"CharInfoId", "CharInfoIdA", "FaceIconId"}) wishes.add(field, *anyOf(all));
        const auto& guilds = std::as_const(server.realm).guilds;
        wishes.add("GuildId", std::next(guilds.begin(), any(int(guilds.size())))->first);
        // Each row holds field names, the first value and how many values there are: RankDiff with
        // -1 and 3 gives -1, 0 or 1. A count of 1 fixes the value, so the player with id 7 asks
        // for BossIndex 7 % 3 * 3 = 3 each time.
        const std::tuple<const char*, int, int> NUMBERS[] = {
            {"GroupId Day LoginDay ContinueDays VipLevel Type Mode", 0, 8}, // so many values, from the first one on
            {"RewardIndex HardMode UsePibocoin IsAccept RecruitSetting", 0, 3},
            {"PlanetId SupplyTypeId EventGiftId", 1, 8},
            {"PlayCount DrawCount", 1, 2},
            {"ShopId ItemmallId", 1, 48},
            {"ReqLevel", 0, 60},
            {"RankDiff", -1, 3},
            {"BossIndex", mine().id % 3 * 3, 1},
            {"RequirePibocoin TargetQuestPoint", 100, 1},
            {"ExpeditionId", 101, 12},
            {"ChapterId", 401, 4},
            {"TargetPlayerId", 200'000'001, 60},
            {"DamageRecord TotalDamage", 0, 1'000'000}};
        // Each field draws for itself, so two names in one row need not get the same number.
        for (const auto& [fields, from, many] : NUMBERS)
            for (const std::string& field : split(fields, " ")) wishes.add(field, from + any(many));
        s_Wishes = std::make_unique<Json>(wishes);
    }
    // Reports the fight in every way that there is; the server takes only the right one.
    void fight()
    {
        // Nothing is sent in this case, so the battle is still open when he turns to something
        // else.
        if (chance(8)) return; // he gives up
        chance(12) ? wait() : pass(60 + any(180));
        // Made after the time has passed, so that battle and stage are those of this moment.
        makeWishes();
        // A command belongs to a battle when the fields it sends include BattleRecordId. All of
        // these are tried in the table's order with the same wishes.
        for (const CommandRow& row : EVERY_COMMAND)
            if (const auto command = row.make(fill);
                row.sent && std::string_view(row.sent).find("BattleRecordId") != std::string_view::npos)
                tries(command);
    }
    void tryAnything()
    {
        // Signing in makes somebody else of him. The rest is done elsewhere, or gives what no reply tells.
        static const std::set<std::string> OTHERS{"Login",       "Enroll",       "ServerStatus",      "Itemmall",
                                                  "DrawEgg",     "PiboExchange", "UpgradeUnit",       "UpgradePilot",
                                                  "UpgradeShip", "PvpAction",    "UpgradeShipCaptain"};
        makeWishes();
        const CommandRow* row = nullptr;
        // A command outside the guilds is kept 40 times in 100 and otherwise drawn again. If a
        // quarter of the table were guild commands, they would come up 0.25 / (1 - 0.6 * 0.75), or
        // about 45 times in 100.
        do row = &EVERY_COMMAND[any(int(std::size(EVERY_COMMAND)))];
        while (chance(60) && !std::string_view(row->sent).starts_with("Guild ")); // where most players meet
        const auto command = row->make(fill);
        const std::string name = command->MethodName();
        // Of the controllers in OTHERS only exchangeItemmall gets through. The other three names
        // are barred whatever their controller. A barred pick is not drawn again; the turn simply
        // passes.
        if ((OTHERS.contains(command->CtrlName()) && name != "exchangeItemmall") || name == "SupplyReceive" ||
            name == "startExpeditionStrike" || name == "markTutorialPass")
            return;
        if (name == "Leave" && chance(90)) return; // or no guild would ever grow
        // Tells whether the command opened a battle: from 0 to 57 a fight follows, from 57 to 0
        // the battle has ended, and an unchanged 57 is an older one.
        const uint32_t before = mine().battle;
        if (tries(command) && mine().battle != before && mine().battle) fight();
    }

    // Six times in ten he sends a burst of 0 to 9 random requests, otherwise he does one deed from
    // the list. Each entry has the same odds, so playStage, which stands there twice, gets 2 of
    // 19.
    void doSomething()
    {
        using enum ShopPanelType;
        const std::function<void()> DEEDS[] = {
            [&] { shop<CmdActivityBuyDayShop>(Normal); },
            [&] { shop<CmdActivityBuyPvpShop>(Pvp); },
            [&] { shop<CmdActivityBuyGuildShop>(ShopPanelType::Guild); },
            [&] { shop<CmdActivityBuyRankTitleShop>(PlayerRankShop); },
            [&] { shop<CmdActivityBuyStarWarShop>(StarWar); },
            [&] { refresh<CmdActivityRefreshDayShop>(Normal); },
            [&] { buyPackage(); },
            [&] { openEggs(); },
            [&] { openEggsOfTheSeason(); },
            [&] { buyEnergy(); },
            [&] { pay(); },
            [&] { askForPaid(); },
            [&] { playStage(); },
            [&] { playStage(); },
            [&] { playArena(); },
            [&] { strike<CmdStartWorldBossFight>(); },
            [&] { strike<CmdStartXServerBossFight>(); },
            [&] { goToWar(); },
            [&] { followDots(); },
        };
        if (chance(60))
            for (int times = any(10); times > 0; --times) tryAnything();
        else
            DEEDS[any(int(std::size(DEEDS)))]();
    }

private:
    // Static because fill is, which is handed to the command table without an object. It is null
    // until the first makeWishes.
    static inline std::unique_ptr<Json> s_Wishes;
};

TEST_F(Years, ThirtyPlayersLiveForMonths)
{
    // The end is set once, on the server's clock and not the machine's: 100 days are 8,640,000
    // seconds. Only what moves that clock brings the loop nearer to it.
    for (const double end = server.realm.now() + setting("DAYS", 100) * 86400.0;
         server.realm.now() < end && !HasFailure();) {
        comesSomebody();
        // any(12) may be 0, and then he comes and leaves without a deed. After a failure he still
        // leaves before the outer loop stops.
        for (int deeds = any(12); deeds > 0 && !HasFailure(); --deeds) {
            doSomething();
            goesOn();
        }
        leaves();
    }
}
