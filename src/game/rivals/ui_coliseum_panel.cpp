/*
 * Shows the arena and leads from it to the team, history and ranking screens. Opening it shows
 * made-up local data offline or in a lesson, and asks the server when online. Full results pass
 * through updateDisplay, which keeps a copy in m_DummyResult; attacking, editing the defence and
 * the history all read that copy. The fights left and the time of the last fight come from today()
 * instead, and CountDown checks the rest between fights once a second.
 */
#include "game/rivals/ui_coliseum_panel.h"

#include "engine/animation/clip_player.h"
#include "engine/render/text.h"
#include "engine/text/format.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/pvp_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/sending.h"
#include "game/rivals/refill.h"
#include "game/rivals/ui_coliseum_team_panel.h"
#include "game/tables/units/unit_info.h"
#include "game/team/ui_coliseum_history_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIColiseumPanel)
{
    FIELDS(m_DefendIconList, m_EnemySlotList, m_TeamFadePanel, m_TeamPanel, m_RankNum, m_PvpBt, m_DefendText,
           m_PvpMaxCount, m_PvpCount, m_AttackTimeText, m_AttackTimeBg, m_NoDefenders, m_NoEnemies, m_HistoryPopup);
    OPTIONAL_FIELDS(m_MainSceneTutorPanel);
    OPERATIONS(OnAttackBtnPress, OnTeamBtnPress, OnAddAttackCountBtnPressed, OnRefreshEnemyBtnPressed,
               OnRecordBtnPressed, OnRankingBtnPress, OnRankBtnPressed, OnShopBtnPressed, OnInfoBtnPressed);
}
DESCRIBE(UIColiseumEnemySlot) { FIELDS(m_EnemyName, m_EnemyRank, m_BattlePointText, m_TarvexIcon, m_Dealt); }

// A lesson counts as local even when online, so enabled then shows the local data first and still
// asks the server.
static bool isLocal() { return !GameConfig::EnableOnlineMode || UITutorSystem::InTutorMode; }

// ---- an opponent

void UIColiseumEnemySlot::SetupSlot(const PvpTeamDetail& detail, int ownPower)
{
    const int power = detail.PlayerTeamTotalBattlePoint;
    write(m_EnemyName, literalText(detail.PlayerName));
    write(m_EnemyRank, detail.PlayerRank);
    // Only a strictly stronger opponent gets the first colour: 600 against 500 does, 600 against
    // 600 gets the second.
    write(m_BattlePointText, format("<color={0}>{1}</color>", power > ownPower ? "#E5604D" : "#5AD19A", power));
    m_TarvexIcon->SetCardGraphic(detail.m_TeamList.empty() ? nullptr : detail.m_TeamList[0].charInfo());
    // exchange stores the new code and returns the old one, so the animation plays only when the
    // row gets a different opponent, not each time the same one is redrawn.
    if (std::exchange(m_FriendCode, detail.PlayerFriendCode) != detail.PlayerFriendCode) m_Dealt->play();
}

// ---- coming

void UIColiseumPanel::created() { follow(this, &UIColiseumPanel::ShowAttackCount, today()); }

void UIColiseumPanel::enabled()
{
    if (isLocal()) {
        // Locally the day's fights are full again at each opening.
        today().PvpBattleRemainCount = ARENA_FIGHTS_A_DAY;
        PvpGetDetailResult result = LocalResult();
        // LocalResult leaves the defence team empty. Without this copy, the team set up earlier
        // would be gone at each opening.
        if (m_DummyResult) result.m_DefendTeam = m_DummyResult->m_DefendTeam; // only this screen keeps it
        updateDisplay(result);
    }
    if (GameConfig::EnableOnlineMode) start(LoadDetail());
    start(CountDown());
    if (m_MainSceneTutorPanel) m_MainSceneTutorPanel->send("PvpCheckNeedTutorial");
}

