/*
 * Lets the player page through the unlocked stages of one mode, shows what the chosen stage costs
 * and gives, and starts or sweeps it. The choice is kept in state().battleStageInfo, not in the
 * panel: Step writes it, and methods that need it read it anew through chosenStage(). Enabling the
 * panel rebuilds the list and ends in RefreshDetails, which also follows changes in the account. A
 * battle goes from StartStage to Go, then online through confirmStartStage and offline straight to
 * Sortie::begin. A sweep goes from OnAutoPlayPress through a question to the player to
 * SendCmdToServer.
 */
#include "game/story/ui_stage_ready_panel.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/account/battles/event_stage_data.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/refusal_code.h"
#include "game/net/sending.h"
#include "game/story/chapter_picture.h"
#include "game/story/stage_sweep.h"
#include "game/tables/item_info.h"
#include "game/tables/stages/stage_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/party.h"
#include "game/team/sortie.h"
#include "game/team/ui_auto_play_result_popup.h"
#include "game/ui/framework/night_stage.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE_AS(UIStageReadyPanel::UIStageQuestGroup, "UIStageReadyPanel.UIStageQuestGroup", __COUNTER__)
{
    FIELDS(m_StarImage, m_QuestDesc);
}
// m_StageIdList, m_CurrentIndex and extraDropGroupId are left out because GetStageInfoList, Step
// and RefreshTimedEvent work them out at run time.
DESCRIBE(UIStageReadyPanel)
{
    FIELDS(m_Place, m_StageName, m_QuestGroup, m_EmptyStar, m_NormalStar, m_StartMissionEnergyText, m_BossName,
           m_BossType, m_BossImage, m_DropItemList, m_TimedEventObj, m_TimedEventTime, m_EventIcons, m_TeamIcon,
           m_TeamNameText, m_ForceText, m_RecommendPower, m_TeamPanel, m_AutoPlayGroup, m_AutoPlayTicketIcons,
           m_AutoPlayTicketText, m_AutoPlayTicketText_Ten, m_AutoPlayEnergyText, m_AutoPlayEnergyText_Ten,
           m_AutoPlayEnergyTextInfo, m_AutoPlayCount_Ten_Normal, m_AutoPlayCount_Three_Hard, m_AutoPlayResultPopup,
           m_PlayCountObj, m_PlayInfo, m_MorePlays);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress, ShowTeamPanel, StartStage, OnAddMissionCountBtnPressed,
               OnAutoPlayPress);
}

static StageInfo* chosenStage() { return state().battleStageInfo.get(); }
// Gives null when no stage is chosen. The account may have no record of a stage either, so callers
// have to cope with null.
static std::shared_ptr<NetStageInfo> historyOf(const StageInfo* stage)
{
    return stage ? account().GetStageHistory(stage->stageId) : nullptr;
}

// ---- which stage

void UIStageReadyPanel::created()
{
    // Tickets, team and stars on the page come from these three groups, so a change in one of them
    // redraws the whole page.
    follow(this, &UIStageReadyPanel::RefreshDetails, account().itemGroup, account().partyGroup,
           account().stageHistoryGroup);
}

void UIStageReadyPanel::enabled() { GetStageInfoList(); }

// Rebuilds the list for the arrows and finds the chosen stage in it. The mode is taken from the
// chosen stage; if none is chosen, the mode shown last stays.
void UIStageReadyPanel::GetStageInfoList()
{
    const StageInfo* chosen = chosenStage();
    if (chosen) state().showingHardMode = chosen->hardMode;
    m_StageIdList.clear();
    m_CurrentIndex = 0;
    for (const Ref<StageInfo>& stage : StaticResManager::GetInfoList<StageInfo>()) {
        if (stage->hardMode != state().showingHardMode || stage->stageType != StageType::Normal) continue;
        // A result of 0 or less counts as locked, so the arrows cannot reach such a stage.
        if (account().IsStageRequirementPass(*stage) <= 0) continue;
        // The size before the push is the place this stage is about to get: with two stages
        // already listed, the index becomes 2.
        if (stage.get() == chosen) m_CurrentIndex = int(m_StageIdList.size());
        m_StageIdList.push_back(stage->stageId);
    }
    // Moves nowhere, but writes the stage at the index back as the chosen one and redraws. If the
    // chosen stage was filtered out, the index is still 0 and the first listed stage takes its
    // place.
    Step(0);
}

