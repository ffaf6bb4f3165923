#pragma once
#include "engine/object/component.h"
#include "engine/scene/text_asset.h"

// Converts between simplified and traditional Chinese, into the script that the game uses. Survives changes of the
// scene.
class GameLangTranslator : public Component {
public:
    // The script of the game has this character. Characters of both scripts count, too, unless `ignoreShareArray`.
    static bool available(char32_t c, bool ignoreShareArray);
    // The same character in the script of the game, or 0.
    static char32_t translate(char32_t c);
    static std::string translate(std::string_view text);

protected:
    void created() override;
    void destroyed() override;

private:
    Ref<TextAsset> _share;
    // Pairs of lists: the same position is the same character in both scripts. One pair is sorted by the simplified
    // characters, one by the traditional ones, so that each can be searched.
    Ref<TextAsset> _chsSortByChs;
    Ref<TextAsset> _chtSortByChs;
    Ref<TextAsset> _chsSortByCht;
    Ref<TextAsset> _chtSortByCht;

    std::u16string _shareArray;
    std::u16string _chsSortByChsArray;
    std::u16string _chtSortByChsArray;
    std::u16string _chsSortByChtArray;
    std::u16string _chtSortByChtArray;

    DESCRIBED(GameLangTranslator, Component)
};
