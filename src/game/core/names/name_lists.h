#pragma once
#include "engine/math/random.h"
#include "game/core/names/ban_name_table.h"
#include "game/core/names/csv_reader.h"

struct BanNameData {
    std::string simChinese;
    std::string tradChinese;
    DESCRIBED(BanNameData)
};

struct RandomNameData {
    std::string nameStr; // in simplified characters; some lists have only these
    std::string traditional, english;

    const std::string& inLanguageOfGame() const;
    DESCRIBED(RandomNameData)
};

// Words that are forbidden in names, and the first and second halves of random nicknames. The files are scrambled, so
// that nobody reads a list of bad words by accident.
class NameLists {
public:
    void LoadBanNameList(std::string_view fileData);
    void LoadPreNameList(std::string_view fileData) { m_PreNameList = ReadCsvFile<RandomNameData>(fileData); }
    void LoadPostNameList(std::string_view fileData) { m_PostNameList = ReadCsvFile<RandomNameData>(fileData); }

    bool IsBanWord(std::string_view checkStr) const { return m_BanNameTable.ContainsAny(checkStr); }
    std::string ReplaceBanWord(std::string_view checkStr, char16_t replaceChar) const
    {
        return m_BanNameTable.Replace(checkStr, replaceChar);
    }
    std::string GetRandomName(Random& random) const;

    template<class T>
    static std::vector<T> ReadCsvFile(std::string_view data)
    {
        return CSVReader::ReadFromString<T>(Scrambled(data));
    }
    // Changes every third byte. Calling it twice gives the original text.
    static std::string Scrambled(std::string_view data);

private:
    BanNameTable m_BanNameTable;
    std::vector<RandomNameData> m_PreNameList;
    std::vector<RandomNameData> m_PostNameList;
};
