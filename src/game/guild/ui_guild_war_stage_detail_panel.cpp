/*
 * Shows the war for the moon chosen in state(), lets the player pick an opponent and sends the
 * attack. enabled() draws placeholders and starts the loops; Refresh then asks for energy, guilds
 * and players in turn and fills the page from the replies. The opponents are kept in
 * state().m_GuildWarDisplayPlayerList and not in the panel, so they outlast it, and an empty list
 * is the sign to draw new ones. Attack stores the result and the stage in state(), empties that
 * list and hands over to Sortie.
 */
#include "engine/render/text.h"
#include "engine/text/format.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/guild/guild_war_records.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/guild/war_guilds.h"
#include "game/net/commands/guild_war_commands.h"
#include "game/net/renew_every.h"
#include "game/net/sending.h"
#include "game/people/ui_world_boss_rank_slot.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/sortie.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_transition_manager.h"
#include "game/ui/widgets/parts.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

class Sprite;
class UILabel;

// The row of a player of another guild who can be attacked.
class UIGuildWarPlayerSlot : public Component {
public:
    void SetupGuild(int index, const XServerGuildWarPlayerSimpleInfo& guildData);
    void SelectTarget(bool isSelect);
    // Needs m_SelectIconAction and the index from SetupGuild; SetAttackList sets both for each row
    // it fills.
    void OnSelectIconBtnPress() { m_SelectIconAction(m_Index); }
    Callback<int> m_SelectIconAction;

private:
    int m_Index = 0;
    Ref<SceneObject> m_CurImage;
    Ref<UILabel> m_PlayerText;

    DESCRIBED(UIGuildWarPlayerSlot, Component)
};

// The fight for one moon: the guilds' scores, the log, and five opponents to choose from. New opponents are drawn after
// each attack.
class UIGuildWarStageDetailPanel : public TransitionController {
public:
    void OnStartBtnPress();
    void OnInfoBtnPress();

protected:
    void enabled() override;

private:
    void SetupPanel();
    // Takes the moon by value, because the coroutine still uses it after several waits, when the
    // selection in state() may be a different one.
    Task Refresh(XServerGuildWarPlanet planet);
    Task ShowLog();
    Task UpdateLoop();
    void FollowOthers();
    Task Attack(XServerGuildWarPlayerSimpleInfo target);
    void ShowRanking(const std::vector<std::shared_ptr<XServerGuildWarGuildDetail>>& guilds, int planet);
    void SetAttackList();
    void SelectAttackTarget(int index);
    void UpdateTime();
    void UpdateBtnGroup();

    // The own guild from the last reply. It may be null: then no opponent is filtered out and the
    // own rank and score stay as they were.
    std::shared_ptr<XServerGuildWarGuildDetail> m_CurGuild;
    // Attacks left, taken from PlayerEnergy. The counter shows it against WAR_ATTACKS, and below 1
    // no attack starts.
    int playCount = 0;
    // Place in the list of opponents. It is kept when new opponents are drawn, so it can lie
    // beyond a shorter list, which OnStartBtnPress checks.
    int m_AttackTargetIndex = 0;

    // ---- authored
    Ref<RowList> m_PlayerSlotList, m_RankSlotList, m_GuildWarTextList;
    Ref<UILabel> m_WinnerGuildNameText, m_SatelliteText, m_GuildWarDateText, m_FightCountText, m_GuildRankText,
        m_GuildScoreText;
    Ref<UIButton> m_StartBtn;
    Ref<UIImage> m_Moon;
    std::vector<Ref<Sprite>> m_Moons; // as on the map
    Ref<SceneObject> m_NoFights;      // text for an empty log

    DESCRIBED(UIGuildWarStageDetailPanel, TransitionController)
};

DESCRIBE(UIGuildWarPlayerSlot)
{
    FIELDS(m_CurImage, m_PlayerText);
    OPERATIONS(OnSelectIconBtnPress);
}
DESCRIBE(UIGuildWarStageDetailPanel)
{
    FIELDS(m_PlayerSlotList, m_RankSlotList, m_GuildWarTextList, m_WinnerGuildNameText, m_SatelliteText,
           m_GuildWarDateText, m_FightCountText, m_GuildRankText, m_GuildScoreText, m_StartBtn, m_NoFights, m_Moon,
           m_Moons);
    OPERATIONS(OnStartBtnPress, OnInfoBtnPress);
}

// A line of the log.
class GuildWarLogLine : public Component {
public:
    void Show(const XServerGuildWarBattleLog& fight)
    {
        // Both outcomes take the same four names in the same order; only the wording depends on
        // whether Result is at least 1.
        const auto line = [&](TextName<4> words) {
            return say(words, literalText(fight.AttackerGuildName), literalText(fight.AttackerPlayerName),
                       literalText(fight.DefenderGuildName), literalText(fight.DefenderPlayerName));
        };
        write(m_Text, line(fight.Result >= 1 ? UIText::WAR_LOG_WON : UIText::WAR_LOG_HELD));
    }

private:
    Ref<UILabel> m_Text;
    DESCRIBED(GuildWarLogLine, Component)
};
DESCRIBE(GuildWarLogLine) { FIELDS(m_Text); }

