/*
 * Runs the map page of the guild war: the moons by grade, the clock of the phases, sign-up, teams
 * and rewards, and the way into the fight. KeepUp repeats Refresh, and SetupPanel sorts the moons
 * from state() into m_PlanetList and works out m_Limits; beside it UpdateLoop follows the clock
 * every second. The buttons depend on m_EventState, m_CurGuild and the selected moon, so a change
 * to one of these is followed by UpdateBtnGroup. SetupPanel may rebuild the lists during a
 * co_await, so a pointer from Selected() must not be kept across one.
 */
#include "game/guild/ui_guild_war_stage_panel.h"

#include "engine/render/text.h"
#include "engine/ui/button.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/core/text/spans.h"
#include "game/guild/own_guild.h"
#include "game/guild/ui_guild_war_guild_popup.h"
#include "game/guild/ui_guild_war_team_panel.h"
#include "game/guild/war_guilds.h"
#include "game/net/commands/guild_war_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/sending.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIGuildSatelliteSlot)
{
    FIELDS(m_ItemIcon, m_GuildName, m_SatelliteName, m_SelectIcon, m_OwnIcon);
    OPERATIONS(OnSelectBtnPress);
}
DESCRIBE(UIGuildWarStagePanel)
{
    FIELDS(m_GuildSatelliteSlotList, m_TimeCountText, m_BattlePointText, m_EasyLimitBpText, m_NormalLimitBpText,
           m_HardLimitBpText, m_JoinBtn, m_GetRewardBtn, m_JoinedGuildBtn, m_SetTeamBtn, m_PlanetInfoBtn, m_StartBtn,
           m_GuildListPopup, m_TeamPanel);
    OPERATIONS(OnToggleBtn_Easy, OnToggleBtn_Normal, OnToggleBtn_Hard, SelectPlanet, OnJoinBtnPress, OnjoinedBtnPress,
               OnGetRewardBtn, OnInfoBtnPress, OnPlanetInfoBtnPress, OnStartBtnPress, OnSetTeamBtnPress);
}

// ---- a moon

void UIGuildSatelliteSlot::SetupSlot(int index, const XServerGuildWarPlanet& planet, bool isSelected, bool isOwn)
{
    m_Index = index;
    const std::vector<ResourceData> rewards = moonRewards(planet);
    const XServerGuildWarGuildDetail* holder = holderOf(planet.Id);
    // Rewards may still be unknown on the first drawing. The icon is then left alone, and Refresh
    // draws the slots again after each reward group.
    if (!rewards.empty()) m_ItemIcon->SetItemInfo(&rewards.front(), true);
    write(m_GuildName, holder ? literalText(holder->Name) : "<color=white>---</color>");
    write(m_SatelliteName, moonName(planet.Id));
    show(m_OwnIcon, isOwn);
    SetupSelectIcon(isSelected);
}

void UIGuildSatelliteSlot::SetupSelectIcon(bool isSelected) { show(m_SelectIcon, isSelected); }
void UIGuildSatelliteSlot::OnSelectBtnPress() { object().getAbove<UIGuildWarStagePanel>()->SelectPlanet(m_Index); }

// ---- coming

void UIGuildWarStagePanel::enabled()
{
    updateOwnRank(m_MyRank);
    // Rank and power are taken when the page opens and have to be there before SetupPanel, whose
    // UpdateBtnGroup uses both to decide about the join button.
    m_BattlePoint = GuildManager::I()->m_BattlePoint;
    write(m_BattlePointText, say(UIText::GUILD_POWER, m_BattlePoint));
    SetupPanel();
    if (GameConfig::EnableOnlineMode) start(KeepUp());
    start(UpdateLoop());
}

// Asks again when a new phase begins. After a war it also asks regularly, since the server doesn't announce the results
// or the next war.
Task UIGuildWarStagePanel::KeepUp()
{
    while (true) {
        co_await Refresh();
        // Read after Refresh, so that m_IsCalResult is the one from the newest reply: while the
        // results are being counted it asks again after about 10 seconds, otherwise after about
        // 60. In the phases above WAR_OVER the number of rounds doesn't matter and only a change
        // of phase ends the wait.
        const int phase = warPhase(), patience = m_IsCalResult ? 10 : 60; // seconds
        for (int waited = 0; warPhase() == phase && (phase > WAR_OVER || waited < patience); ++waited)
            co_await realSeconds(1);
    }
}

