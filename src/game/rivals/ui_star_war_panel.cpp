#include "game/rivals/ui_star_war_panel.h"

#include "engine/text/format.h"
#include "game/account/alone.h"
#include "game/account/battles/ranking_type.h"
#include "game/account/follow.h"
#include "game/account/runtime_data_manager.h"
#include "game/account/server_clock.h"
#include "game/core/config/game_config.h"
#include "game/net/commands/activity_shop_commands.h"
#include "game/net/commands/stage_commands.h"
#include "game/net/sending.h"
#include "game/rivals/refill.h"
#include "game/tables/gift_info.h"
#include "game/tables/item_info.h"
#include "game/tables/static_res_manager.h"
#include "game/ui/framework/row_list.h"
#include "game/ui/framework/ui_fade_panel.h"
#include "game/ui/framework/ui_middle_panel.h"
#include "game/ui/widgets/parts.h"
#include "game/ui/widgets/record_heads.h"
#include "game/ui/widgets/ui_inv_item_slot.h"
#include "texts/UIText.h"

DESCRIBE(UIStarWarRewardSlot)
{
    FIELDS(m_ItemIcon, m_ItemName, m_NeedItemCount, m_LimitedEventEndTime, m_ItemImage, m_LimitedObj);
    OPERATIONS(OnDiscBtnPress);
}
DESCRIBE(UIStarWarPanel)
{
    FIELDS(m_CountText, m_ItemCount_1, m_ItemCount_2, m_ItemIcon_1, m_ItemIcon_2, m_RewardSlotList, m_NothingLeft);
    OPERATIONS(OnReadyBtnPress, OnAddCountBtnPress, OnInfoBtnPress, OnOpenRankingPanelBtnPress);
}

static std::string nameAndCount(const std::string& name, int count) { return name + "x" + std::to_string(count); }
static const ItemInfo* currencyOf(const StarWarShopData& goods)
{
    return StaticResManager::GetInfoByID<ItemInfo>(goods.CostItemId);
}

// ---- a row

void UIStarWarRewardSlot::SetupSlot(const StarWarShopData& shopData)
{
    m_ShopData = shopData;
    m_ItemIcon->SetItemInfo(&shopData, true);
    write(m_ItemName, nameAndCount(shopData.GetDisplayName(), shopData.Qty));
    show(m_ItemImage, currencyOf(shopData));
    showPicture(*m_ItemImage, headOf(ResourceDataEnum::ITEM, shopData.CostItemId));
    write(m_NeedItemCount, " " + std::to_string(shopData.CostItemCount));

    const auto shop = state().StarWarShopInfo;
    const std::optional<Date> end = shop ? readServerDate(shop->EndTime) : std::nullopt;
    const bool isLimited = end && shopData.LimitIcon >= 1 && *end > serverTime();
    show(m_LimitedObj, isLimited);
    if (isLimited) write(m_LimitedEventEndTime, say(UIText::GOODS_UNTIL, end->month(), end->day()));
}

void UIStarWarRewardSlot::OnDiscBtnPress()
{
    const ItemInfo* currency = currencyOf(m_ShopData);
    const std::string money = ResourceData::of(ResourceDataEnum::ITEM, m_ShopData.CostItemId, 1).GetDisplayName();
    if (!currency)
        popups().Confirm(say(PopupText::NOT_OPEN_YET));
    else if (account().GetItemQty(m_ShopData.CostItemId) < m_ShopData.CostItemCount)
        popups().Confirm(say(PopupText::ITEM_SHORT, money));
    else // what was asked for is what is bought, whatever the row shows by then
        popups().ConfirmChangeItem(say(PopupText::TRADE, nameAndCount(money, m_ShopData.CostItemCount),
                                       nameAndCount(m_ShopData.GetDisplayName(), m_ShopData.Qty)),
                                   {object().getAbove<UIStarWarPanel>(), [panel = object().getAbove<UIStarWarPanel>(),
                                                                          goods = m_ShopData] { panel->Buy(goods); }});
}

// ---- what is shown

void UIStarWarPanel::created() { follow(this, &UIStarWarPanel::updateItemCount, account().itemGroup); }

void UIStarWarPanel::SetupPanel()
{
    if (!GameConfig::EnableOnlineMode) today().StageStarWarPlayRemainCount = 9999;
    SetupList();
    updateItemCount();
    SetPlayLimit();
}

