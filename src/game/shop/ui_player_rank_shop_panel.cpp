#include "game/shop/ui_colisenum_shop_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "texts/PanelTitleText.h"

// The title shop as a screen of its own, opened from the profile and the faction war. Its VIP page has no tab: only
// OpenPlayerRankVipShop opens it, and a tab leads back.
class UIPlayerRankShopPanel : public Component {
public:
    void OpenPlayerRankShop() { UpdateDisplay(false); }
    void OpenPlayerRankVipShop() { UpdateDisplay(true); }

protected:
    void created() override
    {
        m_Tabs->Name({say(PanelTitleText::TITLE_SHOP)}, {this, [this](int) { OpenPlayerRankShop(); }});
    }
    void enabled() override { UpdateDisplay(m_isVipShop); }

private:
    void UpdateDisplay(bool isVip)
    {
        m_isVipShop = isVip;
        if (!isActiveAndEnabled()) return; // enabled() calls it again
        m_Tabs->object().setOn(isVip);
        m_Tabs->Open(isVip);
        m_ShopPanel->Open(isVip ? ShopPanelType::PlayerRankVipShop : ShopPanelType::PlayerRankShop);
    }

    bool m_isVipShop = false;
    Ref<TabBar> m_Tabs;
    Ref<UIColisenumShopPanel> m_ShopPanel;

    DESCRIBED(UIPlayerRankShopPanel, Component)
};
DESCRIBE(UIPlayerRankShopPanel)
{
    FIELDS(m_Tabs, m_ShopPanel);
    OPERATIONS(OpenPlayerRankShop, OpenPlayerRankVipShop);
}
