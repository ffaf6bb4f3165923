/*
 * Runs the screen of the cross-server boss: its countdown, the player's energy and scores, and a
 * ring of icons for ranked players. Showing the panel asks for the player's details; a good reply
 * draws the texts and then asks for the ranking, which places the icons. Delayed calls keep it
 * current: a tick each second, a fresh ranking after 300 seconds, and a new request for details 60
 * seconds after the event window is found to be over. Online, the fight and purchase buttons test
 * that window first. Offline mode fills in sample values instead of sending commands.
 */
#include "engine/math/random.h"
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/battles/boss_event_data.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/account/server_status_data.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/boss_commands.h"
#include "game/net/guild_manager.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/rivals/boss_buying.h"
#include "game/rivals/boss_card.h"
#include "game/rivals/ui_ranking_slot.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/team/ui_event_bf_tarvex_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_player_face_icon.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

#include <glm/gtc/constants.hpp>
#include <memory>

class UILabel;
struct GetXServerBossPlayerDetailResult;

// The cross-server boss, surrounded by the players with the most damage.
class UIServerBossStagePanel : public Component {
public:
    void SetDisplayPlayerCount(int count);
    void OnShowPlayerBtnPress_Left(bool isOn) { ShowPlayers(isOn, 20); }
    void OnShowPlayerBtnPress_Center(bool isOn) { ShowPlayers(isOn, 50); }
    void OnShowPlayerBtnPress_Right(bool isOn) { ShowPlayers(isOn, 100); }

    void OnLeftBtnPress() { Scroll({-1, 0}); }
    void OnRightBtnPress() { Scroll({1, 0}); }
    void OnUpBtnPress() { Scroll({0, 1}); }
    void OnDownBtnPress() { Scroll({0, -1}); }
    void OnBackToCenterBtnPress();

    void OnStartBtnPress();
    void OnAddPlayCountBtnPress();
    void OnAddPlayCount_GuildBtnPress();
    void OnFullPowerBtnPress();
    void OnRankingBtnPress(Ref<UIFadePanel> panel);
    void OnEventInfoBtnPress();

protected:
    void enabled() override { GetPlayerDetail(); }
    void disabled() override;

private:
    void GetPlayerDetail();
    Task LoadDetail();
    void SetupPanel();
    void UpdateTime();
    void RefreshRankingList();
    Task LoadRanking();
    void UpdatePlayerList();
    void ShowPlayers(bool isOn, int count);
    void Scroll(const Vector2& way);
    bool CheckCanFightServerBoss() const;
    void TellNotHere();
    void BuyWithSupplies(int cost);
    Task StrikeAtFullPower();

    // Replaced as a whole by each good ranking reply. Entry i is drawn at m_PlayerPos[i], so the
    // order of the list decides who stands where.
    std::vector<XServerPlayerRankingSlot> m_CachePlayerList;
    // A failed request leaves the previous value in place, so code that reads it must allow for
    // both null and older numbers.
    std::shared_ptr<GetXServerBossPlayerDetailResult> m_CachePlayerDetailResult; // none before the first reply
    int m_DisplayPlayerCount = 20;
    // Written by UpdateTime on each tick that gets as far as the countdown text, so that the tick
    // on which the boss arrives can be told from the later ones.
    bool m_Waits = false; // the boss has not arrived yet
    // A pool that only grows: icons beyond the number shown are switched off and used again later.
    std::vector<Ref<UIPlayerFaceIcon>> m_PlayerIconList;

    // ---- authored
    Ref<BossCard> m_Boss;
    Ref<UILabel> m_PlayCount, m_FullPowerCost, m_TopScoreText, m_CurScore, m_BossTimeText;
    Ref<UIScrollView> m_ScrollRect_Obj;
    Ref<UIPlayerFaceIcon> m_PlayerIconPrefab;
    Ref<SceneObject> m_PlayerIconGrid;
    // Its length also caps how many icons can appear, however long the ranking is.
    std::vector<Vector2> m_PlayerPos; // by rank

    DESCRIBED(UIServerBossStagePanel, Component)
};

