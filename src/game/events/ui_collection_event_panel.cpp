/*
 * Lists the trades of the collecting event and sends the claim for the one that the player picks.
 * The panel fills its rows from CollectDataList when it is enabled and whenever claims or items
 * change; each row works out its state from the account through isCollected and isSpent. A press
 * goes from the row to the server, and the rows change only when the account's records do.
 */
#include "engine/data/stable_sort.h"
#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/center_entry.h"
#include "game/net/commands/activity_reward_commands.h"
#include "game/prizes/claim_row.h"
#include "game/prizes/event_time.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PopupText.h"
#include "texts/UILabelText.h"
#include "texts/UIText.h"

// A group that asks for no items counts as collected.
static bool isCollected(const CollectDataFormatted& group)
{
    return std::ranges::all_of(group.CollectItems,
                               [](const CollectData& item) { return account().GetResourceOwnQty(item) >= item.Qty; });
}
// Without a RewardItem there is no limit to reach, so such a group is never spent.
static bool isSpent(const CollectDataFormatted& group)
{
    return group.RewardItem && account().IsCollectRewarded(group.GroupId, group.RewardItem->RewardLimitCount);
}

// Trades items for a prize, a limited number of times. After the last trade the button stays and tells the player so.
class UICollectionEventSlot : public ClaimRow {
public:
    void SetupSlot(const CollectDataFormatted& group)
    {
        // A copy is needed: the group comes from a list local to ReloadDisplay, which is gone by
        // the time the button is pressed.
        m_CollectData = group;
        m_CollectionItemList->Fill<UIInvItemSlot>(group.CollectItems, [](UIInvItemSlot& slot, const CollectData& item) {
            slot.SetItemInfo(&item, true);
            slot.SetupCount(account().GetResourceOwnQty(item), item.Qty);
        });
        if (group.RewardItem) ShowPrizes({*group.RewardItem});
        // Trades made and trades allowed, such as 2/5; without a prize the limit is shown as 0.
        ShowTitle("", format("{0}/{1}", account().GetCollectRewardedCount(group.GroupId),
                             group.RewardItem ? group.RewardItem->RewardLimitCount : 0));
        const std::string& claimed = say(UIText::CLAIMED);
        ShowState(isCollected(group), false, isSpent(group) ? claimed : "");
        m_TakeWord->setText(isSpent(group) ? claimed : say(UILabelText::CLAIM));
        m_TakeImage->setStyle(isSpent(group) ? "" : "accent");
        // The dot needs both enough items and a trade left, so it goes out after the last trade
        // even if the player still holds the items.
        m_BtnRedPoint->setOn(isCollected(group) && !isSpent(group));
    }
    void OnGetBtnPress() override
    {
        // Looked up again at the press, since the event may have ended while the row was on
        // screen; then nothing is sent.
        const EventCenterData* event = centerEntry(EventCenterData::Type::EventCollect);
        if (!GameConfig::EnableOnlineMode || !event) return;
        if (isSpent(m_CollectData))
            popups().Confirm(say(PopupText::COLLECTION_CLAIMED));
        else
            Claim(Sending<CmdActivityRewardCollectEvent>{{.EventId = event->Id, .GroupId = m_CollectData.GroupId}});
    }

private:
    CollectDataFormatted m_CollectData;
    Ref<RowList> m_CollectionItemList;
    Ref<SceneObject> m_BtnRedPoint;
    Ref<UIImage> m_TakeImage;
    Ref<UILabel> m_TakeWord;

    DESCRIBED(UICollectionEventSlot, ClaimRow)
};
DESCRIBE(UICollectionEventSlot) { FIELDS(m_CollectionItemList, m_BtnRedPoint, m_TakeImage, m_TakeWord); }

// The page itself. It keeps no list of its own and rebuilds all rows on every change.
class UICollectionEventPanel : public Component {
protected:
    void created() override
    {
        // Rows depend on both groups: the records give the trades made, the items give the
        // quantities held.
        follow(this, &UICollectionEventPanel::ReloadDisplay, account().recordSimpleGroup, account().itemGroup);
    }
    void enabled() override
    {
        // The rows must be filled before the scrolling, which then works on the new content. It is
        // not part of ReloadDisplay, so a trade does not throw the player back to the top.
        ReloadDisplay();
        ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    }

private:
    void ReloadDisplay()
    {
        const EventCenterData* event = centerEntry(EventCenterData::Type::EventCollect);
        write(m_EventTime, event ? eventTimeText(event->StartTime, event->EndTime) : say(PopupText::EVENT_NOT_OPEN));
        write(m_Words, event ? wordsOf(*event) : "");
        m_EventImage->setTexture(event ? event->Image : nullptr);
        show(m_EventImage, event && event->Image);
        // A copy, so that the sorting leaves the shared list in its order.
        std::vector<CollectDataFormatted> groups = state().CollectDataList;
        const auto order = [](const CollectDataFormatted& group) {
            // Groups with all items come first, among them those with trades left, then the lower
            // GroupId. If group 1 lacks items, group 2 is complete but spent and group 3 is
            // complete and open, the order is 3, 2, 1.
            return std::tuple(!isCollected(group), isSpent(group), group.GroupId);
        };
        stableSort(groups, [&](const auto& a, const auto& b) { return order(a) < order(b); });
        m_SlotObjList->Fill<UICollectionEventSlot>(
            groups, [](UICollectionEventSlot& row, const CollectDataFormatted& group) { row.SetupSlot(group); });
    }

    Ref<UILabel> m_EventTime, m_Words;
    Ref<UIPicture> m_EventImage;
    Ref<RowList> m_SlotObjList;
    Ref<UIScrollView> m_ScrollGrid;

    DESCRIBED(UICollectionEventPanel, Component)
};
DESCRIBE(UICollectionEventPanel) { FIELDS(m_EventTime, m_Words, m_EventImage, m_SlotObjList, m_ScrollGrid); }
