/*
 * Draws the quest page from two shared sources: the quest and guild held by GuildManager, and the
 * account's mark of the last claimed chest. Enabling runs SetupPanel, which copies the chests and
 * picks one; ShowPoints, UpdatePanel and UpdateTier then draw it. Timers keep the clock moving and
 * ask the server for news, and the answers lead back into ShowPoints or SetupPanel. Claims and
 * bonuses test the quest's time window before they are sent. m_Index must stay inside
 * m_DummyRewardList, which SetupPanel and Step see to.
 */
#include "engine/object/component.h"
#include "engine/ui/slider.h"
#include "game/account/guild/guild_activity_records.h"
#include "game/account/guild/guild_records.h"
#include "game/account/inventory_net.h"
#include "game/account/resource_data.h"
#include "game/guild/guild_bonus.h"
#include "game/guild/guild_ranking.h"
#include "game/guild/own_guild.h"
#include "game/net/guild_manager.h"
#include "game/net/renew_every.h"
#include "game/tables/guild_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UIText.h"

class UILabel;

// The guild quest: all members collect points together. Each goal unlocks a chest, which every member who has helped
// can claim.
class UIGuildEventGiftPanel : public Component {
public:
    void OnLeftBtnPress() { Step(-1); }
    void OnRightBtnPress() { Step(1); }
    void OnGetBtnPress();
    void OnDoubleBtnPress() { StartBonus(false); }
    void OnDoubleBtnPress_Pibo() { StartBonus(true); }

protected:
    void enabled() override;

private:
    void SetupPanel();
    void UpdatePanel();
    void UpdateTier(const GuildQuestRewardSlot& tier);
    void UpdateBonus();
    void Step(int way);
    void StartBonus(bool usePibocoin);
    Task UpdateTimeLoop();
    void AskForNews();
    void ShowPoints();

    int m_Index = 0; // of the shown chest
    // Replaced in SetupPanel only, so buttons and texts keep to one list of chests even if
    // QuestSetting changes in between.
    std::vector<GuildQuestRewardSlot> m_DummyRewardList;
    int m_MyRank = 0;

    // ---- authored
    Ref<GuildEventClock> m_Clock;
    Ref<UILabel> m_GiftTitle, m_GiftInfo, m_StartPointText, m_EndPointText, m_CurPointText;
    Ref<SceneObject> m_LeftBtn, m_RightBtn, m_GetGiftBtn, m_OpenGiftIcon, m_CloseGiftIcon;
    Ref<UISlider> m_ProgresBar;
    // Ends of the bar: shown once there are points; shown until the goal is reached.
    Ref<SceneObject> m_StartPointObj, m_EndPointObj;
    Ref<RowList> m_ItemList;
    Ref<GuildMerits> m_RankSlotList;
    Ref<GuildBonusButtons> m_Bonus;

    DESCRIBED(UIGuildEventGiftPanel, Component)
};

DESCRIBE(UIGuildEventGiftPanel)
{
    FIELDS(m_Clock, m_GiftTitle, m_GiftInfo, m_StartPointText, m_EndPointText, m_CurPointText, m_LeftBtn, m_RightBtn,
           m_GetGiftBtn, m_OpenGiftIcon, m_CloseGiftIcon, m_ProgresBar, m_StartPointObj, m_EndPointObj, m_ItemList,
           m_RankSlotList, m_Bonus);
    OPERATIONS(OnLeftBtnPress, OnRightBtnPress, OnGetBtnPress, OnDoubleBtnPress, OnDoubleBtnPress_Pibo);
}

// An empty quest when the server has sent none.
static GuildQuestSetting quest()
{
    // Callers get a copy and need no null check; where an empty quest must be told from a real
    // one, they test QuestSetting itself.
    const auto setting = GuildManager::I()->QuestSetting;
    return setting ? *setting : GuildQuestSetting();
}
// The result is on the scale of ReqQuestPoint, not a chest number: with goals of 100, 200 and 300,
// a result of 200 means that the first two chests are claimed.
static int claimed() { return account().GetLastGuildQuestRewarded(quest().Id); }
static WindowState questState() { return guildEventState(quest().StartTime, quest().EndTime, serverTime()); }

// ---- what is shown

void UIGuildEventGiftPanel::enabled()
{
    SetupPanel();
    start(UpdateTimeLoop());
    // The server announces neither what members bring nor the next quest, so the page asks.
    start(renewEvery(60, {this, &UIGuildEventGiftPanel::AskForNews}));
    // Asks more often once the quest is over, so that the next one appears sooner than the longer
    // interval would bring it.
    start(renewEvery(10, {this, [this] {
                              if (questState() == WINDOW_OVER) AskForNews();
                          }}));
}