DESCRIBE(UIServerBossStagePanel)
{
    // Only the authored fields are listed. The cached replies, the icon pool and the display count
    // are filled at run time.
    FIELDS(m_Boss, m_PlayCount, m_FullPowerCost, m_TopScoreText, m_CurScore, m_BossTimeText, m_ScrollRect_Obj,
           m_PlayerIconPrefab, m_PlayerIconGrid, m_PlayerPos);
    OPERATIONS(OnShowPlayerBtnPress_Left, OnShowPlayerBtnPress_Center, OnShowPlayerBtnPress_Right, OnLeftBtnPress,
               OnRightBtnPress, OnUpBtnPress, OnDownBtnPress, OnBackToCenterBtnPress, OnStartBtnPress,
               OnAddPlayCountBtnPress, OnAddPlayCount_GuildBtnPress, OnFullPowerBtnPress, OnRankingBtnPress,
               OnEventInfoBtnPress);
}

// ---- coming and going

void UIServerBossStagePanel::disabled()
{
    // Each delayed call this panel sets must be cancelled here, or a hidden panel would go on
    // ticking and sending requests.
    cancelCalls(&UIServerBossStagePanel::UpdateTime);
    cancelCalls(&UIServerBossStagePanel::GetPlayerDetail);
    cancelCalls(&UIServerBossStagePanel::RefreshRankingList);
}

// SetupPanel comes first so that the title and the "---" placeholders stand behind the message.
// Confirming the message leaves the panel.
void UIServerBossStagePanel::TellNotHere()
{
    SetupPanel();
    popups().Confirm(say(PopupText::CROSS_BOSS_NOT_HERE), {this, [] { UIMiddlePanel::Instance()->BackToLastPanel(); }});
}

// The single way to reload everything, used on showing, after buying energy, when a boss arrives
// and when the last one is over. Without an event there is nothing to ask for, so no command is
// sent.
void UIServerBossStagePanel::GetPlayerDetail()
{
    if (!state().XServerBossEventData) return TellNotHere();
    if (GameConfig::EnableOnlineMode) {
        start(LoadDetail());
        return;
    }
    m_CachePlayerDetailResult = std::make_shared<GetXServerBossPlayerDetailResult>();
    m_CachePlayerDetailResult->CurEnergy = 5;
    m_CachePlayerDetailResult->CurMaxScore = 100;
    m_CachePlayerDetailResult->GuildSupplyCost = 50;
    SetupPanel();
    RefreshRankingList();
}

Task UIServerBossStagePanel::LoadDetail()
{
    Sending<CmdGetXServerBossPlayerDetail> detail;
    co_await detail.send();
    if (detail.failed()) {
        TellNotHere();
        co_return;
    }
    // The panel keeps its own object, because the sending and its result end with this coroutine.
    m_CachePlayerDetailResult = std::make_shared<GetXServerBossPlayerDetailResult>(detail.result());
    SetupPanel();
    RefreshRankingList();
}

// ---- what is shown

void UIServerBossStagePanel::SetupPanel()
{
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::CROSS_BOSS));
    if (const auto event = state().XServerBossEventData) {
        m_Boss->Show(StaticResManager::GetInfoByID<StageInfo>(event->StageId));
        // Besides writing the time, this starts the chain of one-second ticks.
        UpdateTime();
    }
    const auto& detail = m_CachePlayerDetailResult;
    write(m_FullPowerCost, GameConfig::SERVER_BOSS_FULL_POWER_COST);
    write(m_TopScoreText, say(UIText::BEST_SCORE, detail ? std::to_string(detail->CurMaxScore) : "---"));
    write(m_PlayCount, detail ? std::to_string(detail->CurEnergy) : "---");
    OnBackToCenterBtnPress();
}

