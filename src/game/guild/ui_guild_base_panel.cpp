#include "game/account/demo_guild.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/guild/ui_create_guild_panel.h"
#include "game/guild/ui_guild_detail_panel.h"
#include "game/guild/ui_guild_list_panel.h"
#include "game/net/guild_manager.h"
#include "game/prizes/guild_prizes.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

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
    // Before the hall opens: it begins with the player's own guild, if he has one by then.
    void BeginWithOwn() { m_PanelType = GuildDetail; }
    // Opens the hall, as the button at home does: first asks for the members, and whether a guild has just let him in.
    void Enter();

    // Messages of the screen.
    void FadeInFinish();

protected:
    void created() override;
    void enabled() override;

private:
    void OnTabPress(int type);
    void UpdatePage(int type);
    void ShowRedPoint();
    void AskForNews();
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

DESCRIBE(UIGuildBasePanel)
{
    FIELDS(m_Tabs, m_GuildDetailPanel, m_GuildListPanel, m_InviteMsgListPanel, m_RightBg, m_GuildLevelUpPanel,
           m_CreateGuild);
    OPERATIONS(OpenPanelStatus, BeginWithOwn, Enter, FadeInFinish);
}

// ---- coming and going

void UIGuildBasePanel::created()
{
    if (!GameConfig::EnableOnlineMode && !GuildManager::I()->MyGuild()) JoinDemoGuild();
    const std::string chat = say(PanelTitleText::CHANNEL_GUILD) + say(PanelTitleText::CHANNEL);
    m_Tabs->Name({say(PanelTitleText::MY_GUILD), chat, say(PanelTitleText::SUPPLY_RUN),
                  say(PanelTitleText::GUILD_QUEST), say(PanelTitleText::GUILD_FRONT), say(PanelTitleText::GUILD_SHOP),
                  say(PanelTitleText::GUILDS), say(PanelTitleText::FOUND_GUILD),
                  say(PanelTitleText::GUILD_INVITATIONS)},
                 {this, &UIGuildBasePanel::OnTabPress});
    account().guildInviteListGroup.infoUpdated.add(this, [this] {
        if (isActiveAndEnabled()) UpdateDisplay();
    });
}

void UIGuildBasePanel::JoinDemoGuild()
{
    const DemoGuild demo;
    GuildManager& manager = *GuildManager::I();
    manager.setMyGuild(demo.guild);
    manager.ActivityStatus = demo.activities;
    manager.QuestSetting = demo.quest;
    manager.BattleFrontSetting = demo.front;
    manager.BattleOverviewRecord = demo.bosses;
}

void UIGuildBasePanel::enabled()
{
    UpdateDisplay();
    AskForNews();
}

void UIGuildBasePanel::Enter()
{
    BeginWithOwn();
    const auto open = [](bool) { UIMiddlePanel::Instance()->GoTo("GuildPanel"); };
    if (GameConfig::EnableOnlineMode)
        GuildManager::I()->GetMyGuildDetail({this, open});
    else
        open(true);
}

// Other screens can only open after this one has finished opening.
void UIGuildBasePanel::FadeInFinish()
{
    if (paramOf(std::exchange(m_TransitionParam, nullptr)) == "GBF") m_Wanted = Guild_EventStage;
    const int wanted = std::exchange(m_Wanted, -1);
    if (wanted >= 0) OnTabPress(wanted);
}

void UIGuildBasePanel::OpenPanelStatus(int type)
{
    if (type == GuildDetail || type == GuildList || type == InviteMsg) {
        m_PanelType = type;
        UpdateDisplay();
    } else if (object().getAbove<UIFadePanel>()->IsReadyFade()) {
        OnTabPress(type);
    } else {
        m_Wanted = type;
    }
}

// ---- pages

void UIGuildBasePanel::UpdateDisplay()
{
    const bool isMember = GuildManager::I()->MyGuild() != nullptr;
    if (isMember && m_PanelType == CreateGuild) m_PanelType = GuildDetail;
    if (!isMember && m_PanelType < GuildList) m_PanelType = GuildList;
    for (int tab = 0; tab < Max; ++tab)
        show(m_Tabs->Buttons()[size_t(tab)], tab < GuildList ? isMember : tab == CreateGuild ? !isMember : true);
    UpdatePage(m_PanelType);
}

void UIGuildBasePanel::UpdatePage(int type)
{
    ShowRedPoint();
    m_PanelType = type;
    m_Tabs->Open(type);
    show(m_RightBg, type != GuildDetail);
    show(m_GuildListPanel, type == GuildList);
    show(m_InviteMsgListPanel, type == InviteMsg);
    show(m_GuildDetailPanel, type == GuildDetail);
    show(m_GuildLevelUpPanel, false);
    UIMiddlePanel::ShowPanelTitle(true, say(type == GuildDetail ? PanelTitleText::MY_GUILD
                                            : type == GuildList ? PanelTitleText::GUILDS
                                                                : PanelTitleText::GUILD_INVITATIONS));
    if (type == GuildDetail) m_GuildDetailPanel->SetupPanel(GuildManager::I()->MyGuild(), false);
    if (type == InviteMsg) m_InviteMsgListPanel->SetupList();
}

