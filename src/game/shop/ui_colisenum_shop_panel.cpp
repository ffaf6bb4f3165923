/*
 * Runs the page of an exchange shop. Open picks the shop and draws the page through SetupPanel,
 * which sets the title, the buttons, the offers and the purses from m_Shop and runs again for
 * changes in the followed records. A purse keeps the number on screen apart from the amount held,
 * and frame closes the gap bit by bit, so a redraw leaves a purse alone while its currency stays
 * the same. A bought card starts Fly, and a refresh, whether paid for or brought by the daily
 * reset, ends in GetNewGoods.
 */
#include "game/shop/ui_colisenum_shop_panel.h"

#include "engine/animation/clip_player.h"
#include "engine/math/numbers.h"
#include "engine/text/format.h"
#include "engine/time/clocks.h"
#include "game/account/events/activity_records.h"
#include "game/account/follow.h"
#include "game/account/inventory_net.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/shop_records.h"
#include "game/core/config/game_config.h"
#include "game/prizes/ui_shop_buy_item_slot.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/popup_panel.h"
#include "game/ui/framework/record_picture.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/PanelTitleText.h"
#include "texts/PopupText.h"

using enum ShopPanelType;

DESCRIBE(UIColisenumShopPanel::Purse) { FIELDS(ground, icon, count); }
DESCRIBE(UIColisenumShopPanel)
{
    FIELDS(m_ShopSlotGrid, m_NothingLeft, m_RefreshBtn, m_RefreshTimeObj, m_RefreshText, m_ResetText, m_RefreshPrice,
           m_RefreshTime, m_Purses, m_Counter, m_Flying);
    OPERATIONS(OnRefreshBtnPress);
}

// ---- which shop is shown

// Without a server the arena shop and the guild shop have one offer each.
static void stockAlone(ShopPanelType shop)
{
    // Assigning through the base class fills only the ResourceData part of the row. The price
    // belongs to the derived record and is set for each shop below.
    const auto goods = [](auto row) {
        static_cast<ResourceData&>(row) = ResourceData::of(ResourceDataEnum::ITEM, 3004, 10);
        row.Id = 3004;
        return row;
    };
    if (shop == Pvp) {
        state().PvpShopDataList = {goods(PvpShopData())};
        state().PvpShopDataList[0].CostPvpCoin = 100;
    }
    if (shop == Guild) {
        state().GuildShopDataList = {goods(GuildShopData())};
        state().GuildShopDataList[0].CostItemId = GameConfig::GUILD_COIN_ITEM_ID;
        state().GuildShopDataList[0].CostItemCount = 10;
    }
}

void UIColisenumShopPanel::Open(ShopPanelType shop)
{
    m_Shop = ExchangeShop(shop);
    if (!GameConfig::EnableOnlineMode) stockAlone(shop);
    // Makes ShowPurses take each currency as new, so its amount appears at once. Without this, a
    // purse with no currency in the new shop would keep the old item, and Fly would aim at its
    // hidden icon.
    for (Purse& purse : m_Purses) purse.item = 0;
    SetupPanel();
}

void UIColisenumShopPanel::created()
{
    follow(this, &UIColisenumShopPanel::SetupPanel, account().itemGroup, player(), today());
}

void UIColisenumShopPanel::enabled() { start(RefreshTimeCountDown()); }

static TextName<> titleOf(ShopPanelType shop)
{
    switch (shop) {
    case Pvp: return PanelTitleText::ARENA_SHOP;
    case Guild: return PanelTitleText::GUILD_SHOP;
    case Normal: return PanelTitleText::DAILY_SHOP;
    case PlayerRankShop: return PanelTitleText::TITLE_SHOP;
    case PlayerRankVipShop: return PanelTitleText::VIP_TITLE_SHOP;
    // Leaves the switch for the title at the end, which also gives the function a result on every
    // path.
    case StarWar: break;
    }
    return PanelTitleText::SORTIE_SHOP;
}

void UIColisenumShopPanel::SetupPanel()
{
    const ShopPanelType shop = m_Shop.Type();
    // The title bar is shared with other pages, so a redraw while this page is hidden must not
    // touch it.
    if (object().isActive()) UIMiddlePanel::ShowPanelTitle(true, say(titleOf(shop)));
    show(m_RefreshBtn, m_Shop.CanRefresh());
    show(m_RefreshTimeObj, m_Shop.CanRefresh());
    // StarWar gets neither this text nor the next one; the other five shops get exactly one of
    // them.
    show(m_RefreshText, shop == Normal || shop == PlayerRankShop || shop == PlayerRankVipShop);
    show(m_ResetText, shop == Pvp || shop == Guild);
    write(m_RefreshPrice, m_Shop.RefreshPrice());
    SetupList();
    ShowPurses();
}

void UIColisenumShopPanel::SetupList()
{
    const std::vector<ShopGoods> shelf = m_Shop.Goods();
    show(m_NothingLeft, shelf.empty());
    m_ShopSlotGrid->Fill<UIShopBuyItemSlot>(shelf, [&](UIShopBuyItemSlot& card, const ShopGoods& goods) {
        card.SetupSlot(m_Shop, goods, {this, &UIColisenumShopPanel::TakeHome});
    });
}