// Moves the choice by `way` and wraps at both ends. With an empty list the choice stays as it is
// and only the redraw happens.
void UIStageReadyPanel::Step(int way)
{
    const int count = int(m_StageIdList.size());
    if (count > 0) {
        // Adding count keeps the sum from going negative, since % in C++ keeps the sign: with 5
        // stages, going left from 0 gives (0 - 1 + 5) % 5 = 4. This holds as long as `way` is not
        // below -count.
        m_CurrentIndex = (m_CurrentIndex + way + count) % count;
        state().battleStageInfo = StaticResManager::GetInfoByID<StageInfo>(m_StageIdList[size_t(m_CurrentIndex)]);
    }
    RefreshDetails();
}

// ---- what is shown

void UIStageReadyPanel::RefreshDetails()
{
    const StageInfo* stage = chosenStage();
    // The followed groups can change while the panel is hidden. Nothing is drawn then, as
    // enabled() draws the page afresh.
    if (!stage || !object().isActive()) return;
    RefreshParty(*stage);
    // Has to run before RefreshRewardDetail, which reads the extraDropGroupId set here. The other
    // way round, the drops of the stage shown before would be listed.
    RefreshTimedEvent(*stage);
    m_Place->ShowChapter(stage->chapterNameId, stage->hardMode > 0);
    write(m_StageName, stage->DisplayName());
    m_StageName->setColor(toFloats(stage->DisplayColor()));
    UIMiddlePanel::SwitchHandBg(stage->hardMode > 0);
    RefreshRewardDetail(*stage);
    RefreshQuests(*stage);
    RefreshSweep(*stage);
    write(m_StartMissionEnergyText, stage->energyCost);
    // A stage may have no boss: the name is then emptied and the element icon hidden, so that
    // nothing stays from the previous stage.
    const CharBaseInfo* boss = stage->bossModelInfo.get();
    write(m_BossName, boss ? boss->DisplayName() : "");
    show(m_BossType, boss);
    if (boss) m_BossType->SetByElementType(stage->bossElement);
    UpdatePlayCountDisplay();
    m_BossImage->SetCardGraphic(boss);
}

// Both power figures are written before the test for a party, so they are up to date even when
// there is none.
void UIStageReadyPanel::RefreshParty(const StageInfo& stage)
{
    const auto party = account().GetCurrentPartyInfo();
    const int own = account().GetCurrentPartyBattlePoint(), advised = stage.recommandBattlePoint;
    write(m_ForceText, own);
    // The first colour warns that the advised power is above the team's own. Equal power counts as
    // enough: 1000 against 1000 gets the second colour.
    write(m_RecommendPower, format("<color={0}>{1}</color>", advised > own ? "#E5604D" : "#5AD19A", advised));
    if (!party) return;
    m_TeamIcon->SetUnitInfo(account().GetUnitInfo(party->LeaderCharInfoId).get());
    // Group ids count from 0 and the label from 1, so group 0 is shown as 1.
    write(m_TeamNameText, say(UIText::TEAM) + std::to_string(party->PartyGroupId + 1));
}

