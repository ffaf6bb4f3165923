/*
 * Fills a tab with a pilot's stars, attributes and machine list. The current star comes from his
 * record, the highest possible one from his table entry.
 */
#include "game/roster/attribute_table.h"
#include "game/roster/pilots/ui_pilot_panel.h"
#include "game/roster/pilots/ui_pilot_proficiency.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"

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

DESCRIBE(UIPilotDetailPanel) { FIELDS(m_NowStarBar, m_Attributes, m_ScrollAera); }

// The card is unnamed because this tab changes nothing on it.
void UIPilotDetailPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel&)
{
    // Both the record and its table entry must exist, since they are dereferenced at once.
    const PilotInfo& info = *pilot->pilotInfo();
    m_NowStarBar->Show(pilot->Star, info.maxStar);
    m_Attributes->Show(pilot->GetUnitAttrib(nullptr));
    m_ScrollAera->SetupList(info);
}
