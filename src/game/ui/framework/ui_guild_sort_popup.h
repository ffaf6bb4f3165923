#pragma once
#include "engine/event/event.h"
#include "game/core/config/gc_value.h"
#include "game/ui/framework/ui_fade_panel.h"

class UIToggle;

// Lets the player choose how a list is sorted and filtered. The device remembers it; lists read the choices from
// GameConfigManager:
//
//     m_SortPopup->SetupSortPanel(GuildSortPopupType::GuildMember, {this, &UIGuildDetailPanel::ReloadDisplay});
class UIGuildSortPopup : public UIPopupFadePanel {
public:
    enum class GuildSortPopupType { GuildList, GuildMember, GuildInviteMsg, TarvexList, PilotList };

    // The values of the choices, in the order of their toggles.
    enum GuildShowLimitType { ANY_LEVEL, CAN_JOIN, CANT_JOIN };
    enum GuildShowJoinType { ANY_WAY, NEED_ACCEPT, QUICK_JOIN };
    enum GuildSortType_GuildList { BY_CREATE_DATE, BY_GUILD_LEVEL, BY_MEMBER_COUNT };
    enum GuildSortType_Member { BY_RESOURCES, BY_ONLINE_DATE, BY_LEVEL, BY_BATTLE_POINT, BY_GUILD_RANK, BY_VIP };
    enum GuildSortType_InviteMsg { BY_INVITE_DATE, BY_ASKER_LEVEL, BY_ASKER_BATTLE_POINT, BY_ASKER_VIP };

    // `changed` is called when it closes and a choice has changed.
    void SetupSortPanel(GuildSortPopupType type, Callback<> changed);
    void OnCloseBtnPress();

private:
    struct Choice;
    static const std::vector<Choice>& choices();

    GuildSortPopupType m_PopupType = GuildSortPopupType::GuildList;
    Callback<> m_SortCallBack;

    // ---- authored: the toggles of each choice, and the object that contains them
    Ref<SceneObject> m_ShowGuildTitle, m_ShowGuild_Limit, m_ShowGuild_JoinType, m_ShowTarvexListObj;
    Ref<SceneObject> m_SortGuildListObj, m_SortMemberObj, m_SortInviteMsgObj, m_SortTarvexListObj;
    std::vector<Ref<UIToggle>> m_ShowLimitToggle, m_ShowJoinToggle, m_SortTarvexElementToggle;
    std::vector<Ref<UIToggle>> m_SortGuildToggle, m_SortMemberToggle, m_SortInviteMsgToggle, m_SortTarvexListToggle;

    DESCRIBED(UIGuildSortPopup, UIPopupFadePanel)
};