// Shows the event running on this stage and remembers its drop group for RefreshRewardDetail.
// Without an event the group becomes 0, which stands for no extra drops.
void UIStageReadyPanel::RefreshTimedEvent(const StageInfo& stage)
{
    const EventStageData* event = activeEventOf(stage.stageId);
    extraDropGroupId = event ? event->ExtraDropGroupId : 0;
    show(m_TimedEventObj, extraDropGroupId > 0);
    if (event) {
        const Date end = dateOrPast(event->EndTime);
        write(m_TimedEventTime, say(UIText::STAGE_EVENT_UNTIL, end.month(), end.day(), end.hour(), end.minute()));
    }
    const int exp = event ? event->ExtraExpModifier : 0, cash = event ? event->ExtraCashModifier : 0;
    // The order must match m_EventIcons: two steps for exp, two for cash, one for the drop count.
    // The ranges of a pair do not overlap, so at most one of its icons is lit. Exp 150 with cash
    // 200 lights the first and the fourth.
    const bool marks[] = {exp >= 150 && exp < 200, exp >= 200, cash >= 150 && cash < 200, cash >= 200,
                          event && event->ExtraDropCountModifier >= 200};
    // The smaller of the two sizes is the bound, so a scene with fewer icons than marks is not
    // read past its end.
    for (size_t i = 0; i < std::min(m_EventIcons.size(), std::size(marks)); ++i) show(m_EventIcons[i], marks[i]);
}

// What the event adds stands first, in reverse order.
void UIStageReadyPanel::RefreshRewardDetail(const StageInfo& stage)
{
    // Works on a copy, because the stage's own reward list is shared table data and must not gain
    // the event's items.
    std::vector<RewardItemRec> drops;
    for (const RewardItemRec& reward : stage.rewardRandomItems)
        if (reward.displayOnUI) drops.push_back(reward);
    for (const EventStageDropData& extra : state().EventStageDropDataList)
        if (extraDropGroupId > 0 && extra.GroupId == extraDropGroupId)
            drops.insert(drops.begin(), {{extra.GetTypeEnum(), extra.ResourceId, extra.Qty}, false, true});
    m_DropItemList->Fill<UIInvItemSlot>(
        drops, [](UIInvItemSlot& slot, const RewardItemRec& drop) { slot.SetItemInfo(&drop); });
}

void UIStageReadyPanel::RefreshQuests(const StageInfo& stage)
{
    const auto history = historyOf(&stage);
    // Without a history no star has been earned, so the array starts out as three times false.
    const auto stars = history ? history->Stars() : std::array<bool, 3>{};
    for (size_t i = 0; i < m_QuestGroup.size(); ++i) {
        const UIStageQuestGroup& row = m_QuestGroup[i];
        const bool isThere = i < stage.stageStarArray.size();
        show(row.m_StarImage, isThere);
        show(row.m_QuestDesc, isThere);
        // Rows beyond the stage's own goals were hidden just above, and stageStarArray has no
        // entry to read for them.
        if (!isThere) continue;
        row.m_StarImage->setSprite(stars[i] ? m_NormalStar : m_EmptyStar);
        write(row.m_QuestDesc, stage.stageStarArray[i].DisplayName());
    }
}

// Fills in the prices of one sweep and of a whole batch. The batch is sized by the mode on show:
// at a size of 3 and an energy cost of 12, the second energy label reads 36.
void UIStageReadyPanel::RefreshSweep(const StageInfo& stage)
{
    const bool isHard = state().showingHardMode >= 1;
    const int many = isHard ? GameConfig::HardModeDefaultPlayCount : SWEEPS_AT_ONCE;
    const DynLoadedInlineTexture2D* ticket = headOf(ResourceDataEnum::ITEM, stage.autoTicketItemId);
    show(m_AutoPlayGroup, ticket);
    // If the ticket item has no picture record, the whole sweep group stays hidden and its labels
    // need no values.
    if (!ticket) return;
    for (const Ref<RecordPicture>& icon : m_AutoPlayTicketIcons) icon->Show(*ticket);
    write(m_AutoPlayTicketText, stage.autoTicketCost);
    write(m_AutoPlayTicketText_Ten, many * stage.autoTicketCost);
    write(m_AutoPlayEnergyText, stage.energyCost);
    write(m_AutoPlayEnergyText_Ten, many * stage.energyCost);
    write(m_AutoPlayEnergyTextInfo, account().GetItemQty(stage.autoTicketItemId));
    show(m_AutoPlayCount_Ten_Normal, !isHard);
    show(m_AutoPlayCount_Three_Hard, isHard);
}

