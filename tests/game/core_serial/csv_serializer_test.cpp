/*
 * Writes described structs to tab-separated tables and reads them back, with a map standing in for
 * the disk. A struct becomes one row, with nested structs flattened into dotted columns, while a
 * list goes to a table of its own whose rows repeat the keys of their owners. Reading works the
 * other way: the caller sets the key field, and DeserializeUpdate() finds the row by it and then
 * collects the list rows. Tables already written or opened are kept in the serializer, so the
 * source is asked for a file once.
 */
#include "game/core/serial/engine_csv_serializer.h"

#include "engine/app/engine.h"
#include "engine/data/date.h"
#include "engine/math/box.h"
#include "engine/math/color.h"
#include "engine/math/curve.h"
#include "game/tables/stages/stage_info.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::Pair;

struct Dock {
    int number = 0;
    std::vector<std::string> cranes;
    DESCRIBED(Dock)
};
DESCRIBE(Dock) { FIELDS(number, cranes); }
// Makes number the key of a dock under the column name "No". Rows of docks-cranes need it to tell
// which dock of a harbour they belong to.
static const CSVKeyFieldAttribute s_DockKey(Dock::type, "number", "No");

struct Harbour {
    std::string name;
    Date founded;
    Dock main;
    std::vector<Dock> docks;
    std::vector<int> depths;
    std::vector<std::vector<int>> map;
    int visitors = 0;
    int id = 0;
    DESCRIBED(Harbour)
};
DESCRIBE(Harbour)
{
    FIELDS(name, founded, main, docks, depths, map);
    // Run-time fields get no column, and reading leaves their value as it was.
    RUN_TIME_FIELDS(visitors);
    FIELDS(id);
}
static const CSVKeyFieldAttribute s_HarbourKey(Harbour::type, "id");

// A type that contains a list of itself. Headers are made from the types even when lists are
// empty, so that walk must stop here instead of descending forever.
struct Tree {
    std::vector<Tree> branches;
    DESCRIBED(Tree)
};
DESCRIBE(Tree) { FIELDS(branches); }

struct Tables : testing::Test {
    // The map is sorted by name, which lets ElementsAre() list the files in a fixed order; '-'
    // sorts before '.', so list tables precede their owner's.
    std::map<std::string, std::string> files;
    int opened = 0;

    void write(const CSVSerializer& from)
    {
        from.WriteAllFiles("t/", ".txt", [this](const std::string& name, std::string_view text) {
            files[name] = text;
            return true;
        });
    }
    // Counts requests, not successes: a missing file also raises opened. The empty optional is
    // what tells the serializer that a file cannot be read.
    void open(CSVSerializer& into)
    {
        into.SetReadFileSource("t/", ".txt", [this](const std::string& name) -> std::optional<std::string> {
            ++opened;
            if (!files.contains(name)) return {};
            return files[name];
        });
    }
};

TEST_F(Tables, HoldRecordsAndTheirLists)
{
    const Harbour oru{"Oru", Date(2020, 1, 2), {9, {"x"}}, {{1, {"a", "b"}}, {2, {}}}, {5, 7}, {{1}}, 3, 4};
    const Harbour empty{.name = "Demm", .id = 6};
    CSVSerializer serializer;
    serializer.Serialize(oru);
    serializer.Serialize(empty);
    write(serializer);
    // The key column comes first although id is described last. The main dock is a single one, so
    // its cranes need just the harbour's id, while cranes of listed docks carry id and No. The
    // nested list map appears nowhere, and the harbour without lists adds a row to its own table
    // alone.
    EXPECT_THAT(files,
                ElementsAre(Pair("t/Harbour-depths.txt", "id\titem\r\n4\t5\r\n4\t7\r\n"),
                            Pair("t/Harbour-docks-cranes.txt", "id\tNo\titem\r\n4\t1\ta\r\n4\t1\tb\r\n"),
                            Pair("t/Harbour-docks.txt", "id\tNo\r\n4\t1\r\n4\t2\r\n"),
                            Pair("t/Harbour-main-cranes.txt", "id\titem\r\n4\tx\r\n"),
                            Pair("t/Harbour.txt", "id\tname\tfounded\tmain.No\r\n4\tOru\t01/02/2020 00:00:00\t9\r\n"
                                                  "6\tDemm\t01/01/0001 00:00:00\t0\r\n")));

    // The id selects the record. The depth given here must be replaced, not added to, and visitors
    // must survive.
    Harbour read{.depths = {1}, .visitors = 8, .id = 4};
    CSVSerializer reader;
    open(reader);
    reader.DeserializeUpdate(read);
    EXPECT_EQ(read.name, "Oru");
    EXPECT_EQ(read.founded, oru.founded);
    EXPECT_EQ(read.main.cranes, oru.main.cranes);
    ASSERT_EQ(read.docks.size(), 2u);
    EXPECT_EQ(read.docks[0].cranes, oru.docks[0].cranes);
    // A dock without crane rows is an empty list, not an error.
    EXPECT_TRUE(read.docks[1].cranes.empty());
    EXPECT_EQ(read.depths, oru.depths);
    EXPECT_EQ(read.visitors, 8);

    read.id = 6;
    reader.DeserializeUpdate(read);
    EXPECT_TRUE(read.depths.empty());
    // Five tables, opened once each: the second harbour came from what the reader had kept.
    EXPECT_EQ(opened, 5);
}

TEST_F(Tables, OfEmptyListsHaveTheirHeaders)
{
    CSVSerializer serializer;
    serializer.Serialize(Harbour{.id = 1});
    serializer.Serialize(Tree());
    write(serializer);
    EXPECT_EQ(files["t/Harbour-depths.txt"], "id\titem\r\n");
    EXPECT_EQ(files["t/Harbour-docks-cranes.txt"], "id\tNo\titem\r\n");

    // What was written is there without its files.
    open(serializer);
    Harbour read{.depths = {1}, .id = 1};
    serializer.DeserializeUpdate(read);
    EXPECT_TRUE(read.depths.empty());
    EXPECT_EQ(opened, 0);
}

