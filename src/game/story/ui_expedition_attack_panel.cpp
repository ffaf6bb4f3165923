/*
 * Runs the page for raiding other players' expeditions: it lists targets, prepares the battle,
 * sells more raids and shows the log. Open stores whether this is a revenge, and that flag decides
 * the look of the slots and whether the daily count matters. A press on a slot goes up to the
 * page's Attack, which opens the team page and leaves the target and its rewards in state(). The
 * team panel then adds the team there and leads on to the choice of a friend. Requests to the
 * server run as tasks, which check for failure before they use an answer.
 */
#include "game/story/ui_expedition_attack_panel.h"

#include "engine/text/format.h"
#include "game/account/battles/client_battle_result.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/core/config/game_config_manager.h"
#include "game/core/text/spans.h"
#include "game/net/commands/expedition_commands.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/sending.h"
#include "game/story/ui_expedition_select_friend_panel.h"
#include "game/tables/expedition_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/team_page.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/tutor_mode.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

DESCRIBE(UIExpeditionEnemySlot)
{
    FIELDS(m_TarvexIcon, m_BattlePointText, m_Exp, m_GCoin, m_RevengeIcon, m_RevengeBtn, m_AttackBtn);
    OPERATIONS(OnAttackBtnPress);
}
DESCRIBE(ExpeditionRaidRow) { FIELDS(m_Who, m_When, m_Won, m_Lost); }
DESCRIBE(UIExpeditionAttackTeamPanel)
{
    FIELDS(m_Page, m_AttackFriendPanel);
    OPERATIONS(OnOKBtnPress);
}
DESCRIBE(UIExpeditionAttackPanel)
{
    FIELDS(m_AttackCount, m_AttackCountObj, m_TargetList, m_HistoryList, m_NoTargets, m_NoHistory, m_HistoryPopup,
           m_ExpeditionAttackTeamPanel);
    OPERATIONS(OnRankingBtnPress, OnAddAttackCountBtnPress, OnChangeTargetBtnPress, OnAttackRecordBtnPress,
               CloseRecord);
}

// ---- a target

struct Spoils {
    int exp = 0, cash = 0;
};
// Both the slot and the battle record take their rewards from here, so the player gets the sums
// that he was shown. An unknown expedition gives zero for both.
static Spoils spoilsOf(const ExpeditionStrikeData& target)
{
    const auto* expedition = StaticResManager::GetInfoByID<ExpeditionInfo>(target.ExpeditionId);
    if (!expedition) return {};
    return {GameConfig::GetExpeditionStrikeExp(expedition->rewardExp),
            GameConfig::GetExpeditionStrikeGCoin(expedition->rewardCash)};
}

void UIExpeditionEnemySlot::SetupSlot(const ExpeditionStrikeData& data, bool isRevenge)
{
    // The slot keeps its own copy for the press, because the list it is filled from is a temporary
    // in SetupTarget.
    m_Data = data;
    show(m_RevengeIcon, isRevenge);
    show(m_RevengeBtn, isRevenge);
    show(m_AttackBtn, !isRevenge);
    const auto [exp, cash] = spoilsOf(data);
    write(m_Exp, exp);
    write(m_GCoin, cash);
    write(m_BattlePointText, data.BattlePoint);
    m_TarvexIcon->SetCardGraphic(StaticResManager::GetInfoByID<CharInfo>(data.CharInfoIdA));
}

// Works only while the slot sits below the attack page in the scene, as the page found there is
// used unchecked.
void UIExpeditionEnemySlot::OnAttackBtnPress() { object().getAbove<UIExpeditionAttackPanel>()->Attack(m_Data); }

// ---- the page

void UIExpeditionAttackPanel::created() { follow(this, &UIExpeditionAttackPanel::UpdatePanel, today()); }

void UIExpeditionAttackPanel::Open(bool isRevenge, const std::vector<ExpeditionStrikeData>& targets)
{
    // Must be set before the two calls: UpdatePanel hides the count by it, and SetupTarget passes
    // it to the slots.
    m_IsRevenge = isRevenge;
    UpdatePanel();
    SetupTarget(targets);
}

