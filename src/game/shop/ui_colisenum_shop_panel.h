#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/prizes/exchange_shop.h"

class RecordPicture;
class RowList;
class UIInvItemSlot;
class UILabel;
class UIShopBuyItemSlot;

// The page of an exchange shop: its offers, the player's currencies and the time of the next refresh. The same page
// serves all six shops.
class UIColisenumShopPanel : public Component {
public:
    // One currency and how much the player has. The number runs to its new value.
    struct Purse {
        Ref<SceneObject> ground;
        Ref<RecordPicture> icon;
        Ref<UILabel> count;
        int item = 0;
        double shown = 0;
        DESCRIBED(Purse)
    };

    void Open(ShopPanelType shop);
    void OnRefreshBtnPress();

protected:
    void created() override;
    void enabled() override;
    void frame() override;

private:
    void SetupPanel();
    void SetupList();
    void ShowPurses();
    void TakeHome(UIShopBuyItemSlot& card);
    Task Fly(Vector3 from);
    void GetNewGoods();
    Task TurnCards();
    Task RefreshTimeCountDown();

    ExchangeShop m_Shop{ShopPanelType::Normal};
    Ref<RowList> m_ShopSlotGrid;
    Ref<SceneObject> m_NothingLeft, m_RefreshBtn, m_RefreshTimeObj, m_RefreshText, m_ResetText;
    Ref<UILabel> m_RefreshPrice, m_RefreshTime;
    std::vector<Purse> m_Purses;
    Ref<SceneObject> m_Counter; // around the purses; bought goods fly there when no purse is shown
    Ref<UIInvItemSlot> m_Flying;

    DESCRIBED(UIColisenumShopPanel, Component)
};
