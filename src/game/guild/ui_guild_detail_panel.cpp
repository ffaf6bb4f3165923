/*
 * Shows one guild, either the player's own or another one: a banner, below it the guild's words or
 * diary, and a list of members or requests. SetupPanel stores the guild, whose it is and the
 * player's rank in it, draws the banner and ends in ReloadDisplay, which fills the lower part from
 * that stored state. Pressing a tab or choosing a new sort order runs only ReloadDisplay. News
 * about the player's own guild arrives through onGuildUpdate and goes through SetupPanel again.
 * The buttons pass their requests to GuildManager or open another screen.
 */
#include "game/guild/ui_guild_detail_panel.h"

#include "engine/render/text.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "engine/ui/button.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/guild/own_guild.h"
#include "game/guild/ui_create_guild_panel.h"
#include "game/guild/ui_guild_member_popup.h"
#include "game/guild/ui_guild_member_slot.h"
#include "game/net/commands/guild_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/sending.h"
#include "game/people/open_player.h"
#include "game/people/ui_guild_icon.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_guild_sort_popup.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

DESCRIBE(UIGuildDetailPanel)
{
    FIELDS(m_GuildIcon, m_GuildName, m_GuildLevel, m_GuildResource, m_GuildID, m_GuildLimitedLevel, m_GuildMemberCount,
           m_RecruitSetting, m_GuildInfo, m_GuildInfoTabs, m_GuildListTabs, m_MemberList, m_Nobody, m_NoNews,
           m_JoinGuildBtn, m_JoinGuildText, m_JoinGuildNowText, m_QuitGuildBtn, m_LevelUpBtn, m_SettingBtn,
           m_RefreshBtn, m_GuildWarBtn, m_MemberPopup);
    OPTIONAL_FIELDS(m_GuildSortPopup, m_CreateGuild, m_LevelPanel);
    OPERATIONS(OnSettingBtnPress, OnGuildLevelUpBtnPress, OnQuitGuildBtnPress, OnInviteGuildBtnPress, OnRefreshBtnPress,
               OnGuildWarBtnPress, OnSortBtnPress);
}

// ---- coming and going

void UIGuildDetailPanel::created()
{
    // The bar opens the pressed tab first, because ReloadDisplay reads the open tab to decide what
    // to fill, and may move it back when the player has no right to it.
    const auto tabs = [this](const Ref<TabBar>& bar, const std::vector<std::string>& names) {
        bar->Name(names, {this, [this, bar](int tab) {
                              bar->Open(tab);
                              ReloadDisplay();
                          }});
    };
    // The order of the names gives the tab numbers, so it has to agree with WORDS and DIARY here
    // and with MEMBERS and REQUESTS below.
    tabs(m_GuildInfoTabs, {say(UILabelText::GUILD_WORDS), say(UILabelText::GUILD_DIARY)});
    tabs(m_GuildListTabs, {say(UILabelText::MEMBERS), say(UILabelText::REQUESTS)});
    // News that comes while the screen is hidden is not drawn.
    GuildManager::I()->onGuildUpdate.add(this, [this] {
        if (isActiveAndEnabled()) UpdateGuild();
    });
}

void UIGuildDetailPanel::enabled()
{
    // Hiding the screen cancels the delayed call that belongs to the wait. Without this reset, a
    // refresh shortly before leaving would keep the button refusing after the return.
    m_WaitGetGuildInfo = false;
    if (m_isShowGuildDetail) ReloadDisplay(); // the hall calls SetupPanel for the player's own guild
}

void UIGuildDetailPanel::disabled() { cancelCalls(&UIGuildDetailPanel::WaitGetGuildTime); }

void UIGuildDetailPanel::UpdateGuild()
{
    // The page of another guild must not be replaced by news about the player's own.
    if (m_isShowGuildDetail) return;
    // No guild any more, for instance after a dismissal, means there is nothing left to show here.
    if (const auto guild = GuildManager::I()->MyGuild())
        SetupPanel(guild, false);
    else
        UIMiddlePanel::Instance()->BackToLastPanel();
}

// ---- the banner

