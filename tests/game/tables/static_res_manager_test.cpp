/*
 * Tests the registry of tables with small made-up data: that there is one instance at a time, that
 * its tables stay while somebody holds them, and how a single table is read from JSON. The fixture
 * owns an engine and a root object, below which smallTables puts an item table. Tables handed to a
 * registry can be looked up only after the engine has run, so the tests run it between a change
 * and the checks that depend on it.
 */
#include "tables_fixture.h"

#include "engine/data/json.h"
#include "engine/scene/text_asset.h"
#include "game/tables/item_info.h"
#include "game/tables/units/unit_info.h"

struct TableRegistry : testing::Test {
    // This body runs before the members go, so the engine is still there to take the step that
    // follows the destruction.
    ~TableRegistry() override
    {
        tables.destroy();
        engine.step(0);
    }
    // Two items, one of them twice, and a gap between them.
    SceneObject& smallTables()
    {
        auto& items = SceneObject::makeTemplate("ItemInfoRes", &tables).add<ItemInfoRes>();
        // An id of 0 leaves a null entry. maxQty records the position: the first 3007 has 0, 3001
        // has 2 and the second 3007 has 3, which tells the twins apart.
        for (int id : {3007, 0, 3001, 3007}) {
            ItemInfo* item = id ? &SceneObject::makeTemplate("item", &items.object()).add<ItemInfo>() : nullptr;
            if (item) item->itemInfoId = id, item->maxQty = int(items.itemInfoArray.size());
            items.itemInfoArray.push_back(item);
        }
        return tables;
    }
    static size_t itemCount() { return StaticResManager::GetInfoList<ItemInfo>().size(); }

    Engine engine;
    // Members are initialised in order, so the engine stands before this object is made.
    SceneObject& tables = SceneObject::makeTemplate("tables");
};

TEST_F(TableRegistry, LivesOnceAndThroughScenes)
{
    // Has to come before the first call of I(), which makes a registry when there has been none.
    EXPECT_EQ(StaticResManager::GetInfoByID<ItemInfo>(3001), nullptr);
    EXPECT_EQ(engine.world().find("StaticResManager"), nullptr) << "looking something up makes no registry";

    StaticResManager* first = StaticResManager::I();
    ASSERT_TRUE(first);
    EXPECT_EQ(engine.world().find("StaticResManager"), &first->object());
    SceneObject& second = SceneObject::make("authored in the next scene");
    // A second registry gives way at once: its object is marked while the first stays the
    // instance.
    second.add<StaticResManager>();
    EXPECT_TRUE(second.isMarked());
    engine.run(0.1);
    EXPECT_EQ(StaticResManager::I(), first);
    EXPECT_TRUE(first->loadFinished) << "empty references load at once";

    first->object().destroy();
    engine.step(0);
    EXPECT_EQ(StaticResManager::I(), nullptr) << "only a scene brings the next one";
    StaticResManager& next = SceneObject::make("after the restart").add<StaticResManager>();
    EXPECT_EQ(StaticResManager::I(), &next);
}

TEST_F(TableRegistry, HoldsTheTablesWhileAnybodyDoes)
{
    StaticResManager& manager = SceneObject::make("registry").add<StaticResManager>();
    manager.useTables(smallTables());
    // Handing over the tables does not load them yet; the run that follows does.
    EXPECT_EQ(itemCount(), 0u);
    engine.run(0.1);

    // The order of the table, without its gap; of two records with one id the first.
    ASSERT_EQ(itemCount(), 2u);
    EXPECT_EQ(StaticResManager::GetInfoList<ItemInfo>()[0]->itemInfoId, 3007);
    // 0 is the position of the first 3007; the second would show 3.
    EXPECT_EQ(StaticResManager::GetInfoByID<ItemInfo>(3007)->maxQty, 0);
    EXPECT_EQ(StaticResManager::GetInfoByID<ItemInfo>(3002), nullptr);
    EXPECT_TRUE(StaticResManager::GetInfoList<CharInfo>().empty()) << "a table that is named nowhere";

    // The registry itself holds the tables once. The count goes from 1 to 2 and back to 1, so they
    // stay.
    manager.addLoadResRefCount();
    manager.freeRes();
    EXPECT_EQ(itemCount(), 2u) << "one who came and went takes nothing from the others";
    manager.ForceReloadResource();
    EXPECT_FALSE(manager.loadFinished);
    // A second reload while the first is unfinished: one run completes both, and the count of
    // holders stays as it was.
    manager.ForceReloadResource();
    engine.run(0.1);
    EXPECT_TRUE(manager.loadFinished);
    EXPECT_EQ(itemCount(), 2u);

    manager.addLoadResRefCount();
    // freeResLater returns a function, and the second pair of parentheses calls it, which gives
    // back the hold taken just before.
    manager.freeResLater()(); // as screens free what they have loaded
    EXPECT_EQ(itemCount(), 2u);
    // Gives up the last hold, and the lists are empty at once.
    manager.freeRes();
    EXPECT_EQ(itemCount(), 0u);
    // One call too many must do no harm, neither now nor in the run after it.
    manager.freeRes();
    engine.run(0.1);
}

TEST_F(TableRegistry, ReadsATableFromJson)
{
    StaticResManager::InfoRes<ItemInfo> table;
    // Just the row of column names: the version is not taken over either.
    table.LoadFromJson(Json::parse(R"({"version": 3, "infoList": [["itemInfoId"]]})"));
    EXPECT_EQ(table.m_VersionNumber, 0) << "a header alone is no table";
    // The first row names the columns, and the values come as strings. Of the four records two
    // remain: the second 3001 and the one with id 0 are dropped. The column "unknown" is passed
    // over, and "many" leaves maxQty at 1.
    table.LoadFromJson(Json::parse(R"({"version": 3, "infoList": [["itemInfoId", "maxQty", "showShop", "unknown"],
        ["3001", "99", "1", "x"], ["3001", "5", "0", "x"], ["0", "5", "0", "x"], ["3002", "many", "0", "x"]]})"));
    EXPECT_EQ(table.m_VersionNumber, 3);
    ASSERT_EQ(table.GetTInfoArray().size(), 2u);
    EXPECT_EQ(table.GetTInfoByID(3001)->maxQty, 99);
    EXPECT_TRUE(table.GetTInfoByID(3001)->showShop);
    EXPECT_EQ(table.GetTInfoByID(3002)->maxQty, 1) << "what fits no number leaves the default";
}
