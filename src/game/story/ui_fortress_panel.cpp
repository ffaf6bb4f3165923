/*
 * Shows the fortress as a ladder of waves and lets the player fight the current one, sweep up to
 * the record, or reset. Waves are counted from 0 inside and from 1 in the labels; currentWave() is
 * the one to fight next, so the waves below it are won. SetupPanel redraws the whole ladder and
 * puts the choice back on the current wave, and runs again when the status or the daily counts
 * change. A fight goes from the start button through the preparation and pilot checks to the
 * server, and then to the sortie.
 */
#include "game/story/ui_fortress_panel.h"

#include "engine/ui/button.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/account/battles/fortress.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/ranking_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/story/chapter_picture.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/sortie.h"
#include "game/team/ui_auto_play_result_popup.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "game/ui/widgets/ui_tarvex_icon.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIFortressPanelSlot)
{
    FIELDS(m_FortressName, m_TarvexIcon, m_CompleteIcon, m_SpaceIcon, m_FortressIcon, m_Chosen);
    OPERATIONS(OnSlotBtnPress);
}
DESCRIBE(UIFortressPanel)
{
    FIELDS(m_Place, m_HighScore, m_FortressName, m_ResetPriceCount, m_RecommendPower, m_TarvexImage, m_BossElementType,
           m_ItemIconList, m_FortressSlotList, m_AutoPlayResultPopup, m_ScrollRect, m_TeamPanel);
    OPERATIONS(OnStartFortressBtnPress, OnAutoPlayBtnPress, OnResetBtnPress, OnRankingBtnPress, OnInfoBtnPress);
}

static int currentWave() { return account().statusInfo.FortressCurWaveNum; }

// ---- a rung

void UIFortressPanelSlot::SetupSlot(int index, const StageInfo& stageInfo, bool isComplete, bool isReady)
{
    m_Index = index;
    m_TarvexIcon->SetupBtn(stageInfo.bossModelInfo.get(), true, -1, -1);
    // The icon's own button is turned off; a rung is chosen through OnSlotBtnPress.
    m_TarvexIcon->m_IconBtn->setInteractable(false);
    show(m_CompleteIcon, isComplete);
    show(m_FortressIcon, isReady);
    // The three marks exclude each other: won, next to fight, or still out of reach.
    show(m_SpaceIcon, !isComplete && !isReady);
    write(m_FortressName, say(UIText::WAVE, index + 1));
}

void UIFortressPanelSlot::ShowChosen(int index) { show(m_Chosen, index == m_Index); }

void UIFortressPanelSlot::OnSlotBtnPress() { object().getAbove<UIFortressPanel>()->UpdateFortress(m_Index); }

// ---- what is shown

void UIFortressPanel::created() { follow(this, &UIFortressPanel::SetupPanel, account().statusInfo, today()); }

void UIFortressPanel::enabled()
{
    m_Place->ShowChapter(1, false);
    SetupPanel();
}

// Any redraw also moves the choice and the scroll position back to the current wave, because
// SetupFortressList ends with both.
void UIFortressPanel::SetupPanel()
{
    SetupFortressList();
    write(m_HighScore, say(UIText::WAVE, account().statusInfo.FortressMaxWaveNum));
    // The price reads 0 as long as a free reset is left.
    write(m_ResetPriceCount, today().FortressFreeResetRemainCount >= 1 ? 0 : FORTRESS_RESET_PRICE);
}

// The first wave is the lowest rung.
void UIFortressPanel::SetupFortressList()
{
    m_Waves.clear();
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>())
        if (stage->stageType == StageType::FortressStage) m_Waves.push_back(stage);
    // The rows are filled from the last wave down, so the index counts backwards. With three waves
    // the rows get 2, 1, 0, and wave 0 lands at the bottom.
    int index = int(m_Waves.size());
    m_FortressSlotList->Fill<UIFortressPanelSlot>(
        std::vector(m_Waves.rbegin(), m_Waves.rend()), [&](UIFortressPanelSlot& row, const Ref<StageInfo>& stage) {
            --index;
            // Won is judged by the stage id and ready by the place in the list. The two agree as
            // long as the table holds the waves in order of id, without gaps, from
            // FIRST_FORTRESS_WAVE.
            row.SetupSlot(index, *stage, stage->stageId - FIRST_FORTRESS_WAVE < currentWave(), index == currentWave());
        });
    // Comes after the filling, since it marks the chosen rung among the rows that exist.
    UpdateFortress(currentWave());
    ScrollTo(m_SelectFortress);
}

void UIFortressPanel::ScrollTo(int wave)
{
    const float content = m_ScrollRect->content()->height(), view = UIRect::of(m_ScrollRect->object())->height();
    // With no more content than fits in the view there is nothing to scroll, and the division
    // below would be by zero or less.
    if (content <= view || m_Waves.empty()) return;
    // Aims at the middle of the rung and centres it in the view. With content 1000, view 400 and
    // ten waves, wave 4 lies at 450, and (450 - 200) / 600 is about 0.42. Wave 0 comes out below 0
    // and is held at the bottom.
    const float place = content * (float(wave) + 0.5f) / float(m_Waves.size()); // from the bottom
    m_ScrollRect->setPosition({0, std::clamp((place - view / 2) / (content - view), 0.0f, 1.0f)});
}

