/*
 * Declares the pilot version of the star tab, which adds a table of attributes to the base class
 * and works on the pilot last given to ShowPilot.
 */
#pragma once
#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/roster/star_up_tab.h"

class AttributeTable;

// Raises the star of a pilot.
class UIUpgradePilotPanel : public StarUpTab, public IPilotTab {
public:
    void ShowPilot(const NetPilot& pilot, UIPilotCardPanel& card) override;

protected:
    Task StarUp() override;

private:
    NetPilot m_SelectPilot;
    Ref<UIPilotCardPanel> m_PilotCardPanel;
    Ref<AttributeTable> m_Attributes;

    DESCRIBED(UIUpgradePilotPanel, StarUpTab)
};