// Stops at the first request that fails; what has arrived by then stays on the screen.
Task UIGuildWarStagePanel::Refresh()
{
    Sending<CmdGuildXServerWarQueryEventDetail> event;
    co_await event.send();
    if (event.failed()) co_return;

    Sending<CmdGuildXServerWarGuildDetail> guilds;
    co_await guilds.send();
    if (guilds.failed()) co_return;
    m_CurGuild = guilds.result().MyGuild;
    const auto own = GuildManager::I()->MyGuild();
    // If the reply has no own guild, or one without an id, a record is put together from what is
    // known locally. Without it a guild that hasn't signed up yet couldn't do so, since
    // OnJoinBtnPress needs m_CurGuild. Its moon and its count of sign-ups keep their initial
    // values.
    if ((!m_CurGuild || !m_CurGuild->GuildId) && own && own->m_GuildOverview) {
        m_CurGuild = std::make_shared<XServerGuildWarGuildDetail>();
        m_CurGuild->GuildId = own->m_GuildOverview->Id;
        m_CurGuild->Name = own->m_GuildOverview->Name;
        m_CurGuild->Level = own->m_GuildOverview->Level;
        m_CurGuild->IconId = own->m_GuildOverview->IconId;
        m_CurGuild->ServerId = player().ServerId;
        m_CurGuild->GuildBattlePoint = m_BattlePoint;
        if (own->m_GuildMemberList) m_CurGuild->GuildMemberCount = int(own->m_GuildMemberList->size());
    }

    Sending<CmdGuildXServerWarQueryPlanetList> planets;
    co_await planets.send();
    if (planets.failed()) co_return;

    Sending<CmdGuildXServerWarOccupationGuild> holders;
    co_await holders.send();
    if (holders.failed()) co_return;
    // HasResult 0 means that the results are still being counted; the clock text, the reward
    // button and the pace of KeepUp depend on this.
    m_IsCalResult = holders.result().HasResult == 0;
    state().m_OccupationGuildList = holders.result().m_guildList;
    // Draws the moons before their rewards are known, so the map doesn't wait for the requests
    // below.
    SetupPanel();

    // Moons can share a reward group, so each group is asked for once: groups 1, 1 and 2 make two
    // requests. The ids are collected first, which avoids walking the list in state() across the
    // waits. A group that fails is skipped and the next is still asked for.
    std::vector<int> groups;
    for (const XServerGuildWarPlanet& planet : state().XServerGuildWarPlanetList)
        if (std::ranges::find(groups, planet.RewardGroupId) == groups.end()) groups.push_back(planet.RewardGroupId);
    for (int group : groups) {
        Sending<CmdGuildXServerWarQueryRewardGroup> rewards{{.RewardGroupId = group}};
        co_await rewards.send();
        if (!rewards.failed()) SetupPanel();
    }
}

Task UIGuildWarStagePanel::UpdateLoop()
{
    while (true) {
        UpdateTime();
        UpdateBtnGroup();
        co_await realSeconds(1);
    }
}

// ---- the map

UIGuildWarStagePanel::Limits UIGuildWarStagePanel::limitsOf(const std::vector<XServerGuildWarPlanet>& planets)
{
    Limits limits;
    if (planets.empty()) return limits;
    // The limits of a grade span all its moons: 100 to 500 and 300 to 800 give 100 to 800. One
    // moon with a maximum of 0 or less opens the grade upwards, and limits.most keeps its initial
    // value.
    limits.least = std::ranges::min(planets, {}, &XServerGuildWarPlanet::MinBattlePoint).MinBattlePoint;
    const bool isOpen =
        std::ranges::any_of(planets, [](const XServerGuildWarPlanet& planet) { return planet.MaxBattlePoint <= 0; });
    if (!isOpen) limits.most = std::ranges::max(planets, {}, &XServerGuildWarPlanet::MaxBattlePoint).MaxBattlePoint;
    return limits;
}

static std::string limitText(const UIGuildWarStagePanel::Limits& limits)
{
    // The texts for one open end name the first value outside the range, hence the 1: a range of 0
    // to 999 reads as below 1000, and one from 5000 without a maximum as above 4999. The text for
    // a closed range names both ends as they are.
    if (limits.least == 0) return say(UIText::POWER_BELOW, limits.most + 1);
    if (limits.most != 0) return say(UIText::POWER_BETWEEN, limits.least, limits.most);
    return say(UIText::POWER_ABOVE, limits.least - 1);
}

