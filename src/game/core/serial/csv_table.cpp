/*
 * Keeps texts in rows under named columns, turns them into tab-separated text and back, and finds
 * rows by the texts in chosen columns. The place of a name in m_Columns is also the place of its
 * cell in a row, and m_ColumnPlaces leads from the name to that place. A row may be shorter than
 * the list of columns, so reading a cell needs a look at the length first. A search builds an
 * index that points into m_Rows and is used again for the same columns until a row is added or a
 * cell is written.
 */
#include "game/core/serial/csv_table.h"

#include "engine/text/unicode.h"

#include <stdexcept>

static constexpr char FIELD_DELIMITER = '\t';
static constexpr std::string_view LINE_END = "\r\n";
static constexpr std::string_view DELIMITERS = "\t\r\n";
// Stands for the quotation mark in files, which has no other escape.
static constexpr std::string_view REPLACED_QUOTATION = "\u201D";

// ---- writing

size_t CsvTable::columnFor(const std::string& name)
{
    // The size is taken before the name is appended, so a new name gets exactly the place that
    // push_back then fills.
    const auto [column, isNew] = m_ColumnPlaces.try_emplace(name, m_Columns.size());
    if (isNew) m_Columns.push_back(name);
    return column->second;
}

CsvTable::Row& CsvTable::newWriteRecord()
{
    m_HasData = true;
    m_IndexedNames.reset();
    return m_Rows.emplace_back();
}

void CsvTable::WriteHeaderField(const std::string& name)
{
    columnFor(name);
    m_HasData = true;
}

void CsvTable::WriteField(Row& row, const std::string& name, Cell text)
{
    const size_t column = columnFor(name);
    // Skipped cells become empty texts, not missing ones: writing place 3 of a row with one cell
    // puts "" at places 1 and 2. Columns behind the written one are not filled.
    if (row.size() <= column) row.resize(column + 1, "");
    row[column] = std::move(text);
    // The index holds copies of the key texts, so a changed cell would still be found under its
    // old text.
    m_IndexedNames.reset();
}

void CsvTable::WriteKeyFieldHeader(const Names& keyFieldNames)
{
    for (const std::string& name : keyFieldNames) WriteHeaderField(name);
}

void CsvTable::WriteKeyFieldStr(Row& row, const Names& keyFieldNames, const Row& keyFieldStrs)
{
    for (size_t key = 0; key < keyFieldNames.size(); ++key) WriteField(row, keyFieldNames[key], keyFieldStrs[key]);
}

static void appendCell(std::string& file, const CsvTable::Cell& cell)
{
    if (!cell) return;
    // Only a delimiter inside the cell calls for quotes. Quotation marks in the text are replaced
    // below, so a plain mark in the file always opens or closes a cell.
    const bool quoted = cell->find_first_of(DELIMITERS) != cell->npos;
    if (quoted) file += '"';
    for (char c : *cell) {
        if (c == '"')
            file += REPLACED_QUOTATION;
        else
            file += c;
    }
    if (quoted) file += '"';
}

static void appendLine(std::string& file, const auto& cells)
{
    for (size_t column = 0; column < cells.size(); ++column) {
        if (column) file += FIELD_DELIMITER;
        appendCell(file, cells[column]);
    }
    file += LINE_END;
}

std::string CsvTable::WriteFile() const
{
    std::string file;
    appendLine(file, m_Columns);
    for (const Row& row : m_Rows) appendLine(file, row);
    return file;
}

std::string CsvTable::WriteOneRecord() const
{
    std::string file;
    for (size_t column = 0; column < m_Columns.size(); ++column) {
        const bool isReached = !m_Rows.empty() && column < m_Rows.front().size();
        appendLine(file, Row{m_Columns[column], isReached ? m_Rows.front()[column] : ""});
    }
    return file;
}

// ---- reading

// Leaves `at` at the delimiter behind the cell.
static std::string takeCell(std::string_view text, size_t& at)
{
    const std::string_view rest = text.substr(at);
    std::string_view cell;
    if (rest.starts_with('"')) {
        // For "ab" in quotes the closing mark is found at 3, which leaves 3 - 1 = 2 characters.
        // Without a closing mark the count becomes huge and substr cuts it, so the cell takes all
        // the rest of the text.
        cell = rest.substr(1, rest.find('"', 1) - 1);
        // What stands between the closing mark and the delimiter is skipped.
        at = std::min(at + 1 + cell.size(), text.size());
        at = std::min(text.find_first_of(DELIMITERS, at), text.size());
    } else {
        cell = rest.substr(0, rest.find_first_of(DELIMITERS));
        at += cell.size();
    }

    std::string decoded;
    for (size_t mark; (mark = cell.find(REPLACED_QUOTATION)) != cell.npos;
         cell.remove_prefix(mark + REPLACED_QUOTATION.size()))
        decoded.append(cell.substr(0, mark)) += '"';
    return decoded.append(cell);
}

