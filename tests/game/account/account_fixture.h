/*
 * Starts an engine on a device in memory with small tables in place of the game's own, so that
 * tests can set account fields and ask the rules about them. The constructor fills the tables,
 * SetUp hands them to the manager and runs the engine before it fetches the account, and the
 * destructor drops them. Tests that add tables later hand them over again, force a reload and run
 * the engine once more.
 */
#pragma once
#include "engine/app/engine.h"
#include "engine/data/json.h"
#include "engine/device/memory_device.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/tables/item_info.h"
#include "game/tables/ships/ship_captain_info.h"
#include "game/tables/ships/ship_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/tables/units/unit_info.h"

#include <gtest/gtest.h>

// An empty account over small tables of its own: units 1001 to 1003 with 100 in each attribute and 10 more for each
// level, pilots 2001 and 2002 with 50 in each, items 3001 and 3145, ships 5001 and 5002 and the captain 6001.
struct AccountTest : testing::Test {
    AccountTest()
    {
        fill<CharInfoRes>(&CharInfoRes::charInfoArray, &CharInfo::charInfoId, {1001, 1002, 1003}, [](CharInfo& unit) {
            setAll(unit.initUnitAttrib, 100);
            setAll(unit.incUnitAttrib, 10);
            unit.maxStar = 7;
            unit.starShardCost = {10, 20, 30};
        });
        fill<PilotInfoRes>(&PilotInfoRes::pilotInfoArray, &PilotInfo::pilotInfoId, {2001, 2002}, [](PilotInfo& pilot) {
            setAll(pilot.initUnitAttrib, 50);
            pilot.rare = 2;
            pilot.maxStar = 6;
        });
        fill<ItemInfoRes>(&ItemInfoRes::itemInfoArray, &ItemInfo::itemInfoId, {3001, 3145}, [](auto&) {});
        fill<ShipInfoRes>(&ShipInfoRes::shipInfoArray, &ShipInfo::shipInfoId, {5001, 5002}, [](auto&) {});
        fill<ShipCaptainInfoRes>(&ShipCaptainInfoRes::shipCaptainInfoArray, &ShipCaptainInfo::shipCaptainInfoId, {6001},
                                 [](auto&) {});
    }
    ~AccountTest() override { tables.dropTemplate(); }
    void SetUp() override
    {
        GameConfig::EnableOnlineMode = true;
        manager.useTables(tables);
        // The objects behind I() are fetched after this run; until then account and state are
        // null.
        engine.run(0.1);
        account = InventoryNet::I();
        state = RuntimeDataManager::I();
        // A fixed noon, so that results don't depend on when the tests run.
        state->ServerDateTime = Date(2026, 5, 4, 12);
    }

    static void setAll(UnitAttrib& attributes, int value)
    {
        for (int UnitAttrib::*attribute : UnitAttrib::SIX) attributes.*attribute = value;
    }

    template<class Table, class Info>
    void fill(std::vector<Ref<Info>> Table::*records, auto id, std::vector<int> ids, auto prepare)
    {
        // Each call makes a table of its own with one record for each id. The id is set before
        // prepare runs, so prepare may derive other values from it.
        SceneObject& object = SceneObject::makeTemplate("table", &tables);
        Table& table = object.add<Table>();
        for (int each : ids) {
            Info& info = SceneObject::makeTemplate("record", &object).template add<Info>();
            info.*id = each;
            prepare(info);
            (table.*records).push_back(&info);
        }
    }

    // The order matters: the engine is given the phone, and the objects below are made once the
    // engine exists.
    MemoryDevice phone;
    Engine engine{phone};
    SceneObject& tables = SceneObject::makeTemplate("tables");
    StaticResManager& manager = SceneObject::make("Tables").add<StaticResManager>();
    InventoryNet* account = nullptr;
    RuntimeDataManager* state = nullptr;
};
