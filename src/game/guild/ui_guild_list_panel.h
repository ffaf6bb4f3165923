#pragma once
#include "engine/object/component.h"
#include "game/account/guild/guild_records.h"

class RowList;
class UIGuildIcon;
class UIGuildSortPopup;
class UIInputField;
class UILabel;
struct NetGuildInviteInfo;

// The row of a guild, or of an invitation from one.
class UIGuildSlot : public Component {
public:
    void SetupSlot(const GuildOverview& guild);
    void SetupSlot(const std::shared_ptr<NetGuildInviteInfo>& invitation);
    void OnSendInviteBtnPress(); // joins the guild, or asks to
    void OnRejectBtnPress();
    void OnSlotBtnPress(); // opens the guild's page

private:
    void Show(const auto& guild, bool isInvitation);
    Task Refuse();

    int m_GuildId = 0;

    // ---- authored
    Ref<UIGuildIcon> m_GuildIcon;
    Ref<UILabel> m_GuildName, m_GuildLevel, m_GuildMember, m_GuildLimitedLevel, m_GuildInfo;
    Ref<SceneObject> m_LimitedObj;
    Ref<SceneObject> m_InvitedBtn, m_FreeJoinBtnText, m_NeedAccpetBtnText, m_RejectBtn;

    DESCRIBED(UIGuildSlot, Component)
};

// The list of guilds with the player's filter and order, and a search by guild number.
class UIGuildListPanel : public Component {
public:
    void OnLoadMoreGuidBtn();
    void OnSearchGuildBtnPress();
    void OnSortInfoBtnPress();

protected:
    void enabled() override;

private:
    void updateDisplay();
    void TakeGuilds(const std::vector<GuildOverview>* found);

    std::vector<GuildOverview> m_GuildDataList; // neither filtered nor sorted

    // ---- authored
    Ref<RowList> m_GuildList;
    Ref<SceneObject> m_Nothing;
    Ref<UIInputField> m_InputField;
    Ref<UIGuildSortPopup> m_GuildSortPopup;

    DESCRIBED(UIGuildListPanel, Component)
};

// Invitations that the player has received.
class UIGuildInviteMsgListPanel : public Component {
public:
    void SetupList();

private:
    Ref<RowList> m_GuildList;
    Ref<SceneObject> m_Nothing;

    DESCRIBED(UIGuildInviteMsgListPanel, Component)
};
