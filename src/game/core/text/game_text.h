#pragma once
#include "engine/object/component.h"
#include "engine/reflect/has_form.h"
#include "engine/scene/content.h"
#include "game/core/text/text_group.h"

// A text as layouts name it: BACK of the fixed lettering (UILabel), or PopupText.BUY of another group.
struct LayoutText {
    std::optional<TextResGroupEnum> group; // none for a plain number
    int number = 0;
    std::string unknown; // what was asked for, where nothing is called so
};
HAS_FORM(LayoutText)

// Puts one of the game's texts on the label beside it, for lettering that never changes:
//
//     with: {Label: {style: button}, GameText: {says: BACK}}
class GameText : public Component, public IAuthoredCheck {
public:
    std::string whatIsWrong() const override;

protected:
    void enabled() override; // once the stores of the scene are there

private:
    TextResGroupEnum group() const { return m_Text.group.value_or(m_Group); }

    TextResGroupEnum m_Group = TextResGroupEnum::UILabel; // of a plain number
    LayoutText m_Text;

    DESCRIBED(GameText, Component)
};
