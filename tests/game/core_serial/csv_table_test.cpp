/*
 * Exercises the table under the serializer: writing and reading tab-separated text, finding
 * records by column values, and turning values of many kinds into cells and back. A row is a list
 * of optional cells in header order, where an absent cell differs from an empty one. Searches must
 * stay right while rows are still being written.
 */
#include "game/core/serial/csv_table.h"

#include "engine/data/date.h"
#include "engine/text/format_error.h"

#include <gmock/gmock.h>

using Row = CsvTable::Row;
using Rows = std::vector<Row>;

static Rows rowsOf(CsvTable& table)
{
    Rows rows;
    // Without key columns every record matches. The rows are copied because the table owns them
    // and may be gone when the caller looks at them.
    for (const Row* row : table.SearchAllRecords({}, {})) rows.push_back(*row);
    return rows;
}

static Rows rowsOf(std::string_view text)
{
    CsvTable table;
    table.ReadFile(text);
    return rowsOf(table);
}

TEST(CsvTable, ComesBackAsItWasWritten)
{
    CsvTable table;
    Row& first = table.newWriteRecord();
    table.WriteField(first, "id", "1");
    // A straight quote would look like the start of a quoted cell, so it is written as a curly
    // one. A cell with a tab is wrapped in quotes instead.
    table.WriteField(first, "say \"hi\"", "a\tb");
    Row& second = table.newWriteRecord();
    // Columns are created in the order of first use, and a cell is placed by its header, not by
    // the order of the calls. The skipped middle column is left blank.
    table.WriteField(second, "late", "\"灯\"");
    table.WriteField(second, "id", "2");
    const std::string text = table.WriteFile();
    EXPECT_EQ(text, "id\tsay ”hi”\tlate\r\n1\t\"a\tb\"\r\n2\t\t”灯”\r\n");
    EXPECT_EQ(table.WriteOneRecord(), "id\t1\r\nsay ”hi”\t\"a\tb\"\r\nlate\t\r\n");

    CsvTable read;
    read.ReadFile(text);
    EXPECT_EQ(read.fieldHeaders(), table.fieldHeaders());
    EXPECT_EQ(rowsOf(read), (Rows{{"1", "a\tb", std::nullopt}, {"2", "", "\"灯\""}}));
    // The first row had two cells when written, but reading filled it up to the width of the
    // header with an absent one. Hence the extra tab.
    EXPECT_EQ(read.WriteFile(), "id\tsay ”hi”\tlate\r\n1\t\"a\tb\"\t\r\n2\t\t”灯”\r\n");
}

TEST(CsvTable, ReadsWhatOthersWrite)
{
    // CR, LF and CRLF all end a line, except inside quotes. Text between a closing quote and the
    // next tab is dropped, and cells beyond the header are kept.
    EXPECT_EQ(rowsOf("a\tb\r1\t2\n\"x\r\n\"tail\t3\textra\r\n4"),
              (Rows{{"1", "2"}, {"x\r\n", "3", "extra"}, {"4", std::nullopt}}));
    EXPECT_EQ(rowsOf("a\tb\r\n1\t"), (Rows{{"1", ""}}));
    EXPECT_EQ(rowsOf("a\r\n\"open\tend\r\n"), (Rows{{"open\tend\r\n"}}));
    EXPECT_EQ(rowsOf("a\r\n"), Rows());

    CsvTable table;
    table.ReadFile("a\r\n1\r\n");
    for (const char* bad : {"", "a\t", "a\ta\r\n"}) EXPECT_ANY_THROW(table.ReadFile(bad)) << bad;
    // The failed reads must leave the earlier records in place.
    EXPECT_EQ(rowsOf(table), (Rows{{"1"}}));
}

TEST(CsvTable, FindsRecordsByTheirKeysAlsoAfterChanges)
{
    CsvTable table;
    table.ReadFile("id\tkind\tn\r\n1\tx\ta\r\n2\té\tb\r\n1\tx\tc\r\n");
    ASSERT_EQ(table.SearchAllRecords({"kind", "id"}, {"x", "1"}).size(), 2u);
    // The accented letter matches in its composed and its decomposed form, but case counts.
    EXPECT_EQ(table.SearchFirstRecord({"kind"}, {"e\u0301"})->back(), "b");
    EXPECT_EQ(table.SearchFirstRecord({"kind"}, {"X"}), nullptr);

    Row& late = table.newWriteRecord();
    table.WriteField(late, "id", "3");
    EXPECT_EQ(table.SearchFirstRecord({"id"}, {"3"}), &late);
    EXPECT_EQ(table.SearchFirstRecord({"kind"}, {""}), nullptr); // the record ends before that column
    // The id was searched just before, so a lookup remembered from then has to follow the change.
    table.WriteField(late, "id", "4");
    EXPECT_EQ(table.SearchFirstRecord({"id"}, {"3"}), nullptr);

    EXPECT_THROW(table.SearchAllRecords({"id"}, {}), std::invalid_argument);
    try {
        table.SearchAllRecords({"no", "id", "none"}, {"", "", ""});
        ADD_FAILURE();
    } catch (const std::out_of_range& error) {
        EXPECT_STREQ(error.what(), "no,none not found in csv header");
    }
}

enum class Size : uint8_t { SMALL = 3 };

template<class T>
static void expectCell(const T& value, const std::string& cell)
{
    EXPECT_EQ(CsvTable::ToCsvFieldStr(&value, kindOf<T>()), cell);
    T read{};
    CsvTable::ParseCsvFieldStr(cell, kindOf<T>(), &read);
    EXPECT_EQ(read, value) << cell;
}

template<class T>
static T valueOf(const CsvTable::Cell& cell)
{
    T value{};
    CsvTable::ParseCsvFieldStr(cell, kindOf<T>(), &value);
    return value;
}

TEST(CsvTable, KeepsValuesAsTexts)
{
    expectCell(true, "TRUE");
    // An enum is written as its number, even with a byte below it, which could pass for a
    // character.
    expectCell(Size::SMALL, "3");
    expectCell(UINT64_MAX, "18446744073709551615");
    expectCell(0.1, "0.1");
    expectCell(1e-5f, "1E-05");
    expectCell(-std::numeric_limits<float>::infinity(), "-Infinity");
    expectCell(std::string("\\u0041;"), "\\u0041;");
    expectCell(Date(2026, 3, 1, 12), "03/01/2026 12:00:00");
    // Items end with ';' rather than being separated by it. That is why "1;2" below yields just
    // the 1: its last item never ended. Bytes are pairs of hex digits, and a lone last digit is
    // dropped likewise.
    expectCell(std::vector<int>{1, 2}, "1;2;");
    expectCell(std::vector<uint8_t>{10, 255}, "0aff");
    expectCell(std::array<bool, 3>{false, true, true}, "011");

    EXPECT_EQ(valueOf<std::vector<int>>("1;2"), std::vector<int>{1});
    EXPECT_EQ(valueOf<std::vector<uint8_t>>("0AF"), std::vector<uint8_t>{10});
    EXPECT_TRUE(valueOf<bool>("True"));
    EXPECT_FALSE(valueOf<bool>("1"));
    // An absent cell reads as false, whereas a number has no such fallback and throws.
    EXPECT_FALSE(valueOf<bool>({}));
    EXPECT_THROW(valueOf<int>({}), FormatError);
    EXPECT_THROW(valueOf<uint8_t>("256"), FormatError);
    EXPECT_THROW(valueOf<Date>("soon"), FormatError);
}
