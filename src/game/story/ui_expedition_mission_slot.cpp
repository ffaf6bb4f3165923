/*
 * Draws one expedition as an offer, under way, back home or done, and handles sending, recalling,
 * collecting and revenge. SetupSlot works out the face from the stored trip and the server's
 * clock, and the buttons act only on the face that they belong to. UpdateEndTime looks at the
 * clock once a second, so that the face changes when the team arrives. Recalling and collecting
 * write the new progress into the account's expedition history, which the slot follows. SetupSlot
 * must have been given an expedition before anything else is drawn, because the other methods use
 * m_Info unchecked.
 */
#include "game/story/ui_expedition_mission_slot.h"

#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/expedition_commands.h"
#include "game/net/sending.h"
#include "game/tables/expedition_info.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_card_graphic_image.h"
#include "game/ui/widgets/ui_char_element_type.h"
#include "game/ui/widgets/ui_face_icon.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

DESCRIBE(UIExpeditionMissionSlot)
{
    FIELDS(m_MissionName, m_CharElementType);
    // Test an optional field before calling a method on it, as is done with m_BossImage.
    OPTIONAL_FIELDS(m_NormalObj, m_StartedObj, m_ResultObj, m_StartBtn, m_DoneObj, m_BossObj, m_BossImage,
                    m_MissionStoryText, m_MissionTime, m_MissionBattlePointCount, m_EndTime, m_TeamIconList,
                    m_FriendIcon, m_WayObj, m_Lamps, m_RewardObj, m_MissionExp, m_MissionCash, m_MissionItemChance,
                    m_ItemIcon, m_DefenseResult, m_TornObj, m_DefenseExpResult, m_DefenseCashResult);
    OPERATIONS(OnStartExpeditionBtnPress, OnStopExpeditionBtnPress, OnGetExpeditionBtnPress, OnRevengeBtnPress);
}

// Two digits for each part: 3725 seconds read 01:02:05.
static std::string clockText(Span span)
{
    return format("{0:D2}:{1:D2}:{2:D2}", span.hours(), span.minutes(), span.seconds());
}

void UIExpeditionMissionSlot::created()
{
    follow(this, &UIExpeditionMissionSlot::Redraw, account().expeditionHistoryGroup);
}

// ---- what is shown

void UIExpeditionMissionSlot::SetupSlot(const ExpeditionInfo* info)
{
    m_Info = info;
    // With no expedition the slot keeps what was drawn last.
    if (!info) return;
    const auto trip = account().expeditionHistoryGroup.GetNetObject(info->expeditionId);
    const bool isOut = trip && trip->Progress == NetExpeditionInfo::OUT;
    const bool isDone = trip && trip->Progress == NetExpeditionInfo::DONE;
    if (isOut) endTime = dateOrPast(trip->ArriveTime);
    // endTime may still be that of an earlier trip when the team is not out. That does no harm,
    // since the next line looks at isHome only for a team that is out.
    const bool isHome = serverTime() >= endTime;
    // A trip that is neither out nor done counts as no trip and gives the offer. For an arrival at
    // 12:00:00, 11:59:59 is still under way and 12:00:00 is home.
    m_PanelType = isDone ? Face::Clear : !isOut ? Face::Normal : isHome ? Face::Result : Face::Started;

    // A finished expedition looks like an offer, but has the done mark in place of the start
    // button.
    const bool isOffer = m_PanelType == Face::Normal || m_PanelType == Face::Clear;
    write(m_MissionName, info->DisplayTitle());
    show(m_NormalObj, isOffer);
    show(m_StartedObj, m_PanelType == Face::Started);
    show(m_ResultObj, m_PanelType == Face::Result);
    show(m_StartBtn, m_PanelType == Face::Normal);
    show(m_DoneObj, m_PanelType == Face::Clear);
    show(m_BossObj, isOffer);
    if (m_BossImage) m_BossImage->SetCardGraphic(info->bossModelInfo.get());

    write(m_MissionStoryText, info->DisplayDesc());
    write(m_MissionTime, clockText(Span::ofSeconds(info->timeCost)));
    const DamageElementType wanted[] = {info->reqElement1, info->reqElement2, info->reqElement3};
    // Stops at the shorter of the two: with two badges the third element is left out, and a fourth
    // badge would stay untouched.
    for (size_t badge = 0; badge < std::min(m_CharElementType.size(), std::size(wanted)); ++badge) {
        show(m_CharElementType[badge], wanted[badge] != DamageElementType::NONE);
        m_CharElementType[badge]->SetByElementType(wanted[badge]);
    }
    // Each setup hides the chance again, so SetNormalCount has to be called after SetupSlot.
    show(m_MissionBattlePointCount, false);
    ShowPay(isOut ? trip.get() : nullptr);
    // An empty trip takes the place of one that is not out, so ShowCrew needs no case for null.
    ShowCrew(isOut ? *trip : NetExpeditionInfo());
    show(m_WayObj, isOut);
    ShowWay();
}

