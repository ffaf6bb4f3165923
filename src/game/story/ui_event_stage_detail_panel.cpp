/*
 * Runs the page of the timed stages: shard runs, cash runs and challenges share one panel, told
 * apart by m_PanelType. SetupPanel fetches the stages open now into m_Stages, and m_CurrentIndex
 * selects one; RefreshDetails draws card, strip and buttons from these two and the account. It is
 * called on selection, on account changes and by FollowClock when the list changes. For starting
 * or sweeping, the chosen stage is put into state().battleStageInfo, which the later steps read
 * instead of the selection, since a question to the player may lie in between.
 */
#include "game/story/ui_event_stage_detail_panel.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/rect.h"
#include "engine/ui/scroll_view.h"
#include "game/account/battles/stage_plays.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/core/config/game_config.h"
#include "game/core/text/roman.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/sending.h"
#include "game/story/chapter_picture.h"
#include "game/story/stage_sweep.h"
#include "game/story/ui_challenge_chest_reward.h"
#include "game/story/ui_event_stage_card.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/tables/units/unit_info.h"
#include "game/team/sortie.h"
#include "game/team/star_goals.h"
#include "game/team/ui_auto_play_result_popup.h"
#include "game/team/ui_event_bf_tarvex_panel.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIEventStageDetailIcon)
{
    FIELDS(m_SlotName, m_LevelBlockText, m_Mask, m_SelectIcon, m_TarvexIconImage, m_CashIconImage, m_GrayScaleMat,
           m_StarImage, m_StarNormal, m_StarEmpty);
    OPERATIONS(OnEnterStageBtnPress);
}
DESCRIBE(UIEventStageDetailPanel)
{
    FIELDS(m_Place, m_StageObj, m_NothingObj, m_NothingText, m_Card, m_EventIconList, m_ItemIconList, m_Goals,
           m_TeamGroup, m_AutoGroup, m_RewardGroup, m_PlayObj, m_StartBtn, m_ResetBtn, m_InfoBtn, m_Chests, m_TeamIcon,
           m_TeamNameText, m_ForceText, m_PlayInfo, m_EnergyText, m_AutoPlayTicketIcons, m_AutoPlayTicketText,
           m_AutoPlayTicketText_Info, m_AutoPlayEnergyText, m_AutoPlayResultPopup, m_TeamPanel);
    OPERATIONS(SetupPanel, ShowBattleStage, OnStartBtnPressed, OnResetBtnPressed, OnAutoPlayPress, OnInfoButtonPress,
               ShowTeamPanel);
}

static EventStagePanelType kindOf(const StageInfo& stage)
{
    switch (stage.stageType) {
    case StageType::CharShardStage: return EventStagePanelType::Tarvex;
    case StageType::CashStage: return EventStagePanelType::GCoin;
    default: return EventStagePanelType::Challenge;
    }
}

static int idOf(const EventStages::Open& open) { return open.stage->stageId; }

// A run opens at the higher of two levels, its own and that of its kind: 12 and 15 give 15.
// Challenges give 0, so the level does not lock them.
static int levelOf(const StageInfo& stage)
{
    if (stage.stageType == StageType::ChallengeStage) return 0;
    return std::max(stage.reqKingLevel, EventStages::openingLevel(kindOf(stage)));
}

// ---- an icon of the strip