void UIGuildWarStagePanel::SetupPanel()
{
    for (auto& planets : m_PlanetList) planets.clear();
    // Without an event detail the lists stay empty and no moon is shown. Rank counts from 1, so
    // rank 1 goes to list 0; a rank without a list is dropped.
    if (state().XServerGuildWarEventDetail)
        for (const XServerGuildWarPlanet& planet : state().XServerGuildWarPlanetList)
            if (planet.Rank >= 1 && size_t(planet.Rank) <= m_PlanetList.size())
                m_PlanetList[size_t(planet.Rank) - 1].push_back(planet);
    const Ref<UILabel>* texts[] = {&m_EasyLimitBpText, &m_NormalLimitBpText, &m_HardLimitBpText};
    for (size_t grade = 0; grade < m_Limits.size(); ++grade) {
        m_Limits[grade] = limitsOf(m_PlanetList[grade]);
        write(*texts[grade], limitText(m_Limits[grade]));
        show(*texts[grade], !m_PlanetList[grade].empty()); // without moons there is nobody to keep out
    }
    // The order matters: UpdateTime renews m_EventState and SetupPlanet brings m_PlanetIndex back
    // into range, and UpdateBtnGroup reads both.
    UpdateTime();
    SetupPlanet();
    UpdateBtnGroup();
}

void UIGuildWarStagePanel::SetupPlanet()
{
    const auto& planets = m_PlanetList[size_t(m_PanelType)];
    // The list may have become shorter: place 4 of 3 moons falls back to the first. In an empty
    // grade the index is 0 too, and Selected() gives null.
    if (size_t(m_PlanetIndex) >= planets.size()) m_PlanetIndex = 0;
    for (size_t place = 0; place < m_GuildSatelliteSlotList.size(); ++place) {
        show(m_GuildSatelliteSlotList[place], place < planets.size());
        if (place < planets.size())
            m_GuildSatelliteSlotList[place]->SetupSlot(int(place), planets[place], int(place) == m_PlanetIndex,
                                                       m_CurGuild && m_CurGuild->PlanetId == planets[place].Id);
    }
}

void UIGuildWarStagePanel::ShowGrade(bool isOn, int grade)
{
    // Calls for a toggle that goes off are ignored, so the one switched on decides the grade.
    if (!isOn) return;
    m_PanelType = grade;
    m_PlanetIndex = 0;
    SetupPlanet();
    UpdateBtnGroup();
}

void UIGuildWarStagePanel::SelectPlanet(int selectIndex)
{
    const auto mark = [this](int place, bool isSelected) {
        // The old or the new place may have no slot in the scene; then there is no mark to change.
        if (size_t(place) < m_GuildSatelliteSlotList.size())
            m_GuildSatelliteSlotList[size_t(place)]->SetupSelectIcon(isSelected);
    };
    mark(m_PlanetIndex, false);
    m_PlanetIndex = selectIndex;
    mark(m_PlanetIndex, true);
    UpdateBtnGroup();
}

// Null when the grade has no moons. The pointer leads into m_PlanetList and is good only until
// SetupPanel clears the lists, so callers that wait copy the moon or its id.
const XServerGuildWarPlanet* UIGuildWarStagePanel::Selected() const
{
    const auto& planets = m_PlanetList[size_t(m_PanelType)];
    return size_t(m_PlanetIndex) < planets.size() ? &planets[size_t(m_PlanetIndex)] : nullptr;
}

// ---- by the clock

void UIGuildWarStagePanel::UpdateTime()
{
    const auto event = state().XServerGuildWarEventDetail;
    // Without an event the last phase is kept for the buttons, while the switch below uses NO_WAR
    // for the text.
    if (event) m_EventState = warPhase();
    const auto leftOf = [](const std::string& end) { return spanText(dateOrPast(end) - serverTime()); };
    const auto at = [](TextName<4> words, const std::string& text) {
        const Date date = dateOrPast(text);
        return say(words, date.month(), date.day(), date.hour(), date.minute());
    };
    switch (event ? m_EventState : NO_WAR) {
    case WAR_ANNOUNCED: write(m_TimeCountText, at(UIText::WAR_SIGN_UP_FROM, event->ApplyStartTime)); break;
    case WAR_SIGN_UP: write(m_TimeCountText, say(UIText::WAR_SIGN_UP_LEFT, leftOf(event->ApplyEndTime))); break;
    case WAR_DRAWING_LOTS: write(m_TimeCountText, at(UIText::WAR_STARTS, event->WarStartTime)); break;
    case WAR_ON: write(m_TimeCountText, say(UIText::WAR_LEFT, leftOf(event->WarEndTime))); break;
    default: write(m_TimeCountText, m_IsCalResult ? say(UIText::WAR_COUNTING) : say(PopupText::EVENT_NOT_OPEN));
    }
    // Each war has new opponents.
    if (event && m_EventState >= WAR_ANNOUNCED && m_EventState <= WAR_DRAWING_LOTS)
        state().m_GuildWarDisplayPlayerList.clear();
}

