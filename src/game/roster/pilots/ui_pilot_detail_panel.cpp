#include "game/roster/pilots/ui_pilot_detail_panel.h"

#include "game/roster/attribute_table.h"
#include "game/roster/pilots/ui_pilot_proficiency.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/widgets/ui_char_rare_star_bar.h"

DESCRIBE(UIPilotDetailPanel) { FIELDS(m_NowStarBar, m_Attributes, m_ScrollAera); }

void UIPilotDetailPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel&)
{
    const PilotInfo& info = *pilot->pilotInfo();
    m_NowStarBar->Show(pilot->Star, info.maxStar);
    m_Attributes->Show(pilot->GetUnitAttrib(nullptr));
    m_ScrollAera->SetupList(info);
}
