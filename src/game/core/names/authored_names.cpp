/*
 * Reads the three plain name lists, tests them with the same code that the game uses on names, and
 * writes them scrambled. The texts stay in memory as they were read, so read must come before
 * faults and pack. faults tries the joined halves against the rule of the name screen and a table
 * of banned words built on the spot. pack does not call faults, so a caller who wants tested lists
 * must do so first.
 */
#include "game/core/names/authored_names.h"

#include "engine/device/files.h"
#include "game/core/config/game_config.h"
#include "game/core/names/name_lists.h"
#include "game/core/util/util.h"

#include <algorithm>

void AuthoredNames::read(const std::string& folder)
{
    // A file that cannot be read becomes an empty text, which faults then reports as an empty
    // list.
    for (List* list : {&m_Banned, &m_First, &m_Second})
        list->text = readFile(folder + '/' + std::string(list->name) + ".csv").value_or("");
}

// Whether the name screen accepts the name unchanged.
static bool isFine(const std::string& name)
{
    std::string valid;
    Util::GetValidNameStr(name, GameConfig::NICKNAME_MAX_LENGTH, valid);
    return valid == name;
}

std::vector<std::string> AuthoredNames::faults(const std::vector<std::string>& separators) const
{
    std::vector<std::string> faults;
    for (const List* list : {&m_Banned, &m_First, &m_Second}) {
        if (list->text.find_first_of("\"\\\r") != std::string::npos || list->text.starts_with("\uFEFF"))
            faults.push_back(std::string(list->name) +
                             ": quotes, backslashes, carriage returns and byte-order marks have no place here");
        if (CSVReader::ReadFromString(list->text).empty()) faults.push_back(std::string(list->name) + " is empty");
    }

    BanNameTable banned;
    for (const auto& word : CSVReader::ReadFromString<BanNameData>(m_Banned.text))
        for (const std::string& form : {word.simChinese, word.tradChinese})
            if (!form.empty()) banned.Add(form);

    const auto seconds = CSVReader::ReadFromString<RandomNameData>(m_Second.text);
    const auto check = [&](const std::string& name) {
        if (!isFine(name)) faults.push_back("the name " + name + " is too long or holds what names may not hold");
        if (banned.ContainsAny(name)) faults.push_back("the name " + name + " holds a banned word");
    };
    for (const auto& first : CSVReader::ReadFromString<RandomNameData>(m_First.text))
        for (const auto& second : seconds) {
            // English halves are joined without a separator, as in GetRandomName. With 100 first
            // halves, 100 second ones and 2 separators, this makes 10,000 times 5 checks.
            check(first.english + second.english);
            for (const std::string& separator : separators) {
                check(first.nameStr + separator + second.nameStr);
                check(first.traditional + separator + second.traditional);
            }
        }
    return faults;
}

bool AuthoredNames::pack(const std::string& folder) const
{
    const List* lists[] = {&m_Banned, &m_First, &m_Second};
    // Stops at the first file that fails, so a false result may leave earlier files already
    // written.
    return makeFolder(folder) && std::all_of(std::begin(lists), std::end(lists), [&](const List* list) {
               return writeFile(folder + '/' + std::string(list->name) + ".bytes", NameLists::Scrambled(list->text));
           });
}
