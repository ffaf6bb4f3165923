#pragma once
#include "engine/object/component.h"
#include "game/prizes/exchange_shop.h"

class TabBar;
class UIColisenumShopPanel;

// The exchange shops behind tabs: those that are open for this player.
class UIShopItemPanel : public Component {
public:
    void OpenShop(ShopPanelType shop);

protected:
    void enabled() override;

private:
    void SetupPanel();
    void OnTab(int shop) { OpenShop(ShopPanelType(shop)); }

    ShopPanelType m_PanelType = ShopPanelType::Normal;
    Ref<TabBar> m_Tabs;
    Ref<UIColisenumShopPanel> m_ShopPanel;

    DESCRIBED(UIShopItemPanel, Component)
};