// Limited goods lie there between the ends of the shop's window, others always; each until it is bought.
void UIStarWarPanel::SetupList()
{
    const auto shop = state().StarWarShopInfo;
    const auto start = shop ? readServerDate(shop->StartTime) : std::nullopt,
               end = shop ? readServerDate(shop->EndTime) : std::nullopt;
    const bool isOpen = start && end && *start < serverTime() && serverTime() < *end;
    std::vector<StarWarShopData> goods = state().StarWarShopDataList;
    std::erase_if(goods, [isOpen](const StarWarShopData& row) {
        return (row.LimitIcon >= 1 && !isOpen) || today().IsPurchasedStarWarShopRecord(row.Id);
    });
    m_RewardSlotList->Fill(goods, &UIStarWarRewardSlot::SetupSlot);
    show(m_NothingLeft, goods.empty());
}

void UIStarWarPanel::updateItemCount()
{
    int first = 0, second = 0;
    for (const StarWarShopData& row : state().StarWarShopDataList) {
        if (!first)
            first = row.CostItemId;
        else if (!second && row.CostItemId != first)
            second = row.CostItemId;
    }
    SetupItem(m_ItemIcon_1, m_ItemCount_1, first);
    SetupItem(m_ItemIcon_2, m_ItemCount_2, second);
}

void UIStarWarPanel::SetupItem(const Ref<RecordPicture>& icon, const Ref<UILabel>& count, int itemID)
{
    const bool isThere = StaticResManager::GetInfoByID<ItemInfo>(itemID);
    show(icon, isThere);
    show(count, isThere);
    if (!isThere) return;
    showPicture(*icon, headOf(ResourceDataEnum::ITEM, itemID));
    write(count, account().GetItemQty(itemID));
}

void UIStarWarPanel::SetPlayLimit()
{
    const VIPInfo* rights = StaticResManager::GetInfoByID<VIPInfo>(player().VipLevel);
    write(m_CountText, format("{0}<color=lime>{1}</color> / {2}", say(UIText::SORTIES_TODAY),
                              today().StageStarWarPlayRemainCount, rights ? rights->stageStarWarPlayLimit : 3));
}

// ---- going

void UIStarWarPanel::OfferRefill()
{
    offerRefill<CmdStarWarRechargeCount>(*this, GameConfig::RESET_STARWAR_COUNT_COST,
                                         &NetDailyStatusInfo::StageStarWarPlayRemainCount, 3,
                                         {this, &UIStarWarPanel::SetPlayLimit});
}

void UIStarWarPanel::OnReadyBtnPress(Ref<UIFadePanel> fadePanel)
{
    if (today().StageStarWarPlayRemainCount < 1)
        OfferRefill();
    else if (player().Level < GameConfig::STAR_WAR_LV_LIMIT)
        popups().Confirm(say(PopupText::OPENS_AT_LEVEL, GameConfig::STAR_WAR_LV_LIMIT));
    else
        UIMiddlePanel::Instance()->ShowPanel(fadePanel.get());
}

void UIStarWarPanel::OnAddCountBtnPress()
{
    if (today().StageStarWarPlayRemainCount < 1)
        OfferRefill();
    else
        popups().Confirm(say(PopupText::PLAYS_STILL_LEFT));
}

void UIStarWarPanel::OnInfoBtnPress()
{
    popups().Confirm(say(UIText::SORTIE_RULES), {}, false, 24, TextAlignment::Left);
}

void UIStarWarPanel::OnOpenRankingPanelBtnPress()
{
    UIMiddlePanel::Instance()->ShowRankingPanel(RankingType::StarWarSpeedRank);
}

// ---- trading

void UIStarWarPanel::Buy(const StarWarShopData& goods) { start(waitConfirmBuy(goods)); }

Task UIStarWarPanel::waitConfirmBuy(StarWarShopData goods)
{
    co_await seconds(0.1);
    Sending<CmdActivityBuyStarWarShop> buy;
    buy->ShopId = goods.Id;
    co_await buy.send([&] {
        Alone::AddItem(goods.CostItemId, -goods.CostItemCount);
        account().UpdateInventoryByResourceData(goods);
        buy.result().Resources = {goods};
    });
    if (buy.refused()) co_return;
    SetupList();
    popups().ConfirmBuyResources(buy.result().Resources);
}
