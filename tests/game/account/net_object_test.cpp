/*
 * Pins down how a NetObjectGroup keeps records by their ObjectId and when it raises infoUpdated.
 * Adding is silent, an update tells once for the whole batch, and a record that rereads itself
 * from JSON tells through its group. Cloning a record is checked apart from any group.
 */
#include "game/account/net_object_group.h"

#include "expect_error.h"

#include <gtest/gtest.h>

namespace {
struct NetLampInfo : NetObject {
    int LampId = 0;
    int Oil = 5;
    int ObjectId() const override { return LampId; }
    DESCRIBED(NetLampInfo)
};
DESCRIBE(NetLampInfo) { FIELDS(LampId, Oil); }

std::shared_ptr<NetLampInfo> lamp(int id, int oil = 5)
{
    auto lamp = std::make_shared<NetLampInfo>();
    lamp->LampId = id;
    lamp->Oil = oil;
    return lamp;
}
}

TEST(AccountCollection, AddsOnceReplacesInPlaceAndTellsOncePerUpdate)
{
    NetObjectGroup<NetLampInfo> lamps;
    int told = 0;
    lamps.infoUpdated.add([&] { ++told; });
    EXPECT_TRUE(lamps.AddNetObject(lamp(2)));
    EXPECT_TRUE(lamps.AddNetObject(lamp(0)));
    // The id is taken, so the newcomer with 9 is refused and the old lamp stays.
    EXPECT_FALSE(lamps.AddNetObject(lamp(2, 9)));
    EXPECT_EQ(told, 0);
    // Of two lamps with id 2 the later one wins, in the place of the first: slot 0 ends with 8.
    lamps.UpdateNetObject({lamp(2, 7), lamp(3), lamp(2, 8)});
    EXPECT_EQ(told, 1);
    ASSERT_EQ(lamps.GetNetObjectCount(), 3);
    EXPECT_EQ(lamps.GetNetObjectList()[0]->Oil, 8);

    lamps.GetNetObject(0)->ReadFromJson(Json::parse(R"({"Oil":1,"Wick":2})"));
    EXPECT_EQ(told, 2);
    EXPECT_EQ(lamps.GetNetObject(0)->Oil, 1);
    lamps.GetNetObject(2)->ReadFromJson(Json::parse("{}")); // it replaced another and has no subscribers
    EXPECT_EQ(told, 2);
    // Lamp 2 is there, but a group built without true does not give up its records.
    EXPECT_FALSE(lamps.RemoveNetObject(2));
}

TEST(AccountCollection, RemovesAllOrNothing)
{
    NetObjectGroup<NetLampInfo> lamps(true);
    int told = 0;
    lamps.infoUpdated.add([&] { ++told; });
    // Runs before the counter and throws, so told grows only if the other listeners are still
    // called.
    lamps.infoUpdated.addFirst(nullptr, [] { throw std::runtime_error("a torn screen"); });
    for (int id : {1, 2, 3}) lamps.AddNetObject(lamp(id));
    EXPECT_FALSE(lamps.RemoveNetObject({1, 9}));
    EXPECT_EQ(told, 0);
    expectError("a torn screen");
    EXPECT_TRUE(lamps.RemoveNetObject({1, 1, 3}));
    // Spelled out because a bare {} could also mean the id 0. An empty list succeeds as well.
    EXPECT_TRUE(lamps.RemoveNetObject(std::vector<int>()));
    EXPECT_EQ(told, 2);
    EXPECT_EQ(lamps.GetNetObjectCount(), 1);
}

TEST(AccountCollection, ACloneIsOfTheSameClassAndFree)
{
    auto original = lamp(4, 3);
    auto copy = cloneOf(*original);
    copy->Oil = 1;
    EXPECT_EQ(original->Oil, 3);
    EXPECT_EQ(copy->LampId, 4);
}
