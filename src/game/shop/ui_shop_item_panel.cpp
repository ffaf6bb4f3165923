#include "game/shop/ui_shop_item_panel.h"

#include "game/account/inventory_net.h"
#include "game/core/config/game_config.h"
#include "game/net/guild_manager.h"
#include "game/shop/ui_colisenum_shop_panel.h"
#include "game/ui/widgets/tab_bar.h"
#include "game/ui/widgets/ui_toggle_button.h"
#include "texts/PanelTitleText.h"

DESCRIBE(UIShopItemPanel) { FIELDS(m_Tabs, m_ShopPanel); }

void UIShopItemPanel::OpenShop(ShopPanelType shop)
{
    m_PanelType = shop;
    if (isActiveAndEnabled()) SetupPanel(); // else enabled() does it
}

// The sortie shop is on the screen of sorties. Players with too few friends for a sortie find it here.
static bool isOpen(ShopPanelType shop)
{
    using enum ShopPanelType;
    constexpr int FRIENDS_FOR_SORTIES = 2;
    switch (shop) {
    case Pvp: return player().Level >= GameConfig::PVP_LV_LIMIT;
    case Guild: return bool(GuildManager::I()->MyGuild());
    case Normal:
    case PlayerRankShop: return true;
    case PlayerRankVipShop: return false;
    case StarWar: break;
    }
    return player().Level >= GameConfig::STAR_WAR_LV_LIMIT &&
           int(account().friendInfoGroup.GetNetObjectCount()) < FRIENDS_FOR_SORTIES;
}

// Comes back to the shop that was open last, unless that was the one of a guild that the player has left since.
void UIShopItemPanel::enabled()
{
    if (m_PanelType == ShopPanelType::Guild && !isOpen(m_PanelType)) m_PanelType = ShopPanelType::Normal;
    SetupPanel();
}

void UIShopItemPanel::SetupPanel()
{
    m_Tabs->Name({say(PanelTitleText::ARENA_SHOP), say(PanelTitleText::GUILD_SHOP), say(PanelTitleText::DAILY_SHOP),
                  say(PanelTitleText::TITLE_SHOP), say(PanelTitleText::VIP_TITLE_SHOP),
                  say(PanelTitleText::SORTIE_SHOP)},
                 {this, &UIShopItemPanel::OnTab});
    for (size_t shop = 0; shop < m_Tabs->Buttons().size(); ++shop)
        m_Tabs->Buttons()[shop]->object().setOn(isOpen(ShopPanelType(shop)));
    m_Tabs->Open(int(m_PanelType));
    m_ShopPanel->Open(m_PanelType);
}
