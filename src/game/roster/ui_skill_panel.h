#pragma once
#include "engine/object/component.h"

class RowList;
class UICardPanel;

// All that a machine can do, whether the player has it or not.
class UISkillPanel : public Component {
public:
    void SetSelectedCharInfo(int charInfoId);

private:
    Ref<UICardPanel> m_Card;
    Ref<RowList> m_SkillSlots;

    DESCRIBED(UISkillPanel, Component)
};
