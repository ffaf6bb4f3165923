#pragma once
#include "game/ui/framework/ui_transition_manager.h"

class TabBar;
class UICreateGuildPanel;
class UIGuildDetailPanel;
class UIGuildInviteMsgListPanel;
class UIGuildListPanel;

// The main screen of the player's guild; its tabs lead to everything that guilds do. A player without a guild can find
// or found one here.
class UIGuildBasePanel : public TransitionController {
public:
    enum GUILD_PANEL_TYPE {
        GuildDetail,
        GuildChat,
        GuildResources,
        Guild_EventGift,
        Guild_EventStage,
        GuildShop,
        GuildList,
        CreateGuild,
        InviteMsg,
        Max
    };

    void UpdateDisplay();
    // Shows one of the hall's pages. A tab with a screen of its own opens that screen, as soon as the hall is ready.
    void OpenPanelStatus(int type);

    // Messages of the screen.
    void FadeInFinish();

protected:
    void created() override;
    void enabled() override;

private:
    void OnTabPress(int type);
    void UpdatePage(int type);
    void ShowRedPoint();
    void LeadOn(const std::string& way); // "back" returns to the hall
    void LeadOnOnce(bool isKnown, const char* screen);
    void OpenQuest();
    void JoinDemoGuild(); // of a game without a server

    int m_PanelType = GuildDetail;
    int m_Wanted = -1; // a tab to open when the hall is ready; -1 is none

    // ---- authored
    Ref<TabBar> m_Tabs;
    Ref<UIGuildDetailPanel> m_GuildDetailPanel;
    Ref<UIGuildListPanel> m_GuildListPanel;
    Ref<UIGuildInviteMsgListPanel> m_InviteMsgListPanel;
    Ref<UICreateGuildPanel> m_CreateGuild;
    Ref<SceneObject> m_RightBg;           // behind all pages but the detail page
    Ref<SceneObject> m_GuildLevelUpPanel; // the table of levels, over the hall

    DESCRIBED(UIGuildBasePanel, TransitionController)
};