void UIGuildWarStagePanel::UpdateBtnGroup()
{
    const XServerGuildWarPlanet* planet = Selected();
    // Joining is judged for the selected moon alone: a guild signed up for moon 3 has hasJoined
    // false on moon 4, so during sign-up its officers see the join button there and the team
    // button only on moon 3.
    const bool isOwn = m_CurGuild && m_CurGuild->PlanetId == (planet ? planet->Id : 0);
    const bool hasJoined = isOwn && m_CurGuild->ApplyCount > 0;
    const bool isSignUp = m_EventState == WAR_SIGN_UP;
    show(m_StartBtn, m_EventState == WAR_ON && hasJoined);
    show(m_JoinBtn, isSignUp && !hasJoined && m_MyRank >= GameConfig::GUILD_OFFICER_RANK);
    show(m_SetTeamBtn, isSignUp && hasJoined);
    // The button is visible but dead when no moon is selected or the guild's power lies outside
    // the grade's limits.
    m_JoinBtn->setInteractable(planet && m_Limits[size_t(m_PanelType)].admits(m_BattlePoint));
    show(m_JoinedGuildBtn, isSignUp || m_EventState == WAR_DRAWING_LOTS);
    // The reward button waits until the results are counted.
    show(m_GetRewardBtn, m_EventState <= WAR_OVER && !m_IsCalResult);
    m_GetRewardBtn->setInteractable(today().XServerGuildWarReward == 1);
    show(m_PlanetInfoBtn, m_EventState <= WAR_OVER || m_EventState == WAR_ON);
}

// ---- signing up

void UIGuildWarStagePanel::OnJoinBtnPress()
{
    const auto guild = GuildManager::I()->MyGuild();
    if (!m_CurGuild) return; // the first reply has not arrived yet
    // The number of members comes from the local guild, not from m_CurGuild. The power is tested
    // once more here, although UpdateBtnGroup already turns the button off for it.
    if (!guild || !guild->m_GuildMemberList || guild->m_GuildMemberList->size() < WAR_MEMBERS)
        popups().ConfirmOnlyOKBtn(say(PopupText::WAR_NEEDS_MEMBERS));
    else if (!m_Limits[size_t(m_PanelType)].admits(m_BattlePoint))
        popups().ConfirmOnlyOKBtn(say(PopupText::WAR_POWER_RANGE));
    else
        start(Join());
}

// Each sign-up raises the price, and another officer may have signed up meanwhile. So it updates the guild first.
Task UIGuildWarStagePanel::Join()
{
    Sending<CmdGuildXServerWarGuildDetail> guilds;
    co_await guilds.send([] {});
    if (guilds.refused()) co_return;
    // A reply without the own guild leaves the earlier record in place, since the fee below is
    // worked out from its ApplyCount.
    if (guilds.result().MyGuild && guilds.result().MyGuild->GuildId) m_CurGuild = guilds.result().MyGuild;
    UpdateBtnGroup();
    const XServerGuildWarPlanet* planet = Selected();
    // Only the id goes into the popup's callback, because the lists may be rebuilt and another
    // moon selected before the player confirms. The id is 0 when no moon is selected, and then
    // nothing is sent.
    const int fee = warFee(m_CurGuild->ApplyCount), id = planet ? planet->Id : 0;
    if (player().Pibocoin < fee) {
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
        co_return;
    }
    popups().ConfirmOk(fee > 0 ? say(PopupText::WAR_SIGN_UP, fee) : say(PopupText::WAR_SIGN_UP_FREE),
                       {this, [this, id] {
                            if (id) start(Apply(id));
                        }});
}

Task UIGuildWarStagePanel::Apply(int planet)
{
    Sending<CmdGuildXServerWarApply> apply{{.PlanetId = planet}};
    co_await apply.send();
    if (apply.refused()) co_return;
    // Counts the sign-up in the local record, so the marks and buttons follow at once without
    // another request for the guilds.
    ++m_CurGuild->ApplyCount;
    m_CurGuild->PlanetId = planet;
    SetupPlanet();
    UpdateBtnGroup();
}

// ---- who is there

void UIGuildWarStagePanel::OnjoinedBtnPress()
{
    // ShowJoined uses Selected() without a test, so an empty grade has to be stopped here.
    if (Selected()) start(ShowJoined());
}