void UIEventStageDetailIcon::SetupSlot(const StageInfo& stageInfo, bool isSelect, int index)
{
    m_index = index;
    const bool isChallenge = stageInfo.stageType == StageType::ChallengeStage;
    const bool isCash = stageInfo.stageType == StageType::CashStage;
    const bool isLocked = player().Level < levelOf(stageInfo);
    const auto challenge = isChallenge ? account().GetChallengeStageInfo(stageInfo.stageId) : nullptr;
    const auto history = isChallenge ? nullptr : account().GetStageHistory(stageInfo.stageId);
    // A challenge without a record counts as unspent, and its stars are all empty.
    const bool isSpent = challenge && challenge->DayPlayRemainCount < 1;
    const auto stars = challenge ? challenge->Stars() : history ? history->Stars() : std::array<bool, 3>{};

    ShowName(stageInfo, isLocked);
    show(m_TarvexIconImage, !isCash);
    show(m_CashIconImage, isCash);
    if (!isCash && stageInfo.bossModelInfo) m_TarvexIconImage->Show(stageInfo.bossModelInfo->headIconRef);
    // Empty for an open stage. It is set in both cases, so that the gray of an earlier setup does
    // not stay on the icon.
    const Ref<Material> look = isLocked ? m_GrayScaleMat : Ref<Material>();
    m_TarvexIconImage->setMaterial(look);
    m_CashIconImage->setMaterial(look);
    // There are three star flags, so m_StarImage may have at most three entries. A locked stage
    // shows empty stars whatever its record says.
    for (size_t star = 0; star < m_StarImage.size(); ++star) {
        m_StarImage[star]->setSprite(!isLocked && stars[star] ? m_StarNormal : m_StarEmpty);
        m_StarImage[star]->setMaterial(look);
    }
    show(m_Mask, isLocked || isSpent);
    show(m_LevelBlockText, isLocked || isSpent);
    write(m_LevelBlockText, isLocked ? say(UIText::OPENS_AT_LEVEL, levelOf(stageInfo)) : say(UIText::CHALLENGE_SPENT));
    show(m_SelectIcon, isSelect);
}

void UIEventStageDetailIcon::ShowName(const StageInfo& stage, bool isLocked)
{
    constexpr std::pair<TextName<>, Color32> LEVELS[] = {{PanelTitleText::EASY, {0x4F, 0xD1, 0xE0}},
                                                         {PanelTitleText::NORMAL, {0x5A, 0xD1, 0x9A}},
                                                         {PanelTitleText::HARD, {0xE5, 0x60, 0x4D}}};
    const int number = stage.chapterStageNumber;
    // Stage numbers start at 1, the table at 0. The clamp keeps the lookup inside the table for
    // cash runs and challenges too, whose numbers may exceed 3; there the level is not used, and
    // an unlocked one takes the first colour.
    const auto& [level, color] = LEVELS[size_t(std::clamp(number, 1, 3) - 1)];
    const bool isShards = stage.stageType == StageType::CharShardStage;
    if (isShards)
        write(m_SlotName, say(level));
    else if (stage.stageType == StageType::CashStage)
        write(m_SlotName, say(PanelTitleText::CASH_RUN) + ToRoman(number));
    else
        write(m_SlotName, say(UIText::CHALLENGE) + ToRoman(number));
    m_SlotName->setColor(toFloats(isLocked ? Color32{0x5C, 0x6B, 0x80} : isShards ? color : LEVELS[0].second));
}

void UIEventStageDetailIcon::OnEnterStageBtnPress()
{
    object().getAbove<UIEventStageDetailPanel>()->OnSelectStageBtn(m_index);
}

// ---- which stages

void UIEventStageDetailPanel::created()
{
    // A change in one of these groups redraws the whole page. The reply about challenge drops
    // arrives this way too, as does a change of team or tickets.
    follow(this, &UIEventStageDetailPanel::RefreshDetails, account().itemGroup, account().partyGroup, today(),
           account().stageHistoryGroup, account().challengeStageGroup, account().challengeDropInfoGroup);
}

void UIEventStageDetailPanel::enabled()
{
    if (m_TransitionParam) { // out of a battle
        // Only the word Challenge changes the kind; other texts keep the last one. The parameter
        // is cleared before the setup, so the next time the panel is enabled it just refreshes and
        // keeps its selection.
        if (paramOf(m_TransitionParam) == "Challenge") m_PanelType = EventStagePanelType::Challenge;
        m_TransitionParam = nullptr;
        SetupPanel(int(m_PanelType));
    } else {
        RefreshDetails();
    }
    start(FollowClock());
}

void UIEventStageDetailPanel::SetupPanel(int type)
{
    m_PanelType = EventStagePanelType(type);
    m_CurrentIndex = 0;
    m_Stages = EventStages::open(m_PanelType);
    GetStageInfoList();
}

void UIEventStageDetailPanel::ShowBattleStage()
{
    SetupPanel(int(EventStagePanelType::Tarvex));
    // PlaceOf gives 0 for a stage that is no longer open, so the first one is selected then.
    if (state().battleStageInfo) OnSelectStageBtn(PlaceOf(state().battleStageInfo->stageId));
    start(RevealCurrent());
}

