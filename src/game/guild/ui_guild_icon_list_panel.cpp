/*
 * Fills a list with the emblems of the unlocked units, marks the current one and hands the chosen
 * id to the caller before going back to the previous panel.
 */
#include "game/guild/ui_guild_icon_list_panel.h"

#include "engine/ui/button.h"
#include "game/account/inventory_net.h"
#include "game/people/ui_guild_icon.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"

DESCRIBE(UIGuildIconListPanel) { FIELDS(m_GuildList); }

void UIGuildIconListPanel::SetupPanel(int iconId, Callback<int> callBack)
{
    SelectIconCallBack = std::move(callBack);
    std::vector<int> emblems;
    for (const auto& unit : account().unitGroup.GetNetObjectList())
        if (unit->isUnlocked()) emblems.push_back(unit->CharInfoId);
    m_GuildList->Fill<UIGuildIcon>(emblems, [&](UIGuildIcon& emblem, int id) {
        emblem.SetupBtn(id, id == iconId);
        // An emblem reused from an earlier fill would otherwise report its old id as well as the
        // new one.
        emblem.m_IconBtn->onClick->removeAll();
        emblem.m_IconBtn->onClick->add(this, [this, id] { OnGuildIconPress(id); });
    });
}

void UIGuildIconListPanel::OnGuildIconPress(int iconId)
{
    SelectIconCallBack(iconId);
    UIMiddlePanel::Instance()->BackToLastPanel();
}