// ---- how much the player has of each currency

void UIColisenumShopPanel::ShowPurses()
{
    // The place in the list decides the purse: the first currency goes to the first purse. Purses
    // beyond the end of the list get item 0 and are hidden, and currencies beyond the last purse
    // are not shown.
    const std::vector<int> currencies = m_Shop.Currencies();
    for (size_t place = 0; place < m_Purses.size(); ++place) {
        Purse& purse = m_Purses[place];
        const int item = place < currencies.size() ? currencies[place] : 0;
        show(purse.ground, item);
        // With the same currency the old number stays, so that frame can run it to the new amount.
        // Writing the amount here would make it jump.
        if (!item || item == purse.item) continue;
        purse.item = item;
        purse.shown = account().GetItemQty(item);
        const auto* info = StaticResManager::GetInfoByID<ItemInfo>(item);
        show(purse.icon, info);
        if (info) purse.icon->Show(info->iconTextureRef);
        write(purse.count, int(purse.shown));
    }
}

void UIColisenumShopPanel::frame()
{
    constexpr double CATCHES_UP = 8; // speed at which the number runs to its new value
    for (Purse& purse : m_Purses) {
        // A purse without a currency is compared with its own number and so is skipped.
        const double held = purse.item ? account().GetItemQty(purse.item) : purse.shown;
        if (purse.shown == held) continue;
        // Each frame covers a share of what is left, so the number slows down near its goal. With
        // a step of 0.05 the share is 0.4, and a gap of 100 shrinks to 60 and then to 36. The
        // limit of 1 keeps a long frame from running past the goal.
        purse.shown += (held - purse.shown) * std::min(CATCHES_UP * clocks().unscaledStep(), 1.0);
        // Shares alone would hardly ever land on the exact amount. Once they are equal, the test
        // above ends the writing.
        if (std::abs(purse.shown - held) < 1) purse.shown = held;
        write(purse.count, int(std::round(purse.shown)));
    }
}

// ---- bought goods fly to the currency

void UIColisenumShopPanel::TakeHome(UIShopBuyItemSlot& card)
{
    m_Flying->SetItemInfo(&card.Goods(), true);
    start(Fly(card.Place().position()));
}

Task UIColisenumShopPanel::Fly(Vector3 from)
{
    constexpr double LENGTH = 0.35;
    SceneObject& thing = m_Flying->object();
    const Vector3 to = m_Purses.front().item ? m_Purses.front().icon->object().position() : m_Counter->position();
    thing.setOn(true);
    for (double time = 0; time < LENGTH; time += clocks().step()) {
        // Squaring makes the flight start slowly and speed up. Halfway through the time, way is
        // 0.5 and faster 0.25, so a quarter of the path is done and the size is 0.85; it shrinks
        // towards 0.4.
        const float way = float(time / LENGTH), faster = way * way;
        thing.setPosition(blend(from, to, faster));
        thing.setLocalScale(Vector3(1 - 0.6f * faster));
        co_await nextFrame();
    }
    thing.setOn(false);
}

// ---- refreshing the offers

void UIColisenumShopPanel::OnRefreshBtnPress()
{
    // An operation can be called whether or not the button is shown, so the condition for showing
    // it is tested here again.
    if (!GameConfig::EnableOnlineMode || !m_Shop.CanRefresh()) return;
    if (player().Pibocoin < m_Shop.RefreshPrice())
        popups().ConfirmNotEnoughPibo(say(PopupText::PIBO_SHORT));
    else
        m_Shop.Refresh(true, {this, &UIColisenumShopPanel::GetNewGoods});
}

void UIColisenumShopPanel::GetNewGoods()
{
    // The list must be filled first, because TurnCards collects the cards from the grid when it
    // starts.
    SetupPanel();
    start(TurnCards());
}

// Turns the cards in a wave, from the first to the last.
Task UIColisenumShopPanel::TurnCards()
{
    for (ClipPlayer* card : m_ShopSlotGrid->object().getBelow<ClipPlayer>()) {
        card->play();
        co_await seconds(0.04);
    }
}

// Counts down to the daily reset, which refreshes the offers for free.
Task UIColisenumShopPanel::RefreshTimeCountDown()
{
    // The time left falls until the reset and then jumps up, say from one second to almost a day,
    // so a larger value than a second ago means that the reset has passed. Both values are read
    // back to back on the first pass, so starting the count does not pass for a reset.
    for (Span before = state().NextResetTimeSpan;; co_await seconds(1)) {
        const Span left = state().NextResetTimeSpan;
        if (left > before) m_Shop.Refresh(false, {this, &UIColisenumShopPanel::GetNewGoods});
        before = left;
        write(m_RefreshTime, format("{0:D2}:{1:D2}:{2:D2}", left.hours(), left.minutes(), left.seconds()));
    }
}
