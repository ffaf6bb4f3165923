#pragma once
#include "engine/object/component.h"
#include "game/people/open_guild.h"

class RowList;
class TabBar;
class UICreateGuildPanel;
class UIGuildIcon;
class UIGuildMemberPopup;
class UIGuildMemberSlot;
class UIGuildSortPopup;
class UILabel;

// A guild with its banner, description and members. For the player's own guild also its diary and, for officers, the
// requests to join; other guilds only have a button to join them.
class UIGuildDetailPanel : public Component, public IGuildPage {
public:
    void SetupPanel(std::shared_ptr<GuildSlot> guildSlot, bool isOtherGuild);
    void ShowGuild(std::shared_ptr<GuildSlot> guild) override { SetupPanel(std::move(guild), true); }
    void ReloadDisplay();
    void UpdateGuild(); // redraws the player's own guild

    void OnSettingBtnPress();
    void OnGuildLevelUpBtnPress();
    void OnQuitGuildBtnPress();
    void OnInviteGuildBtnPress();
    void OnRefreshBtnPress();
    void OnGuildWarBtnPress();
    void OnSortBtnPress();

protected:
    void created() override;
    void enabled() override;
    void disabled() override;

private:
    enum InfoTab { WORDS, DIARY };
    enum ListTab { MEMBERS, REQUESTS };
    void ShowHeader();
    void ShowStores(int stores);
    Task CountUp(int from, int to);
    void ShowInfo();
    Task ShowDiary();
    void ShowPeople();
    void OnMemberBtnPress(UIGuildMemberSlot* row);
    void WaitGetGuildTime() { m_WaitGetGuildInfo = false; }

    std::shared_ptr<GuildSlot> m_dummySlot;
    bool m_isShowGuildDetail = false; // another guild than the player's
    int m_MyRank = 0;
    bool m_WaitGetGuildInfo = false;
    int m_StoresOf = 0, m_Stores = 0; // the guild that was shown last, and its stores
    TaskHandle m_Counting;

    // ---- authored
    Ref<UIGuildIcon> m_GuildIcon;
    Ref<UILabel> m_GuildName, m_GuildLevel, m_GuildResource, m_GuildID, m_GuildLimitedLevel, m_GuildMemberCount,
        m_RecruitSetting, m_GuildInfo;
    Ref<TabBar> m_GuildInfoTabs, m_GuildListTabs;
    Ref<RowList> m_MemberList;
    Ref<SceneObject> m_Nobody; // text for an empty list of requests
    Ref<SceneObject> m_NoNews; // the same for an empty diary
    Ref<SceneObject> m_JoinGuildBtn, m_JoinGuildText, m_JoinGuildNowText;
    Ref<SceneObject> m_QuitGuildBtn, m_LevelUpBtn, m_SettingBtn, m_RefreshBtn, m_GuildWarBtn;
    Ref<UIGuildMemberPopup> m_MemberPopup;
    Ref<UIGuildSortPopup> m_GuildSortPopup;
    Ref<UICreateGuildPanel> m_CreateGuild; // unset on the screen for other guilds
    Ref<SceneObject> m_LevelPanel;         // the table of levels; unset there, too

    DESCRIBED(UIGuildDetailPanel, Component)
};