// Outside a lesson a failed request leaves the screen, as there is nothing to show. In a lesson a
// failure or an empty team is ignored and the local data stays. A team that does arrive changes
// only the defence icons, so the made-up opponents remain in place for the lesson.
Task UIColiseumPanel::LoadDetail()
{
    const bool isLesson = UITutorSystem::InTutorMode;
    Sending<CmdPvpGetDetail> detail;
    co_await detail.send();
    if (!isLesson && detail.failed())
        UIMiddlePanel::LeavePanel(object().getAbove<UIFadePanel>());
    else if (!isLesson)
        updateDisplay(detail.result());
    else if (!detail.failed() && !detail.result().m_DefendTeam.m_TeamList.empty())
        SetupDefendTeamList(detail.result().m_DefendTeam);
}

PvpTeamUnitSlot UIColiseumPanel::GetDummyTeamUnit(int charId, int pilotId, int battlePoint)
{
    PvpTeamUnitSlot unit;
    unit.CharInfoId = charId;
    unit.PilotInfoId = pilotId;
    unit.BattlePoint = battlePoint;
    unit.Level = 20;
    unit.Star = unit.Quality = unit.PilotStar = 1;
    // The element comes from the unit tables; an id without an entry there keeps the default
    // element.
    if (const CharInfo* info = unit.charInfo()) unit.Element = int(info->defaultDamageElementType);
    return unit;
}

PvpGetDetailResult UIColiseumPanel::LocalResult()
{
    const bool isEnglish = GameConfig::GameLangVersion == GameConfig::LangVersion::ENG;
    const auto team = [](int code, const char* name, int level, int rank, int power,
                         std::vector<PvpTeamUnitSlot> units) {
        // The values go in by position: friend code, name, level, rank, total power, units.
        return PvpTeamDetail{code, name, level, rank, power, std::move(units)};
    };
    PvpGetDetailResult result;
    result.m_EnemyData = {
        team(1, isEnglish ? "Korrin" : "柯琳", 1, 100, 600,
             {GetDummyTeamUnit(1096, 2009, 200), GetDummyTeamUnit(1003, 2007, 300)}),
        team(2, isEnglish ? "Odda" : "奥妲", 15, 10, 10000,
             {GetDummyTeamUnit(1157, 2249, 1000), GetDummyTeamUnit(1134, 2238, 4000),
              GetDummyTeamUnit(1139, 2230, 5000)}),
        team(3, isEnglish ? "Brannok" : "布兰诺", 21, 2, 12000,
             {GetDummyTeamUnit(1133, 2226, 3000), GetDummyTeamUnit(1132, 2220, 3000),
              GetDummyTeamUnit(1131, 2218, 6000)}),
    };
    PvpBattleHistory fight;
    fight.HeadIconUnit = GetDummyTeamUnit(1004, 0, 0);
    // Replaces the level 20 that GetDummyTeamUnit gives to its units.
    fight.HeadIconUnit.Level = 1;
    fight.HistoryDateTime = Date::now().midnight();
    fight.RankDiff = 100;
    fight.TargetName = isEnglish ? "Tasu" : "塔苏";
    result.m_BattleHistory = {fight};
    return result;
}

// ---- what is shown

