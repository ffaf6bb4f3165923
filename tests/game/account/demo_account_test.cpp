#include "game/core_tables/tables_fixture.h"

#include "game/account/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/tables/item_info.h"
#include "game/core/tables/pilot_info.h"
#include "game/core/tables/stage_info.h"
#include "game/core/tables/unit_info.h"
#include "game/ui/events/event_records.h"

TEST_F(GameTables, GiveAnAccountToAGameWithoutAServer)
{
    GameConfig::EnableOnlineMode = false;
    InventoryNet& account = *InventoryNet::I();
    int told = 0;
    account.playerInfo.infoUpdated.add([&] { ++told; });
    engine.run(0.1);
    ASSERT_TRUE(account.loadFinished);
    EXPECT_EQ(told, 1);

    // Everybody whom the account names is in the tables, and who is seated is owned.
    EXPECT_EQ(account.partyGroup.GetNetObjectCount(), 5);
    const auto party = account.GetCurrentPartyInfo();
    for (int id : party->EnumCharInfoId())
        EXPECT_TRUE(account.GetUnitInfo(id) && account.GetUnitInfo(id)->isUnlocked()) << id;
    for (int id : party->EnumPilotInfoId())
        EXPECT_TRUE(account.GetPilotInfo(id) && account.GetPilotInfo(id)->isUnlocked()) << id;
    for (int id : {1004, 1009, 1032, 1050, 1157}) EXPECT_TRUE(StaticResManager::GetInfoByID<CharInfo>(id)) << id;
    for (int id : {3007, 3012, 3021, 3029, 3030, 3115}) EXPECT_GT(account.GetItemQty(id), 0) << id;
    for (int id : {10101, 100001}) EXPECT_TRUE(StaticResManager::GetInfoByID<StageInfo>(id)) << id;
    EXPECT_FALSE(account.GetUnitInfo(1157)->isUnlocked());

    RuntimeDataManager& state = *RuntimeDataManager::I();
    EXPECT_TRUE(state.SetDefaultBattleInfo());
    EXPECT_GT(account.GetCurrentPartyBattlePoint(), 0);
    EXPECT_TRUE(account.IsTutorialPassed(1));
    EXPECT_EQ(account.GetSpecialEventMaxDamage(), 0);
    EXPECT_TRUE(state.AccumulatePaymentData->IsRunning() && state.AccumulatePaymentData->CanReward());
    EXPECT_TRUE(state.EventCenterDataList.at(0)->IsRunning());
    EXPECT_EQ(state.DayContinueRechargeData->PrizeDatas.at(1).PrizeDatas.at(0).GetTypeEnum(),
              ResourceDataEnum::PIBOCOIN);
}