Task UIGuildWarStagePanel::ShowJoined()
{
    // A copy, since the moon is needed again after the wait.
    const XServerGuildWarPlanet planet = *Selected();
    Sending<CmdGuildXServerWarGuildDetail> ask;
    co_await ask.send([] {});
    if (ask.refused()) co_return;
    UIGuildWarGuildPopup::Guilds guilds;
    for (const auto& guild : ask.result().m_guildList)
        if (guild->PlanetId == planet.Id && !(m_CurGuild && isSameGuild(*guild, *m_CurGuild))) guilds.push_back(guild);
    // Adds the own guild from m_CurGuild, because the server's list may be older.
    if (m_CurGuild && m_CurGuild->PlanetId == planet.Id && m_CurGuild->ApplyCount > 0) guilds.push_back(m_CurGuild);
    m_GuildListPopup->SetupPopup(guilds, holderOf(planet.Id), moonRewards(planet), false);
}

void UIGuildWarStagePanel::OnPlanetInfoBtnPress()
{
    const XServerGuildWarPlanet* planet = Selected();
    if (!planet) return;
    const XServerGuildWarGuildDetail* holder = holderOf(planet->Id);
    UIGuildWarGuildPopup::Guilds guilds;
    // The popup takes shared pointers and holderOf gives a plain one, so the holder is copied. For
    // a moon without a holder the list stays empty.
    if (holder) guilds.push_back(std::make_shared<XServerGuildWarGuildDetail>(*holder));
    m_GuildListPopup->SetupPopup(guilds, holder, moonRewards(*planet), true);
}

// ---- prizes, teams and the fight

void UIGuildWarStagePanel::OnGetRewardBtn()
{
    if (!m_CurGuild) return;
    const auto& holders = state().m_OccupationGuildList;
    // Holding one moon, whichever it is, is enough, as the request names none. Guilds without a
    // moon are told so without a request.
    if (std::ranges::any_of(holders, [this](const auto& guild) { return isSameGuild(*guild, *m_CurGuild); }))
        start(TakeReward());
    else
        popups().ConfirmOnlyOKBtn(say(PopupText::WAR_NO_MOON));
}

Task UIGuildWarStagePanel::TakeReward()
{
    Sending<CmdGuildXServerWarGetReward> take;
    co_await take.send();
    // The buttons are updated again through the popup's callback, so the reward button is judged
    // anew after the collection.
    if (!take.refused())
        popups().ConfirmBuyResources(take.result().Resources, {this, &UIGuildWarStagePanel::UpdateBtnGroup});
}

void UIGuildWarStagePanel::OnSetTeamBtnPress(Ref<UIFadePanel> fadePanel) { start(SetTeam(fadePanel)); }

Task UIGuildWarStagePanel::SetTeam(Ref<UIFadePanel> fadePanel)
{
    Sending<CmdGuildXServerWarGetTeam> ask;
    co_await ask.send([] {});
    if (ask.refused()) co_return;
    // A reference, so a team made here for a player who has none yet also stays in state(). Such a
    // team gets only the player's own data, and the team panel is filled from it.
    auto& team = state().m_XServerGuildWarTeam;
    if (!team) {
        team = std::make_shared<XServerGuildWarPlayerDetail>();
        team->PlayerFriendCode = player().FriendCode;
        team->PlayerGuildId = m_CurGuild ? m_CurGuild->GuildId : 0;
        team->PlayerId = player().Id;
        team->PlayerLevel = player().Level;
        team->PlayerName = player().Nickname;
        team->PlayerServerId = player().ServerId;
    }
    UIMiddlePanel::Instance()->ShowPanel(fadePanel.get());
    m_TeamPanel->SetupPanel(team);
}

void UIGuildWarStagePanel::OnStartBtnPress(Ref<UIFadePanel> fadePanel)
{
    const XServerGuildWarPlanet* planet = Selected();
    if (!planet) return;
    // Stored before the panel opens, because the page of the fight reads the moon from state() as
    // soon as it is enabled. It is a copy, as the lists behind the pointer are rebuilt by
    // SetupPanel.
    state().m_XServerGuildWarSelectPlanet = std::make_shared<XServerGuildWarPlanet>(*planet);
    UIMiddlePanel::Instance()->ShowPanel(fadePanel.get());
}

void UIGuildWarStagePanel::OnInfoBtnPress()
{
    popups().Confirm(say(UIText::WAR_RULES), {}, false, 24, TextAlignment::Left);
}