// Scrolls the strip to its icon, as soon as that has its place.
Task UIEventStageDetailPanel::RevealCurrent()
{
    co_await endOfFrame();
    const SceneObject& strip = m_EventIconList->object();
    if (current() && size_t(m_CurrentIndex) < strip.childCount())
        strip.getAbove<UIScrollView>()->reveal(*UIRect::of(*strip.child(size_t(m_CurrentIndex))));
}

// For challenges it also asks the server what they drop today; the reply goes to the account.
void UIEventStageDetailPanel::GetStageInfoList()
{
    if (isChallenge()) {
        Sending<CmdGetChallengeDropInfo> ask;
        for (const EventStages::Open& open : m_Stages) ask->StageIds.push_back(open.stage->stageId);
        // The reply is not awaited. RefreshDetails below draws at once with the drops known so
        // far, and the followed challengeDropInfoGroup draws again when they come in.
        ask.send();
    }
    RefreshDetails();
}

// Updates the list when stages open or close. The selected one stays selected if it is still open.
Task UIEventStageDetailPanel::FollowClock()
{
    for (;;) {
        co_await seconds(1);
        const auto open = EventStages::open(m_PanelType);
        // Compares just the ids, in order, so a second without a change draws nothing.
        if (std::ranges::equal(open, m_Stages, {}, idOf, idOf)) continue;
        // The id has to be taken before m_Stages is replaced, since current() points into that
        // list and the index may mean another stage afterwards.
        const int looking = current() ? idOf(*current()) : 0;
        m_Stages = open;
        m_CurrentIndex = PlaceOf(looking);
        GetStageInfoList();
    }
}

int UIEventStageDetailPanel::PlaceOf(int stageId) const
{
    const auto place = std::ranges::find(m_Stages, stageId, idOf);
    return place == m_Stages.end() ? 0 : int(place - m_Stages.begin());
}

// Null when the list is empty or the index lies outside it, so OnSelectStageBtn can store an index
// without a check. The pointer holds only until m_Stages is replaced.
const EventStages::Open* UIEventStageDetailPanel::current() const
{
    const bool isThere = m_CurrentIndex >= 0 && size_t(m_CurrentIndex) < m_Stages.size();
    return isThere ? &m_Stages[size_t(m_CurrentIndex)] : nullptr;
}

void UIEventStageDetailPanel::OnSelectStageBtn(int index)
{
    m_CurrentIndex = index;
    RefreshDetails();
}

// ---- what is shown

void UIEventStageDetailPanel::RefreshDetails()
{
    // The account can change while the page is hidden. Nothing is drawn then; enabled() catches
    // up.
    if (!isActiveAndEnabled()) return;
    UIMiddlePanel::ShowPanelTitle(true,
                                  say(isChallenge() ? PanelTitleText::CHALLENGES : PanelTitleText::EVENT_STAGE_PAGE));
    UIMiddlePanel::SwitchHandBg(false);
    m_Place->ShowChapter(1, false);
    const EventStages::Open* open = current();
    show(m_InfoBtn, isChallenge());
    show(m_StageObj, open);
    show(m_NothingObj, !open);
    // With nothing open the notice is the only thing left to fill; the hidden stage parts keep
    // their old content.
    if (!open) return RefreshNothing();

    const StageInfo& stage = *open->stage;
    if (isChallenge())
        m_Card->SetupSlot(stage, m_CurrentIndex);
    else
        m_Card->SetupSlot(stage, open->window);
    show(m_TeamGroup, !isChallenge());
    show(m_RewardGroup, isChallenge());
    show(m_Chests, isChallenge());
    write(m_EnergyText, stage.energyCost);
    isChallenge() ? RefreshChallenge(stage) : RefreshRun(stage);
    UpdatePlayCountDisplay();
    // Counts the icons as Fill goes through m_Stages. Each icon keeps its number and sends it back
    // to OnSelectStageBtn when pressed.
    int index = 0;
    m_EventIconList->Fill<UIEventStageDetailIcon>(m_Stages,
                                                  [&](UIEventStageDetailIcon& icon, const EventStages::Open& each) {
                                                      icon.SetupSlot(*each.stage, index == m_CurrentIndex, index);
                                                      ++index;
                                                  });
}

