#pragma once
#include "engine/object/component.h"
#include "game/core/config/character_kinds.h"

class CharInfo;
class PilotInfo;
class UITarvexIcon;

// A small face of a machine or pilot, grey while the player doesn't have it. A tap goes to its screen.
class MemberIcon : public Component {
public:
    // Grey below `star`, and without stars for 0.
    void Show(CharInfo& unit, int star = 0);
    void Show(PilotInfo& pilot, int star = 0);
    void OnPress();

private:
    template<class Info, class Record>
    void Show(CharacterPanelType kind, int id, Info& info, const Record& record, int star);

    Ref<UITarvexIcon> m_Icon;
    CharacterPanelType m_Kind = CharacterPanelType::Tarvex;
    int m_Id = 0;

    DESCRIBED(MemberIcon, Component)
};