// Updates the countdown each second. Once the boss is gone, asks for the next one.
void UIServerBossStagePanel::UpdateTime()
{
    constexpr double UNTIL_ASKING_AGAIN = 60;
    // SetupPanel calls this as well as the timer. Dropping the pending calls first keeps a single
    // chain; otherwise each redraw would add another one.
    cancelCalls(&UIServerBossStagePanel::UpdateTime);
    cancelCalls(&UIServerBossStagePanel::GetPlayerDetail);
    const auto event = state().XServerBossEventData;
    const Date now = serverTime();
    // A missing event counts as over. That also protects the next line, which uses the event only
    // when the window is open.
    const WindowState window = event ? event->isEventOpen(now) : WINDOW_OVER;
    const bool isDead = window == WINDOW_OPEN && event->isBossDead(now);
    m_Boss->ShowKilled(isDead);
    if (window == WINDOW_OVER) {
        callLater(&UIServerBossStagePanel::GetPlayerDetail, UNTIL_ASKING_AGAIN);
        return write(m_BossTimeText, say(PopupText::EVENT_OVER));
    }
    // Set before the return for a dead boss, so the panel keeps ticking and notices when the
    // window closes.
    callLater(&UIServerBossStagePanel::UpdateTime, 1);
    if (isDead) return write(m_BossTimeText, say(PopupText::CROSS_BOSS_DOWN));
    // An open window counts down to the end, a coming one to the start. With less than a day left
    // the rest is shown as hours, minutes and seconds; otherwise the end date is shown, such as
    // 03/07 for the seventh of March.
    const Date turn = dateOrPast(window == WINDOW_OPEN ? event->DieTime : event->StartTime);
    const Span left = turn - now;
    if (window != WINDOW_OPEN)
        write(m_BossTimeText, left >= Span()
                                  ? say(UIText::STARTS_FROM, turn.month(), turn.day(), turn.hour(), turn.minute())
                                  : say(PopupText::EVENT_NOT_STARTED));
    else if (left < Span::ofDays(1))
        write(m_BossTimeText, say(UIText::CROSS_BOSS_TIME_LEFT, left.hours(), left.minutes(), left.seconds()));
    else
        write(m_BossTimeText, format("{0:D2}/{1:D2}{2}", turn.month(), turn.day(), say(UIText::ENDS_ON)));
    // The exchange stores the new state before GetPlayerDetail runs. This matters offline, where
    // that call comes straight back here through SetupPanel: m_Waits is false by then, so it does
    // not reload again. Example: a tick before the start stores true; the first open tick reads
    // true, stores false and reloads; the next one reads false.
    if (std::exchange(m_Waits, window != WINDOW_OPEN) && window == WINDOW_OPEN)
        GetPlayerDetail(); // a new boss has new energy and a new ranking
}

// ---- those who have hit it hardest

void UIServerBossStagePanel::RefreshRankingList()
{
    if (GameConfig::EnableOnlineMode) {
        start(LoadRanking());
        return;
    }
    // Offline, one invented player stands in for the ranking. The first known server is used, or
    // id 1 when the list is empty.
    XServerPlayerRankingSlot one;
    one.GuildName = "Guild 1";
    one.Nickname = "Player 1";
    one.Score = 200;
    one.FaceIconId = 1004;
    one.ServerId = state().ServerList.empty() ? 1 : state().ServerList[0].Id;
    m_CachePlayerList = {one};
    write(m_CurScore, say(UIText::SCORE_NOW, "---"));
    UpdatePlayerList();
}

Task UIServerBossStagePanel::LoadRanking()
{
    Sending<CmdGetXServerBossPlayerRank> ranking;
    co_await ranking.send();
    // On failure the earlier players and score stay on the screen.
    if (ranking.failed()) co_return;
    m_CachePlayerList = ranking.result().m_PlayerRankList;
    write(m_CurScore, say(UIText::SCORE_NOW, ranking.result().PlayerScore));
    UpdatePlayerList();
}

