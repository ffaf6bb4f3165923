#pragma once
#include "engine/object/component.h"
#include "engine/reflect/has_form.h"
#include "engine/scene/content.h"
#include "game/core/text/text_group.h"

// How a layout names a text: BACK is in the group UILabel, PopupText.BUY in another one.
struct LayoutText {
    std::optional<TextResGroupEnum> group; // none if the layout gives only a number
    int number = 0;
    std::string unknown; // the name, if no text has it
};
HAS_FORM(LayoutText)

// Shows a fixed text on the label of the same object:
//
//     with: {Label: {style: button}, GameText: {says: BACK}}
//
// With `alone`, who plays without a server reads that text instead; without `says`, nobody else reads anything.
class GameText : public Component, public IAuthoredCheck {
public:
    std::string whatIsWrong() const override;

protected:
    void enabled() override; // not earlier: the texts of the scene must be loaded

private:
    TextResGroupEnum groupOf(const LayoutText& text) const { return text.group.value_or(m_Group); }
    std::string whatIsWrongWith(const LayoutText& text) const;

    TextResGroupEnum m_Group = TextResGroupEnum::UILabel;   // for a text without a group
    LayoutText m_Text{.number = -1}, m_Alone{.number = -1}; // none

    DESCRIBED(GameText, Component)
};
