#pragma once
#include "engine/object/component.h"
#include "game/account/guild/guild_records.h"

class RowList;
class UIGuildIcon;
class UIGuildSortPopup;
class UIInputField;
class UILabel;
struct NetGuildInviteInfo;

// A guild in a list, or one that has invited the player.
class UIGuildSlot : public Component {
public:
    void SetupSlot(const GuildOverview& guild);
    void SetupSlot(const std::shared_ptr<NetGuildInviteInfo>& invitation);
    void OnSendInviteBtnPress(); // joins
    void OnRejectBtnPress();
    void OnSlotBtnPress(); // more about it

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

// All guilds, as the player has filtered and sorted them, or the one whose number he knows.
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

    std::vector<GuildOverview> m_GuildDataList; // as they came

    // ---- authored
    Ref<RowList> m_GuildList;
    Ref<SceneObject> m_Nothing;
    Ref<UIInputField> m_InputField;
    Ref<UIGuildSortPopup> m_GuildSortPopup;

    DESCRIBED(UIGuildListPanel, Component)
};

// Guilds that would have the player.
class UIGuildInviteMsgListPanel : public Component {
public:
    void SetupList();

private:
    Ref<RowList> m_GuildList;
    Ref<SceneObject> m_Nothing;

    DESCRIBED(UIGuildInviteMsgListPanel, Component)
};
