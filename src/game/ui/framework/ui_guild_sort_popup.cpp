/*
 * Shows the sort and filter choices of one kind of list and stores what the player picked in
 * GameConfigManager. The table in choices() ties each list to its section, its toggles and its
 * stored value; opening and closing both walk through it. SetupSortPanel() has to come first,
 * because OnCloseBtnPress() relies on the type and callback it sets. Nothing is stored before that
 * button is pressed.
 */
#include "game/ui/framework/ui_guild_sort_popup.h"

#include "engine/ui/toggle.h"
#include "game/core/config/game_config_manager.h"
#include "game/ui/widgets/parts.h"

#include <algorithm>

DESCRIBE(UIGuildSortPopup)
{
    FIELDS(m_ShowGuildTitle, m_ShowGuild_Limit, m_ShowGuild_JoinType, m_ShowTarvexListObj, m_SortGuildListObj,
           m_SortMemberObj, m_SortInviteMsgObj, m_SortTarvexListObj, m_ShowLimitToggle, m_ShowJoinToggle,
           m_SortTarvexElementToggle, m_SortGuildToggle, m_SortMemberToggle, m_SortInviteMsgToggle,
           m_SortTarvexListToggle);
    OPERATIONS(OnCloseBtnPress);
}

// One row of the table. It holds member pointers, not references, so that one static table fits
// whichever popup and GameConfigManager are in use.
struct UIGuildSortPopup::Choice {
    GuildSortPopupType list;
    Ref<SceneObject> UIGuildSortPopup::*section;
    std::vector<Ref<UIToggle>> UIGuildSortPopup::*toggles;
    GCValue<int> GameConfigManager::*kept;
};

const std::vector<UIGuildSortPopup::Choice>& UIGuildSortPopup::choices()
{
    using Popup = UIGuildSortPopup;
    using Kept = GameConfigManager;
    using enum GuildSortPopupType;
    static const std::vector<Choice> CHOICES{
        {GuildList, &Popup::m_ShowGuild_JoinType, &Popup::m_ShowJoinToggle, &Kept::GuildListShowJoinType},
        {GuildList, &Popup::m_ShowGuild_Limit, &Popup::m_ShowLimitToggle, &Kept::GuildListShowLimitType},
        {GuildList, &Popup::m_SortGuildListObj, &Popup::m_SortGuildToggle, &Kept::GuildListSortType},
        {GuildMember, &Popup::m_SortMemberObj, &Popup::m_SortMemberToggle, &Kept::GuildMemberListSortType},
        {GuildInviteMsg, &Popup::m_SortInviteMsgObj, &Popup::m_SortInviteMsgToggle, &Kept::GuildInviteMsgListSortType},
        {TarvexList, &Popup::m_ShowTarvexListObj, &Popup::m_SortTarvexElementToggle, &Kept::TarvexListElementSortType},
        {TarvexList, &Popup::m_SortTarvexListObj, &Popup::m_SortTarvexListToggle, &Kept::TarvexListSortType},
        {PilotList, &Popup::m_SortTarvexListObj, &Popup::m_SortTarvexListToggle, &Kept::PilotListSortType},
    };
    return CHOICES;
}

void UIGuildSortPopup::SetupSortPanel(GuildSortPopupType type, Callback<> changed)
{
    FadeInPanel();
    m_PopupType = type;
    m_SortCallBack = std::move(changed);
    show(m_ShowGuildTitle, type == GuildSortPopupType::GuildList || type == GuildSortPopupType::TarvexList);
    // Hiding needs its own loop. TarvexList and PilotList share m_SortTarvexListObj, so in a
    // single loop the PilotList row would hide again what the TarvexList row had just shown.
    for (const Choice& choice : choices()) show(this->*choice.section, false);
    for (const Choice& choice : choices()) {
        if (choice.list != type) continue;
        show(this->*choice.section, true);
        const auto& toggles = this->*choice.toggles;
        // The stored number is the toggle's place: 2 turns on toggles[2]. A negative number
        // becomes huge as size_t, so the next test rejects it too.
        const size_t chosen = size_t(int((*GameConfigManager::I()).*choice.kept));
        if (chosen < toggles.size()) toggles[chosen]->setOn(true);
    }
}

void UIGuildSortPopup::OnCloseBtnPress()
{
    bool isChanged = false;
    for (const Choice& choice : choices()) {
        const auto& toggles = this->*choice.toggles;
        const auto on = std::ranges::find_if(toggles, [](const auto& toggle) { return toggle->isOn(); });
        GCValue<int>& kept = (*GameConfigManager::I()).*choice.kept;
        // With no toggle on, this equals toggles.size(); the next line then skips the row and the
        // old value stays.
        const int chosen = int(on - toggles.begin());
        if (choice.list != m_PopupType || on == toggles.end() || chosen == kept) continue;
        kept = chosen;
        isChanged = true;
    }
    FadeOutPanel();
    // Called once however many choices changed, after they are all stored.
    if (isChanged) m_SortCallBack();
}
