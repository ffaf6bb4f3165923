#pragma once
#include "game/roster/pilots/ui_pilot_panel.h"

class AttributeTable;
class UICharRareStarBar;
class UIPilotProficiencyPopup;

// What a pilot adds to whatever he flies, and the machines that he knows best.
class UIPilotDetailPanel : public Component, public IPilotTab {
public:
    void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) override;

private:
    Ref<UICharRareStarBar> m_NowStarBar;
    Ref<AttributeTable> m_Attributes;
    Ref<UIPilotProficiencyPopup> m_ScrollAera;

    DESCRIBED(UIPilotDetailPanel, Component)
};
