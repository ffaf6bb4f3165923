#pragma once
#include "engine/text/format.h"
#include "game/core/text/text_group.h"

// A text of the game by its name. Names stand with the words in content/texts, and the build makes a header of each
// group:
//
//     #include "texts/PopupText.h"
//
//     say(PopupText::NO_PARTY)
//     say(PopupText::VIP_NEEDED, level)      // as many fillings as the words take
template<int FILLINGS = 0>
struct TextName {
    TextResGroupEnum group;
    int number;
};

// In the language of the game. The reference is valid until TextResLang loads other texts.
const std::string& say(TextName<> text);

template<int FILLINGS, class... Fillings>
std::string say(TextName<FILLINGS> text, const Fillings&... fillings)
{
    static_assert(sizeof...(Fillings) == FILLINGS, "the words of this text take another number of fillings");
    return format(say(TextName<>{text.group, text.number}), fillings...);
}
