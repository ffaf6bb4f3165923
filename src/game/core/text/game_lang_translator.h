#pragma once
#include "engine/object/component.h"
#include "engine/scene/text_asset.h"

// Changes characters of the other Chinese script into those of the game's language. Lives through all scenes once a
// scene has brought it, with its tables of characters.
class GameLangTranslator : public Component {
public:
    // The game's language writes this character; also true for one that both scripts share, unless those do not count.
    static bool available(char32_t c, bool ignoreShareArray);
    // Its partner in the game's language, or 0.
    static char32_t translate(char32_t c);
    static std::string translate(std::string_view text);

protected:
    void created() override;
    void destroyed() override;

private:
    Ref<TextAsset> _share;
    // Two scripts twice, partner beside partner: in the order of the simplified characters and of the traditional ones.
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