// Turns the ring of players by a random angle each time, so that it looks alive.
void UIServerBossStagePanel::UpdatePlayerList()
{
    // The factor 5 turns the range -2 to 3 into -10 to 15 degrees. One angle serves all icons, so
    // their distances from the centre and from each other stay as authored.
    const float angle = glm::radians(chance().real(-2, 3) * 5);
    const float sine = std::sin(angle), cosine = std::cos(angle);
    // Limited by the ranking, by one more than the chosen count, and by the authored positions.
    // With 60 players, a count of 20 and 50 positions, 21 icons are shown. The last limit keeps
    // m_PlayerPos[i] within range.
    const size_t shown = std::min({m_CachePlayerList.size(), size_t(m_DisplayPlayerCount) + 1, m_PlayerPos.size()});
    for (size_t i = shown; i < m_PlayerIconList.size(); ++i) show(m_PlayerIconList[i], false);
    for (size_t i = 0; i < shown; ++i) {
        // The index rises one at a time, so the pool is never more than one icon short here.
        if (i == m_PlayerIconList.size())
            m_PlayerIconList.push_back(&SceneObject::copy(*m_PlayerIconPrefab, *m_PlayerIconGrid));
        UIPlayerFaceIcon& icon = *m_PlayerIconList[i];
        const XServerPlayerRankingSlot& player = m_CachePlayerList[i];
        const Vector2 at = m_PlayerPos[i];
        // An icon taken from the pool may have been hidden by an earlier, shorter display.
        icon.object().setOn(true);
        // Turns the position about the centre, clockwise for a positive angle if y points up. At
        // 10 degrees, (100, 0) becomes about (98.5, -17.4).
        icon.object().setLocalPosition({at.x * cosine + at.y * sine, at.y * cosine - at.x * sine, 0});
        icon.SetupBtn(player.FaceIconId, false, player.VipLevel, serverName(player.ServerId), player.Nickname,
                      player.GuildName);
    }
    constexpr double REFRESH = 300;
    // Changing the display count also ends up here, so the old timer is dropped and the 300
    // seconds begin anew, leaving one refresh pending.
    cancelCalls(&UIServerBossStagePanel::RefreshRankingList);
    callLater(&UIServerBossStagePanel::RefreshRankingList, REFRESH);
}

// Redraws from the cached ranking without a request.
void UIServerBossStagePanel::SetDisplayPlayerCount(int count)
{
    m_DisplayPlayerCount = count;
    UpdatePlayerList();
}

void UIServerBossStagePanel::ShowPlayers(bool isOn, int count)
{
    // A button being switched off is ignored, so it cannot override the count of the one switched
    // on.
    if (isOn) SetDisplayPlayerCount(count);
}

void UIServerBossStagePanel::Scroll(const Vector2& way)
{
    // Positions run from 0 to 1 on both axes and each press moves a tenth. From the centre at 0.5,
    // about five presses reach an edge, where the clamp holds the view.
    m_ScrollRect_Obj->setPosition(glm::clamp(m_ScrollRect_Obj->position() + way * 0.1f, Vector2(0), Vector2(1)));
}

void UIServerBossStagePanel::OnBackToCenterBtnPress() { m_ScrollRect_Obj->setPosition({0.5f, 0.5f}); }

// ---- fighting

bool UIServerBossStagePanel::CheckCanFightServerBoss() const
{
    const auto event = state().XServerBossEventData;
    if (!event) return false;
    const WindowState window = event->isEventOpen(serverTime());
    const TextName<>* no = window == WINDOW_OVER             ? &PopupText::CROSS_BOSS_LEFT
                           : window != WINDOW_OPEN           ? &PopupText::CROSS_BOSS_NOT_HERE
                           : event->isBossDead(serverTime()) ? &PopupText::CROSS_BOSS_DOWN
                                                             : nullptr;
    if (no) popups().Confirm(say(*no));
    return !no;
}

void UIServerBossStagePanel::OnStartBtnPress()
{
    if (GameConfig::EnableOnlineMode) {
        if (!CheckCanFightServerBoss()) return;
        // With no energy left, the press becomes an offer to buy some. If the details have not
        // arrived, the energy is unknown and the team panel opens.
        if (m_CachePlayerDetailResult && m_CachePlayerDetailResult->CurEnergy < 1) return OnAddPlayCountBtnPress();
    }
    UIEventBFTarvexPanel::Open(EventBfTarvexPanelType::ServerBoss);
}