void UIExpeditionAttackPanel::UpdatePanel()
{
    write(m_AttackCount, format("{0}/{1}", today().ExpeditionStrikeRemainCount, RAIDS_A_DAY));
    show(m_AttackCountObj, !m_IsRevenge);
}

void UIExpeditionAttackPanel::SetupTarget(const std::vector<ExpeditionStrikeData>& targets)
{
    constexpr size_t SHOWN = 4;
    // With seven targets the first four are taken, with two both. Without the minimum, a short
    // list would be read past its end.
    const auto end = targets.begin() + ptrdiff_t(std::min(targets.size(), SHOWN));
    m_TargetList->Fill<UIExpeditionEnemySlot>(std::vector(targets.begin(), end),
                                              [this](UIExpeditionEnemySlot& slot, const ExpeditionStrikeData& target) {
                                                  slot.SetupSlot(target, m_IsRevenge);
                                              });
    show(m_NoTargets, targets.empty());
}

// The screen after the battle shows this `battleRecord`.
void UIExpeditionAttackPanel::Attack(const ExpeditionStrikeData& data)
{
    // With no raids left, a plain raid ends in the offer and state() stays untouched. A revenge
    // and the tutorial go on even at zero.
    if (today().ExpeditionStrikeRemainCount <= 0 && !m_IsRevenge && !UITutorSystem::InTutorMode) return OfferAttacks();
    UIMiddlePanel::Instance()->ShowPanel(m_ExpeditionAttackTeamPanel->object().getAbove<UIFadePanel>());
    m_ExpeditionAttackTeamPanel->UpdateDetailBoxes(true);
    // A new record for each attack, so nothing of an earlier raid is carried over.
    const auto battle = std::make_shared<ExpeditionStrikeBattleResult>();
    battle->isRevenge = m_IsRevenge;
    const Spoils spoils = spoilsOf(data);
    battle->rewardExp = spoils.exp;
    battle->rewardCash = spoils.cash;
    state().battleRecord = battle;
    state().SelectExpeditonStrikeTarget = data.Id;
}

// ---- more raids for today

void UIExpeditionAttackPanel::OnAddAttackCountBtnPress()
{
    // More raids are sold only at zero, because a purchase sets the count to the full number and
    // doesn't add to it. Any raid still left would be lost.
    if (today().ExpeditionStrikeRemainCount >= 1)
        popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
    else
        OfferAttacks();
}

void UIExpeditionAttackPanel::OfferAttacks()
{
    constexpr int PRICE = GameConfig::RESET_EXPEDITION_COUNT_COST;
    // Whether a refill is still to be had today is checked before the price is named. Whether he
    // can pay is checked only once he agrees.
    if (today().ExpeditionStrikeResetRemainCount < 1) {
        popups().ConfirmVIP(say(PopupText::NO_PLAYS_FOR_SALE));
        return;
    }
    popups().ConfirmOk(say(PopupText::REFILL_PLAYS, PRICE, RAIDS_A_DAY),
                       {this, [this] {
                            if (today().ExpeditionStrikeRemainCount >= 1) // a new day has begun since he was asked
                                popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
                            else if (player().Pibocoin < PRICE)
                                popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
                            else
                                start(BuyAttacks());
                        }});
}

Task UIExpeditionAttackPanel::BuyAttacks()
{
    Sending<CmdRechargeExpeditionStrikeCount> buy;
    co_await buy.send([] {
        today().ExpeditionStrikeRemainCount = RAIDS_A_DAY;
        // Tells those who follow today() about the new count, this page among them through
        // created().
        today().infoUpdated();
    });
    if (!buy.refused()) UpdatePanel();
}

// ---- other targets

Task findRaidTargets(int revenge, Callback<const std::vector<ExpeditionStrikeData>&> show, Callback<int> refused)
{
    // `revenge` is the id of the player's own expedition that was raided; zero asks for plain
    // targets.
    if (!revenge) {
        Sending<CmdGetExpeditionStrikeList> ask;
        co_await ask.send();
        // A failure without a code reaches neither callback, as the player already knows of it. An
        // empty list does go to `show`, and the page then shows its notice for no targets.
        if (!ask.failed())
            show(ask.result().strikeList);
        else if (ask.code())
            refused(ask.code());
        co_return;
    }
    Sending<CmdGetExpeditionStrikeRevengeList> ask{{.ExpeditionId = revenge}};
    co_await ask.send();
    if (ask.failed() && !ask.code()) co_return; // the player has been told
    // A refusal and an empty list end in the same message. The order matters: the list is read
    // only if the request has not failed.
    if (ask.failed() || ask.result().strikeList.empty())
        popups().Confirm(say(PopupText::SCORE_SETTLED));
    else
        show(ask.result().strikeList);
}