void UIExpeditionMissionSlot::SetNormalCount(int chance)
{
    show(m_MissionBattlePointCount, true);
    write(m_MissionBattlePointCount, format("({0}%)", chance));
}

// A team that was robbed brings half of the EXP and cash, and always the item.
void UIExpeditionMissionSlot::ShowPay(const NetExpeditionInfo* trip)
{
    // While the team is still under way the full pay is shown, even if it has been robbed already.
    const bool isRobbed = trip && trip->Robbed >= 1 && m_PanelType == Face::Result;
    // These sums serve both as what is left and as what was taken, which is right only while a
    // raid takes half. Of 300 EXP, 150 are left and the loss reads -150.
    const int exp = GameConfig::GetExpeditionStrikeExp(m_Info->rewardExp);
    const int cash = GameConfig::GetExpeditionStrikeGCoin(m_Info->rewardCash);
    show(m_RewardObj, m_PanelType != Face::Clear);
    write(m_MissionExp, isRobbed ? exp : m_Info->rewardExp);
    write(m_MissionCash, isRobbed ? cash : m_Info->rewardCash);
    constexpr Color RED{0.9f, 0.38f, 0.3f, 1};
    for (const Ref<UILabel>& pay : {m_MissionExp, m_MissionCash})
        if (pay) pay->setColor(isRobbed ? RED : Color{});
    show(m_DefenseResult, isRobbed);
    show(m_TornObj, isRobbed);
    write(m_DefenseExpResult, format("-{0}", exp));
    write(m_DefenseCashResult, format("-{0}", cash));

    const ResourceData item = ResourceData::ConvertToRD(m_Info->rewardItem);
    if (m_ItemIcon) m_ItemIcon->SetItemInfo(&item, true);
    // The chance depends on the battle points of the team, so there is none to show before one is
    // out.
    show(m_MissionItemChance, trip);
    if (trip)
        write(m_MissionItemChance, format("({0}%)", GameConfig::GetExpeditionBattleBonusChance(
                                                        trip->BattlePoint, m_Info->referenceBattlePoint)));
}

void UIExpeditionMissionSlot::ShowCrew(const NetExpeditionInfo& trip)
{
    const int crew[] = {trip.CharInfoIdA, trip.CharInfoIdB, trip.CharInfoIdC};
    for (size_t seat = 0; seat < std::min(m_TeamIconList.size(), std::size(crew)); ++seat) {
        // A unit that the account doesn't hold hides its seat.
        const auto unit = account().GetUnitInfo(crew[seat]);
        show(m_TeamIconList[seat], unit != nullptr);
        if (unit) m_TeamIconList[seat]->SetUnitInfo(unit.get());
    }
    const auto helper = account().friendInfoGroup.GetNetObject(trip.HelperFriendCode);
    // The helper is shown only if he is among the stored friends and his leader is known.
    show(m_FriendIcon, helper && helper->LeaderUnit);
    if (m_FriendIcon && helper && helper->LeaderUnit) m_FriendIcon->SetUnitInfo(helper->LeaderUnit.get());
}

// The first lamp burns when the team leaves, the last one when it is back.
void UIExpeditionMissionSlot::ShowWay()
{
    // For every other face the time left is zero, which writes a zero time and lights all the
    // lamps.
    const Span left = m_PanelType == Face::Started ? endTime - serverTime() : Span();
    write(m_EndTime, say(UIText::EXPEDITION_LEFT, left.hours(), left.minutes(), left.seconds()));
    // With no lamps, the size minus one below would wrap round to a huge number.
    if (m_Lamps.empty()) return;
    // Without a server a trip lasts SECONDS_ALONE, so the lamps have to be measured against that.
    const int whole = GameConfig::EnableOnlineMode ? m_Info->timeCost : SECONDS_ALONE;
    // Keeps the share in range if more time is left than the whole trip takes; the first lamp then
    // burns alone.
    const double done = std::clamp(1 - left.totalSeconds() / whole, 0.0, 1.0);
    // With five lamps and 100 seconds, 50 left give 1 + 2 = 3 lit, and 10 left give 1 + 3 = 4, as
    // 3.6 is cut down. The fifth waits for zero.
    const auto lit = left > Span() ? 1 + size_t(done * double(m_Lamps.size() - 1)) : m_Lamps.size();
    constexpr Color LIT{1, 0.706f, 0.329f, 1}, DARK{0.2f, 0.27f, 0.373f, 1};
    for (size_t lamp = 0; lamp < m_Lamps.size(); ++lamp) m_Lamps[lamp]->setColor(lamp < lit ? LIT : DARK);
}