void UIGuildDetailPanel::SetupPanel(std::shared_ptr<GuildSlot> guildSlot, bool isOtherGuild)
{
    show(m_GuildWarBtn, !isOtherGuild && GuildManager::I()->MyGuild());
    // Stays 0 on another guild's page, or when the player isn't found among the members. This rank
    // keeps the settings button and the requests hidden there.
    m_MyRank = 0;
    m_isShowGuildDetail = isOtherGuild;
    m_dummySlot = std::move(guildSlot);
    // The new state is already stored at this point, but the banner and the lists need an overview
    // to draw from.
    if (!m_dummySlot || !m_dummySlot->m_GuildOverview) return;
    if (!isOtherGuild)
        if (const GuildMemberSlot* own = ownMember()) m_MyRank = own->GuildRank;
    ShowHeader();

    const int recruits = m_dummySlot->m_GuildOverview->RecruitSetting;
    // Joining is offered only to a player without a guild, and only where the shown guild takes
    // anybody.
    show(m_JoinGuildBtn, isOtherGuild && !GuildManager::I()->MyGuild() && recruits != GuildOverview::TAKES_NOBODY);
    // A level that doesn't fit leaves the button visible but dead.
    m_JoinGuildBtn->get<UIButton>()->setInteractable(
        takesMyLevel(m_dummySlot->m_GuildOverview->Id, m_dummySlot->m_GuildOverview->RecruitLimitLevel));
    show(m_JoinGuildText, recruits != GuildOverview::ASKS);
    show(m_JoinGuildNowText, recruits != GuildOverview::TAKES_ALL);
    show(m_SettingBtn, m_MyRank >= GameConfig::GUILD_OFFICER_RANK);
    show(m_LevelUpBtn, !isOtherGuild);
    // The master can't quit; the ranks below him can.
    show(m_QuitGuildBtn, !isOtherGuild && m_MyRank < GameConfig::GUILD_MASTER_RANK);
    ReloadDisplay();
}

void UIGuildDetailPanel::ShowHeader()
{
    const GuildOverview& guild = *m_dummySlot->m_GuildOverview;
    const auto beside = [](TextName<> word, int number) { return format("{0} {1}", say(word), number); };
    m_GuildIcon->SetupBtn(guild.IconId, false);
    write(m_GuildName, literalText(guild.Name));
    write(m_GuildLevel, beside(UIText::LEVEL, guild.Level));
    write(m_GuildID, beside(UIText::GUILD_NUMBER, guild.Id));
    // Limits of 0 and 1 both read as any level.
    write(m_GuildLimitedLevel,
          guild.RecruitLimitLevel > 1 ? beside(UIText::LEVEL, guild.RecruitLimitLevel) : say(UIText::ANY_LEVEL));
    write(m_GuildMemberCount, say(UIText::MEMBERS, guild.MemberCount, guild.MemberMaxCount));
    write(m_RecruitSetting, say(guild.RecruitSetting == GuildOverview::ASKS        ? UIText::GUILD_ON_REQUEST
                                : guild.RecruitSetting == GuildOverview::TAKES_ALL ? UIText::GUILD_OPEN
                                                                                   : UIText::GUILD_CLOSED));
    // Counts up only when the same guild owns more than at the last drawing. From 500 to 800 it
    // counts; a fall to 300, or a different guild, is shown at once.
    const bool hasGrown = guild.Id == m_StoresOf && guild.GuildResource > m_Stores;
    // An older count must end first, or two tasks would write to the same label in turn.
    stop(m_Counting);
    if (hasGrown && isActiveAndEnabled())
        m_Counting = start(CountUp(m_Stores, guild.GuildResource));
    else
        ShowStores(guild.GuildResource);
    // Remembered when the count starts, not when it ends, so another drawing with the same amount
    // stops the count and shows the full number.
    m_StoresOf = guild.Id;
    m_Stores = guild.GuildResource;
}

void UIGuildDetailPanel::ShowStores(int stores) { write(m_GuildResource, say(UIText::GUILD_OWNS_STORES, stores)); }

// Counts the shown stores up to a new, higher amount.
Task UIGuildDetailPanel::CountUp(int from, int to)
{
    constexpr double TIME = 0.8;
    // Advances by the time of each frame, so the count takes equally long for small and large
    // gains.
    for (double past = 0; past < TIME; past += clocks().step()) {
        // From 100 to 500, after 0.2 of the 0.8 seconds, this shows 100 + 400 * 0.2 / 0.8 = 200.
        ShowStores(from + int((to - from) * past / TIME));
        co_await nextFrame();
    }
    // The loop ends without showing the last value, so the exact amount is written here.
    ShowStores(to);
}

// ---- the lists below the banner