void UIEventStageDetailPanel::RefreshNothing()
{
    const auto next = EventStages::nextOpening(m_PanelType);
    write(m_NothingText, next ? say(UIText::EVENT_STAGES_NEXT, format("{0:D2}:{1:D2}", next->hour(), next->minute()))
                              : say(UIText::EVENT_STAGES_NONE));
}

void UIEventStageDetailPanel::RefreshChallenge(const StageInfo& stage)
{
    const auto won = account().GetChallengeStageInfo(stage.stageId);
    m_Goals->Show(&stage, won ? won->Stars() : std::array<bool, 3>{});
    const bool isSpent = won && won->DayPlayRemainCount < 1;
    show(m_AutoGroup, false);
    // Exactly one of the two buttons is shown: reset once a record says that no play is left, else
    // start.
    show(m_StartBtn, !isSpent);
    show(m_ResetBtn, isSpent);

    // The chests count the stars of all open challenges, not just those of the selected one.
    std::vector<int> ids;
    for (const EventStages::Open& open : m_Stages) ids.push_back(open.stage->stageId);
    m_Chests->SetInfo(ids);
    std::vector<RewardItemRec> drops;
    // The account holds the drops of the different challenges in one list, so those of this stage
    // are picked out; cash gets no icon.
    for (const auto& drop : account().challengeDropInfoGroup.GetNetObjectList())
        if (drop->EventStageId == stage.stageId && drop->GetTypeEnum() != ResourceDataEnum::CASH)
            drops.push_back({{drop->GetTypeEnum(), drop->ResourceId, drop->Qty}, true, false});
    m_ItemIconList->Fill<UIInvItemSlot>(
        drops, [](UIInvItemSlot& slot, const RewardItemRec& drop) { slot.SetItemInfo(&drop); });
}

void UIEventStageDetailPanel::RefreshRun(const StageInfo& stage)
{
    const auto history = account().GetStageHistory(stage.stageId);
    m_Goals->Show(&stage, history ? history->Stars() : std::array<bool, 3>{});
    show(m_StartBtn, true);
    show(m_ResetBtn, false);

    write(m_ForceText, account().GetCurrentPartyBattlePoint());
    // Without a current team the icon and name stay as they were. Groups count from 0, so group 0
    // reads as team 1.
    if (const auto party = account().GetCurrentPartyInfo()) {
        m_TeamIcon->SetUnitInfo(account().GetUnitInfo(party->LeaderCharInfoId).get());
        write(m_TeamNameText, say(UIText::TEAM) + std::to_string(party->PartyGroupId + 1));
    }

    // Without a picture for the ticket the stage cannot be swept from here: the whole group is
    // hidden and its texts are not written.
    const DynLoadedInlineTexture2D* ticket = headOf(ResourceDataEnum::ITEM, stage.autoTicketItemId);
    show(m_AutoGroup, ticket);
    if (!ticket) return;
    for (const Ref<RecordPicture>& icon : m_AutoPlayTicketIcons) icon->Show(*ticket);
    write(m_AutoPlayTicketText, stage.autoTicketCost);
    write(m_AutoPlayEnergyText, stage.energyCost);
    write(m_AutoPlayTicketText_Info, account().GetItemQty(stage.autoTicketItemId));
}

void UIEventStageDetailPanel::UpdatePlayCountDisplay()
{
    show(m_PlayObj, !isChallenge());
    // Plays are counted per kind of stage, not per stage, so the number stays the same when
    // another icon is selected.
    write(m_PlayInfo,
          EventStages::playsText(EventStages::playsLeft(m_PanelType), EventStages::playLimit(m_PanelType, 0)));
}

// ---- going

void UIEventStageDetailPanel::ShowTeamPanel() { UIMiddlePanel::Instance()->ShowPanel(m_TeamPanel.get()); }

void UIEventStageDetailPanel::OnInfoButtonPress()
{
    popups().Confirm(say(UIText::CHALLENGE_RULES), {}, false, 24, TextAlignment::Left);
}

