/*
 * Swaps characters between two scripts by binary search in sorted lists. The one live object
 * unpacks its assets into strings when it is created, and the static functions read them from
 * there; without a live object they find no character and leave a text unchanged.
 */
#include "game/core/text/game_lang_translator.h"

#include "engine/object/single.h"
#include "engine/text/unicode.h"
#include "game/core/config/game_config.h"

#include <algorithm>

DESCRIBE(GameLangTranslator) { OPTIONAL_FIELDS(_share, _chsSortByChs, _chtSortByChs, _chsSortByCht, _chtSortByCht); }

void GameLangTranslator::created()
{
    // An object that does not get the claim loads nothing and is not kept across scenes.
    if (!Single<GameLangTranslator>::claim(this)) return;
    World::current().survive(object());

    if (_share) _shareArray = toUnits(_share->text());
    // A pair is loaded only as a whole, since a place in one list means nothing without the other.
    if (_chsSortByChs && _chtSortByChs) {
        _chsSortByChsArray = toUnits(_chsSortByChs->text());
        _chtSortByChsArray = toUnits(_chtSortByChs->text());
    }
    if (_chsSortByCht && _chtSortByCht) {
        _chsSortByChtArray = toUnits(_chsSortByCht->text());
        _chtSortByChtArray = toUnits(_chtSortByCht->text());
    }
}

void GameLangTranslator::destroyed() { Single<GameLangTranslator>::release(this); }

// Where the character stands in a sorted list, or -1.
static ptrdiff_t placeIn(const std::u16string& sorted, char32_t c)
{
    // The list must rise by character code, or characters that are in it are missed. It holds
    // units of 16 bits, so characters above U+FFFF are not found.
    const auto found = std::lower_bound(sorted.begin(), sorted.end(), c);
    return found != sorted.end() && *found == c ? found - sorted.begin() : -1;
}

bool GameLangTranslator::available(char32_t c, bool ignoreShareArray)
{
    const GameLangTranslator* live = Single<GameLangTranslator>::live();
    if (!live) return false;
    if (!ignoreShareArray && placeIn(live->_shareArray, c) >= 0) return true;
    switch (*GameConfig::GameLangVersion) {
    case GameConfig::LangVersion::CHS: return placeIn(live->_chsSortByChsArray, c) >= 0;
    case GameConfig::LangVersion::CHT: return placeIn(live->_chtSortByChtArray, c) >= 0;
    default: return false;
    }
}

char32_t GameLangTranslator::translate(char32_t c)
{
    const GameLangTranslator* live = Single<GameLangTranslator>::live();
    if (!live || live->_chsSortByChsArray.empty() || live->_chsSortByChtArray.empty()) return 0;

    const auto partner = [c](const std::u16string& from, const std::u16string& to) -> char32_t {
        const ptrdiff_t place = placeIn(from, c);
        return place >= 0 && size_t(place) < to.size() ? to[size_t(place)] : 0;
    };
    switch (*GameConfig::GameLangVersion) {
    // The character is searched in the list sorted by its own script: found at place 40 there, its
    // partner is at place 40 of the other list.
    case GameConfig::LangVersion::CHS: return partner(live->_chtSortByChtArray, live->_chsSortByChtArray);
    case GameConfig::LangVersion::CHT: return partner(live->_chsSortByChsArray, live->_chtSortByChsArray);
    default: return 0;
    }
}

std::string GameLangTranslator::translate(std::string_view text)
{
    std::string translated;
    while (!text.empty()) {
        const char32_t c = takeCharacter(text);
        // A character that the script already has is kept, even if the lists would give it a
        // partner. Without a partner it is copied as it is.
        const char32_t partner = available(c, false) ? 0 : translate(c);
        appendCharacter(translated, partner ? partner : c);
    }
    return translated;
}