void UIGuildDetailPanel::ReloadDisplay()
{
    // The popup opens beside a row, and the rows are about to be filled again.
    m_MemberPopup->Hide();
    const bool isOwn = !m_isShowGuildDetail;
    show(m_RefreshBtn, isOwn);
    // Both tab bars are corrected before ShowInfo and ShowPeople, which go by the open tab.
    // Another guild's diary can't be opened, and requests are for officers of the player's own
    // guild.
    if (!isOwn) m_GuildInfoTabs->Open(WORDS);
    if (!isOwn || m_MyRank < GameConfig::GUILD_OFFICER_RANK) m_GuildListTabs->Open(MEMBERS);
    show(m_GuildInfoTabs->Buttons()[DIARY], isOwn && GuildManager::I()->MyGuild());
    show(m_GuildListTabs->Buttons()[REQUESTS], isOwn && m_MyRank >= GameConfig::GUILD_OFFICER_RANK);
    UIMiddlePanel::ShowPanelTitle(true, say(isOwn ? PanelTitleText::MY_GUILD : PanelTitleText::ABOUT_GUILD));
    // Title and tabs are right even without a guild to show; the two calls below read the overview
    // and the lists unchecked.
    if (!m_dummySlot || !m_dummySlot->m_GuildOverview) return;
    ShowInfo();
    ShowPeople();
}

void UIGuildDetailPanel::ShowInfo()
{
    // Hidden for both tabs; only an answered and empty diary brings it back.
    show(m_NoNews, false);
    if (m_GuildInfoTabs->OpenTab() == DIARY)
        start(ShowDiary());
    else
        write(m_GuildInfo, literalText(m_dummySlot->m_GuildOverview->Desc));
}

// Asks the server each time the diary is drawn. The former text stays until the reply, which
// replaces it as a whole.
Task UIGuildDetailPanel::ShowDiary()
{
    Sending<CmdGuildGetLog> diary;
    co_await diary.send();
    if (m_GuildInfoTabs->OpenTab() != DIARY) co_return; // the player has changed the tab meanwhile
    std::string words;
    // A failed request leaves the text empty and m_NoNews hidden, so it doesn't pass for a diary
    // without entries.
    if (!diary.failed()) {
        words = "<size=20>";
        for (const GuildLogRawData& line : diary.result().GuildLogRawList) words += line.LogMessage() + "\n\n";
        words += "</size>";
    }
    write(m_GuildInfo, words);
    show(m_NoNews, !diary.failed() && diary.result().GuildLogRawList.empty());
}

// By the key that `order` returns; the friend code in it keeps equal entries in a fixed order.
template<class People, class Order>
static People sorted(People people, const Order& order)
{
    // Sorts the copy taken by value, so the guild's own list keeps its order.
    std::ranges::sort(people, {}, order);
    return people;
}

// The sort is ascending, so the value is negated to put the highest first: levels 12 and 30 become
// -12 and -30, and 30 leads. Equal values go by the lower friend code. A choice that matches none
// of the three cases sorts by rank.
static std::pair<int, int> orderOf(const GuildMemberSlot& member)
{
    using enum UIGuildSortPopup::GuildSortType_Member;
    const int choice = GameConfigManager::I()->GuildMemberListSortType;
    const int value = choice == BY_RESOURCES ? member.GuildPoint
                      : choice == BY_LEVEL   ? member.Level
                      : choice == BY_VIP     ? member.VipLevel
                                             : member.GuildRank;
    return {-value, member.FriendCode};
}

static std::pair<double, int> askingOrderOf(const std::shared_ptr<NetFriendInfo>& asker)
{
    using enum UIGuildSortPopup::GuildSortType_InviteMsg;
    const int choice = GameConfigManager::I()->GuildInviteMsgListSortType;
    // The strength of an asker is the sum of his leader and two more members. It is negated below
    // so that the strongest comes first.
    const int power =
        asker->GetLeaderBattlePoint() + asker->GetMemberOneBattlePoint() + asker->GetMemberTwoBattlePoint();
    const double value = choice == BY_INVITE_DATE   ? asker->LastUpdateTime.toUnix()
                         : choice == BY_ASKER_LEVEL ? asker->Level
                         : choice == BY_ASKER_VIP   ? asker->VipLevel
                                                    : -power;
    return {value, asker->FriendCode};
}

