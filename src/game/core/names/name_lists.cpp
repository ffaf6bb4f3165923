/*
 * Unscrambles and loads the name lists, and draws random nicknames from them. The scrambling
 * depends on a setting, which must be the same when the lists are packed and when they are loaded.
 */
#include "game/core/names/name_lists.h"

#include "engine/device/settings.h"
#include "game/core/config/game_config.h"
#include "texts/AttributeText.h"

DESCRIBE(BanNameData) { FIELDS(simChinese, tradChinese); }

DESCRIBE(RandomNameData) { FIELDS(nameStr, traditional, english); }

const std::string& RandomNameData::inLanguageOfGame() const
{
    using enum GameConfig::LangVersion;
    const std::string& own = *GameConfig::GameLangVersion == ENG   ? english
                             : *GameConfig::GameLangVersion == CHT ? traditional
                                                                   : nameStr;
    return own.empty() ? nameStr : own;
}

std::string NameLists::Scrambled(std::string_view data)
{
    constexpr size_t STEP = 3;
    const char bits = char(settings().integer("xor_bit"));
    std::string bytes(data);
    // In seven bytes, those at 0, 3 and 6 change. The same XOR again restores them, so one
    // function serves both ways.
    for (size_t i = 0; i < bytes.size(); i += STEP) bytes[i] ^= bits;
    return bytes;
}

void NameLists::LoadBanNameList(std::string_view fileData)
{
    m_BanNameTable = {};
    for (const BanNameData& word : ReadCsvFile<BanNameData>(fileData)) {
        // An empty word would match with no length at each position after the first, so texts of
        // two or more units would count as banned.
        if (!word.simChinese.empty()) m_BanNameTable.Add(word.simChinese);
        if (!word.tradChinese.empty()) m_BanNameTable.Add(word.tradChinese);
    }
}

std::string NameLists::GetRandomName(Random& random) const
{
    const auto any = [&](const std::vector<RandomNameData>& list) {
        return list.empty() ? std::string() : list[size_t(random.whole(0, int(list.size())))].inLanguageOfGame();
    };
    const std::string first = any(m_PreNameList), second = any(m_PostNameList);
    // The joint stands only between two halves, so a name from a single list has no loose
    // separator.
    const bool both = !first.empty() && !second.empty();
    const bool isEnglish = *GameConfig::GameLangVersion == GameConfig::LangVersion::ENG;
    return first + (both && !isEnglish ? say(AttributeText::NAME_JOINT) : std::string()) + second;
}