void UIServerBossStagePanel::OnAddPlayCountBtnPress()
{
    // GetPlayerDetail is handed over as the callback, so the new energy is read from the server
    // rather than added up here.
    if (CheckCanFightServerBoss())
        offerBossEnergy(*this, BossPurchase::CROSS_BOSS, {this, &UIServerBossStagePanel::GetPlayerDetail});
}

// Buys energy with guild stores. Only officers may do that.
void UIServerBossStagePanel::OnAddPlayCount_GuildBtnPress()
{
    if (!CheckCanFightServerBoss()) return;
    const auto guild = GuildManager::I()->MyGuild();
    if (!guild) {
        popups().Confirm(say(PopupText::NO_GUILD));
        return;
    }
    // The rank is tested only when the member list is loaded. A player missing from the list is
    // refused like one of too low a rank.
    if (guild->m_GuildMemberList) {
        const auto& members = *guild->m_GuildMemberList;
        const auto me = std::ranges::find(members, player().FriendCode, &GuildMemberSlot::FriendCode);
        if (me == members.end() || me->GuildRank < GameConfig::GUILD_OFFICER_RANK) {
            popups().Confirm(say(PopupText::GUILD_OFFICERS_ONLY));
            return;
        }
    }
    if (!m_CachePlayerDetailResult) return;
    const int cost = m_CachePlayerDetailResult->GuildSupplyCost;
    // An overview that is not loaded counts as too little. At a cost of 50, stores of 49 are
    // refused and 50 are enough.
    if (!guild->m_GuildOverview || guild->m_GuildOverview->GuildResource < cost)
        popups().Confirm(say(PopupText::GUILD_STORES_SHORT));
    else if (GameConfig::EnableOnlineMode)
        popups().ConfirmOk(say(PopupText::ENERGY_FOR_STORES, cost), {this, [this, cost] {
                                                                         // The window may close while the question is open,
                                                                         // so it is tested again. The cost is captured by
                                                                         // value: what is sent is the amount the player
                                                                         // agreed to, even if newer details arrive meanwhile.
                                                                         if (CheckCanFightServerBoss())
                                                                             BuyWithSupplies(cost);
                                                                     }});
}

void UIServerBossStagePanel::BuyWithSupplies(int cost)
{
    GuildManager::I()->RecoverXServerBossEnergy(
        cost, {this, [this](int code) {
                   // Zero means success. NOT_A_WORD ends without a message here, and any code
                   // other than GUILD_TOO_POOR is reported as a matter of rank.
                   if (code == 0) return GetPlayerDetail();
                   if (code != RefusalCode::NOT_A_WORD)
                       popups().Confirm(say(code == RefusalCode::GUILD_TOO_POOR ? PopupText::GUILD_STORES_SHORT
                                                                                : PopupText::GUILD_OFFICERS_ONLY));
               }});
}

void UIServerBossStagePanel::OnFullPowerBtnPress()
{
    if (!CheckCanFightServerBoss()) return;
    // A best score above zero is required; missing details count as none. Only after that is
    // payment looked at.
    if (!m_CachePlayerDetailResult || m_CachePlayerDetailResult->CurMaxScore <= 0)
        popups().Confirm(say(PopupText::FULL_POWER_NEEDS_SCORE));
    else if (canPayFullPower() && GameConfig::EnableOnlineMode)
        start(StrikeAtFullPower());
}

Task UIServerBossStagePanel::StrikeAtFullPower()
{
    Sending<CmdPayXServerBossFight> strike;
    co_await strike.send();
    // Redraws even when the strike is refused. It uses the cached details, so the best score and
    // energy shown are those of the last detail reply.
    SetupPanel();
    if (strike.refused()) co_return;
    popups().ConfirmBuyResources(strike.result().RewardItemArray);
    write(m_CurScore, say(UIText::SCORE_NOW, strike.result().PlayerScore));
}

// ---- more about it

void UIServerBossStagePanel::OnRankingBtnPress(Ref<UIFadePanel> panel)
{
    UIMiddlePanel::Instance()->ShowPanel(panel.get());
}

void UIServerBossStagePanel::OnEventInfoBtnPress()
{
    popups().Confirm(say(UIText::CROSS_BOSS_RULES), {}, false, 24, TextAlignment::Left);
}
