#include "game/roster/pilots/ui_pilot_skill_panel.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/text/say.h"
#include "game/roster/pilots/ui_pilot_skill_slot.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/pilot_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "texts/UIText.h"

#include <algorithm>
#include <ranges>

DESCRIBE(UIPilotSkillPanel)
{
    FIELDS(m_PilotSkillSlotList, m_SkillPointCount, m_ItemCount, m_ItemIcon);
    OPERATIONS(OnInfoBtnPress);
}

void UIPilotSkillPanel::ShowPilot(const NetPilot& pilot, UIPilotCardPanel&)
{
    constexpr int MOST_SKILLS = 4;
    const int count = std::min(int(pilot->pilotInfo()->passiveSkillInfo.size()), MOST_SKILLS);
    m_PilotSkillSlotList->Fill<UIPilotSkillSlot>(std::views::iota(0, count),
                                                 [&](UIPilotSkillSlot& slot, int i) { slot.SetupSlot(pilot, i); });
    write(m_SkillPointCount, account().GetItemQty(GameConfig::SKILL_POINT_ITEM_ID));
    write(m_ItemCount, account().GetItemQty(GameConfig::LEARN_SKILL_ITEM_ID));
    const ItemInfo* notes = StaticResManager::GetInfoByID<ItemInfo>(GameConfig::LEARN_SKILL_ITEM_ID);
    show(m_ItemIcon, notes);
    if (notes) m_ItemIcon->Show(notes->iconTextureRef);
}

void UIPilotSkillPanel::OnInfoBtnPress()
{
    popups().Confirm(say(UIText::PILOT_SKILL_RULES), {}, false, 24, TextAlignment::Left);
}
