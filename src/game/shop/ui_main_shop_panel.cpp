/*
 * Switches between the pages of the shop. Each way in ends in UpdateDisplay, which remembers the
 * page number and, if the panel is active, sets the tabs, the extra buttons and the title. A page
 * asked for while the panel is inactive is thus only remembered, and enabled() opens it later.
 */
#include "game/shop/ui_main_shop_panel.h"

#include "game/core/config/game_config.h"
#include "game/shop/ui_shop_item_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIMainShopPanel)
{
    FIELDS(m_Tabs, m_ShopPanel, m_VipExpPanel, m_CheckPaymentBtn, m_ShowVipRightsBtn);
    OPERATIONS(UpdateDisplay, OpenPvpShop, OpenGuildShop, OpenNormalShop, OpenStarWarShop);
}

// The rows follow the order of the Page enum, and the index is also the number of the tab button,
// so a new page needs its row at the same place. A page without a tab can still be opened by its
// number.
static constexpr struct {
    TextName<> tab, title;
    bool hasTab;
} PAGES[UIMainShopPanel::PAGES] = {
    {PanelTitleText::GOLD_COINS, PanelTitleText::GOLD_COINS, true},
    {PanelTitleText::EVENT_GIFTS, PanelTitleText::EVENT_GIFTS, true},
    {PanelTitleText::TAB_VIP_GOODS, PanelTitleText::VIP_SHOP, true},
    {PanelTitleText::GET_PIBO, PanelTitleText::GET_PIBO, false},
    {PanelTitleText::GET_CASH, PanelTitleText::GET_CASH, false},
    {PanelTitleText::UNIT_SHARDS, PanelTitleText::UNIT_SHARDS, false},
    {PanelTitleText::PILOT_SHARDS, PanelTitleText::PILOT_SHARDS, false},
    {PanelTitleText::DAILY_SHOP, PanelTitleText::DAILY_SHOP, true},
    {PanelTitleText::MONTH_CARD, PanelTitleText::MONTH_CARD, true},
};

// Comes back to the page that was open last.
void UIMainShopPanel::enabled() { UpdateDisplay(m_currDisplayType); }

// Its pages fill themselves when they are shown.
void UIMainShopPanel::UpdateDisplay(int type)
{
    // Must come before the test below, or a request to an inactive panel would be lost.
    m_currDisplayType = type;
    if (!isActiveAndEnabled()) return;
    CheckToggle();
    // The payment check takes the place of the button for VIP rights, so exactly one of the two is
    // shown.
    const bool canCheck = type == GOLD && GameConfig::EnableTencent;
    show(m_VipExpPanel, type == GOLD);
    show(m_CheckPaymentBtn, canCheck);
    show(m_ShowVipRightsBtn, !canCheck);
    m_Tabs->Open(type);
    // The exchange shops set their own titles.
    if (type >= 0 && type < PAGES && type != EXCHANGE) UIMiddlePanel::ShowPanelTitle(true, say(::PAGES[type].title));
}

void UIMainShopPanel::CheckToggle()
{
    // Inside the class, plain PAGES is the enum's count; ::PAGES is the table above. Pages without
    // a tab get a name too and are only hidden, which keeps button numbers and page numbers equal.
    std::vector<std::string> names;
    for (const auto& page : ::PAGES) names.push_back(say(page.tab));
    m_Tabs->Name(names, {this, &UIMainShopPanel::UpdateDisplay});
    for (size_t page = 0; page < std::size(::PAGES); ++page)
        m_Tabs->Buttons()[page]->object().setOn(::PAGES[page].hasTab);
}

void UIMainShopPanel::OpenShop(ShopPanelType shop)
{
    // The shop is chosen first, so the page already has the right one when it appears.
    m_ShopPanel->OpenShop(shop);
    UpdateDisplay(EXCHANGE);
}