// Besides the check it stores the stage in the shared state, which ConfirmStartStage and Sweep
// read later. It must therefore have returned true before either of them runs.
bool UIEventStageDetailPanel::MayPlay(const StageInfo& stage) const
{
    if (EventStages::playsLeft(m_PanelType) < 1) {
        popups().Confirm(say(PopupText::NO_PLAYS_LEFT_TODAY));
        return false;
    }
    state().battleStageInfo = &const_cast<StageInfo&>(stage);
    return true;
}

void UIEventStageDetailPanel::OnStartBtnPressed()
{
    const EventStages::Open* open = current();
    if (!open) return;
    if (isChallenge()) {
        const auto won = account().GetChallengeStageInfo(open->stage->stageId);
        // A challenge has its own number of plays for the day. With none left, start leads to the
        // same question as the reset button.
        if (won && won->DayPlayRemainCount < 1) return OnResetBtnPressed();
        state().battleStageInfo = open->stage;
        return UIEventBFTarvexPanel::Open(EventBfTarvexPanelType::Challenge);
    }
    if (!MayPlay(*open->stage)) return;
    if (player().Level < levelOf(*open->stage)) {
        popups().Confirm(lockOf(*open->stage));
        return;
    }
    if (Sortie::prepare())
        Sortie::checkPilots({this, [this] { start(ConfirmStartStage()); }},
                            {this, &UIEventStageDetailPanel::ShowTeamPanel});
}

Task UIEventStageDetailPanel::ConfirmStartStage()
{
    Sending<CmdStartEventStage> go;
    go->StageId = state().battleStageInfo->stageId;
    go->enlist();
    // The battle begins only after the server has accepted the start; a refusal leaves the player
    // on the page.
    co_await go.send([] {});
    if (!go.refused()) Sortie::begin();
}

// ---- one more go for a challenge

void UIEventStageDetailPanel::OnResetBtnPressed()
{
    constexpr int PRICE = GameConfig::ChallengeResetReqGoldcoin;
    const EventStages::Open* open = current();
    const auto won = open ? account().GetChallengeStageInfo(open->stage->stageId) : nullptr;
    if (!won) return;
    if (player().Goldcoin < PRICE)
        popups().ConfirmShop(say(PopupText::GOLD_SHORT));
    else
        popups().ConfirmOk(say(PopupText::CHALLENGE_RESET, PRICE),
                           {this, [this, id = won->StageId] {
                                // The id is kept rather than the selection, which may have changed
                                // by the time he agrees. The record is then looked up anew.
                                const auto now = account().GetChallengeStageInfo(id);
                                if (now && now->DayPlayRemainCount >= 1) // a new day has begun since he was asked
                                    popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
                                else
                                    start(ResetChallenge(id));
                            }});
}

Task UIEventStageDetailPanel::ResetChallenge(int stageId)
{
    Sending<CmdResetChallengeStage> reset{{.stageId = stageId}};
    co_await reset.send();
    if (!reset.refused()) RefreshDetails();
}

// ---- sweeping

void UIEventStageDetailPanel::OnAutoPlayPress()
{
    const EventStages::Open* open = current();
    if (!open || !MayPlay(*open->stage) || !Sortie::prepare()) return;
    const StageInfo& stage = *open->stage;
    const auto history = account().GetStageHistory(stage.stageId);
    // mayBeSwept has to turn down a missing history, as it is used without a check from here on.
    // The ticket must also be a known item.
    if (!mayBeSwept(history.get()) || !StaticResManager::GetInfoByID<ItemInfo>(stage.autoTicketItemId)) return;
    const int price = sweepPrice(stage, history->StarCount());
    if (player().Pibocoin < price) return void(popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT)));
    // Asks for a single run. A price of 0 goes ahead at once and sweeps without Pibo coins; a
    // higher one does so with them, after the player has agreed.
    askToSweep(history->StarCount(), price, 1, {this, [this, price] { Sweep(price > 0); }});
}

void UIEventStageDetailPanel::Sweep(bool usePibocoin)
{
    // Repeating goes through OnAutoPlayPress, so plays, price and history are checked anew, and
    // for the stage that is selected by then.
    start(sweepStage(*state().battleStageInfo, 1, usePibocoin, m_AutoPlayResultPopup,
                     {this, &UIEventStageDetailPanel::UpdatePlayCountDisplay},
                     {this, &UIEventStageDetailPanel::OnAutoPlayPress}));
}