void UIColiseumPanel::updateDisplay(const PvpGetDetailResult& result)
{
    // Must be read before m_DummyResult is replaced, or the old place is lost. It is 0 on the
    // first showing, which keeps the count below from starting.
    const int rankBefore = m_DummyResult ? m_DummyResult->m_DefendTeam.PlayerRank : 0;
    // A new object is made rather than the old one overwritten, because the team screen may still
    // share the old one.
    m_DummyResult = std::make_shared<PvpGetDetailResult>(result);
    PvpTeamDetail& own = m_DummyResult->m_DefendTeam;
    if (isLocal()) {
        // No server has added up the local team, and its units may have changed since, so the
        // total is made here: units of 200 and 300 give 500.
        own.PlayerTeamTotalBattlePoint = 0;
        for (const PvpTeamUnitSlot& unit : own.m_TeamList) own.PlayerTeamTotalBattlePoint += unit.BattlePoint;
    }
    UIMiddlePanel::ShowPanelTitle(true, say(PanelTitleText::ARENA));

    // Opponents are measured against the stronger of the defence and the current party. With 500
    // in defence and a party of 800, an opponent of 600 counts as weaker.
    const int ownPower = std::max(own.PlayerTeamTotalBattlePoint, account().GetCurrentPartyBattlePoint());
    // Goes by the authored rows, not by the opponents: spare rows are hidden, and opponents beyond
    // the last row are not shown.
    for (size_t row = 0; row < m_EnemySlotList.size(); ++row) {
        const bool isThere = row < result.m_EnemyData.size();
        show(m_EnemySlotList[row], isThere);
        if (isThere) m_EnemySlotList[row]->SetupSlot(result.m_EnemyData[row], ownPower);
    }
    show(m_NoEnemies, result.m_EnemyData.empty());
    SetupDefendTeamList(own);
    write(m_PvpMaxCount, ARENA_FIGHTS_A_DAY);
    ShowAttackCount();
    write(m_RankNum, own.PlayerRank);
    // A smaller number is a better place, so the count runs only after a climb. A drop or an
    // unchanged place just shows the number written above.
    if (own.PlayerRank > 0 && own.PlayerRank < rankBefore) start(CountRank(rankBefore, own.PlayerRank));
    write(m_PvpBt, account().GetItemQty(GameConfig::PVP_POINT_ITEMID));
    write(m_DefendText, own.PlayerTeamTotalBattlePoint);
    CheckAttackTime();
}

void UIColiseumPanel::SetupDefendTeamList(const PvpTeamDetail& team)
{
    show(m_NoDefenders, team.m_TeamList.empty());
    m_DefendIconList->Fill<UIFaceIcon>(
        team.m_TeamList, [](UIFaceIcon& icon, const PvpTeamUnitSlot& unit) { icon.SetPvpUnitInfo(&unit); });
}

void UIColiseumPanel::ShowAttackCount() { write(m_PvpCount, today().PvpBattleRemainCount); }

// Counts the shown place up to the new one.
Task UIColiseumPanel::CountRank(int from, int to)
{
    constexpr int STEPS = 24;
    for (int step = 0; step <= STEPS; ++step) {
        // Multiplying before dividing keeps the integer steps exact at the end. From 100 to 10,
        // step 12 gives 100 - 90 * 12 / 24 = 55 and step 24 gives 10; dividing first would stop at
        // 28.
        write(m_RankNum, from + (to - from) * step / STEPS);
        co_await seconds(0.03);
    }
}

// ---- the rest after a fight

void UIColiseumPanel::CheckAttackTime()
{
    const std::optional<Date> last = readServerDate(today().PvpBattleLastTime);
    // A last time that can't be read counts as the earliest date, so the player may attack at
    // once.
    nextAttackTime = last ? *last + Span::ofMinutes(ARENA_REST) : Date();
    m_CanAttack = serverTime() >= nextAttackTime;
    show(m_AttackTimeBg, !m_CanAttack);
    const Span left = nextAttackTime - serverTime();
    // Written only during the rest, since `left` is zero or negative afterwards. With 4 minutes
    // and 5 seconds to go it reads 04:05.
    if (!m_CanAttack) write(m_AttackTimeText, format("{0:D2}:{1:D2}", left.minutes(), left.seconds()));
}

Task UIColiseumPanel::CountDown()
{
    while (true) {
        co_await realSeconds(1);
        // The time left is worked out anew from the server clock, so late ticks don't add up. Once
        // the rest is over the check pauses until updateDisplay finds a new one.
        if (!m_CanAttack) CheckAttackTime();
    }
}

// ---- attacking

void UIColiseumPanel::OnAddAttackCountBtnPressed()
{
    // The order matters: fights still left rule out a refill, then the day's refills must not be
    // used up, and only then is the price offered.
    if (today().PvpBattleRemainCount >= 1)
        popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
    else if (today().PvpBattleResetRemainCount < 1)
        popups().ConfirmVIP(say(PopupText::NO_PLAYS_FOR_SALE));
    else
        offerRefill<CmdPvpRechargeCount>(*this, GameConfig::RESET_PVP_COUNT_COST,
                                         &NetDailyStatusInfo::PvpBattleRemainCount, ARENA_FIGHTS_A_DAY,
                                         {this, &UIColiseumPanel::ShowAttackCount});
}

