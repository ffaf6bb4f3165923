/*
 * Leads to the three prize tracks for returning players and hands out a last gift once all are
 * finished. UpdatePanel runs on enabling and when one of the followed records changes; it fills an
 * entry per track and works out whether the last gift can be taken. Pressing an entry has the
 * event center above change its page, and pressing the gift button starts Claim. The order of
 * m_SlotList ties it all together: it has to match both ReturnTrack::Kind and the page types from
 * ReturnMissionEventPanel on.
 */
#include "engine/render/texture.h"
#include "engine/ui/image.h"
#include "game/account/events/activity_records.h"
#include "game/account/events/return_tracks.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/events/ui_event_center_panel.h"
#include "game/net/commands/event_commands.h"
#include "game/prizes/claim_prizes.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"

using enum EventCenterPanelType;

// Leads to one of the three lists.
class UIOldHandReturnEventSlot : public Component {
public:
    void SetupSlot(const ReturnTrack& track)
    {
        write(m_TitleName, say(track.kind == ReturnTrack::MISSIONS ? PanelTitleText::RETURN_MISSIONS
                               : track.kind == ReturnTrack::DAYS   ? PanelTitleText::RETURN_DAYS
                                                                   : PanelTitleText::RETURN_RECHARGE));
        // No next tier means that the track is finished, so exactly one of the two buttons is on.
        const PrizeTier* next = track.next();
        m_CompleteBtn->setOn(!next);
        m_NotCompleteBtn->setOn(next);
        m_NewPoint->setOn(track.canClaim());
    }

private:
    Ref<UILabel> m_TitleName;
    Ref<SceneObject> m_CompleteBtn, m_NotCompleteBtn, m_NewPoint;

    DESCRIBED(UIOldHandReturnEventSlot, Component)
};
DESCRIBE(UIOldHandReturnEventSlot) { FIELDS(m_TitleName, m_CompleteBtn, m_NotCompleteBtn, m_NewPoint); }

// Welcome back: the ways to three lists of prizes, and a last gift for claiming everything on them.
class UIOldHandReturnPanel : public Component {
public:
    void OnSlotBtnPress(int index)
    {
        // The index counts from 0: 0 opens ReturnMissionEventPanel itself, 2 the second type after
        // it. UIOldHandReturnListPanel::SetupPage subtracts the same base to get its track.
        object().getAbove<UIEventCenterPanel>()->ChangeEventPage(
            EventCenterPanelType(int(ReturnMissionEventPanel) + index));
    }
    void OnGetBtnPress()
    {
        // Only stops a second claim. Whether all tracks are finished is expressed by which button
        // UpdatePanel shows.
        if (account().oldHandStatusInfo.RewardedCompleteGift < 1) popups().start(Claim());
    }

protected:
    void created() override
    {
        follow(this, &UIOldHandReturnPanel::UpdatePanel, account().recordSimpleGroup, account().oldHandStatusInfo,
               account().oldHandReturnMissionGroup);
    }
    void enabled() override { UpdatePanel(); }

private:
    void UpdatePanel()
    {
        bool isAllTaken = true;
        for (size_t i = 0; i < m_SlotList.size(); ++i) {
            const ReturnTrack& track = ReturnTrack::of(ReturnTrack::Kind(i));
            m_SlotList[i]->SetupSlot(track);
            // One track with a tier left is enough to make this false, whatever the later ones
            // say.
            isAllTaken = isAllTaken && !track.next();
        }
        const auto& prizes = state().OldHandCompleteGiftDataList;
        for (size_t i = 0; i < m_Prizes.size(); ++i) {
            // Places beyond the list are hidden, and their old content stays untouched.
            show(m_Prizes[i], i < prizes.size());
            if (i < prizes.size()) m_Prizes[i]->SetItemInfo(&prizes[i], true);
        }
        const auto& setting = state().OldHandReturnSettingData;
        if (!setting) return;
        for (const auto& [picture, texture] :
             {std::pair(m_BannerImage, setting->BannerReward), std::pair(m_RewardImage, setting->ImgReward)}) {
            // A missing texture hides its picture, so no blank frame is left.
            picture->setTexture(texture);
            show(picture, bool(texture));
        }
        const bool canTake = isAllTaken && account().oldHandStatusInfo.RewardedCompleteGift < 1;
        m_GetBtn->setOn(canTake);
        m_CantGetBtn->setOn(!canTake);
    }
    Task Claim()
    {
        Sending<CmdOldHandRewardCompleteGift> take;
        co_await take.send();
        // After a refusal the panel stays open, and the gift can be asked for again.
        if (take.refused()) co_return;
        popups().ConfirmBuyResources(take.result().Resources);
        // The player may have left the panel during the wait; then the event center is left alone,
        // though the prize popup has still been shown.
        if (isActiveAndEnabled()) object().getAbove<UIEventCenterPanel>()->Close(); // the last gift ends the event
    }

    std::vector<Ref<UIOldHandReturnEventSlot>> m_SlotList;
    std::vector<Ref<UIInvItemSlot>> m_Prizes;
    Ref<SceneObject> m_GetBtn, m_CantGetBtn;
    Ref<UIPicture> m_RewardImage, m_BannerImage;

    DESCRIBED(UIOldHandReturnPanel, Component)
};
DESCRIBE(UIOldHandReturnPanel)
{
    FIELDS(m_SlotList, m_Prizes, m_GetBtn, m_CantGetBtn, m_RewardImage, m_BannerImage);
    OPERATIONS(OnSlotBtnPress, OnGetBtnPress);
}