Task UIExpeditionMissionSlot::UpdateEndTime()
{
    for (;;) {
        co_await realSeconds(1);
        // The loop goes on for the other faces too, so it also serves a trip that begins later.
        // The wait comes first, so skipping a turn never spins.
        if (m_PanelType != Face::Started) continue;
        // During the trip only the time and the lamps change; at its end the whole slot must be
        // redrawn for the new face.
        if (serverTime() < endTime)
            ShowWay();
        else
            Redraw();
    }
}

// ---- what its buttons do

void UIExpeditionMissionSlot::OnStartExpeditionBtnPress()
{
    if (m_PanelType == Face::Normal) m_OpenSelectTeamUI(m_Info);
}

void UIExpeditionMissionSlot::OnRevengeBtnPress()
{
    if (m_PanelType == Face::Result) m_OpenRevengePanelFunc(m_Info->expeditionId);
}

void UIExpeditionMissionSlot::OnStopExpeditionBtnPress()
{
    if (m_PanelType != Face::Started) return;
    popups().ConfirmOk(say(PopupText::EXPEDITION_RECALL), {this, [this] { start(CallBack()); }});
}

// The team may have come home while the question was open; then it can't be called back any more.
Task UIExpeditionMissionSlot::CallBack()
{
    // The face can lag behind the clock by about a second, so both are tested.
    if (m_PanelType != Face::Started || serverTime() >= endTime) co_return Redraw();
    Sending<CmdAbortExpedition> call{{.ExpeditionId = m_Info->expeditionId}};
    const auto trip = account().expeditionHistoryGroup.GetNetObject(m_Info->expeditionId);
    co_await call.send([&] {
        // READY is neither out nor done, so the slot becomes an offer again.
        trip->Progress = NetExpeditionInfo::READY;
        account().expeditionHistoryGroup.UpdateNetObject(trip);
    });
    if (!call.refused()) Redraw();
}

void UIExpeditionMissionSlot::OnGetExpeditionBtnPress()
{
    if (m_PanelType == Face::Result) start(Collect());
}

// Must follow the same rule as ShowPay, or the player would collect other sums than the slot has
// shown.
static std::vector<ResourceData> payOf(const ExpeditionInfo& info, bool isRobbed)
{
    return {ResourceData::of(ResourceDataEnum::EXP, 0,
                             isRobbed ? GameConfig::GetExpeditionStrikeExp(info.rewardExp) : info.rewardExp),
            ResourceData::of(ResourceDataEnum::CASH, 0,
                             isRobbed ? GameConfig::GetExpeditionStrikeGCoin(info.rewardCash) : info.rewardCash),
            ResourceData::ConvertToRD(info.rewardItem)};
}

Task UIExpeditionMissionSlot::Collect()
{
    Sending<CmdFinishExpedition> finish{{.ExpeditionId = m_Info->expeditionId}};
    const auto trip = account().expeditionHistoryGroup.GetNetObject(m_Info->expeditionId);
    co_await finish.send([&] {
        // The list has to be filled before the loop that books it into the inventory. The popup at
        // the end shows the same list.
        finish.result().RewardItemArray = payOf(*m_Info, trip->Robbed >= 1);
        for (const ResourceData& pay : finish.result().RewardItemArray) account().UpdateInventoryByResourceData(pay);
        trip->Progress = NetExpeditionInfo::DONE;
        account().expeditionHistoryGroup.UpdateNetObject(trip);
    });
    // After a refusal the face is still the result, so the player can press again.
    if (finish.refused()) co_return;
    popups().ConfirmBuyResources(finish.result().RewardItemArray, {this, &UIExpeditionMissionSlot::Redraw});
}
