/*
 * Reads and writes the table of a location as lines of fields between tabs. TableReader learns the
 * place of each column from the header, adds rows to the table as they come, and in finish checks
 * the signature and turns dependency ids into bundle names. Reader and writer feed the same
 * HMAC-MD5 with the header and the rows, without line ends, so both must change together. Errors
 * are gathered as flags, and the good rows stay in the table.
 */
#include "game/assets/bundles/file_info_table.h"

#include "engine/device/settings.h"

#include <charconv>

// The order must match COLUMN_NAMES and the order in which writeFileInfoTable joins its fields.
// COLUMNS is the count.
enum Column { NAME, REFERID, HASH, LENGTH, CRC, ENCLOSE, DEPEND, COLUMNS };
static constexpr std::string_view COLUMN_NAMES[COLUMNS] = {"NAME", "REFERID", "HASH",  "LENGTH",
                                                           "CRC",  "ENCLOSE", "DEPEND"};

static HmacMd5 signer() { return HmacMd5(md5(settings().bytes("asset_bundle_info_key_phrase")).bytes); }

std::string textOf(FileInfoError errors)
{
    std::string text;
    for (const Enumeration::Entry& entry : enumerationOf(errors).entries)
        if (int64_t(errors) & entry.value) text += (text.empty() ? "" : ", ") + std::string(entry.name);
    return text;
}

static std::vector<std::string_view> split(std::string_view text, char separator)
{
    // There is one part more than there are separators, so empty text gives one empty part. The
    // parts are views into the text.
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    parts.push_back(text);
    return parts;
}

