// What the game pays for its data beside what plain libraries cost. Each pair shares a text; read the figures as
// ratios.
#include "engine/crypto/digest.h"
#include "engine/data/date.h"
#include "engine/data/records.h"

#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

namespace {
struct Unit {
    int InfoId = 0;
    int Level = 0;
    int Star = 0;
    int64_t OwnerId = 0;
    bool IsLocked = false;
    std::string Nickname;
    DESCRIBED(Unit)
};
DESCRIBE(Unit) { FIELDS(InfoId, Level, Star, OwnerId, IsLocked, Nickname); }

Unit unit(int number)
{
    return {1000 + number,   number % 100,
            number % 6,      140737488355328 + number,
            number % 2 == 0, "Lantern of the Reach " + std::to_string(number)};
}

struct Units {
    std::vector<Unit> List;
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
    Json rows = Json::array(), header = Json::array();
    for (const Field& field : Unit::type().fields()) header.append(std::string(field.name));
    rows.append(header);
    for (int i = 0; i < 10'000; ++i) {
        Unit made = unit(i);
        Json row = Json::array();
        for (Json value : Json::parse(toJson(made)))
            row.append(value.text() == "true" ? "1" : value.text() == "false" ? "0" : value.text());
        rows.append(row);
    }
    return rows.write();
}
} // namespace

static void ObjectsIntoRecords(benchmark::State& state)
{
    std::string text = objects();
    for (auto _ : state) {
        Units units;
        readRecord(Json::parse(text), units);
        benchmark::DoNotOptimize(units.List.back().InfoId);
    }
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ObjectsIntoRecords)->Unit(benchmark::kMillisecond);

static void ObjectsIntoATree(benchmark::State& state)
{
    std::string text = objects();
    for (auto _ : state) benchmark::DoNotOptimize(Json::parse(text).size());
}
BENCHMARK(ObjectsIntoATree)->Unit(benchmark::kMillisecond);

static void ObjectsIntoATreeByRapidJson(benchmark::State& state)
{
    std::string text = objects();
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(text.data(), text.size());
        benchmark::DoNotOptimize(document.MemberCount());
    }
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ObjectsIntoATreeByRapidJson)->Unit(benchmark::kMillisecond);

static void TableIntoRecords(benchmark::State& state)
{
    std::string text = table();
    for (auto _ : state) benchmark::DoNotOptimize(readTable<Unit>(Json::parse(text)).size());
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(TableIntoRecords)->Unit(benchmark::kMillisecond);

static void TableIntoATreeByRapidJson(benchmark::State& state)
{
    std::string text = table();
    for (auto _ : state) {
        rapidjson::Document document;
        document.Parse(text.data(), text.size());
        benchmark::DoNotOptimize(document.Size());
    }
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(TableIntoATreeByRapidJson)->Unit(benchmark::kMillisecond);

static void RecordToJsonAndSigned(benchmark::State& state)
{
    Unit sent = unit(77);
    for (auto _ : state) benchmark::DoNotOptimize(md5(toJson(sent)));
}
BENCHMARK(RecordToJsonAndSigned);

static void TheFinishedTextSigned(benchmark::State& state)
{
    std::string text = toJson(unit(77));
    for (auto _ : state) benchmark::DoNotOptimize(md5(text));
}
BENCHMARK(TheFinishedTextSigned);

static void DateRead(benchmark::State& state)
{
    const char* text = "2026-03-09 04:05:06";
    for (auto _ : state) benchmark::DoNotOptimize(Date::parse(text, Date()));
}
BENCHMARK(DateRead);

static void DateReadByScanf(benchmark::State& state)
{
    const char* text = "2026-03-09 04:05:06";
    for (auto _ : state) {
        int year, month, day, hour, minute, second;
        benchmark::DoNotOptimize(sscanf(text, "%d-%d-%d %d:%d:%d", &year, &month, &day, &hour, &minute, &second));
    }
}
BENCHMARK(DateReadByScanf);
