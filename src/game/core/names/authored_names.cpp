#include "game/core/names/authored_names.h"

#include "engine/device/files.h"
#include "engine/text/unicode.h"
#include "game/core/names/name_lists.h"

#include <algorithm>

void AuthoredNames::read(const std::string& folder)
{
    for (List* list : {&m_Banned, &m_First, &m_Second}) list->text = readFile(folder + '/' + std::string(list->name) + ".csv").value_or("");
}

// Like the name screen: letters and digits count one, characters of other scripts two; anything else may not stand there.
static int weightOf(std::string_view name)
{
    int weight = 0;
    while (!name.empty()) {
        const char32_t character = takeCharacter(name);
        const bool plain = character < 128;
        if (plain ? !isalnum(int(character)) : isWhiteSpace(character) || character > 0xFFFF) return INT32_MAX;
        weight += plain ? 1 : 2;
    }
    return weight;
}

std::vector<std::string> AuthoredNames::faults(const std::vector<std::string>& separators) const
{
    constexpr int LONGEST_NAME = 26;
    std::vector<std::string> faults;
    for (const List* list : {&m_Banned, &m_First, &m_Second}) {
        if (list->text.find_first_of("\"\\\r") != std::string::npos || list->text.starts_with("\uFEFF"))
            faults.push_back(std::string(list->name) + ": quotes, backslashes, carriage returns and byte-order marks have no place here");
        if (CSVReader::ReadFromString(list->text).empty()) faults.push_back(std::string(list->name) + " is empty");
    }

    BanNameTable banned;
    for (const auto& word : CSVReader::ReadFromString<BanNameData>(m_Banned.text))
        for (const std::string& form : {word.simChinese, word.tradChinese})
            if (!form.empty()) banned.Add(form);

    const auto seconds = CSVReader::ReadFromString<RandomNameData>(m_Second.text);
    for (const auto& first : CSVReader::ReadFromString<RandomNameData>(m_First.text)) {
        for (const std::string& separator : separators) {
            for (const auto& second : seconds) {
                const std::string name = first.nameStr + separator + second.nameStr;
                if (weightOf(name) > LONGEST_NAME) faults.push_back("the name " + name + " is too long or holds what names may not hold");
                if (banned.ContainsAny(name)) faults.push_back("the name " + name + " holds a banned word");
            }
        }
    }
    return faults;
}

bool AuthoredNames::pack(const std::string& folder) const
{
    const List* lists[] = {&m_Banned, &m_First, &m_Second};
    return makeFolder(folder) && std::all_of(std::begin(lists), std::end(lists), [&](const List* list) {
               return writeFile(folder + '/' + std::string(list->name) + ".bytes", NameLists::Scrambled(list->text));
           });
}
