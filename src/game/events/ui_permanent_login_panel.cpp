/*
 * Shows the milestones for days signed in, five at a time, and claims their prizes. ReloadDisplay
 * looks for the first unclaimed milestone in the static table, takes the block of five around it
 * and puts the claimed ones last. It runs on enabling and when the followed records change, so a
 * claim moves its row down, and a finished block makes room for the next.
 */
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
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

using Milestone = Ref<PermanentLoginInfo>;

// Prizes for a number of days signed in. Days are shown in rounds of thirty: day 31 is day 1 again.
class UIPermanentLoginSlot : public ClaimRow {
public:
    void SetupSlot(const Milestone& milestone)
    {
        m_CurData = milestone;
        // Subtracting 1 first keeps day 30 at 30 instead of 0; day 31 becomes 1 and day 45 becomes
        // 15.
        const int day = milestone->day, shown = (day - 1) % 30 + 1;
        // day - shown is the length of the earlier rounds. For day 45 that is 30: a count of 40
        // gives 10 of 15, a count of 20 is raised to 0, and 50 is cut to 15.
        const int reached = std::clamp(account().statusInfo.PermanentLoginCount - (day - shown), 0, shown);
        ShowTitle(say(UIText::SIGN_IN_DAY, shown), format("({0}/{1})", reached, shown));
        std::vector<ResourceData> prizes;
        for (const ResourceDataSlimReqVip& prize : milestone->rewards)
            prizes.push_back(ResourceData::ConvertToRD(prize));
        ShowPrizes(std::move(prizes));
        // Has to follow ShowPrizes. The VIP levels come from the milestone, as prizes has been
        // moved away; the shorter of the two lists sets the limit.
        for (size_t i = 0; i < std::min(prizeSlots().size(), milestone->rewards.size()); ++i)
            prizeSlots()[i]->ShowVipOpen(milestone->rewards[i].ReqVipLevel);
        // Claims are looked up by the real day, since days 1 and 31 look the same here.
        ShowState(reached >= shown, account().IsPermanentLoginRewarded(day),
                  format("<color=red>{0}</color>/{1}", reached, shown));
    }
    void OnGetBtnPress() override
    {
        if (m_CurData && !account().IsPermanentLoginRewarded(m_CurData->day))
            Claim(Sending<CmdActivityRewardPermanentLogin>{{.Day = m_CurData->day}});
    }

private:
    Milestone m_CurData;

    DESCRIBED(UIPermanentLoginSlot, ClaimRow)
};
DESCRIBE(UIPermanentLoginSlot) {}

// Shows five milestones at a time, the next one among them.
class UIPermanentLoginPanel : public Component {
public:
    static constexpr int MAX_DISPLAY_COUNT = 5;

protected:
    void created() override
    {
        follow(this, &UIPermanentLoginPanel::ReloadDisplay, account().recordSimpleGroup, account().statusInfo);
    }
    void enabled() override { ReloadDisplay(); }

private:
    void ReloadDisplay()
    {
        const auto& all = StaticResManager::GetInfoList<PermanentLoginInfo>();
        if (all.empty()) return;
        const auto isLeft = [](const Milestone& one) { return !account().IsPermanentLoginRewarded(one->day); };
        // With nothing left to claim the search ends at all.size(); the minimum brings it back to
        // the last entry, so the last block stays in view.
        const size_t next = std::min(size_t(std::ranges::find_if(all, isLeft) - all.begin()), all.size() - 1);
        // If entry 7 is next, block is 7 / 5 = 1 and entries 5 to 9 are shown. The last block may
        // be shorter.
        const size_t block = next / MAX_DISPLAY_COUNT, first = block * MAX_DISPLAY_COUNT;
        std::vector<Milestone> shown(all.begin() + long(first),
                                     all.begin() + long(std::min(first + MAX_DISPLAY_COUNT, all.size())));
        // Unclaimed milestones come first, then the claimed ones, both by day.
        const auto order = [&](const Milestone& one) { return std::pair(!isLeft(one), one->day); };
        stableSort(shown, [&](const Milestone& a, const Milestone& b) { return order(a) < order(b); });
        m_SlotList->Fill(shown, &UIPermanentLoginSlot::SetupSlot);
        // With three pictures, block 1 shows the second, and block 2 and later ones show the
        // third.
        for (size_t i = 0; i < m_Images.size(); ++i) show(m_Images[i], i == std::min(block, m_Images.size() - 1));
    }

    Ref<RowList> m_SlotList;
    std::vector<Ref<SceneObject>> m_Images; // one for each five milestones; the last one also for all later ones

    DESCRIBED(UIPermanentLoginPanel, Component)
};
DESCRIBE(UIPermanentLoginPanel) { FIELDS(m_SlotList, m_Images); }
