// Gifts for levels and the daily ones of VIP players: two lists of one kind of row.
#include "engine/data/stable_sort.h"
#include "engine/text/format.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/net/commands/activity_reward_commands.h"
#include "game/prizes/claim_row.h"
#include "game/tables/gift_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "texts/UIText.h"

using LevelGift = Ref<NewbieGiftInfo>;
using VipGift = Ref<VIPInfo>;

// Converts the table's slim entries one by one and keeps their order; an empty list gives an empty
// result.
static std::vector<ResourceData> prizesOf(const std::vector<ResourceDataSlim>& rewards)
{
    std::vector<ResourceData> prizes;
    for (const ResourceDataSlim& reward : rewards) prizes.push_back(ResourceData::ConvertToRD(reward));
    return prizes;
}

// The gift of today's own level has a counter, those of lower levels have claim records.
static bool isTaken(const VipGift& gift)
{
    // With a daily VIP level of 5, gift 5 is taken once today's counter is above 0, while gift 3
    // is looked up in the claim records. Asking the wrong source would misjudge the gift.
    return gift->vipLevel == today().DailyVipLevel ? today().DailyVipLevelRewardCount > 0
                                                   : account().IsDailyVipLevelGiftRewarded(gift->vipLevel);
}

// One row class serves both lists. The setup method that was used decides which gift pointer is
// set, and that pointer decides which command a press sends.
class UIEventGiftSlot : public ClaimRow {
public:
    void SetupLevelGift(const LevelGift& gift)
    {
        m_CurGiftData = gift;
        // The other pointer is cleared because a row may be filled again; if both were set, one
        // press could send two claims.
        m_CurVipGiftData = nullptr;
        // Claimed is passed as false because UIEventGiftPanel lists only gifts without a claim
        // record.
        Setup(say(UIText::LEVEL_GIFT, gift->reqLevel), gift->rewardItemArray, player().Level, gift->reqLevel, false);
    }
    void SetupVipGift(const VipGift& gift)
    {
        m_CurGiftData = nullptr;
        m_CurVipGiftData = gift;
        // Measured against today's VIP level from the daily record, the same value that isTaken
        // compares with.
        Setup(say(UIText::VIP_DAILY_GIFT, gift->vipLevel), gift->dailyRewardItemArray, today().DailyVipLevel,
              gift->vipLevel, isTaken(gift));
    }
    void OnGetBtnPress() override
    {
        // The claim record is read again at the press, so a gift claimed since the row was drawn
        // is not requested twice.
        if (m_CurGiftData && !account().IsNewbieGiftRewarded(m_CurGiftData->reqLevel))
            Claim(Sending<CmdActivityPickNewbieGift>{{.ReqLevel = m_CurGiftData->reqLevel}});
        if (m_CurVipGiftData && !isTaken(m_CurVipGiftData))
            Claim(Sending<CmdActivityRewardDailyVipGift>{{.VipLevel = m_CurVipGiftData->vipLevel}});
    }

private:
    void Setup(const std::string& title, const std::vector<ResourceDataSlim>& rewards, int level, int wanted,
               bool isTaken)
    {
        ShowTitle(title);
        ShowPrizes(prizesOf(rewards));
        // Reaching the level exactly is enough: level 10 of 10 counts as reached. The text names
        // both numbers, as 7 / 10 for a player at level 7.
        ShowState(level >= wanted, isTaken, format("<color=red>{0}</color> / {1}", level, wanted));
    }

    LevelGift m_CurGiftData; // one of the two is set
    VipGift m_CurVipGiftData;

    DESCRIBED(UIEventGiftSlot, ClaimRow)
};
DESCRIBE(UIEventGiftSlot) {}

// Level gifts that are not claimed yet, the lowest level first.
class UIEventGiftPanel : public Component {
protected:
    void created() override { follow(this, &UIEventGiftPanel::ReloadDisplay, account().recordSimpleGroup, player()); }
    void enabled() override
    {
        // The list is filled before it is scrolled. Later reloads do not scroll, so a claim leaves
        // the player's place alone.
        ReloadDisplay();
        ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    }

private:
    void ReloadDisplay()
    {
        std::vector<LevelGift> gifts;
        // Claimed gifts are dropped, not moved to the end, so a row disappears at the reload after
        // its claim.
        for (const LevelGift& gift : StaticResManager::GetInfoList<NewbieGiftInfo>())
            if (!account().IsNewbieGiftRewarded(gift->reqLevel)) gifts.push_back(gift);
        stableSort(gifts, [](const LevelGift& a, const LevelGift& b) { return a->reqLevel < b->reqLevel; });
        m_SlotObjList->Fill(gifts, &UIEventGiftSlot::SetupLevelGift);
        // Stands in for the list once every level gift has been claimed.
        m_Nothing->setOn(gifts.empty());
    }

    Ref<RowList> m_SlotObjList;
    Ref<UIScrollView> m_ScrollGrid;
    Ref<SceneObject> m_Nothing;

    DESCRIBED(UIEventGiftPanel, Component)
};
DESCRIBE(UIEventGiftPanel) { FIELDS(m_SlotObjList, m_ScrollGrid, m_Nothing); }

// One gift for each VIP level that has a daily one; claimed ones last.
class UIVipDailyGiftPanel : public Component {
protected:
    // Follows the daily record as well, since both the VIP level of the day and its reward counter
    // come from there.
    void created() override { follow(this, &UIVipDailyGiftPanel::ReloadDisplay, account().recordSimpleGroup, today()); }
    void enabled() override
    {
        ReloadDisplay();
        ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    }

private:
    void ReloadDisplay()
    {
        std::vector<VipGift> gifts;
        // Levels without daily rewards get no row.
        for (const VipGift& gift : StaticResManager::GetInfoList<VIPInfo>())
            if (!gift->dailyRewardItemArray.empty()) gifts.push_back(gift);
        // The claim state is compared before the level, and false comes first: with level 1
        // claimed, levels 1, 2, 3 are listed as 2, 3, 1.
        const auto order = [](const VipGift& gift) { return std::pair(isTaken(gift), gift->vipLevel); };
        stableSort(gifts, [&](const VipGift& a, const VipGift& b) { return order(a) < order(b); });
        m_SlotObjList->Fill(gifts, &UIEventGiftSlot::SetupVipGift);
    }

    Ref<RowList> m_SlotObjList;
    Ref<UIScrollView> m_ScrollGrid;

    DESCRIBED(UIVipDailyGiftPanel, Component)
};
DESCRIBE(UIVipDailyGiftPanel) { FIELDS(m_SlotObjList, m_ScrollGrid); }