// Leaves `at` behind the end of the line.
static std::vector<std::string> takeLine(std::string_view text, size_t& at)
{
    std::vector<std::string> cells{takeCell(text, at)};
    while (at < text.size() && text[at] == FIELD_DELIMITER) cells.push_back(takeCell(text, ++at));
    // CR with LF moves on by two characters, a lone CR or LF by one. The minimum keeps the
    // position valid when the last line has no end.
    if (text.substr(at).starts_with(LINE_END)) ++at;
    at = std::min(at + 1, text.size());
    return cells;
}

void CsvTable::ReadFile(std::string_view text)
{
    if (text.empty()) throw std::out_of_range("a csv text without a header");
    size_t at = 0;
    CsvTable read;
    for (const std::string& name : takeLine(text, at)) {
        if (read.m_ColumnPlaces.contains(name))
            throw std::invalid_argument("two columns of a csv text are named " + name);
        read.columnFor(name);
    }
    // Holds only if the header is the whole text and breaks off right after a tab. With a line end
    // behind that tab, the last column is accepted with an empty name.
    if (at == text.size() && text.back() == FIELD_DELIMITER)
        throw std::out_of_range("a csv header without its last column");

    while (at < text.size()) {
        const std::vector<std::string> cells = takeLine(text, at);
        Row& row = read.newWriteRecord();
        row.assign(cells.begin(), cells.end());
        // Cells that the line lacks become missing, which differs from "": with three columns, a
        // line of two cells gets one missing cell. Surplus cells stay in the row but have no name.
        if (row.size() < read.m_Columns.size()) row.resize(read.m_Columns.size());
    }
    // Needed for a text with a header and no records, where newWriteRecord was never called.
    read.m_HasData = true;
    *this = std::move(read);
}

// A true result can still leave the text missing, when the column exists but the row does not
// reach it.
bool CsvTable::ReadField(const Row& row, const std::string& name, Cell& text) const
{
    text.reset();
    const auto column = m_ColumnPlaces.find(name);
    if (column == m_ColumnPlaces.end()) return false;
    if (column->second < row.size()) text = row[column->second];
    return true;
}

// ---- searching

size_t CsvTable::SameTexts::operator()(const Row& texts) const
{
    size_t hash = 0;
    // Texts that compare as equal below must have the same hash here, or the index would miss
    // them; change both operators together.
    for (const Cell& text : texts) hash = hash * 31 + (text ? dictionaryHash(*text) : 0);
    return hash;
}

bool CsvTable::SameTexts::operator()(const Row& a, const Row& b) const
{
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](const Cell& left, const Cell& right) {
        // A missing cell equals only another missing cell, not an empty text.
        return left && right ? compareInDictionary(*left, *right) == 0 : left == right;
    });
}

void CsvTable::buildIndexedRows(const Names& keyFieldNames)
{
    if (m_IndexedNames == keyFieldNames) return;
    std::vector<size_t> columns;
    std::string missing;
    for (const std::string& name : keyFieldNames) {
        const auto column = m_ColumnPlaces.find(name);
        if (column != m_ColumnPlaces.end())
            columns.push_back(column->second);
        else
            missing.append(missing.empty() ? "" : ",").append(name);
    }
    if (!missing.empty()) throw std::out_of_range(missing + " not found in csv header");

    m_Index.clear();
    for (const Row& row : m_Rows) {
        // A written row that ends before a key column cannot be found by that key. Without key
        // columns no row is skipped and all get the same empty key, so that one entry lists the
        // whole table in order.
        if (std::any_of(columns.begin(), columns.end(), [&](size_t column) { return column >= row.size(); })) continue;
        Row key;
        for (size_t column : columns) key.push_back(row[column]);
        m_Index[std::move(key)].push_back(&row);
    }
    m_IndexedNames = keyFieldNames;
}

// The result refers into the index: a search by other columns, or one after a change, rebuilds the
// index and ends its validity.
const std::vector<const CsvTable::Row*>& CsvTable::SearchAllRecords(const Names& keyFieldNames, const Row& keyFieldStrs)
{
    static const std::vector<const Row*> NOTHING;
    if (keyFieldNames.size() != keyFieldStrs.size()) throw std::invalid_argument("key field count mismatch");
    buildIndexedRows(keyFieldNames);
    const auto found = m_Index.find(keyFieldStrs);
    return found == m_Index.end() ? NOTHING : found->second;
}

const CsvTable::Row* CsvTable::SearchFirstRecord(const Names& keyFieldNames, const Row& keyFieldStrs)
{
    const std::vector<const Row*>& found = SearchAllRecords(keyFieldNames, keyFieldStrs);
    return found.empty() ? nullptr : found.front();
}
