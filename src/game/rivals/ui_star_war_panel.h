/*
 * Declares the Star Sortie screen and the row type its shop list is filled with. The panel fills
 * each row through SetupSlot, and a row's purchase leads back to the panel's SetupList, so the two
 * classes depend on each other.
 */
#pragma once
#include "engine/object/component.h"
#include "game/prizes/exchange_shop.h"

class RecordPicture;
class RowList;
class UIFadePanel;
class UIInvItemSlot;
class UILabel;

// An offer of the Star Sortie shop.
class UIStarWarRewardSlot : public Component {
public:
    void SetupSlot(const ShopGoods& goods);
    void OnDiscBtnPress();

private:
    // Held by value, which makes the row independent of the list it was filled from.
    ShopGoods m_Goods;

    // ---- authored
    Ref<UIInvItemSlot> m_ItemIcon;
    Ref<UILabel> m_ItemName, m_NeedItemCount, m_LimitedEventEndTime;
    Ref<RecordPicture> m_ItemImage;
    Ref<SceneObject> m_LimitedObj;

    DESCRIBED(UIStarWarRewardSlot, Component)
};

// Star Sortie: the tries left today, and the shop for its two currencies.
class UIStarWarPanel : public Component {
public:
    void SetupList();

    void OnReadyBtnPress(Ref<UIFadePanel> fadePanel);
    void OnAddCountBtnPress();
    void OnInfoBtnPress();
    void OnOpenRankingPanelBtnPress();

protected:
    void created() override;
    void enabled() override { SetupPanel(); }

private:
    void SetupPanel();
    void updateItemCount();
    // Static because it works only on the widgets and id it is given, which lets one routine serve
    // both currencies.
    static void SetupItem(const Ref<RecordPicture>& icon, const Ref<UILabel>& count, int itemID);
    void SetPlayLimit();
    void OfferRefill();

    // ---- authored
    Ref<UILabel> m_CountText, m_ItemCount_1, m_ItemCount_2;
    Ref<RecordPicture> m_ItemIcon_1, m_ItemIcon_2;
    Ref<RowList> m_RewardSlotList;
    Ref<SceneObject> m_NothingLeft;

    DESCRIBED(UIStarWarPanel, Component)
};