Task UIGuildEventGiftPanel::UpdateTimeLoop()
{
    // Reads the quest afresh on each turn, so a new quest's times reach the clock without
    // restarting the loop.
    while (true) {
        m_Clock->Show(quest().StartTime, quest().EndTime);
        co_await realSeconds(1);
    }
}

// The members' points come with the guild.
void UIGuildEventGiftPanel::AskForNews()
{
    GuildManager& guild = *GuildManager::I();
    if (!guild.QuestSetting) return;
    // Remembered before asking, because QuestSetting may hold another quest by the time the
    // answers arrive.
    const int shown = quest().Id;
    // The requests are chained: the guild is asked for only after the quest has been renewed and
    // is not over. Until then the page keeps what it shows.
    guild.GetGuildActivityDetail({this, [this, &guild, shown](bool) {
                                      if (questState() == WINDOW_OVER) return;
                                      // For the same quest only the figures are redrawn and
                                      // m_Index stays. For another one SetupPanel must replace the
                                      // chests too, or the old goals would be measured against the
                                      // new points.
                                      guild.GetMyGuildDetail({this, [this, shown](bool) {
                                                                  if (quest().Id == shown)
                                                                      ShowPoints(); // the player may look at any chest
                                                                  else
                                                                      SetupPanel();
                                                              }});
                                  }});
}

// Turns to the first chest waiting to be claimed: with goals of 100, 200 and 300, 100 claimed and
// 250 points, that is index 1. If none is found, m_Index keeps its place and the player stays at
// the same chest.
void UIGuildEventGiftPanel::SetupPanel()
{
    m_DummyRewardList = quest().m_RewardList;
    const auto next = std::ranges::find_if(m_DummyRewardList, [](const GuildQuestRewardSlot& tier) {
        return tier.ReqQuestPoint > claimed() && tier.ReqQuestPoint < quest().GuildQuestPoint;
    });
    if (next != m_DummyRewardList.end()) m_Index = int(next - m_DummyRewardList.begin());
    if (size_t(m_Index) >= m_DummyRewardList.size()) m_Index = 0; // the last quest had more chests
    ShowPoints();
}

void UIGuildEventGiftPanel::ShowPoints()
{
    UpdatePanel();
    updateOwnRank(m_MyRank);
    // Members carry the id of the quest their points belong to, so points from another quest must
    // be left out of the ranking.
    std::vector<GuildMerit> merits;
    const auto guild = GuildManager::I()->MyGuild();
    if (guild && guild->m_GuildMemberList)
        for (const GuildMemberSlot& member : *guild->m_GuildMemberList)
            if (member.GuildQuestPoint > 0 && member.GuildQuestId == quest().Id)
                merits.push_back({member.FriendCode, member.GuildQuestPoint});
    m_RankSlotList->Show(merits);
}

void UIGuildEventGiftPanel::UpdatePanel()
{
    const bool hasTiers = !m_DummyRewardList.empty();
    show(m_LeftBtn, hasTiers && m_Index > 0);
    show(m_RightBtn, hasTiers && m_Index + 1 < int(m_DummyRewardList.size()));
    if (hasTiers) {
        UpdateTier(m_DummyRewardList[size_t(m_Index)]);
    } else {
        // With no chest to draw, icons, button, text and items are reset by hand; otherwise those
        // of the previous quest would stay on screen.
        show(m_OpenGiftIcon, false);
        show(m_CloseGiftIcon, true);
        show(m_GetGiftBtn, false);
        write(m_GiftInfo, "");
        m_ItemList->Fill<UIInvItemSlot>(std::vector<ResourceData>(), [](UIInvItemSlot&, const ResourceData&) {});
    }
    UpdateBonus();
}

static std::vector<ResourceData> rewardsOf(const GuildQuestRewardSlot& tier)
{
    std::vector<ResourceData> rewards;
    // The first row names std::tuple so that the braced rows after it can take its type. Slots
    // with an empty type are skipped wherever they stand, and the others keep their order.
    for (const auto& [type, id, qty] : {std::tuple(tier.ResourceType1, tier.ResourceId1, tier.Qty1),
                                        {tier.ResourceType2, tier.ResourceId2, tier.Qty2},
                                        {tier.ResourceType3, tier.ResourceId3, tier.Qty3},
                                        {tier.ResourceType4, tier.ResourceId4, tier.Qty4},
                                        {tier.ResourceType5, tier.ResourceId5, tier.Qty5}}) {
        if (type.empty()) continue;
        ResourceData& reward = rewards.emplace_back();
        reward.ResourceType = type;
        reward.ResourceId = id;
        reward.Qty = qty;
    }
    return rewards;
}

