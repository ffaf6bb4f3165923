#pragma once
#include "engine/object/component.h"
#include "game/prizes/exchange_shop.h"

class TabBar;
class UIShopItemPanel;

// The shop: gold coins, gifts, what VIP players may buy, the exchange shops, and cards. Other screens open a page by
// its number, or an exchange shop by name:
//
//     UIMiddlePanel::Instance()->GoTo("ShopPanel.UpdateDisplay 2");
//     UIMiddlePanel::Instance()->GoTo("ShopPanel.OpenPvpShop");
class UIMainShopPanel : public Component {
public:
    enum Page { GOLD, EVENT_GIFTS, VIP, PIBO, CASH, MACHINES, PILOTS, EXCHANGE, CARDS, PAGES };

    void UpdateDisplay(int type);
    void OpenPvpShop() { OpenShop(ShopPanelType::Pvp); }
    void OpenGuildShop() { OpenShop(ShopPanelType::Guild); }
    void OpenNormalShop() { OpenShop(ShopPanelType::Normal); }
    void OpenStarWarShop() { OpenShop(ShopPanelType::StarWar); }

protected:
    void enabled() override;

private:
    void OpenShop(ShopPanelType shop);
    void CheckToggle();

    int m_currDisplayType = GOLD;
    Ref<TabBar> m_Tabs;
    Ref<UIShopItemPanel> m_ShopPanel;
    Ref<SceneObject> m_VipExpPanel, m_CheckPaymentBtn, m_ShowVipRightsBtn;

    DESCRIBED(UIMainShopPanel, Component)
};
