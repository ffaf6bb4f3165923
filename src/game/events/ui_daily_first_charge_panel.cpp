/*
 * Shows the dates, picture and prizes of the first-recharge activity and claims them in one
 * request. SetupPanel runs when the panel is enabled and when the followed account or player data
 * changes, and it chooses between the shop, claim and claimed objects. The press handler reads the
 * activity and the claim record afresh instead of relying on what was drawn.
 */
#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "game/account/events/event_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/net/commands/activity_reward_commands.h"
#include "game/prizes/claim_prizes.h"
#include "game/prizes/event_time.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"

// Prizes for the first payment of any size while the activity runs.
class UIDailyFirstChargePanel : public Component {
public:
    void OnGetBonusBtnPress()
    {
        const auto& activity = state().DayFirstRechargeData;
        // The null test must stand before the id is read. Offline, without an activity or after a
        // claim, the press does nothing.
        if (!GameConfig::EnableOnlineMode || !activity ||
            account().IsDayFirstRechargeRewarded(activity->DayFirstRechargeId))
            return;
        if (isEventOpen("", activity->EndTime))
            claimPrizes(
                Sending<CmdActivityRewardDayFirstRecharge>{{.DayFirstRechargeId = activity->DayFirstRechargeId}}, {},
                {});
        else
            popups().Confirm(say(PopupText::EVENT_OVER));
    }

protected:
    void created() override
    {
        follow(this, &UIDailyFirstChargePanel::SetupPanel, account().recordSimpleGroup, player());
    }
    void enabled() override { SetupPanel(); }

private:
    void SetupPanel()
    {
        const auto& activity = state().DayFirstRechargeData;
        // Without an activity the panel keeps whatever it showed before.
        if (!activity) return;
        write(m_Time, eventTimeText(activity->StartTime, activity->EndTime));
        m_EventImage->setTexture(activity->Image);
        show(m_EventImage, bool(activity->Image));
        m_ItemList->Fill<UIInvItemSlot>(activity->PrizeDatas, [](UIInvItemSlot& slot, const ResourceData& prize) {
            slot.SetItemInfo(&prize, true, true);
        });
        const bool isTaken = account().IsDayFirstRechargeRewarded(activity->DayFirstRechargeId);
        const bool isReached = activity->CanReward(state().DayShiftedGoldcoinRechargeDataList);
        // Exactly one of the three objects is on. A claim record outweighs the rest: taken and
        // reached shows m_GotBtn, reached alone m_GetBtn, neither m_ShopBtn.
        m_GotBtn->setOn(isTaken);
        m_GetBtn->setOn(!isTaken && isReached);
        m_ShopBtn->setOn(!isTaken && !isReached);
    }

    Ref<UILabel> m_Time;
    Ref<UIPicture> m_EventImage;
    Ref<RowList> m_ItemList;
    Ref<SceneObject> m_ShopBtn, m_GotBtn, m_GetBtn;

    DESCRIBED(UIDailyFirstChargePanel, Component)
};
DESCRIBE(UIDailyFirstChargePanel)
{
    FIELDS(m_Time, m_EventImage, m_ItemList, m_ShopBtn, m_GotBtn, m_GetBtn);
    OPERATIONS(OnGetBonusBtnPress);
}
