#pragma once
#include "engine/math/vector.h"
#include "engine/object/component.h"
#include "game/prizes/exchange_shop.h"

class RecordPicture;
class RowList;
class UIInvItemSlot;
class UILabel;
class UIShopBuyItemSlot;

// An exchange shop: its shelf, what the player has to trade with, and when there will be other goods. One page is all
// six shops, one after the other.
class UIColisenumShopPanel : public Component {
public:
    // The holding of a currency counts down to what is left.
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
    Ref<SceneObject> m_RefreshBtn, m_RefreshTimeObj, m_RefreshText, m_ResetText;
    Ref<UILabel> m_RefreshPrice, m_RefreshTime;
    std::vector<Purse> m_Purses;
    Ref<SceneObject> m_Counter; // where the purses lie
    Ref<UIInvItemSlot> m_Flying;

    DESCRIBED(UIColisenumShopPanel, Component)
};
