#pragma once
#include "engine/reflect/kind.h"

#include <deque>
#include <unordered_map>

// A table of texts with named columns, as spreadsheets exchange it: cells stand between tabs, records on lines that end
// with CR and LF.
class CsvTable {
public:
    using Cell = std::optional<std::string>; // empty in the last columns of a record that is too short
    using Row = std::vector<Cell>;
    using Names = std::vector<std::string>;

    CsvTable() = default;
    CsvTable(CsvTable&&) = default;
    CsvTable& operator=(CsvTable&&) = default;

    // ---- writing. New columns come last. References to rows stay valid as long as the table.
    Row& newWriteRecord();
    void WriteHeaderField(const std::string& name);
    void WriteField(Row& row, const std::string& name, Cell text);
    void WriteKeyFieldHeader(const Names& keyFieldNames);
    void WriteKeyFieldStr(Row& row, const Names& keyFieldNames, const Row& keyFieldStrs);
    std::string WriteFile() const;
    std::string WriteOneRecord() const; // the first one, a line for each column

    // ---- reading. Replaces all rows and columns. A text that cannot be read changes nothing.
    void ReadFile(std::string_view text);
    bool hasWrittenOrRead() const { return m_HasData; }
    const Names& fieldHeaders() const { return m_Columns; }
    bool ReadField(const Row& row, const std::string& name, Cell& text) const; // false without such a column

    // ---- searching, for records with these texts in these columns; all records when no column is asked for.
    // Throws when a column does not exist.
    const std::vector<const Row*>& SearchAllRecords(const Names& keyFieldNames, const Row& keyFieldStrs);
    const Row* SearchFirstRecord(const Names& keyFieldNames, const Row& keyFieldStrs);

    // ---- values as cells: TRUE, 0.1, 03/01/2026 12:00:00, enumerations as numbers. Lists end each element with ";",
    // those of bools are 0110 and those of bytes 0aff. Throws a FormatError for what cannot be read.
    static std::string ToCsvFieldStr(const void* value, const Kind& kind);
    static void ParseCsvFieldStr(const Cell& text, const Kind& kind, void* value);

private:
    // Letters with accents can be stored in two ways; both count as equal.
    struct SameTexts {
        size_t operator()(const Row& texts) const;
        bool operator()(const Row& a, const Row& b) const;
    };
    using Index = std::unordered_map<Row, std::vector<const Row*>, SameTexts, SameTexts>;

    size_t columnFor(const std::string& name);
    void buildIndexedRows(const Names& keyFieldNames);

    Names m_Columns;
    std::unordered_map<std::string, size_t> m_ColumnPlaces;
    std::deque<Row> m_Rows;
    bool m_HasData = false;
    // Index of the last search; every change clears it.
    std::optional<Names> m_IndexedNames;
    Index m_Index;
};