void UIExpeditionAttackPanel::OnChangeTargetBtnPress()
{
    // Without a server there is one fixed target, so that the page still has something to raid.
    if (GameConfig::EnableOnlineMode)
        start(findRaidTargets(state().RevengeExpeditonID, {this, &UIExpeditionAttackPanel::SetupTarget}, tellRefusal));
    else
        SetupTarget({{.Id = 2, .ExpeditionId = 102, .CharInfoIdA = 1050, .BattlePoint = 100}});
}

// ---- what has been

void ExpeditionRaidRow::Show(const PvpBattleHistory& raid)
{
    // Won is meant from the player's side, so a raid on him that failed counts as won and reads as
    // a defence held.
    const bool isWon = raid.hasPlayerWon();
    write(m_Who, say(raid.IsAttacker ? UIText::I_RAIDED : UIText::RAIDED_BY, raid.TargetName));
    const Span ago = serverTime() - raid.HistoryDateTime;
    // Exactly five minutes still reads as just now, and so does a raid that lies slightly ahead of
    // the clock.
    write(m_When, ago.totalMinutes() > 5 ? agoText(ago) : say(UILabelText::JUST_NOW));
    show(m_Won, isWon);
    show(m_Lost, !isWon);
    write(m_Won, say(raid.IsAttacker ? UIText::RAID_WON : UIText::DEFENCE_HELD));
    write(m_Lost, say(raid.IsAttacker ? UIText::RAID_LOST : UIText::DEFENCE_BROKEN));
}

void UIExpeditionAttackPanel::OnAttackRecordBtnPress() { start(ShowRecord()); }

Task UIExpeditionAttackPanel::ShowRecord()
{
    Sending<CmdGetExpeditionStrikeHistory> ask;
    co_await ask.send([] {});
    // After a refusal the log stays closed.
    if (ask.refused()) co_return;
    // Only a reference: the list belongs to `ask`, which lives until this task ends.
    const std::vector<PvpBattleHistory>& raids = ask.result().m_BattleHistory;
    m_HistoryPopup->get<UIPopupFadePanel>()->FadeInPanel();
    m_HistoryList->Fill(raids, &ExpeditionRaidRow::Show);
    show(m_NoHistory, raids.empty());
}

void UIExpeditionAttackPanel::CloseRecord() { m_HistoryPopup->get<UIPopupFadePanel>()->FadeOutPanel(); }

void UIExpeditionAttackPanel::OnRankingBtnPress()
{
    UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::ExpeditionStrikeRank);
}

// ---- the team

void UIExpeditionAttackTeamPanel::UpdateDetailBoxes(bool resetTeam)
{
    // Without `resetTeam` nothing happens, and the page keeps the team that it has.
    if (resetTeam)
        m_Page->Open({.kind = SelectGridPanelType::ExpeditionAttack,
                      .team = GameConfigManager::I()->GetSavedTeamList(SavedTeamType::ExpeditionAttackTeam)});
}

// An empty team is refused on the next page, when the raid begins.
void UIExpeditionAttackTeamPanel::OnOKBtnPress()
{
    // GoToNextPage is only reached as the callback of this check, so no team is stored before it.
    m_Page->CheckPilots({this, &UIExpeditionAttackTeamPanel::GoToNextPage});
}

void UIExpeditionAttackTeamPanel::GoToNextPage()
{
    // state() carries the team to the pages that follow. The saved copy is what UpdateDetailBoxes
    // loads for the next raid.
    state().ExpeditionStrikeUnitList = m_Page->team;
    GameConfigManager::I()->SaveTeam(m_Page->team, SavedTeamType::ExpeditionAttackTeam);
    m_AttackFriendPanel->Open(0);
}