// Chests must be claimed in order, and only by members who have earned points in this quest.
void UIGuildEventGiftPanel::UpdateTier(const GuildQuestRewardSlot& tier)
{
    const GuildMemberSlot* own = ownMember();
    // Without an own member record the player counts as having helped. QuestSetting is tested
    // because quest() would otherwise supply the id of an empty quest, which could match by
    // chance.
    const bool hasHelped = !own || (GuildManager::I()->QuestSetting && own->GuildQuestId == quest().Id);
    const bool isReached = quest().GuildQuestPoint >= tier.ReqQuestPoint && hasHelped;
    // With goals of 100 and 200, 250 points and 100 claimed, the chest at index 1 is reached and
    // next, so its button shows. Once 200 is claimed, it is drawn open and the button goes.
    const bool isNext = m_Index == 0 || claimed() >= m_DummyRewardList[size_t(m_Index) - 1].ReqQuestPoint;
    const bool isOpened = claimed() >= tier.ReqQuestPoint && isReached;
    write(m_GiftTitle, say(UIText::GUILD_QUEST_NEXT, tier.ReqQuestPoint));
    show(m_OpenGiftIcon, isOpened);
    show(m_CloseGiftIcon, !isOpened);
    show(m_GetGiftBtn, isReached && claimed() < tier.ReqQuestPoint && isNext);

    // The callback below appends one text for each reward, so this can be written only after Fill.
    std::string words;
    m_ItemList->Fill<UIInvItemSlot>(rewardsOf(tier), [&](UIInvItemSlot& slot, const ResourceData& reward) {
        slot.SetItemInfo(&reward, true);
        words += say(UIText::ITEM_AMOUNT, reward.GetDisplayName(), reward.Qty);
    });
    write(m_GiftInfo, words);

    // The minimum of 1 avoids dividing by zero for a goal of 0, and clamping keeps points beyond
    // the goal inside the bar. For a goal of 200, 150 points give 0.75, and 250 give 1, which
    // hides the end mark.
    const double done = std::clamp(double(quest().GuildQuestPoint) / std::max(tier.ReqQuestPoint, 1), 0.0, 1.0);
    write(m_StartPointText, 0);
    write(m_CurPointText, quest().GuildQuestPoint);
    write(m_EndPointText, tier.ReqQuestPoint);
    m_ProgresBar->setValueQuietly(done);
    show(m_StartPointObj, done > 0);
    show(m_EndPointObj, done < 1);
}

void UIGuildEventGiftPanel::UpdateBonus()
{
    const auto guild = GuildManager::I()->MyGuild();
    const auto status = GuildManager::I()->ActivityStatus;
    // Costs depend on the guild's level. Without a guild, an overview or an entry for that level,
    // the bonus buttons are left as they were.
    const auto* rights = guild && guild->m_GuildOverview
                             ? StaticResManager::GetInfoByID<GuildLevelInfo>(guild->m_GuildOverview->Level)
                             : nullptr;
    if (rights)
        m_Bonus->Show({status ? status->GuildQuestBonusEndTime : "", rights->activityQuestBonusResourceCost,
                       rights->activityQuestBonusPiboCost});
}

void UIGuildEventGiftPanel::Step(int way)
{
    // The inner max keeps the upper bound at 0 for an empty list; std::clamp with the bounds 0 and
    // -1 would be undefined.
    m_Index = std::clamp(m_Index + way, 0, std::max(int(m_DummyRewardList.size()) - 1, 0));
    UpdatePanel();
}

// ---- buttons

void UIGuildEventGiftPanel::OnGetBtnPress()
{
    if (questState() != WINDOW_OPEN) {
        popups().Confirm(say(PopupText::EVENT_OVER));
        return;
    }
    if (size_t(m_Index) >= m_DummyRewardList.size()) return;
    // The chest is named to the server by its goal, not by its index. A null answer brings the
    // refusal text; the panel is redrawn in both cases, on whichever chest is shown by then.
    GuildManager::I()->GetGuildActivityQuestReward(m_DummyRewardList[size_t(m_Index)].ReqQuestPoint,
                                                   {this, [this](const std::vector<ResourceData>* rewards) {
                                                        if (rewards)
                                                            popups().ConfirmBuyResources(*rewards);
                                                        else
                                                            popups().Confirm(say(PopupText::CANT_CLAIM_NOW));
                                                        UpdatePanel();
                                                    }});
}

void UIGuildEventGiftPanel::StartBonus(bool usePibocoin)
{
    if (m_Bonus->isRunning() || !m_Bonus->isPayable(usePibocoin, m_MyRank)) return;
    if (questState() != WINDOW_OPEN) {
        const bool isToCome = questState() == WINDOW_AHEAD && !usePibocoin;
        popups().Confirm(say(isToCome ? PopupText::EVENT_NOT_STARTED : PopupText::EVENT_OVER));
        return;
    }
    GuildManager::I()->StartActivityQuestBonus(usePibocoin,
                                               {this, [this](bool isDone) {
                                                    if (isDone)
                                                        SetupPanel();
                                                    else
                                                        popups().Confirm(say(PopupText::GUILD_BONUS_FAILED));
                                                }});
}