// Takes the next line off the text; its end may be CR LF, LF or CR.
static std::string_view takeLine(std::string_view& text)
{
    const size_t end = std::min(text.find_first_of("\r\n"), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(end);
    text.remove_prefix(text.starts_with("\r\n") ? 2 : !text.empty());
    return line;
}

template<class T>
static FileInfoError readWhole(std::string_view digits, T& number)
{
    int64_t value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // "12x" and an empty field are FORMAT_EXCEPTION. Digits that are too many for int64_t, or a
    // value outside T such as -1 for the unsigned crc32, are GENERAL_EXCEPTION. The number is set
    // only on success.
    if (error == std::errc::invalid_argument || end != digits.data() + digits.size())
        return FileInfoError::FORMAT_EXCEPTION;
    if (error != std::errc() || !std::in_range<T>(value)) return FileInfoError::GENERAL_EXCEPTION;
    number = T(value);
    return FileInfoError::SUCCESS;
}

namespace {
// Reads the rows of one table; a row with a mistake is left out and reported, the others go on.
class TableReader {
public:
    TableReader(std::string_view header, FileInfoTable& table) : m_Table(table)
    {
        const std::vector<std::string_view> names = split(header, '\t');
        // Columns may stand in any order and unknown ones are ignored; one that is absent keeps
        // the place MISSING.
        for (int column = 0; column < COLUMNS; ++column)
            if (const auto found = std::find(names.begin(), names.end(), COLUMN_NAMES[column]); found != names.end())
                m_Places[column] = size_t(found - names.begin());
        // MISSING is the largest size_t, so the maximum equals it as soon as one of the three is
        // absent.
        m_HasNeeded = std::max({m_Places[NAME], m_Places[REFERID], m_Places[HASH]}) != MISSING;
        m_Signer.feed(header);
    }
    bool hasNeededColumns() const { return m_HasNeeded; }

    void readLine(std::string_view line)
    {
        m_Fields = split(line, '\t');
        // Skips blank and short lines without an error. In the written order the three places are
        // 0, 1 and 2, so a line needs at least three fields, which the signature row just has.
        if (m_Fields.size() <= std::max({m_Places[NAME], m_Places[REFERID], m_Places[HASH]})) return;
        if (field(NAME).empty()) {
            m_Signature = field(HASH);
            return;
        }
        const FileInfoError wrong = readRow();
        m_Errors = m_Errors | wrong;
        // Only rows that enter the table are signed. If a row that the writer signed is dropped
        // here, BAD_SIGNATURE therefore joins its own error.
        if (wrong == FileInfoError::SUCCESS || wrong == FileInfoError::DUPLICATE_REFER_ID) m_Signer.feed(line);
    }

    FileInfoError finish()
    {
        const std::optional<Hash128> signature = Hash128::parse(m_Signature);
        // A signature that is absent or cannot be parsed is no value, which is unequal to any
        // hash.
        if (signature != m_Signer.finish()) m_Errors = m_Errors | FileInfoError::BAD_SIGNATURE;
        // Done after the last row, so that a row may depend on a later one. "2+3" becomes the
        // names of the bundles with the ids 2 and 3.
        for (const auto& [name, parts] : m_Dependencies)
            for (std::string_view part : split(parts, '+')) {
                const auto found = m_ByReferId.find(part);
                if (found == m_ByReferId.end())
                    m_Errors = m_Errors | FileInfoError::BAD_DEPENDENCY;
                else if (!name.empty())
                    m_Table.find(name)->dependencyNames.push_back(found->second);
            }
        return m_Errors;
    }

private:
    std::string_view field(Column column) const
    {
        return m_Places[column] < m_Fields.size() ? m_Fields[m_Places[column]] : std::string_view();
    }
    template<class T>
    FileInfoError readNumber(Column column, T& number) const
    {
        // A column that is absent, or beyond the end of a short row, keeps its default. A field
        // that is there but empty is an error.
        return m_Places[column] < m_Fields.size() ? readWhole(field(column), number) : FileInfoError::SUCCESS;
    }

    FileInfoError readRow()
    {
        AssetBundleFileInfo info{.assetBundleName = std::string(field(NAME)), .referId = std::string(field(REFERID))};
        // A hash that cannot be parsed does not drop the row; LoadRec::fetch asks valid() before
        // it relies on one.
        info.assetBundleHash = Hash128::parse(field(HASH)).value_or(Hash128());
        for (const FileInfoError wrong : {readNumber(LENGTH, info.fileLength), readNumber(CRC, info.crc32),
                                          readNumber(ENCLOSE, info.encloseVersion)})
            if (wrong != FileInfoError::SUCCESS) return wrong;

        const std::string name = info.assetBundleName, referId = info.referId;
        const bool isNew = !m_Table.find(name);
        // A repeated name is stored as empty: finish still checks the ids of that row but adds
        // them to no bundle.
        if (!field(DEPEND).empty()) m_Dependencies.emplace_back(isNew ? name : "", field(DEPEND));
        if (!isNew) return FileInfoError::GENERAL_EXCEPTION;
        // emplace keeps the first owner of an id, so dependencies on it lead to the earlier row.
        const bool isKnownId = !m_ByReferId.emplace(referId, name).second;
        if (isKnownId) info.referId.clear();
        m_Table.add(name, std::move(info));
        return isKnownId ? FileInfoError::DUPLICATE_REFER_ID : FileInfoError::SUCCESS;
    }

    FileInfoTable& m_Table;
    static constexpr size_t MISSING = SIZE_MAX;
    // Needs one entry for each column, as one left out would be 0 and point at the first field.
    size_t m_Places[COLUMNS] = {MISSING, MISSING, MISSING, MISSING, MISSING, MISSING, MISSING};
    bool m_HasNeeded;
    HmacMd5 m_Signer = signer();
    std::vector<std::string_view> m_Fields;
    std::string_view m_Signature;
    std::map<std::string, std::string, std::less<>> m_ByReferId; // names of bundles
    // The second part is a view, like m_Signature, so the text must outlive the reader.
    std::vector<std::pair<std::string, std::string_view>> m_Dependencies;
    FileInfoError m_Errors = FileInfoError::SUCCESS;
};
}

FileInfoError ReadFileInfoTable(std::string_view text, FileInfoTable& table)
{
    table.clear();
    if (text.empty()) return FileInfoError::BAD_HEADER;
    TableReader reader(takeLine(text), table);
    if (!reader.hasNeededColumns()) return FileInfoError::BAD_HEADER;
    while (!text.empty()) reader.readLine(takeLine(text));
    return reader.finish();
}

std::string writeFileInfoTable(const std::vector<AssetBundleFileInfo>& bundles)
{
    std::map<std::string, std::string> referIds;
    // The right side is evaluated before the new key is inserted, so distinct names get the ids 1,
    // 2, 3 and so on.
    for (const AssetBundleFileInfo& bundle : bundles)
        referIds[bundle.assetBundleName] = std::to_string(referIds.size() + 1);

    std::string text;
    HmacMd5 signature = signer();
    auto add = [&](const std::string& line) {
        signature.feed(line);
        text += line + "\n";
    };
    std::string header;
    for (std::string_view name : COLUMN_NAMES) header += (header.empty() ? "" : "\t") + std::string(name);
    add(header);
    for (const AssetBundleFileInfo& bundle : bundles) {
        std::string dependencies;
        // at throws when a dependency is not itself among the bundles, so no table with an unknown
        // id is written.
        for (const std::string& name : bundle.dependencyNames)
            dependencies += (dependencies.empty() ? "" : "+") + referIds.at(name);
        add(bundle.assetBundleName + "\t" + referIds[bundle.assetBundleName] + "\t" + bundle.assetBundleHash.text() +
            "\t" + std::to_string(bundle.fileLength) + "\t" + std::to_string(bundle.crc32) + "\t" +
            std::to_string(bundle.encloseVersion) + "\t" + dependencies);
    }
    // The two tabs leave NAME and REFERID empty and put the signature under HASH, which is how
    // readLine recognizes it. This row is not signed itself.
    return text + "\t\t" + signature.finish().text() + "\n";
}
