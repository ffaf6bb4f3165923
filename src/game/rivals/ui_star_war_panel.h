#pragma once
#include "engine/object/component.h"
#include "game/account/events/activity_records.h"

class RecordPicture;
class RowList;
class UIFadePanel;
class UIInvItemSlot;
class UILabel;

// Something that the star sea's own money buys, once a day.
class UIStarWarRewardSlot : public Component {
public:
    void SetupSlot(const StarWarShopData& shopData);
    void OnDiscBtnPress();

private:
    StarWarShopData m_ShopData;

    // ---- authored
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<UILabel> m_ItemName, m_NeedItemCount, m_LimitedEventEndTime;
    Ref<RecordPicture> m_ItemImage;
    Ref<SceneObject> m_LimitedObj;

    DESCRIBED(UIStarWarRewardSlot, Component)
};

// Star Sortie: how often one may go today, and what its two currencies buy.
class UIStarWarPanel : public Component {
public:
    void Buy(const StarWarShopData& goods); // asked and answered

    void OnReadyBtnPress(Ref<UIFadePanel> fadePanel);
    void OnAddCountBtnPress();
    void OnInfoBtnPress();
    void OnOpenRankingPanelBtnPress();

protected:
    void created() override;
    void enabled() override { SetupPanel(); }

private:
    void SetupPanel();
    void SetupList();
    void updateItemCount();
    static void SetupItem(const Ref<RecordPicture>& icon, const Ref<UILabel>& count, int itemID);
    void SetPlayLimit();
    void OfferRefill();
    Task waitConfirmBuy(StarWarShopData goods);

    // ---- authored
    Ref<UILabel> m_CountText, m_ItemCount_1, m_ItemCount_2;
    Ref<RecordPicture> m_ItemIcon_1, m_ItemIcon_2;
    Ref<RowList> m_RewardSlotList;
    Ref<SceneObject> m_NothingLeft;

    DESCRIBED(UIStarWarPanel, Component)
};