// ---- tabs

void UIGuildBasePanel::LeadOn(const std::string& way)
{
    UpdatePage(GuildDetail);
    UIMiddlePanel::Instance()->GoTo(way);
}

// Opens the screen of a quest or front. When the server sent none, it has ended, or the player was dismissed.
void UIGuildBasePanel::LeadOnOnce(bool isKnown, const char* screen)
{
    if (isKnown) return LeadOn(screen);
    GuildManager::I()->GetMyGuildDetail(
        {this, [](bool isMember) { popups().Confirm(say(isMember ? PopupText::EVENT_OVER : PopupText::NO_GUILD)); }});
}

// A tab that opens another screen doesn't change the current page when it is refused.
void UIGuildBasePanel::OnTabPress(int type)
{
    constexpr int SUPPLY = GameConfig::GUILD_RESOURCES_LEVEL_LIMIT, FRONT = GameConfig::GUILD_EVENT_STAGE_LEVEL_LIMIT,
                  FOUND = GameConfig::CREATE_GUILD_LEVEL_LIMIT;
    GuildManager& guild = *GuildManager::I();
    const bool isOnline = GameConfig::EnableOnlineMode;
    const int level = player().Level;
    switch (type) {
    case GuildChat: return LeadOn("ChatRoomPanel.OpenPanel 2");
    case GuildResources:
        if (level >= SUPPLY) return LeadOn("GuildSupplyPanel");
        popups().Confirm(say(PopupText::SUPPLY_LEVEL, SUPPLY));
        return;
    case Guild_EventGift:
        if (!isOnline) return LeadOn("GuildQuestPanel");
        return OpenQuest();
    case Guild_EventStage:
        if (level < FRONT) {
            popups().Confirm(say(PopupText::GUILD_FRONT_LEVEL, FRONT));
            return;
        }
        if (!isOnline) return LeadOn("GuildFrontPanel");
        return guild.GetGuildBattleFrontDetail(
            {this, [this, &guild](bool isDone) { LeadOnOnce(isDone && guild.BattleFrontSetting, "GuildFrontPanel"); }});
    case GuildShop: return LeadOn("ShopPanel.OpenGuildShop");
    case CreateGuild:
        UpdatePage(GuildList);
        if (level < FOUND) {
            popups().Confirm(say(PopupText::GUILD_LEVEL, FOUND));
            return;
        }
        UIMiddlePanel::Instance()->ShowPanel(m_CreateGuild->object().getAbove<UIFadePanel>());
        return m_CreateGuild->SetupPanel(false);
    default: return UpdatePage(type);
    }
}

// Asks for the guild first: the quest page shows the members' latest points.
void UIGuildBasePanel::OpenQuest()
{
    GuildManager& guild = *GuildManager::I();
    guild.GetMyGuildDetail(
        {this, [this, &guild](bool) {
             guild.GetGuildActivityDetail(
                 {this, [this, &guild](bool isDone) { LeadOnOnce(isDone && guild.QuestSetting, "GuildQuestPanel"); }});
         }});
}

// ---- red dots

static bool hasFrontDot(const GuildManager& guild)
{
    if (!guild.BattleFrontSetting || guild.BattleFrontSetting->IsEventOpen(serverTime()) != WINDOW_OPEN) return false;
    if (const auto overview = guild.BattleOverviewRecord)
        return !std::ranges::count(overview->m_GuildDamageRecord, player().FriendCode,
                                   &GuildBattleFrontMemberRecord::MemberFriendCode);
    return guild.ActivityStatus && dateOrPast(guild.ActivityStatus->GuildBattleFrontBonusEndTime) > serverTime();
}

void UIGuildBasePanel::ShowRedPoint()
{
    const GuildManager& guild = *GuildManager::I();
    m_Tabs->ShowDot(InviteMsg, account().guildInviteListGroup.GetNetObjectCount() >= 1);
    if (!guild.MyGuild()) return;
    m_Tabs->ShowDot(GuildResources, hasSupplyHome());
    m_Tabs->ShowDot(Guild_EventGift, hasGuildQuestReward());
    m_Tabs->ShowDot(Guild_EventStage, hasFrontDot(guild));
}

// Quests and fronts begin, end and grow by themselves. Without this only those would be marked whose screen was open
// before, and nothing in the hall would explain the dot that led here.
void UIGuildBasePanel::AskForNews()
{
    GuildManager& guild = *GuildManager::I();
    if (!GameConfig::EnableOnlineMode || !guild.MyGuild()) return;
    const auto mark = [this](bool) { ShowRedPoint(); };
    guild.GetGuildActivityDetail({this, mark});
    if (player().Level >= GameConfig::GUILD_EVENT_STAGE_LEVEL_LIMIT) guild.GetGuildBattleFrontDetail({this, mark});
}
