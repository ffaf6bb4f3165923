/*
 * Lists the goals of the star event and how far the player has come with each. The panel fills its
 * rows at once from the data in state(), asks the server for the record of prizes already given,
 * and fills them again unless that is refused. Each row works out its own progress from the
 * player's units and those records.
 */
#include "engine/render/texture.h"
#include "engine/text/format.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "game/account/events/activity_records.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/sending.h"
#include "game/prizes/event_time.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/scroll_rect_extensions.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

// A goal: a number of UR machines with a number of stars. The server sends the prizes by mail.
class UIUnitStarEventSlot : public Component {
public:
    void SetupSlot(const UnitStarRewardSettingData& goal)
    {
        const int count = account().unitGroup.CountIf([&](const NetUnitInfo& unit) { return goal.Counts(unit); });
        const bool isReached = count >= goal.ReqQty;
        m_CantGetBtn->setOn(!isReached);
        // With 2 of 3 machines the count is red and reads (2/3); from 3 on it is lime. The count
        // is not capped, so 5 machines read (5/3).
        write(m_MissionDesc, format("(<color={0}>{1}</color>/{2})", isReached ? "lime" : "red", count, goal.ReqQty));
        write(m_MissionName, say(UIText::OWN_UR_STARS, goal.ReqQty, goal.ReqStar));

        const auto& records = state().UnitStarRewardRecordList;
        // Stars, group and quantity together identify a goal, as goals may share one or two of
        // them.
        const auto record = std::ranges::find_if(records, [&](const UnitStarRewardRecord& one) {
            return one.ReqStar == goal.ReqStar && one.SettingGroupId == goal.SettingGroupId &&
                   one.ReqQty == goal.ReqQty;
        });
        const int given = record == records.end() ? 0 : record->RewardedCount;
        // More prizes given than allowed still reads as 0 left: with a maximum of 3 and 5 given,
        // -2 becomes 0. The maximum must not be negative, because std::clamp needs its bounds in
        // order.
        const int left = std::clamp(goal.MaxRewardQty - given, 0, goal.MaxRewardQty);
        write(m_MissionCount, say(UIText::REWARDS_LEFT, left > 0 ? "lime" : "red", left, goal.MaxRewardQty));

        std::vector<ResourceData> prizes;
        // Several tiers may share the group, and their prizes are joined in one list. The event
        // data is used unchecked: UpdateSlotList makes rows only while there is an event.
        for (const PrizeTier& tier : state().UnitStarRewardData->PrizeDatas)
            if (tier.GroupId == goal.PrizeGroupId)
                prizes.insert(prizes.end(), tier.ResourceDatas.begin(), tier.ResourceDatas.end());
        m_itemSlotList->Fill<UIInvItemSlot>(
            prizes, [](UIInvItemSlot& slot, const ResourceData& prize) { slot.SetItemInfo(&prize, true); });
    }

private:
    Ref<UILabel> m_MissionName, m_MissionDesc, m_MissionCount;
    Ref<SceneObject> m_CantGetBtn;
    Ref<RowList> m_itemSlotList;

    DESCRIBED(UIUnitStarEventSlot, Component)
};
DESCRIBE(UIUnitStarEventSlot) { FIELDS(m_MissionName, m_MissionDesc, m_MissionCount, m_CantGetBtn, m_itemSlotList); }

// Prizes for stars. Each time the page opens, it asks the server how many are left.
class UIUnitStarEventPanel : public Component {
protected:
    void enabled() override
    {
        const auto& event = state().UnitStarRewardData;
        // The picture is hidden when there is no event or the event has no image.
        show(m_EventImage, event && event->Image);
        if (event) {
            write(m_EventTime, eventTimeText(event->StartTime, event->EndTime));
            m_EventImage->setTexture(event->Image);
        }
        // Shows the goals without waiting for the server; until the answer comes, the numbers left
        // rest on the records known so far.
        UpdateSlotList();
        start(FetchRecords());
    }

private:
    Task FetchRecords()
    {
        Sending<CmdGetUnitStarRewardRecord> ask;
        co_await ask.send();
        if (!ask.refused()) UpdateSlotList();
    }
    void UpdateSlotList()
    {
        std::vector<UnitStarRewardSettingData> goals;
        if (const auto& event = state().UnitStarRewardData) {
            goals = event->Settings;
            // Works on a copy, so the goals of other groups vanish from the list but stay in
            // state().
            std::erase_if(goals, [&](const auto& goal) { return goal.SettingGroupId != event->SettingGroupId; });
        }
        // Without an event the list is filled with no goals, so no old rows remain.
        m_SlotObjList->Fill(goals, &UIUnitStarEventSlot::SetupSlot);
        // Also runs after the server's answer, which takes a player who has scrolled in the
        // meantime back to the top.
        ScrollRectExtensions::ScrollToTop(*m_ScrollGrid);
    }

    Ref<UILabel> m_EventTime;
    Ref<UIPicture> m_EventImage;
    Ref<RowList> m_SlotObjList;
    Ref<UIScrollView> m_ScrollGrid;

    DESCRIBED(UIUnitStarEventPanel, Component)
};
DESCRIBE(UIUnitStarEventPanel) { FIELDS(m_EventTime, m_EventImage, m_SlotObjList, m_ScrollGrid); }