void UIGuildDetailPanel::ShowPeople()
{
    const bool areMembers = m_GuildListTabs->OpenTab() == MEMBERS;
    // Both lists are optional; one that is absent is filled in as an empty list.
    const auto& members = m_dummySlot->m_GuildMemberList;
    const auto& askers = m_dummySlot->m_GuildRequestList;
    if (areMembers)
        m_MemberList->Fill<UIGuildMemberSlot>(sorted(members.value_or(std::vector<GuildMemberSlot>()), orderOf),
                                              [this](UIGuildMemberSlot& row, const GuildMemberSlot& member) {
                                                  row.SetupSlot(member);
                                                  // Only rows of members get this handler, which
                                                  // matters because it reads the row's Member.
                                                  row.m_SlotBtnFunc = {this, &UIGuildDetailPanel::OnMemberBtnPress};
                                              });
    else
        m_MemberList->Fill<UIGuildMemberSlot>(
            sorted(askers.value_or(std::vector<std::shared_ptr<NetFriendInfo>>()), askingOrderOf),
            [](UIGuildMemberSlot& row, const std::shared_ptr<NetFriendInfo>& asker) { row.SetupSlot(asker); });
    // Marks an empty list of requests only; the list of members never shows it.
    show(m_Nobody, !areMembers && (!askers || askers->empty()));
}

// Officers get the popup with their own rank passed along. Others, and visitors to another guild,
// whose rank is 0 here, see the player's page instead.
void UIGuildDetailPanel::OnMemberBtnPress(UIGuildMemberSlot* row)
{
    if (m_MyRank >= GameConfig::GUILD_OFFICER_RANK)
        m_MemberPopup->OpenBeside(row->object(), m_MyRank, *row->Member());
    else
        openPlayer(row->FriendCode());
}

void UIGuildDetailPanel::OnSortBtnPress()
{
    using enum UIGuildSortPopup::GuildSortPopupType;
    // The popup offers the orders that fit the open tab. ReloadDisplay then sorts again by the
    // choice kept in GameConfigManager.
    m_GuildSortPopup->SetupSortPanel(m_GuildListTabs->OpenTab() == MEMBERS ? GuildMember : GuildInviteMsg,
                                     {this, &UIGuildDetailPanel::ReloadDisplay});
}

// ---- buttons

void UIGuildDetailPanel::OnRefreshBtnPress()
{
    constexpr double REST = 30;
    if (m_WaitGetGuildInfo) {
        popups().Confirm(say(PopupText::JUST_REFRESHED));
        return;
    }
    // Set before the request goes out, so a second press during the wait gets the popup and no
    // second request.
    m_WaitGetGuildInfo = true;
    callLater(&UIGuildDetailPanel::WaitGetGuildTime, REST);
    if (GameConfig::EnableOnlineMode)
        GuildManager::I()->GetMyGuildDetail({}); // the reply raises onGuildUpdate, which redraws this screen
    else
        UpdateGuild();
}

// Asks to join the guild on show. When joinGuild calls back, that same slot becomes the player's
// own guild and the screen closes.
void UIGuildDetailPanel::OnInviteGuildBtnPress()
{
    if (!m_dummySlot || !m_dummySlot->m_GuildOverview) return;
    joinGuild(m_dummySlot->m_GuildOverview->Id, {this, [this] {
                                                     GuildManager::I()->setMyGuild(m_dummySlot);
                                                     UIMiddlePanel::Instance()->BackToLastPanel();
                                                 }});
}

void UIGuildDetailPanel::OnQuitGuildBtnPress()
{
    const auto back = [] { UIMiddlePanel::Instance()->BackToLastPanel(); };
    // Holds back by value, because the reply comes after this method has returned.
    const auto left = [back](bool isDone) {
        if (isDone)
            popups().Confirm(say(PopupText::GUILD_LEFT), back);
        else
            popups().Confirm(say(PopupText::GUILD_CANT_LEAVE));
    };
    // Nothing happens until the player agrees. Without a server no reply would come, so the guild
    // is cleared here and the screen closes at once.
    popups().ConfirmOk(say(PopupText::LEAVE_GUILD), [back, left] {
        if (GameConfig::EnableOnlineMode) return GuildManager::I()->LeaveGuild(left);
        GuildManager::I()->setMyGuild(nullptr);
        back();
    });
}

void UIGuildDetailPanel::OnSettingBtnPress()
{
    if (!m_CreateGuild) return;
    UIMiddlePanel::Instance()->ShowPanel(m_CreateGuild->object().getAbove<UIFadePanel>());
    // The form loads its values from GuildManager's own guild and not from m_dummySlot.
    m_CreateGuild->SetupPanel(true);
}

void UIGuildDetailPanel::OnGuildLevelUpBtnPress()
{
    // The table of levels is an optional field, so a scene without it gets a popup instead.
    if (m_LevelPanel)
        m_LevelPanel->setOn(true);
    else
        popups().PopupNotImplemented();
}

// Needs no check of its own, as SetupPanel shows the button only on the page of the player's own
// guild.
void UIGuildDetailPanel::OnGuildWarBtnPress() { UIMiddlePanel::Instance()->ShowFadePanelByName("GuildWarStagePanel"); }