// Separate from the rest of RefreshDetails so that it can also serve as the callback after a reset
// or a sweep. It therefore looks up the chosen stage itself and copes with there being none.
void UIStageReadyPanel::UpdatePlayCountDisplay()
{
    const StageInfo* stage = chosenStage();
    const bool isCounted = stage && NightStage::isOne(*stage);
    show(m_PlayCountObj, isCounted);
    if (!isCounted) return;
    const int left = NightStage::playsLeft(historyOf(stage).get());
    // The button for more plays appears once at least one play of the day's default is used: with
    // a default of 3, it shows at 2 left but not at 3.
    show(m_MorePlays, left < GameConfig::HardModeDefaultPlayCount);
    write(m_PlayInfo,
          say(left < 1 ? UIText::NO_PLAYS_TODAY : UIText::PLAYS_TODAY, left, GameConfig::HardModeDefaultPlayCount));
}

// ---- going

void UIStageReadyPanel::ShowTeamPanel() { UIMiddlePanel::Instance()->ShowPanel(m_TeamPanel.get()); }

// Checks energy before the team, so a player who is short of it gets the exchange popup and the
// sortie is not prepared. Go and ShowTeamPanel are handed to checkPilots as the two ways on.
void UIStageReadyPanel::StartStage()
{
    const StageInfo* stage = chosenStage();
    if (!stage) return;
    if (player().DisplayEnergy() < stage->energyCost) {
        popups().PopupPiboExchangeEnergy();
        return;
    }
    if (Sortie::prepare())
        Sortie::checkPilots({this, &UIStageReadyPanel::Go}, {this, &UIStageReadyPanel::ShowTeamPanel});
}

void UIStageReadyPanel::Go()
{
    if (GameConfig::EnableOnlineMode)
        start(confirmStartStage());
    else
        Sortie::begin();
}

// Asks the server for leave to start and begins the sortie only after a request that did not fail.
Task UIStageReadyPanel::confirmStartStage()
{
    const StageInfo* stage = chosenStage();
    if (!stage || !CheckVipStartStageLimit(*stage, 1)) co_return;
    Sending<CmdStartStage> go;
    go->StageId = stage->stageId;
    // Must come before the send, so that what it adds to the command is part of the request.
    go->enlist();
    co_await go.send();
    // Looked up after the answer, since the record may have changed or first appeared during the
    // wait.
    const auto history = historyOf(stage);
    if (!go.failed())
        Sortie::begin();
    else if (go.code() == RefusalCode::NIGHT_SPENT && history)
        AskForReset(*history);
    else if (go.code())
        popups().ConfirmOk(say(PopupText::REQUEST_FAILED), {this, &UIStageReadyPanel::StartStage});
}

// ---- more plays of a night stage

bool UIStageReadyPanel::CheckVipStartStageLimit(const StageInfo& stage, int playCount)
{
    return NightStage::mayPlay(stage, playCount, {this, &UIStageReadyPanel::UpdatePlayCountDisplay});
}

void UIStageReadyPanel::AskForReset(const NetStageInfo& history)
{
    NightStage::askForReset(history, {this, &UIStageReadyPanel::UpdatePlayCountDisplay});
}

// Offers to buy more plays. The limit on resets is tested before the price, so a player who has
// used them all up is not told to get coins that would not help.
void UIStageReadyPanel::OnAddMissionCountBtnPressed()
{
    const auto history = historyOf(chosenStage());
    if (!history) return;
    if (!GameConfig::EnableOnlineMode) return AskForReset(*history);
    const int price = NightStage::resetCost(*history);
    if (history->HardModeDayResetCount >= NightStage::resetLimit())
        popups().Confirm(say(PopupText::NIGHT_STAGE_DONE));
    else if (player().Pibocoin < price)
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
    else
        popups().ConfirmOk(say(PopupText::RESET_NIGHT_STAGE, price),
                           {this, [this, history] { start(ResetPlayCount(history)); }});
}

