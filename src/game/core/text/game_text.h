#pragma once
#include "engine/object/component.h"
#include "game/core/text/text_group.h"

// Puts one of the game's texts on the label beside it, for lettering that never changes:
//
//     with: {Label: {style: button}, GameText: {says: 9}}
class GameText : public Component {
protected:
    void enabled() override; // once the stores of the scene are there

private:
    TextResGroupEnum m_Group = TextResGroupEnum::UILabel;
    int m_Text = 0;

    DESCRIBED(GameText, Component)
};