TEST_F(Tables, SayWhatTheyLack)
{
    const auto errorOf = [this](int id) -> std::string {
        CSVSerializer reader;
        open(reader);
        Harbour harbour{.id = id};
        try {
            reader.DeserializeUpdate(harbour);
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(errorOf(1), "cannot read t/Harbour.txt");
    files["t/Harbour.txt"] = "name\r\nOru\r\n";
    EXPECT_EQ(errorOf(1), "key field(s) missing in t/Harbour.csv");
    files["t/Harbour.txt"] = "id\tname\r\n1\tOru\r\n1\tDemm\r\n";
    // Two rows share the id 1, yet asking for it gets past the record and fails later, at the
    // first list file. Columns missing from the file, such as founded, are no error either.
    EXPECT_EQ(errorOf(2), "record not found in t/Harbour.csv key fields [id], value [2]");
    EXPECT_EQ(errorOf(1), "cannot read t/Harbour-main-cranes.txt");

    Harbour harbour;
    EXPECT_THROW(CSVSerializer().DeserializeUpdate(harbour), std::logic_error);
    CSVSerializer writer;
    writer.Serialize(harbour);
    // A callback that returns false turns into an exception, so a failed write is not lost.
    EXPECT_THROW(writer.WriteAllFiles("", "", [](auto&, auto) { return false; }), std::runtime_error);
}

struct Lamp {
    Color light;
    Color32 paint;
    Box reach;
    Matrix4 place{1};
    Curve flicker;
    Date lit;
    std::shared_ptr<Dock> dock = std::make_shared<Dock>();
    DESCRIBED(Lamp)
};
DESCRIBE(Lamp) { FIELDS(light, paint, reach, place, flicker, lit, dock); }

TEST_F(Tables, HoldTheValueTypesOfSpace)
{
    Lamp lamp;
    lamp.light = {1, 0.5f, 0, 1};
    lamp.paint = {1, 2, 3, 4};
    lamp.reach = {{1, 2, 3}, {4, 5, 6}};
    // The matrix is indexed by column, then row, so this is m03, the x of the translation. The
    // columns of the table follow the same order, four rows at a time.
    lamp.place[3][0] = 7;
    // A key holds time, value, tangent in, tangent out and mode. The first one leaves out the
    // mode, which is written as 0.
    lamp.flicker = Curve({{0, 1, 0, 2}, {1, 3, 2, std::numeric_limits<float>::infinity(), 5}});
    lamp.flicker.after = WrapMode::Loop;
    lamp.dock->number = 3;
    EngineCSVSerializer serializer;
    serializer.Serialize(lamp);
    write(serializer);
    // A lamp has no key, so neither table has a key column. Unlike founded in Harbour, the date
    // lit gets no column from this serializer.
    EXPECT_EQ(
        files["t/Lamp.txt"],
        "light.r\tlight.g\tlight.b\tlight.a\tpaint.r\tpaint.g\tpaint.b\tpaint.a\t"
        "reach.m_Center.x\treach.m_Center.y\treach.m_Center.z\treach.m_Extent.x\treach.m_Extent.y\treach.m_Extent.z\t"
        "place.m00\tplace.m10\tplace.m20\tplace.m30\tplace.m01\tplace.m11\tplace.m21\tplace.m31\t"
        "place.m02\tplace.m12\tplace.m22\tplace.m32\tplace.m03\tplace.m13\tplace.m23\tplace.m33\t"
        "flicker.preWrap\tflicker.postWrap\tdock.No\r\n"
        "1\t0.5\t0\t1\t1\t2\t3\t4\t1\t2\t3\t4\t5\t6\t1\t0\t0\t0\t0\t1\t0\t0\t0\t0\t1\t0\t7\t0\t0\t1\t8\t2\t3\r\n");
    EXPECT_EQ(files["t/Lamp-flicker-keys.txt"],
              "time\tvalue\tin\tout\tmode\r\n0\t1\t0\t2\t0\r\n1\t3\t2\tInfinity\t5\r\n");

    EngineCSVSerializer reader;
    open(reader);
    Lamp read;
    reader.DeserializeUpdate(read);
    EXPECT_EQ(read.paint, lamp.paint);
    EXPECT_EQ(read.reach, lamp.reach);
    EXPECT_EQ(read.place, lamp.place);
    EXPECT_EQ(read.flicker.keys()[1].outTangent, lamp.flicker.keys()[1].outTangent);
    EXPECT_EQ(read.flicker.after, WrapMode::Loop);
    EXPECT_EQ(read.dock->number, 3);

    // A null pointer has no fields to flatten, so it is refused instead of written as blanks.
    lamp.dock = nullptr;
    EXPECT_THROW(serializer.Serialize(lamp), std::invalid_argument);
}

TEST_F(Tables, OfStagesGoByTheirIds)
{
    Engine engine;
    auto& stage = SceneObject::make("stage").add<StageInfo>();
    EngineCSVSerializer serializer;
    open(serializer);
    for (int id : {10101, 10102}) {
        stage.stageId = id;
        stage.timeLimit = id * 2;
        // One component serves for two records, since the values are taken at the call. Afterwards
        // it holds 20204, so the 20202 read below must come from the row of stage 10101.
        serializer.Serialize(stage);
    }
    stage.stageId = 10101;
    serializer.DeserializeUpdate(stage);
    EXPECT_EQ(stage.timeLimit, 20202);
}