// Takes the pointer by value so that the coroutine owns a share of the record across the wait. The
// reset count known here goes along with the request.
Task UIStageReadyPanel::ResetPlayCount(std::shared_ptr<NetStageInfo> history)
{
    Sending<CmdIncrStageDayResetCount> reset{
        {.StageId = history->StageId, .CurResetCount = history->HardModeDayResetCount}};
    co_await reset.send();
    if (!reset.refused()) UpdatePlayCountDisplay();
}

// ---- sweeping

// As often as the player wants it, as far as energy, coins and tickets go.
static int sweepsFor(const StageInfo& stage, int wanted, int price)
{
    // Lowers `wanted` to what the stock pays for: 50 energy at 6 a run allows 8. A cost of 0 sets
    // no limit and also avoids a division by zero.
    const auto limit = [&](int owned, int cost) {
        if (cost > 0) wanted = std::min(wanted, owned / cost);
    };
    limit(player().DisplayEnergy(), stage.energyCost);
    limit(player().Pibocoin, price);
    // A price above 0 means that coins pay instead of tickets, so the tickets matter only when the
    // price is 0.
    if (price == 0) limit(account().GetItemQty(stage.autoTicketItemId), stage.autoTicketCost);
    return wanted;
}

// Checks everything a sweep needs, works out the number of runs and asks the player. The casts to
// void let a popup call stand in a return of a void method.
void UIStageReadyPanel::OnAutoPlayPress(int playTime)
{
    const bool isNight = state().showingHardMode >= 1, isMany = playTime > 1;
    const int vip = isNight ? GameConfig::VIP_UNLOCK_HARD_MODE_AUTO_PLAY : GameConfig::VIP_UNLOCK_AUTO_PLAY_TEN;
    if (isMany && player().VipLevel < vip) return void(popups().ConfirmVIP(say(PopupText::VIP_NEEDED, vip)));
    const StageInfo* stage = chosenStage();
    if (!stage || !Sortie::prepare()) return;
    const auto history = historyOf(stage);
    // The lines below read through `history` untested, so they rely on this check to turn away a
    // stage without a record.
    if (!mayBeSwept(history.get())) return;
    const int playsLeft = NightStage::playsLeft(history.get());
    if (isNight && playsLeft < 1) return AskForReset(*history);
    if (player().DisplayEnergy() < stage->energyCost) return void(popups().PopupPiboExchangeEnergy());
    if (!StaticResManager::GetInfoByID<ItemInfo>(stage->autoTicketItemId)) return;
    const int price = sweepPrice(*stage, history->StarCount());
    if (player().Pibocoin < price) return void(popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT)));

    // At night a batch means all plays left today, not playTime: a press for 10 with 2 left asks
    // for 2. Energy, coins or tickets can lower that further.
    const int runs = sweepsFor(*stage, isNight && isMany ? playsLeft : playTime, price);
    askToSweep(history->StarCount(), price, runs,
               {this, [this, runs, price] { start(SendCmdToServer(runs, price > 0)); }});
}

// Runs once the player has agreed. The choice is read and the limit tested again, as time has
// passed since the question was opened.
Task UIStageReadyPanel::SendCmdToServer(int playCount, bool usePibocoin)
{
    const StageInfo* stage = chosenStage();
    if (!stage || !CheckVipStartStageLimit(*stage, playCount)) co_return;
    const Callback<> changed{this, &UIStageReadyPanel::UpdatePlayCountDisplay};
    // Trying again repeats all checks, starting from the count already lowered: a press for 10
    // that was cut to 4 asks for 4.
    const Callback<> again{this, [this, playCount] { OnAutoPlayPress(playCount); }};
    co_await sweepStage(*stage, playCount, usePibocoin, m_AutoPlayResultPopup, changed, again);
}
