#pragma once
#include "game/account/events/tier_activity.h"
#include "game/events/event_pages.h"
#include "game/prizes/claim_row.h"

class RowList;
class UIPicture;
class UIScrollView;

// A tier of an activity; see TierActivity.
class UICumulativeRechargeSlot : public ClaimRow {
public:
    void SetupSlot(const TierActivity& activity, const PrizeTier& tier);
    void OnGetBtnPress() override;

private:
    void Ask(int key); // the server
    const TierActivity* m_Activity = nullptr;
    PrizeTier m_Tier;

    DESCRIBED(UICumulativeRechargeSlot, ClaimRow)
};

// The page for all activities with tiers: dates, picture, tiers, and a button to where the player makes progress. It
// follows the account and empties itself when the event is over.
//
// A layout with m_Name, m_Msg and m_SoFar (events/Spending) also shows the activity's name, its text and the progress
// so far. It shows the tiers before the event begins, too.
class UICumulativeRechargePanel : public Component {
public:
    void SetupPage(int type);
    void OnShopPressed();
    void OnBuyEnergyPressed();

protected:
    void created() override;
    void enabled() override;

private:
    void ReloadDisplay();
    bool IsOpen() const;
    Task WatchTheEnd();

    EventCenterPanelType m_PanelType = EventCenterPanelType::CumulativeRechargePanel;
    bool m_IsOpen = false;

    Ref<UILabel> m_Title, m_CashText;
    Ref<UILabel> m_Name, m_Msg, m_SoFar;
    Ref<UIPicture> m_EventImage;
    Ref<SceneObject> m_ShopButton, m_DrawEggBtn, m_BuyEnergyBtn, m_GoMissionBtn;
    Event<> m_OnRecharge, m_OnSpend; // the shop has a page for each
    Ref<RowList> m_SlotList;
    Ref<UIScrollView> m_ScrollGrid;

    DESCRIBED(UICumulativeRechargePanel, Component)
};