void UIColiseumPanel::OnAttackBtnPress(int index)
{
    // Lessons skip both the rest and the count of fights, so neither can block them.
    if (!UITutorSystem::InTutorMode) {
        if (!m_CanAttack) {
            popups().Confirm(say(PopupText::ARENA_REST));
            return;
        }
        // The press turns into the offer of a refill. Buying it does not start the attack; the
        // player has to press again.
        if (today().PvpBattleRemainCount < 1) return OnAddAttackCountBtnPressed();
    }
    // The cast turns a negative index into a huge one, so a single comparison rejects both ends.
    // Before the first result there is nobody to attack.
    if (!m_DummyResult || size_t(index) >= m_DummyResult->m_EnemyData.size()) return;
    const PvpTeamDetail& own = m_DummyResult->m_DefendTeam;
    // The attacking team starts with the player's name, level and place but without units. It is
    // kept in state() and shared with the team screen, so what is chosen there reaches both.
    state().PvpAttackTeam = std::make_shared<PvpTeamDetail>(
        PvpTeamDetail{own.PlayerFriendCode, player().Nickname, player().Level, own.PlayerRank});
    ShowTeam(UIColiseumTeamPanel::Attack, state().PvpAttackTeam, &m_DummyResult->m_EnemyData[size_t(index)]);
}

void UIColiseumPanel::OnTeamBtnPress()
{
    // This pointer leads to the defence team but owns the whole result. Edits on the team screen
    // thus land in m_DummyResult, and the result stays alive while that screen holds the team,
    // even if a newer one replaces it here.
    if (m_DummyResult) ShowTeam(UIColiseumTeamPanel::Defend, {m_DummyResult, &m_DummyResult->m_DefendTeam}, nullptr);
}

// The enemy is copied, so a later result can't change him under the team screen, while `own` stays
// shared so that edits come back. A null enemy means there is no opponent, as when setting up the
// defence.
void UIColiseumPanel::ShowTeam(int type, std::shared_ptr<PvpTeamDetail> own, const PvpTeamDetail* enemy)
{
    UIMiddlePanel::Instance()->ShowPanel(m_TeamFadePanel.get());
    m_TeamPanel->SetupPanel(UIColiseumTeamPanel::TeamType(type),
                            enemy ? std::make_shared<PvpTeamDetail>(*enemy) : nullptr, std::move(own));
}

void UIColiseumPanel::OnRefreshEnemyBtnPressed() { start(RefreshEnemies()); }

Task UIColiseumPanel::RefreshEnemies()
{
    Sending<CmdPvpRefreshEnemy> refresh;
    co_await refresh.send();
    // After a refusal the opponents shown so far stay and can still be attacked.
    if (!refresh.refused()) updateDisplay(refresh.result());
}

// ---- more about it

void UIColiseumPanel::OnRecordBtnPressed()
{
    m_HistoryPopup->object().need<UIPopupFadePanel>()->FadeInPanel();
    // Before the first result has arrived the history opens empty.
    m_HistoryPopup->SetupPanel(m_DummyResult ? m_DummyResult->m_BattleHistory : std::vector<PvpBattleHistory>(), true);
}

void UIColiseumPanel::OnRankingBtnPress() { UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::PvpRank); }
void UIColiseumPanel::OnRankBtnPressed(Ref<UIFadePanel> panel) { UIMiddlePanel::Instance()->ShowPanel(panel.get()); }
void UIColiseumPanel::OnShopBtnPressed(Ref<UIFadePanel> panel) { UIMiddlePanel::Instance()->ShowPanel(panel.get()); }
void UIColiseumPanel::OnInfoBtnPressed() { popups().PopupNotImplemented(); }