// ---- somebody to attack

void UIGuildWarPlayerSlot::SetupGuild(int index, const XServerGuildWarPlayerSimpleInfo& guildData)
{
    m_Index = index;
    write(m_PlayerText, literalText(guildData.GuildName) + "\n" + literalText(guildData.PlayerName));
}

void UIGuildWarPlayerSlot::SelectTarget(bool isSelect) { show(m_CurImage, isSelect); }

// ---- coming

static const char* const NOBODY = "<color=white>---</color>";

void UIGuildWarStageDetailPanel::enabled()
{
    SetupPanel();
    start(UpdateLoop());
    start(renewEvery(60, {this, &UIGuildWarStageDetailPanel::FollowOthers}));
}

void UIGuildWarStageDetailPanel::SetupPanel()
{
    // These stand until Refresh has its replies, and stay if a request fails before they are
    // replaced.
    write(m_WinnerGuildNameText, NOBODY);
    write(m_GuildRankText, "---");
    write(m_GuildScoreText, 0);
    UpdateBtnGroup();
    const auto planet = state().m_XServerGuildWarSelectPlanet;
    // The remainder lets a few pictures serve for more moons: with 4 pictures, place 5 takes
    // picture 1. m_Moons must not be empty.
    if (planet) m_Moon->setSprite(m_Moons[moonPlace(*planet) % m_Moons.size()]);
    if (planet) start(Refresh(*planet));
}

// Stops at the first request that fails; what has arrived by then stays on the screen.
Task UIGuildWarStageDetailPanel::Refresh(XServerGuildWarPlanet planet)
{
    Sending<CmdGuildXServerWarQueryPlayerEnergy> energy;
    co_await energy.send();
    if (energy.failed()) co_return;
    playCount = energy.result().PlayerEnergy;
    // Started without waiting for it, so a slow or failed log doesn't hold up the scores and the
    // opponents.
    start(ShowLog());

    Sending<CmdGuildXServerWarGuildDetail> guilds;
    co_await guilds.send();
    if (guilds.failed()) co_return;
    m_CurGuild = guilds.result().MyGuild;
    ShowRanking(guilds.result().m_guildList, planet.Id);

    Sending<CmdGuildXServerWarQueryPlanetPlayer> players;
    co_await players.send();
    if (players.failed()) co_return;
    std::vector<XServerGuildWarPlayerSimpleInfo> others;
    // Keeps the players on this moon who belong to other guilds.
    for (const XServerGuildWarPlayerSimpleInfo& other : players.result().PlayerList)
        if (other.PlanetId == planet.Id && !(m_CurGuild && isSameGuild(other, *m_CurGuild))) others.push_back(other);
    // Draws only into an empty list, so the same opponents stay through the regular refreshes and
    // when the page is opened again. If nobody was there to draw, the next refresh tries again.
    if (state().m_GuildWarDisplayPlayerList.empty())
        state().m_GuildWarDisplayPlayerList = RuntimeDataManager::ShuffleList(others);

    const XServerGuildWarGuildDetail* holder = holderOf(planet.Id);
    write(m_WinnerGuildNameText, holder ? literalText(holder->Name) : NOBODY);
    write(m_SatelliteText, moonName(planet.Id));
    UpdateBtnGroup();
    SetAttackList();
}

Task UIGuildWarStageDetailPanel::ShowLog()
{
    Sending<CmdGuildXServerWarQueryBattleLog> ask;
    co_await ask.send();
    if (ask.failed()) co_return;
    // On a failed request the log and the text for an empty one stay untouched, so a failure isn't
    // shown as a war without fights.
    m_GuildWarTextList->Fill(ask.result().BattleLog, &GuildWarLogLine::Show);
    show(m_NoFights, ask.result().BattleLog.empty());
}

void UIGuildWarStageDetailPanel::ShowRanking(const std::vector<std::shared_ptr<XServerGuildWarGuildDetail>>& guilds,
                                             int planet)
{
    std::vector<XServerGuildRankingSlot> places;
    for (const auto& guild : guilds) {
        if (guild->PlanetId != planet) continue;
        XServerGuildRankingSlot& place = places.emplace_back();
        place.ServerId = guild->ServerId;
        place.GuildId = guild->GuildId;
        place.Name = guild->Name;
        place.Level = guild->Level;
        place.IconId = guild->IconId;
        place.Score = guild->Score;
    }
    // The highest score comes first, and guilds with equal scores keep the order of the reply.
    // Rank counts from 0 while the text for the own guild counts from 1: the leader has Rank 0 and
    // reads 1.
    std::ranges::stable_sort(places, std::greater(), &XServerGuildRankingSlot::Score);
    for (size_t i = 0; i < places.size(); ++i) {
        places[i].Rank = int(i);
        if (!m_CurGuild || !isSameGuild(places[i], *m_CurGuild)) continue;
        write(m_GuildRankText, int(i) + 1);
        write(m_GuildScoreText, places[i].Score);
    }
    m_RankSlotList->Fill<UIWorldBossRankSlot>(
        places, [](UIWorldBossRankSlot& row, const XServerGuildRankingSlot& place) { row.SetupSlot(place); });
}

