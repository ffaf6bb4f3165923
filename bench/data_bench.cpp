/*
 * Times reading and writing of described records beside bare parsing, hashing or scanning of the
 * same text. objects() and table() tell the same 10,000 units in two shapes: a list of objects
 * with names, and rows under one header. The fields listed for StoredUnit steer both the writing
 * of the texts and the reading back.
 */
#include "engine/crypto/digest.h"
#include "engine/data/date.h"
#include "engine/data/records.h"

#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

// Each measure beside its limit: what a bare library needs for the same text.

namespace {
struct StoredUnit {
    int InfoId = 0;
    int Level = 0;
    int Star = 0;
    int64_t OwnerId = 0;
    bool IsLocked = false;
    std::string Nickname;
    DESCRIBED(StoredUnit)
};
// A field left out here would be missing from the JSON and from the table's header as well.
DESCRIBE(StoredUnit) { FIELDS(InfoId, Level, Star, OwnerId, IsLocked, Nickname); }

// The values stand in the order of the members. Unit 77 gets InfoId 1077, Level 77, Star 5,
// OwnerId 140737488355405 and is not locked. OwnerId needs more than 32 bits, so reading has to
// handle long numbers too.
StoredUnit unit(int number)
{
    return {1000 + number,   number % 100,
            number % 6,      140737488355328 + number,
            number % 2 == 0, "Lantern of the Reach " + std::to_string(number)};
}

struct Units {
    std::vector<StoredUnit> List;
    DESCRIBED(Units)
};
DESCRIBE(Units) { FIELDS(List); }

// A reply of 1 MB with 10,000 records.
std::string objects()
{
    Units units;
    for (int i = 0; i < 10'000; ++i) units.List.push_back(unit(i));
    return toJson(units);
}

std::string table()
{
    // The header takes its names from the described fields, and the cells come from the object
    // that toJson writes. Both must have the same order, or values would land under the wrong
    // names.
    Json rows = Json::array(), header = Json::array();
    for (const Field& field : StoredUnit::type().fields()) header.append(std::string(field.name));
    rows.append(header);
    for (int i = 0; i < 10'000; ++i) {
        StoredUnit made = unit(i);
        Json row = Json::array();
        // Cells are text, numbers included, and flags become "1" and "0".
        for (Json value : Json::parse(toJson(made)))
            row.append(value.text() == "true" ? "1" : value.text() == "false" ? "0" : value.text());
        rows.append(row);
    }
    return rows.write();
}
}

static void ReplyIntoRecords(benchmark::State& state)
{
    std::string text = objects();
    for (auto _ : state) {
        // New in each pass, so the growing of the list is part of the measure, as is the parsing.
        Units units;
        readRecord(Json::parse(text), units);
        benchmark::DoNotOptimize(units.List.back().InfoId);
    }
}
BENCHMARK(ReplyIntoRecords)->Unit(benchmark::kMillisecond);

static void ReplyIntoRecords_Limit(benchmark::State& state)
{
    std::string text = objects();
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(text.data(), text.size());
        benchmark::DoNotOptimize(document.MemberCount());
    }
}
BENCHMARK(ReplyIntoRecords_Limit)->Unit(benchmark::kMillisecond);

static void TableIntoRecords(benchmark::State& state)
{
    std::string text = table();
    for (auto _ : state) benchmark::DoNotOptimize(readTable<StoredUnit>(Json::parse(text)).size());
}
BENCHMARK(TableIntoRecords)->Unit(benchmark::kMillisecond);

static void TableIntoRecords_Limit(benchmark::State& state)
{
    std::string text = table();
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(text.data(), text.size());
        // Size() suits this text, whose outermost value is an array; the text of objects() is an
        // object, hence MemberCount() there.
        benchmark::DoNotOptimize(document.Size());
    }
}
BENCHMARK(TableIntoRecords_Limit)->Unit(benchmark::kMillisecond);

static void RecordSigned(benchmark::State& state)
{
    // A pass writes the record and then hashes it; the limit hashes text that was written
    // beforehand.
    StoredUnit sent = unit(77);
    for (auto _ : state) benchmark::DoNotOptimize(md5(toJson(sent)));
}
BENCHMARK(RecordSigned);

static void RecordSigned_Limit(benchmark::State& state)
{
    std::string text = toJson(unit(77));
    for (auto _ : state) benchmark::DoNotOptimize(md5(text));
}
BENCHMARK(RecordSigned_Limit);

static void DateRead(benchmark::State& state)
{
    const char* text = "2026-03-09 04:05:06";
    for (auto _ : state) benchmark::DoNotOptimize(Date::parse(text, Date()));
}
BENCHMARK(DateRead);

static void DateRead_Limit(benchmark::State& state)
{
    const char* text = "2026-03-09 04:05:06";
    for (auto _ : state) {
        int year, month, day, hour, minute, second;
        // sscanf answers how many fields it has filled, 6 for this text; using that answer keeps
        // the call from being dropped.
        benchmark::DoNotOptimize(sscanf(text, "%d-%d-%d %d:%d:%d", &year, &month, &day, &hour, &minute, &second));
    }
}
BENCHMARK(DateRead_Limit);