void UIFortressPanel::UpdateFortress(int fortressId)
{
    if (m_Waves.empty()) return;
    // When every wave is won, the current one lies past the end, so the last is chosen instead:
    // with three waves and currentWave() at 3, the choice is 2.
    m_SelectFortress = std::min(fortressId, int(m_Waves.size()) - 1);
    for (UIFortressPanelSlot* rung : m_FortressSlotList->object().getBelow<UIFortressPanelSlot>())
        rung->ShowChosen(m_SelectFortress);
    const StageInfo& stage = *m_Waves[size_t(m_SelectFortress)];
    write(m_FortressName, say(UIText::WAVE, m_SelectFortress + 1));
    write(m_RecommendPower, stage.recommandBattlePoint);
    m_TarvexImage->SetCardGraphic(stage.bossModelInfo.get());
    m_BossElementType->SetByElementType(stage.bossElement);
    std::vector<RewardItemRec> rewards;
    // Rewards not meant for display are left out of the list.
    for (const RewardItemRec& reward : stage.rewardRandomItems)
        if (reward.displayOnUI) rewards.push_back(reward);
    m_ItemIconList->Fill<UIInvItemSlot>(
        rewards, [](UIInvItemSlot& slot, const RewardItemRec& reward) { slot.SetItemInfo(&reward); });
}

// ---- going

void UIFortressPanel::ShowTeamPanel() { UIMiddlePanel::Instance()->ShowPanel(m_TeamPanel.get()); }

void UIFortressPanel::OnStartFortressBtnPress()
{
    // Any rung can be looked at, but only the current wave can be fought. With all waves won, the
    // last stays chosen and is reported as won.
    if (m_SelectFortress != currentWave()) {
        popups().Confirm(
            say(m_SelectFortress < currentWave() ? PopupText::FORTRESS_WAVE_WON : PopupText::FORTRESS_WAVE_LOCKED));
        return;
    }
    // The stage has to be in the state before the sortie is prepared.
    state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(FIRST_FORTRESS_WAVE + m_SelectFortress);
    if (Sortie::prepare()) Sortie::checkPilots({this, &UIFortressPanel::Go}, {this, &UIFortressPanel::ShowTeamPanel});
}

void UIFortressPanel::Go() { start(SendMsgToServer()); }

Task UIFortressPanel::SendMsgToServer()
{
    Sending<CmdStartEventStage> go;
    // The id is worked out again from the choice, by the same sum that picked the stage for the
    // state.
    go->StageId = FIRST_FORTRESS_WAVE + m_SelectFortress;
    go->enlist();
    co_await go.send([] {});
    // A failure with a code offers another try, which runs through all the checks from the start
    // button again. One without a code ends quietly here.
    if (!go.failed())
        Sortie::begin();
    else if (go.code())
        popups().ConfirmOk(say(PopupText::REQUEST_FAILED), {this, &UIFortressPanel::OnStartFortressBtnPress});
}

// ---- up to the record again

void UIFortressPanel::OnAutoPlayBtnPress()
{
    // A sweep needs a gap between the current wave and the record.
    if (currentWave() < account().statusInfo.FortressMaxWaveNum)
        start(Sweep());
    else
        popups().Confirm(say(PopupText::FORTRESS_AT_RECORD));
}

Task UIFortressPanel::Sweep()
{
    // Kept before sending, because the sweep raises the current wave. From wave 2 with a record of
    // 8, the popup still gets 2.
    const int first = currentWave();
    Sending<CmdStartFortressStageAuto> sweep;
    co_await sweep.send([&] {
        // Without a server the current wave jumps to the record, and the popup gets six results of
        // 10 experience each, however many waves were passed.
        NetStatusInfo& status = account().statusInfo;
        status.FortressCurWaveNum = status.FortressMaxWaveNum;
        status.infoUpdated();
        sweep.result().AutoStageResultArray.resize(6);
        for (WinStageResult& result : sweep.result().AutoStageResultArray) result.RewardExp = 10;
    });
    if (!sweep.failed())
        m_AutoPlayResultPopup->SetupItemList(sweep.result().AutoStageResultArray, first);
    else if (sweep.code())
        popups().ConfirmOk(say(PopupText::REQUEST_FAILED), {this, &UIFortressPanel::OnAutoPlayBtnPress});
}

void UIFortressPanel::OnResetBtnPress()
{
    const NetDailyStatusInfo& today = account().dailyStatusInfo;
    // Without a server a reset costs nothing and uses up no count. This branch does not call
    // infoUpdated(), so it redraws the panel itself.
    if (!GameConfig::EnableOnlineMode) {
        account().statusInfo.FortressCurWaveNum = 0;
        SetupPanel();
    } else if (currentWave() == 0) {
        popups().Confirm(say(PopupText::FORTRESS_AT_START));
    } else if (today.FortressFreeResetRemainCount < 1 && today.FortressPayResetRemainCount < 1) {
        popups().Confirm(say(PopupText::FORTRESS_NO_RESETS));
    } else {
        start(Reset());
    }
}

Task UIFortressPanel::Reset()
{
    // Free resets are used up first; the request asks for a paid one only when none is left.
    Sending<CmdFortressResetProgress> reset{{.IsPayReset = today().FortressFreeResetRemainCount < 1}};
    co_await reset.send();
    // Too little money gets its own message. Any other refusal leaves the panel as it is.
    if (reset.code() == RefusalCode::NOT_ENOUGH)
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
    else if (!reset.refused())
        SetupPanel();
}

// ---- more about it

void UIFortressPanel::OnRankingBtnPress() { UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::FortressRank); }
void UIFortressPanel::OnInfoBtnPress()
{
    popups().Confirm(say(UIText::FORTRESS_RULES), {}, false, 24, TextAlignment::Left);
}