// ---- by the clock

Task UIGuildWarStageDetailPanel::UpdateLoop()
{
    while (true) {
        // Runs before the first wait, so the remaining time is there as soon as the page opens.
        UpdateTime();
        co_await realSeconds(1);
    }
}

// The others fight on while the page is open.
void UIGuildWarStageDetailPanel::FollowOthers()
{
    const auto planet = state().m_XServerGuildWarSelectPlanet;
    // Outside the war the page asks for nothing more and keeps the last replies.
    if (planet && warPhase() == WAR_ON) start(Refresh(*planet));
}

void UIGuildWarStageDetailPanel::UpdateTime()
{
    UpdateBtnGroup();
    // Every phase other than WAR_ON reads as over on this page. The line below relies on
    // warPhase() giving WAR_ON only when there is an event detail, as it uses it without a test.
    if (warPhase() != WAR_ON) return write(m_GuildWarDateText, say(PopupText::EVENT_OVER));
    const Span left = dateOrPast(state().XServerGuildWarEventDetail->WarEndTime) - serverTime();
    write(m_GuildWarDateText, say(UIText::TIME_LEFT, left.hours(), left.minutes(), left.seconds()));
}

void UIGuildWarStageDetailPanel::UpdateBtnGroup()
{
    // UpdateTime comes here every second, so the start button goes dead when the war ends while
    // the page is open.
    m_StartBtn->setInteractable(warPhase() == WAR_ON);
    write(m_FightCountText, format("{0}/{1}", playCount, WAR_ATTACKS));
}

// ---- attacking

void UIGuildWarStageDetailPanel::SetAttackList()
{
    constexpr size_t OFFERED = 5;
    // Cuts a copy, so the full list stays in state(). The minimum keeps resize from adding blank
    // opponents: 3 stay 3, and 40 become 5.
    std::vector<XServerGuildWarPlayerSimpleInfo> offered = state().m_GuildWarDisplayPlayerList;
    offered.resize(std::min(offered.size(), OFFERED));
    int index = 0;
    // The index is counted by reference across the calls, so the rows have to be filled in order
    // and before Fill returns.
    m_PlayerSlotList->Fill<UIGuildWarPlayerSlot>(
        offered, [&](UIGuildWarPlayerSlot& row, const XServerGuildWarPlayerSimpleInfo& other) {
            row.m_SelectIconAction = {this, &UIGuildWarStageDetailPanel::SelectAttackTarget};
            row.SetupGuild(index, other);
            row.SelectTarget(index == m_AttackTargetIndex);
            ++index;
        });
}

void UIGuildWarStageDetailPanel::SelectAttackTarget(int index)
{
    m_AttackTargetIndex = index;
    // Fills the rows again to move the mark. The opponents themselves stay, since the list in
    // state() isn't touched.
    SetAttackList();
}

void UIGuildWarStageDetailPanel::OnStartBtnPress()
{
    const auto& offered = state().m_GuildWarDisplayPlayerList;
    if (playCount < 1)
        popups().ConfirmOnlyOKBtn(say(PopupText::WAR_NO_ATTACKS));
    else if (size_t(m_AttackTargetIndex) >= offered.size())
        popups().ConfirmOnlyOKBtn(say(UIText::CHOOSE_OPPONENT));
    else
        start(Attack(offered[size_t(m_AttackTargetIndex)]));
}

// The reply already contains the result; the battle only shows it.
Task UIGuildWarStageDetailPanel::Attack(XServerGuildWarPlayerSimpleInfo target)
{
    Sending<CmdGuildXServerWarAttack> attack{{.TargetServerId = target.ServerId, .TargetPlayerId = target.PlayerId}};
    co_await attack.send();
    if (attack.refused()) co_return;
    // A refused attack has returned by now, so its opponents stay on offer. Otherwise result and
    // stage are stored before the battle begins, and the emptied list makes the next Refresh draw
    // new opponents.
    state().GuildWarResult = attack.result().m_BattleResult;
    state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(GameConfig::PVP_STAGE_ID);
    state().m_GuildWarDisplayPlayerList.clear();
    Sortie::begin();
}

void UIGuildWarStageDetailPanel::OnInfoBtnPress()
{
    popups().Confirm(say(UIText::MOON_RULES), {}, false, 24, TextAlignment::Left);
}
